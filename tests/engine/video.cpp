#include <gtest/gtest.h>

#include <algorithm>

#include "content/films/Film.h"
#include "engine/video/VideoFile.h"

using namespace engine;

// The scaler works on several pixels at once, which must neither miss the end of a row nor go beyond it.
TEST(VideoFile, picturesAreWholeAtAnyWidth) {
  constexpr int kHigh = 240;
  for (const int width : {426, 640, 854}) {
    const auto white = [width](double) {
      Image image(width, kHigh);
      std::ranges::fill(image.rgba, uint8_t(255));
      return image;
    };
    const auto silence = [](double) { return 0.f; };
    VideoFile clip(std::make_shared<Bytes>(content::encodeMp4({width, kHigh, 0.2, white, silence})));
    const auto pictures = clip.next(1, 0);
    ASSERT_EQ(pictures.size(), 1u) << width;
    const Image& image = pictures[0].image;
    EXPECT_EQ(image.width, width);
    EXPECT_EQ(image.rgba.size(), size_t(width) * kHigh * 4);
    EXPECT_GT(*std::ranges::min_element(image.rgba), 240) << width;
  }
}
