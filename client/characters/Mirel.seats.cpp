// Seats, beds and other things of the map.
#include "client/characters/Mirel.h"

#include "client/base/maps.h"
#include "client/characters/Place.h"
#include "client/home/HouseScr.h"
#include "client/net/ParkService.h"
#include "client/world/DynamicRecord.h"
#include "client/world/MapPath.h"
#include "client/world/freePlace.h"

using namespace engine;

static bool isCollected(const SeatObject& seat) {
  return seat.dynamicObj && seat.dynamicObj->type == DynamicRecord::Type_CollectItem;
}

// At home, ways are closed along furniture, too, where one stands before a seat. In the way is only what
// stands in that very place, and not in the next one.
static bool isThingInWay(Vec3 place, Vec3 next) {
  if (!maps::isHome(Place::gI().mapCurrent())) return Place::gI().cellType(place) == MapPath::DO_VAT;
  const HouseGrid& grid = HouseScr::gI().grid;
  return grid.isTaken(HouseGrid::toCell(place)) && !grid.isTaken(HouseGrid::toCell(next));
}

// Where one stands before the seat. Where something is in the way, the next seat's place will do.
static Vec3 placeBefore(const SeatObject& chair, int seat, bool mindsThings) {
  const Vec3 place = chair.getPosJoin(seat);
  Vec3 next = chair.getPosJoin(seat + 1 < chair.nSeat ? seat + 1 : 0);
  next.y = 0;
  const bool isWall = Place::gI().cellType(place) == MapPath::TUONG;
  return isWall || (mindsThings && isThingInWay(place, next)) ? next : place;
}

static int angleOf(const SeatObject& chair, int seat, const std::string& tag) {
  if (chair.IDItemDynamic != -1) return int(chair.getAngleSeat(seat));
  const int yaw = chair.gameObj ? int(chair.gameObj->euler().y) : 0;
  if (tag == "giuong1" || tag == "giuong2") return yaw - 90;
  return tag == "sofa" && Place::gI().mapCurrent() != maps::kOverview ? yaw + 90 : yaw;
}

void Mirel::SetActionItem(SeatObject& chair, int seat, const std::string& tag) {
  tellsPlace = false;
  const Vec3 place = isCollected(chair) ? GetPosition() : placeBefore(chair, seat, true);
  const Vec2 point{place.x, place.z};
  const auto angle = float(angleOf(chair, seat, tag));
  const int32_t thing = chair.dynamicObj ? chair.dynamicObj->ID : chair.IDItemDynamic;  // -1: the map's
  if (thing == -1)
    ParkService::gI().setAction(chair.ID, seat, angle, point);
  else
    ParkService::gI().setActionInteract(chair.ID, seat, angle, point, thing, -1);
  if (parent) resetFollow();
  if (place != GetPosition()) Place::gI().ShowBlueIcon(place);
}

void Mirel::OnActionItem(int16_t idChair, int16_t seat, int16_t angle) {
  if (idChair == -1) {
    if (IDChair != -1) LeaveDynamicObj();  // also on the way there: a ride may just have ended
    return;
  }
  SeatObject* const chair = Place::gI().getChairObj(idChair);
  if (!chair) return;
  const bool collected = isCollected(*chair);
  Vec3 place = placeBefore(*chair, seat, true);
  if (chair->dynamicObj && Place::gI().mapCurrent() == maps::kOverview) {
    place = collected ? chair->dynamicObj->position : chair->getPosGetLine(seat);
    if (collected) chair->dynamicObj->setCollectItem();
  }
  if (collected) return SetMoveTo(freePlace(place, *this), -1, false);  // others may want it too
  SetMoveTo(place, -1, false);
  queueAction(chair->IDItemDynamic == -1 ? chair->action : chair->getActionSeat(seat), angle);
  IDChair = idChair;
  IDSeat = seat;
  if (chair->dynamicObj) IDObjInteract = chair->dynamicObj->ID;
  chair->setSitable(seat, true, this);
}

void Mirel::LeaveDynamicObj() {
  const SeatObject* const chair = Place::gI().getChairObj(IDChair);
  const Vec3 place = chair ? placeBefore(*chair, IDSeat, false) : GetPosition();
  getUp();
  queueAction(0, -1);
  if (isWaitMove || !gameObj) return;
  setPosition(RaycastToGround(place, 50, 100));
  setAngle(GetAngle());
  action = standAction;
  tellsPlace = isOwn();  // all who got up there stand in one spot
}
