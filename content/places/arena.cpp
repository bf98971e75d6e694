// The arena where pets race: a straight track of six lanes, seats along it, a board, and a gate to the park.
#include <cmath>

#include "client/base/maps.h"
#include "content/home/Furniture.h"
#include "content/places/Grounds.h"
#include "content/places/beyond.h"
#include "content/places/details.h"
#include "content/places/petTrack.h"
#include "content/races/scenery.h"
#include "content/xml.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

constexpr float kEnd = 480;
const Color kLanes[petTrack::kLanes]{kCoral, kSun,   kMint,
                                     kSky,   kLilac, kWhite};  // from the far one on, as on the board

void pawPrint(Grounds& arena, Vec2 at, float yaw, Color color, float height) {
  arena.paint.at({at.x, height, at.y}, {-90, yaw + 180, 0}).paint(color);
  things::disc(arena.paint, Vec3(0), {2.9f, 2.2f}, 14);
  for (const Vec2& toe : {Vec2(-3.2f, 2.2f), Vec2(-1.2f, 4), Vec2(1.2f, 4), Vec2(3.2f, 2.2f)})
    things::disc(arena.paint, Vec3(toe, 0), {0.95f, 1.3f}, 10);
  arena.paint.at();
}

void track(Grounds& arena) {
  arena.disc({0, 0}, 1400, {0.58f, 0.82f, 0.48f, 1}, 0, Cover::Lawn);
  arena.path({{-kEnd - 20, 0}, {kEnd + 20, 0}}, 142, kWhite, 0.1f);
  for (int lane = 0; lane < petTrack::kLanes; ++lane) {  // of mown grass: it is behind everybody's head
    const float z = petTrack::middleOf(lane);
    const Color grass = lane % 2 ? Color(0.53f, 0.78f, 0.5f, 1) : Color(0.58f, 0.82f, 0.54f, 1);
    arena.path({{-kEnd, z}, {kEnd, z}}, petTrack::kWide - 1.2f, grass, 0.2f, Cover::Lawn);
    for (const float end : {-1.f, 1.f})  // whose lane it is
      arena.path({{end * 434, z}, {end * kEnd, z}}, petTrack::kWide - 1.2f, kLanes[lane], 0.24f);
    for (int i = -6; i <= 6; ++i)  // one sees by them how fast the pets are
      pawPrint(arena, {60 * float(i) + (lane % 2 ? 15.f : -15.f), z}, -90, glm::mix(grass, Color(1), 0.35f),
               0.24f);
  }
  // Where people stand and look on, and the way there.
  arena.path({{-160, 1150}, {-270, 700}, {-190, 420}, {-220, 260}, {-220, 112}}, 40, kCream, 0.1f,
             Cover::Gravel);
  arena.path({{-kEnd - 20, 112}, {kEnd + 20, 112}}, 66, kCream, 0.12f);
  arena.path({{-kEnd - 20, 112}, {kEnd + 20, 112}}, 58, {0.95f, 0.86f, 0.72f, 1}, 0.14f, Cover::Gravel);
  for (int i = 0; i < 12; ++i)  // from the winners to the bets
    pawPrint(arena, {-46 + 8 * float(i), 126 + 4 * std::sin(float(i) * 0.5f) + (i % 2 ? 3.f : -3.f)}, 90,
             {0.87f, 0.75f, 0.6f, 1}, 0.18f);
  for (const float x : {petTrack::kStart, petTrack::kFinish})
    for (int row = 0; row < 2; ++row)
      for (int i = 0; i < 24; ++i)
        arena.path(
            {{x + 5 * float(row), -57.5f + 5 * float(i)}, {x + 5 * float(row) + 5, -57.5f + 5 * float(i)}}, 5,
            (i + row) % 2 ? kWhite : Color(0.2f, 0.2f, 0.26f, 1), 0.3f);
}

