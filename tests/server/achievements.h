#pragma once
#include "client/net/Cmd_Message.h"
#include "tools/Bot.h"

// How far somebody has come with an achievement, as the list of all tells.
inline int progressOf(Bot& who, int achievement) {
  constexpr int kFinished = 2;
  Request(who.session, Cmd_Message::THANH_TUU).writeByte(0).send();
  Message all = who.wait(Cmd_Message::THANH_TUU);
  all.r.ReadSByte();
  for (int left = all.r.ReadSByte(); left > 0; --left) {
    const int id = all.r.ReadShort();
    all.r.ReadUTF();
    const int now = all.r.ReadInt();
    all.r.ReadInt();
    if (id == achievement) return now;
    if (all.r.ReadSByte() == kFinished) all.r.ReadShort();
  }
  return -1;
}
