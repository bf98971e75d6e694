/*
 * Writes the requests for race rooms and for the race itself, by default to the game session. Each
 * method starts a request with its command, appends the fields in a fixed order and sends it. The
 * lobby's requests share one command and differ by their kind, while those in a room use the
 * commands named after dancing. DoRaceScr of GlobalService is defined here as well.
 */
#include "client/racing/RaceService.h"

#include "client/net/Cmd_Message.h"
#include "client/net/GlobalService.h"
#include "client/net/Session.h"
#include "client/racing/kinds.h"

using engine::Vec3;

RaceService::RaceService() : RaceService(Session::Game()) {}

// --- The lobby

void RaceService::getListRoomRace() { initSub(Cmd::GET_LIST_ROOM_RACE, raceRoomKinds::List).send(); }

void RaceService::doCreateRoomRace(std::string_view name, int type, std::string_view pass, int mode) {
  initSub(Cmd::GET_LIST_ROOM_RACE, raceRoomKinds::Open)
      .writeUTF(name)
      .writeByte(type)
      .writeUTF(pass)
      .writeByte(mode)
      .opens()
      .send();
}

void RaceService::doQuickPlayRace() { initSub(Cmd::GET_LIST_ROOM_RACE, raceRoomKinds::Any).opens().send(); }

void RaceService::joinByIDRace(int ID, std::string_view pass) {
  initSub(Cmd::GET_LIST_ROOM_RACE, raceRoomKinds::Find).writeShort(ID).writeUTF(pass).opens().send();
}

// --- In a room

void RaceService::doReadyRace(bool ready) { init(Cmd::READY_DANCE).writeBoolean(ready).send(); }

void RaceService::doStartRace() { init(Cmd::START_DANCE).send(); }

void RaceService::doSelectRouteRace(int idRoute) {
  init(Cmd::SELECTED_MUSIC_DANCE).writeShort(idRoute).writeInt(0).send();
}

void RaceService::changeStatusRace(bool races, int team) {
  constexpr int kNone = 0xff;
  Request request = initSub(Cmd::CHANGE_STATUS_DANCE, races);
  // Only the low byte is compared, so -1 and 255 both mean that no team is written. Team 0 or 1
  // adds one byte.
  if ((team & kNone) != kNone) request.writeByte(team);
  request.send();
}

void RaceService::addPlayerToBoardRace() { init(Cmd::ADD_PLAYER_TO_BOARD).send(); }

void RaceService::doQuickPlayArenaRace() { init(Cmd::JOIN_DANCE_ARENA).opens().send(); }

// --- In a race

void RaceService::SendCarData(const CarState& car, Vec3 pos, Vec3 angle, Vec3 velocity) {
  Request request = init(Cmd::STATE_DANCE);
  request.writeByte(car.checkPoint).writeByte(car.lap);
  // Each axis is scaled and then cut to a whole number, not rounded: with these factors a position
  // of 12.37 goes out as 123, an angle of 90.8 as 90 and a velocity of 1.5 as 1500.
  const auto write = [&](Vec3 value, float times) {
    for (int axis = 0; axis < 3; ++axis) request.writeInt(int32_t(value[axis] * times));
  };
  write(pos, 10);
  write(angle, 1);
  write(velocity, 1000);
  request.writeInt(int32_t(car.raceDis * 100)).eachCounts().send();
}

void GlobalService::DoRaceScr(int type, int idwp) {
  Request request = initSub(Cmd::RACE_SCR, type);
  // Other types carry no number, and idwp is ignored for them.
  if (type == raceKinds::CheckPoint) request.writeShort(idwp);
  request.send();
}
