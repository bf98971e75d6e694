#pragma once
#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Singles.h"

class MyAsset;

// Brings the map that an id means, and with it the walk grid: parks below 100, maps of the server from 500
// on, the rooms for dances and weddings, houses. What comes with the program is there at once. A model of the
// server may have to be waited for; the world stands still meanwhile.
class MapLoader {
 public:
  static MapLoader& gI() { return engine::single<MapLoader>(); }

  // --- Parks, and maps of the server
  void loadMap(int id);
  struct Kind {
    bool isBeach = false, isRotate = false;
    int16_t IDnightMap = 0;
  };
  void loadMapSV(int id, Kind kind);
  void loadMapNight(int16_t IDnightMap);  // the same place by night, when one comes from the overview map
  int shopType = 0;                       // some kinds of shops have a room of their own

  // --- Rooms for dances and weddings
  void loadMapWait(int id, bool isBack = false);  // isBack: from a match, with the same people
  void loadMapWaitWedding(int id);
  void loadMapWedding(int id);
  bool updateLoadMapDance(int map, bool isBeachMap);  // false while the floor is not there
  int bpmMusic = 100;                                 // at which the floor's clips run

  // --- Houses, with what one sees through their windows (0: nothing)
  void loadMapHouse(int index, int indexOut);

  void changeArea();  // the same map again, with other people
  void clearData();   // no map

  bool isWaiting() const { return isChangeTexMap || waitLoadMap_; }
  bool isChangeTexMap = false;  // a model of the server is waited for
  void UpdateLoadMap();         // each physics step: houses
  void retry();                 // and the other models

 private:
  using AssetPtr = std::shared_ptr<MyAsset>;
  static void begin();
  static void clearPeople();
  void destroyMap();
  bool checkNightMap() const;  // the overview map is left

  int serverModel(int id, bool isNight) const;  // 0: it has none
  void loadMapData(int id);
  void loadBuiltIn(int id);
  // Its name ends with the id by which the asset calls the map's grid. False: it is not there.
  bool place(const AssetPtr& asset, const std::string& name);
  void placeOrWait(const AssetPtr& asset, const std::string& name);
  static void showSky();
  void setUp(int id);
  void arrived();
  void giveUp();

  void bringFloor(int id);
  AssetPtr asset_;              // that is waited for
  int floor_ = 0;               // the floor that it is; 0: another map
  bool isLoadDataMap_ = false;  // the model brought its grid

  AssetPtr mapAsset_, outViewAsset_;
  bool waitLoadMap_ = false, waitLoadOutView_ = false;
};
