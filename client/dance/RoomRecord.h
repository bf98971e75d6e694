#pragma once
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

class myReader;

// What the server tells of any room that players have opened, be it to dance or to race.
struct RoomRecord {
  int32_t IDRoom = 0;   // the room of the world that it is a copy of
  int32_t IDBoard = 0;  // which copy: its number, which players see and type
  int32_t IDOwner = 0;
  int32_t Type = 0;  // which of the waiting rooms, or the map to race on
  std::string name, nameOwner;
  bool isPlay = false, isPass = false;
  std::vector<int8_t> arrPlayer;  // who is at each place: 0 nobody, 1 a boy, else a girl

  void readPlace(myReader& in);
  void readOwned(myReader& in);     // what most answers about a single room have
  int8_t readListed(myReader& in);  // gives the style of its dances, or the mode of its races

  bool operator==(const RoomRecord&) const = default;
};

// What is known of the room that the player comes into: all of it, if he is expected there.
template <class Record>
Record takeRoom(Record& expected, int32_t room, int32_t board) {
  Record known = std::exchange(expected, {});
  if (known.IDRoom == room && known.IDBoard == board) return known;
  known = {};
  known.IDRoom = room;
  known.IDBoard = board;
  return known;
}

// Somebody in a room asks the player to come there.
struct RoomInvitation {
  explicit RoomInvitation(myReader& in);
  std::string name, pass;  // who asks, and what opens the room
  RoomRecord room;
};
