/*
 * Sets a click handler that reports the button as moved to the input before it acts; an unset
 * MyButton is passed over.
 */
#include "client/ui/parts/onSwitch.h"

#include "engine/ui/Button.h"
#include "engine/ui/Input.h"

void onSwitch(engine::Button& button, std::function<void()> act) {
  button.setOnClick([&object = button.object(), act = std::move(act)] {
    engine::input().moved(object);
    act();
  });
}

void onSwitch(const MyButton& button, std::function<void()> act) {
  if (button) onSwitch(*button.button, std::move(act));
}
