// The stages of the matches: two in town, one at the beach. One sees them from +z, with the dancers between
// there and 90 behind the middle.
#include <cmath>

#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/photo.h"
#include "content/places/Grounds.h"
#include "content/races/scenery.h"
#include "engine/resources/images.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

struct Stage {
  int id;
  Color floor, ring, frame, outside;
  const char *beam, *screen;  // colours
  bool isOpen = false;        // the sea lies behind it
};

constexpr float kRadius = 118;
constexpr Vec2 kMiddle{0, -40};

// Tiles in rings: two shades, and some in the colour of the lines between the rings.
void tiles(Grounds& ground, const Stage& stage, float from, float to, int count, float height) {
  const Color shades[]{stage.floor, glm::mix(stage.floor, Color(1), 0.09f),
                       glm::mix(stage.floor, stage.ring, 0.45f)};
  constexpr int kEvery = 7;
  for (int i = 0; i < count; ++i)
    ground.paint.paint(shades[i % kEvery == 3 ? 2 : i % 2]).surface(2, 1, [=](float u, float v) {
      const float a = (float(i) + u) / float(count) * 2 * glm::pi<float>(), radius = glm::mix(to, from, v);
      return Vec3(kMiddle.x + std::sin(a) * radius, height, kMiddle.y + std::cos(a) * radius);
    });
}

void floorOf(Grounds& ground, const Stage& stage) {
  constexpr float kLine = 1.6f, kRing = 26;
  ground.disc(kMiddle, kRadius + 10, stage.frame, 0);
  ground.disc(kMiddle, kRadius, stage.ring, 0.03f);
  for (int ring = 0; ring < 4; ++ring) {
    const float to = kRadius - 2 - kRing * float(ring);
    tiles(ground, stage, to - kRing + kLine, to, 44 - 10 * ring, 0.06f);
  }
  ground.disc(kMiddle, 9, stage.ring, 0.08f);
}

// Around the stage, but not between it and the viewer.
void crowd(Grounds& ground) {
  constexpr int kRow = 40;
  for (int i = 0; i < 2 * kRow; ++i) {
    const float a = (float(i % kRow) + 0.5f * float(i / kRow)) / kRow * 2 * glm::pi<float>();
    const Vec2 out{std::sin(a), std::cos(a)};
    const Vec2 at = kMiddle + out * (i < kRow ? 168.f : 190.f);
    if (out.y > 0.1f) continue;
    ground.shape.at({at.x, 0, at.y}, {0, glm::degrees(a), 0}).paint(Color(1));
    ground.shape.add(*things::spectator(i, i % 5 == 0));
  }
  ground.shape.at();
}

// Towers at both sides, and a bow above from which the lights hang.
void frameOf(Grounds& ground, const Stage& stage) {
  Sculptor& it = ground.shape;
  constexpr int kParts = 16;
  constexpr float kWide = 112, kHigh = 104, kBack = -140;
  std::vector<Vec4> bow;
  for (int i = 0; i <= kParts; ++i) {
    const float a = glm::pi<float>() * float(i) / kParts;
    bow.emplace_back(-std::cos(a) * kWide, 12 + std::sin(a) * kHigh, kBack, 3.6f);
  }
  it.paint(stage.frame).limb(bow, 1, 8);
  for (const float side : {-1.f, 1.f}) {
    it.paint(kDark).box({side * 134, 24, -104}, {15, 24, 12}, 2);
    for (const float y : {13.f, 35.f})
      it.paint(stage.ring)
          .ball({side * 134, y, -91}, {9, 9, 2}, 16)
          .paint(kWhite)
          .ball({side * 134, y, -90}, {3.4f, 3.4f, 2}, 10);
    it.paint(stage.frame).box({side * 134, 50, -104}, {16, 2, 13}, 1);
  }
}

void seaOf(Grounds& ground) {
  constexpr float kShore = -200;
  ground.path({{-1500, kShore - 700}, {1500, kShore - 700}}, 1400, kWater, 0.02f);
  ground.path({{-1500, kShore}, {1500, kShore}}, 9, kWhite, 0.03f);
  for (int i = 0; i < 16; ++i) {  // waves
    const Vec2 at{-520 + 70 * float(i), kShore - 30 - 37 * float(i * 5 % 8)};
    ground.path({at, at + Vec2(34, 0)}, 2.4f, glm::mix(kWater, Color(1), 0.6f), 0.03f);
  }
  auto& it = ground.shape;
  for (const Vec2& at : {Vec2(-150, -420), Vec2(230, -560)}) {  // boats
    it.at({at.x, 0, at.y}, {0, at.x, 0}).paint(kCoral).ball({0, 3, 0}, {22, 8, 8}, 10);
    it.paint(kWhite).lathe({{0, 70}, {16, 12}, {0, 12}}, 3);
  }
  it.at();
  ground.addModel("palm", scenery::palm());
  for (const Vec2& at : {Vec2(-190, -150), Vec2(-235, -110), Vec2(205, -150)})
    ground.put("palm", at, 0, at.x, 0.75f);
}

