// Small things that bend with the body, and what one holds in the hand.
#include "content/people/Pose.h"
#include "content/people/Skeleton.h"
#include "content/people/tailor.h"

using namespace engine;

namespace content {
namespace {

void gloves(Sculptor& it, const Colors& colors) {
  Fingers right{};
  onBothSides([&](float side, const std::string& name) {
    it.follow({name + "ForeArm", name + "Hand"}).paint(colors[0]);
    right = addHand(it, side, 0.16f);
    it.paint(colors[1]).ball(mirrored(Vec3(6, 12.1f, 0.05f), side), {1.15f, 0.9f, 1.15f}, 10);
  });
  addGrip(it, right);
}

void necklace(Sculptor& it, const Colors& colors) {
  it.follow({"spine3"}).paint(colors[0]);
  for (int i = 0; i <= 12; ++i) {
    const float a = glm::pi<float>() * float(i) / 12;
    it.ball({std::cos(a) * 1.9f, 16.9f - std::sin(a) * 1.5f, 0.5f + std::sin(a) * 1.85f}, Vec3(0.3f), 6);
  }
  it.paint(colors[1]).ball({0, 14.9f, 2.5f}, {0.55f, 0.65f, 0.35f}, 10);
}

void ring(Sculptor& it, const Colors& colors) {
  it.follow({"Left_Hand"}).at({-7.05f, 10.94f, 0}, {0, 0, -41});  // around the middle finger
  it.paint(colors[0]).ball({}, {0.57f, 0.2f, 0.57f}, 14);
  it.paint(colors[1]).ball({-0.56f, 0, 0}, Vec3(0.25f), 8).at();
}

void wand(Sculptor& it, const Colors& colors) {
  it.follow({"Right_Hand"})
      .paint(colors[0])
      .limb({Vec4(kInFist - kForward * 1.8f, 0.28f), {6.8f, 12.4f, 6.5f, 0.22f}}, 1, 8);
  it.paint(colors[1]);
  star(it, {6.85f, 12.6f, 7.1f}, 2.1f);
}

// The hand closes around what one eats and drinks, with the thumb's side up.
Sculptor& inFist(Sculptor& it) {
  return it.follow({"Right_Hand"}).at(kInFist, toEuler(fromTo(kUp, kForward)));
}

void iceCream(Sculptor& it, const Colors& colors) {
  inFist(it).paint(colors[0]).lathe({{0, 2.4f}, {1.4f, 2.4f}, {0.1f, -2.7f}, {0, -2.7f}}, 12, 1);
  it.paint(colors[1]).ball({0, 3, 0}, Vec3(1.9f), 12);
  it.paint(colors[2]).ball({0, 4.9f, 0}, Vec3(1.5f), 12).at();
}

// Its tea ends below the rim, from which a straw looks out.
void glass(Sculptor& it, const Colors& colors) {
  inFist(it).paint(colors[0]).lathe(
      {{0, 2.6f}, {1.35f, 2.6f}, {1.35f, 2.6f}, {0.75f, 0.8f}, {0.7f, -1.8f}, {0.7f, -1.8f}, {0, -1.8f}});
  it.paint(colors[1]).lathe(
      {{1.25f, 2.4f}, {1.35f, 3.8f}, {1.35f, 3.8f}, {1.6f, 3.8f}, {1.6f, 3.8f}, {1.45f, 2.4f}});
  it.paint(colors[2]).limb({{0, 1, 0, 0.25f}, {-0.9f, 6, 0, 0.25f}}, 1, 8).at();
}

// Pancakes on a plate, which is held by its edge below the mouth.
void plate(Sculptor& it, const Colors& colors) {
  constexpr Vec3 kEdge{0, -2.9f, 0};  // from there to its middle
  it.follow({"Right_Hand"}).at(kInFist + kEdge, toEuler(fromTo(kUp, kForward)));
  it.paint(colors[0]).lathe({{0, 0.2f}, {2.6f, 0.3f}, {3, 0.6f}, {2.7f, -0.1f}, {1.3f, -0.4f}, {0, -0.4f}});
  it.paint(colors[1]);
  for (const float height : {0.7f, 1.4f, 2.1f}) it.ball({0, height, 0}, {2.1f, 0.45f, 2.1f}, 12);
  it.paint(colors[2]).ball({0, 2.9f, 0}, Vec3(0.7f), 10).at();
}

// On the open hand: a cake and a cup.
void tray(Sculptor& it, const Colors& colors) {
  const Quat level = aroundAxis(kOutOfPalm, 90) * fromTo(kUp, kOutOfPalm);
  const auto put = [&](Vec3 place) -> Sculptor& { return it.at(kInPalm + level * place, toEuler(level)); };
  it.follow({"Right_Hand"}).paint(colors[0]);
  put({0, 0, 0}).lathe({{0, 0.5f}, {4.9f, 0.6f}, {5.2f, 1}, {4.8f, 0}, {0, 0}}, 18);
  put({-2.2f, 0.6f, 0.2f}).lathe({{0, 1.8f}, {1.4f, 2}, {0.9f, 0}}, 10);
  put({1.2f, 0.6f, 0}).paint(colors[1]).lathe({{0, 2.6f}, {1.9f, 2.5f}, {2.1f, 0}}, 12);
  it.paint(colors[2]).ball({0, 3.2f, 0}, Vec3(0.9f), 8).at();
}

// A phone on a stick. Its lens is beyond, above the stick.
void selfieStick(Sculptor& it, const Colors& colors) {
  const Quat back = glm::inverse(Pose::turnOf("Right_", kStickHand.way, kStickHand.palm));
  const Vec3 end = placeOf("Right_Hand") + back * (kStickHand.phone - kStickHand.at);
  const Vec3 below = end + back * Vec3(0, -1.5f, 0);
  const Vec3 way = normalized(below - kInFist);
  it.follow({"Right_Hand"});
  it.paint(colors[0]).limb({Vec4(kInFist - way * 1.2f, 0.45f), Vec4(kInFist + way * 1.2f, 0.5f),
                            Vec4(kInFist + way * 2.8f, 0.34f)},
                           1, 10);
  it.limb({Vec4(kInFist + way * 2.f, 0.2f), Vec4(below, 0.2f)}, 1, 8);
  it.paint(colors[1]).at(end, toEuler(back)).box(Vec3(0), {2.4f, 1.3f, 0.25f}, 0.2f);
  for (const float side : {-0.3f, 0.3f}) it.paint(colors[2]).ball({1.5f, 0.6f, side}, {0.5f, 0.5f, 0.1f}, 7);
  it.at();
}

// A bunch that is held out to somebody: upright where the forearm is level.
void flowers(Sculptor& it, const Colors& colors) {
  it.follow({"Right_Hand"});
  it.paint(colors[0]).limb(
      {Vec4(kInFist - kForward * 1.6f, 0.35f), Vec4(kInFist + kForward, 0.4f), {7, 9.9f, 5.4f, 2.2f}}, 1, 10);
  for (int i = 0; i < 9; ++i) {
    const float a = float(i) * 2.4f, out = 0.85f * std::sqrt(float(i));
    it.paint(colors[size_t(1 + i % 2)])
        .ball({7.2f + std::sin(a) * out, 9.5f + std::cos(a) * out, 6.9f - out * 0.2f}, Vec3(1.05f), 8);
  }
}

}  // namespace

const Looks& smallLooks() {
  static const Looks looks{
      {"hands.gloves", gloves},  {"neck.beads", necklace},    {"hand.ring", ring},
      {"hand.flowers", flowers}, {"hand.icecream", iceCream}, {"hand.glass", glass},
      {"hand.plate", plate},     {"hand.tray", tray},         {"hand.selfieStick", selfieStick},
      {"hand.wand", wand}};
  return looks;
}

}  // namespace content
