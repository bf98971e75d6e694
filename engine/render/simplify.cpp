#include "engine/render/simplify.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <limits>
#include <queue>
#include <unordered_map>

namespace engine {

namespace {

// The mean of the squared distances of a point to many planes, each weighed by its area.
struct Planes {
  std::array<double, 10> sums{};
  double area = 0;

  void add(glm::dvec3 n, double d, double weight) {
    const double terms[] = {n.x * n.x, n.x * n.y, n.x * n.z, n.x * d, n.y * n.y,
                            n.y * n.z, n.y * d,   n.z * n.z, n.z * d, d * d};
    for (size_t i = 0; i < sums.size(); ++i) sums[i] += terms[i] * weight;
    area += weight;
  }
  void add(const Planes& other) {
    for (size_t i = 0; i < sums.size(); ++i) sums[i] += other.sums[i];
    area += other.area;
  }
  double distance2(glm::dvec3 p) const {
    auto& s = sums;
    double sum = s[0] * p.x * p.x + 2 * s[1] * p.x * p.y + 2 * s[2] * p.x * p.z + 2 * s[3] * p.x +
                 s[4] * p.y * p.y + 2 * s[5] * p.y * p.z + 2 * s[6] * p.y + s[7] * p.z * p.z +
                 2 * s[8] * p.z + s[9];
    return area > 0 ? std::max(sum / area, 0.0) : 0;
  }
};

double distance2(Vec3 point, const std::array<Vec3, 3>& triangle) {
  const auto& [a, b, c] = triangle;
  const Vec3 normal = glm::cross(b - a, c - a);
  double edges = std::numeric_limits<double>::max();
  bool isAbove = true;
  for (size_t i = 0; i < 3; ++i) {
    const Vec3 start = triangle[i], along = triangle[(i + 1) % 3] - start, way = point - start;
    isAbove = isAbove && glm::dot(glm::cross(along, way), normal) > 0;
    const float length2 = glm::dot(along, along);
    const float part = length2 > 0 ? std::clamp(glm::dot(way, along) / length2, 0.f, 1.f) : 0;
    edges = std::min(edges, double(glm::dot(way - along * part, way - along * part)));
  }
  return isAbove ? std::pow(double(glm::dot(point - a, normal)), 2) / double(glm::dot(normal, normal))
                 : edges;
}

// Moves one point after another onto a neighbour, always the one that changes the surface least. Corners with
// the same position are one point; where they differ in texture or normal, a seam runs through it.
class Simplifier {
 public:
  explicit Simplifier(const Mesh& mesh);
  std::vector<Coarser> run();

 private:
  struct Triangle {
    std::array<uint32_t, 3> corners;
    uint32_t part;
    bool gone;
  };
  struct Point {
    Vec3 place;
    uint32_t corner;  // one of them
    std::vector<uint32_t> triangles;
    Planes planes;
    uint32_t version = 0;
    double care = 1;  // multiplies what a change costs
  };
  struct Move {
    double cost;
    uint32_t from, to, version;
    bool operator<(const Move& other) const {  // the cheapest first, and the same ones in every run
      return std::tie(cost, from, to) > std::tie(other.cost, other.from, other.to);
    }
  };

  using Becomes = std::vector<std::pair<uint32_t, uint32_t>>;  // corners

  void joinCorners();
  void addTriangles();
  void holdEdges();
  std::vector<uint32_t> pieceFrom(uint32_t start, std::vector<bool>& seen) const;
  void careForSmallThings();
  std::array<Vec3, 3> after(uint32_t triangle, uint32_t from, uint32_t to) const;
  double cost(uint32_t from, uint32_t to) const;
  void offer(uint32_t from, uint32_t to);
  void offerAround(uint32_t point);
  double boneChange(uint32_t from, uint32_t to) const;
  double lightChange(uint32_t from, uint32_t to) const;
  double gap2(uint32_t from, uint32_t to) const;
  Becomes becomes(uint32_t from, uint32_t to) const;
  bool apply(const Move& move);
  bool turnsOver(uint32_t from, uint32_t to) const;
  Coarser result() const;

