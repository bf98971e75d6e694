#pragma once
#include <cstdint>
#include <vector>

#include "client/base/Bytes.h"
#include "client/net/Message.h"

// What the server starts a match with, and what the room had chosen.
struct DanceStart {
  DanceStart() = default;
  explicit DanceStart(myReader& in) {
    idM = in.ReadShort();
    arr = in.ReadBytes(in.ReadInt());
    for (int left = in.ReadByte(); left > 0; --left) idUser.push_back(in.ReadInt());
    msg.assign(in.getData().begin(), in.getData().end());
    rest = msg.size() - in.available();
  }

  int16_t idM = -1;             // the song
  Bytes arr;                    // its beat map
  std::vector<int32_t> idUser;  // the dancers
  Bytes msg;                    // the whole message
  size_t rest = 0;              // where its keys begin

  int danceMapIndex = 0, waitMapIndex = 0;  // the stage, and where one returns to
  int DanceStyle = 0, DanceMode = 0, level = 0;
  bool isBeachMap = false;
};
