/*
 * Turns a mesh into the driver's vertex and index buffers and keeps them with the mesh, through
 * its `gpu` pointer. MeshBuffer::of() fills them again whenever their version differs from the
 * mesh's. The triangles are cut into small pieces with bounds of their own, for the full mesh and
 * for each coarser level, all in one index buffer. The coarser levels come from a job that the
 * first drawing starts; when it is done, it sets the buffer's version to 0, so that the next call
 * fills the buffers with them.
 */
#include "engine/render/MeshBuffer.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "engine/core/Pool.h"

namespace engine {

void Vertex::setNormal(Vec3 direction) {
  // Fits -1 to 1 into signed bytes: 0.5 becomes 64. The clamp keeps longer vectors from
  // overflowing.
  for (int i = 0; i < 3; ++i) normal[i] = int8_t(std::lround(std::clamp(direction[i], -1.f, 1.f) * 127));
}

void Vertex::setColor(Color value) {
  for (int i = 0; i < 4; ++i) color[i] = uint8_t(std::lround(std::clamp(value[i], 0.f, 1.f) * 255));
}

const std::vector<Attribute>& Vertex::attributes() {
  // Has to agree with the members of Vertex in type and count. Of the four bytes of a normal only
  // three are read; the last one fills up to four.
  static const std::vector<Attribute> all{{0, 3, GL_FLOAT, offsetof(Vertex, position)},
                                          {1, 3, GL_BYTE, offsetof(Vertex, normal)},
                                          {2, 2, GL_FLOAT, offsetof(Vertex, uv)},
                                          {3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color)}};
  return all;
}

// What the simplifier reads of a mesh: a job must not look at the mesh itself.
static Mesh bareCopy(const Mesh& mesh) {
  Mesh copy;
  copy.positions = mesh.positions;
  copy.normals = mesh.normals;
  copy.joints = mesh.joints;
  copy.weights = mesh.weights;
  copy.indices = mesh.indices;
  copy.parts = mesh.parts;
  copy.bounds = mesh.bounds;
  return copy;
}

static bool isFlat(const Bounds& bounds) {
  const Vec3 size = bounds.size();
  // Flat means that the thinnest side is below 15 percent of the longest: 10 by 1 by 10 is flat,
  // 10 by 2 by 10 is not. A thin pole counts as flat too.
  return std::min({size.x, size.y, size.z}) < 0.15f * std::max({size.x, size.y, size.z});
}

static void makeCoarser(const Mesh& mesh, const std::shared_ptr<MeshCopy>& copy) {
  // Small ones cost little anyway, and of the largest only a part is seen at a time.
  constexpr size_t kFewest = 3 * 80, kMost = 3 * 30'000;
  // Counted in indices, three for each triangle: from 80 to 30,000 triangles.
  if (mesh.indices.size() < kFewest || mesh.indices.size() > kMost) return;
  // Floors, roads and stages lie close upon each other. The least change would let one show through another.
  if (isFlat(mesh.bounds) && mesh.joints.empty()) return;
  // Light and soft shadows end where their corners are clear. The simplifier sees no colours.
  if (std::ranges::any_of(mesh.colors, [](const Color& each) { return each.a == 0; })) return;
  // Shared by the job, which fills it, and the function after it, which takes it over.
  auto result = std::make_shared<std::vector<Coarser>>();
  pool().run([result, mesh = bareCopy(mesh)] { *result = simplify(mesh); },
             [result, version = mesh.version, copy = std::weak_ptr(copy)] {
               // The mesh may have gone or changed while the job ran; then the result no longer
               // fits and is dropped. The weak pointer keeps the job from holding the copy alive.
               auto to = copy.lock();
               if (!to || to->version != version) return;
               to->coarser = std::move(*result);
               to->skin.reset();
               // Zero stands for not filled, so a mesh's own version must not be 0.
               to->buffer.version = 0;  // is renewed with them
             });
}

MeshCopy& MeshCopy::of(const Mesh& mesh) {
  auto copy = std::static_pointer_cast<MeshCopy>(mesh.gpu);
  if (!copy) mesh.gpu = copy = std::make_shared<MeshCopy>();
  // A changed mesh loses what was derived from it, and `drawn` is reset so that it is simplified
  // anew. The buffer stays, since it compares its own version when it is asked for.
  if (copy->version != mesh.version) {
    copy->version = mesh.version;
    copy->skin.reset();
    copy->coarser.clear();
    copy->drawn = false;
  }
  return *copy;
}

MeshCopy& MeshCopy::toDraw(const Mesh& mesh) {
  MeshCopy& copy = of(mesh);
  // At most one attempt for each version of the mesh, also where makeCoarser() declines.
  if (!copy.drawn) makeCoarser(mesh, std::static_pointer_cast<MeshCopy>(mesh.gpu));
  copy.drawn = true;
  return copy;
}

static constexpr uint32_t kLargePiece = 3 * 1000;  // indices

