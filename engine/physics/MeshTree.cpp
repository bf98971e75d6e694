/*
 * Holds the triangles of a mesh in a tree of boxes for rays, and offers the same triangles to
 * Bullet for contacts. The constructor copies the usable triangles, build sorts them in place
 * while it makes the nodes, and hit walks these. Bullet's own tree is left out until
 * prepareContacts asks for it, as rays do without it.
 */
#include "engine/physics/MeshTree.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/physics/Physics.h"
#include "engine/resources/Mesh.h"

namespace engine {

// The tree is kept at the mesh and replaced when the version has moved on; whoever holds the
// former one keeps it alive. A mesh without usable triangles keeps its empty tree too, so it is
// not searched again, and gives null.
std::shared_ptr<MeshTree> MeshTree::of(const Mesh& mesh) {
  auto tree = std::static_pointer_cast<MeshTree>(mesh.tree);
  if (!tree || tree->version_ != mesh.version) mesh.tree = tree = std::make_shared<MeshTree>(mesh);
  return tree->shape_ ? tree : nullptr;
}

MeshTree::MeshTree(const Mesh& mesh) : version_(mesh.version) {
  auto usable = [&](uint32_t index) {
    if (index >= mesh.positions.size()) return false;
    Vec3 p = mesh.positions[index];
    // One infinite or undefined coordinate makes the whole sum so, which spares three tests.
    return std::isfinite(p.x + p.y + p.z);
  };
  triangles_.reserve(mesh.indices.size() / 3);
  // Indices left over at the end are dropped: 8 give two triangles.
  for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
    const uint32_t* corner = &mesh.indices[i];
    if (std::all_of(corner, corner + 3, usable))
      triangles_.push_back(
          {{mesh.positions[corner[0]], mesh.positions[corner[1]], mesh.positions[corner[2]]}});
  }
  if (triangles_.empty()) return;
  pairs_.reserve(triangles_.size() / 2);
  top_ = build(0, uint32_t(triangles_.size()));

  btIndexedMesh part;
  // Bullet reads the corners straight from triangles_, so these must not move or change from here
  // on.
  part.m_vertexBase = reinterpret_cast<const unsigned char*>(triangles_.data());
  part.m_vertexStride = sizeof(Vec3);
  part.m_triangleIndexStride = 3 * sizeof(int);
  bulletTriangles_.addIndexedMesh(part);
  btVector3 low = toBullet(top_.low), high = toBullet(top_.high);
  // Bounds given beforehand spare Bullet a walk over the triangles, whose indices are not there
  // yet.
  bulletTriangles_.setPremadeAabb(low, high);
  shape_ = std::make_unique<btBvhTriangleMeshShape>(&bulletTriangles_, true, low, high, /*buildBvh=*/false);
}

// Halves the space that the triangles' middles fill, or their number where they crowd in one corner.
MeshTree::Node MeshTree::build(uint32_t first, uint32_t count) {
  constexpr uint32_t kFew = 6;
  auto begin = triangles_.begin() + first, end = begin + count;
  // In a leaf, first and triangles name a range of triangles_. A node that is split further down
  // has 0 triangles, and first is then its place in pairs_.
  Node node{begin->corners[0], first, begin->corners[0], count};
  Vec3 low = begin->middle(), high = low;
  for (auto each = begin; each != end; ++each) {
    for (Vec3 corner : each->corners) {
      node.low = glm::min(node.low, corner);
      node.high = glm::max(node.high, corner);
    }
    low = glm::min(low, each->middle());
    high = glm::max(high, each->middle());
  }
  if (count <= kFew) return node;

  Vec3 size = high - low;
  int axis = size.x > size.y ? (size.x > size.z ? 0 : 2) : (size.y > size.z ? 1 : 2);
  float half = (low[axis] + high[axis]) / 2;
  auto middle = std::partition(begin, end, [&](auto& each) { return each.middle()[axis] < half; });
  // Also ends the recursion when the middles coincide and one side would stay empty. Of 100
  // triangles, a split into 10 and 90 becomes 50 and 50.
  if (std::min(middle - begin, end - middle) < long(count / 4)) {
    middle = begin + count / 2;
    std::nth_element(begin, middle, end,
                     [&](auto& a, auto& b) { return a.middle()[axis] < b.middle()[axis]; });
  }
  auto left = uint32_t(middle - begin);
  node.first = uint32_t(pairs_.size());
  node.triangles = 0;
  pairs_.emplace_back();
  // Built into a local and stored by index afterwards, because the recursion may grow pairs_ and
  // move its nodes.
  Node below = build(first, left);
  pairs_[node.first].nodes[0] = below;
  below = build(first + left, count - left);
  pairs_[node.first].nodes[1] = below;
  return node;
}

