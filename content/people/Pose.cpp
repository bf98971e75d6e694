/*
 * Builds people's animation from a few numbers per bone. A move fills a fresh Pose at each key,
 * `bend`, `raise` and `reach` write degrees into its turns, and `clipOf` turns these into
 * quaternion tracks. `reach` also reads the pose back through `joint`, so hip, spine and chest
 * must be set before it is called.
 */
#include "content/people/Pose.h"

#include <algorithm>
#include <cmath>

#include "content/people/Skeleton.h"
#include "engine/modelling/kTurn.h"

using namespace engine;

namespace content {

float wave(float part) { return std::sin(part * kTurn); }
float hop(float part) { return std::abs(std::sin(part * glm::pi<float>())); }
float rise(float part, float from, float to) { return glm::smoothstep(from, to, part); }
float stay(float part, float in, float out) { return rise(part, 0, in) * (1 - rise(part, out, 1)); }

Pose::Pose() {
  turns["Left_Arm"].z = kHang;
  turns["Right_Arm"].z = -kHang;
}

// Thigh and shin each lean by the same angle, about 4.4 long each: 4.4 down gives acos(0.5) = 60,
// so the leg turns -60, the knee 120 and the foot -60. Their sum is 0, which keeps the sole level.
// The turns are added, so a second call bends further.
void Pose::bend(const std::string& side, float down) {
  constexpr float kLeg = 8.8f;
  const float angle = glm::degrees(std::acos(glm::clamp(1 - down / kLeg, 0.f, 1.f)));
  turns[side + "Leg"].x -= angle;
  turns[side + "Knee"].x += 2 * angle;
  turns[side + "foot"].x -= angle;
}

// Replaces the arm's turn, unlike `bend`. A left arm 90 sideways gets z = 38 - 90 = -52, a right
// one 52.
void Pose::raise(const std::string& side, float sideways, float forwards, float elbow) {
  const float way = side == "Left_" ? 1.f : -1.f;
  turns[side + "Arm"] = {-forwards, 0, way * (kHang - sideways)};
  turns[side + "ForeArm"].x = -elbow;
}

// Walks up to the root and comes back with the bone's place and turn in the whole body. The
// skeleton's places are absolute, hence the subtraction of the parent's.
Pose::Joint Pose::joint(int bone) {
  const Sculptor::Bone& here = skeleton()[size_t(bone)];
  const Quat turn = fromEuler(turns[here.name]);
  if (here.parent < 0) return {here.position, turn};
  const Joint above = joint(here.parent);
  const Vec3 moved = here.name == "hip" ? hip : Vec3(0);
  const Vec3 from = here.position - skeleton()[size_t(here.parent)].position + moved;
  return {above.at + above.turn * from, above.turn * turn};
}

// Turns one pair of directions, which stand square on each other, into another.
static Quat between(Vec3 way, Vec3 side, Vec3 newWay, Vec3 newSide) {
  // Takes out the share along `newWay`, so that both frames are orthonormal and the transpose
  // serves as the inverse. `newWay` must have length 1.
  newSide = normalized(newSide - newWay * glm::dot(newSide, newWay));
  const glm::mat3 from(way, side, glm::cross(way, side)), to(newWay, newSide, glm::cross(newWay, newSide));
  return glm::quat_cast(to * glm::transpose(from));
}

Quat Pose::turnOf(const std::string& side, Vec3 way, Vec3 palm) {
  const Vec3 atRest = normalized(placeOf(side + "Hand") - placeOf(side + "ForeArm"));
  const Vec3 fromPalm = Vec3(atRest.y, -atRest.x, 0) * (side == "Left_" ? -1.f : 1.f);
  return between(atRest, fromPalm, way, palm);
}

void Pose::reach(const std::string& side, Vec3 to, Vec3 way, Vec3 palm) {
  const Vec3 arm = placeOf(side + "Arm"), elbow = placeOf(side + "ForeArm"), hand = placeOf(side + "Hand");
  const float upper = glm::distance(arm, elbow), lower = glm::distance(elbow, hand);
  // With the arm's own turn at zero, `joint` gives the shoulder's place and purely the chest's
  // turn.
  turns[side + "Arm"] = Vec3(0);
  const auto bone = std::ranges::find(skeleton(), side + "Arm", &Sculptor::Bone::name);
  const auto [shoulder, chest] = joint(int(bone - skeleton().begin()));

  const Vec3 there = normalized(to - shoulder);
  // Kept just short of a straight arm. For `far` 5, with bones of 3.19 and 2.91, `along` is 2.67
  // and the elbow lies 1.74 off the line, on its lower side.
  const float far = std::min(glm::distance(to, shoulder), 0.995f * (upper + lower));
  const float along = (upper * upper - lower * lower + far * far) / (2 * far);
  const Vec3 down = normalized(-kUp - there * glm::dot(-kUp, there));
  const Vec3 bent = there * along + down * std::sqrt(std::max(upper * upper - along * along, 0.f));

  const Vec3 atRest = normalized(hand - elbow);
  const Quat first = fromTo(normalized(elbow - arm), glm::inverse(chest) * normalized(bent));
  const Vec3 lowerWay = normalized(there * far - bent);
  // Half of the turn to the palm's side is the forearm's.
  const Quat plain = fromTo(chest * first * atRest, lowerWay) * chest * first;
  const Quat turned = turnOf(side, lowerWay, palm);
  // Both turns point the forearm along `lowerWay` and differ by a twist around it, so halfway
  // between them the hand stays in place.
  const Quat second = glm::slerp(plain, turned, 0.5f);
  // Turns are stored relative to the parent, so each one has its parent's taken off first.
  turns[side + "Arm"] = toEuler(first);
  turns[side + "ForeArm"] = toEuler(glm::inverse(chest * first) * second);
  turns[side + "Hand"] = toEuler(glm::inverse(second) * turnOf(side, way, palm));
}

ClipPtr clipOf(const std::string& name, float length, Wrap wrap, const Move& move) {
  constexpr float kKeys = 20;  // a second
  auto clip = std::make_shared<Clip>();
  clip->name = name;
  clip->length = length;
  clip->wrap = wrap;
  for (auto& bone : skeleton())
    clip->tracks.push_back({pathOf(bone.name), Clip::Target::Rotation, false, {}, {}, 0});
  Clip::Track hip{pathOf("hip"), Clip::Target::Position, false, {}, {}, 0};

  // Two seconds give 40 steps and 41 keys, the last exactly at the end. A length below 0.05 would
  // leave no step to divide by.
  const int keys = int(length * kKeys);
  for (int key = 0; key <= keys; ++key) {
    Pose pose;
    move(pose, float(key) / float(keys));
    const float time = length * float(key) / float(keys);
    for (size_t i = 0; i < skeleton().size(); ++i) {
      const Quat turn = fromEuler(pose[skeleton()[i].name]);
      clip->tracks[i].times.push_back(time);
      clip->tracks[i].values.emplace_back(turn.x, turn.y, turn.z, turn.w);
    }
    hip.times.push_back(time);
    hip.values.emplace_back(placeOf("hip") + pose.hip, 0);
  }
  // Goes last, because until here track i belongs to bone i.
  clip->tracks.push_back(std::move(hip));
  return clip;
}

}  // namespace content
