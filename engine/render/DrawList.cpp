/*
 * Things are collected in `items_` with the add methods and `quads()`, then sorted by `prepare()`,
 * which also sets background work going, and drawn by `draw()`. The order in `order_` is: still
 * things near to far, bent things, then what is seen through from far to near. `draw()` sends this
 * in portions, so that the driver has work while triangles of the later ones are still being
 * looked for. Shadows take a shorter way through `drawShadows()`, without sorting or threads.
 * Items hold plain pointers to materials, meshes and corners, so those must live until the list is
 * drawn.
 */
#include "engine/render/DrawList.h"

#include <algorithm>
#include <cstring>
#include <utility>

#include "engine/core/Object.h"
#include "engine/core/Singles.h"
#include "engine/render/Camera.h"
#include "engine/render/Pen.h"
#include "engine/render/Renderer.h"
#include "engine/render/Streams.h"
#include "engine/render/shaders.h"

namespace engine {

// Tests the box against the six planes of the view, taken from the rows of the matrix. A box that
// lies outside beyond an edge where two planes meet can still pass, which costs a little drawing
// but loses nothing.
bool View::sees(const Bounds& bounds) const {
  if (seesAll) return true;
  Vec3 center = bounds.center(), half = bounds.size() * 0.5f;
  Mat4 rows = glm::transpose(both);
  for (int i = 0; i < 3; ++i) {
    // `shown` has its low ends at 0 and 1 and its high ends at 2 and 3, so x and y may be cut to a
    // part of the picture, while depth keeps the full -1 to 1.
    const float from = i < 2 ? shown[i] : -1, to = i < 2 ? shown[i + 2] : 1;
    for (Vec4 plane : {rows[i] - from * rows[3], to * rows[3] - rows[i]}) {
      // The last term is how far the box reaches inwards from its center. With the center 3
      // outside and a reach of 2 the sum is -1 and all of it is outside; with a reach of 4 it is 1
      // and the box stays.
      if (glm::dot(Vec3(plane), center) + plane.w + glm::dot(glm::abs(Vec3(plane)), half) < 0) return false;
    }
  }
  return true;
}

bool isShown(const Renderer& what, const Camera& camera, const View& view) {
  const int layer = what.object().layer & 31;  // a template may say anything
  if (!(camera.layers & (1u << layer))) return false;
  if (camera.only && !what.object().isBelow(*camera.only)) return false;
  const Bounds bounds = what.bounds();
  // A distance of 0, or a layer beyond the end of the list, means no limit. Half the diagonal is
  // taken off, so a box with its center at 100 and a diagonal of 20 counts as 90 away.
  if (camera.useLayerDistances && size_t(layer) < camera.layerDistances.size() &&
      camera.layerDistances[size_t(layer)] > 0 &&
      glm::distance(bounds.center(), view.eye) - glm::length(bounds.size()) * 0.5f >
          camera.layerDistances[size_t(layer)])
    return false;
  return view.sees(bounds);
}

float View::pixelsPerUnitAt(Vec3 point) const {
  // The lower bound keeps points at or behind the eye from giving an infinite or negative size.
  return orthographic ? pixelsPerUnit : pixelsPerUnit / std::max(distance(point), 0.01f);
}

float View::unseen(const Bounds& bounds) const {
  float pixels = fine ? 0.8f : 1.6f;
  if (orthographic) return pixels / pixelsPerUnit;
  // Its nearest place counts.
  float near = glm::distance(bounds.center(), eye) - glm::length(bounds.size()) * 0.5f;
  // With 800 pixels per unit, a nearest place at 100 and a fine view this is 0.8 * 100 / 800 = 0.1
  // units. When the eye is within the sphere around the box it becomes 0, so no detail counts as
  // too small.
  return pixels * std::max(near, 0.f) / pixelsPerUnit;
}

void DrawList::add(const Geometry& geometry, const Material& material, const Mat4& toWorld,
                   const Bounds& place) {
  // The far end counts: the ground comes after all that stands on it, and light that fills a place before the
  // names of those who stand in it.
  const float middle = view.distance(place.center()),
              half = glm::dot(glm::abs(view.forward), place.size() * 0.5f);
  items_.push_back({geometry, &material, nullptr, toWorld, middle + half, false});
  items_.back().front = middle - half;
}

void DrawList::addStill(const Geometry& geometry, const Material& material, const Mat4& toWorld,
                        const Bounds& place, const Mesh& mesh) {
  add(geometry, material, toWorld, place);
  // Having a mesh is what lets `pick()` choose this item later; `add()` has just put it at the
  // back.
  items_.back().mesh = &mesh;
}

void DrawList::addBent(const Geometry& geometry, const Material& material, Vec3 at, const Bounds& place,
                       const SkinMesh::Level& level, const SkinMesh::Bent* corners) {
  // The matrix holds a place and no turn: `prepareBent()` reads just its last column, and the
  // drawing then uses the identity.
  add(geometry, material, glm::translate(Mat4(1), at), place);
  items_.back().level = &level;
  items_.back().corners = corners;
}

std::span<Vertex> DrawList::quads(size_t count, const Material& material, const Texture* texture,
                                  Vec3 center) {
  size_t first = corners_.size();
  // Growing may move all corners, which is why spans from earlier calls are no longer valid.
  corners_.resize(first + count * 4);
  Geometry place{0, uint32_t(first), uint32_t(count * 4)};  // corners, until they are drawn
  items_.push_back({place, &material, texture, Mat4(1), view.distance(center), true});
  return {corners_.data() + first, count * 4};
}

// Tint is left out on purpose: `fillQuads()` multiplies it into the corners, so quads of different
// tints can still share a call.
static bool sameLook(const Material& a, const Material& b) {
  return &a == &b || (&a.kind() == &b.kind() && a.texture() == b.texture() && a.offset() == b.offset() &&
                      a.tiling() == b.tiling());
}

namespace {

// One stream for the quads of all lists. `DrawList::draw()` fills it before it draws from it.
struct Corners {
  VertexStream stream{sizeof(Vertex), Vertex::attributes()};
};

}  // namespace

// Whether one call can draw both, one after the other.
bool DrawList::areOne(const Item& a, const Item& b) const {
  if (a.quads || b.quads)
    return a.quads && b.quads && a.texture == b.texture && sameLook(*a.material, *b.material);
  // Parts of one mesh at one place. Their picked indices lie one behind the other, because
  // `prepareStill()` adds them in the order of drawing; adding up the counts relies on that.
  if (a.isPicked && b.isPicked) return a.mesh == b.mesh && a.material == b.material && a.toWorld == b.toWorld;
  if (!a.corners || !b.corners) return false;
  const Shader& kind = a.material->kind();
  // In a shadow, opaque things leave nothing but depth, so different materials of one kind may be
  // joined. Those with holes still need equal materials.
  if (view.onlyShadows && kind.blend == Blend::Opaque) return &kind == &b.material->kind();
  return a.material == b.material || *a.material == *b.material;
}

// Quads get their indices in the order in which they are drawn, so that neighbours are one piece.
void DrawList::fillQuads(const Order& order) {
  if (corners_.empty()) return;
  std::vector<uint32_t> indices;
  indices.reserve(corners_.size() / 4 * 6);
  for (Item* item : order) {
    if (!item->quads) continue;
    Color tint = tintOf(*item->material);
    uint32_t first = item->geometry.firstIndex, end = first + item->geometry.indexCount;
    // A colour part of 200 with a tint of 0.5 becomes 100, and tints above 1 stop at 255. White
    // changes nothing and is skipped.
    if (tint != Color(1))
      for (uint32_t i = first; i < end; ++i)
        for (int part = 0; part < 4; ++part)
          corners_[i].color[part] = uint8_t(std::min(corners_[i].color[part] * tint[part], 255.f));
    // From here on the range means indices and no longer corners: 8 corners, which are two quads,
    // become 12 indices. The old range had to be read first.
    item->geometry.firstIndex = uint32_t(indices.size());
    item->geometry.indexCount = (end - first) / 4 * 6;
    // The corners stay where they are; just the indices follow the order of drawing. Each quad is
    // cut along the diagonal from corner 0 to corner 2.
    for (uint32_t i = first; i < end; i += 4)
      for (uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(i + corner);
  }
  single<Corners>().stream.fill(corners_.data(), corners_.size(), indices);
}

void DrawList::draw(Pen& pen, std::span<Item* const> order) const {
  constexpr size_t kPortion = 15'000;  // the processor begins with one while the next is prepared
  size_t said = 0;
  for (auto next = order.begin(); next != order.end();) {
    const Item& item = **next;
    const Geometry& geometry = item.geometry;
    size_t count = geometry.indexCount;
    // The first of a run decides on material, texture and matrix for all that `areOne()` joins to
    // it.
    for (++next; next != order.end() && areOne(item, **next); ++next) count += (*next)->geometry.indexCount;
    // Happens when all triangles of the run were found to be hidden.
    if (count == 0) continue;
    if (item.quads) {
      pen.useForQuads(*item.material, item.texture);
      single<Corners>().stream.draw(geometry.firstIndex, count);
    } else if (item.corners) {
      pen.use(*item.material, Mat4(1), geometry.shadeless);
      streams().bent.draw(geometry.firstIndex, count);
    } else {
      pen.use(*item.material, item.toWorld, geometry.shadeless);
      glBindVertexArray(geometry.buffer->array);
      // The vertex array remembers its index buffer, so this comes after binding it, and is said
      // anew each time: a picked part may have left the shared stream in the same array.
      glBindBuffer(GL_ELEMENT_ARRAY_BUFFER,
                   item.isPicked ? streams().still.name() : geometry.buffer->indices);
      glDrawElements(GL_TRIANGLES, GLsizei(count), GL_UNSIGNED_INT,
                     reinterpret_cast<const void*>(geometry.firstIndex * sizeof(uint32_t)));
    }
    said += count;
    if (view.pixels.x > 0 && said >= kPortion) glFlush(), said = 0;
  }
}

// The driver begins with what is nearest, while the others' triangles are looked at.
void DrawList::pick() {
  constexpr size_t kNearest = 3 * 2500;  // indices
  // The thing that passes the limit is still among the nearest: with 6000 and then 3000 indices
  // both are drawn whole, as 6000 is below 7500.
  for (size_t count = 0; nearest_ < still_ && count < kNearest; ++nearest_)
    count += order_[nearest_]->geometry.indexCount;
  // Goes to the end of the order, so still things that one sees through are picked as well. Bent
  // ones and quads have no mesh and stay as they are.
  for (Item* each : std::span(order_).subspan(nearest_)) each->isPicked = each->mesh;
}

// Skirts, of which one sees both sides, follow all other clothes: one call then draws those of a whole crowd.
void DrawList::groupSides(Order::iterator first, Order::iterator last) {
  std::stable_partition(first, last, [](Item* each) { return !each->material->kind().twoSided; });
}

// What fades away hides what is drawn after it: names behind its front come before, and shine through.
void DrawList::letNamesShineThrough(std::span<Item*> fromFar) {
  const auto hides = [](const Item& each) {
    const Blend blend = each.material->kind().blend;
    return blend != Blend::Alpha && blend != Blend::Add;
  };
  // Starting at the near end, each fading thing moves back past the quads that follow it. One from
  // 10 to 14 is sorted before a name at 12; since 12 is not less than 10, they change places. A
  // name at 8 stays behind it and ends the search.
  for (size_t i = fromFar.size(); i-- > 0;)
    for (size_t at = i; at + 1 < fromFar.size(); ++at) {
      const Item &faded = *fromFar[at], &next = *fromFar[at + 1];
      if (!hides(faded) || !next.quads || next.distance < faded.front) break;
      std::swap(fromFar[at], fromFar[at + 1]);
    }
}

void DrawList::prepare() {
  // These are addresses within `items_`, so adding anything after this would leave them pointing
  // nowhere.
  for (Item& each : items_) order_.push_back(&each);
  const auto firstSeenThrough = std::stable_partition(
      order_.begin(), order_.end(), [](Item* each) { return !seeThrough(*each->material); });
  // Solid things from near to far, so that what they hide is never coloured.
  std::stable_sort(order_.begin(), firstSeenThrough,
                   [](Item* a, Item* b) { return a->distance < b->distance; });
  std::stable_sort(firstSeenThrough, order_.end(),
                   [](Item* a, Item* b) { return a->distance > b->distance; });
  letNamesShineThrough({firstSeenThrough, order_.end()});
  // Stable, so both halves keep their order from near to far.
  const auto firstBent =
      std::stable_partition(order_.begin(), firstSeenThrough, [](Item* each) { return !each->corners; });
  groupSides(firstBent, firstSeenThrough);
  still_ = size_t(firstBent - order_.begin());
  picks_ = view.pixels.x > 0 && !view.orthographic;
  // Before the threads begin, since they read `isPicked`.
  if (picks_) pick();
  Streams& to = streams();  // made here, and not by another thread
  if (picks_) to.sight.begin(view);
  // The bent things wait for the still ones because both use the same `triangles` of the streams.
  // Without picking, still things are drawn whole from their own buffers and there is nothing to
  // do for them.
  stillReady_ = std::make_unique<Meanwhile>([this] {
    if (picks_) prepareStill();
    bentReady_ = std::make_unique<Meanwhile>([this] { prepareBent(order_); });
  });
}

void DrawList::draw() {
  if (!stillReady_) prepare();
  // Can run beside the threads: it changes the ranges of quads, and they change those of meshes.
  fillQuads(order_);
  Pen pen(view);
  const std::span all(order_);
  // The threads leave the ranges of these alone, as they are not picked. Without picking this
  // portion is empty.
  draw(pen, all.first(nearest_));
  // Has to come before `bentReady_` is touched, as that is set by the work awaited here.
  stillReady_.reset();  // comes back when it is done
  if (picks_) streams().still.fill();
  draw(pen, all.subspan(nearest_, still_ - nearest_));
  glFlush();
  bentReady_.reset();
  streams().bent.fill();
  draw(pen, all.subspan(still_));
}

// Everything happens within the call. `picks_` stays false without `prepare()`, so whole meshes
// are drawn, in the order of the parts.
void DrawList::drawShadows(Pen& pen, std::span<const Part> parts) {
  Order order;
  for (const Part& part : parts)
    for (size_t i = part.first; i < part.last; ++i)
      if (!items_[i].quads && !seeThrough(*items_[i].material)) order.push_back(&items_[i]);
  groupSides(order.begin(), order.end());
  prepareBent(order);
  streams().bent.fill();
  draw(pen, order);
}

// Mixes all that shapes a shadow into one number. Addresses go in too, so it means something
// within one run of the program only. Ask before `drawShadows()`, which changes the index ranges
// of bent things.
uint64_t DrawList::shadowLook(size_t first, const Bounds& place) const {
  uint64_t sum = 1;
  auto add = [&](const auto& part) {
    // Whole words are read, so the size must be a multiple of 4. Types with padding don't belong
    // here: their unset bytes would change the sum.
    static_assert(sizeof part % sizeof(uint32_t) == 0);
    uint32_t words[sizeof part / sizeof(uint32_t)];
    std::memcpy(words, &part, sizeof part);
    for (uint32_t word : words) sum = (sum ^ word) * 0x100000001b3;
  };
  add(place);  // another mesh may get the name of one that is gone
  for (size_t i = first; i < items_.size(); ++i) {
    const Item& item = items_[i];
    if (item.quads || seeThrough(*item.material)) continue;
    add(item.geometry);
    add(item.corners);
    add(item.toWorld);
    // The texture of other kinds does not change the outline; with holes, its content, its placing
    // and the alpha of the tint do.
    if (item.material->kind().blend != Blend::CutOut) continue;
    const TexturePtr holes = item.material->texture();
    add(holes.get());
    add(holes ? holes->version : 0);
    add(item.material->offset());
    add(item.material->tiling());
    add(tintOf(*item.material).a);
  }
  return sum;
}

}  // namespace engine
