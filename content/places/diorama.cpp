// The world in one picture, behind the name of the game and whoever waits: hills, the sea, a city and a home.
// The viewer looks along +z.
#include "content/Workshop.h"
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/things.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// Only its front: of the back one would see the very rim, as stray dots along the horizon.
void hill(Sculptor& it, Vec3 top, Vec2 half, Color color) {
  // The ball's centre lies half.y below the crest, so top is the highest point: the city's hill,
  // with its top at -12.2 and half height 36, is centred at -48.2. Each hill is 6 deep to the
  // front, so one at z -8 bulges as far as -14.
  Sculptor whole;
  whole.paint(color).ball({top.x, top.y - half.y, top.z}, {half.x, half.y, 6}, 28);
  whole.omit([&](Vec3 at) { return at.z > top.z - 0.01f; });
  it.paint(Color(1)).add(*whole.finish());
}

// The viewer is on the -z side, so a yaw of 180 turns a model's +z side to the picture. The
// cottage gets 168 instead and is seen a little from an angle.
void stand(Sculptor& it, const MeshPtr& mesh, Vec3 at, float scale, float yaw = 180) {
  it.paint(Color(1)).at(at, {0, yaw, 0}, Vec3(scale)).add(*mesh).at();
}

// What stands on a hill darkens it around its foot.
void shadow(Sculptor& it, Vec3 at, float half, Color ground) {
  // Two flat discs face the viewer. The smaller, darker one lies at z +0.244 and the larger at
  // +0.3, so the dark core is in front of its paler rim, and both are behind the model itself.
  for (const float part : {1.f, 0.72f})
    it.paint(ground * Color(Vec3(part < 1 ? 0.78f : 0.89f), 1))
        .ball(at + Vec3(0, 0, 0.1f + 0.2f * part), {half * part, 0.16f * half * part, 0.05f}, 16);
}

// In the list of puffs the third number is a radius, not a depth. At size 7 the third puff sits
// 7.7 to the right and is 5.25 in half width, 3.78 in half height.
void cloud(Sculptor& it, Vec3 at, float size) {
  it.paint(Color(1.2f));
  for (const Vec3& puff :
       {Vec3(-1, 0, 0.7f), Vec3(0, 0.35f, 1), Vec3(1.1f, 0.1f, 0.75f), Vec3(2, -0.1f, 0.5f)})
    it.ball(at + Vec3(puff.x, puff.y, 0) * size, Vec3(puff.z, puff.z * 0.72f, 0.5f) * size, 14);
}

// Twelve gores of 0.5236 radians, 30 degrees each, close the circle in alternating colours. The
// turn stops at 2.75 radians, short of pi, which leaves the mouth open below.
void balloon(Sculptor& it, Vec3 at, float size, Color color) {
  for (int i = 0; i < 12; ++i) {
    const float from = float(i) * 0.5236f;
    it.paint(i % 2 ? kWhite : color).surface(3, 12, [=](float u, float v) {
      const float a = from + (1 - u) * 0.5236f, turn = v * 2.75f;
      const float out = size * std::sin(turn) * (1 - 0.12f * v);
      return at + Vec3(std::sin(a) * out, size * 1.15f * std::cos(turn), std::cos(a) * out);
    });
  }
  // The ropes end at the mouth: at v = 1 its radius is 0.34 of the size and its height -1.06,
  // against their 0.33 and -1.05. A change of the envelope's shape has to move them too.
  const Vec3 basket = at - Vec3(0, size * 1.75f, 0);
  for (const float side : {-1.f, 1.f})
    it.paint(kDarkWood).limb({Vec4(basket + Vec3(side * size * 0.2f, 0, 0), size * 0.02f),
                              Vec4(at + Vec3(side * size * 0.33f, -size * 1.05f, 0), size * 0.02f)},
                             1, 5);
  it.paint(kWood).box(basket, Vec3(size * 0.22f, size * 0.17f, size * 0.2f), size * 0.05f, 2);
}

