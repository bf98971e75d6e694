#pragma once
#include <cstdint>

#include "engine/core/Component.h"
#include "engine/core/math.h"

namespace engine {

// For what moves fast, and in physics steps: frames are not as long as these, and show it where it was in
// between. Everybody else sees it where it is.
class EvenMotion : public Behaviour {
 public:
  static constexpr Turn turn = Turn::Last;
  void late() override;
  void afterRender() override;

 private:
  struct Pose {
    Vec3 position{0};
    Quat rotation{1, 0, 0, 0};
  };
  void put(const Pose& pose) const;

  Pose before_, now_;
  int64_t step_ = -1;
};

}  // namespace engine
