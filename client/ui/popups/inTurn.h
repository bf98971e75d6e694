#pragma once
#include <functional>
#include <string>

// What one reads at once, but one after the other, as all that was in a box: each comes as soon as nothing
// covers the screen. The same text, if there is one, waits once.
void showInTurn(std::function<void()> show, const std::string& text = {});
