#include "engine/render/Sight.h"

#include <algorithm>
#include <cstring>

#include "engine/core/runTogether.h"
#include "engine/render/DrawList.h"

namespace engine {

namespace {

// Four pixels beside each other.
using Four = float __attribute__((vector_size(16)));
using FourBits = int __attribute__((vector_size(16)));

struct Corner {
  float x, y, near;  // in pixels, and 1 / its distance; 0 where that is not in front of the eye
};
struct Rows {
  int from = 0, to = 0;
  bool meet(Rows other) const { return from < other.to && other.from < to; }
};
struct Triangle {
  uint32_t first;
  Corner a, b, c;  // in one direction around it, whichever side is seen
  Rows rows{};
  bool isBesideEye() const { return a.near == 0 || b.near == 0 || c.near == 0; }
};

constexpr float kRound = 1 / 128.f;  // the driver rounds places

// The pixels whose middle may lie inside.
struct Box {
  int left, right;
  Rows rows;
  float size;
  Box(const Triangle& it, int width, Rows all) {
    const float lowX = std::min(std::min(it.a.x, it.b.x), it.c.x),
                highX = std::max(std::max(it.a.x, it.b.x), it.c.x);
    const float lowY = std::min(std::min(it.a.y, it.b.y), it.c.y),
                highY = std::max(std::max(it.a.y, it.b.y), it.c.y);
    const auto pixel = [](float place, int from, int to) {
      return int(std::min(std::max(place + 0.5f, float(from)), float(to)));
    };
    left = pixel(lowX - kRound, 0, width), right = pixel(highX + kRound, 0, width);
    rows = {pixel(lowY - kRound, all.from, all.to), pixel(highY + kRound, all.from, all.to)};
    size = highX - lowX + highY - lowY;
  }
  bool isEmpty() const { return left >= right || rows.from >= rows.to; }
};

// What changes evenly over the picture.
struct Slope {
  Four here;  // at four pixels
  float right, up;
  Slope(float start, float right, float up) : here(start + Four{0, 1, 2, 3} * right), right(right), up(up) {}
  Four after(int pixels) const { return here + right * float(pixels); }
};

}  // namespace

struct Sight::Memory {
  std::vector<float> pixels;  // 1 / the distance of what is nearest there
  std::vector<std::vector<Triangle>> triangles;
  std::vector<Rows> rows;  // of each mesh
};

namespace {

// One picture.
class Look {
 public:
  Look(const View& view, Sight::Memory& memory);
  void find(std::span<const BentMesh> meshes, std::span<std::vector<uint32_t>> seen);

 private:
  void place(const BentMesh& mesh, std::vector<Corner>& places) const;
  bool meetsPixel(Triangle& it, bool isTwoSided) const;
  void findFacing(const BentMesh& mesh, std::vector<Triangle>& triangles, Rows& rows) const;
  void hideBehind(std::span<const BentMesh> meshes, Rows rows) const;
  void hideBehind(const Triangle& it, Rows rows) const;
  bool isSeen(const Triangle& it) const;
  template <class Ask>
  bool any(const Triangle& it, Rows rows, float slack, const Ask& ask) const;

