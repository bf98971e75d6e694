/*
 * Checks the farm's rules as plain calculations: the stage of a crop, the life of a pet through
 * its meals, the totals of a sale, and how durations are written. The first three build their data
 * by hand and call the rules directly. The durations run on the Device fixture and load a language
 * first, since their units are words.
 */
#include <gtest/gtest.h>

#include "client/base/MyTT.h"
#include "client/base/timeTexts.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/farm/PetLife.h"
#include "client/farm/SellList.h"
#include "client/home/CellFarm.h"
#include "tests/client/Device.h"

namespace {

TEST(FarmRules, aCropHasFourStages) {
  struct Case {
    int64_t grown;
    int32_t lifeTime;
    int stage;
  };
  // Stage 2 begins at a quarter of the life time and stage 3 at half, 150 and 300 of 600; stage 4
  // needs all of it. A negative age or a life time of 0 gives stage 1, and so would 1 << 40 if it
  // were cut to 32 bits.
  for (const auto& [grown, lifeTime, stage] : {Case{0, 600, 1},
                                               {149, 600, 1},
                                               {150, 600, 2},
                                               {300, 600, 3},
                                               {450, 600, 3},
                                               {599, 600, 3},
                                               {600, 600, 4},
                                               {-5, 600, 1},
                                               {99'999, 0, 1},
                                               {int64_t(1) << 40, 600, 4}})
    EXPECT_EQ(CellFarm::stageOf(grown, lifeTime), stage) << grown << " of " << lifeTime;
}

// Two meals make it grow up, the third one gives an egg.
TEST(FarmRules, aChickenEatsAndGrowsUp) {
  StableInfo chicken;
  chicken.timeEatGrow = 2;
  chicken.timeHarvest = 60;
  PetLife life{.timeExpiration = 14 * 24 * 60 * 60};
  const auto eat = [&] {
    life.addFood(chicken);
    EXPECT_EQ(life.state, PetLife::Eating);
    // 3001 steps of 0.02 are 60.02 seconds, one step more than timeHarvest.
    for (int steps = 0; steps < 3'001; ++steps) life.live(0.02, 0.02, chicken);
  };
  eat();
  EXPECT_EQ(life.state, PetLife::Hungry);
  EXPECT_FALSE(life.isGrownUp());
  eat();
  EXPECT_EQ(life.state, PetLife::Hungry);
  EXPECT_TRUE(life.isGrownUp());
  eat();
  EXPECT_EQ(life.state, PetLife::Ready);
  EXPECT_NEAR(life.timeExpiration, 14 * 24 * 60 * 60 - 3 * 60.02, 0.01) << "two weeks pass as well";
  // Harvesting also has to end the boost, so it is set first.
  life.statusHeal = PetLife::Boosted;
  life.harvest();
  EXPECT_EQ(life.state, PetLife::Hungry);
  EXPECT_EQ(life.statusHeal, PetLife::Healthy);
}

TEST(FarmRules, aSaleIsCountedInFull) {
  SellList list;
  list.set(1, 2'000'000'000, 6);
  list.set(2, 2'000'000'000, 95);
  list.set(3, 5, 1);
  // A count of 0 takes the entry out again, which leaves two.
  list.set(3, 0, 1);
  EXPECT_EQ(list.all().size(), 2u);
  // Both totals pass the range of 32 bits: 2 billion * 6 + 2 billion * 95 = 202 billion.
  EXPECT_EQ(list.count(), 4'000'000'000);
  EXPECT_EQ(list.value(), 202'000'000'000);
}

struct Durations : Device {};

TEST_F(Durations, areShort) {
  MyTT::gI().loadLangEng();
  constexpr int kHour = 3600, kDay = 24 * kHour;
  // Seconds vanish from an hour on: 3630 is still 01h, 3700 is 01:01m. Exactly one day stays 24h,
  // and only beyond it are days split off.
  const std::pair<int, const char*> cases[]{{0, "0 sec"},
                                            {45, "45 sec"},
                                            {60, "60 sec"},
                                            {90, "01:30"},
                                            {185, "03:05"},
                                            {300, "05:00"},
                                            {kHour, "01h"},
                                            {kHour + 30, "01h"},
                                            {kHour + 100, "01:01m"},
                                            {2 * kHour, "02h"},
                                            {kDay, "24h"},
                                            {kDay + kHour + 61, "1d 01:01m"},
                                            {kDay + 2 * kHour, "1d 02h"},
                                            {kDay + 600, "1d 10m"},
                                            {2 * kDay, "2d"},
                                            {-1, ""}};
  for (const auto& [seconds, text] : cases) EXPECT_EQ(getTimeFromSecond(seconds), text) << seconds;
}

}  // namespace
