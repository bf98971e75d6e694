// A road around an island, with a fishing village, a beach and the sea on all sides.

#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/races/Track.h"
#include "content/races/scenery.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

const Color kGrass{0.62f, 0.84f, 0.5f, 1}, kSand{1, 0.91f, 0.72f, 1}, kWetSand{0.88f, 0.8f, 0.64f, 1},
    kRed{0.97f, 0.4f, 0.37f, 1};

void sea(Track& track) {
  constexpr float kFar = 9000, kPicture = 420, kLow = -7;
  Mesh water;
  addQuad(water, {{-kFar, kLow, -kFar}, {-kFar, kLow, kFar}, {kFar, kLow, kFar}, {kFar, kLow, -kFar}},
          Color(1));
  // addQuad sets no uvs, so they are added here, one per position and in the same order. The
  // picture repeats every 420, about 43 times across the water.
  for (const Vec3& each : water.positions) water.uvs.push_back(flat(each) / kPicture);
  // The mesh is added first, under the name that the model below refers to as its file.
  track.add("sea", finished(std::move(water)));
  track.add(
      R"(<Model file="sea" node="mesh" name="sea"><material shader="Sea" texture="Data/water/sea"/><UVWaterSea t="0.008"/></Model>)");
}

MeshPtr lighthouse() {
  Sculptor it;
  // The rock ends at -10, below the water at -7, so its lower edge isn't seen.
  it.paint({0.8f, 0.78f, 0.8f, 1}).lathe({{0, 30}, {150, 26}, {190, -10}}, 9);
  // The top of each ring has the radius and height of the next one's foot, for instance 39 at 90.
  // The last ends at 338, where the lamp begins.
  for (int i = 0; i < 5; ++i)
    it.paint(i % 2 ? kWhite : kCoral)
        .lathe({{44 - 5 * float(i + 1), 90 + 62 * float(i)}, {44 - 5 * float(i), 28 + 62 * float(i)}}, 12);
  it.paint({1, 0.95f, 0.7f, 0.5f}).lathe({{15, 372}, {15, 338}}, 10);
  return it.paint(kDark)
      .lathe({{0, 398}, {24, 370}}, 10)
      .lathe({{27, 340}, {27, 332}, {16, 330}}, 10)
      .finish();
}

MeshPtr boat(Color sail) {
  Sculptor it;
  it.paint(kWhite).ball({0, 4, 0}, {26, 16, 74}, 7);
  it.paint(kWood).lathe({{3, 190}, {4, 0}}, 4);
  Mesh sails;
  // The taller sail goes towards -z and has the given colour; the other one is white.
  for (const auto& [top, foot] : {std::pair(178.f, -62.f), {150.f, 60.f}})
    for (const bool isBack : {false, true}) {
      // The fourth corner repeats the first, so the quad is just one triangle.
      Vec3 corners[4]{{0, 26, 0}, {0, top, 0}, {0, 26, foot}, {0, 26, 0}};
      // Each sail is drawn for both sides. The two sails lie on opposite sides of the mast, which
      // already reverses their corners, so the swap is for the back of one and the front of the
      // other.
      if (isBack == (foot < 0)) std::swap(corners[1], corners[2]);
      addQuad(sails, corners, foot < 0 ? sail : kWhite);
    }
  return it.paint(Color(1)).add(*finished(std::move(sails))).finish();
}

MeshPtr parasol(Color color) {
  Sculptor it;
  it.paint(kWhite).lathe({{2, 60}, {2, 0}}, 4).paint(color).lathe({{0, 72}, {40, 52}}, 8);
  // A flat box beside the pole, as a towel.
  return it.at({34, 3, 10}, Vec3(0), {22, 2, 50}).paint(kWhite).add(*boxMesh()).finish();
}

void village(Track& track, float from, float to) {
  const Color walls[] = {{1, 0.86f, 0.72f, 1},
                         {0.78f, 0.9f, 0.98f, 1},
                         {1, 0.94f, 0.74f, 1},
                         {0.98f, 0.8f, 0.82f, 1}},
              roofs[] = {kCoral, {0.42f, 0.6f, 0.82f, 1}, {0.9f, 0.58f, 0.4f, 1}};
  int number = 0;
  // Every step places one house near the road and one behind it, shifted by 90 so that it shows in
  // the gap between two of the front row.
  for (float way = from; way < to; way += 190, ++number)
    for (const float out : {-380.f, -640.f}) {
      // Picks colours, size and distance without chance. The back house of step 2 has 7: the
      // fourth wall, the second roof, 150 wide, 142 high and 682 to the left.
      const int look = number * 3 + (out < -500);
      track.putBeside(*scenery::house(walls[look % 4], roofs[look % 3], 140 + 10 * float(look % 3),
                                      96 + 46 * float(look % 2)),
                      way + (out < -500 ? 90 : 0), out - 14 * float(look % 4));
    }
}

// A swell, for the picture.
MeshPtr wave() {
  Sculptor it;
  return it.paint({0.72f, 0.93f, 0.98f, 1})
      .limb({{-150, 0, 0, 6}, {-75, 0, 36, 16}, {0, 0, 0, 12}, {75, 0, 36, 16}, {150, 0, 0, 6}}, 1, 6)
      .finish();
}

