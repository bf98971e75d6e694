#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/math.h"

namespace server {

class Peer;
class Reply;

// A place is a room and one of its boards, which are copies of it: only players of one board see each other.
struct Place {
  int room = -1, board = 0;
  friend bool operator==(const Place&, const Place&) = default;
};

// A piece of furniture at its cell in an area of a home.
struct Thing {
  int id = 0, item = 0;  // `item`: in the catalogue
  int area = 0, x = 0, y = 0, direction = 0;
};

// A character and whom it belongs to.
struct Player {
  // --- Kept between runs: what is new here needs a word in players.cpp
  int32_t id = 0;
  std::string device;                 // logs in without a name
  std::string account, passwordHash;  // and with one, from any device
  std::string name;                   // empty until the character has been created
  int gender = 0;
  std::vector<int16_t> parts;  // worn
  int32_t coins = 50'000, gems = 200, lockedGems = 100;
  int danceLevel = 1, dancePercent = 0, homeLevel = 1, homePercent = 0;
  std::string intro;
  int status = -1, title = -1;
  std::vector<int32_t> friends;
  std::vector<Thing> things;  // of the home; none until it is first seen

  // --- While online
  Peer* peer = nullptr;
  Place place;
  engine::Vec3 position{0};
  int angle = 0;
  int motion = 0;  // the set of default actions: 0 walking, 1 swimming, 2 flying
  struct Sitting {
    int chair = -1, seat = 0, angle = 0;
    engine::Vec2 position{0};
    int32_t object = -1;
  } sitting;
  struct Riding {
    int32_t owner = -1;  // of the car; -1: on foot
    int seat = 0;
  } riding;
  int touchValue = 0;  // which its requests are to carry

  bool online() const { return peer != nullptr; }
  void send(const Reply& reply) const;
};

}  // namespace server
