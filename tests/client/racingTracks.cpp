// Cars on the tracks that the build has made.
#include <algorithm>
#include <cmath>

#include "client/app/scenes/builtAssets.h"
#include "client/app/scenes/people.h"
#include "client/app/scenes/raceGrid.h"
#include "client/data/GameData.h"
#include "engine/animation/Animation.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "tests/client/Device.h"
#include "tools/RaceDriver.h"

using namespace engine;

namespace {

struct Tracks : Device {
  static constexpr double kLimit = 120;  // seconds for three laps

  Tracks() {
    useBuiltContent({});
    // Fixes the random numbers, so that a run can be repeated.
    gameClock().seed(1);
  }
  static std::vector<RacingRoute::Route> all() {
    std::vector<RacingRoute::Route> all;
    for (const RacingRoute& map : GameData::gI().raceCars->listRacingRouteMap)
      all.insert(all.end(), map.listRoute.begin(), map.listRoute.end());
    return all;
  }
};

TEST_F(Tracks, sixCarsOfTheComputerDriveThreeLapsOnEach) {
  for (const RacingRoute::Route& route : all()) {
    SCOPED_TRACE(route.nameRoute);
    const RaceGrid grid(route.idModelRoute);
    const auto isDone = [](const Ref<RaceCarObj>& car) { return car->lap >= car->totalLap; };
    const double end = loop().seconds() + kLimit;
    // Ends as soon as the last car is done; otherwise the limit ends it, and the checks below name
    // who is late.
    while (loop().seconds() < end && !std::all_of(grid.cars.begin(), grid.cars.end(), isDone))
      loop().runFrame(false);
    for (const auto& car : grid.cars) {
      EXPECT_TRUE(isDone(car)) << car->object().name << " has driven " << car->raceDis;
      EXPECT_LE(car->resets, 1) << car->object().name;
    }
  }
}

TEST_F(Tracks, aBeginnerKeepsUpAndWhoNeverSteersIsHalfALapBehind) {
  constexpr RaceDriver::Habits kBeginner{.late = 0.3f, .looks = 0.8f, .turns = 1.6f, .isAhead = false};
  for (const RacingRoute::Route& route : all())
    for (const bool steers : {true, false}) {
      SCOPED_TRACE(route.nameRoute + (steers ? ", steered" : ", left alone"));
      const RaceGrid grid(route.idModelRoute, {3898, 3899, 3900, 3901, 3902, 3903});
      RaceCarObj& own = *grid.cars[0];
      // The first car becomes the player's; the others stay with the computer.
      own.autoDrive = false;
      own.isMe = true;
      const WayPoint& line = grid.track->find("Waypoints")->child(0).need<WayPoint>();
      RaceDriver beginner(own, line, kBeginner);
      // Leaves out car 0, the own one, and gives the way of the last among the others.
      const auto slowest = [&] {
        return (*std::min_element(grid.cars.begin() + 1, grid.cars.end(),
                                  [](auto& a, auto& b) { return a->raceDis < b->raceDis; }))
            ->raceDis;
      };
      const double end = loop().seconds() + kLimit;
      while (loop().seconds() < end && !own.isFinish && slowest() < 3 * line.round) {
        // Comes before the frame, so that the input already counts in it.
        if (steers) beginner.frame();
        loop().runFrame(false);
      }
      // In laps, and positive when the own car is behind: with the slowest at 3 rounds and the own
      // at 2.4 it is 0.6, which is enough for a car left alone and too much for a steered one.
      const float behind = (slowest() - own.raceDis) / line.round;
      EXPECT_TRUE(steers ? behind < 0.1f : behind > 0.5f) << behind << " laps";
    }
}

TEST_F(Tracks, bordersHoldCarsAndLeaveThemUpright) {
  for (const RacingRoute::Route& route : all()) {
    SCOPED_TRACE(route.nameRoute);
    const RaceGrid grid(route.idModelRoute);
    float yaw = -75;
    for (const auto& car : grid.cars) {  // full speed, and no hand at the wheel
      car->autoDrive = false;
      car->isMe = true;
      // Added before use, so six cars are turned by -50, -25, 0, 25, 50 and 75 degrees and leave
      // the road at different angles.
      car->object().turnInWorld(kUp, yaw += 25);
    }
    for (const double end = loop().seconds() + 30; loop().seconds() < end;) {
      loop().runFrame(false);
      // 0.9 allows a lean of about 26 degrees, on slopes of the road as well.
      for (const auto& car : grid.cars) ASSERT_GT(car->object().up().y, 0.9f) << car->raceTime;
    }
  }
}

TEST_F(Tracks, aDriverSitsAtTheWheelAndIsFreeAgain) {
  const RaceGrid grid(all().front().idModelRoute);
  RaceCarObj& racer = *grid.cars[0];
  Mirel driver(7, "Lan");
  makeBody(driver, Mirel::GIRL);
  const Object* const home = driver.gameObj->parent();
  racer.setPlayer(driver);
  EXPECT_TRUE(driver.gameObj->isBelow(racer.object()));
  // Taken in the car's own space, so that it can be compared after the car has driven away.
  const Vec3 seat = racer.object().toLocal(driver.GetPosition());
  for (int i = 0; i < 300; ++i) {
    loop().runFrame(false);
    // The driver's own update runs along with the car, and it must neither move him off the seat
    // nor switch his Animation on again.
    driver.update();
    EXPECT_FALSE(driver.gameObj->need<Animation>().enabled());
  }
  EXPECT_LT(glm::distance(racer.object().toLocal(driver.GetPosition()), seat), 3) << "he stays on it";

  // First the car only lets him go, then it is destroyed as well. He must outlast both, back under
  // his old parent and standing, so the second call must not touch a driver who is already free.
  for (const bool isDestroyed : {false, true}) {
    racer.DestroyCar(isDestroyed);
    ASSERT_TRUE(driver.gameObj);
    EXPECT_EQ(driver.gameObj->parent(), home);
    EXPECT_TRUE(driver.gameObj->need<Animation>().enabled());
    EXPECT_EQ(driver.action, driver.standAction);
  }
}

}  // namespace
