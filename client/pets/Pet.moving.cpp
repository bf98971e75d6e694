// Where a pet goes: its owner's client decides.
#include "client/pets/Pet.h"

#include <algorithm>
#include <cmath>

#include "client/base/layers.h"
#include "client/cars/CarObj.h"
#include "client/characters/Mirel.h"
#include "client/net/GlobalService.h"
#include "client/pets/MenuPet.h"
#include "client/pets/PetManager.h"
#include "client/shell/Main.h"
#include "client/world/Bus.h"
#include "client/world/Load.h"
#include "client/world/MapPath.h"
#include "client/world/freePlace.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

using namespace engine;

static Vec3 around(float distance) {
  return {gameClock().random(-distance, distance), 0, gameClock().random(-distance, distance)};
}

bool Pet::checkCanMovePet(Vec3 pos) {
  constexpr float kPerson = 30, kDeep = 60, kLowest = -0.1f;
  const Ray down{pos + kUp * kPerson, -kUp};
  const auto floor = rayCast(down, kDeep, layerMask(layers::Ground));
  if (!floor || floor->object->tag != "floor" || floor->point.y < kLowest) return false;
  if (MapPath::gI().ready && MapPath::gI().GetType(pos) > MapPath::DO_BOI) return false;
  const auto thing = rayCast(down, kDeep, layerMask(layers::Thing));
  return !thing || thing->point.y < floor->point.y || thing->object->isBelow(petHold()) ||
         thing->object->isBelow(Mirel::playerHold());
}

void Pet::setPosition(Vec3 pos, bool raycastY) {
  constexpr int kAbove = 500, kDeep = 1000;
  goal_ = pos;
  timeIdle_ = 0;
  if (gameObj) gameObj->setPosition(raycastY ? RaycastToGround(pos, kAbove, kDeep) : pos);
}

// --- As it looks on the screen: both are seen whole, side by side

static float yawOfView() {
  const auto& main = Main::main();
  return main && main->camera ? main->camera->object().euler().y : 0;
}

// On the ground; 0 is to the right, 180 to the left.
static Vec3 wayOnScreen(float angle) { return fromEuler({0, yawOfView() + angle, 0}) * kRight; }

static float aside(Vec3 from, Vec3 to) { return glm::dot(to - from, wayOnScreen(0)); }

static bool isBeforeOrBehind(Vec3 place, Vec3 whom) {
  constexpr float kWidth = 15;
  return std::abs(aside(whom, place)) < kWidth;
}

static constexpr float kApart = 19.5f;

std::optional<Vec3> Pet::freeBeside(Vec3 whom) {
  const float nearer = gameObj && aside(whom, GetPosition()) < 0 ? 180.f : 0.f;
  std::optional<Vec3> hidden;                     // for want of a better place
  for (const float apart : {kApart, 2 * kApart})  // farther beside a car
    for (const float slant : {0.f, 30.f, -30.f, 60.f, -60.f})
      for (const float side : {0.f, 180.f}) {
        const Vec3 there = whom + wayOnScreen(nearer + side + slant) * apart;
        if (isBeforeOrBehind(there, whom) || isTaken(there) || !checkCanMovePet(there)) continue;
        if (!isHalfHidden(there)) return there;
        if (!hidden) hidden = there;
      }
  return hidden;
}

// Or where he is just now, if he goes on: it comes along.
Vec3 Pet::besideOwner() {
  const Vec3 whom = owner()->GetPosition();
  return owner()->isWaitMove ? whom : freeBeside(whom).value_or(whom + wayOnScreen(0) * kApart);
}

void Pet::comeAlong() {
  if (!isMine() || !owner()->isWaitMove) return;
  const Vec3 goal = owner()->GetGoal();
  closeUp(goal, glm::distance(GetPosition(), goal));
}

// Half to whoever looks and half to its owner.
int Pet::angleAtRest(Vec3 place) {
  constexpr int kHalf = 40;
  const bool isRight = !owner() || aside(owner()->GetGoal(), place) > 0;
  return (int(yawOfView()) + 180 + 360 + (isRight ? kHalf : -kHalf)) % 360;
}

