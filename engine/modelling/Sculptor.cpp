#include "engine/modelling/Sculptor.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace engine {

Sculptor& Sculptor::paint(Color color) {
  color_ = color;
  return *this;
}

Sculptor& Sculptor::follow(const std::vector<std::string>& bones) {
  chain_.clear();
  for (auto& name : bones) {
    auto bone = std::ranges::find(skeleton_, name, &Bone::name);
    if (bone == skeleton_.end()) throw std::logic_error("no bone " + name);
    chain_.push_back(int(bone - skeleton_.begin()));
  }
  return *this;
}

Sculptor& Sculptor::ball(Vec3 center, Vec3 radii, int detail) { return block(center, radii, 1, detail); }

// The n-th power of a wave, with its sign: what turns circles into rounded squares.
static float power(float wave, float n) { return std::copysign(std::pow(std::abs(wave), n), wave); }

Sculptor& Sculptor::block(Vec3 center, Vec3 half, float edge, int detail) {
  float n = 1 / edge;
  return surface(detail, std::max(detail * 2 / 3, 4), [=](float u, float v) {
    float a = u * 2 * glm::pi<float>(), b = v * glm::pi<float>();
    float ring = power(std::sin(b), n);
    return center +
           half * Vec3(ring * power(std::cos(a), n), power(std::cos(b), n), ring * power(std::sin(a), n));
  });
}

static Vec4 along(const std::vector<Vec4>& points, float part) {
  float place = std::clamp(part, 0.f, 1.f) * float(points.size() - 1);
  auto i = std::min(size_t(place), points.size() - 2);
  float t = place - float(i);
  Vec4 a = points[i ? i - 1 : 0], b = points[i], c = points[i + 1],
       d = points[std::min(i + 2, points.size() - 1)];
  return 0.5f * (2.f * b + (c - a) * t + (2.f * a - 5.f * b + 4.f * c - d) * t * t +
                 (3.f * b - a - 3.f * c + d) * t * t * t);
}

Sculptor& Sculptor::limb(const std::vector<Vec4>& points, float depth, int around) {
  constexpr float kCap = 0.2f;  // so much of the way goes to each round end
  int rows = int(points.size()) * 2 + 6;
  return surface(around, rows, [&](float u, float v) {
    float part = (v - kCap) / (1 - 2 * kCap), ring = 1, beyond = 0;
    if (part < 0 || part > 1) {
      float angle = (part < 0 ? v : 1 - v) / kCap * glm::half_pi<float>();
      ring = std::sin(angle);
      beyond = std::copysign(std::cos(angle), part);
    }
    Vec4 point = along(points, part);
    float middle = std::clamp(part, 0.02f, 0.98f);
    Vec3 way = normalized(Vec3(along(points, middle + 0.02f) - along(points, middle - 0.02f)));
    Vec3 front = normalized(kForward - way * way.z), side = glm::cross(front, way);
    float a = u * 2 * glm::pi<float>();
    return Vec3(point) + point.w * (way * beyond * std::min(depth, 1.f) +
                                    (side * std::cos(a) + front * std::sin(a) * depth) * ring);
  });
}

Sculptor& Sculptor::surface(int around, int along, const std::function<Vec3(float, float)>& place) {
  auto first = uint32_t(size());
  for (int row = 0; row <= along; ++row)
    for (int column = 0; column <= around; ++column) {
      constexpr float kStep = 1e-3f;
      float u = float(column) / float(around), v = float(row) / float(along);
      // At the poles all of u is one point, so the slope is taken just beside them.
      float beside = std::clamp(v, 4 * kStep, 1 - 4 * kStep);
      Vec3 across = place(u + kStep, beside) - place(u - kStep, beside);
      Vec3 down = place(u, beside + kStep) - place(u, beside - kStep);
      mesh_->positions.push_back(place(u, v));
      mesh_->normals.push_back(glm::normalize(glm::cross(across, down)));
      mesh_->colors.push_back(color_);
      if (!chain_.empty()) weigh(mesh_->positions.back());
    }
  auto width = uint32_t(around) + 1;
  for (uint32_t row = 0; row < uint32_t(along); ++row)
    for (uint32_t column = 0; column < uint32_t(around); ++column) {
      uint32_t a = first + row * width + column, b = a + width;
      addTriangle(a, a + 1, b);
      addTriangle(a + 1, b + 1, b);
    }
  return *this;
}

// At a pole one of a cell's two triangles is flat.
void Sculptor::addTriangle(uint32_t a, uint32_t b, uint32_t c) {
  auto& at = mesh_->positions;
  if (glm::length(glm::cross(at[b] - at[a], at[c] - at[a])) > 1e-6f)
    mesh_->indices.insert(mesh_->indices.end(), {a, b, c});
}

Vec3 Sculptor::wayOf(int bone, int next) const {
  return normalized(skeleton_[size_t(next)].position - skeleton_[size_t(bone)].position);
}

// Each joint hands over to the next bone, softly across its own width.
void Sculptor::weigh(Vec3 position) {
  constexpr float kSoft = 1.2f;
  std::array<uint16_t, 4> joints{};
  Vec4 weights{0};
  float left = 1;
  size_t last = std::min<size_t>(chain_.size(), 4) - 1;
  for (size_t i = 0; i <= last; ++i) {
    joints[i] = uint16_t(chain_[i]);
    float handed = 0;
    if (i < last) {
      int here = chain_[i], next = chain_[i + 1], after = i + 2 < chain_.size() ? chain_[i + 2] : -1;
      Vec3 way = wayOf(here, next);
      if (after >= 0) way = normalized(way + wayOf(next, after));
      float past = glm::dot(position - skeleton_[size_t(next)].position, way);
      handed = glm::smoothstep(-kSoft, kSoft, past);
    }
    weights[int(i)] = left * (1 - handed);
    left *= handed;
  }
  mesh_->joints.push_back(joints);
  mesh_->weights.push_back(weights);
}

void Sculptor::shape(const std::string& name, size_t from, size_t to,
                     const std::function<Vec3(Vec3)>& place) {
  Mesh::Shape shape{name, std::vector<Vec3>(size()), std::vector<Vec3>(size())};
  for (size_t i = from; i < to; ++i) shape.positions[i] = place(mesh_->positions[i]) - mesh_->positions[i];
  mesh_->shapes.push_back(std::move(shape));
}

MeshPtr Sculptor::finish() {
  for (auto& shape : mesh_->shapes) {
    shape.positions.resize(size());
    shape.normals.resize(size());
  }
  mesh_->parts = {{0, uint32_t(mesh_->indices.size())}};
  if (!mesh_->joints.empty())
    for (auto& bone : skeleton_) mesh_->bindPoses.push_back(glm::translate(Mat4(1), -bone.position));
  mesh_->findBounds();
  return mesh_;
}

}  // namespace engine
