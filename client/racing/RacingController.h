#pragma once
#include <array>
#include <cstdint>

#include "client/racing/RaceCarObj.h"

namespace engine {
class Label;
}
struct Message;

// The cars of others as datagrams tell of them, and a read-out of the own one. No race uses it.
class RacingController : public engine::Behaviour {
 public:
  static RacingController& gI();  // that of the scene, or made on first use

  void OnMessage(Message& message);  // throws when it is too short
  void created() override;
  void step() override;

  uint8_t carId = 0;  // the own one, by its number here
  std::array<engine::Ref<RaceCarObj>, 6> remoteCars;

  // --- Set by the scene
  engine::Ref<engine::Object> remoteCar;  // to make the cars of others from
  engine::Ref<RaceCarObj> car;
  engine::Ref<engine::Label> txtSpeed, txtDis;
};
