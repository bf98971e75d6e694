#include "engine/render/Light.h"

#include <algorithm>
#include <vector>

#include "engine/core/Singles.h"
#include "engine/render/madeTextures.h"
#include "engine/templates/Reader.h"

namespace engine {

namespace {
struct Lights {
  std::vector<Light*> all;
};
}  // namespace

void Light::becameEnabled() { single<Lights>().all.push_back(this); }

void Light::becameDisabled() {
  if (auto* lights = singleIfMade<Lights>()) std::erase(lights->all, this);
}

Light* Surroundings::light() {
  auto& all = single<Lights>().all;
  return all.empty() ? nullptr : all.front();
}

Surroundings::Surroundings() : sky(std::make_shared<Material>("Sky")) {
  sky->set("_MainTex", cloudTexture());
}

static const Registered<Light> registered("Light", {field("color", &Light::color),
                                                    field("intensity", &Light::intensity),
                                                    field("shadows", &Light::shadows)});

}  // namespace engine
