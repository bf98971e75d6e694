// The other players: what the server tells of them, and what they then do.
#include "client/world/GameScr.h"

#include "client/characters/DelayedActions.h"
#include "client/characters/Mirel.h"
#include "client/data/ActionTable.h"
#include "client/data/GameData.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/shell/Canvas.h"
#include "client/ui/InfoPopup.h"
#include "client/ui/MsgPopup.h"
#include "client/world/Load.h"

using namespace engine;

static Mirel* find(int32_t id) { return Load::gI().getMirel(id); }

void GameScr::onAnyJoin(const PlayerJoin& player) {
  if (!find(player.ID)) Load::gI().AddPlayer(player.make());
}

void GameScr::onPlayerLeave(int32_t idUser) {
  std::erase_if(listPlayerJoin_, [&](auto& each) { return each.ID == idUser; });
  Load::gI().removePlayer(idUser);
}

void GameScr::onMove(int32_t idUser, Vec3 posTo, int DesAngle) {
  for (auto& each : listPlayerJoin_)
    if (each.ID == idUser) each.record.position = posTo;
  Mirel* const mirel = find(idUser);
  if (mirel && !mirel->isOwn()) mirel->SetMoveTo(posTo, DesAngle, false);
}

void GameScr::onAction(int32_t idUser, int16_t action, int16_t angle) {
  Mirel* const mirel = find(idUser);
  if (mirel) mirel->SetNextAction(action, angle);
}

void GameScr::onSetAction(int32_t idUser, int16_t chair, int16_t seat, int16_t angle) {
  if (Mirel* const mirel = find(idUser)) mirel->OnActionItem(chair, seat, angle);
}

namespace {

struct MeJoin {
  explicit MeJoin(myReader& in) {
    join.room = in.ReadShort();
    join.board = in.ReadShort();
    if (join.board == kRefused) {
      refusal = in.ReadUTF();
      return;
    }
    if (join.board != kWithoutPlayers) {
      join.position = in.ReadShort3();
      for (int left = in.ReadShort(); left > 0; --left) join.players.push_back(PlayerJoin::readInRoom(in));
    }
  }
  void apply() {
    if (join.board == kRefused) return InfoPopup::gI().startOK(refusal);
    GameScr::gI().onJoin(std::move(join));
  }
  static constexpr int kRefused = -1, kWithoutPlayers = -2;
  GameScr::Join join;
  std::string refusal;
};

struct PlayerJoins {
  explicit PlayerJoins(myReader& in) : player(PlayerJoin::readJoining(in)) {}
  void apply() const { GameScr::gI().onAnyJoin(player); }
  PlayerJoin player;
};

struct PlayerLeaves {
  explicit PlayerLeaves(myReader& in) : player(in.ReadInt()) {}
  void apply() const { GameScr::gI().onPlayerLeave(player); }
  int32_t player;
};

struct Move {
  explicit Move(myReader& in)
      : player(in.ReadInt()), to(in.ReadShort3()), type(in.ReadSByte()), angle(in.ReadShort()) {}
  void apply() const { GameScr::gI().onMove(player, to, angle); }
  int32_t player;
  Vec3 to;
  int8_t type;
  int16_t angle;
};

struct Feeling {
  explicit Feeling(myReader& in)
      : player(in.ReadInt()), type(in.ReadSByte()), angle(in.ReadShort()), action(in.ReadShort()) {}
  void apply() const { GameScr::gI().onAction(player, action, angle); }
  int32_t player;
  int8_t type;
  int16_t angle, action;
};

struct Seat {
  explicit Seat(myReader& in) : player(in.ReadInt()), chair(in.ReadShort()) {
    if (chair == -1) return;
    place = in.ReadShort();
    angle = in.ReadShort();
    in.ReadShort2();
  }
  void apply() const { GameScr::gI().onSetAction(player, chair, place, angle); }
  int32_t player;
  int16_t chair, place = 0, angle = 0;
};

const GlobalMessageHandler::Rows rows{{Cmd_Message::ME_JOIN_PARK, reads<MeJoin>},
                                      {Cmd_Message::PLAYER_JOIN_PARK, reads<PlayerJoins>},
                                      {Cmd_Message::PLAYER_LEAVE_PARK, reads<PlayerLeaves>},
                                      {Cmd_Message::MOVE_PARK, reads<Move>},
                                      {Cmd_Message::MIREL_FEEL, reads<Feeling>},
                                      {Cmd_Message::SET_ACTION, reads<Seat>}};

}  // namespace
