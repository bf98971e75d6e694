#pragma once
#include <memory>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/core/clipTargets.h"
#include "engine/render/Renderer.h"
#include "engine/resources/Mesh.h"

namespace engine {

class Object;
class SkinMesh;
struct Skin;

// A mesh that bends with its bones. These may be any objects, those of another's skeleton too; where one is
// missing, its part of the mesh stays as it was made, at this object's own pose.
class SkinnedRenderer : public Renderer, public ShapeTarget {
 public:
  SkinnedRenderer();
  ~SkinnedRenderer() override;

  const MeshPtr& mesh() const { return mesh_; }
  void setMesh(MeshPtr mesh);
  const std::vector<Ref<Object>>& bones() const { return bones_; }  // in the order of the mesh's bind poses
  void setBones(const std::vector<Ref<Object>>& bones) { bones_ = bones; }

  // Blend shapes, by their place in the mesh. Weights are kept as given and drawn within 0..100.
  size_t shapeCount() const { return mesh_ ? mesh_->shapes.size() : 0; }
  float shapeWeight(int shape) const;
  const std::vector<float>& shapeWeights() const { return weights_; }
  void setShapeWeights(const std::vector<float>& weights) { weights_ = weights; }
  void setShapeWeight(int shape, float weight) override;

  float coarser = 2;  // from far away than things that rest: nobody stands still
  float over = 0;     // how many others it is worn over, on the same body

  Bounds bounds() const override;
  void draw(DrawList& list) override;
  // The part of drawing that needs no driver: bends the mesh, unless nothing has moved. What is smaller than
  // `detail` may be left out.
  void bend(float detail = 0);
  Mesh bentMesh() const;  // positions, triangles and parts as one sees them now, in the world

 private:
  bool follow(Skin& skin, float detail) const;  // answers whether it has to be bent anew
  void findBones(const SkinMesh& mesh, std::vector<Mat4>& matrices) const;
  Object* bone(size_t place) const;
  MeshPtr mesh_;
  std::vector<Ref<Object>> bones_;
  std::vector<float> weights_;
  std::unique_ptr<Skin> forPictures_, forShadows_;  // what was drawn last
};

}  // namespace engine
