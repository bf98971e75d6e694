/*
 * Reads tables/shops.xml into two tables: ordinary shops, where a row is one tab of items, and
 * support shops, which hold tabs that hold items. readItem fills what both kinds of item share and
 * works on either type, as the field names agree. readModel may only follow it, because it puts
 * the number of a model where the count was. Tabs and items take their pictures from separate
 * ranges.
 */
#include "client/base/amounts.h"
#include "client/data/tables/ShopTable.h"
#include "client/data/tables/SuportShopTable.h"
#include "client/data/tables/files.h"
#include "client/data/tables/tables.h"
#include "content/Workshop.h"
#include "content/tables/pictureIds.h"
#include "content/tables/prices.h"

namespace content {
namespace {

// The row's own question comes first. Otherwise one is made from the name and the price: three
// roses for 250 coins ask to buy "Rose x3", while a single one has no number after its name.
std::string question(const Row& row, const Price& price, int count) {
  if (row.has("question")) return row.say("question");
  const std::string name = row.say("name") + (count > 1 ? " x" + std::to_string(count) : "");
  if (price.money == Money::None) return row.say("Take {0}?", {name});
  return row.say(price.money == Money::Coins ? "Buy {0} for {1} coins?" : "Buy {0} for {1} gems?",
                 {name, amountInFull(price.amount)});
}

// What both kinds of shops tell about a thing.
void readItem(const Row& row, int firstPicture, auto& item) {
  item.ID = row.get<int16_t>("id");
  // Shop item 45 has picture 2045 and support item 45 has 3045. The tabs begin 900 above the items
  // in both ranges, so item numbers stay below 900.
  item.IDimage = int16_t(firstPicture + item.ID);
  item.name = row.say("name");
  item.info = row.say("info", "");
  item.countItem = row.get<int16_t>("count", 1);
  item.timeUse = row.say("time", "");
  item.typeInfo = labelOf(row);
  const Price price = priceOf(row);
  item.moneyType = int8_t(price.money);
  item.money = price.amount;
  // The question needs the real count, so it is made here, before readModel can replace countItem.
  item.utfBuyItem = question(row, price, item.countItem);
}

void readModel(Workshop& shop, const Row& row, auto& item) {
  // For a thing with a model, countItem carries the number of that model to the client instead of
  // a count.
  item.countItem = row.get<int16_t>("scene");
  shop.need(AssetKind::HouseModel, item.countItem, row);
}

void readTab(Workshop& shop, const Row& row, ShopTable::File& file) {
  ShopTable::File::Tab& tab = file.tabs.emplace_back();
  tab.info.IDshop = row.get<int8_t>("id");
  tab.info.NameShop = row.say("name");
  tab.info.IDimage = int16_t(kShopTabs + tab.info.IDshop);
  shop.define("shop", tab.info.IDshop, row);
  shop.addPicture(AssetKind::Picture, tab.info.IDimage, row);
  for (const Row& each : row.rows("item")) {
    ShopItemInfo& item = tab.items.emplace_back();
    readItem(each, kShopItems, item);
    item.typeShop = tab.info.IDshop;
    shop.define("shop item", item.ID, each);
    // A thing without a scene is shown by a picture of its own and keeps its count.
    if (!each.has("scene")) {
      shop.addPicture(AssetKind::Picture, item.IDimage, each);
      continue;
    }
    // This has to come before the picture, which takes the model's number from countItem.
    readModel(shop, each, item);
    shop.addPicture(AssetKind::Picture, item.IDimage, each, AssetKind::HouseModel, item.countItem);
  }
}

void readSupportTab(Workshop& shop, const Row& row, SuportShopTable::File::Shop& file) {
  SuportShopTable::File::Tab& tab = file.tabs.emplace_back();
  tab.info.idTab = row.get<int16_t>("id");
  // A tab looks the same whether it is chosen or not, so both fields share one picture.
  tab.info.idImgTab = tab.info.idImgTabFocus = int16_t(kSupportTabs + tab.info.idTab);
  tab.info.isMultiSelect = row.get<int>("several", 1);
  tab.info.isForceSelect = row.get<int>("chosen", 0);
  shop.define("support tab", tab.info.idTab, row);
  shop.addPicture(AssetKind::Picture, tab.info.idImgTab, row);
  for (const Row& each : row.rows("item")) {
    SuportItem& item = tab.items.emplace_back();
    readItem(each, kSupportItems, item);
    item.isMultiBuy = each.get<int>("many", 0);
    // Unlike in ordinary shops, each item here has to name a scene. Its picture still comes from
    // the row, not from the model.
    readModel(shop, each, item);
    shop.define("support item", item.ID, each);
    shop.addPicture(AssetKind::Picture, item.IDimage, each);
  }
}

const Adds shops([](Workshop& shop) {
  ShopTable::File items;
  SuportShopTable::File supports;
  for (const Row& row : shop.rows("tables/shops.xml")) {
    if (row.kind() == "shop") {
      readTab(shop, row, items);
    } else {
      // Any row that is not a shop is taken for a support shop. made refers into the list, so no
      // other shop may be added while its tabs are read.
      SuportShopTable::File::Shop& made = supports.shops.emplace_back();
      made.ID = row.get<int8_t>("id");
      made.nameButton = row.say("button");
      shop.define("support shop", made.ID, row);
      for (const Row& tab : row.rows("tab")) readSupportTab(shop, tab, made);
    }
  }
  shop.addTable(TableId::Shop, [items](auto&) { return writeTable(items); });
  shop.addTable(TableId::SupportShops, [supports](auto&) { return writeTable(supports); });
});

}  // namespace
}  // namespace content
