/*
 * Turns pointer events into a list of fingers and into the canvas's older single pointer flags.
 * All instances share one list, drag and wheel count through the static accessors. Events change
 * them during the frame, and late() then drops lifted fingers and clears what was new, so readers
 * must look before it runs. Once a second finger is down, the canvas gets no presses, drags or
 * clicks until all are lifted.
 */
#include "client/shell/TouchPad.h"

#include <algorithm>

#include "client/shell/Canvas.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Input.h"

static const engine::Registered<TouchPad> registered("TouchPad", {}, {"Rect"});

namespace {
struct Fingers {
  std::vector<MyTouch> all;
  engine::Vec2 rightDrag{0};
  float notches = 0;
};
}  // namespace

std::vector<MyTouch>& TouchPad::touches() { return engine::single<Fingers>().all; }

engine::Vec2& TouchPad::rightDrag() { return engine::single<Fingers>().rightDrag; }

float& TouchPad::notches() { return engine::single<Fingers>().notches; }

// The result points into the shared vector, so it must not be kept: a new finger or the clearing
// in late() can move or remove what it points to.
MyTouch* TouchPad::GetTouch(int id) {
  auto found = std::ranges::find(touches(), id, &MyTouch::pointerId);
  return found == touches().end() ? nullptr : &*found;
}

void TouchPad::pointerDown(const engine::Pointer& pointer) {
  if (engine::input().isSecondTap()) return;  // for what lay over the world
  MyTouch* touch = GetTouch(pointer.finger);
  // A finger that is still listed, such as one lifted and put down again before late(), uses its
  // entry again, so an id is listed once.
  if (!touch) {
    touch = &touches().emplace_back();
    touch->pointerId = pointer.finger;
  }
  touch->state = MyTouch::STATE_DOWN;
  touch->position = touch->lastPos = pointer.position;
  // The first finger has already pressed the canvas by now. That press stays open until pointerUp
  // finds every finger lifted.
  if (touches().size() > 1)
    multiTouch = true;
  else if (!multiTouch)
    Canvas::gI().pointerPressed(pointer.position);
}

void TouchPad::dragged(const engine::Pointer& pointer) {
  MyTouch* touch = GetTouch(pointer.finger);
  if (!touch) return;
  touch->delta = pointer.position - touch->position;
  touch->position = pointer.position;
  // A straight line from where the finger went down, not the length of its path: from (10, 10) to
  // (13, 14) it is 5, and back at the start it is 0.
  touch->distance = glm::distance(touch->lastPos, touch->position);
  touch->state = MyTouch::STATE_DRAG;
  if (!multiTouch) Canvas::gI().pointerDragged(pointer.position);
}

void TouchPad::pointerUp(const engine::Pointer& pointer) {
  MyTouch* touch = GetTouch(pointer.finger);
  if (!touch) return;
  touch->state = MyTouch::STATE_UP;
  // The entry stays until late(), so that others can still see the lift in this frame.
  touch->distance = -1;
  touch->position = pointer.position;
  Canvas& canvas = Canvas::gI();
  if (!multiTouch) return canvas.pointerReleased(pointer.position);
  // The canvas follows the first of several. It hears that this has gone once all have.
  const auto isUp = [](const MyTouch& each) { return each.state == MyTouch::STATE_UP; };
  if (std::ranges::all_of(touches(), isUp)) canvas.pointerReleased(canvas.mousePosition);
}

void TouchPad::click(const engine::Pointer&) {
  Canvas& canvas = Canvas::gI();
  // A tap counts only if the canvas was neither zooming nor dragging and no second finger took
  // part.
  if (!canvas.isZoom && !canvas.isDrag && !multiTouch) canvas.isPointerClick = true;
}

void TouchPad::late() {
  // A click that nobody used in its frame is gone.
  if (Canvas::gI().isPointerClick) Canvas::gI().pointerReset();
  // Lifted fingers must go before the states are reset. Were they set to STATE_DONE first, they
  // would never be erased, and multiTouch would stay on.
  std::erase_if(touches(), [](const MyTouch& each) { return each.state == MyTouch::STATE_UP; });
  if (touches().empty()) multiTouch = false;
  for (auto& each : touches()) each.state = MyTouch::STATE_DONE;
  // These add up the movement of one frame, so they start from zero for the next.
  rightDrag() = Canvas::gI().mouseDelta = engine::Vec2(0);
  notches() = 0;
}
