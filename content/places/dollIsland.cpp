// The doll's island: a lawn to run over while she sings. One starts at the near end.

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/places/Grounds.h"
#include "content/places/beyond.h"
#include "content/places/details.h"
#include "content/races/scenery.h"
#include "content/tables/modelIds.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// One number serves as the map's id, as the name of its scene file and as the id of its Grounds.
constexpr int kIsland = maps::kDollsGame;
// Along z the lawn reaches from 250 down to -250, and the fields go on to 330 at the start and
// -330 at the finish. The run goes towards -z.
constexpr float kWide = 240, kLawn = 500, kField = 80;  // a field lies at either end
constexpr float kRunUp = 200;                           // so far the lanes are seen
const Color kSand{1, 0.91f, 0.72f, 1}, kGrass{0.52f, 0.8f, 0.45f, 1}, kLightGrass{0.66f, 0.89f, 0.54f, 1};

// What is ground, the client shows and hides in the course of a game.
std::string field(const char* name, float middle, float length) {
  // The box is 10 high around y -5, so one walks on its top at y 0. The painted ground lies a
  // fraction above that.
  return xml(
      R"(<Object name="{}" layer="Ground" tag="floor" position="0 -5 {}"><BoxCollider size="{} 10 {}"/></Object>)",
      name, middle, kWide, length);
}

// Where one waits: lanes with their numbers.
void start(Grounds& island) {
  // Nine lanes of 26.67 share the width, counted from the +x side: the first has its middle at x
  // 106.67. They are painted up to z 450, though the field under them ends at 330.
  constexpr int kLanes = 9;
  constexpr float kNear = kLawn / 2, kFar = kNear + kRunUp, kLane = kWide / kLanes;
  const Color track{0.95f, 0.6f, 0.5f, 1}, light{0.98f, 0.74f, 0.6f, 1};
  for (int i = 0; i < kLanes; ++i) {
    const float x = kWide / 2 - kLane * (float(i) + 0.5f);
    island.path({{x, kNear}, {x, kFar}}, kLane - 1.8f, i % 2 ? track : light, 0.1f, Cover::Asphalt);
    // The numbers are long, as on roads.
    island.add(xml(
        R"(<WorldText name="lane" bold="true" align="center" size="15" color="#ffffff" text="{}" position="{} 0.6 {}" rotation="90 180 0" scale="1 2.4 1"/>
)",
        i + 1, x, kNear - 16));
  }
  for (const int i : {0, 1, 3, 6, 8, 9})  // nobody goes on behind them; there is room for what is told
    island.put("cone", {kLane * float(i) - kWide / 2, kNear + kField + 6}, 0);
}

MeshPtr cone() {
  Sculptor it;
  it.paint(details::glowing(kSun)).lathe({{0, 9}, {1, 8.6f}, {3.4f, 0.8f}, {5, 0.6f}, {5, 0}}, 8, 1);
  return it.paint(kWhite).lathe({{1.9f, 6.6f}, {2.8f, 3.8f}}, 8, 1).finish();
}

