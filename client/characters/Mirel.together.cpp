// What two do together.
#include "client/characters/Mirel.h"

#include "client/base/MyMath.h"
#include "client/base/maps.h"
#include "client/characters/Place.h"
#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"
#include "client/net/ParkService.h"
#include "client/world/Show.h"
#include "client/world/freePlace.h"
#include "engine/core/Clock.h"

using namespace engine;

// Ids above this are not looked up among people's actions in pairUp(), and beginWithPartner()
// moves nobody for them.
static constexpr int16_t kLastOfPeople = ActionInfo::FIRST_OF_PETS - 1;
static constexpr int16_t kOnSeat = -89;
static constexpr float kStep = 10;  // that one of two steps aside

// Nobody moves yet: this works out both places and angles and sends them along with what the other
// is doing now.
void Mirel::RequestActionWith(Mirel& mir2, int16_t act) {
  const auto info = GameData::gI().actions->getActionInfo(act);
  const int type = info && info->loop == 1 ? 2 : 1;
  constexpr int kTime = 7;
  const Vec3 pos2 = mir2.GetPosition(), pos1 = freeBeside(mir2, pos2, mir2.GetLookAngle(), *this);
  const int angle1 = MyMath::Angle(pos2 - pos1);
  // Someone seated keeps looking where he looks; someone standing turns to the one who comes.
  const int angle2 = mir2.isSitOnSomeThing() ? mir2.GetLookAngle() : MyMath::Angle(pos1 - pos2);
  ParkService::gI().setInteract(type, mir2.ID, act, pos2, float(angle2), kTime, mir2.action, pos1,
                                float(angle1));
}

void Mirel::SetActionWith(int16_t act, Base& mir2, Vec3 pos2, int angle2, Vec3 pos1, int angle1) {
  endTogether();
  mir2.endTogether();

  if (pos2 == Vec3(0)) pos2 = mir2.GetPosition();
  if (pos1 == Vec3(0)) {
    pos1 = freeBeside(mir2, pos2, angle2, *this);
    constexpr int16_t kKeepsAngle = 48, kKeepsAngleToo = 49;
    // For these two ids the angle that was handed in stays, which is -1 unless the caller gave
    // one.
    if (act != kKeepsAngle && act != kKeepsAngleToo) angle1 = MyMath::Angle(pos2 - pos1);
    if (!mir2.isSitOnSomeThing()) angle2 = MyMath::Angle(pos1 - pos2);
  }
  SetMoveTo(pos1, angle1, false);
  if (!mir2.isSitOnSomeThing())
    mir2.SetMoveTo(pos2, angle2, false);
  else if (!mir2.parentObj)  // a ride has gone on meanwhile
    mir2.setPosition(pos2);
  // Someone seated got no walk, and so no angle from SetMoveTo(); it is set here for both cases.
  mir2.nextAngle = angle2;
  pairUp(act, mir2);
}

// It has walked on since. Whom it carries comes along, as all others see it; anything else is over.
void Mirel::catchUpWith(int16_t act, Base& mir2) {
  const auto info = GameData::gI().actions->getActionInfo(act);
  if (!info || !info->isRide()) return;
  // The one who carries may be either of the two, depending on their genders. Unless that is the
  // own character, nothing is touched, and both go on as they were.
  Base& leader = info->isLedBySecond(gender, mir2.gender) ? mir2 : *this;
  if (!leader.isOwn()) return;
  endTogether();
  mir2.endTogether();
  pairUp(act, mir2);
  // The pair is linked by now. A leader still under way gets the same goal and angle again; one
  // who stands begins at once.
  if (leader.isWaitMove)
    leader.SetMoveTo(leader.walk.wayPoints().back(), leader.nextAngle, true);
  else
    leader.DoNextAction();
}

// Gives the two their roles. The table may let the second lead, depending on both genders; without
// an entry, and for ids above kLastOfPeople, this one leads. Only the leader gets the action in
// nextAction: the other waits as isPlayer2 until beginWithPartner() hands it over.
void Mirel::pairUp(int16_t act, Base& mir2) {
  const auto info = act <= kLastOfPeople ? GameData::gI().actions->getActionInfo(act) : nullptr;
  const bool otherLeads = info && info->isLedBySecond(gender, mir2.gender);
  Base& leader = otherLeads ? mir2 : *this;
  Base& second = otherLeads ? *this : mir2;
  leader.nextAction = act;
  leader.isWaitAnim = leader.isPlayer2 = false;
  second.isPlayer2 = true;
  toPlayer = mir2;
  mir2.toPlayer = *this;
  // Whichever of the two is the own character, its place is told to the server once all is over,
  // by tellPlace().
  for (Base* const each : {static_cast<Base*>(this), &mir2})
    if (each->isOwn()) own()->tellsPlace = true;
  isWaitAction = mir2.isWaitAction = true;
}

