// Cars of a race on a small loop: how they drive, and where they are on it.
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cmath>

#include "client/base/layers.h"
#include "client/data/GameData.h"
#include "client/data/tables/RaceCarTable.h"
#include "client/earlier/UdpSession.h"
#include "client/match/ScorePlayer.h"
#include "client/net/Cmd_Message.h"
#include "client/racing/RaceCarObj.h"
#include "client/racing/RacingController.h"
#include "client/racing/ranking.h"
#include "client/racing/teams.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/resources/Mesh.h"
#include "tests/client/Device.h"

using namespace engine;

namespace {

TEST(RaceTeams, winByTheirPlaces) {
  constexpr int kNone = -1, kRed = 0, kBlue = 1;
  const struct {
    std::vector<int> teams;  // of the drivers, the first one first
    int best;
  } cases[] = {{{kRed, kBlue}, kRed},
               {{kRed, kBlue, kBlue, kRed}, kRed},  // as good: who has the first one
               {{kBlue, kRed, kRed, kBlue, kBlue}, kRed},
               {{kNone, kBlue, kNone, kRed, kRed}, kBlue},
               {{kRed, kRed, kNone}, kNone},  // against nobody
               {{kNone, kNone}, kNone},
               {{}, kNone}};
  for (const auto& each : cases) {
    // The order of the list is the order of arrival. In the third case blue comes first, fourth
    // and fifth, yet red wins with second and third. Drivers without a team fill places but can't
    // win, nor can a team that has no other against it.
    std::vector<ScorePlayer> standings;
    for (const int team : each.teams) standings.emplace_back().team = team;
    EXPECT_EQ(bestTeam(standings), each.best) << &each - cases;
  }
}

// A round of eight waypoints on level ground, which cars drive clockwise. The finish line is the one in the
// west; from the next but one a branch leads across to the last but one.
struct Racing : Device {
  static constexpr int kPoints = 8;
  // The radius, in world units; a metre is RaceCarObj::SCALE of them.
  static constexpr float kRound = 1500;

  Racing() {
    RaceCarObj::setGravity();
    Object::make("ground", nullptr, layers::Ground).add<MeshCollider>(floor()).setFriction(0);
    for (int i = 0; i < kPoints; ++i) {
      // 270 degrees is west, at x = -1500; 45 more for each i lead over north, where z > 0, and so
      // clockwise seen from above.
      const float angle = glm::radians(270 + 360.f * float(i) / kPoints);
      Object& point = Object::make("wp" + std::to_string(i), track.get());
      point.setPosition(Vec3(std::sin(angle), 0, std::cos(angle)) * kRound);
      point.add<WayPoint>();
    }
    // Needs a loop of its own: next points to the following child, which has to exist by then, and
    // the last one leads back to 0.
    for (int i = 0; i < kPoints; ++i) at(i).next = track->child(size_t(i + 1) % kPoints);
  }

  // Level, and of many triangles as roads are.
  static MeshPtr floor() {
    constexpr int kCells = 40;
    constexpr float kCell = 150, kEdge = kCells * kCell / 2;
    auto mesh = std::make_shared<Mesh>();
    for (int z = 0; z <= kCells; ++z)
      for (int x = 0; x <= kCells; ++x)
        mesh->positions.emplace_back(float(x) * kCell - kEdge, 0, float(z) * kCell - kEdge);
    for (uint32_t z = 0; z < kCells; ++z)
      for (uint32_t x = 0; x < kCells; ++x) {
        // a and b are corners in neighbouring rows of 41 points. The order a, b, a + 1 turns the
        // triangle's face up, by the right-hand rule.
        const uint32_t a = z * (kCells + 1) + x, b = a + kCells + 1;
        mesh->indices.insert(mesh->indices.end(), {a, b, a + 1, a + 1, b, b + 1});
      }
    return mesh;
  }

  float length() {
    float all = 0;
    for (int i = 0; i < kPoints; ++i) all += at(i).main.length;
    return all;
  }
  static void lead(RaceCarObj& own);

  WayPoint& at(int i) { return track->child(size_t(i) % kPoints).need<WayPoint>(); }