void fences(Grounds& arena) {
  constexpr float kFence = 74;
  for (float x = -441; x < kEnd; x += 60)  // none behind who arrives, or who takes the bets
    arena.shape.paint(kWhite).limb({{x, 0, kFence, 1.2f}, {x, 11, kFence, 1.2f}}, 1, 7);
  arena.shape.limb({{-kEnd, 9, kFence, 1}, {kEnd, 9, kFence, 1}}, 1, 7);
  for (const float z : {-kFence, kFence}) arena.blockBox({-kEnd - 4, z - 5}, {kEnd + 4, z + 5});
  details::hedge(arena.shape, {-kEnd, -81}, {kEnd, -81}, 14.4f, false);  // below those who watch
  arena.blockBox({-kEnd - 10, -74}, {-kEnd, 74});
  arena.blockBox({kEnd, -74}, {kEnd + 10, 74});
}

// Nobody sits behind the board, or looks over the tent's edge.
bool isHidden(int row, int seat) { return (row == 2 && std::abs(seat - 8) < 4) || (row < 2 && seat > 12); }

// Roofs let light through.
MeshPtr inTheSun(const MeshPtr& mesh) {
  for (Vec3& normal : mesh->normals)
    if (normal.y < -0.9f) normal *= -1;
  return mesh;
}

// They are full of people, below roofs with lamps. Benches stand before the track.
void stands(Grounds& arena) {
  constexpr float kScale = 0.8f, kRoof = 113, kApart = 286, kHalf = 137, kEdge = -56, kSunk = 4;
  constexpr int kSeats = 17, kLamps = 7, kPennants = 32;
  const auto lamp = [&](Vec3 at) {
    arena.shadowless.paint(kDark)
        .rod(at + Vec3(0, 12, 0), at, 0.7f, 5)
        .at(at + Vec3(0, -1.2f, 0))
        .lathe({{0, 4.6f}, {2.6f, 4.4f}, {6, 0}, {5, 0.4f}}, 14)
        .at();
    arena.shadowless.paint(shining(kWhite)).ball(at - Vec3(0, 1.4f, 0), {4.2f, 2, 3}, 10);
    arena.beam(at, {at.x, 26, at.z - 8}, 22, {1, 0.94f, 0.8f, 0.26f});
  };
  const Color pale{0.7f, 0.86f, 0.97f, 1};  // as the sky above
  for (int block = 0; block < 3; ++block) {
    const float x = kApart * float(block - 1);
    arena.shadowless.paint(Color(1))
        .at({x, -kSunk, -102}, Vec3(0), Vec3(kScale))
        .add(*inTheSun(
            scenery::stand(kSeats, pale, 3, kRoof, block == 1 ? isHidden : nullptr, block == 1 ? 10 : 9)))
        .at();
    for (int row = 0; row < 3; ++row) {  // they sit behind it
      const Vec3 at{x, 17.2f + 12 * float(row), -92 - 19.2f * float(row)};
      const float half = row ? kHalf : kApart / 2;
      arena.shadowless.paint({0.42f, 0.4f, 0.7f, 1}).box(at, {half, 4.2f, 1.2f}, 0.5f, 1);
      if (row) arena.shadowless.paint(kLilac).box(at + Vec3(0, 4, 0.2f), {half, 0.9f, 1.4f}, 0.4f, 1);
    }
    for (int i = 0; i < kPennants; ++i)
      arena.shadowless.paint(kLanes[i % petTrack::kLanes]).surface(1, 1, [&](float u, float v) {
        const float half = 3.4f * (1 - v), at = x + kApart * ((float(i) + 0.5f) / kPennants - 0.5f);
        return Vec3(at + glm::mix(half, -half, u), 21 - 5.4f * v, -90.4f);
      });
    for (int i = 0; i < kLamps; ++i) {  // on those who watch
      const float aside = x + 2 * kHalf * ((float(i) + 0.5f) / kLamps - 0.5f);
      if (std::abs(aside) < 50 || std::abs(aside) > 190)  // no button hides half of one
        lamp({std::abs(aside) < 50 ? 0.6f * aside : aside, kRoof * kScale - 8, kEdge - 44});
      if (i % 2) arena.light({aside, -122}, 96, {0.8f, 0.64f, 0.48f, 1});
    }
  }
  arena.blockBox({-560, -240}, {560, -84});  // nobody hides behind them, or behind the hedge
  for (const float side : {-1.f, 1.f})
    for (int row = 0; row < 3; ++row) {  // steps between them
      const float half = 9.8f + 6 * float(row);
      arena.shadowless.paint(kWhite).box({side * kApart / 2, half, -102 - 19.2f * float(row)},
                                         {7, half, 9.6f}, 0.4f, 1);
    }
  for (const float x : {-260.f, -140.f, 180.f, 300.f}) {
    arena.seatForTwo({x, 104}, 180);
    arena.blockBox({x - 13, 98}, {x + 13, 110});
  }
}

