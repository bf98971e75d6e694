/*
 * Works a text out in stages and keeps each result: shaped() turns the characters into advances,
 * laidOut() breaks and places the lines, and quads() draws them. The setters only mark the
 * earliest stage that has to be redone. Each stage calls the one before and, when it runs, marks
 * the next as out of date. The getters are const but fill the shared work_, so what they return by
 * reference may change with the next setter and getter.
 */
#include "engine/text/TextBlock.h"

#include <algorithm>
#include <cmath>

#include "engine/text/GlyphAtlas.h"
#include "engine/text/drawing.h"
#include "engine/text/lines.h"
#include "engine/text/shaping.h"

namespace engine {

// What has been worked out so far. Each stage rests on the one before.
struct TextBlock::Work {
  ShapedText text, dots;  // the dots stand for what was cut
  uint32_t sprites = 0;   // the sheet it was shaped with
  bool shaped = false, laidOut = false;
  Vec2 size{0};                            // unwrapped
  float knownWidth = -1, heightThere = 0;  // of the last preferredHeight
  std::vector<TextLine> lines;

  std::vector<TextQuad> quads;
  float pixels = 0;  // that the quads were made for; 0: they are out of date
  uint32_t version = 0;
};

// These stand here and not in the header because unique_ptr needs the whole of Work to destroy it.
TextBlock::TextBlock() = default;
TextBlock::TextBlock(TextBlock&&) noexcept = default;
TextBlock& TextBlock::operator=(TextBlock&&) noexcept = default;
TextBlock::~TextBlock() = default;

void TextBlock::setText(std::string_view text) {
  if (text_ == text) return;
  text_ = text;
  if (work_) work_->shaped = false;
}

void TextBlock::setStyle(const TextStyle& style) {
  if (style_ == style) return;
  const bool sameLetters =
      style_.size == style.size && style_.bold == style.bold && style_.rich == style.rich;
  style_ = style;
  if (!work_) return;
  // Colours and outline reach only drawText, so the lines may stay; size, bold and rich change the
  // advances and need shaping again.
  work_->pixels = 0;
  if (!sameLetters) work_->shaped = false;
}

void TextBlock::setBox(const TextBox& box) {
  if (box_ == box) return;
  box_ = box;
  if (work_) work_->laidOut = false;
}

TextBlock::Work& TextBlock::shaped() const {
  if (!work_) work_ = std::make_unique<Work>();
  Work& work = *work_;
  // Only rich text can hold sprites, so plain text stays valid when the sprite sheet changes.
  if (work.shaped && (work.sprites == spriteGeneration() || !style_.rich)) return work;
  work.text = shape(text_, style_);
  work.sprites = spriteGeneration();
  work.size = sizeOf(breakLines(work.text, kNoLimit));
  work.knownWidth = -1;
  work.shaped = true;
  work.laidOut = false;
  return work;
}

TextBlock::Work& TextBlock::laidOut() const {
  Work& work = shaped();
  if (work.laidOut) return work;
  // breakEvenly needs a width to wrap at, so centred text without wrapping takes the ordinary way,
  // where kNoLimit leaves just the line breaks.
  const bool isEven = box_.wrap && box_.across == TextBox::Across::Center;
  work.lines =
      isEven ? breakEvenly(work.text, box_.width) : breakLines(work.text, box_.wrap ? box_.width : kNoLimit);
  if (box_.cut) {
    // The dots are shaped in the same style, since cutLines needs their advance to leave room for
    // them. Cutting comes before placeLines, which must place the lines that remain.
    work.dots = shape("…", style_);
    cutLines(work.text, work.lines, box_, work.dots.advances[0]);
  }
  placeLines(work.lines, box_);
  work.laidOut = true;
  work.pixels = 0;
  return work;
}

// --- Measures

float TextBlock::preferredWidth() const { return shaped().size.x; }

float TextBlock::preferredHeight(float width) const {
  if (text_.empty()) return 0;
  Work& work = shaped();
  // At this width no line has to wrap, so the unwrapped size holds; the default kNoLimit ends
  // here. For narrower widths only the last answer is kept.
  if (width >= work.size.x) return work.size.y;
  if (work.knownWidth != width) {
    work.heightThere = sizeOf(breakLines(work.text, width)).y;
    work.knownWidth = width;
  }
  return work.heightThere;
}

int textWidth(std::string_view text, float size, bool bold) {
  TextStyle style;
  style.size = size;
  style.bold = bold;
  float width = 0;
  for (float advance : shape(text, style).advances) width += advance;
  return int(width + 0.001f);  // a sum of exact parts may lie a hair too low
}

// --- Output

const std::vector<TextLine>& TextBlock::lines() const { return laidOut().lines; }

uint32_t textVersion() { return GlyphAtlas::generation() + spriteGeneration(); }

const std::vector<TextQuad>& TextBlock::quads(float pixels) const {
  Work& work = laidOut();
  if (work.pixels == pixels && work.version == textVersion()) return work.quads;
  work.quads = drawText(work.text, work.dots, work.lines, style_, pixels);
  work.pixels = pixels;
  // Read after drawing, so that a generation that changes during drawText doesn't put the new
  // quads out of date.
  work.version = textVersion();
  return work.quads;
}

// --- Carets and links

size_t TextBlock::length() const { return shaped().text.characters.size(); }

size_t TextBlock::lineOf(size_t position) const {
  auto& all = lines();
  auto after = std::ranges::upper_bound(all, position, {}, &TextLine::first);
  return after == all.begin() ? 0 : size_t(after - all.begin() - 1);
}

float TextBlock::caretX(size_t position) const {
  const Work& work = laidOut();
  const TextLine& line = work.lines[lineOf(position)];
  float x = line.left;
  // The sum stops at the line's end, so a position behind a cut line gets the caret at its last
  // character.
  for (size_t i = line.first; i < std::min(position, line.first + line.count); ++i)
    x += work.text.advances[i];
  return x;
}

static size_t lineAt(const std::vector<TextLine>& lines, float y) {
  size_t index = 0;
  while (index + 1 < lines.size() && y < lines[index].bottom) ++index;
  return index;
}

size_t TextBlock::positionAt(Vec2 point) const {
  const Work& work = laidOut();
  const size_t index = lineAt(work.lines, point.y);
  const TextLine& line = work.lines[index];
  // Behind its last character is already the next line.
  const size_t end = line.first + line.count - (index + 1 < work.lines.size() && line.count ? 1 : 0);
  float x = line.left;
  for (size_t i = line.first; i < end;) {
    // Goes by whole letters with their marks, so a caret never lands between them. The middle
    // decides: on a letter from 10 to 20, x = 14 gives the position before it and 16 moves on.
    const size_t next = std::min(nextPosition(i), end);
    float width = 0;
    for (size_t k = i; k < next; ++k) width += work.text.advances[k];
    if (point.x < x + width / 2) return i;
    x += width;
    i = next;
  }
  return end;
}

size_t TextBlock::nextPosition(size_t position) const {
  const auto& joined = shaped().text.joined;
  if (position >= joined.size()) return joined.size();
  // Steps at least once, then over characters joined to the one before. With joined = 0, 0, 1, 0,
  // position 1 leads to 3, and previousPosition leads from 3 back to 1.
  do ++position;
  while (position < joined.size() && joined[position]);
  return position;
}

size_t TextBlock::previousPosition(size_t position) const {
  const auto& joined = shaped().text.joined;
  position = std::min(position, joined.size());
  if (position == 0) return 0;
  do --position;
  while (position > 0 && joined[position]);
  return position;
}

std::string_view TextBlock::linkAt(Vec2 point) const {
  const Work& work = laidOut();
  if (work.text.links.empty()) return {};
  const TextLine& line = work.lines[lineAt(work.lines, point.y)];
  // lineAt gives the nearest line even for points outside, but a link must really be hit.
  if (point.y > line.top || point.y < line.bottom) return {};
  float x = line.left;
  for (size_t i = line.first; i < line.first + line.count; ++i) {
    const float next = x + work.text.advances[i];
    const int link = work.text.look(i).link;
    if (link >= 0 && point.x >= x && point.x < next) return work.text.links[size_t(link)];
    x = next;
  }
  return {};
}

}  // namespace engine
