#include "client/world/Taps.h"

#include <algorithm>
#include <charconv>
#include <vector>

#include "client/characters/Mirel.h"
#include "client/home/HouseFriendPopup.h"
#include "client/home/HouseScr.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/InfoPopup.h"
#include "client/world/Bus.h"
#include "client/world/ChairObj.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

using namespace engine;

static constexpr int kFurniture = 19;
static constexpr uint32_t kTapped = layerMask(5, 11, 13, kFurniture, 21, 22, 23, 24, 25);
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

// -1: there is no such number.
static int numberIn(const std::vector<std::string>& parts, size_t index) {
  int number = -1;
  if (index < parts.size())
    std::from_chars(parts[index].data(), parts[index].data() + parts[index].size(), number);
  return number;
}

static ChairObj* chairOf(const Object& seat) {
  return Load::gI().getChairObj(numberIn(partsOf(seat.name), 1));
}

template <size_t N>
static bool isOneOf(const std::string& tag, const char* const (&tags)[N]) {
  return std::ranges::count(tags, tag) > 0;
}

// --- The tap

static Mirel* own() {
  Mirel* const mirel = Canvas::gI().mirel.get();
  return mirel && mirel->gameObj ? mirel : nullptr;
}

static std::optional<RayHit> underPointer() {
  const auto& camera = Main::gI().camera;
  return camera ? rayCast(camera->ray(Canvas::gI().mousePosition), kFar, kTapped) : std::nullopt;
}

static bool isTogether(const Mirel& mirel) {
  return mirel.toPlayer && mirel.toPlayer->toPlayer.get() == &mirel;
}

void Taps::updateKey() {
  constexpr const char* kSeats[] = {"sofa", "chair", "chairForward"};
  constexpr const char* kHouseSeats[] = {"ghe1", "ghe2", "ghe3", "ghebar", "giuong1", "giuong2"};
  if (!Canvas::gI().isPointerClick || !own() || own()->isIncar || Bus::gI().isAboard()) return;
  const auto hit = underPointer();
  if (!hit) return;
  const Object& object = *hit->object;
  const std::string& tag = object.tag;
  if (own()->isWaitAction && tag != "changeArea") {
    if (!isTogether(*own())) own()->CancelWaitAction();
    return;
  }
  const std::string kind = partsOf(object.name)[0];
  if (kind == "mirel") return;
  if (tag == "floor" || tag == "water") return onGround(hit->point);
  if (isOneOf(tag, kSeats)) return setSofa(object);
  if (isOneOf(tag, kHouseSeats)) return setItemHouse(object);
  if (kind == "ActionItem") return useActionItem(object);
  if (tag == "Interact") return useThing(object);

  const TouchCheck touch;
  if (tag == "changeArea")
    ParkService::gI().changeArea(GameScr::gI().roomID);
  else if (tag == "shop" || object.name.find("mapsv") != std::string::npos)
    doJoin(object, hit->point);
}

void Taps::onGround(Vec3 point) {
  if (own()->isOnDynamicObj || own()->isWaitDynamicObj) return askStopInteract();
  if (!own()->moveToJoin.empty()) own()->removeAction();
  own()->PrepairMove(point);
  Load::gI().ShowBlueIcon(point);
}

void Taps::askStopInteract() {
  if (!own()) return;
  own()->forceMove = true;
  own()->SetMoveTo(own()->GetPosition(), -1, false);
  own()->resetAction();
  InfoPopup::gI().end();
}

// --- Portals

// The place before a portal that names none itself, from its middle: along its front and along its right, in
// halves of its box and in units.
struct Before {
  const char* portal;
  float front, right, byRight = 0;
};

static Vec3 placeBefore(const Object& portal, Vec3 tapped) {
  constexpr float kStep = 5;
  static constexpr Before kPlaces[]{{"airPort", 1, 0},      {"mainPark", 1, 0},   {"farm", 1, 0},
                                    {"shop", 1, 0},         {"shopcafe", 1, 0},   {"exit", -1, 0},
                                    {"pathPark", -1, 0},    {"bus", -1, 0},       {"MapHouse0", -1, 0},
                                    {"MapHouse1", -1, 0},   {"MapHouse2", -1, 0}, {"MapHouse3", -1, 0},
                                    {"ChangHouse", -1, 0},  {"waterPark", 0, -1}, {"lovePark", 0, 1},
                                    {"backCafe", 1, 0, 40}, {"cafe", 1, 0, 40},   {"mapHall", 1, 0, 70},
                                    {"arena", 1, 0, 70},    {"dance", 1, 0, 70},  {"danceSea", 1, 0, 70}};
  if (const Object* const point = portal.find("posJoin")) return point->position();
  const auto found = std::ranges::find(kPlaces, portal.name, &Before::portal);
  if (found == std::end(kPlaces)) return tapped;
  const auto* const box = portal.get<BoxCollider>();
  const Vec3 half = box ? box->size() / 2.f + kStep : Vec3(kStep);
  return portal.position() + portal.forward() * (found->front * half.z) +
         portal.right() * (found->right * half.x + found->byRight);
}

void Taps::doJoin(const Object& portal, Vec3 point) {
  if (portal.name == "ChangHouse" && HouseScr::gI().isOwner()) return HouseFriendPopup::gI().start();
  Vec3 goal = placeBefore(portal, point);
  goal.y = own()->GetPosition().y;
  own()->PrepairMove(goal, portal.name);
  Load::gI().ShowBlueIcon(goal);
}

// --- Seats

// Whoever sits down gives up a way that waits or leads to a portal.
static void forgetWay() {
  own()->PrepairMove(Vec3(0));
  own()->moveToJoin.clear();
}

void Taps::sit(ChairObj& chair, int seat, const std::string& tag) {
  if (chair.isActionItem) return setActionItem(chair, -1, seat, tag);
  forgetWay();
  own()->SetActionItem(chair, false, -1, -1, seat, tag);
}

void Taps::setSofa(const Object& object) {
  ChairObj* const chair = chairOf(object);
  if (!chair) return;
  const int chosen = numberIn(partsOf(object.name), 2);
  const int seat = chosen != -1 ? chosen : chair->getIndexAble();
  if (seat != ChairObj::kNoPlace) sit(*chair, seat, object.tag);
}

void Taps::setItemHouse(const Object& object) {
  ChairObj* const chair = chairOf(object);
  const int seat = chair ? chair->GetSeatableIndex() : -1;
  if (seat != -1) sit(*chair, seat, object.tag);
}

void Taps::useActionItem(const Object& object) {
  ChairObj* const chair = chairOf(object);
  if (object.layer != kFurniture || !chair || !chair->isActionItem) return;
  const int seat = chair->getSeatable();
  if (seat != ChairObj::kNoPlace) setActionItem(*chair, chair->ID, seat, object.tag);
}

void Taps::useThing(const Object& object) {
  const Object* const point = object.find("posJ");
  if (point) own()->PrepairMove(point->position());
}

void Taps::setActionItem(ChairObj& chair, int IDinteract, int seat, const std::string& tag) {
  Vec3 place = chair.getPosJoin(seat);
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
  if (place != own()->GetPosition()) Load::gI().ShowBlueIcon(place);
}
