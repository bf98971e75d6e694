// What the server tells of the map that the player is on.
#include <optional>

#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/characters/whenThere.h"
#include "client/chat/trace.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/people/interactions.h"
#include "client/stalls/ShopTradePopup.h"
#include "client/texts/connection.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"

using namespace engine;

namespace {

// The answer to the player's own join: a refusal with its reason, or what is in the room. The
// constructor reads in the message's order, so a field moved or left out shifts all that follow.
struct MeJoin {
  explicit MeJoin(myReader& in) {
    constexpr int kRefused = -1, kWithoutPlayers = -2, kFirstWithKind = 500;
    join.room = in.ReadShort();
    join.board = in.ReadShort();
    isRefused = join.board == kRefused;
    if (isRefused) {
      why = in.ReadUTF();
      return;
    }
    // With board -2 the message has neither position nor players, and goes straight on to the
    // objects.
    if (join.board != kWithoutPlayers) {
      join.position = in.ReadShort3();
      for (int left = in.ReadShort(); left > 0; --left) join.players.push_back(PlayerJoin::readInRoom(in));
    }
    for (int left = in.ReadByte(); left > 0; --left) join.objects.push_back(DynamicRecord::readInRoom(in));
    // Unknown objects are dropped only now, because each had to be read to get to the next.
    std::erase_if(join.objects, [](const DynamicRecord& each) { return !each.isKnown(); });
    // Below room 500, or when the message ends here, the map's kind keeps its defaults.
    if (join.room >= kFirstWithKind && in.available() > 0) {
      join.typeMap = in.ReadSByte();
      join.kind.isBeach = in.ReadBool();
      in.ReadBool();  // a bus: every map has one or not
      join.kind.isRotate = in.ReadBool();
      join.kind.IDnightMap = in.ReadShort();
    }
    for (int left = in.available() > 0 ? in.ReadShort() : 0; left > 0; --left) {
      // Read in a statement of its own: inside the call below, seller and slogan could be read in
      // either order.
      const int32_t seller = in.ReadInt();
      stalls.emplace_back(seller, in.ReadUTF());
    }
  }
  // To be called once, since join is moved out. After a refusal stalls is empty, as the
  // constructor returned before it.
  void apply() {
    GameScr& world = GameScr::gI();
    isRefused ? world.onRefused(why) : world.onJoin(std::move(join));
    for (const auto& [seller, slogan] : stalls) ShopTradePopup::gI().setShopTradeOther(slogan, seller);
  }
  GameScr::Join join;
  std::vector<std::pair<int32_t, std::string>> stalls;
  bool isRefused;
  std::string why;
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
  // Members are initialised in the order of their declaration, not of this list, so player has to
  // stay declared before to.
  explicit Move(myReader& in) : player(in.ReadInt()), to(in.ReadShort3()) {
    in.ReadSByte();
    angle = in.ReadShort();
  }
  void apply() const { GameScr::gI().onMove(player, to, angle); }
  int32_t player;
  Vec3 to;
  int16_t angle;
};

struct Feeling {
  explicit Feeling(myReader& in) : player(in.ReadInt()) {
    in.ReadSByte();
    angle = in.ReadShort();
    action = in.ReadShort();
  }
  void apply() const { GameScr::gI().onAction(player, action, angle); }
  int32_t player;
  int16_t angle, action;
};

// Chair -1 ends the message, and the other fields then keep their defaults.
struct Seat {
  explicit Seat(myReader& in) : player(in.ReadInt()), chair(in.ReadShort()) {
    if (chair == -1) return;
    place = in.ReadShort();
    angle = in.ReadShort();
    point = in.ReadShort2();
    if (in.available() > 0) thing = in.ReadInt();
  }
  void apply() const {
    trace("--SetAction " + std::to_string(player) + " IDchair " + std::to_string(chair) + " action " +
          std::to_string(place));
    // Two values of chair stand for a point to act at; only then is point used, and only otherwise
    // thing.
    if (chair == kStandsThere || chair == kStandsThereToo)
      actAtPoint(player, place, angle, point);
    else
      GameScr::gI().onSetAction(player, chair, place, angle, thing);
  }
  int32_t player, thing = -1;
  int16_t chair, place = 0, angle = 0;
  engine::Vec2 point{0};
};

// Kinds 1 and 2 bring an action and a text, 3 and 4 a switch. With another kind nothing more is
// read, and nothing is shown.
struct Level {
  explicit Level(myReader& in) : player(in.ReadInt()), kind(in.ReadSByte()) {
    if (kind == 1 || kind == 2) {
      in.ReadShort();
      action = in.ReadShort();
      info = in.ReadUTF();
    } else if (kind == 3 || kind == 4) {
      onOff = in.ReadSByte();
    }
  }
  void apply() const {
    whenThere(player, [news = *this](Mirel& who) { news.show(who); });
  }
  // Kinds 1 and 2 are passed on for anybody, 3 and 4 only show on the own character.
  void show(Mirel& who) const {
    if (kind == 1 || kind == 2)
      GameScr::gI().onChangeLV(player, kind, action, info);
    else if ((kind == 3 || kind == 4) && who.isOwn())
      who.tag.CreateLevelUpParticle(kind, onOff);
  }
  int32_t player;
  int8_t kind, onOff = 0;
  int16_t action = 0;
  std::string info;
};

// How somebody stands and moves from now on.
struct Motion {
  explicit Motion(myReader& in) : player(in.ReadInt()), kind(in.ReadByte()) {
    if (kind != kNew) return;
    move = in.ReadShort();
    stand = in.ReadShort();
    // Sent in tenths: 45 is a speed of 4.5.
    speed = float(in.ReadShort()) / 10;
  }
  void apply() const {
    // Kind 0 leaves the defaults and only has him stand again; above 1 nothing happens.
    if (kind > kNew) return;
    whenThere(player, [news = *this](Mirel& who) {
      if (news.kind == kNew) who.SetDefaultAction(news.stand, news.move, news.speed);
      GameScr::gI().onAction(who.ID, who.standAction, -1);
    });
  }
  static constexpr uint8_t kNew = 1;
  int32_t player;
  uint8_t kind;
  int16_t move = 0, stand = 0;
  float speed = 0;
};

// Whoever waits behind the loading view for a place that can't be read stays where he is.
void readJoin(Message& message) {
  // Only the reading is inside the try, so an error in apply isn't reported as a place that can't
  // be read. After the refusal the error is thrown on, so the caller still gets it.
  std::optional<MeJoin> join;
  try {
    join.emplace(message.r);
  } catch (const std::exception&) {
    if (MsgPopup::gI().isCurrent()) GameScr::gI().onRefused(MyTT::yeucauthatbai);
    throw;
  }
  join->apply();
}

const GlobalMessageHandler::Rows rows{{Cmd_Message::ME_JOIN_PARK, readJoin},
                                      {Cmd_Message::PLAYER_JOIN_PARK, reads<PlayerJoins>},
                                      {Cmd_Message::PLAYER_LEAVE_PARK, reads<PlayerLeaves>},
                                      {Cmd_Message::MOVE_PARK, reads<Move>},
                                      {Cmd_Message::MIREL_FEEL, reads<Feeling>},
                                      {Cmd_Message::SET_ACTION, reads<Seat>},
                                      {Cmd_Message::CHANGE_LEVEL, reads<Level>},
                                      {Cmd_Message::CHANGE_MOVE_OTHER, reads<Motion>}};

}  // namespace
