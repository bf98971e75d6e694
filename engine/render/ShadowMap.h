#pragma once
#include <cstdint>

#include "engine/render/DrawList.h"

namespace engine {

class Light;

// Which places near the viewer the light reaches, seen from the light. It is drawn anew only when what casts
// shadows there has changed.
class ShadowMap {
 public:
  // Leaves another target in use. `reach`: how far from the viewer shadows are seen.
  void update(const View& view, const Light& light, float reach);
  void bind(int unit) const;
  const Mat4& fromWorld() const { return fromWorld_; }  // into 0..1, the depth too

 private:
  void make(int size);
  void draw(DrawList& casters);

  GlName frame_, depth_;
  int size_ = 0;
  Mat4 fromWorld_{1};
  uint64_t drawn_ = 0;  // stands for all that the picture shows
};

}  // namespace engine
