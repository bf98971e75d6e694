// The road itself, from its line.
#include "content/races/Track.h"

#include <algorithm>
#include <cmath>

#include "content/home/Furniture.h"
#include "content/races/quads.h"
#include "content/races/scenery.h"

using namespace engine;
using namespace content::paint;

namespace content {

static constexpr float kStep = 40;    // of the way, from row to row
static constexpr float kSurface = 3;  // above the ground
static constexpr Color kNothing{0};

// --- Sweeping

void Track::sweep(Mesh& to, const Line& line, Stretch stretch, size_t points, const Place& place,
                  const Paint& paint) {
  const int rows = std::max(int((stretch.to - stretch.from) / kStep), 1);
  std::vector<Vec3> near(points), far(points);
  for (int row = 0; row <= rows; ++row) {
    const Line::Spot spot = line.spot(glm::mix(stretch.from, stretch.to, float(row) / float(rows)));
    for (size_t i = 0; i < points; ++i) far[i] = place(spot, i);
    for (size_t i = 0; row > 0 && i + 1 < points; ++i) {
      const Vec3 corners[4]{near[i], far[i], far[i + 1], near[i + 1]};
      const Color color = paint({row, i, (corners[0] + corners[2]) / 2.f});
      if (color.a > 0) addQuad(to, corners, color);
    }
    std::swap(near, far);
  }
}

void Track::sweep(Mesh& to, const Line& line, const Profile& profile, const Paint& paint) {
  sweep(
      to, line, {0, line.length()}, profile.size(),
      [&](const Line::Spot& spot, size_t i) { return spot.beside(profile[i].x, profile[i].y); }, paint);
}

void Track::lay(const std::vector<Vec2>& edges, const std::vector<Color>& colors) {
  const auto place = [&](const Line::Spot& spot, size_t i) {
    return i == 0 ? Vec3(0) : spot.beside(edges[i - 1].x, edges[i - 1].y - spot.at.y);
  };
  sweep(land_, line, {0, line.length()}, edges.size() + 1, place,
        [&](const Cell& cell) { return colors[cell.part]; });
}

// --- Where roads meet

void Track::fork(float from, float to, const std::vector<Line::Corner>& corners) {
  constexpr float kSoft = 1300;
  const Line::Spot begin = line.spot(from), end = line.spot(to);
  const auto flat = [](Vec3 at) { return Vec2(at.x, at.z); };
  std::vector<Line::Corner> all{{flat(begin.at)}, {flat(begin.at + begin.ahead() * kTogether), kSoft}};
  all.insert(all.end(), corners.begin(), corners.end());
  all.push_back({flat(end.at - end.ahead() * kTogether), kSoft});
  all.push_back({flat(end.at)});
  forks_.push_back({from, to, Line(all, {}, false)});
}

bool Track::isOn(const Line& other, Vec3 place, float margin) const {
  const Line::Spot spot = other.spot(other.nearest({place.x, place.z}));
  return std::abs(spot.at.y - place.y) < 60 &&
         glm::distance(Vec2(spot.at.x, spot.at.z), Vec2(place.x, place.z)) < kHalf + margin;
}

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
  makeSlopes();
  for (const Stretch& bridge : bridges_) makeBridge(bridge);
  makeStart();
}

// --- Its surface. Nothing lies upon another: from afar, that would flicker.

void Track::makeRoad(const Line& of) {
  constexpr float kKerb = 28, kLine = 7;
  const bool isMain = &of == &line;
  const float high = isMain ? kSurface : kSurface - 0.6f, edge = kHalf - kKerb, inner = edge - kLine;
  const Profile profile{{-kHalf, high}, {-edge, high}, {-inner, high}, {-3, high},
                        {3, high},      {inner, high}, {edge, high},   {kHalf, high}};
  const Color other{Vec3(look_.road) * 0.95f, 1}, white{0.96f, 0.96f, 0.94f, 1};
  sweep(road_, of, profile, [&](const Cell& cell) {
    const Color road = cell.row % 2 ? look_.road : other;  // one sees how fast it goes by
    const bool isMiddle = cell.part == 3, isKerb = cell.part == 0 || cell.part == 6;
    if (isOnOther(of, cell.middle, isMain ? -8.f : -60.f)) return isMain ? road : kNothing;
    if (isKerb) return cell.row % 2 ? white : look_.kerb;
    if (isMiddle) return cell.row % 4 < 2 ? white : road;
    return cell.part == 1 || cell.part == 5 ? white : road;
  });
  sweep(floor_, of, {{-kHalf - 20, kSurface}, {kHalf + 20, kSurface}}, [&](const Cell&) { return white; });
}

