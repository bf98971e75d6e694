#pragma once
#include <string>
#include <vector>

#include "client/racing/RaceCarObj.h"
#include "client/racing/RaceClock.h"
#include "client/racing/RaceStart.h"
#include "client/ui/MyScreen.h"

// The screen of a race. It leads through it: loading, countdown, race, podium, standings, and back to where
// the racers came from.
class RaceScr : public MyScreen {
 public:
  static RaceScr& gI() { return engine::single<RaceScr>(); }

  // --- In and out
  void Start(const RaceStart& start);  // from the waiting room, when the screen is black
  void OnClickPractice();              // alone, from the lobby
  void BtnExit_Click();                // asks first
  void leave();  // whatever a race has changed is as before. Safe at any time, also without a race

  // --- What the windows of a race tell
  void rewardsClosed();    // the view of the prizes, by its button or its time
  void standingsClosed();  // the result dialog, the same

  std::vector<engine::Ref<RaceCarObj>> raceCars;
  engine::Ref<RaceCarObj> currentCar;  // the player's own one
  RaceClock clock;
  int32_t totalLap = 0;

  // --- Told by the server: points on the way, and how far the last one is from each
  std::vector<engine::Vec3> checkPoints;
  std::vector<float> checkPointDis;
};
