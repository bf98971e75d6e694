#pragma once
#include <iterator>
#include <string>

// As long as players may write, for the showcases of all that shows it.
inline constexpr const char* kLongestName = "WWWWWWWWWWWWWWWWWWWW";
// Of ordinary players, one with the longest name among them.
inline std::string sampleName(size_t index) {
  static constexpr const char* kNames[]{"Thảo Vy", "Minh Anh", kLongestName, "Scarlett", "Nguyễn Hoàng Nam",
                                        "Kate",    "Jimmy",    "Bảo Ngọc",   "Tuấn",     "Lan"};
  return kNames[index % std::size(kNames)];
}
inline std::string longestText(size_t letters) {
  std::string text;
  while (text.size() < letters) text += "Where we went was warm and wonderful. ";
  text.resize(letters);
  text.resize(text.rfind(' '));
  return text.append(letters - text.size(), '!');
}
