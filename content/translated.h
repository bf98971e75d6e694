#pragma once
#include <cstddef>
#include <span>
#include <string_view>

namespace content {

// What the catalogue calls something in English, and in the languages of content/texts/.
struct Translation {
  std::string_view english;
  const char* texts[5];  // vi, en, id, pt, es
};
extern const std::span<const Translation> translations;

// A text without a row stays as it is.
std::string_view translated(std::string_view english, size_t language);

}  // namespace content
