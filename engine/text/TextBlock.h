#pragma once
#include <cstddef>
#include <cstdint>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"
#include "engine/resources/Texture.h"

namespace engine {

struct TextStyle {
  float size = 32;  // of the font, in the units of whoever lays the text out
  bool bold = false;
  bool rich = false;  // reads tags, see richText.h; otherwise every character shows as typed
  Color color{1, 1, 1, 1};
  float outline = 0;  // its width around the letters, in the same units
  Color outlineColor{0, 0, 0, 1};
  bool operator==(const TextStyle&) const = default;
};

inline constexpr float kNoLimit = std::numeric_limits<float>::infinity();

// Where the text goes. Its top left corner is (0, 0); y grows up, so that lines lie at negative heights.
struct TextBox {
  enum class Across : uint8_t { Left, Center, Right };
  enum class Down : uint8_t { Top, Middle, Bottom };
  float width = kNoLimit, height = kNoLimit;  // without a limit, the text's own
  Across across = Across::Left;
  Down down = Down::Top;
  bool wrap = true;  // between words at the width; a longer word is cut
  bool cut = false;  // what does not fit is left out and reads as "…"; otherwise it sticks out
  bool operator==(const TextBox&) const = default;
};

// A rectangle of a texture, to be drawn in this order.
struct TextQuad {
  const Texture* texture;
  Vec4 place;   // left, bottom, right, top
  Vec4 area;    // left, top, right, bottom in 0..1 of the texture, like a Sprite's
  Color color;  // multiplies the texture's
};

// Positions count the characters shown (code points), from 0 before the first to length() behind the last.
struct TextLine {
  size_t first = 0, count = 0;  // a line break counts for the line that it ends
  float left = 0, width = 0;
  float top = 0, baseline = 0, bottom = 0;
  bool dots = false;  // the rest was cut
};

// A text with its look and its place, for UI and world alike. Everything is worked out when first asked for
// and kept until something changes, so that an unchanged text costs nothing. It needs no window.
class TextBlock {
 public:
  TextBlock();
  TextBlock(TextBlock&&) noexcept;
  TextBlock& operator=(TextBlock&&) noexcept;
  ~TextBlock();

  void setText(std::string_view text);
  void setStyle(const TextStyle& style);
  void setBox(const TextBox& box);
  const std::string& text() const { return text_; }
  const TextStyle& style() const { return style_; }
  const TextBox& box() const { return box_; }

  // What it would take, whatever the box: with lines that end only at line breaks, or wrapped too.
  float preferredWidth() const;
  float preferredHeight(float width = kNoLimit) const;  // 0 for an empty text

  const std::vector<TextLine>& lines() const;  // at least one
  // For a screen with so many pixels to a unit: letters are drawn for that size and stand on whole pixels as
  // long as (0, 0) does. They hold until something is set here or textVersion() changes.
  const std::vector<TextQuad>& quads(float pixels) const;

  // For input fields and links.
  size_t length() const;
  float caretX(size_t position) const;
  size_t lineOf(size_t position) const;        // an index into lines()
  size_t positionAt(Vec2 point) const;         // the nearest
  size_t nextPosition(size_t position) const;  // a letter with loose marks is passed in one step
  size_t previousPosition(size_t position) const;
  std::string_view linkAt(Vec2 point) const;  // the target of the link there, or empty

 private:
  struct Work;
  Work& shaped() const;
  Work& laidOut() const;

  std::string text_;
  TextStyle style_;
  TextBox box_;
  mutable std::unique_ptr<Work> work_;
};

// Grows when all quads are out of date, since the letters' textures were rearranged or new sprites set.
uint32_t textVersion();

// The width of one line in whole pixels, rounded down.
int textWidth(std::string_view text, float size, bool bold = false);

}  // namespace engine
