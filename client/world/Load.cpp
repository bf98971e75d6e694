/*
 * Runs the current map once per physics step and owns the other people and the seats on it. The
 * own character is in neither list and is reached through Mirel::own(), so work on all people goes
 * through everybody(). Characters ask about the map through Place, which the constructor fills
 * with a small adapter to Load, GameScr and MapPath. StepMap drives update(): a map still awaited
 * comes first and holds up the rest, then come things, pets, people and rides, and last the mark
 * and the sky. People have to be taken off before their map is destroyed, as MapLoader does.
 */
#include "client/world/Load.h"

#include <algorithm>
#include <utility>

#include "client/cars/CarObj.h"
#include "client/characters/Mirel.h"
#include "client/characters/whenThere.h"
#include "client/pets/Pet.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/ChairObj.h"
#include "client/world/GameScr.h"
#include "client/world/MapLoader.h"
#include "client/world/MapPath.h"
#include "client/world/Taps.h"
#include "client/world/loadingView.h"
#include "engine/core/memory.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/Particles.h"
#include "engine/templates/Template.h"

using namespace engine;

namespace {

// What characters ask about the map.
class Map : public Place {
  int32_t mapCurrent() const override { return Load::gI().mapCurrent; }
  int32_t roomID() const override { return GameScr::gI().roomID; }
  void doJoin(const std::string& portal) override { GameScr::gI().doJoin(portal); }
  SeatObject* getChairObj(int id) override { return Load::gI().getChairObj(id); }
  std::vector<Vec3> findPath(Vec3 from, Vec3 to) override { return MapPath::gI().FindIEnum(from, to).points; }
  int16_t cellType(Vec3 position) override { return MapPath::gI().GetType(position); }
  void ShowBlueIcon(Vec3 position) override { Load::gI().ShowBlueIcon(position); }
  void askStopInteract() override { Taps::askStopInteract(); }
  bool isComing(int32_t id) override { return GameScr::gI().isComing(id); }
  // Searches the others only; the own character isn't in listPlayer.
  Mirel* findPlayer(int32_t id) override {
    for (auto& each : Load::gI().listPlayer)
      if (each->ID == id) return each.get();
    return nullptr;
  }
};

}  // namespace

// What the place before needed goes back to the system, behind the loading view.
static const At memory(Moment::MapStands, [] { returnMemory(); });
static const At step(Moment::StepMap, [] { Load::gI().update(); });
static const At restart(Moment::RestartPlayers, [] {
  Load::gI().removeAllPlayer();
  Load::gI().isChangeZone = false;
});

// Characters reach the map through Place from here on; the destructor takes the adapter away
// again, so that they don't ask a Load that is gone.
Load::Load() { Place::enter(&single<Map>()); }
Load::~Load() { Place::enter(nullptr); }

// --- Each physics step

void Load::update() {
  MapLoader::gI().UpdateLoadMap();
  // While a model is awaited, each step only tries again; people, pets and cars stand still until
  // it comes or is given up.
  if (MapLoader::gI().isChangeTexMap) return MapLoader::gI().retry();
  reach(Moment::WorldThings);
  if (const auto* view = singleIfMade<MsgPopup>(); view && view->isCurrent()) {
    for (auto& each : listPlayer) each->body.updateLoadObject();  // dressed once one sees them
    return updateLoadingView();
  }
  reach(Moment::WorldPets);
  if (Mirel::own()) Mirel::own()->update();
  // Counted by index, with the size read anew each time, because adding or removing somebody
  // during an update() would spoil an iterator.
  for (size_t i = 0; i < listPlayer.size(); ++i) listPlayer[i]->update();
  reach(Moment::WorldRides);
  // Comes after the people have moved, so that the mark is measured against the place of this
  // step.
  updateTarget();
  moveSky();
}

void Load::moveSky() {
  constexpr float kHeight = 15;
  if (!skyFog || !Main::gI().camera) return;
  const Vec3 eye = Main::gI().camera->object().position();
  // The clouds follow the camera sideways but keep their height, so one never walks out from under
  // them.
  skyFog->setPosition({eye.x, kHeight, eye.z});
  const Vec3 kDay(0.5f), kNight{0.13f, 0.15f, 0.27f};  // half grey changes nothing
  // Night runs from 0 to 1 and is clamped to that. At 0.5 the tint is halfway, (0.315, 0.325,
  // 0.385), with alpha staying at 0.5.
  const Color tint(glm::mix(kDay, kNight, std::clamp(surroundings().night, 0.f, 1.f)), 0.5f);
  for (Particles* const clouds : skyFog->getBelow<Particles>())
    if (Material* const material = clouds->material()) material->set("_TintColor", tint);
}

