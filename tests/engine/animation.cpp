/*
 * Tests how clips move objects, through Animation, which plays them by name, and Animator, which
 * chooses among them by switches. Most tests share a small skeleton, body/root/hip, and a clip
 * that moves the hip along x at a known speed, so that x tells which clip is at which time. Time
 * passes through frames() alone, a 60th of a second each, which makes the expected numbers exact:
 * six frames at speed 10 are one unit. The later tests cover shapes, colours, templates and
 * widgets.
 */
#include "engine/animation/Animation.h"

#include "engine/animation/Animator.h"
#include "engine/core/Object.h"
#include "engine/core/clipTargets.h"
#include "engine/templates/Template.h"
#include "engine/ui/Picture.h"
#include "tests/engine/EngineTest.h"
#include "tests/engine/Files.h"

using namespace engine;

namespace {

using Target = Clip::Target;

Clip::Track track(std::string path, Target target, std::vector<float> times, std::vector<Vec4> values) {
  return {std::move(path), target, false, std::move(times), std::move(values), 0};
}

// Moves "root/hip" along x, `speed` a second.
ClipPtr walk(std::string name, float length, Wrap wrap = Wrap::Once, float speed = 10) {
  // Two keys, from 0 to length * speed, so x grows evenly: with a length of 2 and the speed 10 it
  // is 5 after half a second.
  auto clip = std::make_shared<Clip>();
  clip->name = std::move(name);
  clip->length = length;
  clip->wrap = wrap;
  clip->tracks = {track("root/hip", Target::Position, {0, length}, {Vec4(0), Vec4(length * speed, 0, 0, 0)})};
  return clip;
}

// The path in walk() is counted from the object that carries the Animation, so the objects here
// have to keep the names root and hip.
struct AnimationTest : EngineTest {
  Object& body = Object::make("body");
  Object& hip = Object::make("hip", &Object::make("root", &body));
  Animation& animation = body.add<Animation>();
  float x() const { return hip.localPosition().x; }
};

TEST_F(AnimationTest, aOnceClipEndsWhenItsTimeIsOver) {
  animation.add(walk("walk", 1));
  EXPECT_FALSE(animation.play("run"));
  EXPECT_FALSE(animation.isPlaying());
  // Lets some time pass first, so that a clip which counted from the start of the program instead
  // of from play() would end too early.
  frames(7);
  ASSERT_TRUE(animation.play("walk"));
  frames(59);
  EXPECT_TRUE(animation.isPlaying("walk"));
  EXPECT_NEAR(x(), 10 * 59 / 60.f, 1e-3f);
  frames(1);
  EXPECT_FALSE(animation.isPlaying()) << "one second later, to the frame";
  EXPECT_FALSE(animation.isPlaying("walk"));
  EXPECT_NEAR(x(), 10, 1e-3f) << "the end is shown";
  // Set from outside after the clip has ended: if the clip still wrote its last pose, this would
  // be lost.
  hip.setLocalPosition({77, 0, 0});
  frames(3);
  EXPECT_EQ(x(), 77) << "after that the object is free";
  animation.play("walk");
  frames(6);
  EXPECT_NEAR(x(), 1, 1e-3f) << "an ended clip begins anew";
}

TEST_F(AnimationTest, theAnswerIsRightAfterAJumpInTime) {
  struct Case {
    Wrap wrap;
    bool plays;
    float x;
  };
  // After 3.5 seconds of a clip of one second, Once has ended at 10, Hold stays at 10 and still
  // counts as playing, and Loop is in the middle of its fourth round, at 5.
  for (auto each : {Case{Wrap::Once, false, 10}, Case{Wrap::Hold, true, 10}, Case{Wrap::Loop, true, 5}}) {
    animation.add(walk("walk", 1, each.wrap));
    animation.play("walk");
    animation.clip("walk")->setTime(3.5f);
    // Asked before any frame has run, so the answer has to come from the time itself and not from
    // what the last frame noted.
    EXPECT_EQ(animation.isPlaying("walk"), each.plays) << int(each.wrap);
    animation.stop();
    animation.play("walk");
    // 210 / 60 is 3.5, so a single frame jumps far beyond the end.
    loop().timeScale = 210;  // 3.5 s a frame
    frames(1);
    loop().timeScale = 1;
    EXPECT_EQ(animation.isPlaying("walk"), each.plays) << int(each.wrap);
    EXPECT_NEAR(x(), each.x, 1e-3f) << int(each.wrap);
  }
}

TEST_F(AnimationTest, clipsGoOnWhileTheObjectIsHidden) {
  animation.add(walk("walk", 1));
  animation.play("walk");
  body.setActive(false);
  // The clip's time runs on while hidden, so it ends after its 60 frames, but the pose isn't
  // written.
  frames(59);
  EXPECT_TRUE(animation.isPlaying());
  frames(1);
  EXPECT_FALSE(animation.isPlaying());
  EXPECT_EQ(x(), 0) << "nobody sees it move";
}

TEST_F(AnimationTest, speedAndTimeBelongToOnePlayer) {
  ClipPtr shared = walk("walk", 2);
  // The same clip is given to two players. Here it is called fast, so its own name finds nothing
  // in this one.
  ClipState& state = animation.add(shared, "fast");
  Animation& other = Object::make("other").add<Animation>();
  other.add(shared);
  EXPECT_EQ(animation.clip("walk"), nullptr);
  // 2 / 0.5 gives the speed 4. After 15 frames, a quarter of a second, this one is at 1 of 2
  // seconds, and the other at 0.25.
  state.setSpeed(state.length() / 0.5f);  // lasts half a second
  animation.play("fast");
  other.play("walk");
  frames(15);
  EXPECT_NEAR(state.normalizedTime(), 0.5f, 1e-3f);
  EXPECT_NEAR(other.clip("walk")->time(), 0.25f, 1e-3f);
  other.clip("walk")->setNormalizedTime(state.normalizedTime());
  EXPECT_NEAR(other.clip("walk")->time(), 1, 1e-3f);
  // The second already played stays as it is. If the new speed were applied to the time since the
  // start, the clip would jump back to 0.25.
  state.setSpeed(1);
  EXPECT_NEAR(state.time(), 1, 1e-3f) << "a new speed counts from now on";
  frames(15);
  EXPECT_NEAR(state.time(), 1.25f, 1e-3f);
}

TEST_F(AnimationTest, playingAgainGoesOnAndStoppingRewinds) {
  animation.add(walk("walk", 1, Wrap::Loop));
  animation.play("walk");
  frames(30);
  // Neither call starts a clip again that is already playing: 30 + 6 frames lead to 6, and a
  // restart would show 1.
  animation.play("walk");
  animation.crossFade("walk");
  frames(6);
  EXPECT_NEAR(x(), 6, 1e-3f);
  animation.rewind("walk");
  frames(6);
  EXPECT_NEAR(x(), 1, 1e-3f);
  // Stopping sets the time back but leaves the hip where it is. A time set while it is stopped is
  // kept by the next play(): 0.5 and six frames give 6.
  animation.stop();
  EXPECT_FALSE(animation.isPlaying());
  frames(6);
  EXPECT_NEAR(x(), 1, 1e-3f) << "the pose stays";
  animation.clip("walk")->setTime(0.5f);
  animation.play("walk");
  frames(6);
  EXPECT_NEAR(x(), 6, 1e-3f) << "from the place that was set";
}

TEST_F(AnimationTest, crossFadesAreSmoothAlsoWhenInterrupted) {
  // Clips that stand still at one place, so that x shows the mixture alone and not the movement of
  // a clip.
  auto at = [](std::string name, float x) {
    ClipPtr clip = walk(std::move(name), 1, Wrap::Loop, 0);
    clip->tracks[0].values = {Vec4(x, 0, 0, 0), Vec4(x, 0, 0, 0)};
    return clip;
  };
  animation.add(at("a", 0));
  animation.add(at("b", 100));
  animation.add(at("c", -100));
  animation.crossFade("a", 0.5f);
  frames(1);
  EXPECT_EQ(x(), 0) << "nothing to fade from";
  animation.crossFade("b", 0.5f);
  EXPECT_TRUE(animation.isPlaying("b"));
  EXPECT_FALSE(animation.isPlaying("a"));
  // 15 of the 30 frames of the fade, so halfway from 0 to 100.
  frames(15);
  EXPECT_NEAR(x(), 50, 0.1f);
  float before = x();
  // Every fade is cut off by the next after 7 of its 30 frames. The greatest distance, 200, takes
  // steps of about 6.7 over a whole fade, so 8 leaves a little room, and a jump to a new starting
  // pose would exceed it.
  for (const char* next : {"c", "a", "b", "a"}) {
    animation.crossFade(next, 0.5f);
    for (int i = 0; i < 7; ++i) {
      frames(1);
      EXPECT_LT(std::abs(x() - before), 8) << next << i;
      before = x();
    }
  }
  // The last fade goes to a, which stands at 0, and now has the time to finish.
  frames(30);
  EXPECT_EQ(x(), 0);
}

TEST_F(AnimationTest, aClipThatFadedOutBeginsWhereItIsPut) {
  animation.add(walk("a", 5));
  animation.add(walk("b", 5));
  animation.play("a");
  frames(30);
  // The fade takes six frames. Five are run before the handler is added, so that the next one is
  // the frame in which a fades out.
  animation.crossFade("b", 0.1f);
  frames(3);
  EXPECT_GT(animation.clip("a")->time(), 0.5f) << "it goes on while it fades";
  frames(2);
  loop().on(Phase::Frame, [this, frame = loop().frames() + 1] {  // in the very frame in which its fade ends
    // The handler is called in later frames too and has to do its work just once.
    if (loop().frames() != frame) return;
    EXPECT_EQ(animation.clip("a")->time(), 0);
    // Set after the fade has put the time back to 0. The end of the old fade must not undo this
    // later in the same frame. Another 30 frames then lead from 2 to 2.5 seconds, which is 25.
    animation.clip("a")->setTime(2);
    animation.crossFade("a", 0.1f);
  });
  frames(1);
  EXPECT_NEAR(animation.clip("a")->time(), 2, 1e-3f);
  frames(30);
  EXPECT_NEAR(x(), 25, 1e-2f);
}

TEST_F(AnimationTest, clipsBindByPathOnAnySkeleton) {
  ClipPtr clip = walk("walk", 1, Wrap::Loop);
  // Neither root/tail nor the spine exists yet, the empty path means the object with the Animation
  // itself, and the last track has no keys. None of this may keep the other tracks from working.
  clip->tracks.push_back(track("root/tail", Target::Position, {0}, {Vec4(3)}));
  clip->tracks.push_back(
      track("root/hip/spine", Target::Rotation, {0, 1}, {Vec4(0, 0, 0, 1), Vec4(0, 1, 0, 0)}));
  clip->tracks.push_back(track("", Target::Scale, {0}, {Vec4(2)}));
  clip->tracks.push_back(track("root/hip", Target::Scale, {}, {}));
  animation.add(clip);
  animation.play("walk");
  frames(6);
  EXPECT_EQ(body.localScale(), Vec3(2));
  EXPECT_NEAR(x(), 1, 1e-3f);

  // Others hang parts into the skeleton, take some away, and give it the missing ones.
  Object::make("skirt", &hip).setLocalPosition({5, 5, 5});
  Object& tail = Object::make("tail", hip.parent());
  Object& spine = Object::make("spine", &hip);
  // The new objects are made while the clip runs, and the hip goes on evenly: twelve frames, so 2.
  frames(6);
  EXPECT_NEAR(x(), 2, 1e-3f);
  animation.stop();
  // Paths are looked up again when a clip starts, so the tail and the spine are moved from here
  // on.
  animation.play("walk");
  frames(30);
  EXPECT_EQ(tail.localPosition(), Vec3(3)) << "found when it starts the next time";
  EXPECT_NEAR(spine.localEuler().y, 90, 0.1f) << "half of a half turn";
  // The clip still plays and has tracks for the hip and the spine. The frames after this show that
  // it gets along without them.
  hip.destroy();
  frames(3);
}

TEST_F(AnimationTest, theDefaultClipPlaysWhenTheObjectAppears) {
  animation.add(walk("idle", 1));
  animation.add(walk("run", 5, Wrap::Loop));
  EXPECT_EQ(animation.defaultClip(), nullptr);
  EXPECT_FALSE(animation.play());
  // Giving the name isn't enough to start it, as the object has been visible all along. The clip
  // starts when the object appears the next time.
  animation.defaultName = "idle";
  frames(6);
  EXPECT_FALSE(animation.isPlaying());
  // Runs six frames hidden and six visible. A clip that starts on appearing is therefore at 1
  // afterwards, while one that had gone on from before would be further.
  auto appear = [&] {
    body.setActive(false);
    frames(6);
    body.setActive(true);
    frames(6);
  };
  appear();
  EXPECT_TRUE(animation.isPlaying("idle"));
  EXPECT_NEAR(x(), 1, 1e-3f);
  appear();
  EXPECT_NEAR(x(), 1, 1e-3f) << "from its beginning";
  // A clip that still plays when the object is hidden is kept, and the default doesn't take its
  // place.
  animation.play("run");
  appear();
  EXPECT_TRUE(animation.isPlaying("run"));
  animation.stop();
  animation.autoPlay = false;
  appear();
  EXPECT_FALSE(animation.isPlaying());
}

TEST_F(AnimationTest, aClipThatIsRemovedOrReplacedWhilePlayingEnds) {
  animation.add(walk("a", 1, Wrap::Loop));
  animation.add(walk("b", 1, Wrap::Loop));
  animation.play("a");
  frames(3);
  animation.crossFade("b");
  frames(3);
  // These references turn empty when their state is destroyed, which shows that replacing and
  // removing both get rid of it.
  Ref<ClipState> a = animation.clip("a"), b = animation.clip("b");
  // Adding under a name that is taken replaces the clip. Here a is still fading out and b fading
  // in, so both have a part in the pose when they go.
  animation.add(walk("a", 2));
  animation.removeClip("b");
  EXPECT_FALSE(a);
  EXPECT_FALSE(b);
  EXPECT_FALSE(animation.isPlaying());
  frames(3);
  ASSERT_EQ(animation.clips().size(), 1u);
  EXPECT_EQ(animation.clip("a")->length(), 2);
}

// Takes what a clip sets through the two interfaces and keeps it for the test. The shape has to be
// 0, 1 or 2, as it is used as an index directly.
struct Face : Component, ShapeTarget, ColorTarget {
  float weights[3] = {};
  Color color{0};
  void setShapeWeight(int shape, float weight) override { weights[shape] = weight; }
  void setColor(Color to) override { color = to; }
};

TEST_F(AnimationTest, clipsSetBlendShapesAndColours) {
  auto clip = std::make_shared<Clip>();
  clip->length = 0.3f;
  Clip::Track eyes =
      track("face", Target::Shapes, {0, 0.1f, 0.2f, 0.3f}, {Vec4(0), Vec4(100), Vec4(100), Vec4(0)});
  // One track moves one shape; this one sets weights[2].
  eyes.shape = 2;
  Clip::Track light = track("face", Target::Color, {0, 0.15f}, {Vec4(1), Vec4(0, 0, 0, 1)});
  light.stepped = true;
  clip->tracks = {eyes, light};
  auto& face = Object::make("face", &body).add<Face>();
  animation.add(clip, "blink");
  animation.play("blink");
  // After 0.05 seconds the eyes are halfway to the key at 0.1, so at 50, while the stepped colour
  // keeps the value of its first key.
  frames(3);
  EXPECT_NEAR(face.weights[2], 50, 0.1f);
  EXPECT_EQ(face.color, Color(1)) << "a stepped track does not mix";
  // Now at 0.15 seconds, exactly on the second key of the colour, which has to count already.
  frames(6);
  EXPECT_NEAR(face.weights[2], 100, 0.1f);
  EXPECT_EQ(face.color, Color(0, 0, 0, 1));
  // The target goes while its clip plays, and the clip still has to run to its end at 0.3.
  face.remove();
  frames(20);
  EXPECT_FALSE(animation.isPlaying());
}

TEST_F(AnimationTest, templatesHoldSimpleClips) {
  Files files;
  files.all["flash.xml"] = R"(
    <Object name="Lamp">
      <Animation>
        <clip name="swing" wrap="loop" speed="0.5">
          <position object="Bulb" keys="0 0 0 0, 1 10 0 0"/>
          <rotation keys="0 0 0 0, 1 0 90 0"/>
        </clip>
        <clip name="off" length="3"> <scale keys="0 2"/> </clip>
      </Animation>
      <Object name="Bulb"/>
    </Object>)";
  Object& original = instantiate(*files.load<Template>("flash"));
  // A copy has to bring its clips along and start the first one as the original does.
  for (Object* lamp : {&original, &copy(original)}) {
    auto& playing = lamp->need<Animation>();
    ASSERT_EQ(playing.clips().size(), 2u);
    EXPECT_EQ(playing.clip("off")->length(), 3);
    EXPECT_TRUE(playing.isPlaying("swing")) << "the first by itself";
  }
  // A second at the speed 0.5 is half of the clip: 5 of 10 units and 45 of 90 degrees.
  frames(60);
  EXPECT_NEAR(original.find("Bulb")->localPosition().x, 5, 1e-3f);
  EXPECT_NEAR(original.localEuler().y, 45, 0.1f);

