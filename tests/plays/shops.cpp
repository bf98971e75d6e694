/*
 * Plays the shops from the door to the purse: goods are tried on, bought, rented, ordered at a
 * table or gathered in a basket, and each way out has to lead back to a usable place. Tests mostly
 * go in by enter() or by a server command, wait in isInside() or for a screen, and then compare
 * coins() and the clothes of own() and figure(). own() is the player, figure() the one who tries
 * things on; the two must stay apart until something is paid. Where the order of messages matters,
 * a relay or a cut connection stands between client and server.
 */
#include "client/base/maps.h"
#include "client/cars/CarObj.h"
#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/tables/SuportShopTable.h"
#include "client/home/HouseScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/shop/ItemKitDiag.h"
#include "client/shop/SelectedTypeMoneyBuy.h"
#include "client/shop/ShopScr.h"
#include "client/shop/StoreScreen.h"
#include "client/shop/SuportShopScr.h"
#include "client/shop/TypeLayer.h"
#include "client/texts/buying.h"
#include "client/texts/money.h"
#include "client/texts/shop.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "client/world/ChairObj.h"
#include "client/world/Figure.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/loadingView.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"
#include "server/Reply.h"
#include "tests/plays/Play.h"
#include "tests/plays/Relay.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

// In shop 1 the jacket lies in row 0 and the hoodie in row 1; the tests tap those rows and expect
// these parts.
constexpr int16_t kJacket = 421, kHoodie = 422;

struct Shops : Play {
  Shops() {
    create("Lan");
    goTo(maps::kStreet);
  }
  // The kind of shop is set before the door is taken, and the call returns only when goods and
  // figure can be used.
  void enter(int shop) {
    ShopScr::gI().setTypeShop(shop);
    GameScr::gI().doJoin("shop");
    isInside();
  }
  void isInside() {
    waitFor("the shop", [] { return ShopScr::gI().IsCurrent(); });
    // The cast gives null for another dialog and for none at all, so both count as not seen.
    const auto isListSeen = [] {
      const auto* const store = dynamic_cast<StoreScreen*>(Canvas::gI().currentDialog);
      return store && store->objDialog->active();
    };
    // Checked at the moment the shop becomes the current screen: the goods must not show while the
    // loading message is still up.
    EXPECT_FALSE(MsgPopup::gI().isOpen && isListSeen()) << "before the room that it belongs to";
    expect("wait 10 popup=none");
    EXPECT_TRUE(isListSeen());
    // Shops for pets have no figure. There petInfo tells that something is on show.
    waitFor("whoever tries things on", [] {
      return ShopScr::gI().defaultMirel ? ShopScr::gI().defaultMirel->isShown()
                                        : PetManager::gI().petInfo != nullptr;
    });
  }
  void openTab(int tab) {
    expect("tap " + store + "MenuChucNang/BgListBtnTab/ListBtnTab/Content/BtnTab_" + std::to_string(tab));
  }
  void tapCell(int row) { expect("tap " + cells + "Row " + std::to_string(row)); }
  // The second argument names the price button: Aweek, Amonth or Forever. It returns with the
  // answer still open, so the caller can read message() and has to close it with tapOk().
  void buy(int row, const std::string& rent) {
    tapCell(row);
    expect("tap " + cells + "Row " + std::to_string(row) + "/BtnMua");
    expect("tap " + popup + "Bg/BgBot/" + rent + "/Btn");
    expect("wait 10 popup=InfoPopup");
  }
  static std::string message() { return InfoPopup::gI().txtInfo->text(); }

  static Mirel& own() { return *Mirel::own(); }
  // Valid only while a shop with a figure is open, since defaultMirel is null after leaving and in
  // shops for pets.
  static Mirel& figure() { return ShopScr::gI().defaultMirel->mirel(); }
  static bool wears(const Mirel& who, int16_t part) { return who.clothes.getSeriByID(part) != nullptr; }
  static int32_t coins() { return Canvas::gI().purse.money1; }

  const std::string store = "/Canvas/PanelDialog/StoreScr/", popup = "/Canvas/PanelPopup/ItemTabPopup/";
  const std::string cells = store + "MenuChucNang/BgStore/ScrollViewTab/Content/";
};

