#include "engine/render/halos.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <unordered_map>

#include "engine/render/DrawList.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "engine/render/madeTextures.h"
#include "engine/render/shaders.h"

namespace engine {

static bool shines(const Mesh& mesh, uint32_t corner) { return mesh.colors[corner].a < 0.6f; }

namespace {

// What shines, by how its corners lie around their middle: that is the same however it is turned.
struct Thing {
  float corners = 0;
  Vec3 first{0}, sum{0};  // the others are counted from the first one, which keeps them exact
  glm::mat3 squares{0};

  void add(Vec3 at) {
    if (corners++ == 0) first = at;
    at -= first;
    sum += at;
    squares += glm::outerProduct(at, at);
  }
  Vec3 middle() const { return first + sum / corners; }
  glm::mat3 spread() const { return squares / corners - glm::outerProduct(sum / corners, sum / corners); }
};

}  // namespace

static float radiusOf(const glm::mat3& spread) {
  return std::sqrt(spread[0][0] + spread[1][1] + spread[2][2]);
}

// Panes, signs and tubes shine too, but only from their faces.
static bool isRound(const glm::mat3& spread) {
  constexpr float kLargest = 8, kRound = 0.25f;  // a ball has 1, what is flat or thin 0
  const float radius = radiusOf(spread), third = radius * radius / 3;
  return radius < kLargest && glm::determinant(spread) > kRound * third * third * third;
}

std::vector<Lamp> lampsOf(const Mesh& mesh) {
  const auto isDark = [](Color each) { return each.a >= 0.6f; };
  if (std::ranges::all_of(mesh.colors, isDark)) return {};
  // Triangles that share corners are one thing.
  std::vector<uint32_t> next(mesh.positions.size());
  std::iota(next.begin(), next.end(), 0);
  const auto first = [&](uint32_t corner) {
    while (next[corner] != corner) corner = next[corner] = next[next[corner]];
    return corner;
  };
  for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
    const uint32_t* const corners = &mesh.indices[i];
    if (!shines(mesh, corners[0])) continue;
    for (const int other : {1, 2}) next[first(corners[other])] = first(corners[0]);
  }
  std::unordered_map<uint32_t, Thing> things;
  for (uint32_t i = 0; i < next.size(); ++i)
    if (shines(mesh, i)) things[first(i)].add(mesh.positions[i]);
  std::vector<Lamp> lamps;
  constexpr float kFewest = 12;  // a lone tile of a mirror ball has fewer corners
  for (const auto& [corner, thing] : things)
    if (thing.corners >= kFewest && isRound(thing.spread()))
      lamps.push_back({thing.middle(), radiusOf(thing.spread()), mesh.colors[corner]});
  return lamps;
}

void addHalos(DrawList& list, const std::vector<Lamp>& lamps, const Material& material, const Mat4& toWorld) {
  const View& view = list.view;
  if (lamps.empty() || view.ownLight || view.onlyShadows || material.kind().name != "DayNight") return;
  const float night = std::max(material.color().a, surroundings().night) * (1 - material.number("_Faded"));
  if (night <= 0) return;
  constexpr float kWide = 4, kSmallest = 1.5f;  // of the lamp's radius; pixels
  constexpr float kBefore = 1.7f;               // no hat above the lamp cuts through its halo
  static const Material look = [] {
    Material additive("Legacy Shaders/Particles/Additive");
    additive.set("_TintColor", Color(0.5f));
    return additive;
  }();
  const float scale = largestScale(toWorld);
  for (const Lamp& each : lamps) {
    const float radius = each.radius * scale, half = radius * kWide;
    const Vec3 middle = toWorld * Vec4(each.center, 1);
    if (radius * view.pixelsPerUnitAt(middle) < kSmallest || !view.sees({middle - half, middle + half}))
      continue;
    // What shines least in its own colour is as warm as a lamp.
    const bool isWarm = each.color.a < 0.35f;
    const Vec3 color = isWarm ? Vec3(1, 0.7f, 0.36f) : glm::mix(Vec3(each.color), Vec3(1), 0.2f);
    const Vec3 at = middle + normalized(view.toEye(middle)) * radius * kBefore;
    auto corner = list.quads(1, look, lampGlow().get(), at).begin();
    for (const Vec2 side : {Vec2(0, 0), Vec2(1, 0), Vec2(1, 1), Vec2(0, 1)}) {
      const Vec2 away = (side * 2.f - 1.f) * half;
      corner->position = at + view.right * away.x + view.up * away.y;
      corner->uv = side;
      corner++->setColor(Color(color, night));
    }
  }
}

}  // namespace engine
