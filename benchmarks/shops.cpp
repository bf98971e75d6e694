// What a shop costs while its goods are looked at.
#include <benchmark/benchmark.h>

#include "benchmarks/Game.h"
#include "client/data/GameData.h"
#include "client/data/tables/IconTables.h"
#include "client/shop/ShopItem.h"
#include "client/shop/StoreScreen.h"
#include "engine/ui/Painter.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

namespace {

// Five thousand things, whose pictures never come.
struct Shop : StoreOwner {
  const Game game;
  // Opened once here, after the game member has been built, so that a benchmark starts with the
  // shop on the screen.
  Shop() { open(); }
  void open() { StoreScreen::gI().open(*this, "Shop", std::vector<TabRow::Tab>(2)); }

  // Both tabs have the same goods, so it doesn't matter which one is opened.
  int openTab(size_t) override { return 5'000; }
  size_t id(int row) const override { return size_t(row); }
  StoreLook look(int row) const override {
    StoreLook look;
    // The record is looked up when the look is made, but its image is asked for only when the
    // picture is called.
    look.picture = [record = GameData::gI().icons->getIconPartInfo(int16_t(row))] { return record->image(); };
    look.buy = "Buy";
    return look.cost({Money::Coins, row});
  }
  bool use(int) override { return true; }
  void closeStore() override {}
};

void openFiveThousandGoods(benchmark::State& state) {
  Shop shop;
  for (auto _ : state) {
    // Opening the shop again sets up its list anew, and the build that follows adds the cost of
    // painting it.
    shop.open();
    painter().build();
  }
}
BENCHMARK(openFiveThousandGoods)->Unit(benchmark::kMillisecond);

void cellsThatWaitForPictures(benchmark::State& state) {
  const Shop shop;
  StoreScreen& store = StoreScreen::gI();
  std::vector<ShopItem*> cells;
  // Rows are taken from 0 until one has no cell. The list reuses its cells, so this collects far
  // fewer than the 5,000 goods.
  for (int row = 0; Object* const cell = store.tabContent->cellOf(row); ++row)
    cells.push_back(&cell->need<ShopItem>());
  state.counters["cells"] = double(cells.size());
  for (auto _ : state) {
    for (ShopItem* const each : cells) each->frame();
    store.update();
  }
}
BENCHMARK(cellsThatWaitForPictures)->Unit(benchmark::kMillisecond);

}  // namespace
