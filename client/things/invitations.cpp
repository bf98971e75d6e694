// Whoever sits on a thing with places for several asks others to come.
#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/tables/ActionTable.h"
#include "client/people/MenuChar.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/world/ChairObj.h"

static DynamicObject* ownRide() {
  const Mirel* const own = Mirel::own();
  return own && own->isOnDynamicObj && own->IDChair != -1
             ? DynamicObjects::gI().getDynamicObj(own->IDObjInteract)
             : nullptr;
}

static bool canInviteOnDynamicObj() {
  const DynamicObject* const thing = ownRide();
  const ChairObj* const seats = thing ? thing->chair() : nullptr;
  return seats && !thing->info.askInfo.empty() && seats->nSeat > 1 &&
         seats->getIndexAble() != ChairObj::kNoPlace;
}

// Whoever is busy is not asked, and who sits elsewhere stays there: the two can do something together.
static void invite(Mirel& guest) {
  if (guest.isSitOnSomeThing()) return MenuChar::gI().setInfoListAction();
  const DynamicObject* const thing = ownRide();
  const auto doing = GameData::gI().actions->getActionInfo(guest.action);
  const bool isFree = doing && doing->loop == 1 && !guest.isWaitForAction;
  if (!thing || !isFree) return;
  MenuMain::end();
  thing->askInviteInteract(guest);
}

static const MenuChar::Entries entry{{3, "hd/menuIcon/icn_Invite0", invite, canInviteOnDynamicObj, true}};
