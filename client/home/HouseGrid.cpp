/*
 * Keeps which cells of a home's area are taken and finds where an object fits. setData copies the
 * room numbers and derives the walls from them; mark then adds or takes off kTaken on the floor or
 * on a wall. checkCanPutItem judges one anchor, while findNearFreePos and findNearFreeDir search
 * around one through nearest and fits. The marks of something that stands or hangs count against
 * itself, so they must be cleared, at the cell and direction they were set with, before it is
 * checked for another place.
 */
#include "client/home/HouseGrid.h"

#include <algorithm>
#include <cstdlib>

#include "client/data/tables/HouseItemTable.h"

using namespace engine;

// Room 3 becomes 13 under an object, and % kTaken gives 3 again. That needs room numbers from 1 to
// 9.
static constexpr int kTaken = 10;  // added to a room's number, and to a wall's direction

// --- Footprints

Cell Footprint::pivot(Cell anchor) const {
  // With w = 2, h = 3 and direction 1 the rectangle is 3 wide and 2 high; the anchor (4, 5) then
  // has its pivot at (4 + 3 - 1, 5) = (6, 5).
  const Cell shifts[] = {{0, 0}, {h - 1, 0}, {w - 1, h - 1}, {0, w - 1}};
  const Cell shift = shifts[direction & 3];
  return {anchor.x + shift.x, anchor.y + shift.y};
}

std::vector<Cell> Footprint::getListPosItem(Cell anchor) const {
  std::vector<Cell> cells;
  for (int row = 0; row < dirH(); ++row)
    for (int column = 0; column < dirW(); ++column) cells.push_back({anchor.x + column, anchor.y + row});
  return cells;
}

Footprint footprintOf(const HouseItemInfo& item) {
  constexpr int kWallHung = 10;
  const bool isCovering = item.tab == HouseItemInfo::TUONG || item.tab == HouseItemInfo::GACH;
  return {.w = item.w,
          .h = item.h,
          .kind = isCovering               ? Footprint::Covers
                  : item.type == kWallHung ? Footprint::Hangs
                                           : Footprint::Stands};
}

// --- In the world

Vec3 HouseGrid::toWorld(Cell cell) {
  return {xMap - float(wCell) * (float(cell.x) + 0.5f), 0, yMap + float(hCell) * (float(cell.y) + 0.5f)};
}

// Toward zero: less than a cell outside the corner still counts as its first one.
Cell HouseGrid::toCell(Vec3 point) { return {int((xMap - point.x) / wCell), int((point.z - yMap) / hCell)}; }

// --- An area

void HouseGrid::setData(const AreaInfo& area, bool isInside) {
  // The earlier marks go with the old cells, so objects must be marked after this. The walls have
  // to be derived before that, as a 13 beside a 3 would pass for another room.
  MapData = area.DataInfo;
  MapWallData.clear();
  if (!isInside) return;
  for (int row = 0; row < numHcell(); ++row) {
    auto& walls = MapWallData.emplace_back();
    for (int column = 0; column < numWcell(); ++column) walls.push_back(wallsAt(row, column));
  }
}

// Of a row or column of cells: at its ends and towards other rooms.
static int wallOf(int index, int count, bool isRoomBefore, bool isRoomBehind, int before, int behind) {
  // There is one wall for either axis: the edge of the area goes before a neighbouring room, and
  // with other rooms on both sides the one before wins.
  if (index == 0) return before;
  if (index + 1 == count) return behind;
  return isRoomBefore ? before : isRoomBehind ? behind : 0;
}

// A blocked cell beside has no wall.
HouseGrid::Walls HouseGrid::wallsAt(int row, int column) const {
  const int room = MapData[size_t(row)][size_t(column)];
  if (room == 0) return {};
  const auto isOther = [&](int y, int x) {
    const int beside = isInside({x, y}) ? MapData[size_t(y)][size_t(x)] : 0;
    return beside != 0 && beside != room;
  };
  // The numbers are 1 + direction: column 0 has 4, for direction 3, and the last row has 3, for
  // direction 2.
  return {wallOf(column, numWcell(), isOther(row, column - 1), isOther(row, column + 1), 4, 2),
          wallOf(row, numHcell(), isOther(row - 1, column), isOther(row + 1, column), 1, 3)};
}

bool HouseGrid::isInside(Cell cell) const {
  return cell.x >= 0 && cell.y >= 0 && cell.x < numWcell() && cell.y < numHcell();
}

int HouseGrid::checkCurrentRoomSelect(Cell cell) const {
  return isInside(cell) ? MapData[size_t(cell.y)][size_t(cell.x)] % kTaken - 1 : -1;
}

bool HouseGrid::isTaken(Cell cell) const {
  return isInside(cell) && MapData[size_t(cell.y)][size_t(cell.x)] > kTaken;
}

// --- What is taken

