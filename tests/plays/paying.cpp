// What costs something: each price is named before it is paid, and paid once.
#include "client/base/maps.h"
#include "client/cars/CustomShopScr.h"
#include "client/data/GameData.h"
#include "client/data/ResGame.h"
#include "client/data/tables/CarStyleTable.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/PetTable.h"
#include "client/data/tables/ShopTable.h"
#include "client/farm/animalFood.h"
#include "client/home/homeGoods.h"
#include "client/net/GlobalService.h"
#include "client/net/Session.h"
#include "client/shop/SelectedTypeMoneyBuy.h"
#include "client/shop/ShopScr.h"
#include "client/shop/petGoods.h"
#include "client/shop/usefulThings.h"
#include "client/texts/buying.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/Figure.h"
#include "engine/text/letters.h"
#include "engine/ui/Label.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

const std::string kPopup = "/Canvas/PanelPopup/";

struct Paying : Play {
  Paying() { create("Lan"); }
  static int32_t coins() { return Canvas::gI().purse.money1; }
  // Two balances are added up, because a price in gems may be taken from either.
  static int32_t gems() { return Canvas::gI().purse.money2 + Canvas::gI().purse.money3; }
  // Waits until no order is open, gives the boxes 20 steps to appear and closes them one after the
  // other, since a new one may stand behind the one just closed.
  void finish() {
    const auto isAnswered = [] { return !Session::Game().orders.areUnderWay(); };
    waitFor("the answers", isAnswered);
    expect("step 20");
    while (engine::driver().state("popup") == "InfoPopup") tapOk();
  }
};

