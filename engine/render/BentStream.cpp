/*
 * Packs the corners that the meshes' chosen triangles use into one array, with one array of
 * indices. `prepare` finds each mesh's corners side by side, adds up their places in turn, then
 * writes side by side into ranges that do not overlap. `fill` comes after it and before `draw`.
 */
#include "engine/render/BentStream.h"

#include <algorithm>

#include "engine/core/runTogether.h"

namespace engine {

void BentStream::findCorners(const BentMesh& mesh, Used& used) {
  constexpr uint32_t kNone = ~0u;
  thread_local std::vector<uint32_t> names;
  names.assign(mesh.corners.size(), kNone);
  used.corners.clear();
  used.indices.clear();
  for (const uint32_t first : mesh.triangles)
    for (const uint32_t corner : mesh.indices.subspan(first, 3)) {
      // A corner gets its number when first met: indices 5 9 2 and 9 2 8 become 0 1 2 and 1 2 3.
      if (names[corner] == kNone) {
        names[corner] = uint32_t(used.corners.size());
        used.corners.push_back(corner);
      }
      used.indices.push_back(names[corner]);
    }
}

void BentStream::write(const BentMesh& mesh, const Used& used, size_t firstIndex) {
  Corner* corner = corners_.data() + used.firstCorner;
  for (const uint32_t each : used.corners) {
    *corner = {mesh.corners[each], mesh.looks[each]};
    corner++->place.position += Vec4(mesh.at, 0);
  }
  uint32_t* index = indices_.data() + firstIndex;
  // From places within the mesh to places in the stream.
  for (const uint32_t each : used.indices) *index++ = uint32_t(used.firstCorner) + each;
}

const std::vector<BentStream::Part>& BentStream::prepare(std::span<const BentMesh> meshes) {
  parts_.clear();
  // Never shrinks, so the inner vectors keep their memory. Entries past `meshes.size()` are old,
  // hence `first` below.
  used_.resize(std::max(used_.size(), meshes.size()));
  forEachTogether(meshes.size(), [&](size_t i) { findCorners(meshes[i], used_[i]); });
  size_t cornerCount = 0, indexCount = 0;
  for (Used& each : std::span(used_).first(meshes.size())) {
    each.firstCorner = cornerCount;
    parts_.push_back({uint32_t(indexCount), uint32_t(each.indices.size())});
    cornerCount += each.corners.size();
    indexCount += each.indices.size();
  }
  corners_.resize(cornerCount);
  indices_.resize(indexCount);
  forEachTogether(meshes.size(), [&](size_t i) { write(meshes[i], used_[i], parts_[i].firstIndex); });
  return parts_;
}

void BentStream::fill() {
  if (!indices_.empty()) stream_.fill(corners_.data(), corners_.size(), indices_);
}

}  // namespace engine
