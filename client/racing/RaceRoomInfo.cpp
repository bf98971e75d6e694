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
  room.IDRoom = in.ReadShort();
  room.IDBoard = in.ReadShort();
  room.IDOwner = in.ReadInt();
  room.name = in.ReadUTF();
  room.nameOwner = in.ReadUTF();
  room.RaceMode = in.ReadSByte();
  room.isPlay = in.ReadBool();
  room.isPass = in.ReadBool();
  room.Type = in.ReadSByte();
  for (int left = in.ReadByte(); left > 0; --left) room.arrPlayer.push_back(in.ReadSByte());
  in.ReadShort3();  // its decoration
  return room;
}

RaceRoomInfo RaceRoomInfo::readOwned(myReader& in) {
  RaceRoomInfo room;
  room.IDOwner = in.ReadInt();
  room.nameOwner = in.ReadUTF();
  room.name = in.ReadUTF();
  room.Type = in.ReadSByte();
  return room;
}
