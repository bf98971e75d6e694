#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Object.h"

namespace engine {
class WorldText;
}

// A notice on a thing of the world, if need be with a countdown that ends it.
class UIMessShowModel : public engine::Behaviour {
 public:
  engine::Ref<engine::WorldText> textShow, textTime;

  void setInfo(const std::string& notice, int time);  // seconds; -1: without a countdown
  void frame() override;

 private:
  bool isCheckTime_ = false;
  int64_t end_ = 0;  // ms
};
