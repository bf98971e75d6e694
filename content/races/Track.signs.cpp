// What tells drivers where they are and where to go.
#include "content/races/Track.h"

#include <cmath>

#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/races/scenery.h"

using namespace engine;
using namespace content::paint;

namespace content {

// Paints the start onto road_ and sets up the signs along the ways. makeRoads() calls this code
// once the forks are known, since arrows keep off other ways and a parting is found by comparing a
// branch with the main line. The marks of the start take their places from startPlace(), the same
// method that says where the cars stand.
void Track::makeStart() {
  constexpr int kAcross = 24;
  constexpr float kCell = 2 * kHalf / kAcross, kHigh = kSurface + 0.5f;
  const Line::Spot start = line.spot(0);
  const auto mark = [&](const Line::Spot& at, Vec2 from, Vec2 to, Color color) {
    const auto corner = [&](float x, float z) { return at.beside(x, kHigh) + at.ahead() * z; };
    addQuad(road_, {corner(from.x, from.y), corner(from.x, to.y), corner(to.x, to.y), corner(to.x, from.y)},
            color);
  };
  for (int i = 0; i < kAcross; ++i)
    for (int row = 0; row < 3; ++row) {
      // One row lies behind the line and two lie ahead of it, as row - 1 runs from -1 to 1.
      const Vec2 from{-kHalf + kCell * float(i), kCell * float(row - 1)};
      mark(start, from, from + kCell, (i + row) % 2 ? kDark : kWhite);
    }
  for (int i = 0; i < kPlaces; ++i) {
    Line::Spot place = startPlace(i);
    // startPlace() lifts its spot for the car, but paint belongs on the road. Taking the height of
    // the line presumes level road back to the last place.
    place.at.y = start.at.y;
    mark(place, {-21, 36}, {21, 39}, kWhite);
    for (const float side : {-21.f, 18.f}) mark(place, {side, 8}, {side + 3, 36}, kWhite);
  }
  // It hangs above the picture: nobody would know whose shadow lies on the cars.
  putBeside(*scenery::startArch(kHalf), 0, 0, 1, false);
}

// Outside the bends, so that one sees from afar where it goes on.
void Track::makeArrows(const Line& of) {
  constexpr float kEvery = 230, kOut = kHalf + 75, kLeast = 30, kSize = 0.57f;
  for (const Line::Piece& bend : of.pieces()) {
    if (std::abs(bend.turn()) < kLeast) continue;
    const float side = bend.bend < 0 ? 1 : -1;
    // The first arrow stands 60 into the bend: one of length 300 gets two, at 60 and 290, and one
    // of 60 or less gets none.
    for (float way = bend.from + 60; way < bend.from + bend.length; way += kEvery) {
      const Line::Spot spot = of.spot(way);
      const Vec3 at = spot.beside(side * kOut);
      if (!isOnOther(of, at, 30))
        put(*scenery::arrow(look_.border, side > 0, look_.isNight), at, spot.yaw + 180 + side * 20, kSize);
    }
  }
}

// Where the borders between two ways begin.
void Track::markParting(const Line& branch) {
  constexpr float kBehind = 165, kAccuracy = 10;
  for (float way = kTogether; way < branch.length(); way += kAccuracy) {
    const Line::Spot spot = branch.spot(way);
    for (const float side : {-kHalf, kHalf}) {
      const Vec3 border = spot.beside(side);
      const float main = line.nearest(flat(border));
      const Line::Spot other = line.spot(main);
      // The main line has to lie beyond this border, seen from the middle of the branch. Without
      // this test the outer border, which may leave the main road earlier, would be taken for the
      // parting.
      const bool isBetween = glm::dot(other.at - border, spot.beside(side) - spot.at) > 0;
      if (!isBetween || isOn(line, border)) continue;
      // Halfway between both directions, so that the sign stands in the middle of the widening
      // gap. The first border found ends the search.
      const Vec3 ahead = normalized(spot.ahead() + other.ahead());
      return put(*scenery::parting(look_.border), border + ahead * kBehind,
                 glm::degrees(std::atan2(ahead.x, ahead.z)) + 180);
    }
  }
}

}  // namespace content
