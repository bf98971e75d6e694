/*
 * Fits out a map that has just been loaded: colliders, seats by the tags of its rows, and the
 * point where the own character comes in. setColisionMap does this for a map one enters, findSeats
 * leaves the character alone. During setColisionMap nameMap still names the map before, and the
 * child with that name is the way back; only then does it get the new name. stand keeps the chosen
 * point in JOIN_POS_CUR, which settle reads later. Load's mapObject has to be there before a map
 * is placed or searched.
 */
#include "client/world/Arrival.h"

#include <memory>

#include "client/base/layers.h"
#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/home/HouseScr.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/world/ChairObj.h"
#include "client/world/Load.h"
#include "client/world/MiniMapScr.h"
#include "client/world/loadingView.h"
#include "engine/core/Clock.h"
#include "engine/physics/Collider.h"

using namespace engine;

void Arrival::setPosMap(int index) {
  const Vec2 at = index > maps::kFirstWaitingRoom ? maps::kHomeAt : maps::of(index).at;
  Vec3 place{at.x, Load::offsetY, at.y};
  Object& map = *Load::gI().mapObject;
  if (index == maps::kDanceLobby && Load::gI().isBeachMap) {
    place.x = 50;
    map.setEuler({0, 45, 0});
  }
  map.setPosition(place);
}

// --- Seats

static ChairObj& addSeat(Object& seat, int places, int16_t action, const std::string& name) {
  Load& load = Load::gI();
  ChairObj& made = load.addChair(std::make_unique<ChairObj>(load.freeChair(Load::kSeatsOfMap), places, seat));
  made.action = action;
  made.name = name;
  return made;
}

// Taps find a seat by its name.
static void addNamedSeat(Object& seat, const std::string& tag, int places, int16_t action) {
  // addSeat asks for the free number again, so no chair may be added in between, or the name and
  // the chair's own number differ. With number 12, a seat tagged giuong1 is called "giuong1_12"
  // and its chair "giuong1 ID 12".
  const std::string id = std::to_string(Load::gI().freeChair(Load::kSeatsOfMap));
  seat.name = tag + "_" + id;
  addSeat(seat, places, action, action == Base::NAM_GIUONG ? tag + " ID " + id : tag).CreatePosJoin();
}

static bool isRowOfSingles(const Object& row) {
  return row.tag == "sofa" || (row.tag == "chair" && row.layer == layers::Thing);
}

static int16_t sitting(const Object& row) { return row.tag == "chair" ? Base::GHE_CAO : Base::SIT; }

static void makeTappable(Object& seat) {
  if (!seat.get<Collider>()) seat.add<BoxCollider>();
}

static void addSeats(Object& row) {
  for (auto& seat : row.children()) {
    if (isRowOfSingles(row)) {
      makeTappable(*seat);
      addNamedSeat(*seat, row.tag, 1, sitting(row));
    } else if (row.tag == "chairForward") {
      addNamedSeat(*seat, row.tag, 2, Base::SIT);
    } else if (row.tag == "giuong1" && (seat->tag == "giuong1" || seat->tag == "giuong2")) {
      // The row is tagged giuong1 in either case; the seat's own tag tells one place from two.
      addNamedSeat(*seat, seat->tag, seat->tag == "giuong1" ? 1 : 2, Base::NAM_GIUONG);
    }
  }
}

static void addColliders(Object& things) {
  if (things.children().empty()) things.add<MeshCollider>();
  for (auto& each : things.children()) each->add<MeshCollider>();
}

static bool isHome(int index) {
  constexpr int kLastBuiltIn = 499, kFirstModel = 9001;
  // 500 is no home, 9001 is one, and kFirstWaitingRoom itself isn't.
  return (index > maps::kFirstWaitingRoom && index <= kLastBuiltIn) || index >= kFirstModel;
}

