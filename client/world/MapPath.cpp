/*
 * Reads a grid of cells from a map file, marks furniture in it and finds ways through it. Init
 * fills the grid and keeps a bare copy, from which clearItems undoes what SetItem and setItemMap
 * have closed. Positions are turned into cell indexes, row times width plus column, with -1 for
 * outside. FindIEnum first moves both ends to open cells, then tries the straight line, and
 * searches only if that is blocked. nearestFree uses the same search to pick a substitute for a
 * goal that can't be reached.
 */
#include "client/world/MapPath.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "client/base/Res.h"
#include "client/base/myReader.h"
#include "engine/physics/Collider.h"

using namespace engine;

static constexpr int kMostSteps = 2'500'000;  // of one search

// Relies on the order of the kinds: a new one that can be walked on has to be numbered below
// DO_VAT. OUT is above them, so a cell outside counts as closed.
static bool isWalkable(uint8_t kind) { return kind <= MapPath::DO_BOI; }

// --- The grid

bool MapPath::Init(int mapIndex) { return Init(Res::ReadFile("/map" + std::to_string(mapIndex))); }

bool MapPath::Init(const std::optional<Bytes>& data) {
  // One byte for the cell size and four shorts of two bytes each: 1 + 4 * 2 = 9.
  constexpr size_t kHeader = 9;
  // Cleared before any check, so a failed load leaves the old cells in place but no longer ready.
  ready = false;
  if (!data || data->size() < kHeader) return false;
  myReader in{BytesView(*data)};
  const int size = in.ReadByte(), width = in.ReadShort(), height = in.ReadShort();
  const int x = in.ReadShort(), y = in.ReadShort();
  if (size < 1 || width < 1 || height < 1 || in.available() < size_t(width) * size_t(height)) return false;
  size_ = float(size);
  width_ = width;
  height_ = height;
  offset_x_ = float(x);
  offset_y_ = float(y);
  const BytesView cells = in.ReadView(int64_t(width) * height);
  map_.assign(cells.begin(), cells.end());
  // The outer cells become walls whatever the file says. search() steps to neighbours without a
  // range check and relies on this: in a grid 10 wide, one step right of cell 19 would be cell 20,
  // at the start of the next row.
  for (int i = 0; i < height; ++i) map_[size_t(i * width)] = map_[size_t((i + 1) * width - 1)] = TUONG;
  std::fill_n(map_.begin(), width, TUONG);
  std::fill_n(map_.end() - width, width, TUONG);
  // Copied after the walls are set, so that clearItems brings back the closed border as well.
  bare_ = map_;
  return ready = true;
}

// Toward zero: what lies less than a cell before the first one counts as in it.
static int place(float cells, int count) { return cells > -1 && cells < float(count) ? int(cells) : -1; }

// With cells of 16 and an offset of 0, x = 40 gives 2.5 and so column 2; x = -8 gives -0.5 and
// still column 0.
int MapPath::column(float x) const { return place((x - offset_x_) / size_, width_); }
int MapPath::row(float z) const { return place((z - offset_y_) / size_, height_); }

int MapPath::cell(Vec3 pos) const {
  const int i = row(pos.z), j = column(pos.x);
  return i < 0 || j < 0 ? -1 : i * width_ + j;
}

uint8_t MapPath::GetType(Vec3 pos) const { return at(cell(pos)); }

bool MapPath::CheckClear(Vec3 from, Vec3 to, uint8_t most) const {
  const Vec3 way = to - from;
  const float cells = std::max(std::abs(way.x), std::abs(way.z)) / size_;
  for (float k = 0; k < cells; ++k)
    if (GetType(from + way * (k / cells)) > most) return false;
  return true;
}

Vec3 MapPath::centre(int cell) const {
  return {offset_x_ + (float(cell % width_) + 0.5f) * size_, 0,
          offset_y_ + (float(cell / width_) + 0.5f) * size_};
}

