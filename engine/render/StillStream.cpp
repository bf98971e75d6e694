#include "engine/render/StillStream.h"

namespace engine {

size_t StillStream::add(const uint32_t* indices, std::span<const uint32_t> triangles) {
  for (const uint32_t each : triangles) indices_.insert(indices_.end(), indices + each, indices + each + 3);
  return indices_.size();
}

void StillStream::fill() {
  if (!name_) name_ = GlName(GlName::Kind::Buffer);
  glBindBuffer(GL_ARRAY_BUFFER, name_);  // as indices it would become those of some mesh
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(indices_.size() * sizeof(uint32_t)), indices_.data(),
               GL_STREAM_DRAW);
}

}  // namespace engine
