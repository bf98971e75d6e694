/*
 * Checks where widgets lie and how large they are after changes to anchors, pivots, parents, texts
 * and children. Positions are compared on the screen, on the canvas or as distances from the
 * anchors. Most checks read right after a change without running a frame, so a layout has to bring
 * itself up to date when it is asked. Frames are run only for a new window size and for an
 * animation.
 */
#include "engine/ui/Layout.h"

#include "engine/animation/Animation.h"
#include "engine/templates/Template.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "tests/engine/UiTest.h"

using namespace engine;

namespace {

using LayoutTest = UiTest;

void expectNear(Vec2 found, Vec2 wanted) {
  EXPECT_NEAR(found.x, wanted.x, 0.01f);
  EXPECT_NEAR(found.y, wanted.y, 0.01f);
}

TEST_F(LayoutTest, worldPositionsArePixels) {
  window().resize(1200, 540);
  // The canvas takes on the new window size in a frame.
  frames(1);
  Rect& corner = make<Picture>("corner", {0, 0}, {100, 40}).rect();
  corner.anchorTo("right top");
  expectNear(Vec2(corner.object().position()), {1200, 540});
  // Half the height of 1080 halves the canvas scale, so the picture covers 50 by 20 pixels.
  // Anchoring moved its pivot to the corner too: 1200 - 50 = 1150 and 540 - 20 = 520.
  expectNear(corner.onScreen().min, {1150, 520});
  expectNear(canvasFromScreen({600, 270}), {0, 0});
  // Pointer places are whole pixels counted from the top, so the upper edge, 540 on the screen,
  // becomes 0.
  expectNear(pointerFromScreen({12.7f, 540}), {12, 0});
}

TEST_F(LayoutTest, followsItsAnchors) {
  Rect& panel = make<Picture>("panel", {0, 0}, {400, 300}).rect();
  Rect& inner = make<Picture>("inner", {0, 0}, {0, 0}, &panel.object()).rect();
  inner.anchorTo("stretch");
  inner.setOffsets({10, 20, 30, 40});
  // The offsets on facing sides are taken off: 400 - 10 - 30 = 360 and 300 - 20 - 40 = 240.
  expectNear(inner.size(), {360, 240});
  panel.setSize({800, 600});
  expectNear(inner.size(), {760, 540});
  EXPECT_EQ(inner.offsets(), Vec4(10, 20, 30, 40));

  // Moved directly, it keeps its new distance from the anchors.
  inner.anchorTo("left top");
  inner.setSize({50, 50});
  // The panel is 800 by 600 with its pivot in the middle, so its left top corner is {-400, 300}
  // and the distance from there {10, -20}. At 400 by 300 the corner is {-200, 150}, which gives
  // {-190, 130}.
  inner.object().setLocalPosition({-390, 280, 0});
  expectNear(inner.anchored(), {10, -20});
  panel.setSize({400, 300});
  expectNear(Vec2(inner.object().localPosition()), {-190, 130});
}

TEST_F(LayoutTest, anotherPivotMovesThePictureAndNotThePosition) {
  Rect& panel = make<Picture>("panel", {100, 100}, {200, 100}).rect();
  Rect& child = make<Picture>("child", {0, 0}, {20, 20}, &panel.object()).rect();
  Vec3 before = panel.object().position();
  Area seen = child.onScreen();
  // The position stays while the pivot goes from the middle to the lower left corner, so the
  // picture moves by half its size, {100, 50}, and takes the child along.
  panel.setPivot({0, 0});
  EXPECT_EQ(panel.object().position(), before);
  expectNear(panel.onScreen().min, Vec2(before));
  expectNear(child.onScreen().min, seen.min + Vec2(100, 50));
}

TEST_F(LayoutTest, aNewParentKeepsThePlaceThatWasAskedFor) {
  Rect& left = make<Picture>("left", {-300, 0}, {200, 200}).rect();
  Rect& right = make<Picture>("right", {300, 0}, {400, 400}).rect();
  Rect& thing = make<Picture>("thing", {0, 0}, {10, 10}, &left.object()).rect();
  thing.anchorTo("left top");
  thing.setAnchored({20, -20});
  Vec3 before = thing.object().position();
  // By default the place in the world is kept and the distance from the anchors changes, so going
  // back restores {20, -20}. Keep::Local does the opposite and carries the distance over to the
  // new parent.
  thing.object().setParent(&right.object());
  expectNear(Vec2(thing.object().position()), Vec2(before));
  thing.object().setParent(&left.object());
  expectNear(thing.anchored(), {20, -20});
  thing.object().setParent(&right.object(), Keep::Local);
  expectNear(thing.anchored(), {20, -20});
}

// Code sets a text and reads in the same call what follows from it.
TEST_F(LayoutTest, sizesOfTextsAndColumnsAreCurrentWhenRead) {
  auto& column = make<Column>("column", {0, 0}, {300, 10});
  column.setFollow(true);
  column.setStretch(true);
  column.setSpacing(10);
  auto& text = make<Label>("text", {0, 0}, {10, 10}, &column.object());
  text.setFollow(Label::Follow::Height);
  Rect& below = make<Picture>("below", {0, 0}, {50, 40}, &column.object()).rect();

  text.setText("one line");
  float line = text.rect().height();
  EXPECT_GT(line, 20);
  // The text's height, 10 of spacing and 40 for the picture.
  EXPECT_NEAR(column.rect().height(), line + 50, 0.01f);
  float place = below.object().position().y;

  text.setText("now there is so much text that it takes more than only one line of this column");
  EXPECT_LT(below.object().position().y, place);
  EXPECT_GT(text.rect().height(), line * 1.9f);
  EXPECT_NEAR(text.rect().height(), text.preferredHeight(), 0.01f);

  float height = column.rect().height();
  below.object().setActive(false);
  // An inactive child gives up its 40 and also the spacing of 10. Destroying it afterwards must
  // not take them off a second time.
  EXPECT_NEAR(column.rect().height(), height - 50, 0.01f);
  below.object().destroy();
  EXPECT_NEAR(column.rect().height(), height - 50, 0.01f);
}

TEST_F(LayoutTest, captionsInAnyLanguageStayInTheirButtons) {
  auto& label = make<Label>("label", {0, 0}, {200, 90});
  label.setShrink(true);
  for (const char* text :
       {"OK", "Chấp nhận yêu cầu", "Aceptar la solicitud de amistad", "Benutzereinstellungen"}) {
    label.setText(text);
    for (auto& line : label.placed().lines()) {
      EXPECT_LE(line.width, 200) << text;
      // Lines are measured from the upper edge of the label downwards, so its height of 90 reaches
      // from 0 to -90.
      EXPECT_GE(line.bottom, -90) << text;
      EXPECT_LE(line.top, 0) << text;
    }
  }
  // The last text is one long word that cannot wrap at a space, so the letters had to shrink.
  // textSize() still gives the size asked for, and a short text returns to it.
  EXPECT_LT(label.placed().style().size, label.textSize());
  label.setText("OK");
  EXPECT_EQ(label.placed().style().size, label.textSize());
}

TEST_F(LayoutTest, rowsPlaceTheirChildrenInOrder) {
  auto& row = make<Row>("row", {0, 0}, {500, 100});
  row.setSpacing(20);
  row.setAlign({0.5f, 0.5f});
  Rect& a = make<Picture>("a", {0, 0}, {100, 50}, &row.object()).rect();
  Rect& b = make<Picture>("b", {0, 0}, {60, 50}, &row.object()).rect();
  // Both pictures and the spacing take 100 + 20 + 60 = 180, centred from -90 on. The second one
  // starts at -90 + 100 + 20 = 30.
  expectNear(canvasFromScreen(a.onScreen().min), {-90, -25});
  expectNear(canvasFromScreen(b.onScreen().min), {30, -25});
  b.object().setFirst();
  expectNear(canvasFromScreen(b.onScreen().min), {-90, -25});
}

TEST_F(LayoutTest, plainObjectsHoldPartsOfTheUi) {
  // Neither of the two is given a Rect or a size here, yet the widget inside needs an area to
  // anchor to, so they must span the whole canvas.
  Object& holder = Object::make("inner", &Object::make("holder", &canvas));
  Rect& corner = make<Picture>("corner", {0, 0}, {100, 40}, &holder).rect();
  corner.anchorTo("left top");
  expectNear(corner.onScreen().max, {100, 1080});
  expectNear(holder.rect()->size(), {1920, 1080});
}

TEST_F(LayoutTest, clipsMoveAndColourWidgetsWhereverTheyAreAnchored) {
  auto& flash = make<Picture>("flash", {0, 0}, {100, 40});
  flash.rect().anchorTo("right top");
  auto clip = std::make_shared<Clip>();
  clip->length = 1;
  clip->tracks.push_back({"", Clip::Target::Position, false, {0, 1}, {Vec4(0), Vec4(-50, -20, 0, 0)}});
  clip->tracks.push_back({"", Clip::Target::Color, false, {0, 1}, {Vec4(1), Vec4(1, 0, 0, 0.5f)}});
  auto& animation = flash.object().add<Animation>();
  animation.add(clip, "flash");
  animation.play("flash");
  // 70 frames run past the clip's length of one second, and the values of the last key must
  // remain.
  frames(70);
  expectNear(flash.rect().anchored(), {-50, -20});
  // The clip's position counts from the anchor in the right top corner and not from the middle:
  // 1920 - 50 = 1870 and 1080 - 20 = 1060.
  expectNear(flash.rect().onScreen().max, {1870, 1060});
  EXPECT_EQ(flash.color(), Color(1, 0, 0, 0.5f));
}

TEST_F(LayoutTest, copiesLieLikeTheirOriginals) {
  auto& panel = make<Picture>("panel", {30, 40}, {400, 300});
  Rect& inner = make<Label>("inner", {0, 0}, {0, 0}, &panel.object()).rect();
  inner.anchorTo("stretch");
  inner.setOffsets({10, 20, 30, 40});
  // The copy must take over the anchors and offsets of the child as well; a size alone would not
  // stretch with the panel.
  Object& made = copy(panel.object(), &canvas);
  EXPECT_EQ(made.rect()->anchored(), Vec2(30, 40));
  EXPECT_EQ(made.rect()->size(), Vec2(400, 300));
  EXPECT_EQ(made.find("inner")->rect()->offsets(), Vec4(10, 20, 30, 40));
}

}  // namespace
