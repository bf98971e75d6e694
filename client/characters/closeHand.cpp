/*
 * Gives the grip shapes of a person's meshes full weight while an active object named "handle" is
 * found in it, and 0 otherwise.
 */
#include "client/characters/closeHand.h"

#include "engine/render/SkinnedRenderer.h"

using namespace engine;

void closeHand(Object& person) {
  bool isHolding = false;
  person.visit([&](Object& each) { isHolding |= each.name == "handle" && each.active(); });
  for (SkinnedRenderer* mesh : person.getBelow<SkinnedRenderer>())
    for (size_t i = 0; i < mesh->shapeCount(); ++i)
      if (mesh->mesh()->shapes[i].name == kGrip) mesh->setShapeWeight(int(i), isHolding ? 100 : 0);
}
