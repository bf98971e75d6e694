/*
 * Finds places where a character can stand clear of other people, cars and blocked ground. The
 * goals of the others are gathered in a Taken; candidates are then tested with isFree() and
 * isOpen(). For a spot, nearestPlace() offers the candidates, while freeBeside() tries fixed turns
 * around a person. Nothing here moves anybody: the functions read the shared list of characters
 * and return a position.
 */
#include "client/world/freePlace.h"

#include <algorithm>
#include <limits>
#include <span>

#include "client/cars/CarObj.h"
#include "client/characters/Mirel.h"
#include "client/home/HouseScr.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/nearestPlace.h"

using namespace engine;

bool isInCar(Vec3 place) {
  constexpr float kHalfWide = 18, kHalfLong = 30;
  return std::ranges::any_of(Load::gI().everybody(), [place](const Mirel* owner) {
    if (!owner->car || !owner->car->isActive()) return false;
    const Object& car = owner->car->object();
    // In the car's own directions the box of 36 by 60 turns along with it.
    const Vec3 way = car.directionToLocal(place - car.position());
    return std::abs(way.x) < kHalfWide && std::abs(way.z) < kHalfLong;
  });
}

float Taken::room(Vec3 place) const {
  // Where nobody else is, the largest float stays, so the place counts as free. Height is left out
  // of the distances.
  float room = isInCar(place) ? 0 : std::numeric_limits<float>::max();
  for (const Vec3 other : people)
    room = std::min(room, glm::length(Vec2(other.x - place.x, other.z - place.z)));
  return room;
}

bool Taken::isFree(Vec3 place) const {
  constexpr float kBody = 20;
  return room(place) >= kBody;
}

bool isOpen(Vec3 place, Vec3 from) {
  const auto* const home = singleIfMade<HouseScr>();
  // In a house a taken cell rules the place out, even while the ways of the map aren't ready.
  if (home && home->IsCurrent() && home->grid.isTaken(HouseGrid::toCell(place))) return false;
  const MapPath& ways = MapPath::gI();
  if (!ways.ready) return true;
  const uint8_t kind = ways.GetType(place), start = ways.GetType(from);
  // Whoever starts from OUT may go anywhere and so isn't stuck there. From a kind above DO_BOI
  // just TRONG will do, with no check of the line between. From the rest it is TRONG or the same
  // kind, and the line must be clear.
  if (start == MapPath::OUT) return true;
  if (start > MapPath::DO_BOI) return kind == MapPath::TRONG;
  return (kind == MapPath::TRONG || kind == start) && ways.CheckClear(from, place);
}

// Whom somebody carries comes along.
static Taken allBut(const Base& who, const Base& other) {
  Taken taken;
  // Goals count, not present positions, so a place that somebody is still walking to is taken
  // already.
  for (const Mirel* const each : Load::gI().everybody())
    if (each != &who && each != &other && each != who.child.get() && each->gameObj)
      taken.people.push_back(each->GetGoal());
  return taken;
}

static bool isIn(const Mirel& each, Vec3 place, const Base& who) {
  constexpr float kInside = 15, kOnABench = 8;  // where one sits closer
  if (&each == &who || &each == who.child.get() || !each.gameObj) return false;
  const Vec3 way = each.GetGoal() - place;
  // Two who sit 10 apart on a bench are not in each other's place; two who stand 10 apart are.
  return glm::length(Vec2(way.x, way.z)) < (each.action == Base::SIT ? kOnABench : kInside);
}

// First whoever stands there, of several the one with the lowest id.
const Mirel* whoIsIn(Vec3 place, const Base& who) {
  const Mirel* found = nullptr;
  for (const Mirel* const each : Load::gI().everybody()) {
    if (!isIn(*each, place, who)) continue;
    // false sorts before true: an ID of 7 that doesn't wait to move comes before a 3 that does.
    const auto order = [](const Mirel& one) { return std::pair(one.isWaitMove, one.ID); };
    if (!found || order(*each) < order(*found)) found = each;
  }
  return found;
}

static Vec3 nearestTo(Vec3 at, const Taken& taken) {
  constexpr float kFar = 200;
  return nearestPlace(at, kFar, [&](Vec3 place) { return taken.isFree(place) && isOpen(place, at); })
      .value_or(at);
}

Vec3 freePlace(Vec3 at, const Base& who) { return nearestTo(at, allBut(who, who)); }

// The nearest ones are left to those with lower ids.
Vec3 placeAside(const Base& who) {
  const Vec3 here = who.GetPosition();
  Taken taken = allBut(who, who);
  // Works out the choices of those with lower ids first and counts them as taken. If 3, 5 and 9
  // share a spot, 9 leaves one place to 3 and another to 5 before it looks for its own.
  for (const Mirel* const each : Load::gI().everybody())
    if (each->ID < who.ID && isIn(*each, here, who)) taken.people.push_back(nearestTo(here, taken));
  return nearestTo(here, taken);
}

// Nobody comes to a seat from behind, or through its other places.
Vec3 freeBeside(const Base& other, Vec3 there, int angle, const Base& who) {
  constexpr float kBeforeKnees = 14;
  // The order is the preference, as the first turn that is open and free wins. Beside a seat the
  // sides come first and straight ahead last.
  static constexpr int kAround[]{0, 45, -45, 90, -90, 135, -135, 180}, kBeforeSeat[]{90, -90, 45, -45, 0};
  const bool sits = other.isSitOnSomeThing();
  const Taken taken = allBut(who, other);
  const auto place = [&](int turn) {
    return there +
           fromEuler({0, float(angle + turn), 0}) * kForward * (sits ? kBeforeKnees : Mirel::disInteract);
  };
  Vec3 best = place(0);
  // Below any real room, so that an open place with a room of 0 still replaces the untested one
  // straight ahead.
  float room = -1;
  for (const int turn : sits ? std::span<const int>(kBeforeSeat) : std::span<const int>(kAround)) {
    if (!isOpen(place(turn), there)) continue;
    if (taken.isFree(place(turn))) return place(turn);
    // Remembers the roomiest of the open places in case none is free; on a tie the earlier turn
    // stays.
    if (taken.room(place(turn)) > room) best = place(turn), room = taken.room(best);
  }
  return best;  // between people who stand close
}
