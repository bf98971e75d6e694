#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/core/math.h"

namespace engine {

struct View;

// Triangles somewhere in the world.
struct Surface {
  const float* corners;               // where they are, three numbers each
  size_t step, count;                 // so many numbers from one to the next, and so many corners
  std::span<const uint32_t> indices;  // three for each triangle
  Mat4 toWorld;
  bool isSolid, isTwoSided;
};

// Finds the triangles that face the eye, meet a pixel and aren't hidden by other ones. Where the processor
// draws, the driver takes long over each one, and one after the other; here all processors look.
class Sight {
 public:
  Sight();
  ~Sight();
  // A new picture, in which nothing is hidden yet.
  void begin(const View& view);
  // What was found before in this picture hides these, too. `seen` gets for each surface the places of their
  // first indices.
  void find(std::span<const Surface> surfaces, std::span<std::vector<uint32_t>> seen);

 private:
  struct Picture;
  const std::unique_ptr<Picture> picture_;  // its memory is kept
};

}  // namespace engine