void lawn(Grounds& island) {
  constexpr float kEnd = kLawn / 2, kStripe = 50, kSquare = 24, kDeep = kField / 2;
  // Heights keep the layers apart, since surfaces at one height would flicker through each other:
  // water at -6, sand at -0.4 and -0.2, grass and fields at 0.05, lines, lanes and squares at 0.1.
  const auto band = [&](float from, float to, Color color, float height, Cover cover, float wide = kWide) {
    island.path({{0, from}, {0, to}}, wide, color, height, cover);
  };
  island.disc({0, 0}, 4000, Color(1), -6, Cover::Water);
  // Two rounds make the beach: first a darker rim, then the pale sand, 20 narrower on each side
  // and 0.2 higher. The discs have half the band's width as radius, 250 and 230, so the ends are
  // round without a step.
  for (const float wide : {40.f, 0.f}) {
    const Color color = wide > 0 ? Color{0.93f, 0.82f, 0.62f, 1} : kSand;
    band(-kEnd - 190, kEnd + 170, color, wide > 0 ? -0.4f : -0.2f, Cover::Sand, 460 + wide);
    for (const float end : {-kEnd - 190, kEnd + 170})
      island.disc({0, end}, 230 + wide / 2, color, wide > 0 ? -0.4f : -0.2f, Cover::Sand);
  }
  constexpr int kMown = 6;  // strips beside each other, each mown both ways in turn
  for (int i = 0; i < int(kLawn / kStripe); ++i)
    for (int strip = 0; strip < kMown; ++strip) {
      // Six strips of 40 side by side: strip 0 has its middle at x -100, strip 5 at 100. The sum
      // of stripe and strip picks the green, which gives a chequered lawn. Should kStripe not
      // divide kLawn evenly, the cast to int would leave the rest bare.
      const float from = -kEnd + float(i) * kStripe, x = kWide * ((float(strip) + 0.5f) / kMown - 0.5f);
      island.path({{x, from}, {x, from + kStripe}}, kWide / kMown, (i + strip) % 2 ? kGrass : kLightGrass,
                  0.05f, Cover::Lawn);
    }
  const Color chalk{0.88f, 0.97f, 0.84f, 1};
  for (const float z : {125.f, 0.f, -125.f}) band(z - 1, z + 1, chalk, 0.1f, Cover::Plain);
  // White ground under the lanes: start lays them above it, each 1.8 narrower than its share, and
  // what shows between them are the white lines.
  band(kEnd, kEnd + kRunUp, kWhite, 0.05f, Cover::Plain);
  start(island);
  band(-kEnd, -kEnd - kField, {1, 0.86f, 0.62f, 1}, 0.05f, Cover::Plain);
  band(kEnd - 2, kEnd + 2, kWhite, 0.1f, Cover::Plain);
  for (int row = 0; row < 2; ++row)  // the finish
    for (int i = 0; i < int(kWide / kSquare); ++i) {
      // Ten squares of 24 across and two rows of 40 deep cover the finish field exactly, from z
      // -250 to -330.
      const float x = -kWide / 2 + (float(i) + 0.5f) * kSquare, z = -kEnd - float(row) * kDeep;
      island.path({{x, z}, {x, z - kDeep}}, kSquare, (i + row) % 2 ? kDark : kWhite, 0.1f);
    }
  island.hasFloor = false;
  // Three boxes meet end to end, with their middles at z 290, 0 and -290. They are separate
  // objects so that each can be switched without the others.
  island.add(xml(R"(<Object name="col">{}{}{}</Object>)", field("col_batdau", kEnd + kField / 2, kField),
                 field("colider", 0, kLawn), field("col_dich", -kEnd - kField / 2, kField)));
}

// The pennant is a cone laid on its side by the turn of -90 degrees and pressed to a tenth of its
// depth. Its tip points along +x, 17 from the pole.
MeshPtr flag(Color color) {
  Sculptor it;
  it.paint(kWhite).rod({0, 40, 0}, {0, 0, 0}, 0.9f, 6);
  it.paint(lamplit(kSun)).ball({0, 42, 0}, Vec3(2.8f), 12);
  return it.paint(color).at({0.6f, 34, 0}, {0, 0, -90}, {1, 1, 0.1f}).lathe({{0, 17}, {5, 0}}, 6, 1).finish();
}