TEST_F(Shops, aJacketIsTriedOnPaidAndWornBeforeTheDoor) {
  const Object* door = nullptr;
  // Several doors may share the name, so the type of shop decides as well. Only direct children of
  // the map are searched.
  for (auto& each : Load::gI().mapObject->children())
    if (each->name == "shop" && each->need<TypeLayer>().typeDetail == 1) door = each.get();
  ASSERT_TRUE(door);
  const Vec3 place = door->position();
  GameScr::gI().posJoin = Vec3(0);
  own().setPosition(place + Vec3(6, 0, 40));
  expect("wheel 4");
  expect("step 200");  // the camera follows
  // The camera is measured from the player, so the view can be compared after the visit even if
  // she comes out at a slightly different spot.
  const auto view = [] { return CameraPlayer::gI()->object().position() - own().GetPosition(); };
  const Vec3 chosen = view();
  enter(1);
  const int32_t before = coins();
  tapCell(1);
  EXPECT_TRUE(wears(figure(), kHoodie));
  // The jacket takes the place of the hoodie on the figure instead of lying over it, and the
  // player's own clothes stay as they are.
  tapCell(0);
  EXPECT_TRUE(wears(figure(), kJacket) && !wears(figure(), kHoodie));
  EXPECT_FALSE(wears(own(), kJacket));
  expect("tap " + store + "MenuChucNang/BgStore/BtnReset");
  EXPECT_FALSE(wears(figure(), kJacket));
  waitFor("the figure", [] { return ShopScr::gI().defaultMirel->isShown(); });

  constexpr int32_t kMonth = 1'200;
  buy(1, "Amonth");
  EXPECT_EQ(message(), MyTT::banDaMuaVatPhamThanhCong);
  EXPECT_TRUE(wears(own(), kHoodie));
  // The price is already gone when the success is shown. The second look, 20 steps later, would
  // catch a price taken off twice once the balance from the server arrives.
  EXPECT_EQ(coins(), before - kMonth);
  expect("step 20");
  EXPECT_EQ(coins(), before - kMonth) << "the true balance follows";
  tapOk();
  expect("tap " + store + "BtnBack");
  arrive(maps::kStreet);
  EXPECT_LT(glm::distance(own().GetPosition(), place), 70);
  expect("step 200");
  EXPECT_LT(glm::distance(view(), chosen), 1);
  EXPECT_FALSE(ShopScr::gI().defaultMirel);
  EXPECT_TRUE(own().gameObj->active() && wears(own(), kHoodie));
}

TEST_F(Shops, aVoucherLowersWhatIsShownAndExactlyThatIsPaid) {
  enter(1);
  const int32_t before = coins();
  tapCell(1);
  expect("tap " + cells + "Row 1/BtnMua");
  const std::string vouchers = popup + "Voucher/Viewport/Content";
  waitFor("the vouchers", [&] { return expect("children " + vouchers) != ""; });
  expect("tap " + vouchers + "/Voucher_10");
  // The hoodie's 450 less a quarter is 337.5, and 338 is shown. The same 338 has to leave the
  // purse below.
  EXPECT_EQ(expect("text " + popup + "Bg/BgBot/Aweek/Price/Text"), "338");
  SelectedTypeMoneyBuy::gI().setVoucher(kJacket, {});  // comes late, for another thing
  EXPECT_EQ(expect("text " + popup + "Bg/BgBot/Aweek/Price/Text"), "338");
  expect("tap " + popup + "Bg/BgBot/Aweek/Btn");
  expect("wait 10 popup=InfoPopup");
  expect("step 20");
  EXPECT_EQ(coins(), before - 338);

  // An answer about vouchers that arrives after the window was closed must not open it again.
  SelectedTypeMoneyBuy::gI().setVoucher(kHoodie, {{10, 25}});  // nothing is open
  EXPECT_FALSE(SelectedTypeMoneyBuy::gI().isCurrent());
  tapOk();
  tapCell(2);
  expect("tap " + cells + "Row 2/BtnMua");
  EXPECT_EQ(expect("text " + popup + "Bg/BgBot/Aweek/Price/Text"), "250");
  // Waits until some voucher is listed. Otherwise the used one could be missing just because the
  // list had not come yet.
  waitFor("the other voucher", [&] { return expect("children " + vouchers) != ""; });
  EXPECT_EQ(expect("exists " + vouchers + "/Voucher_10"), "false") << "it was used";
}

