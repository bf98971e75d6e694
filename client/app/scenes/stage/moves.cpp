/*
 * Makes looping dance and walking clips by sampling small functions of time. Each move fills a
 * Pose for a moment between 0 and 1, and loopOf turns the poses into rotation tracks for the bones
 * and a position track for the hip. Moves are built from waves that complete whole cycles, so the
 * last key meets the first without a jerk. allMoves and blink make their clips at the first call
 * and hand out the same ones after that.
 */
#include "client/app/scenes/stage/moves.h"

#include <cmath>
#include <functional>
#include <map>

#include "client/app/scenes/stage/people.h"

using namespace engine;

namespace stage {
namespace {

// Degrees of each bone, and how far the hip is from where it stands at rest.
struct Pose {
  std::map<std::string, Vec3> turns;
  Vec3 hip{0};
  // A bone that a move does not mention is added here with zero turns, so loopOf can ask for all
  // of them.
  Vec3& operator[](const std::string& bone) { return turns[bone]; }
};

// A full cycle as part goes from 0 to 1, with the top at 0.25 and the bottom at 0.75.
float wave(float part) { return std::sin(part * 2 * glm::pi<float>()); }
// One bounce as part goes from 0 to 1: 0 at both ends, 1 in the middle, with a sharp turn at the
// ground.
float hop(float part) { return std::abs(std::sin(part * glm::pi<float>())); }

// The arms stand off at rest; this lets them hang.
constexpr float kHang = 38;

ClipPtr loopOf(const std::string& name, float length, const std::function<void(Pose&, float part)>& move) {
  auto clip = std::make_shared<Clip>();
  clip->name = name;
  clip->length = length;
  clip->wrap = Wrap::Loop;
  // One track for each bone in the skeleton's order; the loop over keys below finds them by the
  // same index.
  for (auto& bone : skeleton())
    clip->tracks.push_back({pathOf(bone.name), Clip::Target::Rotation, false, {}, {}, 0});
  Clip::Track hip{pathOf("hip"), Clip::Target::Position, false, {}, {}, 0};

  int keys = int(length * 20);
  // Includes the end: 3 seconds give 60 intervals and 61 poses, the last at exactly the clip's
  // length.
  for (int key = 0; key <= keys; ++key) {
    Pose pose;
    pose["armL"].z = kHang;
    pose["armR"].z = -kHang;
    // The hanging arms are set before this, so a move may add to them or overwrite them.
    move(pose, float(key) / float(keys));
    float time = length * float(key) / float(keys);
    for (size_t i = 0; i < skeleton().size(); ++i) {
      Quat q = fromEuler(pose[skeleton()[i].name]);
      clip->tracks[i].times.push_back(time);
      clip->tracks[i].values.emplace_back(q.x, q.y, q.z, q.w);
    }
    hip.times.push_back(time);
    // Needs the hip to be the skeleton's second bone, as pose.hip is an offset from its place at
    // rest.
    hip.values.emplace_back(skeleton()[1].position + pose.hip, 0);
  }
  // Added last, since in front it would shift the indices of the rotation tracks.
  clip->tracks.push_back(std::move(hip));
  return clip;
}

// A leg that stands on the ground while the hip is lower by so much.
void bend(Pose& pose, const char* side, float down) {
  // Two equal halves of a leg fold by this angle: lowering by 1.4 gives about 33 degrees. Clamping
  // keeps the leg straight when down is negative.
  float angle = glm::degrees(std::acos(glm::clamp(1 - down / 8.8f, 0.f, 1.f)));
  pose[std::string("leg") + side].x -= angle;
  pose[std::string("knee") + side].x += 2 * angle;
  // Leg, knee and foot add up to zero, -33 + 66 - 33, so the sole stays level.
  pose[std::string("foot") + side].x -= angle;
}

void idle(Pose& pose, float t) {
  pose.hip.y = -0.1f + 0.08f * wave(t);
  pose["spine3"].x = 1.5f * wave(t);
  pose["head"].z = 3 * wave(t + 0.2f);
  pose["armL"].z += 3 * wave(t + 0.1f);
  pose["armR"].z -= 3 * wave(t + 0.1f);
}

void walk(Pose& pose, float t) {
  // The right side runs half a cycle behind the left.
  for (auto [side, phase] : {std::pair("L", 0.f), {"R", 0.5f}}) {
    // lift peaks where swing passes zero on its way up, so the knee bends most, to 56 degrees,
    // while the leg comes through and not while it carries.
    float swing = wave(t + phase), lift = std::max(0.f, wave(t + phase + 0.25f));
    std::string leg = side;
    pose["leg" + leg].x = -30 * swing;
    pose["knee" + leg].x = 8 + 48 * lift;
    pose["foot" + leg].x = 12 * swing - 14 * lift;
    // The opposite sign to the leg of the same side, so arm and leg swing against each other.
    pose["arm" + leg].x = 30 * swing;
    pose["elbow" + leg].x = -18 + 8 * swing;
  }
  // Two rises in a cycle: highest, at -0.05, as the legs pass each other, and lowest, at -0.35,
  // when they are furthest apart.
  pose.hip.y = -0.35f + 0.3f * std::abs(wave(t + 0.25f));
  pose["hip"].y = 6 * wave(t);
  pose["spine2"].y = -10 * wave(t);
  pose["spine1"].x = 3;
  pose["head"].y = 4 * wave(t);
}

void sway(Pose& pose, float t) {
  float side = wave(t);
  pose.hip = {1.3f * side, -0.8f + 0.5f * std::abs(side), 0};
  pose["hip"].z = -7 * side;
  pose["spine2"].z = 12 * side;
  pose["head"].z = -10 * side;
  pose["legL"].z = pose["legR"].z = 7 * side + 7 * side;
  pose["armL"].z = -50 + 18 * side;
  pose["armR"].z = 50 + 18 * side;
  pose["elbowL"].z = -45;
  pose["elbowR"].z = 45;
  // The weight shifts between the legs: with side at 1 the left bends for 0.6 and the right for
  // 1.2.
  bend(pose, "L", 0.9f - 0.3f * side);
  bend(pose, "R", 0.9f + 0.3f * side);
}

void waving(Pose& pose, float t) {
  float beat = hop(t * 4);
  pose.hip.y = -1 + 0.8f * beat;
  // Matches the hip's height, so the feet stay on the ground: at the top of a beat the hip is 0.2
  // low and the legs bend for 0.2. Change both together.
  bend(pose, "L", 1 - 0.8f * beat);
  bend(pose, "R", 1 - 0.8f * beat);
  pose["armR"].z = 95 + 10 * wave(t * 2);
  pose["elbowR"].z = 25 * wave(t * 2);
  pose["armL"].x = -25 * beat;
  pose["elbowL"].x = -70;
  pose["spine2"].y = 14 * wave(t);
  pose["head"].x = 6 * beat;
}

void twist(Pose& pose, float t) {
  float turn = wave(t * 2);
  pose.hip.y = -1.3f + 0.3f * std::abs(turn);
  pose["hip"].y = 28 * turn;
  // Hip, spine and head turn by 28, -38 and 12, which leaves only 2, so the face keeps looking
  // ahead.
  pose["spine2"].y = -38 * turn;
  pose["head"].y = 12 * turn;
  bend(pose, "L", 1.4f);
  bend(pose, "R", 1.4f);
  for (auto [side, way] : {std::pair("L", -1.f), {"R", 1.f}}) {
    pose[std::string("arm") + side] = {-35 + 25 * turn * way, 0, 20 * way};
    pose[std::string("elbow") + side].x = -75;
  }
}

void jump(Pose& pose, float t) {
  // The shift by 0.25 starts the loop in the deepest crouch, with down at 1; at t 0.25 up is 1.
  // There are two jumps in a loop, and up and down are not above 0 together.
  float beat = wave(t * 2 - 0.25f), up = std::max(beat, 0.f), down = std::max(-beat, 0.f);
  pose.hip.y = 5 * up - 1.8f * down;
  // In the crouch the legs bend by the 1.8 that the hip sinks, which keeps the feet down; in the
  // air they bend just a little.
  bend(pose, "L", 1.8f * down + 0.4f * up);
  bend(pose, "R", 1.8f * down + 0.4f * up);
  pose["armL"].z = kHang - 130 * up;
  pose["armR"].z = -kHang + 130 * up;
  pose["legL"].z = -14 * up;
  pose["legR"].z = 14 * up;
  pose["spine1"].x = 12 * down;
}

void stepping(Pose& pose, float t) {
  float side = wave(t), lift = std::max(0.f, wave(t * 2));
  pose.hip = {2 * side, -0.6f, 0};
  pose["legL"].z = pose["legR"].z = 12 * side;
  // lift is above 0 only in the first and third quarter, so the left leg rises in one and the
  // right in the other. When side changes sign at t 0.5 lift is 0 and both legs bend for 0.6, so
  // swapping them does not show.
  bend(pose, side > 0 ? "L" : "R", 0.6f + 2.2f * lift);
  bend(pose, side > 0 ? "R" : "L", 0.6f);
  pose["armL"].x = pose["armR"].x = -45 - 25 * wave(t * 4);
  pose["elbowL"].x = pose["elbowR"].x = -60;
  pose["spine3"].y = 16 * side;
  pose["head"].z = 8 * side;
}

}  // namespace

const std::vector<ClipPtr>& allMoves() {
  static const std::vector<ClipPtr> all{loopOf("idle", 3, idle),    loopOf("walk", 1, walk),
                                        loopOf("sway", 2, sway),    loopOf("wave", 2, waving),
                                        loopOf("twist", 2, twist),  loopOf("jump", 2, jump),
                                        loopOf("step", 2, stepping)};
  return all;
}

ClipPtr blink() {
  static const ClipPtr clip = [] {
    auto made = std::make_shared<Clip>();
    made->name = "blink";
    made->length = 4;
    made->wrap = Wrap::Loop;
    // The weight reaches 100 at 0.07 seconds, holds until 0.14 and is back at 0 by 0.22. The
    // second 0 at the end keeps it there for the rest of the 4 seconds. Times and values must stay
    // equal in number.
    made->tracks = {{"",
                     Clip::Target::Shapes,
                     false,
                     {0, 0.07f, 0.14f, 0.22f, 4},
                     {Vec4(0), Vec4(100), Vec4(100), Vec4(0), Vec4(0)},
                     2}};
    return made;
  }();
  return clip;
}

}  // namespace stage
