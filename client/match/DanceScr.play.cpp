// From loading to the last measure.
#include "client/match/DanceScr.h"

#include <algorithm>

#include "client/base/amounts.h"
#include "client/base/mSystem.h"
#include "client/dance/DanceService.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/dance/danceNames.h"
#include "client/match/kinds.h"
#include "client/match/makeRoomForNames.h"
#include "client/shell/StoredSettings.h"
#include "client/texts/dance.h"
#include "client/texts/match.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/animation/Animation.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Loop.h"
#include "engine/resources/Pictures.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/spaces.h"

using namespace engine;
using Stage = DanceMatch::Phase;

// Leads a match from loading through intro and dance to its last measure. update and
// updateFunction drive it by step and by frame; stepMatch branches on the phase to loadStep,
// endIntro, play or cheer, and frameMatch takes the time from the song and moves the bubbles.
// Within the dance, GetNextAnimAndKeyDance closes each measure, whether a press ends it or its
// time runs out. Several calls can end the match and free it, so callers return at once or test
// match again.
void DanceScr::update() {
  MyScreen::update();
  if (pad_) pad_->step();
  stepMatch();
  // Tested after stepMatch, since a lost song or too long a wait ends the match in there.
  if (match) showPanels();
}

void DanceScr::updateFunction() {
  MyScreen::updateFunction();
  frameMatch();
  if (match && match->isStart()) showSong();
}

void DanceScr::stepMatch() {
  if (!match) return;
  match->dressForReplay();
  constexpr float kNoticed = 0.5f;  // a shorter wait needs no tune
  // The comparison needs Loading and Waiting to stay the first phases. timeLoading runs on through
  // both, and loadStep and goBack measure their patience by it.
  if (match->phase <= Stage::Waiting && (match->timeLoading += kStepSeconds) > kNoticed)
    match->sounds.PlaySoundLoading(DanceSoundControl::loading);
  if (match->phase == Stage::Loading) return loadStep();
  match->hideOthers();
  if (couplesView_)
    couplesView_->step();
  else
    match->places.updatePosition(match->listDancer, match->start.DanceMode, match->scores);
  match->UpdateReloadMusic();
  // The schedule stands still until play or skipDance has set isPlayMusicOnce.
  if (match->isPlayMusicOnce) match->schedule.advance(kStepSeconds, match->song() != nullptr);
  for (auto& each : match->listDancer)
    if (each) each->face.updateFace();
  if (match->phase == Stage::Intro && match->camera.isIntroOver()) endIntro();
  if (replay_ && match->isStart()) stepReplay();
  // Asked again because the replay step may have ended the match.
  if (!match) return;
  if (match->isStart()) return play();
  if (match->phase != Stage::Result) return match->playDefaultAnimIdle();
  cheer();
  // The music of the room waits for the sounds of the match to end, so the two do not overlap.
  if (match->sounds.isSilent()) playSongOn();
}

void DanceScr::frameMatch() {
  if (!match) return;
  // Each frame sets the time anew from songTime, over whatever advance has added in the steps
  // between.
  if (match->isPlayMusicOnce) match->schedule.musicTime = match->songTime();
  if (effDance_) effDance_->frame();
  makeRoomForNames(match->listDancer);
  if (match->phase == Stage::Playing && match->isPlay && match->isBubbles()) {
    match->bubbles.update(match->schedule.curAniPlayer, match->schedule.musicTime);
    bubbleView_->frame(*match);
  }
  const auto& best = match->scores.scoreList;
  // Without scores there is no leader, and null is passed on.
  match->showTime.UpdateShowTime(best.empty() ? nullptr : match->getMirelDance(best.front().id));
}

// --- Loading

