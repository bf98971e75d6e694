/*
 * Keeps the enabled lights in a shared list, from which Surroundings picks one, and works out the
 * colour of the horizon from the sky's material.
 */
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

// The light that has been enabled longest; one that is disabled and enabled again goes to the end.
Light* Surroundings::light() {
  auto& all = single<Lights>().all;
  return all.empty() ? nullptr : all.front();
}

Vec3 Surroundings::horizon() const {
  if (!sky) return Vec3(ambientColor * air);
  Vec3 night(0.20f, 0.22f, 0.48f), day(0.80f, 0.93f, 1), gold(1, 0.76f, 0.52f);
  // Full day is reached at an exposure of 0.6, and 0.3 is halfway from night.
  float light = glm::smoothstep(0.f, 0.6f, sky->number("_CExposure"));
  Vec3 plain = glm::mix(night, day, light) * Vec3(sky->color("_Color2"));
  // At most 0.8 of the colour turns to gold, so some of the plain sky remains.
  return Vec3(air) * glm::mix(plain, gold, std::clamp(sky->number("_Exposure"), 0.f, 1.f) * 0.8f);
}

Surroundings::Surroundings() : sky(std::make_shared<Material>("Sky")) {
  sky->set("_MainTex", cloudTexture());
}

static const Registered<Light> registered("Light", {field("color", &Light::color),
                                                    field("intensity", &Light::intensity),
                                                    field("shadows", &Light::shadows)});

}  // namespace engine
