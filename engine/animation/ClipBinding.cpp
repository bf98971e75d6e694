/*
 * Links the tracks of a clip to objects below a root and writes the values for a given time into
 * them. Tracks that move an object are gathered in nodes, which can be mixed by weight; colours,
 * shapes and laid-out positions go through setters and are simply set. Each reader keeps its last
 * key between calls. The clip must outlive the binding, which points into its tracks.
 */
#include "engine/animation/ClipBinding.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "engine/core/clipTargets.h"

namespace engine {

// Moves `key` to the last key at or before the time, which at() and rotationAt() then read. For
// times 0, 1, 2 and time 1.5 it sets key 1 and returns 0.5. The track needs at least one key.
float TrackReader::between(float time) {
  const auto& times = track->times;
  size_t last = times.size() - 1;
  // Searches only after a step back in time; otherwise the loop below walks on from the old key.
  // Before the first key the search gives -1, which is raised to 0.
  if (key > last || times[key] > time)
    key = uint32_t(std::max<ptrdiff_t>(std::ranges::upper_bound(times, time) - times.begin() - 1, 0));
  while (key < last && times[key + 1] <= time) ++key;
  // Returning 0 at the last key also keeps the callers from reading a value past the end. Two keys
  // at the same time would divide by zero.
  if (key == last || track->stepped || !(times[key + 1] > times[key])) return 0;
  return std::clamp((time - times[key]) / (times[key + 1] - times[key]), 0.f, 1.f);
}

Vec4 TrackReader::at(float time) {
  float part = between(time);
  const Vec4* value = &track->values[key];
  return part == 0 ? *value : value[0] + (value[1] - value[0]) * part;
}

// Along the straight line where that is close enough, since most keys are a few degrees apart. By reference
// and inline, since this is called for every bone of everybody in each frame.
static inline Quat mix(const Vec4& from, const Vec4& to, float part) {
  constexpr float kClose = 0.9f;  // the cosine of half the angle: up to 50 degrees it is at most 0.2 off
  float cosine = glm::dot(from, to);
  if (std::abs(cosine) < kClose)
    return glm::slerp(Quat(from.w, from.x, from.y, from.z), Quat(to.w, to.x, to.y, to.z), part);
  // A quaternion and its negative are the same rotation, so a negative cosine flips the second one
  // to go the short way round.
  Vec4 sum = from * (1 - part) + to * (cosine < 0 ? -part : part);
  // The straight line cuts inside the unit sphere, so the sum has to be brought back to length 1.
  sum *= 1 / std::sqrt(glm::dot(sum, sum));
  return {sum.w, sum.x, sum.y, sum.z};
}

inline Quat TrackReader::rotationAt(float time) {
  float part = between(time);
  const Vec4* value = &track->values[key];
  return part == 0 ? Quat(value->w, value->x, value->y, value->z) : mix(value[0], value[1], part);
}

ClipBinding::ClipBinding(const Clip& clip, Object& root) {
  std::string_view path;
  Object* object = &root;
  for (const Clip::Track& track : clip.tracks) {
    // Such a track does not count as missing, since looking for its object again would not help.
    if (track.times.empty() || track.values.size() != track.times.size()) continue;
    if (track.path != path) {  // the tracks of one object mostly follow each other
      path = track.path;
      object = path.empty() ? &root : root.find(path);
    }
    if (!object || !bind(track, *object)) foundAll_ = false;
  }
}

bool ClipBinding::bind(const Clip::Track& track, Object& object) {
  // The setter holds a plain pointer to the target. The Ref to its component tells whether that is
  // still there, so it must be tested before each call of the setter.
  auto value = [&](auto* target, auto set) {
    if (!target) return false;
    values.push_back({dynamic_cast<Component*>(target), {&track}, [=](Vec4 v) { set(*target, v); }});
    return true;
  };
  auto node = [&]() -> Node& {
    // Tracks of one object that follow each other share a node, so that its pose is written once.
    if (nodes.empty() || nodes.back().object.get() != &object) nodes.push_back({object, {}, {}, {}});
    return nodes.back();
  };
  switch (track.target) {
    case Clip::Target::Position:
      // An object in a layout gets its position through the layout's target; the others get it
      // through their node.
      if (value(object.get<PositionTarget>(), [](auto& to, Vec4 v) { to.setLaidOutPosition(Vec3(v)); }))
        break;
      node().position = {&track};
      break;
    case Clip::Target::Rotation:
      node().rotation = {&track};
      break;
    case Clip::Target::Scale:
      node().scale = {&track};
      break;
    case Clip::Target::Color:
      return value(object.get<ColorTarget>(), [](auto& to, Vec4 v) { to.setColor(v); });
    case Clip::Target::Shapes:
      return value(object.get<ShapeTarget>(),
                   [shape = track.shape](auto& to, Vec4 v) { to.setShapeWeight(shape, v.x); });
  }
  return true;
}

// False also after an object has gone, which makes ClipPlayer bind anew when the clip next starts.
bool ClipBinding::isComplete() const {
  return foundAll_ && std::ranges::all_of(nodes, [](const Node& each) { return bool(each.object); }) &&
         std::ranges::all_of(values, [](const Value& each) { return bool(each.component); });
}

void ClipBinding::pose(float time, float weight) {
  for (Node& node : nodes) {
    Object* object = node.object.get();
    if (!object) continue;
    // Starts from the present pose, so that parts without a track keep what they have.
    Vec3 position = object->localPosition(), scale = object->localScale();
    Quat rotation = object->localRotation();
    if (weight >= 1) {
      if (node.position) position = Vec3(node.position.at(time));
      if (node.rotation) rotation = node.rotation.rotationAt(time);
      if (node.scale) scale = Vec3(node.scale.at(time));
    } else {
      // Mixes with what is there now, so the result depends on the order in which clips are posed.
      if (node.position) position = lerp(position, Vec3(node.position.at(time)), weight);
      if (node.rotation) {
        Quat to = node.rotation.rotationAt(time);
        rotation = mix({rotation.x, rotation.y, rotation.z, rotation.w}, {to.x, to.y, to.z, to.w}, weight);
      }
      if (node.scale) scale = lerp(scale, Vec3(node.scale.at(time)), weight);
    }
    object->setLocalPose(position, rotation, scale);
  }
}

void ClipBinding::setValues(float time) {
  // There is no weight here: ClipPlayer calls this for its current clip only.
  for (Value& each : values)
    if (each.component) each.set(each.track.at(time));
}

}  // namespace engine
