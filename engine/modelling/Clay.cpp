/*
 * Describes a solid as a list of signed distance functions and turns it into a triangle mesh. Each
 * lump keeps the colour and softness that were set when it was added, and at() folds the lumps
 * together in that order, so a cut or a stain acts on earlier lumps and not on later ones. To
 * finish, a Net samples the folded distance on a grid, puts one vertex into each crossed cell and
 * joins neighbours; the vertices are then moved onto the surface and get normal and colour from
 * the same field.
 */
#include "engine/modelling/Clay.h"

#include <algorithm>
#include <array>
#include <stdexcept>

namespace engine {

Clay& Clay::paint(Color color) {
  color_ = color;
  return *this;
}

Clay& Clay::soften(float width) {
  soft_ = width;
  return *this;
}

Clay& Clay::add(std::function<float(Vec3)> distance, const Bounds& bounds, Use use) {
  lumps_.push_back({std::move(distance), bounds, color_, soft_, use});
  return *this;
}

// Nearly the distance, which is enough for a surface.
static std::function<float(Vec3)> toBall(Vec3 center, Vec3 radii) {
  const float least = std::min({radii.x, radii.y, radii.z});
  return [=](Vec3 point) {
    const Vec3 unit = (point - center) / radii;
    const float far = glm::length(unit), steep = glm::length(unit / radii);
    // Exact for a round ball: with radii 2 and a point 3 from the center, far is 1.5 and steep
    // 0.75, so 1.5 * 0.5 / 0.75 = 1. At the center steep is 0, and the shortest radius is used
    // instead of 0 / 0.
    return steep < 1e-6f ? -least : far * (far - 1) / steep;
  };
}

Clay& Clay::ball(Vec3 center, Vec3 radii) {
  return add(toBall(center, radii), {center - radii, center + radii});
}
Clay& Clay::stain(Vec3 center, Vec3 radii) {
  return add(toBall(center, radii), {center - radii, center + radii}, Use::Stain);
}
Clay& Clay::hollow(Vec3 center, Vec3 radii) {
  return add(toBall(center, radii), {center - radii, center + radii}, Use::Cut);
}

Clay& Clay::limb(Vec3 from, Vec3 to, float radiusFrom, float radiusTo) {
  Bounds bounds{from - radiusFrom, from + radiusFrom};
  bounds.add(Bounds{to - radiusTo, to + radiusTo});
  const Vec3 way = to - from;
  return add(
      [=](Vec3 point) {
        // The nearest place on the line, held between its two ends. The ends must differ, or this
        // is 0 / 0.
        const float part = std::clamp(glm::dot(point - from, way) / glm::dot(way, way), 0.f, 1.f);
        return glm::length(point - from - way * part) - glm::mix(radiusFrom, radiusTo, part);
      },
      bounds);
}

Clay& Clay::box(Vec3 center, Vec3 half, float round) {
  return add(
      [=](Vec3 point) {
        // The box is shrunk by round and the distance then lowered by it, which rounds the edges
        // but keeps the size. With half 2 and round 0.5, a point 3 to the side gives 1.5 - 0.5 =
        // 1.
        const Vec3 out = glm::abs(point - center) - (half - round);
        return glm::length(glm::max(out, 0.f)) + std::min(std::max({out.x, out.y, out.z}), 0.f) - round;
      },
      {center - half, center + half});
}

Vec3 Clay::surface(Vec3 from, Vec3 way) const {
  // Both are multiples of way, which need not have length 1 but must not be zero. Doubling finds a
  // place outside, then 16 halvings narrow the gap to 1/65536 of that. Doubling can step over a
  // gap between lumps, so with several crossings it may not find the first.
  float inside = 0, outside = 1;
  while (at(from + way * outside).distance < 0) outside *= 2;
  for (int i = 0; i < 16; ++i) {
    const float middle = (inside + outside) / 2;
    (at(from + way * middle).distance < 0 ? inside : outside) = middle;
  }
  return from + way * outside;
}

Clay::Point Clay::at(Vec3 position) const {
  // So far away that the first added lump replaces it entirely, colour included, and a cut before
  // any lump changes nothing.
  Point all{1e6f, Color(1)};
  for (const Lump& lump : lumps_) {
    const float distance = lump.distance(position);
    // Keeps a width of 0 from dividing by zero; the seam is then practically sharp.
    const float soft = std::max(lump.soft, 1e-3f);
    if (lump.use == Use::Cut) {
      // A soft maximum of the shape and the inverted lump. Where both distances are 0, part is 0.5
      // and the result is a quarter of soft, so the rim of the hole is rounded off.
      const float part = std::clamp(0.5f - 0.5f * (all.distance + distance) / soft, 0.f, 1.f);
      all.distance = glm::mix(all.distance, -distance, part) + soft * part * (1 - part);
      continue;
    }
    if (lump.use == Use::Stain) {
      // The edges run backwards on purpose: full colour from a quarter of soft inside the stain,
      // none from a quarter outside. The distance stays as it was.
      all.color = glm::mix(all.color, lump.color, glm::smoothstep(soft * 0.25f, -soft * 0.25f, distance));
      continue;
    }
    // Half of each where both are as near, and nothing of the other beyond the soft width.
    const float part = std::clamp(0.5f + 0.5f * (all.distance - distance) / soft, 0.f, 1.f);
    // A soft minimum. With soft 1 and both lumps 0.2 away, part is 0.5 and the result 0.2 - 0.25 =
    // -0.05: a point outside both is now inside, which makes the bridge between them.
    all.distance = glm::mix(all.distance, distance, part) - soft * part * (1 - part);
    all.color = glm::mix(all.color, lump.color, glm::smoothstep(0.25f, 0.75f, part));
  }
  return all;
}

namespace {

// The surface within a grid of cells: one corner in each cell that it crosses, moved to where it is.
class Net {
 public:
  Net(const Bounds& bounds, float cell) : from_(bounds.min), cell_(cell) {
    // Counts points, not cells. An extent of 10 in cells of 3 gives 5 points, the last at 12, so
    // the far side is covered.
    for (int i = 0; i < 3; ++i) size_[size_t(i)] = int(bounds.size()[i] / cell) + 2;
    // Multiplied as double, since the product of three ints could overflow before it is compared.
    if (double(size_[0]) * size_[1] * size_[2] > 8e6) throw std::invalid_argument("clay in too fine cells");
  }
  size_t index(int x, int y, int z) const {
    return (size_t(z) * size_t(size_[1]) + size_t(y)) * size_t(size_[0]) + size_t(x);
  }
  Vec3 place(int x, int y, int z) const { return from_ + Vec3(x, y, z) * cell_; }

