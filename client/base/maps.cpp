/*
 * Collects what is known of each map in one table, which is filled while the program starts and
 * read through of(). Each Rows object, here or in another source file, adds its rows in its
 * constructor and is not needed for look-ups afterwards.
 */
#include "client/base/maps.h"

#include "client/base/RowTable.h"

namespace maps {

// The table is made on first use, because the order in which source files set up their globals is
// not fixed: a Rows object elsewhere may be built before this file's own.
static RowTable<int, Row>& table() {
  static RowTable<int, Row> rows;
  return rows;
}

Rows::Rows(std::initializer_list<Row> rows) {
  // The rows carry no condition, so a second one for the same map throws. During start-up nothing
  // can catch that, and the program ends.
  for (const Row& row : rows) table().add(row.map, "map " + std::to_string(row.map), row);
}

const Row& of(int map) {
  // The reference stays valid for callers: a map has one row at most, and rows are not removed.
  static const Row none;
  const Row* const found = table().find(map);
  return found ? *found : none;
}

// A row names only what differs from the defaults in Row: map 7 keeps the view {0, 90, 170} and
// two places on a seat. The fields must follow the order of their declaration.
static const Rows rows{
    {.map = kPetArena, .name = "petArena", .view = {0, 34, 191}},
    {.map = 4, .name = "outSide", .at = {160, 0}, .isOpenAir = true, .hasBus = true},
    {.map = kHall, .name = "mapHall", .canTurn = true, .view = {0, 48, 186}},
    {.map = kWeddingGarden, .name = "wedding1", .isOpenAir = true, .canTurn = true, .view = {0, 42, 190}},
    {.map = 7, .name = "wedding2", .at = {0, 200}},
    {.map = kCafe,
     .name = "cafe",
     .isOpenAir = true,
     .view = {0, 40, 190},
     .toSeat = {{1, 0, 0}},
     .placesOnSeat = 1},
    {.map = 9, .name = "mainPark", .at = {167.7153f, -486.2221f}, .isOpenAir = true, .canTurn = true},
    {.map = kStreet,
     .name = "mapsv11",
     .at = {285.2831f, -300.2388f},
     .isOpenAir = true,
     .hasBus = true,
     .view = {30, 44, 187}},
    {.map = 12, .name = "waterPark", .at = {166.3956f, -406.2333f}, .isOpenAir = true, .canTurn = true},
    {.map = kPark,
     .name = "pathPark",
     .at = {301.7059f, -106.1642f},
     .isOpenAir = true,
     .hasBus = true,
     .view = {0, 48, 188}},
    {.map = 14, .name = "lovePark", .at = {268, -392}, .isOpenAir = true, .canTurn = true},
    {.map = kOverview, .isOpenAir = true, .hasBus = true},
    {.map = kSquare,
     .name = "giaiTri",
     .at = {201.4594f, 0},
     .isOpenAir = true,
     .hasBus = true,
     .view = {0, 36, 191}},
    {.map = kDanceLobby, .at = {90, -80}},
    {.map = kAirport, .name = "airPort", .at = {-100, 0}, .isOpenAir = true},
    {.map = kBeach,
     .name = "beach",
     .at = {0, -280},
     .isOpenAir = true,
     .canTurn = true,
     .view = {0, 36, 191},
     .placesOnSeat = 1},
    {.map = kTownHouses, .isOpenAir = true, .canTurn = true, .view = {0, 28, 205}},
    {.map = kDollsGame, .isOpenAir = true, .canTurn = true, .view = {0, 26, 204}},
    // Only other servers lead there.
    {.map = 10, .isOpenAir = true},
    {.map = 19, .isOpenAir = true},
    {.map = 501, .canTurn = true}};

}  // namespace maps
