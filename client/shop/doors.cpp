// The doors of shops: what leads into one, and out again.
#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/net/GlobalLogicHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shop/ShopScr.h"
#include "client/shop/TypeLayer.h"
#include "client/ui/MsgPopup.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/Portals.h"
#include "client/world/Taps.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<TypeLayer> registered("TypeLayer", {field("typeLayer", &TypeLayer::typeLayer),
                                                            field("typeDetail", &TypeLayer::typeDetail)});

static void walkToShop(const Taps::Tapped& door) {
  const TouchCheck touch;
  const auto* const type = door.object.get<TypeLayer>();
  ShopScr::gI().setTypeShop(type ? type->typeDetail : door.object.layer);
  Taps::doJoin(door.object, door.point);
}

static const Taps::ByName doors{{"shop", walkToShop}, {"shopcafe", walkToShop}};

static void enter() {
  if (std::exchange(ShopScr::gI().isJoinShop, true)) return;
  if (Mirel::own() && Load::gI().mapCurrent != maps::kShops)
    GameScr::gI().posJoin = Mirel::own()->GetPosition();
  GlobalService::gI().doGetHandler(Canvas::GLOBAL_TYPE);
  MsgPopup::gI().startWaiting();
}

static const Portals portals{{"shop", enter}, {"shopcafe", enter}};

static const GlobalLogicHandler::GoesOn ways{
    {Canvas::GLOBAL_TYPE,
     [] {
       ShopScr::gI().isJoinShop = false;
       GameScr::gI().roomID = 0;
       ShopScr::gI().show();
     },
     [] { return ShopScr::gI().isJoinShop; }},
    {Canvas::PARK_TYPE, [] { ShopScr::gI().exit(); }, [] { return ShopScr::gI().IsCurrent(); }}};