// A low rail to see, and a high wall to feel.
void Track::makeBorders(const Line& of) {
  constexpr float kThick = 9, kHigh = 18, kWall = 100;
  const Color light{0.97f, 0.96f, 0.93f, 1};
  const auto paint = [&](const Cell& cell) {
    if (isOnOther(of, cell.middle)) return kNothing;
    return cell.row / 3 % 2 ? look_.border : light;
  };
  for (const float side : {-kHalf - kThick, kHalf})
    sweep(road_, of, {{side, -2}, {side, kHigh}, {side + kThick, kHigh}, {side + kThick, -2}}, paint);
  sweep(walls_, of, {{-kHalf, kWall}, {-kHalf, -20}}, paint);
  sweep(walls_, of, {{kHalf, -20}, {kHalf, kWall}}, paint);
}

// --- High above the ground

bool Track::isOnBridge(float way) const {
  return std::ranges::any_of(bridges_, [&](const Stretch& each) { return each.has(way); });
}

void Track::makeSlopes() {
  constexpr float kLow = 4, kEdge = kHalf + 9;
  for (const float side : {-1.f, 1.f})
    for (float way = 0; way < line.length(); way += kStep) {
      if (line.spot(way).at.y < kLow || isOnBridge(way)) continue;
      const auto place = [&](const Line::Spot& spot, size_t i) {
        const bool isFoot = (i == 0) == (side < 0);
        return isFoot ? spot.beside(side * (kEdge + spot.at.y * kFlat), -spot.at.y)
                      : spot.beside(side * kEdge);
      };
      sweep(road_, line, {way, way + kStep}, 2, place, [&](const Cell&) { return look_.ground; });
    }
}

void Track::makeBridge(Stretch stretch) {
  constexpr float kEdge = kHalf + 9, kThick = 26;
  const Color stone{0.86f, 0.82f, 0.78f, 1}, dark{0.7f, 0.66f, 0.64f, 1};
  const Profile beams{{-kEdge, -kThick}, {-kEdge, 0}, {kEdge, 0}, {kEdge, -kThick}, {-kEdge, -kThick}};
  sweep(
      road_, line, stretch, beams.size(),
      [&](const Line::Spot& spot, size_t i) { return spot.beside(beams[i].x, beams[i].y); },
      [&](const Cell& cell) { return cell.part == 1   ? kNothing
                                     : cell.part == 3 ? dark
                                                      : stone; });
  for (const auto& [way, back] : {std::pair(stretch.from, 1.f), {stretch.to, -1.f}}) {  // where it lies up
    const Line::Spot spot = line.spot(way);
    const float high = spot.at.y, foot = (kEdge + high * kFlat) * back, top = kEdge * back;
    addQuad(road_, {spot.beside(foot, -high), spot.beside(top), spot.beside(-top), spot.beside(-foot, -high)},
            stone);
  }
}

