/*
 * Lays out the surroundings as circles about the origin: a podium in the middle, a flat plaza,
 * grass, a ring road and hills beyond, with trees and a sun. heightAt is the one source of the
 * ground's height: the rings of the ground mesh sample it and the trees are set on it. Ground and
 * podium get colliders made from their meshes, the trees none.
 */
#include "client/app/scenes/stage/place.h"

#include <cmath>

#include "client/base/layers.h"
#include "engine/core/Clock.h"
#include "engine/core/Object.h"
#include "engine/modelling/Sculptor.h"
#include "engine/physics/Collider.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"

using namespace engine;

namespace stage {

// Exactly 0 up to kPlaza, so the podium and whoever walks around it need no height. The hills fade
// in between 165 and 215 and thus run under the road too. From 310 outwards a rim rises with the
// square of the distance: at 410 it adds 100 * 100 * 0.0009 = 9.
float heightAt(float x, float z) {
  float far = std::hypot(x, z);
  float hills = 5 * std::sin(x * 0.045f) * std::cos(z * 0.038f) + 3 * std::sin(x * 0.021f + z * 0.05f + 1);
  float rising = std::max(far - kRoad - 60, 0.f);
  return glm::smoothstep(kPlaza, kPlaza + 50, far) * hills + rising * rising * 0.0009f;
}

static Object& show(const char* name, MeshPtr mesh) {
  Object& object = Object::make(name, nullptr, layers::Ground);
  auto& renderer = object.add<MeshRenderer>();
  renderer.setMesh(std::move(mesh));
  renderer.setMaterial(std::make_shared<Material>("Diffuse"));
  return object;
}

// Rings of one colour each, from `from` to `to`.
static void ring(Sculptor& it, float from, float to, int rows, Color color) {
  it.paint(color).surface(96, rows, [=](float u, float v) {
    float a = u * kTurn, far = glm::mix(from, to, v);
    float x = far * std::cos(a), z = far * std::sin(a);
    return Vec3(x, heightAt(x, z), z);
  });
}

static MeshPtr groundMesh() {
  Sculptor it;
  const Color grass{0.55f, 0.8f, 0.42f, 1}, road{0.56f, 0.55f, 0.6f, 1}, kerb{0.95f, 0.93f, 0.88f, 1};
  // Neighbouring rings share a radius and the same 96 steps round, so their edges meet without
  // cracks. The hole of radius 1 in the middle lies under the podium.
  ring(it, 1, kPodium + 12, 3, {0.98f, 0.85f, 0.66f, 1});
  ring(it, kPodium + 12, kPlaza, 4, {0.96f, 0.9f, 0.78f, 1});
  ring(it, kPlaza, kRoad - kRoadWidth / 2, 8, grass);
  ring(it, kRoad - kRoadWidth / 2, kRoad - kRoadWidth / 2 + 2, 1, kerb);
  ring(it, kRoad - kRoadWidth / 2 + 2, kRoad + kRoadWidth / 2 - 2, 5, road);
  ring(it, kRoad + kRoadWidth / 2 - 2, kRoad + kRoadWidth / 2, 1, kerb);
  ring(it, kRoad + kRoadWidth / 2, 700, 18, grass * Color(0.96f, 0.96f, 0.96f, 1));
  return it.finish();
}

static MeshPtr podiumMesh() {
  Sculptor it;
  auto disc = [&](float from, float to, float height, Color color) {
    it.paint(color).surface(72, 1, [=](float u, float v) {
      float a = u * kTurn, far = glm::mix(from, to, v);
      return Vec3(far * std::cos(a), height, far * std::sin(a));
    });
  };
  disc(0.1f, 22, kPodiumHeight, {1, 0.62f, 0.72f, 1});
  disc(22, 50, kPodiumHeight, {0.78f, 0.68f, 1, 1});
  disc(50, kPodium - 3, kPodiumHeight, {0.56f, 0.83f, 1, 1});
  disc(kPodium - 3, kPodium, kPodiumHeight, {1, 1, 1, 1});
  // The wall. v runs downwards here, continuing the way it runs outwards on the discs, so the same
  // side of the surface stays outside.
  it.paint({0.86f, 0.82f, 0.95f, 1}).surface(72, 1, [](float u, float v) {
    float a = u * kTurn;
    return Vec3(kPodium * std::cos(a), kPodiumHeight * (1 - v), kPodium * std::sin(a));
  });
  return it.finish();
}

static MeshPtr treeMesh() {
  Sculptor it;
  // The trunk starts 4 below the tree's origin, so that no gap opens under it on a slope.
  it.paint({0.6f, 0.43f, 0.32f, 1}).limb({{0, -4, 0, 3}, {0, 14, 0, 2.2f}, {0, 26, 0, 1.6f}}, 1, 8);
  const Color leaves{0.4f, 0.72f, 0.45f, 1};
  it.paint(leaves).ball({0, 34, 0}, {17, 14, 17}, 14);
  it.paint(leaves * Color(1.1f, 1.1f, 1.05f, 1)).ball({4, 46, 2}, {12, 10, 12}, 12);
  return it.finish();
}

void makePlace() {
  Object& sun = Object::make("sun");
  sun.setEuler({48, 35, 0});
  sun.add<Light>();

  show("ground", groundMesh()).add<MeshCollider>();
  show("podium", podiumMesh()).add<MeshCollider>();
  MeshPtr tree = treeMesh();
  for (int i = 0; i < 46; ++i) {
    float a = float(i) * 2.399963f;  // the golden angle: never in rows
    // Every fourth tree stands between plaza and road, at (165 + 228) / 2 = 196.5, and is scaled
    // down below. The others move outwards with i, from 315 to 535, clear of the road that ends at
    // 272.
    float far = i % 4 ? kRoad + 60 + 5 * float(i) : (kPlaza + kRoad - kRoadWidth / 2) / 2;
    float x = far * std::sin(a), z = far * std::cos(a);
    Object& made = show("tree", tree);
    made.setPosition({x, heightAt(x, z), z});
    made.setEuler({0, gameClock().random(0.f, 360.f), 0});
    made.setLocalScale(gameClock().random(0.7f, 1.2f) * (i % 4 ? 1.f : 0.6f));
  }
}

}  // namespace stage
