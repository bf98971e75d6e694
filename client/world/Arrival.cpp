#include "client/world/Arrival.h"

#include <array>
#include <memory>

#include "client/characters/Mirel.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/world/ChairObj.h"
#include "client/world/Load.h"
#include "engine/core/Clock.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"

using namespace engine;

// How the ways to a park are called on the other maps.
static constexpr std::array<const char*, 22> NAME_MAP{
    "",     "",         "", "petArena", "outSide",   "mapHall",  "wedding1", "wedding2",
    "cafe", "mainPark", "", "",         "waterPark", "pathPark", "lovePark", "",
    "",     "giaiTri",  "", "",         "airPort",   "beach"};
static constexpr int kSeatLayer = 13;

static Mirel* own() {
  Mirel* const mirel = Canvas::gI().mirel.get();
  return mirel && mirel->gameObj ? mirel : nullptr;
}

void Arrival::setPosMap(int index) {
  struct Spot {
    int map;
    float x, z;
  };
  static constexpr Spot kSpots[]{{4, 160, 0},
                                 {7, 0, 200},
                                 {9, 167.7153f, -486.2221f},
                                 {11, 285.2831f, -300.2388f},
                                 {12, 166.3956f, -406.2333f},
                                 {13, 301.7059f, -106.1642f},
                                 {14, 268, -392},
                                 {17, 201.4594f, 0},
                                 {18, 90, -80},
                                 {20, -100, 0},
                                 {21, 0, -280}};
  Object& map = *Load::gI().mapObject;
  Vec3 place{0, Load::offsetY, 0};
  if (index > 100) place = {100, Load::offsetY, -400};
  for (const Spot& each : kSpots)
    if (each.map == index) place = {each.x, Load::offsetY, each.z};
  if (index == 18 && Load::gI().isBeachMap) {
    place.x = 50;
    map.setEuler({0, 45, 0});
  }
  map.setPosition(place);
}

// --- Seats

static ChairObj& addSeat(Object& seat, const std::string& kind, int places, int16_t action) {
  auto& chairs = Load::gI().listChairs;
  const int id = int(chairs.size());
  seat.name = kind + "_" + std::to_string(id);
  auto& made = chairs.emplace_back(std::make_unique<ChairObj>(id, places, seat));
  made->CreatePosJoin();
  made->action = action;
  made->name = kind;
  return *made;
}

static void addSeats(Object& row) {
  const bool isHigh = row.tag == "chair" && row.layer == kSeatLayer;
  for (auto& child : row.children()) {
    Object& seat = *child;
    if (row.tag == "sofa" || isHigh) {
      if (!seat.get<Collider>()) seat.add<BoxCollider>();
      addSeat(seat, row.tag, 1, isHigh ? Base::GHE_CAO : Base::SIT);
    } else if (row.tag == "chairForward") {
      addSeat(seat, row.tag, 2, Base::SIT);
    } else if (row.tag == "giuong1" && (seat.tag == "giuong1" || seat.tag == "giuong2")) {
      ChairObj& bed = addSeat(seat, seat.tag, seat.tag == "giuong1" ? 1 : 2, Base::NAM_GIUONG);
      bed.name = seat.tag + " ID " + std::to_string(bed.ID);
    }
  }
}

static void addColliders(Object& obj) {
  if (obj.children().empty()) {
    obj.add<MeshCollider>();
    return;
  }
  for (auto& child : obj.children())
    if (child->get<MeshRenderer>()) child->add<MeshCollider>();
}

// --- Coming in

void Arrival::stand(Vec3 at, bool isNear) {
  constexpr float kAround = 10;
  if (isNear) {
    at.x = gameClock().random(at.x - kAround, at.x + kAround);
    at.z = gameClock().random(at.z - kAround, at.z + kAround);
  }
  JOIN_POS_CUR = at;
  if (!own()) return;
  own()->setPosition(at);
  ParkService::gI().doMove(at, float(own()->GetAngle()));
}

bool Arrival::arriveAgain(int index) {
  if (index != lastMap_ || lastPos_ == Vec3(0)) return false;
  stand(lastPos_, false);
  clearLastPosMap();
  return true;
}

bool Arrival::arriveAt(const Object& way) {
  const Object* point = BUS_STATE ? way.find("posJoin1") : nullptr;
  if (!point) {
    BUS_STATE = 0;
    point = way.find("posJoin");
  }
  if (point) stand(point->position(), true);
  return point != nullptr;
}

void Arrival::setColisionMap(int index) {
  if (index < 0 || (index >= int(NAME_MAP.size()) && index < 100)) return;
  const bool hasBus = index == 4 || index == 11 || index == 13 || index == 15 || index == 17;
  BUS_STATE = gameClock().random(0, 10) < 5 && hasBus;

  Object& map = *Load::gI().mapObject;
  bool hasArrived = false;
  for (auto& child : map.children()) {
    if (Canvas::gI().isVX1 && child->name == "obj") addColliders(*child);
    addSeats(*child);
    if (arriveAgain(index))
      hasArrived = true;
    else if (!nameMap_.empty() && child->name == nameMap_)
      hasArrived |= arriveAt(*child);
  }
  if (!hasArrived) arriveAt(map);
  nameMap_ = index < int(NAME_MAP.size()) ? NAME_MAP[size_t(index)] : "";
}

void Arrival::saveLastPosMap() {
  clearLastPosMap();
  if (!own()) return;
  lastMap_ = Load::gI().mapCurrent;
  lastPos_ = own()->GetPosition();
}

void Arrival::clearLastPosMap() {
  lastMap_ = 0;
  lastPos_ = Vec3(0);
}
