/*
 * Keeps drawn glyphs on shared square pages and tells where each one lies. `find` answers from
 * pictures_ or else draws the glyph and has it placed on a shelf, a strip of a page that fills
 * from left to right. When the pages run out, all are retired together and currentGeneration
 * rises, which tells users to look up their places again. Coloured glyphs and plain letters go on
 * separate pages.
 */
#include "engine/text/GlyphAtlas.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <ranges>
#include <tuple>

#include "engine/core/Loop.h"

namespace engine {

static constexpr int kPageSize = 512;
static constexpr size_t kMostPages = 32;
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
  if (auto known = pictures_.find(key); known != pictures_.end()) return known->second;
  // Sizes count 64ths of a pixel: a letter of 400 pixels has size 25,600, so it is drawn at half
  // of that, 200 pixels, with scale 2.
  float scale = std::max(1.f, float(key.size) / float(kLargest));
  const auto draw = [&] {
    GlyphKey drawn = key;
    drawn.size = uint32_t(std::lround(float(key.size) / scale));
    drawn.outline = uint16_t(float(key.outline) / scale);
    return drawGlyph(drawn);
  };
  DrawnGlyph glyph = draw();
  // Long dashes are several times as wide as they are high.
  for (; std::max(glyph.image.width, glyph.image.height) > kPageSize; glyph = draw()) scale *= 1.25f;
  GlyphPicture picture;
  // A glyph without an image, such as a space, is remembered without a texture and so not drawn
  // again.
  if (!glyph.image.empty()) picture = place(glyph.image, glyph.colored);
  picture.left = glyph.left;
  picture.top = glyph.top;
  picture.scale = scale;
  // Only now, since `place` may empty pictures_; an entry made earlier would be lost with the old
  // pages.
  pictures_.emplace(key, picture);
  return picture;
}

GlyphPicture GlyphAtlas::white() {
  if (!white_.texture) {
    Image block(4, 4);
    std::ranges::fill(block.rgba, uint8_t(255));
    white_ = place(block, false);
    // The middle of the block alone, whose neighbours are white too.
    const Vec4 area = white_.area;
    // Both corners are the same point; for a block at 0, 0 that is 2 / 512 each way.
    white_.area = {(area.x + area.z) / 2, (area.y + area.w) / 2, (area.x + area.z) / 2,
                   (area.y + area.w) / 2};
  }
  return white_;
}

// --- A page

static Image whiteImage(const std::vector<uint8_t>& opacity) {
  Image image(kPageSize, kPageSize);
  for (size_t i = 0; i < image.rgba.size(); ++i) image.rgba[i] = i % 4 == 3 ? opacity[i / 4] : 255;
  return image;
}

GlyphAtlas::Page::Page(bool colored) : colored(colored) {
  auto clear = std::make_shared<std::vector<uint8_t>>(size_t(kPageSize) * kPageSize);
  if (colored) {
    texture = std::make_unique<Texture>(whiteImage(*clear), "emojis");
    return;
  }
  opacity = std::move(clear);
  // The function holds a share of the opacity and no pointer to the Page, because pages move when
  // pages_ grows or is retired.
  texture = std::make_unique<Texture>(
      kPageSize, kPageSize, [all = opacity] { return whiteImage(*all); }, "letters");
  texture->white = true;
}

void GlyphAtlas::Page::paint(int left, int top, const Image& part) {
  if (colored) return texture->paint(left, top, part);
  for (int y = 0; y < part.height; ++y)
    for (int x = 0; x < part.width; ++x)
      (*opacity)[size_t(top + y) * kPageSize + size_t(left + x)] =
          part.rgba[(size_t(y) * size_t(part.width) + size_t(x)) * 4 + 3];
  // The texture's pixels are made from `opacity`, so it has to be told of the change.
  texture->drawAgain();
}

// --- Places on the pages

std::pair<GlyphAtlas::Page*, GlyphAtlas::Shelf*> GlyphAtlas::findRoom(int width, int height, bool colored) {
  // Takes the lowest shelf that is high enough, else opens a new one, else returns to a shelf that
  // is too high. No shelf at all means that a page must be added. The pointers hold only until
  // pages_ or the page's shelves change.
  std::pair<Page*, Shelf*> best{};
  auto fitting = pages_ | std::views::filter([=](const Page& page) { return page.colored == colored; });
  for (Page& page : fitting)
    for (Shelf& shelf : page.shelves)
      if (shelf.height >= height && shelf.used + width <= kPageSize &&
          (!best.second || shelf.height < best.second->height))
        best = {&page, &shelf};
  // A shelf that is much too high is left to others while there is room for a new one.
  if (best.second && best.second->height <= height + height / 4 + 2) return best;
  // Reached if no shelf fits closely. For a height of 20, shelves up to 20 + 5 + 2 = 27 do; one of
  // 30 is used only when no page has 20 rows left.
  for (Page& page : fitting) {
    const int top = page.shelves.empty() ? 0 : page.shelves.back().top + page.shelves.back().height;
    if (top + height > kPageSize) continue;
    page.shelves.push_back({top, height, 0});
    return {&page, &page.shelves.back()};
  }
  return best;
}

GlyphPicture GlyphAtlas::place(const Image& image, bool colored) {
  auto [page, shelf] = findRoom(image.width, image.height, colored);
  if (!shelf) {
    if (pages_.size() == kMostPages) empty();
    pages_.emplace_back(colored);
    // Adding a page may have moved the others, so the room is sought anew. An empty page has it as
    // long as neither side exceeds kPageSize, which `find` ensures by shrinking.
    std::tie(page, shelf) = findRoom(image.width, image.height, colored);
  }
  page->paint(shelf->used, shelf->top, image);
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
  // Frees only what an earlier frame retired; a second emptying in the same frame adds to the list
  // instead.
  if (retiredIn_ != loop().frames()) retired_.clear();
  retiredIn_ = loop().frames();
  std::ranges::move(pages_, std::back_inserter(retired_));
  pages_.clear();
  pictures_.clear();
  // Its texture is on a retired page, so white() must place a new block.
  white_ = {};
  ++currentGeneration;
}

}  // namespace engine
