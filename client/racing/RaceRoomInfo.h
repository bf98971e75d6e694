#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/data/pictures.h"

class myReader;

// A room that players have opened to race in. The empty record means that there is none.
struct RaceRoomInfo {
  enum Mode : int32_t { SOLO_RACE, TEAM_RACE };

  int32_t IDRoom = 0;   // the room of the world that it is a copy of
  int32_t IDBoard = 0;  // which copy: its number, which players see and type
  int32_t IDOwner = 0;
  int32_t IDmap = 0;  // of a map to choose; a room has its `Type`
  bool isVip = false, isPlay = false, isPass = false;
  int32_t RaceMode = SOLO_RACE;
  int32_t Type = 0;  // the map to race on; 0: it is no room for races
  std::string name, nameOwner;
  std::vector<int8_t> arrPlayer;

  PictureOf map() const;  // a picture of what is raced on

  static RaceRoomInfo readInList(myReader& in);
  static RaceRoomInfo readOwned(myReader& in);  // what most answers about a single room have

  bool operator==(const RaceRoomInfo&) const = default;
};
