#include "engine/render/MeshRenderer.h"

#include "engine/core/Object.h"
#include "engine/render/DrawList.h"
#include "engine/render/readMaterial.h"

namespace engine {

void MeshRenderer::setMesh(MeshPtr mesh) {
  mesh_ = std::move(mesh);
  boundsKnown_ = false;
}

Bounds MeshRenderer::bounds() const {
  if (!boundsKnown_) {
    bounds_ = transformed(mesh_ ? mesh_->bounds : Bounds{}, object().world());
    boundsKnown_ = true;
  }
  return bounds_;
}

void MeshRenderer::draw(DrawList& list) {
  if (!mesh_ || mesh_->indices.empty()) return;
  const MeshBuffer& buffer = MeshBuffer::of(*mesh_);
  Vec3 center = bounds().center();
  const Mat4& world = object().world();
  if (mesh_->parts.empty()) {
    if (auto material = sharedMaterial())
      list.add({buffer.array, 0, uint32_t(mesh_->indices.size()), buffer.version}, *material, world, center);
    return;
  }
  for (size_t i = 0; i < mesh_->parts.size(); ++i) {
    // With fewer materials than parts, the last one serves the rest.
    auto material = sharedMaterial(std::min(i, sharedMaterials().size() - 1));
    auto& part = mesh_->parts[i];
    if (material)
      list.add({buffer.array, part.firstIndex, part.indexCount, buffer.version}, *material, world, center);
  }
}

static const Registered<MeshRenderer> registered("MeshRenderer",
                                                 {field("mesh", &MeshRenderer::mesh, &MeshRenderer::setMesh),
                                                  materialField(), field("shadows", &Renderer::shadows)});

}  // namespace engine
