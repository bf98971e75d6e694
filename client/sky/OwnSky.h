#pragma once
#include "engine/core/Object.h"
#include "engine/render/Light.h"

// A scene with a light and sky of its own. When it goes, the scene around it has those again that it had.
class OwnSky : public engine::Behaviour {
 public:
  void created() override {
    engine::Surroundings& around = engine::surroundings();
    before_ = around;
    around.ambientIntensity = 0;
    if (around.sky) around.sky = std::make_shared<engine::Material>(*around.sky);
  }
  void destroyed() override {
    auto* const around = engine::singleIfMade<engine::Surroundings>();
    if (!around) return;
    before_.air = around->air;  // the weather's
    *around = before_;
  }

 private:
  engine::Surroundings before_;
};
