#include <benchmark/benchmark.h>

#include <cmath>
#include <memory>
#include <vector>

#include "client/characters/Mirel.h"
#include "client/data/ActionTable.h"
#include "client/data/GameData.h"
#include "engine/animation/Animation.h"
#include "engine/core/Clock.h"
#include "engine/physics/Collider.h"
#include "engine/resources/Mesh.h"
#include "engine/templates/Template.h"

using namespace engine;

namespace {

constexpr float kCell = 20;
constexpr int kCells = 100;

void makeHills() {
  auto mesh = std::make_shared<Mesh>();
  for (int z = 0; z <= kCells; ++z)
    for (int x = 0; x <= kCells; ++x)
      mesh->positions.emplace_back(
          float(x) * kCell, 15 * std::sin(float(x) * 0.3f) * std::cos(float(z) * 0.2f), float(z) * kCell);
  for (int z = 0; z < kCells; ++z)
    for (int x = 0; x < kCells; ++x) {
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
  constexpr float kEdge = 100, kWidth = kCells * kCell;
  return {gameClock().random(kEdge, kWidth - kEdge), 0, gameClock().random(kEdge, kWidth - kEdge)};
}

std::unique_ptr<Mirel> makeWalker(int number) {
  auto mirel = std::make_unique<Mirel>(number + 1, "walker");
  mirel->gender = number % 2 ? Mirel::BOY : Mirel::GIRL;
  const auto body = GameData::gI().objGender(number % 2 ? GameData::BOY : GameData::GIRL);
  mirel->gameObj = instantiate(*body);
  mirel->rootObj = mirel->gameObj->find("root");
  for (const char* name : {"stand", "walk"}) {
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
      if (!each->isWaitMove) each->SetMoveTo(anywhere(), -1, false);
      each->update();
    }
  walkers.clear();
  endSingles();
}
BENCHMARK(stepOf100Walkers)->Unit(benchmark::kMillisecond);
