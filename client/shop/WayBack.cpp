/*
 * Keeps the last place outside the shops' map in one shared record and sends the player back
 * there, into a home or a map of the world. ask and go both choose by that record, so the reader
 * asked for fits the join that follows. update opens the overview if the shop is still current
 * once the waiting view and popups have closed.
 */
#include "client/shop/WayBack.h"

#include "client/base/maps.h"
#include "client/home/FarmService.h"
#include "client/home/HouseScr.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"

namespace {
struct From {
  int32_t map = 0, owner = 0;  // `owner` of the home
  int8_t area = 0;
  bool isHome = false;
};
From& from() { return engine::single<From>(); }
}  // namespace

void WayBack::remember() {
  isAsked_ = isLeaving_ = false;
  if (Load::gI().mapCurrent == maps::kShops) return;
  // The whole record is replaced, so that isHome, owner and area of an earlier visit don't linger
  // when one now comes from the world.
  from() = {.map = Load::gI().mapCurrent};
  const auto* const home = engine::singleIfMade<HouseScr>();
  if (!home || !home->IsCurrent()) return;
  from().isHome = true;
  from().owner = home->HouseOnwer;
  from().area = home->Area;
}

void WayBack::ask() {
  isAsked_ = true;
  GlobalService::gI().doGetHandler(from().isHome ? Canvas::HOUSE_TYPE : Canvas::PARK_TYPE);
  MsgPopup::gI().startWaiting();
}

void WayBack::go() {
  isAsked_ = false;
  isLeaving_ = true;
  Load::gI().isChangeZone = false;
  if (from().isHome)
    FarmService::gI().getInfoHouse(from().area, from().owner);
  else
    ParkService::gI().doJoin(from().map, -1, engine::Vec3(0));
}

// A refusal ends the loading view and says why; once that is read, one goes on.
void WayBack::update() {
  if (!isLeaving_ || MsgPopup::gI().isOpen || Canvas::gI().currentPopup) return;
  isLeaving_ = false;
  toOverview();
}

void WayBack::toOverview() {
  MsgPopup::gI().startWaiting();
  GameScr::gI().exit();
}
