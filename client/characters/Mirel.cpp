/*
 * Runs a person's physics step and holds the own character, which is made, replaced and removed
 * here. Wishes to walk or act are stored by PrepairMove and queueAction and carried out by
 * doWhatWaits, a walk before an act. The clear methods ask the server to end what the own
 * character does, while resetAction ends it on this side for anybody. Leaving a place keeps the
 * character, and removePlayer takes its models away too.
 */
#include "client/characters/Mirel.h"

#include <memory>

#include "client/base/layers.h"
#include "client/characters/Place.h"
#include "client/data/GameData.h"
#include "client/data/tables/AnimTable.h"
#include "client/net/Answer.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/net/Session.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "engine/core/Loop.h"
#include "engine/physics/Physics.h"

using namespace engine;

// After setting out, neither a new goal nor a queued act is taken up for this long.
static constexpr float kBetweenMoves = 1;  // seconds

Mirel::Mirel(int32_t id, std::string name) {
  ID = id;
  this->name = std::move(name);
}

Mirel::~Mirel() {
  if (child) child->resetFollow();  // it asks who this is, which only a whole one can answer
}

// --- The own character

namespace {

// This is the owner; Canvas has a reference, through which own() finds it.
struct Own {
  std::unique_ptr<Mirel> mirel;
};

}  // namespace

Mirel* Mirel::own() { return Canvas::gI().mirel.get(); }

Mirel& Mirel::makeOwn(int32_t id, std::string name) {
  removeOwn();
  auto& mirel = single<Own>().mirel;
  mirel = std::make_unique<Mirel>(id, std::move(name));
  Canvas::gI().mirel = *mirel;
  return *mirel;
}

void Mirel::removeOwn() {
  auto& mirel = single<Own>().mirel;
  // Must come before the destructor, while partner, seat and body can still be untied.
  if (mirel) mirel->removePlayer();
  mirel.reset();
}

static const At restart(Moment::RestartPlayers, [] { Mirel::removeOwn(); });
static const At placeLeft(Moment::PlaceLeft, [] {
  if (Mirel::own()) Mirel::own()->leavePlace();
});

// Behind another screen it stands, and for the others too.
static void stopOwn() {
  Mirel* const own = Mirel::own();
  if (!own || !own->gameObj) return;
  // Drops a goal that it has not set out for, even when it stands still now.
  own->PrepairMove(Vec3(0));
  if (!own->isWaitMove) return;
  // Otherwise ending the walk here could still lead through the portal.
  own->moveToJoin.clear();
  const Vec3 here = own->GetPosition();
  own->SetMoveTo(here, own->GetLookAngle(), false);
  ParkService::gI().doMove(here, float(own->GetLookAngle()));
}

bool Mirel::turnBack() {
  // Read before stopOwn, which clears both. A walk led by a scene does not count.
  const bool isOnTheWay = (isWaitMove && !isControlByAction) || isSettingOut();
  if (isOnTheWay) stopOwn();
  return isOnTheWay;
}
static const At shown(Moment::ScreenCharacter, stopOwn);
static const At shownToo(Moment::ScreenCharacterKept, stopOwn);

bool Mirel::searchesWay() const { return Canvas::gI().mirel && ID == Canvas::gI().mirel->ID; }

bool Mirel::isAhead() const { return isOwn() && Answer::isOver(); }

void Mirel::tellMove(Vec3 to) { ParkService::gI().doMove(to, float(lookAngle)); }

bool Mirel::fetchClip(const std::string& name) {
  return GameData::gI().anims->AddAnimTo(*gameObj, name, gender == BOY ? GameData::BOY : GameData::GIRL);
}

// --- Where it hangs

Object& Mirel::hold() const { return playerHold(); }

Object& Mirel::playerHold() {
  struct Players {
    Ref<Object> hold;
  };
  auto& hold = single<Players>().hold;
  if (!hold) hold = Object::make("Players");
  return *hold;
}

// --- Each physics step

void Mirel::update() {
  if (!gameObj) return;
  Base::update();
  // Before doWhatWaits, since a car that has come queues an act, which can then begin in the same
  // step.
  retryCar();
  doWhatWaits();
  doQuest();
  playWithPet();
  tellPlace();
  body.updateLoadObject();
  tag.AutoChat();
}

// Does one thing a step: the pause runs first, then a waiting walk, and an act only when it no
// longer walks.
void Mirel::doWhatWaits() {
  if (moveDelay_ > 0) {
    moveDelay_ -= kStepSeconds;
  } else if (isSettingOut()) {
    setOut();
  } else if (!isWaitMove && nextAct_ != 0) {
    SetNextAction(std::exchange(nextAct_, 0), nextActAngle_);
  }
}

// Holds one goal, so a later one replaces it; Vec3(0) means none.
void Mirel::PrepairMove(Vec3 pos, std::string portal) {
  posPreMove_ = pos;
  portalPreMove_ = std::move(portal);
}

