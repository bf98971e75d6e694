/*
 * Checks how MapPath finds ways on grids drawn as rows of characters. Init reads the bytes of a
 * grid, FindIEnum gives the points of a way and whether it reaches the goal, and nearestFree gives
 * the place to walk to when the goal can't be reached. The tests use the one shared MapPath, so
 * each has to load its own grid first. Besides drawn cases, a slow search written here is compared
 * with MapPath on random grids, and the last tests cover damaged grids, furniture and the editor.
 */
#include <algorithm>
#include <random>
#include <sstream>

#include "client/world/MapEdit.h"
#include "client/world/MapPath.h"
#include "engine/core/Object.h"
#include "engine/physics/Collider.h"
#include "tests/client/Device.h"

using engine::Vec3;

namespace {

constexpr int kCell = 10, kX = -50, kZ = 30;

// "." ground, "=" road, "~" water, "o" a thing, "#" a wall. The first row is the one nearest to z 0.
Bytes gridOf(const std::vector<std::string>& rows) {
  // The head has nine bytes: the cell size, then width, height, x and z of the corner with the
  // high byte first, so FF before kX makes -50. One byte for each cell follows, its place in
  // ".=~_o#": 0 for ground, 4 for a thing, 5 for a wall. Sides above 255 don't fit.
  const auto width = uint8_t(rows[0].size()), height = uint8_t(rows.size());
  Bytes grid{kCell, 0, width, 0, height, 0xFF, uint8_t(kX), 0, kZ};
  for (auto& row : rows)
    for (const char each : row) grid.push_back(uint8_t(std::string_view(".=~_o#").find(each)));
  return grid;
}

// For row 1 and column 2 this is x -50 + 20 + 5 = -25 and z 30 + 10 + 5 = 45.
Vec3 centre(int row, int column) { return {kX + kCell * column + 5, 0, kZ + kCell * row + 5}; }

// The reverse of centre, as "row,column ". Parts of a cell stay visible: 3 to the right and 2
// forward of the centre of 2,1 is 2.2,1.3.
std::string textOf(const std::vector<Vec3>& points) {
  std::ostringstream text;
  for (const Vec3 each : points) text << (each.z - kZ - 5) / kCell << "," << (each.x - kX - 5) / kCell << " ";
  return text.str();
}

struct Ways : Device {
  MapPath& path = MapPath::gI();
  std::string way(Vec3 from, Vec3 to) {
    const auto found = path.FindIEnum(from, to);
    return textOf(found.points) + (found.reaches ? "" : "no");
  }
};

TEST_F(Ways, areStraightWhereThatIsClearOrNothingElseIsPossible) {
  struct Case {
    const char* what;
    Vec3 from, to;
    const char* way;
  };
  ASSERT_TRUE(path.Init(gridOf({".......", ".=~_.o.", "....##.", "......."})));
  // Where the goal is closed a way is still given, but with "no" at its end. The outermost cells
  // count as closed even when they are drawn as ground. Whoever starts in a closed cell may leave
  // it; out of a thing the way begins at the free cell beside it.
  const Case cases[] = {
      {"over road and water", centre(1, 1), centre(1, 4), "1,1 1,4 "},
      {"within a cell", centre(2, 1), centre(2, 1) + Vec3(3, 0, 2), "2,1 2.2,1.3 "},
      {"onto a thing", centre(1, 1), centre(1, 5), "1,1 1,4 1,5 no"},
      {"onto the edge", centre(1, 1), centre(0, 1), "1,1 0,1 no"},
      {"out of the grid", centre(1, 1), centre(1, 99), "1,1 1,99 no"},
      {"out of a wall", centre(2, 4), centre(1, 1), "2,4 1,1 "},
      {"out of a thing", centre(1, 5), centre(1, 1), "1,4 1,1 "},
  };
  for (auto& each : cases) EXPECT_EQ(way(each.from, each.to), each.way) << each.what;
}

// As from a chair in a corner, with a wall between it and the door.
TEST_F(Ways, leadOutOfThingsAndAroundWhatIsInTheWay) {
  ASSERT_TRUE(
      path.Init(gridOf({"#########", "#...#...#", "#oo.#...#", "#oo.#...#", "#.......#", "#########"})));
  const Vec3 chair = centre(2, 1), goal = centre(1, 6);
  // The way begins at 1,1, the free cell beside the chair, and then names every second cell: the
  // gap in the wall at 4,4 is passed between 3,3 and 3,5 without being listed.
  EXPECT_EQ(way(chair, goal), "1,1 1,3 3,3 3,5 1,6 ");
  EXPECT_EQ(path.nearestFree(chair, goal), goal);
}

TEST_F(Ways, endBeforeWhatIsCutOff) {
  ASSERT_TRUE(path.Init(gridOf({".........", ".....o...", "....o.o..", ".....o...", "........."})));
  const Vec3 from = centre(1, 1), inside = centre(2, 5);
  EXPECT_EQ(textOf({path.nearestFree(from, inside)}), "1,4 ") << "nobody squeezes through between things";
  // From inside no other cell can be reached, so the answer is the start itself.
  EXPECT_EQ(path.nearestFree(inside, from), inside);
}

TEST_F(Ways, endBeforeWhatIsClosed) {
  ASSERT_TRUE(path.Init(gridOf({".......", ".....o.", ".=.~oo.", "....##.", "......."})));
  const Vec3 from = centre(2, 1);
  // The place need not be the centre of a cell, so it is rounded down to its cell before it is
  // compared.
  const auto cellBefore = [&](Vec3 to, Vec3 start = centre(2, 1)) {
    const Vec3 place = path.nearestFree(start, to);
    return textOf({centre(int(place.z - kZ) / kCell, int(place.x - kX) / kCell)});
  };
  EXPECT_EQ(path.nearestFree(from, centre(2, 3)), centre(2, 3)) << "free already";
  EXPECT_EQ(cellBefore(centre(2, 4)), "2,3 ");
  EXPECT_EQ(cellBefore(centre(2, 99)), "1,4 ") << "outside";
  EXPECT_EQ(cellBefore(centre(0, 4), centre(1, 1)), "1,4 ") << "along a wall that the straight line enters";
  EXPECT_EQ(cellBefore(centre(0, 1)), "1,1 ") << "the edge";
  path.Init(Bytes());
  EXPECT_EQ(path.nearestFree(from, centre(2, 4)), centre(2, 4)) << "without a grid nothing is closed";
}

// The rule itself, slowly: all steps in the order in which they are offered, then back from the goal.
std::string byTheRule(std::vector<std::string> rows, std::pair<int, int> from, std::pair<int, int> to) {
  using Cell = std::pair<int, int>;
  // Each entry is a step from one cell to the next. The list is also the queue of the search: next
  // is the first entry whose target hasn't been visited.
  std::vector<std::pair<Cell, Cell>> steps;
  size_t next = 0;
  for (Cell now = from;; now = steps[next++].second) {
    if (now == to) break;
    const auto [i, j] = now;
    const auto isThing = [&](int di, int dj) { return rows[size_t(i + di)][size_t(j + dj)] == 'o'; };
    const auto offer = [&](int di, int dj) {
      char& cell = rows[size_t(i + di)][size_t(j + dj)];
      if (cell != '.') return;
      // A cell is marked when it is first offered, so whoever offers it first stays the one before
      // it; that makes the order of the directions part of the result.
      cell = 'x';
      steps.push_back({now, {i + di, j + dj}});
    };
    for (auto [di, dj] : {Cell(1, 0), {-1, 0}, {0, 1}, {0, -1}}) offer(di, dj);
    // A diagonal step needs both cells beside it to be free of things; walls don't stop it.
    for (auto [di, dj] : {Cell(1, 1), {1, -1}, {-1, 1}, {-1, -1}})
      if (!isThing(di, 0) && !isThing(0, dj)) offer(di, dj);
    if (next == steps.size()) return "no";
  }
  std::vector<Cell> route;
  Cell now = to;
  // A cell is always offered after the step that led to the one before it, so a single pass
  // backwards from the goal finds the whole route.
  for (size_t k = next; k-- > 0;)
    if (steps[k].second == now) {
      route.push_back(now);
      now = steps[k].first;
    }
  std::string way;
  // route runs from the goal back and leaves out the start. Of 8 cells the indexes 6, 4 and 2 are
  // named, then the goal itself, which is index 0.
  for (int k = int(route.size()) - 2; k >= 1; k -= 2)
    way += std::to_string(route[size_t(k)].first) + "," + std::to_string(route[size_t(k)].second) + " ";
  return way + std::to_string(to.first) + "," + std::to_string(to.second) + " ";
}

TEST_F(Ways, areThoseOfTheRule) {
  // A fixed seed gives the same grids in every run. The remainder is used instead of a standard
  // distribution, whose results may differ between libraries.
  std::mt19937 random(7);
  const auto below = [&](int count) { return int(random() % unsigned(count)); };
  int searched = 0, none = 0;
  for (int round = 0; round < 400; ++round) {
    const int height = 5 + below(25), width = 5 + below(25), density = 10 + below(35);
    std::vector<std::string> rows(size_t(height), std::string(size_t(width), '.'));
    for (int i = 0; i < height; ++i)
      for (int j = 0; j < width; ++j) {
        char& cell = rows[size_t(i)][size_t(j)];
        if (below(100) < density) cell = below(2) ? 'o' : '#';
        // The border has to be closed, because byTheRule doesn't check whether a step leaves the
        // grid.
        if (i == 0 || j == 0 || i == height - 1 || j == width - 1) cell = '#';
      }
    const std::pair from{1 + below(height - 2), 1 + below(width - 2)},
        to{1 + below(height - 2), 1 + below(width - 2)};
    // Opened after the filling, which may have closed either of them.
    rows[size_t(from.first)][size_t(from.second)] = rows[size_t(to.first)][size_t(to.second)] = '.';
    ASSERT_TRUE(path.Init(gridOf(rows)));
    const Vec3 start = centre(from.first, from.second), goal = centre(to.first, to.second);
    // A clear line is walked straight and not searched, so the rule has nothing to say about it.
    if (path.CheckClear(start, goal)) continue;
    const std::string expected = byTheRule(rows, from, to);
    ASSERT_EQ(way(start, goal), expected) << round;
    const Vec3 nearest = path.nearestFree(start, goal);
    // The nearest place is the goal exactly when the rule finds a way, and a way to that place has
    // to exist in both cases.
    ASSERT_EQ(nearest == goal, expected != "no") << round;
    ASSERT_TRUE(path.FindIEnum(start, nearest).reaches) << round;
    ++searched;
    none += expected == "no";
  }
  // Guards the test itself: with too few searched or closed grids the comparison would prove
  // little.
  EXPECT_GT(searched, 200);
  EXPECT_GT(none, 10);
}

TEST_F(Ways, ofDamagedGridsAreStraight) {
  const Bytes good = gridOf({".....", "..#..", "....."});
  const auto changed = [&](size_t at, uint8_t value) {
    Bytes bytes = good;
    bytes[at] = value;
    return bytes;
  };
  // In order: no bytes, one cell missing, a cell size of 0, a negative width, a width of 0, a
  // height of 0, and a height far beyond the bytes that follow.
  for (const auto& bad : {Bytes(), Bytes(good.begin(), good.end() - 1), changed(0, 0), changed(1, 0x80),
                          changed(2, 0), changed(4, 0), changed(3, 0x7F)}) {
    ASSERT_TRUE(path.Init(good));
    EXPECT_FALSE(path.Init(bad));
    // After a failed Init the way goes straight through the wall at 1,2 and counts as reaching the
    // goal, though GetType still knows that wall.
    EXPECT_EQ(way(centre(1, 1), centre(1, 3)), "1,1 1,3 ");
    EXPECT_EQ(path.GetType(centre(1, 2)), MapPath::TUONG) << "the last grid still answers";
  }
}

TEST_F(Ways, goAroundFurnitureAndObjects) {
  ASSERT_TRUE(path.Init(gridOf(std::vector<std::string>(12, std::string(12, '.')))));
  path.setItemMap(engine::BoxCollider({}, {1, 9, 2}), centre(5, 5));  // 1 x 3 cells
  path.SetItem(7, 30, 1, 1);                                          // 3 x 3: also the cells along its edges
  std::string blocked;
  for (int i = 1; i < 11; ++i)
    for (int j = 1; j < 11; ++j)
      if (path.GetType(centre(i, j)) == MapPath::DO_VAT) blocked += textOf({centre(i, j)});
  // Rows 4 to 6 are blocked by both: column 5 by the collider, columns 2 to 4 by SetItem.
  EXPECT_EQ(blocked, "4,2 4,3 4,4 4,5 5,2 5,3 5,4 5,5 6,2 6,3 6,4 6,5 ");
  path.SetItem(-1000, -1000, 100, 100);  // far outside
}

// The editor of grids writes what the client reads.
TEST_F(Ways, canBeEdited) {
  MapEdit edit;
  edit.mapName = "77";
  // The measures have to be set before openSizeMap, and they are those of gridOf, so that centre
  // fits here too.
  edit.size = 10, edit.w = 6, edit.h = 5, edit.dx = -50, edit.dy = 30;
  edit.openSizeMap();
  edit.type = MapPath::XE;
  edit.paint(centre(1, 2));
  edit.paint(centre(-1, 99));
  // Up and right move what was painted by one cell each, from 1,2 to 2,3, and leave ground behind.
  edit.cmd("up");
  edit.cmd("right");
  edit.save();
  ASSERT_TRUE(path.Init(77));
  EXPECT_EQ(path.GetType(centre(2, 3)), MapPath::XE);
  EXPECT_EQ(path.GetType(centre(1, 2)), MapPath::TRONG);
}

}  // namespace
