#pragma once
#include <cstdint>
#include <string>

#include "client/ui/Command.h"
#include "engine/core/Singles.h"

// The root of every screen, popup and dialog, and of the chat input line.
class BaseScr {
 public:
  static constexpr int hd = 2;  // scale of the older pixel-based layout

  BaseScr() = default;
  BaseScr(const BaseScr&) = delete;
  BaseScr& operator=(const BaseScr&) = delete;
  virtual ~BaseScr() = default;

  virtual void updateKey() {}  // each frame, for input
  virtual void commandAction(int /*index*/) {}
  virtual void keyPress(int /*keyCode*/) {}
  // A recycling list asks for row `index`: 0 appended below, 1 inserted above.
  virtual void AddItemListScrollView(int /*index*/, int /*upDown*/) {}

  CommandPtr left, center, right;
  bool isBack = false;
};
