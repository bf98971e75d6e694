/*
 * Times four things that grow with the world and its people: finding a way, reading a list of
 * players, finding what a tap touches, and updating a full park. The first two need no client,
 * only bytes made beforehand. The two with people first let them get dressed, and then report by
 * hand the time of a single call, so that the frames between don't count. Counters beside the
 * times tell whether the crowd was in the state that was meant.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <filesystem>

#include "benchmarks/Visit.h"
#include "client/app/scenes/builtAssets.h"
#include "client/base/maps.h"
#include "client/base/myReader.h"
#include "client/base/myWriter.h"
#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "client/world/MapPath.h"
#include "client/world/PlayerJoin.h"
#include "client/world/Taps.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/files/files.h"
#include "engine/render/Camera.h"

using namespace engine;

// From corner to corner, around a wall that leaves one gap: nearly all cells are visited.
static void wayOn500x500Cells(benchmark::State& state) {
  constexpr int kSide = 500;
  // A side takes two bytes, the high one first: 500 is 1 and 244, as 256 + 244. Nine bytes stand
  // before the 250,000 cells.
  Bytes grid{1, kSide >> 8, uint8_t(kSide), kSide >> 8, uint8_t(kSide), 0, 0, 0, 0};
  // The wall takes i = 250 from j = 3 to 499, which leaves the cells 0, 1 and 2 open.
  for (int i = 0; i < kSide; ++i)
    for (int j = 0; j < kSide; ++j) grid.push_back(i == kSide / 2 && j > 2 ? MapPath::TUONG : MapPath::TRONG);
  MapPath::gI().Init(grid);
  for (auto _ : state) {
    const auto way = MapPath::gI().FindIEnum({kSide - 2, 0, 2}, {kSide - 2, 0, kSide - 2});
    // A way with fewer than 250 points can't be the one around the wall, and an empty one means
    // that none was found.
    if (way.points.size() < kSide / 2) state.SkipWithError("no way");
  }
  endSingles();
}
BENCHMARK(wayOn500x500Cells)->Unit(benchmark::kMillisecond);

static void listOf100Players(benchmark::State& state) {
  // Written once, outside the measured time. Order and widths have to be those that
  // PlayerJoin::readInRoom expects, since nothing in the bytes marks where a field or a player
  // begins.
  myWriter out;
  for (int id = 0; id < 100; ++id) {
    out.writeInt(id);
    out.writeUTF("a player's name");
    out.writeByte(12);  // parts, each with an upgrade
    // Six bytes for a part, so 72 for the twelve. The count written above has to match this loop.
    for (int part = 0; part < 12; ++part) {
      out.writeShort(int16_t(part));
      out.writeByte(1);
      out.writeByte(0);
      out.writeShort(7);
    }
    for (int i = 0; i < 6; ++i) out.writeShort(0);  // car, position, how it stands, angle
    out.writeByte(1);
    for (int i = 0; i < 5; ++i) out.writeShort(-1);
    out.writeInt(0);
    out.writeInt(0);
    out.writeByte(0);
    out.writeByte(0);
  }
  for (auto _ : state) {
    myReader in{BytesView(out.getData())};
    std::vector<PlayerJoin> players;
    while (in.available() > 0) players.push_back(PlayerJoin::readInRoom(in));
    // A reader that took too much or too little for one player would start the next at a wrong
    // byte, and hardly end with a hundred.
    if (players.size() != 100) state.SkipWithError("not all were read");
  }
  endSingles();
}
BENCHMARK(listOf100Players)->Unit(benchmark::kMillisecond);

// --- A busy park

static std::unique_ptr<Mirel> makeVisitor(int number) {
  auto mirel = std::make_unique<Mirel>(number, "visitor");
  // Set before the clothes are chosen, as the parts on offer depend on it.
  mirel->gender = number % 2 ? Mirel::BOY : Mirel::GIRL;
  std::vector<int16_t> clothes;
  for (const int slot : {ItemPart::DAU, ItemPart::TOC, ItemPart::AO, ItemPart::QUAN, ItemPart::GIAY}) {
    const auto fitting = GameData::gI().parts->getPartList(int16_t(slot), mirel->gender);
    // Neighbours in number get different parts where there is a choice: of 7 fitting ones, visitor
    // 5003 gets that at index 5. A slot needs at least one fitting part, since the remainder is
    // taken by their number.
    clothes.push_back(fitting.at(size_t(number) % fitting.size())->ID);
  }
  mirel->position = {300, 0, 80};
  mirel->clothes.SetListPart(clothes);
  return mirel;
}

static Vec3 inThePark() { return {gameClock().random(100.f, 500.f), 0, gameClock().random(-250.f, 100.f)}; }

// All over the picture. Each looks as a tap does, at whatever lies there.
static void tapAmong50People(benchmark::State& state) {
  Visit visit;
  visit.goTo(maps::kPark);
  const Vec3 own = Mirel::own()->GetPosition();
  for (int id = 0; id < 50; ++id) {
    auto who = makeVisitor(5000 + id);
    // Ten in a row and five rows around the own character: x from -63 to 63, z from -50 to 22.
    who->position = own + Vec3(float(id % 10) * 14 - 63, 0, float(id / 10) * 18 - 50);
    Load::gI().AddPlayer(std::move(who));
  }
  visit.tell("step 600");  // until they are dressed
  const auto picture = std::filesystem::temp_directory_path() / "crowd.png";
  // The picture itself isn't wanted, only that it was taken, so the file goes at once.
  visit.tell("shot " + picture.string());  // whoever taps has seen them
  std::filesystem::remove(picture);
  std::vector<double> times;
  for (auto _ : state) {
    // What lies at a random place differs, and so does the time for it. That is why the times are
    // kept, to tell the median beside the longest.
    const Vec2 place{gameClock().random(0.f, float(window().width())),
                     gameClock().random(0.f, float(window().height()))};
    const auto begin = std::chrono::steady_clock::now();
    benchmark::DoNotOptimize(Taps::touchedBy(place));
    times.push_back(std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
    state.SetIterationTime(times.back());
  }
  std::ranges::sort(times);
  // Needs the sorted times: of 1000 it is the one at index 500.
  state.counters["median_ms"] = times[times.size() / 2] * 1000;
  state.counters["longest_ms"] = times.back() * 1000;
}
BENCHMARK(tapAmong50People)->UseManualTime()->Iterations(1000)->Unit(benchmark::kMillisecond);

static void stepOfAParkWith60Players(benchmark::State& state) {
  const auto folder = std::filesystem::temp_directory_path() / "park";
  // Comes before anything is loaded, so that the files of this run stay in a folder that can be
  // removed at the end.
  keepAllIn(folder);
  gameClock().useVirtualTime();
  useBuiltContent({1, 3, 11});
  Mirel::makeOwn(1, "own").body.createBody(false);
  MapLoader::gI().loadMap(13);
  Load& load = Load::gI();
  // With the own character, who is 1, this makes sixty.
  for (int id = 2; id <= 60; ++id) load.AddPlayer(makeVisitor(id));

  // Runs a frame, sends whoever stands still to a new place, and times the update of Load alone.
  // Without new goals the people would arrive one after another, and the park would come to rest.
  const auto step = [&] {
    loop().runFrame(false);
    for (Mirel* each : load.everybody())
      if (!each->isWaitMove) each->SetMoveTo(inThePark(), -1, false);
    const auto begin = std::chrono::steady_clock::now();
    load.update();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
  };
  for (int k = 0; k < 600; ++k) step();  // until they are dressed
  double longest = 0;
  for (auto _ : state) {
    const double took = step();
    longest = std::max(longest, took);
    state.SetIterationTime(took);
  }
  state.counters["longest_ms"] = longest * 1000;
  int moving = 0, dressed = 0;
  for (Mirel* each : load.everybody()) {
    // Counts as 1 or 0. Both numbers are taken after the last step, to show that the park was
    // still busy and its people dressed.
    moving += each->isWaitMove;
    dressed += each->body.finishLoading();
  }
  state.counters["moving"] = moving;
  state.counters["dressed"] = dressed;
  endSingles();
  // After endSingles, so that what used the folder is gone before it.
  std::filesystem::remove_all(folder);
}
BENCHMARK(stepOfAParkWith60Players)->UseManualTime()->Iterations(1000)->Unit(benchmark::kMillisecond);
