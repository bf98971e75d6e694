#include "client/world/Taps.h"

#include <algorithm>
#include <charconv>
#include <utility>
#include <vector>

#include "client/base/RowTable.h"
#include "client/base/layers.h"
#include "client/characters/Mirel.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/pets/Pet.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Bus.h"
#include "client/world/ChairObj.h"
#include "client/world/DynamicRecord.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/Portals.h"
#include "client/world/Show.h"
#include "client/world/freePlace.h"
#include "client/world/giveWay.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/ui/Input.h"

using namespace engine;

static constexpr uint32_t kShopDoors = 0x1fu << layers::ShopDoor;
static constexpr uint32_t kTapped =
    layerMask(layers::Car, layers::Ground, layers::Thing, layers::UsedThing) | kShopDoors;
static constexpr float kFar = 1000;

// --- What things are called: "sofa_12", "ghe2_5_31"

static std::vector<std::string> partsOf(const std::string& name) {
  std::vector<std::string> parts(1);
  for (const char letter : name)
    if (letter == '_')
      parts.emplace_back();
    else
      parts.back() += letter;
  return parts;
}

int Taps::Tapped::number(size_t index) const {
  int number = -1;
  if (index < parts.size())
    std::from_chars(parts[index].data(), parts[index].data() + parts[index].size(), number);
  return number;
}

static ChairObj* chairOf(const Taps::Tapped& seat) { return Load::gI().getChairObj(seat.number(1)); }

// --- Who knows what

namespace {

struct Tables {
  RowTable<std::string, void (*)(const Taps::Tapped&)> byName, byTag;
};

Tables& tables() {
  static Tables tables;
  return tables;
}

}  // namespace

Taps::ByName::ByName(std::initializer_list<Row> rows) {
  for (const Row& row : rows) tables().byName.add(row.key, "taps on " + std::string(row.key), row.act);
}

Taps::ByTag::ByTag(std::initializer_list<Row> rows) {
  for (const Row& row : rows) tables().byTag.add(row.key, "taps on the tag " + std::string(row.key), row.act);
}

// Itself, or what it belongs to.
static const Object* namedAround(const Object& object) {
  const Object* each = &object;
  while (each && !tables().byName.find(partsOf(each->name)[0])) each = each->parent();
  return each;
}

static bool actByName(const Object& object, Vec3 point) {
  const Object* const named = namedAround(object);
  if (!named) return false;
  const Taps::Tapped tapped{object, point, partsOf(named->name)};
  (*tables().byName.find(tapped.parts[0]))(tapped);
  return true;
}

// --- The tap

static void onGround(const Taps::Tapped& ground);

// Other than to go there.
static bool hasUse(const Object& object) {
  if (namedAround(object)) return true;
  const auto act = tables().byTag.find(object.tag);
  return act ? *act != onGround : Portals::roomOf(object.name).has_value();
}

// The boxes of pets, and of trees and other plain things at home, are larger than what one sees of them.
static bool isBeside(const Ray& ray, const Object& tapped) {
  const auto isTouched = [&](const auto* each) { return each->enabled() && touches(ray, *each); };
  if (tapped.isBelow(Pet::petHold()))
    return std::ranges::none_of(tapped.getBelow<SkinnedRenderer>(), isTouched);
  return tapped.tag == "houseItem" && std::ranges::none_of(tapped.getBelow<MeshRenderer>(false), isTouched);
}

static bool leadsAway(const Object& object) { return object.tag == "shop" || Portals::roomOf(object.name); }

// Whether one sees him there before the thing, or sitting at it.
static bool isSeenBefore(const RayHit& thing, const Ray& ray, const Mirel& who) {
  constexpr float kMiddle = 13, kReach = 26, kSeat = 40;
  if (!who.hipObj || !who.gameObj || !who.gameObj->active()) return false;
  const Vec3 middle = who.GetPosition() + kUp * kMiddle;
  const float away = glm::dot(middle - ray.origin, ray.direction);
  const bool isAtIt = who.isSitOnSomeThing() && glm::distance(who.GetPosition(), thing.point) < kSeat;
  if (away > thing.distance && !isAtIt) return false;
  return glm::distance(middle, ray.at(away)) < kReach &&
         std::ranges::any_of(who.gameObj->getBelow<SkinnedRenderer>(false),
                             [&](const auto* each) { return touches(ray, *each); });
}

static Ray behind(const RayHit& hit, const Ray& ray) {
  constexpr float kInside = 0.01f;
  return {hit.point + ray.direction * kInside, ray.direction};
}

