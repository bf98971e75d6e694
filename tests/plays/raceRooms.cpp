// Players meet in a room to race, agree and start.
#include "client/dance/InviteFriendScr.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/net/Cmd_Message.h"
#include "client/racing/RaceCreateRoomPopUp.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "engine/ui/Button.h"
#include "server/Reply.h"
#include "tests/plays/Racing.h"
#include "tests/plays/Relay.h"

using namespace engine;
using Cmd = Cmd_Message;

namespace {

// The box at the bottom holds the buttons and names of the room, and the stage window is where a
// track is chosen.
const std::string kRoom = "/Canvas/PanelGeneral/RaceWaitRoomScr/", kBox = kRoom + "Bottom/BGMusicBox/",
                  kStages = kRoom + "SettingStage/Bg/";

struct RaceRooms : Racing {
  // For a guest this button says that he is ready. For the host the same button starts the race,
  // as theHostInvitesAndStarts shows.
  void getReady() {
    expect("tap " + kBox + "BtnPlay");
    hearReady();
  }
  // Ends a race early in the only order that works: the fade must be over, and Minh must report
  // that he has loaded, since a bot has no scene that would do it. Only then are there cars and a
  // race to leave. Closing the rewards leads back to the room.
  void leaveRace() {
    waitFor("the light", [] { return FadeScreen::gI().fade == FadeScreen::Idle; });
    DanceService(minh.session).doLoaded(2);
    waitFor("the cars", [] { return !RaceScr::gI().raceCars.empty(); });
    RaceScr::gI().BtnExit_Click();
    expect("tap " + kInfo + "Bot/BtnRight");
    waitFor("the prizes", [] { return RaceHud::gI().isShowingRewards(); });
    RaceScr::gI().rewardsClosed();
  }
};

TEST_F(RaceRooms, guestsAgreeWithTheHostAndRaceAgain) {
  openRoom(RaceRoomInfo::TEAM_RACE);
  enter();
  waitFor("the host's mark", [this] { return has(minh.id, &Tag::oHost); });
  EXPECT_EQ(expect("text " + kRoom + "Top/BGRoomTitle/RoomID"), "P. 1");
  // The player is put into team 1 on arrival. After the tap he is in team 0, and the host then
  // changes to team 1, so both have swapped sides.
  waitFor("a place beside the host's team", [] { return Mirel::own()->team == 1; });
  EXPECT_TRUE(has(own(), &Tag::oTeam) && has(minh.id, &Tag::oTeam));
  expect("tap " + kBox + "BtnChangeTeam");
  waitFor("the other team", [] { return Mirel::own()->team == 0; });
  minhs.changeStatusRace(true, 2);
  waitFor("the host in hers", [this] { return Load::gI().getMirel(minh.id)->team == 1; });

  // The player hasn't agreed yet, so the server refuses to start and tells the host why.
  minhs.doStartRace();
  minh.wait(Cmd::SERVER_POPUP);  // somebody isn't ready
  // The race must begin even when a guest who is ready looks at another screen. Both rounds run in
  // the same room, so the second also shows that one can race again.
  for (const auto& [button, screen] : {std::pair("BtnMess", "ChatScreen"), {"BtnInfo", "ProfileScr"}}) {
    getReady();
    expect("tap " + kRoom + "Top/" + button);
    expect("wait 5 screen=" + std::string(screen));
    minhs.doStartRace();
    expect("wait 10 screen=RaceScr");
    minhs.doStartRace();
    minh.wait(Cmd::SERVER_POPUP);  // the others are not back
    leaveRace();
    isIn();
    // After a race nobody counts as ready any more, so the next round has to call getReady()
    // again.
    EXPECT_FALSE(has(own(), &Tag::oSS));
  }
}

TEST_F(RaceRooms, whoeverIsLeftIsTheHostAndChoosesTheTrack) {
  openRoom(RaceRoomInfo::SOLO_RACE);
  enter();
  EXPECT_EQ(expect("active " + kBox + "BtnSetting"), "false");
  // Loading is kept up for 90 frames to imitate a slow entry. The camera must still end at its
  // place in the room.
  MsgPopup::gI().startLoading();
  expect("frame 90");
  MsgPopup::gI().endNoWait();
  EXPECT_EQ(CameraPlayer::gI()->target->name, "posCamera") << "one sees the whole room, however long it took";
  // Minh is the host, so when his connection closes the room passes to the player, whose buttons
  // change with it.
  minh.session.close();
  waitFor("another host", [] { return has(own(), &Tag::oHost); });
  EXPECT_EQ(expect("active " + kBox + "BtnGuest"), "false");
  EXPECT_EQ(expect("active " + kBox + "BtnInvite"), "true");

  // Another server tells only the others, and lists teams that nobody is in.
  Relay relay;
  // The answer to the choice of a track is dropped, so the player's own screen must change the
  // name without it.
  relay.says[Cmd::SELECTED_MUSIC_DANCE] = [](BytesView) { return Relay::Said{}; };
  // The status names a team although the room is for single racers. It must not become a room for
  // teams.
  const Bytes status = server::Reply(Cmd::CHANGE_STATUS_DANCE).i(own()).b(0).b(0).b(0).payload();
  relay.tell(Cmd::CHANGE_STATUS_DANCE, status);
  EXPECT_FALSE(room.isGroup());
  const std::string track = expect("text " + kBox + "Names/Track");
  constexpr int kNone = -1, kShown = 0;
  // Three cases: nothing tapped, the track that is already shown, and another one. Only the last
  // changes the name.
  for (const int tapped : {kNone, kShown, 1}) {
    expect("tap " + kBox + "BtnSetting");
    if (tapped != kNone) room.listStage->cellOf(tapped)->need<Button>().press();
    expect("tap " + kStages + "Bot/BtnAcceptStage");
    expect("step 50");
    EXPECT_EQ(expect("text " + kBox + "Names/Track") == track, tapped <= kShown);
    // Rows count from 0 and tracks from 1, so row 1 is sent as track=2. When nothing was tapped,
    // no such request may go out.
    const std::string chosen = "track=" + std::to_string(tapped + 1);
    EXPECT_EQ(lastRequest().find(chosen) != std::string::npos, tapped != kNone) << lastRequest();
  }

  expect("tap " + kRoom + "Top/BackBtn");
  expect("wait 10 screen=RaceFindRoomScreen");
  expect("wait 10 popup=none");
  EXPECT_FALSE(room.isThere());
}

TEST_F(RaceRooms, theHostInvitesAndStarts) {
  minhs.getListRoomRace();
  goToLobby();
  // The password is also stored in the popup, which is skipped here, so the client remembers it as
  // if it had been typed.
  RaceService::gI().doCreateRoomRace("Moonlight", 1, RaceCreateRoomPopUp::gI().rememPass = "moon", 0);
  isIn();
  expect("tap " + kBox + "BtnInvite");
  waitFor("somebody to invite", [] { return InviteFriendScr::gI().Content->count() == 1; });
  InviteFriendScr::gI().Content->cellOf(0)->need<Button>().press();
  InviteFriendScr::gI().AcceptInvite_Click();
  Message invitation = minh.wait(Cmd::REQUEST_PLAYER_TO_BOARD);
  // The invitation begins with the ID of whoever sent it.
  EXPECT_EQ(invitation.r.ReadInt(), own());

  expect("tap " + kBox + "BtnPlay");
  expect("wait 10 screen=RaceScr");
  leaveRace();
  isIn();

  room.donextroom_click();
  expect("wait 5 popup=MsgPopup");
  // Only the request is looked for. Until an answer leads elsewhere, the player stays in his room.
  waitFor("the request", [this] { return lastRequest().find("JOIN_DANCE_ARENA") != std::string::npos; });
  EXPECT_TRUE(room.isThere());
}

// Another server does that. He reads a message meanwhile.
TEST_F(RaceRooms, whoIsMovedIntoAnotherRoomRacesThere) {
  openRoom(RaceRoomInfo::SOLO_RACE, 2);
  goToLobby();
  RaceService::gI().doCreateRoomRace("Moonlight", 1, "", 0);
  isIn();
  waitFor("his mark", [] { return has(own(), &Tag::oHost); });
  expect("tap " + kRoom + "Top/BtnMess");
  expect("wait 5 screen=ChatScreen");
  Relay relay;
  // Names Minh's room as the new place while the chat covers the player's own. The move must work
  // without the room being on screen.
  relay.tell(Cmd::KICK_PLAYER, server::Reply(Cmd::KICK_PLAYER).s(number).s(board).s3({}).payload());
  waitFor("the other host", [this] { return has(minh.id, &Tag::oHost); });
  // Minh's room was opened with 2 and the player's own with 1, so this shows that the info belongs
  // to the new room.
  EXPECT_EQ(room.InfoCurRoom.Type, 2);
  isIn();
  getReady();
  minhs.doStartRace();
  expect("wait 10 screen=RaceScr");
}

// The server leads the player into them by itself.
TEST_F(RaceRooms, oneToDanceInMayHaveTheSameNumbers) {
  Relay relay;
  WaitingRoom& toDance = WaitingRoomScr::gI();
  // One and the same message is used for both kinds of room. Only the place the player comes from
  // can tell which one is meant.
  const Bytes join = server::Reply(Cmd::ME_JOIN_PARK).s(100).s(7).s3({}).s(0).b(0).s(0).payload();
  // Two rounds, so that each kind is also entered after the other. Whichever is entered must make
  // the other let go.
  for (int times = 0; times < 2; ++times) {
    goToLobby();
    // The answer about the list must be in before the player is led away, or it could arrive in
    // the middle of the move.
    waitFor("the list", [] { return !Session::Game().orders.areUnderWay(Orders::Kind::Question); });
    relay.tell(Cmd::ME_JOIN_PARK, join);
    isIn();
    EXPECT_TRUE(room.isThere() && !toDance.isThere());
    goTo(maps::kSquare);
    GameScr::gI().doJoin("dance");
    expect("wait 10 screen=FindRoomScreen");
    expect("wait 10 popup=none");
    relay.tell(Cmd::ME_JOIN_PARK, join);
    expect("wait 10 screen=WaitingRoomScr");
    EXPECT_TRUE(toDance.isThere() && !room.isThere());
  }
}

TEST_F(RaceRooms, whoeverIsSentAwayCanGoOn) {
  openRoom(RaceRoomInfo::SOLO_RACE);
  enter();
  minh.park.requestKickPlayer(own());
  expect("wait 10 screen=RaceFindRoomScreen");
  expect("wait 10 popup=none");

  // After being sent away the player must be able to use the lobby and go home, with nothing of
  // the room left on screen.
  goBackAndHome("RaceWaitingRoomScr");
  EXPECT_EQ(expect("active " + kRoom), "false");
}

}  // namespace
