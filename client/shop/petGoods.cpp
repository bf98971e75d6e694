// Pets, and what is bought for them and for babies.
#include "client/shop/petGoods.h"

#include "client/data/GameData.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/PetTable.h"
#include "client/net/GlobalService.h"
#include "client/shop/BuyManyPopup.h"
#include "client/shop/StoreKinds.h"
#include "client/texts/buying.h"
#include "client/texts/shop.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/InfoPopup.h"

namespace {

// Gives a function instead of a texture, so the texture is looked up when the picture is wanted
// and not when the look is made.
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
  // An id that the table doesn't know gives an empty look, without price or buy text.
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

// Things for pets and for babies come from the same lookup, so both kinds share their functions.
const StoreKinds pets{{CastType::PET, lookOfPet, showPet},
                      {CastType::PET_ITEM, lookOfItem, showItem},
                      {CastType::BABY_ITEM, lookOfItem, showItem}};

}  // namespace

void startRequestBuyItemPet(const CastType& entry) {
  InfoPopup& question = InfoPopup::gI();
  const PetTable& pets = *GameData::gI().pets;
  // The type decides where the id is looked up. A pet that isn't found runs on to the checks
  // below, where isItem is false, and ends there without a question.
  if (const auto pet = entry.type == CastType::PET ? pets.getPetInfo(entry.idItem) : nullptr) {
    const Price price = pet->cost();
    const std::string costs = price.money == Money::None ? "" : MyTT::voigia + price.text();
    // pet is captured rather than entry, which is only a reference and may be gone by the answer.
    // Whether one can pay is checked after the player agrees, not when the question opens.
    return question.ask(MyTT::bancomuonmua + pet->name + costs + "?", [pet] {
      if (InfoPopup::gI().canPay(pet->cost())) GlobalService::gI().buyPet(pet->IDInfo);
    });
  }
  // Other types leave item null, and nothing opens.
  const bool isItem = entry.type == CastType::PET_ITEM || entry.type == CastType::BABY_ITEM;
  const auto item = isItem ? pets.getItemInfo(entry.idItem) : nullptr;
  if (!item) return;
  // The chosen money can be ignored, as a single price is offered. The count goes into the check
  // as well as the request, so both speak of the same amount.
  const auto buy = [item](int32_t count, Money) {
    if (InfoPopup::gI().canPay(item->cost(), count)) GlobalService::gI().buyIemPet(item->IDinfo, count);
  };
  BuyManyPopup::gI().start(item->name, pictureOf(item->IDIcon), {item->cost()}, buy);
}
