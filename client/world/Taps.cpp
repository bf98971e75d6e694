/*
 * Decides what a tap on the map means and starts it. A click goes from updateKey to touchedBy,
 * which looks along the finger's ray for a person, a car, a thing with a use or the ground; actOf
 * then picks the function that acts on it. These functions walk the own character somewhere, seat
 * him, or ask the server to. The rows that link names and tags to functions are added by static
 * ByName and ByTag objects.
 */
#include "client/world/Taps.h"

#include <algorithm>
#include <charconv>
#include <utility>
#include <vector>

#include "client/base/RowTable.h"
#include "client/base/layers.h"
#include "client/cars/CarObj.h"
#include "client/characters/Mirel.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Bus.h"
#include "client/world/ChairObj.h"
#include "client/world/DynamicRecord.h"
#include "client/world/Finger.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/Portals.h"
#include "client/world/Show.h"
#include "client/world/freePlace.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/ui/Input.h"

using namespace engine;

// 0x1f has five bits set, so this covers five layers in a row, from ShopDoor on.
static constexpr uint32_t kShopDoors = 0x1fu << layers::ShopDoor;
static constexpr uint32_t kTapped =
    layerMask(layers::Car, layers::Ground, layers::Thing, layers::UsedThing) | kShopDoors;
static constexpr float kFar = 1000;

// --- What things are called: "sofa_12", "ghe2_5_31"

static std::vector<std::string> partsOf(const std::string& name) {
  // Starts with one empty part, so parts[0] exists even for an empty name, and actOf may read it
  // unchecked.
  std::vector<std::string> parts(1);
  for (const char letter : name)
    if (letter == '_')
      parts.emplace_back();
    else
      parts.back() += letter;
  return parts;
}

Taps::Tapped::Tapped(const Object& what, Vec3 where)
    : object(what), point(where), parts(partsOf(what.name)) {}

// For "ghe2_5_31", number(1) is 5 and number(2) is 31. A part that is missing or doesn't start
// with a number gives -1, because from_chars leaves the value alone when it fails.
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

// Made on first use, because rows may be added by static objects of other source files before this
// one has set up its own.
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

// --- The tap

static void onGround(const Taps::Tapped& ground);

static void onPortal(const Taps::Tapped& portal);

using Act = void (*)(const Taps::Tapped&);
// A row for the name wins over one for the tag, and both win over a room number in the name. Just
// the first part of the name is looked up, so "sofa_12" and "sofa_13" share a row. Whatever is
// unknown counts as ground.
static Act actOf(const Object& object) {
  const auto byName = tables().byName.find(partsOf(object.name)[0]), byTag = tables().byTag.find(object.tag);
  if (byName || byTag) return byName ? *byName : *byTag;
  return Portals::roomOf(object.name) ? onPortal : onGround;
}

static bool hasUse(const Object& object) { return actOf(object) != onGround; }  // other than to go there

// What people and cars are tapped by lies somewhere below them.
static const Object* markOf(const Object& seen) {
  // Null means that the object belongs to no person or car, or that its mark wasn't found. The
  // callers then look for another use.
  const auto everybody = Load::gI().everybody();
  for (const Mirel* each : everybody)  // some sit in a car
    if (each->hipObj && seen.isBelow(*each->gameObj))
      return each->hipObj->find("mirel_" + std::to_string(each->ID));
  for (const Mirel* each : everybody)
    if (each->car && seen.isBelow(each->car->object()))
      return each->car->object().find("car_" + std::to_string(each->ID));
  return nullptr;
}

// Itself, or what it belongs to: neither people nor cars, see above.
static const Object* useOf(const Object& seen) {
  // Climbs from the seen piece to its parents until one has a use, so a tap on some part of a sofa
  // finds the object that carries the tag. Null once the root is passed.
  const Object* each = &seen;
  while (each && !hasUse(*each)) each = each->parent();
  return each;
}

// Such things are treated more carefully than others: they don't count beside the finger, and give
// way to the own character before them. The tag is tested here apart from the table, so another
// tag that is given onPortal below isn't covered by itself.
static bool leadsAway(const Object& object) { return object.tag == "shop" || Portals::roomOf(object.name); }

// Of who sits, a part is hidden by the seat.
static const Object* sitterIn(const std::vector<Finger::Seen>& seen) {
  // Relies on the list being sorted from near to far. If the front thing is at 40, somebody
  // sitting at 47 is still found, but at 49 the search has stopped.
  constexpr float kInSeat = 8;
  const auto everybody = Load::gI().everybody();
  for (const Finger::Seen& each : seen) {
    if (each.distance > seen.front().distance + kInSeat) break;
    for (const Mirel* who : everybody)
      if (who->isSitOnSomeThing() && who->gameObj && each.object->isBelow(*who->gameObj))
        return markOf(*each.object);
  }
  return nullptr;
}

