/*
 * Turns a string into glyphs with places and an advance for each character, by HarfBuzz. shape()
 * first fills characters and looks, from tags or with one look for all; Shaper then cuts them into
 * runs of one face and size and sets each run, or leaves room for a sprite. Advances, joined flags
 * and clusters share one index, that of the character, so shown_ must stay as long as the
 * characters.
 */
#include "engine/text/shaping.h"

#include <hb.h>

#include <array>
#include <memory>

#include "engine/core/utf8.h"
#include "engine/text/Fonts.h"

namespace engine {

namespace {

constexpr char32_t kInvisible = 0x200B, kEmojiStyle = 0xFE0F;

bool isInvisible(char32_t c) {
  return (c >= 0x200B && c <= 0x200F) || (c >= 0x2060 && c <= 0x206F) || (c >= 0xFE00 && c <= 0xFE0F) ||
         c == 0xFEFF || c == 0xAD || (c >= 0xE0000 && c < 0xE1000);
}

bool isMark(char32_t c) { return (c >= 0x300 && c < 0x370) || (c >= 0x20D0 && c < 0x2100); }

// What has no letter of its own must not show as a box.
char32_t shownAs(char32_t c) {
  if (c == '\t') return ' ';
  // One character always gives one back: what can't be drawn becomes a zero-width space instead of
  // being dropped, or the indices would shift.
  return c < ' ' || (c >= 0x7F && c < 0xA0) ? kInvisible : c;
}

// Marks that pile up on one letter would draw a pole through all that stands above the line.
bool leavesLine(const Face& face, hb_codepoint_t glyph, const hb_glyph_position_t& place) {
  hb_glyph_extents_t box;
  if (place.y_offset == 0 || !hb_font_get_glyph_extents(face.shaping, glyph, &box)) return false;
  // Measured for size 1, so the answer is the same at every size. HarfBuzz gives the height as
  // negative, so top plus height is the lower edge.
  const float top = float(place.y_offset + box.y_bearing) * face.unit;
  return top > Fonts::kAscent || top + float(box.height) * face.unit < -Fonts::kDescent;
}

struct BufferEnd {
  void operator()(hb_buffer_t* buffer) const { hb_buffer_destroy(buffer); }
};

class Shaper {
 public:
  Shaper(ShapedText& text, bool bold) : text_(text), bold_(bold), buffer_(hb_buffer_create()) {
    for (char32_t c : text.characters) shown_ += shownAs(c);
    text_.advances.resize(shown_.size());
    text_.joined.resize(shown_.size());
    text_.glyphs.reserve(shown_.size());
  }

  // Stretches of one font and size are set together, so that letters can be kerned.
  void run() {
    for (size_t first = 0; first < shown_.size();) {
      const TagLook& look = text_.look(first);
      size_t end = first + 1;
      if (look.sprite >= 0) {
        addSprite(first, look);
      } else {
        const uint8_t face = faceAt(first, 0);
        // A change of colour or link alone does not end a run; another size, another face or a
        // sprite does.
        while (end < shown_.size() && text_.look(end).sprite < 0 && text_.look(end).size == look.size &&
               faceAt(end, face) == face)
          ++end;
        addLetters(first, end, face, look.size);
      }
      first = end;
    }
  }

 private:
  uint8_t faceAt(size_t i, uint8_t before) const {
    const char32_t c = shown_[i];
    // A mark or an invisible character stays in the face of the run before it, since a font can
    // only place it on a letter of its own.
    if (i > 0 && (isInvisible(c) || isMark(c))) return before;
    const bool asEmoji = i + 1 < shown_.size() && shown_[i + 1] == kEmojiStyle;
    return fonts().faceFor(c, bold_, asEmoji);
  }

  void addSprite(size_t i, const TagLook& look) {
    const auto sprite = placeSprite(look.sprite, look.size);
    text_.advances[i] = sprite ? sprite->advance : look.size;  // room for one that has yet to come
  }

  void addLetters(size_t first, size_t end, uint8_t index, float size) {
    const Face& face = fonts().face(index);
    hb_buffer_clear_contents(buffer_.get());
    // HarfBuzz gets the whole text with the run marked in it, so its clusters count from the start
    // of the text and index the advances directly.
    hb_buffer_add_utf32(buffer_.get(), reinterpret_cast<const uint32_t*>(shown_.data()), int(shown_.size()),
                        unsigned(first), int(end - first));
    hb_buffer_set_direction(buffer_.get(), HB_DIRECTION_LTR);
    hb_buffer_guess_segment_properties(buffer_.get());
    // Letters that melt into one would leave no place for a caret between them.
    const std::array<hb_feature_t, 1> separate{{{HB_TAG('l', 'i', 'g', 'a'), 0, 0, unsigned(-1)}}};
    hb_shape(face.shaping, buffer_.get(), separate.data(), face.pictures ? 0 : unsigned(separate.size()));

    unsigned count = 0;
    const hb_glyph_info_t* info = hb_buffer_get_glyph_infos(buffer_.get(), &count);
    const hb_glyph_position_t* place = hb_buffer_get_glyph_positions(buffer_.get(), &count);
    const float unit = face.unit * size;
    // All count as joined until a glyph names them as its cluster; a character that melted into
    // the one before keeps the flag.
    for (size_t i = first; i < end; ++i) text_.joined[i] = true;
    for (unsigned i = 0; i < count; ++i) {
      const uint32_t character = info[i].cluster;
      float& advance = text_.advances[character];
      text_.joined[character] = false;
      // Digits are all as wide, so that numbers stand below each other and don't jump while they change.
      const bool isDigit = shown_[character] >= '0' && shown_[character] <= '9' && !face.pictures;
      // A digit takes the face's common width and is centred in it: at 600 for all, one that is
      // 500 wide moves 50 to the right.
      const int width = isDigit ? face.digit : place[i].x_advance;
      const int before = isDigit ? (width - hb_font_get_glyph_h_advance(face.shaping, info[i].codepoint)) / 2
                                 : place[i].x_offset;
      if (!leavesLine(face, info[i].codepoint, place[i]))
        text_.glyphs.push_back({character, info[i].codepoint, advance + float(before) * unit,
                                float(place[i].y_offset) * unit, index});
      // Several glyphs of one character add up, each beginning where the last one ended.
      advance += float(width) * unit;
    }
  }

  ShapedText& text_;
  const bool bold_;
  std::u32string shown_;
  std::unique_ptr<hb_buffer_t, BufferEnd> buffer_;
};

}  // namespace

ShapedText shape(std::string_view text, const TextStyle& style) {
  ShapedText shaped;
  if (style.rich) {
    static_cast<MarkedText&>(shaped) = readTags(text, style.size);
  } else {
    shaped.characters = toCharacters(text);
    // Zeros, so each character points to the single look pushed below.
    shaped.lookOf.resize(shaped.characters.size());
    shaped.looks.push_back({style.size, {}, {}});
  }
  Shaper(shaped, style.bold).run();
  return shaped;
}

}  // namespace engine
