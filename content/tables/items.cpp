/*
 * Turns the rows of tables/items.xml and tables/hashtags.xml into the client's tables of items,
 * gifts and hashtags. Each row becomes one record in a File struct and registers its number or
 * word with define, under the names that other tables pass to need; items and gifts also add a
 * picture. The finished File is copied into the callback given to addTable, so all rows have to be
 * read before that call.
 */
#include "client/data/tables/GiftTable.h"
#include "client/data/tables/HashtagTable.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "content/Workshop.h"
#include "content/tables/pictureIds.h"

namespace content {
namespace {

const Row::Choices<int8_t> kKinds{
    {"thing", ItemInventory::ITEM}, {"material", ItemInventory::MAT_JOB}, {"spice", ItemInventory::SUB_JOB}};

void readItem(Workshop& shop, const Row& row, ItemTable::File& file) {
  ItemInventory& item = file.items.emplace_back();
  item.IDInfo = row.get<int16_t>("id");
  item.type = row.choice<int8_t>("kind", kKinds, ItemInventory::ITEM);
  // Item 12 gets the house icon 5012. Numbers from 901 on would run into the main menu buttons,
  // which begin at 5901.
  item.IDIcon = int16_t(kItems + item.IDInfo);
  item.name = row.say("name");
  item.info = row.say("info");
  item.askQuestion = row.say("question", "");
  shop.define("item", item.IDInfo, row);
  shop.addPicture(AssetKind::HouseIcon, item.IDIcon, row);
}

void readGift(Workshop& shop, const Row& row, GiftTable::File& file) {
  DataGiftInfo& gift = file.gifts.emplace_back();
  gift.ID = row.get<int16_t>("id");
  gift.name = row.say("name");
  // Gift pictures are of the kind Picture, not HouseIcon. Pets begin at 6000 there, so gift
  // numbers have to stay below 500.
  gift.idIcon = int16_t(kGifts + gift.ID);
  gift.timeOpen = row.get<int16_t>("minutes");
  shop.define("gift", gift.ID, row);
  shop.addPicture(AssetKind::Picture, gift.idIcon, row);
}

const Adds items([](Workshop& shop) {
  ItemTable::File items;
  GiftTable::File gifts;
  for (const Row& row : shop.rows("tables/items.xml"))
    row.kind() == "gift" ? readGift(shop, row, gifts) : readItem(shop, row, items);
  shop.addTable(TableId::Items, [items](auto&) { return writeTable(items); });
  shop.addTable(TableId::Gifts, [gifts](auto&) { return writeTable(gifts); });
});

// Words that find clothes: <tag word="summer" parts="601 602"/>
const Adds hashtags([](Workshop& shop) {
  HashtagTable::File file;
  for (const Row& row : shop.rows("tables/hashtags.xml")) {
    file.tags.push_back({row.say("word"), row.list<int16_t>("parts")});
    shop.define("tag", file.tags.back().Hashtag, row);
    // With parts="601 602" both 601 and 602 are asked for, each on behalf of this row.
    for (int16_t part : file.tags.back().IDitem) shop.need("part", part, row);
  }
  shop.addTable(TableId::Hashtags, [file](auto&) { return writeTable(file); });
});

}  // namespace
}  // namespace content
