/*
 * Sorts out which of the player's actions fit somebody at this moment. The list is gone through
 * twice, first for what a wedding allows and then for what the posture and place of both allow, so
 * wedding actions stand at the front. Both rounds need the action to be in the table and to fit
 * the genders.
 */
#include "client/people/actionsWith.h"

#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"
#include "client/wedding/Wedding.h"

static bool fitsGenders(const ActionInfo& action, const Mirel& own, const Mirel& who) {
  const bool isSame = own.gender == who.gender;
  // "1" needs two different genders and "2" the same one; with anything else both fit.
  return !(action.checkGender == "1" && isSame) && !(action.checkGender == "2" && !isSame);
}

// On land, in water and in the air: both in the same way, though whoever flies can join somebody on land.
static bool moveAlike(const Mirel& own, const Mirel& who) {
  const int16_t one = own.defaultActionType, other = who.defaultActionType;
  // Swimming needs both in the water. Otherwise flying decides: a flyer may join a walker, but a
  // walker can't join a flyer.
  if (one == Base::TYPE_SWIM || other == Base::TYPE_SWIM) return one == other;
  return other != Base::TYPE_FLY || one == Base::TYPE_FLY;
}

static bool fitsSeat(const ActionInfo& action, const Mirel& who) {
  const SeatObject* const seat = Place::gI().getChairObj(who.IDChair);
  const std::string tag = seat && seat->gameObj ? seat->gameObj->tag : "";
  const bool isForTwo = tag == "ghe2" || tag == "chairForward", isForOne = tag == "ghe1" || tag == "chair";
  // A seat for two also takes what is meant for one, but not the other way round; a missing seat
  // has an empty tag and takes nothing.
  return (action.type == ActionInfo::Type_TT_Ghe1 && (isForOne || isForTwo)) ||
         (action.type == ActionInfo::Type_TT_Ghe2 && isForTwo);
}

static bool fitsNow(const ActionInfo& action, const Mirel& own, const Mirel& who) {
  using Info = ActionInfo;
  if (who.isNPC()) return action.type == Info::Type_TT_NPC;
  // Stands before the checks below, so with a player these two kinds fit whatever either of them
  // is doing, even in a car.
  if (action.type == Info::Type_TT_NEW || action.type == Info::Type_TT_SV) return true;
  if (!moveAlike(own, who) || own.isIncar || who.isIncar) return false;
  if (who.action == Base::SIT) return fitsSeat(action, who);
  if (who.action == Base::NAM_GIUONG)
    return action.type == Info::Type_TT_Giuong1 || action.type == Info::Type_TT_Giuong2;
  const bool isFree = who.action == 0 || who.action == who.standAction || who.action == who.moveAction;
  return isFree && (action.type == Info::Type_TT_Stand || action.type == Info::Type_Follow);
}

// What only weddings have.
static bool fitsWedding(const ActionInfo& action, const Mirel& own) {
  const Wedding& wedding = Wedding::gI();
  const bool isPartner = wedding.isOfCouple(own.ID);
  return wedding.isOnWedding && (action.type == ActionInfo::Type_TT_Wedding ||
                                 (action.type == ActionInfo::Type_BG_Wedding && isPartner &&
                                  wedding.stateWedding == Wedding::STATE_WELCOME) ||
                                 (action.type == ActionInfo::Type_BG_Wedding2 && isPartner &&
                                  wedding.stateWedding == Wedding::STATE_DANCE));
}

MyVector<MyActionInfo> actionsWith(const Mirel& own, const Mirel& who, const MyVector<MyActionInfo>& owned) {
  MyVector<MyActionInfo> fitting;
  for (const bool isFirst : {true, false})
    for (const MyActionInfo& each : owned) {
      const auto action = GameData::gI().actions->getActionInfo(each.IDAction);
      if (!action || !fitsGenders(*action, own, who)) continue;
      if (isFirst ? fitsWedding(*action, own) : fitsNow(*action, own, who)) fitting.addElement(each);
    }
  return fitting;
}
