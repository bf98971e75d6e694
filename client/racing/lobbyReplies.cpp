// What the server tells in the lobby of the races.
#include "client/base/myReader.h"
#include "client/net/Answer.h"
#include "client/net/Cmd_Message.h"
#include "client/net/ParkMessageHandler.h"
#include "client/net/ParkService.h"
#include "client/net/ReconnectInfo.h"
#include "client/net/TouchCheck.h"
#include "client/racing/RaceCreateRoomPopUp.h"
#include "client/racing/RaceFindRoomScreen.h"
#include "client/racing/RaceScr.h"
#include "client/racing/RaceWaitingRoomScr.h"
#include "client/racing/kinds.h"
#include "client/texts/racing.h"
#include "client/world/GameScr.h"

using namespace engine;

namespace {

// The rooms for the list, after a short with their count; zero or less gives an empty list.
// apply() moves them out, so it can run only once.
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

// --- A single room

struct Opened {
  // The reads must keep this order, as the fields follow each other without names. The reply says
  // only whether there is a password; the password itself comes from the popup in which the room
  // was made.
  explicit Opened(myReader& in) {
    room.readPlace(in);
    room.readOwned(in);
    room.isPass = in.ReadBool();
    room.RaceMode = in.ReadSByte();
  }
  void apply() const { RaceWaitingRoomScr::gI().join(room, RaceCreateRoomPopUp::gI().rememPass); }
  RaceRoomInfo room;
};

// An open one, in which the server expects the player: there is no password to tell.
struct AnyRoom {
  explicit AnyRoom(myReader& in) {
    room.readPlace(in);
    room.readOwned(in);
    room.RaceMode = in.ReadSByte();
  }
  void apply() const {
    if (Answer::isLate()) return;  // he has gone back
    // Set before doJoin(), so the waiting room knows its destination by the time an answer comes.
    RaceWaitingRoomScr::gI().expected = room;
    // Otherwise a password left from an earlier room would remain for this one.
    ReconnectInfo::gI().JoinParkPass.clear();
    // A named local, so it lasts until doJoin() has returned.
    const TouchCheck touch;
    ParkService::gI().doJoin(room.IDRoom, room.IDBoard, Vec3(0));
  }
  RaceRoomInfo room;
};

// Unlike the other replies for one room, it spells out owner, name and type here and has no
// password flag. The password is the one that the search screen remembers.
struct FoundByNumber {
  explicit FoundByNumber(myReader& in) {
    room.readPlace(in);
    room.IDOwner = in.ReadInt();
    room.name = in.ReadUTF();
    room.Type = in.ReadSByte();
    room.RaceMode = in.ReadSByte();
  }
  void apply() const { RaceWaitingRoomScr::gI().join(room, RaceFindRoomScreen::gI().rememPass); }
  RaceRoomInfo room;
};

// --- Points on the way, with what is left to the last one

struct CheckPoints {
  explicit CheckPoints(myReader& in) {
    for (int left = in.ReadShort(); left > 0; --left) points.push_back(in.ReadInt3());
  }
  void apply() {
    std::vector<float> left(points.size());
    // Runs from the last point, which has 0 left, back to the first. Points at 0, 30 and 70 on a
    // straight line get 70, 40 and 0. With one point or none the loop does not run.
    for (size_t i = points.size(); i-- > 1;) left[i - 1] = left[i] + glm::distance(points[i - 1], points[i]);
    // Moved only now, since the distances are measured from these points.
    RaceScr::gI().checkPoints = std::move(points);
    RaceScr::gI().checkPointDis = std::move(left);
  }
  std::vector<Vec3> points;
};

// --- An invitation from a room

struct Invitation : RoomInvitation {
  using RoomInvitation::RoomInvitation;
  void apply() const {
    // The room and password are captured by value, because the callback may run after this reply
    // is gone.
    RaceFindRoomScreen::gI().onInvited(name + MyTT::MoiVaoPhongDua, [room = RaceRoomInfo{room}, pass = pass] {
      RaceWaitingRoomScr::gI().join(room, pass);
    });
  }
};

// Looks the screen up without making it, so an invitation that arrives before the lobby was ever
// opened does not create one.
bool isInLobby() {
  const auto* const lobby = singleIfMade<RaceFindRoomScreen>();
  return lobby && lobby->IsCurrent();
}

using Cmd = Cmd_Message;
// The room replies share one command and are told apart by their kind. The invitation has no kind,
// but is taken only while the lobby is the current screen.
const ParkMessageHandler::Rows rows{{Cmd::GET_LIST_ROOM_RACE, raceRoomKinds::List, reads<RoomList>},
                                    {Cmd::GET_LIST_ROOM_RACE, raceRoomKinds::Open, reads<Opened>},
                                    {Cmd::GET_LIST_ROOM_RACE, raceRoomKinds::Any, reads<AnyRoom>},
                                    {Cmd::GET_LIST_ROOM_RACE, raceRoomKinds::Find, reads<FoundByNumber>},
                                    {Cmd::GET_LIST_ROOM_RACE, raceRoomKinds::CheckPoints, reads<CheckPoints>},
                                    {Cmd::REQUEST_PLAYER_TO_BOARD, reads<Invitation>, isInLobby}};

}  // namespace
