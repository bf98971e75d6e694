// Minutes of play are counted for each day. The server sets a limit and is told when that is reached.
#include "client/base/MyTT.h"
#include "client/characters/Mirel.h"
#include "client/shell/Moment.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"

static void countPlayTime() {
  constexpr float kMinute = 60;
  struct Minute {
    float seconds = 0;
  };
  float& seconds = engine::single<Minute>().seconds;
  if (!Mirel::own() || (seconds += engine::kStepSeconds) < kMinute) return;
  seconds = 0;
  MyTT::Language& day = MyTT::gI();
  const int32_t today = engine::gameClock().localTime().tm_mday;
  day.timePlay = std::exchange(day.dayPlay, today) == today ? day.timePlay + 1 : 1;
  day.saveCheckHour();
}

static const At step(Moment::ScreenStep, countPlayTime);