  void measure(const std::function<float(Vec3)>& distance) {
    distances_.resize(index(0, 0, size_[2]));
    for (int z = 0; z < size_[2]; ++z)
      for (int y = 0; y < size_[1]; ++y)
        for (int x = 0; x < size_[0]; ++x) distances_[index(x, y, z)] = distance(place(x, y, z));
  }

  void build(Mesh& mesh) {
    corners_.assign(distances_.size(), kNone);
    for (int z = 0; z + 1 < size_[2]; ++z)
      for (int y = 0; y + 1 < size_[1]; ++y)
        for (int x = 0; x + 1 < size_[0]; ++x) addCorner(mesh, x, y, z);
    // Runs after all corners exist, as a face needs those of four cells. It starts at 1 because
    // addFace looks one cell back, so a surface that touches the border of the grid would stay
    // open there.
    for (int z = 1; z + 1 < size_[2]; ++z)
      for (int y = 1; y + 1 < size_[1]; ++y)
        for (int x = 1; x + 1 < size_[0]; ++x)
          for (int axis = 0; axis < 3; ++axis) addFace(mesh, {x, y, z}, axis);
  }

 private:
  static constexpr uint32_t kNone = ~0u;

  // The middle of where the cell's edges are crossed.
  void addCorner(Mesh& mesh, int x, int y, int z) {
    Vec3 sum(0);
    int count = 0;
    for (int axis = 0; axis < 3; ++axis)
      for (int side = 0; side < 4; ++side) {
        std::array<int, 3> a{x, y, z};
        a[size_t((axis + 1) % 3)] += side & 1;
        a[size_t((axis + 2) % 3)] += side >> 1;
        auto b = a;
        ++b[size_t(axis)];
        const float from = distances_[index(a[0], a[1], a[2])], to = distances_[index(b[0], b[1], b[2])];
        if ((from < 0) == (to < 0)) continue;
        // One end is below 0 and the other is not, so the divisor cannot be 0. From -1 to 3 the
        // crossing lies at -1 / -4 = 0.25 of the edge.
        sum += glm::mix(place(a[0], a[1], a[2]), place(b[0], b[1], b[2]), from / (from - to));
        ++count;
      }
    if (!count) return;
    corners_[index(x, y, z)] = uint32_t(mesh.positions.size());
    mesh.positions.push_back(sum / float(count));
  }

