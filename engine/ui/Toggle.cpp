/*
 * Keeps an on/off state and shows it either through child objects or by a switch painted here. A
 * tap flips the state and then reports it, while setOn changes it silently; both go through show,
 * which also decides whether anything is painted. The painted knob lags behind the state and
 * catches up frame by frame.
 */
#include "engine/ui/Toggle.h"

#include "engine/core/log.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Theme.h"

namespace engine {

void Toggle::created() {
  show();
  // The knob starts at its end position, so a toggle that begins as on doesn't slide there first.
  knob_ = on_ ? 1 : 0;
}

void Toggle::setOn(bool on) {
  if (on == on_) return;
  on_ = on;
  show();
}

void Toggle::setInteractable(bool interactable) {
  interactable_ = interactable;
  changed();
}

void Toggle::click(const Pointer&) {
  if (!interactable_) return;
  setOn(!on_);
  // Called through a copy, since the action may replace changed_ while it runs.
  auto action = changed_;
  if (action) guarded("a toggle", [&] { action(on_); });
}

void Toggle::show() {
  changed();
  Object *on = object().find("On"), *off = object().find("Off");
  if (on) on->setActive(on_);
  if (off) off->setActive(!on_);
  // One of the two children is enough to turn the painted switch off.
  drawn_ = !on && !off;
}

void Toggle::frame() {
  float goal = on_ ? 1 : 0;
  if (knob_ == goal) return;
  // At 0.14 a frame a full slide takes eight frames: seven make 0.98, and the last covers the
  // rest.
  knob_ = moveTowards(knob_, goal, 0.14f);
  changed();
}

void Toggle::draw(Painter& painter) {
  if (!drawn_) return;
  const Area all = rect().area();
  const Vec2 half(46, 28);
  const Area track{all.center() - half, all.center() + half};
  const float opacity = interactable_ ? 1 : 0.45f;
  Box box;
  box.radius = half.y;
  box.top = box.bottom = glm::mix(rgb(0xcac5dd), rgb(0x2fc472), knob_) * Color(1, 1, 1, opacity);
  painter.box(track, box);
  // The knob travels (46 - 28) * 2 = 36 units: its centre goes from 28 to 64 on a track 92 wide,
  // so it ends 28 from either side.
  const Vec2 center = track.at({0, 0.5f}) + Vec2(half.y + knob_ * (half.x - half.y) * 2, 0);
  Look knob;
  knob.top = theme::kPaper;
  knob.bottom = rgb(0xf1eefb);
  knob.radius = half.y;
  knob.drop = 2;
  knob.blur = 6;
  knob.shadow = rgb(0x1d1440, interactable_ ? 0.35f : 0);
  drawLook(painter, Area{center, center}.grown(half.y - 5), knob, Color(1, 1, 1, interactable_ ? 1 : 0.8f));
}

static const Registered<Toggle> registered("Toggle",
                                           {
                                               field("on", &Toggle::on, &Toggle::setOn),
                                               field("interactable", &Toggle::interactable,
                                                     &Toggle::setInteractable),
                                           },
                                           {"Rect"});

}  // namespace engine
