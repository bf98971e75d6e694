#pragma once
#include <functional>
#include <string>

// What others tell or ask waits until the player has answered what shows, closed his menu and finished his
// line and his game: nobody can change what he is about to tap, or take away his view of the road. The same
// text waits once.
inline constexpr float kForAnyLength = 1e9f;
void whenFree(const std::string& text, std::function<void()> show,
              float patience = kForAnyLength);  // seconds
