// Buying furniture, until the shop itself is there by its request.
#include <ranges>

#include "client/data/HouseItemTable.h"
#include "client/home/FarmService.h"
#include "client/home/HouseScr.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

namespace {

const std::string kInfo = "/Canvas/PanelPopup/InfoPopup/Bg";
constexpr int16_t kTulips = 66, kPiano = 43;
constexpr int32_t kTulipsCost = 90;

struct Furniture : LastingPlay {
  Furniture() {
    create("Lan");
    waitFor("the furniture", isThere);
  }
  static bool isThere() {
    auto& items = HouseScr::gI().listItem;
    return !items.empty() &&
           std::ranges::none_of(items, [](auto& each) { return !each->obj || each->isLoading(); });
  }
  static auto tulips() {
    return std::ranges::count(HouseScr::gI().listItem, kTulips, [](auto& each) { return each->IDInfo; });
  }
  static int32_t coins() { return Canvas::gI().purse.money1; }
  static void buy(int16_t item) { FarmService::gI().buyItem(item, 6, 7, 1, HouseItemInfo::KIND_INSIDE); }
  void expectTold(const std::string& text) {
    expect("wait 10 text " + kInfo + "/Info " + text);
    expect("tap " + kInfo + "/Bot/BtnRight");
  }
};

TEST_F(Furniture, isPaidOnceAndStaysOrIsRefused) {
  const auto before = tulips();
  const int32_t money = coins();
  Bot nam("Nam");
  nam.enter(server->gamePort());
  FarmService(nam.session).getInfoHouse(1, Canvas::gI().mirel->ID);
  nam.wait(Cmd_Message::GET_INFO_HOUSE);

  buy(kTulips);
  expectTold("Transaction completed");
  nam.wait(Cmd_Message::SUB_FARM);
  waitFor("the true balance", [&] { return coins() == money - kTulipsCost; });
  EXPECT_EQ(tulips(), before + 1);
  waitFor("their model", isThere);

  server->command("to Lan money 1 " + std::to_string(100 - coins()));
  waitFor("the loss", [] { return coins() == 100; });
  buy(kPiano);
  expectTold("You don't have enough coins.");
  const auto all = HouseScr::gI().listItem.size();

  restart();
  EXPECT_EQ(HouseScr::gI().listItem.size(), all);
  EXPECT_EQ(tulips(), before + 1);
  EXPECT_EQ(coins(), 100);
}

}  // namespace
