// Cars of a race on a small loop: how they drive, and where they are on it.
#include <cmath>

#include "client/racing/RaceCarObj.h"
#include "client/racing/ranking.h"
#include "engine/core/Loop.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/resources/Mesh.h"
#include "tests/client/Device.h"

using namespace engine;

namespace {

// A round of eight waypoints on level ground, which cars drive clockwise. The finish line is the one in the
// west; from the next but one a branch leads across to the last but one.
struct Racing : Device {
  static constexpr int kPoints = 8;
  static constexpr float kRound = 1500;

  Racing() {
    physics().gravity = {0, -180, 0};
    physics().contactOffset = 0.2f;
    Object::make("ground", nullptr, 11).add<MeshCollider>(floor());
    for (int i = 0; i < kPoints; ++i) {
      const float angle = glm::radians(270 + 360.f * float(i) / kPoints);
      Object& point = Object::make("wp" + std::to_string(i), track.get());
      point.setPosition(Vec3(std::sin(angle), 0, std::cos(angle)) * kRound);
      point.add<WayPoint>();
    }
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
        const uint32_t a = z * (kCells + 1) + x, b = a + kCells + 1;
        mesh->indices.insert(mesh->indices.end(), {a, b, a + 1, a + 1, b, b + 1});
      }
    return mesh;
  }

  WayPoint& at(int i) { return track->child(size_t(i) % kPoints).need<WayPoint>(); }

  // Stands at the line, and has been started.
  RaceCarObj& car(float lane = 0, int32_t part = 0) {
    WayPoint& line = WayPoint::open(*track);
    Object& model = Object::make("car");
    model.setPosition(line.object().position() + line.main.cross * lane);
    model.setForward(line.main.direct);
    RaceCarObj& made = RaceCarObj::make(model, part);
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
    const int64_t end = loop().steps() + std::lround(seconds / kStepSeconds);
    while (loop().steps() < end) loop().runFrame(false);
  }
  static float speed(const RaceCarObj& car) { return glm::length(car.velocity); }

  Ref<Object> track = Object::make("Waypoints");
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

}  // namespace
