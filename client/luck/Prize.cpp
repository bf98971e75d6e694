/*
 * Turns the kind and id of a prize into a picture and a text by way of the game's tables, supplies
 * a full wheel of sample prizes, and checks slot numbers that come from outside.
 */
#include "client/luck/Prize.h"

#include "client/base/Bytes.h"
#include "client/base/amounts.h"
#include "client/base/myReader.h"
#include "client/data/GameData.h"
#include "client/data/MyImage.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/PartTable.h"
#include "client/texts/money.h"
#include "client/texts/social.h"

std::shared_ptr<MyImage> Prize::image() const {
  const GameData& data = GameData::gI();
  // These kinds carry the id of their picture itself. The test needs them to stay side by side in
  // the enum.
  if (kind >= Coins && kind <= Experience) return IconTables::getTextureIconHouse(id);
  if (kind == Clothes) return data.icons->getIconPartInfo(id)->image();
  const auto item = kind == Item ? data.items->getItemInventoryInfo(id) : nullptr;
  // An unknown item or kind gets a blank picture, since null would mean that it is still loading.
  return item ? IconTables::getTextureIconHouse(item->IDIcon) : MyImage::createImage(1, 1);
}

std::string Prize::text() const {
  const GameData& data = GameData::gI();
  const std::string* const kinds[]{&MyTT::Xu, &MyTT::Gem, &MyTT::LuongKhoa, &MyTT::kinhnghiem};
  // The kind is the index, so the array must keep the enum's order from Coins on, starting at 0.
  if (kind >= Coins && kind <= Experience) return amountInFull(amount) + " " + *kinds[kind];
  if (const auto part = kind == Clothes ? data.parts->getPart(id) : nullptr) return part->name;
  const auto item = kind == Item ? data.items->getItemInventoryInfo(id) : nullptr;
  return item ? item->name : "";
}

Prizes samplePrizes() {
  constexpr int16_t kCoins = 5961, kGems = 5962, kLocked = 5963;
  return {{Prize::Coins, kCoins, 500},  {Prize::Clothes, 421}, {Prize::Gems, kGems, 10},
          {Prize::Clothes, 433},        {Prize::Item, 3},      {Prize::Clothes, 502},
          {Prize::Coins, kCoins, 2000}, {Prize::Clothes, 505}, {Prize::LockedGems, kLocked, 20},
          {Prize::Clothes, 515},        {Prize::Item, 1},      {Prize::Clothes, 518}};
}

// Hands the number back, so it can be checked and stored in one step: 0 to 11 pass, -1 and 12
// throw.
int readSlot(int slot) {
  if (slot < 0 || slot >= kSlots) throw BadRecord("a wheel has no slot " + std::to_string(slot));
  return slot;
}
