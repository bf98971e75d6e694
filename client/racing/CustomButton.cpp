/*
 * Runs one button of the race display, by finger or key, and lets the player move and resize it.
 * press and release count what holds the button, and only the first and the last of them reach the
 * car. While the display is in edit mode, a press selects the button instead, and frame then lets
 * the fingers drag or scale it. Places and sizes are loaded from the preferences when the button
 * is created, and written back by SaveButtonData.
 */
#include "client/racing/CustomButton.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "client/racing/RaceHud.h"
#include "client/racing/RaceScr.h"
#include "engine/core/Loop.h"
#include "engine/files/Preferences.h"
#include "engine/templates/Reader.h"
#include "engine/templates/Template.h"
#include "engine/ui/Picture.h"

using namespace engine;

template <>
inline constexpr Choice<CustomButton::RaceButtonType> engine::choices<CustomButton::RaceButtonType>[] = {
    {"left", CustomButton::MOVE_LEFT},  {"right", CustomButton::MOVE_RIGHT},
    {"brake", CustomButton::BRAKE},     {"boost", CustomButton::BOOST},
    {"drift", CustomButton::DRIFT},     {"item1", CustomButton::ITEM_1},
    {"item2", CustomButton::ITEM_2},    {"perfectBoost", CustomButton::PERFECT_BOOST},
    {"setting", CustomButton::SETTING}, {"reset", CustomButton::RESET},
    {"nitro", CustomButton::NITRO}};

template <>
struct engine::Value<Key> {
  static Key parse(const Reader&, const std::string& text) { return keyNamed(text); }
};

static const Registered<CustomButton> registered("CustomButton",
                                                 {field("type", &CustomButton::buttonType),
                                                  field("on", &CustomButton::On),
                                                  field("off", &CustomButton::Off),
                                                  field("keys", &CustomButton::keys)},
                                                 {"Picture"});

void CustomButton::created() {
  constexpr float kClear = 0.1f;
  object().need<Picture>().setTapThreshold(kClear);
  // Taken before the stored layout is loaded, since ResetToDefault goes back to these.
  originalPosition_ = object().localPosition();
  originalScale_ = object().localScale();
  LoadButtonData();
}

void CustomButton::ButtonOnOff(bool isOn) { object().need<Picture>().setSprite(isOn ? On : Off); }

// --- Pressing

void CustomButton::press() {
  // A finger and a key may hold the button together: the second press only counts, and the car is
  // told once.
  if (held_++ > 0) return;
  object().need<Picture>().setState(Picture::State::Pressed);
  OnButtonPressed();
}

void CustomButton::release() {
  // A release without a press is ignored, so the count never falls below 0.
  if (held_ == 0 || --held_ > 0) return;
  object().need<Picture>().setState(Picture::State::Normal);
  OnButtonReleased();
}

// The display may go while a finger is on it.
void CustomButton::becameDisabled() {
  // However many hold it, one release must now be enough: 2 becomes 1, and release brings it to 0.
  // With 0 nothing happens. isSelected is cleared only afterwards, because OnButtonReleased needs
  // it to see that the car was never told of the press.
  held_ = std::min(held_, 1);
  release();
  isSelected = isKeyDown_ = false;
}

void CustomButton::OnButtonPressed() {
  RaceHud& hud = RaceHud::gI();
  // Switched before the test below, so the press that begins the editing does not reach the car
  // either.
  if (buttonType == SETTING) hud.changeEditMode();
  if (buttonType == RESET) hud.isResetButton = true;
  if (hud.isEditMode) {
    isSelected = buttonType != SETTING && buttonType != RESET;
    return;
  }
  const Ref<RaceCarObj> car = RaceScr::gI().currentCar;
  if (!car) return;
  switch (buttonType) {
    case MOVE_LEFT:
      return car->InputLeft();
    case MOVE_RIGHT:
      return car->InputRight();
    case BRAKE:
      return car->InputBrake(true);
    case DRIFT:
      return car->InputDrift();
    case ITEM_1:
    case ITEM_2:
      return car->InputNitro();
    case NITRO:
      car->InputNitro();
      return ButtonOnOff(false);
    case BOOST:
      car->InputBoost();
      return ButtonOnOff(false);
    case PERFECT_BOOST: {
      // There is one try only: the boost is given if the clock agrees, but the button goes in
      // either case.
      RaceClock& clock = RaceScr::gI().clock;
      if (clock.perfectBoost()) car->InputBoost();
      clock.perfectBoosted = true;
      return object().setActive(false);
    }
    case SETTING:
    case RESET:
      return;
  }
}

void CustomButton::OnButtonReleased() {
  // This comes before the test for a car, so that resetting ends even without one.
  if (buttonType == RESET) RaceHud::gI().isResetButton = false;
  const Ref<RaceCarObj> car = RaceScr::gI().currentCar;
  // A selected button was being edited, and its press gave the car nothing that had to be stopped.
  if (!car || isSelected) return;
  if (buttonType == MOVE_LEFT) car->StopInputLeft();
  if (buttonType == MOVE_RIGHT) car->StopInputRight();
  if (buttonType == BRAKE) car->InputBrake(false);
  if (buttonType == DRIFT) car->StopInputDrift();
}

