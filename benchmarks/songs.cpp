// What a player waits for with a thousand songs.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "client/app/Options.h"
#include "client/app/game.h"
#include "client/dance/MenuMusic.h"
#include "client/dance/SeetingRoomScr.h"
#include "client/data/GameData.h"
#include "client/ui/display/MusicPanel.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/files/files.h"
#include "engine/render/Window.h"
#include "server/Server.h"

using namespace engine;

static SongTable::List thousandSongs() {
  SongTable::List songs;
  for (int16_t id = 1; id <= 1000; ++id) {
    auto& song = songs.emplace_back(std::make_shared<MusicInfo>(id));
    song->name = song->nameSongConvert = "Song of the lantern boat " + std::to_string(id);
    song->nameSinger = song->nameSingerConvert = "Singer " + std::to_string(id % 90);
    song->isDownloadMusic = true;
  }
  return songs;
}

static void searchInAThousandSongs(benchmark::State& state) {
  const SongTable::List songs = thousandSongs();
  for (auto _ : state) benchmark::DoNotOptimize(SeetingRoomScr::search(songs, "singer 7", "boat 99"));
}
BENCHMARK(searchInAThousandSongs)->Unit(benchmark::kMicrosecond);

static void openTheMusicMenu(benchmark::State& state) {
  const auto folder = std::filesystem::temp_directory_path() / "benchmark-songs";
  keepAllIn(folder);
  gameClock().useVirtualTime();
  window().resize(1920, 1080);
  server::Server server;
  Options options;
  options.gamePort = server.gamePort();
  options.dataPort = server.dataPort();
  options.language = "en";
  startGame(options);
  loop().runFrame(false);
  GameData::gI().songs->listMusicInfo = {};
  for (const auto& song : thousandSongs()) GameData::gI().songs->listMusicInfo.add(song);
  for (auto _ : state) {
    MenuMusic::gI().getListMusic();
    MenuMusic::gI().show();
  }
  state.counters["songs"] = double(MenuMusic::gI().list.size());
  endSingles();
  std::filesystem::remove_all(folder);
}
BENCHMARK(openTheMusicMenu)->Unit(benchmark::kMillisecond);
