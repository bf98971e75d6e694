#include <benchmark/benchmark.h>

#include <filesystem>

#include "client/app/Options.h"
#include "client/app/game.h"
#include "client/social/ClanScr.h"
#include "client/ui/MsgPopup.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/files/files.h"
#include "engine/render/Window.h"
#include "engine/ui/Painter.h"

using namespace engine;

namespace {

// A client that shows the ranking of a thousand clans.
struct Ranking {
  Ranking() {
    keepAllIn(folder);
    gameClock().useVirtualTime();
    window().resize(1920, 1080);
    Options options;
    options.language = "en";
    startGame(options);
    loop().runFrame(false);
    MsgPopup::gI().endNoWait();
    std::vector<Clan> clans(1000);
    for (size_t i = 0; i < clans.size(); ++i) {
      clans[i].idClan = int16_t(i + 1);
      clans[i].nameClan = "Clan " + std::to_string(i);
      clans[i].coinClan = int64_t(i * 7919 % 1000);
    }
    ClanScr::gI().openScreen();
    ClanScr::gI().updateSetInfoClan(std::move(clans));
    ClanScr::gI().btnRank.button->press();
  }
  ~Ranking() {
    endSingles();
    std::filesystem::remove_all(folder);
  }
  static void open() { ClanScr::gI().btnSorts[1].button->press(); }
  const std::filesystem::path folder = std::filesystem::temp_directory_path() / "benchmark-social";
};

void openAThousandClans(benchmark::State& state) {
  const Ranking ranking;
  for (auto _ : state) {
    ranking.open();
    painter().build();
  }
}
BENCHMARK(openAThousandClans)->Unit(benchmark::kMillisecond);

}  // namespace
