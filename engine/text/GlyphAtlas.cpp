#include "engine/text/GlyphAtlas.h"

#include <ft2build.h>

#include <algorithm>
#include <cmath>
#include <iterator>
#include <tuple>

#include "engine/core/Loop.h"
#include "engine/text/Fonts.h"
#include "engine/text/images.h"
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

namespace engine {

static constexpr int kPageSize = 1024;
static constexpr size_t kMostPages = 8;
static constexpr uint32_t kLargest = 200 * 64;  // larger letters are drawn at this size and stretched

static uint32_t currentGeneration = 1;  // outlives the atlas, so that a new one is never taken for the old
uint32_t GlyphAtlas::generation() { return currentGeneration; }

GlyphAtlas::GlyphAtlas() { ++currentGeneration; }

size_t GlyphAtlas::Hash::operator()(const GlyphKey& key) const {
  uint64_t all = uint64_t(key.glyph) << 32 | key.size;
  all ^= (uint64_t(key.face) << 18 | uint64_t(key.phase) << 16 | key.outline) * 0x9E3779B97F4A7C15;
  return size_t((all ^ all >> 29) * 0xBF58476D1CE4E5B9 >> 16);
}

GlyphPicture GlyphAtlas::find(const GlyphKey& key) {
  auto known = pictures_.find(key);
  if (known == pictures_.end()) known = pictures_.emplace(key, draw(key)).first;
  return known->second;
}

GlyphPicture GlyphAtlas::white() {
  if (!white_.texture) {
    Image block(4, 4);
    std::ranges::fill(block.rgba, uint8_t(255));
    white_ = place(block);
    // The middle of the block alone, whose neighbours are white too.
    const Vec4 area = white_.area;
    white_.area = {(area.x + area.z) / 2, (area.y + area.w) / 2, (area.x + area.z) / 2,
                   (area.y + area.w) / 2};
  }
  return white_;
}

GlyphPicture GlyphAtlas::draw(const GlyphKey& key) {
  const Face& face = fonts().face(key.face);
  if (face.pictures) return key.outline ? GlyphPicture() : drawEmoji(face, key);
  if (key.size <= kLargest) return drawLetter(face, key);
  GlyphKey smaller = key;
  const float scale = float(key.size) / float(kLargest);
  smaller.size = kLargest;
  smaller.outline = uint16_t(float(key.outline) / scale);
  GlyphPicture picture = drawLetter(face, smaller);
  picture.scale = scale;
  return picture;
}

// --- Letters

GlyphPicture GlyphAtlas::drawLetter(const Face& face, const GlyphKey& key) {
  FT_Set_Char_Size(face.drawing, 0, FT_F26Dot6(key.size), 72, 72);
  if (FT_Load_Glyph(face.drawing, key.glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return {};
  FT_Glyph glyph;
  if (FT_Get_Glyph(face.drawing->glyph, &glyph)) return {};
  if (key.outline) {
    FT_Stroker stroker;
    FT_Stroker_New(glyph->library, &stroker);
    FT_Stroker_Set(stroker, key.outline, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&glyph, stroker, 0, 1);
    FT_Stroker_Done(stroker);
  }
  FT_Vector shift{key.phase * 16, 0};
  GlyphPicture picture;
  if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, 1)) {
    auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
    const FT_Bitmap& bitmap = drawn->bitmap;
    if (bitmap.width && bitmap.rows) {
      Image image(int(bitmap.width) + 2, int(bitmap.rows) + 2);
      std::ranges::fill(image.rgba, uint8_t(255));
      for (size_t i = 3; i < image.rgba.size(); i += 4) image.rgba[i] = 0;
      for (int y = 0; y < int(bitmap.rows); ++y)
        for (int x = 0; x < int(bitmap.width); ++x)
          image.rgba[size_t((y + 1) * image.width + x + 1) * 4 + 3] = bitmap.buffer[y * bitmap.pitch + x];
      picture = place(image);
      picture.left = drawn->left - 1;
      picture.top = drawn->top + 1;
    }
  }
  FT_Done_Glyph(glyph);
  return picture;
}

// --- Pictures of the emoji font

GlyphPicture GlyphAtlas::drawEmoji(const Face& face, const GlyphKey& key) {
  const float pixels = float(std::min(key.size, kLargest)) / 64;
  const float scale = pixels / float(face.drawing->size->metrics.y_ppem);
  const Image whole = emojiImage(face, key.glyph);
  if (whole.empty()) return {};
  const int width = std::max(1, int(std::lround(float(whole.width) * scale)));
  const int height = std::max(1, int(std::lround(float(whole.height) * scale)));
  Image image = withBorder(scaled(whole, width, height), 1);
  GlyphPicture picture = place(image);
  picture.left = int(std::lround(float(face.drawing->glyph->bitmap_left) * scale)) - 1;
  picture.top = int(std::lround(float(face.drawing->glyph->bitmap_top) * scale)) + 1;
  picture.scale = float(key.size) / 64 / pixels;
  return picture;
}

// --- Places on the pages

std::pair<GlyphAtlas::Page*, GlyphAtlas::Shelf*> GlyphAtlas::findRoom(int width, int height) {
  std::pair<Page*, Shelf*> best{};
  for (Page& page : pages_)
    for (Shelf& shelf : page.shelves)
      if (shelf.height >= height && shelf.used + width <= kPageSize &&
          (!best.second || shelf.height < best.second->height))
        best = {&page, &shelf};
  // A shelf that is much too high is left to others while there is room for a new one.
  if (best.second && best.second->height <= height + height / 4 + 2) return best;
  for (Page& page : pages_) {
    const int top = page.shelves.empty() ? 0 : page.shelves.back().top + page.shelves.back().height;
    if (top + height > kPageSize) continue;
    page.shelves.push_back({top, height, 0});
    return {&page, &page.shelves.back()};
  }
  return best;
}

GlyphPicture GlyphAtlas::place(const Image& image) {
  auto [page, shelf] = findRoom(image.width, image.height);
  if (!shelf) {
    if (pages_.size() == kMostPages) empty();
    Image clear(kPageSize, kPageSize);
    for (size_t i = 0; i < clear.rgba.size(); ++i) clear.rgba[i] = i % 4 == 3 ? 0 : 255;
    pages_.push_back({std::make_unique<Texture>(std::move(clear), "letters"), {}});
    std::tie(page, shelf) = findRoom(image.width, image.height);
  }
  page->texture->paint(shelf->used, shelf->top, image);
  GlyphPicture picture;
  picture.texture = page->texture.get();
  picture.area =
      Vec4(shelf->used, shelf->top, shelf->used + image.width, shelf->top + image.height) / float(kPageSize);
  picture.width = image.width;
  picture.height = image.height;
  shelf->used += image.width;
  return picture;
}

void GlyphAtlas::empty() {
  if (retiredIn_ != loop().frames()) retired_.clear();
  retiredIn_ = loop().frames();
  std::ranges::move(pages_, std::back_inserter(retired_));
  pages_.clear();
  pictures_.clear();
  white_ = {};
  ++currentGeneration;
}

}  // namespace engine