void text(Grounds& arena, const std::string& words, Vec3 at, float size, const char* color = "#ffffff") {
  arena.add(xml(
      R"(<WorldText name="text" rotation="0 180 0" bold="true" align="center" position="{}" size="{}" color="{}" text="{}"/>
)",
      at, size, color, words));
}

// Upright, for those who look from +z.
void field(Sculptor& it, Vec3 middle, Vec2 half, Color color) {
  it.paint(color).surface(1, 1, [=](float u, float v) {
    return middle + Vec3(glm::mix(half.x, -half.x, u), glm::mix(half.y, -half.y, v), 0);
  });
}

// The number of each lane in its colour, below a flag as at the finish. It hangs from the roof, before free
// seats.
void board(Grounds& arena) {
  constexpr float kZ = -91, kMiddle = 61.2f, kHalf = 54, kCell = 3;
  auto& it = arena.shadowless;
  for (const float x : {-29.f, 29.f}) it.paint(kWhite).rod({x, 94, kZ - 6}, {x, 60, kZ}, 1.4f, 6);
  it.rod({30, 88, kZ - 5}, {-30, 88, kZ - 5}, 1.2f, 6);  // the lamps hang from it
  it.paint({0.24f, 0.22f, 0.4f, 1}).box({0, kMiddle, kZ}, {kHalf, 11.6f, 2}, 1.6f, 1);
  for (int row = 0; row < 2; ++row)
    for (int i = 0; i < 34; ++i)
      field(it, {kCell * (16.5f - float(i)), kMiddle + 9 - kCell * float(row), kZ + 2.2f}, Vec2(kCell / 2),
            (i + row) % 2 ? kWhite : kDark);
  for (int lane = 0; lane < petTrack::kLanes; ++lane) {
    const float x = 42.5f - 17 * float(lane);
    it.paint(shining(kLanes[lane])).ball({x, kMiddle - 3.4f, kZ + 2}, {6.6f, 6.6f, 1.2f}, 16);
    text(arena, std::to_string(lane + 1), {x, kMiddle - 3.4f, kZ + 3.6f}, 9, "#3a3552");
  }
}

