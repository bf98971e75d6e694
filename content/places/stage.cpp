// A small stage in a garden: whoever is made or dressed stands on it, and is seen from the front left.
#include <cmath>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"
#include "content/places/details.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// Three builders each make a small place and return it as bytes: a podium with a balloon arch, a
// meadow of toys, and a turntable for cars. They share behind(), which turns distances to the
// right of the viewer and away from him into ground coordinates, so scenery placed through it
// follows the angle of the view. Each builder lays its ground, lets the helpers sculpt into the
// one shape of its Grounds, puts registered models around that and writes the result. The
// registration at the end hands over the functions, not their results.
constexpr float kYaw = 155;  // of the view

// Seen from the front: so far to the right and behind the middle.
Vec2 behind(float right, float away) {
  // The two directions have length 1 and stand at right angles, so distances stay as given. At 155
  // degrees the sine is 0.42 and the cosine -0.91: behind(0, 34) is about (14.4, -30.8).
  const float a = glm::radians(kYaw);
  return right * Vec2(std::cos(a), -std::sin(a)) + away * Vec2(std::sin(a), std::cos(a));
}

void podium(Sculptor& it) {
  it.paint({0.95f, 0.91f, 1, 1}).lathe({{0, 0.5f}, {31, 0.5f}, {32, 0}, {32, -1}}, 96);
  it.paint(kLilac).lathe({{0, 1}, {20.4f, 1}, {20.4f, 1}, {21, 0.6f}, {21, 0}}, 96);
  // At 1.06 the ring lies just above the lilac disc at 1; at the same height the two faces would
  // flicker.
  it.paint(kWhite).lathe({{17.2f, 1.06f}, {18.4f, 1.06f}}, 96);
}

// An arch around whoever stands there, and behind the car of who goes racing.
void balloons(Sculptor& it) {
  constexpr float kHalf = 23.5f, kLegs = 20.5f, kStep = 4;
  // The length along the arch: up one leg, over half a circle, down the other leg. That is 41 +
  // 73.8 = 114.8, so steps of 4 give 29 clusters.
  constexpr float kBow = kHalf * glm::pi<float>(), kLength = 2 * kLegs + kBow;
  const Color colors[] = {kWhite, {1, 0.74f, 0.78f, 1}, {0.82f, 0.76f, 1, 1}, {1, 0.88f, 0.58f, 1}};
  const Vec2 foot = behind(-16.3f, 52);
  it.at({foot.x, 0, foot.y}, {0, kYaw, 0});
  int count = 0;
  for (float way = 0; way <= kLength; way += kStep, ++count) {
    // The clamp holds the angle at 0 on the first leg and at pi on the second, so the way turns
    // only in the bow.
    const float a = std::clamp((way - kLegs) / kHalf, 0.f, glm::pi<float>());
    const Vec3 out{std::cos(a), std::sin(a), 0};
    // On the legs the height grows with the distance to the nearer foot; in the bow it stays at
    // 20.5 and the circle adds the rest. At way 12 the middle is (23.5, 14.4, 0).
    const Vec3 middle = out * kHalf + Vec3(0, 2.4f + std::min({way, kLength - way, kLegs}), 0);
    for (int i = 0; i < 3; ++i) {  // two side by side, and one before them
      // Every other cluster is turned by 60 degrees, so its balloons sit over the gaps of the one
      // before.
      const float turn = glm::radians(120.f * float(i) + 60 * float(count % 2));
      const Vec3 top = out * std::sin(turn) - kForward * std::cos(turn);
      const float size = 2.3f + 0.4f * std::sin(float(count * 3 + i) * 2.4f);
      details::balloon(it, middle + top * 2.3f, size, colors[(count + i) % 4], {0.5f, 0.7f, -1}, top);
    }
  }
  it.at();
}

