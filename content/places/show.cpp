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

// Hair as everybody wears it, but seen from behind alone, and with as few triangles as it needs there.
static Mesh hairFromBehind(const char* look, Color color) {
  constexpr float kLost = 0.14f;
  Sculptor whole(skeleton());
  hairLooks().at(look)(whole, {color, color * Color(1.5f), color});
  omitBelowSkin(whole);
  whole.omit([](Vec3 p) { return p.z > 2; });
  const MeshPtr all = whole.finish();
  std::vector<uint32_t> indices = all->indices;
  for (Coarser& each : simplify(*all))
    if (each.detail < kLost) indices = std::move(each.indices);
  return partOf(*all, indices);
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
  it.paint(clothes).ball({0, 12.6f, 0}, {6.2f, 6.2f, 4.2f}, 10);
  it.paint({0.5f, 0.33f, 0.38f, 1}).ball(kHead, kHeadSize, 12).ball({0, 18.6f, 0}, {1.8f, 2, 1.8f}, 7);
  for (const float side : {-5.3f, 5.3f}) it.ball({side, 23.2f, -0.2f}, {0.8f, 1.3f, 0.9f}, 6);
  it.paint(Color(1)).add(hairFromBehind(hair, color)).at();
  it.tint(0, [](Vec3 p) {  // what they look at shines on them
    return 1 + 0.8f * glm::smoothstep(0.f, 8.f, 0.8f * (p.y - 15) - 0.5f * p.z);
  });
  return it.finish();
}

}  // namespace content::things