// A sun of boards behind her, with lamps around, and two towers with spotlights on her.
void throne(Grounds& island) {
  // The sun is a half circle of 18 rays, 10 degrees each, standing on the plinth at height 14. It
  // begins at +x and goes over the top to -x.
  constexpr float kBack = -560, kFoot = 14, kOut = 172;
  constexpr int kRays = 18;
  Sculptor rays;
  for (int i = 0; i < kRays; ++i) {
    const float from = glm::pi<float>() * float(i) / kRays, wide = glm::pi<float>() / kRays;
    // Alpha tells how much light stays on a colour at night, and less of it glows more, so the
    // violet rays at 0.72 are brighter in the dark than those at 0.86.
    rays.paint(i % 2 ? Color(0.5f, 0.36f, 0.7f, 0.72f) : Color(0.35f, 0.26f, 0.54f, 0.86f))
        .surface(3, 14, [=](float u, float v) {
          // Rays begin at a thousandth of the radius instead of at zero, so that their inner edge
          // keeps a length and no triangle shrinks to a line.
          const float a = from + wide * (1 - u), out = kOut * glm::mix(0.001f, 1.f, v);
          return Vec3(std::cos(a) * out, kFoot + std::sin(a) * out, kBack);
        });
  }
  // The rays are finished as a mesh of their own because the shadow is worked into their vertex
  // colours before they join the island.
  const MeshPtr sun = rays.finish();
  for (size_t i = 0; i < sun->colors.size(); ++i) {  // her shadow, soft since it falls so far
    constexpr Vec2 kMiddle{-22, 78}, kHalf{62, 104};
    // Distance is measured in an ellipse: 0 at its middle, 1 on its rim. Up to 0.4 the colour
    // falls to 0.6 of itself, from 1.1 on it rises to 1.12; on the rim it is about 1.09. Alpha
    // stays as it was, so the glow at night does not change.
    const float out = glm::length((Vec2(sun->positions[i]) - kMiddle) / kHalf);
    Color& color = sun->colors[i];
    color = {Vec3(color) * glm::mix(0.6f, 1.12f, glm::smoothstep(0.4f, 1.1f, out)), color.a};
  }
  auto& it = island.shape.paint(Color(1)).add(*sun);
  // One lamp more than there are rays, because both ends of the arc get one: 19 lamps on the edges
  // between the rays, set 2 towards the players.
  for (int i = 0; i <= kRays; ++i) {
    const float a = glm::pi<float>() * float(i) / kRays;
    it.paint(lamplit(kSun)).ball({std::cos(a) * kOut, kFoot + std::sin(a) * kOut, kBack + 2}, Vec3(5), 12);
  }
  it.paint(kDark).box({0, kFoot / 2, kBack}, {kOut + 8, kFoot / 2, 8}, 2, 1);
  for (const float side : {-1.f, 1.f}) {
    const Vec3 top{side * 188, 160, -545};
    it.paint(kDark).rod(top, {top.x, 0, top.z}, 3.4f, 6);
    it.box(top, {9, 7, 9}, 2, 1);
    it.paint(shining(kWhite)).ball(top + Vec3(side * -6, -3, 0), {6, 6, 6}, 8);
    // Each beam crosses to the other side: the tower at x 188 aims at -60, its twin at 60.
    island.beam(top, {side * -60, 74, -540}, 64, {1, 0.92f, 0.86f, 0.6f});  // behind her
    island.light({side * 84, kBack + 10}, 130, {1.5f, 0.9f, 1.7f, 1});
  }
  island.light({0, -470}, 150, {1.6f, 1, 0.7f, 1});
}

