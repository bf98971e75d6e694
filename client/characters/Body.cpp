/*
 * Shows, hides and takes down a character's model with its car and pets, and ties worn models to
 * its skeleton. Removing the parts sets isloadParticle, which makes the next loading step start
 * over. Removing the whole body does that first, then frees whoever hangs at the model before it
 * is destroyed, and forgets the bones, which are learnt again on next use.
 */
#include "client/characters/Body.h"

#include "client/cars/CarObj.h"
#include "client/characters/Mirel.h"
#include "client/pets/PetManager.h"
#include "client/world/Load.h"

using namespace engine;

void Body::showModel() {
  who_.isShowModel = true;
  if (who_.gameObj) who_.gameObj->setActive(true);
  if (who_.car && who_.isDriving()) who_.car->Active();
  PetManager::gI().showModelPet(who_.ID, true);
}

void Body::hideModel() {
  who_.isShowModel = false;
  if (who_.gameObj) who_.gameObj->setActive(false);
  if (who_.car) who_.car->hideCar();
  who_.effect.hideParticleAction();
  PetManager::gI().showModelPet(who_.ID, false);
}

void Body::removeModelPartAll() {
  emptyCar();
  for (const auto& part : who_.clothes.listPart) {
    part->destroyModel();
    part->asset = nullptr;
  }
  for (SeriPart& part : old_) part.destroyModel();
  old_.clear();
  isloadParticle = true;
}

void Body::removeModel() {
  removeModelPartAll();
  if (who_.child) who_.child->resetFollow();  // its model hangs at this one
  if (who_.gameObj) who_.gameObj->destroy();
  who_.gameObj = nullptr;
  who_.isDone = false;
  bones_.forget();
}

// Whoever sits in it would go with it. The cars that screens show are empty.
void Body::emptyCar() const {
  // Compared by address: another figure with the same ID must not empty the car of the one in the
  // world.
  if (!who_.car || Load::gI().getMirel(who_.ID) != &who_) return;
  Load::gI().ClearPlayerInCar(who_.ID);
  Load::gI().setFree(who_.car->object());
}

// --- Models that bend with the character

Object* Body::bone(const std::string& name) {
  if (!bones_.isKnown() && who_.rootObj) bones_.learn(*who_.rootObj);
  return bones_.find(name);
}

std::vector<Ref<Object>> Body::AddEquipment(Object& part) {
  if (!bones_.isKnown() && who_.rootObj) bones_.learn(*who_.rootObj);
  const auto moved = bones_.wear(part);
  if (who_.isSculpture)
    for (const auto& extra : moved) extra->setActive(false);
  return moved;
}
