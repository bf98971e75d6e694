/*
 * Collects shapes in a single mesh, with colours, bone weights and blend shapes. Most shapes are a
 * function of u and v that surface() samples into rows of vertices, while box and add bring their
 * own normals. Every vertex goes through addVertex, which applies the current place and, if a
 * chain is set, its bones; paint, at and follow must therefore come before the shapes they are
 * meant for. Values of size() taken in between mark the ranges that share, shape and tint work on
 * afterwards, and finish fills in what is left and hands out the mesh.
 */
#include "engine/modelling/Sculptor.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "engine/modelling/pointAlong.h"

namespace engine {

Sculptor& Sculptor::paint(Color color) {
  color_ = color;
  return *this;
}

Sculptor& Sculptor::at(Vec3 position, Vec3 euler, Vec3 scale) {
  // Read from the right: scaled first, then turned, then moved, so the scale acts along the
  // shape's own axes.
  place_ = glm::translate(Mat4(1), position) * glm::mat4_cast(fromEuler(euler)) * glm::scale(Mat4(1), scale);
  return *this;
}

// Replaces the chain that was set before. An empty list ends the weighting for the shapes that
// follow.
Sculptor& Sculptor::follow(const std::vector<std::string>& bones) {
  chain_.clear();
  for (auto& name : bones) chain_.push_back(boneOf(name));
  return *this;
}

int Sculptor::boneOf(const std::string& name) const {
  const auto bone = std::ranges::find(skeleton_, name, &Bone::name);
  if (bone == skeleton_.end()) throw std::logic_error("no bone " + name);
  return int(bone - skeleton_.begin());
}

Sculptor& Sculptor::ball(Vec3 center, Vec3 radii, int detail) { return block(center, radii, 1, detail); }

// The n-th power of a wave, with its sign: what turns circles into rounded squares.
static float power(float wave, float n) { return std::copysign(std::pow(std::abs(wave), n), wave); }

Sculptor& Sculptor::block(Vec3 center, Vec3 half, float edge, int detail) {
  // At edge 1 the waves stay as they are and give a ball. At edge 2, n is 0.5 and the cosine of 45
  // degrees grows from 0.71 to 0.84, which pushes the surface towards the corner.
  float n = 1 / edge;
  return surface(detail, std::max(detail * 2 / 3, 4), [=](float u, float v) {
    float a = u * kTurn, b = v * glm::pi<float>();
    float ring = power(std::sin(b), n);
    return center +
           half * Vec3(ring * power(std::cos(a), n), power(std::cos(b), n), ring * power(std::sin(a), n));
  });
}

Sculptor& Sculptor::limb(const std::vector<Vec4>& points, float depth, int around) {
  return tube(points, depth, around, 0, false);
}

Sculptor& Sculptor::sleeve(const std::vector<Vec4>& points, float depth, int around, int rows) {
  return tube(points, depth, around, rows, true);
}

// Points need at least two entries, because pointAlong works between neighbours. Along v comes a
// round start, then the body, then either a round end or the hem.
Sculptor& Sculptor::tube(const std::vector<Vec4>& points, float depth, int around, int rows, bool isCut) {
  constexpr float kCap = 0.2f;  // so much of the way goes to each round end
  if (rows == 0) rows = int(points.size()) * 2 + std::max(6, around / 2);
  const float hem = isCut ? 1 / float(rows) : kCap;  // the last row, which is turned in
  return surface(around, rows, [&](float u, float v) {
    // Below 0 is the start cap, 0 to 1 the body, above 1 the end. For a limb the body covers v
    // from 0.2 to 0.8, so v = 0.5 gives 0.3 / 0.6 = 0.5.
    float part = (v - kCap) / (1 - kCap - hem), ring = 1, beyond = 0;
    if (isCut && part > 1) {
      constexpr float kTurned = 0.3f;
      // The factors turn part back into the way through the hem, 0 to 1, so the last row shrinks
      // to 0.7 of the radius.
      ring -= kTurned * (part - 1) * (1 - kCap - hem) / hem;
    } else if (part < 0 || part > 1) {
      // From 0 at the tip to a quarter turn where the body begins: the ring opens with the sine
      // while beyond falls to 0, so cap and body meet without a step.
      float angle = (part < 0 ? v : 1 - v) / kCap * glm::half_pi<float>();
      ring = std::sin(angle);
      beyond = std::copysign(std::cos(angle), part);
    }
    Vec4 point = pointAlong(points, part);
    // Held away from the ends so that both samples lie on the line. Within a cap pointAlong would
    // otherwise return the same end point twice, and there would be no direction.
    float middle = std::clamp(part, 0.02f, 0.98f);
    Vec3 way = normalized(Vec3(pointAlong(points, middle + 0.02f) - pointAlong(points, middle - 0.02f)));
    // Forward without its share along the limb, so that depth flattens from front to back even
    // where the limb is slanted.
    Vec3 front = normalized(kForward - way * way.z), side = glm::cross(front, way);
    float a = u * kTurn;
    return Vec3(point) + point.w * (way * beyond * std::min(depth, 1.f) +
                                    (side * std::cos(a) + front * std::sin(a) * depth) * ring);
  });
}

Sculptor& Sculptor::box(Vec3 center, Vec3 half, float round, int detail) {
  // A larger rounding would turn the inner box inside out.
  round = std::min({round, half.x, half.y, half.z});
  const Vec3 inner = half - round;
  const auto first = uint32_t(size());
  // Each of the four corners has detail + 1 columns, and one more closes the circle: 17 for detail
  // 3. Detail must be at least 1, as it is divided by below.
  const auto edges = 4 * uint32_t(detail + 1) + 1;
  const auto corner = [&](float a, float b, Vec3 side) {
    const Vec3 way{std::sin(b) * std::cos(a), std::cos(b), std::sin(b) * std::sin(a)};
    addVertex(center + side * inner + way * round, way, color_);
  };
  // A whole row of vertices in one place, so that addRows can join it like the others; the
  // triangles without area fall away in addTriangle.
  const auto flat = [&](float up) {  // the middle of the top or the bottom
    for (uint32_t i = 0; i < edges; ++i) addVertex(center + Vec3(0, up * half.y, 0), {0, up, 0}, color_);
  };
  static constexpr Vec2 kSides[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
  flat(1);
  // This half counts upper and lower and hides the size of the same name. Both halves have a row
  // at the equator, and the upright walls span the gap between the two.
  for (int half = 0; half < 2; ++half)
    for (int row = 0; row <= detail; ++row)
      for (uint32_t i = 0; i < edges; ++i) {
        // The last step of one quarter and the first of the next have the same angle but different
        // corners, which leaves a flat side between them. Column 16 of detail 3 wraps to quarter
        // 0, step 0.
        const int quarter = int(i) / (detail + 1) % 4, step = int(i) % (detail + 1);
        const float a = (float(quarter) + float(step) / float(detail)) * glm::half_pi<float>();
        const float b = (float(half) + float(row) / float(detail)) * glm::half_pi<float>();
        corner(a, b, {kSides[quarter].x, half ? -1 : 1, kSides[quarter].y});
      }
  flat(-1);
  addRows(first, edges);
  return *this;
}

Sculptor& Sculptor::rod(Vec3 from, Vec3 to, float radius, int around) {
  // Points back to the start, so that the rows run from the top down as in the other shapes and
  // the faces turn outwards.
  const Vec3 way = normalized(from - to);
  // For a nearly upright rod the cross product with up would almost vanish, so forward is used
  // instead.
  const Vec3 side = normalized(glm::cross(way, std::abs(way.y) < 0.9f ? kUp : kForward));
  const Vec3 front = glm::cross(side, way);
  return surface(around, 1, [=](float u, float v) {
    const float a = u * kTurn;
    return glm::mix(from, to, v) + radius * (side * std::cos(a) + front * std::sin(a));
  });
}

Sculptor& Sculptor::lathe(const std::vector<Vec2>& points, int around, int rows) {
  std::vector<Vec4> way;
  for (Vec2 point : points) way.push_back({point.x, point.y, 0, 0});
  // A multiple of the gaps between points, so each point gets a row of its own: 4 points with 3
  // rows make 9.
  return surface(around, int(points.size() - 1) * rows, [&](float u, float v) {
    const float a = u * kTurn;
    const Vec4 point = pointAlong(way, v);
    // The smooth line can swing below radius 0 between points, which would turn the surface inside
    // out.
    return Vec3(std::max(point.x, 0.f) * std::cos(a), point.y, std::max(point.x, 0.f) * std::sin(a));
  });
}

Sculptor& Sculptor::add(const Mesh& mesh) {
  const auto first = uint32_t(size());
  // Needs a normal for each position. The vertices take on place and bones like those of any other
  // shape.
  for (size_t i = 0; i < mesh.positions.size(); ++i)
    addVertex(mesh.positions[i], mesh.normals[i], mesh.colors.empty() ? color_ : mesh.colors[i] * color_);
  for (uint32_t index : mesh.indices) mesh_->indices.push_back(first + index);
  return *this;
}

Sculptor& Sculptor::surface(int around, int along, const std::function<Vec3(float, float)>& place) {
  const auto first = uint32_t(size());
  // The column at u = 1 repeats the one at u = 0, so that the rows close. The slopes also ask for
  // u slightly below 0 and above 1, which place must be able to answer.
  for (int row = 0; row <= along; ++row)
    for (int column = 0; column <= around; ++column) {
      constexpr float kStep = 1e-3f;
      float u = float(column) / float(around), v = float(row) / float(along);
      // At the poles all of u is one point, so the slope is taken just beside them.
      float beside = std::clamp(v, 4 * kStep, 1 - 4 * kStep);
      Vec3 across = place(u + kStep, beside) - place(u - kStep, beside);
      Vec3 down = place(u, beside + kStep) - place(u, beside - kStep);
      // Where it closes, two points are one to the last digit. Coarser versions would tear it open there.
      constexpr float kClosed = 1e-4f;
      const Vec3 here = place(u, v), begin = place(0, v);
      addVertex(glm::distance(here, begin) < kClosed ? begin : here, glm::normalize(glm::cross(across, down)),
                color_);
    }
  addRows(first, uint32_t(around) + 1);
  return *this;
}

void Sculptor::addVertex(Vec3 position, Vec3 normal, Color color) {
  mesh_->positions.push_back(Vec3(place_ * Vec4(position, 1)));
  // The inverse transpose keeps normals upright on the surface under uneven scales; no scale may
  // be 0.
  mesh_->normals.push_back(normalized(glm::transpose(glm::inverse(glm::mat3(place_))) * normal));
  mesh_->colors.push_back(color);
  // Weighed where it finally stands, since that is compared with the bones at rest. Joints and
  // weights match positions by index, so a mesh with bones needs a chain from its first vertex on.
  if (!chain_.empty()) weigh(mesh_->positions.back());
}

void Sculptor::addRows(uint32_t first, uint32_t width) {
  // Runs to the end of the mesh, so it must be called before anything else is added. With width 5
  // the first cell gives 0, 1, 5 and 1, 6, 5.
  for (uint32_t a = first; a + 2 * width <= size(); a += width)
    for (uint32_t i = a; i + 1 < a + width; ++i) {
      addTriangle(i, i + 1, i + width);
      addTriangle(i + 1, i + width + 1, i + width);
    }
}

// At a pole one of a cell's two triangles is flat.
void Sculptor::addTriangle(uint32_t a, uint32_t b, uint32_t c) {
  auto& at = mesh_->positions;
  // The length is twice the area, measured after placing and scaling. The vertices stay, so the
  // rows keep their width.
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
  // A vertex has room for four bones, so the rest of a longer chain is ignored.
  size_t last = std::min<size_t>(chain_.size(), 4) - 1;
  for (size_t i = 0; i <= last; ++i) {
    joints[i] = uint16_t(chain_[i]);
    float handed = 0;
    if (i < last) {
      int here = chain_[i], next = chain_[i + 1], after = i + 2 < chain_.size() ? chain_[i + 2] : -1;
      Vec3 way = wayOf(here, next);
      // The mean of both directions, so the border between two bones cuts the bend in half.
      if (after >= 0) way = normalized(way + wayOf(next, after));
      float past = glm::dot(position - skeleton_[size_t(next)].position, way);
      handed = glm::smoothstep(-kSoft, kSoft, past);
    }
    // Each bone keeps its part of what is left and the last takes all the rest, so the sum stays
    // 1. Handing over 0.5 and then 0.25 gives 0.5, 0.375 and 0.125.
    weights[int(i)] = left * (1 - handed);
    left *= handed;
  }
  mesh_->joints.push_back(joints);
  mesh_->weights.push_back(weights);
}

void Sculptor::share(size_t from, const std::function<Shares(Vec3)>& shares) {
  for (size_t i = from; i < size(); ++i) {
    const Shares others = shares(mesh_->positions[i]);
    Vec4& weights = mesh_->weights[i];
    // Makes room in proportion: for shares of 0.25 and 0.25 the sum falls from 1 to 0.75 and then
    // to 0.5. This must be done before the slots are filled, or new bones would shrink too.
    for (const auto& [bone, part] : others) weights -= weights * part / glm::dot(weights, Vec4(1));
    for (const auto& [bone, part] : others) {
      if (part <= 0) continue;
      int least = 0;
      for (int k = 1; k < 4; ++k)
        if (weights[k] < weights[least]) least = k;
      weights[least] = part;
      mesh_->joints[i][size_t(least)] = uint16_t(boneOf(bone));
    }
    weights /= glm::dot(weights, Vec4(1));  // a fifth bone took the place of another
  }
}

void Sculptor::shape(const std::string& name, size_t from, size_t to,
                     const std::function<Vec3(Vec3)>& place) {
  constexpr float kStep = 1e-2f;
  // As long as the whole mesh, with zeros outside the range, because offsets are matched to
  // vertices by index.
  Mesh::Shape shape{name, std::vector<Vec3>(size()), std::vector<Vec3>(size())};
  for (size_t i = from; i < to; ++i) {
    const Vec3 here = mesh_->positions[i], normal = mesh_->normals[i], there = place(here);
    const auto way = [&](Vec3 by) { return (place(here + by * kStep) - there) / kStep; };
    // How the three axes are stretched and turned near this point. Their cross products below
    // carry the normal along without an inverse, which would fail where place flattens something.
    const Vec3 x = way(kRight), y = way(kUp), z = way(kForward);
    const Vec3 turned =
        normalized(glm::cross(y, z) * normal.x + glm::cross(z, x) * normal.y + glm::cross(x, y) * normal.z);
    shape.positions[i] = there - here;
    if (turned != Vec3(0)) shape.normals[i] = turned - normal;
  }
  mesh_->shapes.push_back(std::move(shape));
}

void Sculptor::tint(size_t from, const std::function<float(Vec3)>& light) {
  for (size_t i = from; i < size(); ++i) {
    Color& color = mesh_->colors[i];
    // Limited to 1 for each channel; alpha is left alone.
    color = {glm::min(Vec3(color) * light(mesh_->positions[i]), 1.f), color.a};
  }
}

void Sculptor::omit(const std::function<bool(Vec3)>& isHidden) {
  // Vertices stay even if no triangle uses them, so indices and earlier values of size() remain
  // valid.
  const std::vector<uint32_t> all = std::exchange(mesh_->indices, {});
  for (size_t i = 0; i < all.size(); i += 3)
    if (!std::all_of(&all[i], &all[i] + 3,
                     [&](uint32_t corner) { return isHidden(mesh_->positions[corner]); }))
      mesh_->indices.insert(mesh_->indices.end(), &all[i], &all[i] + 3);
}

// What is small and far from 0 has no slope of its own: its points are the same to the last digit. It would
// be black.
static void findLostNormals(Mesh& mesh) {
  const auto isLost = [](Vec3 normal) { return normal == Vec3(0); };
  if (std::ranges::none_of(mesh.normals, isLost)) return;
  Mesh flat;
  flat.positions = mesh.positions;
  flat.indices = mesh.indices;
  flat.findNormals();
  // Just the lost ones are replaced; the others keep the finer slopes of their shape.
  for (size_t i = 0; i < mesh.normals.size(); ++i)
    if (isLost(mesh.normals[i])) mesh.normals[i] = flat.normals[i];
}

MeshPtr Sculptor::finish() {
  findLostNormals(*mesh_);
  // Vertices added after a blend shape get zero offsets, so that all lists are equally long.
  for (auto& shape : mesh_->shapes) {
    shape.positions.resize(size());
    shape.normals.resize(size());
  }
  mesh_->parts = {{0, uint32_t(mesh_->indices.size())}};
  // Bones at rest are not turned, so moving back by the position is the whole inverse.
  if (!mesh_->joints.empty())
    for (auto& bone : skeleton_) mesh_->bindPoses.push_back(glm::translate(Mat4(1), -bone.position));
  mesh_->findBounds();
  // The mesh being built, not a copy: later calls on the sculptor would change it.
  return mesh_;
}

}  // namespace engine
