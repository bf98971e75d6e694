/*
 * Declares the renderer for a mesh, which keeps its bounds in the world until a new mesh or a
 * changed pose makes them out of date.
 */
#pragma once
#include "engine/render/Renderer.h"
#include "engine/resources/Mesh.h"

namespace engine {

// Shows a mesh at its object's pose.
class MeshRenderer : public Renderer {
 public:
  MeshRenderer() { shadows = true; }
  const MeshPtr& mesh() const { return mesh_; }
  void setMesh(MeshPtr mesh);

  Bounds bounds() const override;
  void draw(DrawList& list) override;

 protected:
  void created() override { watchPose(); }
  void poseChanged() override { boundsKnown_ = false; }

 private:
  MeshPtr mesh_;
  // Mutable, since bounds() is const but fills them when asked.
  mutable Bounds bounds_;
  mutable bool boundsKnown_ = false;
};

}  // namespace engine