// What the finger touches. Beside one of these, that is what one can use behind it, else the thing after all.
// Of people all counts that one sees: their colliders are narrower, and end above their laps.
std::optional<RayHit> Taps::touchedBy(const Ray& ray) {
  const auto seenFrom = [&](Vec3 from) {
    auto hit = rayCast({from, ray.direction}, kFar, kTapped);
    while (hit && hasGivenWay(*hit->object, hit->point)) hit = rayCast(behind(*hit, ray), kFar, kTapped);
    return hit;
  };
  const auto nearest = seenFrom(ray.origin);
  auto hit = nearest;
  while (hit && isBeside(ray, *hit->object)) hit = seenFrom(behind(*hit, ray).origin);
  if (!hit || !hasUse(*hit->object)) hit = nearest;
  if (!hit || (namedAround(*hit->object) && !leadsAway(*hit->object))) return hit;
  for (const Mirel* each : Load::gI().everybody())
    if (!each->isOwn() && isSeenBefore(*hit, ray, *each)) {
      hit->object = each->hipObj->find("mirel_" + std::to_string(each->ID));
      return hit;
    }
  return hit;
}

static bool isTogether(const Mirel& mirel) {
  return mirel.toPlayer && mirel.toPlayer->toPlayer.get() == &mirel;
}

// The second of two taps would call off what the first one has begun, or meet what the camera has brought
// there.
void Taps::updateKey() {
  Mirel* const own = Mirel::own();
  if (!Canvas::gI().isPointerClick || !own || !own->gameObj || own->isIncar || Bus::gI().isAboard() ||
      Show::now().taps == Show::Taps::None)
    return;
  if (input().isDoubleTap()) return input().forgetTap();  // a third one counts
  if (!Main::gI().camera) return;
  const Ray ray = Main::gI().camera->ray(Canvas::gI().mousePosition);
  const auto hit = touchedBy(ray);
  if (!hit) return;
  const Object& object = *hit->object;
  if (own->isWaitAction && object.tag != "changeArea") {
    if (!isTogether(*own)) own->CancelWaitAction();
    return;
  }
  // What has no use is no hole in the ground: one goes there. Nor is one's own body the gate behind it.
  const auto goThere = [&] { onGround({object, {hit->point.x, own->GetPosition().y, hit->point.z}, {}}); };
  if (leadsAway(object) && isSeenBefore(*hit, ray, *own)) return goThere();
  if (actByName(object, hit->point)) return;
  if (const auto act = tables().byTag.find(object.tag))
    return (*act)({object, hit->point, partsOf(object.name)});
  const TouchCheck touch;
  if (Portals::roomOf(object.name)) return doJoin(object, hit->point);
  goThere();
}

static void onGround(const Taps::Tapped& ground) {
  if (Show::now().taps == Show::Taps::Portals) return;
  if (Mirel::own()->isOnDynamicObj) return Taps::askStopInteract();
  Mirel& own = *Mirel::own();
  if (!own.moveToJoin.empty()) own.removeAction();
  const Vec3 goal = freePlace(MapPath::gI().nearestFree(own.GetPosition(), ground.point), own);
  own.PrepairMove(goal);
  Load::gI().ShowBlueIcon(goal);
}

static void onPortal(const Taps::Tapped& portal) {
  const TouchCheck touch;
  Taps::doJoin(portal.object, portal.point);
}

static void onBoard(const Taps::Tapped&) {
  const TouchCheck touch;
  ParkService::gI().changeArea(GameScr::gI().roomID);
}

void Taps::askStopInteract() {
  if (!Mirel::own()) return;
  if (Mirel::own()->isOnDynamicObj) ParkService::gI().setAction(-1, -1, -1, {});
  Mirel::own()->forceMove = true;
  Mirel::own()->SetMoveTo(Mirel::own()->GetPosition(), -1, false);
  Mirel::own()->resetAction();
  InfoPopup::gI().end();
}

// --- Portals

// The place before a portal that names none itself, from its middle: along its front and along its right, in
// halves of its box and in units.
struct Spot {
  const char* portal;
  float front, right, byRight = 0;
};

static Vec3 placeBefore(const Object& portal, Vec3 tapped) {
  constexpr float kStep = 5;
  static constexpr Spot kPlaces[]{{"airPort", 1, 0},      {"mainPark", 1, 0},   {"farm", 1, 0},
                                  {"shop", 1, 0},         {"shopcafe", 1, 0},   {"exit", -1, 0},
                                  {"pathPark", -1, 0},    {"bus", -1, 0},       {"MapHouse0", -1, 0},
                                  {"MapHouse1", -1, 0},   {"MapHouse2", -1, 0}, {"MapHouse3", -1, 0},
                                  {"ChangHouse", -1, 0},  {"waterPark", 0, -1}, {"lovePark", 0, 1},
                                  {"backCafe", 1, 0, 40}, {"cafe", 1, 0, 40},   {"mapHall", 1, 0, 70},
                                  {"arena", 1, 0, 70},    {"dance", 1, 0, 70},  {"danceSea", 1, 0, 70}};
  if (const Object* const point = portal.find("posJoin")) return point->position();
  const auto found = std::ranges::find(kPlaces, portal.name, &Spot::portal);
  if (found == std::end(kPlaces)) return tapped;
  const auto* const box = portal.get<BoxCollider>();
  const Vec3 half = box ? box->size() / 2.f + kStep : Vec3(kStep);
  return portal.position() + portal.forward() * (found->front * half.z) +
         portal.right() * (found->right * half.x + found->byRight);
}

