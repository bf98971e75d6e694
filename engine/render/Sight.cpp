/*
 * Finds for each surface the triangles that may show a pixel, by drawing 1 / distance into a
 * buffer on the processor. begin() sets up a picture and marks the buffer as empty; each find()
 * then makes three passes. The first puts corners into pixels and drops what faces away, the
 * second draws solid triangles into the buffer in bands of rows, the third asks the buffer about
 * each triangle that was kept. Threads share the buffer, so one pass must be over before the next
 * starts. Edges are taken a little too small for hiding and a little too large for being seen.
 */
#include "engine/render/Sight.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <tuple>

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
// Half open: {0, 32} and {32, 64} do not meet. A surface without triangles keeps {height, 0},
// which meets no band.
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
      // Clamped before the cast, since an int cannot hold every float. A triangle from 2.6 to 4.4
      // gets left = int(3.09) = 3 and right = int(4.91) = 4, so just pixel 3, whose middle is 3.5.
      return int(std::min(std::max(place + 0.5f, float(from)), float(to)));
    };
    left = pixel(lowX - kRound, 0, width), right = pixel(highX + kRound, 0, width);
    rows = {pixel(lowY - kRound, all.from, all.to), pixel(highY + kRound, all.from, all.to)};
    // From the corners alone, not from the rows asked for, so that a triangle gets the same slack
    // in each band.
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

struct Sight::Picture {
  void begin(const View& view);
  void find(std::span<const Surface> surfaces, std::span<std::vector<uint32_t>> seen);

 private:
  bool meetsPixel(Triangle& it, bool isTwoSided, bool isTurned) const;
  void findFacing(const Surface& surface, std::vector<Triangle>& triangles, Rows& rows) const;
  void hideBehind(std::span<const Surface> surfaces, Rows rows);
  void hideBehind(const Triangle& it, Rows rows);
  bool isSeen(const Triangle& it);
  template <class Ask>
  bool any(const Triangle& it, Rows rows, float slack, const Ask& ask);

  Mat4 toPixels_{1};
  int width_ = 0, height_ = 0;
  // Four more than the width: any() takes four pixels at a time and may run up to three past the
  // right edge. That must not reach the next row, which may be in another thread's band.
  size_t rowLength_ = 0;
  bool isFlipped_ = false, isEmpty_ = true;
  std::vector<float> near_;  // of each pixel: 1 / the distance of what is nearest there
  std::vector<std::vector<Triangle>> triangles_;
  std::vector<Rows> rows_;  // of each surface
};

void Sight::Picture::begin(const View& view) {
  width_ = int(view.pixels.x);
  height_ = int(view.pixels.y);
  rowLength_ = size_t(width_) + 4;
  isFlipped_ = view.flipped;
  isEmpty_ = true;
  Mat4 toPixels(1);
  toPixels[0][0] = view.pixels.x * 0.5f;
  toPixels[1][1] = view.pixels.y * 0.5f;
  toPixels[3] = Vec4(view.pixels * 0.5f, 0, 1);
  // Turns -1..1 into pixels: with a width of 640, x * 320 + 320. The division by w comes later,
  // for each corner.
  toPixels_ = toPixels * view.both;
  // Only grows, and still holds old numbers; isEmpty_ makes the next find() zero them.
  near_.resize(std::max(near_.size(), rowLength_ * size_t(height_)));
}

// From the side that is drawn.
bool Sight::Picture::meetsPixel(Triangle& it, bool isTwoSided, bool isTurned) const {
  it.rows = {0, height_};
  // With a corner that has no usable place nothing can be measured, so it is kept for all rows,
  // counts as seen and hides nothing.
  if (it.isBesideEye()) return true;
  if (isTurned) std::swap(it.b, it.c);
  const Box box(it, width_, it.rows);
  const float area = (it.c.x - it.a.x) * (it.b.y - it.a.y) - (it.b.x - it.a.x) * (it.c.y - it.a.y);
  if (area < 0) {
    // Seen almost from its edge, rounding may turn a triangle around, so only a clear back is
    // dropped. The swap gives what stays the one direction that the signs in any() need.
    if (!isTwoSided && area < -box.size * kRound) return false;
    std::swap(it.b, it.c);
  }
  // Distances are told from `a` on: from a corner just before the eye, single precision would lose them.
  if (it.b.near < std::min(it.a.near, it.c.near))
    std::tie(it.a, it.b, it.c) = std::tuple(it.b, it.c, it.a);
  else if (it.c.near < it.a.near)
    std::tie(it.a, it.b, it.c) = std::tuple(it.c, it.a, it.b);
  // The box was taken before the corners changed places, which does not alter it.
  it.rows = box.rows;
  return !box.isEmpty();
}

