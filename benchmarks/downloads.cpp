/*
 * Measures how the client comes by its assets: a first start that fetches 1,000 small scenes from
 * a server in the same process, a start with 5,000 assets already on the device, and repeated
 * requests for icons that are not there. All of them work in a temporary Folder, which is declared
 * first so that it goes last, ending the singletons and then deleting their files.
 */
#include <benchmark/benchmark.h>
#include <stdlib.h>

#include "client/app/Options.h"
#include "client/app/game.h"
#include "client/base/RMS.h"
#include "client/base/Res.h"
#include "client/data/AssetManager.h"
#include "client/data/AssetVersions.h"
#include "client/data/DataDownloader.h"
#include "client/data/GameData.h"
#include "client/data/LoginDownloads.h"
#include "engine/core/Loop.h"
#include "server/Server.h"
#include "tests/plays/SmallContent.h"

namespace {

// A folder for a client and what a server has for it.
struct Folder {
  Folder() {
    // mkdtemp() writes the final name over the X's, so it needs a string that can be changed.
    std::string name = (std::filesystem::temp_directory_path() / "benchmark-XXXXXX").string();
    path = mkdtemp(name.data());
    engine::keepAllIn(path);
  }
  ~Folder() {
    engine::endSingles();
    std::filesystem::remove_all(path);
  }
  std::filesystem::path path;
};

}  // namespace

// From the start of a client on a new device to its login, at the pace of a phone.
static void firstStartWith1000Assets(benchmark::State& state) {
  for (auto _ : state) {
    // The clock stands while content, server and folder are made and taken down. Only startGame()
    // and the frames until the login step are timed.
    state.PauseTiming();
    {
      const Folder folder;
      SmallContent content;
      for (int id = 1; id <= 1000; ++id) content.scenes[id].file = Bytes(2000, uint8_t(id));
      content.write(folder.path / "server");
      server::Server server(0, 0, "", folder.path / "server");
      Options options;
      options.gamePort = server.gamePort();
      options.dataPort = server.dataPort();
      options.language = "en";
      state.ResumeTiming();
      startGame(options);
      while (GameData::gI().currentStepLogin != GameData::STEP_LOGIN) engine::loop().runRealTime(false);
      state.PauseTiming();
      // Not left to Folder, whose destructor runs only after the server is gone: the client has to
      // end first.
      engine::endSingles();
    }
    state.ResumeTiming();
  }
}
BENCHMARK(firstStartWith1000Assets)->Iterations(1)->Unit(benchmark::kSecond)->UseRealTime();

// What a start without news costs: each asset is looked for on the device.
static void checkListOf5000Assets(benchmark::State& state) {
  const Folder folder;
  std::vector<DownloadObject> list;
  for (int id = 1; id <= 5000; ++id) {
    const std::string name = std::to_string(id);
    Res::WriteData(name, 5, Bytes(100));
    // The version kept here equals the one announced in the loop below, so nothing has to be
    // fetched. If an asset did count as missing, the list would not be empty after update() and
    // the benchmark would report an error.
    RMS::Set("5," + name, 1);
    list.push_back({.type = 5, .ID = name});
  }
  for (auto _ : state) {
    state.PauseTiming();
    GameData& data = GameData::gI();
    for (auto& each : list) data.versions->SetNewVersion(5, each.ID, 1);
    data.currentStepLogin = GameData::STEP_LOAD_DATA;
    data.loginDownloads->onAssetList(list);
    state.ResumeTiming();
    data.loginDownloads->update();
    if (!data.loginDownloads->listDownloadObject.empty()) state.SkipWithError("assets were missing");
  }
}
BENCHMARK(checkListOf5000Assets)->Unit(benchmark::kMillisecond);

static void askForAnAssetThatIsNotThere(benchmark::State& state) {
  const Folder folder;
  // The first request for each icon is made before the clock runs, so the loop times only repeated
  // ones.
  for (int id = 1; id <= 5000; ++id) AssetManager::gI().GetAsset(AssetKind::PartIcon, id, true);
  int id = 0;
  for (auto _ : state) {
    id = id % 5000 + 1;
    benchmark::DoNotOptimize(AssetManager::gI().GetAsset(AssetKind::PartIcon, id, true)->GetImage());
  }
}
BENCHMARK(askForAnAssetThatIsNotThere);