// While the server sleeps, each thing is asked for four times. The first request stays open, and
// the later ones must end in the toast about an order under way instead of a second payment.
TEST_F(Paying, whoAsksAgainWhileTheServerIsSilentPaysOnce) {
  GlobalService& global = GlobalService::gI();
  struct Case {
    const char* what;
    std::function<void()> ask;
    int32_t coins, gems;
  };
  const Case cases[] = {
      {"a hoodie for a month", [&] { global.sendVoucher(1, 422, 3, -1); }, 1'200, 0},
      {"a pet", [&] { global.buyPet(2); }, 1'500, 0},
      {"a rock", [&] { global.doBuyRock(12, 1, 2, 1); }, 600, 0},
      {"a turn of the wheel", [&] { global.requestRotateRandomGiftNew({}); }, 0, 5},
  };
  server->command("slot 4");  // an item
  for (const Case& each : cases) {
    // Both balances are kept, so that a price in coins is also shown to leave the gems alone, and
    // the other way round.
    const int32_t coinsBefore = coins(), gemsBefore = gems();
    sleep(true);
    for (int taps = 0; taps < 4; ++taps) {
      each.ask();
      expect("frame 5");
    }
    EXPECT_EQ(UIQuickMsgPopup::toast()->content->text(), MyTT::orderUnderWay) << each.what;
    sleep(false);
    finish();
    EXPECT_EQ(coinsBefore - coins(), each.coins) << each.what;
    EXPECT_EQ(gemsBefore - gems(), each.gems) << each.what;
  }
}

// With one coin or gem less, nothing is lost, and one reads why.
TEST_F(Paying, theLastCoinIsEnough) {
  GlobalService& global = GlobalService::gI();
  const struct {
    const char* what;
    std::function<void()> ask;
    Price price;
  } cases[] = {
      {"a hoodie for a month", [&] { global.sendVoucher(1, 422, 3, -1); }, {Money::Coins, 1'200}},
      {"a car for a week", [&] { global.sendVoucher(1, 3905, 2, -1); }, {Money::Coins, 1'800}},
      {"a pet", [&] { global.buyPet(2); }, {Money::Coins, 1'500}},
      {"a rock", [&] { global.doBuyRock(12, 1, 2, 1); }, {Money::Coins, 600}},
      {"blue hair for a week", [&] { global.sendVoucher(1, 403, 2, -1); }, {Money::Gems, 5}},
      {"a penguin", [&] { global.buyPet(6); }, {Money::Gems, 25}},
  };
  server->command("money 3 -1000");  // locked gems pay too
  // Each thing is tried with one too few and then with the exact price. For the hoodie, 1'199
  // coins bring a refusal and stay 1'199; 1'200 buy it and leave 0.
  for (const auto& [what, ask, price] : cases)
    for (const int32_t missing : {1, 0}) {
      const bool isCoins = price.money == Money::Coins;
      const auto balance = [=] { return isCoins ? coins() : gems(); };
      const int32_t has = price.amount - missing;
      // The command takes a difference, not a balance. After the refusal at 1'199 the next round
      // needs 1'200, so it sends 1; where there is too much, the number is negative.
      server->command("money " + std::to_string(isCoins ? 1 : 2) + ' ' + std::to_string(has - balance()));
      waitFor("the purse", [&] { return balance() == has; });
      ask();
      waitFor("the answer", [] { return !Session::Game().orders.areUnderWay(); });
      expect("step 20");
      const std::string money = isCoins ? "coins" : "gems";
      if (missing) {
        EXPECT_EQ(InfoPopup::gI().txtInfo->text(), "You don't have enough " + money + ".") << what;
      }
      finish();
      EXPECT_EQ(balance(), missing ? has : 0) << what;
      // The figure on the screen has to follow the purse after a refusal as well as after a
      // payment.
      const std::string shown = isCoins ? ResGame::gI().BtnCoin->text() : ResGame::gI().BtnGem.getText();
      EXPECT_EQ(shown, ResGame::convertMoneyToString(balance())) << what;
    }
}

// The same in the shop itself, on a line of a phone.
TEST_F(Paying, whoeverIsFasterThanTheLineGetsOneShirtForOnePrice) {
  // The delay leaves room for three complete purchases before the first answer is back. Only one
  // price may be gone at the end.
  delayLine(100);
  server->command("shop 3 1");
  waitFor("the shop", [] { return ShopScr::gI().IsCurrent(); });
  expect("wait 10 popup=none");
  waitFor("the figure", [] { return ShopScr::gI().defaultMirel && ShopScr::gI().defaultMirel->isShown(); });
  const int32_t before = coins();
  const std::string cell = "/Canvas/PanelDialog/StoreScr/MenuChucNang/BgStore/ScrollViewTab/Content/Row 1";
  expect("tap " + cell);
  for (int taps = 0; taps < 3; ++taps) {
    expect("tap " + cell + "/BtnMua");
    expect("tap " + kPopup + "ItemTabPopup/Bg/BgBot/Amonth/Btn");
  }
  finish();
  EXPECT_EQ(before - coins(), 1'200);
}

TEST_F(Paying, otherOrdersWaitForTheirTurn) {
  const int32_t before = coins();
  sleep(true);
  // Five orders name three different rocks. The second 1 and the second 11 come while the same
  // order is still open and are not paid; the others wait their turn and are.
  for (const int rock : {1, 11, 1, 21, 11}) GlobalService::gI().doBuyRock(12, rock, 1, 1);
  sleep(false);
  finish();
  EXPECT_EQ(before - coins(), 300 + 300 + 500);
  // The rule holds only while an order is open: once it is answered, rock 1 costs its 300 again.
  GlobalService::gI().doBuyRock(12, 1, 1, 1);  // again, after the answer
  finish();
  EXPECT_EQ(before - coins(), 300 + 300 + 500 + 300);
}

// --- What is asked before

TEST_F(Paying, eachOfferNamesItsPriceAndItsKind) {
  const GameData& data = GameData::gI();
  const auto number = [](int64_t price) { return ResGame::convertMoneyToString(price); };
  // Counts what has been checked. The last line asks for more than 300, so empty tables can't make
  // the test pass.
  int offers = 0;
  // Opens the choice of rents for one offer and compares each row with its price. An offer without
  // prices is skipped and not counted.
  const auto names = [&](const SelectedTypeMoneyBuy::Offer& offer) {
    if (offer.prices.empty()) return;
    SelectedTypeMoneyBuy::gI().start(offer, [](Rent, int16_t) {});
    for (const RentPrice& each : offer.prices) {
      // Rows are counted from the week: Rent::Week has index 0, and the next rent after it 1.
      Object& row = *SelectedTypeMoneyBuy::gI().rows[size_t(int(each.rent) - int(Rent::Week))];
      EXPECT_EQ(row.find("Price/Text")->need<Label>().text(), number(each.price)) << offer.name;
      EXPECT_TRUE(row.find("Price/RawImage")->active()) << offer.name;
      ++offers;
    }
    SelectedTypeMoneyBuy::gI().close();
  };
  for (const auto& part : data.parts->listPart) names(SelectedTypeMoneyBuy::offerOf(*part));
  for (const auto& decal : data.carStyles->listItemDecalCar) names(CustomShopScr::offerOf(*decal));
  for (const auto& color : data.carStyles->listItemColorCar) names(CustomShopScr::offerOf(*color));

  // Reads the price where the open popup shows it: BuyManyPopup has a line for each kind of money,
  // the other one names it in its sentence. It closes the popup, so the next question can't be
  // mistaken for this one.
  const auto asks = [&](const std::string& name, Price price) {
    const std::string state = engine::driver().state("popup");
    if (state == "BuyManyPopup") {
      const std::string line =
          kPopup + "BuyManyPopup/Bg/NhapSoLuong/Prices/" + (price.money == Money::Coins ? "Xu" : "Luong");
      EXPECT_EQ(expect("text " + line + "/Price"), number(price.amount)) << name;
    } else {
      EXPECT_NE(InfoPopup::gI().txtInfo->text().find(price.text()), std::string::npos) << name;
    }
    ++offers;
    Canvas::gI().currentPopup->close();
  };
  for (const auto& pet : data.pets->listPetInfo)
    if (pet->typeMoney > 0) {
      startRequestBuyItemPet(CastType(pet->IDInfo, CastType::PET));
      asks(pet->name, pet->cost());
    }
  for (const auto& item : data.pets->listItemInfo)
    if (item->typeMoney > 0) {
      startRequestBuyItemPet(CastType(item->IDinfo, CastType::PET_ITEM));
      asks(item->name, item->cost());
    }
  for (const auto& food : data.houseItems->listStableFoodInfo) {
    askForFood(*food);
    asks(food->name, food->cost());
    EXPECT_EQ(food->cost().money, Money::Coins) << food->name;
  }
  // Lower case on both sides, because a sentence may write the money differently from the price.
  // What has no price is left out.
  const auto says = [&](const std::string& question, Price price, const std::string& name) {
    if (price.money == Money::None) return;
    EXPECT_NE(toLower(question).find(toLower(price.text())), std::string::npos) << name << ": " << question;
    ++offers;
  };
  for (const auto* const list : {&data.houseItems->houseItemList, &data.houseItems->houseItemListOutSide})
    for (const auto& item : *list) says(questionToBuy(*item), item->cost(), item->name);
  for (const int8_t shop : {1, 2, 3, 4, 5})
    for (const auto& thing : thingsOf(shop)) {
      says(thing->utfBuyItem, thing->cost(), thing->name);
      // Only shop 5 has to name a number, such as "x3" for three pieces. Otherwise count is empty,
      // and an empty string is found in any text, so the check passes.
      const std::string count =
          shop == 5 && thing->countItem > 1 ? "x" + std::to_string(thing->countItem) : "";
      EXPECT_NE(thing->utfBuyItem.find(count), std::string::npos) << thing->utfBuyItem;
    }
  EXPECT_GT(offers, 300);
}

}  // namespace
