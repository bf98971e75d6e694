// What a player waits for with a thousand quests, and with a thousand recipes.
#include <benchmark/benchmark.h>

#include "benchmarks/Game.h"
#include "client/data/LatePicture.h"
#include "client/jobs/NgheNghiepScr.h"
#include "client/social/QuestSrc.h"
#include "engine/ui/Painter.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

namespace {

constexpr int16_t kCount = 1000;

// The group is filled before the clock starts, so what counts is opening the screen with it and
// building the picture.
void openAThousandQuests(benchmark::State& state) {
  const Game game;
  MainQuest group{1, 0, "All", {}};
  for (int16_t id = 1; id <= kCount; ++id) {
    DetailQuest& quest = group.listQuestDetail.emplace_back();
    quest.id = id;
    quest.name = "Errand " + std::to_string(id);
  }
  for (auto _ : state) {
    QuestSrc::gI().OpenQuestScr({group});
    painter().build();
  }
}
BENCHMARK(openAThousandQuests)->Unit(benchmark::kMillisecond);

// Of clothes, whose pictures never come.
void openRecipes() {
  NgheNghiepScr& screen = NgheNghiepScr::gI();
  // The screen outlives a round: without this the list would hold 2000 recipes in the second one,
  // and 3000 in the third.
  screen.listMore.clear();
  for (int16_t id = 1; id <= kCount; ++id) {
    ItemCreateJob& recipe = screen.listMore.emplace_back();
    recipe.ID = id;
    recipe.typeItem = 4;
    // Levels 0 to 9, with a hundred recipes on each: 10 gives 0 and 19 gives 9.
    recipe.lvlJobRequire = uint8_t(id % 10);
  }
  screen.setLevelJob({0, 5, 0});
}

void openAThousandRecipes(benchmark::State& state) {
  const Game game;
  for (auto _ : state) {
    openRecipes();
    painter().build();
  }
}
BENCHMARK(openAThousandRecipes)->Unit(benchmark::kMillisecond);

void recipesThatWaitForPictures(benchmark::State& state) {
  const Game game;
  openRecipes();
  // The walk ends at the first row without a cell. Their number is reported, since it needn't be
  // that of the recipes.
  std::vector<LatePicture*> pictures;
  for (int row = 0; Object* const cell = NgheNghiepScr::gI().tabContent->cellOf(row); ++row)
    pictures.push_back(&cell->find("icon")->need<LatePicture>());
  state.counters["cells"] = double(pictures.size());
  for (auto _ : state) {
    // No frame of the loop runs here, so the time is that of the pictures' waiting and of the
    // screen's own update.
    for (LatePicture* const each : pictures) each->frame();
    NgheNghiepScr::gI().update();
  }
}
BENCHMARK(recipesThatWaitForPictures)->Unit(benchmark::kMillisecond);

}  // namespace
