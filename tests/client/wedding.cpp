/*
 * Plays a Ceremony in small steps of time and reads a WeddingScript from bytes written by hand.
 * startCutscene begins the change to the next step, and update then has to be called with the time
 * passed and the state of the couple. The result of each call tells what happened in it: a step or
 * a cut began, the camera changed, or all is over. isWaitCutScene stays true as long as a cut is
 * running.
 */
#include <gtest/gtest.h>

#include "client/base/myReader.h"
#include "client/base/myWriter.h"
#include "client/wedding/Ceremony.h"

namespace {

constexpr float kStep = 0.02f;

// A step that lasts at least the given seconds, with one line for each given time, counted from
// the beginning of the step.
WeddingInfo stepOf(int16_t seconds, std::vector<float> lines = {}) {
  WeddingInfo step;
  step.timeEndStep = seconds;
  for (const float time : lines) step.listChatInfo.emplace_back().timeChat = time;
  return step;
}

// Seconds from the beginning of the first step to the next cut.
float lengthOf(const WeddingInfo& step, const Ceremony::Couple& couple) {
  Ceremony ceremony({step});
  ceremony.startCutscene();
  while (ceremony.isWaitCutScene()) ceremony.update(kStep, couple);
  // The first cut is over here, so only the step itself is counted. The limit of 10,000 updates is
  // 200 s, far above the 60 s after which a step ends anyway; a result of 0 means that it never
  // ended.
  for (int steps = 1; steps < 10'000; ++steps)
    if (ceremony.update(kStep, couple).isCutBegun) return float(steps) * kStep;
  return 0;
}

TEST(CeremonyTest, endsAStepWhenAllHasBeenSaidAndDone) {
  constexpr Ceremony::Couple kWalking{}, kStanding{.isLooping = true}, kTogether{.isTogether = true};
  // A place to walk to changes when the step is done: standing is no longer enough, only being
  // together ends it before the limit.
  WeddingInfo walk = stepOf(2);
  walk.groom.posTo = {0, 0, 9};
  // The last line begins at 9.5 s and gets 4 s to be read, which makes 13.5 and outweighs the
  // least time of 3. A couple that is neither standing nor together holds the step until 60 s.
  struct Case {
    const char* what;
    WeddingInfo step;
    Ceremony::Couple couple;
    float seconds;
  } cases[]{{"three lines, the last one to be read", stepOf(3, {1, 2, 9.5f}), kStanding, 13.5f},
            {"nothing said", stepOf(3), kStanding, 3},
            {"together after the least time", stepOf(2), kTogether, 2},
            {"never done", stepOf(3), kWalking, 60},
            {"who walks has not arrived by standing", walk, kStanding, 60},
            {"arm in arm", walk, kTogether, 2}};
  for (auto& [what, step, couple, seconds] : cases)
    EXPECT_NEAR(lengthOf(step, couple), seconds, 0.1f) << what;
}

TEST(CeremonyTest, goesThroughTheDarkUnlessAStepHasNoCut) {
  WeddingInfo second = stepOf(1);
  second.typeCutScene = WeddingInfo::kNoCut;
  Ceremony ceremony({stepOf(1), second});
  EXPECT_FALSE(ceremony.startCutscene().begins);
  float darkest = 0;
  // 24 updates are 0.48 s, just short of the half second that it takes to get dark.
  for (int i = 0; i < 24; ++i) EXPECT_FALSE(ceremony.update(kStep, {}).begins) << "not before it is dark";
  while (ceremony.isWaitCutScene()) {
    const auto news = ceremony.update(kStep, {});
    darkest = std::max(darkest, ceremony.darkness());
    EXPECT_TRUE(!news.begins || ceremony.darkness() > 0.9f);
  }
  EXPECT_GT(darkest, 0.9f);
  EXPECT_EQ(ceremony.darkness(), 0);
  // Without a cut the next step begins within startCutscene itself, so its news has to be taken
  // from the result of that call and not from update.
  const WeddingInfo* const begun = ceremony.startCutscene().begins;
  EXPECT_TRUE(begun && begun == ceremony.currentStepInfo());
  EXPECT_FALSE(ceremony.isWaitCutScene());
  ceremony.startCutscene();
  // Gathered over all updates of the cut, whichever of them brings the news.
  bool isOver = false;
  while (ceremony.isWaitCutScene()) isOver |= ceremony.update(kStep, {}).isOver;
  EXPECT_TRUE(isOver) << "there is no third one";
}

TEST(CeremonyTest, withoutStepsEndsInTheFirstCut) {
  Ceremony ceremony({});
  ceremony.startCutscene();
  float time = 0;
  while (!ceremony.update(kStep, {}).isOver && time < 5) time += kStep;
  // Half a second is the time until it is dark; with no step to show, the ceremony is over there.
  EXPECT_NEAR(time, 0.5f, 0.05f);
}

TEST(CeremonyTest, takesTheCamerasInTurn) {
  WeddingInfo step = stepOf(30);
  step.listCameraID = {7, 8, 9};
  Ceremony ceremony({step});
  ceremony.timeCameraEnd = 5;
  ceremony.startCutscene();
  std::vector<int16_t> seen;
  // Only changes are news, so camera 7, with which the step begins, isn't seen at first. 21 s
  // leave room for the dark at the beginning and four changes 5 s apart; after 9 it starts again
  // with 7.
  for (float time = 0; time < 21; time += kStep)
    if (const auto news = ceremony.update(kStep, {}); news.camera) seen.push_back(*news.camera);
  EXPECT_EQ(seen, (std::vector<int16_t>{8, 9, 7, 8}));
}

TEST(WeddingScriptTest, isReadWholeOrNotAtAll) {
  myWriter out;
  // The calls below follow the order in which the script is read, so a field can't be moved here
  // without moving it in the reader.
  const auto shorts = [&](std::initializer_list<int> all) {
    for (int each : all) out.writeShort(int16_t(each));
  };
  out.writeInt(5);
  out.writeInt(6);
  shorts({970, 971});
  out.writeInt(7);
  out.writeByte(1);
  out.writeInt(8);
  out.writeInt(9);
  out.writeByte(1);  // steps
  shorts({3});
  for (int each : {-1, 2, 1}) out.writeByte(int8_t(each));
  shorts({12, 141, 142, 90, 270});                // seconds, actions, angles
  // Three numbers for each place: the groom's and the bride's beginning, then the groom's goal 7,
  // 8, 9 and the bride's -1, 0, 1.
  shorts({1, 2, 3, 4, 5, 6, 7, 8, 9, -1, 0, 1});  // from and to
  shorts({17, 34, 142});
  out.writeByte(2);
  shorts({1, 2});
  shorts({-1, 45, 10, 20, 30});
  out.writeByte(1);
  out.writeInt(5);
  // Times are written in tenths of a second: 95 is read as 9.5, and the 15 of the item below as
  // 1.5.
  shorts({95, 131});
  out.writeUTF("Yes");
  out.writeByte(1);
  out.writeInt(-99);
  shorts({974, 180, 1, 2, 3, 15});
  out.writeBoolean(true);
  out.writeBoolean(false);
  out.writeByte(1);
  shorts({101});
  out.writeByte(2);
  shorts({-5, 6, 7, 8});
  out.writeByte(1);
  out.writeInt(11);
  shorts({1, 2, 3, 4, 5});
  const Bytes bytes = out.takeData();

  myReader in(bytes);
  const WeddingScript script(in);
  // Nothing may be left over, or the reader has missed a field.
  EXPECT_EQ(in.available(), 0);
  ASSERT_EQ(script.listWeddingInfo.size(), 1);
  const WeddingInfo& step = script.listWeddingInfo[0];
  EXPECT_EQ(step.bride.action, 142);
  EXPECT_EQ(step.groom.posTo, engine::Vec3(7, 8, 9));
  EXPECT_EQ(step.bride.posTo, engine::Vec3(-1, 0, 1));
  EXPECT_EQ(step.bride.vMove, 34);
  EXPECT_FLOAT_EQ(step.listChatInfo.at(0).timeChat, 9.5f);
  EXPECT_FLOAT_EQ(step.listWeddingItemMap.at(0).timePlay, 1.5f);
  EXPECT_EQ(step.listRandomPosMapObj.at(1), engine::Vec2(7, 8));
  EXPECT_EQ(step.listWeddingCustomGuest.at(0).posGuest, engine::Vec3(3, 4, 5));
  // Cut off after any number of bytes, the script has to throw instead of giving a half-filled
  // ceremony.
  for (size_t size = 0; size < bytes.size(); ++size) {
    myReader part(BytesView(bytes).first(size));
    EXPECT_ANY_THROW(WeddingScript{part}) << size;
  }
}

}  // namespace
