#pragma once
#include <string>
#include <string_view>

#include "client/base/MyVector.h"

// Measures texts for the older drawn interface, in whole pixels, and lays out messages by that.
class FontX {
 public:
  static constexpr int LEFT = 0, RIGHT = 1, CENTER = 2;

  virtual ~FontX() = default;
  virtual int getWidth(std::string_view text) const = 0;
  virtual int getHeight() const = 0;  // of a line

  // Breaks at spaces; a word that is too long is cut. Lines may be two characters too wide, and a text of
  // fewer than five characters stays whole: the popups are laid out for both.
  MyVector<std::string> splitFontBStrInLine(std::string_view text, int lineWidth) const;

  // The pieces between the separators, empty ones too.
  static MyVector<std::string> splitString(std::string_view text, std::string_view separator);
};
