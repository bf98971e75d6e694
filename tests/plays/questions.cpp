/*
 * Plays through the questions a player answers before money, items or links leave the client. The
 * fixture fills the pet tables with one cat and one fish at 100 apiece, so prices can be worked
 * out by hand. The tests start a request, answer the popup by tapping scene paths, and check what
 * reached the server, the player or the browser. Popup, purse and tables are shared singletons, so
 * a question has to be closed before the next one is asked.
 */
#include "client/base/CastType.h"
#include "client/data/GameData.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/PetTable.h"
#include "client/farm/animalFood.h"
#include "client/inventory/GiftClothScreen.h"
#include "client/inventory/ownedThings.h"
#include "client/shop/petGoods.h"
#include "client/texts/money.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/device/Browser.h"
#include "tests/plays/Play.h"

namespace {

const std::string kInfo = "/Canvas/PanelPopup/InfoPopup/Bg/";

struct Questions : Play {
  Questions() {
    enter();
    MsgPopup::gI().endNoWait();
    PetInfo cat;
    cat.IDInfo = 3, cat.name = "cat", cat.typeMoney = 2, cat.Price = 100;
    PetItemInfo fish;
    fish.IDinfo = 5, fish.name = "fish", fish.typeMoney = 1, fish.Price = 100, fish.useMulti = 2;
    PetTable& pets = *GameData::gI().pets;
    // The lists are emptied first, so that ids 3 and 5 can only mean the cat and the fish made
    // here.
    pets.listPetInfo = {}, pets.listPetInfo.add(cat);
    pets.listItemInfo = {}, pets.listItemInfo.add(fish);
    hay.IDInfo = 9, hay.name = "hay", hay.moneyType = 0, hay.price = 300000;
    box.ID = 40, box.count = 4, box.askQuestion = "Open them?";
  }
  // Reads the count as drawn on screen. The driver's raw answer has three characters before the
  // number, and substr(3) drops them; stoi throws if no number follows.
  static int count() {
    return std::stoi(engine::driver().answer("text " + kInfo + "Soluong/TextSoluong").substr(3));
  }