TEST_F(Shops, whatOneHasForEverIsNotSoldAgain) {
  server->command("to Lan give part " + std::to_string(kJacket));
  enter(1);
  // A thing counts as owned when its price has turned into that word and a tap on it brings up no
  // button for buying.
  const auto isOwned = [this](int row) {
    const std::string cell = cells + "Row " + std::to_string(row);
    expect("wait 10 text " + cell + "/Price/Text " + MyTT::owned);
    tapCell(row);
    return expect("active " + cell + "/BtnMua") == "false";
  };
  EXPECT_TRUE(isOwned(0)) << "as a present";
  // A week's rent doesn't make it owned: the price of 450 is still there and the hoodie can be
  // bought for ever.
  buy(1, "Aweek");
  tapOk();
  expect("step 20");
  EXPECT_EQ(expect("text " + cells + "Row 1/Price/Text"), "450");
  expect("tap " + cells + "Row 1/BtnMua");
  expect("tap " + popup + "Bg/BgBot/Forever/Btn");
  tapOk();
  EXPECT_TRUE(isOwned(1));
}

TEST_F(Shops, whoCannotPayIsToldAndGoesOn) {
  // Takes nearly everything before the shop is entered, so before is the small rest, and a refused
  // purchase has to leave exactly that.
  server->command("to Lan money 1 -49900");
  expect("step 20");
  enter(1);
  const int32_t before = coins();
  buy(1, "Forever");
  EXPECT_NE(message(), MyTT::banDaMuaVatPhamThanhCong);
  EXPECT_EQ(coins(), before);
  EXPECT_FALSE(wears(own(), kHoodie));
  tapOk();

  // The other gender gets a figure of its own, which has to be waited for before it is looked at.
  // Its goods can be tapped, but not bought.
  expect("tap " + store + "Gender/BtnFemale");
  waitFor("a girl", [] { return ShopScr::gI().defaultMirel->isShown(); });
  EXPECT_EQ(figure().gender, Base::GIRL);
  tapCell(0);
  EXPECT_EQ(expect("active " + cells + "Row 0/BtnMua"), "false") << "one can only look";
}

TEST_F(Shops, everyWayOutLeadsSomewhere) {
  server->command("shop 3 1");  // opened by the server
  isInside();
  expect("tap " + store + "BtnBack");
  arrive(maps::kStreet);
  enter(1);
  expect("key back");
  arrive(maps::kStreet);
  enter(1);
  ParkService::gI().doJoin(maps::kPark, -1, Vec3(0));  // as somebody who is called away
  expect("wait 10 popup=MsgPopup");
  arrive(maps::kPark);

  constexpr int kClosed = 12;
  // Pretends that the player came from a place that takes nobody in. Going back is then refused,
  // and after the message the map has to open instead of leaving her nowhere.
  Load::gI().mapCurrent = kClosed;
  enter(1);
  expect("tap " + store + "BtnBack");
  waitFor("the refusal", [] { return InfoPopup::gI().isCurrent(); });
  tapOk();
  expect("wait 10 screen=MiniMapScr");
}

// Pages lie over the goods, wheels over the screen, and other shops end all that this one has borrowed.
TEST_F(Shops, isThereAgainBehindWhateverTheServerHasOpenedOverIt) {
  for (const std::string shop : {"shop 3 1", "shop 2 3 3 5", "shop 1 3 3 5", "basket", "smith 2"}) {
    server->command(shop);
    expect("wait 10 dialog=StoreScreen");
    expect("wait 10 popup=none");
    const std::string screen = driver().state("screen");
    // The smith stays at his first tab; the others go to their second, so that coming back to tab
    // 0 by default would be noticed.
    const int tab = shop == "smith 2" ? 0 : 1;
    if (tab > 0) openTab(tab);
    const int goods = StoreScreen::gI().tabContent->count();
    for (const std::string over :
         {"tabs 1", "shop 0 0 1", "roulette 3", "wheel", "smith 0", "prizes", "MoneyScr"}) {
      SCOPED_TRACE(over + " over " + screen);
      over == "MoneyScr" ? expect("open " + over) : server->command(over);
      // Some of these open as a dialog and others as a screen, so a change in either one shows
      // that the server's page has come.
      waitFor("that", [&] {
        return driver().state("dialog") != "StoreScreen" || driver().state("screen") != screen;
      });
      expect("step 5");
      expect("key back");
      expect("wait 5 dialog=StoreScreen");
      EXPECT_EQ(driver().state("screen"), screen);
      EXPECT_EQ(expect("active " + store), "true");
      // Being visible again isn't enough: the tab and the number of goods must be those from
      // before, not what the other page has left behind.
      EXPECT_EQ(StoreScreen::gI().indexTab(), size_t(tab));
      EXPECT_EQ(StoreScreen::gI().tabContent->count(), goods);
    }
    expect("tap " + store + "BtnBack");
    expect("wait 10 screen=GameScr");
    expect("wait 10 popup=none");
    expect("step 10");
    EXPECT_EQ(driver().state("dialog"), "none");
  }
}

