#pragma once
#include <cstdint>
#include <string>
#include <vector>

class myReader;

// A room that players have opened to race in. The empty record means that there is none.
struct RaceRoomInfo {
  enum Mode : int32_t { SOLO_RACE, TEAM_RACE };

  int32_t IDRoom = 0;   // the room of the world that it is a copy of
  int32_t IDBoard = 0;  // which copy
  int32_t IDOwner = 0;
  int32_t IDmap = 0;  // of a map to choose; a room has its `Type`
  bool isVip = false, isPlay = false, isPass = false;
  int32_t RaceMode = SOLO_RACE;
  int32_t Type = 0;  // the map to race on; 0: it is no room for races
  std::string name, nameOwner;
  std::vector<int8_t> arrPlayer;

  bool operator==(const RaceRoomInfo&) const = default;
};
