/*
 * Breaks shaped text into lines, measures them, cuts them to a box and places them there. Heights
 * grow upwards from 0 at the first line's top, so tops, baselines and bottoms are zero or
 * negative. breakLines does the breaking, and breakEvenly calls it repeatedly with other widths.
 * placeLines has to come after cutLines, because cutting changes the widths and the number of
 * lines by which it aligns.
 */
#include "engine/text/lines.h"

#include <algorithm>

#include "engine/text/Fonts.h"
#include "engine/text/shaping.h"

namespace engine {

static constexpr float kRounding = 0.01f;  // a text fits into the width that was measured for it

// --- Breaking

static bool isSpace(char32_t c) { return c == ' ' || c == '\t' || c == '\n' || c == 0x200B || c == 0x3000; }

// Scripts without spaces.
static bool isIdeograph(char32_t c) {
  return (c >= 0x2E80 && c < 0xA000) || (c >= 0xAC00 && c < 0xD7B0) || (c >= 0x20000 && c < 0x40000);
}

static bool mayBreakAfter(const ShapedText& text, size_t i) {
  const char32_t c = text.characters[i];
  if (isSpace(c) || isIdeograph(c)) return true;
  // A hyphen or underscore at the start of a word or at the very end of the text offers no break.
  const bool insideWord = i > 0 && !isSpace(text.characters[i - 1]) && i + 1 < text.characters.size();
  if (c == '_' && insideWord) return true;  // names of files
  // "10-20" stays together, "well-known" may break after the hyphen.
  return c == '-' && insideWord && (text.characters[i + 1] < '0' || text.characters[i + 1] > '9');
}

// Its width without the spaces that a wrapped line ends with, and its height.
static void measure(const ShapedText& text, TextLine& line, bool wrapped, float top) {
  // Spaces at a wrapped end would push centred or right-aligned text aside. Lines that end with a
  // line break or with the text keep theirs in the width.
  size_t end = line.first + line.count;
  while (wrapped && end > line.first && isSpace(text.characters[end - 1])) --end;
  line.width = 0;
  for (size_t i = line.first; i < end; ++i) line.width += text.advances[i];

  // The largest look decides the height, and a sprite may reach beyond it. Both values are counted
  // as positive, so the sprite's lower edge changes its sign.
  float ascent = 0, descent = 0;
  auto add = [&](const TagLook& look) {
    ascent = std::max(ascent, Fonts::kAscent * look.size);
    descent = std::max(descent, Fonts::kDescent * look.size);
    if (look.sprite < 0) return;
    const auto sprite = placeSprite(look.sprite, look.size);
    if (!sprite) return;
    ascent = std::max(ascent, sprite->place.w);
    descent = std::max(descent, -sprite->place.y);
  };
  for (size_t i = line.first, before = size_t(-1); i < line.first + line.count; ++i)
    if (text.lookOf[i] != before) add(text.looks[before = text.lookOf[i]]);
  // An empty line, as after a final line break, is as high as the character before it. An empty
  // text takes the first look, so there has to be one.
  if (line.count == 0) add(text.looks[line.first ? text.lookOf[line.first - 1] : 0]);
  line.top = top;
  // With top 0, ascent 10 and descent 3 the baseline is at -10 and the bottom at -13, where the
  // next line begins.
  line.baseline = top - ascent;
  line.bottom = line.baseline - descent;
}

std::vector<TextLine> breakLines(const ShapedText& text, float width) {
  std::vector<TextLine> lines;
  // lastBreak is where the next line would start; while it equals first, this line has no place to
  // break yet.
  size_t first = 0, lastBreak = 0;
  float x = 0;
  auto end = [&](size_t next, bool wrapped) {
    TextLine line;
    line.first = first;
    line.count = next - first;
    measure(text, line, wrapped, lines.empty() ? 0 : lines.back().bottom);
    lines.push_back(line);
    first = lastBreak = next;
    x = 0;
  };
  for (size_t i = 0; i < text.characters.size(); ++i) {
    const char32_t c = text.characters[i];
    // Spaces may hang over the edge. The first character of a line is always taken, so the loop
    // gets on however narrow the width is.
    if (x + text.advances[i] > width + kRounding && !isSpace(c) && i > first) {
      // A word without a place to break is split before i. Otherwise what follows the break moves
      // down, and the loop below counts it again. With "ab cd", 10 per character and width 42, 'd'
      // would reach 50: the line ends after the space, and x restarts at 10 for the 'c'.
      end(lastBreak > first ? lastBreak : i, true);
      for (size_t k = first; k < i; ++k) x += text.advances[k];
    }
    x += text.advances[i];
    if (c == '\n') end(i + 1, false);
    if (mayBreakAfter(text, i)) lastBreak = i + 1;
  }
  // Runs for empty text too, so the result has at least one line, which sizeOf relies on.
  end(text.characters.size(), false);
  return lines;
}

// The narrowest width at which no word has to be split.
static float widestWord(const ShapedText& text) {
  float widest = 0, word = 0;
  for (size_t i = 0; i < text.characters.size(); ++i) {
    if (!isSpace(text.characters[i])) widest = std::max(widest, word += text.advances[i]);
    if (mayBreakAfter(text, i)) word = 0;
  }
  return widest;
}

// Searches by halving for the narrowest width that needs no more lines. lines holds the result of
// the narrowest width that has worked so far.
std::vector<TextLine> breakEvenly(const ShapedText& text, float width) {
  std::vector<TextLine> lines = breakLines(text, width);
  float tooNarrow = widestWord(text), wide = sizeOf(lines).x;
  // A single line has nothing to even out, and a word wider than the box is split in any case.
  if (lines.size() < 2 || tooNarrow > width) return lines;
  // Eight halvings bring the gap down to 1/256 of what it was, from 256 units to 1.
  for (int i = 0; i < 8; ++i) {
    const float between = (tooNarrow + wide) / 2;
    auto narrower = breakLines(text, between);
    if (narrower.size() > lines.size()) {
      tooNarrow = between;
    } else {
      wide = between;
      lines = std::move(narrower);
    }
  }
  return lines;
}

Vec2 sizeOf(const std::vector<TextLine>& lines) {
  float width = 0;
  for (auto& line : lines) width = std::max(width, line.width);
  // Holds as long as the first line begins at 0, so before placeLines has moved the lines down.
  return {width, -lines.back().bottom};
}

// --- Cutting and placing

static void cutLine(const ShapedText& text, TextLine& line, float width, float dotsWidth) {
  while (line.count > 0 && line.width + dotsWidth > width) {
    --line.count;
    line.width -= text.advances[line.first + line.count];
  }
  while (line.count > 0 && isSpace(text.characters[line.first + line.count - 1])) {
    --line.count;
    line.width -= text.advances[line.first + line.count];
  }
  line.width += dotsWidth;
  line.dots = true;
}

void cutLines(const ShapedText& text, std::vector<TextLine>& lines, const TextBox& box, float dotsWidth) {
  size_t fitting = 1;  // one always shows
  while (fitting < lines.size() && -lines[fitting].bottom <= box.height + kRounding) ++fitting;
  // If lines are dropped, the last one shown gets dots even if it fits, to tell that the text goes
  // on.
  const bool more = fitting < lines.size();
  lines.resize(fitting);
  for (auto& line : lines)
    if (line.width > box.width + kRounding || (more && &line == &lines.back()))
      cutLine(text, line, box.width, dotsWidth);
}

// Moves the lines from where they are, so call it once for each set of lines.
void placeLines(std::vector<TextLine>& lines, const TextBox& box) {
  const Vec2 own = sizeOf(lines);
  // Without a limit, lines are aligned to the widest of them.
  const float width = box.width == kNoLimit ? own.x : box.width;
  // Negative when the text is higher than the box; centred text then sticks out equally above and
  // below. With 20 to spare, Middle moves the lines down by 10, Bottom by 20.
  const float spare = box.height == kNoLimit ? 0 : box.height - own.y;
  const float down = box.down == TextBox::Down::Top      ? 0
                     : box.down == TextBox::Down::Middle ? spare / 2
                                                         : spare;
  for (auto& line : lines) {
    const float room = width - line.width;
    if (box.across == TextBox::Across::Center) line.left = room / 2;
    if (box.across == TextBox::Across::Right) line.left = room;
    line.top -= down;
    line.baseline -= down;
    line.bottom -= down;
  }
}

}  // namespace engine
