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

using namespace engine;

namespace {

struct Tracks : Device {
  static constexpr double kLimit = 120;  // seconds for three laps

  Tracks() {
    useBuiltContent({});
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
    while (loop().seconds() < end && !std::all_of(grid.cars.begin(), grid.cars.end(), isDone))
      loop().runFrame(false);
    for (const auto& car : grid.cars) {
      EXPECT_TRUE(isDone(car)) << car->object().name << " has driven " << car->raceDis;
      EXPECT_LE(car->resets, 1) << car->object().name;
    }
  }
}

// Steers by the two buttons as a person does, and does nothing else: looks up three times a second, acts a
// moment later, and presses the longer the more the way ahead turns.
struct Beginner {
  static constexpr int kLooks = 18, kLate = 12;  // frames

  RaceCarObj& car;
  Ref<WayPoint> at;  // whose way he is on
  int frame = 0, held = 0;
  float angle = 0, turning = 0;  // degrees, and how many from one look to the next

  void look() {
    constexpr float kAhead = 500;
    const Vec3 here = car.object().position();
    const auto road = [this]() -> const WayPoint::Way& { return at->branch.end ? at->branch : at->main; };
    while (road().DisToNext(here) < kAhead) at = road().end;
    const Vec3 way = car.object().directionToLocal(road().GetPos(0, road().DisToNext(here) - kAhead) - here);
    const float before = std::exchange(angle, glm::degrees(std::atan2(way.x, way.z)));
    turning = angle - before;
  }
  void press() {
    constexpr float kNoticed = 3, kAllTheTime = 50, kForesight = 0.7f;
    const float soon = angle + turning * kForesight;
    held = int(std::clamp((std::abs(soon) - kNoticed) / kAllTheTime, 0.f, 1.f) * kLooks);
    if (held > 0) soon < 0 ? car.InputLeft() : car.InputRight();
  }
  void drive() {
    const int since = frame++ % kLooks;
    if (since == kLooks - kLate) look();
    if (since == 0 || since == held) {
      car.StopInputLeft();
      car.StopInputRight();
    }
    if (since == 0) press();
  }
};

TEST_F(Tracks, aBeginnerInTheFirstCarKeepsUpAndWhoNeverSteersDoesNot) {
  constexpr int kFirstCar = 3898;
  for (const RacingRoute::Route& route : all())
    for (const bool steers : {true, false}) {
      SCOPED_TRACE(route.nameRoute + (steers ? ", steered" : ", left alone"));
      const RaceGrid grid(route.idModelRoute, kFirstCar);
      RaceCarObj& own = *grid.cars[0];
      own.autoDrive = false;
      own.isMe = true;
      Beginner beginner{own, grid.track->find("Waypoints")->child(0).need<WayPoint>()};
      for (const double end = loop().seconds() + kLimit; loop().seconds() < end && !own.isFinish;) {
        if (steers) beginner.drive();
        loop().runFrame(false);
      }
      EXPECT_TRUE(own.isFinish) << "borders lead him round";
      float others = 0;
      for (size_t i = 1; i < grid.cars.size(); ++i)
        others += grid.cars[i]->raceDis / float(grid.cars.size() - 1);
      const float part = own.raceDis / others;
      EXPECT_TRUE(steers ? part > 0.93f : part < 0.85f) << part;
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
      car->object().turnInWorld(kUp, yaw += 25);
    }
    for (const double end = loop().seconds() + 30; loop().seconds() < end;) {
      loop().runFrame(false);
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
  const Vec3 seat = racer.object().toLocal(driver.GetPosition());
  for (int i = 0; i < 300; ++i) {
    loop().runFrame(false);
    driver.update();
    EXPECT_FALSE(driver.gameObj->need<Animation>().enabled());
  }
  EXPECT_LT(glm::distance(racer.object().toLocal(driver.GetPosition()), seat), 3) << "he stays on it";

  for (const bool isDestroyed : {false, true}) {
    racer.DestroyCar(isDestroyed);
    ASSERT_TRUE(driver.gameObj);
    EXPECT_EQ(driver.gameObj->parent(), home);
    EXPECT_TRUE(driver.gameObj->need<Animation>().enabled());
    EXPECT_EQ(driver.action, driver.standAction);
  }
}

}  // namespace
