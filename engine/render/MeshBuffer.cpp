#include "engine/render/MeshBuffer.h"

#include <algorithm>
#include <cmath>

namespace engine {

void Vertex::setNormal(Vec3 direction) {
  for (int i = 0; i < 3; ++i) normal[i] = int8_t(std::lround(std::clamp(direction[i], -1.f, 1.f) * 127));
}

void Vertex::setColor(Color value) {
  for (int i = 0; i < 4; ++i) color[i] = uint8_t(std::lround(std::clamp(value[i], 0.f, 1.f) * 255));
}

const std::vector<Attribute>& Vertex::attributes() {
  static const std::vector<Attribute> all{{0, 3, GL_FLOAT, offsetof(Vertex, position)},
                                          {1, 3, GL_BYTE, offsetof(Vertex, normal)},
                                          {2, 2, GL_FLOAT, offsetof(Vertex, uv)},
                                          {3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color)}};
  return all;
}

MeshCopy& MeshCopy::of(const Mesh& mesh) {
  if (!mesh.gpu) mesh.gpu = std::make_shared<MeshCopy>();
  return *static_cast<MeshCopy*>(mesh.gpu.get());
}

const MeshBuffer& MeshBuffer::of(const Mesh& mesh) {
  MeshBuffer& buffer = MeshCopy::of(mesh).buffer;
  if (!buffer.array) {
    buffer.array = GlName(GlName::Kind::VertexArray);
    buffer.vertices = GlName(GlName::Kind::Buffer);
    buffer.indices = GlName(GlName::Kind::Buffer);
    buffer.version = 0;
  }
  if (buffer.version == mesh.version) return buffer;
  buffer.version = mesh.version;

  std::vector<Vertex> vertices(mesh.positions.size());
  for (size_t i = 0; i < vertices.size(); ++i) {
    vertices[i].position = mesh.positions[i];
    if (!mesh.normals.empty()) vertices[i].setNormal(mesh.normals[i]);
    if (!mesh.uvs.empty()) vertices[i].uv = mesh.uvs[i];
    if (!mesh.colors.empty()) vertices[i].setColor(mesh.colors[i]);
  }
  glBindVertexArray(buffer.array);
  glBindBuffer(GL_ARRAY_BUFFER, buffer.vertices);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(),
               GL_STATIC_DRAW);
  describeVertices(sizeof(Vertex), Vertex::attributes());
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer.indices);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(mesh.indices.size() * sizeof(uint32_t)),
               mesh.indices.data(), GL_STATIC_DRAW);
  return buffer;
}

}  // namespace engine
