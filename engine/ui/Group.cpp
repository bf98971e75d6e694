/*
 * Widgets that steer how others are painted: three change the PaintState in surround(), while
 * KeepsFocus speaks to the painter when it is drawn.
 */
#include "engine/ui/Group.h"

#include "engine/templates/Reader.h"
#include "engine/ui/PaintState.h"
#include "engine/ui/Painter.h"

namespace engine {

void GroupOpacity::setOpacity(float opacity) {
  if (opacity == opacity_) return;
  opacity_ = opacity;
  changed();
}

// Multiplied, so nested groups work together: 0.5 within 0.5 gives 0.25.
void GroupOpacity::surround(PaintState& state) const { state.opacity *= opacity_; }

void StepsBack::surround(PaintState& state) const {
  if (state.isBehind) state.opacity = 0;
}

void KeepsFocus::draw(Painter& painter) { painter.keepWorldInFocus(); }

void Mask::setRadius(float radius) {
  radius_ = radius;
  changed();
}

void Mask::surround(PaintState& state) const {
  Area own = rect().onScreen();
  // Only ever narrows, so an inner mask cannot show what an outer one cuts off.
  state.clip = state.clip.shared(own);
  // Square corners leave the round mask of an outer one in force; round ones take its place.
  if (radius_ <= 0) return;
  state.mask = own;
  state.maskRadius = radius_ * rect().object().worldScale().y;
}

static const Registered<GroupOpacity> registeredOpacity(
    "GroupOpacity", {field("opacity", &GroupOpacity::opacity, &GroupOpacity::setOpacity)}, {"Rect"});
static const Registered<KeepsFocus> registeredKeepsFocus("KeepsFocus", {}, {"Rect"});
static const Registered<StepsBack> registeredStepsBack("StepsBack", {}, {"Rect"});
static const Registered<Mask> registeredMask("Mask", {field("radius", &Mask::radius, &Mask::setRadius)},
                                             {"Rect"});

}  // namespace engine
