// An arch through a hill, which is cut off where the road goes in and out.
#include <cmath>

#include "content/models.h"
#include "content/races/Track.h"
#include "content/races/scenery.h"

using namespace engine;

namespace content::scenery {

// Both outlines need the same number, as the fronts join them point by point. It is odd so that
// point 6 lies exactly on top.
static constexpr size_t kPoints = 13;  // of the arch, and of the hill above it

static float part(size_t point) { return float(point) / float(kPoints - 1); }

// The roots make a half circle squarer, which leaves height above the edges of the road: at point
// 3, 45 degrees, both width and height reach 0.84 of their full size instead of 0.71. A root loses
// the sign, so copysign gives it back. In floats the sine of pi comes out just below 0, and
// without max its root would be no number.
static Vec3 arch(const Line::Spot& spot, size_t point) {
  constexpr float kOut = Track::kHalf + 14, kCeiling = 210, kLow = -2;
  const float a = part(point) * glm::pi<float>(), across = -std::cos(a);
  return spot.beside(kOut * std::copysign(std::sqrt(std::abs(across)), across),
                     kCeiling * std::sqrt(std::max(std::sin(a), 0.f)) + kLow);
}

// The squared cosine is level both on top and at the foot, so the hill runs out softly into the
// ground. Halfway, at 0.5, it is 198 high.
static Vec3 hill(const Line::Spot& spot, float across) {  // from -1 to 1
  constexpr float kOut = 860, kTop = 400, kLow = -2;
  const float high = std::cos(across * glm::half_pi<float>());
  return spot.beside(across * kOut, kTop * high * high + kLow);
}

static Vec3 hill(const Line::Spot& spot, size_t point) { return hill(spot, part(point) * 2 - 1); }

static void addFront(Mesh& to, const Line::Spot& spot, bool isEntrance) {
  const Color stone{0.8f, 0.76f, 0.74f, 1};
  for (size_t i = 0; i + 1 < kPoints; ++i) {
    // Swapping left and right turns the faces around, so that each front looks away from the
    // tunnel.
    const size_t left = isEntrance ? i : i + 1, right = isEntrance ? i + 1 : i;
    addQuad(to, {arch(spot, left), hill(spot, left), hill(spot, right), arch(spot, right)}, stone);
  }
}

void addTunnel(Track& track, Stretch stretch, Color meadow, const Mesh& tree) {
  constexpr float kTrees = 90, kRoots = 8;
  const Color dark{0.46f, 0.45f, 0.52f, 1}, lamp{1, 0.9f, 0.62f, 0.5f};
  const Line& line = track.line;
  Mesh all;
  // Takes the arch backwards, so its faces look inward to the road, while those of the hill look
  // out.
  const auto ceiling = [](const Line::Spot& spot, size_t i) { return arch(spot, kPoints - 1 - i); };
  sweep(all, line, stretch, kPoints, ceiling,
        [&](const Cell& cell) { return cell.row % 6 == 0 && cell.part == kPoints / 2 ? lamp : dark; });
  const auto outside = [](const Line::Spot& spot, size_t i) { return hill(spot, i); };
  sweep(all, line, stretch, kPoints, outside, [&](const Cell&) { return meadow; });
  addFront(all, line.spot(stretch.from), true);
  addFront(all, line.spot(stretch.to), false);
  const Vec3 middle = line.spot((stretch.from + stretch.to) / 2).at;
  // Only after everything is in the mesh: its points become relative to the middle, where the
  // whole is then placed.
  for (Vec3& each : all.positions) each -= middle;
  track.put(*finished(std::move(all)), middle);
  int count = 0;
  for (float way = stretch.from + kTrees / 2; way < stretch.to; way += kTrees) {
    // Trees take turns on both sides, from 0.25 to 0.75 of the way down, so none stands on the
    // ridge or at the foot. The sine of the way stands in for chance.
    const float across = (count++ % 2 ? 1.f : -1.f) * (0.25f + 0.5f * std::abs(std::sin(way)));
    // Sunk by 8, as on a slope one side of the trunk would otherwise hang in the air.
    track.put(tree, hill(line.spot(way), across) - kUp * kRoots, way, 0.9f + 0.3f * std::abs(across));
  }
}

}  // namespace content::scenery
