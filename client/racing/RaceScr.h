#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/inventory/RewardItemInfo.h"
#include "client/racing/CamRacing.h"
#include "client/racing/RaceCarObj.h"
#include "client/racing/RaceClock.h"
#include "client/racing/RaceFillers.h"
#include "client/racing/RacePlayer.h"
#include "client/racing/RaceStart.h"
#include "client/racing/RaceTrack.h"
#include "client/ui/MyScreen.h"
#include "client/world/Show.h"

// The screen of a race. It leads through it: loading, countdown, race, podium, standings, and back to where
// the racers came from.
class RaceScr : public MyScreen {
 public:
  static RaceScr& gI() { return engine::single<RaceScr>(); }
  RaceScr();
  ~RaceScr() override { leave(); }  // the program may end in a race
  static RaceScr* running();        // none: nobody races

  // --- In and out
  void Start(const RaceStart& start);  // from the waiting room, when the screen is black
  void OnClickPractice();              // alone, from the lobby
  void BtnExit_Click();                // asks first, unless all is over
  bool goBack() override;
  void leave();  // whatever a race has changed is as before. Safe at any time, also without a race

  void update() override;

  // --- What the windows of a race tell
  void rewardsClosed();    // the view of the prizes, by its button or its time
  void standingsClosed();  // the result dialog, the same

  // --- What the server tells of a race that runs
  void onLoaded(int32_t idPlayer);  // -1: everybody is
  void SetTimeWait(float timewait);
  void setRewardRace(int32_t idUser, int numRace, const std::vector<RewardItemInfo>& reward);
  struct DetailRaceInfo {
    int32_t userID = 0;
    bool finished = false;
    int64_t timeComplete = 0;  // milliseconds
    int32_t driftScore = 0, boostScore = 0, hitScore = 0;
  };
  void onFinishInfo(const std::vector<DetailRaceInfo>& detail);  // the first one first
  void End();                                                    // for whoever is on his way

  engine::Ref<RaceCarObj> getRaceCar(int32_t id) const;  // none if there is none
  engine::Ref<RaceCarObj> heard(int32_t id);             // the same, and it is seen again
  void playerGone(int32_t id);

  std::vector<engine::Ref<RaceCarObj>> raceCars;
  engine::Ref<RaceCarObj> currentCar;  // the player's own one
  RaceClock clock;
  int32_t totalLap = 0;

  // --- Told by the server: points on the way, and how far the last one is from each
  std::vector<engine::Vec3> checkPoints;
  std::vector<float> checkPointDis;

 private:
  // --- Loading
  struct Racer {
    Mirel* driver;
    int slot;  // his place at the start
  };
  void begin();
  void listRacers();
  void BeginRace();
  std::vector<Racer> findRacers() const;
  void CreateNewCar(const Racer& racer, bool isBot);
  void takeCar(RaceCarObj& car);
  void loadFillers();
  void hideSilent();
  void giveUp();

  void play();
  void endPractice();
  void stopDriving();
  void showResults();
  std::string result() const;
  void back();
  void cleanUp();

  enum class Phase {
    Loading,
    Placed,  // all cars stand on the track
    Loaded,  // and the server knows
    Over     // for the player: he has finished, or left
  };
  Phase phase_ = Phase::Loading;
  RaceStart start_;
  bool isPractice_ = false;
  bool awaitsStandings_ = false;  // since the own finish; practice has none
  bool isShowResult_ = false;     // they wait to be shown
  float timeLoading_ = 0, sortWait_ = 0;
  std::unique_ptr<RaceTrack> track_;  // none: there is no race
  std::optional<Show> show_;          // as long
  std::unique_ptr<RaceFillers> fillers_;
  bool drivesFillers_ = false;                   // the server does it otherwise, the same for all
  std::vector<engine::Ref<RaceCarObj>> silent_;  // of whom nobody has heard for long
  engine::Ref<CamRacing> camera_;
  std::map<int32_t, RacePlayer> known_;  // also those who have left
};
