/*
 * Keeps a number within a range, draws it as a bar or as a knob on a track, and lets a press or
 * drag set it. Code and finger both end in setValue(), which rounds, clamps and asks for a redraw
 * if the value differs. The listener is called from follow() alone, so it hears of the player's
 * changes and not of those made by code.
 */
#include "engine/ui/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Theme.h"

namespace engine {

static constexpr float kKnob = 28, kTrack = 9;  // half their heights

void Slider::setValue(float value) {
  if (whole_) value = std::round(value);
  // std::clamp needs an upper limit that is not below the lower. Setting from to 5 while to is
  // still 1 makes both limits 5 until to follows.
  value = std::clamp(value, from_, std::max(from_, to_));
  if (value == value_) return;
  value_ = value;
  changed();
}

void Slider::setRange(float from, float to, bool wholeNumbers) {
  from_ = from;
  to_ = to;
  whole_ = wholeNumbers;
  // Brings the old value into the new range. The redraw is needed even if the value stays, because
  // its place on the line shifts.
  setValue(value_);
  changed();
}

void Slider::setInteractable(bool interactable) {
  interactable_ = interactable;
  changed();
}

void Slider::setKnob(bool knob) {
  knob_ = knob;
  changed();
}

void Slider::follow(const Pointer& pointer) {
  if (!interactable_ || !knob_) return;
  Area line = rect().area();
  float length = line.width() - 2 * kKnob;
  float part = (rect().fromScreen(pointer.position).x - line.min.x - kKnob) / std::max(length, 1.f);
  float before = value_;
  setValue(from_ + std::clamp(part, 0.f, 1.f) * (to_ - from_));
  // A copy, so the listener may replace itself while it runs. Movement that rounds or clamps to
  // the same value calls nothing.
  auto action = changed_;
  if (value_ != before && action) guarded("a slider", [&] { action(value_); });
}

void Slider::pointerDown(const Pointer& pointer) {
  held_ = true;
  changed();
  follow(pointer);
}

void Slider::pointerUp(const Pointer&) {
  held_ = false;
  changed();
}

void Slider::dragged(const Pointer& pointer) { follow(pointer); }

void Slider::draw(Painter& painter) {
  const Area all = rect().area();
  const float part = to_ > from_ ? (value_ - from_) / (to_ - from_) : 0;
  const Look &track = findStyle("bar").normal, &fill = findStyle("bar.fill").normal;
  if (!knob_) {
    drawLook(painter, all, track);
    Area done = all;
    // At least as wide as it is high: in a bar of 400 by 40, a part of 0.02 would be 8 wide and is
    // drawn 40 wide.
    done.max.x = std::max(all.at({part, 0}).x, all.min.x + all.height());  // its ends stay round
    if (part > 0) drawLook(painter, done, fill);
    return;
  }
  const Vec2 left(all.min.x + kKnob, all.center().y), right(all.max.x - kKnob, left.y);
  const Vec2 knobAt = glm::mix(left, right, part);
  const Color tint(1, 1, 1, interactable_ ? 1 : 0.45f);
  // The area between the two points has no height; growing it gives the track its thickness and
  // lets it reach past the knob's centre at both ends.
  drawLook(painter, Area{left, right}.grown(kTrack), track, tint);
  drawLook(painter, Area{left, knobAt}.grown(kTrack), fill, tint);
  Look knob;
  knob.top = theme::kPaper;
  knob.bottom = rgb(0xf1eefb);
  knob.radius = 2 * kKnob;
  knob.border = 5;
  knob.borderColor = held_ ? theme::kAccentDark : interactable_ ? theme::kAccent : rgb(0xbdb7d3);
  knob.drop = 3;
  knob.blur = 8;
  knob.shadow = rgb(0x1d1440, 0.3f);
  drawLook(painter, Area{knobAt, knobAt}.grown(held_ ? kKnob + 3 : kKnob), knob);
}

static const Registered<Slider> registered(
    "Slider",
    {
        field("from", &Slider::from, &Slider::setFrom),
        field("to", &Slider::to, &Slider::setTo),
        field("wholeNumbers", &Slider::wholeNumbers, &Slider::setWholeNumbers),
        field("knob", &Slider::knob, &Slider::setKnob),
        field("value", &Slider::value, &Slider::setValue),
        field("interactable", &Slider::interactable, &Slider::setInteractable),
    },
    {"Rect"});

}  // namespace engine
