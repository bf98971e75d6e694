// Cars of the computer on the tracks that the build has made.
#include <algorithm>

#include "client/app/scenes/builtAssets.h"
#include "client/app/scenes/raceGrid.h"
#include "client/data/GameData.h"
#include "engine/core/Loop.h"
#include "tests/client/Device.h"

using namespace engine;

namespace {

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
        EXPECT_TRUE(isDone(car)) << car->object().name << " has driven " << car->raceDis;
        EXPECT_LE(car->resets, 1) << car->object().name;
      }
    }
}

}  // namespace
