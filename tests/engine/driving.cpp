/*
 * Plays the client through text commands and checks both the replies and what the widgets did.
 * Except for the last test, lines go straight to answer(), and clicked buttons leave their names
 * in calls. The last test feeds the driver through standard input instead and turns it over with
 * poll().
 */
#include <unistd.h>

#include "engine/core/Task.h"
#include "engine/driver/Driver.h"
#include "engine/driver/widgetCommands.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "tests/engine/UiTest.h"

using namespace engine;

namespace {

// What a program sees that plays the client from outside.
struct DrivingTest : UiTest {
  std::vector<std::string> calls;
  DrivingTest() {
    addWidgetCommands(driver());
    say("pace fast");
  }
  std::string say(const std::string& line) { return driver().answer(line); }
  // The click handler keeps the pointer and not a copy of the text, so name must outlive the
  // button, as a string literal does.
  Button& button(const char* name, Vec2 at, Object* parent = nullptr) {
    auto& made = make<Button>(name, at, {200, 100}, parent);
    made.setCaption(name);
    made.setOnClick([this, name] { calls.push_back(name); });
    return made;
  }
};

TEST_F(DrivingTest, tapsWhatIsInSightAndNamesWhatCoversTheRest) {
  Button& buy = button("Buy", {0, 0});
  EXPECT_EQ(say("tap /Canvas/Buy"), "ok");
  // Canvas position {0, 0} is pixel 960 540 in a window of 1920 by 1080, so this hits the middle
  // of the button.
  EXPECT_EQ(say("tap 960 540"), "ok");
  EXPECT_EQ(say("tap /Canvas/Buy/Text"), "ok") << "its caption belongs to it";
  EXPECT_EQ(calls.size(), 3u);
  Picture& cover = make<Picture>("Cover", {0, 0}, {600, 400});
  EXPECT_EQ(say("tap /Canvas/Buy"), "error /Canvas/Buy is covered by /Canvas/Cover");
  cover.object().setActive(false);
  buy.object().setActive(false);
  EXPECT_EQ(say("tap /Canvas/Buy"), "error /Canvas/Buy is not active");
  // The reply goes back to the deepest object that exists and lists its children, the inactive
  // ones too.
  EXPECT_EQ(say("tap /Canvas/Bag/Buy"), "error no /Canvas/Bag/Buy; /Canvas has Buy, Cover");
  EXPECT_EQ(calls.size(), 3u);
}

TEST_F(DrivingTest, dragsAndHoldsWithSeveralFingers) {
  auto& list = make<ScrollView>("List", {0, 0}, {400, 400});
  Object& content = Object::make("Content", &list.object());
  content.add<Rect>();
  list.setContent(content);
  content.rect()->setHeight(2000);
  button("Cell", {0, 0}, &content).rect().anchorTo("top");
  Button& plus = button("Plus", {600, 0});
  int64_t began = 0, length = 0;
  auto& events = plus.object().add<PointerEvents>();
  events.on(PointerEvents::Kind::Down, [&](const Pointer&) { began = loop().frames(); });
  events.on(PointerEvents::Kind::Up, [&](const Pointer&) { length = loop().frames() - began; });

  // The list reaches from pixel 340 down to 740. The finger starts inside it at 380 and travels
  // 180 pixels up, past its edge, and this drag must not count as a click on Cell.
  say("press 1 960 380");
  say("press 2 1560 540");
  for (int y = 360; y >= 200; y -= 20) say("move 1 960 " + std::to_string(y));
  EXPECT_GT(list.scrolled().y, 130);
  say("release 1 960 200");
  EXPECT_TRUE(calls.empty());
  say("release 2 1560 540");
  EXPECT_EQ(calls, std::vector<std::string>{"Plus"});
  // Half a second is 30 frames at 60 a second; the upper bound leaves room for two more.
  EXPECT_EQ(say("hold /Canvas/Plus 0.5"), "ok");
  EXPECT_GE(length, 30);
  EXPECT_LE(length, 32);
}

TEST_F(DrivingTest, typesAndReads) {
  auto& field = make<InputField>("Secret", {0, 0}, {400, 80});
  field.setKind(InputField::Kind::Password);
  std::string sent;
  field.setOnEnd([&](bool submitted) { sent = submitted ? field.text() : ""; });
  EXPECT_EQ(say("type abc"), "error nothing is being typed into");
  say("tap /Canvas/Secret");
  say("type a b");
  EXPECT_EQ(say("text /Canvas/Secret"), "ok ***") << "a password is not read out";
  say("submit");
  EXPECT_EQ(sent, "a b");
  button("Gửi", {0, 300});
  EXPECT_EQ(say("text /Canvas/Gửi"), "ok Gửi");
  EXPECT_EQ(say("find Gửi"), "ok /Canvas/Gửi/Text");
  // Counted from the top left: 960 - 100 = 860 across and 540 - 300 - 50 = 190 down.
  EXPECT_EQ(say("rect /Canvas/Gửi"), "ok 860 190 200 100");
  EXPECT_EQ(say("children /Canvas"), "ok 2\nSecret\nGửi");
  EXPECT_EQ(say("exists /Canvas/None"), "ok false");
}

TEST_F(DrivingTest, waitsUntilSomethingHolds) {
  Button& button = this->button("Chat item: 1", {0, 0});
  button.object().setActive(false);
  driver().addState("screen", [&] { return std::string(button.object().activeSelf() ? "Chat" : ""); });
  EXPECT_EQ(say("wait 0.01 active /Canvas/Chat item: 1"), "error last there was: it is not active");
  EXPECT_EQ(say("wait 0.01 screen=Chat"), "error last there was: none");
  // The object comes in as a parameter because a coroutine keeps its parameters, while a capture
  // would die with this temporary lambda at the first co_await.
  run([](Object* object) -> Task {
    co_await seconds(2);
    object->setActive(true);
    co_await seconds(2);
    object->get<Button>()->setCaption("a b");
  }(&button.object()));
  EXPECT_EQ(say("wait 9 active /Canvas/Chat item: 1"), "ok");
  EXPECT_EQ(say("wait 9 screen=Chat"), "ok");
  EXPECT_EQ(say("wait 9 text /Canvas/Chat item: 1 a b"), "ok");
}

// In a window nobody waits for the input, which a script may keep open.
TEST(Window, endsAtQuitWhileItsInputStaysOpen) {
  // The writing end stays open until the test is over, so standard input never reports its end and
  // only the quit line can finish the loop.
  int script[2];
  ASSERT_EQ(pipe(script), 0);
  const int input = dup(STDIN_FILENO);
  dup2(script[0], STDIN_FILENO);
  driver();
  EXPECT_EQ(write(script[1], "quit\n", 5), 5);
  while (!loop().quitting()) driver().poll();
  endSingles();
  dup2(input, STDIN_FILENO);
  for (int each : {input, script[0], script[1]}) close(each);
}

}  // namespace
