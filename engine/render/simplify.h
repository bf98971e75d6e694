#pragma once
#include <vector>

#include "engine/resources/Mesh.h"

namespace engine {

// The same mesh with fewer triangles between its own corners, for the distance.
struct Coarser {
  float detail = 0;  // how far its surface is from the whole one's, in the mesh's units
  std::vector<uint32_t> indices;
  std::vector<Mesh::Part> parts;
};

// Each has about two thirds of the triangles of the one before. Any thread; takes some milliseconds for
// thousands of triangles.
std::vector<Coarser> simplify(const Mesh& mesh);

}  // namespace engine
