#pragma once
#include "engine/core/Object.h"
#include "engine/render/Renderer.h"

// A behaviour that changes how its object looks, and no other that was made like it.
class Surface : public engine::Behaviour {
 public:
  void created() override {
    auto* const renderer = object().get<engine::Renderer>();
    if (!renderer || !renderer->material()) return;
    material_ = renderer->sharedMaterial();  // now its own
  }

 protected:
  const engine::MaterialPtr& material() const { return material_; }

 private:
  engine::MaterialPtr material_;
};
