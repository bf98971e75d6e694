/*
 * Gives food and useful things their look, lists those of a tab and starts their purchase. Both
 * kinds of items pass through one helper, which treats picture and price alike. A purchase is sent
 * only after the player has agreed to the question.
 */
#include "client/shop/usefulThings.h"

#include "client/base/amounts.h"
#include "client/data/GameData.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/ShopTable.h"
#include "client/data/tables/SuportShopTable.h"
#include "client/net/GlobalService.h"
#include "client/shop/kinds.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/InfoPopup.h"

static StoreLook lookOf(int16_t picture, int8_t moneyType, const Price& price) {
  constexpr int8_t kCoins = 0, kFree = 2;
  StoreLook look;
  look.picture = [picture] { return IconTables::getTexturePar(picture); };
  look.hasDetails = true;
  // Other money types get no price here: for a SuportItem type 3 becomes a plain number in its own
  // lookOf, while -1 shows none.
  if (moneyType >= kCoins && moneyType <= kFree) look.cost(price);
  return look;
}

StoreLook lookOf(const ShopItemInfo& item) { return lookOf(item.IDimage, item.moneyType, item.cost()); }

StoreLook lookOf(const SuportItem& item) {
  constexpr int8_t kPlainNumber = 3;
  StoreLook look = lookOf(item.IDimage, item.moneyType, item.cost());
  if (item.moneyType == kPlainNumber) look.text = amountInFull(item.money);
  return look;
}

std::vector<std::shared_ptr<ShopItemInfo>> thingsOf(int8_t tab) {
  const ShopTable& table = *GameData::gI().shops;
  std::vector<std::shared_ptr<ShopItemInfo>> things;
  const auto row = table.getShopItemTab(tab);
  if (!row) return things;
  for (const int16_t id : row->listItem)
    if (auto thing = table.getShopItemInfo(id)) things.push_back(std::move(thing));
  return things;
}

void showDetails(const ShopItemInfo& item, const std::string& text) {
  InfoItemPopup::gI().startItemRotateInfo(item.name, text, lookOf(item).picture);
}

void startBuySupItem(const std::string& question, int idItem, int typeShop, std::function<void()> accepted) {
  // Everything is captured by value, since the answer may come after this call has returned.
  // accepted runs right after the request is made and doesn't wait for what the server says.
  InfoPopup::gI().ask(question, [=] {
    GlobalService::gI().getInfoShopSupItem(usefulKinds::Buy, typeShop, idItem);
    accepted();
  });
}