void DanceScr::loadStep() {
  if (match->isSongLost()) {
    MsgPopup::gI().endNoWait();
    beKickByHost();
    return InfoPopup::gI().startOK(MyTT::nhacChuaCapNhat);
  }
  // beKickByHost frees the match, so nothing may touch it after this.
  if (match->timeLoading > DanceMatch::kPatience) return beKickByHost();
  if (!match->load()) return;
  MsgPopup::gI().endNoWait();
  // Set before the server is told, because onLoaded begins the intro only for a match that is
  // Waiting.
  match->phase = Stage::Waiting;
  match->places.setPos(match->listDancer, match->start.DanceMode, match->start.idUser,
                       match->map.canChangeCouple1);
  match->camera.SwitchCamera(DanceCamera::NOMOTIONCAMERA);
  if (!match->isREPLAY) DanceService::gI().doLoaded(loadedKinds::Loaded);
  if (match->isGetResult) return skipDance();
  // A replay waits for nobody. isGamePlaying means that the word for everybody came while this
  // client was still loading, and it will not be waited for again.
  if (match->isREPLAY || match->isGamePlaying) beginIntro();
}

// The others have danced it while his phone slept.
void DanceScr::skipDance() {
  match->sounds.StopSoundLoading();
  // Set without starting the song, so that play finds it done and stays silent.
  match->isPlayMusicOnce = true;
  match->phase = Stage::Over;
}

void DanceScr::onLoaded(int32_t idPlayer) {
  constexpr int32_t kEverybody = -1;
  if (idPlayer != kEverybody) {
    if (Mirel* const dancer = match->getMirelDance(idPlayer)) match->lightRing(*dancer);
  } else if (match->phase == Stage::Loading) {
    // Too early for the intro, so it is only remembered; loadStep looks at it once loading is
    // done. From the intro on, the same word is ignored and cannot start it twice.
    match->isGamePlaying = true;
  } else if (match->phase == Stage::Waiting) {
    beginIntro();
  }
}

// --- The intro

void DanceScr::beginIntro() {
  match->phase = Stage::Intro;
  match->sounds.StopSoundLoading();
  match->sounds.PlaySound(DanceSoundControl::intro, DanceSoundControl::GAME);
  match->camera.SwitchCamera(DanceCamera::INTROCAMERA);
  // Phase, sound and camera are set by now, so without the box the intro still runs and ends.
  if (!BoxmusicIntro) return;
  const auto line = [](const std::string& title, const std::string& text) { return title + ":  " + text; };
  const std::string bpm = std::to_string(match->bpmMusic) + " Bpm";
  txtIntroSongName->setText(line(MyTT::baihat, match->nameMusic));
  txtIntroCasi->setText(line(MyTT::casi, match->nameSinger));
  txtIntroKhode->setText(line(MyTT::dokho, danceLevels()[size_t(match->start.level)]));
  txtIntroBpm->setText(bpm);
  txtIntroHint->object().setActive(match->isPlay && !replay_);  // others have nothing to press
  txtIntroHint->setText(match->isBubbles() ? MyTT::howToDanceBubbles : MyTT::howToDance);
  txtBpm->setText(bpm);
}

void DanceScr::endIntro() {
  constexpr int kWithRides = 3;
  match->sounds.StopSoundInTro();
  // From level 3 up the camera moves; at 2 it stays fixed.
  const bool isRiding = StoredSettings::gI().realLevelGraphics >= kWithRides;
  match->camera.SwitchCamera(isRiding ? DanceCamera::MOTIONCAMERA : DanceCamera::NOMOTIONCAMERA);
  match->phase = Stage::Playing;
  match->addTrails();
  if (couplesView_) couplesView_->begin();
}

// --- The dance, each step

void DanceScr::play() {
  Schedule& schedule = match->schedule;
  // The exchange lets only the first step start the song. After skipDance the flag is already set,
  // and nothing plays.
  if (!std::exchange(match->isPlayMusicOnce, true) && match->song()) match->song()->play();
  match->camera.UpdateMotionCamera(schedule.musicTime);
  match->scores.approach();
  // The change to Over falls through to finish in the same step, and finish is called again at
  // each step while Over lasts.
  if (match->phase == Stage::Playing && schedule.isOver()) {
    match->phase = Stage::Over;
    match->models.show(0, match->listDancer);
  }
  if (match->phase == Stage::Over) return finish();
  // Time ran out without an accepted ENTER. A measure that had keys counts as a miss, one without
  // keys has no result.
  if (schedule.isChangeDue())
    GetNextAnimAndKeyDance(match->keys.keyDance.empty() ? int(Dance::NORESULT) : int(Dance::MISS));
  moveDancers();
  countIn();
}

