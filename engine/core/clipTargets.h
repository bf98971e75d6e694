#pragma once
#include "engine/core/math.h"

namespace engine {

// What clips can change besides the pose of an object. A component that has such a thing implements the
// interface; a track then finds it on the object that its path names.
class ColorTarget {
 public:
  virtual void setColor(Color color) = 0;

 protected:
  ~ColorTarget() = default;
};

class ShapeTarget {
 public:
  virtual void setShapeWeight(int shape, float weight) = 0;  // 0..100

 protected:
  ~ShapeTarget() = default;
};

// For objects whose position follows from a layout: position tracks come here and not to the object.
class PositionTarget {
 public:
  virtual void setLaidOutPosition(Vec3 position) = 0;

 protected:
  ~PositionTarget() = default;
};

}  // namespace engine