static bool isRide(const Object& object) {
  // The tag is tested first, since only then is the name looked up as a seat. The point doesn't
  // matter: chairOf reads just the number in the name.
  const bool isUsed = object.tag == "ActionItem";
  const ChairObj* const seats = isUsed ? chairOf({object, Vec3(0)}) : nullptr;
  return seats && seats->dynamicObj && seats->dynamicObj->type == DynamicRecord::Type_ActionInteract;
}

// With what may still stand a little out of it.
static bool holds(const Bounds& box, Vec3 point) {
  // The edge is added to half the size. A box 10 wide thus reaches 5 + 3 = 8 from its middle along
  // x, while in height it gains only half a unit.
  constexpr Vec3 kEdge{3, 0.5f, 3};
  return glm::all(glm::lessThanEqual(glm::abs(point - box.center()), box.size() / 2.f + kEdge));
}

// One taps what is between its posts, but not where these have given way, or the house around a door has.
static bool isOpening(const Object& object, Vec3 entered) {
  if (!leadsAway(object) && !isRide(object)) return false;
  const auto standsThere = [&](const Object& thing, bool isSeen) {
    return std::ranges::any_of(thing.getBelow<MeshRenderer>(), [&](const MeshRenderer* each) {
      return each->enabled() == isSeen && holds(each->bounds(), entered);
    });
  };
  // With meshes of its own, the thing needs an enabled one around the point where the look enters.
  // Without any, the map is asked instead, and a disabled mesh of it around that point closes the
  // opening. Without a map, it counts as open.
  if (object.getFirstBelow<MeshRenderer>()) return standsThere(object, true);
  const auto& map = Load::gI().mapObject;
  return !map || !standsThere(*map, false);
}

// Finds places that are a mere box. The seen point is brought into the box's own coordinates, so a
// turned bench is measured along its own sides. Whatever has a mesh is left to be seen itself.
static bool isPlaceAt(const Object& object, const Collider& collider, Vec3 seen) {
  const auto* const box = dynamic_cast<const BoxCollider*>(&collider);
  if (!box || object.getFirstBelow<MeshRenderer>()) return false;
  const Vec3 half = box->size() / 2.f;
  return holds({box->center() - half, box->center() + half}, box->object().toLocal(seen));
}

// Where one's look enters the first box that counts.
static std::optional<Taps::Tapped> boxBefore(const Ray& ray, float far, auto counts) {
  constexpr float kInside = 0.01f;
  // Boxes that don't count are passed through: the next cast starts 0.01 behind the last hit, so
  // as not to meet the same surface again, and with that much less length left. People and cars
  // are passed as well, since markOf finds them.
  for (float gone = 0; gone < far;) {
    const auto hit = rayCast({ray.at(gone), ray.direction}, far - gone, kTapped);
    if (!hit) break;
    gone += hit->distance + kInside;
    const Object* const use = markOf(*hit->object) ? nullptr : useOf(*hit->object);
    if (use && counts(*use, *hit)) return Taps::Tapped{*use, hit->point};
  }
  return {};
}

// What one sees there, or the place at it, as on a bench of the map: that has no look of its own.
static std::optional<Taps::Tapped> seenOn(const Finger::Way& way) {
  constexpr float kEdge = 3;  // benches stand a little out of the boxes of their places
  // The order decides. Somebody seated is looked for before the seen thing's own use, or the seat
  // in front of him would take the tap. The hidden places come last, and only if the seen thing is
  // part of the map itself.
  if (way.seen.empty()) return {};
  const auto& [object, point, distance] = way.seen.front();
  if (const Object* const who = markOf(*object)) return Taps::Tapped{*who, point};
  if (const Object* const sitter = sitterIn(way.seen)) return Taps::Tapped{*sitter, point};
  if (const Object* const use = useOf(*object)) return Taps::Tapped{*use, point};
  if (const auto& map = Load::gI().mapObject; !map || !object->isBelow(*map)) return {};
  return boxBefore(way.ray, distance + kEdge, [&](const Object& use, const RayHit& hit) {
    return isPlaceAt(use, *hit.collider, point);
  });
}

static bool isOwn(const Renderer& each) {
  const Mirel* const own = Mirel::own();
  return own && own->gameObj && each.object().isBelow(*own->gameObj);
}

