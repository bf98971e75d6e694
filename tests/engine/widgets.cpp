/*
 * Drives the widgets through simulated fingers, mouse buttons, keys and input method events, runs
 * frames so that these are handled, and then compares what the widgets told with what was
 * expected. Most pointer tests write events into one shared list of strings, so that order,
 * missing events and repeated events all show in a single comparison. The composing tests build on
 * the same fixture but send raw SDL events through the window, since the order of the events
 * within a frame matters there. The last tests look at cost and at drawn pixels: which frames
 * rebuild the painter's figures, and what a full screen or a backdrop does to the world behind it.
 */
#include <SDL.h>

#include <set>

#include "engine/core/utf8.h"
#include "engine/render/Drawing.h"
#include "engine/render/Quality.h"
#include "engine/render/gl.h"
#include "engine/text/richText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Group.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "tests/engine/UiTest.h"
#include "tests/engine/allocations.h"

using namespace engine;

// The buttons of the system's mouse that are down, whichever window it is over.
static uint32_t heldButtons = 0;
// Stands in for SDL's function of the same name, so that a test decides which buttons are held.
// The two coordinates are not written, so a caller that passes pointers finds in them what was
// there before.
uint32_t SDL_GetGlobalMouseState(int* /*x*/, int* /*y*/) { return heldButtons; }

