// The road itself, from its line.
#include "content/races/Track.h"

#include <algorithm>
#include <cmath>

#include "content/models.h"

using namespace engine;

namespace content {

// Turns the line of a course and its forks into meshes: road_ takes what is seen, floor_ a plain
// wide floor, walls_ the high sides. makeRoads() treats the main line first and then each fork, so
// forks and bridges have to be recorded before it runs. Road, borders and arrows ask isOnOther()
// whether another way is there already, and give way to it. kNothing is the colour of the cells
// that give way.
static constexpr Color kNothing{0};

static Stretch whole(const Line& line) { return {0, line.length()}; }

// --- Where roads meet

void Track::fork(float from, float to, const std::vector<Line::Corner>& corners) {
  constexpr float kSoft = 1300;
  const Line::Spot begin = line.spot(from), end = line.spot(to);
  // The branch begins and ends on the main line and runs along its direction for kTogether at both
  // ends. wayPoints() and markParting() count on this when they start at kTogether on the branch.
  std::vector<Line::Corner> all{{flat(begin.at)}, {flat(begin.at + begin.ahead() * kTogether), kSoft}};
  all.insert(all.end(), corners.begin(), corners.end());
  all.push_back({flat(end.at - end.ahead() * kTogether), kSoft});
  all.push_back({flat(end.at)});
  forks_.push_back({from, to, Line(all, {}, false)});
}

// A negative margin makes the other road narrower, a positive one wider. A difference in height of
// 60 or more does not count, so a road that passes over or under another does not meet it.
bool Track::isOn(const Line& other, Vec3 place, float margin) const {
  const Line::Spot spot = other.spot(other.nearest(flat(place)));
  return std::abs(spot.at.y - place.y) < 60 && glm::distance(flat(spot.at), flat(place)) < kHalf + margin;
}

// Lines are told apart by their address, so a caller has to pass the track's own line or that of
// one of its forks, not a copy. A fork is held only against the main line, not against other
// forks.
bool Track::isOnOther(const Line& than, Vec3 place, float margin) const {
  if (&than != &line) return isOn(line, place, margin);
  return std::ranges::any_of(forks_, [&](const Fork& each) { return isOn(each.line, place, margin); });
}

void Track::makeRoads() {
  makeRoad(line);
  makeBorders(line);
  makeArrows(line);
  for (const Fork& fork : forks_) {
    makeRoad(fork.line);
    makeBorders(fork.line);
    makeArrows(fork.line);
    markParting(fork.line);
  }
  // Slopes and bridges follow the main line only. The slopes leave out what isOnBridge() reports,
  // and makeBridge() fills these gaps.
  makeSlopes();
  for (const Stretch& bridge : bridges_) makeBridge(bridge);
  makeStart();
}

// --- Its surface. Nothing lies upon another: from afar, that would flicker.

void Track::makeRoad(const Line& of) {
  constexpr float kKerb = 22, kLine = 7, kLane = 2;
  const bool isMain = &of == &line;
  // A branch lies 0.6 lower. Its cells give way only 60 inside the edge of the main road, so a
  // strip of it reaches below that road and leaves no gap, while the difference in height keeps
  // the two from flickering.
  const float high = isMain ? kSurface : kSurface - 0.6f, edge = kHalf - kKerb, inner = edge - kLine;
  std::vector<Vec2> profile;
  for (const float out : {-edge, -inner, -inner / 2 - kLane, -inner / 2 + kLane, -3.f, 3.f, inner / 2 - kLane,
                          inner / 2 + kLane, inner, edge})
    profile.emplace_back(out, high);
  const Color road = look_.road, white{0.96f, 0.96f, 0.94f, 1}, pale = glm::mix(road, white, 0.5f);
  const auto isCrossed = [&](const Cell& cell) { return isOnOther(of, cell.middle, isMain ? -8.f : -60.f); };
  const Color crossing = isMain ? road : kNothing;
  sweep(road_, of, whole(of), profile, [&](const Cell& cell) {
    // Ten points make nine parts, 0 to 8, and folding them lets both halves share one rule: part 6
    // becomes 2, the lane mark on the other side. Part 4 is the middle line.
    const size_t part = std::min(cell.part, 8 - cell.part);  // from either edge: line, road, lane
    if (isCrossed(cell)) return crossing;
    if (part == 2) return cell.row % 4 == 1 ? pale : road;
    if (part == 4) return cell.row % 4 < 2 ? white : road;
    return part == 0 ? white : road;
  });
  // The kerbs have shorter rows, which reach below their neighbours: so bends have no cracks.
  constexpr float kField = 22, kBelow = 0.5f;
  const auto kerb = [&](const Cell& cell) {
    if (isCrossed(cell)) return crossing;
    return cell.row % 2 ? white : look_.kerb;
  };
  for (const auto& [left, right] : {std::pair(-kHalf, -edge), {edge, kHalf}})
    sweep(road_, of, whole(of), {{left - kBelow, high - kBelow / 2}, {right + kBelow, high - kBelow / 2}},
          kerb, kField);
  // The floor has no holes where ways meet, and it has the same height for branches, although
  // their visible surface is lower. So there is no step from one way to the other.
  sweep(floor_, of, whole(of), {{-kHalf - 20, kSurface}, {kHalf + 20, kSurface}},
        [&](const Cell&) { return white; });
}

// A low rail to see, and a high wall to feel.
void Track::makeBorders(const Line& of) {
  constexpr float kThick = 9, kHigh = 18, kRound = 3, kWall = 100;
  const Color light{0.97f, 0.96f, 0.93f, 1};
  const auto paint = [&](const Cell& cell) {
    // Where another way runs, the rail has to be open, or it would stand across the road at a
    // fork.
    if (isOnOther(of, cell.middle)) return kNothing;
    return cell.row % 2 ? look_.border : light;
  };
  std::vector<Vec2> rail{{kHalf, -2},
                         {kHalf, kHigh - kRound},
                         {kHalf + kRound, kHigh},
                         {kHalf + kThick, kHigh},
                         {kHalf + kThick, -2}};
  sweep(road_, of, whole(of), rail, paint);
  // Mirroring alone would turn the faces inside out, so the order of the points is reversed as
  // well. For the same reason the left wall below runs downwards and the right one upwards.
  std::ranges::reverse(rail);
  for (Vec2& each : rail) each.x = -each.x;
  sweep(road_, of, whole(of), rail, paint);
  sweep(walls_, of, whole(of), {{-kHalf, kWall}, {-kHalf, -20}}, paint);
  sweep(walls_, of, whole(of), {{kHalf, -20}, {kHalf, kWall}}, paint);
}

// --- High above the ground

bool Track::isOnBridge(float way) const {
  return std::ranges::any_of(bridges_, [&](const Stretch& each) { return each.has(way); });
}

void Track::makeSlopes() {
  constexpr float kLow = 4, kEdge = kHalf + 9;
  for (const float side : {-1.f, 1.f})
    for (float way = 0; way < line.length(); way += kRowLength) {
      if (line.spot(way).at.y < kLow || isOnBridge(way)) continue;
      const auto place = [&](const Line::Spot& spot, size_t i) {
        // The points go from left to right on both sides: the foot comes first on the left and
        // last on the right. Otherwise one of the slopes would face down.
        const bool isFoot = (i == 0) == (side < 0);
        return isFoot ? spot.beside(side * (kEdge + spot.at.y * kFlat), -spot.at.y)
                      : spot.beside(side * kEdge);
      };
      sweep(road_, line, {way, way + kRowLength}, 2, place, [&](const Cell&) { return look_.ground; });
    }
}

void Track::makeBridge(Stretch stretch) {
  constexpr float kEdge = kHalf + 9, kThick = 26;
  const Color stone{0.86f, 0.82f, 0.78f, 1}, dark{0.7f, 0.66f, 0.64f, 1};
  const std::vector<Vec2> beams{
      {-kEdge, -kThick}, {-kEdge, 0}, {kEdge, 0}, {kEdge, -kThick}, {-kEdge, -kThick}};
  // The parts are left side, top, right side and underside. The top stays empty because makeRoad()
  // has laid the road there.
  sweep(road_, line, stretch, beams, [&](const Cell& cell) {
    return cell.part == 1 ? kNothing : cell.part == 3 ? dark : stone;
  });
  // The slopes stop at the bridge and would show an open end, which an upright wall as wide as the
  // bank closes. With back at -1 the corners change sides, so that the wall at the far end faces
  // the other way.
  for (const auto& [way, back] : {std::pair(stretch.from, 1.f), {stretch.to, -1.f}}) {  // where it lies up
    const Line::Spot spot = line.spot(way);
    const float high = spot.at.y, foot = (kEdge + high * kFlat) * back, top = kEdge * back;
    addQuad(road_, {spot.beside(foot, -high), spot.beside(top), spot.beside(-top), spot.beside(-foot, -high)},
            stone);
  }
}

}  // namespace content
