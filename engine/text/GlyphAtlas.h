#pragma once
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/core/Singles.h"
#include "engine/resources/Texture.h"
#include "engine/text/glyphs.h"

namespace engine {

struct GlyphPicture {
  const Texture* texture = nullptr;  // none: nothing to draw
  Vec4 area{0};                      // as in TextQuad
  int left = 0, top = 0;             // from the pen's whole pixel, y up
  int width = 0, height = 0;         // in pixels
  float scale = 1;                   // above 1 for what is larger than the largest picture kept
};

// The pictures of all letters in use, on a few shared textures.
class GlyphAtlas {
 public:
  GlyphAtlas();
  GlyphPicture find(const GlyphKey& key);
  GlyphPicture white();  // for lines
  // Grows when the textures were emptied: all places found before are then out of date.
  static uint32_t generation();

 private:
  struct Shelf {
    int top, height, used;
  };
  // Letters differ in their opacity alone, and only that is kept of them.
  struct Page {
    bool colored;
    std::unique_ptr<Texture> texture;
    std::shared_ptr<std::vector<uint8_t>> opacity;  // of letters
    std::vector<Shelf> shelves;

    explicit Page(bool colored);
    void paint(int left, int top, const Image& part);
  };
  struct Hash {
    size_t operator()(const GlyphKey& key) const;
  };
  GlyphPicture place(const Image& image, bool colored);  // which has a clear border of one pixel
  std::pair<Page*, Shelf*> findRoom(int width, int height, bool colored);
  void empty();

  std::vector<Page> pages_;
  std::vector<Page> retired_;  // what was drawn from them in this frame is still to be shown
  int64_t retiredIn_ = -1;
  std::unordered_map<GlyphKey, GlyphPicture, Hash> pictures_;
  GlyphPicture white_;
};

inline GlyphAtlas& glyphAtlas() { return single<GlyphAtlas>(); }

}  // namespace engine
