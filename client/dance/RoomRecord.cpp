/*
 * Fills room records from a message, field by field in the order sent; a swapped or dropped read
 * would shift everything after it.
 */
#include "client/dance/RoomRecord.h"

#include "client/base/myReader.h"

void RoomRecord::readPlace(myReader& in) {
  IDRoom = in.ReadShort();
  IDBoard = in.ReadShort();
}

void RoomRecord::readOwned(myReader& in) {
  IDOwner = in.ReadInt();
  nameOwner = in.ReadUTF();
  name = in.ReadUTF();
  Type = in.ReadSByte();
}

int8_t RoomRecord::readListed(myReader& in) {
  readPlace(in);
  IDOwner = in.ReadInt();
  // The room's name comes before its owner's here, but after it in readOwned.
  name = in.ReadUTF();
  nameOwner = in.ReadUTF();
  const int8_t kind = in.ReadSByte();
  isPlay = in.ReadBool();
  isPass = in.ReadBool();
  Type = in.ReadSByte();
  for (int left = in.ReadByte(); left > 0; --left) arrPlayer.push_back(in.ReadSByte());
  return kind;
}

RoomInvitation::RoomInvitation(myReader& in) {
  in.ReadInt();  // who asks
  name = in.ReadUTF();
  room.readPlace(in);
  pass = in.ReadUTF();
  room.readOwned(in);
}