// --- Moves

void Pet::resetPos() {
  resetPath();  // also while its model is still to come: the way lies in another place
  action = standAction;
  if (isIncar || !gameObj || !owner() || !owner()->gameObj) return;  // it rides along
  clearFollow();
  clearActionInteract();
  const Vec3 at = besideOwner();
  setPosition(at);
  setAngle(angleAtRest(at));
  if (isMine()) GlobalService::gI().sendPetMove(IDpet, 0, -1, at);
  comeAlong();
}

void Pet::doMove(Vec3 pos, int angle) {
  if (isMine()) GlobalService::gI().sendPetMove(IDpet, 0, -1, pos);
  walkTo(pos, angle);
}

void Pet::stop() {
  if (action != moveAction) return;
  doMove(GetPosition());
  resetPath();
  action = standAction;
  SetLookAngle(angleAtRest(GetPosition()));
}

// Where no way leads, or a long one, it is at once: somebody has put it behind a fence, or out of the world.
void Pet::walkTo(Vec3 pos, int angle) {
  constexpr float kFar = 400;
  timeIdle_ = 0;
  goal_ = pos;
  if (angle == -1) angle = angleAtRest(pos);
  const float distance = glm::distance(GetPosition(), pos);
  SetMoveTo(pos, angle, false);
  if (distance < kFar && (isWaitMove || distance < 1)) return;
  resetPath();
  action = standAction;
  setPosition(pos);
  setAngle(angle);
}

void Pet::onMove(int8_t kind, int16_t angle, Vec3 pos) {
  constexpr int8_t kTurned = 2;
  if (isOnAction || isIncar) return;
  if (!gameObj) {
    position = pos;
    return;
  }
  walkTo(pos, kind == 0 ? -1 : angle);
  if (kind == kTurned && angle != -1) setAngle(angle);
}

// --- Following

void Pet::setFollow(Follow follow) {
  resetPath();
  clearActionInteract();
  clearFollow();
  follow_ = std::move(follow);
}

void Pet::clearFollow(bool isTold) {
  if (!follow_) return;
  if (isTold && isMine()) GlobalService::gI().clearFollowPet(follow_->IDplayer, follow_->IDpet, IDpet);
  follow_.reset();
  resetPath();
  action = standAction;
}

void Pet::followWhom() {
  constexpr float kAtLeast = 3;  // seconds
  if (!follow_ || !follow_->target) {
    if (typeMove != 0 && owner()->gameObj) updateFollow(typeMove, owner()->GetPosition());
    return;
  }
  Follow& it = *follow_;
  updateFollow(it.type, it.target->position());
  it.time += kStepSeconds;
  if (it.time <= kAtLeast) return;
  const bool isFar = it.farthest > 0 && glm::distance(GetPosition(), owner()->GetPosition()) > it.farthest;
  if (isFar || (it.longest > 0 && it.time > it.longest)) clearFollow();
}

void Pet::updateFollow(int8_t mode, Vec3 target) {
  constexpr int8_t kFollows = 1, kStrolls = 2;
  constexpr float kSetsOut = 2;   // seconds
  constexpr float kTooNear = 15;  // somebody has come so close that its nose would be in a skirt
  if (mode == 0 || Bus::gI().isJoinBus || isOnAction || isTrick() || MenuPet::gI().isAbout(*this)) return;
  const bool stands = action == standAction;
  if (stands) timeIdle_ += kStepSeconds;
  const PetManager& pets = PetManager::gI();
  const float distance = glm::distance(GetPosition(), target);
  const bool isInTheWay = isBeforeOrBehind(GetPosition(), target);
  const bool looksAround = std::fmod(timeIdle_, 1.f) < kStepSeconds;  // once a second
  const bool mayMakeRoom = stands && !owner()->isWaitMove && timeIdle_ > kSetsOut && looksAround;
  const bool spoilsView = mayMakeRoom && (isInTheWay || isTaken(GetPosition()));  // who came sees it only now
  if ((distance > pets.distanceFollow || distance < kTooNear) && timeIdle_ > kSetsOut) {
    if (stands) closeUp(target, distance);
  } else if (const auto side = spoilsView ? freeBeside(target) : std::nullopt) {
    doMove(*side);
  } else if (mode == kStrolls && stands && timeIdle_ > timeRandom_) {
    const Vec3 goal = target + around(pets.distanceFollow);
    if (isBeforeOrBehind(goal, target) || isHalfHidden(goal) || !checkCanMovePet(goal) || isTaken(goal))
      return;
    doMove(goal);
    timeRandom_ = float(gameClock().random(10, 15));
  } else if (mode == kFollows && !stands && distance < pets.distanceStop && !isInTheWay &&
             !isTaken(GetPosition())) {
    stop();
  }
}

