#pragma once
#include <functional>
#include <vector>

#include "server/World.h"

namespace server {

constexpr int kRaceRoom = 120;  // its boards are the rooms that players open to race in

// What the people of a room have agreed on.
struct RacePlan {
  Place place;
  int map = 0, route = 0;
  std::vector<int32_t> racers;
};

// The races that go on. Who races reports where he is; the server passes it on, and in the end tells who has
// won what. Nobody waits for somebody who has left or fallen silent.
class Races {
 public:
  explicit Races(World& world) : world_(world) {}
  void start(const RacePlan& plan);

  // All are back in their room.
  std::function<void(const Place&)> whenOver = [](const Place&) {};

 private:
  World& world_;
};

}  // namespace server
