#pragma once
#include <vector>

#include "engine/core/Object.h"

namespace stage {

// A car body that drives a round over uneven ground.
class StageCar : public engine::Behaviour {
 public:
  static StageCar& make(engine::Vec3 position, float round);
  void step() override;

 private:
  void steer(engine::Vec3& velocity, float& turning);
  void turnWheels(float speed, float steering);

  float round_ = 200;  // the radius of its way
  std::vector<engine::Ref<engine::Object>> wheels_;
  float rolled_ = 0;
};

}  // namespace stage
