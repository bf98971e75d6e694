#pragma once
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/clipTargets.h"
#include "engine/render/Material.h"

namespace engine {

class DrawList;

// What makes an object visible: a mesh, a sprite, a text, particles. It has its materials, one for each part.
class Renderer : public Component, public ColorTarget {
 public:
  // Shared ones: a change shows on everything that uses them.
  const std::vector<MaterialPtr>& sharedMaterials() const { return materials_; }
  MaterialPtr sharedMaterial(size_t index = 0) const;
  MaterialPtr materialFor(
      size_t part) const;  // with fewer materials than parts, the last one serves the rest
  void setMaterials(const std::vector<MaterialPtr>& materials);
  void setMaterial(MaterialPtr material, size_t index = 0);

  // Its own: the shared one is copied when this is first asked for. None if it has no such material.
  Material* material(size_t index = 0);

  // In the world, aligned with its axes. Known without drawing.
  virtual Bounds bounds() const = 0;
  // Adds to the picture what `list` can see of it.
  virtual void draw(DrawList& list) = 0;

  void setColor(Color color) override;

  bool shadows = false;  // whether it casts one

 protected:
  void becameEnabled() override;
  void becameDisabled() override;

 private:
  std::vector<MaterialPtr> materials_;
  std::vector<bool> own_;
  friend class Renderers;
  size_t place_ = 0;
};

// Those that are enabled.
class Renderers {
 public:
  const std::vector<Renderer*>& all() const { return all_; }

 private:
  friend class Renderer;
  std::vector<Renderer*> all_;
};

// A box around the corners of another after a turn.
Bounds transformed(const Bounds& bounds, const Mat4& matrix);
float largestScale(const Mat4& matrix);

}  // namespace engine
