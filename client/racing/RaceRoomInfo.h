#pragma once
#include "client/dance/RoomRecord.h"
#include "client/data/pictures.h"
#include "engine/resources/Texture.h"

// A room that players have opened to race in, or a map to choose for one. The empty record means that there
// is none.
struct RaceRoomInfo : RoomRecord {
  enum Mode : int32_t { SOLO_RACE, TEAM_RACE };

  int32_t IDmap = 0;  // of a map to choose; a room has its `Type`, and without one it is none for races
  int32_t RaceMode = SOLO_RACE;
  bool isVip = false;

  PictureOf map() const;  // a picture of what is raced on
  static engine::Sprite iconOf(int32_t mode);

  static RaceRoomInfo readInList(myReader& in);

  bool operator==(const RaceRoomInfo&) const = default;
};
