// The yard of a home: what grows there, and who helps.
#include <ranges>

#include "client/farm/Warehouse.h"
#include "client/home/FarmService.h"
#include "client/home/FarmShopScr.h"
#include "client/home/HouseScr.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

const std::string kInfo = "/Canvas/PanelPopup/InfoPopup/Bg";
const std::string kStore = "/Canvas/PanelDialog/StoreScr/";
const std::string kGoods = kStore + "MenuChucNang/BgStore/ScrollViewTab/Content/";
const std::string kFan = "/Canvas/PanelPopup/EditGoodsPopup/Fan/";
const std::string kWarehouse = "/Canvas/PanelGeneral/FarmInvenScr/";
enum Crop { Carrots = 1, Tomatoes, Strawberries, Cabbage };

// The yard of a new player: two plots are empty, three grow, one of which is thirsty, and the last one is
// ripe.
struct Farm : LastingPlay {
  Farm() {
    create("Lan");
    enterYard();
  }
  void enterYard() {
    FarmService::gI().getInfoHouse(0, -1);
    waitFor("the yard", [] { return home().Area == 0 && !home().listTree.empty(); });
    expect("wait 10 popup=none");
    waitFor("the models", [] {
      const auto stands = [](auto& each) { return each->obj && !each->isLoading(); };
      return std::ranges::all_of(home().listItem, stands) && std::ranges::all_of(home().listTree, stands);
    });
    expect("step 60");
  }
  static HouseScr& home() { return HouseScr::gI(); }
  static CellFarm& plot(int ID) { return *home().getTree(ID); }
  void tap(const HouseItem& item) {
    expect("tap3d " + item.obj->path());
    expect("step 2");
  }
  void expectTold(const std::string& text) {
    expect("wait 10 text " + kInfo + "/Info " + text);
    expect("tap " + kInfo + "/Bot/BtnRight");
    expect("wait 5 popup=none");
  }
  static int32_t harvested(int16_t product) {
    const auto* const stored = Warehouse::gI().find(product);
    return stored ? stored->countProduct : 0;
  }
  static int32_t coins() { return Canvas::gI().purse.money1; }
};

TEST_F(Farm, carrotsArePlantedWateredHarvestedAndSold) {
  ASSERT_EQ(home().listTree.size(), 6u);

  // The ripe ones come first.
  tap(plot(5));
  waitFor("the harvest", [] { return plot(5).idTree == -1; });
  EXPECT_EQ(harvested(Carrots), 5);

  // Three plots with one choice.
  const int32_t money = coins();
  tap(plot(0));
  expect("wait 5 screen=FarmShopScr");
  expect("step 30");
  expect("tap " + kGoods + "Row 0");
  for (int id : {0, 1, 5}) tap(plot(id));
  waitFor("the seeds", [] {
    return std::ranges::all_of(std::array{0, 1, 5}, [](int id) { return plot(id).idTree == Carrots; });
  });
  expect("tap " + kStore + "BtnBack");
  expect("tap " + kStore + "BtnBack");
  expect("wait 5 screen=HouseScr");
  waitFor("the true balance", [&] { return coins() == money - 3 * 20; });

  // A visitor sees the same, and waters what is thirsty.
  Bot nam("Nam");
  nam.enter(server->gamePort());
  FarmService visitor(nam.session);
  visitor.getInfoHouse(0, Canvas::gI().mirel->ID);
  nam.wait(Cmd_Message::GET_INFO_HOUSE);
  EXPECT_EQ(plot(4).statusHeal, CellFarm::Thirsty);
  visitor.plusTree(0, 4);
  waitFor("the water", [] { return plot(4).statusHeal == CellFarm::Watered; });

  tap(plot(0));
  expect("wait 5 popup=EditGoodsPopup");
  expect("step 5");
  expect("key escape");
  EXPECT_TRUE(home().currentTreeSelect);

  server->command("minutes 2");
  waitFor("ripe carrots", [] { return plot(0).status == CellFarm::Ripe; });
  restart();
  enterYard();
  EXPECT_EQ(plot(0).status, CellFarm::Ripe);
  for (int id : {0, 1, 5}) {
    tap(plot(id));
    waitFor("the harvest", [id] { return plot(id).idTree == -1; });
  }
  EXPECT_EQ(harvested(Carrots), 20);

  const int32_t before = coins();
  expect("tap /Canvas/PanelGeneral/MainScr/Top/MenuHouseScr/BtnWareHouse");
  expect("wait 5 screen=FarmInvenScr");
  const std::string cell = kWarehouse + "BgStore/ScrollViewTab/Content/Row 0";
  expect("tap " + cell);
  expect("tap " + kWarehouse + "BgStore/Control/LuongBan/Bg/BtnAdd");
  expect("step 30");
  expect("tap " + kWarehouse + "BgStore/BgBot/BtnGiaoDich");
  expectTold("Transaction completed, you earned: 6");
  expect("tap " + kWarehouse + "BtnBack");
  waitFor("the true balance", [&] { return coins() == before + 6; });
}

}  // namespace
