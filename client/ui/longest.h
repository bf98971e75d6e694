#pragma once
#include <string>

// As long as players may write, for the showcases of all that shows it.
inline constexpr const char* kLongestName = "WWWWWWWWWWWWWWWWWWWW";
inline std::string longestText(size_t letters) {
  std::string text;
  while (text.size() < letters) text += "Where we went was warm and wonderful. ";
  return text.substr(0, letters);
}
