// Pairs: boys invite, and everybody goes to his place.
#include "client/match/DanceScr.h"

#include <algorithm>

#include "client/dance/DanceService.h"
#include "client/shell/Main.h"
#include "client/sky/updateHeartCouble.h"
#include "client/ui/templates.h"
#include "engine/core/Loop.h"
#include "engine/render/Camera.h"

using namespace engine;
using Stage = DanceMatch::Phase;

static bool isBoy(const Mirel& dancer) { return dancer.gender != Base::GIRL; }

// --- Choosing

void DanceScr::setPosInviteDance() {
  Couples& couples = match->couples;
  couples.open(match->scores);
  match->camera.SwitchCamera(DanceCamera::INVITECAMERA);
  showHearts(false);
  for (auto& each : match->listDancer) {
    const int place = each ? couples.placeOf(each->ID) : -1;
    if (each) each->scoreHeart = 0;
    if (place == -1) continue;
    Places::stand(*each, couples.posChar[std::min(size_t(place), couples.posChar.size() - 1)],
                  Places::yawOfPair(size_t(place)));
    DanceMatch::PlayAnim(*each, Dance::kIdle);
  }
  match->flowers.add(match->listDancer);
  if (!replay_) return void(match->myRecord.listCoupleInfo.emplace_back());
  chosenBefore_ = replay_->takeCouple();
  if (!chosenBefore_) return;
  for (const auto& [from, to] : chosenBefore_->idInviteDance) onInviteDance(from, to);
}

void DanceScr::onInviteDance(int32_t IDfrom, int32_t IDto) {
  if (!match->isREPLAY && !match->myRecord.listCoupleInfo.empty())
    match->myRecord.listCoupleInfo.back().idInviteDance.emplace_back(IDfrom, IDto);
  Mirel* const boy = match->getMirelDance(IDfrom);
  const bool isOwn = boy && boy->isOwn();
  if (!match->couples.invite(IDfrom, IDto, isOwn, match->scores) || !boy || !isBoy(*boy)) return;
  if (isOwn || match->couples.isEndInvite) DanceMatch::PlayAnim(*boy, Dance::kInvite);
}

void DanceScr::updatePosInviteDance() {
  constexpr float TimeCanInvite = 4, TimeEndInvite = 10, kForServer = 4, kAgain = 2;
  Couples& couples = match->couples;
  couples.TimeWaitInviteDance += kStepSeconds;
  if (couples.TimeWaitInviteDance > TimeEndInvite) return setPosCoupleDance();
  for (auto& each : match->listDancer)
    if (const int place = each ? couples.placeOf(each->ID) : -1;
        place != -1 && size_t(place) < couples.posChar.size())
      Places::approach(*each, couples.posChar[size_t(place)]);
  if (!couples.canInviteDance && match->isPlay) match->camera.approachFront();
  showInviteButtons();
  if (couples.isEndInvite) {
    couples.timeupdateEndInvite += kStepSeconds;
    if (chosenBefore_ && couples.timeupdateEndInvite > kAgain) {
      const RecordCouple& chosen = *std::exchange(chosenBefore_, nullptr);
      onChangeCouple(chosen.idCoupleChange, chosen.heartScore);
    }
    if (couples.timeupdateEndInvite > kForServer) setPosCoupleDance();
    return;
  }
  const AnimateClip* const measure = match->schedule.current();
  const bool isEnd = match->schedule.curAniPlayer >= 3 && measure && measure->isKeyEndChangeCouble;
  if (!isEnd && couples.TimeWaitInviteDance <= TimeCanInvite) return;
  for (const int32_t id : couples.close())
    if (Mirel* const boy = match->getMirelDance(id); boy && isBoy(*boy))
      DanceMatch::PlayAnim(*boy, Dance::kInvite);
}

// A button over each girl, for a boy who has not chosen yet.
void DanceScr::showInviteButtons() {
  constexpr float kAbove = 40;
  const Mirel* const own = Mirel::own();
  const bool mayInvite =
      match->couples.canInviteDance && match->isPlay && !match->isREPLAY && own && isBoy(*own);
  if (!goInvite || !Main::gI().camera) return;
  if (!mayInvite) return removeInviteButtons();
  size_t shown = 0;
  for (auto& each : match->listDancer) {
    if (!each || isBoy(*each) || !each->gameObj) continue;
    if (shown == goInvite->children().size()) {
      Object* const made = instantiate(newUI("/BtnInvite"), goInvite.get());
      if (!made) return;
      made->name = "invite_" + std::to_string(shown);
      made->need<Button>().setOnClick([this, id = each->ID] {
        if (!match) return;
        match->couples.canInviteDance = false;
        DanceService::gI().inviteDance(id);
      });
    }
    const Vec3 pixel = Main::gI().camera->toScreen(each->GetPosition() + kUp * kAbove);
    goInvite->child(shown++).setPosition({pixel.x, pixel.y, 0});
  }
}

