// What a shop costs while its goods are looked at.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "client/app/Options.h"
#include "client/app/game.h"
#include "client/data/GameData.h"
#include "client/data/IconTables.h"
#include "client/shop/ShopItem.h"
#include "client/shop/StoreScreen.h"
#include "client/ui/MsgPopup.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/files/files.h"
#include "engine/render/Window.h"
#include "engine/ui/Painter.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

namespace {

// Five thousand things, whose pictures never come.
struct Shop : StoreOwner {
  Shop() {
    keepAllIn(folder);
    gameClock().useVirtualTime();
    window().resize(1920, 1080);
    Options options;
    options.language = "en";
    startGame(options);
    loop().runFrame(false);
    MsgPopup::gI().endNoWait();
    open();
  }
  ~Shop() override {
    endSingles();
    std::filesystem::remove_all(folder);
  }
  void open() { StoreScreen::gI().open(*this, "Shop", std::vector<TabRow::Tab>(2)); }

  int openTab(size_t) override { return 5'000; }
  StoreLook look(int row) const override {
    StoreLook look;
    look.picture = [record = GameData::gI().icons->getIconPartInfo(int16_t(row))] { return record->image(); };
    look.buy = "Buy";
    return look.cost({Money::Coins, row});
  }
  bool use(int) override { return true; }
  void closeStore() override {}
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / "benchmark-shops";
};

void openFiveThousandGoods(benchmark::State& state) {
  Shop shop;
  for (auto _ : state) {
    shop.open();
    painter().build();
  }
}
BENCHMARK(openFiveThousandGoods)->Unit(benchmark::kMillisecond);

void cellsThatWaitForPictures(benchmark::State& state) {
  const Shop shop;
  StoreScreen& store = StoreScreen::gI();
  std::vector<ShopItem*> cells;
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