// Depth sorts the layers, a smaller z being nearer: clouds at -1 and -2, far hills at -3, the sea
// at -4, city and home at -8, the foreground at -18.
engine::Bytes makeDiorama() {
  Sculptor it;
  cloud(it, {-60, 27, -2}, 7);
  cloud(it, {42, 29, -2}, 6);
  cloud(it, {-14, 33, -1}, 4);
  hill(it, {-78, -2, -3}, {70, 60}, {0.55f, 0.8f, 0.62f, 1});
  hill(it, {74, -6, -3}, {80, 60}, {0.5f, 0.77f, 0.6f, 1});
  hill(it, {4, -14, -4}, {200, 60}, {0.5f, 0.84f, 0.97f, 1});  // the sea
  hill(it, {4, -15.4f, -4.6f}, {190, 60}, {0.44f, 0.79f, 0.95f, 1});

  const Color kCityHill{0.56f, 0.82f, 0.5f, 1}, kHomeHill{0.6f, 0.84f, 0.5f, 1};
  const Vec3 city(50, -13.8f, -14);
  const things::House houses[] = {{84, 92, {1, 0.86f, 0.72f, 1}, kCoral, 0},
                                  {74, 118, {0.75f, 0.88f, 0.97f, 1}, kSky, 1},
                                  {82, 96, {1, 0.93f, 0.7f, 1}, kSun, 2},
                                  {78, 122, {0.98f, 0.8f, 0.85f, 1}, {0.93f, 0.5f, 0.66f, 1}, 0}};
  hill(it, {57, -12.2f, -8}, {92, 36}, kCityHill);
  for (int i = 0; i < 4; ++i) {
    const Vec3 at = city + Vec3(float(i) * 13 - 16, 0.4f * float(i % 2), 0);
    stand(it, things::house(houses[i]), at, 0.15f);
    shadow(it, at, 7.6f, kCityHill);
  }

  hill(it, {-62, -13, -8}, {54, 50}, kHomeHill);
  stand(it, things::cottage(), {-41, -13.8f, -14}, 0.27f, 168);
  shadow(it, {-41, -13.8f, -14}, 9, kHomeHill);
  // The sign of x decides whose green the shadow darkens, so a plant left of the middle has to
  // stand on the home's hill.
  const auto plant = [&](const MeshPtr& mesh, Vec3 at, float scale) {
    stand(it, mesh, at, scale);
    shadow(it, at, 13 * scale, at.x < 0 ? kHomeHill : kCityHill);
  };
  const MeshPtr tree = things::tree({0.46f, 0.74f, 0.4f, 1}, 62),
                pink = things::tree({1, 0.72f, 0.8f, 1}, 56), pine = things::pine({0.3f, 0.6f, 0.45f, 1});
  for (const Vec3& at :
       {Vec3(-70, -13, -13), Vec3(-27, -15.6f, -13), Vec3(22, -16.4f, -13), Vec3(94, -14, -13)})
    plant(tree, at, 0.2f);
  for (const Vec3& at : {Vec3(-53, -13, -15), Vec3(-31, -15.4f, -16), Vec3(-84, -14, -13)})
    plant(pink, at, 0.16f);
  for (const Vec3& at :
       {Vec3(-78, -13.4f, -12), Vec3(-92, -15, -12), Vec3(101, -15, -12), Vec3(17, -17, -12)})
    plant(pine, at, 0.2f);

  hill(it, {-40, -22, -18}, {130, 40}, {0.66f, 0.88f, 0.52f, 1});
  hill(it, {62, -24, -18}, {130, 40}, {0.7f, 0.9f, 0.54f, 1});
  balloon(it, {-3, 7, -10}, 3.6f, kCoral);
  balloon(it, {45, 17, -10}, 4.4f, {0.43f, 0.3f, 0.95f, 1});
  balloon(it, {12, -1, -8}, 2.4f, kSun);

  // Light falls on what looks along +z: the client turns it back.
  const MeshPtr mesh = Sculptor().at({}, {0, 180, 0}).add(*it.finish()).finish();
  // This has to follow the turn above and come before modelOf, which is given the finished
  // colours.
  lightUp(*mesh);
  return writeGlb(modelOf(mesh, "diorama", {.name = "paint", .shader = "Mirel/DefaultNoLight"}));
}

const Adds diorama([](Workshop& shop) { shop.addBuiltIn("Data/diorama.glb", makeDiorama); });

}  // namespace
}  // namespace content
