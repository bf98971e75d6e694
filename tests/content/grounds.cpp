/*
 * Checks that a block which a global object declares for a map gets into the grid file of that
 * map, just as if it had been added by hand, and not into that of the next map.
 */
#include "content/places/Grounds.h"

#include <gtest/gtest.h>

namespace {

constexpr int kMeadow = 642;
const content::Grounds::Blocks tent{{kMeadow, {40, -20}, 16}};

TEST(GroundsTest, nobodyWalksThroughWhatAFeaturePutsThere) {
  content::Grounds meadow(kMeadow, {160, 160}), other(kMeadow + 1, {160, 160});
  // Has the number of the map without a tent, so its grid differs from that of other by the one
  // block added here.
  content::Grounds byHand(kMeadow + 1, {160, 160});
  byHand.block({40, -20}, 16);
  EXPECT_EQ(meadow.gridFile(), byHand.gridFile());
  EXPECT_NE(meadow.gridFile(), other.gridFile());
}

}  // namespace
