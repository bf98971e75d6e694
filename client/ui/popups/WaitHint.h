#pragma once

#include "engine/core/Object.h"

namespace engine {
class Label;
}

// What moves on the loading view while the player waits. After a moment a text says what for.
class WaitHint : public engine::Behaviour {
 public:
  void created() override;
  void show(bool isShown);
  void frame() override;

  engine::Ref<engine::Label> text;

 private:
  float time_ = 0;
};
