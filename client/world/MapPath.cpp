#include "client/world/MapPath.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "client/base/Res.h"
#include "client/base/myReader.h"
#include "engine/physics/Collider.h"

using namespace engine;

static constexpr int kMostSteps = 2'500'000;  // of one search

static bool isWalkable(uint8_t kind) { return kind <= MapPath::DO_BOI; }

// --- The grid

bool MapPath::Init(int mapIndex) { return Init(Res::ReadFile("/map" + std::to_string(mapIndex))); }

bool MapPath::Init(const std::optional<Bytes>& data) {
  constexpr size_t kHeader = 9;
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
  for (int i = 0; i < height; ++i) map_[size_t(i * width)] = map_[size_t((i + 1) * width - 1)] = TUONG;
  std::fill_n(map_.begin(), width, TUONG);
  std::fill_n(map_.end() - width, width, TUONG);
  bare_ = map_;
  return ready = true;
}

// Toward zero: what lies less than a cell before the first one counts as in it.
static int place(float cells, int count) { return cells > -1 && cells < float(count) ? int(cells) : -1; }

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

// Among all that can be reached. What lies on this side of a pond is preferred a little.
Vec3 MapPath::nearestFree(Vec3 from, Vec3 to) const {
  constexpr float kWay = 0.25f;
  if (!ready || isWalkable(GetType(to)) || cell(from) < 0) return to;
  const auto centre = [this, &to](int cell) {
    return Vec3(offset_x_ + (float(cell % width_) + 0.5f) * size_, to.y,
                offset_y_ + (float(cell / width_) + 0.5f) * size_);
  };
  const auto cost = [&](Vec3 at) { return glm::distance(at, to) + kWay * glm::distance(at, from); };
  Vec3 best(from.x, to.y, from.z);
  std::vector<int> reached{cell(from)};
  std::vector<bool> isKnown(map_.size());
  for (size_t next = 0; next < reached.size(); ++next)
    for (const int step : {1, -1, width_, -width_}) {
      const int found = reached[next] + step;
      if (found < 0 || size_t(found) >= map_.size() || isKnown[size_t(found)] || !isWalkable(at(found)))
        continue;
      isKnown[size_t(found)] = true;
      reached.push_back(found);
      if (cost(centre(found)) < cost(best)) best = centre(found);
    }
  return best;
}

// --- What stands on it

void MapPath::block(int row, int column) {
  if (row > 0 && column > 0 && row < height_ && column < width_) map_[size_t(row * width_ + column)] = DO_VAT;
}

void MapPath::clearItems() { map_ = bare_; }

void MapPath::SetItem(int x, int y, int dirW, int dirH) {
  if (map_.empty() || dirH < 1) return;
  const int first = int((16 * float(y) - 392 - offset_y_) / size_);
  const int left = int((92 - 16 * float(x) - offset_x_) / size_);
  for (int i = 0; i < 2 * dirH - 1; ++i)
    for (int j = 0; j < 2 * dirW - 1; ++j) block(first + i, left - j);
}

void MapPath::setItemMap(const BoxCollider& box, Vec3 position) {
  const int middle = row(position.z), center = column(position.x);
  if (middle < 0 || center < 0) return;
  const auto cells = [](float size, int most) {
    return int(std::clamp(std::ceil(2 * size - 1), 0.f, float(most)));
  };
  const int rows = cells(box.size().z, height_), columns = cells(box.size().x, width_);
  for (int i = 0; i < rows; ++i)
    for (int j = 0; j < columns; ++j) block(middle - rows / 2 + i, center + columns / 2 - j);
}

// --- Ways

MapPath::Way MapPath::FindIEnum(Vec3 from, Vec3 to) const {
  if (!ready) return {{from, to}};
  const int start = cell(from), goal = cell(to);
  if (!isWalkable(at(goal))) return {{from, to}, false};
  if (!isWalkable(at(start)) || CheckClear(from, to)) return {{from, to}};
  const std::vector<int> route = search(start, goal);
  if (route.empty()) return {{}, false};
  return {thin(route, to)};
}

// Breadth first, each cell reached once: from the neighbour that offered it first. The order of the eight
// neighbours decides between ways of the same length.
std::vector<int> MapPath::search(int start, int goal) const {
  constexpr uint8_t kNew = 0, kThing = 9, kBlocked = 10;  // 1 to 8: reached by that step
  std::vector<uint8_t> reached(map_.size());
  for (size_t i = 0; i < map_.size(); ++i)
    reached[i] = isWalkable(map_[i]) ? kNew : map_[i] == DO_VAT ? kThing : kBlocked;

  const std::array<int, 9> steps{0, width_, -width_, 1, -1, width_ + 1, width_ - 1, -width_ + 1, -width_ - 1};
  std::vector<int> queue;
  queue.reserve(map_.size() + 1);
  const auto offer = [&](int from, uint8_t step) {
    const int to = from + steps[step];
    if (reached[size_t(to)] != kNew) return;
    reached[size_t(to)] = step;
    queue.push_back(to);
  };

  int current = start;
  for (size_t next = 0; current != goal; current = queue[next++]) {
    if (queue.size() >= size_t(kMostSteps)) return {};
    // Things bar the steps past their corners; walls don't.
    const auto isFree = [&](uint8_t step) { return reached[size_t(current + steps[step])] != kThing; };
    const bool up = isFree(1), down = isFree(2), right = isFree(3), left = isFree(4);
    for (const uint8_t step : {1, 2, 3, 4}) offer(current, step);
    if (up && right) offer(current, 5);
    if (up && left) offer(current, 6);
    if (down && right) offer(current, 7);
    if (down && left) offer(current, 8);
    if (next == queue.size()) return {};
  }

  std::vector<int> route;
  for (; current != start; current -= steps[reached[size_t(current)]]) route.push_back(current);
  return route;
}

// Every second cell will do.
std::vector<Vec3> MapPath::thin(const std::vector<int>& route, Vec3 to) const {
  std::vector<Vec3> points;
  for (int i = int(route.size()) - 2; i >= 1; i -= 2) {
    const int cell = route[size_t(i)];
    points.emplace_back(offset_x_ + (float(cell % width_) + 0.5f) * size_, 0,
                        offset_y_ + (float(cell / width_) + 0.5f) * size_);
  }
  points.push_back(to);
  return points;
}
