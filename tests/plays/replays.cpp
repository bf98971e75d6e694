// A match ends with its results, can be kept, and is danced again.
#include "client/base/RMS.h"
#include "client/dance/WaitingRoomScr.h"
#include "client/data/ResGame.h"
#include "client/match/ReplayDanceScr.h"
#include "client/match/recordFile.h"
#include "client/net/Cmd_Message.h"
#include "client/ui/display/BackgroundMusic.h"
#include "engine/ui/RecycledList.h"
#include "tests/plays/Dancing.h"

using namespace engine;
using Cmd = Cmd_Message;

namespace {

const std::string kDialog = "/Canvas/PanelDialog/ResultDialog/Bg/",
                  kRecords = "/Canvas/PanelOut/ReplayDanceScr/";

// The constructor leaves Lan at the list of rooms and a second client, minh, in the square.
// begin() takes both into a running match, and danceUntilTheResult() takes Lan to its results, so
// the two are called in that order.
struct Replays : Dancing {
  DanceScr& screen = DanceScr::gI();

  Replays() {
    create("Lan");
    minh.clothes = clothes();
    minh.enter(server->gamePort());
    minh.join(maps::kSquare);
    goToRooms();
  }
  void begin(int style, int mode = Dance::MODE_NORMAL) {
    DanceService::gI().doCreateRoom("Lights", 0, "", mode);
    expect("wait 10 screen=WaitingRoomScr");
    expect("wait 10 popup=none");
    minh.park.doJoindDanceRoom(maps::kFirstWaitingRoom, 1, "", Vec3(0));
    minh.wait(Cmd::ME_JOIN_PARK);
    if (mode == Dance::MODE_GROUP) {
      // Sides are asked for counting from one and kept counting from zero: Lan sends 1 and waits
      // until her own team reads 0, Minh sends 2 and is found in team 1 by the test of teams.
      minhs.changeStatusDance(true, 2);
      DanceService::gI().changeStatusDance(true, 1);
      waitFor("her team", [] { return Mirel::own()->team == 0; });
    }
    minhs.doReady(true);
    DanceService::gI().doSelectedMusic(3, 0, style, 0, mode);
    // musicSelected may still be null or hold another song. Play is tapped only when song 3 is
    // both chosen and downloaded.
    waitFor("the song", [] {
      const auto& song = WaitingRoomScr::gI().musicSelected;
      return song && song->ID == 3 && song->isDownload();
    });
    expect("step 100");
    expect("tap /Canvas/PanelGeneral/WaitRoomScr/Bottom/BGMusicBox/BtnPlay");
    minh.wait(Cmd::START_DANCE);
    expect("wait 20 screen=DanceScr");
    minhs.doLoaded(1);
    minhs.doState(Dance::MISS, 200, {});  // he has done all that he ever will
  }
  // The condition does the dancing as well: it calls press() each time it is asked, before it
  // looks for the results. A failed ASSERT leaves only this helper, and the test that called it
  // goes on.
  void danceUntilTheResult() {
    ASSERT_TRUE(runUntil(
        [this] {
          press();
          return driver().state("dialog") == "ScoreScreenPopUp";
        },
        20'000));
    expect("step 5");
  }
  static std::vector<int16_t> clothes() {
    std::vector<int16_t> parts;
    for (const auto& part : Mirel::own()->clothes.listPart) parts.push_back(part->idPart);
    return parts;
  }
};

TEST_F(Replays, teamsDanceAgainAsTeams) {
  begin(Dance::STYLE_4K, Dance::MODE_GROUP);
  danceUntilTheResult();
  expect("tap " + kDialog + "SaveScoreBtn");
  tapOk();
  expect("tap " + kDialog + "OKBtn");
  expect("wait 10 screen=WaitingRoomScr");
  expect("tap /Canvas/PanelGeneral/WaitRoomScr/Top/BackBtn");
  seeRooms();
  // Index 0 is the match just kept. It is started without the list of records, which the next test
  // goes through.
  ReplayDanceScr::gI().startReplay(0);
  expect("wait 20 screen=DanceScr");
  ASSERT_TRUE(runUntil([this] { return screen.match && screen.match->phase == DanceMatch::Phase::Playing; }));
  EXPECT_TRUE(screen.match->isGroup());
  for (const ScorePlayer& each : screen.match->scores.scoreList)
    EXPECT_EQ(each.team, each.id == own() ? 0 : 1) << each.name;
}

TEST_F(Replays, aKeptMatchIsDancedAgainWithTheSameScores) {
  begin(Dance::STYLE_4K);
  danceUntilTheResult();
  const std::string score = expect("text " + kDialog + "ScrollViewRecord/Content/Record 0/Score");
  EXPECT_GT(ResGame::convertStringToMoney(score), 1000);
  // Saving the same match a second time must succeed quietly and add nothing: the list still has
  // one entry afterwards.
  for (int i = 0; i < 2; ++i) {
    expect("tap " + kDialog + "SaveScoreBtn");
    tapOk();
    expect("wait 5 popup=none");
  }
  EXPECT_EQ(ReplayDanceScr::gI().listRecordDance().size(), 1);
  expect("tap " + kDialog + "OKBtn");
  expect("wait 10 screen=WaitingRoomScr");
  EXPECT_EQ(driver().state("dialog"), "none");
  expect("tap /Canvas/PanelGeneral/WaitRoomScr/Top/BackBtn");
  seeRooms();

  const std::string lobby = Load::gI().mapObject->name;
  // Lan now wears one part less than in the record. The replay has to dress her as she was then,
  // so clothes() differs from worn while it runs and equals it again at the end.
  std::vector<int16_t> worn = clothes();
  worn.pop_back();  // since then one wears something else
  Mirel::own()->clothes.SetListPart(worn);
  const int32_t coins = Canvas::gI().purse.money1;
  expect("tap /Canvas/PanelGeneral/FindRoomScr/RecordBtn");
  expect("wait 5 screen=ReplayDanceScr");
  expect("step 20");
  expect("tap " + kRecords + "Panel/ScrollView/Content/Row 0/Icon");
  expect("wait 20 screen=DanceScr");
  EXPECT_NE(clothes(), worn);
  // Dancers are looked at in the intro, where the whole body with its main parts has to be on
  // instead of the low model.
  runUntil([this] { return screen.match && screen.match->phase == DanceMatch::Phase::Intro; });
  for (const auto& each : screen.match->listDancer)
    EXPECT_TRUE(each->body.mainPartsAreOn() && !each->body.isShowLowModel()) << each->name;
  runUntil([this] { return screen.match->phase == DanceMatch::Phase::Playing; });
  expect("step 1000");
  // This helper calls press() during the replay, too. Equal scores below therefore also mean that
  // whatever is pressed while watching leaves the recorded result alone.
  danceUntilTheResult();
  EXPECT_EQ(expect("text " + kDialog + "ScrollViewRecord/Content/Record 0/Score"), score);
  EXPECT_EQ(screen.match->scores.find(Mirel::own()->ID)->newScores, ResGame::convertStringToMoney(score));
  EXPECT_EQ(expect("active " + kDialog + "SaveScoreBtn"), "false");
  // Music that is still loading counts as well, since the object may not be in the scene yet. It
  // must start while the match is still there, and go on after the match has closed and the rooms
  // are back.
  const auto hasSong = [] { return BackgroundMusic::gI().isLoading() || scene().findByName("Nhac Nen"); };
  ASSERT_TRUE(runUntil(hasSong, 1000));
  EXPECT_TRUE(screen.match) << "the song goes on behind the results";
  ASSERT_TRUE(runUntil([this] { return !screen.match; }, 1000)) << "it closes by itself";
  seeRooms();
  EXPECT_EQ(Load::gI().mapObject->name, lobby);
  EXPECT_TRUE(hasSong());
  EXPECT_EQ(clothes(), worn);
  EXPECT_EQ(Canvas::gI().purse.money1, coins);

  const auto openRecords = [this] {
    expect("tap /Canvas/PanelGeneral/FindRoomScr/RecordBtn");
    expect("wait 5 screen=ReplayDanceScr");
    expect("step 5");
  };
  openRecords();
  expect("tap " + kRecords + "Panel/ScrollView/Content/Row 0/Icon");
  ASSERT_TRUE(runUntil([this] { return screen.match && screen.match->phase == DanceMatch::Phase::Playing; }));
  expect("key escape");  // whoever only watches leaves when he likes
  seeRooms();

  openRecords();
  expect("tap " + kRecords + "Panel/ScrollView/Content/Row 0/BtnDelete");
  tapOk();
  EXPECT_EQ(expect("active " + kRecords + "Panel/Empty"), "true");
  // Reads the stored bytes back with the stored version, so the deletion is checked in what a
  // later run would load and not just in the list on the screen.
  EXPECT_TRUE(recordFile::read(RMS::loadRMS("W3DRecord").value(), RMS::Get("savestyle")).records.empty());
  expect("tap " + kRecords + "Top/BtnBack");
  seeRooms();
}

// Its fingers were where the bubbles were then: here a little beside them.
TEST_F(Replays, bubblesArePoppedAgainInAWindowOfAnotherShape) {
  constexpr int kBeside = 60;
  begin(Dance::STYLE_BUBBLE);
  const auto runUntilBubbles = [this] {
    return runUntil([this] {
      const AnimateClip* const now = screen.match ? screen.match->schedule.current() : nullptr;
      return now && !now->listBubble.empty();
    });
  };
  ASSERT_TRUE(runUntilBubbles());
  // The clip is copied because the schedule moves on while the loop below waits for one bubble
  // after another. The measure is kept to find the same bubbles in the replay.
  const int measure = screen.match->schedule.curAniPlayer;
  const AnimateClip danced = *screen.match->schedule.current();
  for (const BubbleInfo& each : danced.listBubble) {
    ASSERT_TRUE(runUntil([&] { return screen.match->songTime() >= danced.timebegin + each.timeStart; }));
    // Heights are turned over between bubble and finger: a bubble at y 300 is pressed at 1080 -
    // 300 = 780. Sideways the finger lands 60 to the left of its middle.
    for (const char* what : {"press", "release"})
      expect(what + (" 0 " + std::to_string(each.x - kBeside)) + " " + std::to_string(1080 - each.y));
  }
  // Reads from whichever match is running, so the same call serves for the live dance and later
  // for the replay.
  const auto results = [&] {
    std::vector<int> all;
    for (const auto& each : screen.match->bubbles.of(measure)) all.push_back(each.touchResult);
    return all;
  };
  const std::vector<int> popped = results();
  EXPECT_GT(std::ranges::count(popped, int(Dance::PERFECT)), 0);
  // The record belongs to the match, so it is turned into bytes before the screen is left. Reading
  // those bytes below also takes it through the stored format.
  const Bytes kept = recordFile::write({screen.match->myRecord});
  screen.BtnBack_Click();
  seeRooms();

  window().resize(1280, 960);
  screen.startReplay(recordFile::read(kept, recordFile::kVersion).records.at(0));
  expect("wait 20 screen=DanceScr");
  ASSERT_TRUE(runUntilBubbles());
  EXPECT_EQ(screen.match->schedule.curAniPlayer, measure);
  // The results are compared only when the schedule has passed that measure; earlier, some bubbles
  // could still be waiting for their recorded finger.
  ASSERT_TRUE(runUntil([&] { return screen.match->schedule.curAniPlayer > measure; }));
  EXPECT_EQ(results(), popped);
}

TEST_F(Replays, oneThatCannotBeDancedLeavesThePlayerAsHeWas) {
  RecordDance record;
  record.dancers.push_back({Mirel::own()->ID, 1, "Lan", {}, {}});
  record.msg = {0, 3, 0, 0, 0, 0, 0};  // without a beat map
  const auto worn = clothes();
  screen.startReplay(record);
  // The record names Lan with no clothes. Had she been dressed for the dance before it was given
  // up, the comparison of clothes below would show it.
  EXPECT_FALSE(screen.match);
  EXPECT_EQ(clothes(), worn);
  tapOk();
  seeRooms();
}

TEST_F(Replays, whatCanBeReadOfADamagedListIsKept) {
  RecordDance record;
  record.musicName = "Kites";
  record.dancers.push_back({7, 2, "Hoa", {10}, {}});
  Bytes bytes = recordFile::write({record, record});
  // Two equal records are written and the last 20 bytes cut off, so the second loses its end while
  // the first stays whole. One readable record is left.
  bytes.resize(bytes.size() - 20);
  RMS::saveRMS("W3DRecord", bytes);
  RMS::Set("savestyle", recordFile::kVersion);
  ReplayDanceScr& records = ReplayDanceScr::gI();
  ASSERT_EQ(records.listRecordDance().size(), 1);
  EXPECT_EQ(records.listRecordDance()[0].musicName, "Kites");
  records.deleteRecord(0);
  // Deleting the one that could be read must not lose the rest: the damaged bytes are found
  // unchanged under a key of their own.
  EXPECT_EQ(RMS::loadRMS("W3DRecordDamaged"), bytes);
}

}  // namespace
