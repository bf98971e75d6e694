/*
 * Joins the meshes of many renderers into one, in the space of the top object. Corners are
 * appended to shared arrays, while indices are gathered by material and only laid one after the
 * other at the end, as a part must be one unbroken run. The old renderers go before the new one is
 * added to the top.
 */
#include "engine/render/mergeMeshes.h"

#include <algorithm>

#include "engine/core/Object.h"
#include "engine/render/MeshRenderer.h"

namespace engine {

namespace {
struct Merged {
  Mesh mesh;
  std::vector<MaterialPtr> materials;
  std::vector<std::vector<uint32_t>> indices;  // for each material
};
}  // namespace

// Materials are compared by pointer, so equal ones made separately stay apart. Both lists grow
// together and keep the same order. The reference holds only until the next new material.
static std::vector<uint32_t>& indicesFor(Merged& merged, const MaterialPtr& material) {
  auto found = std::ranges::find(merged.materials, material);
  if (found != merged.materials.end()) return merged.indices[size_t(found - merged.materials.begin())];
  merged.materials.push_back(material);
  return merged.indices.emplace_back();
}

static void add(Merged& merged, const MeshRenderer& from, const Mat4& toTop) {
  const Mesh& mesh = *from.mesh();
  Mesh& all = merged.mesh;
  auto first = uint32_t(all.positions.size());
  // Normals need the inverse transpose, or uneven scaling would tilt them off their surface.
  // Lengths change too, hence the normalizing below.
  glm::mat3 turn = glm::transpose(glm::inverse(glm::mat3(toTop)));
  for (size_t i = 0; i < mesh.positions.size(); ++i) {
    all.positions.emplace_back(toTop * Vec4(mesh.positions[i], 1));
    // What a mesh lacks is filled in, because one index picks from all four arrays and they must
    // stay equally long.
    all.normals.push_back(mesh.normals.empty() ? kUp : normalized(turn * mesh.normals[i]));
    all.uvs.push_back(mesh.uvs.empty() ? Vec2(0) : mesh.uvs[i]);
    all.colors.push_back(mesh.colors.empty() ? Color(1) : mesh.colors[i]);
  }
  auto parts = mesh.parts;
  if (parts.empty()) parts.push_back({0, uint32_t(mesh.indices.size())});
  bool mirrored = glm::determinant(glm::mat3(toTop)) < 0;
  for (size_t part = 0; part < parts.size(); ++part) {
    auto& indices = indicesFor(merged, from.materialFor(part));
    // Mirrored, corners 0, 1, 2 are read as 2, 1, 0 and 3, 4, 5 as 5, 4, 3.
    for (uint32_t i = 0; i < parts[part].indexCount; ++i) {
      // The other way round, a triangle faces the other way.
      uint32_t corner = mirrored ? i - i % 3 + 2 - i % 3 : i;
      indices.push_back(first + mesh.indices[parts[part].firstIndex + corner]);
    }
  }
}

MeshRenderer& mergeMeshes(Object& top) {
  Merged merged;
  Mat4 toTop = glm::inverse(top.world());
  auto renderers = top.getBelow<MeshRenderer>();
  // These are left out of the merged mesh and also keep their renderer, as the removal below goes
  // through the same list.
  std::erase_if(renderers, [](const MeshRenderer* each) { return !each->shadows; });
  for (MeshRenderer* each : renderers)
    if (each->mesh()) add(merged, *each, toTop * each->object().world());
  // Parts are laid down in the order of the materials, so that part and material match by number
  // in the new renderer.
  for (auto& indices : merged.indices) {
    auto& all = merged.mesh.indices;
    merged.mesh.parts.push_back({uint32_t(all.size()), uint32_t(indices.size())});
    all.insert(all.end(), indices.begin(), indices.end());
  }
  // From the last to the first, so that children go before their parents.
  for (auto each = renderers.rbegin(); each != renderers.rend(); ++each) {
    Object& object = (*each)->object();
    // The one component is the renderer itself.
    const bool isEmpty = object.components().size() == 1 && object.children().empty();
    if (isEmpty && &object != &top)
      object.destroy();
    else
      (*each)->remove();
  }
  merged.mesh.name = top.name;
  merged.mesh.findBounds();
  auto& renderer = top.add<MeshRenderer>();
  renderer.setMesh(std::make_shared<Mesh>(std::move(merged.mesh)));
  renderer.setMaterials(merged.materials);
  return renderer;
}

}  // namespace engine
