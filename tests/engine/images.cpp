/*
 * Checks pixel access, encoding and the picture list. Textures count rows from the bottom while
 * the image bytes begin at the top, and the small chequered texture with four different pixels
 * brings any mix-up to light.
 */
#include "engine/resources/images.h"

#include <gtest/gtest.h>

#include "engine/resources/Pictures.h"

using namespace engine;

namespace {

Texture chequered() {
  Texture texture(Image(2, 2));
  texture.setPixel(0, 0, {1, 0, 0, 1});  // bottom left
  texture.setPixel(1, 0, {0, 1, 0, 1});
  texture.setPixel(0, 1, {0, 0, 1, 0.2f});
  texture.setPixel(1, 1, {1, 1, 1, 1});
  return texture;
}

TEST(Pictures, countRowsFromTheBottomAndSampleBetweenPixels) {
  Texture texture = chequered();
  // A row takes 2 * 4 = 8 bytes, so byte 8 is the red of the bottom left pixel.
  EXPECT_EQ(texture.image().rgba[8], 255) << "the image itself begins at the top";
  EXPECT_EQ(texture.sample(0.25f, 0.25f), Color(1, 0, 0, 1));
  // Pixel centres lie at 0.25 and 0.75, so 0.5 mixes red and green equally. With repeat, 0 lies
  // between the same two across the edge.
  EXPECT_EQ(texture.sample(0.5f, 0.25f), Color(0.5f, 0.5f, 0, 1));
  EXPECT_EQ(texture.sample(0, 0), Color(1, 0, 0, 1)) << "goes on as at its edge";
  texture.repeat = true;
  EXPECT_EQ(texture.sample(0, 0.25f), Color(0.5f, 0.5f, 0, 1));
}

TEST(Pictures, readBackAsWritten) {
  Image image = chequered().image();
  const TexturePtr texture = decodeTexture(encodePng(image));
  EXPECT_EQ(texture->image().rgba, image.rgba);
  texture->forget();
  EXPECT_EQ(texture->image().rgba, image.rgba) << "read once more";
  Image plain(64, 32);
  std::fill(plain.rgba.begin(), plain.rgba.end(), uint8_t(200));
  Image jpeg = decodeImage(encodeJpeg(plain));
  EXPECT_EQ(jpeg.width, 64);
  EXPECT_NEAR(jpeg.rgba[0], 200, 2);
  // JPEG stores no alpha, so the 200 put in comes back as 255.
  EXPECT_EQ(jpeg.rgba[3], 255);
}

TEST(Pictures, oneRowMakesAFamily) {
  auto rows = readPictures(bytesOf(R"(<pictures>
      <picture path="hd/ic_{0-2}{a,b}" size="64" emoji="{🏠,🎒,🚪}" color="{}{#888,#fff}" border="4"/>
      <picture path="area/number" size="320 32" cells="10 1"/>
    </pictures>)"),
                           "test.xml");
  // Three digits times two letters give six rows, and the second picture adds one. The last braces
  // change fastest, so index 3 is digit 1 with letter b. The emoji follows the digit; the colour
  // leaves the first braces empty and follows the letter.
  ASSERT_EQ(rows.size(), 7u);
  EXPECT_EQ(rows[3].path, "hd/ic_1b");
  EXPECT_EQ(rows[3].get("emoji"), "🎒");
  EXPECT_EQ(rows[3].get("color"), "#fff");
  EXPECT_EQ(rows[3].get("symbol", "none"), "none");
  EXPECT_EQ(rows[3].border, Vec4(4));
  EXPECT_EQ(rows[6].columns, 10);
  // In turn: no size, a size too large, a size that is no number, and XML that is not closed.
  for (const char* wrong : {"<p><picture path='a'/></p>", "<p><picture path='a' size='9999999'/></p>",
                            "<p><picture path='a' size='x'/></p>", "<p>"})
    EXPECT_ANY_THROW(readPictures(bytesOf(wrong), "test.xml")) << wrong;
}

}  // namespace