// The mark goes with the way to it, however that ends.
void Load::updateTarget() {
  constexpr float kThere = 10;
  if (!arrowTarget) {
    arrowTarget = instantiate("map/icon/icon/iconBlue");
    hideArrowTarget();
  }
  const Mirel* const own = Mirel::own();
  // A hidden mark leaves before isOnWay_ is touched, so the flag changes only while there is
  // something to hide.
  if (!arrowTarget || !arrowTarget->activeSelf() || !own || !own->gameObj) return;
  const auto isNear = [&](Vec3 place) { return glm::distance(place, arrowTarget->position()) < kThere; };
  // On the way means setting out, or walking to a goal within 10 units of the mark; a walk to
  // somewhere else doesn't count.
  const bool isOn = own->isSettingOut() || (own->isWaitMove && isNear(own->GetGoal()));
  const bool wasOn = std::exchange(isOnWay_, isOn);
  // Two things hide the mark: coming within 10 units of it, or a way that was on in the last step
  // and is off now. A walk broken off 40 units away hides it by the second.
  if (isNear(own->GetPosition()) || (wasOn && !isOn)) hideArrowTarget();
}

void Load::ShowBlueIcon(Vec3 position) {
  // The mark is made by updateTarget(); before its first run there is nothing to move and the call
  // does nothing.
  if (!arrowTarget) return;
  arrowTarget->setPosition(position);
  arrowTarget->setActive(true);
  isOnWay_ = false;  // for a moment it still goes where it went before
}

void Load::hideArrowTarget() {
  if (arrowTarget) arrowTarget->setActive(false);
}

// --- People

std::vector<Mirel*> Load::everybody() const {
  std::vector<Mirel*> all;
  if (Mirel::own()) all.push_back(Mirel::own());
  for (auto& each : listPlayer) all.push_back(each.get());
  return all;
}

Mirel* Load::getMirel(int32_t id) const { return Place::gI().getMirel(id); }

void Load::AddPlayer(std::unique_ptr<Mirel> mirel) {
  // Ids stay unique in the list: a newcomer whose id is known already, the own one too, is
  // destroyed here with its pointer.
  if (getMirel(mirel->ID)) return;
  // A zero position means the place isn't known yet, and createBody() is told so.
  mirel->body.createBody(mirel->position == Vec3(0));
  // isThere() gets the character once it is in the list, so a lookup by its id finds it by then.
  isThere(*listPlayer.emplace_back(std::move(mirel)));
}

void Load::removePlayer(int32_t id) {
  const auto found =
      std::find_if(listPlayer.begin(), listPlayer.end(), [&](auto& each) { return each->ID == id; });
  if (found == listPlayer.end()) return;
  // Announced while the person is still in the list, so that handlers can look him up. They must
  // not change listPlayer, because `found` is used right after.
  reach(Moment::PlayerGone, id);
  // The local pointer keeps the character alive after it has left the list, until its own
  // removePlayer() is done.
  const std::unique_ptr<Mirel> gone = std::move(*found);
  listPlayer.erase(found);
  gone->removePlayer();
}

void Load::removeAllPlayer() {
  // Those still waiting for a body are forgotten first, or they would appear on the next map. The
  // screen isn't made just for this.
  if (auto* world = singleIfMade<GameScr>()) world->forgetComing();
  while (!listPlayer.empty()) removePlayer(listPlayer.back()->ID);
}

// The own character outlives the map, so he only sheds what ties him to it: particles, the walk,
// the parent object and the circles.
void Load::removePlayer() {
  removeAllPlayer();
  if (!Mirel::own()) return;
  Mirel::own()->effect.deleteParticleAction();
  Mirel::own()->resetMove();
  if (Mirel::own()->gameObj) Mirel::own()->SetParentObj(nullptr);  // a seat goes with its map
  Mirel::own()->tag.destroyCircleDance();
  Mirel::own()->tag.destroyCircleWaitRoom();
}

