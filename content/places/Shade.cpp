/*
 * Turns the heights of things near the ground into a soft dark picture and a mesh that carries it.
 * Added meshes raise cells of a height grid; the picture then works out, cell by cell, how much of
 * the sky the heights around hide, and blurs the answer. The mesh is cut from that finished
 * picture, so things must be added first, and the picture handed over must have the grid's own
 * size.
 */
#include "content/places/Shade.h"

#include <algorithm>
#include <cmath>

#include "content/places/overGround.h"
#include "engine/modelling/kTurn.h"

using namespace engine;

namespace content {

static constexpr float kPixel = 2, kAround = 100;  // world units; what one sees beyond the map's edge
static constexpr float kFlat = 1.3f, kHigh = 7;    // what is lower lies there, what is higher hangs above
static constexpr int kFar = 6;                     // pixels

// The grid reaches past the map on both sides: a size of 1000 gives 600 columns.
Shade::Shade(Vec2 size)
    : columns_(int((size.x + 2 * kAround) / kPixel)),
      rows_(int((size.y + 2 * kAround) / kPixel)),
      high_(size_t(columns_ * rows_)) {}

void Shade::add(const Mesh& thing, Vec3 at, float yaw, float scale) {
  const Vec2 half = Vec2(columns_, rows_) * kPixel / 2.f;
  overGround(thing, at, yaw, scale, {kFlat, kHigh}, half, kPixel, [&](Vec3 point) {
    // Rounding down sends -0.3 to -1, which the check below drops; a plain cast would put it into
    // column 0.
    const int column = int(std::floor((point.x + half.x) / kPixel)),
              row = int(std::floor((point.z + half.y) / kPixel));
    if (column < 0 || row < 0 || column >= columns_ || row >= rows_) return;
    float& known = high_[size_t(row * columns_ + column)];
    // The highest point wins, so the order of adding does not matter.
    known = std::max(known, point.y);
  });
}

float Shade::highAt(int column, int row) const {
  return column < 0 || row < 0 || column >= columns_ || row >= rows_ ? 0
                                                                     : high_[size_t(row * columns_ + column)];
}

// The part of the sky that is hidden, up to 1 at the foot of a wall.
float Shade::darkness(int column, int row) const {
  // Looks 16 ways, keeps the strongest cover found in each, and averages them.
  constexpr int kWays = 16;
  if (const float own = highAt(column, row); own > 0) return std::min(own / 4, 1.f);
  float sum = 0;
  for (int way = 0; way < kWays; ++way) {
    const float a = float(way) / kWays * kTurn;
    float most = 0;
    for (int far = 1; far <= kFar; ++far) {
      const float high = highAt(column + int(std::lround(std::sin(a) * float(far))),
                                row + int(std::lround(std::cos(a) * float(far))));
      // The first factor is the sine of the angle up to the top, the second fades with distance: a
      // height of 10 one pixel away gives 0.98 * 6 / 7 = 0.84.
      most = std::max(most, high / std::hypot(high, float(far) * kPixel) * (1 - float(far) / (kFar + 1)));
    }
    sum += most;
  }
  return std::min(2.2f * sum / kWays, 1.f);
}

Image Shade::picture() const {
  constexpr Vec4 kColor{13, 15, 51, 150};
  std::vector<float> dark(high_.size());
  // The outermost cells stay 0 and the blur skips them too, so the picture ends fully transparent.
  for (int row = 1; row + 1 < rows_; ++row)
    for (int column = 1; column + 1 < columns_; ++column)
      dark[size_t(row * columns_ + column)] = darkness(column, row);
  Image image(columns_, rows_);
  for (int row = 0; row < rows_; ++row)
    for (int column = 0; column < columns_; ++column) {
      const auto at = size_t(row * columns_ + column);
      float soft = 0;
      if (row > 0 && column > 0 && row + 1 < rows_ && column + 1 < columns_)
        for (int i = 0; i < 9; ++i)
          soft += dark[size_t((row + i / 3 - 1) * columns_ + column + i % 3 - 1)] / 9;
      for (int i = 0; i < 3; ++i) image.rgba[at * 4 + size_t(i)] = uint8_t(kColor[i]);
      image.rgba[at * 4 + 3] = uint8_t(kColor.a * soft);
    }
  return image;
}

MeshPtr Shade::ground(const Image& picture) const {
  constexpr int kPiece = 16;  // pixels
  constexpr float kAbove = 0.5f;
  const Vec2 size{columns_, rows_};
  const auto mesh = std::make_shared<Mesh>();
  for (int row = 0; row < rows_; row += kPiece)
    for (int column = 0; column < columns_; column += kPiece) {
      const int right = std::min(column + kPiece, columns_), below = std::min(row + kPiece, rows_);
      // An alpha of 4 or less counts as clear, so faint pieces get no quad.
      bool isDark = false;
      for (int y = row; y < below; ++y)
        for (int x = column; x < right; ++x) isDark |= picture.rgba[size_t(y * columns_ + x) * 4 + 3] > 4;
      if (!isDark) continue;
      const auto first = uint32_t(mesh->positions.size());
      for (const Vec2& corner :
           {Vec2(column, row), Vec2(column, below), Vec2(right, below), Vec2(right, row)}) {
        const Vec2 at = (corner - size / 2.f) * kPixel;
        mesh->positions.emplace_back(at.x, kAbove, at.y);
        mesh->normals.push_back(kUp);
        // Row 0 is the picture's top, hence v = 1 there.
        mesh->uvs.emplace_back(corner.x / size.x, 1 - corner.y / size.y);
      }
      for (const uint32_t i : {0u, 1u, 2u, 0u, 2u, 3u}) mesh->indices.push_back(first + i);
    }
  mesh->parts = {{0, uint32_t(mesh->indices.size())}};
  return mesh;
}

}  // namespace content