TEST_F(Shops, isThereAgainUnderAWheelThatAnotherShopHadCovered) {
  // The three are stacked in this order, and the back key takes them off from the top: the smith
  // gives way to the wheel, the wheel to the basket's goods, and those to the street.
  for (const auto& [opened, screen] :
       {std::pair("basket", "SuportShopScr"), {"roulette 3", "RouletScr"}, {"smith 2", "RockShop"}}) {
    server->command(opened);
    expect("wait 10 screen=" + std::string(screen));
    expect("step 5");
  }
  for (const std::string state : {"screen=RouletScr", "dialog=StoreScreen", "screen=GameScr"}) {
    expect("key back");
    expect("wait 5 " + state);
    expect("step 5");
  }
}

TEST_F(Shops, leadBackToTheStreetThroughOneAnother) {
  for (const auto& [shop, screen] :
       {std::pair("shop 2 3 3 5", "ShopHouseItemKit"), {"shop 3 1", "ShopScr"}}) {
    server->command(shop);
    expect("wait 10 screen=" + std::string(screen));
    expect("wait 10 popup=none");
    // A message is open when the same shop arrives once more. It has to survive that until the
    // player has tapped it away.
    server->command("popup 0 Yours now");
    expect("wait 5 popup=InfoPopup");
    server->command(shop);  // once more, as behind a purchase
    expect("step 50");
    EXPECT_EQ(driver().state("popup"), "InfoPopup") << "unread";
    tapOk();
  }
  // The second shop was opened out of the first, yet one press of the button leads to the street
  // and not to the first shop.
  isInside();
  expect("tap " + store + "BtnBack");
  arrive(maps::kStreet);
}

TEST_F(Shops, whoIsInvitedHomeFromAShopStaysThere) {
  Bot nam("Nam");
  nam.enter(server->gamePort());
  for (const auto& [way, screen] : {std::pair("shop", "ShopScr"), {"shopCustom", "ShopHouseItemKit"}}) {
    ItemKitDiag::gI().listIDTabSell = {3};
    GameScr::gI().doJoin(way);
    expect("wait 10 screen=" + std::string(screen));
    expect("wait 10 popup=none");
    server->command("unanswered");
    nam.park.askToHome(own().ID, 0, 0);
    tapOk();
    expect("wait 10 screen=HouseScr");
    expect("wait 10 popup=none");
    // Gives anything from the shop that is still under way time to arrive. It must not pull the
    // player out of the house she was invited to.
    expect("step 100");
    EXPECT_NE(expect("state").find("screen=HouseScr"), std::string::npos) << way;
    EXPECT_EQ(HouseScr::gI().HouseOnwer, nam.id);
    goTo(maps::kStreet);
  }
}

// After the answer was lost, the thing is there and was paid once, or neither.
TEST_F(Shops, aLostConnectionCostsNothingTwice) {
  enter(1);
  const int32_t before = coins();
  tapCell(1);
  expect("tap " + cells + "Row 1/BtnMua");
  // Sends the purchase directly and cuts the line right behind it, so the test can't know whether
  // the server still got it.
  GlobalService::gI().sendVoucher(1, kHoodie, 2, -1);
  dropConnection();
  EXPECT_EQ(expect("state").find("dialog=StoreScreen"), std::string::npos);
  EXPECT_FALSE(ShopScr::gI().defaultMirel);
  // Either outcome is allowed, but thing and price go together: with the hoodie 450 are gone,
  // without it nothing is.
  EXPECT_EQ(coins(), wears(own(), kHoodie) ? before - 450 : before);
}

TEST_F(Shops, aShopWithoutGoodsIsLeftAtOnce) {
  server->command("shop 3 14");
  // The list of goods is never seen here, so the server's log is what shows that the shop was
  // asked for before the way back is checked.
  waitFor("the shop",
          [this] { return server->command("log 20").find("kind=0 shop=14") != std::string::npos; });
  arrive(maps::kStreet);
  expect("wait 10 screen=GameScr");
}

