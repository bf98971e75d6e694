#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "engine/render/gl.h"

namespace engine {

// Which triangles of still meshes the driver draws in a picture. Their corners it has already.
class StillStream {
 public:
  void clear() { indices_.clear(); }
  // `triangles`: the places of their first indices. Answers where the next ones begin.
  size_t add(const uint32_t* indices, std::span<const uint32_t> triangles);
  void fill();
  GLuint name() const { return name_; }

 private:
  std::vector<uint32_t> indices_;
  GlName name_;
};

}  // namespace engine