  // Stands at the line, and has been started.
  RaceCarObj& car(float lane = 0, bool isGuest = false) {
    WayPoint& line = WayPoint::open(*track);
    Object& model = Object::make("car");
    model.setPosition(line.object().position() + line.main.cross * lane);
    model.setForward(line.main.direct);
    model.add<RaceCarObj>().guestMode = isGuest;
    RaceCarObj& made = RaceCarObj::make(model, kind);
    made.SetLapWP(line, lane);
    made.isBeginRace = true;
    made.totalLap = 3;
    return made;
  }
  RaceCarObj& own() {
    RaceCarObj& made = car();
    made.isMe = true;
    return made;
  }

  static void drive(float seconds) {
    // Counts steps and not seconds, and rounds, since a quotient such as 49.999 would otherwise
    // lose a step.
    const int64_t end = loop().steps() + std::lround(seconds / kStepSeconds);
    while (loop().steps() < end) loop().runFrame(false);
  }
  static float speed(const RaceCarObj& car) { return glm::length(car.velocity); }

  Ref<Object> track = Object::make("Waypoints");
  int32_t kind = 0;  // of the cars; 0 has no record
};

TEST_F(Racing, aCarOfTheComputerDrivesItsRounds) {
  RaceCarObj& racer = car();
  racer.autoDrive = true;
  drive(40);
  EXPECT_GE(racer.lap, 2);
  EXPECT_EQ(racer.resets, 0);
  EXPECT_NEAR(speed(racer), 35, 5);
  EXPECT_NEAR(racer.object().position().y, 0, 0.5f) << "it neither sinks in nor jumps";
}

// --- The own car

// Turned along the line, so that it gets round without a hand at the wheel.
void Racing::lead(RaceCarObj& own) {
  const Vec3 here = own.object().position();
  // At the line, where x = -1500, this product points to +z, which is the way round. The next line
  // puts the car back to a radius of 1440: straight lines between waypoints run between 1386 and
  // 1500 from the centre, so it stays close to them. Its height is left to the physics.
  own.object().setForward(glm::cross(kUp, here));
  own.object().setPosition(normalized({here.x, 0, here.z}) * kRound * 0.96f + kUp * here.y);
}

TEST_F(Racing, theOwnCarTellsWhereItIsUntilItsLastLapIsDone) {
  RaceCarObj& racer = own();
  racer.totalLap = 2;
  int told = 0;
  racer.moved = [&](Vec3 position, Vec3, Vec3) {
    ++told;
    EXPECT_EQ(position, racer.object().position());
  };
  drive(2);
  EXPECT_EQ(told, 20) << "ten times a second";
  float before = 0;
  // The limit of 60 seconds ends the loop for a car that doesn't finish; the checks after it then
  // fail.
  while (!racer.isFinish && loop().seconds() < 60) {
    EXPECT_GE(racer.raceDis, before - 1);
    before = racer.raceDis;
    lead(racer);
    drive(kStepSeconds);
  }
  EXPECT_EQ(racer.lap, 2);
  EXPECT_NEAR(racer.raceDis, 2 * length(), length() * 0.05f);
  const int atTheEnd = told;
  const float time = racer.raceTime;
  drive(3);
  EXPECT_EQ(told, atTheEnd);
  EXPECT_EQ(racer.raceTime, time);
  EXPECT_LT(glm::length(racer.object().need<RigidBody>().velocity()), 20) << "it rolls out";
}

TEST_F(Racing, driftingFillsNitroAndThatIsFaster) {
  RaceCarObj& racer = own();
  racer.InputNitro();
  drive(1);
  EXPECT_EQ(racer.nitroFill(), 0);
  racer.InputDrift();
  drive(2);
  EXPECT_EQ(racer.nitroFill(), 0) << "straight on is no drift";
  racer.InputLeft();
  drive(2);
  EXPECT_GT(racer.nitroFill(), 0.3f);
  EXPECT_FALSE(racer.isFullNitro());
  // Asking for nitro before the tank is full must neither spend it nor stop the drift: three
  // seconds later it is full.
  racer.InputNitro();
  drive(3);
  EXPECT_TRUE(racer.isFullNitro());

  racer.StopInputLeft();
  racer.InputNitro();
  drive(1);
  EXPECT_NEAR(racer.nitroFill(), 0.5f, 0.1f) << "a tank lasts two seconds";
  // A tap on the brake is enough: a second later the level is still about 0.5, where going on
  // would have emptied the tank.
  racer.InputBrake(true);
  racer.InputBrake(false);
  drive(1);
  EXPECT_NEAR(racer.nitroFill(), 0.5f, 0.1f) << "the brake ends it";
}

TEST_F(Racing, aBoostGainsMetresOnce) {
  RaceCarObj &plain = car(200), &boosted = car(-200);
  // Both drive as own cars that nobody steers. Apart from the lane only canBoost differs, so the
  // gap in raceDis is what the boost gained.
  for (RaceCarObj* each : {&plain, &boosted}) each->isMe = true;
  boosted.canBoost = true;
  boosted.InputBoost();
  drive(3);
  const float gained = boosted.raceDis - plain.raceDis;
  EXPECT_GT(gained, 3 * RaceCarObj::SCALE);
  // Must give nothing more: a second gain of the same size would double the gap, and the check
  // allows 1.5 times.
  boosted.InputBoost();
  drive(1);
  EXPECT_LT(boosted.raceDis - plain.raceDis, gained * 1.5f);
}

TEST_F(Racing, whoeverIsLostIsBackOnTheLineSoon) {
  struct Case {
    const char* what;
    Vec3 aside, angles;
  };
  GameData::gI().raceCars->listRaceCarStat = {{.ID = 1, .name = "strong", .acc = 1, .maxSpeed = 40}};
  kind = 1;
  // The wall's near face is at x = -1500 - 320 + 20 = -1800. The car of the third case stands at
  // -1750, turned by -90 degrees, so it faces the wall from 50 units away.
  Object::make("wall", nullptr, layers::Ground)
      .add<BoxCollider>(Vec3(-kRound - 320, 0, 0), Vec3(40, 400, 2000));
  for (const bool isOwn : {true, false})
    for (const Case& each : {Case{"on its roof", {0, 30, 0}, {0, 0, 180}},
                             {"below the world", {0, -400, 0}, {0, 0, 0}},
                             {"against a wall", {-250, 0, 0}, {0, -90, 0}},
                             {"off the road", {450, 0, 0}, {0, 20, 0}}}) {
      SCOPED_TRACE(std::string(each.what) + (isOwn ? ", the own" : ", of the computer"));
      RaceCarObj& racer = car();
      racer.isMe = isOwn;
      racer.autoDrive = !isOwn;
      racer.object().setPosition(racer.object().position() + each.aside);
      racer.object().setEuler(each.angles);
      // Stops at the first reset, so that the next line sees where the car was put, before it has
      // driven on.
      for (int i = 0; i < 200 && racer.resets == 0; ++i) drive(kStepSeconds);
      EXPECT_NEAR(glm::length(racer.object().position()), kRound, 150) << "on the road again";
      drive(1);
      EXPECT_GT(racer.object().up().y, 0.9f);
      EXPECT_GT(speed(racer), 5) << "and it drives on";
      // The next car starts at the same place and would run into this one.
      racer.DestroyCar(true);
    }
}

TEST_F(Racing, nobodyIsPutOntoAnother) {
  std::vector<Ref<RaceCarObj>> cars;
  for (int i = 0; i < 4; ++i) {
    RaceCarObj& lost = *cars.emplace_back(car());
    lost.autoDrive = true;
    lost.object().setPosition(lost.object().position() - kUp * 400.f);
  }
  // The cars begin in one spot below the ground. From the first step on each must stand at road
  // height: one put onto another would be higher up, and one that was lost again would show a
  // second reset.
  for (int i = 0; i < 100; ++i) {
    drive(kStepSeconds);
    for (const auto& each : cars) EXPECT_NEAR(each->object().position().y, 0, 1);
  }
  for (const auto& each : cars) EXPECT_EQ(each->resets, 1);
}

// --- Places

TEST_F(Racing, aBranchCountsAllThatWasDrivenBefore) {
  constexpr float kEarly = 450;  // a lap counts before the line
  // The branch skips waypoint 4. Its straight line passes the centre at 1500 * cos 45° = 1061,
  // under the 1200 that hasCut asks for, while the sides of the main line stay beyond 1386.
  at(3).next2 = at(5).object();
  gameClock().seed(1);  // it takes the branch in some laps
  RaceCarObj& racer = car();
  racer.autoDrive = true;
  bool hasCut = false;
  while (racer.lap < 5 && loop().seconds() < 200) {
    drive(kStepSeconds);
    hasCut |= glm::length(racer.object().position()) < kRound * 0.8f;
    // Places compare raceDis within a lap, so a round by the short way must count as much as one
    // by the main line.
    EXPECT_GT(racer.raceDis, float(racer.lap) * length() - kEarly);
  }
  EXPECT_TRUE(hasCut);
  EXPECT_NEAR(racer.raceDis, 5 * length(), kEarly) << "as far as by the main line";
}

TEST_F(Racing, placesFollowLapsAndWays) {
  struct Case {
    int32_t lap;
    float way;
    int32_t place;  // that it was given at the finish
    int32_t after;
    bool isFinish = false;
  };
  // Cars with a place come first, in its order; then more laps, then the longer way. So lap 3 with
  // place 1 is before lap 4 without one. A place of 0 means none was given, while ranks count from
  // 0.
  const Case cases[] = {{1, 900, 0, 5, true},  // it has stopped, which brings it no place
                        {2, 100, 0, 4},        {3, 5000, 2, 1, true},  // who was there first stays before it
                        {3, 4990, 1, 0, true}, {4, 1, 0, 3},          {4, 20, 0, 2, true}};
  std::vector<Ref<RaceCarObj>> cars;
  for (const Case& each : cases) {
    RaceCarObj& made = *cars.emplace_back(car());
    made.lap = each.lap;
    made.raceDis = each.way;
    made.isFinish = each.isFinish;
    made.place = each.place;
  }
  // An empty reference must be skipped, and the others must keep their index, since cars[i] is
  // compared with cases[i].
  cars.emplace_back();  // one that has left
  UpdateRank(cars);
  for (size_t i = 0; i < std::size(cases); ++i) EXPECT_EQ(cars[i]->rank, cases[i].after) << i;
}

// --- The cars of others

TEST_F(Racing, theCarsOfOthersGlideFromStateToState) {
  for (const bool isGuest : {false, true}) {
    RaceCarObj& told = car();
    RaceCarObj& other = car(0, isGuest);
    told.autoDrive = true;
    const Vec3 above{0, 300, 0};  // where they don't meet
    Vec3 before = other.object().position();
    for (int i = 0; i < 500; ++i) {
      // States come only with every fifth step; in between the car has to move by itself. Its
      // speed is checked from step 100 on, when it has had time to catch up.
      if (i % 5 == 0) other.SetMove(told.object().position() + above, told.object().euler(), told.velocity);
      drive(kStepSeconds);
      const Vec3 now = other.object().position();
      const float way = glm::distance(now, before) / kStepSeconds / RaceCarObj::SCALE;
      before = now;
      EXPECT_TRUE(i < 100 || std::abs(way - speed(told)) < 3) << way << " at " << i;
    }
    EXPECT_LT(glm::distance(before, told.object().position() + above), 120);
    // Without new states the car must come to rest and not go on at the last speed it was told.
    drive(2);
    EXPECT_LT(speed(other), 2) << "nothing more is told";
    told.DestroyCar(true);
    other.DestroyCar(true);
  }
}

// Bumper to bumper, who pushes it doesn't see it driving sideways.
TEST_F(Racing, aCarOfSomebodyElseLooksAheadThoughItIsPushed) {
  RaceCarObj &other = car(), &own = car();
  own.autoDrive = true;
  const WayPoint::Way& way = at(0).main;
  const Vec3 from = other.object().position(), angles = other.object().euler();
  // 75 behind and 14 to the side: the push is off the middle and tends to turn the other car.
  own.object().setPosition(from - way.direct * 75.f + way.cross * 14.f);
  constexpr float kSlow = 12;  // metres a second
  float most = 0, least = 1'000;
  for (int i = 0; i < 200; ++i) {
    const float done = kSlow * float(i) * kStepSeconds * RaceCarObj::SCALE;
    if (i % 5 == 0) other.SetMove(from + way.direct * done, angles, way.direct * kSlow);
    drive(kStepSeconds);
    // remainder() brings the difference into -180 to 180, so 359 against 1 counts as 2 and not as
    // 358.
    most = std::max(most, std::abs(std::remainder(other.object().euler().y - angles.y, 360.f)));
    least = std::min(least, glm::distance(other.object().position(), own.object().position()));
  }
  // They began about 76 apart, so the own car has closed up.
  EXPECT_LT(least, 70) << "they touch";
  EXPECT_LT(most, 5);
}

// A server of races, for one client.
struct RaceServer {
  int file = socket(AF_INET, SOCK_DGRAM, 0);
  sockaddr_in own{}, client{};
  socklen_t size = sizeof own;

