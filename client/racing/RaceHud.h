#pragma once
#include <string>
#include <vector>

#include "client/inventory/RewardItemInfo.h"
#include "client/racing/RaceCarObj.h"
#include "client/racing/RaceClock.h"
#include "client/racing/RacePlayer.h"
#include "client/ui/parts/MyButton.h"
#include "engine/core/Singles.h"

namespace engine {
class Picture;
}
class CustomButton;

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

  // --- The prizes, or else the time of whoever has one. The view closes by its button or after ten seconds,
  // and then tells RaceScr.
  void showRewards(const std::vector<RewardItemInfo>& rewards, const std::string& result);
  bool isShowingRewards() const;
  void showWaiting();  // for those who still drive

  // --- The layout of the controls, which the player may change
  void changeEditMode();
  bool isEditMode = false;
  bool isResetButton = false;  // held: every control returns to its place

 private:
  void build();
  void showPlaces(const RaceCarObj& own, const std::vector<engine::Ref<RaceCarObj>>& cars);
  void showCar(const RaceCarObj& own);
  void showClock(const RaceClock& clock, float raceTime);
  void showAroundStart(bool isShown);
  void showEditMode();

  engine::Ref<engine::Object> objHud_;

 public:  // bound from the template
  engine::Ref<engine::Object> ActionPhrase, RewardPhrase, RankPos, ListPlayer, NitroLight, CountDown,
      PerfectRing, RewardContent, Layout, ActionControl, Waiting;
  engine::Ref<engine::Label> Txt_Time, Txt_Rank, Txt_Speed, PingText, FpsText, LapText, title, waitingFor,
      hint, layoutHint;
  engine::Ref<engine::Picture> Nitro_Bar, Txt_TimeWait, MiniMap;
  engine::Ref<CustomButton> BoostBtn, NitroBtn, StartRaceBoostBtn, ResetButton, ConfigButton;
  MyButton btnExit, btnClose;
};
