#pragma once
#include "client/dance/RoomRecord.h"
#include "client/data/tables/RaceCarTable.h"
#include "engine/resources/Texture.h"

// A room that players have opened to race in. The empty record means that there is none.
struct RaceRoomInfo : RoomRecord {
  enum Mode : int32_t { SOLO_RACE, TEAM_RACE };

  int32_t RaceMode = SOLO_RACE;
  bool isVip = false;

  RacingRoute map() const;  // what is raced on. A room without a `Type` has none: it is not for races
  static engine::Sprite iconOf(int32_t mode);

  static RaceRoomInfo readInList(myReader& in);

  bool operator==(const RaceRoomInfo&) const = default;
};
