#include "client/characters/NameScript.h"

#include "engine/render/Camera.h"
#include "engine/render/WorldText.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<NameScript> registered("NameScript", {field("nameOwner", &NameScript::nameOwner)});

void NameScript::show(const std::string& name, Color color) {
  if (!nameOwner) return;
  nameOwner->setText(name);
  nameOwner->setColor(color);
}

void NameScript::late() {
  for (const Camera* each : allCameras())
    if (each->enabled() && !each->orthographic) return object().setRotation(each->object().rotation());
}
