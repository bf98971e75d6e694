/*
 * Times a press on a sorting button of the clan ranking, together with the painter's build after
 * it. Ranking prepares the screen in order: it opens it, hands over a thousand clans and presses
 * the rank button.
 */
#include <benchmark/benchmark.h>

#include "benchmarks/Game.h"
#include "client/social/ClanScr.h"
#include "engine/ui/Painter.h"

using namespace engine;

namespace {

// A client that shows the ranking of a thousand clans.
struct Ranking {
  const Game game;
  Ranking() {
    std::vector<Clan> clans(1000);
    for (size_t i = 0; i < clans.size(); ++i) {
      clans[i].idClan = int16_t(i + 1);
      clans[i].nameClan = "Clan " + std::to_string(i);
      // As 7919 and 1000 share no factor, the values 0 to 999 each occur once, out of order: 0,
      // 919, 838 and so on.
      clans[i].coinClan = int64_t(i * 7919 % 1000);
    }
    ClanScr::gI().openScreen();
    ClanScr::gI().updateSetInfoClan(std::move(clans), true);
    ClanScr::gI().btnRank.button->press();
  }
  static void open() { ClanScr::gI().btnSorts[1].button->press(); }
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