// An arch through a hill, which is cut off where the road goes in and out.
void Track::tunnel(float from, float to, Color hill, const Mesh& tree) {
  constexpr size_t kPoints = 13;
  constexpr float kIn = kHalf + 14, kCeiling = 210, kOut = 860, kTop = 400;
  const Color stone{0.8f, 0.76f, 0.74f, 1}, dark{0.46f, 0.45f, 0.52f, 1}, lamp{1, 0.9f, 0.62f, 0.5f};
  const auto part = [](size_t i) { return float(i) / float(kPoints - 1); };
  const auto arch = [&](const Line::Spot& spot, size_t i) {
    const float a = part(i) * glm::pi<float>();
    return spot.beside(-kIn * std::copysign(std::pow(std::abs(std::cos(a)), 0.5f), std::cos(a)),
                       kCeiling * std::sqrt(std::max(std::sin(a), 0.f)) - 2);
  };
  const auto outside = [&](const Line::Spot& spot, float across) {  // -1 to 1
    const float high = std::cos(across * glm::half_pi<float>());
    return spot.beside(across * kOut, kTop * high * high - 2);
  };
  Mesh all;
  const Stretch stretch{from, to};
  sweep(
      all, line, stretch, kPoints, [&](auto& spot, size_t i) { return arch(spot, kPoints - 1 - i); },
      [&](const Cell& cell) { return cell.row % 6 == 0 && cell.part == kPoints / 2 ? lamp : dark; });
  sweep(
      all, line, stretch, kPoints, [&](auto& spot, size_t i) { return outside(spot, part(i) * 2 - 1); },
      [&](const Cell&) { return hill; });
  for (const float way : {from, to})
    for (size_t i = 0; i + 1 < kPoints; ++i) {
      const Line::Spot spot = line.spot(way);
      const auto edge = [&](size_t at) { return outside(spot, part(at) * 2 - 1); };
      const size_t near = way == from ? i : i + 1, next = way == from ? i + 1 : i;
      addQuad(all, {arch(spot, near), edge(near), edge(next), arch(spot, next)}, stone);
    }
  const Vec3 middle = line.spot((from + to) / 2).at;
  for (Vec3& each : all.positions) each -= middle;
  put(*finished(std::move(all)), middle);
  for (float way = from + 60; way < to; way += 90) {
    const float side = int(way / 90) % 2 ? 1 : -1, across = side * (0.25f + 0.5f * std::abs(std::sin(way)));
    put(tree, outside(line.spot(way), across) - Vec3(0, 8, 0), way, 0.9f + 0.3f * std::abs(across));
  }
}

// --- Signs

void Track::makeStart() {
  constexpr int kAcross = 24;
  constexpr float kCell = 2 * kHalf / kAcross, kHigh = kSurface + 0.5f;
  const Line::Spot start = line.spot(0);
  const auto mark = [&](const Line::Spot& at, Vec2 from, Vec2 to, Color color) {
    const auto corner = [&](float x, float z) { return at.beside(x, kHigh) + at.ahead() * z; };
    addQuad(road_, {corner(from.x, from.y), corner(from.x, to.y), corner(to.x, to.y), corner(to.x, from.y)},
            color);
  };
  for (int i = 0; i < kAcross; ++i)
    for (int row = 0; row < 3; ++row) {
      const Vec2 from{-kHalf + kCell * float(i), kCell * float(row - 1)};
      mark(start, from, from + kCell, (i + row) % 2 ? kDark : kWhite);
    }
  for (int i = 0; i < 10; ++i) {
    Line::Spot place = startPlace(i);
    place.at.y = start.at.y;
    mark(place, {-21, 36}, {21, 39}, kWhite);
    for (const float side : {-21.f, 18.f}) mark(place, {side, 8}, {side + 3, 36}, kWhite);
  }
  putBeside(*scenery::startArch(kHalf), 0, 0);
}

// Outside the bends, so that one sees from afar where it goes on.
void Track::makeArrows(const Line& of) {
  constexpr float kEvery = 230, kOut = kHalf + 34, kLeast = 30;
  for (const Line::Piece& bend : of.pieces()) {
    if (std::abs(bend.turn()) < kLeast) continue;
    const float side = bend.bend < 0 ? 1 : -1;
    for (float way = bend.from + 60; way < bend.from + bend.length; way += kEvery) {
      const Line::Spot spot = of.spot(way);
      const Vec3 at = spot.beside(side * kOut);
      if (!isOnOther(of, at, 30))
        put(*scenery::arrow(look_.border, side > 0), at, spot.yaw + 180 + side * 20);
    }
  }
}

// Where the borders between two ways begin.
void Track::markParting(const Line& branch) {
  constexpr float kBehind = 46, kAccuracy = 10;
  for (float way = kTogether; way < branch.length(); way += kAccuracy) {
    const Line::Spot spot = branch.spot(way);
    for (const float side : {-kHalf, kHalf}) {
      const Vec3 border = spot.beside(side);
      const float main = line.nearest({border.x, border.z});
      const Line::Spot other = line.spot(main);
      const bool isBetween = glm::dot(other.at - border, spot.beside(side) - spot.at) > 0;
      if (!isBetween || isOn(line, border)) continue;
      const Vec3 ahead = normalized(spot.ahead() + other.ahead());
      return put(*scenery::parting(look_.border), border + ahead * kBehind,
                 glm::degrees(std::atan2(ahead.x, ahead.z)) + 180);
    }
  }
}

}  // namespace content
