/*
 * Turns entries of the item table into what the shops show: a row's look, a details popup, and the
 * questions before buying and selling. Stables are the special case, since their level, harvest
 * and product come from a second table through animalsOf(), which the other functions build on.
 * Nothing is bought or sold here; askToSell() merely runs the function it was given once the
 * player says yes.
 */
#include "client/home/homeGoods.h"

#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/ProductTable.h"
#include "client/farm/StableManager.h"
#include "client/home/HouseItem.h"
#include "client/home/HouseShopScr.h"
#include "client/shop/StoreLook.h"
#include "client/texts/answers.h"
#include "client/texts/buying.h"
#include "client/texts/home.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/InfoPopup.h"

// Keeps only the icon's number, so the picture can be fetched after the item is gone.
static InfoItemPopup::Icon iconOf(const HouseItemInfo& item) {
  return [icon = item.IDIcon] { return IconTables::getTextureIconHouse(icon); };
}

// Null also for a stable that the table does not know. The pointer does not own the entry.
const StableInfo* animalsOf(const HouseItemInfo& item) {
  if (item.tab != HouseItemInfo::STABLE) return nullptr;
  return GameData::gI().houseItems->listStableInfo.find(item.IDInfo).get();
}

bool isLocked(const HouseItemInfo& item) {
  const StableInfo* const animals = animalsOf(item);
  // The level itself is enough: with lvUnlock 5, a farm at 4 is locked out and one at 5 is not.
  // Without a player nothing counts as locked.
  return animals && Mirel::own() && Mirel::own()->myFarmLevel < animals->lvUnlock;
}

void tellLevel(int level) { InfoPopup::gI().startOK(MyTT::BanPhaiDatLVFarm + std::to_string(level) + "!"); }

StoreLook lookOf(const HouseItemInfo& item) {
  StoreLook look;
  look.picture = iconOf(item);
  look.hasDetails = true;
  look.label = item.typeInfo;
  look.isLocked = isLocked(item);
  // animalsOf() cannot be null here, because only things with animals are ever locked.
  if (look.isLocked) look.level = std::to_string(animalsOf(item)->lvUnlock);
  // During a sale the higher of the two regular prices is shown as the old one.
  if (item.priceSale > 0) look.old = convertMoneyShop(std::max(item.price, item.price2));
  return look.cost(item.cost());
}

void showDetails(const HouseItemInfo& item) {
  InfoItemPopup& details = InfoItemPopup::gI();
  if (item.tab == HouseItemInfo::STABLE_FOOD)
    return details.startItemRotateInfo(item.name, item.info, iconOf(item));
  const StableInfo* const animals = animalsOf(item);
  const auto product = animals ? GameData::gI().products->getProductInfo(animals->IDproduct) : nullptr;
  // Reached by everything that is no stable, and by stables whose animals or product are unknown.
  if (!product) return details.startHouseInfo(item.name, iconOf(item));
  details.StartTreeStableInfo(item.name, iconOf(item),
                              {.time = animals->timeHarvest,
                               .timeLife = animals->timeExp,
                               .level = animals->lvUnlock,
                               .exp = animals->exp,
                               .sellPrice = product->price});
}

std::string questionToBuy(const HouseItemInfo& item, const std::string& receiver) {
  const Price price = item.cost();
  std::string question = MyTT::bancomuonmua + item.name;
  // An item without a kind of money is asked about without a price.
  if (price.money != Money::None) question += MyTT::voigia + price.text();
  if (!receiver.empty()) question += MyTT::detangcho + receiver;
  return question + "?";
}

void askToSell(const HouseItem& item, int16_t id, std::function<void()> sell) {
  std::string question = MyTT::BanMuonBan + item.name;
  // Warns that the animals in the stable go with it.
  if (!StableManager::gI().getListPet(id).empty()) question += MyTT::withItsAnimals;
  const auto info = GameData::gI().houseItems->getHouseItemInfo(item.IDInfo, item.KindInOut);
  // The price is named only once the server is known to pay by resale().
  if (info && HouseShopScr::gI().isResaleTold) question += MyTT::voigia + info->resale().text();
  const auto accepted = [sell = std::move(sell)] {
    // Closed first, so that a popup opened by sell() is not closed along with the question.
    InfoPopup::gI().end();
    sell();
  };
  InfoPopup::gI().startYesNo(question + "?", std::make_shared<Command>(MyTT::yes, accepted));
}