  // Between the four cells around an edge that is crossed.
  void addFace(Mesh& mesh, std::array<int, 3> at, int axis) {
    auto next = at;
    ++next[size_t(axis)];
    const bool inside = distances_[index(at[0], at[1], at[2])] < 0;
    if (inside == (distances_[index(next[0], next[1], next[2])] < 0)) return;
    uint32_t corners[4];
    // Goes around the edge in a circle, so that the four corners form a quad and not a bow tie.
    // All four cells share the crossed edge, so none of them holds kNone.
    for (int i = 0; i < 4; ++i) {
      auto cell = at;
      cell[size_t((axis + 1) % 3)] -= i == 1 || i == 2;
      cell[size_t((axis + 2) % 3)] -= i >= 2;
      corners[i] = corners_[index(cell[0], cell[1], cell[2])];
    }
    // Turns the winding round where the solid lies on the far side of the edge, so that triangles
    // face outwards either way.
    if (!inside) std::swap(corners[1], corners[3]);
    mesh.indices.insert(mesh.indices.end(),
                        {corners[0], corners[1], corners[2], corners[0], corners[2], corners[3]});
  }

  Vec3 from_;
  float cell_;
  std::array<int, 3> size_{};
  std::vector<float> distances_;
  std::vector<uint32_t> corners_;
};

}  // namespace

MeshPtr Clay::finish(float cell) const {
  if (lumps_.empty()) throw std::logic_error("no clay");
  Bounds bounds = lumps_.front().bounds;
  for (const Lump& lump : lumps_)
    if (lump.use == Use::Add) bounds.add(lump.bounds);
  // Keeps the surface off the border of the grid, where faces are not built, and leaves room for
  // blends that bulge.
  const Vec3 margin(2 * cell + soft_ * 0.5f);
  Net net({bounds.min - margin, bounds.max + margin}, cell);
  net.measure([this](Vec3 point) { return at(point).distance; });

  auto mesh = std::make_shared<Mesh>();
  net.build(*mesh);
  const float step = cell * 0.5f;
  for (Vec3& position : mesh->positions) {
    // Not divided by the distance between the samples, because normalizing leaves just the
    // direction.
    const auto slope = [&](Vec3 way) { return at(position + way).distance - at(position - way).distance; };
    const Vec3 normal = normalized({slope({step, 0, 0}), slope({0, step, 0}), slope({0, 0, step})});
    // The blended field is not an exact distance, so a vertex moves by at most one cell. The
    // colour below is read at the new place.
    position -= normal * std::clamp(at(position).distance, -cell, cell);  // onto the surface itself
    mesh->normals.push_back(normal);
    mesh->colors.push_back(at(position).color);
  }
  mesh->parts = {{0, uint32_t(mesh->indices.size())}};
  mesh->findBounds();
  return mesh;
}

}  // namespace engine
