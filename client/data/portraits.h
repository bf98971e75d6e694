#pragma once
#include <string>

// The built-in pictures of players who have none of their own: a few "boy" and "girl", and more "hood", for
// those whose gender isn't known.
inline constexpr int kPortraits = 4, kHoods = 8, kPortraitSide = 256;
inline std::string portraitPath(const char* who, int index) {
  return std::string("Data/Portraits/") + who + std::to_string(index);
}
