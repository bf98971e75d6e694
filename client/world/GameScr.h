#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/ui/MyScreen.h"
#include "client/world/MapLoader.h"
#include "client/world/PlayerJoin.h"
#include "engine/core/Task.h"

// The screen of the world: current while the player walks through a park, a street or any other map with
// people in it. It knows the room, brings its map, and leads on through the portals.
class GameScr : public MyScreen {
 public:
  static GameScr& gI() { return engine::single<GameScr>(); }
  GameScr();

  int32_t roomID = 0, boardID = 0;  // a board is one of the copies of a room
  engine::Vec3 posJoinQuickPl{0};   // where the server put the own character

  // --- Coming in
  struct Join {
    int32_t room = 0, board = 0;
    std::vector<PlayerJoin> players;
    engine::Vec3 position{0};
    int8_t typeMap = 0;
    MapLoader::Kind kind;
  };
  void onJoin(Join join);
  void show() override;

  // --- What the server tells of the others
  void onAnyJoin(const PlayerJoin& player);
  void onPlayerLeave(int32_t idUser);
  void onMove(int32_t idUser, engine::Vec3 posTo, int DesAngle);
  void onAction(int32_t idUser, int16_t action, int16_t angle);
  void onSetAction(int32_t idUser, int16_t chair, int16_t seat, int16_t angle);

  void update() override;

 private:
  void loadPlayerJoin();
  engine::Task buildPlayers();

  std::vector<PlayerJoin> listPlayerJoin_;  // the next to be built stands last
  int buildTask_ = 0;
};
