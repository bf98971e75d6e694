// Painting on the beach.
#include "client/paint/PaintSrc.h"
#include "client/ui/Showcase.h"
#include "engine/render/Renderer.h"
#include "tests/plays/Play.h"

using namespace engine;

namespace {

const std::string kScreen = "/Canvas/PanelOut/PaintScr/";

// Opens the screen, clears the sand and keeps a copy of it, against which painted() compares.
// paint is set by its initializer before the constructor's body uses it.
struct Painting : Play {
  Painting() {
    create("Lan");
    expect("open PaintSrc");
    expect("wait 5 screen=PaintSrc");
    paint.clearAll();
    clean_ = std::make_shared<Texture>(paint.mainTex->image());
  }
  PaintSrc& paint = PaintSrc::gI();
  // How many pixels differ from the sand.
  int painted() const {
    // Each comparison adds 0 or 1, over 256 by 256 pixels.
    int count = 0;
    for (int y = 0; y < 256; ++y)
      for (int x = 0; x < 256; ++x) count += paint.mainTex->pixel(x, y) != clean_->pixel(x, y);
    return count;
  }

 private:
  TexturePtr clean_;
};

TEST_F(Painting, showsUnderTheFingerAndOnTheGround) {
  const Object& ground = *scene().find("/paintBeach");
  // Both share one texture, so a stroke shows on the ground without being copied there.
  EXPECT_EQ(ground.get<Renderer>()->material()->texture(), paint.mainTex);
  expect("press 0 960 540");
  expect("move 0 1100 540");
  EXPECT_GT(painted(), 20);
  // The finger is in the middle; the colour lies 25 of 512 units below, and rows count from the bottom.
  EXPECT_NEAR(paint.mainTex->pixel(128, 128 + 12).x, 159 / 256.f, 0.01f);
  const int before = painted();
  expect("move 0 1700 540");
  EXPECT_EQ(painted(), before) << "beside the sand";
  expect("release 0 1700 540");
  expect("tap " + kScreen + "BtnClear");
  EXPECT_EQ(painted(), 0);
}

TEST_F(Painting, hasToolsThatBeginAgain) {
  // Seven taps go once through the sizes and end at 1 again.
  for (int i = 0; i < 7; ++i) expect("tap " + kScreen + "BtnBrush");
  EXPECT_EQ(paint.brushSize, 1);
  paint.stroke({256, 256});
  EXPECT_EQ(painted(), 1);
  expect("tap " + kScreen + "BtnMode");
  paint.stroke({256, 256});
  // The square has sides of 1 + 2 = 3 pixels, and 3 times 3 is 9. The dot painted before lies
  // inside it and adds nothing.
  EXPECT_EQ(painted(), 9) << "a square that is two pixels wider";
  for (int i = 0; i < 7; ++i) expect("tap " + kScreen + "BtnZoom");
  EXPECT_EQ(paint.currentZoom, 100);
  expect("key escape");
  expect("wait 5 screen=HouseScr");
}

}  // namespace
