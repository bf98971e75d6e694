/*
 * Reads the tabs of emoticons with what is in them, writes them as one table and adds the
 * pictures. Each emoticon owns a block of kFrames picture numbers; the kind of its tab decides
 * whether one of them is used or all. Moving ones get their frames from a single look that is
 * shifted and scaled step by step.
 */
#include <cmath>

#include "client/data/tables/EmotionTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "content/Workshop.h"
#include "content/tables/pictureIds.h"
#include "content/tables/prices.h"
#include "engine/resources/Pictures.h"

namespace content {
namespace {

const Row::Choices<int8_t> kKinds{{"pictures", 0}, {"stickers", 1}, {"buzzes", 2}};

// What moves hops: one frame a tenth of a second.
void addFrames(Workshop& shop, const Row& row, int first, int count) {
  engine::PictureRow look = Workshop::lookOf(row);
  for (int frame = 0; frame < count; ++frame) {
    if (count > 1) {
      // Half a sine wave, up and down again. With four frames the shift goes -8, 3, 8, 3 and the
      // scale 80, 84, 86, 84, so the last frame leads back to the first. A single frame keeps its
      // look untouched.
      const float high = std::sin(float(frame) / float(count) * 3.1416f);
      look.look["scale"] = std::to_string(int(80 + 6 * high));
      look.look["shift"] = "0 " + std::to_string(int(16 * high - 8));
    }
    shop.addPicture(AssetKind::Picture, first + frame, look);
  }
}

void readTab(Workshop& shop, const Row& row, EmotionTable::File& file) {
  EmotionTable::File::Tab& tab = file.tabs.emplace_back();
  tab.info.tabID = row.get<int16_t>("id");
  tab.info.type = row.choice("kind", kKinds);
  tab.info.name = row.say("name");
  // Without a sound this is -1, and then no scene is asked for below.
  tab.info.idSound = row.get<int16_t>("sound", -1);
  const Price price = priceOf(row);
  tab.info.moneyType = price.money == Money::Gems;
  tab.info.money = price.amount;
  tab.info.idImgShop = tab.info.idImgTab = int16_t(kEmoticonTabs + tab.info.tabID);
  shop.define("emoticon tab", tab.info.tabID, row);
  shop.addPicture(AssetKind::Picture, tab.info.idImgTab, row);
  if (tab.info.idSound > 0) shop.need(AssetKind::Scene, tab.info.idSound, row);

  for (const Row& each : row.rows("emoticon")) {
    EmotionInfo& emoticon = tab.emoticons.emplace_back();
    emoticon.ID = each.get<int16_t>("id");
    emoticon.name = each.say("name");
    emoticon.DeviceKey = each.get<std::string>("key");
    // The closing bracket sees to that: "[e1" would begin "[e12]", but "[e1]" does not.
    emoticon.keyPass = "[e" + std::to_string(emoticon.ID) + "]";  // none of these begins another
    emoticon.frame = int8_t(tab.info.type == 0 ? 1 : kFrames);
    // Still ones take a whole block too, so the numbers of two emoticons never overlap, whatever
    // the kinds of their tabs.
    emoticon.IDImage = int16_t(kEmoticons + emoticon.ID * kFrames);
    shop.define("emoticon", emoticon.ID, each);
    // Defined under a name of its own, as the same key for two emoticons would leave open which
    // one is meant.
    shop.define("typed key", emoticon.DeviceKey, each);
    addFrames(shop, each, emoticon.IDImage, emoticon.frame);
    if (tab.info.type == EmotionTab::SMILE) shop.loadFirst(AssetKind::Picture, emoticon.IDImage);
  }
}

const Adds emoticons([](Workshop& shop) {
  EmotionTable::File file;
  for (const Row& row : shop.rows("tables/emoticons.xml")) readTab(shop, row, file);
  shop.addTable(TableId::Emoticons, [file](auto&) { return writeTable(file); });
});

}  // namespace
}  // namespace content
