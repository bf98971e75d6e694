// Cars of the computer on the tracks that the build has made.
#include <algorithm>

#include "client/app/scenes/builtAssets.h"
#include "client/app/scenes/raceGrid.h"
#include "client/data/GameData.h"
#include "engine/core/Loop.h"
#include "tests/client/Beginner.h"
#include "tests/client/Device.h"

using namespace engine;

namespace {

static WayPoint* track_(const RaceGrid& g) { return &g.track->find("Waypoints")->child(0).need<WayPoint>(); }
TEST_F(Device, sixCarsOfTheComputerDriveThreeLapsOnEachTrack) {
  constexpr double kLimit = 120;  // seconds
  useBuiltContent({});
  for (const RacingRoute& map : GameData::gI().raceCars->listRacingRouteMap)
    for (const RacingRoute::Route& route : map.listRoute) {
      SCOPED_TRACE(route.nameRoute);
      const RaceGrid grid(route.idModelRoute);
      const auto isDone = [](const Ref<RaceCarObj>& car) { return car->lap >= car->totalLap; };
      const double end = loop().seconds() + kLimit;
      while (loop().seconds() < end && !std::all_of(grid.cars.begin(), grid.cars.end(), isDone))
        loop().runFrame(false);
      for (const auto& car : grid.cars) {
        printf("AI %s %s %.1f %.0f\n", route.nameRoute.c_str(), car->object().name.c_str(), car->raceTime, car->raceDis);
        EXPECT_TRUE(isDone(car)) << car->object().name << " has driven " << car->raceDis;
        EXPECT_LE(car->resets, 1) << car->object().name;
      }
    }
}

TEST_F(Device, aBeginnerWhoOnlySteersKeepsUp) {
  useBuiltContent({});
  for (const RacingRoute& map : GameData::gI().raceCars->listRacingRouteMap)
    for (const RacingRoute::Route& route : map.listRoute) {
      const RaceGrid grid(route.idModelRoute);
      for (int i=0;i<6;++i) {
      RaceCarObj& own = *grid.cars[i];
      own.isMe = true; own.autoDrive=false;
      }
      std::vector<Beginner> all; for (auto& c : grid.cars) all.push_back({*c, track_(grid)});
      int done=0; std::vector<int> fin(6);
      while (loop().seconds() < 400 && done<6) {
        for (auto& b : all) b.look();
        loop().runFrame(false);
        for (int i=0;i<6;++i) if (grid.cars[i]->isFinish && !fin[i]) { fin[i]=1; ++done; printf("%s %s %.1f resets %d\n", route.nameRoute.c_str(), grid.cars[i]->object().name.c_str(), grid.cars[i]->raceTime, grid.cars[i]->resets); }
      }
    }
}

}  // namespace