void Sight::Picture::findFacing(const Surface& surface, std::vector<Triangle>& triangles, Rows& rows) const {
  const Mat4 toPixels = toPixels_ * surface.toWorld;
  // A mirroring matrix turns triangles around, and so does a flipped picture; both together cancel
  // out.
  const bool isTurned = (glm::determinant(glm::mat3(surface.toWorld)) < 0) != isFlipped_;
  const auto place = [&](uint32_t corner) {
    constexpr float kNearest = 1e-3f;
    constexpr float kFarOut = 32'768;  // pixels: beyond, that isn't enough
    const float* at = surface.corners + corner * surface.step;
    const Vec4 seen = toPixels[0] * at[0] + toPixels[1] * at[1] + toPixels[2] * at[2] + toPixels[3];
    const float near = seen.w > kNearest ? 1 / seen.w : 0;
    const Corner found{seen.x * near, seen.y * near, near};
    // Corner{} has near = 0, so its triangle is treated as one beside the eye.
    return std::max(std::abs(found.x), std::abs(found.y)) < kFarOut ? found : Corner{};
  };
  // Each corner once, unless this is a small part of a large mesh.
  thread_local std::vector<Corner> places;
  places.clear();
  // For 300 indices into a mesh of 10,000 corners, 300 places are worked out on demand instead of
  // 10,000. `places` then stays empty, which is how corner() knows.
  if (surface.count <= surface.indices.size())
    for (uint32_t i = 0; i < surface.count; ++i) places.push_back(place(i));
  const auto corner = [&](uint32_t i) { return places.empty() ? place(i) : places[i]; };
  triangles.clear();
  rows = {height_, 0};
  const auto& indices = surface.indices;
  for (uint32_t i = 0; i + 2 < indices.size(); i += 3) {
    Triangle it{i, corner(indices[i]), corner(indices[i + 1]), corner(indices[i + 2])};
    if (!meetsPixel(it, surface.isTwoSided, isTurned)) continue;
    rows = {std::min(rows.from, it.rows.from), std::max(rows.to, it.rows.to)};
    triangles.push_back(it);
  }
}

// Leaves out what of a row lies outside an edge.
static void narrow(const Slope& edge, int& from, int& to) {
  if (edge.right == 0) return;
  // Where the edge's value crosses 0, rounded outwards. With here[0] = -10 and right = 4 that is
  // 2.5, so `from` becomes 2; pixel 2 is still outside, and the mask in any() drops it.
  const float zero = std::clamp(-edge.here[0] / edge.right, float(from), float(to));
  if (edge.right > 0)
    from = int(zero);
  else
    to = std::min(int(zero) + 1, to);
}

// Looks at all pixels whose middle lies inside, four at a time, until one says yes.
template <class Ask>
bool Sight::Picture::any(const Triangle& it, Rows rows, float slack, const Ask& ask) {
  const Box box(it, width_, rows);
  if (box.isEmpty()) return false;
  const float startX = float(box.left) + 0.5f, startY = float(box.rows.from) + 0.5f;
  const auto edge = [&](const Corner& from, const Corner& to) {
    // Above 0 inside. The value is the distance from the edge times its length, and box.size is no
    // less than that length, so a slack of 1 moves the edge out by at least 1/128 pixel, and -1
    // moves it in.
    const float right = to.y - from.y, up = from.x - to.x;
    return Slope((startX - from.x) * right + (startY - from.y) * up + slack * box.size * kRound, right, up);
  };
  Slope ab = edge(it.a, it.b), bc = edge(it.b, it.c), ca = edge(it.c, it.a);
  // Twice the area of the triangle. One too thin to divide by is taken as flat, at the distance of
  // `a`.
  const float area = (it.c.x - it.a.x) * ab.right + (it.c.y - it.a.y) * ab.up,
              part = area > 1e-4f ? 1 / area : 0;
  // 1 / distance changes evenly over the picture, as the distance itself does not, so one slope
  // describes it. ca / area is the share of `b` at a pixel, ab / area that of `c`.
  const float nearB = (it.b.near - it.a.near) * part, nearC = (it.c.near - it.a.near) * part;
  const float nearRight = ca.right * nearB + ab.right * nearC, nearUp = ca.up * nearB + ab.up * nearC;
  Slope near(it.a.near + (startX - it.a.x) * nearRight + (startY - it.a.y) * nearUp, nearRight, nearUp);
  float* row = near_.data() + size_t(box.rows.from) * rowLength_ + box.left;
  for (int y = box.rows.from; y < box.rows.to; ++y, row += rowLength_) {
    int x = 0, end = box.right - box.left;
    if (end > 16)
      for (const Slope* each : {&ab, &bc, &ca}) narrow(*each, x, end);
    for (; x < end; x += 4) {
      // Each comparison gives -1 or 0 for a pixel, so the three combine into a mask of bits.
      const FourBits inside = (ab.after(x) > 0) & (bc.after(x) > 0) & (ca.after(x) > 0);
      if (ask(row + x, inside, near.after(x))) return true;
    }
    for (Slope* each : {&ab, &bc, &ca, &near}) each->here += each->up;
  }
  return false;
}

