/*
 * Puts the state of Couples on the stage. step() follows its mode: while choosing it runs the
 * clock, the buttons and the walk to the invited girl, and while dancing it ranks the pairs and
 * moves their hearts. Server messages change Couples, and the figures then approach posChar. A
 * choice ends in faceEachOther(), either by the pairs that arrive or by the clock. In a replay the
 * kept choices take the place of the server's, and nothing is recorded.
 */
#include "client/match/CouplesView.h"

#include <algorithm>
#include <utility>

#include "client/dance/DanceService.h"
#include "client/match/DanceMatch.h"
#include "client/match/Replay.h"
#include "client/shell/Main.h"
#include "client/sky/updateHeartCouble.h"
#include "client/ui/templates.h"
#include "engine/core/Loop.h"
#include "engine/render/Camera.h"
#include "engine/ui/Button.h"

using namespace engine;
using Stage = DanceMatch::Phase;

static bool isBoy(const Mirel& dancer) { return dancer.gender != Base::GIRL; }

CouplesView::~CouplesView() {
  // The hearts were made without a parent, so they are destroyed here.
  for (auto& each : hearts_)
    if (each) each->destroy();
}

void CouplesView::begin() {
  // Pairs that came before the intro was over need no choice any more.
  if (!match_.map.canChangeCouple1 || areChosen_) return setPosCoupleDance();
  match_.phase = Stage::Inviting;
  setPosInviteDance();
}

void CouplesView::step() {
  match_.couples.StateModeCouple == Couples::State_Invite ? updatePosInviteDance() : updatePosCoubleDance();
}

void CouplesView::approachPlaces() {
  const auto& places = match_.couples.posChar;
  for (auto& each : match_.listDancer)
    if (const int place = each ? match_.couples.placeOf(each->ID) : -1;
        place != -1 && size_t(place) < places.size())
      Places::approach(*each, places[size_t(place)]);
}

// --- Choosing

void CouplesView::setPosInviteDance() {
  Couples& couples = match_.couples;
  couples.open(match_.scores);
  match_.camera.SwitchCamera(DanceCamera::INVITECAMERA);
  showHearts(false);
  for (auto& each : match_.listDancer) {
    const int place = each ? couples.placeOf(each->ID) : -1;
    if (each) each->scoreHeart = 0;
    if (place == -1) continue;
    // With fewer places than dancers the rest share the last one; there must be at least one.
    Places::stand(*each, couples.posChar[std::min(size_t(place), couples.posChar.size() - 1)],
                  Places::yawOfPair(size_t(place)));
    DanceMatch::PlayAnim(*each, Dance::kIdle);
  }
  flowers_.add(match_.listDancer);
  // Each round of choosing adds one record, and onInviteDance() and onChangeCouple() write into
  // the last. A replay takes out one record for each round in the same way.
  if (!replay_) return void(match_.myRecord.listCoupleInfo.emplace_back());
  chosenBefore_ = replay_->takeCouple();
  if (!chosenBefore_) return;
  // Invitations are kept without their time, so they all come at once, in their old order.
  for (const auto& [from, to] : chosenBefore_->idInviteDance) onInviteDance(from, to);
}

void CouplesView::onInviteDance(int32_t IDfrom, int32_t IDto) {
  // Kept before it is known whether she accepts, so a replay also repeats the refused ones.
  if (!match_.isREPLAY && !match_.myRecord.listCoupleInfo.empty())
    match_.myRecord.listCoupleInfo.back().idInviteDance.emplace_back(IDfrom, IDto);
  Mirel* const boy = match_.getMirelDance(IDfrom);
  const bool isOwn = boy && boy->isOwn();
  // invite() runs first, so the choice counts even if the boy has no figure here.
  if (!match_.couples.invite(IDfrom, IDto, isOwn, match_.scores) || !boy || !isBoy(*boy)) return;
  // The others get this clip when the choice closes, unless it is closed already.
  if (isOwn || match_.couples.isEndInvite) DanceMatch::PlayAnim(*boy, Dance::kInvite);
}

