#pragma once
#include "client/characters/Mirel.h"

// Keeps a character going that no map looks after.
struct tempMirel : engine::Behaviour {
  engine::Ref<Mirel> mir;
  void step() override {
    if (mir) mir->update();
  }
};