void surroundings(Grounds& island) {
  constexpr float kSide = kWide / 2 + 12;
  const char* const flags[] = {"red", "yellow", "blue"};
  const char* const palms[] = {"palm", "tallPalm", "lowPalm"};
  // Eleven flags on each side, 50 apart, from one end of the lawn to the other. The half turn on
  // the -x side makes the pennants point outwards there as well, away from the runners.
  for (int i = 0; i <= 10; ++i)
    for (const float side : {-kSide, kSide})
      island.put(flags[i % 3], {side, -kLawn / 2 + float(i) * kLawn / 10}, 0, side > 0 ? 0.f : 180.f);
  for (int i = 0; i < 9; ++i) {  // the picture's edge cuts no crown
    // The rows come closer to the lawn by 3 with each palm towards the start, and the sine moves
    // each by up to 10 so that they don't stand in a line. Kinds are shifted by one between the
    // sides, so no pair matches.
    const float z = -390 + float(i) * 54, out = kSide + 62 - 3.f * float(i) + 10 * std::sin(float(i) * 2.3f);
    for (const float side : {-1.f, 1.f})
      island.put(palms[(i + (side > 0)) % 3], {side * out, z}, 0, float(i) * 70 * side,
                 0.44f + 0.07f * std::sin(float(i) * 5));
  }
  for (int i = 0; i < 18; ++i) {
    const float a = float(i) * 0.9f;
    // On the ground a Vec2 holds x and z, so at.y is a z here. Odd rocks go behind the start, even
    // ones to the doll's end, where those within 200 of the middle are dropped: number 2 stays at
    // x 219, number 4 would lie at -100 and is left out.
    const Vec2 at = Vec2(std::sin(a) * 225, i % 2 ? 560 + 40 * std::cos(a) : -560 - 40 * std::cos(a));
    if (at.y < 0 && std::abs(at.x) < 200) continue;  // the doll's place is kept clear
    island.shape.paint(kStone).ball({at.x, 0, at.y}, {13 + 5 * std::sin(a * 3), 7, 11}, 8);
  }
  for (int i = 0; i < 4; ++i)
    island.put("palm", {(i % 2 ? 1.f : -1.f) * (208 + 20 * float(i / 2)), -560 - 40 * float(i / 2)}, 0,
               float(i) * 60, 0.6f);
  // Behind those who start, and out at sea.
  for (const Vec2 palm : {Vec2(-168, 566), Vec2(-104, 604), Vec2(-62, 588), Vec2(88, 610), Vec2(158, 574)})
    island.put(palms[int(palm.y) % 3], palm, 0, palm.x * 3, 0.46f);
  beyond::boats(island, {{-640, 330}, {-560, -160}, {620, 520}, {700, -40}, {-170, 1080}, {90, 1240}});
}

Bytes makeIsland() {
  // The size takes in the lawn and both fields, 240 by 660.
  Grounds island(kIsland, {kWide, kLawn + 2 * kField});
  island.hasDays = true;
  // The models' names are the ones that start and surroundings use in put, also through their
  // lists of flags and palms. Rename them in both places.
  island.addModel("palm", scenery::palm(2));
  for (const auto& [name, lean, size] :
       {std::tuple("tallPalm", -9.f, Vec3(0.9f, 1.3f, 0.9f)), {"lowPalm", 14.f, Vec3(1.1f, 0.74f, 1.1f)}})
    island.addModel(name, Sculptor().at({}, {0, 0, lean}, size).add(*scenery::palm(2)).finish());
  island.addModel("cone", cone());
  island.addModel("red", flag(kCoral));
  island.addModel("yellow", flag(kSun));
  island.addModel("blue", flag(kSky));
  lawn(island);
  surroundings(island);
  throne(island);
  // Eleven rows of lamps from z -310 to 310. The step of 62 divides the 620 evenly, and whole
  // numbers of this size are exact in a float, so the last row is not lost to rounding.
  for (float z = -kLawn / 2 - 60; z <= kLawn / 2 + 60; z += 62) {
    for (const float side : {-1.f, 1.f}) island.light({side * kWide / 2, z}, 130, {1, 0.78f, 0.5f, 1});
    island.light({0, z}, 110, {0.66f, 0.56f, 0.42f, 1});
  }
  // The middle of the start field, between 250 and 330. The number is written out, so it has to be
  // changed by hand along with kLawn or kField.
  island.add(R"(<Object name="posJoin" position="0 0 290"/>)");
  return island.write(std::to_string(kIsland));
}

// --- The doll, with her songs