void CouplesView::updatePosInviteDance() {
  // Choosing closes after 4 seconds at the latest, then the server has 4 more to send the pairs,
  // so the dance is usually set up by about 8. The limit of 10 stands above both. A replay brings
  // its own pairs 2 seconds after the close.
  constexpr float TimeCanInvite = 4, TimeEndInvite = 10, kForServer = 4, kAgain = 2;
  Couples& couples = match_.couples;
  couples.TimeWaitInviteDance += kStepSeconds;
  if (couples.TimeWaitInviteDance > TimeEndInvite) return setPosCoupleDance();
  approachPlaces();
  if (!couples.canInviteDance && match_.isPlay) match_.camera.approachFront();
  showInviteButtons();
  if (couples.isEndInvite) {
    couples.timeupdateEndInvite += kStepSeconds;
    if (chosenBefore_ && couples.timeupdateEndInvite > kAgain) {
      // Emptied before the call, so the kept pairs are applied once.
      const RecordCouple& chosen = *std::exchange(chosenBefore_, nullptr);
      onChangeCouple(chosen.idCoupleChange, chosen.heartScore);
    }
    if (couples.timeupdateEndInvite > kForServer) setPosCoupleDance();
    return;
  }
  const AnimateClip* const measure = match_.schedule.current();
  // From measure 3 on, a marked measure can close the choice before its 4 seconds are over.
  const bool isEnd = match_.schedule.curAniPlayer >= 3 && measure && measure->isKeyEndChangeCouble;
  if (!isEnd && couples.TimeWaitInviteDance <= TimeCanInvite) return;
  for (const int32_t id : couples.close())
    if (Mirel* const boy = match_.getMirelDance(id); boy && isBoy(*boy))
      DanceMatch::PlayAnim(*boy, Dance::kInvite);
}

// A button over each girl, for a boy who has not chosen yet.
void CouplesView::showInviteButtons() {
  constexpr float kAbove = 40;
  const Mirel* const own = Mirel::own();
  const bool mayInvite =
      match_.couples.canInviteDance && match_.isPlay && !match_.isREPLAY && own && isBoy(*own);
  if (!goInvite_ || !Main::gI().camera) return;
  if (!mayInvite) return removeInviteButtons();
  size_t shown = 0;
  for (auto& each : match_.listDancer) {
    if (!each || isBoy(*each) || !each->gameObj) continue;
    // This runs each step, so buttons are made only when there are too few and are otherwise just
    // moved to where the girl now appears.
    if (shown == goInvite_->children().size()) {
      Object* const made = instantiate(newUI("/BtnInvite"), goInvite_.get());
      if (!made) return;
      made->name = "invite_" + std::to_string(shown);
      made->need<Button>().setOnClick([this, id = each->ID] {
        // Stops a second request at once. The next step then removes the buttons, so a click does
        // not destroy its own button.
        match_.couples.canInviteDance = false;
        DanceService::gI().inviteDance(id);
      });
    }
    const Vec3 pixel = Main::gI().camera->toScreen(each->GetPosition() + kUp * kAbove);
    goInvite_->child(shown++).setPosition({pixel.x, pixel.y, 0});
  }
}

void CouplesView::removeInviteButtons() {
  if (goInvite_) goInvite_->destroyChildren();
}

// --- Dancing

// Somebody may have left before the player came to watch.
void CouplesView::onChangeCouple(std::vector<int32_t> newCouble, std::vector<int32_t> heartScore) {
  const auto isKnown = [this](int32_t id) { return match_.scores.find(id) != nullptr; };
  // Couples::change() reads one heart score for each dancer and relies on this check of the sizes.
  // One known dancer is enough.
  if (newCouble.size() < 2 || newCouble.size() % 2 != 0 || heartScore.size() != newCouble.size() ||
      std::ranges::none_of(newCouble, isKnown))
    return;
  std::vector<RecordCouple>& kept = match_.myRecord.listCoupleInfo;
  // They have chosen before he was there. When it is seen again, it begins with the choice.
  if (!match_.isREPLAY && kept.empty() && match_.map.canChangeCouple1) kept.emplace_back();
  if (!match_.isREPLAY && !kept.empty()) {
    // Copied here because the list is moved away below.
    kept.back().idCoupleChange = newCouble;
    kept.back().heartScore = heartScore;
  }
  areChosen_ = true;
  // Must be read before change(), which sets the state to dancing.
  const bool isInviting = match_.couples.StateModeCouple == Couples::State_Invite;
  match_.couples.change(std::move(newCouble), heartScore, match_.scores);
  if (Mirel* const own = Mirel::own()) own->IDCouple = match_.couples.partnerOf(own->ID);
  if (isInviting) faceEachOther();
}