Bytes makeStage() {
  Grounds stage(maps::kShops, {320, 320});
  stage.disc({0, 0}, 900, {0.56f, 0.8f, 0.45f, 1}, 0, Cover::Lawn);
  const Vec2 glade = behind(20, 70);
  stage.disc(glade, 60, {0.63f, 0.85f, 0.5f, 1}, 0.05f, Cover::Lawn);
  podium(stage.shape);
  // Around the origin, a height of 2 puts the top of the collider at 1, level with the lilac disc
  // one stands on.
  stage.add(R"(<Object name="podium" layer="Ground" tag="floor"><BoxCollider size="29 2 29"/></Object>)");
  balloons(stage.shape);
  stage.addModel("tree", things::tree({0.42f, 0.72f, 0.4f, 1}, 62, 3));
  stage.addModel("blossom", things::tree({1, 0.72f, 0.8f, 1}, 54, 3));
  stage.addModel("pine", things::pine({0.3f, 0.6f, 0.45f, 1}, 3));
  stage.addModel("bush", things::bush({0.45f, 0.72f, 0.4f, 1}, {1, 0.95f, 0.95f, 1}, 3));
  stage.addModel("red", things::flowers(kCoral, 2));
  stage.addModel("violet", things::flowers(kLilac, 2));
  const std::tuple<const char*, float, float> things[] = {
      {"blossom", -74, 110}, {"tree", 58, 120},   {"pine", 46, 190}, {"tree", 66, 240}, {"pine", -112, 190},
      {"tree", 96, 130},     {"bush", -34, 40},   {"bush", 34, 44},  {"bush", 50, 40},  {"red", -24, 34},
      {"violet", 26, 30},    {"red", 40, 28},     {"violet", 6, 60}, {"red", 12, 74},   {"violet", -8, 84},
      {"bush", 80, 60},      {"blossom", 130, 90}};
  // The turn comes from the place itself, so copies of one model look different and yet the same
  // whenever the stage is made.
  for (auto& [model, right, away] : things) stage.put(model, behind(right, away), 0, right * 7);
  stage.add(R"(<Particles name="petals" position="0 46 -10" rate="5" duration="60" lifetime="9 12" speed="0 1"
    size="0.9 1.6" angle="0" shape="box" extent="80 4 50" push="0.6 -1.2 0" color="#ffc2d4" otherColor="#fff2b0"
    colors="#ffffff00, #ffffff, #ffffff, #ffffff00"/>)");
  return stage.write();
}

// --- For babies: a meadow of toys under a rainbow

void rainbow(Sculptor& it) {
  constexpr int kCount = 34;
  const Color colors[] = {kCoral, kSun, kMint, kSky, kLilac};
  const Vec2 foot = behind(0, 34);
  it.at({foot.x, 0, foot.y}, {0, kYaw, 0});
  for (int ring = 0; ring < 5; ++ring)
    for (int i = 0; i < kCount; ++i) {
      // Dividing by kCount - 1 puts the first ball at angle 0 and the last at pi, so both ends of
      // a ring touch the ground. The radii go from 34 down to 20.4.
      const float a = glm::pi<float>() * float(i) / (kCount - 1), radius = 34 - 3.4f * float(ring);
      it.paint(colors[ring]).ball({radius * std::cos(a), radius * std::sin(a), 0}, Vec3(2.3f), 10);
    }
  // A cloud over each foot of the rainbow: 27 is about the middle between the innermost and the
  // outermost ring.
  for (const float side : {-1.f, 1.f})
    for (int i = 0; i < 5; ++i)
      it.paint(kWhite).ball({side * 27 + 5 * float(i - 2), 2 + 3 * float(i % 2), 3}, {5, 4.4f, 4.4f}, 12);
  it.at();
}

void toys(Sculptor& it) {
  const Color colors[] = {kCoral, kSky, kSun, kMint, kLilac};
  // The third block lies on the first two: it stands midway between them and 4 higher, which is
  // the height of a block.
  const std::tuple<float, float, float> blocks[] = {{-15, 13, 0}, {-19, 17, 0}, {-17, 15, 4}, {17, 12, 0}};
  int count = 0;
  for (const auto& [right, away, up] : blocks) {
    const Vec2 at = behind(right, away);
    it.at({at.x, up + 2.4f, at.y}, {0, kYaw + 25 * float(count), 0});
    it.paint(colors[count++ % 5]).box(Vec3(0), Vec3(2), 0.5f, 2);
  }
  const Vec2 ball = behind(13, 18);
  it.at({ball.x, 4.4f, ball.y}).paint(kCoral).ball(Vec3(0), Vec3(4), 20).paint(kWhite);
  // These points are about 4.1 from the middle of the ball, whose radius is 4, so the white cap
  // lies just outside it.
  it.lathe({{0, 4.1f}, {2, 3.6f}, {2.4f, 3.3f}}, 16).at();
}

