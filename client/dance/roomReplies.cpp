// What the server tells of the rooms to dance in.
#include "client/base/myReader.h"
#include "client/dance/CreateRoomPopUp.h"
#include "client/dance/FindRoomScreen.h"
#include "client/dance/InviteFriendScr.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/match/DanceScr.h"
#include "client/net/Cmd_Message.h"
#include "client/net/ParkMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/texts/dance.h"
#include "client/wedding/hall.h"
#include "client/world/GameScr.h"

using namespace engine;

namespace {

// --- The list

struct RoomList {
  // The count comes first; zero or a negative one leaves the list empty.
  explicit RoomList(myReader& in) {
    for (int left = in.ReadShort(); left > 0; --left) rooms.push_back(RoomInfo::readInList(in));
  }
  // The rooms are moved out to the screen, so this can be applied only once.
  void apply() {
    GameScr::gI().roomID = 0;
    FindRoomScreen::gI().onListRoom(std::move(rooms));
  }
  std::vector<RoomInfo> rooms;
};

// The constructor must read in the order of the wire: place, owner's part, password flag, mode.
// The message tells only whether there is a password, so apply() takes the text from the popup
// where it was remembered.
struct Opened {
  explicit Opened(myReader& in) {
    room.readPlace(in);
    room.readOwned(in);
    room.isPass = in.ReadBool();
    room.DanceMode = in.ReadSByte();
  }
  void apply() const { WaitingRoomScr::gI().join(room, CreateRoomPopUp::gI().rememPass); }
  RoomInfo room;
};

// The server brings the player there by itself.
struct Arena : Opened {
  using Opened::Opened;
  // This hides the inherited apply() and is not virtual, so the command's row has to name Arena
  // itself or the player would ask to join.
  void apply() const { WaitingRoomScr::gI().expected = room; }
};

struct AnyRoom {
  explicit AnyRoom(myReader& in) {
    room.readPlace(in);
    // Here the password comes with the message, between the place and the owner's part.
    pass = in.ReadUTF();
    room.readOwned(in);
    room.DanceMode = in.ReadSByte();
  }
  void apply() const { WaitingRoomScr::gI().join(room, pass); }
  RoomInfo room;
  std::string pass;
};

struct FoundByNumber {
  explicit FoundByNumber(myReader& in) {
    // Rooms go up to 199, which one signed byte tells as -57.
    constexpr int kHighest = -57, kAround = 256;
    const int number = in.ReadSByte();
    // A byte of -57 becomes 199 and -128 becomes 128, while 127 stays 127. Values from -56 to -1
    // are not shifted and stay negative.
    room.IDRoom = number <= kHighest ? number + kAround : number;
    room.IDBoard = in.ReadShort();
    // The owner's part is optional, so this has to be tested before reading on; it also decides
    // which way apply() goes.
    isTold = in.available() > 0;
    if (isTold) room.readOwned(in);
  }
  void apply() const {
    // With the owner's part known, he joins through the waiting room screen with the password
    // remembered from the search; otherwise the park service takes him by room and board alone.
    if (isTold) return WaitingRoomScr::gI().join(room, FindRoomScreen::gI().rememPass);
    ParkService::gI().doJoin(room.IDRoom, room.IDBoard, Vec3(0));  // called there from a home
  }
  RoomInfo room;
  bool isTold;
};

// --- In the room, also one to race in. What comes after the player has left it is too late.

struct Ready {
  // Members are initialized in the order they are declared, so player has to stay declared before
  // isReady for the reads to match the wire.
  explicit Ready(myReader& in) : player(in.ReadInt()), isReady(in.ReadBool()) {}
  void apply() const {
    if (WaitingRoom* const room = WaitingRoom::there()) room->onReady(player, isReady);
  }
  int32_t player;
  bool isReady;
};

struct Start {
  explicit Start(myReader& in) : start(in) {}
  void apply() {
    // A start is dropped when the player is not in the dance waiting room or a dance is already
    // starting, so a repeated message does not begin it twice.
    if (WaitingRoomScr::gI().isThere() && !DanceScr::isStartDance())
      WaitingRoomScr::gI().Start(std::move(start));
  }
  DanceStart start;
};

struct Choice {
  explicit Choice(myReader& in)
      : song(in.ReadShort()),
        stage(in.ReadSByte()),
        style(in.ReadSByte()),
        level(in.ReadSByte()),
        mode(in.ReadSByte()) {}
  void apply() const {
    // The callback gets its own copy of the values and so does not depend on how long this message
    // lives.
    WaitingRoom::hear([told = *this](WaitingRoom& room) {
      // The room that hears this may be one to race in, which has no song to choose; only the
      // dance room takes it.
      if (&room == &WaitingRoomScr::gI())
        WaitingRoomScr::gI().onSelectedMusic(told.song, told.stage, told.style, told.level, told.mode);
    });
  }
  // The declaration order here decides the order of the reads in the constructor: song, stage,
  // style, level, mode. Moving a field would shift the values that follow.
  int16_t song;
  int8_t stage, style, level, mode;
};

struct Status {
  explicit Status(myReader& in) {
    status.owner = in.ReadInt();
    for (int left = in.ReadByte(); left > 0; --left) {
      auto& player = status.players.emplace_back();
      player.id = in.ReadInt();
      player.isPlay = in.ReadBool();
      player.isReady = in.ReadBool();
    }
    // The teams are an optional tail. When present, each has its own count followed by the ids of
    // its players; otherwise the teams stay empty and hasTeams says so.
    status.hasTeams = in.available() > 0;
    if (!status.hasTeams) return;
    for (auto& team : status.teams)
      for (int left = in.ReadByte(); left > 0; --left) team.push_back(in.ReadInt());
  }
  void apply() const {
    WaitingRoom::hear([status = status](WaitingRoom& room) { room.onChangeStatus(status); });
  }
  WaitingRoom::Status status;
};

struct Download {
  // The short at the end is read past and not kept.
  explicit Download(myReader& in) : player(in.ReadInt()), isDownloading(in.ReadBool()) { in.ReadShort(); }
  void apply() const {
    if (WaitingRoom* const room = WaitingRoom::there()) room->onChangeStatusDownload(player, isDownloading);
  }
  int32_t player;
  bool isDownloading;
};

// Out of the room, or over into another one.
struct Kick {
  // An empty message is a plain kick; anything in it is the place to move to.
  explicit Kick(myReader& in) : isMove(in.available() > 0) {
    if (!isMove) return;
    room = in.ReadShort();
    board = in.ReadShort();
    position = in.ReadShort3();
  }
  void apply() const {
    WaitingRoom* const left = WaitingRoom::there();
    // The match is ended first, before the player is moved or told that he was kicked. A move is
    // carried out even when he is in no waiting room, but a plain kick then does nothing.
    if (left) left->endPlay();
    if (isMove)
      ParkService::gI().doJoin(room, board, position);
    else if (left)
      left->beKickByHost();
  }
  bool isMove;
  int room = 0, board = 0;
  Vec3 position{0};
};

// --- Invitations

struct Invitable {
  explicit Invitable(myReader& in) {
    for (int left = in.ReadByte(); left > 0; --left) {
      auto& player = players.emplace_back();
      player.ID = in.ReadInt();
      player.name = in.ReadUTF();
      player.lv = in.ReadShort();
      player.gender = in.ReadSByte();
    }
  }
  void apply() { InviteFriendScr::gI().MakeListInvite(std::move(players)); }
  std::vector<InviteFriendScr::PlayerRequest> players;
};

struct Invitation : RoomInvitation {
  using RoomInvitation::RoomInvitation;
  void apply() const {
    // Room and password are copied into the callback, so the player can accept after this message
    // is gone.
    FindRoomScreen::gI().onInvited(name + MyTT::moivaophongnhay, [room = RoomInfo{room}, pass = pass] {
      WaitingRoomScr::gI().join(room, pass);
    });
  }
};

using Cmd = Cmd_Message;
// Ties each command to the type that reads and applies it. A new reply needs a constructor taking
// the reader, an apply() and a row here.
const ParkMessageHandler::Rows rows{{Cmd::GET_LIST_ROOM_DANCE, reads<RoomList>},
                                    {Cmd::CREATE_ROOM, reads<Opened>},
                                    {Cmd::QUICK_PLAY, reads<AnyRoom>},
                                    {Cmd::JOIN_BY_ID, reads<FoundByNumber>},
                                    {Cmd::JOIN_DANCE_ARENA, reads<Arena>},
                                    {Cmd::READY_DANCE, reads<Ready>},
                                    {Cmd::START_DANCE, reads<Start>},
                                    {Cmd::SELECTED_MUSIC_DANCE, reads<Choice>},
                                    {Cmd::CHANGE_STATUS_DANCE, reads<Status>},
                                    {Cmd::STATUS_DOWNLOAD, reads<Download>},
                                    {Cmd::KICK_PLAYER, reads<Kick>},
                                    {Cmd::ADD_PLAYER_TO_BOARD, reads<Invitable>},
                                    {Cmd::REQUEST_PLAYER_TO_BOARD, reads<Invitation>}};

}  // namespace
