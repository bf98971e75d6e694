// Small behaviours of places.
#include "client/shell/Main.h"
#include "client/sky/GyroCamera.h"
#include "client/sky/updateHeartCouble.h"
#include "engine/core/Loop.h"
#include "engine/device/Gyroscope.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/templates/Template.h"
#include "tests/client/Device.h"

using namespace engine;

namespace {

struct Scenery : Device {
  Ref<Object> top = instantiate("scenes/Scenery");
  Ref<Object> part(const char* name) { return top->find(name); }
  // Runs whole frames, sixty to a second. Adding a half before the cut rounds to the nearest
  // count, so 0.1 s gives 6 frames even if the product falls just below 6.
  static void pass(float seconds) {
    for (int i = 0; i < int(seconds * 60 + 0.5f); ++i) loop().runFrame(false);
  }
};

TEST_F(Scenery, picturesWalkOverTheirSheets) {
  ASSERT_TRUE(top);
  // Reads the material anew on each call, because the offset changes while frames run.
  const auto at = [&](const char* name) { return part(name)->need<Renderer>().sharedMaterial()->offset(); };
  const auto expectNear = [&](const char* name, Vec2 where) {
    EXPECT_LT(glm::distance(at(name), where), 0.02f) << name << ' ' << at(name).x << ' ' << at(name).y;
  };
  const Vec2 cells[] = {{0.5f, 0}, {0, 0.5f}, {0.5f, 0.5f}, {0, 0}};
  const Vec2 rows[] = {{1, 1}, {0, 0.75f}, {0.25f, 0.75f}, {0.5f, 0.75f}};
  // Moves the checks to 0.6, 1.1, 1.6 and 2.1 s, so they fall between two changes of picture and
  // not on one.
  pass(0.1f);
  for (int i = 0; i < 4; ++i) {
    pass(0.5f);
    expectNear("cells", cells[i]);
    expectNear("rows", rows[i]);
  }
  expectNear("nuoc_bien", {4 * 0.21f, 0});  // 2.1 s at a tenth a second
  expectNear("songbien", {0, -0.21f});
  expectNear("fountain", {0, 0.7f});
}

TEST_F(Scenery, aHeartBeatsBetweenItsSizesAndTellsTheScore) {
  Object& heart = Object::make("heart");
  heart.add<MeshRenderer>().setMaterial(std::make_shared<Material>());
  auto& text = Object::make("score", &heart).add<WorldText>();
  heart.setLocalScale(1.9f);
  heart.add<updateHeartCouble>().heartScore = 120;
  // Both start outside the expected sizes, so the first frame already replaces them.
  float least = 9, most = 0;
  for (int i = 0; i < 200; ++i) {
    loop().runFrame(false);
    least = std::min(least, heart.localScale().x);
    most = std::max(most, heart.localScale().x);
    // Angles below zero come out near 360: a tilt of -10 reads as 350. The two bounds together
    // allow 32 degrees to either side.
    const float tilt = toEuler(heart.localRotation()).z;
    EXPECT_TRUE(tilt < 32 || tilt > 328) << tilt;
  }
  EXPECT_NEAR(most, 2.095f, 0.05f);
  EXPECT_NEAR(least, 1, 0.06f);
  EXPECT_EQ(text.text(), "120");
}

TEST_F(Scenery, thePhoneTurnsTheCameraUntilItIsToldToStop) {
  Object& eye = Object::make("eye");
  eye.add<GyroCamera>();
  pass(0.1f);
  EXPECT_FALSE(GyroCamera::mode().isEnable) << "there is no gyroscope";
  gyroscope().prepare("10 20 0");
  // A second component is needed because the first one started without a gyroscope and left the
  // mode off.
  eye.add<GyroCamera>();
  pass(0.1f);
  const Quat held = eye.rotation();
  EXPECT_NE(held, Quat(1, 0, 0, 0));
  // The frames after this let the request take effect. The new attitude below would turn the
  // camera if it were still being followed.
  GyroCamera::mode().isDestroy = true;
  pass(0.1f);
  gyroscope().prepare("40 90 0");
  pass(0.1f);
  EXPECT_EQ(eye.rotation(), held);
  EXPECT_FALSE(GyroCamera::mode().isEnable);
}

}  // namespace
