#pragma once
#include <cstdint>
#include <string>
#include <vector>

class myReader;

// A room that players have opened to dance in.
struct RoomInfo {
  int32_t IDOwner = 0;
  int16_t IDBoard = 0;  // its number, which players see and type
  int16_t IDRoom = 0;   // the room of the world that it is a copy of
  int16_t idImgVip = 0;
  std::string name, nameOwner;
  bool isPlay = false, isPass = false;
  int8_t typeMode = 0;   // 0 four keys, 1 bubbles
  int8_t Type = 0;       // which of the waiting rooms
  int8_t DanceMode = 0;  // 0 single, 1 couple, 2 group
  std::vector<int8_t> arrPlayer =
      std::vector<int8_t>(4);  // who is at each place: 0 nobody, 1 a boy, else a girl

  static constexpr int16_t kArena = 103;
  bool isArena() const { return IDRoom == kArena; }

  static RoomInfo readInList(myReader& in);
  static RoomInfo readAnswer(myReader& in);  // what all answers about a single room have
};
