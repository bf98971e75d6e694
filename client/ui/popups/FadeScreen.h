#pragma once
#include "client/ui/Command.h"
#include "engine/core/Object.h"
#include "engine/core/Singles.h"

// One picture over the whole screen that fades to black, and always out again: a change of place begins when
// it is black, and whatever comes of that can be seen.
class FadeScreen {
 public:
  static FadeScreen& gI() { return engine::single<FadeScreen>(); }

  void startFadeIn(Command::Action whenBlack);
  bool giveUp();                     // it becomes bright again; false: it isn't growing dark
  void FadeTo(engine::Color color);  // at once, then out
  void step();                       // each physics step

  enum Fade { Idle, In, Out } fade = Idle;
  engine::Color color{0, 0, 0, 0};

 private:
  void paint();
  Command::Action fadeAction_;
  engine::Ref<engine::Object> fadeBg_;
};
