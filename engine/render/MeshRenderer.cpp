/*
 * Draws a mesh at its object's pose, piece by piece, with a level of detail that suits how large
 * it appears. draw() gets the buffers from MeshBuffer, picks the level, leaves out unseen pieces
 * and clear materials and hands the rest to the DrawList, then adds halos for the mesh's lamps.
 * Bounds in the world are worked out on demand and kept until the mesh or the pose changes.
 */
#include "engine/render/MeshRenderer.h"

#include "engine/core/Object.h"
#include "engine/render/DrawList.h"
#include "engine/render/readMaterial.h"
#include "engine/render/shaders.h"

namespace engine {

void MeshRenderer::setMesh(MeshPtr mesh) {
  mesh_ = std::move(mesh);
  boundsKnown_ = false;
}

Bounds MeshRenderer::bounds() const {
  if (!boundsKnown_) {
    // Without a mesh these are the default bounds, moved to the object's pose.
    bounds_ = transformed(mesh_ ? mesh_->bounds : Bounds{}, object().world());
    boundsKnown_ = true;
  }
  return bounds_;
}

// As beams of light are by day.
static bool isClear(const Material& material) {
  const Shader& shader = material.kind();
  return shader.blend == Blend::Alpha && shader.switches.empty() && material.has("_Color") &&
         material.color().a == 0;
}

void MeshRenderer::draw(DrawList& list) {
  if (!mesh_ || mesh_->indices.empty()) return;
  const MeshBuffer& buffer = MeshBuffer::of(*mesh_);
  const Mat4& world = object().world();
  // Stricter than for people: things stand on and in each other.
  float detail = list.view.unseen(bounds()) * 0.5f / largestScale(world);
  // Levels are measured in the mesh's own units, hence the division by the scale: 0.04 unseen in
  // the world at scale 2 gives 0.01.
  auto& pieces = levelFor(buffer.levels, detail).pieces;
  // With no more pieces than parts nothing was cut, so the bounds of the whole serve for each
  // piece and the test of single pieces against the view is left out.
  const bool whole = pieces.size() <= std::max<size_t>(mesh_->parts.size(), 1);
  for (auto& piece : pieces) {
    auto material = materialFor(piece.part);
    Bounds place = whole ? bounds() : transformed(piece.bounds, world);
    if (material && !isClear(*material) && (whole || list.view.sees(place)))
      list.addStill({&buffer, piece.firstIndex, piece.indexCount, buffer.version}, *material, world, place,
                    *mesh_);
  }
  if (const auto material = sharedMaterial()) addHalos(list, buffer.lamps, *material, world);
}

static const Registered<MeshRenderer> registered("MeshRenderer",
                                                 {field("mesh", &MeshRenderer::mesh, &MeshRenderer::setMesh),
                                                  materialField(), field("shadows", &Renderer::shadows)});

}  // namespace engine
