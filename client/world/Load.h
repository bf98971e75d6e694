#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Singles.h"

class ChairObj;
class Mirel;

// The current map: its model, who is on it, and its seats. MapLoader brings another map, Arrival reads what a
// new one offers.
class Load {
 public:
  static Load& gI() { return engine::single<Load>(); }
  Load();
  ~Load();

  void update();  // each physics step

  // --- The map
  int32_t mapCurrent = 0;  // -1: none
  engine::Ref<engine::Object> mapObject, outView;
  engine::Ref<engine::Object> skyFog;  // around the map of all places
  bool isBeachMap = false, isWaitDance = false, isChangeZone = false;
  bool isLoadAllDynamicObj = true;  // what others do may be shown
  static constexpr float offsetY = 0;

  // --- The other people. The own character is Canvas::gI().mirel.
  std::vector<std::unique_ptr<Mirel>> listPlayer;
  std::vector<Mirel*> everybody() const;  // the own character first
  Mirel* getMirel(int32_t id) const;      // the own character too
  engine::Ref<Mirel> focusPlayer;         // whom the player chose last

  void AddPlayer(std::unique_ptr<Mirel> mirel);  // unless there is one with its id
  void removePlayer(int32_t id);
  void removeAllPlayer();
  void removePlayer();  // and all that they and the old map leave behind, before another map is loaded

  void resetActionPlayer();
  void showHideNamePlayer(bool isShow);  // also of those who come
  bool areNamesShown = true;
  void ShowPlayers(bool value);
  void reLoadAllPartModel();
  void setFree(const engine::Object& thing);  // whoever hangs on it, before it goes
  void ClearPlayerInCar(int32_t idCar);       // everybody in the car of that player gets out

  // --- Seats, by their ids, which others know them by. 100 and 101 mean places to stand at.
  static constexpr int16_t kSeatsOfMap = 0, kSeatsOfThings = 200, kSeatsOfFurniture = 1000;  // first ids
  std::map<int, std::unique_ptr<ChairObj>> listChairs;
  int16_t freeChair(int16_t first) const;
  ChairObj& addChair(std::unique_ptr<ChairObj> chair);  // in the place of the one with its id
  ChairObj& addChair(int16_t id, int num, const std::string& name, int16_t action, int w,
                     engine::Object& gameObj);
  ChairObj* getChairObj(int id) const;
  void resetAllChair();

  static engine::Vec3 RayCastToY(engine::Vec3 pos);  // on the ground below, or the point itself

  // The mark where the own character is going.
  void ShowBlueIcon(engine::Vec3 position);
  void hideArrowTarget();
  engine::Ref<engine::Object> arrowTarget;

 private:
  void updateTarget();
  void moveSky();

  bool isOnWay_ = false;  // to the mark
};
