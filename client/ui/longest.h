#pragma once
#include <iterator>
#include <string>

#include "engine/core/Singles.h"

// For the showcases of all that shows names. A test wants the longest and widest that players may write.
struct SampleNames {
  bool areWidest = false;
};
inline const char* longestName(const char* usual = "Lê Mỹ Duyên") {
  return engine::single<SampleNames>().areWidest ? "WWWWWWWWWWWWWWWWWWWW" : usual;
}
// Of ordinary players, one with the longest name among them.
inline std::string sampleName(size_t index) {
  const char* const names[]{"Thảo Vy", "Minh Anh", longestName(), "Scarlett", "Nguyễn Hoàng Nam",
                            "Kate",    "Jimmy",    "Bảo Ngọc",    "Tuấn",     "Lan"};
  return names[index % std::size(names)];
}
inline std::string longestText(size_t letters, const char* usual) {
  if (!engine::single<SampleNames>().areWidest) return usual;
  std::string text;
  while (text.size() < letters) text += "Where we went was warm and wonderful. ";
  text.resize(letters);
  text.resize(text.rfind(' '));
  return text.append(letters - text.size(), '!');
}