// Among all that can be reached. What lies on this side of a pond is preferred a little.
Vec3 MapPath::nearestFree(Vec3 from, Vec3 to) const {
  constexpr float kWay = 0.25f;
  // No start means there is no usable grid, or nothing open around the player; the goal is then
  // handed back unchanged.
  const int start = ready ? beside(cell(from)) : -1, goal = cell(to);
  if (start < 0) return to;
  if (isWalkable(at(goal)) && CheckClear(from, to)) return to;
  // A goal outside the grid is -1, which no cell equals, so the search runs on through all that
  // can be reached.
  const Search found = search(start, goal);
  if (found.reaches) return to;
  // A quarter of the distance from the start is added: a place 4 from the goal and 20 from the
  // start costs 9 and beats one that is 3 and 28 away, which costs 10.
  const auto cost = [&](Vec3 at) { return glm::distance(at, to) + kWay * glm::distance(at, from); };
  Vec3 best = start == cell(from) ? from : centre(start);
  best.y = to.y;
  for (const int each : found.cells) {
    Vec3 place = centre(each);
    place.y = to.y;
    if (cost(place) < cost(best)) best = place;
  }
  return best;
}

// --- What stands on it

void MapPath::block(int row, int column) {
  // Cells beyond the grid are dropped, so a rectangle may hang over its edge. The last row and
  // column can turn from wall to thing, which is just as closed to the search.
  if (row > 0 && column > 0 && row < height_ && column < width_) map_[size_t(row * width_ + column)] = DO_VAT;
}

void MapPath::clearItems() { map_ = bare_; }

// One step of the house's grid is 16 units, and columns fall as x rises. Twice the size plus one
// cells are closed: furniture of 2 by 1 takes 5 columns and 3 rows.
void MapPath::SetItem(int x, int y, int dirW, int dirH) {
  if (map_.empty() || dirH < 1) return;
  const int first = int((16 * float(y) - 392 - offset_y_) / size_) - 1;
  const int left = int((92 - 16 * float(x) - offset_x_) / size_) + 1;
  for (int i = 0; i < 2 * dirH + 1; ++i)
    for (int j = 0; j < 2 * dirW + 1; ++j) block(first + i, left - j);
}

void MapPath::setItemMap(const BoxCollider& box, Vec3 position) {
  const int middle = row(position.z), center = column(position.x);
  if (middle < 0 || center < 0) return;
  // A side of 2.5 gives 4 cells, one of 0.5 or less gives none. The upper limit keeps a huge box
  // from looping far past the grid.
  const auto cells = [](float size, int most) {
    return int(std::clamp(std::ceil(2 * size - 1), 0.f, float(most)));
  };
  const int rows = cells(box.size().z, height_), columns = cells(box.size().x, width_);
  for (int i = 0; i < rows; ++i)
    for (int j = 0; j < columns; ++j) block(middle - rows / 2 + i, center + columns / 2 - j);
}

// --- Ways

MapPath::Way MapPath::FindIEnum(Vec3 from, Vec3 to) const {
  const int start = cell(from), goal = cell(to);
  const bool reaches = !ready || isWalkable(at(goal));
  // Without a grid, or with either end in a wall or outside, the way is simply straight. Things
  // are let through, since beside() can lead out of them.
  if (!ready || at(start) > DO_VAT || at(goal) > DO_VAT) return {{from, to}, reaches};
  const int first = beside(start), last = beside(goal);
  if (first < 0 || last < 0 || first == last) return {{from, to}, reaches};

  const Vec3 out = first == start ? from : centre(first), in = last == goal ? to : centre(last);
  std::vector<Vec3> points{out, in};
  if (!CheckClear(out, in)) {
    const Search found = search(first, last);
    // An open goal that is cut off gives no points at all. One inside a thing still gives the
    // straight line, marked as not reaching.
    if (!found.reaches) return reaches ? Way{{}, false} : Way{{from, to}, false};
    points = thin(found, first, in);
    // The searched points leave out the first cell. Who starts inside a thing needs its centre, or
    // the way would skip the place where it comes out.
    if (first != start) points.insert(points.begin(), out);
  }
  if (last != goal) points.push_back(to);
  return {points, reaches};
}

