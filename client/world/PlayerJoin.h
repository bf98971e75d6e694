#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/characters/CarInfo.h"
#include "client/characters/PlayerRecord.h"
#include "client/characters/WornPart.h"

class Mirel;

// Somebody who is on the map, as the server tells it. The character is made later: a room full of people is
// built one a frame.
class PlayerJoin {
 public:
  // What follows the player itself has another order in the list of a room than for one who joins.
  static PlayerJoin readInRoom(myReader& in);
  static PlayerJoin readJoining(myReader& in);
  std::unique_ptr<Mirel> make() const;
  void takeSeat(Mirel& mirel) const;  // in the car that it rides in

  int32_t ID = 0;
  std::string name;
  PlayerRecord record;
  int16_t standAction = 0, lookAngle = 0;

 private:
  explicit PlayerJoin(myReader& in);
  void readMotion(myReader& in);
  void readRide(myReader& in);

  std::vector<WornPart> parts_;
  int8_t gender_ = 0;
  CarInfo car_;
  struct Ride {
    int32_t owner = -1;  // of the car; -1: on foot
    uint8_t seat = 0;
    int16_t action = 0;
  } ride_;
  struct Motion {
    bool isOwn = false;
    int16_t move = 0, stand = 0;
    float speed = 0;
  } motion_;
};
