// How the server finds that it was danced, and the end.
#include "client/match/DanceScr.h"

#include <algorithm>

#include "client/chat/ChatScreen.h"
#include "client/dance/DanceService.h"
#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"
#include "client/match/ChangeColorScript.h"
#include "client/match/ScoreScreenPopUp.h"
#include "client/match/WinLose.h"
#include "client/world/Load.h"
#include "engine/animation/Animation.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Loop.h"
#include "engine/ui/Label.h"

using namespace engine;
using Stage = DanceMatch::Phase;

// Takes a result, live or from stepReplay, to the record, the dancer, the score list and then the
// ranking. Without a dancer of that id it ends early, but a live result has been recorded by then.
void DanceScr::onState(const RecordKey& result) {
  if (!match->isREPLAY) match->myRecord.addResut(result);
  if (!match->isPlay && match->isGamePlaying) joinSong(result.Key + 1);
  Mirel* const dancer = match->getMirelDance(result.IDuser);
  if (!dancer) return;
  dancer->score = result.score;
  dancer->scoreHeart = result.scoreHeart;
  dancer->state = result.State;
  // Set before showResult, since showRun reads numCombo for the colours.
  if (match->isBubbles() && dancer->isOwn()) match->numCombo = result.numPerfect;
  // The sound is chosen in here by the places held before this result, as the ranking is only
  // renewed at the end.
  if (dancer->gameObj) showResult(*dancer, result);
  // Comes after dancer->state is set, because showMiss may turn it back to NORESULT.
  if (result.State == Dance::MISS && dancer->gameObj) showMiss(*dancer, result.Key);
  if (ScorePlayer* const score = match->scores.find(result.IDuser)) {
    score->newScores = result.score;
    score->ScoreHeart = result.scoreHeart;
  }
  match->isCouple() ? match->couples.rank(match->scores, false) : match->scores.sort();
}

// Whoever has come late to watch learns from the first result where the song is.
void DanceScr::joinSong(int measure) {
  const AnimateClip* const now = match->map.find(measure);
  // Until the match has started, the song is there and the measure is known, isGamePlaying stays
  // true, so the next result tries again.
  if (!match->isStart() || !match->song() || !now) return;
  match->isGamePlaying = false;
  match->isPlayMusicOnce = true;
  // After a result for measure 4 the song is set to where measure 5 begins.
  match->song()->setSeconds(now->timebegin);
  if (!match->song()->playing()) match->song()->play();
}

// By the song's time, which begins anew when it is over.
void DanceScr::record(int32_t IDuser, int16_t action) {
  if (match->phase < Stage::Over)
    match->myRecord.listRecordAction.push_back({IDuser, match->songSamples(), action});
}

// Live, an action is only written down here; in a replay stepReplay brings it back, and just the
// faces with a texture are played.
void DanceScr::onAction(int32_t IDuser, int16_t action) {
  if (!match->isStart()) return;
  if (!match->isREPLAY) return record(IDuser, action);
  Mirel* const dancer = match->getMirelDance(IDuser);
  const auto info = GameData::gI().actions->getActionInfo(action);
  if (dancer && info && info->type == ActionInfo::Type_Face && info->IDTextureBefore > 0)
    dancer->face.playFaceAni(info->IDTextureBefore);
}

// A live leaving is written down as the action kLeft, which stepReplay sends back here to take the
// circle away.
void DanceScr::onPlayerLeave(int32_t IDuser) {
  if (!match->isREPLAY) return record(IDuser, RecordAction::kLeft);  // also before the song
  if (Mirel* const dancer = match->getMirelDance(IDuser)) dancer->tag.destroyCircleDance();
}

// In the bubble style all circles follow the player's own run.
void DanceScr::showRun(const Mirel& dancer, int numPerfect) const {
  constexpr int kLong = 3, kLongOfBubbles = 30;
  const Ref<Object>& circle = dancer.tag.circleDance;
  auto* const colors = circle ? circle->get<ChangeColorScript>() : nullptr;
  if (!colors) return;
  // Runs of 1, 2 and 3 give Begins, no change and Long. With bubbles numCombo decides: 1 begins, 2
  // to 30 leave the colour as it is, 31 is long; yet a numPerfect of 0 clears it in both styles.
  const bool isLong = match->isBubbles() ? match->numCombo > kLongOfBubbles : numPerfect >= kLong;
  if (numPerfect == 0)
    colors->show(ChangeColorScript::None);
  else if (match->isBubbles() ? match->numCombo == 1 : numPerfect == 1)
    colors->show(ChangeColorScript::Begins);
  else if (isLong)
    colors->show(ChangeColorScript::Long);
}

// Whoever watches hears the best ones. In a replay the player hears his own keys again.
bool DanceScr::isHeard(const Mirel& dancer) const {
  if (match->isPlay) return match->isREPLAY && dancer.isOwn() && !match->isBubbles();
  const int place = match->isCouple() ? match->couples.placeOf(dancer.ID) : -1;
  const auto& best = match->scores.scoreList;
  return place == 0 || place == 1 || (!best.empty() && best.front().id == dancer.ID);
}

