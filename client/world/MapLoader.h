#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Singles.h"

class MyAsset;

// Brings the map that an id means, and with it the walk grid. Ids below 100 are parks, from 500 on maps of
// the server. A model that is not on the device yet is waited for; the world stands still meanwhile.
class MapLoader {
 public:
  static MapLoader& gI() { return engine::single<MapLoader>(); }

  void loadMap(int id);
  struct Kind {
    bool isBeach = false, isRotate = false;
    int16_t IDnightMap = 0;
  };
  void loadMapSV(int id, Kind kind);
  void changeArea();  // the same map again: another copy of it, with other people
  void clearData();   // no map

  bool isChangeTexMap = false;  // the model is waited for
  void retry();                 // each physics step while it is

 private:
  using AssetPtr = std::shared_ptr<MyAsset>;
  void begin();
  bool isLoaded(int id) const;
  void loadMapData(int id);
  void place(const AssetPtr& asset, const std::string& name);
  void setUp(int id);
  void destroyMap();
  bool checkNightMap() const;  // the city's overview map is left

  bool isLoadDataMap_ = false;  // the model brought its grid
};
