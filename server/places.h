#pragma once
#include <functional>
#include <map>
#include <string>

#include "server/Player.h"

namespace server {

class World;

// A room that players can be in. Each feature adds its own: world.add(PlaceRow{.room = 21}).
struct PlaceRow {
  int room = 0;
  int boards = 5, most = 100;  // copies of it, and players on each
  // Why a player may not come in; empty if he may.
  using Gate = std::function<Text(const Player&, int board, const std::string& password)>;
  Gate gate = {};
  // Which copy a player comes to who names none, unless it is full. None: the first one with room.
  std::function<int(const Player&)> firstFor = {};

  // Only from maps::kFirstOfServer up, where the client knows neither the map nor where one arrives.
  engine::Vec3 arrival{0};
  std::map<int, engine::Vec3> arrivalFrom = {};  // by the room one comes from, if not there
  bool isAudience = false;                       // its guests don't see each other
  bool hasMenus = true;                          // on the screen, as everywhere in the world
  struct Map {
    int type = 0;  // 0 to walk in, 1 a dance room, 2 a wedding
    bool isBeach = false;
    int night = 0;  // the map that is shown at night
  } map = {};
};

// Brings a player into a room, or tells why not. Board -1 is any that has room.
bool join(World& world, Player& player, int room, int board = -1, engine::Vec3 position = {},
          const std::string& password = {});

}  // namespace server
