// Players look for a room to race in, and open one.
#include "client/base/maps.h"
#include "client/racing/RaceCreateRoomPopUp.h"
#include "client/racing/RaceFindRoomScreen.h"
#include "client/racing/RaceService.h"
#include "client/racing/RaceWaitingRoomScr.h"
#include "client/world/GameScr.h"
#include "engine/ui/RecycledList.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;

namespace {

const std::string kLobby = "/Canvas/PanelGeneral/RaceFindRoomScr/", kInfo = "/Canvas/PanelPopup/InfoPopup/Bg/";

struct RaceLobby : Play {
  RaceLobby() {
    create("Lan");
    goTo(maps::kSquare);
  }
  void enterLobby() {
    GameScr::gI().doJoin("racing");
    expect("wait 10 screen=RaceFindRoomScreen");
    expect("wait 10 popup=none");
    expect("step 5");
  }
  static RecycledList& list() { return *RaceFindRoomScreen::gI().Content; }
};

TEST_F(RaceLobby, look) {
  server->command("raceRooms 1 20");
  enterLobby();
  waitFor("rooms", [] { return list().count() == 20; });
  expect("frame 60");
  expect("shot /tmp/lobby/a1.png");
  list().cellOf(4)->need<Button>().press();
  expect("frame 60");
  expect("shot /tmp/lobby/a2.png");
  expect("tap " + kLobby + "LoginRoomScr/Bg/PassUI");
  expect("type sun");
  expect("tap " + kLobby + "LoginRoomScr/Bg/BgBot/AcceptLoginRoomBtn");
  expect("wait 5 popup=InfoPopup");
  expect("frame 60");
  expect("shot /tmp/lobby/a3.png");
  expect("tap " + kInfo + "Bot/BtnRight");
  expect("tap " + kLobby + "Bg/BGbottom/SortBtn");
  expect("frame 60");
  expect("shot /tmp/lobby/a4.png");
  expect("tap /Canvas/PanelPopup/FilterRoomPopup/Bg/BgBot/HuyBtn");
  expect("tap " + kLobby + "Bg/BGbottom/OderRoom");
  expect("frame 90");
  expect("shot /tmp/lobby/a5.png");
  RaceCreateRoomPopUp::gI().contentSelectPU->cellOf(0)->need<Button>().press();
  expect("frame 10");
  expect("shot /tmp/lobby/a6.png");
  expect("tap /Canvas/PanelPopup/RaceCreateRoomScr/PickMap/BgBot/AcceptBtn");
  expect("frame 60");
  expect("shot /tmp/lobby/a7.png");
  RaceCreateRoomPopUp::gI().close();
  expect("tap " + kLobby + "BackBtn");
  expect("wait 10 screen=MiniMapScr");
  expect("wait 10 popup=none");
  expect("frame 60");
  expect("shot /tmp/lobby/a8.png");
}

}  // namespace
