#include "client/characters/Base.h"

#include <cmath>

#include "client/base/MyMath.h"
#include "client/characters/ActionManager.h"
#include "client/characters/Place.h"
#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "engine/physics/Physics.h"

using namespace engine;

static constexpr float kTurnInStep = 6;  // degrees
static constexpr float kShortWay = 20;   // so far it goes straight on where there is no way

void Base::update() {
  if (parent) return;  // it hangs at the one that it follows
  UpdateMove();
  if (!parentObj) UpdateRotation();
  UpdateAction();
}

void Base::UpdateRotation() {
  const float yaw = gameObj->euler().y;
  if (std::abs(yaw - float(lookAngle)) <= 1) return;
  const float turn = std::remainder(float(lookAngle) - yaw, 360.f);
  const float to = std::abs(turn) < kTurnInStep ? float(lookAngle) : yaw + std::copysign(kTurnInStep, turn);
  gameObj->setEuler({0, to, 0});
}

void Base::UpdateMove() {
  if (!isWaitMove) return;
  if (!walk.hasArrived()) {
    const auto leg = walk.step();
    if (leg && isSendMove_) tellMove(*leg);
  } else {
    if (!moveToJoin.empty()) Place::gI().doJoin(std::exchange(moveToJoin, {}));
    SetLookAngle(std::exchange(nextAngle, -1));
    if (isRotated()) {
      action = actionFollow != -1 ? actionFollow : standAction;
      isWaitMove = false;
    }
  }
  if (isOwn()) checkGround();
}

void Base::checkGround() {
  const auto ground = RaycastToGround(GetPosition());
  if (!ground) return;
  const auto change = [this](int16_t type) {
    SetDefaultAction(type);
    GlobalService::gI().changeMoveOther(type);
  };
  if (ground->object->tag == "floor" && isSwimming()) change(TYPE_WALK);
  if (ground->object->tag == "water" && !isSwimming()) change(TYPE_SWIM);
}

// --- Setting out

void Base::SetMoveTo(Vec3 pos, int angle, bool isSendMove) {
  OutCar();
  if (IDChair == -1 && gameObj && gameObj->parent() != &hold()) SetParentObj(nullptr);
  constexpr int kKeepsSeats = 103;
  Vec3 from = GetPosition();
  if (IDChair != -1 && Place::gI().mapCurrent() != kKeepsSeats) leaveSeat(from, pos);
  if (isSetDown(pos, angle)) return;
  takeAlong();

  walk.clear();
  if (!gameObj) return;
  isSendMove_ = isSendMove;
  walk.begin(findWay(from, pos));
  if (parent) resetFollow();

  nextAction = 0;
  action = moveAction;
  const auto follow = GameData::gI().actions->getActionInfo(actionFollow);
  if (follow && follow->IDActionMove != -1) action = follow->IDActionMove;
  if (!follow && toPlayer) leavePartner();

  const auto& points = walk.wayPoints();
  nextAngle = angle != -1 ? angle : MyMath::Angle(pos - points[points.size() > 1 ? points.size() - 2 : 0]);
  if (points.size() > 1)
    isWaitMove = true;
  else
    action = standAction;
}

// Whoever is to carry another one and walks off takes him along. All clients agree on that, however far each
// of them was with it.
void Base::takeAlong() {
  const auto next = GameData::gI().actions->getActionInfo(nextAction);
  if (next && next->isRide() && !isPlayer2 && gameObj && toPlayer && toPlayer->gameObj) DoNextAction();
}

std::vector<Vec3> Base::findWay(Vec3 from, Vec3 goal) const {
  if (!searchesWay()) return {GetPosition(), goal};
  std::vector<Vec3> way = Place::gI().findPath(from, goal);
  if (way.empty() && glm::distance(from, goal) <= kShortWay) way = {goal};
  for (const Vec3 start : {from, GetPosition()})
    if (way.empty() || way.front() != start) way.insert(way.begin(), start);
  return way;
}

// The way begins at the place before the seat. From a moving object, and on the map with the rides, it also
// ends there.
void Base::leaveSeat(Vec3& from, Vec3& goal) {
  constexpr int kRides = 501;
  if (SeatObject* const seat = Place::gI().getChairObj(IDChair)) {
    const Vec3 before = seat->getPosJoin(IDSeat);
    if (Place::gI().mapCurrent() == kRides || isOnDynamicObj || isWaitDynamicObj)
      goal = before;
    else if (isSitOnSomeThing())
      from = before;
  }
  getUp(nullptr);
}

