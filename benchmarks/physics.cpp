/*
 * Times the physics on a hilly ground of about 200,000 triangles: single rays, a changed mesh
 * followed by a ray, and six cars driving over it. The ground is on layer 11 and the cars are on
 * layer 9, and the layer masks of the rays choose between them. Each benchmark builds its own
 * objects and calls endSingles() after its loop.
 */
#include "engine/physics/Physics.h"

#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/resources/Mesh.h"

using namespace engine;

namespace {

// Hills, in cells of 20 x 20 units.
MeshPtr hills(int cells) {
  constexpr float kCell = 20;
  auto mesh = std::make_shared<Mesh>();
  // One more corner than cells each way, so 317 cells need 318 * 318 = 101,124 corners.
  for (int z = 0; z <= cells; ++z)
    for (int x = 0; x <= cells; ++x)
      mesh->positions.emplace_back(
          float(x) * kCell, 15 * std::sin(float(x) * 0.1f) * std::cos(float(z) * 0.13f), float(z) * kCell);
  for (int z = 0; z < cells; ++z)
    for (int x = 0; x < cells; ++x) {
      // Here a and b are the same corner in this row and the next. With two cells a side, x = 1
      // and z = 0 give a = 1 and b = 4, hence the triangles 1, 4, 2 and 2, 4, 5.
      auto a = uint32_t(z * (cells + 1) + x), b = a + uint32_t(cells) + 1;
      for (uint32_t index : {a, b, a + 1, a + 1, b, b + 1}) mesh->indices.push_back(index);
    }
  return mesh;
}

constexpr int kCells = 317;  // 200,978 triangles
constexpr float kWidth = kCells * 20;

void rays(benchmark::State& state, Vec3 way) {
  Object& ground = Object::make("ground", nullptr, 11);
  ground.add<MeshCollider>(hills(kCells));
  for (int i = 0; i < 500; ++i) {  // what else stands on a map
    Object& thing = Object::make("thing", nullptr, 13);
    // These boxes are on layer 13, which the ray's mask leaves out, so they load the search
    // without ever being a hit.
    thing.setPosition({gameClock().random(0.f, kWidth), 0, gameClock().random(0.f, kWidth)});
    thing.add<BoxCollider>(Vec3(0), Vec3(20));
  }
  for (auto _ : state) {
    // The ray starts 500 up, far above hills of at most 15. The slanted one moves 625 in x and
    // 312.5 in z on its way down to height 0, so the margin of 1000 keeps it over the ground.
    Vec3 from{gameClock().random(1000.f, kWidth - 1000), 500, gameClock().random(1000.f, kWidth - 1000)};
    benchmark::DoNotOptimize(rayCast({from, way}, 1000, layerMask(11)));
  }
  endSingles();
}

}  // namespace

static void rayDownOn200000Triangles(benchmark::State& state) { rays(state, {0, -1, 0}); }
BENCHMARK(rayDownOn200000Triangles);

static void rayAtASlantOn200000Triangles(benchmark::State& state) { rays(state, {1, -0.8f, 0.5f}); }
BENCHMARK(rayAtASlantOn200000Triangles);

static void treeOf200000Triangles(benchmark::State& state) {
  auto mesh = hills(kCells);
  Object& ground = Object::make("ground");
  auto& collider = ground.add<MeshCollider>(mesh);
  for (auto _ : state) {
    ++mesh->version;
    collider.setMesh(mesh);
    // Part of the timed pass, so work that setMesh() leaves until the first query is counted too.
    benchmark::DoNotOptimize(rayCast({{100, 500, 100}, {0, -1, 0}}));
  }
  endSingles();
}
BENCHMARK(treeOf200000Triangles)->Unit(benchmark::kMillisecond);

static void stepOf6Cars(benchmark::State& state) {
  physics().gravity = {0, -180, 0};
  physics().sleepThreshold = 0.1f;
  physics().contactOffset = 0.2f;
  Object::make("track", nullptr, 11).add<MeshCollider>(hills(kCells));
  std::vector<Object*> cars;
  for (int i = 0; i < 6; ++i) {
    Object& car = Object::make("car", nullptr, 9);
    car.setPosition({3000, 40, 2000 + 100 * float(i)});
    car.add<BoxCollider>(Vec3(0, 10.8f, 0), Vec3(34.8f, 21.76f, 57.1f)).setFriction(0);
    car.add<RigidBody>();
    cars.push_back(&car);
  }
  int count = 0;
  for (auto _ : state) {
    // On each 150th pass the cars are lifted by 60 and turned round, which sends them back over
    // the ground they came from. The lift keeps them clear of the slopes while they turn.
    bool turnBack = ++count % 150 == 0;
    for (Object* car : cars) {
      auto& body = *car->get<RigidBody>();
      if (turnBack) {
        car->setPosition(car->position() + Vec3(0, 60, 0));
        car->setEuler({0, car->euler().y + 180, 0});
      }
      Vec3 way = car->forward() * 600.f;
      // Only the level part of the velocity is replaced; the vertical part stays, so that gravity
      // and bumps still act. Likewise the spin about the upright axis is cleared and the tilting
      // kept.
      body.setVelocity({way.x, body.velocity().y, way.z});
      body.setAngularVelocity({body.angularVelocity().x, 0, body.angularVelocity().z});
      // One ray looks for the ground below the car and the other for a car ahead.
      benchmark::DoNotOptimize(rayCast({car->position() + car->up() * 20.f, -car->up()}, 30, layerMask(11)));
      benchmark::DoNotOptimize(rayCast({car->position() + kUp, car->forward()}, 200, layerMask(9)));
    }
    loop().runFrame(false);
    // If no step is due after the first frame, a second one follows, so a pass is one or two
    // frames long.
    if (!loop().stepDue()) loop().runFrame(false);
  }
  endSingles();
}
BENCHMARK(stepOf6Cars)->Unit(benchmark::kMicrosecond);