// Where the ray enters the box; never when it misses.
static inline float enter(Vec3 low, Vec3 high, Vec3 origin, Vec3 inverse) {
  Vec3 a = (low - origin) * inverse, b = (high - origin) * inverse;
  Vec3 near = glm::min(a, b), far = glm::max(a, b);
  // Not below 0, so a ray that starts inside enters at once, and a box behind it ends before it
  // begins and is missed.
  float from = std::max(std::max(near.x, near.y), std::max(near.z, 0.f));
  float to = std::min(std::min(far.x, far.y), far.z);
  return from <= to * 1.000001f ? from : kUnlimited;
}

void MeshTree::meet(const Ray& ray, const Vec3* corners, Hit& best) {
  constexpr float kEdge = 1e-5f;  // so that no ray slips through between two triangles
  Vec3 one = corners[1] - corners[0], other = corners[2] - corners[0], way = ray.origin - corners[0];
  Vec3 normal = glm::cross(one, other), across = glm::cross(way, ray.direction);
  float slope = -glm::dot(ray.direction, normal);
  // The ray runs along the plane, or the triangle has no area.
  if (slope == 0) return;
  float distance = glm::dot(way, normal) / slope;
  // The hit as shares of the two edges. For corners (0,0,0), (1,0,0), (0,1,0), a ray from (0.25,
  // 0.25, 2) straight down has slope 1, distance 2, and u and v of 0.25, so it is inside.
  float u = glm::dot(other, across) / slope, v = -glm::dot(one, across) / slope;
  if (u >= -kEdge && v >= -kEdge && u + v <= 1 + kEdge && distance >= 0 && distance < best.distance)
    best = {distance, slope > 0 ? normal : -normal};
}

MeshTree::Hit MeshTree::hit(const Ray& ray, float distance) const {
  // The limit counts as the best hit so far, so only nearer ones replace it, and it comes back
  // unchanged when nothing is hit.
  Hit best{distance};
  Vec3 inverse;
  for (int axis = 0; axis < 3; ++axis)  // a finite one: 0 * infinity is no number
    inverse[axis] = std::abs(ray.direction[axis]) < 1e-20f ? 1e20f : 1 / ray.direction[axis];

  struct Waiting {
    const Node* node;
    float from;
  };
  auto waitFor = [&](const Node& node) -> Waiting {
    return {&node, enter(node.low, node.high, ray.origin, inverse)};
  };
  // At most one waits for each level, and a node has no more than three quarters of its parent's triangles.
  Waiting waiting[96];
  waiting[0] = waitFor(top_);
  for (int count = 1; count;) {
    auto [node, from] = waiting[--count];
    // Asked again, since a nearer hit may have been found while this node waited.
    if (!(from < best.distance)) continue;
    for (uint32_t i = 0; i < node->triangles; ++i) meet(ray, triangles_[node->first + i].corners, best);
    if (node->triangles) continue;
    Waiting near = waitFor(pairs_[node->first].nodes[0]), far = waitFor(pairs_[node->first].nodes[1]);
    if (far.from < near.from) std::swap(near, far);
    if (far.from < best.distance) waiting[count++] = far;
    if (near.from < best.distance) waiting[count++] = near;  // the nearer one is looked at first
  }
  return best;
}

void MeshTree::prepareContacts() {
  // Bullet's tree is built once; later calls end here.
  if (shape_->getOptimizedBvh()) return;
  indices_.resize(triangles_.size() * 3);
  // Triangles share no corners here, so the indices just count up: triangle 2 has 6, 7 and 8.
  std::iota(indices_.begin(), indices_.end(), 0);
  btIndexedMesh& part = bulletTriangles_.getIndexedMeshArray()[0];
  part.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(indices_.data());
  part.m_numTriangles = int(triangles_.size());
  part.m_numVertices = int(indices_.size());
  shape_->buildOptimizedBvh();
}

}  // namespace engine