namespace {

using Calls = std::vector<std::string>;

// The fixture for pointer tests. Handlers append to calls in the order in which they run; a test
// that looks at several presses in turn has to empty it between them.
struct PointerTest : UiTest {
  Calls calls;
  // Makes the button write its down, up and click into calls under the given name. An ordinary tap
  // therefore adds three entries, which is what the tests that compare calls.size() with 3 count
  // on.
  void record(Button& button, const std::string& name) {
    auto& events = button.object().add<PointerEvents>();
    // Builds one handler for each kind of event. The handler outlives this call, so it holds its
    // own copy of the name; what points to a string literal and needs no copy.
    auto note = [this, name](const char* what) {
      return [this, what, name](const Pointer&) { calls.push_back(name + " " + what); };
    };
    events.on(PointerEvents::Kind::Down, note("down"));
    events.on(PointerEvents::Kind::Up, note("up"));
    button.setOnClick([this, name] { calls.push_back(name + " click"); });
  }
};

// Leaving a field comes before the press that causes it, so a button's handler already finds the
// field finished. The field that is pressed becomes selected only after its own down event has
// been told.
TEST_F(PointerTest, onePressInOrder) {
  auto& quantity = make<InputField>("quantity", {0, 300}, {300, 80});
  auto& name = make<InputField>("name", {0, 100}, {300, 80});
  quantity.setOnEnd([&](bool submitted) { calls.push_back(submitted ? "submitted" : "left"); });
  auto& buy = make<Button>("buy", {0, -100}, {300, 80});
  record(buy, "buy");
  quantity.select();
  input().type("12");
  tap({0, -100});
  EXPECT_EQ(calls, (Calls{"left", "buy down", "buy up", "buy click"}));
  EXPECT_EQ(quantity.text(), "12");

  calls.clear();
  quantity.select();
  // If the field were selected before its listeners heard of the press, this would write the other
  // text and the comparison below would show it.
  name.object().add<PointerEvents>().on(PointerEvents::Kind::Down, [&](const Pointer&) {
    calls.push_back(name.selected() ? "selected too early" : "name down");
  });
  tap({0, 100});
  EXPECT_EQ(calls, (Calls{"left", "name down"}));
  EXPECT_TRUE(name.selected());
  // This takes the selection from name, so that Enter reaches quantity and its end is told with
  // true, where the taps above ended it with false.
  quantity.select();
  input().key(Key::Enter);
  settle();
  EXPECT_EQ(calls.back(), "submitted");
}

// 60 frames run 50 steps: whatever frame a release comes in, a reader that runs once a step sees it, and in
// another frame than the press.
TEST_F(PointerTest, aReleaseIsToldWithAStepAndNeverWithItsPress) {
  auto& button = make<Button>("button", {0, 0}, {100, 100});
  auto& events = button.object().add<PointerEvents>();
  int64_t pressed = 0, released = 0, time = 0;
  events.on(PointerEvents::Kind::Down, [&](const Pointer&) { pressed = loop().frames(); });
  events.on(PointerEvents::Kind::Up, [&](const Pointer& pointer) {
    released = loop().frames();
    time = pointer.time;
    EXPECT_TRUE(loop().stepDue());
  });
  // Six frames hold five steps, so one frame in six has none. The extra frame before each tap
  // moves the start on, so that presses fall at different places in that pattern.
  for (int start = 0; start < 12; ++start) {
    frames(1);
    // Read before the tap and compared with the time in the release, which may be told two frames
    // later: the pointer must carry the time of the event and not that of its telling.
    int64_t now = gameClock().milliseconds();
    tap({0, 0});
    EXPECT_GT(released, pressed);
    // If the press is told in frame 10 and frame 11 has no step, the release has to wait for frame
    // 12, which is the longest delay allowed.
    EXPECT_LE(released, pressed + 2);
    EXPECT_EQ(time, now) << "the release keeps the time at which it happened";
  }
}

// Row i covers 100 * i to 100 * i + 100 of the content, and the view shows 400 of its 2000.
TEST_F(PointerTest, aListScrollsNoFurtherThanToShowARow) {
  auto& list = make<ScrollView>("list", {0, 0}, {400, 400});
  Object& content = Object::make("Content", &list.object());
  content.add<Rect>().anchorTo("stretch top");
  list.setContent(content);
  content.rect()->setHeight(2000);
  std::vector<Rect*> rows;
  for (int i = 0; i < 20; ++i) {
    rows.push_back(&make<Button>("row", {0, 0}, {300, 100}, &content).rect());
    rows.back()->anchorTo("top");
    rows.back()->setAnchored({0, float(-100 * i)});
  }
  // Each step starts from where the one before left the list. Row 2 is in sight already; row 5
  // ends at 600, so 600 - 400 = 200; row 3 lies within 200 to 600 and moves nothing; row 19 ends
  // at 2000, hence 1600; row 1 lies above, so its own top, 100, is taken.
  const std::pair<size_t, float> steps[]{{2, 0}, {5, 200}, {3, 200}, {19, 1600}, {1, 100}};
  for (const auto& [row, scrolled] : steps) {
    list.scrollIntoSight(*rows[row]);
    EXPECT_FLOAT_EQ(list.scrolled().y, scrolled) << "row " << row;
  }
}

TEST_F(PointerTest, aDragThatBeginsOnAButtonScrollsAndDoesNotClick) {
  auto& list = make<ScrollView>("list", {0, 0}, {400, 400});
  Object& content = Object::make("Content", &list.object());
  content.add<Rect>();
  list.setContent(content);
  content.rect()->setHeight(2000);
  auto& button = make<Button>("button", {0, 0}, {300, 100}, &content);
  button.rect().anchorTo("top");
  button.rect().setAnchored({0, -100});
  record(button, "cell");
  int moves = 0;
  list.addOnScroll([&] { ++moves; });

  // The button hangs 100 below the top of the view, which is at 200, and so covers 0 to 100: the
  // press at 50 is on it.
  down({0, 50});
  settle();
  for (int y : {60, 90, 120, 150}) {
    move({0, float(y)});
    frames(1);
  }
  // The finger goes from 50 to 150, but the content moves by 150 - 60 = 90: the first ten units,
  // before the drag counts as one, are not made up for.
  EXPECT_NEAR(content.rect()->anchored().y, 90, 0.01f) << "it follows the finger once that drags";
  up({0, 150});
  settle();
  EXPECT_EQ(calls, (Calls{"cell down", "cell up"}));
  frames(200);
  EXPECT_GT(content.rect()->anchored().y, 100) << "it glides on";

  // Moved by code, it tells so too, and only then.
  moves = 0;
  // The glide has to be over by now, or these frames would still count moves. That is why the 200
  // frames above must not be cut short carelessly.
  frames(3);
  EXPECT_EQ(moves, 0);
  content.rect()->setAnchoredY(500);
  frames(1);
  EXPECT_EQ(moves, 1);

  // Pulled beyond its beginning far enough to mean "load again", it springs back.
  list.scrollTo({0, 0});
  // Downwards from the very beginning there is nothing to scroll to, so the whole pull goes beyond
  // the edge and anchored y becomes negative.
  down({0, 0});
  move({0, -30});
  frames(1);
  move({0, -200});
  frames(1);
  EXPECT_LT(content.rect()->anchored().y, -80);
  up({0, -200});
  frames(120);
  EXPECT_NEAR(content.rect()->anchored().y, 0, 0.01f);
}

// A finger stays with the button it pressed. Finger 1 ends over the right button: the left one
// hears up but no click, and the right one hears nothing of that finger, while finger 2 still gets
// its click.
TEST_F(PointerTest, eachFingerKeepsWhatItTook) {
  record(make<Button>("left", {-300, 0}, {200, 200}), "left");
  record(make<Button>("right", {300, 0}, {200, 200}), "right");
  down({-300, 0}, 1);
  down({300, 0}, 2);
  settle();
  EXPECT_EQ(input().fingers().size(), 2u);
  move({300, 0}, 1);
  up({300, 0}, 1);
  settle();
  up({300, 0}, 2);
  settle();
  EXPECT_EQ(calls, (Calls{"left down", "right down", "left up", "right up", "right click"}));
  // The fingers are expected to be gone one frame after the last release has been told, so a
  // reader may still find a finger in the frame in which it ends.
  frames(1);
  EXPECT_TRUE(input().fingers().empty());
}

// Turns the exception of placeToTouch into its text, so that a test can compare the reason why an
// object can't be touched. An empty string means that there is a place to touch it.
std::string reasonAgainst(Object& object) {
  try {
    placeToTouch(object);
    return "";
  } catch (const std::exception& e) {
    return e.what();
  }
}

// Nothing tells that the mouse lets go over another one, nor always that it comes back. The next press is
// then told by its end alone.
TEST_F(PointerTest, aPressEndsWithItsWindow) {
  auto& brake = make<Button>("brake", {0, 0}, {300, 80});
  record(brake, "brake");
  const auto mouse = [](uint32_t type) {
    // Keeps the polled state in step with the event, because a press whose button is no longer
    // held may be ended by polling alone.
    heldButtons = type == SDL_MOUSEBUTTONDOWN ? SDL_BUTTON_LMASK : 0;
    SDL_Event event{};
    event.type = type;
    event.button.button = SDL_BUTTON_LEFT;
    // The middle of a window of 1920 by 1080 is (0, 0) on the canvas, where the brake stands.
    event.button.x = 960, event.button.y = 540;
    window().send(event);
  };
  const auto windowTells = [](uint8_t what) {
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = what;
    window().send(event);
  };
  const Calls ended{"brake down", "brake up"}, clicked{"brake down", "brake up", "brake click"};
  // Hands over what was told since the last call and leaves the list empty, so each comparison
  // sees only the events after the one before.
  const auto told = [this] {
    frames(30);  // no double tap
    return std::exchange(calls, {});
  };
  // Each way is tried twice: first with frames between the press and the window's event, then with
  // both before any frame, when down and up must still both be told. Neither may end in a click.
  for (const uint8_t way : {SDL_WINDOWEVENT_LEAVE, SDL_WINDOWEVENT_HIDDEN, SDL_WINDOWEVENT_FOCUS_LOST}) {
    mouse(SDL_MOUSEBUTTONDOWN);
    EXPECT_EQ(told(), Calls{"brake down"});
    windowTells(way);
    EXPECT_EQ(told(), Calls{"brake up"});
    mouse(SDL_MOUSEBUTTONUP);
    EXPECT_EQ(told(), Calls()) << "it was held all the time";

    mouse(SDL_MOUSEBUTTONDOWN);
    windowTells(way);
    EXPECT_EQ(told(), ended);
    // Now the button is let go without an event, and the frame lets that be noticed. The up event
    // that follows can't belong to the old press, so it counts as a whole new one with down, up
    // and click; above, where the button stayed held, the same event told nothing.
    heldButtons = 0;
    frames(1);
    mouse(SDL_MOUSEBUTTONUP);
    EXPECT_EQ(told(), clicked);
  }
  SDL_Event touch{};
  touch.type = SDL_FINGERDOWN;
  touch.tfinger.fingerId = 7;
  // SDL gives a touch in fractions of the window, so one half each way is its middle, the brake
  // again.
  touch.tfinger.x = touch.tfinger.y = 0.5f;
  window().send(touch);
  windowTells(SDL_WINDOWEVENT_HIDDEN);
  EXPECT_EQ(told(), ended);
}

// The button that took the press gets its up even though it is inactive by then, so whatever it
// began on down can end. It gets no click, since nothing is there to be clicked.
TEST_F(PointerTest, whatIsHiddenWhileItIsHeldHearsOfTheEnd) {
  auto& button = make<Button>("button", {0, 0}, {300, 80});
  record(button, "button");
  down({0, 0});
  settle();
  button.object().setActive(false);
  up({0, 0});
  settle();
  EXPECT_EQ(calls, (Calls{"button down", "button up"}));
}

// The end of a quick drag must not count as the first half of a double tap. Otherwise the first of
// the two taps below would already be told as double.
TEST_F(PointerTest, aTapAfterAQuickDragIsTheFirst) {
  auto& pad = make<PointerEvents>("pad", {0, 0}, {900, 900});
  std::vector<bool> isDouble;
  pad.on(PointerEvents::Kind::Drag, [](const Pointer&) {});
  pad.on(PointerEvents::Kind::Click, [&](const Pointer&) { isDouble.push_back(input().isDoubleTap()); });
  down({0, 0});
  move({200, 0});
  up({200, 0});
  settle();
  // Whatever the drag itself told is dropped, so only the two taps are compared.
  isDouble.clear();
  tap({0, 0});
  tap({0, 0});
  EXPECT_EQ(isDouble, (std::vector{false, true}));
}

// A picture without any handler still keeps taps from what lies behind it, until
// setTakesTaps(false) lets them through. placeToTouch has to agree with the real taps, so both are
// asked.
TEST_F(PointerTest, theTopmostGetsThePress) {
  auto& button = make<Button>("button", {0, 0}, {200, 100});
  record(button, "button");
  auto& cover = make<Picture>("cover", {0, 0}, {400, 400});
  tap({0, 0});
  EXPECT_EQ(calls, Calls());
  EXPECT_EQ(reasonAgainst(button.object()), "/Canvas/button is covered by /Canvas/cover");
  cover.setTakesTaps(false);
  frames(30);  // no double tap
  tap({0, 0});
  EXPECT_EQ(calls.size(), 3u);
  EXPECT_EQ(reasonAgainst(button.object()), "");

  // A window stands in its backdrop, which closes it.
  calls.clear();
  auto& backdrop = make<Button>("backdrop", {0, 0}, {1920, 1080});
  record(backdrop, "backdrop");
  // This picture is a child of the backdrop's button, yet a tap on it must not reach that button,
  // or touching the window would close it. The caption in
  // whatReachesBeyondAButtonIsTappedAsTheButton, which has no panel style, does pass its tap on.
  auto& window = make<Picture>("window", {0, 0}, {600, 400}, &backdrop.object());
  window.setStyle("panel");
  tap({0, 0});
  EXPECT_EQ(calls, Calls());
  // The window reaches up to 200 and the canvas to 540, so 400 is on the backdrop alone.
  tap({0, 400});
  EXPECT_EQ(calls.size(), 3u);
  backdrop.object().setActive(false);
  EXPECT_EQ(reasonAgainst(window.object()), "/Canvas/backdrop/window is not active");
}

// The first click hides the front button. The quick taps that follow land in the same place but
// were meant for what was there, so the button behind must not hear a click from them until some
// time has passed.
TEST_F(PointerTest, aSecondTapIsNotForWhatTheFirstHasUncovered) {
  record(make<Button>("behind", {0, 0}, {200, 200}), "behind");
  auto& front = make<Button>("front", {0, 0}, {200, 200});
  front.setOnClick([&] { front.object().setActive(false); });
  const auto clicks = [&] { return std::ranges::count(calls, "behind click"); };
  for (int i = 0; i < 3; ++i) tap({0, 0});
  EXPECT_EQ(clicks(), 0);
  frames(30);
  for (int i = 0; i < 3; ++i) tap({0, 0});
  EXPECT_EQ(clicks(), 3) << "the same one again";

  // Neighbours, as the keys of a dance are.
  calls.clear();
  record(make<Button>("left", {-400, 0}, {30, 30}), "left");
  record(make<Button>("right", {-370, 0}, {30, 30}), "right");
  // The two buttons are 30 wide and 30 apart, so they meet at -385. Quick taps that go from one to
  // the other all count, because nothing was uncovered between them.
  for (const float x : {-400.f, -370.f, -400.f}) tap({x, 0});
  EXPECT_EQ(std::ranges::count(calls, "left click"), 2);
  EXPECT_EQ(std::ranges::count(calls, "right click"), 1);
}

// Something that appears under a finger can't be clicked by a press that began before it, nor by a
// tap right after it. calls is not emptied between the rounds, so the count of 0 covers both of
// them.
TEST_F(PointerTest, whatComesUpUnderAFingerIsSeenBeforeItIsTapped) {
  record(make<Button>("back", {0, 0}, {200, 200}), "back");
  auto& message = make<Button>("message", {0, 0}, {1920, 1080});
  record(message, "message");
  message.object().setActive(false);
  const auto clicks = [&] {
    return std::ranges::count_if(calls, [](const std::string& call) { return call.ends_with("click"); });
  };
  for (const char* const comes : {"over a button", "in the place of another message"}) {
    down({0, 0});
    settle();
    message.object().setActive(true);
    // In the second round the message is active already, so setActive changes nothing, and this
    // call is the only sign that something new stands there.
    input().moved(message.object());
    up({0, 0});
    settle();
    tap({0, 0});  // he taps twice
    EXPECT_EQ(clicks(), 0) << comes;
    frames(30);
  }
  tap({0, 0});
  EXPECT_EQ(calls.back(), "message click");
}

// The caption covers -100 to 100 across and -100 to -60 in height, while the button ends at 50
// each way. The point (-90, -80) is thus on the caption only, and (-90, -300) is outside both.
TEST_F(PointerTest, whatReachesBeyondAButtonIsTappedAsTheButton) {
  auto& button = make<Button>("button", {0, 0}, {100, 100});
  record(button, "button");
  make<Picture>("caption", {0, -80}, {200, 40}, &button.object());
  tap({-90, -80});
  EXPECT_EQ(calls, (Calls{"button down", "button up", "button click"}));
  calls.clear();
  down({-90, -80});
  up({-90, -300});
  settle();
  EXPECT_EQ(calls, (Calls{"button down", "button up"})) << "the finger has left it";
}

TEST_F(PointerTest, clearCornersLetTheFingerThrough) {
  auto& behind = make<Button>("behind", {0, 0}, {200, 200});
  record(behind, "behind");
  Image image(2, 1);
  image.rgba = {255, 255, 255, 0, 255, 255, 255, 255};  // clear on its left
  auto& front = make<Button>("front", {0, 0}, {200, 200});
  record(front, "front");
  auto& picture = front.object().add<Picture>();
  picture.setTexture(std::make_shared<Texture>(std::move(image)));
  picture.setTapThreshold(0.1f);
  // The picture's two pixels are stretched to 100 units each, so -50 and 50 are their middles. An
  // alpha of 0 is below the threshold of 0.1 and lets the tap through to the button behind; the
  // full one keeps it.
  tap({-50, 0});
  tap({50, 0});
  EXPECT_EQ(calls,
            (Calls{"behind down", "behind up", "behind click", "front down", "front up", "front click"}));
}

TEST_F(PointerTest, aHandlerMayDestroyItsOwnButton) {
  auto& button = make<Button>("button", {0, 0}, {200, 100});
  button.setOnClick([&] {
    button.object().destroy();
    throw std::runtime_error("expected in this test");
  });
  // The tap has to come back although the handler destroyed its button and then threw. An
  // exception that got out here would end the test before the look-up, which goes by name because
  // the reference is no longer usable.
  tap({0, 0});
  EXPECT_EQ(canvas.find("button"), nullptr);
}

TEST_F(PointerTest, theWheelGoesToTheListUnderItOrElseToWhoeverReadsIt) {
  auto& list = make<ScrollView>("list", {-400, 0}, {400, 400});
  Object& content = Object::make("Content", &list.object());
  content.add<Rect>();
  list.setContent(content);
  content.rect()->setHeight(2000);
  // The wheel's place is in window pixels from the top left: 960 - 400 = 560 is the middle of the
  // list, which reaches from 360 to 760. The later 1500 is outside it.
  input().wheel(-1, 560, 540);
  frames(30);
  EXPECT_GT(list.scrolled().y, 100);
  input().wheel(-1, 1500, 540);
  frames(1);
  // A wheel that no list has taken can be read for one frame only; a reader that skips that frame
  // misses it.
  EXPECT_EQ(input().freeWheel(), -1);
  frames(1);
  EXPECT_EQ(input().freeWheel(), 0);
}

// --- Values

TEST_F(PointerTest, slidersAndTogglesTellWhatAFingerChanged) {
  auto& slider = make<Slider>("slider", {0, 0}, {456, 60});  // 400 between the ends of the knob's way
  slider.setRange(0, 10, true);
  std::vector<float> values;
  slider.setOnChange([&](float value) { values.push_back(value); });
  slider.setValue(1);
  EXPECT_TRUE(values.empty()) << "code raises no event";
  // The knob's way runs from -200 to 200 for values from 0 to 10, so -80 gives 120 / 400 * 10 = 3.
  // At 900 the finger is beyond the end and also far above the slider: it still holds the knob,
  // and the value stops at 10.
  down({-80, 0});
  move({80, 0});
  move({900, 300});
  up({900, 300});
  settle();
  EXPECT_EQ(values.front(), 3);
  EXPECT_EQ(values.back(), 10);

  auto& toggle = make<Toggle>("toggle", {0, 300}, {100, 60});
  bool on = false;
  toggle.setOnChange([&](bool now) { on = now; });
  tap({0, 300});
  EXPECT_TRUE(on);
  // The same tap would turn the toggle off again if it still listened; that it stays on shows that
  // the tap was ignored.
  toggle.setInteractable(false);
  tap({0, 300});
  EXPECT_TRUE(toggle.on());
}

TEST_F(PointerTest, typingIntoAField) {
  auto& field = make<InputField>("field", {0, 0}, {400, 80});
  field.setLimit(8);
  Calls texts;
  field.setOnChange([&](const std::string& text) { texts.push_back(text); });
  field.setText("ab");
  EXPECT_TRUE(texts.empty()) << "code raises no event";
  // The field ends at 200, so this is right of the short text and puts the caret behind "ab".
  tap({190, 0});
  ASSERT_TRUE(field.selected());
  input().type("Đẹp");
  input().key(Key::Left);
  input().key(Key::Backspace);
  // The caret stands before the "p" by now. The typed line break is dropped and only the letter
  // goes in, so the three changes are told one by one though they share a frame, and moving the
  // caret tells nothing.
  input().type("\nữ");
  settle();
  EXPECT_EQ(texts, (Calls{"abĐẹp", "abĐp", "abĐữp"}));
  // Five characters are there and the limit is eight, so "123" goes in at the caret and the rest
  // is lost.
  input().type("123456");
  settle();
  EXPECT_EQ(field.text(), "abĐữ123p") << "eight characters, whatever their bytes";

  field.setKind(InputField::Kind::Number);
  field.setText("");
  input().type("a1-2");
  settle();
  EXPECT_EQ(field.text(), "12");
  field.setKind(InputField::Kind::Password);
  EXPECT_EQ(field.object().find("Text")->get<Label>()->text(), "••");
  // A field that is switched off must give up the keyboard, or keys would go on into something
  // that can't be seen.
  field.object().setActive(false);
  EXPECT_EQ(input().typing.editor(), nullptr);
}

// --- The system's input method makes a word of several keys

struct ComposingTest : PointerTest {
  // The order of these two matters to the Tab test: it expects name, other and then the field made
  // after them, although other stands above name on the canvas.
  InputField& name = make<InputField>("name", {0, 0}, {400, 80});
  InputField& other = make<InputField>("other", {0, 200}, {400, 80});

