/*
 * Draws a single glyph with FreeType and tells where its picture stands relative to the pen.
 * drawGlyph chooses by the face: letters are rendered from their curves, emojis are taken as
 * finished bitmaps and scaled. Both ways add a clear border of one pixel and move left and top by
 * one to make up for it. If FreeType cannot load the glyph, the result is empty. The size and the
 * glyph slot belong to the shared face, so each load replaces what the last one left there.
 */
#include "engine/text/glyphs.h"

#include <ft2build.h>

#include <algorithm>
#include <cmath>

#include "engine/resources/scaling.h"
#include "engine/text/Fonts.h"
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

namespace engine {

static DrawnGlyph drawLetter(const Face& face, const GlyphKey& key) {
  // At 72 dots per inch a point is a pixel, so the key's 1/64 pixels can be passed on as they are.
  FT_Set_Char_Size(face.drawing, 0, FT_F26Dot6(key.size), 72, 72);
  // Hinted, the small marks of Vietnamese letters would flatten into one another.
  if (FT_Load_Glyph(face.drawing, key.glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return {};
  FT_Glyph glyph;
  if (FT_Get_Glyph(face.drawing->glyph, &glyph)) return {};
  if (key.outline) {
    FT_Stroker stroker;
    FT_Stroker_New(glyph->library, &stroker);
    FT_Stroker_Set(stroker, key.outline, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // Replaces the glyph by its outer border as a filled shape, so the result is the whole letter
    // grown by the outline's width, not a hollow line. The last argument frees the old glyph.
    FT_Glyph_StrokeBorder(&glyph, stroker, 0, 1);
    FT_Stroker_Done(stroker);
  }
  // FreeType counts in 1/64 pixel: a quarter is 16, so phase 3 shifts by 48.
  FT_Vector shift{key.phase * 16, 0};
  DrawnGlyph drawn;
  // On success the bitmap takes the place of the glyph, on failure the old one stays;
  // FT_Done_Glyph below frees whichever it is.
  if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, 1)) {
    auto* from = reinterpret_cast<FT_BitmapGlyph>(glyph);
    const FT_Bitmap& bitmap = from->bitmap;
    // A space has no pixels and leaves the image empty.
    if (bitmap.width && bitmap.rows) {
      drawn.image = Image(int(bitmap.width) + 2, int(bitmap.rows) + 2);
      auto& rgba = drawn.image.rgba;
      // Clear pixels are white too, so that blending with neighbours at the edge brings in no dark
      // colour.
      for (size_t i = 0; i < rgba.size(); ++i) rgba[i] = i % 4 == 3 ? 0 : 255;
      for (int y = 0; y < int(bitmap.rows); ++y)
        for (int x = 0; x < int(bitmap.width); ++x)
          rgba[size_t((y + 1) * drawn.image.width + x + 1) * 4 + 3] = bitmap.buffer[y * bitmap.pitch + x];
      drawn.left = from->left - 1;
      drawn.top = from->top + 1;
    }
  }
  FT_Done_Glyph(glyph);
  return drawn;
}

// In the font's own size.
static Image emojiImage(const Face& face, uint32_t glyph) {
  if (FT_Load_Glyph(face.drawing, glyph, FT_LOAD_COLOR)) return {};
  const FT_Bitmap& bitmap = face.drawing->glyph->bitmap;
  if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return {};
  Image image(int(bitmap.width), int(bitmap.rows));
  for (int y = 0; y < image.height; ++y)
    for (int x = 0; x < image.width; ++x) {
      const uint8_t* from = bitmap.buffer + y * bitmap.pitch + x * 4;
      uint8_t* to = &image.rgba[size_t(y * image.width + x) * 4];
      // FreeType stores blue first, hence 2 - i. A stored 64 at opacity 128 becomes 64 * 255 / 128
      // = 127. At opacity 0 the division is left out.
      to[3] = from[3];
      // The font's colours are multiplied by their opacity.
      for (int i = 0; i < 3 && from[3]; ++i) to[i] = uint8_t(std::min(255, from[2 - i] * 255 / from[3]));
    }
  return image;
}

static DrawnGlyph drawEmoji(const Face& face, const GlyphKey& key) {
  const Image whole = emojiImage(face, key.glyph);
  if (whole.empty()) return {};
  // Wanted pixels over the pixels of the font's active size: 20 over 100 gives 0.2, and a bitmap
  // 130 wide becomes 26.
  const float scale = float(key.size) / 64 / float(face.drawing->size->metrics.y_ppem);
  auto toPixels = [&](int length) { return int(std::lround(float(length) * scale)); };
  // bitmap_left and bitmap_top still describe this emoji because nothing was loaded into the slot
  // since emojiImage.
  return {
      withBorder(scaled(whole, std::max(1, toPixels(whole.width)), std::max(1, toPixels(whole.height))), 1),
      toPixels(face.drawing->glyph->bitmap_left) - 1, toPixels(face.drawing->glyph->bitmap_top) + 1, true};
}

DrawnGlyph drawGlyph(const GlyphKey& key) {
  const Face& face = fonts().face(key.face);
  if (!face.pictures) return drawLetter(face, key);
  return key.outline ? DrawnGlyph() : drawEmoji(face, key);
}

}  // namespace engine