// Cuts a range of triangles in two along its longer side until the pieces are small.
static void cut(const Mesh& mesh, size_t part, std::span<glm::uvec3> triangles, uint32_t first,
                std::vector<MeshBuffer::Piece>& pieces) {
  // The bounds start from the first triangle, so there has to be one.
  if (triangles.empty()) return;
  Vec3 start = mesh.positions[triangles[0].x];
  Bounds bounds{start, start};
  for (auto& each : triangles)
    for (int i = 0; i < 3; ++i) bounds.add(mesh.positions[each[i]]);
  auto count = uint32_t(triangles.size() * 3);
  if (count <= kLargePiece) {
    // Floors, roads and marks lie upon each other: the upper ones first, since they hide the lower ones.
    if (isFlat(bounds))
      std::ranges::stable_sort(triangles, std::greater(),
                               [&](const glm::uvec3& each) { return mesh.positions[each.x].y; });
    pieces.push_back({part, first, count, bounds});
    return;
  }
  Vec3 size = bounds.size();
  // The longest axis; of equal ones x comes first, then z.
  int axis = size.x >= size.y && size.x >= size.z ? 0 : size.z >= size.y ? 2 : 1;
  auto place = [&](const glm::uvec3& each) {
    // The sum of the corners is three times the centre, which is enough for comparing.
    return mesh.positions[each.x][axis] + mesh.positions[each.y][axis] + mesh.positions[each.z][axis];
  };
  auto middle = triangles.begin() + long(triangles.size() / 2);
  // Sorts only as far as needed: the smaller half before the middle, the rest from there on. 2,500
  // triangles become twice 1,250 and then four pieces of 625.
  std::nth_element(triangles.begin(), middle, triangles.end(),
                   [&](auto& a, auto& b) { return place(a) < place(b); });
  auto half = size_t(middle - triangles.begin());
  cut(mesh, part, triangles.first(half), first, pieces);
  // Since the triangles were reordered in place, the second half begins right after the first one:
  // at half 1,250 it is 3,750 indices further.
  cut(mesh, part, triangles.subspan(half), first + uint32_t(half * 3), pieces);
}

// Adds triangles in the order in which their pieces want them.
static void cutToPieces(const Mesh& mesh, const std::vector<uint32_t>& indices, std::vector<Mesh::Part> parts,
                        std::vector<glm::uvec3>& triangles, std::vector<MeshBuffer::Piece>& pieces) {
  if (parts.empty()) parts.push_back({0, uint32_t(indices.size())});
  for (size_t part = 0; part < parts.size(); ++part) {
    // Counts the triangles of earlier parts and levels too, so that firstIndex is valid in the
    // common index buffer.
    size_t first = triangles.size();
    const uint32_t* index = indices.data() + parts[part].firstIndex;
    // An incomplete triangle at the end is left out.
    for (uint32_t i = 0; i + 2 < parts[part].indexCount; i += 3)
      triangles.emplace_back(index[i], index[i + 1], index[i + 2]);
    cut(mesh, part, std::span(triangles).subspan(first), uint32_t(first * 3), pieces);
  }
}

const MeshBuffer& MeshBuffer::of(const Mesh& mesh) {
  MeshBuffer& buffer = MeshCopy::toDraw(mesh).buffer;
  // The names are made when first needed, and version 0 then forces the filling below.
  if (!buffer.array) {
    buffer.array = GlName(GlName::Kind::VertexArray);
    buffer.vertices = GlName(GlName::Kind::Buffer);
    buffer.indices = GlName(GlName::Kind::Buffer);
    buffer.version = 0;
  }
  if (buffer.version == mesh.version) return buffer;
  buffer.version = mesh.version;
  buffer.lamps = lampsOf(mesh);

  std::vector<Vertex> vertices(mesh.positions.size());
  for (size_t i = 0; i < vertices.size(); ++i) {
    vertices[i].position = mesh.positions[i];
    // Normals, uvs and colours may be missing, and then the defaults of Vertex stay. Where there
    // are any, there must be one for each position.
    if (!mesh.normals.empty()) vertices[i].setNormal(mesh.normals[i]);
    if (!mesh.uvs.empty()) vertices[i].uv = mesh.uvs[i];
    if (!mesh.colors.empty()) vertices[i].setColor(mesh.colors[i]);
  }
  // Bound first, because the vertex array remembers both the attributes and the index buffer that
  // are set while it is bound.
  glBindVertexArray(buffer.array);
  glBindBuffer(GL_ARRAY_BUFFER, buffer.vertices);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(),
               GL_STATIC_DRAW);
  describeVertices(sizeof(Vertex), Vertex::attributes());
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer.indices);
  std::vector<glm::uvec3> triangles;
  // The full mesh has detail 0 and comes first, since levelFor() starts there and goes on while
  // the next level's detail is small enough.
  buffer.levels.assign(1, {0, {}});
  cutToPieces(mesh, mesh.indices, mesh.parts, triangles, buffer.levels[0].pieces);
  for (auto& coarser : MeshCopy::of(mesh).coarser) {
    auto& level = buffer.levels.emplace_back(Level{coarser.detail, {}});
    cutToPieces(mesh, coarser.indices, coarser.parts, triangles, level.pieces);
  }
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(triangles.size() * sizeof(glm::uvec3)), triangles.data(),
               GL_STATIC_DRAW);
  buffer.triangles.clear();
  if (processorDraws())
    for (const glm::uvec3& each : triangles)
      buffer.triangles.insert(buffer.triangles.end(), {each.x, each.y, each.z});
  return buffer;
}

}  // namespace engine