Bytes makeNursery() {
  Grounds room(maps::kShops, {320, 320});
  room.disc({0, 0}, 900, {0.64f, 0.86f, 0.62f, 1}, 0);
  room.disc({0, 0}, 24, kWhite, 0.06f);
  const Color rings[] = {kSky, kSun, kCoral};
  // Smaller discs lie higher, at 0.1, 0.14 and 0.18; otherwise the wide ones would hide them.
  for (int i = 0; i < 3; ++i) room.disc({0, 0}, 22.f - 6 * float(i), rings[i], 0.1f + 0.04f * float(i));
  rainbow(room.shape);
  toys(room.shape);
  room.addModel("blossom", things::tree({1, 0.78f, 0.86f, 1}, 50, 2));
  room.addModel("tree", things::tree({0.6f, 0.82f, 0.56f, 1}, 56, 2));
  room.addModel("bush", things::bush({0.55f, 0.8f, 0.5f, 1}, {1, 0.95f, 0.7f, 1}, 2));
  room.addModel("flowers", things::flowers(kSun, 2));
  for (int i = 0; i < 9; ++i) {
    // From -90 to 118. The sines below take this number as radians and serve as scatter that comes
    // out the same each time.
    const float right = -90 + 26 * float(i);
    room.put(i % 2 ? "tree" : "blossom", behind(right, 96 + 20 * std::sin(right)), 0, right);
    room.put(i % 3 ? "flowers" : "bush", behind(right * 0.8f, 48 + 6 * std::sin(right)), 0, right);
  }
  // The same digits end the name this place is registered under, ImgMap169; the salon does
  // likewise with 1610. All three builders use maps::kShops.
  return room.write("169");
}

// --- For cars: a wide turntable, flags and a road

void turntable(Sculptor& it) {
  it.paint({0.36f, 0.37f, 0.46f, 1}).lathe({{0, 0.5f}, {47, 0.5f}, {48, 0}, {48, -1}}, 56);
  it.paint(kWhite).lathe({{40, 0.9f}, {42.4f, 0.9f}, {42.6f, 0.4f}}, 56);
  // The rims of both upper parts go down to 0.4, below the dark top at 0.5, so no gap shows
  // beneath them.
  it.paint({0.56f, 0.58f, 0.7f, 1}).lathe({{0, 0.9f}, {39.8f, 0.9f}, {40, 0.4f}}, 56);
}

void flags(Sculptor& it) {
  const Color colors[] = {kCoral, kSun, kSky, kMint};
  for (int i = 0; i < 7; ++i) {
    const Vec2 at = behind(-72 + 24 * float(i), 74);
    it.at({at.x, 0, at.y}, {0, kYaw, 0});
    it.paint(kWhite).limb({{0, 0, 0, 1}, {0, 46, 0, 0.7f}}, 1, 8);
    for (int cell = 0; cell < 12; ++cell) {  // chequered, as at a finish
      // Twelve cells make four columns and three rows. Cells are 3.4 apart and 1.7 to each side of
      // their middle, so they meet without gaps.
      const int column = cell % 4, row = cell / 4;
      it.paint((column + row) % 2 ? colors[i % 4] : kWhite)
          .box({2.2f + 3.4f * float(column), 41 - 3.4f * float(row), 0}, {1.7f, 1.7f, 0.3f}, 0.02f, 1);
    }
  }
  it.at();
}

Bytes makeSalon() {
  Grounds room(maps::kShops, {320, 320});
  room.disc({0, 0}, 900, {0.56f, 0.78f, 0.48f, 1}, 0, Cover::Lawn);
  room.disc({0, 0}, 86, {0.86f, 0.85f, 0.9f, 1}, 0.1f);
  turntable(room.shape);
  flags(room.shape);
  room.addModel("tree", things::tree({0.42f, 0.72f, 0.4f, 1}, 62, 2));
  room.addModel("pine", things::pine({0.3f, 0.6f, 0.45f, 1}, 2));
  room.addModel("bush", things::bush({0.45f, 0.72f, 0.4f, 1}, {1, 0.95f, 0.95f, 1}, 2));
  for (int i = 0; i < 12; ++i) {
    const float right = -130 + 26 * float(i);
    room.put(i % 3 ? "tree" : "pine", behind(right, 140 + 20 * std::sin(right)), 0, right);
    // The bushes stay 94 to 102 away, outside the paved disc of 86 and before the trees, which
    // begin at 120.
    room.put("bush", behind(right * 0.9f, 98 + 4 * std::sin(right)), 0, right);
  }
  return room.write("1610");
}

const Adds stages([](Workshop& shop) {
  shop.addBuiltIn("Data/Android/ImgMap16.bytes", makeStage);
  shop.addBuiltIn("Data/Android/ImgMap169.bytes", makeNursery);
  shop.addBuiltIn("Data/Android/ImgMap1610.bytes", makeSalon);
});

}  // namespace
}  // namespace content
