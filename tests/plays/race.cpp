// Races, from the lobby and from a room, and all ways out of them.
#include <cmath>

#include "client/racing/RaceFindRoomScreen.h"
#include "client/racing/RaceHud.h"
#include "client/racing/RaceScr.h"
#include "client/racing/RaceService.h"
#include "client/racing/RaceWaitingRoomScr.h"
#include "client/world/CameraPlayer.h"
#include "client/world/Load.h"
#include "engine/physics/Physics.h"
#include "tests/plays/Play.h"
#include "tools/Bot.h"

using namespace engine;
using Cmd = Cmd_Message;

namespace {

struct Race : Play {
  RaceScr& race = RaceScr::gI();
  size_t aim = 1;  // the waypoint that is driven to

  Race() { create("Lan"); }

  void enterLobby() {
    RaceFindRoomScreen::gI().enter();
    expect("wait 20 screen=RaceFindRoomScreen");
    expect("wait 20 popup=none");
    expect("step 5");
  }
  // As somebody does who holds left or right until the car looks to the next bend.
  void steer() {
    constexpr float kNear = 500, kStraight = 4;
    const Object* const line = Load::gI().mapObject->find("RaceMapCollider/Waypoints");
    if (!race.currentCar || !line) return;
    const auto& points = line->children();
    RaceCarObj& car = *race.currentCar;
    if (glm::distance(car.object().position(), points[aim]->position()) < kNear)
      aim = (aim + 1) % points.size();
    const Vec3 way = car.object().toLocal(points[aim]->position());
    const float angle = glm::degrees(std::atan2(way.x, way.z));
    angle > kStraight ? car.InputRight() : car.StopInputRight();
    angle < -kStraight ? car.InputLeft() : car.StopInputLeft();
  }
  void driveUntil(const std::function<bool()>& holds) {
    EXPECT_TRUE(runUntil([&] {
      if (!holds()) steer();
      return holds();
    }));
  }
  static void expectWorldAsBefore() {
    EXPECT_EQ(physics().gravity, Vec3(0, -9.81f, 0));
    EXPECT_FALSE(RaceScr::running());
    for (const char* left : {"RaceCamera", "InTro", "RaceMapCollider"})
      EXPECT_FALSE(scene().findByName(left)) << left;
  }
};

TEST_F(Race, practiceLeadsFromTheLobbyAndBack) {
  enterLobby();
  expect("tap /Canvas/PanelGeneral/RaceFindRoomScr/Bg/BGbottom/Practice");
  waitFor("the track", [this] { return bool(race.currentCar); });
  race.currentCar->totalLap = 1;
  driveUntil([] { return RaceHud::gI().isShowingRewards(); });
  expect("frame 60");
  expect("shot /tmp/flow0.png");
  std::fprintf(stderr, "time %f resets %d\n", race.currentCar->raceTime, race.currentCar->resets);
  expect("wait 20 screen=RaceFindRoomScreen");
  expect("wait 20 popup=none");
  expect("shot /tmp/flow1.png");
}

}  // namespace
