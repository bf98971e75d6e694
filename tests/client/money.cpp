/*
 * Checks how amounts of money are written, read, paid and added, and how pictures are loaded and
 * changed. The money tests run tables of cases through the text conversions, through
 * Price::takeFrom on a Purse and through addWithin, whose sums stop at the ends of int32_t. The
 * picture tests build textures one pixel high from a string of letters and read results back as
 * letters, so a moved pixel shows in the failure text. The last test turns a list of shared
 * pictures into checks by way of macros.
 */
#include <array>
#include <limits>

#include "client/base/Price.h"
#include "client/base/amounts.h"
#include "client/data/ResGame.h"
#include "engine/resources/Library.h"
#include "engine/resources/images.h"
#include "tests/client/Device.h"

using namespace engine;

namespace {

constexpr int32_t kMillion = ResGame::MILLION, kBillion = ResGame::BILLION;

TEST(Money, amountsAsText) {
  // Above the limit the last three digits are cut off, not rounded, and K stands for them:
  // 2147483647 gives 2.147.483K. With kMillion, 1000000 itself is still written in full.
  const std::tuple<int64_t, int32_t, const char*> cases[] = {
      {0, kBillion, "0"},
      {999, kBillion, "999"},
      {1000, kBillion, "1.000"},
      {-123, kBillion, "-123"},
      {-1234, kBillion, "-1.234"},
      {1234567, kBillion, "1.234.567"},
      {1000000, kMillion, "1.000.000"},
      {1000999, kMillion, "1.000K"},
      {-1500000, kMillion, "-1.500K"},
      {1000000032, kBillion, "1.000.000.032"},
      {2147483647, kBillion, "2.147.483K"},
  };
  for (auto& [amount, limit, text] : cases) EXPECT_EQ(ResGame::convertMoneyToString(amount, limit), text);
  EXPECT_EQ(ResGame::convertMoneyToString(5'000'000'000), "5.000.000.000");
  // Reading drops the K without multiplying, so -1500000, written as -1.500K above, comes back as
  // -1500.
  EXPECT_EQ(ResGame::convertStringToMoney("-1.500K"), -1500);
  for (const char* bad : {"", "K", "12 coins", "5.000.000.000"})
    EXPECT_THROW(ResGame::convertStringToMoney(bad), std::invalid_argument) << bad;
}

TEST(Money, textsWithoutTheirMarks) {
  EXPECT_EQ(ResGame::ConvertVN("Đường Ưu đãi: 50 quả Ổi, ngỡ ngàng!"), "Duong Uu dai: 50 qua Oi, ngo ngang!");
}

TEST(Money, isTakenAsFarAsThereIsSome) {
  constexpr int32_t kMost = std::numeric_limits<int32_t>::max();
  // Gems use up money3 first and then money2: 7 takes 5 and 2, which leaves 3 and 0. The cases
  // with kMost would leave int32_t, as -9 - 2147483647 does, and end at 0 or kMost.
  const std::tuple<Price, std::array<int32_t, 3>, std::array<int32_t, 3>> cases[] = {
      {{Money::Coins, 30}, {100, 5, 5}, {70, 5, 5}},      {{Money::Gems, 7}, {100, 5, 5}, {100, 3, 0}},
      {{Money::None, 7}, {100, 5, 5}, {100, 5, 5}},       {{Money::Coins, kMost}, {-9, 5, 5}, {0, 5, 5}},
      {{Money::Coins, -kMost}, {9, 5, 5}, {kMost, 5, 5}},
  };
  for (auto& [price, before, after] : cases) {
    Purse purse;
    purse.money1 = before[0], purse.money2 = before[1], purse.money3 = before[2];
    price.takeFrom(purse);
    EXPECT_EQ((std::array{purse.money1, purse.money2, purse.money3}), after) << price.text();
  }
}

TEST(Money, staysTheMostThatANumberHolds) {
  constexpr int32_t kMost = std::numeric_limits<int32_t>::max(), kLeast = std::numeric_limits<int32_t>::min();
  // 2147483648 alone doesn't fit an int32_t, but -2 plus it does, so the limits apply to the sum
  // and not to what is added.
  const std::tuple<int32_t, int64_t, int32_t> cases[] = {{5, -7, -2},
                                                         {kMost, 1, kMost},
                                                         {kMost, kMost, kMost},
                                                         {-2, -int64_t(kLeast), kMost - 1},
                                                         {kLeast, -1, kLeast}};
  for (auto [sum, what, after] : cases) {
    addWithin(sum, what);
    EXPECT_EQ(sum, after) << what;
  }
}

struct Images : Device {
  // A column for each letter, from the left; '.' is clear.
  static TexturePtr row(const std::string& colors) {
    auto texture = std::make_shared<Texture>(Image(int(colors.size()), 1));
    for (size_t x = 0; x < colors.size(); ++x)
      if (colors[x] != '.') texture->setPixel(int(x), 0, colorOf(colors[x]));
    return texture;
  }
  static Color colorOf(char letter) { return {letter == 'r', letter == 'g', letter == 'b', 1}; }
  static std::string lettersOf(const TexturePtr& texture) {
    std::string letters;
    // The dot comes last and takes whatever is no pure r, g or b.
    for (int x = 0; x < texture->width(); ++x)
      for (char each : {'r', 'g', 'b', '.'})
        if (each == '.' || texture->pixel(x, 0) == colorOf(each)) {
          letters += each;
          break;
        }
    return letters;
  }
};

TEST_F(Images, copiesWithChanges) {
  const TexturePtr colors = row("rrgb");
  EXPECT_EQ(MyImage::ScaleTexture(colors, 4, 1), colors);
  // Pixel 1 of 2 is read at half the width, the border between the second and third letters: half
  // r, half g. An average of the right half would be g and b.
  const Color mixed = MyImage::ScaleTexture(colors, 2, 1)->pixel(1, 0);
  EXPECT_NEAR(mixed.r, 0.5f, 0.01f) << "at half the width";
  EXPECT_NEAR(mixed.g, 0.5f, 0.01f);
  EXPECT_EQ(lettersOf(MyImage::CropTextureSquare(colors)), "r");
  EXPECT_EQ(lettersOf(MyImage::RemoveColor(colorOf('r'), colors)), "..gb");
  EXPECT_EQ(lettersOf(colors), "rrgb");

  const auto wide = std::make_shared<Texture>(Image(300, 200));
  wide->setPixel(50, 0, colorOf('g'));
  // The square is cut from the middle: (300 - 200) / 2 = 50 columns go on the left, so column 50
  // becomes column 0.
  EXPECT_EQ(lettersOf(MyImage::CropTextureSquare(wide)).find('g'), 0u);
}

TEST_F(Images, whatIsNoPictureGivesNone) {
  EXPECT_EQ(MyImage::createImage(encodePng(Image(3, 2)))->w, 3);
  // Empty input gives an image of width 0, while bytes that are no picture give null.
  EXPECT_EQ(MyImage::createImage(BytesView())->w, 0);
  EXPECT_FALSE(MyImage::createImage(Bytes(100)));
  EXPECT_FALSE(MyImage::createImagePNG("hd/nothing"));
  EXPECT_FALSE(MyImage::createSprite(ImagePtr()));
  MyImage::destroy(nullptr);
}

TEST_F(Images, allSharedOnesExist) {
  const auto check = [](const std::string& path, int count = 0) {
    // A count of 0 means one file without a number; 3 means the endings 0, 1 and 2.
    for (int i = 0; i < std::max(count, 1); ++i) {
      const std::string name = "hd/" + path + (count ? std::to_string(i) : "");
      EXPECT_TRUE(MyImage::createImagePNG(name)) << name;
    }
  };
#define IMAGE(name, path) check(path);
#define IMAGES(name, path, count) check(path, count);
#define LANGUAGE_IMAGES(name, path, count) \
  for (const char* language : {"_L0_", "_L1_", "_L2_"}) check(std::string(path) + language, count);
#include "client/data/sharedImages.inc"
#undef IMAGE
#undef IMAGES
#undef LANGUAGE_IMAGES
}

}  // namespace
