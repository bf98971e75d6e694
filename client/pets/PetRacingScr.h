#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "client/pets/Racer.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"
#include "client/world/Show.h"
#include "engine/core/Singles.h"

namespace engine {
class RecycledList;
}

// The pet race. First one bets on its board, then the server sends the whole race, which plays here.
class PetRacingScr : public MyScreen {
 public:
  static PetRacingScr& gI() { return engine::single<PetRacingScr>(); }
  PetRacingScr();

  // --- What is announced
  std::vector<Racer> listPetInfo;
  std::vector<int32_t> listMoneyBet;  // the amounts offered
  int16_t IDracing = -1;
  int8_t TypeMoney = 1;  // 1 coins, 2 gems
  float timeCountdown = 60;
  void announce(std::vector<Racer> pets, std::vector<int32_t> amounts);
  Racer* getPetRacingInfo(int16_t IDpet);

  // --- Bets
  void onChangeMoneyBet(int16_t IDpet, int32_t Money);  // confirmed by the server; -1: all of them
  int64_t totalMoneyBet() const;

  // --- The race
  struct Result {
    engine::Vec3 posCamera{0};
    int16_t PetWin = -1, actionWin = 0, IDparticleWin = 0;
    engine::Vec3 posShowInfo{-25, 10, -70};
    int32_t TienCuoc = 0, TienThang = 0, TienThue = 0, TienNhanDuoc = 0;
  };
  void startRacing(const Result& result);
  bool isRacing() const { return state_ == State::Racing || state_ == State::Result; }  // before the player

  void showListTop(const std::string& title, const std::vector<std::string>& lines);
  void show() override;
  void update() override;
  void updateKey() override;
  void OnShow() override;
  bool goBack() override;
  void closeScr();
  void clearData();
  void goOn();        // each physics step, whatever shows
  void tellResult();  // of a race that he sees no longer

 private:
  enum class State { Choosing, Betting, Closed, Racing, Result, Top };
  enum class Phase { None, ToTheLine, Waiting, Running };
  void setState(State state);
  void fillBoard();
  void fillCell(engine::Object& cell, int row);
  void choose(int row);
  void add(int32_t amount);
  void ok();
  void cancel();
  bool canPay(int64_t amount) const;
  void showTimes();
  void showChosen();
  void takeCamera();
  void lookAway();
  void advance();
  void updateRacing();
  bool isDecided() const;
  void updateCamera();
  void showResult();
  std::string bill() const;

  State state_ = State::Choosing;
  Phase phase_ = Phase::None;
  int chosen_ = -1;           // of the list
  int32_t tempMoney_ = 0;     // being set on it
  float timeStart_ = 0;       // of the phase; of the result: what is left
  bool isOverBoard_ = false;  // the race began with the board open: it comes back first
  bool hasPictures_ = true;   // else the cells ask for them again
  Result result_;
  std::optional<Show> show_;  // while one watches
  std::string titleTop_;
  std::vector<std::string> listTop_;

 public:  // bound from the template
  MyButton btnBack, btnTop, btnCancel, btnOK, btnChat;
  engine::Ref<engine::Object> board, result, countdown;
  engine::Ref<engine::Label> txtTitle, txtTime, txtTotal, txtHint, txtTop, txtResult, txtWinner, txtCountdown;
  engine::Ref<engine::RecycledList> pets, amounts;
};
