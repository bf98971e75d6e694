/*
 * Turns the pull of a finger or the arrow keys into a direction for steering. The first finger
 * down owns the stick through pointerId_ until it lifts, and keys count only while there is none.
 * Both end in pull(), which keeps delta and the knob's place in step.
 */
#include "client/ui/display/JoyStick.h"

#include <cmath>

#include "client/shell/Main.h"
#include "engine/render/Camera.h"
#include "engine/templates/Binding.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Input.h"
#include "engine/ui/spaces.h"

using namespace engine;

static const Registered<JoyStick> registered("JoyStick", {field("moveRange", &JoyStick::moveRange)},
                                             {"Rect"});
static const Binding<JoyStick> parts({part("Bg", &JoyStick::imgBg), part("Bg/Knob", &JoyStick::imgButton)});

static constexpr float kHeld = 1, kFree = 0.3f;  // opacity of the knob

void JoyStick::created() {
  parts.bind(*this, object());
  if (imgButton) imgButton->setOpacity(kFree);
}

void JoyStick::SetActive(bool active) {
  if (!active && pointerId_ != NO_ID) release();
  object().setActive(active);
}

Vec3 JoyStick::way() const {
  const float yaw = glm::radians(Main::gI().camera->object().euler().y);
  // Turns delta by the camera's yaw and keeps its length: up, {0, 1}, becomes {0, 0, 1} at 0
  // degrees and {1, 0, 0} at 90.
  return {delta.x * std::cos(yaw) + delta.y * std::sin(yaw), 0,
          delta.y * std::cos(yaw) - delta.x * std::sin(yaw)};
}

void JoyStick::frame() {
  const auto way = [](Key less, Key more) { return float(input().held(more)) - float(input().held(less)); };
  Vec2 keys{way(Key::Left, Key::Right), way(Key::Down, Key::Up)};
  if (input().typing.editor()) keys = Vec2(0);  // they lead through what is typed
  // While a finger is down keys_ is not updated. release() clears it, so keys still held then
  // count as a change in the next frame.
  if (pointerId_ != NO_ID || std::exchange(keys_, keys) == keys) return;
  // Two keys give {1, 1}, shortened to about {0.71, 0.71}. The minimum of 1 avoids dividing by
  // zero.
  pull(keys / std::max(glm::length(keys), 1.f));
  imgButton->setOpacity(keys == Vec2(0) ? kFree : kHeld);
}

void JoyStick::pull(Vec2 way) {
  delta = way;
  imgButton->rect().setAnchored(way * imgButton->rect().height() * moveRange);
}

void JoyStick::pointerDown(const Pointer& pointer) {
  if (pointerId_ != NO_ID) return;
  pointerId_ = pointer.finger;
  position = pointer.position;
  state = STATE_DOWN;
  imgButton->setOpacity(kHeld);
}

void JoyStick::dragged(const Pointer& pointer) {
  if (pointer.finger != pointerId_) return;
  const float most = imgButton->rect().height() * moveRange;
  Vec2 offset = (pointer.position - position) / pixelsPerUnit();
  // With a most of 80, a drag of 120 units is cut to 80 and gives a delta of length 1; 40 units
  // give 0.5.
  if (const float length = glm::length(offset); length > most) offset *= most / length;
  pull(offset / most);
  state = STATE_DRAG;
}

void JoyStick::pointerUp(const Pointer& pointer) {
  if (pointer.finger == pointerId_) release();
}

void JoyStick::release() {
  pointerId_ = NO_ID;
  keys_ = Vec2(0);
  pull(keys_);
  state = STATE_UP;
  imgButton->setOpacity(kFree);
}
