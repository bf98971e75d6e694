// The houses of the world, as the client gets them.
#include <gtest/gtest.h>

#include <algorithm>
#include <cctype>
#include <set>

#include "client/base/myReader.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/data/tables/files.h"
#include "client/home/HouseGrid.h"
#include "client/world/MapPath.h"
#include "content/Built.h"
#include "content/home/HousePlan.h"
#include "content/home/firstFurniture.h"
#include "tests/engine/EngineTest.h"

using namespace engine;

namespace {

struct HousesTest : EngineTest {};

const Vec3 kCorner(100, 0, -400);  // where the client puts the maps

// Reads the bytes in the order in which the client takes them: the number of houses, then for each
// house a byte and its four areas, and for each area four map numbers, its columns and rows, and a
// byte for each cell, row by row. One value too many or too few shifts everything after it.
TEST_F(HousesTest, areSentWithAllTheirCells) {
  const content::Built built;
  // Kept in a variable because the reader gets just a view of the bytes.
  const Bytes bytes = built.houseTypes();
  myReader in{BytesView(bytes)};
  ASSERT_EQ(in.ReadByte(), int(content::housePlans().size()));
  for (auto& house : content::housePlans()) {
    in.ReadByte();
    ASSERT_EQ(in.ReadByte(), 4);
    for (auto& area : house.areas) {
      SCOPED_TRACE(area.map);
      // Each area names itself and the outside of its house, both by day and at night, and each of
      // these numbers needs a model among the assets.
      for (int wanted :
           {area.map, area.map + content::kAtNight, house.outside, house.outside + content::kAtNight}) {
        EXPECT_EQ(in.ReadShort(), wanted);
        EXPECT_TRUE(built.assets().find(AssetKind::HouseModel, std::to_string(wanted)));
      }
      const int columns = in.ReadShort(), rows = in.ReadShort();
      for (int row = 0; row < rows; ++row) {
        // Has to hold before the cells are read, as the loop below asks the plan for every column
        // of this row.
        ASSERT_EQ(int(area.cells[size_t(row)].size()), columns) << "row " << row;
        for (int column = 0; column < columns; ++column) {
          const int cell = in.ReadByte();
          // A cell of 0 belongs to no room and isn't compared.
          if (cell) {
            EXPECT_EQ(cell, area.room(column, row));
          }
        }
      }
    }
  }
  EXPECT_EQ(in.available(), 0u);
}

// Somebody who comes in gets everywhere, and walks around what is put there.
TEST_F(HousesTest, canBeWalkedThrough) {
  // There is one grid for the whole program, so Init has to come first for each area, or the ways
  // would be sought in the area before.
  MapPath& grid = MapPath::gI();
  for (auto& house : content::housePlans())
    for (auto& area : house.areas) {
      SCOPED_TRACE(area.map);
      ASSERT_TRUE(grid.Init(area.walkGrid()));
      // The way begins in the second column of the last row.
      const Vec3 from = kCorner + area.middle(1, float(area.rows() - 1));
      for (int row = 0; row < area.rows(); ++row)
        for (int column = 0; column < area.columns(); ++column) {
          const Vec3 to = kCorner + area.middle(float(column), float(row));
          // Capital letters in the plan are cells that are built on. These must not be reached,
          // and all the others must be.
          const bool isBuilt = std::isupper(area.at(column, row)) != 0;
          EXPECT_EQ(grid.FindIEnum(from, to).reaches, !isBuilt) << column << ", " << row;
        }
      // Puts a thing of one cell at column 0, row 1. That cell then counts as occupied, and the
      // corner above it still has to be reached by a way around it.
      grid.SetItem(0, 1, 1, 1);
      EXPECT_EQ(grid.GetType(kCorner + area.middle(0, 1)), MapPath::DO_VAT);
      EXPECT_TRUE(grid.FindIEnum(from, kCorner + area.middle(0, 0)).reaches);
    }
}

// From before a door one gets to every cell on which nothing stands.
void expectWaysBetweenThings(const content::AreaPlan& area) {
  // Works on the grid as the caller left it, so the area has to be loaded and its furniture set
  // before.
  std::vector<Vec3> free;
  Vec3 door(0);
  for (int row = 0; row < area.rows(); ++row)
    for (int column = 0; column < area.columns(); ++column) {
      const Vec3 place = kCorner + area.middle(float(column), float(row));
      if (MapPath::gI().GetType(place) == MapPath::TRONG) free.push_back(place);
      // Small letters mark doors. If there are several, the last one in reading order is where the
      // ways begin.
      if (std::islower(area.at(column, row))) door = place;
    }
  for (const Vec3 place : free)
    EXPECT_TRUE(MapPath::gI().FindIEnum(door, place).reaches) << place.x << ", " << place.z;
}

// Everything stands in one room, on free cells, or hangs on a wall, and leaves ways to all others.
TEST_F(HousesTest, areFurnishedAsTheirOwnersCould) {
  const auto file = readTable<HouseItemTable::File>(content::Built().table(TableId::HouseItems));
  MapPath& grid = MapPath::gI();
  for (int house = 0; house < int(content::housePlans().size()); ++house)
    for (int number = 0; number < 4; ++number) {
      const content::AreaPlan& area = content::housePlans()[size_t(house)].areas[size_t(number)];
      // The cells in use in this area, shared by furniture and plots, so that a plot can't lie
      // under a chair either.
      std::set<std::pair<int, int>> taken;
      ASSERT_TRUE(grid.Init(area.walkGrid()));
      for (const content::FirstPiece& piece : content::firstFurniture(house, number)) {
        SCOPED_TRACE(std::to_string(piece.id) + " on map " + std::to_string(area.map));
        // Area 0 is the outside of the house and takes its furniture from another list than the
        // three others.
        const auto& all = number ? file.inside : file.outside;
        const auto found = std::ranges::find(all, piece.id, &HouseItemInfo::IDInfo);
        ASSERT_NE(found, all.end());
        const bool isTurned = piece.direction % 2, isOnWall = found->type == 10;
        // An odd direction is a quarter turn, which swaps the sides: a thing of 3 by 1 in
        // direction 1 covers one column and three rows.
        const int w = isTurned ? found->h : found->w, h = isTurned ? found->w : found->h;
        // The step from a cell to the one behind it, by direction. A thing on a wall at 4, 2 in
        // direction 1 is checked against 5, 2, which has to belong to another room, since a wall
        // is where the room ends.
        const int back[4][2]{{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
        for (int x = piece.x; x < piece.x + w; ++x)
          for (int y = piece.y; y < piece.y + h; ++y) {
            EXPECT_TRUE(std::isdigit(area.at(x, y))) << x << ", " << y;
            EXPECT_EQ(area.room(x, y), area.room(piece.x, piece.y));
            const auto [column, row] = back[piece.direction];
            // What hangs on a wall takes no floor, so furniture may stand below it.
            if (isOnWall)
              EXPECT_NE(area.room(x + column, y + row), area.room(x, y));
            else
              EXPECT_TRUE(taken.emplace(x, y).second) << x << ", " << y;
          }
        // Things of other kinds still use up their cells in taken, but one can walk over them, so
        // the grid isn't told.
        if (footprintOf(*found).kind == Footprint::Stands) grid.SetItem(piece.x, piece.y, w, h);
      }
      expectWaysBetweenThings(area);
      if (number > 0) continue;
      for (const content::FirstPlot& plot : content::firstPlots(house)) {
        EXPECT_TRUE(std::isdigit(area.at(plot.x, plot.y))) << plot.x << ", " << plot.y;
        EXPECT_TRUE(taken.emplace(plot.x, plot.y).second) << plot.x << ", " << plot.y;
      }
    }
}

}  // namespace
