#include "client/ui/actions.h"

#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/ui/popups/InfoPopup.h"

void IActionAccept::perform() {
  if (!info.empty()) GlobalService::gI().reportMirelProfile(ID, info);
  InfoPopup::gI().end();
}

void IActionAddFriend::perform() { ParkService::gI().requestAddFriend(id); }
