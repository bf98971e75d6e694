// The compass of the quests in the real city, and the presents that one finds there.
#include <cmath>
#include <tuple>

#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/tables/modelIds.h"
#include "content/tables/pictureIds.h"
#include "engine/resources/Pictures.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

constexpr float kRim = 500;
const Color kAccent{0.42f, 0.36f, 0.82f, 1}, kPlate{0.97f, 0.98f, 0.94f, 1},
    kHaze{0.663f, 0.863f, 0.961f, 1};  // as the camera clears its picture

void ring(Sculptor& it, float radius, float width, float height) {
  it.lathe({{radius - width / 2, height}, {radius + width / 2, height}}, 96);
}

// From one colour to another, between two radii.
void fade(Sculptor& it, float from, float to, float height, Color first, Color last) {
  constexpr int kRings = 12;
  for (int i = 0; i < kRings; ++i) {
    const float part = float(i) / kRings;
    it.paint(glm::mix(first, last, glm::smoothstep(0.f, 1.f, part)));
    ring(it, glm::mix(from, to, part + 0.5f / kRings), std::abs(to - from) / kRings, height);
  }
}

MeshPtr board() {
  Sculptor it;
  // The rim stands up round the plate: light falls on its inner and upper edge.
  it.paint({0.3f, 0.24f, 0.64f, 1}).lathe({{566, -12}, {566, -30}, {548, -56}}, 96);
  it.paint({0.46f, 0.4f, 0.87f, 1}).lathe({{548, 14}, {560, 8}, {566, -12}}, 96);
  it.paint({0.66f, 0.6f, 1, 1}).lathe({{538, 12}, {548, 14}}, 96);
  it.paint({0.36f, 0.3f, 0.72f, 1}).lathe({{530, -4}, {538, 12}}, 96);
  // Its shadow on the haze below.
  constexpr int kRings = 40;
  constexpr float kDark = 420, kStep = 10.5f;
  for (int i = 0; i < kRings; ++i) {
    const float out = kDark + kStep * float(i);
    it.paint(glm::mix(Color(0.52f, 0.74f, 0.9f, 1), kHaze, glm::smoothstep(0.f, 1.f, float(i) / kRings)));
    it.lathe({{i ? out - kStep : 0, -400}, {out, -400}}, 96);
  }
  it.paint(kPlate).lathe({{0, 0}, {532, 0}}, 96);
  fade(it, 532, 500, 0.5f, kPlate * Color(0.8f, 0.8f, 0.88f, 1), kPlate);
  // Two steps up to the player, each with its shadow on the one below.
  const Color lower{0.78f, 0.91f, 0.8f, 1}, upper{0.66f, 0.86f, 0.72f, 1};
  for (const auto& [radius, height, color, below] :
       {std::tuple(kRim * 2 / 3, 2.f, lower, kPlate), {kRim / 3, 4.f, upper, lower}}) {
    fade(it, radius, radius + 26, height - 1, below * Color(0.84f, 0.87f, 0.88f, 1), below);
    it.paint(color).lathe({{0, height}, {radius, height}}, 96);
    it.paint(kWhite);
    ring(it, radius, 6, height + 1);
  }
  // It floats above the clouds.
  for (int i = 0; i < 40; ++i) {
    const float a = float(i) * 2.4f, out = 760 + 46 * float(i), size = 70 + 34 * std::sin(float(i) * 1.7f);
    const float tone = i % 3 ? 1 : 0.95f;
    it.paint({tone, tone, 1, 1});
    for (const float side : {-1.f, 0.f, 1.f})
      it.ball({std::sin(a) * out + side * size, -330 - 20 * std::abs(side), std::cos(a) * out},
              Vec3(size, 8, size * 0.55f) * (1 - 0.3f * std::abs(side)), 18);
  }
  return it.finish();
}

// A star of eight rays in the outer ring, each in light and shade.
void star(Sculptor& it) {
  constexpr float kFrom = 337, kHigh = 3;
  const Color light{0.86f, 0.84f, 0.97f, 1}, shade{0.74f, 0.7f, 0.93f, 1};
  for (int i = 0; i < 8; ++i) {
    const float yaw = float(i) * 45, to = i % 2 ? 436.f : 414.f, half = i % 2 ? 20.f : 30.f;
    it.at({0, kHigh, 0}, {0, yaw, 0});
    for (const float left : {0.f, -half})
      it.paint(left < 0 ? light : shade).surface(1, 1, [=](float u, float v) {
        return Vec3((left + u * half) * v, 0, glm::mix(to, kFrom, v));
      });
  }
  it.at();
}

