/*
 * Plays buying and selling at stalls from both sides: Lan acts mostly through the screens, while
 * bots in the same room send their trade messages directly. A seller offers goods, names the stall
 * and opens it, which hangs up a sign; a buyer goes from the sign to the list of goods and then to
 * a question to confirm. What came of it is read from Lan's coins, the lists, the popup texts and
 * the signs. Answers come from a server, so tests wait for them before they compare. One test puts
 * a relay in between that leaves messages out.
 */
#include <algorithm>

#include "client/base/maps.h"
#include "client/characters/Place.h"
#include "client/chat/ChatPopup2.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/people/SubMenuChar.h"
#include "client/shop/StoreScreen.h"
#include "client/stalls/ShopTradePopup.h"
#include "client/stalls/ShopTradeScr.h"
#include "client/stalls/StallPricePopup.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Load.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/spaces.h"
#include "server/Reply.h"
#include "tests/plays/Play.h"
#include "tests/plays/Relay.h"
#include "tools/Bot.h"

using namespace engine;
using server::Reply;

namespace {

// Each path ends with a slash, so names of rows and buttons can be appended directly.
const std::string kStore = "/Canvas/PanelDialog/StoreScr/",
                  kCells = kStore + "MenuChucNang/BgStore/ScrollViewTab/Content/",
                  kStall = "/Canvas/PanelGeneral/ShopTradeScr/Bg/",
                  kPrice = "/Canvas/PanelPopup/StallPricePopup/Bg/";
// The kind of a trade, given first to sendShopTrade() and found as the first byte of a SHOP_TRADE
// message, where the relay test filters by it. The numbers belong to the protocol and can't be
// changed here alone.
enum { kSellable = 0, kOffer = 3, kBuy = 6 };

struct Stalls : Play {
  Stalls() {
    create("Lan");
    minh.enter(server->gamePort());
    goTo(13);
    minh.join(13);
  }
  // Ten little stones for 50 coins each.
  void openStallOf(Bot& seller) {
    // The third number is the amount and the fourth the price of one, so the whole lot costs 10 x
    // 50 = 500. The stall opens only after it has goods and a name.
    seller.global.sendShopTrade(kOffer, {2, 1, 10, 50, -1}, 0);
    seller.global.sendShopTrade("Stones! Fresh stones!");
    seller.global.activeShopTrade();
    waitFor("the sign", [] { return sign() != nullptr; });
  }
  // Whoever reads the sign and wants to buy what comes first.
  void askForTheFirst() {
    // Needs a sign, since sign() is dereferenced. It stops after the tap on the buy button and
    // leaves the question to the caller, so that a test can let something happen before the
    // answer.
    expect("step 30");
    expect("tap " + sign()->path());
    expect("wait 10 screen=ShopTradeScr");
    expect("step 20");
    expect("tap " + kCells + "Row 0");
    expect("step 20");
    expect("tap " + kCells + "Row 0/BtnMua");
  }
  // Gives the first sign it finds, whoever owns it, so tests that use it keep to one open stall at
  // a time.
  static Object* sign() {
    for (const auto& each : Main::gI().chatpopupParent->children())
      if (each->name == "ShopTradePopup") return each.get();
    return nullptr;
  }
  static int32_t coins() { return Canvas::gI().purse.money1; }

