/*
 * Starts the developer scene with a fixed seed and runs it for thirty rounds of sixty frames.
 * After each round the car must be upright and near its ring; at the end the people must still be
 * animated and stand at the height of their place.
 */
#include <cmath>

#include "client/app/scenes/DeveloperScene.h"
#include "client/characters/Mirel.h"
#include "engine/animation/Animation.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "tests/client/Device.h"

using namespace engine;

struct Stage : Device {};

// Animation, rays and bodies together, as a map will use them.
TEST_F(Stage, thePeopleMoveAndTheCarStaysOnItsRoad) {
  gameClock().seed(7);
  DeveloperScene::start("stage");
  const auto& people = Mirel::playerHold().children();
  Object& car = *scene().find("/car");
  EXPECT_EQ(people.size(), 60u);
  float driven = 0;
  for (int second = 0; second < 30; ++second) {
    Vec3 before = car.position();
    for (int frame = 0; frame < 60; ++frame) loop().runFrame(false);
    driven += glm::distance(car.position(), before);
    EXPECT_NEAR(std::hypot(car.position().x, car.position().z), 250, 22) << second;
    EXPECT_GT(car.up().y, 0.8f) << second;
  }
  // Adds up straight one-second distances, slightly less than the curved path; the car must
  // average over 100 units a second.
  EXPECT_GT(driven, 3000);
  for (auto& person : people) {
    EXPECT_TRUE(person->need<Animation>().isPlaying()) << person->name;
    EXPECT_NEAR(person->position().y, std::hypot(person->position().x, person->position().z) < 78 ? 4 : 0,
                0.1f);
  }
}