  // A clip without tracks, keys that share a time, a key without a value, and an unknown wrap:
  // each has to make the whole template fail to load.
  for (const char* bad :
       {"<clip name='a'/>", "<clip name='a'> <scale keys='1 2, 1 3'/> </clip>",
        "<clip name='a'> <scale keys='1'/> </clip>", "<clip name='a' wrap='x' path='b'/>"}) {
    // The map grows with each case, so every one gets a name of its own.
    std::string name = "bad" + std::to_string(files.all.size());
    files.all[name + ".xml"] = std::string("<Object name='A'><Animation>") + bad + "</Animation></Object>";
    EXPECT_EQ(files.load<Template>(name), nullptr) << bad;
  }
}

TEST_F(AnimationTest, clipsMoveWidgetsWithinTheirLayout) {
  Files files;
  files.all["flash.xml"] = R"(
    <Object name="Panel">
      <Picture name="Icon" anchor="top right"/>
      <Animation>
        <clip name="flash" wrap="hold">
          <position object="Icon" keys="0 0 0 0, 0.5 -40 20 0"/>
          <color object="Icon" keys="0 #ffffff, 0.5 #ff0000"/>
        </clip>
      </Animation>
    </Object>)";
  Object& panel = instantiate(*files.load<Template>("flash"), &Object::make("Canvas"));
  frames(60);
  Object& icon = *panel.find("Icon");
  // The position counts from the anchor at the top right, so the icon is 40 to the left of that
  // corner and not of the middle. The clip is over after half a second, and hold keeps its last
  // values.
  EXPECT_EQ(icon.need<Rect>().anchored(), Vec2(-40, 20));
  EXPECT_EQ(icon.need<Picture>().color(), Color(1, 0, 0, 1));
}

