// The sheet from which texts draw their emoticons: six in a row, from the top down, in the order of their
// ids.
#include <algorithm>

#include "client/chat/ObjEmotionCs.h"
#include "client/data/GameData.h"
#include "client/data/tables/EmotionTable.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "engine/core/log.h"
#include "engine/files/files.h"
#include "engine/resources/images.h"
#include "engine/resources/scaling.h"
#include "engine/text/richText.h"

using namespace engine;

// Runs at each such moment, and returns at once until setGlyph has asked for a sheet.
static const At step(Moment::StepEmoticons, [] { ObjEmotionCs::update(); });

namespace {
// Kept between calls, so that a build which waits for a picture goes on at the same id later.
struct EmotionSheet {
  static constexpr int GlyphsInRow = 6;
  bool isLoadEmoji = false;
  int num = 0;  // the next id
  std::vector<Image> pictures;
  // These hold only until the first picture comes, which sets both.
  int GlyphWidth = 32, GlyphHeight = 32;

  void add(const Image& picture);
  Image draw() const;
  void publish() const;
};
}  // namespace

// This only asks; update does the work. Asked again after a finished build, it goes on from the
// first id that was missing, then publishes the old pictures together with the new ones.
void ObjEmotionCs::setGlyph() { single<EmotionSheet>().isLoadEmoji = true; }

// Takes the emoticons by id from 0 and ends at the first id that is not in the table: with 0, 1
// and 3 the sheet holds two. Leaving early keeps num as it is, so no picture is skipped or added
// twice.
void ObjEmotionCs::update() {
  EmotionSheet& sheet = single<EmotionSheet>();
  if (!sheet.isLoadEmoji || Canvas::gI().CLIENT_TYPE == Canvas::GLOBAL_TYPE) return;
  const auto& emotions = GameData::gI().emotions->listEmotionInfo;
  for (;; ++sheet.num) {
    const auto next = std::ranges::find_if(
        emotions, [&](auto& each) { return each->type == EmotionTab::SMILE && each->ID == sheet.num; });
    if (next == emotions.end()) break;
    const ImagePtr picture = (*next)->GetImgPaint();
    if (!picture || !picture->texture) return;  // it is on its way
    sheet.add(picture->texture->image());
  }
  sheet.isLoadEmoji = false;
  if (!sheet.pictures.empty()) sheet.publish();
}

// All get the size of the first.
void EmotionSheet::add(const Image& picture) {
  if (pictures.empty()) GlyphWidth = picture.width, GlyphHeight = picture.height;
  pictures.push_back(scaled(picture, GlyphWidth, GlyphHeight));
}

Image EmotionSheet::draw() const {
  // Rounded up, so that a last row that isn't full gets its room: 13 pictures give (13 + 5) / 6 =
  // 3 rows.
  const int rows = (int(pictures.size()) + GlyphsInRow - 1) / GlyphsInRow;
  Texture sheet(Image(GlyphWidth * GlyphsInRow, GlyphHeight * rows));
  for (int i = 0; i < int(pictures.size()); ++i)
    sheet.paint(i % GlyphsInRow * GlyphWidth, i / GlyphsInRow * GlyphHeight, pictures[size_t(i)]);
  return sheet.image();
}

void EmotionSheet::publish() const {
  constexpr float kScale = 1.8f;       // of a capital letter
  constexpr float kAboveLine = 0.77f;  // of its height: it is centred beside such a letter
  const auto image = std::make_shared<Texture>(draw(), "emoticons");
  guarded("the sheet of emoticons", [&] {
    // Only a copy on disk; the texts draw from the texture in memory.
    replaceFile(folders().data / "NewUI" / Canvas::pathVX / "image" / "iconchat" / "TestEmoji.png",
                encodePng(image->image()));
  });
  // A picture's place in this list is its id, as they were added from 0 without a gap. Here y
  // counts from the bottom, while draw painted from the top: with 13 pictures of 32 by 32 the
  // sheet is 96 high, and picture 7, in the second row, has x = 32 and y = 96 - 64 = 32.
  std::vector<TextSprite> glyphs;
  for (int i = 0; i < int(pictures.size()); ++i)
    glyphs.push_back({.x = i % GlyphsInRow * GlyphWidth,
                      .y = image->height() - (i / GlyphsInRow + 1) * GlyphHeight,
                      .width = GlyphWidth,
                      .height = GlyphHeight,
                      .bearingY = float(GlyphHeight) * kAboveLine,
                      .advance = float(GlyphWidth),
                      .scale = kScale});
  setTextSprites(image, std::move(glyphs));
}
