/*
 * Checks the grid on which furniture is placed: how cells map to the world, which cells a turned
 * thing takes, where it fits, and where the nearest free place is. Tests fill a grid with setData,
 * occupy cells with setPosItemToMap and then ask about another thing. The last test goes a
 * different way: it sends a message through the handler and looks at what the list of houses
 * holds.
 */
#include "client/home/HouseGrid.h"

#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "engine/core/log.h"
#include "tests/client/Device.h"
#include "tests/client/bytes.h"

namespace {

constexpr auto kStands = Footprint::Stands, kHangs = Footprint::Hangs, kCovers = Footprint::Covers;

// Two rooms beside each other, and a corner where nothing may stand.
HouseGrid rooms() {
  HouseGrid grid;
  // Each inner list is a row. Equal numbers make one room, and the 0 in column 0 of row 3 is the
  // blocked corner.
  grid.setData({.DataInfo = {{1, 1, 1, 2, 2}, {1, 1, 1, 2, 2}, {1, 1, 1, 2, 2}, {0, 1, 1, 2, 2}}}, true);
  return grid;
}

TEST(HouseGrid, countsFromTheCornerOfTheHouse) {
  EXPECT_EQ(HouseGrid::toWorld({0, 0}), engine::Vec3(92, 0, -392));
  // A cell is 16 wide; columns run against x and rows along z: 92 - 2 * 16 = 60 and -392 + 3 * 16
  // = -344.
  EXPECT_EQ(HouseGrid::toWorld({2, 3}), engine::Vec3(60, 0, -344));
  EXPECT_EQ(HouseGrid::toCell({61, 7, -350}), (Cell{2, 3}));
  EXPECT_EQ(HouseGrid::toCell({108, 0, -410}), (Cell{0, 0})) << "less than a cell outside";
}

TEST(HouseGrid, thingsTurnAboutTheirFirstCell) {
  // The corner that was first moves around the area, though the area itself still starts at {5,
  // 5}.
  const Cell pivots[]{{5, 5}, {7, 5}, {6, 7}, {5, 6}};
  for (int turn = 0; turn < 4; ++turn) {
    const Footprint item{.x = 5, .y = 5, .w = 2, .h = 3, .direction = turn};
    EXPECT_EQ(item.pivot(), pivots[turn]) << turn;
    const auto cells = item.getListPosItem({5, 5});
    EXPECT_EQ(cells.size(), 6u);
    // An odd turn swaps width and height: 3 x 2 cells from {5, 5} end at {7, 6} instead of {6, 7}.
    EXPECT_EQ(cells.back(), (turn % 2 ? Cell{7, 6} : Cell{6, 7})) << turn;
  }
}

TEST(HouseGrid, saysWhereThingsFit) {
  HouseGrid grid = rooms();
  grid.setPosItemToMap({.x = 1, .y = 1});
  struct Case {
    const char* what;
    Footprint item;
    Cell at;
    bool fits;
  };
  // A thing has to lie in one room: two wide from column 2 would reach into column 3, which is the
  // other one. What hangs needs a wall on the side its direction names, 0 back, 1 right, 2 front,
  // 3 left; the next room counts as a wall, a blocked cell does not.
  const Case cases[]{
      {"free floor", {}, {0, 0}, true},
      {"blocked floor", {}, {0, 3}, false},
      {"taken floor", {}, {1, 1}, false},
      {"outside", {}, {5, 0}, false},
      {"before the first column", {}, {-1, 0}, false},
      {"across two rooms", {.w = 2}, {2, 0}, false},
      {"within one room", {.w = 2}, {3, 0}, true},
      {"a covering over things", {.kind = kCovers}, {1, 1}, true},
      {"a covering of nothing", {.kind = kCovers}, {0, 3}, false},
      {"at the back wall", {.kind = kHangs}, {1, 0}, true},
      {"at no wall", {.kind = kHangs}, {1, 1}, false},
      {"at the left wall", {.direction = 3, .kind = kHangs}, {0, 1}, true},
      {"at the left wall, turned away", {.direction = 1, .kind = kHangs}, {0, 1}, false},
      {"at the wall between the rooms", {.direction = 1, .kind = kHangs}, {2, 1}, true},
      {"beside a blocked cell", {.direction = 2, .kind = kHangs}, {0, 2}, false},
  };
  for (const Case& each : cases) EXPECT_EQ(grid.checkCanPutItem(each.item, each.at), each.fits) << each.what;

  // In a corner there are two walls for two things, above whatever stands there.
  grid.setPosItemToMap({});
  const Footprint atLeft{.direction = 3, .kind = kHangs}, atBack{.kind = kHangs};
  grid.setPosItemToMap(atLeft);
  EXPECT_FALSE(grid.checkCanPutItem(atLeft, {0, 0}));
  EXPECT_TRUE(grid.checkCanPutItem(atBack, {0, 0}));
  grid.clearPosItemOnMap(atLeft);
  EXPECT_TRUE(grid.checkCanPutItem(atLeft, {0, 0}));
  grid.clearPosItemOnMap({});
  EXPECT_TRUE(grid.checkCanPutItem({}, {0, 0}));
}

TEST(HouseGrid, findsTheNearestFreePlace) {
  HouseGrid grid;
  grid.setData({.DataInfo = std::vector(9, std::vector<int8_t>(9, 1))}, false);
  const Footprint sofa{.w = 2};
  EXPECT_EQ(grid.findNearFreePos(sofa, {4, 4}, false)->cell, (Cell{4, 4}));
  grid.setPosItemToMap({.x = 4, .y = 4});
  const auto beside = grid.findNearFreePos(sofa, {4, 4}, false);
  EXPECT_EQ(beside->cell, (Cell{4, 3})) << "of two at the same distance the first one";
  // -1 says that it fits without turning.
  EXPECT_EQ(beside->direction, -1);

  // Only a narrow gap is left: it has to turn.
  for (int row = 0; row < 9; ++row)
    for (int column = 0; column < 9; ++column)
      if (column != 5 || row < 3 || row > 5) grid.setPosItemToMap({.x = column, .y = row});
  // Rows 3 to 5 of column 5 are free, so turned by 1 the sofa takes rows 4 and 5.
  const auto turned = grid.findNearFreePos(sofa, {5, 4}, false);
  ASSERT_TRUE(turned);
  EXPECT_EQ(turned->cell, (Cell{5, 4}));
  EXPECT_EQ(turned->direction, 1);

  EXPECT_FALSE(grid.findNearFreePos(sofa, {40, 40}, false)) << "it looks only around there";
  EXPECT_FALSE(grid.findNearFreePos(Footprint{.w = 3, .h = 3}, {5, 4}, true));
  EXPECT_FALSE(grid.checkCanPutItem(Footprint{.kind = kHangs}, {5, 4})) << "a yard has no walls";
}

using HouseTypes = Device;

TEST_F(HouseTypes, thatEndEarlyChangeNothing) {
  // A home with one area of 3 x 2 cells.
  const std::string whole = "01 01 05 01 0001 0002 0003 0004 0003 0002 010101 010101";
  // The complete message comes first, because the short ones have to leave its result standing.
  // One lacks the last cell, the other stops before the size of the area.
  for (const std::string& pattern : {whole, whole.substr(0, whole.size() - 2), whole.substr(0, 30)}) {
    Message message(Cmd_Message::ADMIN_HOUSE, bytesOf(pattern));
    const bool isFine = engine::guarded("homes", [&] { GlobalMessageHandler::gI().onMessage(message); });
    EXPECT_EQ(isFine, pattern == whole) << pattern;
    ASSERT_EQ(HouseInfo::listHouseInfo().size(), 1u);
    EXPECT_EQ(HouseInfo::listHouseInfo()[0].listAreaInfo[0].DataInfo[1].size(), 3u);
  }
}

}  // namespace
