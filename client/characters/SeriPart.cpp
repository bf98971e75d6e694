/*
 * Takes a worn part's model away and manages the effects of its upgrades. addParticleUpdgrade()
 * replaces the effects, but they become visible only through LoadPartical(), which must be
 * repeated since loading may take several tries.
 */
#include "client/characters/SeriPart.h"

#include "client/characters/ParticalObj.h"

void SeriPart::destroyModel() {
  for (const auto& each : moved)
    if (each) each->destroy();
  moved.clear();
  if (obj) obj->destroy();
  obj = nullptr;
  isGet = false;
  deleteParticle();
}

// --- Effects

void SeriPart::addParticleUpdgrade(engine::Object& playerObj) {
  deleteParticle();
  isAddParticle = true;
  for (const auto& each : particalUpgrade) {
    // The first empty entry ends the list; those after it get no effect.
    if (!each || each->ID < 1) break;
    listPartical.push_back(std::make_shared<ParticalObj>(*each, zOrder, playerObj));
  }
}

void SeriPart::LoadPartical() {
  for (const auto& each : listPartical) {
    each->loadParticle();
    each->updatePosition();
  }
}

void SeriPart::deleteParticle() {
  for (const auto& each : listPartical) each->destroyParticle();
  listPartical.clear();
  isAddParticle = false;
}

void SeriPart::showParticle(bool isShown) {
  for (const auto& each : listPartical) each->showParticle(isShown);
}
