/*
 * Moves a character step by step and sets out, ends or shares its way. SetMoveTo frees it from car
 * and seat and fills the walk with points; update then advances it, and on arrival turns it before
 * the walk counts as over. Whoever follows another skips those steps, as its model hangs at the
 * other's. Links to others run both ways, parent with child and toPlayer with toPlayer, so both
 * ends have to be undone together.
 */
#include "client/characters/Base.h"

#include <cmath>

#include "client/base/MyMath.h"
#include "client/characters/ActionManager.h"
#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/characters/rest.h"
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
  // The shorter way round: from 350 to 10 this gives 20, so the first step turns to 356.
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
    // The name is emptied as it is used, since this branch runs again in each step until the turn
    // is done.
    if (!moveToJoin.empty()) Place::gI().doJoin(std::exchange(moveToJoin, {}));
    // The first step after arrival hands the angle over and leaves -1, which SetLookAngle ignores
    // in the steps that follow.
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
  // Both tests compare with the present way of moving, so nothing is sent while it already suits
  // the ground.
  if (ground->object->tag == "floor" && isSwimming()) change(TYPE_WALK);
  if (ground->object->tag == "water" && !isSwimming()) change(TYPE_SWIM);
}

// --- Setting out

void Base::SetMoveTo(Vec3 pos, int angle, bool isSendMove) {
  OutCar();
  if (IDChair == -1 && gameObj && gameObj->parent() != &hold()) SetParentObj(nullptr);
  constexpr int kKeepsSeats = 103;
  Vec3 from = GetPosition();
  if (IDChair != -1 && Place::gI().mapCurrent() != kKeepsSeats) setOutFromSeat(from, pos);
  if (isSetDown(pos, angle)) return;
  static_cast<Before&>(*this) = {};
  // Must come before nextAction is cleared below, since a ride still queued there is begun now.
  takeAlong();

  walk.clear();
  if (!gameObj) return;
  isSendMove_ = isSendMove;
  walk.begin(findWay(from, pos));
  // This sets actionFollow to -1, so the lookup below finds no shared action for one that breaks
  // away.
  if (parent) resetFollow();

  const auto follow = GameData::gI().actions->getActionInfo(actionFollow);
  if (!follow && toPlayer) leavePartner();
  nextAction = 0;
  action = follow && follow->IDActionMove != -1 ? follow->IDActionMove : moveAction;

  const auto& points = walk.wayPoints();
  // With three points the angle is that from the second, index 1, to the goal.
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
  // Without a search the way is one straight leg from the model's position, and the given start is
  // not used.
  if (!searchesWay()) return {GetPosition(), goal};
  std::vector<Vec3> way = Place::gI().findPath(from, goal);
  // Farther than 20 units a failed search leaves just the starting points. If both are the same,
  // that is one point, and SetMoveTo lets it stand.
  if (way.empty() && glm::distance(from, goal) <= kShortWay) way = {goal};
  for (const Vec3 start : {from, GetPosition()})
    if (way.empty() || way.front() != start) way.insert(way.begin(), start);
  return way;
}

// The way begins at the place before the seat. From a moving object, and on the map with the rides, it also
// ends there.
void Base::setOutFromSeat(Vec3& from, Vec3& goal) {
  constexpr int kRides = 501;
  if (SeatObject* const seat = Place::gI().getChairObj(IDChair)) {
    const Vec3 before = seat->getPosJoin(IDSeat);
    if (Place::gI().mapCurrent() == kRides || isOnDynamicObj)
      goal = before;
    else if (isSitOnSomeThing())
      from = before;
  }
  // getUp clears IDChair and IDSeat, so the place before the seat had to be read above.
  getUp();
}

void Base::getUp() {
  if (IDChair == -1) return;
  // The character's own ids are reset at once; what follows works on this copy.
  const Seated left = leaveSeat();
  SetParentObj(nullptr);
  SeatObject* const seat = Place::gI().getChairObj(left.IDChair);
  if (!seat) return;
  if (nextAction == seat->action) nextAction = 0;
  seat->setSitable(left.IDSeat, false, nullptr);
}

void Base::resetMove() { resetPath(); }

void Base::resetPath() {
  if (isWaitMove && nextAction == 0) nextAngle = -1;  // so it would have stood at the end of the way
  walk.clear();
  if (posTemp) posTemp->pos = {};
  isWaitMove = false;
}

// --- Ways to stand and move

void Base::SetDefaultAction(int16_t type) {
  const auto& sets = ActionManager::gI().listActionDefault;
  // An unknown type, or a list not filled yet, changes nothing.
  if (type < 0 || size_t(type) >= sets.size()) return;
  const ActionDefault& set = sets[size_t(type)];
  SetDefaultAction(set.actionIdle, set.actionMove_type, set.v);
  defaultActionType = type;
}

void Base::SetDefaultAction(int16_t stand, int16_t move, float speed) {
  // While an action waits for its end, the queued one is exchanged instead. If standing changes
  // from 1 to 7, a character in action 1 goes over to 7, and one in action 9 keeps it. The
  // comparisons need the old values, so the members are set after them.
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

// --- With others

void Base::endTogether() {
  if (parent) resetFollow();
  if (child) child->resetFollow();
  const Ref<Base> partner = std::exchange(toPlayer, nullptr);
  isPlayer2 = isWaitAnim = isWaitAction = false;
  // The partner may have turned to someone else; then it is left alone.
  if (partner && partner->toPlayer.get() == this) partner->stayAlone();
}

void Base::stayAlone() {
  toPlayer = nullptr;
  CancelWaitAction();
  nextAction = restAction(*this);
  if (IDChair == -1) return resetFollow();
  isPlayer2 = false;
  if (gameObj && gameObj->parent() != &hold()) gameObj->setLocalPosition({0, gameObj->localPosition().y, 0});
}

void Base::leavePartner() {
  // Worked out first, because endTogether clears toPlayer.
  const bool isHeard = toPlayer->IDChair == -1 && (isOwn() || toPlayer->isOwn());
  endTogether();
  if (isHeard) ParkService::gI().setAction(-1, -1, -1, {});
}

void Base::SetFollow(Base& mir, int16_t act) {
  // Has to come first: it resets the action and actionFollow of mir, which are set anew below.
  if (mir.child) mir.child->resetFollow();
  parent = mir;
  actionFollow = act;
  SetParentObj(mir.gameObj.get());
  mir.action = mir.actionFollow = act;
  mir.child = *this;
}

void Base::resetFollow() {
  SetParentObj(nullptr);
  // Without a parent only its own state goes back to standing. The parent is reset through this
  // link, so the link is cut last.
  if (parent) {
    if (parent->isOwn()) Mirel::own()->tellsPlace = true;  // others may see its walk end elsewhere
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
