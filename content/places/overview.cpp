// All places in miniature, on an island: whoever taps one goes there.
#include <sstream>

#include "content/home/Furniture.h"
#include "content/places/Grounds.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

constexpr Vec2 kMiddle{-368, 304};  // in the client's first view
constexpr float kScale = 0.26f;

// What is tapped has the name that the client knows the place by.
void target(Grounds& map, const std::string& name, Vec2 at, float radius, const std::string& sign) {
  const Vec2 place = kMiddle + at;
  std::ostringstream text;
  text << "<Object name=\"" << name << "\" layer=\"11\" position=\"" << place.x << " 0 " << place.y << "\">"
       << "<BoxCollider center=\"0 10 0\" size=\"" << radius * 2 << " 22 " << radius * 2 << "\"/>"
       << "<WorldText name=\"sign\" position=\"0 44 0\" rotation=\"50 180 0\" size=\"28\" text=\"" << sign
       << "\"/></Object>\n";
  map.add(text.str());
}

void put(Grounds& map, const std::string& model, Vec2 at, float yaw = 0, float scale = 1) {
  map.put(model, kMiddle + at, 0, yaw, kScale * scale);
}

void island(Grounds& map) {
  map.disc(kMiddle, 1600, {0.42f, 0.78f, 0.93f, 1}, -2);
  map.disc(kMiddle, 216, {0.62f, 0.88f, 0.95f, 1}, -1.6f);
  map.disc(kMiddle, 202, {0.99f, 0.92f, 0.74f, 1}, -0.4f);
  map.disc(kMiddle, 186, {0.6f, 0.83f, 0.48f, 1}, 0);
  map.disc(kMiddle + Vec2(120, 70), 84, {0.99f, 0.92f, 0.74f, 1}, 0.1f);
  const Color sand{0.96f, 0.88f, 0.72f, 1};
  for (const Vec2& to : {Vec2(-88, -10), Vec2(70, -62), Vec2(96, 52), Vec2(-30, 92)})
    map.path({kMiddle, kMiddle + to * 0.5f + Vec2(6, 6), kMiddle + to}, 13, sand, 0.2f);
  map.disc(kMiddle, 16, sand, 0.25f);
}

void park(Grounds& map) {
  const Vec2 at{-95, -12};
  map.disc(kMiddle + at, 46, {0.68f, 0.88f, 0.54f, 1}, 0.15f);
  map.disc(kMiddle + at + Vec2(10, 14), 14, {0.5f, 0.83f, 0.95f, 1}, 0.3f);
  for (int i = 0; i < 11; ++i) {
    const float a = float(i) * 0.571f;
    put(map, i % 3 ? "tree" : "blossom", at + Vec2(std::sin(a), std::cos(a)) * 38.f, float(i * 40), 1.1f);
  }
  put(map, "parkGate", at + Vec2(34, 4), 90, 1.1f);
  target(map, "fark", at, 44, "🌳");
}

void city(Grounds& map) {
  const Vec2 at{78, -76};
  map.disc(kMiddle + at, 52, {0.93f, 0.89f, 0.84f, 1}, 0.15f);
  map.path({kMiddle + at + Vec2(-50, 10), kMiddle + at + Vec2(50, 10)}, 12, {0.5f, 0.52f, 0.62f, 1}, 0.3f);
  for (int i = 0; i < 4; ++i) put(map, "house" + std::to_string(i), at + Vec2(-36 + float(i) * 23, -10), 0);
  for (int i = 0; i < 3; ++i)
    put(map, "house" + std::to_string(3 - i), at + Vec2(-24 + float(i) * 24, 28), 0);
  target(map, "mainStreet", at, 46, "🏙️");
}

void beach(Grounds& map) {
  const Vec2 at{124, 72};
  for (const auto& [x, z, color] : {std::tuple(-14.f, 4.f, kCoral), {8.f, 18.f, kSky}, {20.f, -8.f, kSun}}) {
    map.shape.at({kMiddle.x + at.x + x, 0, kMiddle.y + at.y + z})
        .paint(kWhite)
        .limb({{0, 0, 0, 0.4f}, {0, 13, 0, 0.4f}}, 1, 6);
    map.shape.paint(color).lathe({{0, 16}, {3, 15}, {8, 11}, {7.6f, 10.6f}, {0, 13}}, 10);
  }
  map.shape.at();
  put(map, "tree", at + Vec2(-30, -20), 0, 0.8f);
  target(map, "mapsv21", at, 40, "🏖️");
}

void home(Grounds& map) {
  const Vec2 at{-38, 100};
  map.disc(kMiddle + at, 34, {0.72f, 0.9f, 0.58f, 1}, 0.15f);
  put(map, "cottage", at, 0, 1.15f);
  for (float x : {-24.f, 24.f}) put(map, "blossom", at + Vec2(x, 2), x, 0.8f);
  target(map, "house", at, 30, "🏠");
}

Bytes makeOverview() {
  Grounds map(15, {0, 0}, {1600, 1200});
  map.hasFloor = false;
  map.center = kMiddle;
  map.scale = 0.6f;  // all of it fits the first view
  map.addModel("tree", things::tree({0.46f, 0.74f, 0.4f, 1}, 62));
  map.addModel("blossom", things::tree({1, 0.72f, 0.8f, 1}, 56));
  map.addModel("parkGate", things::gate(kLeaf));
  map.addModel("house0", things::house({84, 92, {1, 0.86f, 0.72f, 1}, kCoral, 0}));
  map.addModel("house1", things::house({74, 118, {0.75f, 0.88f, 0.97f, 1}, kSky, 1}));
  map.addModel("house2", things::house({82, 96, {1, 0.93f, 0.7f, 1}, kSun, 2}));
  map.addModel("house3", things::house({78, 122, {0.98f, 0.8f, 0.85f, 1}, {0.93f, 0.5f, 0.66f, 1}, 0}));
  map.addModel("cottage", things::house({88, 62, kCream, kCoral, 2}));
  island(map);
  park(map);
  city(map);
  beach(map);
  home(map);
  return map.write();
}

const Adds overview([](Workshop& shop) { shop.addBuiltIn("Data/Android/ImgMap15.bytes", makeOverview); });

}  // namespace
}  // namespace content
