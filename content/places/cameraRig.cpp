/*
 * Turns lists of views into a model with one node per mount and a single clip that moves them all.
 * For each mount, rigOf adds a node, smooth lays a denser way through its views, and fly writes
 * that way into the shared clip as two tracks that carry the node's name. A mount needs at least
 * two views, because fly divides by the number of steps between keys.
 */
#include "content/places/cameraRig.h"

using namespace engine;

namespace content {

static Vec4 turnOf(const View& view) {
  const Quat turn = lookRotation(view.eye - view.at);
  return {turn.x, turn.y, turn.z, turn.w};
}

static void fly(Clip& clip, const std::string& mount, const std::vector<View>& way) {
  Clip::Track places{mount, Clip::Target::Position, false, {}, {}, 0},
      turns{mount, Clip::Target::Rotation, false, {}, {}, 0};
  for (size_t i = 0; i < way.size(); ++i) {
    // Keys are even in time, not in distance: three views make 17 keys, so the second view comes
    // at i = 8, halfway.
    const float time = clip.length * float(i) / float(way.size() - 1);
    places.times.push_back(time);
    turns.times.push_back(time);
    places.values.emplace_back(way[i].eye, 0);
    turns.values.push_back(turnOf(way[i]));
  }
  clip.tracks.push_back(std::move(places));
  clip.tracks.push_back(std::move(turns));
}

// A way through all points, without corners.
static std::vector<View> smooth(const std::vector<View>& points) {
  constexpr int kBetween = 8;
  // A Catmull-Rom curve: t = 0 gives b and t = 1 gives c, while a and d only bend the way between
  // them.
  const auto curve = [](Vec3 a, Vec3 b, Vec3 c, Vec3 d, float t) {
    return 0.5f * (2.f * b + (c - a) * t + (2.f * a - 5.f * b + 4.f * c - d) * t * t +
                   (3.f * b - a - 3.f * c + d) * t * t * t);
  };
  std::vector<View> way;
  const auto last = points.size() - 1;
  for (size_t i = 0; i < last; ++i)
    for (int k = 0; k < kBetween; ++k) {
      // At both ends the outermost point takes the place of the neighbour it lacks.
      const View &a = points[i == 0 ? 0 : i - 1], &b = points[i], &c = points[i + 1],
                 &d = points[std::min(i + 2, last)];
      const float t = float(k) / kBetween;
      way.push_back({curve(a.eye, b.eye, c.eye, d.eye, t), curve(a.at, b.at, c.at, d.at, t)});
    }
  // t stops at 7/8, so the last point has to be added by itself.
  way.push_back(points.back());
  return way;
}

Model rigOf(const std::vector<std::vector<View>>& mounts, float seconds, const std::string& prefix) {
  Model rig;
  auto clip = std::make_shared<Clip>();
  clip->name = "fly";
  clip->length = seconds;
  for (size_t i = 0; i < mounts.size(); ++i) {
    Model::Node& node = rig.nodes.emplace_back();
    node.name = prefix + std::to_string(i + 1);
    node.position = mounts[i].front().eye;
    fly(*clip, node.name, smooth(mounts[i]));
  }
  rig.clips = {clip};
  return rig;
}

}  // namespace content
