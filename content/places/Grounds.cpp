/*
 * Gathers the contents of a map through many small calls and writes them out as one archive, or as
 * a bare grid of cells for walking. Flat shapes and models are sorted into a few Sculptors and
 * groups, by cover and by whether they give way alone, together or not at all, while seats, doors
 * and portals become template text at once. Along the way the same calls feed the cells, the shade
 * and the lamplight. `write` and `gridFile` turn that shared state into bytes, so they come last.
 * Models are looked up by name, so adding one comes before putting it.
 */
#include "content/places/Grounds.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "client/base/Res.h"
#include "client/base/maps.h"
#include "client/base/myWriter.h"
#include "client/world/MapPath.h"
#include "content/home/Furniture.h"
#include "content/models.h"
#include "content/tapBoxes.h"
#include "content/xml.h"

using namespace engine;

namespace content {

static constexpr Color kWarm{1, 0.74f, 0.4f, 1};
static constexpr uint8_t kFree = MapPath::TRONG, kRoad = MapPath::XE, kThing = MapPath::DO_VAT,
                         kWall = MapPath::TUONG;

// A static inside a function is made at its first use. So `Blocks` objects that are statics of
// other source files can fill it before `main`, in whatever order those files are initialized.
static std::vector<Grounds::Blocked>& blockedByFeatures() {
  static std::vector<Grounds::Blocked> all;
  return all;
}

// Only appends. What is registered after a `Grounds` was constructed does not reach that one, as
// its constructor reads the list once.
Grounds::Blocks::Blocks(std::initializer_list<Blocked> all) {
  blockedByFeatures().insert(blockedByFeatures().end(), all);
}

// Members are initialized in the order of the header, so `columns_` and `rows_` have to be
// declared before `cells_`. Sizes are rounded down to whole cells: 100 units give 12 columns, and
// the last 4 units belong to none.
Grounds::Grounds(int map, Vec2 size)
    : at(maps::of(map).at),
      map_(map),
      size_(size),
      columns_(int(size.x) / kCell),
      rows_(int(size.y) / kCell),
      cells_(size_t(columns_ * rows_), kFree),
      shade_(size),
      obstacles_(size) {
  // The outermost ring of cells is wall from the start, so that no way leads over the edge of the
  // grid.
  for (int row = 0; row < rows_; ++row)
    for (int column = 0; column < columns_; ++column)
      if (row == 0 || column == 0 || row == rows_ - 1 || column == columns_ - 1)
        cells_[size_t(row * columns_ + column)] = kWall;
  for (const Blocked& each : blockedByFeatures())
    if (each.map == map) block(each.center, each.radius);
}

// --- On the ground

static Mesh flat(const std::vector<Vec3>& points, const std::vector<uint32_t>& indices) {
  // Has no texture coordinates; `addFloor` gives them to the covers that need a picture. One part
  // spans all the indices.
  Mesh mesh;
  mesh.positions = points;
  mesh.normals.assign(points.size(), kUp);
  mesh.colors.assign(points.size(), Color(1));
  mesh.indices = indices;
  mesh.parts = {{0, uint32_t(indices.size())}};
  return mesh;
}

// The names stand in the order of `Cover`, whose value is the index. Soil has none: `lay` puts it
// into groups and never into `covered_`, from which `addFloor` takes its covers.
static std::string nameOf(Cover cover) {
  return std::array{"", "lawn", "sand", "slabs", "gravel", "asphalt", "water"}[size_t(cover)];
}

// Plain shapes share `paint`, and each other cover but soil has a Sculptor of its own, as it needs
// its own material. No position is set here, so whoever moves `paint` has to reset it afterwards.
void Grounds::lay(Cover cover, Color color, const Mesh& flat) {
  if (cover != Cover::Soil) {
    (cover == Cover::Plain ? paint : covered_[cover]).paint(color).add(flat);
    return;
  }
  // Soil is split into triangles, and each joins the group nearby, so that a long bed gives way
  // piece by piece with its flowers.
  for (auto corner = flat.indices.begin(); corner != flat.indices.end(); corner += 3) {
    const Vec3 middle =
        (flat.positions[corner[0]] + flat.positions[corner[1]] + flat.positions[corner[2]]) / 3.f;
    const Vec2 at(middle.x, middle.z);
    // `at()` drops the position that the last model put there has left. The white at the end is
    // for the next one, since `put` sets no colour of its own.
    groupAt(at, isFar(at)).things.at().paint(color).add(partOf(flat, {corner, corner + 3})).paint(Color(1));
  }
}

void Grounds::disc(Vec2 center, float radius, Color color, float height, Cover cover) {
  // About two corners for each unit of radius, within limits: a radius of 5 gets 24, one of 50
  // gets 100, one of 100 gets 120.
  const uint32_t around = std::clamp(uint32_t(2 * radius), 24u, 120u);
  std::vector<Vec3> points{{center.x, height, center.y}};
  std::vector<uint32_t> indices;
  for (uint32_t i = 0; i < around; ++i) {
    const float a = float(i) / around * kTurn;
    points.emplace_back(center.x + std::sin(a) * radius, height, center.y + std::cos(a) * radius);
    // Point 0 is the middle, so the rim begins at 1. The remainder closes the fan: with 24 corners
    // the last triangle is 0, 24, 1.
    indices.insert(indices.end(), {0, i + 1, (i + 1) % around + 1});
  }
  lay(cover, color, flat(points, indices));
}

// A soft curve through the points, or a straight line between two.
static std::vector<Vec2> smooth(std::vector<Vec2> points) {
  // Each round cuts the corners: a bend at (8, 0) between (0, 0) and (8, 8) becomes (6, 0) and (8,
  // 2). Both ends stay where they are, and the number of points doubles, so 3 become 24 after
  // three rounds.
  for (int round = 0; round < 3 && points.size() > 2; ++round) {
    std::vector<Vec2> finer{points.front()};
    for (size_t i = 0; i + 1 < points.size(); ++i) {
      finer.push_back(glm::mix(points[i], points[i + 1], 0.25f));
      finer.push_back(glm::mix(points[i], points[i + 1], 0.75f));
    }
    finer.push_back(points.back());
    points = std::move(finer);
  }
  return points;
}

// `right` needs at least as many points as `left`, whose length alone is counted. Less than two
// pairs give no triangles.
void Grounds::between(const std::vector<Vec2>& left, const std::vector<Vec2>& right, Color color,
                      float height, Cover cover) {
  std::vector<Vec3> points;
  std::vector<uint32_t> indices;
  for (size_t i = 0; i < left.size(); ++i) {
    for (const Vec2& each : {left[i], right[i]}) points.emplace_back(each.x, height, each.y);
    if (i == 0) continue;
    // Pair `i` has the vertices 2i at the left and 2i + 1 at the right. For i = 1 the two
    // triangles are 0, 2, 1 and 1, 2, 3; with the sides exchanged they would face down.
    const auto first = uint32_t(2 * i - 2);
    indices.insert(indices.end(), {first, first + 2, first + 1, first + 1, first + 2, first + 3});
  }
  lay(cover, color, flat(points, indices));
}

void Grounds::path(const std::vector<Vec2>& through, float width, Color color, float height, Cover cover) {
  const std::vector<Vec2> line = smooth(through);
  std::vector<Vec2> left, right;
  for (size_t i = 0; i < line.size(); ++i) {
    // The direction at a point is that from its neighbour before to its neighbour behind; an end
    // uses itself in place of the missing one. These two must not coincide, as a vector of length
    // zero has no direction.
    const Vec2 way = glm::normalize(line[std::min(i + 1, line.size() - 1)] - line[i ? i - 1 : 0]);
    // For a way along +z, (0, 1), this points to +x, which is the right side here.
    const Vec2 side = Vec2(way.y, -way.x) * (width / 2);
    left.push_back(line[i] - side);
    right.push_back(line[i] + side);
  }
  between(left, right, color, height, cover);
}

static float distanceTo(const std::vector<Vec2>& line, Vec2 at) {
  float nearest = 1e9f;
  for (size_t i = 0; i + 1 < line.size(); ++i) {
    const Vec2 way = line[i + 1] - line[i], from = at - line[i];
    // The share of the segment at which the point is nearest, kept between its ends. With `way`
    // (10, 0) and `from` (5, 3) it is 0.5, and the distance 3. Points that follow each other must
    // differ, or this divides by zero.
    const float part = glm::clamp(glm::dot(from, way) / glm::dot(way, way), 0.f, 1.f);
    nearest = std::min(nearest, glm::distance(from, way * part));
  }
  return nearest;
}

void Grounds::ways(const std::vector<std::vector<Vec2>>& lines, float width, Color color, const Edge& edge,
                   Cover cover) {
  // The ways are sampled on squares of `kStep`. `kRound` is the difference of distances below
  // which two ways begin to melt together.
  constexpr float kStep = 8, kRound = 34, kHeight = 0.15f;
  std::vector<std::vector<Vec2>> curves;
  for (const auto& line : lines) curves.push_back(smooth(line));
  const auto reach = [&](Vec2 at) {  // the nearer two ways are to a point, the more both of them reach it
    float all = 1e9f;
    for (const auto& curve : curves) {
      // A smooth minimum. Two ways that are both 20 away give `both` = 1 and 20 - 34 / 4 = 11.5,
      // so the corner between them fills up. From a difference of 34 on, `both` is 0 and the plain
      // minimum remains, as it does for the first curve against 1e9.
      const float one = distanceTo(curve, at), both = std::max(1 - std::abs(all - one) / kRound, 0.f);
      all = std::min(all, one) - both * both * kRound / 4;
    }
    // Negative on the way, 0 at its border, positive beyond.
    return all - width / 2;
  };
  const auto outside = [&](Vec2 at) {  // the edge is as wide in corners as elsewhere
    const float here = reach(at);
    // Where ways melt together, the value grows by less than 1 per unit, and an edge measured by
    // it would be too wide. Dividing by the slope mends that: 3 at a slope of 0.5 means about 6
    // units. The border at 0 does not move. The lower limit of 0.2 keeps the result bounded where
    // the slope vanishes, as along the middle of a way.
    const Vec2 slope(reach(at + Vec2(1, 0)) - here, reach(at + Vec2(0, 1)) - here);
    return here / std::max(glm::length(slope), 0.2f);
  };
  Mesh inner = flat({}, {}), rim = inner;
  const auto fill = [](Mesh& mesh, const std::array<Vec3, 4>& cell, float to, float height) {
    // `z` of a corner says how far outside it is. What of the cell lies nearer than `to` stays.
    const auto first = uint32_t(mesh.positions.size());
    // Goes round the cell, keeps the corners within `to` and adds a point wherever a side crosses
    // that limit. A cell wholly outside adds nothing.
    for (size_t i = 0; i < 4; ++i) {
      const Vec3 here = cell[i], next = cell[(i + 1) % 4];
      if (here.z <= to) mesh.positions.emplace_back(here.x, height, here.y);
      if ((here.z <= to) == (next.z <= to)) continue;
      // With `to` = 0, a side from -2 to 6 is cut at 2 / 8, a quarter of its length. The ends lie
      // on different sides of the limit here, so the divisor is not 0.
      const Vec3 border = glm::mix(here, next, (to - here.z) / (next.z - here.z));
      mesh.positions.emplace_back(border.x, height, border.y);
    }
    // The remaining piece is convex, so a fan from its first point covers it.
    for (uint32_t i = first + 2; i < mesh.positions.size(); ++i)
      mesh.indices.insert(mesh.indices.end(), {first, i - 1, i});
  };
  for (float z = -size_.y / 2; z < size_.y / 2; z += kStep) {
    std::array<Vec3, 4> run{};
    bool isRunning = false;
    // Just the right side of a cell is measured, as its left side is the right one of the cell
    // before. The first cell of a row has none before it, and 1e9 stands for far outside.
    Vec2 left(1e9f);
    for (float x = -size_.x / 2; x < size_.x / 2; x += kStep) {
      const Vec2 right(outside({x + kStep, z}), outside({x + kStep, z + kStep}));
      const std::array<Vec3, 4> cell{Vec3(x, z, left.x), Vec3(x, z + kStep, left.y),
                                     Vec3(x + kStep, z + kStep, right.y), Vec3(x + kStep, z, right.x)};
      const float most = std::max({left.x, left.y, right.x, right.y});
      left = right;
      if (most > 0) {
        if (isRunning) fill(inner, run, 0, kHeight);
        isRunning = false;
        fill(inner, cell, 0, kHeight);
        // The rim also runs below the way in these cells. It lies 0.05 lower, so the way covers
        // it, and no gap can open between the two.
        fill(rim, cell, edge.width, kHeight - 0.05f);
        continue;
      }
      if (!isRunning) run = cell;  // what lies within is one piece in each row
      run[2] = cell[2], run[3] = cell[3], isRunning = true;
    }
  }
  // `fill` collected only positions and indices. Normals and colours have to match the final
  // number of points, so the meshes are made anew.
  for (Mesh* const each : {&inner, &rim}) *each = flat(each->positions, each->indices);
  lay(cover, color, inner);
  lay(Cover::Plain, edge.color, rim);
}

void Grounds::foam(const std::vector<Vec2>& shore, Vec2 outwards, float height) {
  std::vector<Vec2> crest, behind;
  for (size_t i = 0; i < shore.size(); ++i) {
    // Two sines whose lengths do not fit together, so that the waves do not visibly repeat. The
    // sum stays within 1.6 either way.
    const float wave = std::sin(float(i) * 2.1f) + 0.6f * std::sin(float(i) * 3.7f);
    crest.push_back(shore[i] + outwards * 3.f * wave);
    // Moves against the crest. With `outwards` of length 1 the two are 20 - 7 * wave apart, at
    // least 8.8, so they do not touch at these points.
    behind.push_back(shore[i] + outwards * (20 - 4 * wave));
  }
  path(crest, 9, {0.97f, 0.99f, 1, 0.8f}, height);
  path(behind, 2.4f, {0.8f, 0.95f, 1, 0.8f}, height);
}

void Grounds::daisies(Vec2 reach, Vec2 middle) {
  constexpr float kApart = 52;
  constexpr int kTogether = 3;
  const MeshPtr kinds[]{things::daisy(Color(1)), things::daisy({1, 0.8f, 0.87f, 1}),
                        things::daisy({1, 0.93f, 0.55f, 1})};
  // One group for each square of 52 by 52 in a field that is twice `reach` in both directions: a
  // reach of (104, 52) gives 8 groups, which are 24 flowers.
  const int groups = int(4 * reach.x * reach.y / (kApart * kApart));
  for (int i = 0; i < groups * kTogether; ++i) {
    const int group = i / kTogether;
    // The flowers of a group stand 4, 8 and 12 from its middle, each 2.4 radians further round
    // than the one before.
    const float a = float(i) * 2.4f, out = 4 + 4.f * float(i % kTogether);
    // The fractions of these multiples spread evenly without any chance in it, so the same call
    // gives the same meadow each time.
    const Vec2 spread = 2.f * glm::fract(float(group) * Vec2(0.7549f, 0.5698f)) - 1.f;  // in no rows
    const Vec2 at = middle + spread * reach + out * Vec2(std::sin(a), std::cos(a));
    paint.paint(Color(1)).at({at.x, 0.05f, at.y}, {0, a * 57, 0}).add(*kinds[group % 3]);
  }
  // Without this, the next `disc` or `path` would be laid where the last daisy stands.
  paint.at();
}

// --- What stands there

static constexpr const char *kGivesWay = "<AutoTransparent/>", *kAtWall = "<AutoHideWall/>";

void Grounds::addModel(const std::string& name, MeshPtr mesh) {
  constexpr float kLow = 9;  // what is no higher hides nobody by itself
  Model& model = models_[name];
  model.mesh = std::move(mesh);
  model.mesh->findBounds();
  // A rule that is there already wins. That is how `addAtWall` keeps its own for high models, and
  // why it sets it before it comes here.
  if (model.rule.empty() && model.mesh->bounds.max.y > kLow) model.rule = kGivesWay;
}

void Grounds::addAtWall(const std::string& name, MeshPtr mesh) {
  models_[name].rule = kAtWall;
  addModel(name, std::move(mesh));
}

static std::string place(Vec2 at, float yaw, float scale = 1) {
  return xml(R"(position="{} 0 {}" rotation="0 {} 0" scale="{}")", at.x, at.y, yaw, scale);
}

void addFoot(Sculptor& it, Vec2 at, Vec2 half, float yaw, Color color, float high) {
  constexpr uint32_t kAround = 10;
  // Lifts the spot above what is painted below it; the line on a bus road lies as high as 0.46.
  constexpr float kAbove = 0.6f;
  std::vector<Vec3> points{{0, 0, 0}};
  std::vector<uint32_t> indices;
  for (uint32_t i = 0; i < kAround; ++i) {
    const float a = float(i) / kAround * kTurn;
    points.emplace_back(std::sin(a) * half.x, 0, std::cos(a) * half.y);
    indices.insert(indices.end(), {0, i + 1, (i + 1) % kAround + 1});
  }
  Mesh soft = flat(points, indices);
  // The middle, vertex 0, stays opaque and the rim is clear, so the spot fades outwards.
  std::fill(soft.colors.begin() + 1, soft.colors.end(), Color(1, 1, 1, 0));
  it.at({at.x, high + kAbove, at.y}, {0, yaw, 0}).paint(color).add(soft);
}

// For what keeps its shade and is in the way. Both take positions in the place, never those within
// a portal.
void Grounds::stands(const Mesh& thing, Vec2 at, float yaw, float scale) {
  shade_.add(thing, {at.x, 0, at.y}, yaw, scale);
  obstacles_.add(thing, {at.x, 0, at.y}, yaw, scale);
}

// Outside the place, what is farther away than the camera gets is never between that and anybody.
bool Grounds::isFar(Vec2 at) const {
  const bool canTurn = maps::of(map_).canTurn || map_ == maps::kWeddingHall;
  const float reach = canTurn ? 300 : 100;
  // The distance from the rectangle of the place, 0 inside. At a width of 400, a thing at x = 350
  // is 150 outside: far if the camera cannot turn, near if it can.
  return glm::length(glm::max(glm::abs(at) - size_ / 2.f, 0.f)) > reach;
}

// Takes the first group that is near enough, not the nearest. Its middle stays where its first
// member was put, so a group does not creep along a row. The reference holds only until another
// group is added, as that may move the vector.
Grounds::Group& Grounds::groupAt(Vec2 at, bool isFar) {
  const float wide = isFar ? 160 : 30;  // all of a flower bed
  for (Group& each : groups_)
    if (each.isFar == isFar && glm::distance(each.at, at) < wide) return each;
  return groups_.emplace_back(at, isFar);
}

void Grounds::put(const std::string& name, Vec2 at, float radius, float yaw, float scale,
                  const std::string& more) {
  if (radius > 0) block(at, radius);
  // Throws if no model of that name was added.
  Model& model = models_.at(name);
  if (model.rule == kAtWall)  // its shade would stay when it goes
    obstacles_.add(*model.mesh, {at.x, 0, at.y}, yaw, scale);
  else
    stands(*model.mesh, at, yaw, scale);
  const bool isFar = this->isFar(at), isMiniature = map_ == maps::kOverview;  // there the client hides each
  // High things nearby get an element of their own, to give way by themselves. Low ones and far
  // ones are melted into a group, where `more` is dropped. So one tree can be alone here and
  // joined farther out, and both flags may be set for one model.
  if (isMiniature || !(isFar || model.rule.empty())) {
    model.isAlone = true;
    things_ += alone(name, place(at, yaw, scale), isMiniature ? "" : model.rule + more);
  } else {
    model.isJoined = true;
    groupAt(at, isFar).things.at({at.x, 0, at.y}, {0, yaw, 0}, Vec3(scale)).add(*model.mesh);
  }
}

void Grounds::put(MeshPtr thing, Vec2 at, const std::string& more) {
  // Models are never removed, so the count gives a new number each time.
  const std::string name = "thing " + std::to_string(models_.size());
  addModel(name, std::move(thing));
  put(name, at, 0, 0, 1, more);
}

// Rays that look for what is tapped meet the boxes of that, and not the thing below them.
std::string Grounds::alone(const std::string& name, const std::string& where,
                           const std::string& inside) const {
  // `isIndoors` is read here, when a thing is put, so it has to be set before that. An empty
  // `where` is for meshes whose points lie in place already, or for what hangs in an object that
  // has the position.
  return xml("<Model file=\"{}\" node=\"mesh\" material=\"look\" layer=\"0\" name=\"{}\"{} {}>{}</Model>\n",
             name, name, isIndoors ? R"( shadows="false")" : "", where, inside);
}

void Grounds::putWall(const Mesh& wall, Vec2 middle) {
  // The cosine of about 37 degrees. `way` is level, so floors and tops, whose normals are upright,
  // are dropped too.
  constexpr float kFaces = 0.8f;  // what is turned farther aside would be seen from outside, too
  std::vector<uint32_t> inside;
  for (size_t i = 0; i < wall.indices.size(); i += 3) {
    const uint32_t* const corners = &wall.indices[i];
    const Vec3 a = wall.positions[corners[0]], b = wall.positions[corners[1]], c = wall.positions[corners[2]],
               way(middle.x - a.x, 0, middle.y - a.z);
    if (glm::dot(normalized(glm::cross(b - a, c - a)), normalized(way)) > kFaces)
      inside.insert(inside.end(), corners, corners + 3);
  }
  shadowless.paint(Color(1)).at().add(partOf(wall, inside));
}

// The middle of the place is the origin, so half the size is added first. In a place of 400 by
// 300, (0, 0) is column 25, row 18, which is cell 18 * 50 + 25 = 925. Beyond the grid the result
// is -1, which callers have to expect.
int Grounds::cell(Vec2 at) const {
  const int column = int((at.x + size_.x / 2) / kCell), row = int((at.y + size_.y / 2) / kCell);
  return column < 0 || row < 0 || column >= columns_ || row >= rows_ ? -1 : row * columns_ + column;
}

void Grounds::close(int cell) {
  // Raises a value and never lowers one, so what is blocked twice, or blocked more strongly, stays
  // so.
  if (cell >= 0) cells_[size_t(cell)] = std::max(cells_[size_t(cell)], kThing);
}

void Grounds::block(Vec2 center, float radius) {
  // Steps of half a cell, so that none within is skipped. A radius of 4 tests five points: the
  // middle and one on each side.
  for (float x = -radius; x <= radius; x += kCell / 2)
    for (float z = -radius; z <= radius; z += kCell / 2)
      if (x * x + z * z <= radius * radius) close(cell(center + Vec2(x, z)));
}

void Grounds::blockBox(Vec2 min, Vec2 max) {
  for (float x = min.x; x <= max.x; x += kCell / 2)
    for (float z = min.y; z <= max.y; z += kCell / 2) close(cell({x, z}));
}

void Grounds::blockOutside(float radius, Vec2 middle) {
  // What counts is the middle of a cell: at a width of 400, that of column 0 lies at -196.
  for (int row = 0; row < rows_; ++row)
    for (int column = 0; column < columns_; ++column)
      if (glm::distance((Vec2(column, row) + 0.5f) * float(kCell) - size_ / 2.f, middle) > radius)
        close(row * columns_ + column);
}

void Grounds::houses(Vec2 min, Vec2 max) {
  constexpr float kHigh = 60, kDoors = 12;  // the wall is behind what doors have to tap
  blockBox(min, max);
  // The box ends 12 units behind the front, which is at `max.y`: from -100 to -40 it reaches just
  // to -52. The cells are blocked up to the front all the same.
  const Vec2 middle = (min + max - Vec2(0, kDoors)) / 2.f, size = max - min - Vec2(0, kDoors);
  more_ +=
      xml(R"(<Object name="houses" layer="Thing"><BoxCollider center="{} {} {}" size="{} {} {}"/></Object>)"
          "\n",
          middle.x, kHigh / 2, middle.y, size.x, kHigh, size.y);
}

void Grounds::house(const std::string& name, MeshPtr mesh, Vec2 at, const std::string& more) {
  // Has to come before the mesh is moved away. A house adds shade but no obstacle, so its cells
  // are blocked by other calls, such as `houses`.
  shade_.add(*mesh, {at.x, 0, at.y}, 0);
  addModel(name, std::move(mesh));
  more_ += alone(name, place(at, 0), "<AutoHideHouse/>" + more);
}

void Grounds::road(Vec2 min, Vec2 max) {
  for (float x = min.x; x <= max.x; x += kCell / 2)
    for (float z = min.y; z <= max.y; z += kCell / 2)
      if (const int found = cell({x, z}); found >= 0 && cells_[size_t(found)] == kFree)
        cells_[size_t(found)] = kRoad;
}

// Who sits on a sofa looks along its +x, and walks to a point 10 units along its +z first. That point has to
// be in front, where nothing stands.
void Grounds::seat(const std::string& model, Vec2 at, float yaw, float high, float before) {
  constexpr float kTo = 10;
  const float a = glm::radians(yaw);
  const Vec2 front{std::sin(a), std::cos(a)}, left{-front.y, front.x};
  put(model, at, 0, yaw);
  // At yaw 0 and `before` 0 the object lies at (10, 10) from the model and is turned by -90. Its
  // +x then is the model's front, the point 10 along its +z is (0, 10), right before the seat, and
  // `posS0` falls on (0, 0), the model itself. The boxes are turned by 90 to undo the same turn.
  seats_ += xml(
      R"(<Object name="seat" tag="sofa" layer="Thing" {}>{}<Object name="posS0" position="{} {} {}"/></Object>)"
      "\n",
      place(at + before * front + kTo * (front - left), yaw - 90),
      tapBoxes(*models_.at(model).mesh, {-kTo - before, 0, kTo}, 90), -kTo, high, kTo);
}

// Two sit on it, side by side. One walks to a place in front of them.
void Grounds::seatForTwo(Vec2 at, float yaw) {
  // The object lies this far before the bench, and that is where one walks to. The seats lead back
  // by 12.2, which leaves 0.8 before the middle of the bench. The model "bench" has to be added
  // first.
  constexpr float kBefore = 13;
  const float a = glm::radians(yaw);
  put("bench", at, 0, yaw);
  blockBox(at - Vec2(8), at + Vec2(8));
  seatsForTwo_ += xml(
      R"(<Object name="seat" tag="chairForward" layer="Thing" {}>{}<Object name="posS0" position="-6.2 8 -12.2"/><Object name="posS1" position="6.2 8 -12.2"/></Object>)"
      "\n",
      place(at + kBefore * Vec2(std::sin(a), std::cos(a)), yaw),
      tapBoxes(*models_.at("bench").mesh, {0, 0, -kBefore}));
}

void Grounds::portal(const std::string& name, Vec2 at, float yaw, Vec2 arrival,
                     const std::vector<Seen>& seen) {
  std::string things;
  for (const Seen& each : seen) {
    const Vec2 way = each.at - at;
    // Children have positions relative to the portal, so the world's offset is turned back by its
    // yaw. For a portal at yaw 90, a thing 10 along +x is 10 along the portal's own +z.
    const Vec3 there = fromEuler({0, -yaw, 0}) * Vec3(way.x, 0, way.y);
    const Mesh& mesh = *models_.at(each.model).mesh;
    // Shade and obstacles know nothing of the portal, so they get the position in the place.
    stands(mesh, each.at, each.yaw);
    things += tapBoxes(mesh, there, each.yaw - yaw) +
              alone(each.model, place({there.x, there.z}, each.yaw - yaw), kGivesWay);
  }
  more_ += xml(
      R"(<Object name="{}" tag="shop" layer="Thing" {}>{}<Object name="posJoin" position="{} 0 {}"/></Object>)"
      "\n",
      name, place(at, yaw), things, arrival.x, arrival.y);
}

void Grounds::gate(const std::string& model, const std::string& name, Vec2 at, float yaw, Vec2 arrival) {
  const float a = glm::radians(yaw);
  // Lights the spot where people arrive, straight before the gate. The sideways part of `arrival`
  // is left out.
  light(at + arrival.y * Vec2(std::sin(a), std::cos(a)), 90, kWarm);
  // Nobody stands in it: a tap on him would lead through.
  for (const float side : {-1.f, -0.5f, 0.f, 0.5f, 1.f})
    block(at + Vec2(std::cos(a), -std::sin(a)) * (side * things::kGatePillar), kCell);
  portal(name, at, yaw, arrival, {{model, at, yaw}});
}

void Grounds::wayOut(const std::string& name, Vec2 at, float aside, Color color, Emblem sign) {
  // The way leads out towards +z, so people arrive on its -z side, within the place.
  constexpr float kArrival = 27;
  const Vec2 post = at + Vec2(aside, 0);
  const std::string model = name + "Post";
  addModel(model, things::signpost(color, sign, -aside));
  block(post, 4);
  light(at - Vec2(0, kArrival), 100, kWarm);
  portal(name, at, 0, {0, -kArrival}, {{model, post}});
}

void Grounds::arrival(const std::string& from, Vec2 at) {
  // Only a position: it has no box and no tag, so nothing reacts to a tap there.
  more_ += xml("<Object name=\"{}\"><Object name=\"posJoin\" {}/></Object>\n", from, place(at, 0));
}

MeshPtr Grounds::Sign::mesh() const {
  return Sculptor().at(at, Vec3(0), Vec3(radius)).add(*roundSign(emblem, paint::kSun)).finish();
}

void Grounds::door(const std::string& name, Vec2 at, float yaw, const Sign& sign, int shop, float aside,
                   float wide) {
  // Stands on the ground, 52 high, and reaches from the front to 14 before it, so that it is not
  // hidden in the box of `houses`.
  std::string boxes = xml(R"(<BoxCollider center="0 26 7" size="{} 52 14"/>)", wide);
  if (sign.emblem != Emblem::None) {
    const MeshPtr seen = sign.mesh();
    // A sign that is in the mesh of the house is not drawn again; just its boxes are taken. The
    // last `at()` leaves `shadowless` at the origin for whoever adds to it next.
    if (!sign.isOfHouse) shadowless.paint(Color(1)).at({at.x, 0, at.y}, {0, yaw, 0}).add(*seen).at();
    boxes += tapBoxes(*seen);
  }
  more_ += xml(
      R"(<Object name="{}" tag="shop" layer="Thing" {}>{}<TypeLayer typeDetail="{}"/><Object name="posJoin" position="{} 0 26"/></Object>)"
      "\n",
      name, place(at, yaw), boxes, shop, aside);
}

void Grounds::zoneSign(Vec2 at, float yaw) {
  constexpr const char* kNumbers =
      R"(<AutoTransparent/><RegionScript/><WorldText name="Zone" rotation="0 180 0" position="0 12.4 1" size="5" bold="true" color="#ffffff" text="00"/><WorldText name="Zone1" position="0 12.4 -1" size="5" bold="true" color="#ffffff" text="00"/>)";
  const MeshPtr sign = things::zoneSign();
  addModel("sign", sign);
  block(at, 4);
  stands(*sign, at, yaw);
  // The object has the position, so the model in it gets none. The obstacles were told separately
  // above.
  more_ += xml(R"(<Object name="zone" tag="changeArea" layer="Thing" {}>{}{}</Object>)"
               "\n",
               place(at, yaw), tapBoxes(*sign), alone("sign", "", kNumbers));
}

// With a green verge on one side. Nobody walks there.
void Grounds::busRoad(Vec2 middle, bool isAcross) {
  constexpr float kFar = 900, kHalf = 43;
  const Vec2 along = isAcross ? Vec2(1, 0) : Vec2(0, 1), right{along.y, -along.x};
  const auto lane = [&](float aside, float width, Color color, float height, Cover cover = Cover::Plain) {
    const Vec2 at = middle + right * aside;
    path({at - along * kFar, at + along * kFar}, width, color, height, cover);
  };
  // Where two roads cross, the asphalt of both lies over their kerbs, verges and the line of the one across.
  const float road = isAcross ? 0.34f : 0.42f;
  lane(0, 2 * kHalf, {0.8f, 0.76f, 0.74f, 1}, 0.26f);
  lane(-27, 26, {0.6f, 0.82f, 0.52f, 1}, 0.3f, Cover::Lawn);
  lane(13, 46, {0.5f, 0.52f, 0.62f, 1}, road, Cover::Asphalt);
  lane(33, 1.6f, Color(1), road + 0.04f);
  // Half the extent of the road. `right` may point to the negative side, hence the absolute value;
  // `blockBox` needs its smaller corner first.
  const Vec2 corner = glm::abs(right) * kHalf + along * kFar;
  blockBox(middle - corner, middle + corner);
}

// The bus comes out of the picture, stops beside its shelter and drives on past the viewer, along a road of
// its own.
void Grounds::busStop(Vec2 door, Vec2 toArrival) {
  constexpr float kToMiddle = 34, kToBus = 95, kToShelter = 74, kFront = -40;
  busRoad(door - Vec2(kToMiddle, 0), false);
  const Vec2 stop = door - Vec2(kToMiddle, kToBus), arrival = door + toArrival,
             shelter = door + Vec2(26, -kToShelter),
             sign = shelter + Vec2(-6.2f, -14.4f);  // behind its wall, towards the road
  // `posBus` is turned by 180, which negates the offset of its child. So `stop - arrival` ends at
  // `arrival`: with the door at (0, 0), the stop is (-34, -95), the offset (-96, -105) turns into
  // (96, 105), and the sum is (62, 10), as in the second `posJoin`.
  more_ += xml(R"(<Object name="posBus" {}><Object name="posJoin" {}/></Object>)"
               "\n"
               R"(<Object name="posJoin" {}/>)"
               "\n",
               place(stop, 180), place(stop - arrival, 0), place(arrival, 0));
  addModel("busStop", things::busStop());
  addModel("busSign", things::busSign());  // it can be read from where people look
  // Looks up both models, so they are added just before.
  portal("bus", shelter, kFront, {10, 19}, {{"busStop", shelter, kFront}, {"busSign", sign}});
  blockBox(shelter - Vec2(10), shelter + Vec2(10));
  for (const Vec2 lit : {arrival, shelter + Vec2(0, 10)}) light(lit, 110, kWarm);
  pool(shelter + Vec2(-9, 11), {30, 22});  // what falls out of it
}

// --- The grid

// Nobody walks through what stands there.
Bytes Grounds::grid() {
  constexpr float kInTheWay = 0.25f;  // of a cell, as of one through which a fence runs
  // These three were never given to `obstacles_` while they were filled. Covers from `covered_`
  // are left out, as they are only ground.
  for (Sculptor* const all : {&shape, &shadowless, &paint}) obstacles_.add(*all->finish());
  for (int row = 0; row < rows_; ++row)
    for (int column = 0; column < columns_; ++column)
      if (obstacles_.part(Vec2(column, row) * float(kCell) - size_ / 2.f, kCell) >= kInTheWay)
        close(row * columns_ + column);
  // First the size of a cell as a byte, then columns, rows and the corner of the place in the
  // world as shorts, then a byte per cell, row by row. The corner has to fit into 16 bits.
  myWriter out;
  out.writeByte(int8_t(kCell));
  out.writeShort(int16_t(columns_));
  out.writeShort(int16_t(rows_));
  out.writeShort(int16_t(at.x - size_.x / 2));
  out.writeShort(int16_t(at.y - size_.y / 2));
  Bytes bytes = out.takeData();
  bytes.insert(bytes.end(), cells_.begin(), cells_.end());
  return bytes;
}

Bytes Grounds::gridFile() {
  Bytes cells = grid();
  Res::encodeData(cells);
  return cells;
}

// --- Night

void Grounds::lamp(Vec2 at, const std::string& model, float radius) {
  block(at, 4);
  put(model, at, 0);
  addFoot(beams_, at, Vec2(12), 0, {1, 0.84f, 0.58f, 0.4f});  // it lights the ground that it stands on
  light(at, radius, kWarm);
}

void Grounds::pool(Vec2 at, Vec2 half) {
  // Brighter than 1, unlike the lamps, so that it shows on dark ground as well.
  light(at, 75, {2.4f, 1.9f, 1.1f, 1});
  addFoot(beams_, at, half, 0, {1, 0.84f, 0.58f, 0.6f});
}

void Grounds::foot(Vec2 at, Vec2 half, float yaw, float high) {
  // Lies among the beams, so it is shown with them, as their opacity comes with the night.
  addFoot(beams_, at, half, yaw, kShade, high);
}

void Grounds::beam(Vec3 from, Vec3 to, float wide, Color color) {
  // From the wide end back to the source, so the two points must differ. A beam straight down
  // gives (0, 1, 0) and needs no turn.
  const Vec3 up = glm::normalize(from - to);
  // One of its sheets turns its face to whoever looks along -z: seen from the side, it would be a bright
  // line.
  beams_.at(to, glm::degrees(Vec3(std::atan2(up.z, up.y), 0, -std::asin(up.x)))).paint(color);
  // At the source it has 12 hundredths of its final width: 6 for 50.
  beams_.add(*things::beam({wide * 0.12f, glm::distance(from, to)}, {wide, 0}));
}

// All that stands there shares it. Pictures of covers are in content/places/covers.cpp.
std::string Grounds::look(Cover cover) const {
  const std::string texture = cover == Cover::Plain ? "" : xml(R"(texture="Data/ground/{}" )", nameOf(cover));
  if (!hasDays) return xml(R"(<material shader="Diffuse" {}/>)", texture);
  // The lights follow the same scaling about `center` as the meshes in `part`, or they would fall
  // beside what they light.
  return lights_.look(texture + R"(color="#ffffff00")", scale, at + center * (1 - scale));
}

// Day and night are alike at the beginning and the end of a day. Behind its end lies the night that lasts.
static constexpr const char* kDays =
    R"(<SkyBox sang="0 1, 0.36 1, 0.5 0.12, 0.7 0.12, 0.84 1, 1 1, 2 0.12"
  vang="0 0, 0.34 0, 0.43 1, 0.52 0, 0.7 0, 0.76 0.7, 0.84 0, 2 0"
  lightMap="0 0, 0.4 0, 0.5 1, 0.7 1, 0.8 0, 1 0, 2 1"
  colors="#ffffff, #ffffff, #ffffff, #ffe2c8, #dccbd8, #dccbd8, #ffe6d8, #ffffff, #ffffff, #dccbd8, #dccbd8"
  tColors="0, 0.1, 0.34, 0.43, 0.52, 0.7, 0.77, 0.84, 1, 1.1, 3" moon="{} {}"/>)";

std::string Grounds::sky() const {
  if (!hasDays) return "";
  if (areDaysShort) return R"(<SkyBoxDayNight cLDay="#ffffff" cLMidDay="#fff6ea" cLNight="#dce2ff"/>)";
  return xml(kDays, moon.x, moon.y);
}

void Grounds::addLook(AssetPack& pack) const {
  pack.setTemplate(look(), "look");
  // The picture holds the lights added up to now; later ones would be missing from it.
  if (hasDays) pack.add(lights_.picture(), "lights");
}

static std::string still(const std::string& model, const std::string& look, bool throwsShadows) {
  return xml("<Model file=\"{}\" node=\"mesh\" material=\"{}\" name=\"{}\"{}/>\n", model, look, model,
             throwsShadows ? "" : R"( shadows="false")");
}

std::string Grounds::addFloor(AssetPack& pack) {
  constexpr float kPicture = 96;  // wide
  std::string all;
  if (beams_.size() > 0) {  // of what is called like that, the client lets the opacity come with the night
    pack.add(modelOf(beams_.finish(), "mesh"), "beams");
    all +=
        R"(<Model file="beams" node="mesh" name="far_view" shadows="false"><material shader="Mirel/AlphaNoLight" color="#ffffff00"/></Model>)"
        "\n";
  }
  if (shadowless.size() > 0) {  // their shadows would be blots on the awnings
    pack.add(modelOf(shadowless.finish(), "mesh"), "shadowless");
    all += still("shadowless", "look", false);
  }
  if (paint.size() > 0) {
    pack.add(modelOf(paint.finish(), "mesh"), "paint");
    all += still("paint", "look", false);
  }
  for (auto& [cover, flat] : covered_) {
    const MeshPtr mesh = flat.finish();
    // Taken from the position in the place, so that pieces of one cover join without a seam. A
    // picture is 96 wide: the point x = 48, z = -96 gets (0.5, 1).
    for (const Vec3& each : mesh->positions) mesh->uvs.push_back(Vec2(each.x, -each.z) / kPicture);
    const std::string name = nameOf(cover);
    if (cover == Cover::Water) {  // the same sea everywhere, see content/places/coast.cpp
      pack.add(modelOf(mesh, "mesh"), name);
      all +=
          R"(<Model file="water" node="mesh" name="nuoc_bien" shadows="false"><material shader="Sea" texture="Data/water/sea"/><UVWaterSea t="0.008"/></Model>)"
          "\n";
      continue;
    }
    pack.add(modelOf(mesh, "mesh"), name);
    pack.setTemplate(look(cover), name + "Look");
    all += still(name, name + "Look", false);
  }
  return all;
}

// Near groups are appended to `things_` and far ones returned. So this runs once, before `things_`
// is written out.
std::string Grounds::addFarThings(AssetPack& pack) {
  std::string far;
  for (Group& each : groups_) {
    const std::string name = "things " + std::to_string(&each - &groups_.front());
    pack.add(modelOf(each.things.finish(), "mesh"), name);
    (each.isFar ? far : things_) += alone(name, "", each.isFar ? "" : kGivesWay);
  }
  return far;
}

std::string Grounds::addShade(AssetPack& pack, const Mesh& still) {
  if (!hasDays || map_ == maps::kOverview) return "";  // there the client hides the houses from afar
  shade_.add(still);
  const Image picture = shade_.picture();
  // Made from the finished picture, so all shade has to be in by now. With no shade on the ground
  // there is nothing to add.
  const MeshPtr dark = shade_.ground(picture);
  if (dark->positions.empty()) return "";
  pack.add(picture, "shade");
  pack.add(modelOf(dark, "mesh"), "shaded");
  return R"(<Model file="shaded" node="mesh" name="far_view" shadows="false"><material shader="Mirel/AlphaNoLight" texture="shade" color="#ffffff00"/></Model>)"
         "\n";
}

// --- The archive

std::string Grounds::part(const std::string& name, const std::string& inside) const {
  // Scaling happens about the origin; the shift makes `center` the fixed point. With a scale of
  // 0.5 and a centre at x = 100 it is 50, and 100 * 0.5 + 50 is 100 again.
  const Vec2 shift = center * (1 - scale);
  return xml("<Object name=\"{}\" scale=\"{}\" position=\"{} 0 {}\">\n{}</Object>\n", name, scale, shift.x,
             shift.y, inside);
}

Bytes Grounds::write(const std::string& asset) {
  AssetPack pack(asset.empty() ? std::to_string(map_) : asset);
  for (auto& [name, model] : models_)
    if (model.isAlone || !model.isJoined) pack.add(modelOf(model.mesh, "mesh"), name);
  // Before the template is put together, as it also completes `things_`.
  const std::string far = addFarThings(pack);
  const MeshPtr things = shape.finish();
  const bool hasShape = !things->positions.empty();
  if (hasShape) pack.add(modelOf(things, "mesh"), "shape");
  pack.addGrid(map_, grid());
  addLook(pack);
  std::string all = sky();
  // The box is 10 high with its middle at -5, so its top is at 0. It is twice as wide as the
  // place, so taps beyond the edge still meet ground.
  if (hasFloor)
    all += xml(
        R"(<Object name="ground" layer="Ground" tag="floor"><BoxCollider center="0 -5 0" size="{} 10 {}"/></Object>)"
        "\n",
        size_.x * 2, size_.y * 2);
  all += part("duong", addFloor(pack) + addShade(pack, *things) +
                           (hasShape ? still("shape", "look", !isIndoors) : "")) +
         part("nha", far) + part("cay", things_);  // the client joins all but the latter
  all += xml("<Object name=\"seats\" tag=\"sofa\" layer=\"Thing\">\n{}</Object>\n", seats_);
  all +=
      xml("<Object name=\"seatsForTwo\" tag=\"chairForward\" layer=\"Thing\">\n{}</Object>\n", seatsForTwo_);
  all += scale == 1 ? more_ : part("small", more_);
  pack.setTemplate(xml("<Object name=\"{}\">\n{}</Object>\n", pack.id(), all));
  return pack.write();
}

}  // namespace content
