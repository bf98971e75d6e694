/*
 * Registers showcases for the race HUD and the result dialog, which work on a running race or on
 * invented racers. Each lambda goes through race(): it returns the running RaceScr, or shows Stage
 * and returns null, and on null the caller supplies its own sample data where it needs some. Stage
 * builds the cars, feeds the HUD on each update and takes it all down in FadeOut().
 */
#include <array>

#include "client/match/ScorePlayer.h"
#include "client/racing/RaceHud.h"
#include "client/racing/RaceResultDialog.h"
#include "client/racing/RaceScr.h"
#include "client/ui/Showcase.h"
#include "client/ui/longest.h"

using namespace engine;

// What a race shows, without a race: for the test that opens every window.
namespace {

// The array holds bare pointers, so the text behind longestName() has to outlive this call.
std::array<const char*, 6> names() {
  return {"Thảo Vy", longestName(), "Nguyễn Hoàng Nam", "Scarlett", "Jimmy", "Kate"};
}

class Stage : public MyScreen {
 public:
  void show() override {
    MyScreen::show();
    RaceHud::gI().showRaceScr();
    paddock_ = Object::make("Paddock");
    for (size_t i = 0; i < names().size(); ++i) {
      auto& car = Object::make(names()[i], paddock_.get()).add<RaceCarObj>();
      // Racer i gets ID i + 1, rank i and team i % 2. Index 2, made the current car below, is thus
      // ID 3 in team 0.
      car.IDPlayer = int32_t(i) + 1;
      car.rank = int32_t(i);
      cars_.push_back(car);
      RaceHud::gI().addRacer({car.IDPlayer, names()[i], int8_t(i), i == 2, int(i % 2)});
    }
    RaceScr::gI().currentCar = cars_[2];
    cars_[2]->lap = 1;
    cars_[2]->raceTime = 83.4f;
    cars_[2]->velocity = {0, 0, 37.4f};
    RaceScr::gI().clock = {.isRun = true, .timeRun = cars_[2]->raceTime};
  }
  void FadeOut() override {
    MyScreen::FadeOut();
    RaceHud::gI().removeRacers();
    RaceHud::gI().hide();
    RaceResultDialog::gI().destroy();
    if (paddock_) paddock_->destroy();
    cars_.clear();
    RaceScr::gI().clock = {};
  }
  void update() override {
    MyScreen::update();
    // After FadeOut() the list is empty, and index 2 would be out of range.
    if (!cars_.empty()) RaceHud::gI().update(*cars_[2], cars_, RaceScr::gI().clock, 3);
  }

 private:
  Ref<Object> paddock_;
  std::vector<Ref<RaceCarObj>> cars_;
};

// A race that is on shows them itself.
RaceScr* race() {
  RaceScr* const real = RaceScr::running();
  if (!real) single<Stage>().show();
  return real;
}

const Showcase display("RaceHud", [] { race(); });

const Showcase start("RaceHud.start", [] {
  // Only without a real race. The whole clock is replaced, so isRun and timeRun fall back to their
  // defaults, and the next Stage::update() hands this clock to the HUD.
  if (!race()) RaceScr::gI().clock = {.timeWait = 1.2f};
});

const Showcase layout("RaceHud.layout", [] {
  race();
  RaceHud::gI().changeEditMode();
});

const Showcase rewards("RaceHud.rewards", [] {
  constexpr int16_t kJacket = 421, kClover = 3;
  const std::vector<RewardItemInfo> won{{.type = RewardItemInfo::Coins, .numReward = 250},
                                        {.type = RewardItemInfo::Experience, .numReward = 40},
                                        {.type = RewardItemInfo::Part, .id = kJacket},
                                        {.type = RewardItemInfo::Item, .numReward = 2, .id = kClover}};
  if (RaceScr* const real = race())
    real->setRewardRace(real->currentCar->IDPlayer, 1, won);
  else
    RaceHud::gI().showRewards(won, "");
});

const Showcase standings("RaceResultDialog", [] {
  if (RaceScr* const real = race()) {
    std::vector<RaceScr::DetailRaceInfo> all;
    for (const auto& car : real->raceCars) {
      // Taken before push_back, so places count from 0: the third car gets 83,400 + 2 * 2,300 =
      // 88,000.
      const auto place = int32_t(all.size());
      all.push_back(
          {car->IDPlayer, true, 83'400 + 2'300 * place, 310 - 40 * place, 45 - 5 * place, 940 - 90 * place});
    }
    return real->onFinishInfo(all);
  }
  std::vector<ScorePlayer> racers(names().size());
  for (size_t i = 0; i < racers.size(); ++i) {
    const auto place = int32_t(i);
    // Index 2 takes the own character's ID if there is one, else 3.
    racers[i] = {.id = i == 2 && Mirel::own() ? Mirel::own()->ID : place + 1,
                 .name = names()[i],
                 .lastScores = 940 - 90 * place};
    racers[i].team = int(i % 2);
    racers[i].cong = 310 - 40 * place, racers[i].thu = 45 - 5 * place;
    // The last of the six gets 0; the fifth has 83,400 + 4 * 2,300 = 92,600.
    racers[i].timeRace = i + 1 < racers.size() ? 83'400 + 2'300 * place : 0;
  }
  RaceResultDialog::gI().fill(racers);
  RaceResultDialog::gI().show();
});

}  // namespace
