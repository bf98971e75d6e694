#pragma once

// The numbers of maps and rooms that the program itself has to know.
namespace maps {

constexpr int kPetArena = 3, kWeddingGarden = 6, kHall = 5, kCafe = 8, kStreet = 11, kPark = 13,
              kOverview = 15, kShops = 16, kSquare = 17, kDanceLobby = 18, kBeach = 21;

// From these on
constexpr int kFirstWaitingRoom = 100, kFirstWedding = 200, kFirstOfServer = 500;
constexpr int kTownHouses = 505, kDollsGame = 506;

constexpr bool isWaitingRoom(int room) { return room >= kFirstWaitingRoom && room < kFirstWedding; }

}  // namespace maps
