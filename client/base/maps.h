#pragma once
#include <initializer_list>
#include <optional>

#include "engine/core/math.h"

// The numbers of maps and rooms that the program itself has to know, and what each map is.
namespace maps {

constexpr int kPetArena = 3, kWeddingGarden = 6, kHall = 5, kCafe = 8, kStreet = 11, kPark = 13,
              kOverview = 15, kShops = 16, kSquare = 17, kDanceLobby = 18, kAirport = 20, kBeach = 21;

// From these on
constexpr int kFirstWaitingRoom = 100, kDanceArena = 103, kBeachWaitingRoom = 160, kFirstWedding = 200,
              kFirstOfServer = 500;
constexpr int kWeddingHall = 350, kTownHouses = 505, kDollsGame = 506;
constexpr int kFirstHome = 9000;  // the rooms and yards of players

constexpr engine::Vec2 kHomeAt{100, -400};  // where houses and yards lie in the world

// And the rooms in which dancers and racers agree: the last one at the beach is before the others.
constexpr engine::Vec2 waitingRoomAt(int map) { return {0, map == 103 ? 180 : 0}; }

constexpr bool isAtSea(int map) { return map == kAirport || map == kBeach; }  // one dances at the beach there
constexpr bool isHome(int map) { return map >= kFirstHome; }
constexpr bool isWaitingRoom(int room) { return room >= kFirstWaitingRoom && room < kFirstWedding; }

// What client, server and content have to know of a map.
struct Row {
  int map = 0;
  const char* name = "";                 // of the ways in other maps that lead here
  engine::Vec2 at{0};                    // where its middle lies in the world
  bool isOpenAir = false;                // rain and snow fall there
  bool canTurn = false;                  // the view, by dragging
  bool hasBus = false;                   // which may stop at another place, "posBus1"
  engine::Vec3 view{0, 90, 170};         // of the camera, from the own character
  std::optional<engine::Vec3> toSeat{};  // where one stands before a seat, as the seat sees it
  int placesOnSeat = 2;                  // on each that belongs to the map: benches are for two
};

// A place adds its row from its own file. In a header of its own, server and content read it too:
//
//   inline const maps::Rows meadow{{.map = kMeadow, .at = {0, -280}, .isOpenAir = true}};
struct Rows {
  Rows(std::initializer_list<Row> rows);
};

const Row& of(int map);  // an empty one for a map without a row

}  // namespace maps