static std::optional<Taps::Tapped> usedBy(const Finger& finger, const Finger::Way& below, float far) {
  // What lies straight below the finger goes first, then an opening before it, then what is close
  // beside. Ways out are left out there, so that a tap just next to a door doesn't start a walk
  // out of the map.
  if (const auto seen = seenOn(below)) return seen;
  const auto isEntered = [](const Object& use, const RayHit& hit) { return isOpening(use, hit.point); };
  if (const auto opening = boxBefore(below.ray, far, isEntered)) return opening;
  return finger.beside([](const Finger::Way& near) {
    const auto seen = seenOn(near);
    return seen && !leadsAway(seen->object) ? seen : std::nullopt;
  });
}

// Walls, woods and hills have no ground below them: one goes as far as one can.
static std::optional<Taps::Tapped> groundAt(Vec3 seen) {
  auto ground = Base::RaycastToGround(seen);
  // The second try goes from the own character towards the seen point. If that finds no ground
  // either, the tap does nothing.
  if (const Mirel* const own = Mirel::own(); !ground && own)
    ground = Base::RaycastToGround(MapPath::gI().nearestFree(own->GetPosition(), seen));
  return ground ? std::optional(Taps::Tapped{*ground->object, ground->point}) : std::nullopt;
}

// Whoever stands before a gate taps himself, and not the way out.
static bool isOnOneself(Vec2 pixel, float before) {
  // This finger sees nothing but the own character, so its first distance tells whether he is
  // nearer than the thing behind him.
  const auto seen = Finger(pixel, isOwn).below().seen;
  return !seen.empty() && seen.front().distance < before;
}

// What one sees below the finger decides, and the ground where that has no use.
std::optional<Taps::Tapped> Taps::touchedBy(Vec2 pixel) {
  // The own character is left out so that he hides nothing; isOnOneself asks for him separately. A
  // sprite counts only if its own object has a use, parents not included, and otherwise the look
  // goes through it.
  const Finger finger(pixel, [](const Renderer& each) {
    return !isOwn(each) && (!dynamic_cast<const SpriteRenderer*>(&each) || hasUse(each.object()));
  });
  const Finger::Way below = finger.below();
  // An opening must lie before what is seen. Where nothing is seen, as against the sky, the search
  // goes on to kFar.
  const float far = below.seen.empty() ? kFar : std::min(kFar, below.seen.front().distance);
  const auto used = usedBy(finger, below, far);
  // A way out behind the own character falls through to the ground at the seen point; other things
  // are used even so.
  if (used && !(leadsAway(used->object) && isOnOneself(pixel, far))) return used;
  return below.seen.empty() ? std::nullopt : groundAt(below.seen.front().point);
}

// Both have to point at each other; one who merely follows isn't together with the other.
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
  const auto tapped = touchedBy(Canvas::gI().mousePosition);
  if (!tapped) return;
  // While an action waits, a tap doesn't start anything new. It calls the action off, except
  // between two who are together, where it is ignored. The sign for changing boards works all the
  // same.
  if (own->isWaitAction && tapped->object.tag != "changeArea") {
    if (!isTogether(*own)) own->CancelWaitAction();
    return;
  }
  actOf(tapped->object)(*tapped);
}

// One goes to what one sees, also where nobody can stand.
static void onGround(const Taps::Tapped& ground) {
  if (Show::now().taps == Show::Taps::Portals) return;
  // The first tap just ends the ride or the use; it takes another one to walk.
  if (Mirel::own()->isOnDynamicObj) return Taps::askStopInteract();
  Mirel& own = *Mirel::own();
  // A walk to a portal still under way is called off before the new one, which leads to no portal.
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

// The server is told only if he is on a dynamic object, while his own state is reset in either
// case. Where setActionItem sends a chair, a seat and an angle, -1 here names none. The move goes
// to where he already stands.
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
  // A marked point in the portal wins over the table. A portal in neither is approached as near to
  // the tapped point as he can get.
  if (const Object* const point = portal.find("posJoin")) return point->position();
  const auto found = std::ranges::find(kPlaces, portal.name, &Spot::portal);
  if (found == std::end(kPlaces)) return MapPath::gI().nearestFree(Mirel::own()->GetPosition(), tapped);
  const auto* const box = portal.get<BoxCollider>();
  // Take "mapHall" with a box 20 wide and 10 deep: half is 15 along x and 10 along z, step
  // included. The place is then 10 before its middle and 70 to the right. "exit" has -1, so it is
  // reached from behind. Without a box, half is just the step.
  const Vec3 half = box ? box->size() / 2.f + kStep : Vec3(kStep);
  return portal.position() + portal.forward() * (found->front * half.z) +
         portal.right() * (found->right * half.x + found->byRight);
}

