/*
 * Prepares a mesh for bending on the processor, and bends it. Each level gets just the corners its
 * triangles use, sorted by how many bones move them, with indices, looks and blend shapes
 * renumbered to match. Then listBones() gathers the bones that the finest level follows, and
 * corners name them by their place in that short list. bend() relies on both: it takes matrices in
 * the order of bones() and goes through the corners in three stretches, for one, two and up to
 * four bones.
 */
#include "engine/render/SkinMesh.h"

#include <algorithm>
#include <cstring>

#include "engine/render/MeshBuffer.h"

namespace engine {

// --- Preparing

static SkinMesh::Corner cornerOf(const Mesh& mesh, uint32_t index) {
  SkinMesh::Corner corner{};
  corner.source = index;
  corner.position = mesh.positions[index];
  corner.normal = mesh.normals.empty() ? kUp : mesh.normals[index];
  // Follows bone 0 entirely, unless weights are found below; so it stays without joints or when
  // the weights add up to nothing.
  corner.weights[0] = 1;
  if (mesh.joints.empty()) return corner;
  // The strongest bone first, and none that does nothing.
  std::array<std::pair<float, uint16_t>, 4> bones;
  float sum = 0;
  for (int i = 0; i < 4; ++i) {
    bones[size_t(i)] = {std::max(mesh.weights[index][i], 0.f), mesh.joints[index][size_t(i)]};
    sum += bones[size_t(i)].first;
  }
  if (sum <= 0) return corner;
  std::ranges::stable_sort(bones, std::greater(), &std::pair<float, uint16_t>::first);
  for (size_t i = 0; i < 4; ++i) {
    // Makes the sum 1 again: weights of 0.2 and 0.6 become 0.75 and 0.25, the larger first.
    corner.weights[i] = bones[i].first / sum;
    // A bone without a bind pose is replaced by bone 0 but keeps its weight, so the sum stays 1.
    bool known = corner.weights[i] > 0 && bones[i].second < mesh.bindPoses.size();
    corner.bones[i] = known ? bones[i].second : 0;
  }
  return corner;
}

static SkinMesh::Look lookOf(const Mesh& mesh, uint32_t index) {
  Vertex vertex;
  if (!mesh.colors.empty()) vertex.setColor(mesh.colors[index]);
  SkinMesh::Look look{mesh.uvs.empty() ? Vec2(0) : mesh.uvs[index], {}};
  std::copy_n(vertex.color, 4, look.color);
  return look;
}

static int boneCount(const SkinMesh::Corner& corner) {
  // Relies on cornerOf() having put the largest weight first. Three bones count as four; the last
  // then has weight 0 and adds nothing.
  return corner.weights[1] == 0 ? 1 : corner.weights[2] == 0 ? 2 : 4;
}

// The level that draws only these triangles, given as places in the mesh.
static SkinMesh::Level makeLevel(const Mesh& mesh, float detail, std::vector<uint32_t> indices,
                                 std::vector<Mesh::Part> parts) {
  SkinMesh::Level level;
  level.detail = detail;
  level.indices = std::move(indices);
  level.parts = std::move(parts);
  std::vector<bool> used(mesh.positions.size());
  for (uint32_t index : level.indices) used[index] = true;
  level.corners.reserve(size_t(std::ranges::count(used, true)));
  for (uint32_t i = 0; i < used.size(); ++i)
    if (used[i]) level.corners.push_back(cornerOf(mesh, i));
  // Must come before looks, indices and shapes are made, as they go by a corner's place in this
  // order.
  std::ranges::stable_sort(level.corners, {}, boneCount);
  level.oneBone = size_t(std::ranges::count(level.corners, 1, boneCount));
  level.twoBones = size_t(std::ranges::count(level.corners, 2, boneCount));

  level.looks.reserve(level.corners.size());
  for (auto& corner : level.corners) level.looks.push_back(lookOf(mesh, corner.source));

  std::vector<uint32_t> places(mesh.positions.size());
  // For a triangle 7, 2, 9 whose corners have one bone each, the corners are 2, 7, 9 and the
  // indices become 1, 0, 2.
  for (uint32_t i = 0; i < level.corners.size(); ++i) places[level.corners[i].source] = i;
  for (uint32_t& index : level.indices) index = places[index];
  for (auto& shape : mesh.shapes) {
    // Added even if it moves nothing here, so that a shape keeps its number in each level. Only
    // corners that it moves are listed.
    auto& moves = level.shapes.emplace_back();
    for (uint32_t i = 0; i < level.corners.size(); ++i) {
      uint32_t source = level.corners[i].source;
      Vec3 normal = shape.normals.empty() ? Vec3(0) : shape.normals[source];
      if (shape.positions[source] != Vec3(0) || normal != Vec3(0))
        moves.push_back({i, shape.positions[source], normal});
    }
    moves.shrink_to_fit();
  }
  return level;
}

SkinMesh::SkinMesh(const Mesh& mesh, const std::vector<Coarser>& coarser) {
  auto parts = mesh.parts;
  if (parts.empty()) parts.push_back({0, uint32_t(mesh.indices.size())});
  levels_.push_back(makeLevel(mesh, 0, mesh.indices, parts));
  for (auto& each : coarser) levels_.push_back(makeLevel(mesh, each.detail, each.indices, each.parts));

  listBones(mesh);
}

// Most pieces of clothing follow a few bones of the whole skeleton.
void SkinMesh::listBones(const Mesh& mesh) {
  // At least one place, since without bind poses the corners follow bone 0; -1 means not met yet.
  std::vector<int> places(std::max<size_t>(mesh.bindPoses.size(), 1), -1);
  for (auto& corner : levels_[0].corners) {
    for (int i = 0; i < 4; ++i) {
      uint16_t bone = corner.bones[i];
      if (corner.weights[i] == 0) continue;
      if (places[bone] < 0) {
        places[bone] = int(bones_.size());
        bones_.push_back({bone, 0});
      }
      Vec3 local =
          mesh.bindPoses.empty() ? corner.position : Vec3(mesh.bindPoses[bone] * Vec4(corner.position, 1));
      // Measured from the bone's own origin, in its space. SkinnedRenderer::bounds() makes a box
      // around each bone from it, without looking at corners.
      float& reach = bones_[size_t(places[bone])].reach;
      reach = std::max(reach, glm::length(local));
    }
  }
  // Comes last, as the loop above needs the mesh's own numbers. If bones 12 and 40 were met in
  // this order, 40 becomes 1. A slot with weight 0 may name a bone that isn't listed; it gets 0.
  for (auto& level : levels_)
    for (auto& corner : level.corners)
      for (uint16_t& bone : corner.bones) bone = uint16_t(std::max(places[bone], 0));
}

std::shared_ptr<const SkinMesh> SkinMesh::of(const Mesh& mesh) {
  MeshCopy& copy = MeshCopy::of(mesh);
  // Kept with the mesh's copy, so that all who draw this mesh share one.
  if (!copy.skin) copy.skin = std::make_shared<SkinMesh>(mesh, copy.coarser);
  return copy.skin;
}

// --- Bending

// Four numbers at once; with 300,000 corners a frame this is what counts.
using Four = float __attribute__((vector_size(16)));

namespace {
struct Columns {
  Four x, y, z, place;
};
}  // namespace

static inline Four load(const Vec4& column) {
  Four four;
  // A copy, so the column need not lie at an address divisible by 16.
  std::memcpy(&four, &column, sizeof four);
  return four;
}

static inline Columns load(const Mat4& matrix) {
  return {load(matrix[0]), load(matrix[1]), load(matrix[2]), load(matrix[3])};
}

// Matrices are mixed rather than bent corners, so that one mixture serves both position and
// normal.
static inline Columns weighted(const Columns& a, float weight) {
  return {a.x * weight, a.y * weight, a.z * weight, a.place * weight};
}

static inline Columns sum(const Columns& a, const Columns& b) {
  return {a.x + b.x, a.y + b.y, a.z + b.z, a.place + b.place};
}

static inline void put(const Columns& bone, const SkinMesh::Corner& from, SkinMesh::Bent& to) {
  Four position = bone.x * from.position.x + bone.y * from.position.y + bone.z * from.position.z + bone.place;
  // Without `place`, because moving something does not turn its normal. The length is left as the
  // matrix makes it, not brought back to 1.
  Four normal = bone.x * from.normal.x + bone.y * from.normal.y + bone.z * from.normal.z;
  std::memcpy(&to.position, &position, sizeof position);
  std::memcpy(&to.normal, &normal, sizeof normal);
}

// `corners` may be a copy moved by blend shapes, but must have the level's order and number, since
// the stretches are counted by them. `result` needs a place for each corner.
void SkinMesh::bend(const Level& level, std::span<const Corner> corners, std::span<const Mat4> bones,
                    std::span<Bent> result) {
  size_t i = 0;
  // The one weight is 1 here, so the matrix is used as it is.
  for (; i < level.oneBone; ++i) put(load(bones[corners[i].bones[0]]), corners[i], result[i]);
  for (; i < level.oneBone + level.twoBones; ++i) {
    auto& corner = corners[i];
    put(sum(weighted(load(bones[corner.bones[0]]), corner.weights[0]),
            weighted(load(bones[corner.bones[1]]), corner.weights[1])),
        corner, result[i]);
  }
  for (; i < corners.size(); ++i) {
    auto& corner = corners[i];
    Columns mixed = weighted(load(bones[corner.bones[0]]), corner.weights[0]);
    for (int bone = 1; bone < 4; ++bone)
      mixed = sum(mixed, weighted(load(bones[corner.bones[bone]]), corner.weights[bone]));
    put(mixed, corner, result[i]);
  }
}

}  // namespace engine
