/*
 * Plays frames of made-up length to a SpareTime and counts how often it grants the extra work and
 * how often a frame is late. In play(), isThere() decides whether the extra is added and
 * frameTook() reports the sum. The state lives in the SpareTime, so a further play() with the same
 * one goes on where the last stopped.
 */
#include "engine/render/SpareTime.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Count {
  int with = 0, late = 0;  // frames
};

// All times are parts of a frame's length: what the picture takes, and what comes on top.
Count play(SpareTime& spare, int frames, float picture, float extra) {
  Count count;
  for (int i = 0; i < frames; ++i) {
    count.with += spare.isThere();
    const float took = picture + (spare.isThere() ? extra : 0);
    count.late += took > 1;
    spare.frameTook(took);
  }
  return count;
}

TEST(SpareTime, isUsedWhileItIsThere) {
  constexpr int kMinute = 3600;
  struct Case {
    const char* machine;
    float picture, extra;
    int least, most;  // frames of a minute with what one can do without
  };
  // In the third case 0.45 + 0.5 = 0.95 still fits into a frame, yet the extra may run in no more
  // than 300 of 3600 frames.
  for (const Case& each : {Case{"a fast one", 0.3f, 0.1f, 3500, kMinute},
                           {"one that is busy already", 0.8f, 0.1f, 0, 0},
                           {"one on which it takes more than is left", 0.45f, 0.5f, 1, 300},
                           {"a slow one", 1.6f, 0.4f, 0, 0}}) {
    SCOPED_TRACE(each.machine);
    SpareTime spare;
    const Count minute = play(spare, kMinute, each.picture, each.extra);
    EXPECT_GE(minute.with, each.least);
    EXPECT_LE(minute.with, each.most);
    EXPECT_EQ(minute.late, each.picture < 1 ? 0 : kMinute);
  }
}

TEST(SpareTime, isGivenUpBeforeAFrameIsLate) {
  SpareTime spare;
  play(spare, 600, 0.4f, 0.2f);
  ASSERT_TRUE(spare.isThere());
  int late = 0;
  // With the extra on top a frame is late once the picture takes more than 0.8, so it must be
  // given up within some 80 steps.
  for (float picture = 0.4f; picture < 0.95f; picture += 0.005f) late += play(spare, 1, picture, 0.2f).late;
  EXPECT_EQ(late, 0) << "while more and more comes into sight";
  EXPECT_FALSE(spare.isThere());
  play(spare, 1200, 0.4f, 0.2f);
  EXPECT_TRUE(spare.isThere()) << "it comes back";
}

TEST(SpareTime, doesNotComeAndGoWhereFramesDiffer) {
  SpareTime spare;
  int changes = 0;
  for (int i = 0; i < 3600; ++i) {
    const bool before = spare.isThere();
    play(spare, 1, i % 50 == 0 ? 0.9f : 0.4f, 0.2f);
    changes += spare.isThere() != before;
  }
  EXPECT_LE(changes, 1);
}

TEST(SpareTime, staysWhereSomethingElseTakesLong) {
  SpareTime spare;
  play(spare, 600, 0.4f, 0.2f);
  int with = 0;
  constexpr int kTimes = 20, kBetween = 600;
  for (int i = 0; i < kTimes; ++i) {
    play(spare, 1, 3, 0.2f);
    with += play(spare, kBetween, 0.4f, 0.2f).with;
  }
  // Of 20 * 600 = 12000 frames more than 11400 must have the extra, so fewer than 30 may be lost
  // on average after a long one.
  EXPECT_GT(with, 0.95f * kTimes * kBetween);
}

}  // namespace
