// Standing, going, sitting and gestures; the dances have a file of their own.
#include "content/people/moves.h"

#include "content/people/Pose.h"
#include "content/people/Skeleton.h"
#include "content/people/dances.h"
#include "content/people/looks.h"

using namespace engine;

namespace content {
namespace {

// Turns time into poses and poses into animation clips. The moves take a Pose and a time t, write
// turns under bone names and shift the body through pose.hip, which is apart from the turn in
// pose["hip"]. Many start from a shared base such as breathe, sitAt, gait or crouch and then
// replace or add to what it wrote, so the base has to come first. Gestures multiply their turns by
// a factor from stay, which brings them in and out. makeMoves gives the moves their clip names,
// lengths and wrapping, and allMoves builds that list once and appends the dances.
const std::string L = "Left_", R = "Right_";

// Most turns of the right side are those of the left one in a mirror.
float signOf(const std::string& side) { return side == L ? 1.f : -1.f; }

// A raised arm's, to the front. Half of the turn is the forearm's, or the wrist would be thin.
void showPalm(Pose& pose, const std::string& side, float part = 1) {
  // placeOf gets just the bone's name and not the pose, so this axis doesn't depend on how the arm
  // is raised at the moment.
  const Vec3 arm = normalized(placeOf(side + "Hand") - placeOf(side + "ForeArm"));
  // For the left side and a part of 1 this is -1, so the forearm turns by 37 and the hand by 75
  // degrees; the right side gets -37 and -75. A part of 0 makes all these turns vanish.
  const float way = -signOf(side) * part;
  const Quat half = aroundAxis(arm, -37 * way);
  // Multiplied onto the turn that the forearm already has, so callers set the raise and the
  // forearm's own angles before they call showPalm.
  pose[side + "ForeArm"] = toEuler(fromEuler(pose[side + "ForeArm"]) * half);
  // The hand follows the forearm, so the inverse first takes back the 37 degrees and then the full
  // 75 are applied: the wrist itself twists by the remaining 38. An earlier turn of the hand is
  // replaced.
  pose[side + "Hand"] =
      toEuler(glm::inverse(half) * aroundAxis(kForward, 24 * way) * aroundAxis(arm, -75 * way));
}

// Hip height, chest and the head's tilt are assigned, while the arms are added to. Called late, it
// would wipe out a move's own values for the first three; moves that want to keep the breathing in
// the head use += afterwards.
void breathe(Pose& pose, float t) {
  pose.hip.y = -0.1f + 0.08f * wave(t);
  pose["spine3"].x = 1.5f * wave(t);
  pose["head"].z = 3 * wave(t + 0.2f);
  pose[L + "Arm"].z += 3 * wave(t + 0.1f);
  pose[R + "Arm"].z -= 3 * wave(t + 0.1f);
}

// On one leg, the other one at ease, and the elbows off the sides.
void stand(Pose& pose, float t) {
  breathe(pose, t);
  pose.hip.x = 0.5f;
  pose["hip"].z = 3;
  pose["spine1"].z = -5;
  // Added to the breathing. The tilts of hip, spine and head cancel out, 3 - 5 + 2 = 0, so the
  // head stays upright while the body rests on one leg.
  pose["head"].z += 2;
  pose[L + "Leg"].z = -6;
  pose[R + "Leg"] = {0, -14, 3};
  pose.bend(R, 0.25f);
  pose.raise(L, 13 + 2 * wave(t + 0.1f), -4, 26);
  pose.raise(R, 11 + 2 * wave(t + 0.1f), 4, 30);
}

// --- Going

void gait(Pose& pose, float t, float stride, float lift, float arms) {
  // The sides run the same cycle half a turn apart. Leg and arm of one side get opposite signs: in
  // walk, a swing of 1 puts the leg at -30 and the arm at 30. It leaves pose.hip alone, so callers
  // add the bobbing themselves.
  for (auto [side, phase] : {std::pair(L, 0.f), {R, 0.5f}}) {
    // The cut at zero keeps the knee from going below its 8 degrees; without it a lift of 48 could
    // bend the knee the wrong way, down to -40.
    const float swing = wave(t + phase), up = std::max(0.f, wave(t + phase + 0.25f));
    pose[side + "Leg"].x = -stride * swing;
    pose[side + "Knee"].x = 8 + lift * up;
    pose[side + "foot"].x = 0.4f * stride * swing - 14 * up;
    pose[side + "Arm"].x = arms * swing;
    // The elbow stays bent in proportion to the arms' swing: about -21 for walk and -34 for run,
    // give or take 8.
    pose[side + "ForeArm"].x = -0.7f * arms + 8 * swing;
  }
  // Hip, chest and head turn against each other and sum up to zero, 6 - 10 + 4, so the face keeps
  // pointing ahead.
  pose["hip"].y = 6 * wave(t);
  pose["spine2"].y = -10 * wave(t);
  pose["head"].y = 4 * wave(t);
}

void walk(Pose& pose, float t) {
  gait(pose, t, 30, 48, 30);
  // The absolute value makes the body rise twice in a cycle, once for each step, between -0.35 and
  // -0.05.
  pose.hip.y = -0.35f + 0.3f * std::abs(wave(t + 0.25f));
  pose["spine1"].x = 3;
}

void run(Pose& pose, float t) {
  gait(pose, t, 48, 85, 48);
  pose.hip.y = -0.5f + 1.2f * std::abs(wave(t + 0.25f));
  pose["spine1"].x = 12;
  // Takes back most of the lean of 12, so that the runner looks ahead and not at the ground.
  pose["head"].x = -8;
}

void swim(Pose& pose, float t) {
  pose.hip = {0, -2 + 0.3f * wave(t), 0};
  pose["hip"].x = 68;
  // The body lies at 68 degrees, and the head bends back by 50 to leave the face only 18 from
  // upright.
  pose["head"].x = -50;
  pose["spine3"].y = 10 * wave(t);
  for (auto [side, way, phase] : {std::tuple(L, 1.f, 0.f), {R, -1.f, 0.5f}}) {
    // The arms go round in turn, each between -170 and -10, while the legs below kick at twice
    // that pace.
    pose[side + "Arm"] = {-90 - 80 * wave(t + phase), 0, way * 25};
    pose[side + "ForeArm"].x = -30 + 25 * wave(t + phase + 0.25f);
    pose[side + "Leg"].x = 10 + 18 * wave(t * 2 + phase);
    pose[side + "Knee"].x = 14 + 12 * wave(t * 2 + phase + 0.2f);
  }
}

void floating(Pose& pose, float t) {
  pose.hip.y = -3.5f + 0.5f * wave(t);
  for (auto [side, phase] : {std::pair(L, 0.f), {R, 0.5f}}) {
    pose.raise(side, 70 + 12 * wave(t * 2), 20 * wave(t * 2 + phase));
    pose[side + "Leg"].x = -10 + 16 * wave(t * 2 + phase);
    pose[side + "Knee"].x = 20 + 14 * wave(t * 2 + phase + 0.25f);
  }
  pose["head"].z = 4 * wave(t);
}

void hover(Pose& pose, float t) {
  breathe(pose, t);
  // Replaces the hip height that breathe has just set; the rest of the breathing stays.
  pose.hip.y = 1 + 0.8f * wave(t);
  for (const std::string& side : {L, R}) {
    pose.raise(side, 45 + 10 * wave(t));
    pose[side + "Leg"].x = side == L ? -18 : 6;
    pose[side + "Knee"].x = side == L ? 40 : 22;
    pose[side + "foot"].x = 25;
  }
}

void fly(Pose& pose, float t) {
  pose.hip.y = 1 + 0.6f * wave(t);
  pose["hip"].x = 60;
  pose["head"].x = -45;
  pose["hip"].z = 6 * wave(t);
  pose.raise(R, 15, 165);
  pose.raise(L, 15 + 6 * wave(t), -10);
  for (const std::string& side : {L, R}) pose[side + "Knee"].x = 10 + 8 * wave(t + (side == L ? 0 : 0.5f));
}

// --- Sitting and lying

void sitAt(Pose& pose, float t, float height, float thighs) {
  // Base for those who sit; height is the seat's. A seat at 12 moves the hip to about 1.8, one at
  // 18.7 to about 8.5. Callers that change the head or arms do so after this call, as it writes
  // them too.
  breathe(pose, t);
  pose.hip.y = height - 10.2f + 0.05f * wave(t);
  for (auto [side, way] : {std::pair(L, 1.f), {R, -1.f}}) {
    pose[side + "Leg"] = {-thighs, 0, way * -4};
    // The same angle as the thigh's with the other sign, so the lower leg hangs straight down
    // whatever the thighs do: -82 + 82 = 0.
    pose[side + "Knee"].x = thighs;
    pose[side + "Arm"] = {-32, 0, way * (kHang - 8)};
    pose[side + "ForeArm"].x = -35;
  }
}

void sleep(Pose& pose, float t) {
  pose.hip = {0, -2.2f, 0};
  // Tips the whole body onto its back; the turns below are relative to it, as if the sleeper
  // stood.
  pose["hip"].x = -90;
  pose["spine3"].x = 2 * wave(t);
  pose["head"].z = 12;
  pose.raise(L, 12);
  pose.raise(R, 100, 0);  // the open hand on the pillow
  pose[R + "ForeArm"].z = 24;
  showPalm(pose, R);
  pose[R + "Leg"].z = -6;
}

// --- Gestures: from standing and back to it

void greet(Pose& pose, float t) {
  // One factor scales the arm, the waving, the palm and the tilts, so they come and go together
  // and the arm doesn't snap at either end.
  const float up = stay(t);
  breathe(pose, t);
  pose.raise(R, 110 * up, 0);  // beside the head, which would hide the hand
  pose[R + "ForeArm"].z = (14 + 18 * wave(t * 5)) * up;
  showPalm(pose, R, up);
  pose["head"].z = -8 * up;
  pose["spine3"].z = -4 * up;
}

// While one waits, on the side where there is room in the picture.
void greetOn(Pose& pose, float t) {
  stand(pose, t);
  pose.raise(L, 106, 0);
  // Mirrors the waving of greet for the left arm, which is why the signs are negative: the forearm
  // goes between -38 and -6.
  pose[L + "ForeArm"].z = -22 - 16 * wave(t * 3);
  showPalm(pose, L);
  pose["head"].z += 4 * wave(t + 0.1f);
}

void clap(Pose& pose, float t) {
  // Drives both the upper arms and the forearms. With apart at 0 the arms go to -18 sideways and
  // the forearms 40 inwards, and the hands meet; at 16 it is -2 and 24, and they part.
  const float up = stay(t, 0.12f, 0.88f), apart = 16 * hop(t * 8);
  breathe(pose, t);
  for (const std::string& side : {L, R}) {
    pose.raise(side, (apart - 18) * up, 62 * up, 62 * up);
    pose[side + "ForeArm"].y = signOf(side) * (40 - apart) * up;
  }
  pose.hip.y = -0.3f * up * hop(t * 8);
}

void laugh(Pose& pose, float t) {
  const float up = stay(t), shake = wave(t * 10);
  pose["spine1"].x = 14 * up + 3 * up * shake;
  pose["head"].x = -16 * up + 4 * up * shake;
  pose.raise(L, 10, 55 * up, 95 * up);
  pose.raise(R, 10, 55 * up, 95 * up);
  pose.hip.y = -0.4f * up + 0.15f * up * shake;
  pose.bend(L, 0.4f * up);
  pose.bend(R, 0.4f * up);
}

void jumpForJoy(Pose& pose, float t, float in) {
  // One beat is split into a leap and a crouch, which never overlap. A beat of 0.5 lifts the hip
  // by 2; a beat of -0.5 lowers it by 0.7 and bends the legs by the same 0.7, so the feet keep to
  // the ground. The factor in fades everything for cheer and is a constant 1 for the loop.
  const float beat = wave(t * 4 - 0.25f), up = std::max(beat, 0.f), down = std::max(-beat, 0.f);
  pose.hip.y = (4 * up - 1.4f * down) * in;
  for (const std::string& side : {L, R}) {
    pose.bend(side, 1.4f * down * in);
    pose.raise(side, (128 + 26 * up) * in, 0, 10);
  }
}

void cheer(Pose& pose, float t) { jumpForJoy(pose, t, stay(t, 0.1f, 0.9f)); }

void shrug(Pose& pose, float t) {
  const float up = stay(t, 0.25f, 0.7f);
  for (const std::string& side : {L, R}) {
    pose.raise(side, 32 * up, 30 * up, 75 * up);
    // The opposite sign to hug: here the forearms open outwards, there they close.
    pose[side + "ForeArm"].y = -signOf(side) * 45 * up;
  }
  pose["head"].z = 14 * up;
  pose["spine3"].x = -4 * up;
}

void hug(Pose& pose, float t) {
  const float up = stay(t, 0.2f, 0.8f);
  for (const std::string& side : {L, R}) {
    pose.raise(side, 20 * up, 78 * up, 30 * up);
    pose[side + "ForeArm"].y = signOf(side) * 35 * up;
  }
  pose["spine1"].x = 7 * up;
  pose["head"].z = 12 * up;
  pose["hip"].z = 2 * up * wave(t * 2);
}

// Two stand one before the other. Whoever looks at them along this line, from behind the second, sees them
// side by side, and their faces. `near`: for a kiss.
void holdHands(Pose& pose, float t, bool isSecond, float near = 0) {
  constexpr float kHalfApart = 5, kAside = 6.5f, kTurned = 24, kChest = -16, kHead = 35;
  // The first person gets -1 and the second 1, so their bodies turn to 66 and 114 degrees instead
  // of 90. With near at 1 the factor shrinks to 0.2, and they face each other almost squarely, at
  // about 85 and 95.
  const float side = (isSecond ? 1 : -1) * (1 - 0.8f * near);  // 0: they look at each other alone
  breathe(pose, t);
  pose.hip.x = -kAside + 0.5f * near;
  pose.hip.z = kHalfApart;
  pose["hip"].y = 90 + side * kTurned;
  pose["spine1"].x = 3 * near;
  pose["spine2"].y = side * kChest;
  // Reads the tilt that breathe wrote before replacing the turn, so breathe has to run first. The
  // kHead here is the local angle, which hides the constant of that name in looks.h.
  pose["head"] = {4, side * kHead, pose["head"].z + 8 * near};
  for (const std::string& each : {L, R}) {  // one lies in the other
    constexpr float kToMiddle = 1.3f, kHigh = 14, kThick = 0.4f;
    // The second one's hands are at 14.4 with the palms down, the first one's at 13.6 with the
    // palms up, so that they lie on each other and don't cross. Both people must use the same
    // constants, or the hands would miss.
    const float up = isSecond ? 1 : -1;
    pose.reach(each, {-kToMiddle, kHigh + up * kThick, kHalfApart + (each == L ? 1.9f : -1.9f)}, kRight,
               -up * kUp);
  }
}

// The left arm carries, the right one is hooked in.
void offerArm(Pose& pose, const std::string& side) {
  pose.raise(side, 16, 12, 84);
  pose[side + "Elbow"].y = signOf(side) * 24;
}

// Leans in from the pose of holdHands and back to it, so it fits in between two rounds of that
// loop.
void kiss(Pose& pose, float t, bool isSecond) { holdHands(pose, t, isSecond, stay(t, 0.3f, 0.75f)); }

void shakeHands(Pose& pose, float t) {
  const float up = stay(t, 0.2f, 0.85f), shake = 7 * up * wave(t * 5);
  breathe(pose, t);
  pose.raise(R, 0, 52 * up + shake, 28 * up);
  pose[R + "Arm"].y = -14 * up;
  pose["spine1"].x = 7 * up;
  pose["head"].x = 6 * up + 0.4f * shake;
}

void blowKiss(Pose& pose, float t) {
  // The hand is at the mouth first and then goes out: as away grows from 0 to 1, the arm rises
  // from 62 to 84 and the elbow opens from 112 to 16. The factor up lowers the arm in the end.
  const float up = stay(t, 0.2f, 0.85f), away = rise(t, 0.4f, 0.6f);
  breathe(pose, t);
  pose.raise(R, 8 * up, (62 + 22 * away) * up, (112 - 96 * away) * up);
  pose["head"] = {4 * up, 0, -9 * up};
  pose["spine3"].x = -5 * away * up;
}

// Both are at the seat: one stands behind it, the other sits.
void massage(Pose& pose, float t) {
  pose.hip.z = -11;
  for (auto [side, phase] : {std::pair(L, 0.f), {R, 0.5f}}) {
    pose.raise(side, 6, 58 + 7 * wave(t * 2 + phase), 24);
  }
  pose["spine1"].x = 8;
  pose["head"].x = 10;
}

// One carries, the other hangs on the back.
void holdOnBack(Pose& pose) {
  // Called last by carry and carryAlong, so that its lean and arms win over the breathing or the
  // gait.
  pose["spine1"].x = 16;
  pose["head"].x = -12;
  for (const std::string& side : {L, R}) pose.raise(side, 24, -18, 62);
}

void carry(Pose& pose, float t) {
  breathe(pose, t);
  holdOnBack(pose);
}

void carryAlong(Pose& pose, float t) {
  gait(pose, t, 24, 40, 0);
  pose.hip.y = -0.35f + 0.3f * std::abs(wave(t + 0.25f));
  holdOnBack(pose);
}

void ride(Pose& pose, float t) {
  constexpr float kToBack = 15.4f;  // it stood before the other, face to face
  // Moves the rider past the other one to the back, and the half turn below then makes both look
  // the same way. The distance holds only if they started face to face.
  pose.hip = {0, 5.5f + 0.2f * wave(t), kToBack};
  pose["hip"] = {12, 180, 0};
  pose["head"].z = 7 * wave(t * 0.5f);
  for (auto [side, way] : {std::pair(L, 1.f), {R, -1.f}}) {
    pose[side + "Leg"] = {-72, 0, way * 20};
    pose[side + "Knee"].x = 62;
    pose.raise(side, 12, 78, 22);
    pose[side + "Arm"].y = way * 14;
  }
}

void highFive(Pose& pose, float t) {
  const float up = stay(t, 0.3f, 0.6f);
  pose.raise(R, 30 * up, 140 * up, 15 * up);
  pose[R + "Hand"].y = -65 * up;
  pose["spine2"].y = -10 * up;
  pose.hip.y = 0.6f * up * hop(t * 2);
}

void eat(Pose& pose, float t) {
  const float up = stay(t, 0.15f, 0.85f), bite = 0.5f + 0.5f * wave(t * 3);
  breathe(pose, t);
  pose.raise(R, 4, (48 + 14 * bite) * up, 118 * up);
  pose[R + "ForeArm"].y = -24 * up;
  pose["head"].x = 8 * up * bite;
}

void serve(Pose& pose, float t) {
  const float up = stay(t, 0.25f, 0.75f);
  for (const std::string& side : {L, R}) pose.raise(side, 4, 42 * up, 45 * up);
  pose["spine1"].x = 20 * up;
  pose["head"].x = -6 * up;
}

void pick(Pose& pose, float t) {
  breathe(pose, t);
  for (const auto& [side, beat] : {std::pair(L, wave(t)), {R, wave(t + 0.5f)}}) {
    // The elbow straightens as the arm goes up: a beat of 1 gives 152 and 4, a beat of -1 gives
    // 104 and 40. The sides are half a cycle apart, so one hand reaches while the other comes
    // back.
    pose.raise(side, 20, 128 + 24 * beat, 22 - 18 * beat);
    pose[side + "ForeArm"].y = signOf(side) * 12;
  }
  pose["head"] = {-22, 10 * wave(t), 0};
}

// On one open hand.
void carryTray(Pose& pose, float t) {
  breathe(pose, t);
  pose.raise(L, 34, -14, 62);
  pose["head"].z = 4 + 2 * wave(t);
  pose.reach(R, {4.8f, 13.4f + 0.1f * wave(t), 4.2f}, normalized(Vec3(0.35f, 0, 1)), kUp);
}

// The phone is at the end of a stick, and looks over the hand, which is low at the edge of its picture.
void lookAtPhone(Pose& pose, float t) {
  // Measured from the hip, so the same hold works standing and on a seat. The caller has to place
  // the hip before this call.
  pose.reach(R, pose.hip + kStickHand.at + Vec3(0, 0.08f * wave(t), 0), kStickHand.way, kStickHand.palm);
  pose["head"] = {-12, 10, -4 + 3 * wave(t)};
  const float swing = 0.25f * wave(t * 2);  // to whoever will see it
  pose.reach(L, pose.hip + Vec3(-7.6f - swing, 18.6f, 1.6f), normalized(Vec3(-0.25f - swing, 1, 0.1f)),
             {0.35f, 0, 1});
}

void selfie(Pose& pose, float t) {
  breathe(pose, t);
  pose["hip"].z = 4;
  lookAtPhone(pose, t);
}

void selfieOnSeat(Pose& pose, float t) {
  sitAt(pose, t, 12, 82);
  lookAtPhone(pose, t);
}

// --- With pets and babies, which are small

void crouch(Pose& pose, float up) {
  // The hip sinks by as much as the legs are bent, 4.2 at most, which keeps the feet on the
  // ground. Change both numbers together; duck does the same with 4.
  pose.hip.y = -4.2f * up;
  for (const std::string& side : {L, R}) pose.bend(side, 4.2f * up);
  pose["spine1"].x = 26 * up;
  pose["head"].x = 4 * up;
}

void stroke(Pose& pose, float t) {
  const float up = stay(t);
  crouch(pose, up);
  pose.raise(R, 6, (48 + 12 * wave(t * 4)) * up, 12 * up);
  pose.raise(L, 14 * up, 12 * up, 40 * up);
}

void feedPet(Pose& pose, float t) {
  const float up = stay(t);
  crouch(pose, up);
  pose.raise(R, 4, 40 * up, 20 * up);
}

void pointUp(Pose& pose, float t) {
  const float up = stay(t, 0.15f, 0.8f);
  breathe(pose, t);
  pose.raise(R, 12 * up, 60 * up, 85 * up);
  pose["spine1"].x = 8 * up;
  pose["head"].x = 14 * up;
}

void twirl(Pose& pose, float t) {
  pointUp(pose, t);
  // The same range as in pointUp, so the circling fades along with the arm that it is added to.
  // The two waves are a quarter apart, which makes a circle and not a line.
  const float up = stay(t, 0.15f, 0.8f);
  pose[R + "ForeArm"] += Vec3(16 * wave(t * 3), 0, 16 * wave(t * 3 + 0.25f)) * up;
}

// --- A look at what one has just put on

Move lookAt(Vec3 head, Vec3 left, Vec3 right) {  // each arm: sideways, forwards, elbow
  return [=](Pose& pose, float t) {
    const float up = stay(t);
    breathe(pose, t);
    pose["head"] += head * up;
    pose.raise(L, left.x * up, left.y * up, left.z * up);
    pose.raise(R, right.x * up, right.y * up, right.z * up);
  };
}

void lookAtShoes(Pose& pose, float t) {
  const float up = stay(t);
  pose["head"].x = 24 * up;
  pose["spine1"].x = 8 * up;
  pose[R + "Leg"].x = -38 * up;
  pose[R + "Knee"].x = 12 * up;
  pose[R + "foot"] = {-18 * up, 14 * up * wave(t * 3), 0};
  pose.raise(L, 38 * up);
  pose.raise(R, 38 * up);
}

void turnAround(Pose& pose, float t) {
  // A full turn ends where it began, so nothing has to turn back, although this doesn't fade out
  // as the hops and arms do.
  pose["hip"].y = 360 * rise(t, 0.15f, 0.85f);
  pose.hip.y = 0.5f * hop(t * 4) * stay(t);
  pose.raise(L, 55 * stay(t));
  pose.raise(R, 55 * stay(t));
}

// --- Throwing, and what comes of it

void throwIt(Pose& pose, float t) {
  // Two phases, one after the other: the arm goes back to 150 with the elbow at 70, then forward
  // to 78 with the elbow straight. The chest follows from 26 to -20.
  const float back = stay(t, 0.2f, 0.4f), away = stay(t, 0.45f, 0.9f);
  breathe(pose, t);
  pose.raise(R, 20 * (back + away), 150 * back + 78 * away, 70 * back);
  pose["spine2"].y = 26 * back - 20 * away;
  pose["spine1"].x = -8 * back + 14 * away;
}

void lookOut(Pose& pose, float t) {
  const float up = stay(t);
  breathe(pose, t);
  pose.raise(R, 20 * up, 50 * up, 130 * up);
  pose["head"].x = -10 * up;
}

void shiver(Pose& pose, float t) {
  const float cold = stay(t, 0.1f, 0.85f);
  // Hip, chest and head tremble at different rates, 14, 12 and 15, so that the body doesn't shake
  // as one stiff piece.
  pose.hip = {0.12f * cold * wave(t * 14), -0.8f * cold, 0};
  for (const std::string& side : {L, R}) {
    pose.raise(side, 6 * cold, 38 * cold, 105 * cold);
    pose[side + "Knee"].x = 12 * cold;
    pose[side + "Leg"].x = -7 * cold;
  }
  pose["spine3"] = {16 * cold, 3 * cold * wave(t * 12), 0};
  pose["head"].z = 3 * cold * wave(t * 15);
}

void duck(Pose& pose, float t) {
  const float down = stay(t, 0.15f, 0.7f);
  for (const std::string& side : {L, R}) {
    pose.bend(side, 4 * down);
    pose.raise(side, 40 * down, 60 * down, 110 * down);
  }
  pose.hip.y = -4 * down;
  pose["spine1"].x = 30 * down;
}

void catchIt(Pose& pose, float t) {
  const float up = stay(t, 0.15f, 0.7f);
  breathe(pose, t);
  for (const std::string& side : {L, R}) pose.raise(side, 10 * up, 115 * up, 20 * up);
  pose["head"].x = -14 * up;
}

void fall(Pose& pose, float t) {
  // Goes down and isn't brought back, unlike the gestures; makeMoves relies on this when it holds
  // the last pose.
  const float down = rise(t, 0, 0.5f);
  pose["hip"].x = -88 * down;
  pose.hip = {0, -8.2f * down, -3 * down};
  pose.raise(L, 80 * down);
  pose.raise(R, 95 * down);
  pose[L + "Knee"].x = 30 * down;
}

std::vector<ClipPtr> makeMoves() {
  std::vector<ClipPtr> all;
  const auto loop = [&](const char* name, float length, const Move& move) {
    all.push_back(clipOf(name, length, Wrap::Loop, move));
  };
  const auto once = [&](const char* name, float length, const Move& move) {
    all.push_back(clipOf(name, length, Wrap::Once, move));
  };
  for (const char* name : {"idle_dung", "stand"}) loop(name, 3, stand);
  loop("walk", 0.9f, walk);
  for (const char* name : {"run", "run_squidgame"}) loop(name, 0.6f, run);
  loop("swim", 1.6f, swim);
  loop("float", 2.4f, floating);
  loop("hover", 2, hover);
  loop("fly", 2, fly);
  loop("sit", 3, [](Pose& pose, float t) { sitAt(pose, t, 12, 82); });
  loop("sit_high", 3, [](Pose& pose, float t) { sitAt(pose, t, 18.7f, 68); });
  loop("drive", 2, drive);
  loop("sleep", 4, sleep);
  loop("carry", 3, carry);
  loop("carry_walk", 1, carryAlong);
  loop("ride", 3, ride);
  // Makes the clips for couples in pairs: the plain name is for the first person, with the left
  // arm, and the one with "_too" for the second, with the right. The functions keep copies of side
  // and isSecond, as the loop's own variables are gone later.
  for (const auto& [name, side] : {std::pair("", L), {"_too", R}}) {
    const bool isSecond = side == R;
    loop(("hold_hands" + std::string(name)).c_str(), 3,
         [=](Pose& pose, float t) { holdHands(pose, t, isSecond); });
    once(("kiss" + std::string(name)).c_str(), 4, [=](Pose& pose, float t) { kiss(pose, t, isSecond); });
    loop(("arm_in_arm" + std::string(name)).c_str(), 3, [side = side](Pose& pose, float t) {
      breathe(pose, t);
      offerArm(pose, side);
    });
    loop(("walk_arm_in_arm" + std::string(name)).c_str(), 1.3f, [side = side](Pose& pose, float t) {
      gait(pose, t, 18, 30, 14);
      offerArm(pose, side);
    });
  }
  loop("sit_eat", 3, [](Pose& pose, float t) {
    sitAt(pose, t, 12, 82);
    const float bite = 0.5f + 0.5f * wave(t * 2);
    pose["head"].x = 8 * bite;
    // Measured from the hip that sitAt has set. With each bite the hand goes from 3.4 sideways and
    // 14.6 up to 2.4 and 16.2, while the head nods towards it.
    pose.reach(R, pose.hip + Vec3(3.4f - bite, 14.6f + 1.6f * bite, 4.8f), normalized(Vec3(-0.5f, 0, 1)),
               {-1, 0, -0.5f});
  });
  loop("selfie", 3, selfie);
  loop("selfie_sit", 3, selfieOnSeat);
  loop("wave_on", 3, greetOn);
  loop("cheer_on", 2.4f, [](Pose& pose, float t) { jumpForJoy(pose, t, 1); });
  loop("pick", 1.4f, pick);
  loop("carry_tray", 3, carryTray);

  once("wave", 2.4f, greet);
  once("clap", 2.4f, clap);
  once("laugh", 2.4f, laugh);
  once("cheer", 2.4f, cheer);
  once("shrug", 1.8f, shrug);
  once("hug", 3, hug);
  once("high_five", 1.4f, highFive);
  once("shake_hands", 2.4f, shakeHands);
  once("blow_kiss", 2.4f, blowKiss);
  once("massage", 5, massage);
  // Only from the waist up: whoever sits stays on the seat.
  auto upper = std::make_shared<Clip>(*clipOf("catch_kiss", 2.4f, Wrap::Once, [](Pose& pose, float t) {
    const float up = stay(t, 0.5f, 0.9f);
    for (const std::string& side : {L, R}) pose.raise(side, 10 * up, 40 * up, 96 * up);
    pose["head"].z = 12 * up;
  }));
  // Keeps just the tracks with "spine1/" in their path, that is, what hangs below that bone. A
  // path that ends in spine1 has no slash after it and is dropped too, like those of the hip and
  // legs.
  std::erase_if(upper->tracks,
                [](const Clip::Track& track) { return track.path.find("spine1/") == track.path.npos; });
  all.push_back(upper);
  once("sit_enjoy", 5, [](Pose& pose, float t) {
    sitAt(pose, t, 12, 82);
    pose["head"] = {14, 0, 10 * wave(t * 2)};
  });
  once("eat", 3, eat);
  once("serve", 2, serve);
  once("stroke", 3, stroke);
  once("feed_pet", 3, feedPet);
  once("point_up", 2, pointUp);
  once("twirl", 1.6f, twirl);
  once("look_hand", 2.4f, lookAt({20, -16, 0}, {0, 0, 0}, {8, 55, 70}));
  once("look_hair", 2.4f, lookAt({0, 12, -12}, {0, 0, 0}, {95, 30, 125}));
  once("look_shirt", 2.4f, lookAt({26, 0, 0}, {18, 35, 95}, {18, 35, 95}));
  once("look_trousers", 2.4f, lookAt({30, 10, 0}, {22, 8, 25}, {22, 8, 25}));
  once("look_shoes", 2.4f, lookAtShoes);
  once("look_around", 2.4f, turnAround);
  once("throw", 1.1f, throwIt);
  once("look_out", 1.6f, lookOut);
  once("shiver", 2.4f, shiver);
  once("duck", 1.4f, duck);
  once("catch", 1.2f, catchIt);
  once("death_squidgame", 2, fall);
  constexpr float kRound = 90;  // seconds that one may have to lie there
  // Works on the clip added last, so it has to follow the fall directly. Repeating the final value
  // at 90 keeps the body lying still from the end of the fall; each track needs at least one value
  // for that.
  for (Clip::Track& track : all.back()->tracks) {
    track.times.push_back(kRound);
    track.values.push_back(track.values.back());
  }
  // Without the greater length the added keys would lie beyond the clip's end.
  all.back()->length = kRound;
  return all;
}

}  // namespace

// The low seat puts the hip at about -4.7. What follows replaces the arms and knees of sitAt but
// keeps its thighs, at -78.
void drive(Pose& pose, float t) {
  sitAt(pose, t, 5.5f, 78);
  for (auto [side, way] : {std::pair(L, 1.f), {R, -1.f}}) {
    // The arms move against each other, as on a wheel: when wave gives 1, the left one is at -58
    // and the right one at -66.
    pose[side + "Arm"] = {-62 + way * 4 * wave(t), 0, way * (kHang - 6)};
    pose[side + "ForeArm"].x = -25;
    pose[side + "Knee"].x = 28;  // towards the pedals
  }
}

const std::vector<ClipPtr>& allMoves() {
  // Built at the first call and shared by all later ones, so the reference stays valid. Our own
  // moves come first, then the dances.
  static const std::vector<ClipPtr> all = [] {
    auto moves = makeMoves();
    for (const ClipPtr& dance : allDances()) moves.push_back(dance);
    return moves;
  }();
  return all;
}

}  // namespace content
