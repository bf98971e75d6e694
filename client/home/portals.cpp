// The ways between the maps of a home, and to one's own.
#include "client/world/Portals.h"

#include "client/characters/Mirel.h"
#include "client/home/FarmService.h"
#include "client/home/HouseFriendPopup.h"
#include "client/home/HouseScr.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/ui/popups/MsgPopup.h"

static void go(int area, int32_t owner) {
  // The waiting message appears only if the request reports success.
  if (FarmService::gI().getInfoHouse(area, owner)) MsgPopup::gI().startWaiting();
}

// The area is a template parameter so that each row below gets a plain function. The owner stays
// the same: one walks on within the same home.
template <int area>
static void enter() {
  go(area, HouseScr::gI().HouseOnwer);
}

static void goToOwnYard() {
  HouseScr::gI().isJoinChangeHouse = HouseScr::gI().IsCurrent();
  // Coming from outside a home, its handler is asked for before the yard itself. The owner -1
  // means one's own.
  if (!HouseScr::gI().IsCurrent()) GlobalService::gI().doGetHandler(Canvas::HOUSE_TYPE);
  go(0, -1);
}

// Owners choose whom to visit.
static bool chooseFriend() {
  const bool isOwner = HouseScr::gI().isOwner();
  if (isOwner) HouseFriendPopup::gI().start();
  return isOwner;
}

static const Portals portals{{"MapHouse0", enter<0>}, {"MapHouse1", enter<1>},
                             {"MapHouse2", enter<2>}, {"MapHouse3", enter<3>},
                             {"farm", goToOwnYard},   {"ChangHouse", goToOwnYard, chooseFriend}};
