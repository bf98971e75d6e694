/*
 * Plays the smith's dialog by taps, as a player would, and compares the outcome with the
 * inventory, the purse and the popups. A test opens the dialog, taps one of its places to bring up
 * the store, picks a row there with `choose`, and then taps the button that makes the piece.
 * Expected prices come from the client's own UpgradeTable, not from numbers written here. The
 * server does the work and answers later, so results are waited for before they are compared.
 */
#include "client/data/ResGame.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/inventory/Inventory.h"
#include "client/net/Cmd_Message.h"
#include "client/net/ParkService.h"
#include "client/shop/StoreScreen.h"
#include "client/texts/inventory.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/upgrades/UpdateDlg.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"
#include "tests/client/bytes.h"
#include "tests/plays/Play.h"
#include "tests/plays/Relay.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

constexpr int16_t kLittleStar = 1, kStar = 2, kComet = 424;
const std::string kDlg = "/Canvas/PanelOut/UpdateDlgScr/", kItem = kDlg + "BackGround_Item/",
                  kMake = kItem + "Background_Da/BtnGhep",
                  kCells = "/Canvas/PanelDialog/StoreScr/MenuChucNang/BgStore/ScrollViewTab/Content/";

struct Upgrades : Play {
  Upgrades() {
    create("Lan");
    // With luck at 100 attempts succeed, which lets the tests below expect exact numbers of
    // stones.
    server->command("luck 100");
  }
  static int rocks(int16_t id) { return Inventory::gI().numItemInventoryByIdInfo(id, ItemInventory::ROCK); }
  // The inventory arrives apart from the dialog, and a store opened before it would lack its rows.
  // The wait needs at least one little star, so a test that uses them all up cannot open the smith
  // again.
  void open(int kind) {
    server->command("smith " + std::to_string(kind));
    waitFor("the smith", [] { return UpdateDlg::gI().IsCurrent(); });
    waitFor("the inventory", [] { return rocks(kLittleStar) > 0; });
  }
  // The store must be open already. The first tap selects the row, and the second one hits the
  // button that belongs to it; the steps between let the list settle.
  void choose(int row) {
    expect("step 20");
    expect("tap " + kCells + "Row " + std::to_string(row));
    expect("step 20");
    expect("tap " + kCells + "Row " + std::to_string(row) + "/BtnMua");
    expect("step 20");
  }
};

TEST_F(Upgrades, eachOneNamesWhatItCosts) {
  // The two tables hold different types of formulas, hence the generic parameter.
  const auto check = [&](int kind, const auto& formulas) {
    open(kind);
    int row = 0;
    for (const auto& each : formulas) {
      // A formula without any price has no row in the store, so `row` must not move on. If the
      // second of three has none, the third one is row 1.
      if (each->priceXu == -1 && each->priceGem == -1) continue;
      expect("tap " + kItem + "ImgItem");
      choose(row++);
      for (const auto& [line, price] : {std::pair("Xu", each->priceXu), {"Luong", each->priceGem}}) {
        const std::string path = kDlg + "Money/" + line;
        // A price of 0 or -1 is not shown as a number: its whole line must be inactive.
        if (price > 0)
          EXPECT_EQ(expect("text " + path + "/Bg/numMoney"), ResGame::convertMoneyToString(price)) << row;
        else
          EXPECT_EQ(expect("active " + path), "false") << row;
      }
    }
    // If all formulas were passed over, the loop would have checked nothing and still succeeded.
    EXPECT_GT(row, 0);
    expect("tap " + kDlg + "BtnBack");
    expect("wait 10 screen=HouseScr");
  };
  const UpgradeTable& table = *GameData::gI().upgrades;
  check(0, table.listFormulaUpdataRock);
  check(1, table.listFormulaUpdateItem);
}

TEST_F(Upgrades, threeLittleStonesBecomeALargeOneByHandAndByThemselves) {
  open(0);
  // Nothing is chosen yet, so this only brings up the hint to choose a stone.
  expect("tap " + kMake);
  EXPECT_EQ(InfoPopup::gI().txtInfo->text(), MyTT::ChuaChonDaNangCap);
  tapOk();
  expect("tap " + kItem + "ImgItem");
  choose(0);
  const int32_t coins = Canvas::gI().purse.money1;
  const int32_t price = GameData::gI().upgrades->getUpdateRockInfo(kStar)->priceXu;
  expect("tap " + kMake);
  // Tapped again while the first attempt is under way. The sums below allow for one attempt only.
  expect("tap " + kMake);
  tapOk();
  // Stones and balance are awaited separately, as one may arrive before the other.
  waitFor("the stones", [] { return rocks(kStar) == 1; });
  waitFor("the balance", [=] { return Canvas::gI().purse.money1 != coins; });
  // Lan begins with 30, and one star takes three of them.
  EXPECT_EQ(rocks(kLittleStar), 27);
  EXPECT_EQ(Canvas::gI().purse.money1, coins - price) << "a second tap is not a second attempt";

  expect("tap " + kDlg + "BtnAuto");
  // The popup begins at one attempt, and 2 are added. Three more stars take nine stones: 27 become
  // 18.
  InfoPopup::gI().BtnAdd_Click(2);
  tapOk();
  waitFor("three more", [] { return rocks(kStar) == 4; });
  // Long enough to show that it stops by itself after the attempts that were asked for.
  expect("step 300");
  EXPECT_EQ(rocks(kStar), 4);
  EXPECT_EQ(rocks(kLittleStar), 18);
}

