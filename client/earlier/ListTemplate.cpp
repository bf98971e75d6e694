/*
 * Turns one finger's movement over a list into scrolling, a highlight and a choice. After setInfo,
 * the owner calls updateKey each frame: a press inside begins a drag, movement sets target_, and a
 * release chooses an item or ends the scroll. moveCamera then brings cmyText towards target_. An
 * open popup or dialog halts both input and motion.
 */
#include "client/earlier/ListTemplate.h"

#include <algorithm>
#include <cstdlib>

#include "client/shell/Canvas.h"

void ListTemplate::setInfo(int xT, int yT, int wT, int hT, int widthObj, int numObj, bool horizone) {
  x_ = xT, y_ = yT, w_ = wT, h_ = hT;
  // At least 1, because itemAt divides by it.
  widthSingle_ = std::max(widthObj, 1);
  isHorizone_ = horizone;
  cmyText = 0;
  resetNumObj(numObj);
  clearSelect();
}

void ListTemplate::resetNumObj(int numObj) {
  numObj_ = numObj;
  // Ten items of 50 in a window of 300 can scroll by 200; a list that fits gets 0.
  limit_ = std::max(0, widthSingle_ * numObj - (isHorizone_ ? w_ : h_));
}

void ListTemplate::clearSelect() {
  curSelect = curHightlight = -1;
  drags_ = isClickOutside = false;
  // Stops a glide where it is and lets the next drag count from there.
  target_ = dragStart_ = cmyText;
}

int ListTemplate::itemAt(int pointerX, int pointerY) const {
  const int along = (isHorizone_ ? pointerX - x_ : pointerY - y_) + cmyText;
  const int item = along / widthSingle_;
  // The sign is tested on `along`, since division rounds towards zero: -10 / 50 is 0 and would
  // pass for the first item.
  return along >= 0 && item < numObj_ ? item : -1;
}

void ListTemplate::updateKey() {
  Canvas& canvas = Canvas::gI();
  if (canvas.currentPopup || canvas.currentDialog) return;
  const bool isInside = canvas.isPointGui(x_, y_, w_, h_);
  if (canvas.isPointerRelease && !canvas.isDrag && !isInside) {
    isClickOutside = true;
    return;
  }
  const int pointerX = canvas.guiX(), pointerY = canvas.guiY();
  if (!drags_ && canvas.isPointerDown && isInside) {
    clearSelect();
    drags_ = true;
    curHightlight = itemAt(pointerX, pointerY);
    xHightlight = pointerX, yHightlight = pointerY;
  }
  if (drags_ && canvas.isPointerMove) {
    curHightlight = -1;
    target_ = dragStart_ + canvas.toGui(isHorizone_ ? canvas.dx() : canvas.dy());
  }
  if (drags_ && canvas.isPointerRelease) {
    canvas.isPointerRelease = drags_ = false;
    // A release after movement ends a scroll and chooses nothing.
    curSelect = canvas.isPointerMove ? -1 : itemAt(pointerX, pointerY);
    xSelect = pointerX, ySelect = pointerY;
  }
  moveCamera();
}

void ListTemplate::moveCamera() {
  const Canvas& canvas = Canvas::gI();
  if (canvas.currentPopup || canvas.currentDialog) return;
  if (drags_ && cmyText < 0) {  // beyond its ends it follows the finger reluctantly
    // A quarter of the pull shows: a target of -80 draws the list at -20.
    cmyText = target_ / 4;
    return;
  }
  if (drags_ && cmyText > limit_) {
    cmyText = limit_ + (target_ - limit_) / 4;
    return;
  }
  // Once let go beyond an end, the list heads back to that end.
  if (!drags_ && (cmyText < 0 || cmyText > limit_)) target_ = std::clamp(cmyText, 0, limit_);
  cmyText += (target_ - cmyText) / 2;
  // Half of a remaining 1 is 0 in whole numbers, so without this jump the list would stop just
  // short of its target.
  if (std::abs(target_ - cmyText) <= 1) cmyText = target_;
}