// Hair on a head of radius 1, down to where the face begins.
std::vector<Vec2> cap() {
  // The angle runs from the crown to 1.85 radians, about 106 degrees, a little below the widest
  // part of the head. At 1.05 the hair lies a twentieth outside the skin.
  constexpr float kThick = 1.05f, kDown = 1.85f;  // radians from its crown
  std::vector<Vec2> line;
  for (int i = 0; i <= 12; ++i) {
    const float a = kDown * float(i) / 12;
    line.push_back(kThick * Vec2(std::sin(a), std::cos(a)));
  }
  // The last point dips to 0.98, just inside the head, so the edge of the hair closes against the
  // skin and shows no gap.
  line.push_back(0.98f * Vec2(std::sin(kDown + 0.05f), std::cos(kDown + 0.05f)));
  return line;
}

const Color kDollsSkin{1, 0.86f, 0.74f, 1}, kDollsHair{0.86f, 0.45f, 0.28f, 1};

void legs(Sculptor& it) {
  // A limb's points are x, y, z and radius. Paint lasts until the next one: the socks' cuffs and
  // the soles are white like the socks, the strap is coral like the shoe.
  for (const float x : {-5.f, 5.f}) {
    it.paint({1, 0.77f, 0.64f, 1})  // warm enough for the shadow of her skirt
        .limb({{x, 7, 0, 2.1f}, {x, 10.4f, 0.2f, 2.3f}, {x, 18, 0, 3}}, 1, 12);
    it.paint(kWhite).limb({{x, 1.6f, 0, 2}, {x, 4, -0.1f, 2.2f}, {x, 7.4f, 0, 2.4f}}, 1, 12);  // socks
    it.at({x, 0, 0}).lathe({{2.5f, 8.7f}, {3, 8.2f}, {3, 7.2f}, {2.5f, 6.7f}}, 14).at();
    it.ball({x, 0.7f, 1.6f}, {3.7f, 0.9f, 5.3f}, 14);  // soles
    it.paint(kCoral).ball({x, 1.7f, 2}, {3.4f, 2.3f, 4.8f}, 14);
    it.limb({{x - 2.6f, 2.6f, 0.4f, 0.6f}, {x, 4.6f, 1.6f, 0.6f}, {x + 2.6f, 2.6f, 0.4f, 0.6f}}, 1, 8);
    it.paint(kSun).ball({x, 4.2f, 2.6f}, Vec3(0.9f), 8);
  }
}

void arms(Sculptor& it) {
  for (const float side : {-1.f, 1.f}) {
    it.paint(kMint).ball({side * 7.6f, 39.4f, 0}, {4, 3.8f, 4}, 14);
    // The cuff leans by 28 degrees to sit square on the upper arm, which goes outwards by 4.4
    // while it falls by 7.4.
    it.paint(kWhite)
        .at({side * 9.4f, 37, 0.2f}, {0, 0, side * 28})
        .lathe({{2.4f, 0.7f}, {3, 0}, {2.4f, -0.7f}}, 14);
    it.at().paint(kDollsSkin);
    it.limb({{side * 9, 38.4f, 0, 2}, {side * 13.4f, 31, 0.4f, 1.7f}, {side * 15.4f, 25, 2.4f, 1.4f}}, 1, 12);
    it.ball({side * 16, 23, 3}, {1.5f, 2.2f, 2}, 12);
    for (int i = 0; i < 4; ++i) {  // fingers
      // Fingers stand in a row along z, from 1.5 to 4.65, so the palms are turned to her body and
      // the thumb, drawn after them, lies in front.
      const float z = 1.5f + 1.05f * float(i);
      it.limb({{side * 16.1f, 22, z, 0.65f},
               {side * 16.6f, 20, z + 0.1f, 0.62f},
               {side * 16.2f, 18.6f, z + 0.3f, 0.5f}},
              1, 7);
    }
    it.limb({{side * 15.4f, 23.6f, 4.4f, 0.7f}, {side * 14.8f, 21.6f, 5.6f, 0.6f}}, 1, 7);
  }
}