void DanceScr::removeInviteButtons() {
  if (goInvite) goInvite->destroyChildren();
}

// --- Dancing

// Pairs with a stranger are none.
void DanceScr::onChangeCouple(std::vector<int32_t> newCouble, std::vector<int32_t> heartScore) {
  const auto isKnown = [this](int32_t id) { return match->scores.find(id) != nullptr; };
  if (!match->isCouple() || newCouble.size() < 2 || newCouble.size() % 2 != 0 ||
      heartScore.size() != newCouble.size() || !std::ranges::all_of(newCouble, isKnown))
    return;
  if (!match->isREPLAY && !match->myRecord.listCoupleInfo.empty()) {
    match->myRecord.listCoupleInfo.back().idCoupleChange = newCouble;
    match->myRecord.listCoupleInfo.back().heartScore = heartScore;
  }
  const bool isInviting = match->couples.StateModeCouple == Couples::State_Invite;
  match->couples.change(std::move(newCouble), heartScore, match->scores);
  if (Mirel* const own = Mirel::own()) own->IDCouple = match->couples.partnerOf(own->ID);
  if (isInviting) faceEachOther();
}

void DanceScr::setPosCoupleDance() {
  match->couples.dance(match->scores);
  faceEachOther();
}

void DanceScr::faceEachOther() {
  removeInviteButtons();
  match->flowers.clear();
  match->camera.SwitchCamera(DanceCamera::MOTIONCAMERA);
  for (auto& each : match->listDancer) {
    const int place = each ? match->couples.placeOf(each->ID) : -1;
    if (place == -1 || !each->gameObj) continue;
    each->setAngle(int(Places::yawOfPair(size_t(place))));
    each->isMissFinish = false;
    if (each->isOwn()) each->IDCouple = match->couples.partnerOf(each->ID);
    DanceMatch::PlayAnim(*each, Dance::kIdle);
  }
}

void DanceScr::updatePosCoubleDance() {
  constexpr float kRanked = 3, kBeforeSong = 8;
  Couples& couples = match->couples;
  if (couples.StateModeCouple != Couples::State_Dance) return;
  couples.TimeWaitInviteDance += kStepSeconds;
  for (auto& each : match->listDancer)
    if (const int place = each ? couples.placeOf(each->ID) : -1;
        place != -1 && size_t(place) < couples.posChar.size())
      Places::approach(*each, couples.posChar[size_t(place)]);
  if (match->phase == Stage::Inviting && couples.TimeWaitInviteDance > kBeforeSong)
    match->phase = Stage::Playing;
  if (match->phase != Stage::Playing) return;
  const AnimateClip* const measure = match->schedule.current();
  if (match->map.canChangeCouple2 && match->schedule.curAniPlayer >= 3 && measure &&
      measure->isKeyChangeCouble)
    return setPosInviteDance();
  couples.timeupdateEndInvite += kStepSeconds;
  if (couples.timeupdateEndInvite < kRanked) return;
  couples.timeupdateEndInvite = 0;
  couples.rank(match->scores, true);
  showHearts(true);
}

// --- Hearts over the pairs

void DanceScr::showHearts(bool isShown) {
  constexpr Vec3 kAbove{-10, 44, 0};
  for (int couple = 0; couple < match->couples.count(); ++couple) {
    if (size_t(couple) == match->hearts.size()) match->hearts.push_back(instantiate("Particle/heartCouple"));
    const auto& heart = match->hearts[size_t(couple)];
    if (!heart) continue;
    const int32_t score = isShown ? match->couples.hearts(couple) : 0;
    heart->setActive(score > 0);
    heart->setPosition(
        match->couples.posChar[std::min(size_t(couple) * 2, match->couples.posChar.size() - 1)] + kAbove);
    heart->need<updateHeartCouble>().heartScore = score;
  }
}

// --- A measure for both together: only if both miss it do they stumble

bool DanceScr::isFinishCouble() const {
  const AnimateClip* const before = match->map.find(match->schedule.curAniPlayer - 1);
  return match->isCouple() && before && before->isKeyFn;
}

void DanceScr::showMissTogether(Mirel& dancer, int measure) {
  dancer.state = Dance::NORESULT;
  const AnimateClip* const danced = match->map.find(measure);
  const int32_t partnerId = match->couples.partnerOf(dancer.ID);
  ScorePlayer *const own = match->scores.find(dancer.ID), *const other = match->scores.find(partnerId);
  if (!danced || !danced->isKeyFn || !own) return;
  ++own->countMissFinish;
  if (!other || other->countMissFinish == 0) return;
  own->countMissFinish = other->countMissFinish = 0;
  for (Mirel* const each : {&dancer, match->getMirelDance(partnerId)}) {
    if (!each) continue;
    DanceMatch::PlayAnim(*each, Dance::kStumble);
    each->isMissFinish = true;
  }
}
