// What flies: things that are thrown, and vehicles.
#include "client/flying/FlyObjControl.h"
#include "client/net/Session.h"
#include "client/shell/Main.h"
#include "client/ui/display/JoyStick.h"
#include "engine/core/Loop.h"
#include "engine/templates/Template.h"
#include "tests/client/Device.h"

using namespace engine;

namespace {

struct Flying : Device {
  struct Flight {
    int frames = 0;
    float highest = 0, farthest = 0;  // farthest: from where it began
    Vec3 end{0};
  };
  // Throws it and runs frames until its object is gone, or 10000 have passed. The object is held
  // by a Ref taken beforehand, because that turns false when the object is destroyed, while thrown
  // itself must not be touched after that.
  static Flight fly(FlyObjControl& thrown, Vec3 from, Vec3 to) {
    const Ref<Object> object = thrown.object();
    thrown.setPos(from, to);
    Flight flight;
    for (; object && flight.frames < 10'000; ++flight.frames) {
      // Noted before the frame runs, so end keeps the last place it was seen at.
      flight.end = object->position();
      flight.highest = std::max(flight.highest, flight.end.y);
      flight.farthest =
          std::max(flight.farthest, glm::distance(Vec2(flight.end.x, flight.end.z), Vec2(from.x, from.z)));
      loop().runFrame(false);
    }
    return flight;
  }
  static FlyObjControl& snowball() {
    auto& thrown = Object::make("snowball").add<FlyObjControl>();
    thrown.yStart = thrown.yEnd = 10;
    thrown.yMiddle = 40;
    thrown.vFly = 50;
    return thrown;
  }
};

TEST_F(Flying, aSnowballFliesInAnArcOverAnyDistance) {
  struct Case {
    float away, least, most;  // how high it gets
  };
  for (const auto& [away, least, most] :
       {Case{0, 10, 10}, {5, 9, 12}, {60, 12, 28}, {300, 30, 70}, {500, 40, 100}}) {
    const Flight flight = fly(snowball(), {100, 0, 0}, {100, 0, away});
    // About 5 units a frame with 3 frames to spare: 300 away may take 63.
    EXPECT_LE(flight.frames, int(away / 5) + 3) << away;
    EXPECT_LT(glm::distance(flight.end, Vec3(100, flight.end.y, away)), 9) << away;
    EXPECT_GE(flight.highest, least) << away;
    EXPECT_LE(flight.highest, most) << away;
    // Below 60 the arc is too flat to ask for this; one that rose to 60 has to end below 45.
    EXPECT_TRUE(away < 60 || flight.end.y < flight.highest * 0.75f) << "it comes down after " << away;
  }
  FlyObjControl& still = snowball();
  still.vFly = 0;
  EXPECT_LT(fly(still, Vec3(0), {0, 0, 90}).frames, 4) << "without speed it ends at once";
}

TEST_F(Flying, aBoomerangComesBack) {
  FlyObjControl& thrown = snowball();
  thrown.IsBumeran = true;
  const Flight flight = fly(thrown, {100, 0, 0}, {100, 0, 60});
  EXPECT_NEAR(flight.farthest, 60, 2);
  EXPECT_LT(glm::distance(Vec2(flight.end.x, flight.end.z), Vec2(100, 0)), 35);
  // What a snowball may take for 60 units one way, 60 / 5 + 3 = 15, has to do for both ways here.
  EXPECT_LE(flight.frames, 15);
}

// --- Steered by the player

struct Pilot : Flying {
  Ref<Object> top = instantiate("scenes/Flying");
  Main& main = Main::gI();

  // Chooses one of them, and pulls the joystick for so many steps.
  Object& pilot(const char* name, Vec2 pull, int steps) {
    Object* const flyer = top->find(name);
    // An exception fails this test by name instead of ending the whole run at a null pointer.
    if (!flyer) throw std::runtime_error(std::string("there is no ") + name);
    flyer->setActive(true);
    // The pull stays on after the call, and the flyer goes on from where the last call left it, so
    // calls in a row make one flight.
    main.joyStick->delta = pull;
    for (int i = 0; i < steps; ++i) loop().runFrame(false);
    return *flyer;
  }
};

TEST_F(Pilot, hoversOverTheGroundAndStopsAtRest) {
  Object& flyer = pilot("Hover", {0, 1}, 120);
  const Vec3 there = flyer.position();
  EXPECT_GT(glm::length(there), 40) << "away from the camera";
  EXPECT_NEAR(there.y, 0, 0.1f);
  pilot("Hover", {0, 0}, 600);
  const Vec3 rests = flyer.position();
  // After 600 steps to come to rest, another 60 must not move it at all; hence the exact
  // comparison.
  pilot("Hover", {0, 0}, 60);
  EXPECT_EQ(flyer.position(), rests);
}

TEST_F(Pilot, aPlaneTakesOffAndGoesOnByItself) {
  Object& plane = pilot("Plane", {0, 1}, 400);
  EXPECT_GT(plane.position().y, 10);
  const Vec3 before = plane.position();
  pilot("Plane", {0, 0}, 60);
  EXPECT_GT(glm::distance(plane.position(), before), 60) << "in the air it flies whatever one does";
}

TEST_F(Pilot, theOtherStickLeansWhatFliesByTwoPropellers) {
  Object& copter = pilot("Copter", {0, 1}, 120);
  EXPECT_GT(copter.position().y, 20);
  EXPECT_NEAR(copter.position().z, 0, 0.5f) << "straight up";
  // pilot() sets only the first stick, so this one has to be set and released by hand. The lean
  // given in 20 steps lasts through the 60 that follow.
  main.joyStick2->delta = {0, 0.2f};
  pilot("Copter", {0, 1}, 20);
  main.joyStick2->delta = {0, 0};
  pilot("Copter", {0, 1}, 60);
  EXPECT_GT(copter.position().z, 5) << "it follows its lean";
  pilot("Copter", {0, -1}, 900);
  EXPECT_EQ(copter.position().y, 0);
}

}  // namespace
