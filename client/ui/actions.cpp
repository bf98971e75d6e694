/*
 * Carries out the shared actions: a report needs some text, but its question closes either way.
 */
#include "client/ui/actions.h"

#include "client/net/GlobalService.h"
#include "client/social/questions.h"
#include "client/ui/popups/InfoPopup.h"

void IActionAccept::perform() {
  if (!info.empty()) GlobalService::gI().reportMirelProfile(ID, info);
  InfoPopup::gI().end();
}

void IActionAddFriend::perform() { askForFriendship(id); }