// He holds out his flowers until there are new pairs.
static bool invites(const DanceMatch& match, const Mirel& dancer) {
  const Animation* const clips = dancer.clips.GetAnimation();
  // The clip is found by its number written as text.
  return match.couples.StateModeCouple == Couples::State_Invite && clips &&
         clips->isPlaying(std::to_string(Dance::kInvite));
}

void DanceScr::moveDancers() {
  Schedule& schedule = match->schedule;
  // The dancers have an index of their own, curAniNPC, apart from the player's curAniPlayer, so
  // their moves need not change at the moment a press ends the measure.
  if (schedule.isMoveDue()) {
    const AnimateClip& measure = match->map.listAni[size_t(schedule.curAniNPC)];
    for (auto& each : match->listDancer) {
      if (!each) continue;
      // Whoever has just stumbled gets up again first.
      if (std::exchange(each->isMissFinish, false)) continue;
      // The exchange stands first so that the state is reset even for a dancer who invites.
      // Whoever had MISS sits out this move and joins the next one, unless he misses again.
      if (std::exchange(each->state, int8_t(Dance::PERFECT)) != Dance::MISS && !invites(*match, *each))
        match->startMove(*each, measure);
    }
    match->models.show(MoveModels::of(measure), match->listDancer);
    ++schedule.curAniNPC;
  }
  match->playDefaultAnimIdle();
}

// The measure ends, with a result or without one. Gives what counts of it.
int DanceScr::GetNextAnimAndKeyDance(int result) {
  // A result that comes when none is taken leaves the measure as it is. NORESULT passes, because a
  // measure whose time is up must change in any case.
  if (result != Dance::NORESULT && !match->schedule.takesResult()) return Dance::NORESULT;
  // For watchers and for a replay with keys the measure still changes, but nothing is counted,
  // played or sent.
  if (!match->isPlay || (match->isREPLAY && !match->isBubbles())) result = Dance::NORESULT;
  if (result != Dance::NORESULT) {
    // Counts perfects in a row: two of them give 1 and 2, and any other result sets it back to 0.
    match->countPerfect = result == Dance::PERFECT ? match->countPerfect + 1 : 0;
    match->sounds.playResult(result, match->countPerfect);
    if (match->isBubbles()) bubbleView_->showResult(result);
    // Must come before the change below, since report reads the current measure, its number and
    // its pressed keys.
    if (!match->isREPLAY) report(result);
  }
  match->schedule.change();
  const AnimateClip* const measure = match->schedule.current();
  match->keys.begin(measure);
  if (result == Dance::MISS && Mirel::own() && !match->isFinishCouble())
    DanceMatch::PlayAnim(*Mirel::own(), Dance::kStumble);
  // Looks back two measures, so the counts last through the one after the finish. If 8 has
  // isKeyFn, they are cleared when 10 begins.
  const AnimateClip* const earlier = match->map.find(match->schedule.curAniPlayer - 2);
  if (earlier && earlier->isKeyFn)
    for (ScorePlayer& each : match->scores.scoreList) each.countMissFinish = 0;
  tellOfFinish();
  return result;
}

void DanceScr::report(int result) {
  const AnimateClip* const measure = match->schedule.current();
  if (!measure) return;
  // The result goes out shifted by the measure's own encryKey: a result of 2 with a key of 5 is
  // sent as 7.
  const auto told = int8_t(result + measure->encryKey);
  const int number = match->schedule.curAniPlayer;
  if (!match->isBubbles()) return DanceService::gI().doState(told, number, match->keys.keyPressCur);
  std::vector<int8_t> results;
  // The first and the last measure send empty lists. With 20 measures these are 0 and 19.
  const bool isEdge = number <= 0 || number >= match->map.count() - 1;
  if (!isEdge)
    for (const auto& each : match->bubbles.of(number)) results.push_back(int8_t(each.touchResult));
  DanceService::gI().doStateBubble(told, number, results,
                                   isEdge ? std::vector<int16_t>() : match->keys.keyPressCur);
}

