/*
 * Destroys its object once the counted time passes timeDestroy, or once the current map is no
 * longer the one noted in setTimeDestroy().
 */
#include "client/world/autoDestroy.h"

#include "client/characters/Place.h"
#include "engine/core/Loop.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<autoDestroy> registered("AutoDestroy", {field("time", &autoDestroy::timeDestroy)});

void autoDestroy::setTimeDestroy(float timeDestroy1, bool destroyIfChangeMap) {
  timeDestroy = timeDestroy1;
  currentMap_ = destroyIfChangeMap ? Place::gI().mapCurrent() : 0;
}

void autoDestroy::frame() {
  const bool hasLeft = currentMap_ != 0 && currentMap_ != Place::gI().mapCurrent();
  // Setting a new time doesn't restart the count: after 3 s, a new limit of 5 leaves 2.
  if (timeDestroy != 0) timePlay_ += loop().frameSeconds();
  if (hasLeft || (timeDestroy != 0 && timePlay_ > timeDestroy)) object().destroy();
}