void Mirel::setOut() {
  constexpr float kThere = 2;
  const Vec3 goal = std::exchange(posPreMove_, Vec3(0));
  SetMoveTo(goal, -1, true);
  tellsPlace = false;
  moveDelay_ = kBetweenMoves;
  moveToJoin = std::exchange(portalPreMove_, {});
  // Already within 2 units no walk begins, so no arrival would open the portal; it joins at once.
  if (!isWaitMove && !moveToJoin.empty() && glm::distance(GetPosition(), goal) < kThere)
    Place::gI().doJoin(std::exchange(moveToJoin, {}));
}

// One act fits in here. An act of 0 empties the place, as OutCar does.
void Mirel::queueAction(int16_t act, int16_t angle) {
  nextAct_ = act;
  nextActAngle_ = angle;
}

// Tells whether it was put there directly. On false it has not been moved and the food is gone; a
// queued act is dropped either way.
bool Mirel::isSetDown(Vec3 pos, int angle) {
  nextAct_ = 0;
  if (!forceMove) {
    removePartFood();
    return false;
  }
  setPosition(pos);
  if (angle != -1 && gameObj) {
    setAngle(angle);
    // UpdateAction turns it to nextAngle before the next action, so an older angle there would
    // undo this one.
    nextAngle = angle;
  }
  if (!isShowModel) body.showModel();
  forceMove = false;
  return true;
}

void Mirel::RayCastToY() {
  constexpr float kAbove = 50, kDeep = 100;
  if (!gameObj) return;
  const Vec3 place = gameObj->position();
  // From 50 above and 100 deep, it finds ground down to 50 below the feet.
  const auto ground = rayCast({place + kUp * kAbove, -kUp}, kDeep, layerMask(layers::Ground));
  if (!ground || (ground->object->tag != "floor" && ground->object->tag != "water")) return;
  // The first measurement also puts it on the ground; later ones just note the height.
  if (currentY == kNotMeasured) {
    gameObj->setPosition({place.x, ground->point.y, place.z});
    if (!isOwn()) resetPath();
  }
  currentY = ground->point.y;
}

void Mirel::updateRotateMirel() {
  constexpr float kDegreesAPixel = -0.5f;
  if (gameObj && Canvas::gI().isPointerDrag) Rotate(Canvas::gI().mouseDelta.x * kDegreesAPixel);
}

std::vector<Ref<Object>> Mirel::wearEffect(Object& effect) { return body.AddEquipment(effect); }

// --- Before something else begins

void Mirel::standUp(Vec2 pos) { ParkService::gI().setAction(IDChair, IDSeat, -1, pos); }

void Mirel::clearQuestAndFood() {
  setActionQuest(-1);
  food.isOrderFood = false;
  removePartFood();
}

// On false the caller must not go on: it is still on a moving thing, and the request to stop has
// only been sent.
bool Mirel::clearActionBeforeDoSomething() {
  if (!isOwn()) return true;
  if (isOnDynamicObj) {
    Place::gI().askStopInteract();
    return false;
  }
  clearQuestAndFood();
  return true;
}

bool Mirel::clearActionBeforeChangeMap() {
  if (!isOwn()) return true;
  if (isOnDynamicObj) {
    Place::gI().askStopInteract();
    return false;
  }
  clearQuestAndFood();
  if (IDInteract != -1) ParkService::gI().clearInteract(IDInteract);
  const Vec3 place = GetPosition();
  // The server gets the place on the ground, x and z without the height.
  if (isSitOnSomeThing()) standUp({place.x, place.z});
  parent = nullptr;
  return true;
}

void Mirel::clearAllAction() {
  if (!isOwn()) return;
  clearQuestAndFood();
  // IDInteract is emptied with the request, so a second call does not send it again.
  if (IDInteract != -1) ParkService::gI().clearInteract(std::exchange(IDInteract, -1));
  if (isSitOnSomeThing()) standUp({});
  parent = nullptr;
  nextAction = 0;
}

// The three endings come first, because they read the car, seat and partner that the assignment
// wipes. OutCar also gives back the standAction from before the ride, which becomes the action
// below.
void Mirel::resetAction() {
  OutCar();
  getUp();
  endTogether();
  static_cast<Doing&>(*this) = {};
  nextAct_ = 0;
  effect.hideParticleAction();
  action = standAction;
  if (isSwimming()) setMoveStandAction(TYPE_SWIM);
}

// Whatever it did there ends, as it does for the server.
void Mirel::leavePlace() {
  tellsPlace = false;
  // Neither a waiting walk nor its portal may be carried into the next place.
  PrepairMove(Vec3(0));
  moveToJoin.clear();
  clearQuestAndFood();
  food = {};
  SetDefaultAction(TYPE_WALK);
  resetAction();
}

// Its models, links and seat are left in order for those who stay.
void Mirel::removePlayer() {
  // A copy, since the link may be cut by leavePartner. The partner's IDInteract outlasts the
  // action and has to be emptied separately.
  if (const Ref<Base> partner = toPlayer) {
    leavePartner();
    partner->IDInteract = -1;
  }
  // Before the models go, since OutCar still moves the body.
  resetAction();
  effect.deleteParticleAction();
  clothes.removePartAll(false);
  body.removeModel();
}
