// Through a town at night, below lanterns. Around the park one may drive on either side.
#include <cmath>

#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/races/Track.h"
#include "content/races/scenery.h"

using namespace engine;
using namespace content::paint;

namespace content {
namespace {

// The code below picks from these with % 5 and % 4 written out, so a list that changes its length
// needs those places changed too: a shorter one would be read past its end, a longer one would
// never show its last colors.
const Color kGlows[] = {{1, 0.55f, 0.6f, 0.5f},
                        {1, 0.86f, 0.5f, 0.5f},
                        {0.5f, 0.9f, 1, 0.5f},
                        {0.85f, 0.65f, 1, 0.5f},
                        {0.6f, 1, 0.75f, 0.5f}},
            kWalls[] = {{0.5f, 0.5f, 0.72f, 1},
                        {0.62f, 0.5f, 0.66f, 1},
                        {0.42f, 0.52f, 0.68f, 1},
                        {0.7f, 0.6f, 0.62f, 1}};

// On the ground, so the second number is z. The wheel, its light and the gap that the market
// leaves for it are all placed by this.
constexpr Vec2 kWheel{700, -250};

// In some of its windows there is light.
MeshPtr tower(int look, float wide, float high) {
  // The walls, the glowing band below the roof and the windows all follow from look, without
  // chance, so the same arguments give the same tower again.
  constexpr float kFloor = 46;
  constexpr int kWindows = 4;
  Sculptor it;
  it.at({0, high / 2, 0}, Vec3(0), {wide, high, wide}).paint(kWalls[look % 4]).add(*boxMesh());
  it.at({0, high + 8, 0}, Vec3(0), {wide * 0.7f, 16, wide * 0.7f}).add(*boxMesh());
  it.at({0, high - 6, 0}, Vec3(0), {wide + 6, 6, wide + 6}).paint(kGlows[look % 5]).add(*boxMesh());
  Mesh windows;
  // A floor gets windows only while its upper edge stays more than 20 below the roof. With high =
  // 190 the edges 46, 92 and 138 pass and 184 does not, which leaves three rows, the top one from
  // 118 to 142, below the glowing band.
  for (int side = 0; side < 4; ++side)
    for (int floor = 0; float(floor + 1) * kFloor < high - 20; ++floor)
      for (int i = 0; i < kWindows; ++i) {
        // Leaves about two of five windows dark in a fixed pattern. On side 0, floor 0 of look 0
        // the sums are 0, 3, 6 and 9, so windows 0 and 2 are dark and 1 and 3 are lit.
        if ((side * 5 + floor * 7 + i * 3 + floor * i + look) % 5 < 2) continue;
        const float step = wide / kWindows, x = (float(i) + 0.5f) * step - wide / 2,
                    y = 26 + kFloor * float(floor);
        // One wall is worked out and turned by quarters, which fits all four because the tower is
        // square. The windows stand 1 in front of the wall, since in the same plane the two would
        // flicker through each other.
        const Quat turn = fromEuler({0, 90 * float(side), 0});
        const auto corner = [&](float right, float up) {
          return turn * Vec3(x - right * step * 0.3f, y + up * 24, wide / 2 + 1);
        };
        // Where floor + i divides by four the window takes a color of the glows instead of the
        // warm white.
        addQuad(windows, {corner(-1, 0), corner(-1, 1), corner(1, 1), corner(1, 0)},
                (floor + i) % 4 ? Color(1, 0.9f, 0.66f, 0.55f) : kGlows[(look + i) % 5]);
      }
  return it.at().paint(Color(1)).add(*finished(std::move(windows))).finish();
}

// The arm reaches out toward +z, from -2 to 54, and the lamp hangs under its far end, so whoever
// places it has to turn +z to the side that should be lit.
MeshPtr streetLamp() {
  Sculptor it;
  it.at({0, 75, 0}, Vec3(0), {5, 150, 5}).paint(kDark).add(*boxMesh());
  it.at({0, 150, 26}, Vec3(0), {5, 5, 56}).add(*boxMesh());
  return it.at({0, 145, 48}, Vec3(0), {12, 6, 22})
      .paint(shining({1, 0.95f, 0.8f, 1}))
      .add(*boxMesh())
      .at()
      .finish();
}

// Lanterns over a road, along x.
MeshPtr garland(int look) {
  // The posts stand 30 outside the edges of the road, so that nobody drives into them; a wider
  // road moves them along.
  constexpr float kOut = Track::kHalf + 30, kHigh = 210;
  constexpr int kLanterns = 11;
  Sculptor it;
  for (const float x : {-kOut, kOut})
    it.at({x, kHigh / 2, 0}, Vec3(0), {7, kHigh, 7}).paint(kDark).add(*boxMesh());
  it.at();
  for (int i = 0; i < kLanterns; ++i) {
    // The lanterns sit in the middles of eleven equal parts, so none touches a post. The sine lets
    // the string sag by 44 halfway and hardly at all at the ends: lantern 5 has way 0.5 and hangs
    // at 210 - 44 - 10 = 156, lantern 0 at about 194.
    const float way = (float(i) + 0.5f) / kLanterns, sag = 44 * std::sin(way * glm::pi<float>());
    it.paint(kGlows[(look + i) % 5]).ball({glm::mix(-kOut, kOut, way), kHigh - sag - 10, 0}, {13, 15, 13}, 7);
  }
  return it.finish();
}

MeshPtr wheel() {
  // The lowest point of the rim is 400 - 330 = 70 above the ground; a larger radius needs a higher
  // middle.
  constexpr float kRadius = 330, kMiddle = 400;
  Sculptor it;
  for (const float z : {-50.f, 50.f})
    for (const float x : {-170.f, 170.f}) {
      // The feet stand further apart than the tops, in z as well: 80 instead of 50. Each leg is a
      // box stretched along its own z to the distance between the two points, put halfway and
      // turned from foot to top.
      const Vec3 top{0, kMiddle, z}, foot{x, 0, z * 1.6f};
      it.at((top + foot) / 2.f, toEuler(lookRotation(top - foot)), {12, 12, glm::distance(top, foot)});
      it.paint(kWhite).add(*boxMesh());
    }
  for (int i = 0; i < 16; ++i) {
    // A sixteenth of a full turn in radians, so 16 spokes close the circle. The count and this
    // step, like its half 0.196 below, have to change together.
    const float a = float(i) * 0.3927f;
    const Vec3 out{std::sin(a), std::cos(a), 0}, rim = Vec3(0, kMiddle, 0) + out * kRadius;
    it.at(Vec3(0, kMiddle, 0) + out * kRadius / 2.f, {0, 0, -glm::degrees(a)}, {5, kRadius, 5})
        .paint(kGlows[i % 5])
        .add(*boxMesh());
    // Across the spoke, in the direction in which the angle grows.
    const Vec3 side{out.y, -out.x, 0};
    // A piece of the rim toward the next spoke, turned by half a step more than this one. Between
    // two spokes of radius 330 the straight way is about 129, so 132 leaves no gap to speak of.
    it.at(rim + side * 62.f * std::cos(0.196f), {0, 0, -glm::degrees(a + 0.196f)}, {132, 9, 9})
        .add(*boxMesh());
    // The cabin hangs below its point of the rim and is not turned with the spoke, so it stays
    // upright all around.
    it.at(rim - Vec3(0, 26, 0), Vec3(0), {40, 40, 44}).add(*boxMesh());
  }
  return it.at().finish();
}

// Tents that shine from inside.
MeshPtr tent(Color color) {
  Sculptor it;
  // Two shells of six sides: the roof reaches out to 52 while the wall stands at 46, so the eaves
  // stick out by 6.
  it.paint(color).lathe({{0, 92}, {52, 50}}, 6).lathe({{46, 50}, {46, 0}}, 6);
  return it.paint(kWhite).ball({0, 94, 0}, Vec3(6), 5).finish();
}

// The market in the park that the road goes around.
void market(Track& track) {
  constexpr float kApart = 270, kFromRoad = 330;
  std::vector<MeshPtr> things{scenery::tree({0.4f, 0.62f, 0.5f, 1}), scenery::tree({0.85f, 0.55f, 0.7f, 1})};
  for (const Color& each : kGlows) things.push_back(tent(each));
  for (int i = 0; i < 126; ++i) {
    // 14 columns and 9 rows, 126 cells in all, with x from -6.5 to 6.5 and z from -3.5 to 4.5.
    const Vec2 cell{float(i % 14) - 6.5f, float(i / 14) - 3.5f};
    // Shifts each thing off its grid point by at most 81 along either axis, so the rows don't
    // show. Neighbors still keep at least 270 - 162 = 108 between them.
    const Vec2 at = kApart * (cell + 0.3f * Vec2(std::sin(float(i) * 5), std::cos(float(i) * 3)));
    if (!track.isFree(at, kFromRoad) || glm::distance(at, kWheel) < 260) continue;
    // Two trees and five tents make seven things. As 5 and 7 share no divisor, a row goes through
    // all seven before one repeats, and i / 14 moves the next row on by one: cells 0, 1 and 2 take
    // 0, 5 and 3, while cell 14, below cell 0, takes 1.
    const size_t which = size_t(i * 5 + i / 14) % things.size();
    const Vec3 place{at.x, 0, at.y};
    track.put(*things[which], place, float(i * 40));
    // The first two things are trees; only tents give light.
    if (which > 1) track.light(place, 260, {1, 0.7f, 0.5f, 1});
  }
}

// For the picture: towers of different heights around the wheel.
void show(Track& track) {
  track.show(*wheel(), {0, 200}, 1.9f, 180);
  int look = 0;
  // The first entry names std::tuple so that the type of the list is known and the others can be
  // plain braces.
  for (const auto& [x, z, high] : {std::tuple(-1900.f, 500.f, 260.f),
                                   {-1250.f, 250.f, 360.f},
                                   {-1950.f, -450.f, 200.f},
                                   {-1200.f, -500.f, 230.f},
                                   {1900.f, 500.f, 300.f},
                                   {1250.f, 250.f, 240.f},
                                   {1950.f, -450.f, 230.f},
                                   {1200.f, -500.f, 180.f}})
    track.show(*tower(look++, 170, high), {x, z}, 2.3f, x < 0 ? 170 : 190);
  constexpr int kLamps = 18;
  // These lamps trace the course in the picture at 18 even steps, the first at the start of the
  // line.
  for (int i = 0; i < kLamps; ++i) {
    const Line::Spot spot = track.line.spot(track.line.length() * float(i) / kLamps);
    Sculptor lamp;
    track.show(*lamp.paint({1, 0.93f, 0.68f, 1}).ball({0, 40, 0}, Vec3(46)).finish(),
               flat(spot.beside(Track::kHalf + 330)), 1);
  }
}

Track makeTown() {
  const Line line({{{-3000, 1700}, 900},
                   {{-2700, 0}, 1000},
                   {{-3000, -1700}, 750},
                   {{-1580, -1700}, 900},
                   {{-500, -2150}, 900},
                   {{500, -2150}, 900},
                   {{1580, -1700}, 900},
                   {{3000, -1700}, 750},
                   {{2700, 0}, 1000},
                   {{3000, 1700}, 900}});
  Track track(line, {.ground = {0.5f, 0.62f, 0.58f, 1},
                     .road = {0.56f, 0.56f, 0.66f, 1},
                     .border = {0.98f, 0.5f, 0.62f, 0.8f},
                     .kerb = {0.55f, 0.75f, 0.98f, 0.85f},
                     .around = {0.2f, 0.18f, 0.42f, 1},
                     .isNight = true});
  // Where the road parts and where it meets again, as ways along the line. Between them the line
  // itself swings out to z = -2150 while the fork keeps to -1050.
  const float all = line.length(), from = line.nearest({-2000, -1700}), to = line.nearest({2000, -1700});
  track.fork(from, to, {{{-600, -1050}, 900}, {{600, -1050}, 900}});
  track.sky(0.05f, 0, "#c4ccf5");

  track.addLamps(*streetLamp(), 330, {1, 0.8f, 0.52f, 1});
  for (int i = 0; i < 14; ++i) {
    const Line::Spot spot = line.spot(all * (float(i) + 0.5f) / 14);
    // No garland where the road has parted, which is the stretch with z up to -1600 and x within
    // 2000 of the middle.
    if (spot.at.z > -1600 || std::abs(spot.at.x) > 2000) track.put(*garland(i), spot.at, spot.yaw);
  }
  std::vector<MeshPtr> blocks, high;
  // i * 3 % 5 mixes the heights without chance: 190, 340, 240, 390, 290 and then from the start
  // again. The widths repeat after four, so the eight towers all differ.
  for (int i = 0; i < 8; ++i)
    blocks.push_back(tower(i, 170 + 14 * float(i % 4), 190 + 50 * float(i * 3 % 5)));
  for (int i = 0; i < 8; ++i)
    high.push_back(tower(i + 3, 230 + 20 * float(i % 3), 480 + 90 * float(i * 3 % 5)));
  track.put(*wheel(), {kWheel.x, 0, kWheel.y}, 95);
  track.light({kWheel.x, 0, kWheel.y}, 460, {0.9f, 0.7f, 1, 1});
  market(track);
  track.putBeside(*scenery::stand(22, kLilac), -560, -420);
  track.putBeside(*scenery::stand(22, kCoral), 420, -420);
  // Low towers stand near the road and high ones behind them, so both are seen. Negative distances
  // lie on the other side, which gets only low ones.
  track.scatter(blocks, 0, all, 260, {400, 470});
  track.scatter(high, 0, all, 340, {780, 1000});
  track.scatter(blocks, 0, all, 270, {-400, -470});
  show(track);
  return track;
}

const Adds town([](Workshop& shop) { addCourse(shop, {2, 1, 821, true}, makeTown); });

}  // namespace
}  // namespace content
