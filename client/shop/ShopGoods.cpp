/*
 * Sorts what the game's tables hold into lists for boys, girls, pets and babies, once, when the
 * object is made. of() and afterSwitch() then pick a shop's goods from these lists and spread them
 * over the store's tabs. The tables must be filled before that, since later additions aren't seen
 * here.
 */
#include "client/shop/ShopGoods.h"

#include <algorithm>

#include "client/base/genders.h"
#include "client/characters/ActionManager.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/PetTable.h"

ShopGoods::ShopGoods() {
  const GameData& data = GameData::gI();
  for (const auto& part : data.parts->listPart) {
    if (part->zOrder == ItemPart::DAU || std::ranges::count(ActionManager::gI().listClothesHide, part->ID))
      continue;
    // Gender 0 fits both, so such a part lands in both lists.
    if (part->gender == 0 || part->gender == genders::Boy) listItemBoy_.push_back(part);
    if (part->gender == 0 || part->gender == genders::Girl) listItemGirl_.push_back(part);
  }
  for (const auto& pet : data.pets->listPetInfo)
    if (pet->typeMoney > 0) listPet_.push_back(CastType::of(CastType::PET, pet->IDInfo, pet->IDInfo));
  // Items of type 50 and above are for babies, lower ones for pets; without a price in typeMoney
  // neither is sold.
  constexpr int8_t kFirstForBabies = 50;
  for (const auto& item : data.pets->listItemInfo) {
    if (item->typeMoney <= 0) continue;
    const bool isForBabies = item->type >= kFirstForBabies;
    (isForBabies ? listBaby_ : listPet_)
        .push_back(
            CastType::of(isForBabies ? CastType::BABY_ITEM : CastType::PET_ITEM, item->IDinfo, item->IDinfo));
  }
}

// Only the tab for XE_HOI is up to the caller: of() puts it under PHUKIEN, afterSwitch() under
// ITEM_PHU.
CastStore::Tab ShopGoods::tabOf(int8_t slot, CastStore::Tab cars) {
  switch (slot) {
    case ItemPart::TOC:
      return CastStore::TOC;
    case ItemPart::AO:
      return CastStore::AO;
    case ItemPart::QUAN:
      return CastStore::QUAN;
    case ItemPart::GIAY:
      return CastStore::GIAY;
    case ItemPart::TAY:
    case ItemPart::CANH:
    case ItemPart::DAYCHUYEN:
    case ItemPart::NHAN:
    case ItemPart::GAY:
      return CastStore::PHUKIEN;
    case ItemPart::XE_HOI:
      return cars;
    case ItemPart::MAT:
      return CastStore::MAT;
    case ItemPart::DOBO:
      return CastStore::DOBO;
    case ItemPart::BABY_TOC:
      return CastStore::BABY_TOC;
    case ItemPart::BABY_DOBO:
      return CastStore::BABY_DOBO;
    default:
      return ItemPart::isForBabies(slot) ? CastStore::BABY_CHUNG : CastStore::ITEM_PHU;
  }
}

CastStore::Lists ShopGoods::partsOf(int shop, bool forBoy, CastStore::Tab cars) const {
  CastStore::Lists lists;
  // One price above zero is enough, so a part that can only be rented, or only be bought for ever,
  // is sold too.
  for (const auto& part : forBoy ? listItemBoy_ : listItemGirl_)
    if (part->shop == shop && std::ranges::any_of(part->price, [](int32_t price) { return price > 0; }))
      lists[tabOf(part->zOrder, cars)].push_back(CastType(part->ID, CastType::CLOTH));
  return lists;
}

CastStore::Lists ShopGoods::of(int shop, bool forBoy) const {
  CastStore::Lists lists;
  if (shop == Pets) {
    lists[CastStore::PET] = listPet_;
    return lists;
  }
  lists = partsOf(shop, forBoy, CastStore::PHUKIEN);
  auto& others = lists[CastStore::BABY_CHUNG];
  // The babies' items go in front of the parts that partsOf() has already put in this tab.
  if (shop == Babies) others.insert(others.begin(), listBaby_.begin(), listBaby_.end());
  return lists;
}

CastStore::Lists ShopGoods::afterSwitch(int shop, bool forBoy) const {
  return partsOf(shop, forBoy, CastStore::ITEM_PHU);
}
