// Races, from the lobby and from a room, and all ways out of them.
#include <cmath>

#include "client/world/CameraPlayer.h"
#include "engine/physics/Physics.h"
#include "tests/plays/Racing.h"

using namespace engine;
using Cmd = Cmd_Message;

namespace {

struct Race : Racing {
  RaceScr& race = RaceScr::gI();
  DanceService others{minh.session};

  // As somebody does who holds left or right until the car looks to the next bend.
  void steer() {
    constexpr float kNear = 500, kStraight = 4;
    const auto& points = Load::gI().mapObject->find("RaceMapCollider/Waypoints")->children();
    RaceCarObj& car = *race.currentCar;
    if (glm::distance(car.object().position(), points[aim]->position()) < kNear)
      aim = (aim + 1) % points.size();
    const Vec3 way = car.object().toLocal(points[aim]->position());
    const float angle = glm::degrees(std::atan2(way.x, way.z));
    angle > kStraight ? car.InputRight() : car.StopInputRight();
    angle < -kStraight ? car.InputLeft() : car.StopInputLeft();
  }
  size_t aim = 1;  // the waypoint that is driven to

  // Both stand on the track, and it has begun.
  void start() {
    openRoom(RaceRoomInfo::SOLO_RACE);
    enter();
    agree();
    others.doLoaded(1);
    waitFor("the track", [this] { return race.currentCar && race.raceCars.size() == 6; });
    minh.wait(Cmd::LOADED_DANCE);
    minh.global.DoRaceScr(1, 0);
    waitFor("the start", [this] { return race.clock.isRun; });
  }
  void agree() {
    expect("tap /Canvas/PanelGeneral/RaceWaitRoomScr/Bottom/BGMusicBox/BtnPlay");
    waitFor("being ready", [] { return Mirel::own()->isReady; });
    minhs.doStartRace();
    expect("wait 20 screen=RaceScr");
  }
  void report(int lap, Vec3 position) {
    minhs.SendCarData({0, lap, 1'000}, position, {0, 90, 0}, {30, 0, 0});
  }

  static void expectWorldAsBefore() {
    EXPECT_EQ(physics().gravity, Vec3(0, -9.81f, 0));
    EXPECT_FALSE(RaceScr::running());
    for (const char* left : {"RaceCamera", "InTro", "RaceMapCollider"})
      EXPECT_FALSE(scene().findByName(left)) << left;
    EXPECT_EQ(Mirel::own()->gameObj->parent(), &Mirel::playerHold());
  }
};

TEST_F(Race, practiceLeadsFromTheLobbyAndBack) {
  goTo(maps::kSquare);
  GameScr::gI().doJoin("racing");
  expect("wait 20 screen=RaceFindRoomScreen");
  expect("wait 20 popup=none");
  expect("step 15");  // it is bright again
  expect("tap /Canvas/PanelGeneral/RaceFindRoomScr/Bg/BGbottom/Practice");
  waitFor("the track", [this] { return bool(race.currentCar); });
  race.currentCar->totalLap = 1;
  EXPECT_TRUE(runUntil([this] {
    steer();
    return RaceHud::gI().isShowingRewards();
  }));
  expect("wait 20 screen=RaceFindRoomScreen");
  expect("wait 20 popup=none");
  expectWorldAsBefore();
  expect("frame 30");
  expect("shot /tmp/flow1.png");
}

TEST_F(Race, twoRaceForPrizesAndComeBack) {
  start();
  expect("frame 30");
  const Ref<RaceCarObj> his = race.getRaceCar(minh.id);
  ASSERT_TRUE(his);
  EXPECT_EQ(race.raceCars.size(), 6u);
  const Vec3 there = race.currentCar->object().position() + race.currentCar->object().forward() * 300.f;
  for (int i = 0; i < 10; ++i) {
    report(0, there);
    expect("frame 6");
  }
  waitFor("his car", [&] { return glm::distance(his->object().position(), there) < 200; });
  expect("shot /tmp/flow0.png");
  report(race.totalLap, there);
  waitFor("his finish", [&] { return his->isFinish; });

  const int32_t coins = Canvas::gI().purse.money1;
  race.currentCar->lap = race.totalLap;
  waitFor("the prizes", [] { return RaceHud::gI().isShowingRewards(); });
  waitFor("the money", [&] { return Canvas::gI().purse.money1 == coins + 400; });
  expect("frame 60");
  expect("shot /tmp/flow2.png");
  minh.wait(Cmd::FINISH_INFO);
  waitFor("the standings", [] { return scene().find("/Canvas/PanelGeneral/ResultDialog"); });
  expect("frame 600");
  expect("shot /tmp/flow3.png");
  isIn();
  expect("frame 60");
  expect("shot /tmp/flow4.png");
  expectWorldAsBefore();
}

}  // namespace
