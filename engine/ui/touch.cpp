/*
 * Finds which UI object a finger at a pixel meets and, the other way round, a pixel at which a
 * given object can be pressed. topmostAt searches from front to back, and takerOf climbs from what
 * was hit to the object that answers for the press. placeToTouch runs its candidate points through
 * both, so it accepts only a point where a finger would really reach the object.
 */
#include <stdexcept>

#include "engine/core/Object.h"
#include "engine/ui/Arrangements.h"
#include "engine/ui/Input.h"
#include "engine/ui/PaintState.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/spaces.h"

namespace engine {

static bool handles(const Component& component) {
  return dynamic_cast<const PressTarget*>(&component) || dynamic_cast<const DragTarget*>(&component);
}

static bool touches(const Object& object, Vec2 pixel) {
  Vec2 point = object.rect()->fromScreen(pixel);
  if (!object.rect()->area().contains(point)) return false;
  bool taken = false;
  for (auto& component : object.components()) {
    if (!component->enabled()) continue;
    // A handler takes touches over its whole rectangle, even if no widget there does.
    taken = taken || handles(*component);
    auto* widget = dynamic_cast<const Widget*>(component.get());
    auto touch = widget ? widget->touch(point) : Widget::Touch::Nothing;
    // A hole overrules what earlier components took, which is why the loop goes on after a taker
    // is found.
    if (touch == Widget::Touch::Hole) return false;
    taken = taken || touch == Widget::Touch::Taken;
  }
  return taken;
}

// What is drawn last lies on top.
static Object* find(Object& object, Vec2 pixel, PaintState state) {
  if (!object.active()) return nullptr;
  if (object.rect()) {
    // The state is this call's own copy: what surround changes reaches the children, but not the
    // siblings.
    for (auto& component : object.components())
      if (auto* widget = dynamic_cast<Widget*>(component.get()); widget && widget->enabled())
        widget->surround(state);
    if (!state.clip.contains(pixel)) return nullptr;
  }
  // Reverse of the drawing order: children before their parent, the last child first.
  for (size_t i = object.children().size(); i-- > 0;)
    if (Object* found = find(object.child(i), pixel, state)) return found;
  return object.rect() && touches(object, pixel) ? &object : nullptr;
}

Object* topmostAt(Vec2 pixel) {
  // The window may have changed its size since the last input phase.
  for (UiRoot* root : uiRoots()) root->fit();
  PaintState whole;
  whole.clip = {Vec2(0), screenSize()};
  for (size_t i = uiRoots().size(); i-- > 0;)
    if (Object* found = find(uiRoots()[i]->object(), pixel, whole)) return found;
  return nullptr;
}

Object* takerOf(Object& touched) {
  for (Object* each = &touched; each; each = each->parent()) {
    for (auto& component : each->components()) {
      if (!component->enabled()) continue;
      if (dynamic_cast<PressTarget*>(component.get())) return each;
      auto* widget = dynamic_cast<Widget*>(component.get());
      // A solid widget ends the climb, so a button further up doesn't get the press.
      if (widget && widget->solid()) return each;
    }
  }
  return &touched;
}

Vec2 placeToTouch(Object& object) {
  if (!object.rect()) throw std::invalid_argument(object.path() + " is not part of the UI");
  if (!object.active()) throw std::invalid_argument(object.path() + " is not active");
  Area area = object.rect()->area(), screen{Vec2(0), screenSize()};
  std::string reason = " is off the screen";
  // Its middle may hold another button.
  for (Vec2 part : {Vec2(0.5f, 0.5f), Vec2(0.2f, 0.5f), Vec2(0.8f, 0.5f), Vec2(0.5f, 0.2f), Vec2(0.5f, 0.8f),
                    Vec2(0.1f, 0.1f), Vec2(0.9f, 0.9f)}) {
    Vec2 pixel(object.toWorld({area.at(part), 0}));
    if (!screen.contains(pixel)) continue;
    Object* touched = topmostAt(pixel);
    // A picture on a button counts as the button, and the other way round.
    if (touched && takerOf(*touched) == takerOf(object)) return pixel;
    // The first point on the screen that fails sets the reason, and later ones leave it. As the
    // middle is tried first, it usually speaks for the middle.
    if (reason == " is off the screen")
      reason = touched ? " is covered by " + touched->path() : " lies out of sight or takes no taps";
  }
  throw std::invalid_argument(object.path() + reason);
}

}  // namespace engine
