/*
 * Works text fields, a scrolling list and buttons by taps, typed text and frames, then checks what
 * they hold. The fields and the list sit on a screen that hands them its update, so a key given
 * straight to a field is followed by frames before the text is read. Taps are given in GUI units
 * and scaled for the driver. The buttons are bound by name to scene objects that the test builds
 * itself.
 */
#include "client/earlier/ListTemplate.h"
#include "client/earlier/TField.h"
#include "client/shell/ScaleGUI.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ScreenKeyboard.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

// A screen of the old kind: it works off the pointer flags each frame.
struct OldScreen : MyScreen {
  void updateKey() override {
    name.update();
    city.update();
    list.updateKey();
  }
  TField name{"Name", this}, city{"City", this};
  ListTemplate list;
};

struct Fields : Play {
  std::unique_ptr<OldScreen> screen = std::make_unique<OldScreen>();

  Fields() {
    screen->name.x = screen->city.x = 100;
    screen->name.width = screen->city.width = 300;
    screen->name.y = 100, screen->city.y = 200;
    screen->list.setInfo(500, 100, 200, 300, 50, 20, false);
    screen->show();
    MsgPopup::gI().endNoWait();
    expect("frame 2");
  }
  // Members are destroyed after this body has run, so the screen still exists while endSingles()
  // works.
  ~Fields() override { endSingles(); }

  // In GUI units, 640 to the height of the screen.
  static std::string place(int x, int y) {
    const float scale = ScaleGUI::gI().scaleH;
    return std::to_string(int(float(x) * scale)) + " " + std::to_string(int(float(y) * scale));
  }
  void tap(int x, int y) { expect("tap " + place(x, y)); }
};

TEST_F(Fields, takeWhatIsTypedUpToTheirLimit) {
  // The limit counts letters, not bytes: "Quỳnh" has five letters but seven bytes in UTF-8, and
  // fits whole.
  screen->name.maxTextLenght = 5;
  tap(150, 120);
  ASSERT_TRUE(screen->name.isFocused());
  expect("type Quỳnh");
  EXPECT_EQ(screen->name.text, "Quỳnh");
  expect("type s");
  EXPECT_EQ(screen->name.text, "Quỳnh");
  // The keyboard has a text of its own. Had it kept the refused "s", the next backspace would take
  // only that.
  EXPECT_EQ(screenKeyboard().text(), "Quỳnh");
  expect("key backspace");
  EXPECT_EQ(screen->name.text, "Quỳn");
  screen->name.keyPressed(8);  // a key of the phone's own keeps the rest
  expect("frame 2");
  EXPECT_EQ(screen->name.text, "Quỳ");

  tap(150, 120);
  expect("frame 2");
  EXPECT_EQ(screen->name.text, "Quỳ") << "a tap on it keeps the text";
  tap(150, 220);
  EXPECT_TRUE(screen->city.isFocused());
  expect("type Huế");
  EXPECT_EQ(screen->name.text + "," + screen->city.text, "Quỳ,Huế");

  // The field spans x 100 to 400, so 390 is just inside its right end.
  tap(390, 120);  // the clear button of the other one
  EXPECT_EQ(screen->name.text, "Quỳ") << "the first tap there only goes to the field";
  tap(390, 120);
  EXPECT_EQ(screen->name.text, "");
  tap(50, 500);
  EXPECT_EQ(TField::currentTField(), nullptr);
}

TEST_F(Fields, listsChooseWithATapAndFollowAFinger) {
  ListTemplate& list = screen->list;
  // Rows are 50 high from y 100 on: (225 - 100) / 50 = 2.5, which is row 2.
  tap(550, 225);
  EXPECT_EQ(list.curSelect, 2);
  expect("press 0 " + place(550, 380));
  // Moving up from 380 to 230 scrolls by 150, so the later tap at 225 meets (125 + 150) / 50 =
  // 5.5, row 5.
  for (int y = 370; y >= 230; y -= 10) expect("move 0 " + place(550, y));
  expect("frame 20");
  EXPECT_NEAR(list.cmyText, 150, 2);
  expect("release 0 " + place(550, 230));
  EXPECT_EQ(list.curSelect, -1) << "dragging chooses nothing";
  tap(550, 225);
  EXPECT_EQ(list.curSelect, 5);
  tap(50, 500);
  EXPECT_TRUE(list.isClickOutside);

  expect("press 0 " + place(550, 120));  // beyond the upper end, from where it returns
  // The offset stays below 0 while the finger holds the list, and returns to 0 after the release.
  expect("move 0 " + place(550, 390));
  expect("frame 20");
  EXPECT_LT(list.cmyText, 0);
  expect("release 0 " + place(550, 390));
  expect("frame 20");
  EXPECT_EQ(list.cmyText, 0);
}

TEST_F(Fields, buttonsShowWhatTheirTemplateHas) {
  Object& parent = Object::make("Buttons", scene().find("/Canvas"));
  Object& whole = Object::make("Whole", &parent);
  whole.add<Button>().setCaption("plain");
  for (const char* name : {"RichText", "Check", "Focus", "Unfocus"}) Object::make(name, &whole);
  whole.find("RichText")->add<Label>();
  whole.find("Focus")->add<Picture>();
  Object::make("Bare", &parent).add<Button>();

  int clicks = 0;
  // If the action set later were added to this one instead of replacing it, the press would count
  // 101.
  MyButton button(
      "Whole", [&] { clicks += 100; }, &parent),
      bare("Bare", {}, &parent), none("None", {}, &parent);
  EXPECT_FALSE(whole.find("Check")->activeSelf());
  button.SetActionOnClick([&] { ++clicks; });
  button.button->press();
  EXPECT_EQ(clicks, 1);
  button.SetText("new");
  EXPECT_EQ(whole.find("Text")->need<Label>().text() + button.getText(), "newnew");
  button.SetUndoFocus();
  EXPECT_TRUE(button.isFocus && whole.find("Focus")->activeSelf() && !whole.find("Unfocus")->activeSelf());
  // At scale 2, 4 by 2 becomes 8 by 4. Focus gets that size although Unfocus, without a Picture,
  // makes the result false.
  const auto picture = std::make_shared<Texture>(Image(4, 2));
  EXPECT_FALSE(button.SetTextures(picture, picture, 2)) << "one of the looks has no picture";
  EXPECT_EQ(whole.find("Focus")->rect()->size(), Vec2(8, 4));

  // One has a button without the named children, the other names no object. The calls must still
  // return, and the text stays empty.
  for (MyButton* each : {&bare, &none}) {
    each->SetText("x");
    each->SetUndoFocus();
    each->SetSprite(Sprite(picture));
    each->ChangeTextColor(1, 2, 3);
    each->setCheck(true);
    EXPECT_EQ(each->getText(), "");
  }
}

}  // namespace
