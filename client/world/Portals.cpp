/*
 * Finds what a portal's name leads to and sets it going. Static Portals objects put their rows
 * into one shared table, which take and tap search by name; take first tries the name as a
 * numbered room and then needs no row. The rows at the end lead to fixed rooms and out of the
 * world.
 */
#include "client/world/Portals.h"

#include <charconv>
#include <string_view>

#include "client/base/RowTable.h"
#include "client/base/maps.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/Arrival.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"

// Built on first use, since static Portals in other source files may be constructed before
// anything in this one.
static RowTable<std::string, Portals::Row>& table() {
  static RowTable<std::string, Portals::Row> rows;
  return rows;
}

Portals::Portals(std::initializer_list<Row> rows) {
  for (const Row& row : rows) table().add(row.name, "the portal " + std::string(row.name), row);
}

static void join(int room) { ParkService::gI().doJoin(room, -1, engine::Vec3(0)); }

// "mapsv505" loses the prefix and leaves "505", so room 505. Whatever remains must be a number to
// its last character: "mapsv" alone or "mapsv5b" gives no room.
std::optional<int> Portals::roomOf(const std::string& name) {
  constexpr std::string_view kPrefix = "mapsv";
  const size_t place = name.find(kPrefix);
  if (place == name.npos) return {};
  const std::string number = std::string(name).erase(place, kPrefix.size());
  int room = 0;
  const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), room);
  if (error != std::errc() || end != number.data() + number.size()) return {};
  return room;
}

void Portals::take(const std::string& name) {
  if (const auto room = roomOf(name)) {
    join(*room);
    Arrival::gI().saveLastPosMap();
    return MsgPopup::gI().startWaiting();
  }
  // Cleared before the way runs, so a way that sets the flag itself keeps its value.
  Load::gI().isBeachMap = false;
  if (const Row* const row = table().find(name)) row->way();
}

bool Portals::tap(const std::string& name) {
  const Row* const row = table().find(name);
  return row && row->tapped && row->tapped();
}

// --- To other parks

template <int room>
static void waitFor() {
  Load::gI().isChangeZone = false;
  MsgPopup::gI().startWaiting();
  join(room);
}

template <int room>
static void goBetween() {
  MsgPopup::gI().startWaiting();
  join(room);
}

static const Portals parks{
    {"airPort", waitFor<20>},   {"waterPark", waitFor<12>},  {"lovePark", waitFor<14>},
    {"beach", waitFor<21>},     {"mapHall", waitFor<5>},     {"cafe", waitFor<8>},
    {"mainPark", goBetween<9>}, {"outSide", goBetween<4>},   {"petArena", goBetween<3>},
    {"wedding1", goBetween<6>}, {"pathPark", goBetween<13>}, {"backCafe", goBetween<17>},
    {"giaiTri", goBetween<17>}};

// --- Out

static const Portals out{{"exit", [] {
                            MsgPopup::gI().startWaiting();
                            GameScr::gI().exit();
                          }}};
