#pragma once
#include <cstdint>
#include <cstdio>
#include <string>

// Rich text in a colour from 0xRRGGBB.
inline std::string coloured(const std::string& text, int32_t rgb) {
  char code[16];
  std::snprintf(code, sizeof code, "#%06X", unsigned(rgb) & 0xFFFFFF);
  return std::string("<color=") + code + ">" + text + "</color>";
}
