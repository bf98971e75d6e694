// The time before a race and in it.
#include "client/racing/RaceClock.h"

#include <gtest/gtest.h>

#include "engine/core/Loop.h"

namespace {

// Runs whole steps. The added floats may fall just short of the goal and cost one step more, so
// checks should keep clear of exact limits.
void pass(RaceClock& clock, float seconds) {
  for (float passed = 0; passed < seconds; passed += engine::kStepSeconds) clock.step(engine::kStepSeconds);
}

TEST(RaceClock, countsDownToTheStart) {
  RaceClock clock;
  pass(clock, 10);
  EXPECT_FALSE(clock.isRun) << "nobody has begun to count";

  // Counting down belongs to the last three seconds: after one second 61 and 5 have become 60 and
  // 4, which is too early.
  for (const float seconds : {61.f, 5.f}) {
    clock.timeWait = seconds;
    pass(clock, 1);
    EXPECT_FALSE(clock.beginCountDown());
  }
  pass(clock, 1);
  EXPECT_TRUE(clock.beginCountDown());
  EXPECT_EQ(clock.shown(), 3);
  int starts = 0;
  // step() returns true only in the step that starts the race, so the sum counts starts.
  for (int step = 0; step < 250; ++step) starts += clock.step(engine::kStepSeconds);
  EXPECT_EQ(starts, 1);
  EXPECT_TRUE(clock.isRun && !clock.beginCountDown());
  EXPECT_EQ(clock.timeWait, -1);
}

TEST(RaceClock, aPerfectStartIsOpenJustAroundTheStart) {
  RaceClock clock;
  // Open 0.4 seconds before the start and 1 after it, shut 0.6 before and 2 after; perfectBoosted
  // shuts it early.
  clock.timeWait = 2;
  pass(clock, 1.4f);
  EXPECT_FALSE(clock.perfectBoost());
  pass(clock, 0.2f);
  EXPECT_TRUE(clock.perfectBoost());
  clock.perfectBoosted = true;
  pass(clock, 0.3f);
  EXPECT_FALSE(clock.perfectBoost());

  RaceClock missed;
  missed.timeWait = 1;
  pass(missed, 2);
  EXPECT_TRUE(missed.isRun && missed.perfectBoost());
  pass(missed, 1);
  EXPECT_FALSE(missed.perfectBoost());
}

TEST(RaceClock, timesAreCutOff) {
  // These fractions are exact in binary, so no rounding disturbs the hundredths.
  EXPECT_EQ(timeCount(0), "00:00:00");
  EXPECT_EQ(timeCount(0.75f), "00:00:75");
  EXPECT_EQ(timeCount(59.75f), "00:59:75");
  EXPECT_EQ(timeCount(83.0625f), "01:23:06");
}

}  // namespace
