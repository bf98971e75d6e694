#include "client/dance/DanceService.h"

#include "client/net/Session.h"

DanceService::DanceService() : DanceService(Session::Game()) {}

void DanceService::getListRoom() { init(GET_LIST_ROOM_DANCE).send(); }

void DanceService::doCreateRoom(std::string_view name, int type, std::string_view pass, int mode) {
  init(CREATE_ROOM).writeUTF(name).writeByte(type).writeUTF(pass).writeByte(mode).send();
}

void DanceService::doQuickPlay() { init(QUICK_PLAY).send(); }

void DanceService::doQuickPlayArena() { init(JOIN_DANCE_ARENA).send(); }

void DanceService::joinByID(int ID) { init(JOIN_BY_ID).writeShort(ID).send(); }

void DanceService::doReady(bool ready) { init(READY_DANCE).writeBoolean(ready).send(); }

void DanceService::doStart() { init(START_DANCE).send(); }

void DanceService::doLoaded(int state) { initSub(LOADED_DANCE, state).send(); }

void DanceService::doSelectedMusic(int id, int sanNhay, int type, int doKho, int mode) {
  init(SELECTED_MUSIC_DANCE)
      .writeShort(id)
      .writeByte(sanNhay)
      .writeByte(type)
      .writeByte(doKho)
      .writeByte(mode)
      .send();
}

void DanceService::changeStatusDance(bool plays, int team) {
  Request request = init(CHANGE_STATUS_DANCE);
  request.writeBoolean(plays);
  if (team != -1) request.writeByte(team);
  request.send();
}

void DanceService::addPlayerToBoard() { init(ADD_PLAYER_TO_BOARD).send(); }

void DanceService::requestPlayerToBoard(std::span<const int32_t> players) {
  Request request = init(REQUEST_PLAYER_TO_BOARD);
  request.writeByte(int(players.size()));
  for (const int32_t id : players) request.writeInt(id);
  request.send();
}