// Afterwards whoever came makes room again. Of several who would at once, one begins by chance. Where each
// stood at the end differs a little between the clients.
void Mirel::tellPlace() {
  constexpr int kSteps = 50;
  const bool isBusy = action != standAction || nextAction != 0 || isWaitForAction || Show::now().placesPeople;
  if (!tellsPlace || isBusy || isWaitMove || toPlayer || parentObj) return;
  // The second of a pair stays where it is, so that the two do not both move aside.
  const Vec3 here = GetPosition(), room = isPlayer2 ? here : freePlace(here, *this);
  if (room != here) {
    // tellsPlace stays set on the way, so the place is looked at again after the walk and told
    // only once there is room.
    if (gameClock().random(0, kSteps) == 0) SetMoveTo(room, GetLookAngle(), true);
    return;
  }
  tellsPlace = false;
  ParkService::gI().tellPlace(here, 0, float(GetLookAngle()));
}

// It leads. Clips are made for a boy and a girl at one place; two of a kind stand apart.
void Mirel::beginWithPartner(const ActionInfo& info) {
  Base& partner = *toPlayer;
  // The partner takes over the leader's action, and what it did until now is queued to follow.
  // toPlayer must be set when this is called.
  partner.nextAction = std::exchange(partner.action, action);
  partner.isWaitAnim = true;
  // Has to come after the exchange, as it may replace both the action and the queued one with
  // eating.
  if (action == ActionInfo::ACTION_SENDFOOD) DoSendFood(ID, partner.ID);

  const auto joinPartner = [&] {
    gameObj->setPosition(partner.gameObj->position());
    setAngle(partner.GetAngle());
  };
  const auto step = [](Base& who, float length) {
    who.gameObj->setPosition(who.gameObj->position() + who.gameObj->forward() * length);
  };
  // Types that are not listed leave both where they stand.
  if (action <= kLastOfPeople) switch (info.type) {
      case ActionInfo::Type_TT_Ghe1:
      case ActionInfo::Type_TT_Ghe2:
        if (action == kOnSeat) {
          joinOnSeat(partner);
          break;
        }
        partner.lastPosition = partner.gameObj->position();
        if (gender != partner.gender) {
          // Kept before joinPartner() overwrites both.
          lastPosition = gameObj->position();
          lastAngle = GetAngle();
          joinPartner();
        } else if (gender == GIRL) {
          // One goes back and the other forward, each by 10 along its own direction.
          step(*this, -kStep);
          step(partner, kStep);
        } else {
          Rotate(180);
          partner.Rotate(180);
        }
        break;
      case ActionInfo::Type_TT_Giuong1:
      case ActionInfo::Type_TT_Giuong2:
        joinPartner();
        break;
      case ActionInfo::Type_Follow:
      case ActionInfo::Type_Follow_Normal:
      case ActionInfo::Type_Follow_Swim:
      case ActionInfo::Type_Follow_Fly:
        partner.SetFollow(*this, action);
        // These are local values, so they count from what SetFollow() has hung the partner on and
        // have to come after it: 10 ahead and turned round to face back.
        partner.gameObj->setLocalPosition({0, 0, disInteract});
        partner.gameObj->setLocalEuler({0, 180, 0});
        actionSpeed = info.actionSpeed;
        break;
    }
  // With loop 1 both flags end up false, even when the two play the same action.
  isWaitAction = info.loop != 1;
  partner.isWaitAction = isWaitAction && partner.action == action;  // who was served eats on
}

// Both sit at one place for it, the girl before the boy.
void Mirel::joinOnSeat(Base& partner) {
  Object& other = *partner.gameObj;
  partner.lastAngle = partner.GetAngle();
  // Free means that it hangs directly under the common parent and not on something that carries
  // it.
  const bool isFree = other.parent() == &hold();
  if (isFree) {
    partner.lastPosition = other.position();
    // Hung on the seat for a moment, so that the local places below count from there. Both are
    // taken off again at the end; on something that carries them they stay.
    if (SeatObject* const seat = Place::gI().getChairObj(partner.IDChair))
      partner.SetParentObj(seat->getJoinTransform(partner.IDSeat));
  }
  SetParentObj(other.parent());
  const float apart = maps::isWaitingRoom(Place::gI().roomID()) ? 2 * kStep : kStep;
  // The partner's height is kept. If the partner is a girl, she gets z 10 and this one 0, or 20
  // and 0 in a waiting room; otherwise the places are swapped and both turn round.
  const Vec3 place{0, other.localPosition().y, 0}, before{0, place.y, apart};
  const bool isGirl = partner.gender == GIRL;
  other.setLocalPosition(isGirl ? before : place);
  gameObj->setLocalPosition(isGirl ? place : before);
  if (!isGirl) {
    Rotate(180);
    partner.Rotate(180);
  }
  if (!isFree) return;
  SetParentObj(nullptr);
  partner.SetParentObj(nullptr);
}
