#pragma once
#include <initializer_list>

#include "engine/core/Singles.h"

class MyScreen;

// Holds the current screen and the one before it: one step back, no stack.
class ScreenManager {
 public:
  static ScreenManager& gI() { return engine::single<ScreenManager>(); }

  MyScreen* GetCurrent() const { return curScreen; }
  void SetCurrent(MyScreen* screen);
  void SetLastScreen() { SetCurrent(lastScreen); }
  bool IsCurrent(std::initializer_list<const MyScreen*> screens) const;
  void step();  // each physics step
  void SetActiveCurScreen(bool active);
  void FadeOut();

  MyScreen* curScreen = nullptr;
  MyScreen* lastScreen = nullptr;
};
