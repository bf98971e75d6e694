#include "client/characters/SeriPart.h"

void SeriPart::destroyModel() {
  for (const auto& each : moved)
    if (each) each->destroy();
  moved.clear();
  if (obj) obj->destroy();
  obj = nullptr;
  isGet = isAddParticle = isLoadParticle = false;
}
