#pragma once
#include <algorithm>
#include <string_view>

// Nothing but blanks, also those that take no room.
inline bool isBlank(std::string_view text) {
  while (!text.empty()) {
    bool isOne = false;
    for (std::string_view blank : {" ", "\t", "\n", "\r", "\u00a0", "\u200b", "\u3000"})
      if (text.starts_with(blank)) {
        text.remove_prefix(blank.size());
        isOne = true;
        break;
      }
    if (!isOne) return false;
  }
  return true;
}
