#pragma once
#include <string>

#include "engine/core/Object.h"

namespace engine {
class WorldText;
}

// The name over a character's head, turned to whoever looks.
class NameScript : public engine::Behaviour {
 public:
  void show(const std::string& name, engine::Color color);
  void late() override;

  engine::Ref<engine::WorldText> nameOwner;
};