  // Sends one step of a typing session, named by a word, through the window as SDL would. Any word
  // not listed here is taken as the name of a key, with text as its modifier. Only "tap" and
  // "frame" run frames, so all else piles up until the next of them.
  void send(std::string_view what, std::string text = {}) {
    SDL_Event event{};
    if (what == "composes") {
      // The plain event has a buffer of fixed size that must also hold the closing zero, hence >=.
      // A longer text goes into the extended event, which carries an allocated string that its
      // receiver has to free.
      const bool isLong = text.size() >= sizeof event.edit.text;
      event.type = isLong ? SDL_TEXTEDITING_EXT : SDL_TEXTEDITING;
      // The length is told in characters and not in bytes, so "ệ" has a length of 1.
      const int length = int(countCharacters(text));
      if (isLong)
        event.editExt.text = SDL_strdup(text.c_str()), event.editExt.length = length;
      else
        SDL_strlcpy(event.edit.text, text.c_str(), sizeof event.edit.text), event.edit.length = length;
    } else if (what == "writes") {
      event.type = SDL_TEXTINPUT;
      SDL_strlcpy(event.text.text, text.c_str(), sizeof event.text.text);
    } else if (what == "window") {
      event.type = SDL_WINDOWEVENT;
      event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
    } else if (what == "tap") {
      // The three places are the other field, the left end of the text in name, and a spot outside
      // both fields.
      return tap(text == "other" ? Vec2(0, 200) : text == "start" ? Vec2(-165, 0) : Vec2(0, -300));
    } else if (what == "frame") {
      return settle();
    } else {
      event.type = SDL_KEYDOWN;
      // SDL wants a string that ends with a zero, which a string_view does not promise, so a copy
      // is made.
      event.key.keysym.sym = SDL_GetKeyFromName(std::string(what).c_str());
      event.key.keysym.mod = text == "shift" ? KMOD_SHIFT : text == "control" ? KMOD_CTRL : KMOD_NONE;
    }
    window().send(event);
  }
  // What the label shows and not what the field holds: the two differ while a word is being
  // composed and in a password field.
  std::string shown() const { return name.object().find("Text")->get<Label>()->text(); }
};

// The same text is measured twice, first plain and then through harmless, which makes tags show as
// letters. Whatever harmless does to the string must not shift the caret, which is counted in the
// typed text.
TEST_F(ComposingTest, theCaretStandsBehindATagThatShowsAsTyped) {
  const std::string typed = "red</color> <size=5>";
  name.setText(typed);
  name.select();
  settle();
  const float plain = input().typing.place().min.x;
  name.setShown([](const std::string& text) { return harmless(text); });
  name.setText(typed);
  settle();
  EXPECT_NEAR(input().typing.place().min.x, plain, 1.5f);
}

// Some input methods tell where the caret stands, and a length of -1.
TEST_F(ComposingTest, theCaretStandsWhereTheInputMethodSays) {
  name.select();
  SDL_Event event{};
  event.type = SDL_TEXTEDITING;
  SDL_strlcpy(event.edit.text, "òa", sizeof event.edit.text);
  // The caret comes from start plus length, as with 0 + 1 for the one letter in the next test. A
  // negative length has to count as none, which gives 2 here and not 1.
  event.edit.start = 2, event.edit.length = -1;
  window().send(event);
  settle();
  EXPECT_EQ(name.edit().shownCaret(), 2u);
}

// The composed word is shown and moves the caret, but text() leaves it out until it is written, so
// nobody reads half a word.
TEST_F(ComposingTest, whatIsBeingComposedStandsInTheField) {
  name.setText("Vi");
  name.select();
  send("composes", "ệ");
  settle();
  EXPECT_EQ(shown(), "Việ");
  EXPECT_EQ(name.text(), "Vi");
  EXPECT_EQ(name.edit().shownCaret(), 3u);
  Area place = input().typing.place();
  // The field reaches from 760 to 1160 in the window. Behind three letters the caret has to be in
  // its left quarter, and within the field's 80 pixels of height.
  EXPECT_GT(place.min.x, 960 - 200);
  EXPECT_LT(place.max.x, 960 - 100);
  EXPECT_GT(place.min.y, 540 - 40) << "in the window's pixels, from its top";
  EXPECT_LT(place.max.y, 540 + 40);
  name.setKind(InputField::Kind::Password);
  EXPECT_EQ(shown(), "•••");
}

// What two common methods send, in their order: some tell of the word in the frame of the key that ends it,
// some later, when they are asked again, and some never.
TEST_F(ComposingTest, whateverEndsAWordKeepsItOnce) {
  const std::string longWord = "nguyenvanabcdefghijklmnopqrstuvwxyz";
  // One case: its label, the events for send in their order, and the text that each of the two
  // fields must end with. Most cases expect nothing in the other field.
  struct {
    const char* what;
    std::vector<std::pair<const char*, std::string>> events;
    std::string name, other = {};
  } cases[] = {
      {"Enter", {{"Return", ""}, {"writes", "chào"}, {"composes", ""}}, "Xin chào"},
      {"what it makes of the word at its end", {{"Return", ""}, {"writes", "chaof"}}, "Xin chaof"},
      {"Left", {{"Left", ""}, {"writes", "chào"}, {"composes", ""}, {"writes", "x"}}, "Xin chàxo"},
      {"Left twice",
       {{"Left", ""}, {"Left", ""}, {"writes", "chào"}, {"composes", ""}, {"writes", "x"}},
       "Xin chxào"},
      {"Home", {{"Home", ""}, {"writes", "chào"}, {"composes", ""}, {"composes", "x"}}, "Xin chào"},
      {"all", {{"A", "control"}, {"writes", "chào"}, {"frame", ""}, {"writes", "x"}}, "x"},
      {"a tap that the method forgets", {{"tap", ""}, {"composes", ""}}, "Xin chào"},
      {"a tap that it hears of late", {{"tap", ""}, {"composes", ""}, {"writes", "chào"}}, "Xin chào"},
      {"another field", {{"tap", "other"}, {"writes", "chào"}, {"writes", "x"}}, "Xin chào", "x"},
      {"a key without it", {{"tap", "other"}, {"C", ""}, {"writes", "chào"}}, "Xin chào", "chào"},
      {"within the field", {{"tap", "start"}, {"writes", "chào"}, {"writes", "x"}}, "xXin chào"},
      {"another window", {{"window", ""}, {"frame", ""}, {"writes", "chào"}}, "Xin chào"},
      {"another window at once", {{"window", ""}, {"writes", "chào"}, {"composes", ""}}, "Xin chào"},
      {"a long word", {{"composes", longWord}, {"tap", ""}}, "Xin " + longWord},
  };
  for (auto& each : cases) {
    SCOPED_TRACE(each.what);
    name.setText("Xin ");
    other.setText("");
    name.select();
    // These are three stages of one word, each replacing the one before, so the field shows "Xin
    // chào" when the events of the case begin.
    for (const char* word : {"c", "chao", "chào"}) send("composes", word);
    settle();
    // In "Left" the key ends the word and steps before its "o"; the "chào" written afterwards is
    // that same word and adds nothing, so "x" makes "chàxo". After a tap on the other field a late
    // "chào" is likewise swallowed, unless a key without the method came between: then it is new
    // text and goes into the other field.
    for (auto& [what, text] : each.events) send(what, text);
    settle();
    EXPECT_EQ(name.text(), each.name);
    EXPECT_EQ(other.text(), each.other);
    // Some cases leave a field selected or a word half composed, as "Home" does with its "x".
    // Ending it here keeps that out of the next case.
    input().typing.end(false);
  }
}

TEST_F(ComposingTest, shiftSelectsAndAPastedLineBreakIsABlank) {
  name.setText("một hai");
  name.select();
  for (int i = 0; i < 3; ++i) send("Left", "shift");
  settle();
  EXPECT_EQ(name.edit().selected(), "hai");
  send("Home", "shift");
  settle();
  EXPECT_EQ(name.edit().selected(), "một hai");
  // Without shift this drops the selection and puts the caret at its right end, behind "hai".
  // Otherwise the paste would replace the whole text or land near its beginning.
  send("Right");
  settle();
  // A break together with the blank next to it gives one blank, "\r\n" gives one too, and the
  // break at the very end gives none.
  name.edit().paste("\n ba\r\nbốn\n");
  EXPECT_EQ(name.text(), "một hai ba bốn");
}

TEST_F(ComposingTest, wordsAreJumpedOverSelectedAndErased) {
  const struct {
    std::vector<std::pair<const char*, const char*>> keys;
    std::string selected, text;
  } cases[]{{{{"Left", "control"}, {"Left", "control"}, {"Right", "shift"}}, "h", "một hai ba"},
            {{{"Left", "control"}, {"Backspace", "control"}}, "", "một ba"},
            {{{"Home", ""}, {"Delete", "control"}}, "", " hai ba"},
            {{{"Home", ""}, {"Right", "control"}, {"Backspace", ""}}, "", "mộ hai ba"}};
  // The caret starts at the end. Control with Left stops before a word, so twice leads to the "h"
  // of "hai"; with Right it stops behind one, so Backspace then takes the "t" of "một". Erasing
  // backwards takes "hai" with its blank, while erasing forwards leaves the blank that follows the
  // word.
  for (const auto& each : cases) {
    name.setText("một hai ba");
    name.select();
    for (const auto& [key, with] : each.keys) send(key, with);
    settle();
    EXPECT_EQ(name.edit().selected(), each.selected);
    EXPECT_EQ(name.text(), each.text);
  }
}

TEST_F(ComposingTest, theMouseSelects) {
  name.setText("một hai");
  const Vec2 begin(-165, 0), end(190, 0);
  down(begin);
  move(end);
  up(end);
  settle();
  EXPECT_EQ(name.edit().selected(), "một hai");
  input().type("ba bốn");
  // Time has to pass, or the tap would be the second one after the drag. The two taps below come
  // close together on purpose, and the second selects the word under it.
  frames(60);
  tap(begin);
  EXPECT_EQ(name.edit().selected(), "");
  tap(begin);
  EXPECT_EQ(name.edit().selected(), "ba");
}

TEST_F(ComposingTest, tabGoesToTheNextFieldThatIsInReach) {
  auto& last = make<InputField>("last", {0, -200}, {400, 80});
  auto& hidden = make<InputField>("hidden", {600, 0}, {400, 80});
  make<Picture>("window", {600, 0}, {500, 500});
  last.setText("old");
  name.select();
  // The round goes on from the last field to the first. The field named hidden is active but lies
  // under the picture, so it is passed over like one that is switched off.
  for (const InputField* next : {&other, &last, &name}) {
    send("Tab");
    settle();
    EXPECT_TRUE(next->selected());
  }
  send("Tab", "shift");
  input().type("new");
  settle();
  EXPECT_EQ(last.text(), "new") << "what was there is selected";
  EXPECT_FALSE(hidden.selected());
  // With both others gone, Tab has nowhere to go. The field must stay as it is, without its text
  // being selected anew, or "er" would replace "new" and not follow it.
  for (InputField* each : {&name, &other}) each->object().setActive(false);
  send("Tab");
  input().type("er");
  settle();
  EXPECT_EQ(last.text(), "newer") << "there is no other one";
}

// Cells are made only for the rows in sight and are filled again for other rows while scrolling,
// so their number depends on the height of the view and not on that of the list.
TEST_F(PointerTest, aLongListNeedsFewCells) {
  auto& view = make<ScrollView>("list", {0, 0}, {400, 500});
  Object& content = Object::make("Content", &view.object());
  content.add<Rect>();
  auto& list = view.object().add<RecycledList>();
  int filled = 0;
  list.setSpacing(10);
  list.setCell([](Object& content) -> Object& {
    Object& cell = Object::make("cell", &content);
    cell.add<Rect>().anchorTo("stretch top");
    cell.rect()->setHeight(90);
    return cell;
  });
  list.show(5000, std::identity(), [&](Object& cell, int row) {
    cell.name = std::to_string(row);
    ++filled;
  });
  // A row takes 90 and the gap 10, with no gap behind the last row. The view of 500 holds five
  // rows, and a sixth cell is there for when the rows at both ends are cut.
  EXPECT_EQ(content.rect()->height(), 5000 * 100 - 10);
  EXPECT_EQ(content.children().size(), 6u);
  EXPECT_EQ(filled, 6);
  list.scrollToRow(3000);
  frames(1);
  EXPECT_EQ(content.children().size(), 6u);
  ASSERT_NE(list.cellOf(3000), nullptr);
  EXPECT_EQ(list.cellOf(3000)->name, "3000");
  EXPECT_NEAR(list.cellOf(3000)->rect()->onScreen().max.y, view.rect().onScreen().max.y, 0.1f);
  EXPECT_EQ(list.cellOf(0), nullptr);
  // A shorter list must forget the old place: the view was 300000 down, and the two rows need only
  // 190.
  list.show(2, std::identity(), [](Object&, int) {});
  EXPECT_NE(list.cellOf(1), nullptr);
  EXPECT_EQ(list.cellOf(2), nullptr);
  EXPECT_EQ(view.scrolled().y, 0);
}

// Whoever has the list may change it as he likes: it shows what it was given.
TEST_F(PointerTest, aPressOnAListIsForTheRowThatItBeganOn) {
  auto& view = make<ScrollView>("list", {0, 0}, {400, 500});
  Object::make("Content", &view.object()).add<Rect>();
  auto& list = view.object().add<RecycledList>();
  list.setCell([](Object& content) -> Object& {
    auto& cell = Object::make("cell", &content).add<Button>();
    cell.rect().anchorTo("stretch top");
    cell.rect().setHeight(84);
    return cell.object();
  });
  std::vector<std::string> names, tapped;
  const auto show = [&](std::vector<std::string> all) {
    names = std::move(all);
    list.show(names, std::identity(), [&](Object& cell, const std::string& name) {
      // The handler stays after the filling is over, so it keeps its own copy of the name. Filling
      // a cell again replaces the handler, so that a reused cell never reports its former row.
      cell.need<Button>().setOnClick([&tapped, name] { tapped.push_back(name); });
    });
  };
  struct Case {
    std::vector<std::string> then, taps;
  };
  // The press begins on the second row, "Bert". The tap counts as long as "Bert" still stands
  // there, even if the cells were filled anew in between; once "Anna" has taken the place, neither
  // of the two is tapped.
  for (const Case& each : {Case{{"Anna", "Bert", "Carl"}, {"Bert"}},  // filled anew
                           Case{{"Carl", "Bert", "Anna"}, {"Bert"}}, Case{{"Carl", "Anna", "Bert"}, {}}}) {
    show({"Anna", "Bert", "Carl"});
    frames(30);  // no double tap
    // Rows are 84 high and the view's top is at 250, so 100 is 150 down, within the second row's
    // 84 to 168.
    down({0, 100});
    settle();
    show(each.then);
    up({0, 100});
    settle();
    EXPECT_EQ(tapped, each.taps) << each.then[1];
    tapped.clear();
  }
  show(std::vector<std::string>(100, "Dora"));
  // Emptying the caller's vector must not harm the list, which fills the rows around 90 only after
  // this. The equal names also show that rows need not differ.
  names.clear();
  list.scrollToRow(90);
  frames(30);
  tap({0, 100});
  EXPECT_EQ(tapped, std::vector<std::string>{"Dora"});
}

TEST_F(PointerTest, aFrameInWhichNothingChangedCostsNothing) {
  auto& list = make<ScrollView>("list", {0, 0}, {400, 400});
  Object& content = Object::make("Content", &list.object());
  content.add<Rect>();
  list.setContent(content);
  auto& button = make<Button>("button", {0, 0}, {200, 100}, &content);
  button.setCaption("Play");
  make<InputField>("field", {0, 0}, {200, 80}, &content).setText("Việt");
  make<Toggle>("toggle", {0, 0}, {200, 80}, &content);
  frames(3);
  // The first build is left out of the measure, since it may still allocate and has to put the
  // figures together once.
  painter().build();
  size_t builds = painter().figures().builds, before = allocations();
  for (int i = 0; i < 10; ++i) {
    frames(1);
    painter().build();
  }
  EXPECT_EQ(allocations(), before);
  EXPECT_EQ(painter().figures().builds, builds);
  button.object().setLocalPosition({10, 0, 0});
  painter().build();
  EXPECT_EQ(painter().figures().builds, builds + 1);
}

TEST_F(PointerTest, whatAFullScreenHidesIsNotDrawn) {
  // A tenth of the canvas each way, which keeps the shots small; ten units of the canvas make one
  // pixel.
  window().resize(192, 108);
  auto& hud = make<Picture>("Hud", {0, 0}, {300, 200}).object();
  auto& holder = make<GroupOpacity>("Holder", {0, 0}, {1920, 1080});
  auto& screen = make<Picture>("Screen", {0, 0}, {1920, 1080}, &holder.object());
  int drawn = 0;
  drawing().add(0, [&] { ++drawn; });
  // Draws a frame and tells whether the world's drawing ran in it. It looks at the count and not
  // at the pixels, since drawing that is covered up would still cost time.
  const auto seesBehind = [&] {
    const int before = drawn;
    window().shot();
    return drawn > before;
  };
  screen.setStyle("screen");
  EXPECT_FALSE(seesBehind());
  const size_t vertices = painter().figures().vertices;
  // The picture behind the screen is taken away and the number of vertices stays the same, so it
  // had not been put among the figures before either.
  hud.setActive(false);
  EXPECT_FALSE(seesBehind());
  EXPECT_EQ(painter().figures().vertices, vertices) << "the screen alone";
  hud.setActive(true);
  screen.setStyle("panel");
  EXPECT_TRUE(seesBehind()) << "past its round corners";
  screen.setStyle("");
  EXPECT_FALSE(seesBehind()) << "a plain colour";
  screen.setOpacity(0.99f);
  EXPECT_TRUE(seesBehind());
  screen.setOpacity(1);
  // The screen itself is opaque again here; the group above it alone lets the world through, so
  // opacity has to be followed up through the parents.
  holder.setOpacity(0.99f);
  EXPECT_TRUE(seesBehind());
  holder.setOpacity(1);
  // This leaves ten units free above and below, one pixel each in this small window, and even so
  // little must bring the world back.
  screen.rect().setHeight(1060);
  EXPECT_TRUE(seesBehind());
  screen.rect().setHeight(1080);
  auto& mask = holder.object().add<Mask>();
  mask.setRadius(200);
  EXPECT_TRUE(seesBehind());
  mask.setRadius(0);
  EXPECT_FALSE(seesBehind());
  screen.object().setActive(false);
  EXPECT_TRUE(seesBehind());
}

// What is drawn behind a window: two halves of a world, and a button that steps back.
TEST_F(PointerTest, aWindowPutsTheWorldOutOfFocusAndItsButtonsAway) {
  window().resize(192, 108);
  drawing().add(0, [] {
    // glClear pays no heed to the viewport but keeps within the scissor, so this is how each half
    // gets its colour. It has to be off again afterwards, or what is drawn next would be cut to
    // the right half.
    glEnable(GL_SCISSOR_TEST);
    for (const int half : {0, 1}) {
      glScissor(half * 96, 0, 96, 108);
      glClearColor(half == 0 ? 1.f : 0.f, 0, 0, 1);
      glClear(GL_COLOR_BUFFER_BIT);
    }
    glDisable(GL_SCISSOR_TEST);
  });
  auto& hud = make<Picture>("Hud", {-800, 0}, {100, 100});
  hud.setColor({0, 1, 0, 1});
  hud.object().add<StepsBack>();
  auto& backdrop = make<Picture>("Backdrop", {0, 0}, {1920, 1080});
  backdrop.setStyle("backdrop");
  struct Seen {
    int reds, green;  // shades along the middle row; of the button
  };
  const auto look = [] {
    const Image image = window().shot();
    // Row 54 is the middle of 108, with four bytes a pixel. The columns from 60 to 131 lie evenly
    // around the edge at 96: a sharp edge gives two shades of red there, a blurred one many.
    // Column 16 is the middle of the button, (960 - 800) / 10.
    const uint8_t* const row = &image.rgba[size_t(54 * 192 * 4)];
    std::set<int> reds;
    for (int x = 60; x < 132; ++x) reds.insert(row[x * 4]);
    return Seen{int(reds.size()), row[16 * 4 + 1]};
  };
  for (const int level : {0, Quality::kBest}) {  // with one sample a pixel and with several
    quality().setLevel(level);
    backdrop.object().setActive(true);
    const Seen behind = look();
    EXPECT_GT(behind.reds, 4) << level;
    EXPECT_LT(behind.green, 100) << level;
    auto& watching = make<KeepsFocus>("Game", {0, 0}, {0, 0});
    // Put first, it lies behind the backdrop and has no size, so it changes the picture by its
    // presence alone: the edge is sharp again although the backdrop is still there.
    watching.object().setFirst();
    EXPECT_EQ(look().reds, 2) << "one drives through it";
    // It has to go before the next level is tried, or the world would stay sharp there and the
    // first check would fail.
    watching.object().destroy();
    backdrop.object().setActive(false);
    const Seen alone = look();
    EXPECT_EQ(alone.reds, 2) << level;
    EXPECT_EQ(alone.green, 255) << level;
  }
}

}  // namespace
