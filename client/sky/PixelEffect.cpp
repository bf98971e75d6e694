/*
 * Puts a material with the chosen pixel counts on the camera of the same object, and takes it off
 * when disabled.
 */
#include "client/sky/PixelEffect.h"

#include "engine/render/Camera.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<PixelEffect> registered("PixelEffect",
                                                {field("PixelCountU", &PixelEffect::PixelCountU),
                                                 field("PixelCountV", &PixelEffect::PixelCountV)});

void PixelEffect::becameEnabled() {
  auto pixels = std::make_shared<Material>("MyShaders/Pixel");
  pixels->set("_PixelCountU", PixelCountU);
  pixels->set("_PixelCountV", PixelCountV);
  object().need<Camera>().effect = std::move(pixels);
}

void PixelEffect::becameDisabled() {
  // Here the camera may be missing, as when the object is being taken apart; above it is required.
  if (auto* const camera = object().get<Camera>()) camera->effect = nullptr;
}