// Copied, since the place may be any pixel, while a Four read directly needs an address divisible
// by 16.
static Four read(const float* from) {
  Four four;
  std::memcpy(&four, from, sizeof four);
  return four;
}

void Sight::Picture::hideBehind(const Triangle& it, Rows rows) {
  if (it.isBesideEye()) return;
  // The larger value stays, so the order of the triangles doesn't matter. Answering false makes
  // any() go on to the last pixel.
  any(it, rows, -1, [](float* place, FourBits inside, Four near) {
    const Four before = read(place), now = inside & (near > before) ? near : before;
    std::memcpy(place, &now, sizeof now);
    return false;
  });
}

void Sight::Picture::hideBehind(std::span<const Surface> surfaces, Rows rows) {
  float* const pixels = near_.data();
  // Just the first find() of a picture clears, each band its own rows; later ones add to what
  // already hides.
  if (isEmpty_)
    std::fill(pixels + size_t(rows.from) * rowLength_, pixels + size_t(rows.to) * rowLength_, 0.f);
  for (size_t i = 0; i < surfaces.size(); ++i) {
    if (!surfaces[i].isSolid || !rows_[i].meet(rows)) continue;
    for (const Triangle& each : triangles_[i])
      if (each.rows.meet(rows)) hideBehind(each, rows);
  }
}

bool Sight::Picture::isSeen(const Triangle& it) {
  // A solid triangle meets its own values in the buffer, so a little is forgiven: at distance 10,
  // what lies about 0.002 behind still counts as seen. The size is width plus height: 300 by 150
  // pixels make 450, which is not looked at.
  constexpr float kSame = 1.0002f, kLarge = 400;
  // The driver is done with a large one before all its pixels are looked at.
  if (it.isBesideEye() || Box(it, width_, it.rows).size > kLarge) return true;
  return any(it, it.rows, 1, [](const float* place, FourBits inside, Four near) {
    // The four answers read as two numbers; one of them isn't 0 if a pixel said yes.
    int64_t found[2];
    const FourBits seen = inside & (near * kSame >= read(place));
    std::memcpy(found, &seen, sizeof found);
    return (found[0] | found[1]) != 0;
  });
}

void Sight::Picture::find(std::span<const Surface> surfaces, std::span<std::vector<uint32_t>> seen) {
  triangles_.resize(std::max(triangles_.size(), surfaces.size()));
  rows_.resize(triangles_.size());
  forEachTogether(surfaces.size(), [&](size_t i) { findFacing(surfaces[i], triangles_[i], rows_[i]); });
  constexpr int kBand = 32;  // rows, which only one thread at a time changes
  // 1080 rows make 34 bands, the last one from 1056 to 1080.
  forEachTogether(size_t((height_ + kBand - 1) / kBand), [&](size_t band) {
    hideBehind(surfaces, {int(band) * kBand, std::min(int(band + 1) * kBand, height_)});
  });
  // Not sooner, as the bands read it to know whether to clear.
  isEmpty_ = false;
  // Needs the finished buffer, since a triangle may be hidden by one of a later surface.
  forEachTogether(surfaces.size(), [&](size_t i) {
    seen[i].clear();
    for (const Triangle& each : triangles_[i])
      if (isSeen(each)) seen[i].push_back(each.first);
  });
}

// Both are defined here, where Picture is complete, because the unique_ptr must be able to destroy
// it.
Sight::Sight() : picture_(std::make_unique<Picture>()) {}
Sight::~Sight() = default;

void Sight::begin(const View& view) { picture_->begin(view); }

void Sight::find(std::span<const Surface> surfaces, std::span<std::vector<uint32_t>> seen) {
  picture_->find(surfaces, seen);
}

}  // namespace engine
