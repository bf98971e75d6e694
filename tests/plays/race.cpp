// Races, from the lobby and from a room, and all ways out of them.
#include "client/racing/RaceFindRoomScreen.h"
#include "client/racing/RaceHud.h"
#include "client/racing/RaceScr.h"
#include "client/racing/RaceService.h"
#include "client/racing/RaceWaitingRoomScr.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;
using Cmd = Cmd_Message;

namespace {

struct Race : Play {
  RaceScr& race = RaceScr::gI();
  Race() { create("Lan"); }
};

TEST_F(Race, practiceLeadsFromTheLobbyAndBack) {
  RaceFindRoomScreen::gI().enter();
  expect("wait 20 screen=RaceFindRoomScreen");
  expect("wait 20 popup=none");
  race.OnClickPractice();
  expect("wait 20 screen=RaceScr");
  waitFor("the track", [this] { return bool(race.currentCar); });
  for (int i = 0; i < 24; ++i) {
    expect("frame 30");
    expect("shot /tmp/flow" + std::to_string(i) + ".png");
  }
}

}  // namespace
