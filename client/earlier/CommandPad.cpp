/*
 * Lets several fingers press the dance commands at once. InitCmdButton lays out the areas;
 * GetMultiInput walks the touches, has SetMulTiTouchCmdButton find the command under each new one
 * and passes it to the screen's CommandAction. A finger that lifts is matched by its id to what it
 * held. One index serves cmdButton, indexCommand and CommandAction, so the order of the centres
 * must agree with Dance::ENTER, Dance::RESET and the results of arrowAt.
 */
#include "client/earlier/CommandPad.h"

#include <cmath>
#include <cstdlib>

#include "client/match/DanceScr.h"
#include "client/match/arrowAt.h"
#include "client/shell/Canvas.h"
#include "client/shell/TouchPad.h"
#include "engine/render/Window.h"

// The middle of the arrows is fixed here, from the height at this moment; InitCmdButton doesn't
// move it.
CommandPad::CommandPad(DanceScr& screen) : screen_(screen), x_(200), y_(Canvas::gI().h - 200) {
  InitCmdButton();
}

void CommandPad::InitCmdButton() {
  constexpr int scaleBtnEdit[] = {50, 65, 80, 100, 110, 120};
  const Canvas& canvas = Canvas::gI();
  const int scale = scaleBtnEdit[curScaleButton];
  // Sizes are percentages: at the initial curScaleButton of 4 the scale is 110, so the arrows'
  // square is 396 wide and their centres lie 113 from the middle.
  const auto scaled = [scale](int size) { return scale * size / 100; };
  wCmd_ = scaled(360);
  wEnterCmd_ = scaled(190);
  wResetCmd_ = scaled(80);

  const int away = scaled(103), aside = scaled(3), above = scaled(1);
  const int centres[kCommands][2] = {{canvas.w - 200, canvas.h - 200}, {x_ + aside, y_ - away},
                                     {x_ + aside, y_ + away},          {x_ - away, y_ - above},
                                     {x_ + away, y_ - above},          {canvas.w - 60, canvas.h - 300}};
  for (int i = 0; i < kCommands; ++i)
    cmdButton[size_t(i)] = Command("", i, centres[i][0], centres[i][1], &screen_);
  // The commands have just been replaced, and the fingers they knew with them, so a flag left set
  // might find no lift to clear it.
  indexCommand = {};
}

void CommandPad::GetMultiInput() {
  if (screen_.match && screen_.match->isREPLAY) return;
  const Canvas& canvas = Canvas::gI();
  for (const MyTouch& touch : TouchPad::touches()) {
    if (touch.state == MyTouch::STATE_DOWN) {
      // Touches count y from the bottom of the window, the pad from the top.
      const int x = canvas.toGui(int(touch.position.x)),
                y = canvas.toGui(engine::window().height() - int(touch.position.y));
      const int index = SetMulTiTouchCmdButton(cmdButton, x, y, touch.pointerId);
      if (index < 0) continue;
      indexCommand[size_t(index)] = true;
      screen_.CommandAction(index, x, y, touch.pointerId);
    } else if (touch.state == MyTouch::STATE_UP) {
      // All are checked, since a command keeps the id after the lift and one finger may have
      // pressed several.
      for (size_t i = 0; i < kCommands; ++i)
        if (cmdButton[i].pointerId == touch.pointerId) indexCommand[i] = false;
    }
  }
}

// Degrees from the right, against the clock, where y grows downward.
static float angleOnScreen(int dx, int dy) {
  // atan2 gives negative angles for the lower half: straight below is -90, which becomes 270.
  const float angle = glm::degrees(std::atan2(float(-dy), float(dx)));
  return angle < 0 ? angle + 360 : angle;
}

int CommandPad::SetMulTiTouchCmdButton(Commands& commands, int touchX, int touchY, int pointerId) const {
  const auto isWithin = [&](int x, int y, int size) {
    return std::abs(touchX - x) <= size / 2 && std::abs(touchY - y) <= size / 2;
  };
  const Command &enter = commands[Dance::ENTER], &reset = commands[Dance::RESET];
  int index = -1;
  // The arrows come first and win where areas overlap. Their square is split by direction, not by
  // the four centres: a touch 50 right of and 50 above the middle asks arrowAt about 45 degrees,
  // and its answer stands without trying the other areas.
  if (isWithin(x_, y_, wCmd_))
    index = arrowAt(angleOnScreen(touchX - x_, touchY - y_));
  else if (isWithin(reset.x, reset.y, wResetCmd_))
    index = Dance::RESET;
  else if (isWithin(enter.x, enter.y, wEnterCmd_))
    index = Dance::ENTER;
  if (index >= 0) commands[size_t(index)].pointerId = pointerId;
  return index;
}
