// Windows as one sees them from the street: flat, so that a whole town of them costs little.
#include <cmath>
#include <functional>

#include "content/places/things.h"

using namespace engine;

namespace content::things {
namespace {

using Outline = std::vector<Vec2>;  // counter-clockwise, with x to +x

// The triangles fan out from the first point, so an outline has to be convex, and its
// counter-clockwise order turns them to +z. Fewer than three points give no triangle.
void lay(Mesh& mesh, const Outline& outline, float out, const std::function<Color(Vec2)>& colorAt) {
  const auto first = uint32_t(mesh.positions.size());
  for (const Vec2& point : outline) {
    mesh.positions.emplace_back(point, out);
    mesh.normals.push_back(kForward);
    mesh.colors.push_back(colorAt(point));
  }
  for (uint32_t i = 2; i < outline.size(); ++i)
    mesh.indices.insert(mesh.indices.end(), {first, first + i - 1, first + i});
}

Outline outlineOf(WindowShape shape, Vec2 half) {
  if (shape == WindowShape::Square) return {-half, {half.x, -half.y}, half, {-half.x, half.y}};
  constexpr int kSteps = 6;
  const bool isRound = shape == WindowShape::Round;
  // An arch is a half circle of radius half.x on a box: for a half of {10, 20} it starts at height
  // 10 and rises by 10 to the top. A round one has its middle at 0 and may be an ellipse.
  const float middle = isRound ? 0 : half.y - half.x, high = half.y - middle;
  Outline all;
  if (!isRound) all = {-half, {half.x, -half.y}};
  // A round outline stops at 330 degrees, as a point at 360 would repeat the first. An arch goes
  // on to 180, where its left side begins.
  for (int i = 0; i <= (isRound ? 2 * kSteps - 1 : kSteps); ++i) {
    const float a = glm::pi<float>() * float(i) / kSteps;
    all.emplace_back(half.x * std::cos(a), middle + high * std::sin(a));
  }
  return all;
}

// What lies on that side of a slanting line.
Outline cut(const Outline& all, float line, float side) {
  const auto beyond = [&](Vec2 at) { return side * (at.x * 0.8f + at.y - line); };
  Outline rest;
  for (size_t i = 0; i < all.size(); ++i) {
    const Vec2 here = all[i], next = all[(i + 1) % all.size()];
    const float a = beyond(here), b = beyond(next);
    if (a >= 0) rest.push_back(here);
    // The edge crosses the line here: with a = 3 and b = -1 the new point lies 0.75 of the way to
    // next. A corner right on the line gives a product of 0, so it is kept once and not doubled.
    if (a * b < 0) rest.push_back(glm::mix(here, next, a / (a - b)));
  }
  return rest;
}

}  // namespace

// At night it is brighter below, where the lamp stands.
static void layGlass(Mesh& mesh, Vec2 half, float out, const WindowLook& look) {
  const Outline all = outlineOf(look.shape, half);
  const float shine = 0.3f * std::min(half.x, half.y);
  // Upper right, the slanting strip between, lower left. Neighbours are cut at the same line, so
  // no gap shows.
  const Outline pieces[]{cut(all, shine, 1), cut(cut(all, shine, -1), -shine, 1), cut(all, -shine, -1)};
  for (size_t i = 0; i < look.glass.size(); ++i)
    lay(mesh, pieces[i], out,
        [&, color = look.glass[i]](Vec2 at) { return Color(Vec3(color), color.a - 0.12f * at.y / half.y); });
}

Mesh pane(Vec3 center, Vec2 half) {
  Mesh mesh;
  layGlass(mesh, half, 0, {});
  for (Vec3& each : mesh.positions) each += center;
  return mesh;
}

Mesh window(Vec2 half, Color frame, const WindowLook& look) {
  constexpr float kApart = 0.6f;  // so much each layer lies before the other
  // For a half of {10, 20} the frame shows 1.4 all round. A bar reaches 0.7 to either side of its
  // middle, so it looks as wide as the frame.
  const float wide = 0.1f * std::min(half.x, half.y) + 0.4f, bar = wide * 0.5f;
  Mesh mesh;
  const auto plain = [&](Vec2) { return frame; };
  lay(mesh, outlineOf(look.shape, half + wide), 0, plain);
  layGlass(mesh, half, kApart, look);
  if (!look.hasBars) return mesh;
  lay(mesh, outlineOf(WindowShape::Square, {bar, half.y}), 2 * kApart, plain);
  lay(mesh, outlineOf(WindowShape::Square, {half.x, bar}), 2 * kApart, plain);
  return mesh;
}

void curtains(Sculptor& it, Vec3 center, Vec2 half, Color color) {
  constexpr int kRows = 6, kFolds = 3;
  constexpr float kInner[kRows + 1]{0.9f, 0.84f, 0.7f, 0.46f, 0.2f, 0.36f, 0.42f};  // the tie is at the 5th
  it.paint(color);
  for (const float side : {-1.f, 1.f})
    it.surface(kFolds, kRows, [&](float u, float v) {
      const float row = std::clamp(v, 0.f, 1.f) * kRows;
      // Held at the last but one entry, so that the end at v = 1 still has a next one to mix with.
      const int above = std::min(int(row), kRows - 1);
      const float wide = half.x * glm::mix(kInner[above], kInner[above + 1], row - float(above));
      // Counts from the outer edge to the inner one. Turned round on the left, so that x falls
      // with u on both sides and both curtains face the same way.
      const float out = side > 0 ? u : 1 - u;
      return center + Vec3(side * (half.x - wide * out), half.y * (1 - 2 * v), 0.5f * std::sin(out * 8));
    });
}

void disc(Sculptor& it, Vec3 center, Vec2 radii, int around, float part) {
  it.surface(around, 1, [=](float u, float v) {
    // Begins at -x and goes over the top, so a part of 0.5 is the upper half.
    const float a = u * part * kTurn;
    return center + v * Vec3(-radii.x * std::cos(a), radii.y * std::sin(a), 0);
  });
}

}  // namespace content::things
