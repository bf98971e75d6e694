/*
 * Reads a record field by field in the order of the stream, with a tail that depends on the type;
 * reading one field too many or too few would shift all that follows.
 */
#include "client/world/DynamicRecord.h"

#include "client/base/myReader.h"

DynamicRecord DynamicRecord::readInRoom(myReader& in) {
  DynamicRecord made = readInHome(in);
  // readInHome leaves this tail unread, so it fits a stream that doesn't send it.
  if (made.type == Type_CollectJob) {
    made.time = in.ReadShort();
    made.actionInteract = in.ReadShort();
    made.angle = in.ReadShort();
    made.askInfo = in.ReadUTF();
  }
  return made;
}

DynamicRecord DynamicRecord::readInHome(myReader& in) {
  DynamicRecord made;
  made.ID = in.ReadInt();
  made.type = in.ReadSByte();
  made.IDmodel = in.ReadShort();
  made.sizeModel = in.ReadSByte();
  made.position = in.ReadShort3();
  if (made.type == Type_CatchMove) {
    made.isRandomMoveObj = in.ReadBool();
    made.v = in.ReadShort();
    for (int left = in.ReadByte(); left > 0; --left) made.listMove.push_back(in.ReadShort3());
  } else if (made.type == Type_ActionInteract || made.type == Type_ActionInteractOffline) {
    made.actionInteract = in.ReadShort();
    made.askInfo = in.ReadUTF();
    made.inviteInfo = in.ReadUTF();
  }
  return made;
}
