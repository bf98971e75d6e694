// A small stage in a garden: whoever is made or dressed stands on it, and is seen from the front left.
#include <cmath>

#include "content/home/Furniture.h"
#include "content/places/Grounds.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

constexpr float kYaw = 155;  // of the view

// Seen from the front: so far to the right and behind the middle.
Vec2 behind(float right, float away) {
  const float a = glm::radians(kYaw);
  return right * Vec2(std::cos(a), -std::sin(a)) + away * Vec2(std::sin(a), std::cos(a));
}

void podium(Sculptor& it) {
  it.paint({0.95f, 0.91f, 1, 1}).lathe({{0, 0.5f}, {31, 0.5f}, {32, 0}, {32, -1}}, 48);
  it.paint(kLilac).lathe({{0, 1}, {20.4f, 1}, {20.4f, 1}, {21, 0.6f}, {21, 0}}, 48);
  it.paint(kWhite).lathe({{17.2f, 1.06f}, {18.4f, 1.06f}}, 48);
}

void balloons(Sculptor& it) {
  constexpr int kCount = 19;
  const Color colors[] = {kCoral, kSun, kSky, kLilac, kMint};
  const Vec2 foot = behind(0, 24);
  it.at({foot.x, -2, foot.y}, {0, kYaw, 0});
  for (int i = 0; i < kCount; ++i) {
    const float a = glm::radians(-8 + 196 * float(i) / (kCount - 1));
    const float radius = 4.1f + 0.9f * std::sin(float(i) * 2.4f);
    const Vec3 at{23 * std::cos(a), 8 + 25 * std::sin(a), 1.6f * std::sin(float(i) * 1.9f)};
    it.paint(colors[i % 5]).ball(at, {radius, radius * 1.08f, radius}, 18);
  }
  it.at();
}

Bytes makeStage() {
  Grounds stage(16, {0, 0}, {320, 320});
  stage.disc({0, 0}, 900, {0.56f, 0.8f, 0.45f, 1}, 0);
  const Vec2 glade = behind(20, 70);
  stage.disc(glade, 60, {0.63f, 0.85f, 0.5f, 1}, 0.05f);
  podium(stage.shape);
  balloons(stage.shape);
  stage.addModel("tree", things::tree({0.42f, 0.72f, 0.4f, 1}, 62));
  stage.addModel("blossom", things::tree({1, 0.72f, 0.8f, 1}, 54));
  stage.addModel("pine", things::pine({0.3f, 0.6f, 0.45f, 1}));
  stage.addModel("bush", things::bush({0.45f, 0.72f, 0.4f, 1}, {1, 0.95f, 0.95f, 1}));
  stage.addModel("red", things::flowers(kCoral));
  stage.addModel("violet", things::flowers(kLilac));
  const std::tuple<const char*, float, float> things[] = {
      {"blossom", -44, 66}, {"tree", 58, 84},    {"pine", 22, 150}, {"tree", -12, 170}, {"pine", -62, 150},
      {"tree", 96, 130},    {"bush", -34, 40},   {"bush", 34, 44},  {"bush", 50, 40},   {"red", -24, 34},
      {"violet", 26, 30},   {"red", 40, 28},     {"violet", 6, 60}, {"red", 12, 74},    {"violet", -8, 84},
      {"bush", 80, 60},     {"blossom", 130, 90}};
  for (auto& [model, right, away] : things) stage.put(model, behind(right, away), 0, right * 7);
  stage.add(R"(<Particles name="petals" position="0 46 -10" rate="5" duration="60" lifetime="9 12" speed="0 1"
    size="0.9 1.6" angle="0" shape="box" extent="80 4 50" push="0.6 -1.2 0" color="#ffc2d4" otherColor="#fff2b0"
    colors="#ffffff00, #ffffff, #ffffff, #ffffff00"/>)");
  return stage.write();
}

const Adds stage([](Workshop& shop) { shop.addBuiltIn("Data/Android/ImgMap16.bytes", makeStage); });

}  // namespace
}  // namespace content
