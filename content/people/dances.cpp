/*
 * Turns a time into a pose for each of six looping dances. A few repeating values of that time
 * drive hip, legs, arms, spine and head together, which keeps them in step. The functions keep
 * nothing between calls, so frames may be asked for in any order. The list at the end wraps them
 * into clips once and hands out that same list from then on.
 */
#include "content/people/dances.h"

#include "content/people/Pose.h"

using namespace engine;

namespace content {
namespace {

const std::string L = "Left_", R = "Right_";

void sideStep(Pose& pose, float t) {
  // The negative half is cut off, so between two lifts both knees rest at the same bend of 0.6.
  const float side = wave(t), lift = std::max(0.f, wave(t * 2));
  pose.hip = {2 * side, -0.6f, 0};
  pose[L + "Leg"].z = pose[R + "Leg"].z = 12 * side;
  pose.bend(side > 0 ? L : R, 0.6f + 2.2f * lift);
  pose.bend(side > 0 ? R : L, 0.6f);
  for (const std::string& each : {L, R}) pose.raise(each, 0, 45 + 25 * wave(t * 4), 60);
  pose["spine3"].y = 16 * side;
  pose["head"].z = 8 * side;
}

void waveArms(Pose& pose, float t) {
  const float side = wave(t);
  pose.hip = {1.3f * side, -0.8f + 0.5f * std::abs(side), 0};
  pose["hip"].z = -7 * side;
  pose["spine2"].z = 12 * side;
  pose["head"].z = -10 * side;
  pose[L + "Leg"].z = pose[R + "Leg"].z = 14 * side;
  pose.raise(L, 120 - 22 * side);
  pose.raise(R, 120 + 22 * side);
  pose.bend(L, 0.9f - 0.3f * side);
  pose.bend(R, 0.9f + 0.3f * side);
}

void twist(Pose& pose, float t) {
  const float turn = wave(t * 2);
  pose.hip.y = -1.3f + 0.3f * std::abs(turn);
  pose["hip"].y = 28 * turn;
  pose["spine2"].y = -38 * turn;
  pose["head"].y = 12 * turn;
  for (auto [side, way] : {std::pair(L, -1.f), {R, 1.f}}) {
    pose.bend(side, 1.4f);
    // `way` mirrors the swing: at a turn of 1 the left arm gets 60 and the right one 10.
    pose.raise(side, 18, 35 - 25 * turn * way, 75);
  }
}

void jumps(Pose& pose, float t) {
  // One of the two is zero at any time, so squat and leap never mix: a beat of -1 lowers the hip
  // by 1.8 and bends the knees by 1.8.
  const float beat = wave(t * 2 - 0.25f), up = std::max(beat, 0.f), down = std::max(-beat, 0.f);
  pose.hip.y = 5 * up - 1.8f * down;
  for (auto [side, way] : {std::pair(L, -1.f), {R, 1.f}}) {
    pose.bend(side, 1.8f * down + 0.4f * up);
    pose.raise(side, 130 * up);
    pose[side + "Leg"].z = 14 * way * up;
  }
  pose["spine1"].x = 12 * down;
}

void discoPoint(Pose& pose, float t) {
  const float high = 0.5f + 0.5f * wave(t * 2 + 0.25f), beat = hop(t * 4);
  pose.hip = {0.8f * wave(t * 2), -0.9f + 0.6f * beat, 0};
  pose.bend(L, 0.9f - 0.6f * beat);
  pose.bend(R, 0.9f - 0.6f * beat);
  pose.raise(R, 30 + 125 * high, 20 * (1 - high));
  pose.raise(L, 34, 30, 100);
  pose["spine2"] = {0, 14 - 28 * high, -8 * high};
  pose["head"] = {-12 * high + 14 * (1 - high), 18 - 36 * high, 0};
}

void robot(Pose& pose, float t) {
  const auto held = [](float part) {
    // Taking off the whole part makes the move repeat with each unit. Half a unit more, as for the
    // right arm, gives the same move in turn with the left.
    return rise(part - std::floor(part), 0.1f, 0.25f) - rise(part - std::floor(part), 0.6f, 0.75f);
  };
  const float left = held(t * 2), right = held(t * 2 + 0.5f);
  pose.hip.y = -0.5f * held(t * 4);
  pose.raise(L, 30, 90 * left, 90);
  pose.raise(R, 30, 90 * right, 90);
  pose["head"].y = 30 * (left - right);
  pose["spine2"].y = 14 * (right - left);
  pose.bend(L, 0.5f * held(t * 4));
  pose.bend(R, 0.5f * held(t * 4));
}

}  // namespace

const std::vector<ClipPtr>& allDances() {
  static const std::vector<ClipPtr> all{
      clipOf("111", 2, Wrap::Loop, sideStep),   clipOf("112", 2, Wrap::Loop, waveArms),
      clipOf("113", 2, Wrap::Loop, twist),      clipOf("114", 2, Wrap::Loop, jumps),
      clipOf("115", 2, Wrap::Loop, discoPoint), clipOf("116", 2, Wrap::Loop, robot)};
  return all;
}

}  // namespace content
