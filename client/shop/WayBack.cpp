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

void WayBack::remember() {
  isAsked_ = isLeaving_ = false;
  if (Load::gI().mapCurrent == maps::kShops) return;
  map_ = Load::gI().mapCurrent;
  const auto* const home = engine::singleIfMade<HouseScr>();
  isHome_ = home && home->IsCurrent();
  if (isHome_) owner_ = home->HouseOnwer, area_ = home->Area;
}

void WayBack::ask() {
  isAsked_ = true;
  GlobalService::gI().doGetHandler(isHome_ ? Canvas::HOUSE_TYPE : Canvas::PARK_TYPE);
  MsgPopup::gI().startWaiting();
}

void WayBack::go() {
  isAsked_ = false;
  isLeaving_ = true;
  Load::gI().isChangeZone = false;
  if (isHome_)
    FarmService::gI().getInfoHouse(area_, owner_);
  else
    ParkService::gI().doJoin(map_, -1, engine::Vec3(0));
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
