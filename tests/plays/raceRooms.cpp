// Players meet in a room to race, agree and start.
#include "client/dance/InviteFriendScr.h"
#include "client/racing/RaceCreateRoomPopUp.h"
#include "client/racing/RaceFindRoomScreen.h"
#include "client/racing/RaceHud.h"
#include "client/racing/RaceScr.h"
#include "client/racing/RaceService.h"
#include "client/racing/RaceWaitingRoomScr.h"
#include "client/ui/FadeScreen.h"
#include "engine/ui/RecycledList.h"
#include "tests/plays/Dancing.h"

using namespace engine;
using Cmd = Cmd_Message;

namespace {

const std::string kRoom = "/Canvas/PanelGeneral/RaceWaitRoomScr/", kBox = kRoom + "Bottom/BGMusicBox/",
                  kStages = kRoom + "SettingStage/Bg/", kInfo = "/Canvas/PanelPopup/InfoPopup/Bg/";

struct RaceRooms : Dancing {
  RaceService races{minh.session};  // Minh's
  RaceWaitingRoomScr& room = RaceWaitingRoomScr::gI();

  RaceRooms() {
    create("Lan");
    minh.clothes = {1, 2, 4, 6, 8};
    minh.enter(server->gamePort());
    minh.join(maps::kSquare);
  }
  void openRoom(int mode) {
    races.getListRoomRace();
    races.doCreateRoomRace("Sunday drivers", 1, "", mode);
    Message opened = minh.wait(Cmd::GET_LIST_ROOM_RACE);
    opened = minh.wait(Cmd::GET_LIST_ROOM_RACE);
    opened.r.ReadSByte();
    const int16_t number = opened.r.ReadShort(), board = opened.r.ReadShort();
    minh.park.doJoinRaceRoom(number, board, "", {0, 0, 10});
    minh.wait(Cmd::SELECTED_MUSIC_DANCE);
  }
  void goToLobby() {
    goTo(maps::kSquare);
    GameScr::gI().doJoin("racing");
    expect("wait 10 screen=RaceFindRoomScreen");
    expect("wait 10 popup=none");
    expect("step 5");
  }
  void enter() {
    goToLobby();
    waitFor("the list", [] { return RaceFindRoomScreen::gI().Content->cellOf(0); });
    RaceFindRoomScreen::gI().Content->cellOf(0)->need<Button>().press();
    isIn();
  }
  void isIn() {
    expect("wait 10 screen=RaceWaitingRoomScr");
    expect("wait 10 popup=none");
    expectLight();
  }
  void expectLight() {
    waitFor("the light", [] { return FadeScreen::gI().fade == FadeScreen::Idle; });
  }
  void getReady() {
    expect("tap " + kBox + "BtnPlay");
    waitFor("being ready", [] { return has(own(), &Tag::oSS); });
  }
  void race() {
    getReady();
    races.doStartRace();
    expect("wait 10 screen=RaceScr");
  }
  void leaveRace() {
    expectLight();
    minhs.doLoaded(2);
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
  expect("tap " + kBox + "BtnChangeTeam");
  waitFor("a team", [] { return Mirel::own()->team == 0; });
  EXPECT_FALSE(has(own(), &Tag::oTeam)) << "races don't show them";

  races.doStartRace();
  minh.wait(Cmd::SERVER_POPUP);  // somebody isn't ready
  for (const char* screen : {"ChatScreen", "ProfileScr"}) {
    getReady();
    expect("tap " + kRoom + "Top/" + (screen[0] == 'C' ? "BtnMess" : "BtnInfo"));
    expect("wait 5 screen=" + std::string(screen));
    races.doStartRace();
    expect("wait 10 screen=RaceScr");
    leaveRace();
    isIn();
    EXPECT_FALSE(has(own(), &Tag::oSS));
  }
}

TEST_F(RaceRooms, whoeverIsLeftIsTheHostAndChoosesTheTrack) {
  openRoom(RaceRoomInfo::SOLO_RACE);
  enter();
  EXPECT_EQ(expect("active " + kBox + "BtnSetting"), "false");
  minh.session.close();
  waitFor("another host", [] { return has(own(), &Tag::oHost); });
  EXPECT_EQ(expect("active " + kBox + "BtnGuest"), "false");

  expect("tap " + kBox + "BtnSetting");
  expect("tap " + kStages + "Bot/BtnAcceptStage");
  EXPECT_EQ(lastRequest().find("SELECTED_MUSIC"), std::string::npos) << "nothing is chosen";
  expect("tap " + kBox + "BtnSetting");
  room.listStage->cellOf(0)->need<Button>().press();
  expect("tap " + kStages + "Bot/BtnAcceptStage");
  waitFor("the choice", [this] { return lastRequest().find("SELECTED_MUSIC") != std::string::npos; });

  expect("tap " + kRoom + "Top/BackBtn");
  expect("wait 10 screen=RaceFindRoomScreen");
  expect("wait 10 popup=none");
  EXPECT_FALSE(room.isThere());
}

TEST_F(RaceRooms, theHostInvitesAndStarts) {
  races.getListRoomRace();
  goToLobby();
  RaceService::gI().doCreateRoomRace("Moonlight", 1, RaceCreateRoomPopUp::gI().rememPass = "moon", 0);
  isIn();
  expect("tap " + kBox + "BtnInvite");
  waitFor("somebody to invite", [] { return InviteFriendScr::gI().Content->count() == 1; });
  InviteFriendScr::gI().Content->cellOf(0)->need<Button>().press();
  InviteFriendScr::gI().AcceptInvite_Click();
  Message invitation = minh.wait(Cmd::REQUEST_PLAYER_TO_BOARD);
  EXPECT_EQ(invitation.r.ReadInt(), own());

  expect("tap " + kBox + "BtnPlay");
  expect("wait 10 screen=RaceScr");
  leaveRace();
  isIn();
}

TEST_F(RaceRooms, whoeverIsSentAwayCanGoOn) {
  openRoom(RaceRoomInfo::SOLO_RACE);
  enter();
  race();
  minh.park.requestKickPlayer(own());
  expect("wait 10 screen=RaceFindRoomScreen");
  expect("wait 10 popup=none");
  EXPECT_TRUE(RaceScr::gI().raceCars.empty());

  goBackAndHome("RaceWaitingRoomScr");
  EXPECT_EQ(expect("active " + kRoom), "false");
}

TEST_F(RaceRooms, aTrackThatNobodyKnowsLeadsBack) {
  openRoom(RaceRoomInfo::SOLO_RACE);
  enter();
  races.doSelectRouteRace(99);
  getReady();
  races.doStartRace();
  expect("wait 20 popup=InfoPopup");
  expectLight();
  expect("tap " + kInfo + "Bot/BtnRight");
  isIn();
}

}  // namespace
