#pragma once
#include <cstdint>
#include <functional>

#include "client/racing/WayPoint.h"
#include "engine/core/Object.h"

class Mirel;

// A car of a race: the player's own one, which obeys the buttons, those of others, which follow what the
// server tells, and those that drive themselves. It stands until `isBeginRace`.
class RaceCarObj : public engine::Behaviour {
 public:
  static constexpr float SCALE = 20;  // units of the world in a metre

  int32_t ID = 0;        // what it is in the catalogue
  int32_t IDPlayer = 0;  // whose it is
  bool isMe = false, autoDrive = false;
  bool isReady = false, isBeginRace = false, isFinish = false;
  int32_t totalLap = 1;

  // --- The buttons
  void InputLeft() {}
  void StopInputLeft() {}
  void InputRight() {}
  void StopInputRight() {}
  void InputBrake(bool /*brakeCar*/) {}
  void InputDrift() {}
  void StopInputDrift() {}
  void InputNitro() {}
  void InputBoost() {}
  bool isFullNitro() const { return nitroFill() >= 1; }
  float nitroFill() const { return 0; }  // of the tank, 0 to 1 and a little above
  bool canBoost = false;

  // --- Where it is
  int32_t lap = 0, rank = 0;  // laps that are done; the first one's rank is 0
  uint8_t checkPoint = 0;
  float raceDis = 0;         // driven, in units
  float raceTime = 0;        // seconds since the start
  engine::Vec3 velocity{0};  // in metres a second

  // --- People and looks
  engine::Ref<Mirel> OwnerRace;
  void setPlayer(Mirel& /*driver*/) {}
  void SetLapWP(WayPoint& /*line*/, float /*lane*/) {}
  void SetMove(engine::Vec3 /*position*/, engine::Vec3 /*angles*/, engine::Vec3 /*velocity*/) {}
  void Active() { object().setActive(true); }
  void hideCar() { object().setActive(false); }
  void DestroyCar(bool /*isDestroyCar*/) {}  // or only hides it; its driver is free again in both cases

  // The own car tells where it is, ten times a second.
  std::function<void(engine::Vec3 position, engine::Vec3 angles, engine::Vec3 velocity)> moved;
};
