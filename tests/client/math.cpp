/*
 * Pins down the edge cases of small helpers: angles, steps toward a value, projection, colours,
 * and short texts for counts and times. Two kinds of angle appear: MyMath measures headings
 * clockwise from forward, CRes takes whole offsets and measures from the x axis. They also differ
 * close to a full turn, where CRes can answer 360.
 */
#include <gtest/gtest.h>

#include "client/base/MyGraphics.h"
#include "client/base/MyMath.h"
#include "client/base/mSystem.h"
#include "client/earlier/CRes.h"

using engine::Vec3;

namespace {

TEST(MyMath, headingsAreClockwiseFromForward) {
  EXPECT_EQ(MyMath::Angle({1, 0, 0}), 90);
  EXPECT_EQ(MyMath::Angle({0, 5, -1}), 180);
  EXPECT_EQ(MyMath::Angle({-1, 0, 0}), 270);
  EXPECT_EQ(MyMath::Angle({-0.001f, 0, 1}), 359);
  EXPECT_EQ(MyMath::Angle({-1e-9f, 0, 1}), 0) << "never 360";
  EXPECT_EQ(MyMath::AngleF({0, 3, 0}), 0);
  EXPECT_FLOAT_EQ(MyMath::Angle({1, 9, 0}, {0, 0, 2}), 90);
  EXPECT_FLOAT_EQ(MyMath::Angle({0, 0, 1}, {1, 0, 0}), -90);
}

TEST(MyMath, differencesTakeTheShorterWay) {
  EXPECT_EQ(MyMath::SubAngle({350, 0, 10}, {10, 0, 350}), Vec3(20, 0, -20));
  // The short way from 350 to 10 is 20, so 350 + 0.75 * 20 = 365; it is not brought back below
  // 360.
  EXPECT_FLOAT_EQ(MyMath::LerpAngle({350, 0, 0}, {10, 0, 0}, 0.75f).x, 365);
  EXPECT_EQ(MyMath::GoTo(0, 10, 3), 3);
  EXPECT_EQ(MyMath::GoTo(9, 10, 3), 10);
  EXPECT_EQ(MyMath::GoTo(10, 0, 3), 7);
  EXPECT_EQ(MyMath::Limit(-9, 4), -4);
}

TEST(MyMath, projectionUsesTheWholeLength) {
  // The height of the first vector is ignored, that of the second is not: 2 * 1 / (1 + 1) = 1,
  // times {1, 1, 0}. A direction without length gives zero.
  EXPECT_EQ(MyMath::HinhChieu({2, 50, 0}, {1, 1, 0}), Vec3(1, 1, 0));
  EXPECT_EQ(MyMath::HinhChieu({2, 0, 0}, {0, 0, 0}), Vec3(0));
}

TEST(CRes, directionsOfWholeOffsets) {
  struct Case {
    int dx, dy, angle;
  };
  // INT32_MIN is among them because its positive value does not fit into 32 bits.
  for (const Case& c : {Case{1, 0, 0},
                        {0, 5, 90},
                        {-3, 0, 180},
                        {0, -5, 270},
                        {0, 0, 270},
                        {10, 10, 45},
                        {-10, 10, 135},
                        {-10, -10, 225},
                        {10, -10, 315},
                        {1, 100, 90},
                        {100, -1, 359},
                        {2000, -1, 360},
                        {1, INT32_MIN, 270}})
    EXPECT_EQ(CRes::angle(c.dx, c.dy), c.angle) << c.dx << ", " << c.dy;
  EXPECT_EQ(CRes::tann[90], 32767);
}

TEST(MyGraphics, channelsAreDividedBy256) {
  // 0xC1 is 193, and 193 / 256 = 0.75390625; alpha is 1 whatever the number.
  EXPECT_EQ(MyGraphics::getColor(0xC1C1C1), engine::Color(0.75390625f, 0.75390625f, 0.75390625f, 1));
  EXPECT_EQ(MyGraphics::getColor(0x010203) * 256.f, engine::Color(1, 2, 3, 256));
}

TEST(mSystem, shortTexts) {
  struct Count {
    int32_t count;
    const char* text;
  };
  // Counts are cut and not rounded, and negative ones stay as they are.
  for (const Count& c : {Count{999, "999"},
                         {1000, "1K"},
                         {999'999, "999K"},
                         {1'999'999, "1M"},
                         {2'147'483'647, "2B"},
                         {-5000, "-5000"}})
    EXPECT_EQ(mSystem::convertKBMCount(c.count), c.text);
  EXPECT_EQ(mSystem::convertTimeToString(3'723'000, "hh':'mm':'ss"), "01:02:03");
  EXPECT_EQ(mSystem::convertTimeToString(3'723'999, "mm':'ss"), "02:03");
  // These are 25 hours, of which the whole day is left out.
  EXPECT_EQ(mSystem::convertTimeToString(90'000'000, "hh':'mm':'ss"), "01:00:00");
}

}  // namespace
