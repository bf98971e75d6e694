/*
 * Tests the core of the engine: the order of hooks, steps against frames, references, poses,
 * angles and tasks. Most tests build objects in the scene, let a number of frames pass and compare
 * what small behaviours wrote down. A frame lasts a sixtieth of a second and steps come fifty
 * times a second, which is where the expected counts and distances come from.
 */
#include <cmath>

#include "engine/core/EvenMotion.h"
#include "engine/core/Object.h"
#include "engine/core/Task.h"
#include "tests/engine/EngineTest.h"

using namespace engine;

namespace {

// Writes down each hook as it is called, so a test can compare the whole order at once.
struct Recorder : Behaviour {
  std::vector<std::string> calls;
  void created() override { calls.push_back("created"); }
  void becameEnabled() override { calls.push_back("enabled"); }
  void becameDisabled() override { calls.push_back("disabled"); }
  void started() override { calls.push_back("started"); }
  void step() override { calls.push_back("step"); }
  void frame() override { calls.push_back("frame"); }
};

// Its earlier turn runs its frame before that of a Recorder. The check on the reference makes it
// create one only while none is alive.
struct Maker : Behaviour {
  static constexpr Turn turn = Turn::First;
  Ref<Recorder> made;
  void frame() override {
    if (!made) made = Object::make("made").add<Recorder>();
  }
};

using Calls = std::vector<std::string>;

TEST_F(EngineTest, hooksComeInOrderAndStopWhileInactive) {
  auto& recorder = Object::make("a").add<Recorder>();
  // These two hooks run inside add itself, while started waits for the next frame.
  EXPECT_EQ(recorder.calls, (Calls{"created", "enabled"}));
  frames(1);
  // The first frame runs no step; the second one does.
  EXPECT_EQ(recorder.calls, (Calls{"created", "enabled", "started", "frame"}));
  recorder.calls.clear();
  frames(1);
  EXPECT_EQ(recorder.calls, (Calls{"step", "frame"}));
  recorder.calls.clear();
  recorder.object().setActive(false);
  frames(3);
  EXPECT_EQ(recorder.calls, (Calls{"disabled"}));
}

TEST_F(EngineTest, whatAnEarlierTurnMakesIsStartedBeforeItsOwn) {
  const auto& maker = Object::make("a").add<Maker>();
  frames(1);
  // Although made in the middle of a frame, the newcomer is started and gets its own frame call
  // within that same frame.
  EXPECT_EQ(maker.made->calls, (Calls{"created", "enabled", "started", "frame"}));
}

TEST_F(EngineTest, fiveFramesOfSixRunAStep) {
  frames(60);
  EXPECT_EQ(loop().steps(), 50);
}

TEST_F(EngineTest, whatMovesInStepsIsDrawnEvenly) {
  struct Runner : Behaviour {
    std::vector<float> drawn, known;
    // Five steps of 6 fall on six frames, so even drawing has to advance 30 / 6 = 5 a frame.
    void step() override { object().setPosition(object().position() + Vec3(6, 0, 0)); }
    void frame() override { known.push_back(object().position().x); }
    void afterRender() override { drawn.push_back(object().position().x); }
  };
  auto& runner = Object::make("runner").add<Runner>();
  runner.object().add<EvenMotion>();
  runner.object().setPosition({60, 0, 0});
  frames(30);
  EXPECT_GE(runner.drawn.front(), 60) << "nor does it come from elsewhere";
  // The first few frames are left out, as the motion needs some steps before it is even.
  for (size_t i = 4; i < runner.drawn.size(); ++i) {
    EXPECT_NEAR(runner.drawn[i] - runner.drawn[i - 1], 5, 0.01f) << i;
    // A remainder of 0 shows that the smoothed position is seen only while drawing, never by
    // frame().
    EXPECT_EQ(std::fmod(runner.known[i], 6.f), 0) << "others see it where it is";
  }
  EXPECT_EQ(runner.object().position().x, 60 + 25 * 6);
  runner.object().setPosition({1000, 0, 0});
  frames(1);
  EXPECT_GE(runner.drawn.back(), 1000) << "it does not fly to where it is put";
}

TEST_F(EngineTest, aRefToWhatIsDestroyedReadsAsNone) {
  Ref<Object> top = Object::make("top");
  Ref<Object> child = Object::make("child", top.get());
  Ref<Recorder> behaviour = child->add<Recorder>();
  // A plain reference taken beforehand, because the Ref itself reads as none after destroy.
  Object& gone = *top;
  top->destroy();
  gone.destroyChildren();  // who still holds it in this frame ends nothing twice
  EXPECT_FALSE(top);
  EXPECT_FALSE(child);
  EXPECT_FALSE(behaviour);
  EXPECT_THROW(child->setActive(false), GoneError);
  Object::make("newcomer");
  EXPECT_FALSE(top) << "a newcomer in the same slot is another";
  EXPECT_EQ(scene().find("/top"), nullptr);
}

TEST_F(EngineTest, keepsTheWorldPoseUnderANewParent) {
  Object& parent = Object::make("parent");
  parent.setPosition({10, 0, 5});
  parent.setEuler({20, 90, 0});
  parent.setLocalScale(2);
  Object& thing = Object::make("thing");
  thing.setPosition({1, 2, 3});
  thing.setEuler({0, 45, 0});
  thing.setParent(&parent);
  EXPECT_LT(glm::distance(thing.position(), Vec3(1, 2, 3)), 1e-4f);
  EXPECT_NEAR(thing.euler().y, 45, 1e-3f);
  // Under a parent scaled by 2, a world scale of 1 means that the local scale was adjusted as
  // well.
  EXPECT_NEAR(thing.worldScale().x, 1, 1e-4f);
}

TEST_F(EngineTest, anglesFollowTheConventions) {
  Object& thing = Object::make("thing");
  thing.setEuler({0, 90, 0});
  EXPECT_LT(glm::distance(thing.forward(), kRight), 1e-5f);
  thing.setEuler({30, 0, 0});
  EXPECT_LT(thing.forward().y, 0) << "positive pitch looks down";
  for (Vec3 angles : {Vec3(10, 200, 300), Vec3(350, 5, 90), Vec3(0, 0, 180)})
    EXPECT_LT(glm::distance(toEuler(fromEuler(angles)), angles), 1e-2f);
  // Goes the short way, 20 degrees through zero, and the result is not wrapped back to 0.
  EXPECT_NEAR(lerpAngle(350, 10, 0.5f), 360, 1e-4f);
  Quat from = fromEuler({0, 350, 0}),
       to = -fromEuler({0, 30, 0});  // the same rotation, written the other way
  // The short way from 350 to 30 is 40 degrees. Three quarters of it is 30, which leads to 380, or
  // 20.
  EXPECT_NEAR(toEuler(slerp(from, to, 0.75f)).y, 20, 1e-3f);
  EXPECT_NEAR(toEuler(lerpUnclamped(from, to, 0.5f)).y, 10, 1e-3f);
  // 1.1 times 40 degrees leads to 34. The wider tolerance allows for a blend that does not turn
  // quite evenly.
  EXPECT_NEAR(toEuler(lerpUnclamped(from, to, 1.1f)).y, 34, 0.2f);
}

// The task keeps only the pointer, so the list must outlive it.
Task writeSteps(std::vector<std::string>* calls, bool fail) {
  calls->push_back("begun");
  co_await seconds(0.1f);
  calls->push_back("waited");
  if (fail) throw std::runtime_error("expected in this test");
  int answer = co_await inBackground([] { return 42; });
  calls->push_back(std::to_string(answer));
}

Task outer(std::vector<std::string>* calls, bool fail) {
  // A failure inside passes through this wait, so "outer" is then not written.
  co_await writeSteps(calls, fail);
  calls->push_back("outer");
}

TEST_F(EngineTest, tasksRunToTheirFirstWaitAtOnce) {
  pool().waitEachFrame(true);
  Calls calls;
  run(outer(&calls, false));
  EXPECT_EQ(calls, (Calls{"begun"}));
  // The wait of 0.1 seconds takes six frames: five are too few, and three more leave time for the
  // background answer.
  frames(5);
  EXPECT_EQ(calls, (Calls{"begun"}));
  frames(3);
  EXPECT_EQ(calls, (Calls{"begun", "waited", "42", "outer"}));
  EXPECT_EQ(tasks().count(), 0u);
}

TEST_F(EngineTest, aTaskEndsWithItsOwnerOrItsFailure) {
  Calls orphan, failing;
  Object& owner = Object::make("owner");
  // Run with an owner, the task is dropped during its wait when the owner is destroyed.
  run(owner, outer(&orphan, false));
  run(outer(&failing, true));
  owner.destroy();
  frames(10);
  EXPECT_EQ(orphan, (Calls{"begun"}));
  EXPECT_EQ(failing, (Calls{"begun", "waited"}));
  EXPECT_EQ(tasks().count(), 0u);
}

}  // namespace