  const Mesh& mesh_;
  std::vector<uint32_t> pointOf_;  // each corner's
  std::vector<Point> points_;
  std::vector<Triangle> triangles_;
  std::priority_queue<Move> moves_;
  size_t left_ = 0;
  double detail2_ = 0;
};

}  // namespace

Simplifier::Simplifier(const Mesh& mesh) : mesh_(mesh) {
  joinCorners();
  addTriangles();
  holdEdges();
  careForSmallThings();
  for (uint32_t i = 0; i < points_.size(); ++i) offerAround(i);
}

void Simplifier::joinCorners() {
  struct Hash {
    size_t operator()(const std::array<uint32_t, 3>& key) const {
      return (size_t(key[0]) * 73856093) ^ (size_t(key[1]) * 19349663) ^ (size_t(key[2]) * 83492791);
    }
  };
  std::unordered_map<std::array<uint32_t, 3>, uint32_t, Hash> known;
  for (uint32_t i = 0; i < mesh_.positions.size(); ++i) {
    std::array<uint32_t, 3> key;
    Vec3 place = mesh_.positions[i] + 0.f;  // so that -0 is 0
    std::memcpy(key.data(), &place, sizeof key);
    auto [found, isNew] = known.emplace(key, uint32_t(points_.size()));
    if (isNew) points_.push_back({place, i, {}, {}, 0, 1});
    pointOf_.push_back(found->second);
  }
}

void Simplifier::addTriangles() {
  auto parts = mesh_.parts;
  if (parts.empty()) parts.push_back({0, uint32_t(mesh_.indices.size())});
  for (uint32_t part = 0; part < parts.size(); ++part) {
    for (uint32_t i = 0; i + 2 < parts[part].indexCount; i += 3) {
      const uint32_t* index = &mesh_.indices[parts[part].firstIndex + i];
      std::array<uint32_t, 3> p{pointOf_[index[0]], pointOf_[index[1]], pointOf_[index[2]]};
      if (p[0] == p[1] || p[1] == p[2] || p[2] == p[0]) continue;
      glm::dvec3 a = points_[p[0]].place, b = points_[p[1]].place, c = points_[p[2]].place;
      glm::dvec3 normal = glm::cross(b - a, c - a);
      double area = glm::length(normal);
      for (uint32_t each : p) {
        points_[each].triangles.push_back(uint32_t(triangles_.size()));
        if (area > 0) points_[each].planes.add(normal / area, -glm::dot(normal / area, a), area);
      }
      triangles_.push_back({{index[0], index[1], index[2]}, part, false});
    }
  }
  left_ = triangles_.size();
}

// Hems and openings keep their shape: a wall stands on each edge that has triangles on one side only. A leaf
// has two there, its front and its back, and would shrink to nothing.
void Simplifier::holdEdges() {
  constexpr uint32_t kBothSides = ~0u;
  std::unordered_map<uint64_t, uint32_t> across;  // the third point of an edge's triangles
  auto edges = [&](auto&& call) {
    for (auto& triangle : triangles_)
      for (size_t i = 0; i < 3; ++i)
        call(triangle, pointOf_[triangle.corners[i]], pointOf_[triangle.corners[(i + 1) % 3]],
             pointOf_[triangle.corners[(i + 2) % 3]]);
  };
  auto key = [](uint32_t a, uint32_t b) { return uint64_t(std::min(a, b)) << 32 | std::max(a, b); };
  edges([&](const Triangle&, uint32_t a, uint32_t b, uint32_t third) {
    const auto known = across.emplace(key(a, b), third).first;
    if (known->second != third) known->second = kBothSides;
  });
  edges([&](const Triangle& triangle, uint32_t a, uint32_t b, uint32_t) {
    if (across[key(a, b)] == kBothSides) return;
    auto at = [&](size_t i) { return glm::dvec3(points_[pointOf_[triangle.corners[i]]].place); };
    glm::dvec3 along = glm::dvec3(points_[b].place) - glm::dvec3(points_[a].place);
    glm::dvec3 wall = glm::cross(along, glm::cross(at(1) - at(0), at(2) - at(0)));
    double size = glm::length(wall);
    if (size <= 0) return;
    wall /= size;
    double weight = 4 * glm::dot(along, along), d = -glm::dot(wall, glm::dvec3(points_[a].place));
    points_[a].planes.add(wall, d, weight);
    points_[b].planes.add(wall, d, weight);
  });
}

// All points that hang together with the first one.
std::vector<uint32_t> Simplifier::pieceFrom(uint32_t start, std::vector<bool>& seen) const {
  std::vector<uint32_t> piece{start};
  seen[start] = true;
  for (size_t i = 0; i < piece.size(); ++i)
    for (uint32_t triangle : points_[piece[i]].triangles)
      for (uint32_t corner : triangles_[triangle].corners) {
        uint32_t other = pointOf_[corner];
        if (!seen[other]) piece.push_back(other);
        seen[other] = true;
      }
  return piece;
}

// Eyes, buttons and shoes are lost by a change that a head takes easily: what is smaller than most of the
// mesh counts more. A bed of flowers is small things only.
void Simplifier::careForSmallThings() {
  constexpr double kMost = 5;
  std::vector<bool> seen(points_.size());
  std::vector<std::pair<std::vector<uint32_t>, double>> pieces;  // with their sizes
  double sum = 0, area = 1e-9;
  for (uint32_t start = 0; start < points_.size(); ++start) {
    if (seen[start]) continue;
    std::vector<uint32_t> piece = pieceFrom(start, seen);
    Bounds bounds{points_[start].place, points_[start].place};
    double own = 0;
    for (uint32_t each : piece) {
      bounds.add(points_[each].place);
      own += points_[each].planes.area;
    }
    const double size = std::max(double(glm::length(bounds.size())), 1e-9);
    sum += size * own;
    area += own;
    pieces.emplace_back(std::move(piece), size);
  }
  // People are looked at more closely: there, what is smaller than the whole counts more.
  const double usual = mesh_.joints.empty() ? sum / area : double(glm::length(mesh_.bounds.size()));
  for (auto& [piece, size] : pieces)
    for (uint32_t each : piece) points_[each].care = std::clamp(usual / size, 1.0, kMost);
}

// How differently two points follow their bones, 0..2.
double Simplifier::boneChange(uint32_t from, uint32_t to) const {
  if (mesh_.joints.empty()) return 0;
  auto weight = [&](uint32_t corner, uint16_t bone) {
    double sum = 0;
    for (int i = 0; i < 4; ++i)
      if (mesh_.joints[corner][size_t(i)] == bone) sum += double(mesh_.weights[corner][i]);
    return sum;
  };
  uint32_t a = points_[from].corner, b = points_[to].corner;
  double change = 0;
  for (size_t i = 0; i < 4; ++i) {
    uint16_t bone = mesh_.joints[a][i], other = mesh_.joints[b][i];
    change += std::abs(double(mesh_.weights[a][int(i)]) - weight(b, bone));
    change += std::max(double(mesh_.weights[b][int(i)]) - weight(a, other), 0.0);
  }
  return std::min(change, 2.0);
}

// Where the corners of a triangle are once `from` lies at `to`.
std::array<Vec3, 3> Simplifier::after(uint32_t triangle, uint32_t from, uint32_t to) const {
  std::array<Vec3, 3> places;
  for (size_t i = 0; i < 3; ++i) {
    const uint32_t point = pointOf_[triangles_[triangle].corners[i]];
    places[i] = points_[point == from ? to : point].place;
  }
  return places;
}

// How wrongly a face is lit that takes over another one's normals, as a large one those of its rounded edge.
double Simplifier::lightChange(uint32_t from, uint32_t to) const {
  // So much of its area counts as a squared distance when its normals turn by 60 degrees.
  constexpr double kSeen = 0.005;
  if (mesh_.normals.empty() || !mesh_.joints.empty()) return 0;
  const Becomes becomes = this->becomes(from, to);
  double most = 0;
  for (uint32_t index : points_[from].triangles) {
    double turned = 0;
    for (const uint32_t corner : triangles_[index].corners) {
      const auto found = std::ranges::find(becomes, corner, &Becomes::value_type::first);
      if (found == becomes.end()) continue;
      const Vec3 change = mesh_.normals[found->second] - mesh_.normals[corner];
      turned = double(glm::dot(change, change));
    }
    if (turned == 0) continue;
    const auto [a, b, c] = after(index, from, to);
    const double area = double(glm::length(glm::cross(b - a, c - a))) / 2;
    most = std::max(most, turned * area);
  }
  return kSeen * most;
}

// How far the surface is from a point that is gone, squared. The planes hardly tell of a rim or a foot: they
// are weighed by area, and such a narrow face is next to large ones.
double Simplifier::gap2(uint32_t from, uint32_t to) const {
  const Vec3 place = points_[from].place, next = points_[to].place;
  double least = double(glm::dot(next - place, next - place));
  for (uint32_t index : points_[from].triangles)
    least = std::min(least, distance2(place, after(index, from, to)));
  return least;
}

double Simplifier::cost(uint32_t from, uint32_t to) const {
  Planes both = points_[from].planes;
  both.add(points_[to].planes);
  // Bending moves what follows other bones by about a sixth of the distance between them.
  double bent = 0.16 * boneChange(from, to) * double(glm::distance(points_[from].place, points_[to].place));
  constexpr double kGap = 0.25;
  const double moved = std::max(both.distance2(points_[to].place), kGap * gap2(from, to));
  double change = moved + bent * bent + lightChange(from, to);
  return change * std::pow(points_[from].care, 2);
}

void Simplifier::offer(uint32_t from, uint32_t to) {
  moves_.push({cost(from, to), from, to, points_[from].version + points_[to].version});
}

void Simplifier::offerAround(uint32_t point) {
  for (uint32_t triangle : points_[point].triangles) {
    for (uint32_t corner : triangles_[triangle].corners) {
      uint32_t other = pointOf_[corner];
      if (other == point) continue;
      offer(point, other);
      offer(other, point);
    }
  }
}

bool Simplifier::turnsOver(uint32_t from, uint32_t to) const {
  const auto normal = [&](uint32_t triangle, uint32_t end) {
    const auto [a, b, c] = after(triangle, from, end);
    return glm::cross(b - a, c - a);
  };
  for (uint32_t index : points_[from].triangles) {
    const auto isGone = [&](uint32_t corner) { return pointOf_[corner] == to; };
    if (std::ranges::any_of(triangles_[index].corners, isGone)) continue;
    const Vec3 was = normal(index, from), is = normal(index, to);
    if (glm::dot(was, is) <= 0.3f * glm::length(was) * glm::length(is)) return true;
  }
  return false;
}

// Each corner at `from` becomes the one that it meets at `to`, on its own side of a seam.
Simplifier::Becomes Simplifier::becomes(uint32_t from, uint32_t to) const {
  Becomes all;
  for (uint32_t index : points_[from].triangles) {
    auto& corners = triangles_[index].corners;
    for (uint32_t a : corners)
      for (uint32_t b : corners)
        if (pointOf_[a] == from && pointOf_[b] == to &&
            !std::ranges::count(all, a, &Becomes::value_type::first))
          all.emplace_back(a, b);
  }
  return all;
}

bool Simplifier::apply(const Move& move) {
  Point &from = points_[move.from], &to = points_[move.to];
  if (from.triangles.empty() || from.version + to.version != move.version) return false;
  if (const double now = cost(move.from, move.to); now > move.cost) {  // what is around has moved meanwhile
    moves_.push({now, move.from, move.to, move.version});
    return false;
  }
  const Becomes becomes = this->becomes(move.from, move.to);
  auto partner = [&](uint32_t corner) {
    return std::ranges::find(becomes, corner, &Becomes::value_type::first);
  };
  // Where one meets none, the seam would tear.
  for (uint32_t index : from.triangles)
    for (uint32_t corner : triangles_[index].corners)
      if (pointOf_[corner] == move.from && partner(corner) == becomes.end()) return false;
  if (turnsOver(move.from, move.to)) return false;

  for (uint32_t index : from.triangles) {
    Triangle& triangle = triangles_[index];
    bool hasBoth = std::ranges::any_of(triangle.corners, [&](uint32_t c) { return pointOf_[c] == move.to; });
    if (hasBoth) {
      triangle.gone = true;
      --left_;
      for (uint32_t corner : triangle.corners)
        if (pointOf_[corner] != move.from) std::erase(points_[pointOf_[corner]].triangles, index);
      continue;
    }
    for (uint32_t& corner : triangle.corners)
      if (pointOf_[corner] == move.from) corner = partner(corner)->second;
    to.triangles.push_back(index);
  }
  from.triangles.clear();
  to.planes.add(from.planes);
  ++from.version;
  ++to.version;
  detail2_ = std::max(detail2_, move.cost);
  offerAround(move.to);
  return true;
}

Coarser Simplifier::result() const {
  Coarser coarser;
  coarser.detail = float(std::sqrt(detail2_));
  size_t parts = std::max<size_t>(mesh_.parts.size(), 1);
  for (uint32_t part = 0; part < parts; ++part) {
    auto first = uint32_t(coarser.indices.size());
    for (auto& triangle : triangles_)
      if (!triangle.gone && triangle.part == part)
        coarser.indices.insert(coarser.indices.end(), triangle.corners.begin(), triangle.corners.end());
    coarser.parts.push_back({first, uint32_t(coarser.indices.size()) - first});
  }
  return coarser;
}

std::vector<Coarser> Simplifier::run() {
  constexpr size_t kFewest = 12, kMostLevels = 12;
  constexpr double kStep = 0.7;
  std::vector<Coarser> all;
  auto next = size_t(double(left_) * kStep);
  while (!moves_.empty() && all.size() < kMostLevels && next >= kFewest) {
    Move move = moves_.top();
    moves_.pop();
    if (apply(move) && left_ <= next) {
      all.push_back(result());
      next = size_t(double(left_) * kStep);
    }
  }
  return all;
}

std::vector<Coarser> simplify(const Mesh& mesh) { return Simplifier(mesh).run(); }

}  // namespace engine