// A tent without walls, as low as the camera at the race needs it.
void bets(Grounds& arena, Vec2 at) {
  constexpr float kHalf = 18;
  constexpr int kStripes = 8;
  arena.foot(at, {28, 15});
  auto& it = arena.shape.at({at.x, 0, at.y});
  it.paint(kCream).box({0, 6.5f, 0}, {kHalf - 1.6f, 6.5f, 4.6f}, 0.8f);
  it.paint(kCoral).box({0, 1.4f, 0}, {kHalf - 1, 1.4f, 5.2f}, 0.6f, 1);
  it.paint(kWood).box({0, 13.8f, 0.4f}, {kHalf, 0.9f, 6}, 0.8f);
  for (const float side : {-1.f, 1.f}) {
    it.paint(kWhite).limb({{side * kHalf, 0, 5.4f, 0.9f}, {side * kHalf, 40, 5.4f, 0.9f}}, 1, 7);
    for (const float tail : {-1.f, 1.f})  // a rosette
      it.paint(side > 0 ? kLilac : kSky)
          .limb({{side * 10.6f, 8, 4.9f, 0.9f}, {side * 10.6f + tail * 1.9f, 2.8f, 4.9f, 0.9f}}, 0.3f, 5);
    it.ball({side * 10.6f, 9, 5}, {2.7f, 2.7f, 0.6f}, 12).paint(kWhite);
    it.ball({side * 10.6f, 9, 5.5f}, {1.5f, 1.5f, 0.5f}, 10);
  }
  it.at({at.x - 6.5f, 0, at.y});  // the bell, beside her face
  it.paint(kSun).lathe({{0, 18.4f}, {0.6f, 18.2f}, {1.8f, 17}, {2.6f, 15}, {2.6f, 14.6f}}, 12);
  it.paint(kDark).ball({0, 18.6f, 0}, Vec3(0.6f), 6).at({at.x, 0, at.y});
  for (int i = 0; i < 3; ++i)  // slips
    it.paint(kLanes[i]).box({11 - 0.4f * float(i), 14.9f + 0.4f * float(i), 1}, {2.6f, 0.2f, 1.6f}, 0.1f, 1);
  for (int i = 0; i < kStripes; ++i) {
    const float wide = (kHalf + 3) / kStripes, x = (2 * float(i) + 1 - kStripes) * wide;
    it.paint(i % 2 ? kWhite : kCoral);
    it.at({at.x + x, 47, at.y - 1}, {24, 0, 0}).box(Vec3(0), {wide, 0.6f, 9}, 0.3f, 1);
    it.at({at.x, 0, at.y}).ball({x, 42.6f, 7.4f}, {wide, 2, 0.5f}, 8);
  }
  it.at({at.x, 7.4f, at.y + 4.6f}, Vec3(0), Vec3(5.4f))
      .paint(Color(1))
      .add(*roundSign(Emblem::Paw, kSun))
      .at();
  arena.light({at.x, at.y + 12}, 100, {1, 0.74f, 0.4f, 1});
  arena.add(xml(
      R"(<Object name="petRace" layer="Thing" position="{} 0 {}"><BoxCollider center="0 7 0" size="36 14 10"/></Object>)",
      at.x, at.y));
  arena.blockBox(at - Vec2(20, 8), at + Vec2(20, 8));
}

// Where the three best stand. The first one has the cup beside it, see the race's end.
void podium(Grounds& arena, Vec2 at) {
  struct Step {
    float x, high, half;
    const char* place;
  };
  auto& it = arena.shape.at({at.x, 0, at.y});
  for (const Step& each :
       {Step{0, 10, 11, "1"}, Step{17.6f, 7.6f, 6.4f, "2"}, Step{-17.6f, 5.8f, 6.4f, "3"}}) {
    it.paint(kWhite).box({each.x, each.high / 2, 0}, {each.half, each.high / 2, 6}, 0.7f);
    it.paint(kSun).box({each.x, each.high, 0}, {each.half + 0.2f, 0.5f, 6.2f}, 0.4f, 1);
    text(arena, each.place, {at.x + each.x, each.high / 2 + 0.3f, at.y + 6.2f}, 4.6f, "#e0615c");
  }
  constexpr float kCup = 6;
  it.at({at.x + kCup, 0, at.y});
  it.paint(kSun).lathe(
      {{4.2f, 22}, {4, 19}, {2.4f, 16}, {0.8f, 14.6f}, {0.8f, 12.6f}, {2.8f, 11.6f}, {2.8f, 10.4f}}, 18);
  for (const float side : {-1.f, 1.f})
    it.limb({{side * 3.8f, 20.6f, 0, 0.5f}, {side * 6.2f, 19.6f, 0, 0.5f}, {side * 3, 16.6f, 0, 0.5f}}, 1, 6);
  it.at();
  arena.light(at + Vec2(0, 10), 74, {1.5f, 1.2f, 0.8f, 1});
  arena.add(xml(
      R"(<Object name="podium" layer="Ground" position="{} 5.25 {}"><BoxCollider size="22 10.5 12"/></Object>
)",
      at.x, at.y));
  arena.blockBox(at - Vec2(25, 8), at + Vec2(25, 8));
}

