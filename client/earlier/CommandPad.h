#pragma once
#include <array>

#include "client/ui/Command.h"

class DanceScr;

// The earlier pad: areas of the screen in place of buttons, in GUI units with y down. It reads the fingers
// themselves, so that several may press at once.
class CommandPad {
 public:
  static constexpr int kCommands = 6;  // finish key, four arrows, reset
  using Commands = std::array<Command, kCommands>;

  explicit CommandPad(DanceScr& screen);

  void InitCmdButton();  // after a change of curScaleButton
  void GetMultiInput();

  // Which command lies there; it keeps the finger. -1: none.
  int SetMulTiTouchCmdButton(Commands& commands, int touchX, int touchY, int pointerId) const;

  Commands cmdButton;
  std::array<bool, kCommands> indexCommand{};  // is held
  int curScaleButton = 4;                      // 0 to 5

 private:
  DanceScr& screen_;
  int x_, y_;  // the middle of the arrows
  int wCmd_ = 0, wEnterCmd_ = 0, wResetCmd_ = 0;
};
