#include "client/racing/RaceRoomInfo.h"

#include "client/base/myReader.h"
#include "client/data/GameData.h"
#include "client/data/RaceCarTable.h"

PictureOf RaceRoomInfo::map() const {
  const RacingRoute map = GameData::gI().raceCars->getRacingMap(IDmap != 0 ? IDmap : Type);
  return map == RacingRoute() ? nullptr : map.getIconMap();
}

RaceRoomInfo RaceRoomInfo::readInList(myReader& in) {
  RaceRoomInfo room;
  room.RaceMode = room.readListed(in);
  in.ReadShort3();  // its decoration
  return room;
}