  Bot minh{"Minh"};
};

TEST_F(Stalls, oneSellsStonesAtTheOwnStall) {
  Mirel::own()->OnActionItem(0, 0, 90);
  waitFor("the bench", [] { return Mirel::own()->isSitOnSomeThing(); });
  const int32_t before = coins();  // on the way she may have caught a butterfly
  Hud::gI().doPerformButton(MyScreen::BT_SHOPTRADE);
  expect("wait 10 screen=ShopTradeScr");
  expect("step 20");
  int row = 0;
  const StoreScreen& store = StoreScreen::gI();
  for (; row < store.tabContent->count(); ++row) {
    // The list is recycled, so a row has to be scrolled into view and given two frames before its
    // text can be read. If no row says x30, row ends up equal to count() and the tap below has
    // nothing to hit.
    store.tabContent->scrollToRow(row);
    expect("frame 2");
    if (expect("text " + kCells + "Row " + std::to_string(row) + "/NumItem") == "x30") break;
  }
  expect("tap " + kCells + "Row " + std::to_string(row));
  expect("step 20");
  expect("tap " + kCells + "Row " + std::to_string(row) + "/BtnMua");
  expect("tap " + kPrice + "SoLuong/Field");
  expect("type 10");
  // 2.000 for 10 pieces means 200 each, the dot parting the thousands. One tap on BtnAdd makes it
  // 201 each and 2.010 in all, which is the price Minh has to name later.
  EXPECT_EQ(expect("text " + kPrice + "TotalPrice/Price/Text"), "2.000") << "with each letter";
  expect("tap " + kPrice + "DonGia/BtnAdd");
  EXPECT_EQ(expect("text " + kPrice + "TotalPrice/Price/Text"), "2.010");
  EXPECT_EQ(expect("text " + kPrice + "Fee/Price/Text"), "100");
  expect("tap " + kPrice + "Bot/BtnRight");
  // The fee is taken when the goods are laid out, before the stall opens.
  waitFor("the fee", [&] { return coins() == before - 100; });
  expect("tap " + kStall + "BgStoreTrade/BtnSetShop");
  tapOk();
  expect("step 30");
  EXPECT_TRUE(sign());
  for (const char* each : {"key h", "frame 2", "type i", "submit"}) expect(each);          // she calls out
  for (const char* each : {"key h", "frame 2", "key escape", "key escape"}) expect(each);  // the line closes
  expect("step 60");
  EXPECT_TRUE(sign()) << "the stall doesn't";

  server->command("to Lan smith 0");  // covers it, and one buys all the same
  expect("wait 5 screen=UpdateDlg");
  // The buyer names the seller by ID and repeats amount and price: 10 x 201. Lan ends with before
  // - 100 + 2010, so a sale doesn't give the fee back.
  minh.global.sendShopTrade(kBuy, {2, 1, 10, 201, 1}, Mirel::own()->ID);
  tapOk();
  waitFor("the money", [&] { return coins() == before - 100 + 2'010; });
  expect("key back");
  expect("wait 5 screen=ShopTradeScr");
  expect("tap " + kStall + "Open/BtnShopTrade");
  EXPECT_EQ(store.tabContent->count(), 0);
  expect("key back");
  expect("tap " + kStall + "Open/BtnBack");
  tapOk();
  expect("wait 5 screen=GameScr");
  EXPECT_FALSE(sign());
  EXPECT_TRUE(Mirel::own()->isSitOnSomeThing()) << "she would stand on the bench";
}

TEST_F(Stalls, whoGoesBackBeforeTheStallOpensFindsAllOnItAsItWas) {
  const auto set = [] {
    Hud::gI().doPerformButton(MyScreen::BT_SHOPTRADE);
    return std::string("wait 10 screen=ShopTradeScr");
  };
  const auto stall = [this] {
    return expect("text " + kStall + "BgStoreTrade/ScrollViewTab/Content/Row 0/NumItem");
  };
  for (const bool leaves : {false, true}) {
    expect(set());
    expect("step 20");
    // Stones are offered in the first round only. The second must find the same ten still there,
    // neither lost nor doubled to x20.
    if (!leaves) {
      GlobalService::gI().sendShopTrade(kOffer, {2, 1, 10, 50, -1}, 0);
      waitFor("the stones", [&] { return ShopTradeScr::gI().listTrade->count() == 1; });
    }
    const int32_t before = coins();
    // The escapes fall between sleep(true) and sleep(false), and the answer is awaited only
    // afterwards, so she has gone back before it comes.
    sleep(true);
    expect("tap " + kStall + "BgStoreTrade/BtnSetShop");
    // One escape stays on the stall's screen, two lead out to GameScr; the answer has to reach her
    // in both.
    for (int times = leaves ? 2 : 1; times > 0; --times) expect("key escape");
    sleep(false);
    waitFor("the answer", [] { return InfoPopup::gI().isCurrent(); });
    EXPECT_EQ(InfoPopup::gI().txtInfo->text(), "Your stall is closed. Everything still lies on it.");
    tapOk();
    EXPECT_EQ(driver().state("screen"), leaves ? "GameScr" : "ShopTradeScr");
    EXPECT_FALSE(sign());
    if (leaves) expect(set());
    expect("step 60");
    EXPECT_EQ(stall(), "x10");
    // Taken after the stones were laid out, so this shows that the opening which came to nothing
    // cost nothing.
    EXPECT_EQ(coins(), before);
    expect("key escape");
    expect("wait 5 screen=GameScr");
  }
}

TEST_F(Stalls, whoSetsUpTheOwnSeesNeitherOthersNorWhatTheySay) {
  Bot an("An");
  for (const auto& part : Mirel::own()->clothes.listPart) an.clothes.push_back(part->idPart);
  an.enter(server->gamePort());
  an.join(13, Mirel::own()->GetPosition() + Vec3(20, 0, 0));
  // A bubble counts only if it is active and overlaps the screen; one that merely exists in the
  // list is not read by anybody.
  const auto isRead = [] {
    return std::ranges::any_of(ChatPopups::gI().chatPopups, [](const Ref<ChatPopup2>& each) {
      return each->object().active() && each->object().rect()->onScreen().overlaps({{0, 0}, screenSize()});
    });
  };
  const auto isAnswered = [&an] { return SubMenuChar::whoIsSeen(an.id) != nullptr; };
  // The order matters: only when An is seen is getMirel() dereferenced. His full body is awaited
  // too, not just the low model.
  waitFor("An beside her",
          [&] { return isAnswered() && !Load::gI().getMirel(an.id)->body.isShowLowModel(); });
  an.global.doChatPublic("What do you sell?", "What do you sell?");
  waitFor("a question", isRead);
  Hud::gI().doPerformButton(MyScreen::BT_SHOPTRADE);
  expect("wait 10 screen=ShopTradeScr");
  expect("step 20");
  EXPECT_FALSE(isRead());
  EXPECT_FALSE(isAnswered()) << "no button would stand over An";
  expect("key escape");
  expect("step 20");
  // The question was hidden and not thrown away: the same check holds again without An repeating
  // it.
  EXPECT_TRUE(isRead());
  EXPECT_TRUE(isAnswered());
}

TEST_F(Stalls, oneBuysWhatAnotherCallsOut) {
  openStallOf(minh);
  const int32_t before = coins();
  askForTheFirst();
  tapOk();
  tapOk();
  waitFor("the payment", [&] { return coins() == before - 500; });
  EXPECT_EQ(StoreScreen::gI().tabContent->count(), 0);

  // The row has gone from the list, so the repeated purchase is sent past the screen. It must not
  // take another 500.
  GlobalService::gI().sendShopTrade(kBuy, {2, 1, 10, 50, 1}, minh.id);  // it was tapped a second time
  tapOk();
  EXPECT_EQ(coins(), before - 500);
  expect("tap " + kStore + "BtnBack");
  expect("wait 5 screen=GameScr");
}

TEST_F(Stalls, ofEqualThingsEachIsChosenByItself) {
  openStallOf(minh);
  minh.global.sendShopTrade(kOffer, {2, 1, 5, 60, -1}, 0);
  // The second offer must have been answered before Lan opens the list, or there might be no Row 1
  // yet.
  minh.wait(Cmd_Message::SHOP_TRADE);
  askForTheFirst();
  expect("wait 5 popup=InfoPopup");
  InfoPopup::gI().end();
  expect("step 30");
  // Both rows hold the same kind of stone and Row 0 is already chosen. If the screen compared
  // goods instead of rows, this first tap would count as one on a chosen row; it should only bring
  // up the buy button of Row 1.
  expect("tap " + kCells + "Row 1");
  expect("step 20");
  EXPECT_FALSE(InfoPopup::gI().isCurrent()) << "a single tap buys nothing";
  expect("wait 5 active " + kCells + "Row 1/BtnMua");
}

TEST_F(Stalls, ofTwoWhoWantTheLastOneTheSecondSeesThatItIsGone) {
  openStallOf(minh);
  Bot hoa("Hoa");
  hoa.enter(server->gamePort());
  hoa.join(13);
  const int32_t before = coins();
  askForTheFirst();
  expect("wait 5 popup=InfoPopup");
  const InfoPopup& popup = InfoPopup::gI();
  EXPECT_EQ(popup.txtInfo->text(), "Do you want to buy Little Star Stone x10 price: 500 Coins?");
  hoa.global.sendShopTrade(kBuy, {2, 1, 10, 50, 1}, minh.id);
  // Lan's question is still open while Hoa buys. Waiting for Hoa's answer makes sure that the lot
  // is gone before Lan says yes.
  hoa.wait(Cmd_Message::SHOP_TRADE);
  tapOk();
  waitFor("the refusal", [&] { return popup.txtInfo->text() == "Somebody was faster: it is sold."; });
  EXPECT_EQ(StoreScreen::gI().tabContent->count(), 0);
  // The refusal empties her list too, but takes no coins.
  EXPECT_EQ(coins(), before);
  tapOk();
  minh.session.close();
  tapOk();
  EXPECT_EQ(popup.txtInfo->text(), "This stall is closed.");
  EXPECT_EQ(driver().state("screen"), "GameScr");
}

TEST_F(Stalls, whatAServerDoesNotSayIsSeenAllTheSame) {
  Relay relay;
  // Drops SHOP_TRADE messages whose first byte is the given kind and passes the others on
  // unchanged. A new call replaces the filter before it, so only one kind is left out at a time.
  // The kind is captured by value because the filter outlives this call.
  const auto leavesOut = [&](uint8_t kind) {
    relay.says[Cmd_Message::SHOP_TRADE] = [kind](BytesView data) {
      return data[0] == kind ? Relay::Said{} : Relay::Said{{Cmd_Message::SHOP_TRADE, data}};
    };
  };
  leavesOut(kBuy);  // only the seller hears of it
  openStallOf(minh);
  // With a second lot on the stall, the list must go from 2 to 1: the bought row goes without
  // being told, the other stays.
  minh.global.sendShopTrade(kOffer, {2, 1, 5, 60, -1}, 0);
  minh.wait(Cmd_Message::SHOP_TRADE);
  askForTheFirst();
  tapOk();
  waitFor("the payment", [] { return StoreScreen::gI().tabContent->count() == 1; });
  // Written by hand and told to the client through the relay: the stall with this id is closed,
  // though Minh himself has not closed it.
  const Reply closed = Reply(Cmd_Message::SHOP_TRADE).b(5).i(minh.id).z(false).u();
  relay.tell(closed.command, closed.payload());
  expect("wait 5 text /Canvas/PanelPopup/InfoPopup/Bg/Info This stall is closed.");
  tapOk();

  Hud::gI().doPerformButton(MyScreen::BT_SHOPTRADE);
  expect("wait 10 screen=ShopTradeScr");
  GlobalService::gI().sendShopTrade(kOffer, {2, 1, 10, 50, -1}, 0);
  const RecycledList& goods = *ShopTradeScr::gI().listTrade;
  waitFor("the stones", [&] { return goods.count() == 1; });
  // Set only once the stones lie on the stall. Taking them back must then empty the list without a
  // message of this kind.
  leavesOut(kSellable);
  expect("step 30");
  expect("tap " + kStall + "BgStoreTrade/ScrollViewTab/Content/Row 0/BtnMua");
  waitFor("an empty stall", [&] { return goods.count() == 0; });
}

TEST_F(Stalls, aSignGoesWithItsSellerAndComesWithThePlace) {
  openStallOf(minh);
  ParkService::gI().doJoin(maps::kStreet, -1, Vec3(0));
  expect("wait 10 room=" + std::to_string(maps::kStreet));
  expect("wait 10 popup=none");
  EXPECT_FALSE(sign());
  ParkService::gI().doJoin(13, -1, Vec3(0));
  expect("wait 10 room=13");
  expect("wait 10 popup=none");
  // The sign was hung up before she came back, so the place itself has to tell of it on arrival.
  waitFor("the sign", [] { return sign() != nullptr; });
  minh.session.close();
  waitFor("nobody", [] { return sign() == nullptr; });
}

// In a full place bodies are built one after the other.
TEST_F(Stalls, whoClosesBeforeHeIsSeenHangsUpNoSign) {
  Bot an("An"), nam("Nam");
  for (Bot* each : {&an, &nam}) {
    each->enter(server->gamePort());
    each->join(13);
  }
  openStallOf(nam);
  ParkService::gI().doJoin(maps::kStreet, -1, Vec3(0));
  arrive(maps::kStreet);
  ParkService::gI().doJoin(13, -1, Vec3(0));
  // Catches the moment when Nam is announced but not yet built; the closing below has to fall into
  // it.
  waitFor("who is still to come", [&] { return Place::gI().isComing(nam.id); });
  // Called on the client directly, as if the news had come from the server.
  ShopTradeScr::gI().ActiveShop(nam.id, false, "", "");
  waitFor("him", [&] { return Load::gI().getMirel(nam.id) != nullptr; });
  // A sign could still turn up shortly after he does, so its absence counts only after these
  // steps.
  expect("step 50");
  EXPECT_FALSE(sign());
}

}  // namespace
