/*
 * Turns each request of the dance rooms and matches into one message: init or initSub picks the
 * command, the write calls append the fields, and send passes it on. The fields carry no names, so
 * their order and widths are the agreement with the receiver and must not change on one side
 * alone. During a match the pressed keys are read from RecordKeyCurrent by measure number.
 * sendRecordKey also clears them, so the state of a measure has to be sent before its record.
 */
#include "client/dance/DanceService.h"

#include "client/match/RecordDance.h"
#include "client/match/RecordKeyCurrent.h"
#include "client/match/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/Session.h"

DanceService::DanceService() : DanceService(Session::Game()) {}

void DanceService::getListRoom() { init(Cmd::GET_LIST_ROOM_DANCE).send(); }

void DanceService::doCreateRoom(std::string_view name, int type, std::string_view pass, int mode) {
  // The password is written even when it is empty, so that the mode after it keeps its place.
  init(Cmd::CREATE_ROOM).writeUTF(name).writeByte(type).writeUTF(pass).writeByte(mode).opens().send();
}

void DanceService::doQuickPlay() { init(Cmd::QUICK_PLAY).opens().send(); }

void DanceService::doQuickPlayArena() { init(Cmd::JOIN_DANCE_ARENA).opens().send(); }

void DanceService::joinByID(int ID) { init(Cmd::JOIN_BY_ID).writeShort(ID).opens().send(); }

void DanceService::doReady(bool ready) { init(Cmd::READY_DANCE).writeBoolean(ready).send(); }

void DanceService::doStart() { init(Cmd::START_DANCE).send(); }

void DanceService::doLoaded(int state) { initSub(Cmd::LOADED_DANCE, state).send(); }

void DanceService::doSelectedMusic(int id, int sanNhay, int type, int doKho, int mode) {
  init(Cmd::SELECTED_MUSIC_DANCE)
      .writeShort(id)
      .writeByte(sanNhay)
      .writeByte(type)
      .writeByte(doKho)
      .writeByte(mode)
      .send();
}

void DanceService::changeStatusDance(bool plays, int team) {
  Request request = init(Cmd::CHANGE_STATUS_DANCE);
  request.writeBoolean(plays);
  // For -1 the byte is left out altogether, not sent as -1, and the message ends after the
  // boolean.
  if (team != -1) request.writeByte(team);
  request.send();
}

void DanceService::addPlayerToBoard() { init(Cmd::ADD_PLAYER_TO_BOARD).send(); }

void DanceService::requestPlayerToBoard(std::span<const int32_t> players) {
  Request request = init(Cmd::REQUEST_PLAYER_TO_BOARD);
  // The count goes ahead of the IDs so that the reader knows where they end; it has one byte,
  // which limits how many players fit.
  request.writeByte(int(players.size()));
  for (const int32_t id : players) request.writeInt(id);
  request.send();
}

// --- In a match

void DanceService::sendKeyPress(int idKey, int posKey, int dir) {
  initSub(Cmd::KEY_DANCE, keyKinds::Pressed)
      .writeShort(idKey)
      .writeByte(posKey)
      .writeByte(dir)
      .eachCounts()
      .send();
}

// Appends the part that both state messages end with: one byte for the measure from
// getCapchaInfoDir, the keys with their count, then the records with theirs. Two keys and three
// records take 1 + 1 + 2 + 1 + 6 = 11 bytes. Keys are held as int16_t but go out as one byte each.
// The same request is returned so that the caller can go on chaining.
static Request& writePressed(Request& request, int nhip, std::span<const int16_t> listKeyPress) {
  const RecordKeyCurrent& buffer = RecordKeyCurrent::gI();
  request.writeByte(buffer.getCapchaInfoDir(nhip)).writeByte(int(listKeyPress.size()));
  for (const int16_t key : listKeyPress) request.writeByte(key);
  const auto records = buffer.getListRecord(nhip);
  request.writeByte(int(records.size()));
  for (const auto& each : records) request.writeByte(each.pos).writeByte(each.state);
  return request;
}

void DanceService::doState(int state, int nhip, std::span<const int16_t> listKeyPress) {
  Request request = init(Cmd::STATE_DANCE);
  writePressed(request.writeByte(state).writeShort(nhip), nhip, listKeyPress).eachCounts().send();
}

void DanceService::doStateBubble(int state, int nhip, std::span<const int8_t> results,
                                 std::span<const int16_t> listKeyPress) {
  // Uses the same command as doState, but puts the counted results between the measure and the
  // common part, so the receiver needs the state to know which layout follows.
  Request request = init(Cmd::STATE_DANCE);
  request.writeByte(state).writeShort(nhip).writeByte(int(results.size()));
  for (const int8_t each : results) request.writeByte(each);
  writePressed(request, nhip, listKeyPress).eachCounts().send();
}

void DanceService::sendRecordKey(int nhip) {
  const auto records = RecordKeyCurrent::gI().getListRecord(nhip);
  Request request = initSub(Cmd::RECORD_KEY_DANCE, recordKinds::Measure);
  // The measure is a byte here, while the state messages write it as a short.
  request.writeByte(nhip).writeByte(int(records.size()));
  for (const auto& each : records) {
    // Each record takes 11 bytes: four for the time and seven single ones.
    request.writeInt(each.time).writeByte(each.state).writeByte(each.pos).writeByte(each.result);
    request.writeByte(each.x).writeByte(each.y).writeByte(each.dir).writeByte(each.fingerID);
  }
  request.eachCounts().send();
  // Cleared only once the message is sent, as the loop above still needs the records.
  RecordKeyCurrent::gI().clearRecord(nhip);
}

void DanceService::inviteDance(int32_t IDuser) {
  initSub(Cmd::COUBLE_DANCE, coupleKinds::Invite).writeInt(IDuser).send();
}

void DanceService::sendRecordDance(std::span<const RecordKeyMain> listRecord, int danceStyle) {
  Request request = init(Cmd::RECORD_DANCE);
  // A whole dance holds many more keys than one measure, hence a short for the count.
  request.writeByte(danceStyle).writeShort(int(listRecord.size()));
  for (const RecordKeyMain& key : listRecord) {
    // The keys are first brought into the form of the live records. The layout is still not that
    // of sendRecordKey: curAnim stands between pos and result, which makes 12 bytes each.
    const auto each = RecordKeyCurrent::make(key);
    request.writeInt(each.time).writeByte(each.state).writeByte(each.pos).writeByte(each.curAnim);
    request.writeByte(each.result).writeByte(each.x).writeByte(each.y).writeByte(each.dir);
    request.writeByte(each.fingerID);
  }
  request.send();
}
