#pragma once
#include <vector>

#include "client/inventory/RewardItemInfo.h"
#include "client/racing/RaceCarObj.h"
#include "client/racing/RaceClock.h"
#include "client/racing/RacePlayer.h"
#include "engine/core/Singles.h"

// What one sees and presses in a race ("MainRaceScr"): the way out, and either the display with the controls
// ("ActionPhrase") or the prizes ("RewardPhrase").
class RaceHud {
 public:
  static RaceHud& gI() { return engine::single<RaceHud>(); }

  void show();         // the way out alone
  void hide();         // all of it
  void showRaceScr();  // the display

  // --- The list of places
  void addRacer(const RacePlayer& player);
  void removeRacers();

  // --- Each physics step of a race
  void update(const RaceCarObj& own, const std::vector<engine::Ref<RaceCarObj>>& cars, const RaceClock& clock,
              int totalLap);

  // --- The prizes. The view closes by its button or after ten seconds, and then tells RaceScr.
  void showRewards(const std::vector<RewardItemInfo>& rewards);
  bool isShowingRewards() const;
};
