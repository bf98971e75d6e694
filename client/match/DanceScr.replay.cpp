// Kept matches: how one is kept, and how it is danced again.
#include "client/match/DanceScr.h"

#include "client/characters/Mirel.h"
#include "client/dance/DanceService.h"
#include "client/match/ReplayDanceScr.h"
#include "client/texts/match.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/core/log.h"

using namespace engine;

// Nothing is kept of a replay, and isSaveRecord, swapped to true by the first press, lets a match
// be stored only once; the notice appears either way.
void DanceScr::saveRecord() {
  if (!match->isREPLAY && !std::exchange(match->isSaveRecord, true))
    ReplayDanceScr::gI().saveRecordDance(match->myRecord);
  InfoPopup::gI().startOK(MyTT::DaLuuVanNhay);
}

void DanceScr::startReplay(const RecordDance& record) {
  DanceStart start;
  // The start is worked out under guard before startLoading, so a record that fails ends in a
  // notice and does not leave the loading popup open.
  if (!guarded("a kept dance", [&] { start = Replay::startOf(record); }))
    return InfoPopup::gI().startOK(MyTT::nhacChuaCapNhat);
  MsgPopup::gI().startLoading();
  LoadDataDance(std::move(start), std::make_unique<Replay>(record));
}

void DanceScr::doBackReplay() {
  clearAllData();
  DanceService::gI().getListRoom();
  MsgPopup::gI().startWaiting();
}

// At most one key and one action a step.
void DanceScr::stepReplay() {
  const int32_t time = match->songSamples();
  const int measure = match->schedule.curAniPlayer;
  if (time > 0 && measure > 0 && match->isPlay)
    if (const RecordKeyMain* const key = replay_->takeKey(time)) pressAgain(*key);
  if (const RecordAction* const action = time > 0 ? replay_->takeAction(time) : nullptr)
    action->action == RecordAction::kLeft ? onPlayerLeave(action->IDUser)
                                          : onAction(action->IDUser, action->action);
  // With measure 5 current, 4 is asked for: a result belongs to the measure just danced. onState
  // takes it as it does a live one.
  for (const RecordKey& result : replay_->takeResults(measure - 1)) onState(result);
  // onFinishInfo sets isGetResult, so an end once taken is not handed over again by the next step.
  if (match->phase == DanceMatch::Phase::Over && !match->isGetResult)
    onFinishInfo(replay_->finishDetail(), replay_->infoFinish());
}

void DanceScr::pressAgain(const RecordKeyMain& key) {
  constexpr int kNobody = 98;
  constexpr int8_t kCame = 11, kLeft = 12;
  if (!match->isBubbles()) return void(CommandAction(key.keyState, 0, 0, kNobody));
  if (key.keyState == Dance::ENTER) {
    match->sounds.PlayButton(DanceSoundControl::click2);
    return void(GetNextAnimAndKeyDance(key.result));
  }
  if (key.keyState != kCame && key.keyState != kLeft && key.keyState != Bubbles::Slid) return;
  const auto finger = key.keyState == kCame   ? Bubbles::Down
                      : key.keyState == kLeft ? Bubbles::Up
                                              : Bubbles::Drag;
  const int measure = match->schedule.curAniPlayer;
  // The finger may have met a bubble of a neighbouring measure: with 7 current, 6 is tried first,
  // then 7 and 8. The first hit ends the search, so one touch does not count twice.
  for (const int near : {measure - 1, measure, measure + 1})
    if (match->bubbles.checkTouchBubble(finger, near, key.x, key.y, key.dir, key.fingerId) !=
        BubbleInfo::NOT_TOUCH_BUBBLE)
      return;
}
