#include "client/racing/RaceWaitingRoomScr.h"

#include "client/world/GameScr.h"

void RaceWaitingRoomScr::join(const RaceRoomInfo& room, const std::string&) { InfoCurRoom = room; }

bool RaceWaitingRoomScr::isThere() const {
  return InfoCurRoom.Type != 0 && GameScr::gI().roomID == InfoCurRoom.IDRoom &&
         GameScr::gI().boardID == InfoCurRoom.IDBoard;
}
