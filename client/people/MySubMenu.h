#pragma once
#include "engine/core/Object.h"

// A badge at somebody's name that is the bubble over the head once more: a tap on it is one on the bubble. It
// is a child "subMenu" of the name.
class MySubMenu : public engine::Behaviour {
 public:
  int32_t player = 0;  // whose bubble it is; 0: nobody's
  void started() override;
  void click() const;
};