// Sound and circle come first, so they also work when the return below holds back the texts, as it
// does while another screen is shown.
void DanceScr::showResult(Mirel& dancer, const RecordKey& result) {
  if (isHeard(dancer)) match->sounds.playSoundNPC(result.State, result.numPerfect);
  showRun(dancer, result.numPerfect);
  // Pairs stand so close that one only reads about the own.
  const bool isOfOthers = match->isCouple() && match->isPlay && !dancer.isOwn() && Mirel::own() &&
                          match->couples.partnerOf(dancer.ID) != Mirel::own()->ID;
  if (!effDance_ || !IsCurrent() || isOfOthers) return;
  // The player's own result for measure 4 is on time while 5 is current and gets size 1, otherwise
  // 0.7; those of other dancers get 0.5.
  const bool isNow = match->schedule.curAniPlayer == result.Key + 1;
  const float size = !dancer.isOwn() ? 0.5f : isNow ? 1 : 0.7f;
  if (result.idBonusImg != 0) {
    const bool isLarge = dancer.isOwn() && match->isBubbles();
    effDance_->AddEffectBonus(isLarge ? UIEffectDance::BONUS_MAINCHAR : UIEffectDance::BONUS, *dancer.gameObj,
                              {result.idBonusImg, result.numberBonus, result.typeBonus});
  }
  if (!match->isBubbles())
    effDance_->AddEffectMesseage(result.State, *dancer.gameObj, result.numPerfect, size);
  else if (result.numPerfect > 0)
    effDance_->AddEffectMesseage(UIEffectDance::COMBO, *dancer.gameObj, result.numPerfect, size);
}

// Early enough in the measure, it dances on with the next one.
void DanceScr::showMiss(Mirel& dancer, int measure) {
  const Schedule& schedule = match->schedule;
  if (couplesView_ && match->isFinishCouble()) return couplesView_->showMissTogether(dancer, measure);
  if (match->couples.StateModeCouple == Couples::State_Invite) return;
  if (!dancer.isOwn()) DanceMatch::PlayAnim(dancer, Dance::kStumble);
  // With keys painted from 10 to 13 the window is 3 and two thirds of it are 2: a miss at 11.5
  // resets the state, one at 12.5 leaves MISS standing.
  const float window = schedule.maxTimeKeyPaint - schedule.minTimeKeyPaint;
  if (schedule.musicTime - schedule.minTimeKeyPaint < window * 2 / 3) dancer.state = Dance::NORESULT;
}

// --- The end

static ScorePlayer resultOf(const DetailDanceInfo& told, const ScorePlayer* known) {
  // Starts from the row known during the dance, so that its name survives; without one the name
  // comes from the dancer in the world, or is Noname.
  ScorePlayer result = known ? *known : ScorePlayer();
  result.id = told.idUser;
  const Mirel* const who = Load::gI().getMirel(told.idUser);
  if (result.name.empty()) result.name = who ? who->name : "Noname";
  result.lastScores = result.newScores = told.price;
  result.exp = told.exp;
  result.gold = told.xu;
  result.cup = told.tropy;
  result.rankReputation = told.rankReputation;
  result.numPerfect = told.perfect;
  result.numGood = told.good;
  result.numBad = told.bad;
  result.numMiss = told.miss;
  result.numStreak = told.combo;
  result.ScoreHeart = told.scoreHeart;
  return result;
}

// There is still something to press for him, but for nobody else.
static bool isBehind(const DanceMatch& match) {
  const auto hasKeys = [](const AnimateClip& each) {
    return !each.keyboard.empty() || !each.listBubble.empty();
  };
  // Only measures after the current one count. The clamp keeps the start of the search from
  // falling before the list or beyond its count.
  const int next = std::clamp(match.schedule.curAniPlayer + 1, 0, match.map.count());
  return std::any_of(match.map.listAni.begin() + next, match.map.listAni.end(), hasKeys);
}

