/*
 * Keeps the enabled effects in one shared list and calls their advance() in the loop's animation
 * phase. An effect joins the list when it becomes enabled and leaves it when disabled. The first
 * one to join creates the list and with it the loop's callback. Apart from that, drawBand() turns
 * a row of points into quads for a DrawList, and boundsOf() gives the box that such a band needs.
 */
#include "engine/render/Effect.h"

#include <algorithm>

#include "engine/animation/Animations.h"
#include "engine/core/Loop.h"
#include "engine/core/log.h"
#include "engine/render/DrawList.h"

namespace engine {

namespace {

class Effects {
 public:
  Effects() {
    single<Animations>();  // moves first what carries an effect
    loop().on(Phase::Animation, [this] {
      // Counts by index, since an advance() that enables another effect makes the vector grow,
      // which would invalidate iterators.
      for (size_t i = 0; i < all.size(); ++i)
        guarded("an effect", [&] { all[i]->advance(loop().frameSeconds()); });
    });
  }
  std::vector<Effect*> all;
};

}  // namespace

void Effect::becameEnabled() {
  Renderer::becameEnabled();
  single<Effects>().all.push_back(this);
}

void Effect::becameDisabled() {
  Renderer::becameDisabled();
  // Asks only for a list that exists, so that disabling does not create one.
  if (auto* effects = singleIfMade<Effects>()) std::erase(effects->all, this);
}

void drawBand(DrawList& list, const Material& material, const std::vector<BandPoint>& points, bool lying) {
  if (points.size() < 2) return;
  const size_t count = points.size() - 1;
  const auto far = [&list](const BandPoint& point) { return list.view.distance(point.place); };
  // On the ground its far end counts, so that smoke and all that stands there covers it.
  const BandPoint& deciding = lying ? *std::ranges::max_element(points, {}, far) : points[count / 2];
  auto corners = list.quads(count, material, nullptr, deciding.place);
  // Neighbours share their corners, so that the band has no gaps where it bends.
  Vec3 across(0);
  // Half the band's width at a point, square to the line between its two neighbours; an end uses
  // itself as the missing one. Where that gives no direction, as for coinciding points, the last
  // one stays in `across`, so the edges have to be asked for in order.
  auto edge = [&](size_t i) {
    Vec3 way = points[std::min(i + 1, count)].place - points[i ? i - 1 : 0].place;
    Vec3 side = normalized(glm::cross(way, lying ? kUp : list.view.toEye(points[i].place)));
    if (side != Vec3(0)) across = side;
    return across * points[i].width * 0.5f;
  };
  Vec3 before = edge(0);
  for (size_t i = 0; i < count; ++i) {
    Vec3 after = edge(i + 1);
    Vertex* quad = &corners[i * 4];
    // The texture is spread by the number of points, not by length: of five points, the second
    // quad has 0.25 to 0.5.
    float from = float(i) / float(count), to = float(i + 1) / float(count);
    quad[0].position = points[i].place - before;
    quad[1].position = points[i + 1].place - after;
    quad[2].position = points[i + 1].place + after;
    quad[3].position = points[i].place + before;
    quad[0].uv = {from, 0};
    quad[1].uv = {to, 0};
    quad[2].uv = {to, 1};
    quad[3].uv = {from, 1};
    quad[0].setColor(points[i].color);
    quad[3].setColor(points[i].color);
    quad[1].setColor(points[i + 1].color);
    quad[2].setColor(points[i + 1].color);
    before = after;
  }
}

Bounds boundsOf(const std::vector<BandPoint>& points) {
  if (points.empty()) return {};
  Bounds bounds{points[0].place, points[0].place};
  float width = 0;
  for (auto& point : points) {
    bounds.add(point.place);
    width = std::max(width, point.width);
  }
  // The band may turn any way, so half of the greatest width is added on all sides.
  return {bounds.min - width * 0.5f, bounds.max + width * 0.5f};
}

}  // namespace engine
