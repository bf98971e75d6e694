// What a match costs.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "benchmarks/Game.h"
#include "client/app/inStep.h"
#include "client/login/CreateCharScr.h"
#include "client/match/DanceScr.h"
#include "client/match/ReadData.h"
#include "client/match/ReplayDanceScr.h"
#include "content/Built.h"

using namespace engine;

namespace {

constexpr int16_t kSong = 3;
constexpr int kDancers = 8;

Bytes beatMapOfSong() {
  // A song without a beat map gives empty bytes, not an error.
  return content::Built().file(AssetKind::BeatMap, std::to_string(kSong)).value_or(Bytes());
}

// Keys for each measure that wants them.
Bytes keysFor(const BeatMap& song) {
  // After a leading short comes one count byte for each measure, then that many shorts that go
  // round from 1 to 4: five keys give 1, 2, 3, 4, 1.
  myWriter keys;
  keys.writeShort(0);
  for (const AnimateClip& each : song.listAni) {
    keys.writeByte(each.numberOfKey);
    for (int8_t i = 0; i < each.numberOfKey; ++i) keys.writeShort(i % 4 + 1);
  }
  return keys.getData();
}

void readTwoHundredMeasures(benchmark::State& state) {
  constexpr uint32_t kMeasures = 200;
  Bytes file;
  const auto add = [&file](uint32_t value, int bytes) {
    // Lowest byte first: add(300, 2) appends 0x2C and then 0x01.
    for (int i = 0; i < bytes; ++i) file.push_back(uint8_t(value >> (8 * i)));
  };
  add(kMeasures, 4), add(0, 1), add(0x42F00000, 4), add(0, 4), add(1, 4), add(0, 4), add(0, 1);
  // Four bytes for each measure. The first value goes round from 100 to 107.
  for (uint32_t i = 0; i < kMeasures; ++i) add(100 + i % 8, 2), add(8, 1), add(4, 1);
  const Bytes keys = keysFor(ReadData::ofSong(file));
  size_t count = 0;
  for (auto _ : state) {
    // Made anew each time, so that each pass reads the keys from their beginning.
    myReader in{BytesView(keys)};
    count = ReadData::Loading(file, in, Dance::STYLE_4K, {1920, 1080}).listAni.size();
  }
  state.counters["measures"] = double(count);
}
BENCHMARK(readTwoHundredMeasures)->Unit(benchmark::kMicrosecond);

// A match of eight who all report each measure.
RecordDance bigMatch() {
  RecordDance record;
  record.musicName = "Neon Carousel";
  record.idM = kSong;
  record.arr = beatMapOfSong();
  const BeatMap song = ReadData::ofSong(record.arr);
  // The message is put together in a fixed order: song number, length of the beat map, the map
  // itself, the dancers, and last the keys.
  myWriter start;
  start.writeShort(kSong);
  start.writeInt(int32_t(record.arr.size()));
  Bytes all = start.getData();
  all.insert(all.end(), record.arr.begin(), record.arr.end());
  myWriter dancers;
  dancers.writeByte(kDancers);
  for (int32_t id = 1; id <= kDancers; ++id) {
    dancers.writeInt(id);
    RecordDance::Dancer& dancer = record.dancers.emplace_back();
    dancer.idUser = id;
    // Gender and parts both hang on the parity of the ID, so they go together: odd IDs have gender
    // 2 and the first list, even ones gender 1 and the second.
    dancer.genderUser = int8_t(id % 2 + 1);
    dancer.nameUser = "Dancer " + std::to_string(id);
    dancer.listPart = id % 2 ? std::vector<int16_t>{10, 101, 213} : std::vector<int16_t>{1, 2, 4, 6, 8};
    // One result for each dancer and measure, so 40 measures would make 320 results in the record.
    for (int16_t i = 0; i < int16_t(song.count()); ++i)
      dancer.listResut.push_back({id, int8_t(i % 4), i, i * 100 * id, 1, i});
  }
  for (const Bytes& each : {dancers.getData(), keysFor(song)})
    all.insert(all.end(), each.begin(), each.end());
  record.msg = all;
  for (int i = 0; i < 6 * song.count(); ++i) record.listKeyMainChar.push_back({.timeKey = i * 10'000});
  record.finishDetail.resize(kDancers);
  return record;
}

struct Client {
  // The order of these two matters. Game reads the ports of the server when it is made, and as
  // members go in reverse order, the client has ended before its server does.
  const server::Server server;
  const Game game{server};
  Client() {
    keepInStep();
    while (!CreateCharScr::gI().IsCurrent()) loop().runFrame(false);
  }
  // Gives the longest frame, in milliseconds.
  static double loadMatch() {
    DanceScr& screen = DanceScr::gI();
    double longest = 0;
    screen.startReplay(bigMatch());
    // The match is looked at anew in each round, as it may be gone. Then the loop ends and the
    // longest frame so far is the result. Making the record and startReplay() are outside the
    // clock.
    while (screen.match && screen.match->phase != DanceMatch::Phase::Playing) {
      const auto begin = std::chrono::steady_clock::now();
      loop().runFrame(false);
      const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - begin;
      longest = std::max(longest, taken.count());
    }
    return longest;
  }
};

void longestFrameOfLoading(benchmark::State& state) {
  for (auto _ : state) {
    Client client;
    // The reported time is the longest frame, not the whole loading. SetIterationTime() takes
    // seconds, hence the division. Each iteration has a new client, so no match before it has
    // warmed anything up in the singletons.
    state.SetIterationTime(Client::loadMatch() / 1000);
  }
}
BENCHMARK(longestFrameOfLoading)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);

void stepWithTwentyResults(benchmark::State& state) {
  Client client;
  Client::loadMatch();
  DanceScr& screen = DanceScr::gI();
  int turn = 0;
  for (auto _ : state) {
    // Without a running match the steps would measure something else, so the benchmark stops with
    // an error.
    if (!screen.match || !screen.match->isStart()) return state.SkipWithError("the match is over");
    // turn runs on across iterations, so the results go round dancers 1 to 8 without a break: the
    // first step ends with dancer 4 and the second begins with dancer 5.
    for (int i = 0; i < 20; ++i, ++turn)
      screen.onState({turn % kDancers + 1, int8_t(turn % 4), int16_t(turn % 40), turn * 10, 2, turn});
    screen.stepMatch();
    state.PauseTiming();
    // turn grows by 20 in an iteration, so this frame comes once in 20 of them, outside the clock.
    if (turn % 400 == 0) loop().runFrame(false);  // what they show goes again
    state.ResumeTiming();
  }
}
BENCHMARK(stepWithTwentyResults)->Iterations(300)->Unit(benchmark::kMicrosecond);

void keepTheHundredthReplay(benchmark::State& state) {
  Client client;
  ReplayDanceScr& records = ReplayDanceScr::gI();
  const RecordDance record = bigMatch();
  while (records.listRecordDance().size() < 99) records.saveRecordDance(record);
  for (auto _ : state) {
    records.saveRecordDance(record);
    state.PauseTiming();
    // Brings the list back to 99 outside the clock, so that each timed save is again the
    // hundredth.
    records.deleteRecord(0);
    state.ResumeTiming();
  }
}
BENCHMARK(keepTheHundredthReplay)->Unit(benchmark::kMillisecond);

}  // namespace
