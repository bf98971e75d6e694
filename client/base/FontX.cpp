/*
 * Breaks a text into lines by measured width, and splits strings at separators. LineBreaker finds
 * where each line ends and where the next begins; splitFontBStrInLine cuts the lines out and drops
 * a line break at either edge.
 */
#include "client/base/FontX.h"

#include "engine/core/utf8.h"

using namespace engine;

namespace {

// One line of a text that begins at `start`; positions are characters.
class LineBreaker {
 public:
  LineBreaker(const FontX& font, const std::u32string& text, int lineWidth)
      : font_(font), text_(text), last_(text.size() - 1), lineWidth_(lineWidth) {}

  // The last character of the line.
  size_t endOf(size_t start) const {
    const size_t full = fill(start);
    if (full >= last_ || text_[full + 1] == ' ') return full;
    // Goes back to the end of the last whole word. In "aaa bbb ccc", with a width of 5 and 1 per
    // character, fill() stops at index 5 and this returns 2, so the line is "aaa".
    for (size_t i = full; i > start; --i) {
      const char32_t next = text_[i + 1];
      if (next == '\n' || (next == ' ' && text_[i] != ' ')) return i;
    }
    return full;
  }

  size_t startAfter(size_t end) const {
    for (size_t i = end + 1; i < last_; ++i)
      if (text_[i] != ' ') return i;
    return last_;
  }

 private:
  // Where the line became too wide, met a line break or ran to the end.
  size_t fill(size_t start) const {
    std::string line;
    size_t i = start;
    while (font_.getWidth(line) < lineWidth_) {
      appendCharacter(line, text_[i]);
      if (++i >= last_) return last_;
      if (text_[i] == '\n') break;
    }
    return i;
  }

  const FontX& font_;
  const std::u32string& text_;
  size_t last_;
  int lineWidth_;
};

}  // namespace

MyVector<std::string> FontX::splitFontBStrInLine(std::string_view text, int lineWidth) const {
  const std::u32string characters = toCharacters(text);
  // Also keeps an empty text away from LineBreaker, whose last_ is the size less one.
  if (characters.size() < 5) return {std::string(text)};
  const LineBreaker breaker(*this, characters, lineWidth);
  MyVector<std::string> lines;
  for (size_t start = 0;;) {
    const size_t end = breaker.endOf(start);
    std::u32string_view line(&characters[start], end - start + 1);
    // A break that endOf() stopped before begins the next line, since startAfter() skips only
    // spaces.
    if (line.front() == '\n') line.remove_prefix(1);
    if (!line.empty() && line.back() == '\n') line.remove_suffix(1);
    if (!line.empty()) lines.push_back(fromCharacters(line));
    if (end + 1 >= characters.size()) return lines;
    start = breaker.startAfter(end);
  }
}

MyVector<std::string> FontX::splitString(std::string_view text, std::string_view separator) {
  MyVector<std::string> pieces;
  // "a,,b" split at "," gives "a", "" and "b".
  for (size_t found; (found = text.find(separator)) != text.npos;
       text.remove_prefix(found + separator.size()))
    pieces.emplace_back(text.substr(0, found));
  pieces.emplace_back(text);
  return pieces;
}
