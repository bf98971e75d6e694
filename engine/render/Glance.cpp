/*
 * Collects the triangles near a point of the picture and then finds which of them a ray through
 * such a point meets. The constructor narrows the camera's view to a small rectangle, asks each
 * renderer whether it is shown there and keeps its triangles in world space. For meshes, add()
 * first drops what lies beyond one side of that rectangle. at() can then be called for several
 * points, each time going through the kept triangles only. The camera is held by reference and
 * gives the rays, so it must outlive the Glance and keep its pose, as the triangles are not
 * renewed.
 */
#include "engine/render/Glance.h"

#include <algorithm>
#include <cstdint>

#include "engine/core/Object.h"
#include "engine/core/Singles.h"
#include "engine/physics/MeshTree.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/render/shaders.h"
#include "engine/resources/Mesh.h"

namespace engine {

static bool hides(const Material& material) {
  // A material on which "_Faded" was not set gives 0 here and so can hide things.
  const Blend blend = material.kind().blend;
  return (blend == Blend::Opaque || blend == Blend::CutOut) && material.number("_Faded") == 0;
}

Glance::Glance(const Camera& camera, Vec2 point, float radius,
               const std::function<bool(const Renderer&)>& counts)
    : camera_(camera) {
  View view;
  view.eye = camera.object().position();
  view.both = camera.projection() * camera.worldToCamera();
  const Vec4 area = camera.pixels();
  // The size is at least 1, so an empty picture does not divide by zero. `from` and `to` are parts
  // of the picture: with a width of 800 from 0 on, point 400 and radius 8 give 0.49 and 0.51,
  // which become -0.02 and 0.02 in `shown`.
  const Vec2 size = glm::max(Vec2(area.z, area.w), 1.f), from = (point - radius - Vec2(area)) / size,
             to = (point + radius - Vec2(area)) / size;
  view.shown = Vec4(from, to) * 2.f - 1.f;
  // GLM keeps columns, so the transposed matrix gives the rows. A place is right of the left edge
  // if its x is at least shown.x times its w, which as a plane is row 0 minus shown.x times row 3;
  // the others follow alike, positive inside.
  const Mat4 rows = glm::transpose(view.both);
  const Part part{{rows[0] - view.shown.x * rows[3], view.shown.z * rows[3] - rows[0],
                   rows[1] - view.shown.y * rows[3], view.shown.w * rows[3] - rows[1]}};
  for (const Renderer* each : single<Renderers>().all()) {
    if (!isShown(*each, camera, view) || !counts(*each)) continue;
    if (const auto* const still = dynamic_cast<const MeshRenderer*>(each)) {
      if (still->mesh()) add(*still, *still->mesh(), still->object().world(), part);
    } else if (const auto* const bent = dynamic_cast<const SkinnedRenderer*>(each)) {
      // The bent mesh is taken as standing in the world already, hence no matrix.
      add(*bent, bent->bentMesh(), Mat4(1), part);
    } else if (const auto* const picture = dynamic_cast<const SpriteRenderer*>(each);
               picture && !picture->lies) {
      const Vec2 half = picture->size() * 0.5f;
      const auto corner = [&](float x, float y) {
        return picture->object().toWorld({x * half.x, y * half.y, 0});
      };
      triangles_.push_back({{corner(-1, -1), corner(1, -1), corner(1, 1)}, &picture->object(), true});
      triangles_.push_back({{corner(-1, -1), corner(1, 1), corner(-1, 1)}, &picture->object(), true});
    }
  }
}

// Most of a large mesh lies elsewhere: each corner is looked at once, where it stands in the mesh.
void Glance::add(const Renderer& what, const Mesh& mesh, const Mat4& toWorld, const Part& part) {
  Vec4 sides[4];
  // A plane times the matrix is that plane in the mesh's own space, so corners can be tested
  // without moving them.
  for (int i = 0; i < 4; ++i) sides[i] = part.sides[i] * toWorld;
  std::vector<uint8_t> outside(mesh.positions.size());
  for (size_t i = 0; i < outside.size(); ++i) {
    const Vec3 at = mesh.positions[i];
    // One bit for each side that the corner is beyond.
    uint8_t beyond = 0;
    for (int side = 0; side < 4; ++side)
      beyond |= uint8_t((glm::dot(Vec3(sides[side]), at) + sides[side].w < 0) << side);
    outside[i] = beyond;
  }
  const auto addPart = [&](size_t first, size_t count, size_t index) {
    const MaterialPtr look = what.materialFor(index);
    if (!look || !hides(*look)) return;
    for (size_t i = first; i + 2 < first + count && i + 2 < mesh.indices.size(); i += 3) {
      const uint32_t* const corner = &mesh.indices[i];
      if (std::max({corner[0], corner[1], corner[2]}) >= outside.size()) continue;
      // Only a triangle whose corners are all beyond the same side is left out. Bits 0001, 0101
      // and 0001 share one and drop it; 0001, 0010 and 0100 share none and keep it, since it may
      // cross the rectangle.
      if (outside[corner[0]] & outside[corner[1]] & outside[corner[2]]) continue;
      Triangle made{{}, &what.object(), look->kind().twoSided};
      for (int j = 0; j < 3; ++j) made.corners[j] = Vec3(toWorld * Vec4(mesh.positions[corner[j]], 1));
      triangles_.push_back(made);
    }
  };
  // A mesh without parts is a single one with the first material.
  if (mesh.parts.empty()) addPart(0, mesh.indices.size(), 0);
  for (size_t i = 0; i < mesh.parts.size(); ++i)
    addPart(mesh.parts[i].firstIndex, mesh.parts[i].indexCount, i);
}

std::vector<Glance::Seen> Glance::at(Vec2 point) const {
  const Ray ray = camera_.ray(point);
  std::vector<Seen> found;
  for (const auto& [corners, object, isTwoSided] : triangles_) {
    const Vec3 front = glm::cross(corners[1] - corners[0], corners[2] - corners[0]);
    // One-sided triangles count only when the ray runs against their front, which is where their
    // corners go round counterclockwise.
    if (!isTwoSided && glm::dot(ray.direction, front) >= 0) continue;
    MeshTree::Hit hit{kUnlimited};
    MeshTree::meet(ray, corners, hit);
    if (hit.distance < kUnlimited) found.push_back({object, ray.at(hit.distance), hit.distance});
  }
  std::ranges::sort(found, {}, &Seen::distance);
  return found;
}

}  // namespace engine
