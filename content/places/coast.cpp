// What lies around the beach: a bay between two green capes, the sea to the horizon, and hills behind the
// sand.
#include <cmath>
#include <functional>

#include "content/home/Furniture.h"
#include "content/places/Grounds.h"
#include "content/places/beachThings.h"
#include "content/places/details.h"
#include "content/races/scenery.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;

namespace content::beach {
namespace {

constexpr float kFar = 4000;                     // as far as one sees
constexpr float kCape = 1300;                    // where the bay ends, on both sides
constexpr float kWater = -88;                    // there the beach ends
constexpr float kDamFrom = -398, kDamTo = -306;  // the bus drives on over the sea
constexpr float kRoad = -339, kHills = 742;      // and out of a hill

// From the beach to a cape: 0 to 1.
float cape(float x) { return glm::smoothstep(600.f, kCape, std::abs(x)); }

// How much farther out the coast is there.
float bay(float x) { return -420 * cape(x); }

// Where the sea ends. It comes up and goes back along the beach.
float waterline(float x) { return bay(x) + kWater + 5 * std::sin(x * 0.045f) + 3 * std::sin(x * 0.11f + 1); }

// So far behind the water, the sand is `part` of its way to the hills. It gets narrower towards the capes.
float inland(float x, float part) { return bay(x) + kWater + part * glm::mix(960.f, 190.f, cape(x)); }

float slope(float x) { return (inland(x + 1, 1) - inland(x - 1, 1)) / 2; }

float meadow(float x) { return inland(x, 0.55f) + 16 * std::sin(x * 0.013f) + 7 * std::sin(x * 0.041f + 2); }

using Line = std::function<float(float x)>;

// Of an edge that one sees, close together near by. What is long is wide, too: slivers cost a lot to draw.
struct Steps {
  float near, far;
};
constexpr Steps kFine{10, 40}, kWide{150, 80};

std::vector<float> steps(float from, float to, Steps apart) {
  constexpr float kNear = 600, kEnd = kCape + 100;
  std::vector<float> all{from};
  while (all.back() < to) {
    const float next = all.back() + (std::abs(all.back()) < kNear ? apart.near : apart.far);
    all.push_back(std::min(next < -kEnd ? -kEnd : next > kEnd ? kFar : next, to));
  }
  return all;
}

std::vector<Vec2> line(const Line& z, float from = -kFar, float to = kFar, Steps apart = kFine) {
  std::vector<Vec2> all;
  for (const float x : steps(from, to, apart)) all.emplace_back(x, z(x));
  return all;
}

// Lies flat between lines, the first of which is the farthest, with pictures so large. One begins at `first`.
void addSheet(Mesh& mesh, float from, float to, const std::vector<Line>& lines, Vec2 picture,
              const Line& first, Steps apart = kFine) {
  const std::vector<float> all = steps(from, to, apart);
  const auto rows = uint32_t(lines.size());
  for (size_t i = 0; i < all.size(); ++i)
    for (uint32_t row = 0; row < rows; ++row) {
      const float x = all[i], z = lines[row](x);
      mesh.positions.emplace_back(x, 0, z);
      mesh.uvs.push_back(Vec2(x, z - first(x)) / picture);
      const auto here = uint32_t(mesh.positions.size()) - 1, left = here - rows;
      if (i > 0 && row > 0)
        mesh.indices.insert(mesh.indices.end(), {left - 1, here, here - 1, left - 1, left, here});
    }
  mesh.normals.resize(mesh.positions.size(), kUp);
  mesh.colors.resize(mesh.positions.size(), Color(1));
  mesh.parts = {{0, uint32_t(mesh.indices.size())}};
}

// On both sides of the dam. Waves come up out of nothing.
MeshPtr surf() {
  constexpr float kLong = 96, kRise = 30;
  const Line begin = [](float x) { return bay(x) + kWater - kLong; },
             high = [&](float x) { return begin(x) + kRise; };
  auto mesh = std::make_shared<Mesh>();
  for (const auto& [from, to] : {std::pair(-kCape, kDamFrom), {kDamTo, kCape}})
    addSheet(*mesh, from, to, {begin, high, waterline}, {80, kLong}, begin);
  for (size_t i = 0; i < mesh->colors.size(); i += 3) mesh->colors[i].a = 0;
  return mesh;
}

// And behind its end. The edge that one sees is a strip of its own, which the rest reaches below.
MeshPtr sea() {
  const Vec2 picture(90);
  const Line horizon = [](float) { return -kFar; }, end = [](float) { return -870.f; };
  const Line strip = [](float x) { return bay(x) + kWater - 60; },
             rest = [&](float x) { return strip(x) + 30; };
  auto mesh = std::make_shared<Mesh>();
  for (const auto& [from, to] : {std::pair(-kFar, kDamFrom), {kDamTo, kFar}}) {
    addSheet(*mesh, from, to, {horizon, rest}, picture, horizon, kWide);
    addSheet(*mesh, from, to, {strip, waterline}, picture, horizon);
  }
  addSheet(*mesh, kDamFrom, kDamTo, {horizon, end}, picture, horizon, kWide);
  return mesh;
}

void ground(Grounds& beach) {
  const Color grass{0.62f, 0.82f, 0.5f, 1}, dry{0.84f, 0.87f, 0.6f, 1};
  const auto under = [](float x) { return waterline(x) - 30; };
  const auto edge = [](float x) { return meadow(x) - 14 - 6 * std::sin(x * 0.09f); };
  const auto lawn = [](float x) { return inland(x, 0.55f) + 40; };
  const auto wide = [](const Line& z) { return line(z, -kFar, kFar, kWide); };
  beach.between(wide(lawn), wide(under), kSand, 0, Cover::Sand);
  beach.between(wide([](float) { return kFar; }), wide(lawn), grass, 0, Cover::Lawn);
  const std::vector<Vec2> soft = line(edge), green = line(meadow);
  beach.between(green, soft, dry, 0.06f, Cover::Lawn);
  beach.between(line([&](float x) { return lawn(x) + 15; }), green, grass, 0.06f, Cover::Lawn);
  for (const auto& [from, to] : {std::pair(-kCape, kDamFrom), {kDamTo, kCape}}) {
    const auto wet = [](float x) { return waterline(x) + 34 + 5 * std::sin(x * 0.06f + 2); };
    const auto crest = [](float x) { return waterline(x) + 2.5f; };
    const auto behind = [](float x) { return waterline(x) - 2.5f; };
    beach.between(line(wet, from, to), line(under, from, to), kWetSand, 0.1f, Cover::Sand);
    beach.between(line(crest, from, to), line(behind, from, to), {0.97f, 0.99f, 1, 0.8f}, 1.4f);
  }
}

void water(Grounds& beach) {
  beach.addModel("sea", sea());
  beach.addModel("surf", surf());
  const auto waves = [](const char* begins) {  // each wave ends while the next one comes
    return xml(
        R"(<Object name="surf" position="0 0 -88"><SoundSource sound="Sound/surf" volume="0.6"/><WorldSound reach="1000" wide="1000"/><WaveScript timePlay="{}"/></Object>)",
        begins);
  };
  beach.add(xml(R"(<Object name="nuoc_ani">
    <Model file="sea" node="mesh" name="nuoc_bien" position="0 1.1 0"><material shader="Sea" texture="Data/water/sea"/><UVWaterSea t="0.008"/></Model>
    <Model file="surf" node="mesh" name="songbien" position="0 1.3 0"><material shader="Foam" color="#ffffff00" texture="Data/water/foam"/><UVWaterSea t="0.14"/></Model>
    {}{}</Object>)",
                waves("1"), waves("5.5")));
}

// Where the road comes out of a hill.
void tunnel(Sculptor& it, Vec2 at, float yaw) {
  it.at({at.x, 0, at.y}, {0, yaw, 0});
  it.paint(kStone).box({0, 17, -8}, {36, 17, 8}, 1.4f, 1).paint(kCream).box({0, 35, -8}, {38, 2, 9}, 1, 1);
  for (const auto& [color, half, out] : {std::tuple(kCream, 27.f, 0.3f), {Color(kDark), 23.f, 0.9f}}) {
    things::disc(it.paint(color), {0, 13, out}, {half, half - 7}, 20, 0.5f);
    it.surface(1, 1, [half = half, out = out](float u, float v) {
      return Vec3(half * (1 - 2 * u), 13 * (1 - v), out);
    });
  }
  for (const float side : {-31.f, 31.f}) it.paint(shining(kSun)).ball({side, 22, 1}, Vec3(2), 7);
  it.at();
}

void dam(Grounds& beach) {
  auto& it = beach.shape.paint(kStone);
  for (float z = -92; z > -560; z -= 18)
    for (const float x : {kDamFrom, kDamTo}) it.ball({x, 1, z}, {5 + 2 * std::sin(z), 3.4f, 10}, 5);
  it.paint(kCream).box({kDamTo - 4, 4, -460}, {1.6f, 4.6f, 368}, 0.6f, 1);  // a wall beside the road
  for (const auto& [x, half] : {std::pair(-278.f, 44.f), {-424.f, 34.f}})   // where it reaches the island
    it.paint(kSand).ball({x, 0, -846}, {half, 5, 72}, 12);
  tunnel(it, {kRoad, -832}, 0);
  tunnel(it, {kRoad, kHills}, 180);
}

void boatsAndIslands(Sculptor& it) {
  for (const auto& [x, z, size, color] :
       {std::tuple(-79.f, -560.f, 0.42f, kCoral), {49.f, -380.f, 0.6f, kSun}}) {
    it.at({x, 0, z}, {0, x / 12, 0}, Vec3(size));
    it.paint(kWhite)
        .ball({0, 4, 0}, {22, 6, 8}, 10)
        .paint(kWood)
        .limb({{0, 4, 0, 0.9f}, {0, 62, 0, 0.7f}}, 1, 6);
    it.paint(details::glowing(color)).limb({{3, 58, 0, 1}, {9, 34, 0, 8}, {12, 16, 0, 11}}, 0.08f, 8);
    it.paint(details::glowing(kCream)).limb({{-2, 48, 0, 0.8f}, {-7, 28, 0, 5}, {-9, 15, 0, 7}}, 0.08f, 8);
  }
  for (const auto& [x, z, size] : {std::tuple(-362.f, -892.f, 0.8f),  // there the dam leads
                                   {-700.f, -1750.f, 1.f},
                                   {-520.f, -1900.f, 0.7f},
                                   {350.f, -1900.f, 0.8f},
                                   {620.f, -1800.f, 1.1f},
                                   {1250.f, -1700.f, 1.2f},
                                   {-1500.f, -1800.f, 1.2f}}) {
    const Vec3 half = size * Vec3(190, 92, 60);  // islands, with a beach around each
    it.at().paint({0.5f, 0.76f, 0.66f, 1}).ball({x, 0, z}, half, 14);
    it.at({x, 0, z}, Vec3(0), {half.x, 1, half.z}).paint(kSand).lathe({{0.98f, 7}, {1.06f, 1}}, 24);
  }
  it.at();
}

// Points on the row of hills, so far from each other, from where the road comes out of one.
std::vector<Vec2> rowOfHills(float apart) {
  std::vector<Vec2> all{{kRoad, inland(kRoad, 1)}};
  for (const float side : {-1.f, 1.f})
    for (Vec2 at = all.front(); std::abs(at.x) < kCape + 200; all.push_back(at)) {
      at.x += side * apart / std::hypot(1.f, slope(at.x));
      at.y = inland(at.x, 1);
    }
  return all;
}

// So far behind that row: the coast is bent.
Vec2 behind(Vec2 hill, float by) { return hill + by * glm::normalize(Vec2(-slope(hill.x), 1)); }

// Two rows, the higher one behind.
void hills(Sculptor& it) {
  const auto hill = [&](Vec2 at, Vec3 half, Color color) {  // only what looks out of the ground
    const size_t from = it.paint(color).size();
    it.at({at.x, -1, at.y}, {0, glm::degrees(-std::atan(slope(at.x))), 0})
        .surface(16, 5, [=](float u, float v) {
          const float a = u * kTurn;
          return half * Vec3(v * std::cos(a), 1 - v * v, v * std::sin(a));
        });
    it.tint(from, [&](Vec3 place) { return 0.9f + 0.2f * place.y / half.y; });
  };
  const Color greens[]{{0.52f, 0.78f, 0.5f, 1}, {0.58f, 0.82f, 0.52f, 1}, {0.48f, 0.74f, 0.52f, 1}};
  int count = 0;
  for (const Vec2& at : rowOfHills(235)) {
    const float wave = std::sin(float(count) * 2.2f);
    hill(behind(at, 20 * wave), {190, 92 + 18 * wave, 110}, greens[count % 3]);
    hill(behind(at + Vec2(110, 0), 220), {230, 138 + 26 * std::sin(float(count) * 1.7f), 140},
         {0.52f, 0.78f, 0.66f, 1});
    ++count;
  }
  it.at();
}

// So far away that no camera comes between them.
void palms(Grounds& beach) {
  beach.addModel("farPalm", scenery::palm());
  const std::vector<Vec2> row = rowOfHills(82);
  for (size_t i = 1; i < row.size(); ++i) {  // none on the road
    const float turn = float(i), before = (i % 2 ? 145 : 200) + 14 * std::sin(turn * 2.3f);
    beach.put("farPalm", behind(row[i], -before), 0, turn * 70, 0.6f + 0.1f * std::sin(turn * 5));
  }
}

// A way along the meadow, and cabins in all colours behind it.
void behindTheSand(Grounds& beach) {
  std::vector<Vec2> way;
  for (float x = kRoad + 28; x < kCape + 100; x += 150) way.emplace_back(x, promenade(x));
  beach.path(way, 34, {0.86f, 0.74f, 0.58f, 1}, 0.1f);
  beach.path(way, 28, {0.97f, 0.89f, 0.74f, 1}, 0.18f, Cover::Slabs);
  const Color colors[]{kCoral, kSky, kSun, kMint, kLilac};
  for (int i = 0; i < 10; ++i) {
    const std::string name = "cabin" + std::to_string(i % 5);
    if (i < 5) beach.addModel(name, cabin(colors[i]));
    const float x = -215 + 34 * float(i) + (i < 5 ? 0.f : 210.f);
    beach.put(name, {x, inland(x, 0.715f) + 4 * std::sin(float(i) * 2)}, 0, 180 + 5 * std::sin(float(i) * 3));
  }
  for (float x = -230; x < 450; x += 130) beach.lamp({x, promenade(x) + 20}, "lantern", 110);
}

// On both sides, where nobody gets to.
void asideOfAll(Grounds& beach) {
  struct Spot {
    Vec2 at;  // from the water
    const char* parasol;
    Color towel;
  };
  for (const Spot& each : {Spot{{650, 96}, "blue", kCoral},
                           {{765, 60}, "red", kSun},
                           {{880, 84}, "yellow", kSky},
                           {{-500, 74}, "yellow", kCoral},
                           {{-610, 100}, "red", kMint},
                           {{-745, 66}, "blue", kSun}}) {
    const Vec2 at{each.at.x, waterline(each.at.x) + each.at.y};
    beach.put(each.parasol, at, 0, each.at.x);
    for (const float side : {-13.f, 13.f})
      for (const auto& [half, color] : {std::pair(6.f, each.towel), {2.f, Color(1)}})
        beach.path({at + Vec2(side, 6), at + Vec2(side, 38)}, 2 * half, color, 0.7f - 0.03f * half);
  }
  for (const Vec2& at : {Vec2(790, 190), Vec2(850, 130), Vec2(960, 110), Vec2(-780, 190), Vec2(-880, 120)})
    beach.put("farPalm", {at.x, waterline(at.x) + at.y}, 0, at.x, 0.62f);
}

}  // namespace

float promenade(float x) { return inland(x, 0.6f); }

// Sand goes down below the water until only the shoulders look out.
void coast(Grounds& beach) {
  ground(beach);
  beach.hasFloor = false;
  beach.add(
      R"(<Object name="ground" layer="Ground" tag="floor"><BoxCollider center="0 -5 238" size="1600 10 644"/></Object>
    <Object name="slope" layer="Ground" tag="floor" position="0 0 -84" rotation="-14.5 0 0"><BoxCollider center="0 -5 -22" size="1600 10 44"/></Object>
    <Object name="water" layer="Ground" tag="water"><BoxCollider center="0 -16 -510" size="1600 10 780"/></Object>
    <Object name="surface" layer="Water"><BoxCollider center="0 0 -490" size="1600 2.4 800"/></Object>)");
  water(beach);
  dam(beach);
  boatsAndIslands(beach.shape);
  hills(beach.shadowless);
  palms(beach);
  behindTheSand(beach);
  asideOfAll(beach);
}

}  // namespace content::beach