void Load::resetActionPlayer() {
  for (auto& each : listPlayer) each->resetAction();
  if (Mirel::own()) Mirel::own()->resetAction();
}

void Load::showHideNamePlayer(bool isShow) {
  areNamesShown = isShow;
  for (Mirel* each : everybody()) each->tag.showName(isShow);
}

void Load::ShowPlayers(bool value) {
  Mirel::playerHold().setActive(value);
  Mirel::carHold().setActive(value);
  Pet::petHold().setActive(value);
}

// Cars come anew, too. They stand where they stood, and whoever rode in one sits in it again.
void Load::reLoadAllPartModel() {
  // The yaw is cut to a whole number, so 89.7 becomes 89.
  const auto yawOf = [](const CarObj& car) { return int(car.object().euler().y); };
  // Seats and cars are noted before any car goes, because a rider's place is read from the car,
  // which may belong to somebody else in the list.
  std::vector<std::pair<Mirel*, Mirel::CarAction>> riders;
  for (Mirel* each : everybody())
    if (const CarObj* const car = each->isIncar ? CarObj::of(each->IDCar) : nullptr)
      riders.push_back({each,
                        {.owner = each->IDCar,
                         .seat = each->IDSeat,
                         .action = each->standAction,
                         .pos = car->object().position(),
                         .angle = yawOf(*car)}});
  // Where a parked car stands is read before its model is removed, and the car is then put back at
  // the same place.
  for (Mirel* each : everybody()) {
    const bool hasParked = each->car && each->car->isActive();
    const Vec3 place = hasParked ? each->car->object().position() : Vec3(0);
    const int yaw = hasParked ? yawOf(*each->car) : 0;
    each->body.removeModelPartAll();
    each->car = nullptr;  // not the one that goes
    if (hasParked) each->SetParkedCar(place, yaw);
  }
  // Riders sit down only after the loop above has gone through everybody, since the owner of their
  // car may come later in the list than they do.
  for (const auto& [who, ride] : riders) {
    who->forceMove = true;
    who->tellsPlace = false;  // it hasn't got out
    who->SetInfoIncar(ride, true);
  }
}

void Load::ClearPlayerInCar(int32_t idCar) {
  // IDCar holds the id of the car's owner, so this finds whoever is in that car, wherever he
  // stands in the list.
  for (Mirel* each : everybody())
    if (each->IDCar == idCar) each->OutCar();
}

void Load::setFree(const Object& thing) {
  // Whoever hangs below the thing would be destroyed along with it.
  for (Mirel* each : everybody())
    if (each->gameObj && each->gameObj->isBelow(thing)) each->SetParentObj(nullptr);
}

// --- Seats

int16_t Load::freeChair(int16_t first) const {
  while (listChairs.contains(first)) ++first;
  // The first gap counts, not the end: with 200, 201 and 203 taken, asking from 200 gives 202.
  return first;
}

ChairObj& Load::addChair(std::unique_ptr<ChairObj> chair) {
  // std::move() alone moves nothing yet, so chair->ID can still be read for the key. A chair with
  // the same id is destroyed by the assignment, and pointers to it end there.
  return *(listChairs[chair->ID] = std::move(chair));
}

ChairObj& Load::addChair(int16_t id, int num, const std::string& name, int16_t action, int w,
                         Object& gameObj) {
  // The object's name takes in its tag and id: tag "chair", id 3 and name "bench" give
  // "chair_3_bench". Things tagged "stableItem" keep their names.
  if (gameObj.tag != "stableItem") gameObj.name = gameObj.tag + "_" + std::to_string(id) + "_" + gameObj.name;
  ChairObj& chair = addChair(std::make_unique<ChairObj>(id, num, w, &gameObj));
  chair.name = name;
  chair.action = action;
  // A new chair knows of nobody, so seats that are taken have to be marked again or they would
  // pass for free.
  for (Mirel* each : everybody())  // who sat there before it was made anew
    if (each->IDChair == id) chair.setSitable(each->IDSeat, true, each);
  return chair;
}

ChairObj* Load::getChairObj(int id) const {
  const auto found = listChairs.find(id);
  return found == listChairs.end() ? nullptr : found->second.get();
}

void Load::resetAllChair() {
  for (auto& [id, each] : listChairs) each->reset();
}

Vec3 Load::RayCastToY(Vec3 pos) { return Base::RaycastToGround(pos, 500, 1000); }
