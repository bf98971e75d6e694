// The podium, the prizes and the standings.
#include "client/racing/RaceScr.h"

#include "client/match/ScorePlayer.h"
#include "client/racing/RaceHud.h"
#include "client/racing/RaceResultDialog.h"
#include "client/racing/ranking.h"
#include "client/texts/racing.h"
#include "client/world/CameraPlayer.h"

using namespace engine;

// Places count from 1 and ranks from 0, so place 3 becomes rank 2. A place of 0 means that the car
// has none yet; a second message for the same car changes nothing.
void RaceScr::setRewardRace(int32_t idUser, int numRace, const std::vector<RewardItemInfo>& reward) {
  const Ref<RaceCarObj> car = getRaceCar(idUser);
  if (!car || car->place != 0) return;  // told again
  car->isFinish = true;
  car->place = numRace;
  // Set before showRewards, because result() reads the rank of the own car.
  car->rank = numRace - 1;
  if (car->isMe) {
    stopDriving();
    RaceHud::gI().showRewards(reward, result());
    awaitsStandings_ = !isPractice_;
    if (camera_) camera_->end();
    if (CameraPlayer* const camera = CameraPlayer::gI()) camera->setCamera(CameraPlayer::Type_RewardRace);
  }
  if (track_->objNhanGiai) track_->objNhanGiai->setTop(*car, numRace);
}

// The computer's cars go on without end, but all know by now who is before whom.
void RaceScr::endPractice() {
  // The last ranking may be half a second old, so it is done afresh. Each rank then becomes a
  // place: rank 0 gets place 1.
  UpdateRank(raceCars);
  for (const auto& each : std::vector(raceCars))
    if (each) setRewardRace(each->IDPlayer, each->rank + 1, {});
}

void RaceScr::End() {
  if (phase_ == Phase::Over) return;
  // No car stands on the track yet, so there is no result to show.
  if (phase_ == Phase::Loading) return back();
  stopDriving();
  RaceHud::gI().showRewards({}, result());
}

std::string RaceScr::result() const {
  // Without a car on the track only the text for leaving is given. Otherwise rank 1 among six cars
  // reads "2/6", followed by the time.
  if (!currentCar || !currentCar->isThere()) return std::string(MyTT::leftTheRace);
  return std::to_string(currentCar->rank + 1) + "/" + std::to_string(raceCars.size()) + "   " +
         timeCount(currentCar->raceTime);
}

void RaceScr::stopDriving() {
  // Over also makes SetTimeWait ignore any later countdown.
  phase_ = Phase::Over;
  clock = {};
  if (currentCar) currentCar->isFinish = true;
  for (const auto& each : raceCars)
    if (each) each->fade(0);  // nobody is in the way any more
  RaceHud::gI().removeRacers();
}

void RaceScr::onFinishInfo(const std::vector<DetailRaceInfo>& detail) {
  std::vector<ScorePlayer> standings;
  for (const DetailRaceInfo& each : detail) {
    ScorePlayer& row = standings.emplace_back();
    row.id = each.userID;
    // known_ keeps those who have left as well, so their rows have names too. An id that is not in
    // it keeps the row's default name and team.
    if (const auto racer = known_.find(each.userID); racer != known_.end()) {
      row.name = racer->second.namePlayer;
      row.team = racer->second.team;
    }
    row.lastScores = each.hitScore;
    row.cong = each.driftScore;
    row.thu = each.boostScore;
    row.timeRace = each.timeComplete;
  }
  RaceResultDialog::gI().fill(standings);
  isShowResult_ = true;
}

void RaceScr::showResults() {
  RaceResultDialog& dialog = RaceResultDialog::gI();
  // Asked each step by update. The standings wait here until the view of the prizes is closed, and
  // an open dialog is not opened again.
  if (!isShowResult_ || RaceHud::gI().isShowingRewards() || dialog.isShown()) return;
  if (phase_ != Phase::Over) stopDriving();  // nobody waits any longer
  RaceHud::gI().show();                      // the way out alone
  dialog.show();
}

// After the own finish the standings come by themselves.
void RaceScr::rewardsClosed() {
  // Standings that are already filled are opened by showResults in a following step, so there is
  // nothing to do here.
  if (!track_ || isShowResult_) return;
  if (!awaitsStandings_) return back();
  RaceHud::gI().showWaiting();
  constexpr float kToTheMiddle = -0.34f;  // the prizes have covered what was below
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->setLift(kToTheMiddle);
}

void RaceScr::standingsClosed() {
  // A dialog closed after the race has been left must not lead back a second time.
  if (track_) back();
}
