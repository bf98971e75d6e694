// What belongs to any stage: its light, and those who look on.
#include <cmath>

#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/people/Skeleton.h"
#include "content/people/looks.h"
#include "content/places/things.h"
#include "engine/render/simplify.h"

using namespace engine;
using namespace content::paint;

namespace content::things {

// Three sheets through its axis, which fade to their sides and downwards.
MeshPtr beam(Vec2 top, Vec2 foot) {
  constexpr uint32_t kColumns = 8, kSheets = 3;
  constexpr float kRows[]{0, 0.3f, 0.6f, 0.8f, 1};  // it gets weaker on its way
  constexpr auto kCount = uint32_t(std::size(kRows));
  const auto mesh = std::make_shared<Mesh>();
  for (uint32_t sheet = 0; sheet < kSheets; ++sheet) {
    const float a = float(sheet) * glm::pi<float>() / kSheets;
    for (uint32_t column = 0; column <= kColumns; ++column) {
      const float side = 2 * float(column) / kColumns - 1, strength = (1 - side * side) * (1 - side * side);
      for (const float way : kRows) {
        const Vec2 at = glm::mix(top, foot, way);
        mesh->positions.emplace_back(std::cos(a) * side * at.x, at.y, std::sin(a) * side * at.x);
        mesh->normals.push_back(kUp);
        mesh->colors.emplace_back(1, 1, 1, strength * std::pow(1 - way * way, 1.5f));
      }
      if (column == kColumns) continue;
      const auto next = uint32_t(mesh->positions.size());
      for (uint32_t i = next - kCount; i + 1 < next; ++i)
        mesh->indices.insert(mesh->indices.end(), {i, i + 1, i + kCount, i + kCount, i + 1, i + kCount + 1});
    }
  }
  mesh->parts = {{0, uint32_t(mesh->indices.size())}};
  return mesh;
}

// Hair as everybody wears it, with as few triangles as it needs in a crowd.
static Mesh simpleHair(const char* look, Color color) {
  constexpr float kLost = 0.14f;
  Sculptor whole(skeleton());
  hairLooks().at(look)(whole, {color, color * Color(1.5f), color});
  omitBelowSkin(whole);
  const MeshPtr all = whole.finish();
  std::vector<uint32_t> indices = all->indices;
  for (Coarser& each : simplify(*all))
    if (each.detail < kLost) indices = std::move(each.indices);
  return partOf(*all, indices);
}

// On a head that looks along +z: eyes with a gleam, cheeks and a laugh.
static void addFace(Sculptor& it) {
  float before = 0.1f;                                                          // each lies over the last one
  const auto oval = [&](Color color, Vec2 middle, Vec2 half, float part = 1) {  // the lower one of it
    before += 0.02f;
    it.paint(color).surface(12, 1, [=](float u, float v) {
      const float a = kTurn / 2 * (1 + part * (2 * u - 1));
      const Vec2 at = middle + v * half * Vec2(std::sin(a), std::cos(a)), out = at / Vec2(kHeadSize);
      return kHead + Vec3(at, kHeadSize.z * std::sqrt(1 - glm::dot(out, out)) + before);
    });
  };
  for (const float side : {-1.f, 1.f}) {
    oval({0.13f, 0.08f, 0.13f, 1}, {side * 2.1f, -0.5f}, {0.85f, 1.3f});
    oval({0.7f, 0.66f, 0.7f, 1}, {side * 2.1f + 0.3f, 0.1f}, Vec2(0.3f));
    oval({0.74f, 0.38f, 0.42f, 1}, {side * 3.3f, -2.1f}, {0.9f, 0.55f});
  }
  oval({0.5f, 0.14f, 0.22f, 1}, {0, -2.1f}, {1.2f, 1.1f}, 0.5f);
}

MeshPtr spectator(int kind) {
  const struct {
    const char* hair;
    Color color, clothes;
  } kinds[]{{"hair.short", {0.3f, 0.19f, 0.24f, 1}, {0.3f, 0.3f, 0.52f, 1}},
            {"hair.buns", {0.46f, 0.26f, 0.42f, 1}, {0.4f, 0.34f, 0.5f, 1}},
            {"hair.bob", {0.2f, 0.16f, 0.28f, 1}, {0.46f, 0.26f, 0.4f, 1}},
            {"hair.ponytail", {0.44f, 0.31f, 0.3f, 1}, {0.26f, 0.36f, 0.46f, 1}},
            {"hair.curly", {0.22f, 0.16f, 0.24f, 1}, {0.42f, 0.34f, 0.36f, 1}}};
  constexpr float kSize = 0.88f;
  const auto& [hair, color, clothes] = kinds[kind % int(std::size(kinds))];
  Sculptor it;
  it.at({0, -5, 0}, {0, 180, 0}, Vec3(kSize));
  it.paint(clothes).ball({0, 12.6f, 0}, {6.2f, 6.2f, 4.2f}, 14);
  it.paint({0.6f, 0.39f, 0.42f, 1}).ball(kHead, kHeadSize, 12).ball({0, 18.6f, 0}, {1.8f, 2, 1.8f}, 7);
  for (const float side : {-5.3f, 5.3f}) it.ball({side, 23.2f, -0.2f}, {0.8f, 1.3f, 0.9f}, 6);
  addFace(it);
  it.paint(Color(1)).add(simpleHair(hair, color)).at();
  it.tint(0, [](Vec3 p) {  // what they look at shines on them
    return 1 + 0.8f * glm::smoothstep(0.f, 8.f, 0.8f * (p.y - 15) - 0.5f * p.z);
  });
  return it.finish();
}

}  // namespace content::things
