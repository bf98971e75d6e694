// What a player waits for with a thousand songs.
#include <benchmark/benchmark.h>

#include "benchmarks/Game.h"
#include "client/dance/MenuMusic.h"
#include "client/dance/SeetingRoomScr.h"
#include "client/data/GameData.h"
#include "client/ui/display/MusicPanel.h"

using namespace engine;

static SongTable::List thousandSongs() {
  // Titles end in the id, and 90 singers share the songs, with 11 or 12 each. "Singer 7" is also
  // the beginning of "Singer 70" to "Singer 79", so that search text fits more than one singer.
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
  // Built once, outside the loop, so that only the search is timed.
  const SongTable::List songs = thousandSongs();
  for (auto _ : state) benchmark::DoNotOptimize(SeetingRoomScr::search(songs, "singer 7", "boat 99"));
}
BENCHMARK(searchInAThousandSongs)->Unit(benchmark::kMicrosecond);

static void openTheMusicMenu(benchmark::State& state) {
  const server::Server server;
  const Game game(server);
  loop().runFrame(false);
  // The songs that came with the game are dropped first, so the menu lists the thousand made here.
  GameData::gI().songs->listMusicInfo = {};
  for (const auto& song : thousandSongs()) GameData::gI().songs->listMusicInfo.add(song);
  for (auto _ : state) {
    // Gathering the list and showing it are timed together, as both happen before the player sees
    // the menu.
    MenuMusic::gI().getListMusic();
    MenuMusic::gI().show();
  }
  state.counters["songs"] = double(MenuMusic::gI().list.size());
}
BENCHMARK(openTheMusicMenu)->Unit(benchmark::kMillisecond);
