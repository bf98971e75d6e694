#pragma once
#include "engine/core/Component.h"

// Says of a door into which kind of shop it leads.
class TypeLayer : public engine::Component {
 public:
  int typeLayer = -1, typeDetail = -1;
};
