// What belongs to any stage: its light, and those who look on.
#include <cmath>

#include "content/home/Furniture.h"
#include "content/places/Grounds.h"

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

MeshPtr spectator(int kind, int detail) {
  const Color hairs[]{{0.17f, 0.11f, 0.24f, 1}, {0.22f, 0.13f, 0.27f, 1}, {0.14f, 0.12f, 0.27f, 1}},
      clothes{0.24f, 0.17f, 0.36f, 1};
  Sculptor it;
  it.paint(clothes).ball({0, 6, 0}, {6.6f, 7, 4.6f}, 9);
  it.paint(hairs[kind % 3]).ball({0, 15, 0}, {6.2f, 6, 6}, detail);
  if (kind % 4 == 1) it.ball({0, 21.4f, 0.6f}, Vec3(2.7f), detail * 2 / 3);
  if (kind % 4 == 2)
    for (const float side : {-6.f, 6.f}) it.ball({side, 17.6f, 0}, Vec3(2.6f), detail * 2 / 3);
  if (kind % 4 == 3) it.ball({0, 10, 4}, {4.4f, 6, 2.4f}, 8);
  it.tint(0, [](Vec3 p) {  // what they look at shines on them
    return 1 + 1.3f * glm::smoothstep(-1.f, 7.f, 0.8f * (p.y - 15) - 0.5f * p.z);
  });
  return it.finish();
}

}  // namespace content::things
