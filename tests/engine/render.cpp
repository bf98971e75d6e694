/*
 * Registers small drawers, takes a shot of the window and looks at single pixels, whose rows count
 * from the top. The drawers of the texture test hold its locals by reference, so shots belong
 * inside the test body. The fixture ends the singles afterwards, and the next test starts with its
 * own window and drawers.
 */
#include <gtest/gtest.h>
#include <stdlib.h>

#include <algorithm>
#include <stdexcept>

#include "engine/render/Drawing.h"
#include "engine/render/Window.h"
#include "engine/render/gl.h"

using namespace engine;

namespace {

struct RenderTest : testing::Test {
  ~RenderTest() override { endSingles(); }
};

Color at(const Image& image, int x, int y) {
  const uint8_t* p = &image.rgba[size_t(y * image.width + x) * 4];
  return Color(p[0], p[1], p[2], p[3]) / 255.f;
}

TEST_F(RenderTest, drawersPaintInOrderOfTheirDepth) {
  window().resize(64, 48);
  auto paint = [](int width, Color color) {
    return [=] {
      glEnable(GL_SCISSOR_TEST);
      // glClear keeps to the scissor box, which counts from the lower left: 24 rows of 48 are rows
      // 24 to 47 of the image.
      glScissor(0, 0, width, 24);
      glClearColor(color.r, color.g, color.b, 1);
      glClear(GL_COLOR_BUFFER_BIT);
    };
  };
  drawing().add(1, paint(20, {1, 0, 0, 1}));
  // Added later but with the lower depth, so it is painted first and red covers its left 20
  // pixels.
  drawing().add(0, paint(40, {0, 1, 0, 1}));
  Image image = window().shot();
  EXPECT_EQ(image.width, 64);
  EXPECT_EQ(at(image, 5, 47), Color(1, 0, 0, 1)) << "the lower left corner";
  EXPECT_EQ(at(image, 30, 47), Color(0, 1, 0, 1));
  EXPECT_EQ(at(image, 5, 5), Color(0, 0, 0, 1));
}

struct Point {
  Vec2 place, uv;
};

TEST_F(RenderTest, streamsShowATextureAndItsChange) {
  window().resize(16, 16);
  auto picture = [](uint8_t lowerLeftGreen) {
    Image image(2, 2);
    // The upper row is black and blue, the lower one red and black; with a green of 255 the red
    // becomes yellow.
    image.rgba = {0, 0, 0, 255, 0, 0, 255, 255, 255, lowerLeftGreen, 0, 255, 0, 0, 0, 255};
    return image;
  };
  Texture texture(picture(0));
  texture.smooth = false;
  Program program("test",
                  "layout(location=0) in vec2 place; layout(location=1) in vec2 uv; out vec2 at;"
                  "void main() { at = uv; gl_Position = vec4(place, 0, 1); }",
                  "uniform sampler2D picture; in vec2 at; out vec4 color;"
                  "void main() { color = vec4(texture(picture, at).rgb, 1); }");
  VertexStream stream(sizeof(Point), {{0, 2, GL_FLOAT, 0}, {1, 2, GL_FLOAT, sizeof(Vec2)}});
  drawing().add(1, [&] {
    program.use();
    bindTexture(0, &texture);
    // The lower corners have v = 1, because the first row of the image lies at v = 0 and should
    // appear on top.
    const Point corners[] = {{{-1, -1}, {0, 1}}, {{1, -1}, {1, 1}}, {{1, 1}, {1, 0}}, {{-1, 1}, {0, 0}}};
    const uint32_t indices[] = {0, 1, 2, 0, 2, 3};
    stream.draw<Point>(corners, indices);
  });
  Image image = window().shot();
  EXPECT_EQ(at(image, 2, 13), Color(1, 0, 0, 1));
  EXPECT_EQ(at(image, 13, 2), Color(0, 0, 1, 1));
  texture.setImage(picture(255));
  EXPECT_EQ(at(window().shot(), 2, 13), Color(1, 1, 0, 1));

  texture.mipmaps = true;  // then the renderer keeps grey ones in a way of their own
  Image grey(2, 2);
  grey.rgba.assign(16, 255);
  // Bytes 8 to 10 are the colour of the lower left pixel: 51 / 255 = 0.2, while its alpha stays
  // 255.
  std::fill_n(&grey.rgba[8], 3, 51);
  texture.setImage(grey);
  EXPECT_EQ(at(window().shot(), 2, 13), Color(0.2f, 0.2f, 0.2f, 1));
  texture.setImage(picture(255));
  EXPECT_EQ(at(window().shot(), 2, 13), Color(1, 1, 0, 1));
}

TEST_F(RenderTest, noWindowOpensThatNobodyCouldSee) {
  setenv("DISPLAY", ":99999", 1);
  unsetenv("WAYLAND_DISPLAY");
  EXPECT_THROW(window().open("Unseen"), std::runtime_error);
}

}  // namespace