// Settles the end once: isGetResult turns later calls away, and finish() waits for it before it
// shows the results.
void DanceScr::onFinishInfo(FinishDetail detail, const std::string& infoFinish) {
  if (!isCurrentMatch() || match->isGetResult) return;
  if (!match->isREPLAY)
    DanceService::gI().sendRecordDance(match->myRecord.listKeyMainChar, match->start.DanceStyle);
  // Somebody may have danced it to the end and gone before one came to watch.
  for (DetailDanceInfo& each : detail)
    if (!match->scores.find(each.idUser) && !Load::gI().getMirel(each.idUser)) each = {.idUser = -1};
  // True for an empty list as well, so then too one goes straight back to the room.
  if (std::ranges::all_of(detail, &DetailDanceInfo::hasLeft)) return backToRoom(true);
  // Whoever writes in the chat, or has slept for a while, learns that it is over.
  if (!IsCurrent() || isBehind(*match)) match->schedule.jumpToEnd();
  if (!IsCurrent()) ChatScreen::gI().quitScreenIfFinishDance();
  for (size_t i = 0; i < detail.size(); ++i) {
    const DetailDanceInfo& each = detail[i];
    ScorePlayer* const score = match->scores.find(each.idUser);
    if (!each.hasLeft()) match->results.push_back(resultOf(each, score));
    if (!each.hasLeft()) match->results.back().TeamCouple = int32_t(i / 2);  // partners stand side by side
    if (!score) continue;
    score->newScores = score->lastScores = each.price;
    // Outside couples the number of perfects stands in for the hearts; cheer() picks its clips by
    // this value.
    score->ScoreHeart = score->lastScoreHeart = match->isCouple() ? each.scoreHeart : each.perfect;
  }
  match->isGetResult = true;
  match->couples.rank(match->scores, true);
  match->myRecord.finishDetail = std::move(detail);
  match->myRecord.infoFinish = infoFinish;
  if (match->phase == Stage::Waiting) skipDance();
}

void DanceScr::finish() {
  constexpr float kFade = 0.05f;
  SoundSource* const song = match->song();
  // From full volume the song fades in about 20 steps of 0.05. timeReturn grows only when it no
  // longer plays, so the fading does not use up the cheering time.
  if (song && song->playing()) {
    song->setVolume(std::max(song->volume() - kFade, 0.f));
    if (song->volume() <= 0) song->stop();
  } else {
    match->timeReturn += kStepSeconds;
  }
  cheer();
  // The cheering goes on past kCheering for as long as no result has come.
  if (match->timeReturn <= DanceMatch::kCheering || !match->isGetResult) return;
  match->sounds.PlaySoundBegin(DanceSoundControl::result);
  showResults();
}

void DanceScr::showResults() {
  match->phase = Stage::Result;
  ScoreScreenPopUp& results = ScoreScreenPopUp::gI();
  results.setUpPaint(match->start.DanceMode, match->results, match->myRecord.infoFinish);
  results.winner = watchWinner();
  results.whenClosed = [this] { backToRoom(); };
  if (!match->isREPLAY) results.saveRecord = [this] { saveRecord(); };
  results.show();
}

// Asked for both the cheering and the winner's picture, so that the two agree on who has won.
bool DanceScr::wins(const Mirel& dancer) const {
  if (match->isGroup()) return match->scores.isAhead(dancer.team);
  if (match->isCouple()) return match->couples.placeOf(dancer.ID) / 2 == 0;
  return !match->scores.scoreList.empty() && match->scores.scoreList.front().id == dancer.ID;
}

// Of a pair both; of a team the best one.
TexturePtr DanceScr::watchWinner() const {
  Vec3 places(0);
  float count = 0;
  for (const ScorePlayer& each : match->scores.scoreList) {
    const Mirel* const dancer = match->getMirelDance(each.id);
    // Once a winner is counted, only couples add another: partners at x 2 and 4 make the camera
    // watch 3.
    if (!dancer || !dancer->gameObj || !wins(*dancer) || (count > 0 && !match->isCouple())) continue;
    places += dancer->GetPosition();
    ++count;
  }
  return count > 0 ? match->camera.watch(places / count) : nullptr;
}

// Again and again, also when it is a move of the song, which ends in its last pose.
static void goOnWith(Mirel& dancer, int16_t clip) {
  Animation* const clips = dancer.clips.GetAnimation();
  if (ClipState* const ending = clips ? clips->clip(std::to_string(clip)) : nullptr)
    ending->setWrap(Wrap::Loop);
  DanceMatch::PlayAnim(dancer, clip);
}

void DanceScr::cheer() {
  for (auto& each : match->listDancer) {
    // finish() comes here again and again; only an idle dancer gets a new clip, so one under way
    // is not begun anew.
    if (!each || !DanceMatch::isIdle(*each)) continue;
    const ScorePlayer* const score = match->scores.find(each->ID);
    const int32_t heart = score ? score->ScoreHeart : 0;
    const bool isWinner = wins(*each);
    const WinLose& clips = WinLose::gI();
    const int measures = match->map.countAnimHaveKey;
    goOnWith(*each, isWinner ? clips.getWinAnim(match->isCouple(), heart, measures)
                             : clips.getLoseAnim(match->isCouple(), heart, measures));
    // For other dancers the exchange is not reached, so only the own one uses up the flag, and the
    // sound comes once.
    if (!each->isOwn() || std::exchange(match->isPlayAnimResult, true)) continue;
    match->sounds.PlaySound(isWinner ? DanceSoundControl::enviroWin : DanceSoundControl::enviroLose,
                            DanceSoundControl::SFX);
  }
  // Whoever watches hears the winning sound once, whoever has won.
  if (!match->isPlay && !std::exchange(match->isPlayAnimResult, true))
    match->sounds.PlaySound(DanceSoundControl::enviroWin, DanceSoundControl::SFX);
}
