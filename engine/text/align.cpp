/*
 * Writes a box's alignment as words and reads it back; Middle has no word, so a centred box gives
 * just "center".
 */
#include "engine/text/align.h"

namespace engine {

std::string alignOf(const TextBox& box) {
  // In the order of the enums, whose values are the indices.
  static constexpr const char *across[] = {"left", "center", "right"}, *down[] = {" top", "", " bottom"};
  return std::string(across[size_t(box.across)]) + down[size_t(box.down)];
}

void align(TextBox& box, const std::string& words) {
  // Finds a word anywhere, so order doesn't matter.
  auto has = [&](std::string_view word) { return words.find(word) != words.npos; };
  box.across = has("left")    ? TextBox::Across::Left
               : has("right") ? TextBox::Across::Right
                              : TextBox::Across::Center;
  box.down = has("top") ? TextBox::Down::Top : has("bottom") ? TextBox::Down::Bottom : TextBox::Down::Middle;
}

}  // namespace engine
