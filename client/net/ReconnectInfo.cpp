/*
 * Sends the player home after a login: it forgets the pending join, asks for the house's handler
 * before the house itself, and shows a wait. Music and friends are requested afterwards.
 */
#include "client/net/ReconnectInfo.h"

#include "client/dance/MenuMusic.h"
#include "client/home/FarmService.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/MiniMapScr.h"

void ReconnectInfo::checkReconnect(int32_t IDUser) {
  ReJoinHome(IDUser);
  GlobalService::gI().getTopMusic();
  MenuMusic::gI().getListMusic();
  ParkService::gI().requestFriendList();
}

void ReconnectInfo::ReJoinHome(int32_t IDUser) {
  MiniMapScr::gI().forgetJoin();
  GlobalService::gI().doGetHandler(Canvas::HOUSE_TYPE);
  FarmService::gI().getInfoHouse(1, IDUser);
  MsgPopup::gI().startWaiting();
  // Board, password and position keep their old values.
  JoinParkRoom = JoinHandler = 0;
}