// Dark all around.
std::string hallOf(const Stage& stage) {
  const auto wall = [&](const char* place) {
    char color[8];
    std::snprintf(color, sizeof color, "#%02x%02x%02x", int(stage.outside.x * 200),
                  int(stage.outside.y * 200), int(stage.outside.z * 230));
    return std::string("<MeshRenderer name=\"wall\" mesh=\"box\" ") + place +
           " shadows=\"false\"><material shader=\"Mirel/DefaultNoLight\" color=\"" + color +
           "\"/></MeshRenderer>\n";
  };
  return wall(R"(position="0 300 -420" scale="1600 800 10")") +
         wall(R"(position="-600 300 0" scale="10 800 1200")") +
         wall(R"(position="600 300 0" scale="10 800 1200")") +
         wall(R"(position="0 420 0" scale="1600 10 1200")");
}

// Two walls of lamps, heads that turn, and beams on the floor.
std::string lightsOf(const Stage& stage) {
  // By day, what adds to the light is white.
  const std::string shader = std::string("<material shader=\"Legacy Shaders/Particles/") +
                             (stage.isOpen ? "Alpha Blended" : "Additive");
  const auto quad = [](const std::string& name, const std::string& place, const std::string& look,
                       const std::string& more) {
    return "<MeshRenderer name=\"" + name + "\" mesh=\"quad\" " + place + " shadows=\"false\">" + look +
           more + "</MeshRenderer>\n";
  };
  const std::string lamps =
      shader + R"(" texture="hd/stage/led" tint=")" + std::string(stage.screen) + R"(" tiling="7 5"/>)";
  std::string xml = "<Object name=\"leds\"><LedLight/>\n" +
                    quad("led_01", R"(position="-46 56 -146" rotation="0 180 0" scale="88 66 1")", lamps,
                         "<ChangeColoST/>") +
                    quad("led_02", R"(position="46 56 -146" rotation="0 180 0" scale="88 66 1")", lamps,
                         "<ChangeColoST/>") +
                    "</Object>\n";
  constexpr int kLamps = 14;
  for (int i = 0; i < kLamps; ++i) {
    const float a = 2 * glm::pi<float>() * float(i) / kLamps;
    const std::string place =
        std::to_string(std::sin(a) * 111) + " 0.4 " + std::to_string(kMiddle.y + std::cos(a) * 111);
    xml += quad(
        "lamp", "position=\"" + place + R"(" rotation="90 0 0" scale="9 9 1")",
        R"(<material shader="Legacy Shaders/Particles/Alpha Blended" texture="hd/stage/spot" tint="#ffffff"/>)",
        "<LedDanceMap/>");
  }
  if (!stage.isOpen) xml += hallOf(stage);
  for (int i = 0; i < 6; ++i) {
    const float x = -80 + 32 * float(i), y = 12 + std::sqrt(std::max(0.f, 1 - x * x / 12544)) * 104;
    const std::string look =
        shader + "\" tint=\"" + std::string(stage.beam) + "\" color=\"" + stage.beam + "\"/>";
    const char* const script =
        i % 2 == 0 ? "<RotateLightEditLaze/>" : R"(<RotateLightEdit x1="-40" x2="10" y1="-30" y2="30"/>)";
    xml += "<Object name=\"head" + std::to_string(i) + "\" position=\"" + std::to_string(x) + " " +
           std::to_string(y) + " -136\">" + script +
           "<Object name=\"arm\"><MeshRenderer name=\"beam\" mesh=\"beam\" shadows=\"false\">" + look +
           "</MeshRenderer></Object></Object>\n";
  }
  return xml;
}

Grounds groundsOf(const Stage& stage) {
  Grounds ground(0, {512, 512});
  floorOf(ground, stage);
  frameOf(ground, stage);
  return ground;
}

const Color kNight{0.13f, 0.1f, 0.27f, 1};
const Stage kStages[] = {{100,
                          {0.24f, 0.18f, 0.46f, 1},
                          {0.95f, 0.4f, 0.72f, 1},
                          {0.62f, 0.46f, 0.95f, 1},
                          kNight,
                          "#7fb4ff30",
                          "#ff5fc050"},
                         {101,
                          {0.1f, 0.24f, 0.36f, 1},
                          {0.35f, 0.9f, 0.85f, 1},
                          {0.98f, 0.75f, 0.35f, 1},
                          {0.08f, 0.13f, 0.24f, 1},
                          "#ffd27f30",
                          "#4fc8ff50"},
                         {200,
                          {0.93f, 0.78f, 0.56f, 1},
                          {1, 0.97f, 0.88f, 1},
                          {0.95f, 0.5f, 0.42f, 1},
                          {0.98f, 0.88f, 0.66f, 1},
                          "#fff0b028",
                          "#ffb36f60",
                          true}};

Bytes photoOf(const Stage& stage) {
  Grounds ground = groundsOf(stage);
  Sculptor all;
  all.add(*ground.paint.finish()).add(*ground.shape.finish());
  return encodePng(photograph(modelOf(all.finish()), {.yaw = 0, .pitch = 18, .size = 380}));
}

const Adds stages([](Workshop& shop) {
  for (const Stage& stage : kStages) {
    shop.addFile(AssetKind::Scene, stage.id, [&stage] {
      Grounds ground = groundsOf(stage);
      stage.isOpen ? seaOf(ground) : crowd(ground);
      ground.disc({0, 0}, 1600, stage.outside, -0.4f);
      ground.addModel("beam", things::beam({1.4f, 0}, {13, -150}));
      ground.add(lightsOf(stage));
      return ground.write(std::to_string(stage.id));
    });
    shop.addFile(AssetKind::Picture, stage.id, [&stage] { return photoOf(stage); });
  }
});

}  // namespace
}  // namespace content
