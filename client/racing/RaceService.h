#pragma once
#include <cstdint>
#include <string_view>

#include "client/net/MessageControler.h"
#include "engine/core/Singles.h"
#include "engine/core/math.h"

// The requests of the rooms to race in, and of the races.
class RaceService : public MessageControler {
 public:
  static RaceService& gI() { return engine::single<RaceService>(); }
  RaceService();  // on the game connection
  explicit RaceService(Session& session) : MessageControler(session) {}

  // --- The lobby
  void getListRoomRace();
  void doCreateRoomRace(std::string_view name, int type, std::string_view pass, int mode);
  void doQuickPlayRace();
  void joinByIDRace(int ID, std::string_view pass);

  // --- In a room. Invitations and "loaded" go through DanceService.
  void doReadyRace(bool ready);
  void doStartRace();
  void doSelectRouteRace(int idRoute);
  void changeStatusRace(bool races, int team);  // team -1: none is asked for
  void addPlayerToBoardRace();
  void doQuickPlayArenaRace();

  // --- In a race: where the own car is. Angles in degrees, the velocity in metres a second.
  struct CarState {
    int checkPoint = 0, lap = 0;
    float raceDis = 0;
  };
  void SendCarData(const CarState& car, engine::Vec3 pos, engine::Vec3 angle, engine::Vec3 velocity);
};