// Locks from the parting to above her brows, close to the head, and bunches at its sides.
void hair(Sculptor& it, Vec3 head, Vec3 half) {
  it.paint(kDollsHair);
  // The size before the cap goes in marks where the tint begins, so the skin made earlier keeps
  // its colour.
  const auto from = it.size();
  // Tilted back by 38 degrees, the cap's edge comes to about 68 degrees from the top in front,
  // which frees the face, and to 144 behind, where it covers the neck's side of the head.
  it.at(head, {-38, 0, 0}, half).lathe(cap(), 48).at();
  it.tint(from, [&](Vec3 place) {
    const Vec3 way = (place - head) / half;
    return 1 + 0.07f * std::sin(9 * std::atan2(way.x, way.y + 0.4f));
  });
  constexpr int kLocks = 7;
  for (int i = 0; i < kLocks; ++i) {
    const float side = 2 * float(i) / (kLocks - 1) - 1, shade = i % 2 ? 1.08f : 0.97f;
    // Gives a point on the head for a turn away from the face and an angle down from the crown. At
    // 1.03 it lies just above the skin; the radius goes along as a limb wants it.
    const auto on = [&](float turn, float down, float radius) {
      const Vec3 way{std::sin(turn) * std::sin(down), std::cos(down), std::cos(turn) * std::sin(down)};
      return Vec4(head + way * half * 1.03f, radius);
    };
    // Locks reach lower towards the temples. The middle one ends at 1.27 radians, which is y 63.2
    // and still above the brows at 62.6; the outer ones go to 1.51.
    const float low = 1.27f + 0.24f * side * side;
    it.paint({Vec3(kDollsHair) * shade, 1})
        .limb({on(0.5f * side, 0.75f, 1.2f), on(0.85f * side, 1.05f, 1.9f), on(1.05f * side, low, 0.5f)},
              0.45f, 9);
  }
  for (const float side : {-1.f, 1.f}) {
    for (int i = 0; i < 3; ++i) {
      // Three strands fan out by -1.5, 0 and 1.5. The middle one is lighter, further forward and 2
      // longer.
      const float out = 1.5f * float(i - 1), shade = i == 1 ? 1.06f : 0.95f;
      it.paint({Vec3(kDollsHair) * shade, 1})
          .limb({{side * 14, 59, -3, 2.6f},
                 {side * (18.6f + out), 53.4f, -2.4f + (i == 1 ? 1.2f : 0.f), 3.4f},
                 {side * (18.6f + 1.5f * out), 46 - (i == 1 ? 2.f : 0.f), -1, 1.8f},
                 {side * (19.8f + 2 * out), 42 - (i == 1 ? 2.f : 0.f), -0.6f, 0.4f}},
                1, 12);
    }
    // This ball covers the point at which the three strands begin together.
    it.paint(kSun).ball({side * 14.4f, 60, -2.6f}, Vec3(3.6f), 12);
  }
}

MeshPtr face() {
  Sculptor it;
  // All of it lies close to the head: what stands out would throw a hard shadow on the face.
  const Vec3 head{0, 59.4f, 0}, half{13.6f, 12.6f, 12};
  it.paint({1, 0.88f, 0.77f, 1}).ball(head, half, 28);
  hair(it, head, half);
  for (const float side : {-1.f, 1.f}) {
    // Each layer of the eye comes further forward than the last, or it would be swallowed: the
    // fronts lie at z 11.5, 12, 12.3 and 12.5. The glint is moved by +1 in both eyes, not
    // mirrored, as if one light fell on them.
    it.paint(kWhite).ball({side * 5, 56.8f, 10.5f}, {3.8f, 4.3f, 1}, 16);  // she misses nobody
    it.paint(shining({0.95f, 0.2f, 0.24f, 1})).ball({side * 4.7f, 56.6f, 11.4f}, {2.7f, 3.3f, 0.6f}, 14);
    it.paint(kDark).ball({side * 4.6f, 56.4f, 11.9f}, {1.4f, 1.9f, 0.4f}, 12);
    it.paint(shining(kWhite)).ball({side * 4.6f + 1, 58.2f, 12.2f}, {0.9f, 1, 0.3f}, 8);
    it.paint(kDark).limb({{side * 2.8f, 61.8f, 11.5f, 0.5f}, {side * 7.8f, 62.6f, 9.8f, 0.6f}}, 1, 6);
    it.paint({1, 0.62f, 0.6f, 1}).ball({side * 8.4f, 52.4f, 7.7f}, {2.5f, 1.5f, 0.7f}, 10);
  }
  it.paint({0.7f, 0.16f, 0.22f, 1});
  it.limb(
      {{-3.8f, 52, 9.8f, 0.45f}, {-2, 50.6f, 9.6f, 0.6f}, {2, 50.6f, 9.6f, 0.6f}, {3.8f, 52, 9.8f, 0.45f}}, 1,
      8);
  return it.finish();
}

