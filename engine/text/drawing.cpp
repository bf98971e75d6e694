/*
 * Turns lines that already have their places into textured rectangles. drawText sets up one
 * Drawing and runs over the lines: for outlines if the style has them, then for letters and
 * sprites, then for strokes. Everything lands in one list in this order, so no outline comes after
 * a letter, not even after one of an earlier line. Places arrive in units, are multiplied by
 * pixels to be rounded, and add() divides them again.
 */
#include "engine/text/drawing.h"

#include <algorithm>
#include <cmath>

#include "engine/text/Fonts.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/shaping.h"

namespace engine {

namespace {

// All places are worked out in pixels, so that letters and lines stand on whole ones.
class Drawing {
 public:
  Drawing(const TextStyle& style, float pixels) : style_(style), pixels_(pixels) {}

  // `x` is the pen's place in units.
  void letters(const ShapedText& text, size_t first, size_t end, float x, float baseline, bool outlines) {
    // The search needs glyphs sorted by character. A character may own several glyphs or none, as
    // in a ligature: the inner loop takes those with its index, and the pen moves on by the
    // advance either way.
    auto glyph = std::ranges::lower_bound(text.glyphs, first, {}, &ShapedGlyph::character);
    for (size_t i = first; i < end; ++i) {
      const TagLook& look = text.look(i);
      for (; glyph != text.glyphs.end() && glyph->character == i; ++glyph)
        letter(*glyph, look, x, baseline, outlines);
      // Sprites wait for the pass without outlines, or they would be added twice.
      if (look.sprite >= 0 && !outlines) sprite(look, x, baseline);
      x += text.advances[i];
    }
  }

  // Lines under links and through what is struck out.
  void strokes(const ShapedText& text, const TextLine& line) {
    float x = line.left;
    // The inner loop moves i to the end of a run with one look, so a link or struck passage gets
    // one unbroken line instead of a piece for each letter.
    for (size_t i = line.first, end = line.first + line.count; i < end;) {
      const TagLook& look = text.look(i);
      const float left = x;
      for (const uint32_t same = text.lookOf[i]; i < end && text.lookOf[i] == same; ++i)
        x += text.advances[i];
      // Heights grow upwards: at size 50 the line of a link lies 6 units below the baseline, the
      // one through struck text 13 above it.
      if (look.link >= 0) stroke(left, x, line.baseline - 0.12f * look.size, look.size, colorOf(look));
      if (look.strike) stroke(left, x, line.baseline + 0.26f * look.size, look.size, *look.strike);
    }
  }

  std::vector<TextQuad> quads;

 private:
  // A tag sets the colour alone; the opacity stays that of the style, so the text fades as a
  // whole.
  Color colorOf(const TagLook& look) const {
    return look.color ? Color(Vec3(*look.color), style_.color.a) : style_.color;
  }

  void letter(const ShapedGlyph& glyph, const TagLook& look, float x, float baseline, bool outline) {
    const bool picture = fonts().face(glyph.face).pictures;
    // The pen may stand between two pixels, in quarters: even gaps matter most where letters are small.
    const float pen = std::round((x + glyph.x) * pixels_ * 4) / 4, whole = std::floor(pen);
    // At 10.3 pixels the pen rounds to 10.25, so whole is 10 and the phase 1. Pictures keep phase
    // 0 and need one drawing instead of four. The outline is capped at 64 pixels, which makes at
    // most 4096 here and fits into 16 bits.
    const GlyphKey key{glyph.face, uint8_t(picture ? 0 : (pen - whole) * 4),
                       uint16_t(outline ? std::lround(std::min(style_.outline * pixels_, 64.f) * 64) : 0),
                       glyph.glyph, uint32_t(std::lround(look.size * pixels_ * 64))};
    const GlyphPicture drawn = glyphAtlas().find(key);
    if (!drawn.texture) return;
    const float left = whole + float(drawn.left) * drawn.scale;
    const float top = std::round((baseline + glyph.y) * pixels_) + float(drawn.top) * drawn.scale;
    // The outline's opacity is multiplied by the text's, so both fade together. White leaves the
    // colours of an emoji as they are.
    add(drawn.texture,
        {left, top - float(drawn.height) * drawn.scale, left + float(drawn.width) * drawn.scale, top},
        drawn.area,
        outline ? Color(Vec3(style_.outlineColor), style_.outlineColor.a * style_.color.a)
                : (picture ? Color(1, 1, 1, style_.color.a) : colorOf(look)));
  }

  void sprite(const TagLook& look, float x, float baseline) {
    const auto placed = placeSprite(look.sprite, look.size);
    if (!placed) return;
    const Vec4 place = (placed->place + Vec4(x, baseline, x, baseline)) * pixels_;
    add(placed->sheet, place, placed->area, {1, 1, 1, style_.color.a});
  }

  void stroke(float left, float right, float middle, float size, Color color) {
    // At least one pixel, or the lines of small text would vanish: size 30 at one pixel per unit
    // gives 2.1 and so 2, size 5 gives 1.
    const float thickness = std::max(1.f, std::round(size * 0.07f * pixels_));
    // Just the lower edge is rounded; the thickness is whole already, so the upper edge falls on a
    // whole pixel too.
    const float bottom = std::round(middle * pixels_ - thickness / 2);
    const GlyphPicture white = glyphAtlas().white();
    color.a *= style_.color.a;
    add(white.texture, {std::round(left * pixels_), bottom, std::round(right * pixels_), bottom + thickness},
        white.area, color);
  }

  void add(const Texture* texture, Vec4 place, Vec4 area, Color color) {
    quads.push_back({texture, place / pixels_, area, color});
  }

  // A reference: the style has to outlive the Drawing.
  const TextStyle& style_;
  const float pixels_;
};

}  // namespace

std::vector<TextQuad> drawText(const ShapedText& text, const ShapedText& dots,
                               const std::vector<TextLine>& lines, const TextStyle& style, float pixels) {
  Drawing drawing(style, pixels);
  drawing.quads.reserve(text.glyphs.size() * (style.outline > 0 ? 2 : 1));
  auto pass = [&](bool outlines) {
    for (auto& line : lines) {
      drawing.letters(text, line.first, line.first + line.count, line.left, line.baseline, outlines);
      if (!line.dots) continue;
      // The width of a cut line includes the dots, so they end where the line ends. Where a line
      // has dots, this text needs at least one character.
      const float x = line.left + line.width - dots.advances[0];
      drawing.letters(dots, 0, dots.characters.size(), x, line.baseline, outlines);
    }
  };
  if (style.outline > 0) pass(true);
  pass(false);
  for (auto& line : lines) drawing.strokes(text, line);
  // A member is not moved out by itself on return; without the move the list would be copied.
  return std::move(drawing.quads);
}

}  // namespace engine