// Turns the keys into presses and releases, acting only when their state changes. Typing into a
// field counts as all keys up, so a key held at that moment is let go. Asking for pressed as well
// catches a tap too short to be held.
void CustomButton::followKeys() {
  const bool isDown = !input().typing.editor() && std::ranges::any_of(keys, [](Key key) {
    return input().held(key) || input().pressed(key);
  });
  if (std::exchange(isKeyDown_, isDown) != isDown) isDown ? press() : release();
}

// --- The layout

static const char* storedName(CustomButton::RaceButtonType type) {
  constexpr const char* kNames[] = {"MoveLeft", "MoveRight", "Brake", "Boost", "Drift", "Item1",
                                    "Item2",    nullptr,     nullptr, nullptr, "Nitro"};
  return kNames[type];
}

// A ring around it tells that it can be dragged.
void CustomButton::showMovable(bool isMovable) {
  if (!storedName(buttonType)) return;
  Object* ring = object().find("Ring");
  if (!ring && isMovable) ring = instantiate("NewUI/Prefabs/VX2/MoveRing", &object());
  if (!ring) return;
  ring->setIndex(0);  // below the number on it
  ring->setActive(isMovable);
}

void CustomButton::LoadButtonData() {
  const char* const name = storedName(buttonType);
  if (!name) return;
  // Builds keys such as "Pos_ButtonBrake_X". A stored value that is not finite gives way to the
  // original one, or the button could not be placed.
  const auto read = [name](const std::string& what, const char* axis, float otherwise) {
    const float value = preferences().getFloat(what + "_Button" + name + axis, otherwise);
    return std::isfinite(value) ? value : otherwise;
  };
  object().setLocalPosition(
      {read("Pos", "_X", originalPosition_.x), read("Pos", "_Y", originalPosition_.y), 0});
  object().setLocalScale({read("Scale", "_X", originalScale_.x), read("Scale", "_Y", originalScale_.y), 1});
}

void CustomButton::SaveButtonData() const {
  const char* const name = storedName(buttonType);
  if (!name) return;
  const auto write = [name](const std::string& what, Vec3 value) {
    preferences().setFloat(what + "_Button" + name + "_X", value.x);
    preferences().setFloat(what + "_Button" + name + "_Y", value.y);
  };
  write("Pos", object().localPosition());
  write("Scale", object().localScale());
}

void CustomButton::ResetToDefault() {
  object().setLocalPosition(originalPosition_);
  object().setLocalScale(originalScale_);
}

// The order matters: the least size is enforced after the fingers have scaled, and a reset comes
// last, so it wins over a drag.
void CustomButton::frame() {
  constexpr float kLeast = 0.1f, kSway = 3, kQuick = 9;
  followKeys();
  if (isSelected) followFingers();
  if (object().localScale().x < kLeast) object().setLocalScale(kLeast);
  const RaceHud& hud = RaceHud::gI();
  if (hud.isResetButton) ResetToDefault();
  const bool sways = hud.isEditMode && storedName(buttonType);
  const float sway = sways ? kSway * std::sin(kQuick * float(loop().seconds())) : 0;
  // Set only on a change, which includes the one back to 0 when the editing ends.
  if (std::exchange(sway_, sway) != sway) object().setLocalEuler({0, 0, sway});
}

void CustomButton::followFingers() {
  constexpr float kNotch = 0.1f;
  const auto& fingers = input().fingers();
  // The selection ends when all fingers have ended, and also when there are none.
  isSelected = !std::ranges::all_of(fingers, &Input::Finger::ended);
  // Forgets the finger, so that the next single one only notes where it is, and the button does
  // not jump to it after a pinch.
  if (fingers.size() != 1) finger_ = -1;
  if (fingers.size() < 2) distance_Begin_ = 0;
  if (fingers.empty()) return;
  if (fingers.size() > 1) {
    const float distance = glm::distance(fingers[0].position, fingers[1].position);
    // The spread is measured anew when either finger begins. From 100 to 150, the scale is 1.5
    // times scaleFactor, whatever it was before.
    if (fingers[0].began || fingers[1].began) distance_Begin_ = distance;
    if (distance_Begin_ > 0) object().setLocalScale(distance / distance_Begin_ * scaleFactor);
    return;
  }
  const Input::Finger& finger = fingers[0];
  // The button moves by what the finger has moved since the last frame, not to the finger itself.
  if (std::exchange(finger_, finger.id) == finger.id)
    object().setPosition(object().position() + Vec3(finger.position - touch0_, 0));
  touch0_ = finger.position;
  object().setLocalScale(object().localScale() + kNotch * input().freeWheel());
}