// The measure before the show time has a move of its own.
void DanceScr::tellOfFinish() {
  constexpr float kShown = 2, kBeats = 4;
  const AnimateClip *const now = match->schedule.current(), *const before = match->map.find(
                                                                match->schedule.curAniPlayer - 1);
  if (!effDance_ || !now) return;
  // The seconds left in this measure. With 3 left and a tempo of 0.5, the notice runs from 1 to 3,
  // which is the last four beats. The show time notice starts at once and stays for two seconds.
  const float end = now->timeEnd() - match->schedule.musicTime;
  if (now->isKeyFn)
    effDance_->AddEffectNotice(UIEffectDance::KEYFINISH, end - kBeats * match->map.tempo, end);
  else if (before && before->isKeyFn)
    effDance_->AddEffectNotice(UIEffectDance::SHOWTIME, 0, kShown), match->showTime.begin(now->resultLength);
}

void DanceScr::countIn() {
  using Count = Schedule::Count;
  const Schedule::Cue cue = match->schedule.countIn();
  if (cue.what == Count::Ready) match->sounds.PlaySoundBegin(DanceSoundControl::voiceR);
  if (cue.what == Count::Start) match->sounds.PlaySoundBegin(DanceSoundControl::voiceS);
  // Ready and Start are only spoken. Number shows the panel and Over hides it, while other cues
  // leave it as it is.
  if (!go321 || (cue.what != Count::Number && cue.what != Count::Over)) return;
  go321->setActive(cue.what == Count::Number);
  if (cue.what != Count::Number) return;
  count->setSprite(loadSprite("hd/ResImg/BoardDance/Text_" + std::to_string(cue.picture)));
  // Follows setSprite, because the size is taken from the new picture.
  count->useNativeSize();
  go321->setLocalScale(2);
}

// --- What shows

// A narrow window has smaller ones.
void DanceScr::fitToWidth() {
  constexpr float kWide = 1920;
  const float scale = std::min(screenSize().x / pixelsPerUnit() / kWide, 1.f);
  // The same width gives exactly the same number, so the scales are set only when the window
  // changes and not at every step.
  if (pad_->go4K->localScale().x == scale) return;
  pad_->go4K->setLocalScale(scale);
  Content->parent()->setLocalScale(scale);
  btnChat.button->object().parent()->setLocalScale(scale);
}

void DanceScr::showPanels() {
  if (!objScreen) return;
  const bool isChoosing = match->couples.StateModeCouple == Couples::State_Invite;
  // While pairs are being chosen the controls are hidden, though the dance goes on.
  const bool isDanced = match->phase == Stage::Playing, hasKeys = isDanced && match->isPlay && !isChoosing;
  fitToWidth();
  BoxmusicIntro->setActive(match->phase == Stage::Intro);
  goTopBtn->setActive(isDanced);
  // Only watchers and replays get this button; a dancer has goBack, with its conditions.
  btnBack.SetActive(!match->isPlay || match->isREPLAY);
  pad_->btnChangeBtn.SetActive(match->isPlay && !match->isBubbles());
  pad_->show(hasKeys && !match->isBubbles());
  goBubble->setActive(hasKeys && match->isBubbles());
  // What follows fills the panels under goTopBtn, which is hidden outside the dance.
  if (!isDanced) return;
  rows_->show(*match);
  if (pad_->isShown()) arrowBar_->step(*match);
  goScoreTeam->setActive(match->isGroup());
  if (!match->isGroup()) return;
  redScore->setText(amountInFull(match->scores.total(0)));
  blueScore->setText(amountInFull(match->scores.total(1)));
}

void DanceScr::showSong() {
  // Held at 0 when the time runs past the end of the song.
  const float length = match->songLength(), left = std::max(length - match->schedule.musicTime, 0.f);
  // A length of 0 would be divided by, so the slider then keeps its place.
  if (length > 0) slider->setFill(match->schedule.musicTime / length);
  // The text is written once a second: 61.9 and 61.2 are both 61, so only the first one sets
  // 01:01. convertTimeToString is given milliseconds.
  if (std::exchange(shownSecond_, int(left)) == int(left)) return;
  txtTime->setText(mSystem::convertTimeToString(int64_t(left) * 1000, "mm:ss"));
}