  HouseItemInfo hay;
  ItemInventory box;
};

TEST_F(Questions, sendWhatThePlayerCanPayFor) {
  struct Case {
    const char* what;
    Purse purse;  // coins, gems, locked gems
    std::function<void()> ask;
    int count;           // chosen or typed, where there is one
    std::string answer;  // a request, or a message to the player
  };
  server->command("ignore -89 -43 -52");  // only what is sent counts
  InfoPopup& info = InfoPopup::gI();
  const std::string poor = MyTT::bankodutien;
  const auto buy = [&](int8_t kind, int16_t id) {
    return [kind, id] { startRequestBuyItemPet(CastType(id, kind)); };
  };
  const auto give = [] {
    GiftClothScreen::startRequestGiftInfo(7, "Lan", {12, "hat", 2, "a week", {Money::Gems, 100}});
  };
  // Cases sit on either side of a limit: 3 fish cost 300, so 299 coins fail and 300 pass; 50 + 49
  // gems miss the cat's 100 and 50 + 50 meet it. The hay costs 9,999 * 300,000 = 2,999,700,000,
  // which would wrap to -1,295,267,296 in 32 bits and look affordable.
  const Case cases[] = {
      {"three fish", {299, 0, 0}, buy(CastType::PET_ITEM, 5), 3, poor},
      {"three fish", {300, 0, 0}, buy(CastType::PET_ITEM, 5), 3, "PET -89 | 15 02 00 05 00 03"},
      {"a cat", {999, 50, 49}, buy(CastType::PET, 3), 0, poor},
      {"a cat for locked gems too", {0, 50, 50}, buy(CastType::PET, 3), 0, "PET -89 | 15 01 00 03 00 01"},
      {"a present, not for locked gems", {999, 50, 100}, give, 0, poor},
      {"a present", {0, 100, 0}, give, 0, "GIFT_CLOTH -43"},
      // 9,999 times 300,000 coins do not fit into 32 bits.
      {"very much hay", {2000000000, 0, 0}, [&] { askForFood(hay); }, 100000, poor},
      {"all boxes and no more", {}, [&] { startOpenMultiBoxItem(box); }, 10, "USE_ITEM_INVENTORY -52"},
  };
  for (auto& each : cases) {
    Canvas::gI().purse = each.purse;
    each.ask();
    if (engine::driver().state("popup") == "BuyManyPopup") {
      const std::string many = "/Canvas/PanelPopup/BuyManyPopup/Bg/NhapSoLuong/";
      expect("tap " + many + "SoLuong");
      expect("type " + std::to_string(each.count));
      expect("tap " + many + "Prices/Xu");
    } else {
      // The popup begins at one, so a count of 3 means adding 2; zero marks a question without a
      // count.
      if (each.count) info.BtnAdd_Click(each.count - 1);
      expect("tap " + kInfo + "Bot/BtnRight");
    }
    if (each.answer == poor) {
      EXPECT_EQ(expect("text " + kInfo + "Info"), poor) << each.what;
      expect("tap " + kInfo + "Bot/BtnRight");
    } else {
      waitFor(each.what, [&] { return server->command("log 2").find(each.answer) != std::string::npos; });
      EXPECT_EQ(engine::driver().state("popup"), "none") << each.what;
    }
  }
}

// Whatever kind of money a server names: nothing is free that isn't paid in coins.
TEST_F(Questions, nameThePrice) {
  const auto cat = GameData::gI().pets->getPetInfo(3);
  for (const auto& [kind, price] : {std::pair(1, "100 Coins?"), {2, "100 Gems?"}, {3, "100 Gems?"}}) {
    cat->typeMoney = int8_t(kind);
    startRequestBuyItemPet(CastType(3, CastType::PET));
    EXPECT_NE(expect("text " + kInfo + "Info").find(price), std::string::npos) << kind;
    InfoPopup::gI().end();
  }
}

TEST_F(Questions, countFasterTheLongerAButtonIsHeld) {
  const std::string add = kInfo + "Soluong/BtnAdd", sub = kInfo + "Soluong/BtnSub";
  InfoPopup::gI().askHowMany("How many?", 300, [](int32_t) {});
  expect("frame 20");
  for (int taps = 1; taps <= 7; ++taps) {  // some of them pass between two physics steps
    expect("tap " + add);
    // The count starts at 1, so seven taps lead to 8 and the one tap back to 7.
    EXPECT_EQ(count(), 1 + taps);
  }
  expect("tap " + sub);
  EXPECT_EQ(count(), 7);
  expect("hold " + add + " 0.5");
  EXPECT_GT(count(), 50);
  EXPECT_LT(count(), 100);
  expect("hold " + add + " 3");
  // Holding on runs into the limit of 300 given to askHowMany, and downwards into 1, without
  // passing either.
  EXPECT_EQ(count(), 300);
  expect("hold " + sub + " 3");
  EXPECT_EQ(count(), 1);
}

TEST_F(Questions, openLinksOutsideTheClient) {
  InfoPopup::gI().startServerPopupURL("", "https://example.org/at-once");
  EXPECT_EQ(engine::driver().state("popup"), "none");
  InfoPopup::gI().startServerPopupURL("Look?", "https://example.org/asked");
  expect("tap " + kInfo + "Bot/BtnLeft");
  InfoPopup::gI().startServerPopupURL("Look?", "https://example.org/agreed");
  expect("tap " + kInfo + "Bot/BtnRight");
  // An empty text opens the link without a question; the one that was refused must be missing
  // here.
  const std::vector<std::string> wanted{"open https://example.org/at-once",
                                        "open https://example.org/agreed"};
  EXPECT_EQ(engine::browser().calls(), wanted);
}

}  // namespace
