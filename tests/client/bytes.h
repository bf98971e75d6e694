#pragma once
#include <cctype>
#include <string>

#include "client/base/Bytes.h"

// "02 'abc' FFFF": hexadecimal digits, and texts behind their length.
inline Bytes bytesOf(std::string_view pattern) {
  Bytes bytes;
  for (size_t i = 0; i < pattern.size();) {
    if (pattern[i] == ' ') {
      ++i;
    } else if (pattern[i] == '\'') {
      size_t end = pattern.find('\'', i + 1);
      while (end + 1 < pattern.size() && std::islower(uint8_t(pattern[end + 1])))  // can't
        end = pattern.find('\'', end + 1);
      const std::string_view text = pattern.substr(i + 1, end - i - 1);
      bytes.push_back(uint8_t(text.size() >> 8));
      bytes.push_back(uint8_t(text.size()));
      bytes.insert(bytes.end(), text.begin(), text.end());
      i = end + 1;
    } else {
      bytes.push_back(uint8_t(std::stoi(std::string(pattern.substr(i, 2)), nullptr, 16)));
      i += 2;
    }
  }
  return bytes;
}