MeshPtr doll() {
  Sculptor it;
  legs(it);
  // The profile goes from the neck down to the hem and then in to the axis at height 15, which
  // closes the skirt from below.
  it.paint(kMint).lathe({{4.4f, 43.4f}, {6.6f, 41}, {6.8f, 35}, {11, 26}, {16.4f, 14}, {15.6f, 13}, {0, 15}},
                        28);
  it.paint(kWhite).lathe({{16.6f, 15.4f}, {17.2f, 14}, {16.2f, 12.8f}}, 28);
  it.paint(kCoral).lathe({{14.6f, 19.4f}, {15.5f, 18}, {15.5f, 16.6f}}, 28);
  it.paint(kDollsSkin).limb({{0, 41, 0, 3}, {0, 49, 0, 2.7f}}, 1, 14);
  it.paint(kWhite).lathe({{3.2f, 43.8f}, {7.6f, 42.2f}, {8.4f, 40.4f}, {6, 40.6f}}, 28);  // a collar
  for (int i = 0; i < 20; ++i) {                                                          // dots, in two rows
    // Pairs share a place, i / 2, in steps of 36 degrees, and the odd dot sits half a step further
    // in the lower row. The radii follow the skirt: it is 9.8 wide at height 28.6 and 12.6 at
    // 22.4, so the dots stick out by a good half.
    const float a = 0.628f * (float(i / 2) + (i % 2 ? 0.5f : 0.f)), out = i % 2 ? 12.9f : 10.2f;
    it.ball({std::sin(a) * out, i % 2 ? 22.4f : 28.6f, std::cos(a) * out}, Vec3(1.3f), 8);
  }
  arms(it);
  // Growing by 1.2 would lift the head off the neck; the -9.4 takes that back. Her chin at 46.8
  // goes to 56.2 and returns to 46.8.
  it.paint(Color(1)).at({0, -9.4f, 0}, Vec3(0), Vec3(1.2f)).add(*face()).at();  // large, to be seen from afar
  // Lamps: red to those who may not move, green while she looks away. Both lean on the skirt.
  for (const auto& [side, color] :
       {std::pair(1.f, Color{0.95f, 0.16f, 0.2f, 1}), {-1.f, Color{0.14f, 0.76f, 0.32f, 1}}}) {
    // Depths are multiplied by side so that each disc lies further out than the one beneath it, on
    // the front lamp towards +z and on the back one towards -z.
    it.at({0, 30, side * 10.6f}, {side * -22, 0, 0});
    it.paint(kSun).ball({0, 0, 0}, {8.6f, 8.6f, 1.6f}, 28);
    it.paint(kDark).ball({0, 0, side * 0.5f}, {7.3f, 7.3f, 1.6f}, 28);
    it.paint(shining(color)).ball({0, 0, side * 0.9f}, {6.5f, 6.5f, 2}, 28);
    it.paint(shining(glm::mix(color, Color(1), 0.3f))).ball({0, -0.6f, side * 1.5f}, {4.3f, 4.3f, 1.7f}, 24);
    it.paint(shining(kWhite)).ball({2.4f, 3, side * 2.3f}, {1.6f, 1, 0.7f}, 12);
  }
  // The pass below touches only vertices whose alpha is exactly 1, so parts with an alpha of their
  // own keep it. Up to height 10 she gets 0.76, from 44 on 0.61, and halfway at 27 it is 0.685.
  const MeshPtr mesh = it.finish();
  // Spotlights shine on her at night, most of all on her face. With less than 0.6 she would be a lamp
  // herself.
  for (size_t i = 0; i < mesh->colors.size(); ++i)
    if (mesh->colors[i].a == 1)
      mesh->colors[i].a = glm::mix(0.76f, 0.61f, glm::smoothstep(10.f, 44.f, mesh->positions[i].y));
  return mesh;
}