// Places enlarged models on the picture of the track. They are separate from those that stand
// beside the road.
void show(Track& track) {
  const Color walls[] = {{1, 0.86f, 0.72f, 1}, kWhite, {1, 0.94f, 0.74f, 1}};
  for (int i = 0; i < 5; ++i)
    track.show(*scenery::house(walls[i % 3], i % 2 ? kSky : kCoral, 150, 110),
               {-1500 + 560 * float(i), i % 2 ? 380.f : 760.f}, 2.9f);
  track.show(*lighthouse(), {1640, 200}, 2.4f);
  const float all = track.line.length();
  // Thirteen equal steps around the whole line, each taken at 0.3 of its length.
  for (int i = 0; i < 13; ++i) {
    const Line::Spot spot = track.line.spot(all * (float(i) + 0.3f) / 13);
    // Tests whether the right side of the road points clearly towards -z. There low parasols
    // stand, further out at 440; elsewhere palms can be closer, at 330.
    const bool isBefore = spot.beside(1).z < spot.at.z - 0.4f;  // what is high would cover the road
    const Vec2 at = flat(spot.beside(Track::kHalf + (isBefore ? 440.f : 330.f)));
    if (isBefore)
      track.show(*parasol(i % 2 ? kCoral : kSun), at, 3);
    else
      track.show(*scenery::palm(), at, 3.4f, float(i * 70));
  }
  track.show(*boat(kCoral), {3100, -2350}, 3.4f, 70);
  track.show(*boat(kSun), {-3050, -2500}, 3, 110);
  for (const Vec2 at : {Vec2(-3500, 1700),
                        {-3300, -1750},
                        {-700, -2500},
                        {400, -2750},
                        {3500, 1800},
                        {3500, -1750},
                        {2300, -2750},
                        {-2300, -2850},
                        {-2000, 2700},
                        {1200, 2750}})
    track.show(*wave(), at, 1, 0);
}

Track makeSeaside() {
  const Line line({{{-2500, 1800}, 900},
                   {{-3000, -200}, 1100},
                   {{-1900, -1800}, 800},
                   {{-300, -1000}, 1000},
                   {{1300, -2000}, 900},
                   {{3000, -900}, 900},
                   {{2500, 1700}, 1000}});
  Track track(line, {.ground = kGrass,
                     .road = {0.57f, 0.58f, 0.62f, 1},
                     .border = kRed,
                     .kerb = kRed,
                     .around = {0.42f, 0.78f, 0.9f, 1}});
  constexpr float kShore = Track::kHalf + 190;
  // Sand falls gently by 4 over 260, then wet sand by 8 over the last 70. It ends at -12, below
  // the water at -7, so the sea covers the edge of the land.
  track.lay({{kShore, 0}, {kShore + 260, -4}, {kShore + 330, -12}}, {kGrass, kSand, kWetSand});
  sea(track);
  const float all = line.length();
  // Negative distances are to the left of the road, which is the inner side of the island; the
  // beach and the sea are on the right.
  village(track, 0.3f * all, 0.448f * all);  // none peeps out from behind the podium
  const std::vector<MeshPtr> palms{scenery::palm(), scenery::palm(), scenery::bush(kLeaf)},
      woods{scenery::tree({0.5f, 0.77f, 0.42f, 1}), scenery::tree({0.42f, 0.7f, 0.44f, 1}),
            scenery::bush(kLeaf), scenery::rock(kStone)},
      beach{parasol(kCoral), parasol(kSun), parasol(kSky), scenery::palm()};
  // A stand with 22 seats is 440 wide, so these two are 50 apart. With the one at 420 they leave
  // the left side free from about -340 to 200, around the start.
  for (const float way : {-560.f, -1050.f}) track.putBeside(*scenery::stand(22, kSky), way, -420);
  track.putBeside(*scenery::stand(22, kCoral), 420, -420);
  const Color colors[] = {kCoral, kSun, kSky, kMint};
  // Leaves out the flags from -350 to 100.
  for (int i = 0; i < 12; ++i)
    if (i < 5 || i > 8)  // the view is free at the start
      track.putBeside(*scenery::flag(colors[i % 4]), -1100 + 150 * float(i), Track::kHalf + 40);
  track.putBeside(*lighthouse(), 0.2f * all, 900);
  // Three distances in turn, 1100, 1360 and 1620, so that the boats don't form a ring.
  for (int i = 0; i < 9; ++i)
    track.putBeside(*boat(colors[i % 4]), all * (0.04f + 0.11f * float(i)), 1100 + 260 * float(i % 3));
  track.scatter(palms, 0, all, 210, {330, 420});
  track.scatter(beach, 0.5f * all, 0.95f * all, 150, {450, 620});
  // Goes past the end of the lap, on to 0.28 of the next, and so leaves out the stretch of the
  // village between 0.3 and 0.448.
  track.scatter(woods, 0.48f * all, 1.28f * all, 170, {-330, -700});
  // Larger trees further in, all around. The houses end at about -682, so these begin behind them.
  track.scatter(woods, 0, all, 420, {-800, -1400}, 1.5f);
  // They are put at -20, so that the foot of each is under the water and they rise out of the sea.
  for (const auto& [x, z, yaw] : {std::tuple(-5200.f, 3200.f, 20.f),
                                  {4800.f, 3600.f, 80.f},
                                  {5600.f, -2600.f, 130.f},
                                  {-900.f, -5200.f, 0.f},
                                  {-5400.f, -2200.f, 60.f}})
    track.put(*scenery::mountain({0.56f, 0.78f, 0.56f, 1}, {0.72f, 0.84f, 0.66f, 1}), {x, -20, z}, yaw);
  track.put(*scenery::airBalloon(kCoral, kWhite), {900, 620, 2300}, 0, 1.6f);
  track.put(*scenery::airBalloon(kSun, kLilac), {-3900, 760, 700}, 0, 1.6f);
  show(track);
  return track;
}

// An object at namespace scope is constructed at the start of the program without being called
// for. makeSeaside is handed over as a function and isn't run by this line.
const Adds seaside([](Workshop& shop) { addCourse(shop, {1, 1, 811, true}, makeSeaside); });

}  // namespace
}  // namespace content
