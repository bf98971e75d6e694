/*
 * Reads a dance room from the list: the shared fields first, then the dancing ones.
 */
#include "client/dance/RoomInfo.h"

#include "client/base/myReader.h"

RoomInfo RoomInfo::readInList(myReader& in) {
  RoomInfo room;
  room.typeMode = room.readListed(in);
  room.DanceMode = in.ReadSByte();
  room.idImgVip = in.ReadShort();
  in.ReadShort2();  // more of its decoration
  return room;
}