void Taps::doJoin(const Object& portal, Vec3 point) {
  // The portal's own tap goes first, even during a show, and ends the matter if it returns true.
  // In a show that leaves just the portals, the name goes straight to GameScr without a walk.
  if (Portals::tap(portal.name)) return;
  if (Show::now().taps == Show::Taps::Portals) return GameScr::gI().doJoin(portal.name);
  const Vec3 from = Mirel::own()->GetPosition();
  Vec3 goal = placeBefore(portal, point);
  // Furniture before a door locks nobody in.
  if (const MapPath& ways = MapPath::gI(); ways.FindIEnum(from, goal).points.empty())
    goal = ways.nearestFree(from, goal);
  if (whoIsIn(goal, *Mirel::own())) goal = freePlace(goal, *Mirel::own());  // refused there, for example
  // A marked point or a portal's middle may lie above or below him, so he keeps the height that he
  // starts from.
  goal.y = from.y;
  Mirel::own()->PrepairMove(goal, portal.name);
  Load::gI().ShowBlueIcon(goal);
}

// --- Seats

// Whoever sits down gives up a way that waits or leads to a portal.
static void forgetWay() {
  Mirel::own()->PrepairMove(Vec3(0));
  Mirel::own()->moveToJoin.clear();
}

// Asks the server for a seat or the use of a thing. IDinteract tells which request is sent: the
// chair's own ID makes it a plain action, and another one, such as the -1 from sit, an
// interaction. Needs an own character, which updateKey has checked for taps.
void Taps::setActionItem(ChairObj& chair, int IDinteract, int seat, const std::string& tag) {
  const bool isFetched = chair.dynamicObj && chair.dynamicObj->type == DynamicRecord::Type_CollectItem;
  // A thing to collect must still be visible. It is taken from where he stands, so no walk is
  // shown for it at the end.
  if (isFetched && !(chair.gameObj && chair.gameObj->active())) return;
  Vec3 place = isFetched ? Mirel::own()->GetPosition() : chair.getPosJoin(seat);
  // Zero stands for a seat without a place to step up to; the seat itself is used then.
  if (place == Vec3(0)) place = chair.getPosSit(seat);
  const Object* const sitting = chair.getPosSitObj(seat);
  float angle = sitting ? sitting->euler().y : 0;
  // The tags say how the model is turned against whoever uses it. A sofa at 90.7 gives 180.7, cut
  // to 180; a "giuong1" at 30.5 gives -59.5, cut towards zero to -59. The result isn't brought
  // back into 0 to 360.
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

// setActionItem drops the old way itself, but only after its check, so a thing that is gone leaves
// the present walk alone. For other seats it is dropped here.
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
  // Pairs compare by the first value, and false comes before true: a free place 6 away beats a
  // taken one 1 away. His own place counts as free, so a tap near it finds it and sitDown then
  // leaves him there. On a tie the lower number stays.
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

// "sofa_3_1" names chair 3 and seat 1. "sofa_12" names no seat, so number(2) is -1 and the tapped
// point decides.
static void setSofa(const Taps::Tapped& tapped) { sitDown(tapped, tapped.number(2)); }
// Ignores a third number: "ghe2_5_31" is chair 5, and 31 isn't taken for a seat.
static void setItemHouse(const Taps::Tapped& tapped) { sitDown(tapped, -1); }

static void useActionItem(const Taps::Tapped& tapped) {
  ChairObj* const chair = chairOf(tapped);
  if (!chair) return;
  const bool isFurniture = tapped.object.layer == layers::UsedThing;
  // The layer tells which of the two kinds this is. The test must stay before the last call, which
  // reads dynamicObj for whatever isn't furniture.
  if (isFurniture ? !chair->isActionItem : !chair->dynamicObj) return;
  const int seat = chair->getSeatable();
  const bool isFull = seat == ChairObj::kNoPlace;
  // On a full thing that he uses himself, the tap does nothing. On one full of others, seat 0 is
  // asked for and the server answers.
  if (isFull && Mirel::own()->IDChair == chair->ID) return;
  Taps::setActionItem(*chair, isFurniture ? chair->ID : chair->dynamicObj->ID, isFull ? 0 : seat,
                      tapped.object.tag);
}

// "floor" and "water" have rows that lead to onGround, so hasUse denies them a use, and no room
// number in their names is looked at.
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
