#include "engine/render/BentStream.h"

#include <algorithm>

#include "engine/core/runTogether.h"
#include "engine/render/DrawList.h"

namespace engine {

void BentStream::findTriangles(const View& view, std::span<const BentMesh> meshes) {
  constexpr size_t kCrowd = 3 * 20'000;  // indices. The driver is done with fewer before one has looked
  size_t count = 0;
  for (const BentMesh& each : meshes) count += each.indices.size();
  if (view.pixels.x > 0 && count > kCrowd) return sight_.find(view, meshes, triangles_);
  for (size_t i = 0; i < meshes.size(); ++i) {
    triangles_[i].clear();
    for (uint32_t first = 0; first + 2 < meshes[i].indices.size(); first += 3) triangles_[i].push_back(first);
  }
}

void BentStream::findCorners(const BentMesh& mesh, std::span<const uint32_t> triangles, Used& used) {
  constexpr uint32_t kNone = ~0u;
  thread_local std::vector<uint32_t> names;
  names.assign(mesh.corners.size(), kNone);
  used.corners.clear();
  used.indices.clear();
  for (const uint32_t first : triangles)
    for (const uint32_t corner : mesh.indices.subspan(first, 3)) {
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
  for (const uint32_t each : used.indices) *index++ = uint32_t(used.firstCorner) + each;
}

void BentStream::prepare(const View& view, std::span<const BentMesh> meshes) {
  parts_.clear();
  used_.resize(std::max(used_.size(), meshes.size()));
  triangles_.resize(used_.size());
  findTriangles(view, meshes);
  forEachTogether(meshes.size(), [&](size_t i) { findCorners(meshes[i], triangles_[i], used_[i]); });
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
}

const std::vector<BentStream::Part>& BentStream::fill() {
  if (!indices_.empty()) stream_.fill(corners_.data(), corners_.size(), indices_);
  return parts_;
}

}  // namespace engine
