// What the server tells in the lobby of the races.
#include "client/base/MyTT.h"
#include "client/base/myReader.h"
#include "client/net/ParkMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/net/ReconnectInfo.h"
#include "client/net/TouchCheck.h"
#include "client/racing/RaceCreateRoomPopUp.h"
#include "client/racing/RaceFindRoomScreen.h"
#include "client/racing/RaceScr.h"
#include "client/racing/RaceWaitingRoomScr.h"
#include "client/world/GameScr.h"

using namespace engine;

namespace {

struct RoomList {
  explicit RoomList(myReader& in) {
    for (int left = in.ReadShort(); left > 0; --left) rooms.push_back(RaceRoomInfo::readInList(in));
  }
  void apply() {
    GameScr::gI().roomID = 0;
    RaceFindRoomScreen::gI().sortFilterListRoom(std::move(rooms));
  }
  std::vector<RaceRoomInfo> rooms;
};

// --- A single room: where it is comes first, and then what it is

struct Answer {
  Answer(myReader& in, RaceRoomInfo (*read)(myReader&)) {
    const int16_t number = in.ReadShort(), board = in.ReadShort();
    room = read(in);
    room.IDRoom = number;
    room.IDBoard = board;
  }
  RaceRoomInfo room;
};

struct Opened : Answer {
  explicit Opened(myReader& in) : Answer(in, RaceRoomInfo::readOwned) {
    room.isPass = in.ReadBool();
    room.RaceMode = in.ReadSByte();
  }
  void apply() const { RaceWaitingRoomScr::gI().join(room, RaceCreateRoomPopUp::gI().rememPass); }
};

// An open one, in which the server expects the player: there is no password to tell.
struct AnyRoom : Answer {
  explicit AnyRoom(myReader& in) : Answer(in, RaceRoomInfo::readOwned) { room.RaceMode = in.ReadSByte(); }
  void apply() const {
    RaceWaitingRoomScr::gI().InfoCurRoom = room;
    ReconnectInfo::gI().JoinParkPass.clear();
    const TouchCheck touch;
    ParkService::gI().doJoin(room.IDRoom, room.IDBoard, Vec3(0));
  }
};

struct FoundByNumber : Answer {
  static RaceRoomInfo read(myReader& in) {
    RaceRoomInfo room;
    room.IDOwner = in.ReadInt();
    room.name = in.ReadUTF();
    room.Type = in.ReadSByte();
    room.RaceMode = in.ReadSByte();
    return room;
  }
  explicit FoundByNumber(myReader& in) : Answer(in, read) {}
  void apply() const { RaceWaitingRoomScr::gI().join(room, RaceFindRoomScreen::gI().rememPass); }
};

// --- Points on the way, with what is left to the last one

struct CheckPoints {
  explicit CheckPoints(myReader& in) {
    for (int left = in.ReadShort(); left > 0; --left) points.push_back(in.ReadInt3());
  }
  void apply() {
    std::vector<float> left(points.size());
    for (size_t i = points.size(); i-- > 1;) left[i - 1] = left[i] + glm::distance(points[i - 1], points[i]);
    RaceScr::gI().checkPoints = std::move(points);
    RaceScr::gI().checkPointDis = std::move(left);
  }
  std::vector<Vec3> points;
};

// --- An invitation from a room

struct Invitation {
  explicit Invitation(myReader& in) {
    in.ReadInt();  // who asks
    name = in.ReadUTF();
    const int16_t number = in.ReadShort(), board = in.ReadShort();
    pass = in.ReadUTF();
    room = RaceRoomInfo::readOwned(in);
    room.IDRoom = number;
    room.IDBoard = board;
  }
  void apply() const {
    RaceFindRoomScreen::gI().onInvited(name + MyTT::MoiVaoPhongDua, [room = room, pass = pass] {
      RaceWaitingRoomScr::gI().join(room, pass);
    });
  }
  std::string name, pass;
  RaceRoomInfo room;
};

bool isInLobby() {
  const auto* const lobby = singleIfMade<RaceFindRoomScreen>();
  return lobby && lobby->IsCurrent();
}

using Cmd = Cmd_Message;
const ParkMessageHandler::Rows rows{{Cmd::GET_LIST_ROOM_RACE, 0, reads<RoomList>},
                                    {Cmd::GET_LIST_ROOM_RACE, 1, reads<Opened>},
                                    {Cmd::GET_LIST_ROOM_RACE, 2, reads<AnyRoom>},
                                    {Cmd::GET_LIST_ROOM_RACE, 3, reads<FoundByNumber>},
                                    {Cmd::GET_LIST_ROOM_RACE, 4, reads<CheckPoints>},
                                    {Cmd::REQUEST_PLAYER_TO_BOARD, reads<Invitation>, isInLobby}};

}  // namespace
