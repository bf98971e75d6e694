// Buying gems and coins: with the phone's store, by card and by text message.
#include "client/base/maps.h"
#include "client/money/InAppManager.h"
#include "client/money/MoneyScr.h"
#include "client/money/SendCheckInAPP.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/texts/money.h"
#include "client/texts/refusals.h"
#include "client/texts/typing.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Load.h"
#include "engine/core/log.h"
#include "engine/net/HttpRequest.h"
#include "engine/ui/Label.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

// Plays every way of paying on the money screen, with a store, a device and a billing address
// whose behaviour the tests choose. A purchase goes from the tapped pack to the store, then as a
// request from InAppManager to the billing address; its answer decides whether the store is told
// to consume the purchase, and the gems reach the purse from the server. Tests therefore compare
// three things: the message shown, the calls the store received, and the gems before and after.
constexpr const char* kBuyGems = "/Canvas/PanelMoney/MoneyPopup/BoxGem/Pack0";
const std::string kPopup = "/Canvas/PanelMoney/MoneyPopup/", kStrip = kPopup + "Choice/Strip/Content/";
const std::string kOK = "/Canvas/PanelPopup/InfoPopup/Bg/Bot/BtnRight";

struct TopUp : LastingPlay {
  TopUp() {
    create("Lan");
    answerInTime();
  }
  // The billing address lives in real time, as the server does.
  static void answerInTime() {
    loop().on(Phase::Input, [] {
      const auto& request = InAppManager::gI().sendWWW;
      const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
      while (!isSilent && request && !request->finished() && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(std::chrono::microseconds(50));
    });
  }
  // Static, because the hook in the loop captures nothing. It keeps its value until billing() or a
  // test sets it again.
  static inline bool isSilent = false;
  void billing(const std::string& mode) {
    isSilent = mode == "silent" || mode == "late";
    server->command("billing " + mode);
  }

  void open() {
    ParkService::gI().getListMoney();
    waitFor("the packs", [] { return MoneyScr::gI().IsCurrent(); });
    expect("wait 10 popup=none");
  }
  void openStore() {
    open();
    expect("tap " + kStrip + "Cell2");
    expect("frame 2");
  }
  // Buys the first pack of the store, and gives what the player is told.
  std::string buy() {
    expect(std::string("tap ") + kBuyGems);
    waitFor("the purchase", [] { return InfoPopup::gI().isCurrent(); });
    // Copied before the tap, which closes the popup.
    const std::string text = message();
    expect("tap " + kOK);
    return text;
  }
  static std::string message() { return InfoPopup::gI().txtInfo->text(); }
  static int32_t gems() { return Canvas::gI().purse.money2; }
  // For "E5" this gives the text of failure followed by " (CODE: E5)".
  static std::string failed(const char* code) { return MyTT::MuaHangThatBai + " (CODE: " + code + ")"; }
};

TEST_F(TopUp, gemsFromTheStoreRiseOnceByWhatThePackSays) {
  const int32_t before = gems();
  expect("wait 10 active /Canvas/PanelMoney/ResGame/ResMoney/BtnGem");
  expect("tap /Canvas/PanelMoney/ResGame/ResMoney/BtnGem");
  waitFor("the packs", [] { return MoneyScr::gI().IsCurrent(); });
  expect("wait 10 popup=none");
  expect("tap " + kStrip + "Cell2");
  expect("frame 2");
  EXPECT_EQ(buy(), MyTT::MuaHangThanhCong);
  expect("step 50");
  EXPECT_EQ(gems(), before + 100);
  EXPECT_TRUE(MoneyScr::gI().IsCurrent()) << "one can go on buying";
  EXPECT_EQ(calls("store").back(), "consume gems.small");
}

// The purchase stays open, whatever goes wrong, until the address has said yes or no.
TEST_F(TopUp, aPurchaseThatNobodyAnsweredStaysOpen) {
  openStore();
  const int32_t before = gems();
  const auto consumed = [] { return std::ranges::count(calls("store"), "consume gems.small"); };
  // No answer gives E5, an unreadable one E3, a broken one E4. "1 " is no yes, as the blank makes
  // it differ from "1". The store's calls add up over the loop, so the count of 0 covers the
  // earlier modes too.
  for (const auto& [mode, code] :
       {std::pair("silent", "E5"), {"nonsense", "E3"}, {"1 ", "E3"}, {"broken", "E4"}}) {
    billing(mode);
    EXPECT_EQ(buy(), failed(code)) << mode;
    EXPECT_EQ(consumed(), 0) << mode;
    EXPECT_NE(server->command("log 2").find("status=2"), std::string::npos) << mode;
  }
  // A clear no also closes the purchase: it is consumed, but brings no gems.
  billing("2");
  EXPECT_EQ(buy(), failed("E2"));
  EXPECT_EQ(consumed(), 1) << "refused is refused";
  EXPECT_EQ(gems(), before);
}

TEST_F(TopUp, whatWasLeftOpenIsCreditedOnceAfterTheNextStart) {
  openStore();
  const int32_t before = gems();
  // The server credits this one although the client reports a failure. After the restart the store
  // offers both again, and the sum must be before + 200: 100 for each. Crediting the late one
  // again would make it before + 300.
  billing("late");  // it arrives, but the client never hears of it
  EXPECT_EQ(buy(), failed("E5"));
  const std::string late = SendCheckInAPP::gI().token;
  billing("silent");  // and this one does not even arrive
  EXPECT_EQ(buy(), failed("E5"));
  const std::string lost = SendCheckInAPP::gI().token;
  ASSERT_NE(late, lost);
  restart();
  isSilent = false;
  // The hook has to be set again for the loop that runs after the restart.
  answerInTime();
  prepare("store", "unfinished gems.small " + late + " token-1");
  prepare("store", "unfinished gems.small " + lost + " token-2");
  ParkService::gI().getListMoney();
  waitFor("both to be closed", [] { return std::ranges::count(calls("store"), "consume gems.small") == 2; });
  EXPECT_EQ(message(), MyTT::MuaHangThanhCong);
  expect("step 50");
  EXPECT_EQ(gems(), before + 200);
  for (const std::string& line : recentLog()) EXPECT_EQ(line.find("token-"), std::string::npos) << line;
  EXPECT_EQ(server->command("log 100").find("token-"), std::string::npos);
}

// No pack is paid for twice, or gives only a part of what it says.
TEST_F(TopUp, aPackWaitsForRoomForAllOfIt) {
  const int32_t before = gems();
  // These requests are the test's own, not InAppManager's, so the hook doesn't wait for them and
  // the frames must keep real time.
  expect("pace real");
  // The pack gives 550 gems and 50 of money3. With money3 at its limit of 2147483647 the answer is
  // "3" and nothing is added, not even the gems. Once 1000 are taken away, the same order is
  // answered "1" and gives both parts.
  for (const auto& [room, answer, more] : {std::tuple("2147483647", "3", 0), {"-1000", "1", 550}}) {
    server->command(std::string("money 3 ") + room);
    const HttpRequest form(InAppManager::gI().linkServerCheck(),
                           {{"username", "Lan"}, {"orderid", "order-1"}, {"product", "gems.large"}});
    waitFor("the answer", [&] { return form.finished(); });
    EXPECT_EQ(form.text(), answer);
    expect("step 50");
    EXPECT_EQ(gems(), before + more);
  }
  EXPECT_EQ(Canvas::gI().purse.money3, 2147483647 - 1000 + 50);
}

TEST_F(TopUp, anOrderIsCreditedToOnePlayerAlone) {
  Bot nam("Nam");
  nam.enter(server->gamePort());
  const int32_t before = gems();
  expect("pace real");
  // Both are told "1", so either client could close the purchase, but only Nam, who comes first,
  // is credited. Lan's gems stay as they were.
  for (const char* name : {"Nam", "Lan"}) {
    const HttpRequest form(
        InAppManager::gI().linkServerCheck(),
        {{"username", name}, {"orderid", "order-1"}, {"product", "gems.small"}, {"token", "token-1"}});
    waitFor("the answer", [&] { return form.finished(); });
    EXPECT_EQ(form.text(), "1") << name;
  }
  expect("step 50");
  EXPECT_EQ(gems(), before);
}

TEST_F(TopUp, aStoreThatDoesNotSellSaysWhy) {
  for (const auto& [mode, text] : {std::pair("unavailable", "The app store isn't ready yet"),
                                   {"empty", "The app store doesn't have this"},
                                   {"stranger", "The app store doesn't know this app"}}) {
    prepare("store", mode);
    ParkService::gI().getListMoney();
    waitFor("what is wrong", [&text = text] { return InfoPopup::gI().isCurrent() && message() == text; });
    expect("tap " + kOK);
    EXPECT_TRUE(MoneyScr::gI().IsCurrent());
    // Leaves the screen, so that the next mode starts from the house again.
    MoneyScr::gI().goBack();
    EXPECT_EQ(driver().state("screen"), "HouseScr");
  }
  prepare("store", "cancels");
  openStore();
  expect(std::string("tap ") + kBuyGems);
  expect("frame 5");
  EXPECT_FALSE(Canvas::gI().currentPopup) << "a cancelled purchase says nothing";
  prepare("store", "works");
  EXPECT_EQ(buy(), MyTT::MuaHangThanhCong) << "and one can try again";
}

TEST_F(TopUp, aCardIsWorthSomethingOnce) {
  const auto pay = [this](const char* serial, const char* pin) {
    open();
    expect("tap " + kStrip + "Cell0");
    expect("frame 2");
    // The first tap chose paying by card; the strip then shows other cells, and this one chooses
    // among those.
    expect("tap " + kStrip + "Cell0");
    expect("frame 2");
    for (const auto& [field, text] : {std::pair("Serial", serial), {"PIN", pin}}) {
      expect("tap " + kPopup + "Card/" + field);
      if (*text) expect("type " + std::string(text));
    }
    expect("tap " + kPopup + "Card/BtnOK");
  };
  const int32_t before = gems();
  // A blank PIN counts as missing, so the client refuses it by itself and the form stays open.
  pay("A100", " ");
  EXPECT_EQ(message(), MyTT::chuaNhapDuThongTin);
  EXPECT_EQ(lastRequest().find("PIN"), std::string::npos) << "it is not sent";
  expect("tap " + kOK);
  expect("tap " + kPopup + "Card/BtnCancel");
  EXPECT_FALSE(MoneyScr::gI().IsCurrent());

  pay("A100", "1234");
  expect("wait 10 popup=InfoPopup");
  EXPECT_EQ(message(), "This card isn't valid. Please check its PIN.");
  expect("tap " + kOK);
  // The blank inside the PIN doesn't matter: the card is accepted, and the same PIN without it is
  // then known as used.
  pay("A100", "1234 5678");
  waitFor("the gems", [&] { return gems() == before + 100; });
  EXPECT_EQ(server->command("log 100").find("5678"), std::string::npos) << "a PIN is a secret";
  pay("A100", "12345678");
  expect("wait 10 popup=InfoPopup");
  EXPECT_EQ(message(), "This card has been used already.");
  EXPECT_EQ(gems(), before + 100);
}

// The second tap may fall between what shows by then.
TEST_F(TopUp, staysOpenForWhoTapsTwice) {
  for (const float part : {0.05f, 0.3f, 0.5f, 0.95f}) {
    open();
    const Area cell = scene().find(kStrip + "Cell0")->rect()->onScreen();
    // Cells are measured from the bottom of the screen, taps from the top. On a screen 720 high, a
    // cell from 100 to 200 is tapped at 720 - 150 = 570.
    const float x = cell.min.x + part * cell.width(), y = screenSize().y - (cell.min.y + cell.max.y) / 2;
    for (int i = 0; i < 2; ++i) {
      expect("tap " + std::to_string(x) + " " + std::to_string(y));
      expect("frame 6");
    }
    EXPECT_TRUE(MoneyScr::gI().IsCurrent()) << part;
    MoneyScr::gI().goBack();
    expect("frame 30");
  }
}

TEST_F(TopUp, aTextMessageIsWrittenForThePlayer) {
  prepare("device", "platform Android");
  open();
  expect("tap " + kStrip + "Cell1");
  expect("frame 2");
  expect("tap " + kStrip + "Cell0");
  EXPECT_EQ(calls("sms"), std::vector<std::string>{"to 8098: GEM 50"});
  EXPECT_FALSE(MoneyScr::gI().IsCurrent());
}

TEST_F(TopUp, anotherListTakesThePlaceOfTheFirst) {
  const auto pack = [](int8_t type, const char* name) { return MoneyItem{type, name, name, "1", "", "1 ₫"}; };
  MoneyScr& screen = MoneyScr::gI();
  const auto shown = [&] {
    std::string names;
    for (const auto& cell : screen.boxGem->children())
      if (cell->active()) names += cell->find("Name")->need<Label>().text();
    return names;
  };
  screen.setListMoney({}, {}, {pack(5, "a"), pack(5, "b"), pack(6, "c")});
  expect("frame 2");
  EXPECT_EQ(shown(), "abc");
  screen.setListMoney({}, {}, {pack(6, "d")});
  EXPECT_EQ(shown(), "d");
  screen.setListMoney({}, {}, MoneyScr::Packs(9, pack(5, "e")));
  EXPECT_EQ(shown(), "eeee") << "no more than there are cells";
  // A list without store packs has to empty the gem box as well, and its own pack shows in the
  // strip.
  screen.setListMoney({pack(1, "f")}, {}, {});
  EXPECT_EQ(shown(), "");
  EXPECT_EQ(expect("text " + kStrip + "Cell0/Name"), "f");
  screen.setListMoney({}, {}, {});
  EXPECT_EQ(message(), MyTT::chucnangdangduocxaydung);
  EXPECT_FALSE(screen.IsCurrent());
}

TEST_F(TopUp, theCashMachineInTheStreetOpensIt) {
  goTo(maps::kStreet);
  Object* const machine = Load::gI().mapObject->findDeep("cashMachine");
  ASSERT_TRUE(machine);
  // The player is put close to the machine, and gets some time there before it is tapped.
  Canvas::gI().mirel->setPosition(machine->position() + Vec3(10, 0, 50));
  expect("step 200");
  expect("tap3d " + machine->path());
  waitFor("the packs", [] { return MoneyScr::gI().IsCurrent(); });
}

}  // namespace