void CouplesView::setPosCoupleDance() {
  // If no pairs came in time, the list is still the starting order that open() restored, so those
  // neighbours dance together.
  match_.couples.dance(match_.scores);
  faceEachOther();
}

// Couples must already hold the new pairs, as places and partners are read from it.
void CouplesView::faceEachOther() {
  removeInviteButtons();
  flowers_.clear();
  match_.camera.SwitchCamera(DanceCamera::MOTIONCAMERA);
  for (auto& each : match_.listDancer) {
    const int place = each ? match_.couples.placeOf(each->ID) : -1;
    if (place == -1 || !each->gameObj) continue;
    each->setAngle(int(Places::yawOfPair(size_t(place))));
    each->isMissFinish = false;
    if (each->isOwn()) each->IDCouple = match_.couples.partnerOf(each->ID);
    DanceMatch::PlayAnim(*each, Dance::kIdle);
  }
}

void CouplesView::updatePosCoubleDance() {
  constexpr float kRanked = 3, kBeforeSong = 8;
  Couples& couples = match_.couples;
  if (couples.StateModeCouple != Couples::State_Dance) return;
  // Goes on from open(), not from the end of the choice: if the pairs come after 5 seconds, the
  // song waits 3 more.
  couples.TimeWaitInviteDance += kStepSeconds;
  approachPlaces();
  if (match_.phase == Stage::Inviting && couples.TimeWaitInviteDance > kBeforeSong)
    match_.phase = Stage::Playing;
  if (match_.phase == Stage::Over) showHearts(false);
  if (match_.phase != Stage::Playing) return;
  // Once: the new pairs may come from somebody whose song is ahead, while that measure still goes on.
  const AnimateClip* const measure = match_.schedule.current();
  const int number = match_.schedule.curAniPlayer;
  // The exchange is the last condition, so a number is noted only when a choice really begins.
  // Back in the same measure it returns that number and the dance goes on.
  if (match_.map.canChangeCouple2 && number >= 3 && measure && measure->isKeyChangeCouble &&
      std::exchange(chosenIn_, number) != number)
    return setPosInviteDance();
  // While they dance this field times the ranking, every 3 seconds. showHearts() comes after
  // rank(), which fills the sums that it reads.
  couples.timeupdateEndInvite += kStepSeconds;
  if (couples.timeupdateEndInvite < kRanked) return;
  couples.timeupdateEndInvite = 0;
  couples.rank(match_.scores, true);
  showHearts(true);
}

// --- Hearts over the pairs

void CouplesView::showHearts(bool isShown) {
  constexpr Vec3 kAbove{-10, 30, 0};
  for (int couple = 0; couple < match_.couples.count(); ++couple) {
    // An empty result is kept too, so that index and pair stay together.
    if (size_t(couple) == hearts_.size()) hearts_.push_back(instantiate("Particle/heartCouple"));
    const auto& heart = hearts_[size_t(couple)];
    if (!heart) continue;
    const int32_t score = isShown ? match_.couples.hearts(couple) : 0;
    heart->setActive(score > 0);
    // Over the first place of the pair: couple 2 takes place 4.
    heart->setPosition(
        match_.couples.posChar[std::min(size_t(couple) * 2, match_.couples.posChar.size() - 1)] + kAbove);
    heart->need<updateHeartCouble>().heartScore = score;
  }
}

// --- A measure for both together: only if both miss it do they stumble

void CouplesView::showMissTogether(Mirel& dancer, int measure) {
  dancer.state = Dance::NORESULT;
  const AnimateClip* const danced = match_.map.find(measure);
  const int32_t partnerId = match_.couples.partnerOf(dancer.ID);
  ScorePlayer *const own = match_.scores.find(dancer.ID), *const other = match_.scores.find(partnerId);
  if (!danced || !danced->isKeyFn || !own) return;
  // The first to miss finds the partner's count at 0 and stops here. The second finds it raised,
  // both counts go back to 0 and both stumble.
  ++own->countMissFinish;
  if (!other || other->countMissFinish == 0) return;
  own->countMissFinish = other->countMissFinish = 0;
  for (Mirel* const each : {&dancer, match_.getMirelDance(partnerId)}) {
    if (!each) continue;
    DanceMatch::PlayAnim(*each, Dance::kStumble);
    each->isMissFinish = true;
  }
}