// Those of one owner come from the same side, and would all end in one place, or in somebody's legs.
// Nor does one see it behind a car.
bool Pet::isTaken(Vec3 goal) {
  constexpr float kToPeople = 18, kBetween = 14;  // to people it turns its nose
  static constexpr float kHidden[]{20, 40};
  const Vec3 toViewer = fromEuler({0, yawOfView(), 0}) * -kForward;
  const auto isBehindCar = [&](float apart) { return isInCar(goal + toViewer * apart); };
  return isInCar(goal) || std::ranges::any_of(kHidden, isBehindCar) ||
         std::ranges::any_of(
             Load::gI().everybody(),
             [&](const Mirel* each) { return glm::distance(each->GetPosition(), goal) < kToPeople; }) ||
         std::ranges::any_of(PetManager::gI().listPet, [&](const auto& each) {
           return each.get() != this && each->gameObj && glm::distance(each->goal_, goal) < kBetween;
         });
}

// Somebody near would stand before it, or it before him, also if he is not its owner.
bool Pet::isHalfHidden(Vec3 goal) const {
  constexpr float kNear = 45;
  const auto isInLine = [goal](Vec3 other) {
    return glm::distance(other, goal) < kNear && isBeforeOrBehind(goal, other);
  };
  return std::ranges::any_of(Load::gI().everybody(),
                             [&](const Mirel* each) { return isInLine(each->GetPosition()); }) ||
         std::ranges::any_of(PetManager::gI().listPet, [&](const auto& each) {
           return each.get() != this && each->gameObj && isInLine(each->goal_);
         });
}

// Beside whom it follows, or else to the first of some places near him where it can stand.
void Pet::closeUp(Vec3 target, float distance) {
  if (const auto side = freeBeside(target)) return doMove(*side);
  const float stop = PetManager::gI().distanceStop;
  std::vector<Vec3> goals{GetPosition() +
                          (target - GetPosition()) * ((distance - stop) / std::max(distance, 0.1f))};
  for (const Vec3 side : {Vec3(0, 0, stop), Vec3(stop, 0, 0), Vec3(-stop, 0, 0), Vec3(0, 0, -stop)})
    goals.push_back(target + side);
  for (const Vec3 goal : goals)
    if (checkCanMovePet(goal) && !isTaken(goal)) return doMove(goal);
  timeIdle_ = 0;  // it looks again later
}

// --- In cars

// One pet and one baby ride along with their owner, where there is a place for them.
void Pet::getInCar() {
  const Mirel& with = *owner();
  if (isIncar || !with.isIncar || isWaitMove || isOnAction) return;
  const auto kind = isBaby() ? PetManager::Kind::Babies : PetManager::Kind::Pets;
  CarObj* const car = CarObj::of(with.IDCar);
  const int seat = car ? car->GetSeatPetAvailable() : -1;
  if (seat == -1 || PetManager::gI().mainPet(with, kind) != this) return;
  IDCar = with.IDCar;
  IDSeat = int16_t(seat);
  isIncar = true;
  action = standAction;
  car->SetIn(*this, seat, true);
  showHideBoxCollPet(false);
}

void Pet::leaveCar(Vec3 beside) {
  if (!isIncar) return;
  const Seated left = leaveSeat();
  if (CarObj* const car = CarObj::of(left.IDCar)) car->resetSeatPetAvailable(left.IDSeat);
  SetParentObj(nullptr);
  setPosition(beside);
  showHideBoxCollPet(true);
}