// Flowers in no rows, and what pets have left there.
void lawn(Grounds& arena) {
  arena.addModel("roses", things::flowers(kCoral));
  arena.addModel("daisies", things::flowers(kWhite));
  arena.addModel("bush", things::bush({0.45f, 0.72f, 0.4f, 1}, kLilac));
  for (int i = -9; i <= 9; ++i) {
    const float x = 50 * float(i) + 8 * std::sin(float(i) * 2.3f);
    if (i == 0 || std::abs(x + 220) < 44) continue;                     // where one arrives, and the way in
    if (i != -1) arena.put("bush", {x, 157}, 0, float(i * 50), 0.55f);  // there are buttons
    for (const float aside : {-13.f, 12.f, 21.f})
      arena.put(aside > 0 ? "roses" : "daisies", {x + aside, 152 + std::abs(aside) * 0.2f}, 0, aside * 9);
  }
  auto& it = arena.shape;
  it.paint(kSun).ball({-14, 2.2f, 150}, Vec3(2.2f), 12);
  it.paint(kWhite)
      .at({18, 1, 148}, {0, 30, 0})
      .limb({{-3.4f, 0, 0, 0.8f}, {3.4f, 0, 0, 0.8f}}, 1, 7);  // a bone
  for (const float end : {-3.8f, 3.8f})
    for (const float side : {-0.9f, 0.9f}) it.ball({end, 0, side}, Vec3(1.1f), 7);
  it.at();
}

// All around, where the path to the park leads.
void meadow(Grounds& arena) {
  arena.daisies({680, 320});
  beyond::hills(arena, -1000);
  beyond::country(arena);
  beyond::wood(arena, {{{-600, -150}, {-700, 120}, 4},
                       {{600, -150}, {700, 120}, 4},
                       {{-980, -420}, {-500, -400}, 7},
                       {{500, -400}, {980, -420}, 7}});
}

Bytes makeArena(const std::string& name) {
  Grounds arena(maps::kPetArena, {1120, 480});
  arena.hasDays = true;
  arena.moon = {0, 0.2f};  // behind the roofs
  arena.addModel("bench", things::bench(kWood));
  arena.addModel("tree", things::tree({0.42f, 0.72f, 0.4f, 1}, 62));
  arena.addModel("lamp", things::lamp());
  track(arena);
  fences(arena);
  stands(arena);
  board(arena);
  bets(arena, {50, 118});
  podium(arena, {-58, 108});
  lawn(arena);
  meadow(arena);
  for (int i = 0; i < 13; ++i) {
    const float x = -540 + 90 * float(i);
    arena.put("tree", {x, -225 - 14 * std::sin(float(i) * 2)}, 9, x, 1.1f);
    arena.light({x, 0}, 150, {0.3f, 0.3f, 0.36f, 1});  // over the track
  }
  const Color warm{1, 0.74f, 0.4f, 1};
  // Lamps stand on the far side: the camera looks at the race from above the lawn.
  for (const float x : {-560.f, -400.f, -200.f, 200.f, 400.f, 560.f}) {
    if (std::abs(x) > 423) arena.put("lamp", {x, -84}, 4, 0, 0.8f);
    arena.light({x, 92}, 120, warm);
  }
  for (int i = -3; i <= 3; ++i) {  // of the lamps below the roofs
    const float x = 76 * float(i);
    arena.pool({x, -14}, {36, 34});
    arena.light({x, -14}, 56, {1, 0.9f, 0.6f, 1});
    arena.beam({0.34f * x, 82, -94}, {x, 0, -14}, 60, {1, 0.94f, 0.8f, 0.1f});
  }
  for (const float x : {-90.f, 0.f, 90.f})
    arena.light({x, 150}, 70, {0.5f, 0.4f, 0.28f, 1});  // on the flowers before the track
  arena.light({0, 104}, 110, warm);                     // where one arrives
  arena.wayOut("mapsv13", {-220, 172}, 40, kMint, Emblem::Tree);
  arena.add(R"(<Object name="posJoin" position="0 0 104"/>)");
  return arena.write(name);
}

// The second one is for those who come from the map of all places.
const Adds arena([](Workshop& shop) {
  for (const char* name : {"503", "603"})
    shop.addFile(AssetKind::Scene, name, [name = std::string(name)] { return makeArena(name); });
});

}  // namespace
}  // namespace content
