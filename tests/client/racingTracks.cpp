// Cars of the computer on the tracks that the build has made.
#include <algorithm>

#include "client/app/scenes/builtAssets.h"
#include "client/data/GameData.h"
#include "client/racing/RaceCarObj.h"
#include "client/racing/ranking.h"
#include "engine/core/Loop.h"
#include "engine/physics/Physics.h"
#include "engine/resources/Pack.h"
#include "engine/templates/Template.h"
#include "tests/client/Device.h"

using namespace engine;

namespace {

struct Tracks : Device {
  Tracks() {
    useBuiltContent({});
    physics().gravity = {0, -180, 0};
    physics().sleepThreshold = 0.1f;
    physics().contactOffset = 0.2f;
  }
  static Object& make(int kind, int32_t id) {
    const std::string name = std::to_string(id);
    return instantiate(*openPack(BuiltAsset{kind, name}.bytes())->load<Template>(name));
  }
};

TEST_F(Tracks, sixCarsOfTheComputerDriveThreeLapsOnEach) {
  constexpr int kScene = 3, kPart = 1, kFirst = 3899, kLaps = 3, kLimit = 120;
  for (const RacingRoute& map : GameData::gI().raceCars->listRacingRouteMap)
    for (const RacingRoute::Route& route : map.listRoute) {
      SCOPED_TRACE(route.nameRoute);
      const Ref<Object> track = make(kScene, route.idModelRoute);
      WayPoint& line = WayPoint::open(*track->find("Waypoints"));
      std::vector<Ref<RaceCarObj>> cars;
      for (int i = 0; i < 6; ++i) {
        const Object& place = *track->find("StartPostions/Pos_" + std::to_string(i));
        Object& model = make(kPart, kFirst + i);
        model.setPosition(place.position());
        model.setRotation(place.rotation());
        RaceCarObj& car = RaceCarObj::make(model, kFirst + i);
        car.SetLapWP(line, float(i) * 50 - 150);
        car.autoDrive = car.isBeginRace = true;
        cars.emplace_back(car);
      }
      std::map<int, std::string> laps;
      std::vector<int> lap(6);
      float worstPitch=0;
      for (double end = loop().seconds() + kLimit; loop().seconds() < end;) {
        loop().runFrame(false);
        for (int i = 0; i < 6; ++i) { auto& c=*cars[i];
          if (c.lap != lap[i]) { lap[i]=c.lap; laps[i] += " " + std::to_string(c.raceTime); }
          auto e=c.object().euler(); float p=std::max(std::abs(std::remainder(e.x,360.f)),std::abs(std::remainder(e.z,360.f)));
          worstPitch=std::max(worstPitch,p);
          if (p>20 && i==0 && loop().steps()%10==0) printf("t %.2f pitch %.1f roll %.1f y %.1f\n", c.raceTime, e.x,e.z,c.object().position().y);
        }
        if (std::ranges::all_of(cars, [](auto& car) { return car->lap >= kLaps; })) break;
      }
      for (int i = 0; i < 6; ++i) printf("%d %s resets %d speed %.1f\n", i, laps[i].c_str(), cars[i]->resets, glm::length(cars[i]->velocity));
      printf("worst pitch/roll %.1f\n", worstPitch);
      for (const auto& car : cars) {
        EXPECT_GE(car->lap, kLaps) << car->object().name;
        EXPECT_LE(car->resets, 1) << car->object().name;
        car->DestroyCar(true);
      }
      track->destroy();
    }
}

}  // namespace
