#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Singles.h"
#include "engine/core/math.h"

namespace engine {
class Object;
}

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
  void stand(engine::Vec3 at);  // there, also for the others

 private:
  bool arriveAgain(int index);
  bool arriveAt(const engine::Object& way);

  int32_t lastMap_ = 0;  // 0: none
  engine::Vec3 lastPos_{0};
};