void Taps::doJoin(const Object& portal, Vec3 point) {
  if (Portals::tap(portal.name)) return;
  if (Show::now().taps == Show::Taps::Portals) return GameScr::gI().doJoin(portal.name);
  Vec3 goal = placeBefore(portal, point);
  if (whoIsIn(goal, *Mirel::own())) goal = freePlace(goal, *Mirel::own());  // refused there, for example
  goal.y = Mirel::own()->GetPosition().y;
  Mirel::own()->PrepairMove(goal, portal.name);
  Load::gI().ShowBlueIcon(goal);
}

// --- Seats

// Whoever sits down gives up a way that waits or leads to a portal.
static void forgetWay() {
  Mirel::own()->PrepairMove(Vec3(0));
  Mirel::own()->moveToJoin.clear();
}

void Taps::setActionItem(ChairObj& chair, int IDinteract, int seat, const std::string& tag) {
  const bool isFetched = chair.dynamicObj && chair.dynamicObj->type == DynamicRecord::Type_CollectItem;
  if (isFetched && !(chair.gameObj && chair.gameObj->active())) return;
  Vec3 place = isFetched ? Mirel::own()->GetPosition() : chair.getPosJoin(seat);
  if (place == Vec3(0)) place = chair.getPosSit(seat);
  const Object* const sitting = chair.getPosSitObj(seat);
  float angle = sitting ? sitting->euler().y : 0;
  if (tag == "giuong1" || tag == "giuong2") angle -= 90;
  if (tag == "sofa") angle += 90;
  angle = std::trunc(angle);

  forgetWay();
  const Vec2 point{place.x, place.z};
  if (IDinteract == chair.ID)
    ParkService::gI().setAction(chair.ID, seat, angle, point);
  else
    ParkService::gI().setActionInteract(chair.ID, seat, angle, point, IDinteract, -1);
  if (place != Mirel::own()->GetPosition()) Load::gI().ShowBlueIcon(place);
}

static void sit(ChairObj& chair, int seat, const std::string& tag) {
  if (chair.isActionItem) return Taps::setActionItem(chair, -1, seat, tag);
  forgetWay();
  Mirel::own()->SetActionItem(chair, seat, tag);
}

static bool isOwn(const ChairObj& chair, int place) {
  return Mirel::own()->IDChair == chair.ID && Mirel::own()->IDSeat == place;
}

// Where one taps, or the free place beside. Where there is none, the server says who sits there.
static int placeAt(const ChairObj& chair, Vec3 tapped) {
  const auto order = [&](int place) {
    const bool isTaken = !chair.checkCanSit(place) && !isOwn(chair, place);
    return std::pair(isTaken, glm::distance(chair.getPosSit(place), tapped));
  };
  int best = 0;
  for (int place = 1; place < chair.nSeat; ++place)
    if (order(place) < order(best)) best = place;
  return best;
}

static void sitDown(const Taps::Tapped& tapped, int chosen) {
  ChairObj* const chair = chairOf(tapped);
  if (!chair) return;
  const int seat = chosen != -1 ? chosen : placeAt(*chair, tapped.point);
  if (!isOwn(*chair, seat)) sit(*chair, seat, tapped.object.tag);
}

static void setSofa(const Taps::Tapped& tapped) { sitDown(tapped, tapped.number(2)); }
static void setItemHouse(const Taps::Tapped& tapped) { sitDown(tapped, -1); }

static void useActionItem(const Taps::Tapped& tapped) {
  ChairObj* const chair = chairOf(tapped);
  if (!chair) return;
  const bool isFurniture = tapped.object.layer == layers::UsedThing;
  if (isFurniture ? !chair->isActionItem : !chair->dynamicObj) return;
  const int seat = chair->getSeatable();
  const bool isFull = seat == ChairObj::kNoPlace;
  if (isFull && Mirel::own()->IDChair == chair->ID) return;
  Taps::setActionItem(*chair, isFurniture ? chair->ID : chair->dynamicObj->ID, isFull ? 0 : seat,
                      tapped.object.tag);
}

static const Taps::ByTag rows{{"floor", onGround},
                              {"water", onGround},
                              {"sofa", setSofa},
                              {"chair", setSofa},
                              {"chairForward", setSofa},
                              {"ghe1", setItemHouse},
                              {"ghe2", setItemHouse},
                              {"ghe3", setItemHouse},
                              {"ghebar", setItemHouse},
                              {"giuong1", setItemHouse},
                              {"giuong2", setItemHouse},
                              {"changeArea", onBoard},
                              {"ActionItem", useActionItem},
                              {"shop", onPortal}};
