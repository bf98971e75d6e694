// Players meet in a room to race, agree and start.
#include "client/base/maps.h"
#include "client/racing/RaceFindRoomScreen.h"
#include "client/racing/RaceService.h"
#include "client/racing/RaceWaitingRoomScr.h"
#include "client/world/GameScr.h"
#include "engine/ui/RecycledList.h"
#include "client/world/Load.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;
using Cmd = Cmd_Message;

namespace {

const std::string kRoom = "/Canvas/PanelGeneral/RaceWaitRoomScr/", kBox = kRoom + "Bottom/BGMusicBox/",
                  kInfo = "/Canvas/PanelPopup/InfoPopup/Bg/";

struct RaceRooms : Play {
  Bot minh{"Minh"};
  RaceService minhs{minh.session};
  RaceWaitingRoomScr& room = RaceWaitingRoomScr::gI();

  RaceRooms() {
    create("Lan");
    minh.clothes = {1, 2, 4, 6, 8};
    minh.enter(server->gamePort());
    minh.join(maps::kSquare);
  }
  void openRoom(const char* password, int mode) {
    minhs.getListRoomRace();
    minhs.doCreateRoomRace("Sunday drivers", 1, password, mode);
    Message opened = minh.wait(Cmd::GET_LIST_ROOM_RACE);
    opened = minh.wait(Cmd::GET_LIST_ROOM_RACE);
    opened.r.ReadSByte();
    const int16_t number = opened.r.ReadShort(), board = opened.r.ReadShort();
    minh.park.doJoinRaceRoom(number, board, password, {0, 0, 10});
    minh.wait(Cmd::SELECTED_MUSIC_DANCE);
  }
  void goToLobby() {
    goTo(maps::kSquare);
    GameScr::gI().doJoin("racing");
    expect("wait 10 screen=RaceFindRoomScreen");
    expect("wait 10 popup=none");
    expect("step 5");
  }
  static void tapFirst() { RaceFindRoomScreen::gI().Content->cellOf(0)->need<Button>().press(); }
  void isIn() {
    expect("wait 10 screen=RaceWaitingRoomScr");
    expect("wait 10 popup=none");
    expect("step 2");
  }
};

TEST_F(RaceRooms, look) {
  openRoom("", 1);
  goToLobby();
  tapFirst();
  isIn();
  expect("frame 120");
  expect("shot /tmp/room/a1.png");
waitFor("m", [&]{ auto* m = Load::gI().getMirel(minh.id); return m && m->body.finishLoading(); });
  expect("frame 30");
  if (auto* m = Load::gI().getMirel(minh.id)) printf("minh %f %f %f %d %d\n", m->GetPosition().x, m->GetPosition().y, m->GetPosition().z, bool(m->gameObj), m->gameObj->activeSelf());
  expect("shot /tmp/room/a1.png");
  expect("tap " + kBox + "BtnChangeTeam");
  expect("frame 20");
  expect("tap " + kBox + "BtnPlay");
  expect("frame 200");
  expect("shot /tmp/room/a2.png");
  minh.session.close();
  expect("frame 60");
  expect("shot /tmp/room/a4.png");
  expect("tap " + kBox + "BtnSetting");
  expect("frame 60");
  expect("shot /tmp/room/a3.png");
}

}  // namespace
