#pragma once
#include <string>

#include "engine/core/Object.h"
#include "engine/ui/Pointer.h"

// On the label of a button: its link opens the terms of use, and everything else belongs to the button.
class OpenHyperlink : public engine::Behaviour, public engine::PressTarget {
 public:
  static std::string hyperlink();  // the label's text, in the chosen language
  static std::string readEULA();   // the terms, in that language too

  void started() override;
  void pointerDown(const engine::Pointer& pointer) override;
  void pointerUp(const engine::Pointer& pointer) override;
  void click(const engine::Pointer& pointer) override;
};
