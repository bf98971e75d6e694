#pragma once
#include <cstdint>
#include <span>
#include <unordered_map>

#include "engine/render/DrawList.h"

namespace engine {

class Light;

// Which places near the viewer the light reaches, seen from the light. What rests is drawn once and kept;
// only what moves is added to each picture.
class ShadowMap {
 public:
  // Leaves another target in use. `reach`: how far from the viewer shadows are seen.
  void update(const View& view, const Light& light, float reach);
  void bind(int unit) const;
  const Mat4& fromWorld() const { return fromWorld_; }  // into 0..1, the depth too

 private:
  struct Layer {
    GlName frame, depth;
    void make(int size);
  };
  struct Part {  // of the picture: left, bottom, right, top
    int from[2], to[2];
  };
  struct Caster {
    DrawList::Part things;  // in the list of what is drawn
    Bounds place;           // in the picture, from -1 to 1
    uint64_t look;          // another one when its shadow would look different
    int64_t age = 0;        // for how many pictures it has looked so
  };
  Part whole() const { return {{1, 1}, {size_ - 1, size_ - 1}}; }
  Part around(std::span<const Caster> casters) const;
  std::vector<Caster> castersFor(DrawList& list) const;
  // `isElsewhere`: the map has moved. Answers whether something that rested is gone.
  bool findAges(std::span<Caster> casters, bool isElsewhere);
  void clear(const Layer& layer) const;
  void draw(const Layer& layer, DrawList& list, std::span<const Caster> casters, const Part& part) const;
  void copyResting(const Part& part) const;

  Layer all_, resting_;
  int size_ = 0;
  Mat4 fromWorld_{1}, view_{0};
  Part moved_{};          // where something moving was drawn
  bool isFresh_ = false;  // drawn for this picture
  Vec3 eye_{0};           // of the last one

  struct Times {
    int64_t first, last;  // pictures that showed it
  };
  std::unordered_map<uint64_t, Times> looks_;
  int64_t pictures_ = 0;
};

}  // namespace engine
