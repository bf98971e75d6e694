/*
 * Measures the logic of many characters at once: 100 walkers on hills, the same with 50 pets, and
 * dancers who get dressed while frames already run. The first two make their ground, actions and
 * clips by hand, while the third takes built content and reports its own frame times as counters.
 * Whoever is held by the benchmark itself is freed before endSingles(), which closes each run.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <memory>
#include <vector>

#include "client/app/scenes/builtAssets.h"
#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"
#include "client/data/tables/PartTable.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/world/Load.h"
#include "engine/animation/Animation.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/files/files.h"
#include "engine/physics/Collider.h"
#include "engine/resources/Mesh.h"
#include "engine/templates/Template.h"

using namespace engine;

namespace {

constexpr float kCell = 20;
constexpr int kCells = 100;

void makeHills() {
  // 101 by 101 corners, 20 apart, give 20,000 triangles over 2000 by 2000, with heights between
  // -15 and 15.
  auto mesh = std::make_shared<Mesh>();
  for (int z = 0; z <= kCells; ++z)
    for (int x = 0; x <= kCells; ++x)
      mesh->positions.emplace_back(
          float(x) * kCell, 15 * std::sin(float(x) * 0.3f) * std::cos(float(z) * 0.2f), float(z) * kCell);
  for (int z = 0; z < kCells; ++z)
    for (int x = 0; x < kCells; ++x) {
      // A row holds kCells + 1 corners, so b lies one row beyond a. The first cell has a = 0 and b
      // = 101 and gives the triangles 0, 101, 1 and 1, 101, 102.
      const auto a = uint32_t(z * (kCells + 1) + x), b = a + uint32_t(kCells) + 1;
      for (uint32_t index : {a, b, a + 1, a + 1, b, b + 1}) mesh->indices.push_back(index);
    }
  Object& ground = Object::make("ground", nullptr, 11);
  ground.tag = "floor";
  ground.add<MeshCollider>(mesh);
}

void addAction(int16_t id, const std::string& clip) {
  ActionInfo action;
  action.ID = id;
  action.IDAnim = action.IDAnim2 = clip;
  action.loop = 1;
  GameData::gI().actions->listActionInfo.add(std::move(action));
}

Vec3 anywhere() {
  // Goals keep 100 away from the edges of the hills, so x and z lie between 100 and 1900. The
  // height is 0 whatever the hill has there.
  constexpr float kEdge = 100, kWidth = kCells * kCell;
  return {gameClock().random(kEdge, kWidth - kEdge), 0, gameClock().random(kEdge, kWidth - kEdge)};
}

std::unique_ptr<Mirel> makeWalker(int number) {
  auto mirel = std::make_unique<Mirel>(number + 1, "walker");
  mirel->gender = number % 2 ? Mirel::BOY : Mirel::GIRL;
  // Mirel and GameData have constants of their own for this, so the same parity has to choose
  // both, or gender and body would differ.
  const auto body = GameData::gI().objGender(number % 2 ? GameData::BOY : GameData::GIRL);
  mirel->gameObj = instantiate(*body);
  mirel->rootObj = mirel->gameObj->find("root");
  for (const char* name : {"stand", "walk"}) {
    // The names are those that addAction() is given. The clips last a second but have no tracks,
    // so there are no bone movements in them.
    Clip clip{name, 1, Wrap::Loop, {}};
    mirel->gameObj->need<Animation>().add(std::make_shared<Clip>(clip));
  }
  mirel->setPosition(anywhere());
  return mirel;
}

}  // namespace

static void stepOf100Walkers(benchmark::State& state) {
  makeHills();
  addAction(1, "stand");
  addAction(2, "walk");
  std::vector<std::unique_ptr<Mirel>> walkers;
  for (int k = 0; k < 100; ++k) walkers.push_back(makeWalker(k));
  for (auto _ : state)
    for (auto& each : walkers) {
      // Whoever has no move pending gets a new goal before the update, so that the crowd keeps
      // walking for as long as it is measured.
      if (!each->isWaitMove) each->SetMoveTo(anywhere(), -1, false);
      each->update();
    }
  // The walkers belong to this function. Without this they would outlive the singletons and be
  // destroyed after them.
  walkers.clear();
  endSingles();
}
BENCHMARK(stepOf100Walkers)->Unit(benchmark::kMillisecond);

static void stepOf100PeopleWith50Pets(benchmark::State& state) {
  makeHills();
  addAction(1, "stand");
  addAction(2, "walk");
  auto& people = Load::gI().listPlayer;
  auto& pets = PetManager::gI().listPet;
  for (int k = 0; k < 100; ++k) people.push_back(makeWalker(k));
  for (int k = 0; k < 50; ++k) {
    // Pet k goes to person k, so only the first 50 people have one.
    Pet& pet = *pets.emplace_back(std::make_unique<Pet>(people[size_t(k)]->ID, 1));
    pet.gameObj = instantiate(*GameData::gI().objGender(GameData::BOY));
    for (const char* name : {"idle", "walk"})
      pet.gameObj->need<Animation>().add(std::make_shared<Clip>(Clip{name, 1, Wrap::Loop, {}}));
    pet.isUse = true;
    pet.setPosition(people[size_t(k)]->GetPosition());
  }
  for (auto _ : state) {
    // Pets get their goals before the people move, so they head for where the owner stood at the
    // end of the step before.
    for (auto& each : pets)
      if (!each->isWaitMove) each->onMove(0, -1, each->owner()->GetPosition());
    PetManager::gI().updatePet();
    for (auto& each : people) {
      if (!each->isWaitMove) each->SetMoveTo(anywhere(), -1, false);
      each->update();
    }
  }
  // People and pets were put into lists of Load and PetManager, so here nothing has to be cleared
  // by hand first.
  endSingles();
}
BENCHMARK(stepOf100PeopleWith50Pets)->Unit(benchmark::kMillisecond);

// --- People who arrive together, each with its clothes, and then dance

static std::unique_ptr<Mirel> makeDressed(int number) {
  auto mirel = std::make_unique<Mirel>(number + 1, "dancer");
  mirel->gender = number % 2 ? Mirel::BOY : Mirel::GIRL;
  // Ten to a row, 16 apart: number 23 stands at x = 48, z = 32.
  mirel->position = {float(number % 10) * 16, 0, float(number / 10) * 16};
  mirel->body.createBody(false);
  std::vector<int16_t> clothes;
  for (const int slot : {ItemPart::DAU, ItemPart::TOC, ItemPart::AO, ItemPart::QUAN, ItemPart::GIAY,
                         ItemPart::CANH, ItemPart::FL_DAU}) {
    const auto fitting = GameData::gI().parts->getPartList(int16_t(slot), mirel->gender);
    // A slot with nothing for this gender is left out, which also keeps the modulo from dividing
    // by zero. Of five fitting parts number 7 gets the one at index 2.
    if (!fitting.empty()) clothes.push_back(fitting[size_t(number) % fitting.size()]->ID);
  }
  mirel->clothes.SetListPart(clothes);
  return mirel;
}

// Logic alone, without drawing: the longest frame counts, not the mean.
static void framesWhileTheyDress(benchmark::State& state) {
  const auto folder = std::filesystem::temp_directory_path() / "dressing";
  keepAllIn(folder);
  gameClock().useVirtualTime();
  useBuiltContent({1, 3, 11});
  Object& ground = Object::make("ground", nullptr, 11);
  ground.tag = "floor";
  ground.add<BoxCollider>(Vec3(0, -5, 0), Vec3(4000, 10, 4000));
  std::vector<std::unique_ptr<Mirel>> people;
  for (int k = 0; k < state.range(0); ++k) people.push_back(makeDressed(k));
  double longest = 0, sum = 0;
  int frames = 0;
  const auto run = [&] {
    const auto begin = std::chrono::steady_clock::now();
    loop().runFrame(false);
    // People are updated only in frames in which a step is due, and the time for it counts in that
    // frame.
    if (loop().stepDue())
      for (auto& each : people) each->update();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count();
  };
  for (auto _ : state) {
    const double took = run();
    longest = std::max(longest, took);
    sum += took;
    // Happens once, halfway through the 800 iterations, so the longest frame can come from the
    // dressing or from the dance. The call itself lies outside run() and is in neither counter.
    if (++frames == 400)
      for (auto& each : people) each->SetNextAction(111, -1);
  }
  int done = 0;
  // Called after the loop, so whatever finishLoading() still has to do is in none of the frame
  // times.
  for (auto& each : people) done += each->body.finishLoading();
  state.counters["longest_ms"] = longest;
  state.counters["mean_ms"] = sum / frames;
  state.counters["dressed"] = done;
  people.clear();
  endSingles();
  std::filesystem::remove_all(folder);
}
// The number of iterations is fixed because the dance begins at frame 400, and because a maximum
// over more frames could not be compared.
BENCHMARK(framesWhileTheyDress)->Arg(60)->Arg(100)->Iterations(800)->Unit(benchmark::kMillisecond);
