// The small behaviours of characters and stages, as their template has them.
#include "client/base/layers.h"
#include "client/characters/ActionManager.h"
#include "client/characters/CollisionChar.h"
#include "client/world/Show.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Loop.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/templates/Template.h"
#include "tests/client/People.h"

using namespace engine;

namespace {

struct Props : People {
  // Members are initialised before the constructor body, so the template already stands when this
  // first frame runs.
  Props() { loop().runFrame(false); }
  Object& prop(const char* name) { return *props.find(name); }
  Object& props = *instantiate("scenes/Props");
};

TEST_F(Props, aMarkerLiesBelowWhoeverWalks) {
  prop("Walker").setPosition({40, 9, 7});
  frames(1);
  // It follows in x and z only: the walker is 9 high, the marker lies at 0.2.
  EXPECT_LT(glm::distance(prop("Marker").position(), Vec3(40, 0.2f, 7)), 0.01f);
  const float angle = prop("Marker").euler().y;
  frames(1);
  EXPECT_NE(prop("Marker").euler().y, angle);
}

TEST_F(Props, soundsComeAgain) {
  const auto plays = [&](const char* name, int seconds) {
    auto& sound = prop(name).need<SoundSource>();
    std::vector<int> begins;
    bool before = false;
    for (int frame = 0; frame < seconds * 60; ++frame) {
      frames(1);
      // Only the change from silent to playing counts, so a sound that lasts many frames is one
      // beginning; one that already plays in the first frame is noted as 0.
      if (sound.playing() && !before) begins.push_back(frame);
      before = sound.playing();
    }
    return begins;
  };
  const auto clock = plays("Clock", 20);
  ASSERT_GE(clock.size(), 3u);
  EXPECT_NEAR(clock[2] - clock[1], clock[1] - clock[0], 2);
  EXPECT_GE(clock[1] - clock[0], 3 * 60);
  EXPECT_GE(plays("Bird", 20).size(), 3u);
  EXPECT_EQ(prop("Plain").components().size(), 1u) << "it has nothing to do";
}

TEST_F(Props, aFaceShowsOneExpressionAfterTheOther) {
  auto mesh = std::make_shared<Mesh>();
  mesh->shapes.resize(27);
  auto& face = prop("Face").need<SkinnedRenderer>();
  face.setMesh(mesh);
  const auto shape = [&] {
    for (int k = 0; k < 27; ++k)
      if (face.shapeWeight(k) > 50) return k;
    return -1;
  };
  frames(60);
  EXPECT_EQ(shape(), 0);
  frames(120);
  EXPECT_EQ(shape(), -1);
  frames(120);
  EXPECT_EQ(shape(), 1);
  // The expressions follow each other about every 241 frames. 26 more after number 1 make 27, one
  // past the last, so it is back at 0.
  frames(26 * 241);
  EXPECT_EQ(shape(), 0) << "and from the beginning";
}

TEST_F(Props, aBraidSwingsAfterItsHead) {
  Object& braid = prop("Braid");
  Object& end = *braid.find("Middle/End");
  frames(30);
  EXPECT_LT(glm::distance(end.position(), Vec3(0, 22, 0)), 0.1f) << "at rest it hangs";
  braid.setPosition({6, 30, 0});
  frames(1);
  // The end hung at x = 0 and is to rest at 6: after one frame it still lags, later it must pass
  // 6, and its link stays 4 long throughout.
  EXPECT_LT(end.position().x, 5.9f);
  float furthest = 0;
  for (int k = 0; k < 120; ++k) {
    frames(1);
    furthest = std::max(furthest, end.position().x);
    ASSERT_NEAR(glm::distance(end.position(), end.parent()->position()), 4, 0.01f);
  }
  EXPECT_GT(furthest, 6.05f) << "it swings past";
}

TEST_F(Props, stagesHaveAShowTime) {
  auto& lamp = prop("Lamp").need<SkinnedRenderer>();
  const auto blink = [&] {
    int seen = 0;
    // The comma runs the frame first and reads the lamp after it; the sum over 600 frames gives
    // the share in which it is on.
    for (int k = 0; k < 600; ++k) frames(1), seen += lamp.enabledSelf();
    return float(seen) / 600;
  };
  auto& flag = prop("Flag").need<Animation>();
  auto& wave = prop("Wave").need<Animation>();
  EXPECT_TRUE(flag.isPlaying("thuong"));
  // One frame after the start the clip is already at about 0.5, so it doesn't begin at 0.
  EXPECT_NEAR(wave.clip("Normal")->time(), 0.5f, 0.05f);
  EXPECT_NEAR(blink(), 2 / 3.f, 0.05f);
  const Show show{{.isShowTime = true}};
  EXPECT_NEAR(blink(), 0.5f, 0.05f);
  EXPECT_TRUE(flag.isPlaying("showtime"));
  EXPECT_TRUE(wave.isPlaying("Normal")) << "it has no other clip";
  EXPECT_TRUE(prop("Highlight").need<Animation>().isPlaying()) << "still, since it loops";
}

TEST_F(Props, aProbeFeelsWaterAndFurniture) {
  auto& probe = prop("Probe").need<CollisionChar>();
  probe.player = own;
  ActionManager::gI().listActionDefault = {{2, 1, 0.7f}, {92, 91, 0.5f}};
  Object& water = ground("water", {200, 0, 0}, {50, 2, 50});
  own->setPosition({200, 1, 0});
  probe.object().setPosition({200, 1, 0});
  frames(2);
  EXPECT_TRUE(own->isSwimming());
  water.destroy();
  probe.object().setPosition({0, 1, 0});
  frames(2);
  EXPECT_FALSE(own->isSwimming());

  Object& chair = Object::make("chair", nullptr, layers::Thing);
  chair.tag = "chair";
  chair.add<BoxCollider>(Vec3(0), Vec3(10, 10, 6));
  const auto runInto = [&](Vec3 goal) {
    // Takes the probe away from the chair first, so that each run meets it anew. Further down
    // posTemp is emptied, so that a way round left by an earlier run can't pass for a new one.
    probe.object().setPosition({0, 1, -60});
    frames(2);
    own->setPosition({0, 0, -6});
    own->SetMoveTo(goal, -1, false);
    own->action = own->moveAction;
    own->posTemp = Position();
    probe.object().setPosition({0, 1, -4});
    frames(3);
  };
  // z = 2 lies inside the chair, which reaches from -3 to 3, so there is no way on. The later goal
  // at z = 60 lies behind it: that way goes by x = 12, clear of the chair's side at 5.
  runInto({0, 0, 2});
  EXPECT_EQ(own->action, own->standAction) << "it was on its way to the chair";
  runInto({20, 0, 60});
  EXPECT_EQ(own->action, own->moveAction);
  EXPECT_EQ(own->posTemp->pos, Vec2(12, -5)) << "round it";
}

}  // namespace
