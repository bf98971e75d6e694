#pragma once
#include <cstdint>
#include <set>
#include <string>
#include <vector>

#include "engine/core/Singles.h"
#include "engine/core/math.h"

namespace engine {
class Object;
}
class PlayerJoin;

// What a map that was just loaded offers: seats, and the place where the own character comes in. That is the
// way that leads back to where it was before.
class Arrival {
 public:
  static Arrival& gI() { return engine::single<Arrival>(); }

  void setColisionMap(int index);
  void findSeats(int index);         // of a floor that others have brought; nobody comes in
  static void setPosMap(int index);  // where the map's object stands

  void saveLastPosMap();  // the next time on this map, the own character comes in here
  void clearLastPosMap();

  engine::Vec3 JOIN_POS_CUR{0};  // where it came in
  int32_t BUS_STATE = 0;         // 1: at the bus stop
  std::string nameMap;           // of the map before, as the ways to it are called

  // --- A place of its own. Whatever brings the own character into a place says where it comes in; it then
  // stands as near to there as the others let it, and they are told.
  void begin(const std::vector<PlayerJoin>& others, engine::Vec3 at);  // the server has let it in
  void stand(engine::Vec3 at);
  void standOn(std::vector<engine::Vec3> marks);  // the first one that is free
  void settle();                                  // once the place is there
  engine::Vec3 takePlace(engine::Vec3 at);        // where it goes from there by itself

 private:
  bool arriveAgain(int index);
  bool arriveAt(const engine::Object& way);

  int32_t lastMap_ = 0;  // 0: none
  engine::Vec3 lastPos_{0};

  bool isComing_ = false;     // the others don't know yet where it stands
  std::set<int32_t> before_;  // whom the server had let in before
  std::vector<engine::Vec3> marks_;
};