MeshPtr rose() {
  Sculptor it;
  star(it);
  for (int i = 0; i < 72; ++i) {
    const float half = i % 6 ? 5.f : 11.f;
    it.paint(i == 0 ? kCoral : kAccent)
        .at({0, 4, 0}, {0, float(i) * 5, 0})
        .box({0, 0, 522 - half}, {i % 6 ? 1.6f : 3.f, 1.4f, half}, 1);
  }
  return it.finish();
}

// Fades towards where it has been.
MeshPtr sweep() {
  constexpr int kParts = 90;
  constexpr float kWide = 0.6f;
  Sculptor it;
  for (int i = 0; i < kParts; ++i) {
    const float from = -glm::radians(float(i) * kWide), to = -glm::radians(float(i + 1) * kWide);
    const float seen = 1 - float(i) / kParts;
    it.paint({0.3f, 0.75f, 0.55f, 0.45f * seen}).surface(1, 1, [=](float u, float v) {
      const float a = glm::mix(to, from, u), out = kRim * (1 - v);
      return Vec3(std::sin(a) * out, 7, std::cos(a) * out);
    });
  }
  return it.finish();
}

void addPlayer(Sculptor& it) {
  it.paint(kWhite).lathe({{0, 10}, {24, 9}, {28, 4}}, 32);
  it.paint({0.2f, 0.66f, 1, 1}).lathe({{0, 16}, {14, 14}, {19, 9}}, 32);
}

MeshPtr player() {
  Sculptor it;
  addPlayer(it);
  return it.finish();
}

MeshPtr needle() {
  Sculptor it;
  it.paint(kCoral)
      .at({0, 12, 0}, {90, 0, 0}, {1, 1, 0.4f})
      .lathe({{0, 138}, {26, 84}, {9, 86}, {9, 34}, {0, 34}}, 16);
  addPlayer(it.at());
  return it.finish();
}

MeshPtr arrow() {  // points down to the place
  Sculptor it;
  return it.paint(kCoral).lathe({{0, 5}, {1, 5}, {1, 2.4f}, {2.4f, 2.4f}, {0, 0}}, 16).finish();
}

void addPresent(AssetPack& pack, Color paper, Color ribbon) {
  Sculptor it;
  it.paint(paper).box({0, 1.6f, 0}, {2.2f, 1.6f, 2.2f}, 0.2f).box({0, 3.2f, 0}, {2.5f, 0.5f, 2.5f}, 0.2f);
  it.paint(ribbon).box({0, 1.9f, 0}, {0.5f, 2, 2.6f}, 0.1f).box({0, 1.9f, 0}, {2.6f, 2, 0.5f}, 0.1f);
  for (const float side : {-1.f, 1.f})
    it.at({side * 0.9f, 4.3f, 0}, {0, 0, side * -28}).ball(Vec3(0), {1, 0.5f, 0.6f}, 10);
  pack.add(modelOf(it.at().finish()), "present");
  pack.setTemplate(
      "<Object name=\"" + pack.id() +
      R"(" layer="Compass"><Model file="present" name="present" scale="1.35 1.1 1.35"/></Object>)");
}

const Adds compass([](Workshop& shop) {
  struct Piece {
    const char* name;
    MeshPtr (*make)();
    bool isClear = false;
  };
  static constexpr Piece kPieces[]{{"board", board},   {"rose", rose},     {"sweep", sweep, true},
                                   {"needle", needle}, {"player", player}, {"arrow", arrow}};
  for (const Piece& each : kPieces)
    shop.addBuiltIn("Data/Compass/" + std::string(each.name) + ".glb", [&each] {
      return writeGlb(
          modelOf(each.make(), "mesh", {.name = each.name, .blended = each.isClear, .unlit = true}));
    });
  static const Color colors[][2]{{kCoral, kSun}, {kSky, kWhite}, {kLilac, kMint}};
  for (int i = 0; i < 3; ++i)
    shop.addPack(AssetKind::Scene, kPresentsToFind + i,
                 [look = colors[i]](AssetPack& pack) { addPresent(pack, look[0], look[1]); });
  PictureRow bear;
  bear.width = bear.height = 128;
  bear.look = {{"emoji", "🧸"}};
  shop.addPicture(AssetKind::Picture, kTeddyToFind, bear);
});

}  // namespace
}  // namespace content
