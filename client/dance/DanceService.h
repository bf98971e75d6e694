#pragma once
#include <span>

#include "client/net/MessageControler.h"
#include "engine/core/Singles.h"

struct RecordKeyMain;

// The requests of the rooms to dance in, and of the matches.
class DanceService : public MessageControler {
 public:
  static DanceService& gI() { return engine::single<DanceService>(); }
  DanceService();  // on the game connection
  explicit DanceService(Session& session) : MessageControler(session) {}

  // --- The list of rooms
  void getListRoom();
  void doCreateRoom(std::string_view name, int type, std::string_view pass, int mode);
  void doQuickPlay();
  void doQuickPlayArena();
  void joinByID(int ID);

  // --- In a room
  void doReady(bool ready);
  void doStart();
  void doLoaded(int state);  // one of `loadedKinds`
  void doSelectedMusic(int id, int sanNhay, int type, int doKho, int mode);
  void changeStatusDance(bool plays, int team);  // team -1: none is asked for
  void addPlayerToBoard();
  void requestPlayerToBoard(std::span<const int32_t> players);

  // --- In a match. What was pressed in the measure is taken from RecordKeyCurrent.
  void sendKeyPress(int idKey, int posKey, int dir);
  void doState(int state, int nhip, std::span<const int16_t> listKeyPress);
  void doStateBubble(int state, int nhip, std::span<const int8_t> results,
                     std::span<const int16_t> listKeyPress);
  void sendRecordKey(int nhip);  // which is then forgotten
  void inviteDance(int32_t IDuser);
  void sendRecordDance(std::span<const RecordKeyMain> listRecord, int danceStyle);
};
