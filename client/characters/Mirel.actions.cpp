// What a person does: one action now, one after it.
#include "client/characters/Mirel.h"

#include <algorithm>

#include "client/characters/Place.h"
#include "client/characters/rest.h"
#include "client/data/GameData.h"
#include "client/data/ItemPart.h"
#include "client/data/tables/ActionTable.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/shop/kinds.h"
#include "client/world/Show.h"

using namespace engine;

static std::shared_ptr<ActionInfo> infoOf(int16_t act) { return GameData::gI().actions->getActionInfo(act); }

void Mirel::UpdateAction() {
  if (Show::now().onAction) return;
  // A walk or a clip that must end first holds the next action back. The passive side skips
  // mayBegin, since the active one checks both.
  if (!isWaitMove && !isWaitAnim && nextAction != 0) {
    SetLookAngle(std::exchange(nextAngle, -1));
    const auto info = infoOf(nextAction);
    if (isPlayer2 || !info || mayBegin(*info)) {
      // The same action asked for again is not begun anew: a looping one just goes on, another one
      // returns to rest after its clip.
      if (nextAction != action)
        DoNextAction();
      else if (info && info->loop != 1)
        nextAction = restAction(*this), isWaitAnim = true;  // once more is not for ever
      else
        nextAction = 0;
    }
  }
  playClips();
}

// --- Whether everything is ready

bool Mirel::mayBegin(const ActionInfo& info) {
  if (!clips.ReadyAnim(info.IDAnim, info.numAnimLoop) || !isRotated()) return false;
  // Without this it would wait for a partner whose body no longer comes.
  if (toPlayer && !toPlayer->gameObj) {  // gone while they walked up to each other
    stayAlone();
    IDInteract = -1;
    return false;
  }
  if (toPlayer && !isPartnerReady(info)) return false;
  SeatObject* const seat = IDChair != -1 ? Place::gI().getChairObj(IDChair) : nullptr;
  // The flag is taken only when the seat is found, and after all other checks, so it is seated
  // once and not while it still waits for clips.
  if (seat && std::exchange(isSetParentChair, false)) sitOn(*seat);
  return true;
}

// Turns the partner as well and is asked again in each step until both are ready. Where the action
// has a walking variant, the clips of both for that must be ready too, before anything begins.
bool Mirel::isPartnerReady(const ActionInfo& info) {
  Base& partner = *toPlayer;
  if (partner.isWaitMove) return false;
  partner.SetLookAngle(partner.nextAngle);
  if (!partner.isRotated() || !partner.clips.ReadyAnim(info.GetAnimName(true), 0)) return false;
  if (const auto walking = infoOf(info.IDActionMove)) {
    const bool own = clips.ReadyAnim(walking->IDAnim),
               other = partner.clips.ReadyAnim(walking->GetAnimName(true));
    if (!own || !other) return false;
  }
  IDInteract = partner.ID;
  return true;
}

// The parent comes first, because the zeros are meant relative to the seat.
void Mirel::sitOn(SeatObject& seat) {
  SetParentObj(seat.getPosSitObj(IDSeat));
  gameObj->setLocalPosition(Vec3(0));
  gameObj->setLocalEuler(Vec3(0));
}

// --- While it plays

static bool isForStanding(const ActionInfo& info) {
  constexpr int8_t kTypes[]{ActionInfo::Type_Move_Stand, ActionInfo::Type_Anim, ActionInfo::Type_TT_NEW,
                            ActionInfo::Type_Action_Gift};
  return std::ranges::count(kTypes, info.type) > 0;
}

// Runs in each step, also while nothing new begins. A clip that is not ready yet leaves the
// present one playing.
void Mirel::playClips() {
  const auto info = infoOf(action);
  // An expression has no clip for the body, so what the body plays goes on.
  if (!info || (info->type == ActionInfo::Type_Face && action < ActionInfo::FIRST_OF_PETS)) return;
  const bool isLoop = info->loop == 1;
  const auto goOn = [&](Base& who, const std::string& clip) {
    if (who.clips.animPlaying == clip || who.clips.ReadyAnim(clip, info->numAnimLoop))
      who.UpdateAnim(clip, info->numAnimLoop, info->IDAnim, isLoop);
  };
  const int16_t rest = restAction(*this);
  // In a car InCar has made the seated pose the standAction itself, so comparing with it would not
  // show that it sits.
  const bool sits = rest != standAction || isIncar;
  const auto seated = sits && isForStanding(*info) ? infoOf(rest) : nullptr;
  const std::string& clip = info->GetAnimName(isPlayer2);
  // Seated, a standing clip is joined to the resting one: "sit" and "wave" would give "sit+wave".
  goOn(*this, seated ? seated->IDAnim + '+' + clip : clip);
  // The link may be gone after this, hence the second look at child.
  if (child && !child->gameObj) child->resetFollow();
  if (child) goOn(*child, info->GetAnimName(true));

  if (info->IDParticleNew != -1)
    effect.loadParticleAciton(action, info->IDParticleNew, 0);
  else if (effect.currentParticleActionID() != -1)
    effect.deleteParticleAction();
}

