// The houses of the world, as the client gets them.
#include <gtest/gtest.h>

#include <cctype>

#include "client/base/myReader.h"
#include "client/world/MapPath.h"
#include "content/Built.h"
#include "content/home/HousePlan.h"
#include "tests/engine/EngineTest.h"

using namespace engine;

namespace {

struct HousesTest : EngineTest {};

TEST_F(HousesTest, areSentWithAllTheirCells) {
  const Bytes bytes = content::Built().houseTypes();
  myReader in{BytesView(bytes)};
  ASSERT_EQ(in.ReadByte(), int(content::housePlans().size()));
  for (auto& house : content::housePlans()) {
    in.ReadByte();
    ASSERT_EQ(in.ReadByte(), 4);
    for (auto& area : house.areas) {
      SCOPED_TRACE(area.map);
      EXPECT_EQ(in.ReadShort(), area.map);
      for (int i = 0; i < 3; ++i) in.ReadShort();
      const int columns = in.ReadShort(), rows = in.ReadShort();
      for (int row = 0; row < rows; ++row) {
        ASSERT_EQ(int(area.cells[size_t(row)].size()), columns) << "row " << row;
        for (int column = 0; column < columns; ++column) {
          const int cell = in.ReadByte();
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
  const Vec3 corner(100, 0, -400);
  MapPath& grid = MapPath::gI();
  for (auto& house : content::housePlans())
    for (auto& area : house.areas) {
      SCOPED_TRACE(area.map);
      ASSERT_TRUE(grid.Init(area.walkGrid()));
      const Vec3 from = corner + area.middle(1, float(area.rows() - 1));
      for (int row = 0; row < area.rows(); ++row)
        for (int column = 0; column < area.columns(); ++column) {
          const Vec3 to = corner + area.middle(float(column), float(row));
          const bool isBuilt = std::isupper(area.at(column, row)) != 0;
          EXPECT_EQ(grid.FindIEnum(from, to).reaches, !isBuilt) << column << ", " << row;
        }
      grid.SetItem(0, 1, 1, 1);
      EXPECT_EQ(grid.GetType(corner + area.middle(0, 1)), MapPath::DO_VAT);
      EXPECT_TRUE(grid.FindIEnum(from, corner + area.middle(0, 0)).reaches);
    }
}

}  // namespace
