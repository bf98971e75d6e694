/*
 * Runs a bus ride as a small state machine, driven by the moments and the portal registered below.
 * loadBus checks whether a ride may begin, puts the bus at the map's stop and leaves it in Called.
 * Each updateBus then carries it on through Stopping, Waiting and Departing, mostly by asking
 * whether the present clip still plays. An arriving ride lets the character out once the bus has
 * stopped, and a leaving one ends by exiting the game screen. isJoinBus guards it all: while it is
 * set no second ride begins, and without it updateBus does nothing.
 */
#include "client/world/Bus.h"

#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/data/assetIds.h"
#include "client/net/ParkService.h"
#include "client/pets/PetManager.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/world/Arrival.h"
#include "client/world/CameraPlayer.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/MiniMapScr.h"
#include "client/world/Portals.h"
#include "client/world/Weather.h"
#include "client/world/loadingView.h"
#include "engine/animation/Animation.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"

using namespace engine;

static constexpr const char *kDriveUp = "run 0", *kDriveAway = "run 1";

static const Portals portals{{"bus", [] { Bus::gI().loadBus(Bus::Leaving); }}};
static const At restart(Moment::RestartMap, [] { Bus::gI().clearData(); });
static const At left(Moment::PlaceLeft, [] { Bus::gI().end(); });
static const At stands(Moment::MapStands, [] { Bus::gI().loadBus(Bus::Arriving); });
static const At step(Moment::WorldRides, [] {
  Bus::gI().updateBus();
  Bus::gI().restView();
});
static const At shown(Moment::ViewEnds, [] { Bus::gI().hidePassenger(); });

static Object* stopOn(const Object& map) {
  if (Arrival::gI().BUS_STATE != 0)
    if (Object* const other = map.find("posBus1")) return other;
  return map.find("posBus");
}

// The stop may say where those go who get off. Others go straight away from the road.
static Vec3 beforeDoor(const Object& stop, const Object& door) {
  constexpr float kFromDoor = 62;
  if (const Object* const point = stop.find("posJoin")) return point->position();
  // With the door at x 100 they go to 38 in state 1, and to 162 otherwise.
  const float side = Arrival::gI().BUS_STATE == 1 ? -1.f : 1.f;
  return door.position() + Vec3(side * kFromDoor, 0, 0);
}

void Bus::loadBus(Ride ride) {
  MiniMapScr& overview = MiniMapScr::gI();
  // The exchange uses up isJoin at every call, even one that is then refused. isFromMiniMap is
  // cleared only once the ride has passed the next check.
  const bool isCalled = std::exchange(overview.isJoin, false) && overview.isFromMiniMap;
  if (isJoinBus || (ride == Arriving && !isCalled)) return;
  overview.isFromMiniMap = false;
  const auto& map = Load::gI().mapObject;
  const Object* const stop = map ? stopOn(*map) : nullptr;
  if (!stop || !Mirel::own()) return;
  // One model serves later rides too, as end() only hides it.
  if (!bus_)
    if (const TemplatePtr model =
            AssetManager::gI().LoadAsset(AssetKind::HouseModel, std::to_string(assetIds::kBus), true)) {
      bus_ = instantiate(*model);
      bus_->name = "BUS_model";
      door_ = bus_->findDeep("diemdau_xebus");
    }
  if (!bus_ || !door_) return;
  typeBus_ = ride;
  stateBus_ = Called;
  timeJoinBus_ = 0;
  isJoinBus = true;
  const Vec3 place = stop->position();
  bus_->setPosition({place.x, 0, place.z});
  bus_->setRotation(stop->rotation());
  goal_ = beforeDoor(*stop, *door_);
  if (ride == Arriving) Arrival::gI().stand(goal_);  // from there the view sees it come
}

// Not before the loading view has gone: there the character is to be seen.
void Bus::hidePassenger() {
  // The state is checked because this also runs when the loading view ends: by then the character
  // may have got off, and must stay visible.
  if (isJoinBus && typeBus_ == Arriving && stateBus_ <= Stopping && Mirel::own())
    Mirel::own()->body.hideModel();
}

void Bus::driveUp() {
  bus_->setActive(true);
  bus_->need<Animation>().play(kDriveUp);
  stateBus_ = Stopping;
  hidePassenger();
}

void Bus::updateBus() {
  constexpr float kWaits = 1.2f;
  if (!bus_ || !Mirel::own()) isJoinBus = false;
  if (!isJoinBus) return;
  if (stateBus_ == Called) return driveUp();
  auto& clips = bus_->need<Animation>();
  // The step in which the clip is found finished still has the state Stopping, so the walk to the
  // door or the getting off happens once. Later steps only add up the wait. A leaving bus departs
  // in that same step, an arriving one after more than 1.2 seconds.
  if (stateBus_ != Departing) {
    if (clips.isPlaying(kDriveUp)) return;
    if (stateBus_ == Stopping && typeBus_ == Leaving) Mirel::own()->SetMoveTo(door_->position(), -1, false);
    if (stateBus_ == Stopping && typeBus_ == Arriving) arrive(*Mirel::own());
    stateBus_ = Waiting;
    timeJoinBus_ += kStepSeconds;
    if (timeJoinBus_ > kWaits || typeBus_ == Leaving) driveAway();
    return;
  }
  if (typeBus_ == Leaving) {
    Mirel::own()->body.hideModel();
    Weather::gI().clearWeather();
  }
  if (clips.isPlaying(kDriveAway)) return;
  end();
  if (typeBus_ == Leaving) GameScr::gI().exit();
}

// The others don't see this bus, but they see him appear at its door and walk from there.
void Bus::arrive(Mirel& own) {
  own.body.showModel();
  // The place taken may differ from the one asked for. It is kept in goal_, since restView
  // compares the character's goal with it.
  goal_ = Arrival::gI().takePlace(goal_);
  const Vec3 door = door_->position();
  placeOwn(door);
  ParkService::gI().doMove(door, kToViewer);
  own.SetMoveTo(goal_, kToViewer, false);
  ParkService::gI().doMove(goal_, float(own.nextAngle));
  PetManager::gI().resetPosAllPet();
}

// The view has waited where the passenger goes, and rests until he is there.
void Bus::restView() const {
  const Mirel* const own = Mirel::own();
  const bool isGettingOut = typeBus_ == Arriving && own && own->isWaitMove && own->GetGoal() == goal_;
  // Each step renews a rest of two steps, so it can't run out between two calls. Once the
  // character is there, the camera follows again by itself.
  if (CameraPlayer* const camera = CameraPlayer::gI(); camera && isGettingOut) camera->rest(2 * kStepSeconds);
}

void Bus::driveAway() {
  bus_->need<Animation>().play(kDriveAway);
  timeJoinBus_ = 0;
  stateBus_ = Departing;
}

void Bus::end() {
  isJoinBus = false;
  if (bus_) bus_->setActive(false);
}

void Bus::clearData() {
  if (bus_) bus_->destroy();
  isJoinBus = false;
}
