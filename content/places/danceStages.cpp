// The stages of the matches: two in town, one at the beach. One sees them from +z, with the dancers between
// there and 90 behind the middle.
#include <cmath>

#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/photo.h"
#include "content/places/Grounds.h"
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

void floorOf(Grounds& ground, const Stage& stage) {
  ground.disc(kMiddle, kRadius + 10, stage.frame, 0);
  ground.disc(kMiddle, kRadius, stage.floor, 0.03f);
  for (int ring = 0; ring < 4; ++ring) {
    const float radius = 104 - float(ring) * 26, height = 0.05f + 0.03f * float(ring);
    ground.disc(kMiddle, radius, stage.ring, height);
    ground.disc(kMiddle, radius - 2.4f, stage.floor, height + 0.015f);
  }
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
    for (const float y : {13.f, 35.f}) it.paint(stage.ring).ball({side * 134, y, -91}, {9, 9, 2}, 16);
    it.paint(stage.frame).box({side * 134, 50, -104}, {16, 2, 13}, 1);
  }
}

void seaOf(Grounds& ground) {
  ground.path({{-900, -520}, {900, -520}}, 640, kWater, 0.02f);
  ground.addModel("palm", things::tree({0.4f, 0.75f, 0.5f, 1}, 90));
  for (const float x : {-190.f, 200.f}) ground.put("palm", {x, -150}, 0, x);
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
  const auto quad = [](const std::string& name, const std::string& place, const std::string& look,
                       const std::string& more) {
    return "<MeshRenderer name=\"" + name + "\" mesh=\"quad\" " + place + " shadows=\"false\">" + look +
           more + "</MeshRenderer>\n";
  };
  const std::string lamps =
      R"(<material shader="Legacy Shaders/Particles/Additive" texture="hd/stage/led" tint=")" +
      std::string(stage.screen) + R"(" tiling="7 5"/>)";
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
    const std::string look = "<material shader=\"Legacy Shaders/Particles/Additive\" tint=\"" +
                             std::string(stage.beam) + "\" color=\"" + stage.beam + "\"/>";
    const char* const script =
        i % 2 == 0 ? "<RotateLightEditLaze/>" : R"(<RotateLightEdit x1="-40" x2="10" y1="-30" y2="30"/>)";
    xml += "<Object name=\"head" + std::to_string(i) + "\" position=\"" + std::to_string(x) + " " +
           std::to_string(y) + " -136\">" + script +
           "<Object name=\"arm\"><MeshRenderer name=\"beam\" mesh=\"beam\" shadows=\"false\">" + look +
           "</MeshRenderer></Object></Object>\n";
  }
  return xml;
}

// A cone of light that falls from its tip to the front.
MeshPtr beam() {
  Sculptor it;
  it.paint({1, 1, 1, 0.5f}).lathe({{1.4f, 0}, {13, -150}}, 16);
  return it.finish();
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
      if (stage.isOpen) seaOf(ground);
      ground.disc({0, 0}, 1600, stage.outside, -0.4f);
      ground.addModel("beam", beam());
      ground.add(lightsOf(stage));
      return ground.write(std::to_string(stage.id));
    });
    shop.addFile(AssetKind::Picture, stage.id, [&stage] { return photoOf(stage); });
  }
});

}  // namespace
}  // namespace content
