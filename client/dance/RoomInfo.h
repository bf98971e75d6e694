#pragma once
#include "client/base/maps.h"
#include "client/dance/RoomRecord.h"

// A room that players have opened to dance in.
struct RoomInfo : RoomRecord {
  int16_t idImgVip = 0;
  int8_t typeMode = 0;   // 0 four keys, 1 bubbles
  int8_t DanceMode = 0;  // 0 single, 1 couple, 2 group

  bool isArena() const { return IDRoom == maps::kDanceArena; }

  static RoomInfo readInList(myReader& in);
};