void Base::getUp(Mirel* who) {
  SeatObject* const seat = Place::gI().getChairObj(IDChair);
  IDChair = -1;
  SetParentObj(nullptr);
  isWaitDynamicObj = isOnDynamicObj = isControlByAction = isWaitChair = isOnActionItem = false;
  if (!seat) return;
  if (nextAction == seat->action) nextAction = 0;
  seat->setSitable(IDSeat, false, who);
}

// Whoever walks away ends what it did with another.
void Base::leavePartner() {
  Base& partner = *toPlayer;
  if (partner.IDChair == -1) {
    partner.isWaitAnim = partner.isWaitAction = false;
    partner.nextAction = partner.standAction;
    if (partner.isWaitMove) partner.action = partner.standAction;
    partner.resetFollow();
    if (isOwn() || partner.isOwn()) ParkService::gI().setAction(-1, -1, -1, {});
    partner.lastAngle = -1;
  } else {
    if (partner.gameObj && partner.gameObj->parent() != &partner.hold())
      partner.gameObj->setLocalPosition({0, partner.gameObj->localPosition().y, 0});
    partner.isWaitAnim = partner.isWaitAction = false;
    partner.actionFollow = -1;
    partner.isPlayer2 = false;
  }
  lastAngle = -1;
  partner.isWaitMove = false;
  partner.toPlayer = toPlayer = nullptr;
  isWaitAnim = isWaitAction = isWaitMove = false;
}

bool Base::setPosTo(float xTo, float yTo) {
  if (!gameObj) return true;
  isWaitMove = true;
  SetMoveTo({xTo, gameObj->position().y, yTo}, -1, false);
  posTemp = Position();
  posTo = Position({xTo, yTo});
  return true;
}

void Base::setPosToItemHouse(float xTo, float yTo, Quat angle) {
  if (isSitOnSomeThing() && isOwn()) {
    ParkService::gI().setAction(IDChair, IDSeat, -1, {});
    isWaitChair = true;
    IDChair = -1;
  }
  posTemp = Position();
  posTo = Position({xTo, yTo});
  posTo->angle = angle;
  posTo->direct = 0;
  action = moveAction;
}

void Base::resetMove() {
  posTo.reset();
  resetPath();
}

void Base::resetPath() {
  walk.clear();
  if (posTemp) posTemp->pos = {};
  isWaitMove = false;
}

// --- Ways to stand and move

void Base::SetDefaultAction(int16_t type) {
  const auto& sets = ActionManager::gI().listActionDefault;
  if (type < 0 || size_t(type) >= sets.size()) return;
  const ActionDefault& set = sets[size_t(type)];
  SetDefaultAction(set.actionIdle, set.actionMove_type, set.v);
  defaultActionType = type;
}

void Base::SetDefaultAction(int16_t stand, int16_t move, float speed) {
  int16_t& changing = isWaitAction ? nextAction : action;
  if (changing == standAction) changing = stand;
  if (changing == moveAction) changing = move;
  standAction = stand;
  moveAction = move;
  v = speed;
  if (!gameObj) return;
  for (const int16_t each : {stand, move})
    if (const auto info = GameData::gI().actions->getActionInfo(each))
      clips.ReadyAnim(info->GetAnimName(false), info->numAnimLoop);
}

// --- Following

void Base::SetFollow(Base& mir, int16_t act) {
  if (mir.child) mir.child->resetFollow();
  parent = mir;
  actionFollow = act;
  SetParentObj(mir.gameObj.get());
  mir.action = mir.actionFollow = act;
  mir.child = *this;
}

void Base::resetFollow() {
  SetParentObj(nullptr);
  if (parent) {
    parent->actionFollow = -1;
    parent->actionSpeed = 0;
    parent->isWaitAction = parent->isPlayer2 = false;
    parent->action = parent->standAction;
    parent->child = nullptr;
  }
  isWaitAction = isPlayer2 = false;
  actionFollow = -1;
  action = standAction;
  parent = nullptr;
}
