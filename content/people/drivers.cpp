// What the drivers of a race do. Girls have clips of their own, whose names begin with "g@".
#include "content/Workshop.h"
#include "content/models.h"
#include "content/people/Pose.h"
#include "content/people/Skeleton.h"
#include "content/people/moves.h"

using namespace engine;

namespace content {
namespace {

const std::string L = "Left_", R = "Right_";

// Into the bend, with one hand high on the wheel: 1 is to the right.
Move steer(float way) {
  return [=](Pose& pose, float t) {
    drive(pose, t);
    pose["spine1"].z = -7 * way;
    pose["spine2"].y = 9 * way;
    pose["head"] = {0, 14 * way, -6 * way};
    pose[L + "Arm"].x -= 16 * way;
    pose[R + "Arm"].x += 16 * way;
  };
}

void cheerAtWheel(Pose& pose, float t, bool isGirl) {
  const float beat = hop(t * 2);
  drive(pose, t);
  pose.raise(R, 120 + 28 * beat, 20, 12);
  if (!isGirl) pose.raise(L, 120 + 28 * beat, 20, 12);
  pose["head"] = {-12, 0, 8 * wave(t)};
  pose["spine3"].x = -8 * beat;
}

// Thrown towards the wheel, or into the seat.
Move bump(float way) {
  return [=](Pose& pose, float t) {
    const float thrown = way * stay(t, 0.15f, 0.35f);
    drive(pose, t);
    pose["spine1"].x += 20 * thrown;
    pose["head"].x += 26 * thrown;
    for (const std::string& side : {L, R}) pose[side + "ForeArm"].x -= 22 * std::abs(thrown);
  };
}

Bytes makeDrivers() {
  std::vector<ClipPtr> clips;
  for (const bool isGirl : {false, true}) {
    const auto add = [&](const std::string& name, float length, Wrap wrap, const Move& move) {
      clips.push_back(clipOf((isGirl ? "g@" : "") + name, length, wrap, move));
    };
    add("lai_xehoi", 2, Wrap::Loop, drive);
    add("left_drive_01", 1, Wrap::Loop, steer(-1));
    add("right_drive_01", 1, Wrap::Loop, steer(1));
    add("win_drive", 1.4f, Wrap::Loop, [=](Pose& pose, float t) { cheerAtWheel(pose, t, isGirl); });
    add("hit_drive", 0.7f, Wrap::Once, bump(1));
    add("hitsau_drive", 0.7f, Wrap::Once, bump(-1));
  }
  return writeGlb(clipsModel(std::move(clips), skeleton()));
}

const Adds drivers([](Workshop& shop) { shop.addBuiltIn("Data/drivers.glb", makeDrivers); });

}  // namespace
}  // namespace content