  Mat4 toPixels_{1};
  int width_, height_;
  size_t rowLength_;
  bool isFlipped_, knowsDepth_;
  Sight::Memory& near_;
};

}  // namespace

Look::Look(const View& view, Sight::Memory& memory)
    : width_(int(view.pixels.x)),
      height_(int(view.pixels.y)),
      rowLength_(size_t(width_) + 4),
      isFlipped_(view.flipped),
      knowsDepth_(!view.orthographic),
      near_(memory) {
  toPixels_[0][0] = view.pixels.x * 0.5f;
  toPixels_[1][1] = view.pixels.y * 0.5f;
  toPixels_[3] = Vec4(view.pixels * 0.5f, 0, 1);
  toPixels_ = toPixels_ * view.both;
  near_.pixels.resize(std::max(near_.pixels.size(), rowLength_ * size_t(height_)));
}

void Look::place(const BentMesh& mesh, std::vector<Corner>& places) const {
  constexpr float kNearest = 1e-3f;
  const Vec4 origin = toPixels_ * Vec4(mesh.at, 1);
  places.clear();
  for (const SkinMesh::Bent& corner : mesh.corners) {
    const Vec4& at = corner.position;
    const Vec4 seen = toPixels_[0] * at.x + toPixels_[1] * at.y + toPixels_[2] * at.z + origin;
    const float near = seen.w > kNearest ? 1 / seen.w : 0;
    places.push_back({seen.x * near, seen.y * near, near});
  }
}

// From the side that is drawn.
bool Look::meetsPixel(Triangle& it, bool isTwoSided) const {
  it.rows = {0, height_};
  if (it.isBesideEye()) return true;
  if (isFlipped_) std::swap(it.b, it.c);
  const Box box(it, width_, it.rows);
  const float area = (it.c.x - it.a.x) * (it.b.y - it.a.y) - (it.b.x - it.a.x) * (it.c.y - it.a.y);
  if (area < 0) {
    if (!isTwoSided && area < -box.size * kRound) return false;
    std::swap(it.b, it.c);
  }
  it.rows = box.rows;
  return !box.isEmpty();
}

void Look::findFacing(const BentMesh& mesh, std::vector<Triangle>& triangles, Rows& rows) const {
  thread_local std::vector<Corner> places;
  place(mesh, places);
  triangles.clear();
  rows = {height_, 0};
  const auto& indices = mesh.indices;
  for (uint32_t i = 0; i + 2 < indices.size(); i += 3) {
    Triangle it{i, places[indices[i]], places[indices[i + 1]], places[indices[i + 2]]};
    if (!meetsPixel(it, mesh.isTwoSided)) continue;
    rows = {std::min(rows.from, it.rows.from), std::max(rows.to, it.rows.to)};
    triangles.push_back(it);
  }
}

// Looks at all pixels whose middle lies inside, four at a time, until one says yes.
template <class Ask>
bool Look::any(const Triangle& it, Rows rows, float slack, const Ask& ask) const {
  const Box box(it, width_, rows);
  if (box.isEmpty()) return false;
  const float startX = float(box.left) + 0.5f, startY = float(box.rows.from) + 0.5f;
  const auto edge = [&](const Corner& from, const Corner& to) {
    const float right = to.y - from.y, up = from.x - to.x;
    return Slope((startX - from.x) * right + (startY - from.y) * up + slack * box.size * kRound, right, up);
  };
  Slope ab = edge(it.a, it.b), bc = edge(it.b, it.c), ca = edge(it.c, it.a);
  const float area = (it.c.x - it.a.x) * ab.right + (it.c.y - it.a.y) * ab.up,
              part = area > 1e-4f ? 1 / area : 0;
  const float nearB = (it.b.near - it.a.near) * part, nearC = (it.c.near - it.a.near) * part;
  const float nearRight = ca.right * nearB + ab.right * nearC, nearUp = ca.up * nearB + ab.up * nearC;
  Slope near(it.a.near + (startX - it.a.x) * nearRight + (startY - it.a.y) * nearUp, nearRight, nearUp);
  float* row = near_.pixels.data() + size_t(box.rows.from) * rowLength_ + box.left;
  for (int y = box.rows.from; y < box.rows.to; ++y, row += rowLength_) {
    for (int x = 0; x < box.right - box.left; x += 4) {
      const FourBits inside = (ab.after(x) > 0) & (bc.after(x) > 0) & (ca.after(x) > 0);
      if (ask(row + x, inside, near.after(x))) return true;
    }
    for (Slope* each : {&ab, &bc, &ca, &near}) each->here += each->up;
  }
  return false;
}

static Four read(const float* from) {
  Four four;
  std::memcpy(&four, from, sizeof four);
  return four;
}

void Look::hideBehind(const Triangle& it, Rows rows) const {
  if (it.isBesideEye()) return;
  any(it, rows, -1, [](float* place, FourBits inside, Four near) {
    const Four before = read(place), now = inside & (near > before) ? near : before;
    std::memcpy(place, &now, sizeof now);
    return false;
  });
}

void Look::hideBehind(std::span<const BentMesh> meshes, Rows rows) const {
  float* const pixels = near_.pixels.data();
  std::fill(pixels + size_t(rows.from) * rowLength_, pixels + size_t(rows.to) * rowLength_, 0.f);
  for (size_t i = 0; i < meshes.size(); ++i) {
    if (!meshes[i].isSolid || !near_.rows[i].meet(rows)) continue;
    for (const Triangle& each : near_.triangles[i])
      if (each.rows.meet(rows)) hideBehind(each, rows);
  }
}

bool Look::isSeen(const Triangle& it) const {
  constexpr float kSame = 1.0002f;
  return it.isBesideEye() || any(it, it.rows, 1, [](const float* place, FourBits inside, Four near) {
           int64_t found[2];
           const FourBits seen = inside & (near * kSame >= read(place));
           std::memcpy(found, &seen, sizeof found);
           return (found[0] | found[1]) != 0;
         });
}

void Look::find(std::span<const BentMesh> meshes, std::span<std::vector<uint32_t>> seen) {
  near_.triangles.resize(std::max(near_.triangles.size(), meshes.size()));
  near_.rows.resize(near_.triangles.size());
  forEachTogether(meshes.size(), [&](size_t i) { findFacing(meshes[i], near_.triangles[i], near_.rows[i]); });
  constexpr int kBand = 32;  // rows, which only one thread at a time changes
  if (knowsDepth_)
    forEachTogether(size_t((height_ + kBand - 1) / kBand), [&](size_t band) {
      hideBehind(meshes, {int(band) * kBand, std::min(int(band + 1) * kBand, height_)});
    });
  forEachTogether(meshes.size(), [&](size_t i) {
    seen[i].clear();
    for (const Triangle& each : near_.triangles[i])
      if (!knowsDepth_ || isSeen(each)) seen[i].push_back(each.first);
  });
}

Sight::Sight() : memory_(std::make_unique<Memory>()) {}
Sight::~Sight() = default;

void Sight::find(const View& view, std::span<const BentMesh> meshes, std::span<std::vector<uint32_t>> seen) {
  Look(view, *memory_).find(meshes, seen);
}

}  // namespace engine
