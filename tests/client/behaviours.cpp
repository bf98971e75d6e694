// Small behaviours that templates carry.
#include <deque>

#include "client/earlier/ScrollViewTabManager.h"
#include "client/ui/BaseScr.h"
#include "client/ui/display/JoyStick.h"
#include "client/ui/parts/MyButton.h"
#include "client/ui/parts/ScrollTextManager.h"
#include "client/ui/parts/UIButtonTabFocus.h"
#include "client/ui/parts/UIEventTriger.h"
#include "client/world/DarkScreen.h"
#include "client/world/Show.h"
#include "client/world/SoundScript.h"
#include "engine/render/MeshRenderer.h"
#include "engine/templates/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "tests/engine/Files.h"
#include "tests/engine/UiTest.h"

using namespace engine;

namespace {

struct Behaviours : UiTest {};

TEST_F(Behaviours, twoSpotlightsWalkAroundTheirTarget) {
  Files files;
  files.all["stage.xml"] = R"(<Object name="Stage" position="5 0 7"><TestEffectLight/></Object>)";
  Object& object = instantiate(*files.load<Template>("stage"));
  frames(1);
  Object& light = *object.findDeep("LightChar0");
  const Vec3 before = light.position(), target = object.findDeep("Target")->position();
  frames(45);  // half a turn
  const Vec3 way = light.position() - target;
  // Half a turn around the target mirrors x and z through it and keeps the height: with a target
  // at x 5, a light from x 8 has to arrive at x 2.
  EXPECT_LT(glm::distance(light.position(), Vec3(2 * target.x - before.x, before.y, 2 * target.z - before.z)),
            0.1f);
  // The way leads from the target to the light, so its opposite is where the light must look.
  EXPECT_LT(glm::distance(light.forward(), -glm::normalize(way)), 0.01f);
  EXPECT_LT(glm::distance(object.findDeep("Plane0")->up(), kUp), 0.01f);
}

TEST_F(Behaviours, aHeldButtonRepeatsItsAction) {
  int count = 0;
  auto& button = make<Button>("Plus", Vec2(0), Vec2(100));
  button.object().add<UIEventTriger>().actionDown = [&count] { ++count; };
  const auto hold = [&](int length) {
    count = 0;
    down(Vec2(0));
    frames(length);
    up(Vec2(0));
    settle();
    // Waits another second after letting go, so that a repeat which failed to stop would be
    // counted too.
    frames(60);
    return count;
  };
  EXPECT_EQ(hold(24), 0);  // 0.4 s
  // 50 frames are about 0.83 s, which leaves room for calls at 0.5, 0.6, 0.7 and 0.8 s.
  EXPECT_EQ(hold(50), 4);  // from half a second on, every tenth
}

TEST_F(Behaviours, aTabJumpsWhenItIsLetGoAndKeepsItsPlace) {
  auto& button = make<Button>("Tab", Vec2(100, 50), Vec2(200, 100));
  // With the pivot in a corner, scaling alone would move the button's middle. The test wants the
  // middle to stay at (200, 100) while the button shrinks, and the anchored place to be (100, 50)
  // again afterwards.
  button.rect().setPivot(Vec2(0));
  button.setCaption("Clothes");
  auto& tab = button.object().add<UIButtonTabFocus>();
  tab.TextFocus = Color(1, 0, 0, 1);
  tab.TextUnfocus = Color(0, 0, 1, 1);
  MyButton(&button.object()).SetFocus(true);
  frames(1);
  const Vec2 middle(200, 100);
  auto& text = button.object().find("Text")->need<Label>();
  // The first release is on the button and keeps the focus colour. The second lands 400 to the
  // right, beyond its width of 200, and leaves the other colour.
  for (const auto& [away, color] : {std::pair(Vec2(0), tab.TextFocus), {Vec2(400, 0), tab.TextUnfocus}}) {
    down(middle);
    frames(1);
    EXPECT_FLOAT_EQ(button.object().localScale().x, 0.9f);
    EXPECT_EQ(canvasFromScreen(button.rect().onScreen().center()), middle);
    move(middle + away);
    up(middle + away);
    settle();
    // Letting go enlarges the tab to 1.2 at once, and within ten frames it is back to its normal
    // size.
    EXPECT_FLOAT_EQ(button.object().localScale().x, 1.2f);
    frames(10);
    EXPECT_FLOAT_EQ(button.object().localScale().x, 1);
    EXPECT_EQ(button.rect().anchored(), Vec2(100, 50));
    EXPECT_EQ(text.color(), color);
  }
}

TEST_F(Behaviours, theJoystickFollowsOneFinger) {
  auto& stick = instantiate("NewUI/Prefabs/VX2/JoyStick", &canvas)->need<JoyStick>();
  // The distance from the middle at which delta reaches length 1; half of it gives 0.5.
  const float most = stick.imgButton->rect().height() * stick.moveRange;
  down(Vec2(0), 1);
  frames(1);
  move(Vec2(0, most / 2), 1);
  frames(1);
  EXPECT_LT(glm::distance(stick.delta, Vec2(0, 0.5f)), 0.01f);
  // Five times too far out, so delta keeps the direction and is cut to length 1: (3, 4) / 5 =
  // (0.6, 0.8). The second finger that comes and goes meanwhile must not change it.
  move(Vec2(3 * most, 4 * most), 1);
  down(Vec2(20), 2);
  frames(1);
  up(Vec2(20), 2);
  settle();
  EXPECT_LT(glm::distance(stick.delta, Vec2(0.6f, 0.8f)), 0.01f);
  stick.SetActive(false);
  EXPECT_EQ(stick.delta, Vec2(0));
  // The finger leaves while the stick is switched off. The stick must not go on waiting for that
  // finger, or the next press would be ignored.
  up(Vec2(0), 1);
  stick.SetActive(true);
  settle();
  down(Vec2(0), 1);
  frames(1);
  EXPECT_EQ(stick.state, JoyStick::STATE_DOWN);
}

TEST_F(Behaviours, aLongTitleMovesThroughItsBox) {
  auto& box = make<Widget>("Song", Vec2(0), Vec2(200, 50));
  auto& text = make<Label>("Text", Vec2(0), Vec2(200, 50), &box.object());
  text.rect().anchorTo("left");
  // Without wrapping the text stays on one line and can become wider than its box, which is what
  // makes it scroll.
  text.setWrap(false);
  auto& title = box.object().add<ScrollTextManager>();
  const auto movedIn = [&](int count) {
    const float before = text.rect().anchored().x;
    frames(count);
    return text.rect().anchored().x != before;
  };
  title.SetText("Short");
  EXPECT_FALSE(movedIn(200));
  title.SetText("A title that is much longer than its box");
  // The title rests for more than a second before it starts to move.
  EXPECT_FALSE(movedIn(78));
  EXPECT_TRUE(movedIn(10));
  // Each call lets one frame pass; the first frame without movement means that the end is reached.
  while (movedIn(1))
    ;  // to its end
  const Area letters = text.rect().onScreen();
  // Uses the preferred width, because the label's own rectangle stays 200 wide however long the
  // text is.
  EXPECT_LT(letters.min.x + text.preferredWidth(), box.rect().onScreen().max.x);
  EXPECT_FALSE(movedIn(70));
  // After a second rest it is back at its start within these 15 frames.
  EXPECT_TRUE(movedIn(15));
  EXPECT_FLOAT_EQ(text.rect().anchored().x, 0);
}

// --- Long lists

struct Owner : BaseScr {
  // Notes the request without adding a row, so the test sees exactly what the list asked for.
  void AddItemListScrollView(int index, int upDown) override { asked.push_back({index, upDown}); }
  std::deque<std::pair<int, int>> asked;
};

TEST_F(Behaviours, aLongListAsksForOneRowAtATime) {
  constexpr int kCells = 30, kHeight = 200;
  Owner owner;
  auto& list = make<ScrollView>("List", Vec2(0), Vec2(400, 600));
  Object& content = make<Widget>("Content", Vec2(0), Vec2(400, kCells * kHeight), &list.object()).object();
  content.rect()->anchorTo("stretch top");
  list.setContent(content);
  std::vector<Ref<ScrollItem>> cells;
  for (int i = 0; i < kCells; ++i) {
    Object& cell = Object::make("Cell", &content);
    cells.push_back(cell.add<ScrollItem>());
    // The cells stand for rows 10 to 39 of a longer list, so there are rows to ask for at both
    // ends.
    cells.back()->index = 10 + i;
    cell.add<Widget>();
    cell.rect()->anchorTo("top");
    cell.rect()->setAnchoredY(float(-i * kHeight));
  }
  auto& manager = list.object().add<ScrollViewTabManager>();
  frames(1);
  // With 41 rows the last index is 40. The list begins at the top, so it asks for row 9, the one
  // before its first; 1 means upwards and 0 downwards.
  manager.InitUI(cells, 41, &owner);
  EXPECT_EQ(owner.asked, (std::deque<std::pair<int, int>>{{9, 1}}));
  owner.asked.clear();
  // 2400 down, far from both ends, so nothing is asked. The box shows three rows of 200, and cells
  // well outside it are switched off.
  list.scrollTo({0, 12 * kHeight});
  frames(2);
  EXPECT_TRUE(owner.asked.empty());
  const auto active = std::ranges::count_if(cells, [](auto& each) { return each->object().activeSelf(); });
  EXPECT_LE(active, 7);
  list.scrollToEnd();
  frames(1);
  EXPECT_EQ(owner.asked, (std::deque<std::pair<int, int>>{{40, 0}}));
  // With 40 rows the last cell, 39, is already the end of the list, so no second request follows.
  manager.InitUI(cells, 40, &owner);  // there are no more
  EXPECT_EQ(owner.asked.size(), 1u);
}

// --- The stage

TEST_F(Behaviours, lightsChangeDuringTheShowTimeAndComeBack) {
  const Color rest(0.2f, 0.3f, 0.4f, 1), red(1, 0, 0, 1), blue(0, 0, 1, 1);
  Object& lights = Object::make("Lights");
  auto& lamp = Object::make("Lamp", &lights).add<MeshRenderer>();
  lamp.setMaterial(std::make_shared<Material>());
  // None of the fields of DarkScreen is given this colour, so it has to remember the lamp's own
  // one to bring it back at the end.
  lamp.material()->set("_Color", rest);
  auto& dark = lights.add<DarkScreen>();
  dark.colorDefault = Color(0, 0, 0, 1);
  dark.colorST = red;
  dark.colorST2 = blue;
  dark.TimeChangeColor = 0.5f;
  const auto color = [&] { return lamp.material()->color(); };
  frames(5);
  EXPECT_EQ(color(), rest);
  // Optional, so that the show can end before the test does.
  std::optional<Show> show(Show::Rules{.isShowTime = true});
  frames(1);
  EXPECT_EQ(color(), dark.colorDefault);
  // 30 frames are the 0.5 s of TimeChangeColor, so each wait reaches the next colour.
  frames(30);
  EXPECT_EQ(color(), red);
  frames(30);
  EXPECT_EQ(color(), blue);
  frames(30);
  EXPECT_EQ(color(), dark.colorDefault) << "a white colour is left out";
  show.reset();
  frames(61);
  EXPECT_EQ(color(), rest);
}

TEST_F(Behaviours, speakersStandStillWithoutEffects) {
  Object& speaker = Object::make("Speaker");
  speaker.add<SoundScript>();
  auto& sparks = Object::make("Sparks", &speaker).add<Particles>();
  frames(10);
  // Makes sure that the speaker does move without a show; otherwise the check for standing still
  // would prove nothing.
  EXPECT_NE(speaker.position(), Vec3(0));
  const Show show{{.hasEffects = false}};
  // One frame for the new rule to take effect. The speaker may stop away from its start, so its
  // place is read after this.
  frames(1);
  const Vec3 place = speaker.position();
  frames(10);
  EXPECT_EQ(speaker.position(), place);
  EXPECT_FALSE(sparks.emitting);
}

}  // namespace
