// The doors of shops.
#include "client/base/maps.h"
#include "client/net/GlobalLogicHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/shop/ShopScr.h"
#include "client/shop/TypeLayer.h"
#include "client/shop/enterShop.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/Portals.h"
#include "client/world/Taps.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<TypeLayer> registered("TypeLayer", {field("typeLayer", &TypeLayer::typeLayer),
                                                            field("typeDetail", &TypeLayer::typeDetail)});

// --- Up to the door

static void walkToShop(const Taps::Tapped& door) {
  const TouchCheck touch;
  const auto* const type = door.object.get<TypeLayer>();
  // enterRaceStore sets this on the same shared screen; without the reset it would carry over to
  // an ordinary shop.
  ShopScr::gI().isNewCarShop = false;
  // A door without a TypeLayer gives the kind by the layer of its object.
  ShopScr::gI().setTypeShop(type ? type->typeDetail : door.object.layer);
  Taps::doJoin(door.object, door.point);
}

static const Taps::ByName doors{{"shop", walkToShop}, {"shopcafe", walkToShop}};

// --- In

namespace {

// The one entry under way: enterShop sets it, the answer takes it out, and a restart clears it.
struct Entering {
  void (*open)() = nullptr;  // none: nobody is on the way in
};

// If it stayed set over a restart, enterShop would return at its first line from then on and ask
// the server for nothing.
const At restart(Moment::RestartShop, [] { single<Entering>().open = nullptr; });

const GlobalLogicHandler::GoesOn way{{Canvas::GLOBAL_TYPE,
                                      [] {
                                        GameScr::gI().roomID = 0;
                                        // Taken out before the call, so that a shop which enters
                                        // another one starts a new request. It is called without a
                                        // check, hence the condition below has to hold.
                                        std::exchange(single<Entering>().open, nullptr)();
                                      },
                                      [] { return single<Entering>().open != nullptr; }}};

}  // namespace

void enterShop(void (*open)()) {
  // With a request under way only the function is swapped: two calls before the answer send one
  // request, and the second shop opens.
  if (std::exchange(single<Entering>().open, open)) return;
  if (Load::gI().mapCurrent != maps::kShops) GameScr::gI().rememberDoor();
  MsgPopup::gI().startWaiting();  // first: what opens by the answer isn't late then
  GlobalService::gI().doGetHandler(Canvas::GLOBAL_TYPE);
}

static void enterClothesShop() {
  enterShop([] { ShopScr::gI().show(); });
}

static void enterRaceStore() {
  // Both go onto the shared screen at once, while show waits for the answer.
  ShopScr::gI().isNewCarShop = true;
  ShopScr::gI().setTypeShop(ShopGoods::Races);
  enterClothesShop();
}

static const Portals portals{
    {"shop", enterClothesShop}, {"shopcafe", enterClothesShop}, {"race", enterRaceStore}};