  RaceServer() {
    own.sin_family = AF_INET;
    own.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    bind(file, reinterpret_cast<sockaddr*>(&own), size);
    // The port was left at 0 for the system to choose; this reads back which one it is, for the
    // session to use.
    getsockname(file, reinterpret_cast<sockaddr*>(&own), &size);
    // Without a limit a datagram that fails to come would hang the test. After it recvfrom gives
    // -1, which receive() turns into an empty string.
    const timeval limit{5, 0};
    setsockopt(file, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof limit);
  }
  ~RaceServer() { close(file); }
  std::string receive() {
    char bytes[64];
    // Also notes who sent it: send() answers to that address, so receive() must come first.
    const ssize_t count = recvfrom(file, bytes, sizeof bytes, 0, reinterpret_cast<sockaddr*>(&client), &size);
    return {bytes, size_t(std::max<ssize_t>(count, 0))};
  }
  void send(const Bytes& datagram) {
    sendto(file, datagram.data(), datagram.size(), 0, reinterpret_cast<sockaddr*>(&client), size);
  }
};

TEST_F(Racing, datagramsMoveTheCarsOfOthers) {
  RaceServer server;
  RacingController& controller = RacingController::gI();
  controller.remoteCar = Object::make("model");
  controller.carId = 1;
  auto& session = Object::make("udp").add<UdpSession>();
  session.host = "127.0.0.1";
  session.port = ntohs(server.own.sin_port);
  session.racingController = controller;

  Message hello(Cmd_Message::CAR_MOVE);
  hello.w.writeByte(1);
  while (!session.isOpen()) loop().runFrame(false);
  session.Send(hello);
  EXPECT_EQ(server.receive(), std::string({Cmd_Message::CAR_MOVE, 1}));

  const auto tell = [&](uint8_t id) {
    myWriter state;
    state.writeByte(Cmd_Message::CAR_MOVE);
    state.writeByte(id);
    // Positions travel in tenths, so 3000 stands for 300; angles go as whole degrees.
    state.writeInt3({3000, 1230, -5000});
    state.writeShort3({0, 90, 0});
    state.writeShort3(Vec3(0));
    server.send(state.getData());
  };
  server.send({});
  server.send({Cmd_Message::CAR_MOVE, 2, 0});  // too short
  // 2 comes last, so that the wait for its car also leaves time for the others. 1 is the own id
  // and must not get a car here.
  for (const uint8_t id : {1, 6, 255, 2}) tell(id);
  while (!controller.remoteCars[2]) loop().runFrame(false);
  drive(3);
  const Object& moved = controller.remoteCars[2]->object();
  EXPECT_LT(glm::distance(moved.position(), {300, 123, -500}), 1);
  EXPECT_NEAR(moved.euler().y, 90, 1);
  EXPECT_FALSE(controller.remoteCars[1]) << "the own one";
}

}  // namespace