TEST_F(AnimationTest, anAnimatorChoosesItsClipBySwitches) {
  // Leaves the hip to the animator alone.
  animation.setEnabled(false);
  auto& animator = body.add<Animator>();
  // After the clip come the name under which it plays and the switch that chooses it. The one
  // without a switch plays while no switch is on.
  animator.add(walk("left", 1, Wrap::Loop), "left_drive", "TurnLeft");
  animator.add(walk("right", 1, Wrap::Loop), "right_drive", "TurnRight");
  animator.add(walk("straight", 1, Wrap::Loop, 0), "drive");
  EXPECT_TRUE(animator.isPlaying("drive"));
  animator.setSwitch("TurnRight", true);
  EXPECT_TRUE(animator.isPlaying("right_drive"));
  // Both switches are on now, and left wins. Turning it off goes back to right, whose switch was
  // on all the time.
  animator.setSwitch("TurnLeft", true);
  EXPECT_TRUE(animator.isPlaying("left_drive"));
  animator.setSwitch("TurnLeft", false);
  // Puts another clip behind the same name, so the switch still finds it. It moves 40 to the left
  // in its one second and holds there.
  animator.replace("right_drive", walk("g@right", 1, Wrap::Hold, -40));
  frames(60);
  EXPECT_NEAR(x(), -40, 1e-3f);
  animator.setSwitch("TurnRight", false);
  EXPECT_TRUE(animator.isPlaying("drive"));
}

}  // namespace
