/*
 * Describes race cars, and maps with their tracks, and reads them from one file. There the tracks
 * are a flat list in which each names its map by indexMap; publish moves them into listRoute of
 * that map. Look-ups hand out copies, with a default record for a miss, which the defaulted
 * comparison lets a caller recognise.
 */
#pragma once
#include "client/data/pictures.h"
#include "client/data/tables/columns.h"

// How a car drives. The empty record, whose id is 0, means that there is none.
struct RaceCarStat {
  int16_t ID = 0;
  std::string name;
  float acc = 0, maxSpeed = 0;
  float accNitro = 0, timeNitro = 0, vNitro = 0, reachargeTimeNitro = 0;
  float miniBoost = 0, miniBoostTime = 0;

  bool operator==(const RaceCarStat&) const = default;
  static void columns(auto& file, auto& car) {
    constexpr int kThousandths = 1000;
    // Fractions travel as whole numbers of thousandths: 1500 stands for 1.5.
    const auto real = [](auto& value) { return as<int32_t>(value, kThousandths); };
    // The recharge time comes last here, after both boost values, unlike in the members above.
    file(car.ID, car.name, real(car.acc), real(car.maxSpeed), real(car.accNitro), real(car.timeNitro),
         real(car.vNitro), real(car.miniBoost), real(car.miniBoostTime), real(car.reachargeTimeNitro));
  }
};

// A map to race on, with its tracks. The empty record means that there is none.
struct RacingRoute {
  struct Route {
    int16_t indexRoute = 0;
    int32_t icnRoute = 0, idModelRoute = 0, lapRoute = 0;
    bool isTrain = false;
    std::string nameRoute;
    PictureOf getIconRoute() const;
    bool operator==(const Route&) const = default;
  };

  int8_t indexMap = 0;
  int32_t icnMap = 0, idModelMap = 0;
  bool isTrain = false;
  std::string nameMap;
  // Not a column: it is empty after reading, until publish hands out the tracks.
  std::vector<Route> listRoute;
  Route getRoute(int id) const;  // the empty one if there is none

  PictureOf getIconMap() const;
  bool operator==(const RacingRoute&) const = default;
  static void columns(auto& file, auto& map) {
    file(map.indexMap, map.icnMap, map.idModelMap, map.isTrain, map.nameMap);
  }
};

class RaceCarTable {
 public:
  RaceCarStat getRaceCarStat(int32_t ID) const;
  RacingRoute getRacingMap(int32_t idMap) const;

  std::vector<RaceCarStat> listRaceCarStat;
  std::vector<RacingRoute> listRacingRouteMap;

  struct File {
    struct Track {
      RacingRoute::Route route;
      // Needed just to find the map; the route that is moved into the map does not carry it.
      int8_t indexMap = 0;
      static void columns(auto& file, auto& track) {
        auto& route = track.route;
        file(route.indexRoute, route.icnRoute, route.idModelRoute, track.indexMap, route.lapRoute,
             route.isTrain, route.nameRoute);
      }
    };
    std::vector<RaceCarStat> cars;
    std::vector<RacingRoute> maps;
    std::vector<Track> tracks;

    static void columns(auto& file, auto& table) {
      file(table.cars);
      // A file may end after the cars. Publishing it then still replaces the maps, with an empty
      // list.
      if (file.hasMore()) file(table.maps, table.tracks);
    }
    void publish();
  };
};
