/*
 * Reads a race room as the room list sends it, and looks up its map and the icon of its mode.
 */
#include "client/racing/RaceRoomInfo.h"

#include "client/base/myReader.h"
#include "client/data/GameData.h"
#include "engine/resources/Pictures.h"

RacingRoute RaceRoomInfo::map() const { return GameData::gI().raceCars->getRacingMap(Type); }

engine::Sprite RaceRoomInfo::iconOf(int32_t mode) {
  // The comparison becomes 1 or 0, so TEAM_RACE loads TypeRoom_1 and any other mode TypeRoom_0.
  return engine::loadSprite("NewUI/VX2/image/RaceScr/TypeRoom_" + std::to_string(mode == TEAM_RACE));
}

RaceRoomInfo RaceRoomInfo::readInList(myReader& in) {
  RaceRoomInfo room;
  room.RaceMode = room.readListed(in);
  in.ReadShort3();  // its decoration
  return room;
}
