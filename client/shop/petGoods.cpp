// Pets, and what is bought for them and for babies.
#include "client/data/GameData.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/PetTable.h"
#include "client/shop/StoreKinds.h"
#include "client/texts/shop.h"
#include "client/ui/popups/InfoItemPopup.h"

namespace {

InfoItemPopup::Icon pictureOf(int16_t id) {
  return [id] { return IconTables::getTexturePar(id); };
}

StoreLook lookOf(const Price& price, int16_t picture) {
  StoreLook look;
  look.picture = pictureOf(picture);
  look.hasDetails = true;
  look.buy = MyTT::buy;
  return look.cost(price);
}

StoreLook lookOfPet(const CastType& entry) {
  const auto pet = GameData::gI().pets->getPetInfo(entry.idInfo);
  return pet ? lookOf(pet->cost(), pet->IDIcon) : StoreLook();
}

void showPet(const CastType& entry) {
  const auto pet = GameData::gI().pets->getPetInfo(entry.idInfo);
  if (pet) InfoItemPopup::gI().startBoxItemInfoPet(pet->name, "", pictureOf(pet->IDIcon), 0, pet->info);
}

StoreLook lookOfItem(const CastType& entry) {
  const auto item = GameData::gI().pets->getItemInfo(entry.idInfo);
  return item ? lookOf(item->cost(), item->IDIcon) : StoreLook();
}

void showItem(const CastType& entry) {
  const auto item = GameData::gI().pets->getItemInfo(entry.idInfo);
  if (item)
    InfoItemPopup::gI().startBoxItemInfoPet(item->name, item->timeExp, pictureOf(item->IDIcon), 0,
                                            item->info);
}

const StoreKinds pets{{CastType::PET, lookOfPet, showPet},
                      {CastType::PET_ITEM, lookOfItem, showItem},
                      {CastType::BABY_ITEM, lookOfItem, showItem}};

}  // namespace