TEST_F(Upgrades, goOnWithoutHelpersOnceTheyAreUsedUp) {
  constexpr int kAttempts = 5;
  open(0);
  expect("tap " + kItem + "ImgItem");
  choose(0);
  expect("tap " + kItem + "ImgItem/ImgBgCell/Cell_0");
  choose(2);
  const auto hasHelper = [] {
    return UpdateDlg::gI().btnSubs[0].button->object().find("Icon")->activeSelf();
  };
  EXPECT_TRUE(hasHelper());
  expect("tap " + kDlg + "BtnAuto");
  // Again one less than wanted, since the count begins at 1: 4 added makes 5.
  InfoPopup::gI().BtnAdd_Click(kAttempts - 1);
  tapOk();
  waitFor("all of them", [] { return rocks(kStar) == kAttempts; });
  EXPECT_FALSE(hasHelper()) << "its place is empty";
}

TEST_F(Upgrades, anAnswerThatNeverComesLeavesAWayOut) {
  open(0);
  expect("tap " + kItem + "ImgItem");
  choose(0);
  // The attempt is left without an answer, so the dialog is still waiting when the way back is
  // tapped.
  server->command("ignore -85");
  expect("tap " + kMake);
  expect("step 400");
  expect("tap " + kDlg + "BtnBack");
  expect("wait 5 screen=HouseScr");
}

// Before the server has answered, and while the stones still fly.
TEST_F(Upgrades, whoGoesBackEarlyReadsHowItEndedAndCanBeginAnew) {
  // In the first round the server sleeps and cannot answer before he leaves. In the second the
  // answer is there, but the dialog has not shown its end.
  for (const bool isAnswered : {false, true}) {
    open(0);
    expect("tap " + kItem + "ImgItem");
    choose(0);
    isAnswered ? delayLine(0) : sleep(true);
    expect("tap " + kMake);
    if (isAnswered) waitFor("the answer", [] { return !Session::Game().orders.areUnderWay(); });
    expect("tap " + kDlg + "BtnBack");
    expect("wait 5 screen=HouseScr");
    // Only now can the answer come, and it finds him in the house instead of at the smith's.
    if (!isAnswered) sleep(false);
    expect("wait 5 popup=InfoPopup");
    EXPECT_EQ(InfoPopup::gI().txtInfo->text(), "It worked!");
    tapOk();
  }
  // Nothing of the two attempts that were left early may stand in the way of a third.
  open(0);
  expect("tap " + kItem + "ImgItem");
  choose(0);
}

TEST_F(Upgrades, rentedClothesAreNotMadeIntoOthers) {
  constexpr int16_t kCherryWaves = 411;
  server->command("to Lan lend " + std::to_string(kCherryWaves) + " 600000");
  open(1);
  expect("tap " + kItem + "ImgItem");
  choose(0);
  expect("tap " + kMake);
  expect("wait 10 popup=InfoPopup");
  // Only the beginning is compared; the text goes on after it.
  EXPECT_EQ(InfoPopup::gI().txtInfo->text().find("You have only rented this"), 0);
}

