// The questions that a player agrees to. The server decides; only money and numbers that are known here are
// looked at first.
#include "client/ui/popups/InfoPopup.h"

#include "client/base/CastType.h"
#include "client/data/GameData.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/PetTable.h"
#include "client/inventory/Inventory.h"
#include "client/luck/RotateItemScr.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/texts/buying.h"
#include "client/texts/captions.h"
#include "client/texts/gifts.h"
#include "client/texts/inventory.h"
#include "client/texts/money.h"
#include "client/texts/pets.h"
#include "client/texts/shop.h"
#include "engine/device/Browser.h"
#include "engine/text/letters.h"

static std::string priceText(Price price) { return MyTT::voigia + price.text(); }

// Who has too little money is told so.
static bool canPay(Price price, int64_t times = 1, bool isPresent = false) {
  const bool can = price.canPay(Canvas::gI().purse, times, !isPresent);
  if (!can) InfoPopup::gI().startOK(MyTT::bankodutien);
  return can;
}

// --- People

void InfoPopup::startServerPopupURL(const std::string& msg, const std::string& url) {
  // The address is copied, as the answer may come long after the caller's string is gone.
  auto open = [url] { engine::browser().open(url); };
  msg.empty() ? open() : ask(msg, open);
}

// --- Things

void InfoPopup::startRequestGiftInfo(int32_t idGiftPlayer, const std::string& nameGiftPlayer, int idGift,
                                     const std::string& nameGift, int typeDay, const std::string& ngay,
                                     int32_t tien, int typeMoney) {
  const Price price = Price::fromZero(typeMoney, tien);
  // Put together in the order gift, term, receiver, price. No space is added before nameGift or
  // before the price, so the texts of MyTT next to them have to bring their own.
  const std::string question = MyTT::BanMuonTangQua + nameGift + " " + ngay + " " + MyTT::cho + " " +
                               nameGiftPlayer + priceText(price);
  ask(question, [=] {
    if (!canPay(price, 1, true)) return;
    const ParkService::GiftPart gift{int16_t(idGift), typeDay};
    ParkService::gI().requestGiftCloth(idGiftPlayer, {&gift, 1});
  });
}

// Clothes are asked for without a quantity and go out with the count -1; for other types the
// player picks a number up to gift.maxCount. The gift is copied into the answer, which can outlive
// the caller's reference.
void InfoPopup::startGiftMultiItem(const Gift& gift, int32_t idReceiver) {
  const auto give = [gift, idReceiver](int32_t count) {
    GlobalService::gI().sendGiftCustomShop(idReceiver, gift.typeGift, gift.IdPart, count);
  };
  constexpr int8_t kClothes = 0;
  constexpr int32_t kUncounted = -1;
  if (gift.typeGift == kClothes)
    ask(gift.askGift, [give] { give(kUncounted); });
  else
    askHowMany(gift.askGift, gift.maxCount, give);
  btnRight.SetText(MyTT::gift);
}

void InfoPopup::startAutoUpdateRock(const std::string& nameRock, std::function<void(int32_t)> accepted) {
  // Stays below kMostItems, so a chosen count fits the 16 bits of a request.
  constexpr int32_t kMost = 10'000;
  askHowMany(engine::toUpper(MyTT::tudong + " " + MyTT::NangCap + " " + nameRock), kMost,
             std::move(accepted));
}

void InfoPopup::startSesectItemRotate(const std::string& question, int idItem) {
  ask(question, [idItem] {
    // Set only on acceptance, so a declined question leaves the earlier target in place, and
    // before the request, so that it is there when the reply arrives.
    RotateItemScr::gI().idTargetItem = int16_t(idItem);
    GlobalService::gI().requestRotateRandomGift(0, idItem);
  });
}

void InfoPopup::startBuySupItem(const std::string& question, int idItem, int typeShop,
                                std::function<void()> accepted) {
  constexpr int kBuy = 2;
  // `accepted` runs as soon as the request has been sent and doesn't wait for the server's reply.
  // It must hold a function, because calling an empty one throws.
  ask(question, [=] {
    GlobalService::gI().getInfoShopSupItem(kBuy, typeShop, idItem);
    accepted();
  });
}

// Each of them is answered.
static void use(int16_t id, int32_t count) {
  ParkService::gI().useItemInventory(id, count);
  Inventory::gI().numRefesh(id, count);
}

void InfoPopup::startOpenMultiBoxItem(const ItemInventory& item) {
  askHowMany(item.askQuestion, item.count, [id = item.ID](int32_t count) { use(id, count); });
}

void InfoPopup::startRequestOpenBoxItem(const ItemInventory& item, int count) {
  // No quantity is asked here: the whole count goes out in one request, and 0 or less is raised to
  // 1.
  ask(item.askQuestion, [id = item.ID, count = std::max(count, 1)] { use(id, count); });
}

// --- Pets

void InfoPopup::startRequestUseItemPet(int ID, int IDinfo, int count, int type) {
  constexpr int kSeveral = 2;
  const auto info = GameData::gI().pets->getItemInfo(int16_t(IDinfo));
  if (!info) return;
  const bool isFood = type == 2 || type == 3;
  const std::string question = (isFood ? MyTT::BanMuonChoThuAn : MyTT::BanMuonSuDung) + info->name + "?";
  // Hides the function of the same name above, so Inventory isn't told from here. The request
  // carries ID, while IDinfo serves only to look up the name and whether several can be used.
  auto use = [ID](int32_t number) { GlobalService::gI().useIemPet(ID, number); };
  // Both are needed for a quantity: with useMulti 2 and a count of 7 the player picks from 1 to 7,
  // with a count of 1 he is asked plainly and one is used.
  if (info->useMulti == kSeveral && count > 1)
    askHowMany(question, count, use);
  else
    ask(question, [use] { use(1); });
}

void InfoPopup::startRequestBuyItemPet(const CastType& entry) {
  const PetTable& pets = *GameData::gI().pets;
  // An id that no pet has falls through to the lookup of items, where isItem is false for this
  // type, and the method ends without a question.
  if (const auto pet = entry.type == CastType::PET ? pets.getPetInfo(entry.idItem) : nullptr) {
    const std::string price = pet->cost().money == Money::None ? "" : priceText(pet->cost());
    return ask(MyTT::bancomuonmua + pet->name + price + "?", [pet] {
      if (canPay(pet->cost())) GlobalService::gI().buyPet(pet->IDInfo);
    });
  }
  const bool isItem = entry.type == CastType::PET_ITEM || entry.type == CastType::BABY_ITEM;
  const auto item = isItem ? pets.getItemInfo(entry.idItem) : nullptr;
  if (!item) return;
  askHowMany(MyTT::bancomuonmua + item->name, kMostItems, [item](int32_t count) {
    if (canPay(item->cost(), count)) GlobalService::gI().buyIemPet(item->IDinfo, count);
  });
}