// Its top is at height 4, the same as AnimObj's position in the template; change both or she
// floats or sinks.
MeshPtr podium() {
  Sculptor it;
  return it.paint(kWhite)
      .lathe({{0, 4}, {25, 4}, {26, 3.4f}, {26, 0}}, 36)
      .paint(kSun)
      .lathe({{26.2f, 2.8f}, {26.8f, 2}, {26.2f, 1.2f}}, 36)
      .finish();
}

// At rest she looks at the players. She turns away quickly, and back when the song ends.
std::string turn(int song, float length) {
  // Keys are a time and three angles. For 3.2 seconds she is turned away at 0.5, stays so until
  // 2.7, passes 100 degrees at 3 and faces the players at 3.2. A song has to last longer than 1
  // second, or the times would no longer rise.
  return xml(
      R"(<clip name="turn{}"><rotation object="AnimObj" keys="0 0 0 0, 0.25 0 90 0, 0.5 0 180 0, {} 0 180 0, {} 0 100 0, {} 0 0 0"/></clip>)",
      song, length - 0.5f, length - 0.2f, length);
}

void makeDoll(AssetPack& pack) {
  constexpr float kSongs[]{3.2f, 4.8f, 6.4f};  // as long as those in sounds.xml
  pack.add(modelOf(doll()), "doll");
  pack.add(modelOf(podium()), "podium");
  addOutdoors(pack);
  std::string clips, sounds;
  // Number i ties together a clip, a sound object of the same name and its sound, such as turn0
  // with doll_turn0. A fourth song needs a higher bound here as well as its length above.
  for (int i = 0; i < 3; ++i) {
    clips += turn(i, kSongs[i]);
    const std::string name = "turn" + std::to_string(i);
    sounds += xml(R"(<Object name="{}"><SoundSource sound="Sound/doll_{}"/></Object>)", name, name);
  }
  // Clips turn AnimObj, which holds the doll alone, so podium and sounds keep still. File names in
  // the template have to be those given to pack.add.
  pack.setTemplate(xml(R"(<Object name="{}"><Animation>
    <clip name="idle"><rotation object="AnimObj" keys="0 0 0 0, 1 0 0 0"/></clip>{}</Animation>
    <Model file="podium" node="mesh" material="outdoors" name="podium"/><Object name="AnimObj" position="0 4 0" scale="0.88"><Model file="doll" node="mesh" material="outdoors" name="doll"/></Object>
    <Object name="sound"><Object name="music"><SoundSource sound="Sound/doll_music"/></Object>
      <Object name="gun"><SoundSource sound="Sound/doll_out"/></Object>{}</Object></Object>)",
                       pack.id(), clips, sounds));
}

// Both makers are handed over without being called: the island as a scene under its map number,
// the doll as a house model under kDoll.
const Adds dollIsland([](Workshop& shop) {
  shop.addFile(AssetKind::Scene, std::to_string(kIsland), makeIsland);
  shop.addPack(AssetKind::HouseModel, kDoll, makeDoll);
});

}  // namespace
}  // namespace content
