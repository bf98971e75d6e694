#pragma once
#include "engine/core/Object.h"

// Ends its object after a time, or when the player goes to another map.
class autoDestroy : public engine::Behaviour {
 public:
  void setTimeDestroy(float timeDestroy1) { timeDestroy = timeDestroy1; }
  void setTimeDestroy(float timeDestroy1, bool destroyIfChangeMap);
  void frame() override;

  float timeDestroy = 0;  // seconds; 0: never

 private:
  float timePlay_ = 0;
  int currentMap_ = 0;  // where it belongs; 0: anywhere
};