TEST_F(Upgrades, aRockInAShirtSparklesForEverybody) {
  Bot minh("Minh");
  minh.enter(server->gamePort());
  goTo(13);
  minh.join(13);
  constexpr int16_t kTee = 342;
  std::vector<int16_t> worn;
  // The request takes all that is worn, so the other pieces are passed on as they are and only the
  // tee gives way to the comet shirt.
  for (const auto& each : Mirel::own()->clothes.listPart)
    worn.push_back(each->idPart == kTee ? kComet : each->idPart);
  ParkService::gI().requestUpdateCurPartItemMirel(worn);
  waitFor("the shirt", [] { return Mirel::own()->clothes.getSeriByID(kComet) != nullptr; });
  const auto shirt = Mirel::own()->clothes.getSeriByID(kComet);
  // Takes the news of the new shirt out of Minh's way, so that the wait further down can only be
  // met by the news of the stone.
  minh.wait(Cmd_Message::CHANGE_CLOTH_MIREL);

  open(4);
  expect("tap " + kItem + "ImgItem");
  int row = 0;
  // Rows carry no id, so the shirt is found by the name in its info popup. The popup is closed
  // before the next row is tapped.
  while (row < StoreScreen::gI().tabContent->count()) {
    expect("tap " + kCells + "Row " + std::to_string(row) + "/BtnInfo");
    const bool isIt = expect("text /Canvas/PanelPopup/InfoItemPopup/Bg/NameItem") == "Comet Tee";
    expect("tap /Canvas/PanelPopup/InfoItemPopup");
    if (isIt) break;
    ++row;
  }
  choose(row);
  expect("tap " + kItem + "Background_Da/Image/Rock/Rock_0");
  choose(0);
  expect("step 100");
  expect("tap " + kMake);
  tapOk();
  EXPECT_EQ(shirt->listRock, (MyVector<int16_t>{kLittleStar}));
  EXPECT_EQ(shirt->particalUpgrade.size(), 1u);
  expect("tap " + kDlg + "BtnBack");
  expect("wait 5 screen=GameScr");
  expect("step 60");
  EXPECT_FALSE(shirt->listPartical.empty()) << "also after the dialog has closed";
  minh.wait(Cmd_Message::CHANGE_CLOTH_MIREL);

  Hud::gI().doPerformButton(MyScreen::BT_PROFILE);
  expect("wait 10 screen=ProfileScr");
  expect("tap /Canvas/PanelGeneral/ProfileScr/MenuChucNang/ListBtnTab/Content/BtnTab_2");
  expect("wait 10 screen=InventoryScr");
  expect("step 60");
  expect("tap /Canvas/PanelDialog/StoreScr/MenuChucNang/BgListBtnTab/ListBtnTab/Content/BtnTab_1");
  expect("step 60");
  int shown = 0;
  // Counts through all cells, so a stone drawn on a wrong piece would be noticed as well.
  StoreScreen::gI().tabContent->object().visit([&](Object& each) { shown += each.name == "Rock_0"; });
  EXPECT_EQ(shown, 1) << "its cell tells of it";
}

// Of a kind that only another server knows.
TEST_F(Upgrades, theTextOfAnyResultIsRead) {
  Relay().tell(Cmd_Message::UPGRADE_ITEM, ::bytesOf("14 01 'It shines now.'"));
  EXPECT_EQ(InfoPopup::gI().txtInfo->text(), "It shines now.");
}

TEST_F(Upgrades, aPieceOfClothingBecomesAnotherOneWithBoughtStardust) {
  constexpr int16_t kStardust = 103, kPlain = 411, kBetter = 412;
  server->command("to Lan give part " + std::to_string(kPlain));
  server->command("smith 2");
  expect("wait 5 screen=RockShop");
  waitFor("the inventory", [] { return rocks(kLittleStar) > 0; });
  const int dust = rocks(kStardust);
  const int32_t coins = Canvas::gI().purse.money1;
  const int last = StoreScreen::gI().tabContent->count() - 1;
  const std::string cell = kCells + "Row " + std::to_string(last);
  // The list keeps objects only for rows near the view, so the last one must be scrolled to before
  // it can be tapped.
  StoreScreen::gI().tabContent->scrollToRow(last);
  expect("step 20");
  expect("tap " + cell);
  StoreScreen::gI().tabContent->scrollToRow(last);  // to the button below it
  expect("step 20");
  expect("tap " + cell + "/BtnMua");
  expect("wait 5 popup=BuyManyPopup");
  expect("tap /Canvas/PanelPopup/BuyManyPopup/Bg/NhapSoLuong/SoLuong");
  expect("type 10");
  expect("tap /Canvas/PanelPopup/BuyManyPopup/Bg/NhapSoLuong/Prices/Xu");
  // Counted from what was there before, as Lan may own some stardust already.
  waitFor("the stardust", [&] { return rocks(kStardust) == dust + 10; });
  waitFor("the balance", [=] { return Canvas::gI().purse.money1 != coins; });
  const int32_t price = GameData::gI().upgrades->getMaterialUpdateInfo(kStardust)->priceXu;
  EXPECT_EQ(Canvas::gI().purse.money1, coins - 10 * price);
  tapOk();  // they are his
  expect("step 60");
  expect("tap /Canvas/PanelDialog/StoreScr/BtnBack");
  expect("wait 5 screen=HouseScr");

  open(1);
  expect("tap " + kItem + "ImgItem");
  choose(0);
  expect("tap " + kMake);
  expect("step 30");
  tapOk();
  waitFor("the better one", [] { return Inventory::gI().getPiece(kBetter) != nullptr; });
  // The old piece is used up, not kept beside the new one.
  EXPECT_FALSE(Inventory::gI().getPiece(kPlain));
}

}  // namespace