// --- The next one begins

void Mirel::DoNextAction() {
  if (const auto stand = action != standAction ? infoOf(standAction) : nullptr) {
    clips.PlayAnim(stand->IDAnim);
    clips.animPlaying = stand->IDAnim;  // the next clip begins, also when it is the same as before
  }
  const int16_t before = std::exchange(action, nextAction);
  const auto info = infoOf(action);
  // Without an entry nextAction still equals action, and UpdateAction clears it in the next step.
  if (!info) return;

  if (lastAngle != -1) setAngle(std::exchange(lastAngle, -1));
  if (Show::now().placesPeople) lastPosition = Vec3(0);
  // Zero stands for no place. This has to precede beginOnSeat, which would otherwise be overruled
  // by the old place.
  if (lastPosition != Vec3(0)) gameObj->setPosition(std::exchange(lastPosition, Vec3(0)));
  if (toPlayer) beginWithPartner(*info);
  constexpr int kRestaurant = 8;
  if (isOwn() && action == SIT && before == standAction && Place::gI().roomID() == kRestaurant)
    GlobalService::gI().getInfoShopSupItem(usefulKinds::Open, 2, 0);
  if (IDChair != -1) beginOnSeat();
  if (IDCar != -1 && !isIncar) InCar();

  // A loop lasts until something else is asked for. Anything else leads back to rest, which
  // isWaitAnim holds off until the clip is over.
  nextAction = info->loop == 1 ? 0 : restAction(*this);
  isWaitAnim = true;
}

void Mirel::beginOnSeat() {
  SeatObject* const seat = Place::gI().getChairObj(IDChair);
  if (!seat) return;
  if (action == NAM_GIUONG && seat->gameObj) {
    // For a bed at x 100, z 100 that looks along z, with x to its right, place 0 is at 84, 100 and
    // place 1 at 84, 116. The height comes from the joining point.
    constexpr float kHalfBed = 16;
    Vec3 place = seat->gameObj->position() - seat->gameObj->right() * kHalfBed;
    if (IDSeat == 1) place += seat->gameObj->forward() * kHalfBed;
    place.y = seat->getPosJoin(IDSeat).y;
    gameObj->setPosition(place);
  } else if (seat->dynamicObj) {
    constexpr int8_t kRide = 6;
    // As a child of the seat it moves along with the thing.
    sitOn(*seat);
    isOnDynamicObj = true;
    if (seat->dynamicObj->type == kRide) seat->dynamicObj->playAnim();
  } else if (Vec3 place = seat->getPosSit(IDSeat); place != Vec3(0)) {
    place.y = seat->getPosJoin(IDSeat).y;
    gameObj->setPosition(place);
  }
}

void Mirel::doFeelingAction(int16_t act) { ParkService::gI().doAction(act, float(lookAngle)); }

// Shows off a piece of clothing by a pose chosen from its layer; layers without a case share 28,
// and a car gets none.
void Mirel::playActionLookClothes(int zOrther) {
  if (zOrther == ItemPart::XE_HOI) return;
  const auto pose = [zOrther]() -> int16_t {
    switch (zOrther) {
      case ItemPart::TOC:
        return 23;
      case ItemPart::AO:
      case ItemPart::DOBO:
        return 24;
      case ItemPart::QUAN:
        return 26;
      case ItemPart::GIAY:
        return 25;
      case ItemPart::TAY:
        return 12;
      case ItemPart::CANH:
        return 30;
      case ItemPart::GAY:
        return 31;
      default:
        return 28;
    }
  };
  SetNextAction(pose(), -1);
}
