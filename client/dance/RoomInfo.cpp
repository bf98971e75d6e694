#include "client/dance/RoomInfo.h"

#include "client/base/myReader.h"

RoomInfo RoomInfo::readInList(myReader& in) {
  RoomInfo room;
  room.IDRoom = in.ReadShort();
  room.IDBoard = in.ReadShort();
  room.IDOwner = in.ReadInt();
  room.name = in.ReadUTF();
  room.nameOwner = in.ReadUTF();
  room.typeMode = in.ReadSByte();
  room.isPlay = in.ReadBool();
  room.isPass = in.ReadBool();
  room.Type = in.ReadSByte();
  room.arrPlayer.clear();
  for (int left = in.ReadByte(); left > 0; --left) room.arrPlayer.push_back(in.ReadSByte());
  room.DanceMode = in.ReadSByte();
  room.idImgVip = in.ReadShort();
  in.ReadShort2();  // more of its decoration
  return room;
}

RoomInfo RoomInfo::readAnswer(myReader& in) {
  RoomInfo room;
  room.IDOwner = in.ReadInt();
  room.nameOwner = in.ReadUTF();
  room.name = in.ReadUTF();
  room.Type = in.ReadSByte();
  return room;
}
