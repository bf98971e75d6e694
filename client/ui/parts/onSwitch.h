#pragma once
#include <functional>

#include "client/ui/parts/MyButton.h"

// What a tap on the button does, in place of all before, when it means something else after each tap: the
// second of two quick ones does nothing.
void onSwitch(engine::Button& button, std::function<void()> act);
void onSwitch(const MyButton& button, std::function<void()> act);
