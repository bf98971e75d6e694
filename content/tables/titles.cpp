/*
 * Makes two tables: titles that players carry, and achievements with their rewards. Titles are
 * shown as pictures of their words, so they are numbered apart for each language, while
 * achievements use one star icon each in all languages. Both source files also hold rows that only
 * add a picture, for rings and for reward icons, and leave no record in the table.
 */
#include "client/data/tables/AchievementTable.h"
#include "client/data/tables/NickNameTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "content/Workshop.h"
#include "content/tables/pictureIds.h"
#include "engine/resources/Pictures.h"

namespace content {
namespace {

constexpr int kTitlesMost = 100;  // the pictures of one language, since they show the words

void readTitle(Workshop& shop, const Row& row, NickNameTable::File& file) {
  NickNameInfo& title = file.titles.emplace_back();
  title.ID = row.get<int8_t>("id");
  title.name = row.say("name");
  // For the language with number 2, title 7 has picture 4000 + 200 + 7 = 4207. Title numbers stay
  // below 100 so that languages do not overlap, and rings at 4900 leave room for nine languages.
  title.IDImageInfo = title.IDImageName = int16_t(kTitles + int(shop.language) * kTitlesMost + title.ID);
  title.countFrameImageInfo = title.countFrameImageName = 1;
  shop.define("title", title.ID, row);
  engine::PictureRow look = Workshop::lookOf(row);
  look.width = 400, look.height = 96;
  // The text is set from the translated name, whatever the row says, whereas the scale is only a
  // default that a row can override.
  look.look["text"] = title.name;
  look.look.try_emplace("scale", "50");  // a long one too has room beside it
  shop.addPicture(AssetKind::Picture, title.IDImageInfo, look);
}

const Adds titles([](Workshop& shop) {
  NickNameTable::File file;
  shop.file("texts/titles.tsv");  // whose words the pictures show
  for (const Row& row : shop.rows("tables/titles.xml"))
    if (row.kind() == "ring")
      shop.addPicture(AssetKind::Picture, kRings + row.get<int>("id"), row);
    else
      readTitle(shop, row, file);
  shop.addTable(TableId::Nicknames, [file](auto&) { return writeTable(file); });
});

// --- Achievements

const Row::Choices<int8_t> kRewards{
    {"icon", 0}, {"part", 4}, {"item", 5}, {"boysPart", 11}, {"girlsPart", 12}};

QuaThanhTuu readReward(Workshop& shop, const Row& row) {
  QuaThanhTuu reward;
  reward.typeQ = row.choice("kind", kRewards);
  reward.imgQ = row.get<int16_t>("id");
  reward.infoQ = row.say("name");
  // The kind decides where the number is looked up: 0 is a house icon, 5 an item, and 4, 11 and 12
  // are all parts.
  if (reward.typeQ == 0)
    shop.need(AssetKind::HouseIcon, reward.imgQ, row);
  else
    shop.need(reward.typeQ == 5 ? "item" : "part", reward.imgQ, row);
  return reward;
}

const Adds achievements([](Workshop& shop) {
  AchievementTable::File file;
  for (const Row& row : shop.rows("tables/achievements.xml")) {
    if (row.kind() == "icon") {
      // The number is used as it stands, without a base, and a reward of the kind icon refers to
      // it directly.
      shop.addPicture(AssetKind::HouseIcon, row.get<int>("id"), row);
      continue;
    }
    ItemThanhTuu& achievement = file.achievements.emplace_back();
    achievement.ID = row.get<int16_t>("id");
    achievement.img = int16_t(kStars + achievement.ID);
    achievement.name = row.say("name");
    achievement.info = row.say("info");
    for (const Row& each : row.rows("reward")) achievement.listQ.push_back(readReward(shop, each));
    shop.define("achievement", achievement.ID, row);
    shop.addPicture(AssetKind::HouseIcon, achievement.img, row);
  }
  shop.addTable(TableId::Achievements, [file](auto&) { return writeTable(file); });
});

}  // namespace
}  // namespace content
