#include "content/home/HousePlan.h"

#include <algorithm>
#include <cctype>

#include "client/base/myWriter.h"
#include "client/world/MapPath.h"

using namespace engine;

namespace content {

static int digit(char cell) { return cell >= '1' && cell <= '9' ? cell - '0' : 0; }

char AreaPlan::at(int column, int row) const {
  const bool isInside = row >= 0 && row < rows() && column >= 0 && column < columns();
  return isInside ? cells[size_t(row)][size_t(column)] : ' ';
}

int AreaPlan::room(int column, int row) const {
  if (at(column, row) == ' ') return 0;
  for (int far = 0; far < rows(); ++far)  // the nearest drawn one of the same column
    for (int each : {row - far, row + far})
      if (const int found = digit(at(column, each))) return found;
  return 0;
}

int AreaPlan::rooms() const {
  int most = 0;
  for (const std::string& row : cells)
    for (char cell : row) most = std::max(most, digit(cell));
  return most;
}

// Half a cell wide, and laid so that a cell's middle is the middle of one: a single free cell between things
// is then wide enough to walk through. What lies between two cells is free when one can step from each to the
// other.
Bytes AreaPlan::walkGrid(const std::vector<Vec3>& things) const {
  constexpr int kHalf = int(kCell) / 2;
  constexpr uint8_t kFree = MapPath::TRONG, kThing = MapPath::DO_VAT, kWall = MapPath::TUONG;
  const int wide = 2 * columns() + 3, deep = 2 * rows() + 3;
  myWriter out;
  out.writeByte(kHalf);
  out.writeShort(wide);
  out.writeShort(deep);
  // Where the client puts the map, less the cells outside it.
  out.writeShort(100 - kHalf * wide + kHalf + kHalf / 2);
  out.writeShort(-400 - kHalf - kHalf / 2);
  for (int z = 0; z < deep; ++z)
    for (int x = wide - 1; x >= 0; --x) {  // columns run against x
      // 2 is the middle of the first cell, 3 lies between it and the second.
      const int left = x / 2 - 1, right = (x + 1) / 2 - 1, back = z / 2 - 1, front = (z + 1) / 2 - 1;
      uint8_t kind = kFree;
      for (int row : {back, front})
        for (int column : {left, right}) {
          const char cell = at(column, row);
          const bool isDivided =
              room(column, row) != room(left, back) && (cell != '.' || at(left, back) != '.');
          if (cell == ' ' || isDivided) kind = kWall;
          if (isupper(cell)) kind = std::max(kind, kThing);
        }
      const Vec3 place{-kHalf * (x - 1), 0, kHalf * (z - 1)};
      const auto isHere = [&](Vec3 thing) { return glm::distance(thing, place) < kHalf / 2.f; };
      if (std::ranges::any_of(things, isHere)) kind = std::max(kind, kThing);
      out.writeByte(kind);
    }
  return out.takeData();
}

}  // namespace content