TEST_F(Shops, aPetIsSeenAtTheFirstTapAndBought) {
  constexpr int16_t kMochi = 2;
  enter(7);
  const int32_t before = coins();
  tapCell(1);
  ASSERT_TRUE(PetManager::gI().petInfo);
  EXPECT_EQ(PetManager::gI().petInfo->IDinfo, kMochi);
  expect("step 60");
  expect("tap " + cells + "Row 1/BtnMua");
  tapOk();
  // mainPet() may still give null right after the purchase; the wait goes on until the pet that
  // follows the player is the one bought.
  waitFor("the pet", [] {
    const Pet* const pet = PetManager::gI().mainPet(own(), PetManager::Kind::Pets);
    return pet && pet->IDinfo == kMochi;
  });
  expect("step 20");
  EXPECT_EQ(coins(), before - 1'500);
}

TEST_F(Shops, babiesTryOnWhatFitsThem) {
  constexpr int16_t kSpikes = 602;
  enter(9);
  expect("step 100");
  tapCell(1);
  expect("step 100");
  const auto& parts = PetManager::gI().petInfo->clothes.listPart;
  EXPECT_TRUE(std::ranges::any_of(parts, [](const auto& each) { return each->idPart == kSpikes; }));
}

TEST_F(Shops, whoSitsDownInTheCafeOrders) {
  GameScr::gI().doJoin("cafe");
  arrive(maps::kCafe);
  expect("step 150");
  const int32_t before = coins();
  const std::string card = "/Canvas/PanelDialog/FoodShop/BgStore/";
  const auto sitDown = [] { own().SetActionItem(*Load::gI().getChairObj(0), 0, "sofa"); };
  const auto askWaiter = [] {
    constexpr int32_t kWaiter = 2'000'000'031;
    GlobalService::gI().actionWithNPC(kWaiter, 1, 0, 0, -1, -1);
  };
  // The player is still walking to the chair here. The card is opened and closed on the way, and
  // the waiter must still treat her as not seated.
  sitDown();
  waitFor("the way to the chair", [] { return own().isWaitMove; });
  expect("open FoodShopPopup");
  expect("tap " + card + "BtnBack");
  askWaiter();
  expect("wait 5 popup=InfoPopup");
  EXPECT_EQ(message(), "Have a seat at one of the tables, the menu is there.") << "he stands for all";
  expect("tap /Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight");

  // The second time she arrives, and the card opens without being asked for.
  sitDown();
  waitFor("the menu card",
          [this] { return expect("state").find("dialog=FoodShopPopup") != std::string::npos; });
  expect("tap " + card + "BtnBack");
  expect("wait 5 dialog=none");
  const auto drinks = [] {
    constexpr int16_t kGlass = 523;
    return own().clothes.getSeriByID(kGlass) != nullptr;
  };
  for (int cups = 1; cups <= 2; ++cups) {
    askWaiter();
    expect("wait 5 dialog=FoodShopPopup");
    expect("tap " + card + "ScrollView/Content/Row 0");
    // For the first cup the purse must fall below before, for the second below before - 40.
    // Without the part for earlier cups the second wait would end at once.
    waitFor("the coffee", [&] { return coins() < before - 40 * (cups - 1); });
    EXPECT_EQ(coins(), before - 40 * cups);
    waitFor("the news", [] { return UIQuickMsgPopup::toast()->content->text() == "On its way: Milk Tea"; });
    // Both cups bring the same news, so the text is emptied; otherwise the old one would pass for
    // the second.
    UIQuickMsgPopup::toast()->content->setText("");
    expect("wait 5 dialog=none");  // nothing covers the waiter
    EXPECT_EQ(driver().state("popup"), "none");
    expect("step 50");
    EXPECT_TRUE(own().isSitOnSomeThing());
    // A cup is finished only when the glass is in the hand and the order is closed, so the next
    // one isn't asked for while this one is still on its way.
    waitFor("the waiter", [&] { return drinks() && !own().food.isOrderFood; });
  }
  GameScr::gI().doJoin("mapsv11");
  arrive(maps::kStreet);
  EXPECT_LT(glm::distance(own().GetPosition(), Load::gI().mapObject->find("cafe/posJoin")->position()), 20);
}

TEST_F(Shops, aBasketIsFilledThinnedOutAndPaid) {
  constexpr int16_t kBalloons = 11, kConfetti = 13;
  server->command("basket");
  waitFor("the shop", [] { return SuportShopScr::gI().IsCurrent(); });
  const int32_t before = coins();
  tapCell(0);  // the small party is chosen already: it is taken out
  openTab(1);
  // Two balloons are entered by hand; for the next thing the amount that the keyboard offers is
  // accepted.
  tapCell(0);
  expect("tap /Canvas/PanelPopup/KeyBoardPopup/Bg/Number");
  expect("type 2");
  expect("tap /Canvas/PanelPopup/KeyBoardPopup/Bg/BtnCenter");
  tapCell(1);
  expect("tap /Canvas/PanelPopup/KeyBoardPopup/Bg/BtnCenter");
  tapCell(2);  // the server has put it in
  expect("step 30");
  expect("tap " + store + "BtnCommand");
  const std::string basket = "/Canvas/PanelPopup/SupportPopup/Bg/";
  expect("step 50");
  // Two balloons at 200 are 400, and the thing in row 1 makes up the other 600. Taking that row
  // out leaves 400; the entry that the server put in can't be removed.
  EXPECT_EQ(expect("text " + basket + "Control/Coin/Bg/Text"), "1.000");
  EXPECT_EQ(expect("active " + basket + "ScrollView/Content/Row 2/BtnRemove"), "false");
  expect("tap " + basket + "ScrollView/Content/Row 1/BtnRemove");
  EXPECT_EQ(expect("text " + basket + "Control/Coin/Bg/Text"), "400");
  expect("tap " + basket + "Bot/BtnRight");
  waitFor("the payment", [&] { return coins() < before; });
  EXPECT_EQ(coins(), before - 400);
  const std::string sent = server->command("log 3");
  // What was sent has to name both the balloons and the server's own entry, although only the
  // balloons add to the price.
  EXPECT_NE(sent.find(std::to_string(kBalloons)), std::string::npos) << sent;
  EXPECT_NE(sent.find(std::to_string(kConfetti)), std::string::npos) << sent;
  waitFor("the news", [] { return UIQuickMsgPopup::toast()->content->text().starts_with("Everything"); });
  expect("tap " + store + "BtnCommand");
  expect("step 50");
  EXPECT_EQ(engine::driver().state("popup"), "none") << "it is empty now";
  expect("tap " + store + "BtnBack");
  expect("wait 5 screen=GameScr");
}

TEST_F(Shops, aBasketThatIsRefusedStaysFull) {
  server->command("basket");
  waitFor("the shop", [] { return SuportShopScr::gI().IsCurrent(); });
  const std::string basket = "/Canvas/PanelPopup/SupportPopup/Bg/";
  // Brings the purse below 8,200, the price of 41 balloons at 200 each, so this basket can't be
  // paid.
  server->command("money 1 -49000");  // perhaps it costs less today
  waitFor("that", [] { return coins() < 8'200; });
  const int32_t before = coins();
  tapCell(0);
  openTab(1);
  tapCell(0);
  expect("tap /Canvas/PanelPopup/KeyBoardPopup/Bg/Number");
  expect("type 41");
  expect("tap /Canvas/PanelPopup/KeyBoardPopup/Bg/BtnCenter");
  // The second round finds the same 8.200 without anything being put in again, which shows that
  // the refusal has left the basket full.
  for (int times = 0; times < 2; ++times) {
    expect("step 30");
    expect("tap " + store + "BtnCommand");
    expect("step 50");
    EXPECT_EQ(expect("text " + basket + "Control/Coin/Bg/Text"), "8.200");
    expect("tap " + basket + "Bot/BtnRight");
    expect("wait 10 popup=InfoPopup");
    EXPECT_NE(message(), MyTT::bankodutien);
    tapOk();
    bool isThrough = false;
    // The mark turns isThrough true behind what belongs to the answer. Only then is another
    // payment made, so it can't be mixed up with that answer.
    Session::Game().mark([&] { isThrough = true; });
    waitFor("all that belongs to the answer", [&] { return isThrough; });
    server->command("money 1 -100");  // something else is paid
    // A purse that falls for another reason must not empty the basket. It goes down by 100 in the
    // first round and stands 200 lower after the second.
    waitFor("that", [&] { return coins() == before - 100 * (times + 1); });
  }
}

// Nothing but the purse tells whether it is paid.
TEST_F(Shops, aBasketIsEmptyOnceItIsPaidAndNotBefore) {
  // The values are rows as well: Big is 1, and tapCell(Big) taps the second party.
  enum Party { Small, Big };  // for 2,000 coins, or 15 gems
  // Says when the new purse reaches the client: in its usual place, right behind the answer to the
  // order, or 100 steps after it.
  enum When { InTime, Late, MuchLater };
  const struct {
    const char* what;
    Party party;
    Purse purse;
    bool isPaid;
    When told = InTime;
    int32_t earned = 0;
  } cases[] = {{"one coin less", Small, {1'999, 0, 0}, false},
               {"the last coin", Small, {2'000, 0, 0}, true},
               {"one gem less", Big, {0, 14, 0}, false},
               {"the last gem", Big, {0, 15, 0}, true},
               {"locked gems, too", Big, {0, 7, 8}, true},
               {"told right behind the answer", Small, {2'000, 0, 0}, true, Late},
               {"told long after the answer", Small, {2'000, 0, 0}, true, MuchLater},
               {"while a harvest is sold", Small, {2'000, 0, 0}, true, InTime, 5'000}};
  const Purse& purse = Canvas::gI().purse;
  Relay relay;
  // Slows the line so that the second tap below falls into the time when the order is still
  // unanswered.
  delayLine(150);
  for (const auto& [what, party, has, isPaid, told, earned] : cases) {
    // The server is told differences, not amounts: with 5,000 in the purse and 1,999 wanted, it
    // gets -3,001. Kinds that already fit are left out.
    const std::pair<int, int32_t> changes[] = {
        {1, has.money1 - purse.money1}, {2, has.money2 - purse.money2}, {3, has.money3 - purse.money3}};
    for (const auto& [kind, change] : changes)
      if (change) server->command("money " + std::to_string(kind) + ' ' + std::to_string(change));
    const auto isFilled = [&] {
      return purse.money1 == has.money1 && purse.money2 == has.money2 && purse.money3 == has.money3;
    };
    // The purse has to be right before the relay is given its rule, or that rule would also hold
    // back or change the messages that fill it.
    waitFor("the purse", isFilled);
    Relay::Said late;
    // Takes the message apart and builds it again with the same fields in the same order, changing
    // only the coins. With 5,000 earned, a purse of 2,000 ends higher than before although 2,000
    // were paid, so the balance alone can't tell.
    relay.says[Cmd_Message::ON_MONEY] = [&late, isLate = told != InTime, earned = earned](BytesView data) {
      myReader in(data);
      const int8_t kind = in.ReadSByte();
      const int32_t amount = in.ReadInt();
      const int16_t action = in.ReadShort();
      const int32_t coins = in.ReadInt() + earned, gems = in.ReadInt(), locked = in.ReadInt();
      Relay::Said said{{Cmd_Message::ON_MONEY, server::Reply(Cmd_Message::ON_MONEY)
                                                   .b(kind)
                                                   .i(amount)
                                                   .s(action)
                                                   .i(coins)
                                                   .i(gems)
                                                   .i(locked)
                                                   .payload()}};
      // The swap keeps the message in late and leaves in said what late held, at first nothing, so
      // the client hears nothing for now.
      if (isLate) late.swap(said);
      return said;
    };
    server->command("basket");  // the small party is chosen already
    waitFor("the shop", [] { return SuportShopScr::gI().IsCurrent(); });
    expect("step 30");
    if (party == Big) tapCell(Big);
    expect("tap " + store + "BtnCommand");
    expect("step 50");
    expect("tap /Canvas/PanelPopup/SupportPopup/Bg/Bot/BtnRight");
    // The basket is asked for again while the first payment is under way. It must stay shut.
    expect("tap " + store + "BtnCommand");
    expect("frame 4");
    EXPECT_EQ(engine::driver().state("popup"), "none") << what << ": it would be paid twice";
    waitFor("the answer", [] { return !Session::Game().orders.areUnderWay(); });
    expect("frame 2");  // the purse may come right behind it
    // The rule refers to late, which ends with this turn of the loop, so it is removed here,
    // before the held message is passed on.
    relay.says.clear();
    if (told == MuchLater) expect("step 100");
    for (const Relay::One& each : late) relay.tell(each.command, each.data);
    if (!isPaid) tapOk();
    expect("tap " + store + "BtnCommand");
    expect("step 50");
    // The basket opens only if something is still in it: after a refusal it does, and is closed
    // again for the next case; after a payment nothing opens.
    EXPECT_EQ(engine::driver().state("popup"), isPaid ? "none" : "SuportShopPopup") << what;
    if (!isPaid) expect("key escape");
  }
}

TEST_F(Shops, whatAServerLeavesOutIsKnownAllTheSame) {
  const auto parties = GameData::gI().suportShops->getSuportShopInfo(1)->listTab.at(0);
  // With the first party off sale, the choice has to fall on the second, whose price of 15 gems is
  // then seen in the basket.
  parties.listItem.at(0)->moneyType = -1;  // the first isn't sold
  server->command("basket");
  waitFor("the shop", [] { return SuportShopScr::gI().IsCurrent(); });
  expect("step 30");
  expect("tap " + store + "BtnCommand");
  expect("step 50");
  EXPECT_EQ(expect("text /Canvas/PanelPopup/SupportPopup/Bg/Control/Gem/Bg/Text"), "15") << "the big party";
  expect("key escape");
  expect("key escape");
  expect("wait 5 screen=GameScr");

  Relay relay;
  // The vouchers arrive with the two bytes that say what they are for set to zero. They must still
  // be shown for the hoodie whose window is open.
  relay.says[Cmd_Message::VOUCHER] = [](BytesView data) {
    Bytes all(data.begin(), data.end());
    all.at(1) = all.at(2) = 0;  // what the vouchers are for
    return Relay::Said{{Cmd_Message::VOUCHER, all}};
  };
  enter(1);
  tapCell(1);
  expect("tap " + cells + "Row 1/BtnMua");
  waitFor("the vouchers", [this] { return expect("children " + popup + "Voucher/Viewport/Content") != ""; });
}

// It was paid for an hour.
TEST_F(LastingPlay, aPartyGoesOnWhenTheServerStartsAnew) {
  constexpr int kParty = 1;
  constexpr int16_t kBalloons = 11;
  const auto things = [] { return DynamicObjects::gI().listDynamicObj.size(); };
  create("Lan");
  goTo(maps::kPark);
  // The park may have movable things of its own, so the balloons are counted as three more than
  // before, both now and after the restart.
  const size_t before = things();
  GlobalService::gI().buySuportItem(std::vector<GlobalService::Count>{{kBalloons, 3}}, kParty);
  waitFor("the party", [&] { return things() == before + 3; });
  restart();
  goTo(maps::kPark);
  waitFor("the balloons", [&] { return things() == before + 3; });

  // Those still take their room.
  const int32_t coins = Canvas::gI().purse.money1;
  // 38 more would make 41 with the three that came back. The refusal shows that those are counted
  // again, and it costs nothing.
  GlobalService::gI().buySuportItem(std::vector<GlobalService::Count>{{kBalloons, 38}}, kParty);
  tapOk();
  EXPECT_EQ(Canvas::gI().purse.money1, coins);
}

TEST_F(Shops, whoTriesACarSitsInIt) {
  enter(10);
  tapCell(0);
  // The right car must be there and active, and the figure must hang below it in the scene;
  // standing beside it wouldn't do.
  waitFor("the car", [] {
    return figure().car && figure().car->IDPart == 3899 && figure().car->isActive() && figure().gameObj &&
           figure().gameObj->isBelow(figure().car->object());
  });
  expect("tap " + store + "BtnBack");
  waitFor("the street", [] { return GameScr::gI().IsCurrent(); });
  // The car belonged to the trial and must not stay behind in the street.
  EXPECT_FALSE(scene().find("/Car_3899_Lan"));
}

// However wide the screen is.
TEST_F(Shops, whoTriesThingsOnIsSeenWholeBesideThem) {
  constexpr int kClothes = 1, kCars = 10, kRaceCars = 15;
  for (const Vec2 size : {Vec2(950, 1040), Vec2(1024, 768), Vec2(1280, 720), Vec2(2340, 1080)})
    for (const int shop : {kClothes, kCars, kRaceCars}) {
      SCOPED_TRACE("shop " + std::to_string(shop) + " at " + std::to_string(int(size.x)));
      window().resize(int(size.x), int(size.y));
      enter(shop);
      expect("step 60");
      const Object& goods =
          *scene().find(store + "MenuChucNang/" + (shop == kClothes ? "BgListBtnTab" : "BgStore"));
      // The left edge of the goods is the right border of the space in which the figure can be
      // seen. For clothes the column of tabs already takes some of it, so that column is measured
      // instead.
      const float right = goods.rect()->onScreen().min.x;
      const auto isSeen = [&](Vec3 place) {
        const float x = Main::gI().camera->toScreen(place).x;
        EXPECT_TRUE(x > 0 && x < right) << x << " of " << right;
      };
      // Both sides of the head are tested, 7 units from its middle along the camera's right.
      for (const float side : {-7.f, 7.f})
        isSeen(figure().headObj->position() + Main::gI().camera->object().right() * side);
      // For cars the middle of each drawn part has to lie in that space, so a long car can't
      // disappear behind the goods.
      if (shop != kClothes)
        for (const Renderer* const part : figure().car->object().getBelow<Renderer>(false))
          isSeen(part->bounds().center());
      expect("tap " + store + "BtnBack");
      waitFor("the street", [] { return GameScr::gI().IsCurrent(); });
      goTo(maps::kStreet);
    }
}

TEST_F(Shops, theStoreOfTheRacesHasItsGateAtThePits) {
  goTo(maps::kSquare);
  const std::string gate = "/Map 17/race";
  // Puts the player near the gate and lets the view settle, because the gate is tapped in the
  // world itself and has to be in sight.
  placeOwn(scene().find(gate)->position() + Vec3(-60, 0, 20));
  expect("step 60");
  expect("tap3d " + gate);
  isInside();
}

}  // namespace