// The nearest open cell around whatever takes up this one; itself, if that is nothing. None of a gap from
// which no way leads on, if there are others.
int MapPath::beside(int from) const {
  if (from < 0 || isWalkable(at(from))) return from;
  std::vector<bool> isKnown(map_.size());
  std::vector<int> closed{from}, open;
  for (size_t next = 0; next < closed.size(); ++next)
    for (const int step : {1, -1, width_, -width_}) {
      // Spreads through connected cells of the same kind, so a whole table is crossed and the open
      // cells along its rim are gathered.
      const int found = closed[next] + step;
      if (found < 0 || size_t(found) >= map_.size() || isKnown[size_t(found)]) continue;
      isKnown[size_t(found)] = true;
      if (at(found) == at(from)) closed.push_back(found);
      if (isWalkable(at(found))) open.push_back(found);
    }
  std::ranges::stable_sort(open, {}, [&](int each) { return glm::distance(centre(each), centre(from)); });
  std::vector<bool> isReached(map_.size());  // from an earlier one
  int best = -1;
  size_t most = 0;
  // Each separate area is searched once, from its nearest cell. A larger area wins and a tie keeps
  // the nearer: a gap of 3 cells loses to a room of 400 behind it.
  for (const int each : open) {
    if (isReached[size_t(each)]) continue;
    const Search around = search(each, -1);
    for (const int other : around.cells) isReached[size_t(other)] = true;
    if (best < 0 || around.cells.size() > most) best = each, most = around.cells.size();
  }
  return best;
}

// The index is the number that search() stores for a cell and thin() takes back, so both depend on
// this order: 1 to 4 straight, 5 to 8 diagonal, 0 unused.
std::array<int, 9> MapPath::allSteps() const {
  return {0, width_, -width_, 1, -1, width_ + 1, width_ - 1, -width_ + 1, -width_ - 1};
}

// Breadth first, each cell reached once: from the neighbour that offered it first. The order of the eight
// neighbours decides between ways of the same length.
MapPath::Search MapPath::search(int start, int goal) const {
  constexpr uint8_t kNew = 0, kThing = 9, kBlocked = 10;  // 1 to 8: reached by that step
  Search found{{}, std::vector<uint8_t>(map_.size())};
  auto& [queue, reached, reaches] = found;
  for (size_t i = 0; i < map_.size(); ++i)
    reached[i] = isWalkable(map_[i]) ? kNew : map_[i] == DO_VAT ? kThing : kBlocked;

  const auto steps = allSteps();
  queue.reserve(map_.size() + 1);
  const auto offer = [&](int from, uint8_t step) {
    const int to = from + steps[step];
    if (reached[size_t(to)] != kNew) return;
    reached[size_t(to)] = step;
    queue.push_back(to);
  };

  int current = start;
  // Goes on until the goal is taken from the queue or the queue runs out. A diagonal counts as one
  // step like a straight one, so the way is the shortest in steps, not in length.
  for (size_t next = 0; current != goal; current = queue[next++]) {
    if (queue.size() >= size_t(kMostSteps)) return found;
    // Things bar the steps past their corners; walls don't.
    const auto isFree = [&](uint8_t step) { return reached[size_t(current + steps[step])] != kThing; };
    const bool up = isFree(1), down = isFree(2), right = isFree(3), left = isFree(4);
    for (const uint8_t step : {1, 2, 3, 4}) offer(current, step);
    if (up && right) offer(current, 5);
    if (up && left) offer(current, 6);
    if (down && right) offer(current, 7);
    if (down && left) offer(current, 8);
    if (next == queue.size()) return found;
  }
  reaches = true;
  return found;
}

// Every second cell will do.
std::vector<Vec3> MapPath::thin(const Search& found, int start, Vec3 to) const {
  // Walks back from the goal by undoing each stored step, which ends only if the search reached
  // it. Of a route of 6 cells, indexes 4 and 2 are kept; the exact goal then stands in for the
  // centre of its cell, index 0.
  const auto steps = allSteps();
  std::vector<int> route;
  for (int current = cell(to); current != start; current -= steps[found.steps[size_t(current)]])
    route.push_back(current);
  std::vector<Vec3> points;
  for (int i = int(route.size()) - 2; i >= 1; i -= 2) points.push_back(centre(route[size_t(i)]));
  points.push_back(to);
  return points;
}
