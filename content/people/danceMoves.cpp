// What dancers do between their dances: they wait, stumble, invite, win and lose. And two more dances.
#include "content/Workshop.h"
#include "content/models.h"
#include "content/people/Pose.h"
#include "content/people/Skeleton.h"

using namespace engine;

namespace content {
namespace {

const std::string L = "Left_", R = "Right_";

// The hip's drop and the bend are the same number, 0.9 between beats and 0.2 at their height,
// which keeps the feet on the ground. Change both together.
void groove(Pose& pose, float t) {
  const float beat = hop(t * 4), side = wave(t * 2);
  pose.hip = {0.5f * side, -0.9f + 0.7f * beat, 0};
  for (const std::string& each : {L, R}) {
    pose.bend(each, 0.9f - 0.7f * beat);
    pose.raise(each, 8, 24 + 6 * beat, 62);
  }
  pose["spine2"].y = 5 * side;
  pose["head"].x = 5 * beat;
}

void stumble(Pose& pose, float t) {
  // Down by 0.2, held until 0.55 and up again by 0.95. The shaking is multiplied by it, so it
  // fades along with the fall.
  const float down = rise(t, 0, 0.2f) * (1 - rise(t, 0.55f, 0.95f)), shake = wave(t * 5) * down;
  pose.hip = {0.8f * shake, -3.6f * down, -0.8f * down};
  for (const std::string& each : {L, R}) pose.bend(each, 3.6f * down);
  pose["spine1"].x = 26 * down;
  pose.raise(L, 60 * down, 30 * down, 30 * down);
  pose.raise(R, 75 * down, 10 * down, 20 * down);
  pose["head"] = {-12 * down, 24 * shake, 0};
}

// `low` stays at 1 from 0.4 on, so the clip ends in the bow, which Wrap::Hold then keeps.
void invite(Pose& pose, float t) {
  const float low = rise(t, 0, 0.4f);
  pose.hip.y = -3 * low;
  pose.bend(L, 3 * low);
  pose.bend(R, 3 * low);
  pose["spine1"].x = 16 * low;
  pose.raise(R, 14 * low, 74 * low, 8);
  pose.raise(L, 4, -22 * low, 70 * low);
}

void win(Pose& pose, float t) {
  // Two jumps a clip: here the hip goes above its rest, so the feet leave the ground. The arms
  // swing between 124 and 156 degrees.
  const float up = hop(t * 2);
  pose.hip.y = 4.2f * up;
  for (const std::string& each : {L, R}) {
    pose.bend(each, 0.6f * (1 - up));
    pose.raise(each, 140 + 16 * wave(t * 4), 0, 12);
  }
  pose["head"].x = -12;
}

void lose(Pose& pose, float t) {
  const float sob = wave(t * 2);
  // Minus the bend below, so that sobbing moves the body but not the feet.
  pose.hip.y = -0.7f + 0.2f * sob;
  for (const std::string& each : {L, R}) pose.bend(each, 0.7f - 0.2f * sob);
  pose["spine1"].x = 14;
  pose["head"] = {28 + 3 * sob, 9 * sob, 0};
  pose.raise(L, 2, 10, 6);
  pose.raise(R, 2, 10, 6);
}

void windmill(Pose& pose, float t) {
  const float beat = hop(t * 4);
  pose.hip = {1.4f * wave(t), -1 + 0.8f * beat, 0};
  // The arms go opposite ways: when one is at 160 degrees, the other is at 20.
  pose.raise(L, 90 + 70 * wave(t * 2));
  pose.raise(R, 90 - 70 * wave(t * 2));
  for (const std::string& each : {L, R}) pose.bend(each, 1 - 0.8f * beat);
  pose["spine2"].z = 14 * wave(t * 2);
  pose["head"].z = -9 * wave(t * 2);
}

void kicks(Pose& pose, float t) {
  // Splits one wave into two halves, so at least one leg is at rest. At t = 0.125 `left` is 1: the
  // left leg swings 62 degrees forwards, and the right arm goes with it.
  const float left = std::max(0.f, wave(t * 2)), right = std::max(0.f, -wave(t * 2));
  pose.hip = {0.7f * (left - right), -0.4f, 0};
  pose[L + "Leg"].x = -62 * left;
  pose[R + "Leg"].x = -62 * right;
  pose[L + "Knee"].x = 20 * left;
  pose[R + "Knee"].x = 20 * right;
  pose.raise(L, 34, 60 * right, 40);
  pose.raise(R, 34, 60 * left, 40);
  pose["spine2"] = {-6, 14 * (left - right), 0};
}

// The looping moves use whole numbers of waves and hops, so their last key equals their first.
// Four hops in two seconds make a beat of half a second. Both genders' packs share one clip.
const Adds moves([](Workshop& shop) {
  constexpr float kFourBeats = 2;
  for (const ClipPtr& move :
       {clipOf("1000", kFourBeats, Wrap::Loop, groove), clipOf("1001", kFourBeats, Wrap::Once, stumble),
        clipOf("1003", 1, Wrap::Hold, invite), clipOf("1010", 2, Wrap::Loop, lose),
        clipOf("1011", 2, Wrap::Loop, win), clipOf("117", kFourBeats, Wrap::Loop, windmill),
        clipOf("118", kFourBeats, Wrap::Loop, kicks)})
    for (const char* gender : {"b@", "g@"})
      shop.addPack(AssetKind::Clip, gender + move->name,
                   [move](AssetPack& pack) { addClip(pack, move, skeleton()); });
});

}  // namespace
}  // namespace content
