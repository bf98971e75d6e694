/*
 * Finds which triangles of a list are to be drawn and writes them into the streams that the driver
 * reads. `prepareStill()` and `prepareBent()` each gather their things, let `findTriangles()` fill
 * the shared `triangles`, and then point each written item at its new range in the stream. Because
 * that storage is shared, the two must not run at once on the same streams.
 */
#include "engine/render/DrawList.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/core/Singles.h"
#include "engine/render/Pen.h"
#include "engine/render/Streams.h"
#include "engine/render/shaders.h"

namespace engine {

namespace {

// Two sets, so that a list for shadows can be prepared while the threads of a picture still write
// into the other.
struct AllStreams {
  Streams pictures, shadows;
};

}  // namespace

Streams& DrawList::streams() const {
  auto& all = single<AllStreams>();
  return view.onlyShadows ? all.shadows : all.pictures;
}

// Takes still or bent things, not quads, and a mesh with at least one corner. The index range must
// still be the one within the mesh.
Surface DrawList::surfaceOf(const Item& item) {
  const auto& [buffer, first, count, version, shadeless] = item.geometry;
  Surface surface;
  if (item.mesh) {
    surface.corners = &item.mesh->positions[0].x;
    // Counted in floats: from one x to the next.
    surface.step = sizeof(Vec3) / sizeof(float);
    surface.count = item.mesh->positions.size();
    surface.indices = {buffer->triangles.data() + first, count};
  } else {
    surface.corners = &item.corners->position.x;
    surface.step = sizeof(SkinMesh::Bent) / sizeof(float);
    surface.count = item.level->corners.size();
    surface.indices = std::span(item.level->indices).subspan(first, count);
  }
  surface.toWorld = item.toWorld;
  // Through holes and fading things one sees what is behind, so they don't count as solid.
  surface.isSolid = item.material->kind().blend == Blend::Opaque && !seeThrough(*item.material);
  surface.isTwoSided = item.material->kind().twoSided;
  return surface;
}

void DrawList::findTriangles(const Order& things) {
  Streams& to = streams();
  // Grows but does not shrink, to keep its memory. Entries beyond the number of things are left
  // from earlier and mean nothing.
  to.triangles.resize(std::max(to.triangles.size(), things.size()));
  if (picks_) {
    std::vector<Surface> surfaces;
    for (const Item* each : things) surfaces.push_back(surfaceOf(*each));
    return to.sight.find(surfaces, to.triangles);
  }
  for (size_t i = 0; i < things.size(); ++i) {
    to.triangles[i].clear();
    // A triangle is named by the place of its first index: 9 indices give 0, 3 and 6. An
    // incomplete one at the end is left out, so 8 give 0 and 3.
    for (uint32_t first = 0; first + 2 < things[i]->geometry.indexCount; first += 3)
      to.triangles[i].push_back(first);
  }
}

void DrawList::prepareStill() {
  Order things;
  // Those that are drawn whole come along too, since they can hide others.
  std::ranges::copy_if(order_, std::back_inserter(things), [](const Item* each) { return each->mesh; });
  findTriangles(things);
  Streams& to = streams();
  to.still.clear();
  size_t first = 0;
  for (size_t i = 0; i < things.size(); ++i) {
    // They keep their range in their own buffer. `i` still counts them, as `triangles` has an
    // entry for each thing.
    if (!things[i]->isPicked) continue;
    Geometry& geometry = things[i]->geometry;
    const size_t next =
        to.still.add(geometry.buffer->triangles.data() + geometry.firstIndex, to.triangles[i]);
    // If `add()` returns 300 and then 420, the second thing begins at 300 and has 120 indices.
    geometry.firstIndex = uint32_t(first);
    geometry.indexCount = uint32_t(next - first);
    first = next;
  }
}

void DrawList::prepareBent(const Order& order) {
  // First of all, as the corners are read below. The exchange empties the list, so that no bend
  // runs twice.
  runTogether(std::exchange(bends_, {}));
  Order things;
  std::ranges::copy_if(order, std::back_inserter(things), [](const Item* each) { return each->corners; });
  findTriangles(things);
  std::vector<BentMesh> meshes;
  for (size_t i = 0; i < things.size(); ++i) {
    const Item& thing = *things[i];
    meshes.push_back(
        {{thing.corners, thing.level->corners.size()},
         thing.level->looks.data(),
         Vec3(thing.toWorld[3]),
         std::span(thing.level->indices).subspan(thing.geometry.firstIndex, thing.geometry.indexCount),
         streams().triangles[i]});
  }
  auto part = streams().bent.prepare(meshes).begin();
  // Parts come in the order of the meshes. The range now belongs to the stream and not to the
  // level, so a bent thing may go through here once.
  for (Item* each : things) {
    each->geometry.firstIndex = part->firstIndex;
    each->geometry.indexCount = part++->indexCount;
  }
}

}  // namespace engine