static std::string nameOf(int index) {
  // Homes come first, for an index from 9001 on would otherwise get its name from the lines below.
  if (const auto* home = singleIfMade<HouseScr>(); home && isHome(index))
    return "MapHouse" + std::to_string(home->Area);
  if (index >= maps::kFirstOfServer) return "mapsv" + std::to_string(index);
  return maps::of(index).name;
}

static bool isKnown(int index) { return index >= maps::kFirstWaitingRoom || (index >= 0 && index < 22); }

// Seat objects aren't renamed here, and it is the tag of the row, not of the seat, that tells how
// many a bed holds.
void Arrival::findSeats(int index) {
  if (!isKnown(index)) return;
  for (auto& row : Load::gI().mapObject->children()) {
    if (row->name == "obj") addColliders(*row);
    for (auto& seat : row->children()) {
      if (isRowOfSingles(*row)) {
        makeTappable(*seat);
        addSeat(*seat, 1, sitting(*row), row->tag);
      } else if (row->tag == "chairForward") {
        addSeat(*seat, 2, Base::SIT, row->tag);
      } else if (row->tag == "giuong1" || row->tag == "giuong2") {
        addSeat(*seat, row->tag == "giuong1" ? 1 : 2, Base::NAM_GIUONG, row->tag + " ID");
      }
    }
  }
  nameMap = index < maps::kFirstWaitingRoom ? nameOf(index) : "MAP_HOUSE";
}

// --- Coming in

void Arrival::setColisionMap(int index) {
  if (!isKnown(index)) return;
  // True about half the time on a map with a bus; arriveAt sets it back to 0 if it finds no
  // posJoin1.
  BUS_STATE = gameClock().random(0, 10) < 5 && maps::of(index).hasBus;

  Object& map = *Load::gI().mapObject;
  const bool isFromOverview = MiniMapScr::gI().isFromMiniMap;
  bool hasArrived = false;
  for (size_t i = 0; i < map.children().size(); ++i) {
    Object& each = map.child(i);
    if (each.name == "obj") addColliders(each);
    const bool isWayBack = !nameMap.empty() && each.name == nameMap;
    addSeats(each);
    if (!isFromOverview) hasArrived |= arriveAgain(index) || (isWayBack && arriveAt(each));
  }
  // Also the way in for those who come from the overview, since the loop tries no place for them.
  if (!hasArrived) arriveAt(map);
  // This comes after the other arrivals, because the last stand wins. The flag is cleared even if
  // the map has no such point.
  if (auto* home = singleIfMade<HouseScr>(); home && std::exchange(home->isJoinChangeHouse, false))
    if (const Object* const point = map.find("ChangHouse/posJoin2")) stand(point->position());
  nameMap = nameOf(index);
  reach(Moment::MapStands);
}

void Arrival::stand(Vec3 at) {
  JOIN_POS_CUR = at;
  // Marks belong to the place before; standOn sets its own after this call.
  marks_.clear();
  placeOwn(at);
}

bool Arrival::arriveAt(const Object& way) {
  const Object* point = BUS_STATE ? way.find("posJoin1") : nullptr;
  if (!point) {
    BUS_STATE = 0;
    point = way.find("posJoin");
  }
  if (!point) return false;
  stand(point->position());
  return true;
}

bool Arrival::arriveAgain(int index) {
  // The second test is needed for map 0, which equals lastMap_ also when nothing is saved.
  if (index != lastMap_ || lastPos_ == Vec3(0)) return false;
  stand(lastPos_);
  clearLastPosMap();
  return true;
}

void Arrival::saveLastPosMap() {
  // Cleared first, so that without an own character no older place is left.
  clearLastPosMap();
  if (!Mirel::own()) return;
  lastMap_ = Load::gI().mapCurrent;
  lastPos_ = Mirel::own()->GetPosition();
}

void Arrival::clearLastPosMap() {
  lastMap_ = 0;
  lastPos_ = Vec3(0);
}
