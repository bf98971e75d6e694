#pragma once
#include <functional>
#include <string>

#include "client/ui/Command.h"

namespace engine {
class InputField;
}

// The phone's on-screen keyboard, for the text fields that read their text from it.
class ipKeyboard {
 public:
  static constexpr int TEXT = 0, NUMBERIC = 1, PASS = 2;

  static void openKeyBoard(const std::string& caption, int type, const std::string& text);
  static void close();

  // `func` runs whenever the player has finished typing into the field.
  static void SetEventOnEndEdit(engine::InputField& field, std::function<void()> func);
};