void HouseGrid::mark(const Footprint& item, bool isTaken) {
  for (const Cell cell : item.getListPosItem({item.x, item.y})) {
    if (!isInside(cell)) continue;
    if (item.kind != Footprint::Hangs) {
      int8_t& room = MapData[size_t(cell.y)][size_t(cell.x)];
      // Repeats change nothing: 13 is not raised to 23, and a blocked 0 stays 0.
      if (isTaken && room > 0 && room < kTaken)
        room += kTaken;
      else if (!isTaken && room > kTaken)
        room -= kTaken;
    } else if (!MapWallData.empty()) {
      Walls& walls = MapWallData[size_t(cell.y)][size_t(cell.x)];
      const int wall = 1 + item.direction, before = isTaken ? wall : wall + kTaken;
      const int after = isTaken ? wall + kTaken : wall;
      if (walls.x == before)
        walls.x = after;
      else if (walls.y == before)
        walls.y = after;
    }
  }
}

// Floor and walls are taken separately, so something can hang above a chair. The cell must be
// inside, as it is looked up directly.
bool HouseGrid::isFree(const Footprint& item, Cell cell) const {
  if (item.kind != Footprint::Hangs) {
    const int room = MapData[size_t(cell.y)][size_t(cell.x)];
    return room > 0 && room <= kTaken;
  }
  if (MapWallData.empty()) return false;
  const Walls walls = MapWallData[size_t(cell.y)][size_t(cell.x)];
  return walls.x == 1 + item.direction || walls.y == 1 + item.direction;
}

bool HouseGrid::checkCanPutItem(const Footprint& item, Cell anchor) const {
  if (item.kind == Footprint::Covers) return checkCurrentRoomSelect(anchor) >= 0;
  const int room = checkCurrentRoomSelect(anchor);
  return std::ranges::all_of(item.getListPosItem(anchor), [&](Cell cell) {
    return isInside(cell) && isFree(item, cell) && checkCurrentRoomSelect(cell) == room;
  });
}

// --- A free place

// As for a check, but something that hangs keeps either above free floor or above other things.
bool HouseGrid::fits(const Footprint& item, Cell anchor) const {
  // No bounds are checked here: nearest offers anchors whose whole rectangle is inside.
  const int room = MapData[size_t(anchor.y)][size_t(anchor.x)];
  return std::ranges::all_of(item.getListPosItem(anchor), [&](Cell cell) {
    return isFree(item, cell) && MapData[size_t(cell.y)][size_t(cell.x)] == room;
  });
}

static int distance(Cell a, Cell b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y); }

std::optional<Cell> HouseGrid::nearest(const Footprint& item, Cell near, Cell to, bool findFullMap) const {
  const int W = item.dirW(), H = item.dirH();
  // With 10 columns and W = 3 the last anchor is column 7. An object larger than the area gets a
  // last below 0, and the loops find nothing.
  Cell first{0, 0}, last{numWcell() - W, numHcell() - H};
  if (!findFullMap) {
    first = {std::max(0, near.x - (W / 2 + 2)), std::max(0, near.y - (H / 2 + 2))};
    last = {std::min(last.x, near.x + W + 1), std::min(last.y, near.y + H + 1)};
  }
  std::optional<Cell> best;
  for (int row = first.y; row <= last.y; ++row)
    for (int column = first.x; column <= last.x; ++column) {
      const Cell cell{column, row};
      // `near` is tested even when something as close to `to` was found, as it wins outright;
      // among equals the first in row order stays.
      if (best && cell != near && distance(cell, to) >= distance(*best, to)) continue;
      if (!fits(item, cell)) continue;
      if (cell == near) return cell;
      best = cell;
    }
  return best;
}

std::optional<HouseGrid::Spot> HouseGrid::findNearFreePos(const Footprint& item, Cell near,
                                                          bool findFullMap) const {
  const auto found = nearest(item, near, near, findFullMap);
  if (found == near) return Spot{near};
  const int otherWay = item.direction % 2 == 0 ? 1 : 0;
  const auto turned = findNearFreeDir(item, otherWay, near, false);
  // At equal distance the object keeps its direction.
  if (turned && (!found || distance(turned->cell, near) < distance(*found, near))) return turned;
  return found ? std::optional(Spot{*found}) : std::nullopt;
}

std::optional<HouseGrid::Spot> HouseGrid::findNearFreeDir(Footprint item, int dir, Cell near,
                                                          bool findFullMap) const {
  item.direction = dir < 4 ? dir : 0;
  // Aims the middle rather than the anchor at `near`: 3 wide and 2 high at (10, 10) aims for the
  // anchor (9, 9).
  const auto found = nearest(item, near, {near.x - item.dirW() / 2, near.y - item.dirH() / 2}, findFullMap);
  return found ? std::optional(Spot{*found, item.direction}) : std::nullopt;
}
