// Dancers leave, lines break, and files are missing or come late: the others dance on.
#include <map>
#include <numeric>
#include <set>

#include "client/base/Res.h"
#include "client/dance/FindRoomScreen.h"
#include "client/data/AssetManager.h"
#include "client/data/DataDownloader.h"
#include "client/match/WinLose.h"
#include "client/match/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/net/GlobalMessageHandler.h"
#include "client/net/ParkMessageHandler.h"
#include "client/texts/connection.h"
#include "client/ui/popups/FadeScreen.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "engine/audio/SoundSource.h"
#include "engine/resources/Pack.h"
#include "tests/plays/MatchPlay.h"
#include "tests/plays/Relay.h"
#include "tests/plays/asking.h"

using namespace engine;
using Cmd = Cmd_Message;

namespace {

// Adds a lost connection to what MatchPlay offers. The fixture's own player is Lan: commands that
// name her act on the client under test, while Minh and the guests are driven directly through
// their sessions.
struct DisturbedMatch : MatchPlay {
  // The others keep theirs.
  void loseConnection() {
    server->command("drop Lan");
    // The popup has to be there first, since it shows that the client has noticed the loss;
    // beginAgain() comes after that.
    expect("wait 10 popup=InfoPopup");
    expect("step 100");  // the screen may just grow dark
    beginAgain();
  }
};

struct Asked {
  // Negative when the start goes out first: -14 means that the request follows 14 frames after it.
  int button, frames;  // from the request to the start
};
struct Interrupted : MatchPlay, testing::WithParamInterface<Asked> {};

// The request and the start cross on a slow line, in both orders. With {BT_QUEST, 8} she asks, 8
// frames pass and Minh starts; with {BT_QUEST, -14} Minh starts and she asks 14 frames later.
// Either way the match has to reach its intro.
TEST_P(Interrupted, beginsAllTheSame) {
  const auto [button, frames] = GetParam();
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  getReady();
  delayLine(150);
  // The comma keeps both calls under the one condition. The second condition includes zero, so
  // exactly one of the two branches sends the start.
  if (frames < 0) minhs.doStart(), expect("frame " + std::to_string(-frames));
  ask(button);
  if (frames >= 0) expect("frame " + std::to_string(frames)), minhs.doStart();
  expect("wait 20 screen=DanceScr");
  minhs.doLoaded(1);
  waitFor("the intro", [this] { return isIn(Stage::Intro); });
  // Whatever was asked for must not stay open over the dance.
  EXPECT_EQ(driver().state("popup"), "none");
}
INSTANTIATE_TEST_SUITE_P(Disturbed, Interrupted,
                         testing::Values(Asked{MyScreen::BT_QUEST, -14}, Asked{MyScreen::BT_QUEST, 8},
                                         Asked{MyScreen::BT_PROFILE, -6}, Asked{MyScreen::BT_PROFILE, 16}));

TEST_F(DisturbedMatch, whoeverHasJustComeInDancesAlong) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  getReady();
  minhs.doStart();
  // The loading view is ended while the screen is growing dark, so the end of one change of
  // screens falls into the beginning of the next. The match must still open.
  waitFor("the dark", [] { return FadeScreen::gI().fade == FadeScreen::In; });
  MsgPopup::gI().end();  // the loading view of the room
  expect("wait 20 screen=DanceScr");
}

// The list of rooms comes while the screen still fades for the match.
TEST_F(DisturbedMatch, whoGoesAsItBeginsStaysOutside) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  getReady();
  delayLine(150);
  minhs.doStart();
  // Minh already has the start, while her own copy may still be under way on the slow line. This
  // is the moment at which she taps the way back.
  minh.wait(Cmd::START_DANCE);
  expect("tap /Canvas/PanelGeneral/WaitRoomScr/Top/BackBtn");
  expect("wait 10 screen=FindRoomScreen");
  // Time enough for the late start to have its effect. If it were still obeyed, the screen would
  // change or a match would be left behind.
  expect("step 50");
  EXPECT_EQ(driver().state("screen"), "FindRoomScreen");
  EXPECT_FALSE(screen.match);
}

TEST_F(DisturbedMatch, whoeverLeavesKeepsNobodyWaiting) {
  meet(Dance::STYLE_4K, 2, Dance::MODE_NORMAL);
  agree();
  // He goes before he has reported that he is loaded, as agree() doesn't do that for him. The
  // dance must begin without his report.
  minh.session.close();
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Playing); }));
  danceUntilTheEnd([] { return false; });
  EXPECT_EQ(driver().state("screen"), "WaitingRoomScr");
}

// Or his ring would stay when it is seen again. Then the game is closed.
TEST_F(DisturbedMatch, whoLeavesBeforeTheSongIsKeptInTheRecord) {
  meet(Dance::STYLE_4K, 2, Dance::MODE_NORMAL);
  agree();
  minh.session.close();
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Playing); }));
  // A reference into the running match, so it holds only as long as screen.match does. The size is
  // asserted before the first entry is read.
  const auto& kept = screen.match->myRecord.listRecordAction;
  ASSERT_EQ(kept.size(), 1u);
  EXPECT_EQ(kept[0].action, RecordAction::kLeft);
}

// The server still learns what she has pressed until then.
TEST_F(DisturbedMatch, whoWasTheLastOneThereGoesBackToTheRoom) {
  Relay relay;
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  start();
  // In the layout of a result list this is a count of one and an id of -1, with nothing behind the
  // id. It is enough to send her back to the room.
  relay.tell(Cmd::FINISH_INFO, Bytes{1, 255, 255, 255, 255});
  isInRoom();
  // The server's log is searched for this text, so the test sees what has really reached the
  // server and not just what the client shows.
  const std::string back = "state=" + std::to_string(loadedKinds::Back);
  std::string said;
  const auto isBack = [&] {
    said = server->command("log 9");
    return said.find(back) != std::string::npos;
  };
  waitFor("the way back", isBack);
  // Compares places in the log: the record has to stand before the way back. If it is missing,
  // find() gives npos, the largest value, and the check fails as well.
  EXPECT_LT(said.find(std::to_string(Cmd::RECORD_DANCE)), said.find(back)) << said;
}

TEST_F(DisturbedMatch, whoeverFallsSilentKeepsNobodyWaitingAndHasMissedTheRest) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  start();
  // His one and only step, a perfect one. Waiting for STATE_DANCE below makes sure that it is told
  // before he falls silent.
  minhs.doState(Dance::PERFECT, nextWithKeys(), {});
  minh.session.pingsAfter = 0;
  minh.wait(Cmd::STATE_DANCE);
  server->command("silence 10 Minh");
  ASSERT_TRUE(runUntil([this] { return press(), isIn(Stage::Over); }));
  waitFor("the results", [] { return driver().state("dialog") == "ScoreScreenPopUp"; });

  std::map<int32_t, std::vector<int>> results;  // perfect, good, bad, missed
  // Behind the count each result has an id, four ints, a byte, four shorts and one more short.
  // Just the four shorts are kept; the rest must still be read, in this order, to arrive at the
  // next id.
  Message told = minh.wait(Cmd::FINISH_INFO);
  for (int left = told.r.ReadSByte(); left > 0; --left) {
    std::vector<int>& counts = results[told.r.ReadInt()];
    for (int i = 0; i < 4; ++i) told.r.ReadInt();
    told.r.ReadSByte();
    for (int i = 0; i < 4; ++i) counts.push_back(told.r.ReadShort());
    told.r.ReadShort();
  }
  const std::vector<int>&his = results[minh.id], &mine = results[Mirel::own()->ID];
  // The sum starts at -1 to take away his one perfect step. If her counts are 3, 2, 1 and 4, there
  // were 10 steps, and he must have 1, 0, 0 and 9 missed. An id without a result gives an empty
  // list, which doesn't match.
  EXPECT_EQ(his, (std::vector{1, 0, 0, std::accumulate(mine.begin(), mine.end(), -1)}));
}

// All of it comes at once, and the server has forgotten the match by then.
TEST_F(DisturbedMatch, whoeverSleepsThroughTheWholeDanceReadsHowItEndedAndGoesOn) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  getReady();
  // Read before the match begins, since the result adds its gold to the purse.
  const int32_t coins = Canvas::gI().purse.money1;
  minhs.doStart();
  minh.wait(Cmd::START_DANCE);
  minhs.doLoaded(1);
  // From here on the start, the dance and the result pile up for her while Minh goes through the
  // match alone. He even reports that he is done with it before she reads the first of it.
  server->command("silence 21 Lan");
  server->command("pass 2");
  letOthersFinish();
  server->command("pass 2");
  minh.wait(Cmd::FINISH_INFO);
  minhs.doLoaded(2);
  minh.confirm();
  expect("wait 20 screen=DanceScr");
  ASSERT_TRUE(runUntil([] { return driver().state("dialog") == "ScoreScreenPopUp"; }));
  EXPECT_EQ(screen.match->results.size(), 2u);
  // The gold must be paid exactly once, although the whole match is caught up with in one go.
  EXPECT_EQ(Canvas::gI().purse.money1, coins + screen.match->results.back().gold);
  expect("tap /Canvas/PanelDialog/ResultDialog/Bg/OKBtn");
  isInRoom();
}

TEST_F(DisturbedMatch, aSongThatNobodyCanReadIsDancedByNobody) {
  Relay relay;
  // Overwrites bytes 6 to 45 of the start with 255 and sends a LOADED_DANCE right behind it, which
  // then meets a match that could not be read. at() throws if the message is shorter than 46
  // bytes, so a changed layout can't go unnoticed.
  relay.says[Cmd::START_DANCE] = [](BytesView data) {
    constexpr size_t kMap = 6, kDamaged = 40;
    Bytes damaged(data.begin(), data.end());
    for (size_t i = kMap; i < kMap + kDamaged; ++i) damaged.at(i) = 255;
    return Relay::Said{{Cmd::START_DANCE, damaged}, {Cmd::LOADED_DANCE, Bytes{0, 0, 0, 9}}};
  };
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  getReady();
  minhs.doStart();
  expect("wait 20 popup=InfoPopup");
  // The fade has to be over before the popup is answered; this also shows that the screen doesn't
  // stay dark after a failed start.
  waitFor("the light", [] { return FadeScreen::gI().fade == FadeScreen::Idle; });
  tapOk();
  seeRooms();
}

TEST_F(DisturbedMatch, whoNeverGetsAResultCanGoBackAfterTheSong) {
  Relay relay;
  // An empty answer from the relay means that nothing is passed on, so the client never sees a
  // result.
  relay.says[Cmd::FINISH_INFO] = [](BytesView) { return Relay::Said{}; };
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  start();
  letOthersFinish();
  ASSERT_TRUE(runUntil([this] { return press(), isIn(Stage::Over); }));
  // Pressed right after the song, the key must do nothing yet. The same key works after 400 more
  // steps, so the waiting has a limit but isn't cut short.
  expect("key escape");
  expect("step 100");
  EXPECT_TRUE(isIn(Stage::Over)) << "the result may still come";
  expect("step 300");
  expect("key escape");
  isInRoom();
}

// The room then tells its song again.
TEST_F(DisturbedMatch, whoIsBackBeforeTheOthersAreThroughStaysThereAndWinsAllTheSame) {
  // Four ints, a byte and five shorts: 16 + 1 + 10 = 27. It has to change together with the layout
  // of FINISH_INFO, or the search for her id goes astray.
  constexpr int kRecord = 27;  // bytes of a result behind the id
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  const int32_t before = Canvas::gI().purse.money1;
  start();
  ASSERT_TRUE(runUntil([this] { return press(), isIn(Stage::Over); }));
  expect("step 400");
  expect("key escape");
  isInRoom();
  // Minh chooses a song while she is back and he still dances. This must not take her out of the
  // room again.
  minhs.doSelectedMusic(kShortSong, 0, Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  minh.confirm();
  expect("step 100");
  EXPECT_EQ(driver().state("screen"), "WaitingRoomScr");
  letOthersFinish();
  Message told = minh.wait(Cmd::FINISH_INFO);
  // The count is read and dropped: the loop below ends at her own id and relies on its being in
  // the list.
  told.r.ReadSByte();
  while (told.r.ReadInt() != Mirel::own()->ID) told.r.ReadView(kRecord);
  // Two ints stand between the id and the money won. They are read in statements of their own, so
  // that the third one is surely what she has won.
  told.r.ReadInt(), told.r.ReadInt();
  const int32_t won = told.r.ReadInt();
  EXPECT_GT(won, 0);
  expect("step 50");
  // She has left the dance long ago, and the result must still reach her purse, by the same amount
  // that Minh was told.
  EXPECT_EQ(Canvas::gI().purse.money1, before + won);
}

TEST_F(DisturbedMatch, whoeverLosesTheConnectionAndComesBackWatches) {
  // The long song leaves time to come back while the match is still going on.
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL, kLongSong);
  start();
  loseConnection();
  goIn();
  expect("wait 20 screen=DanceScr");
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Playing); }));
  // She is in the match again but no longer plays in it, so her own line is gone from the scores
  // as well.
  EXPECT_FALSE(screen.match->isPlay);
  EXPECT_EQ(screen.match->scores.scoreList.size(), 1u) << "only Minh still dances";
}

TEST_F(DisturbedMatch, whoHasDancedItAndComesBackToWatchReadsOnlyOfWhomOneSees) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL, kLongSong);
  Guest& an = join("An", Base::GIRL);
  start();
  // An and Lan both report a miss at 200 and then go, which leaves Minh as the one whose report is
  // still to come.
  for (DanceService* each : {&an.dances, &DanceService::gI()}) each->doState(Dance::MISS, 200, {});
  // An confirms before her session is closed, so that her report isn't lost with the connection.
  an.confirm();
  an.session.close();
  loseConnection();
  goIn();
  expect("wait 20 screen=DanceScr");
  minhs.doState(Dance::MISS, 200, {});
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Result); }));
  std::set<std::string> names;
  for (const ScorePlayer& each : screen.match->results) names.insert(each.name);
  // An has danced but is gone, so she mustn't be listed; Lan has danced and is there again, now to
  // watch. A set is used because the order of the results doesn't matter here.
  EXPECT_EQ(names, (std::set<std::string>{"Lan", "Minh"}));
}

TEST_F(DisturbedMatch, whoComesLateSeesWhoDancesWithoutAPartner) {
  enterMinh(Base::GIRL);
  // open() and a later goIn() instead of meet(): the match has to be running before she enters the
  // room.
  open({kLongSong, Dance::STYLE_4K, 0, Dance::MODE_COUPLE});
  join("An", Base::BOY), join("Binh", Base::BOY);
  // Two girls and two boys make two couples. When Hoa goes after all have loaded, one boy is left
  // without a partner.
  Guest& gone = join("Hoa", Base::GIRL);
  minhs.doStart();
  minh.wait(Cmd::START_DANCE);
  minhs.doLoaded(1);
  for (Guest& each : others) each.dances.doLoaded(1);
  gone.session.close();
  goIn();
  expect("wait 20 screen=DanceScr");
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Playing); }));
  expect("step 5");
  const std::string row = "/Canvas/PanelOut/DanceScr/TopBtn/ScoreScrollView/Content/Row 1/";
  // The rows count from 0, so this is the second couple. Binh keeps his row, and the name beside
  // him is hidden instead of showing someone who has left.
  EXPECT_EQ(expect("text " + row + "Name1"), "Binh");
  EXPECT_EQ(expect("active " + row + "Name2"), "false");
}

// The match may go on already, and begin for her within a second.
TEST_F(DisturbedMatch, whoComesLateSeesAtOnceWhoIsInWhichTeam) {
  enterMinh();
  open({kLongSong, Dance::STYLE_4K, 0, Dance::MODE_GROUP});
  minhs.changeStatusDance(true, 1);
  // The commas keep the order of joining, and the id is that of Chi, who comes last.
  const int32_t last = (join("An", Base::BOY, 1), join("Binh", Base::BOY, 2), join("Chi", Base::GIRL, 2)).id;
  goIn();
  // The bodies are complete when the last one who joined has hers; before that, everybody() could
  // still be short of someone.
  waitFor("all bodies", [last] {
    const Mirel* const who = Load::gI().getMirel(last);
    return who && who->gameObj && WaitingRoomScr::gI().IsCurrent();
  });
  std::map<int32_t, int> teams;
  for (const Mirel* const each : Load::gI().everybody()) ++teams[each->team];
  // Teams 1 and 2, as they are sent, are counted from 0 here: Minh and An are in 0, Binh and Chi
  // in 1. The one without a team, -1, is Lan herself.
  EXPECT_EQ(teams, (std::map<int32_t, int>{{-1, 1}, {0, 2}, {1, 2}}));
}

TEST_F(DisturbedMatch, theLastOneLeftStillGetsHisResult) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_COUPLE);
  // Both references are used long after the second join(), so join() must not move the guests who
  // are already there.
  Guest &boy = join("An", Base::BOY), &girl = join("Hoa", Base::GIRL);
  // The three others leave one by one, each at another stage: the boy in the intro, the girl while
  // partners are invited, and Minh after the last step with keys. She must come through each of
  // these and still get her result.
  start(Stage::Intro);
  boy.session.close();
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Inviting); }));
  girl.session.close();
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Playing); }));
  // She goes on pressing until the last step that has keys, so her part is nearly done when the
  // last other dancer goes.
  ASSERT_TRUE(runUntil([this] { return press(), screen.match->schedule.curAniPlayer == lastWithKeys(); }));
  minh.session.close();
  EXPECT_TRUE(danceUntilTheEnd([] { return driver().state("dialog") == "ScoreScreenPopUp"; }));
  EXPECT_EQ(driver().state("screen"), "WaitingRoomScr");
}

TEST_F(DisturbedMatch, nothingIsLeftOfAMatchThatWasCutOff) {
  // Taken once, before any match. Each round is compared with this same state, so something left
  // by an early round can't be mistaken for normal later.
  const auto before = worn();
  enterMinh(Base::GIRL);
  for (const Stage stage : {Stage::Loading, Stage::Intro, Stage::Inviting, Stage::Playing, Stage::Over}) {
    open({kShortSong, Dance::STYLE_4K, 0, Dance::MODE_COUPLE});
    goIn();
    isInRoom();
    expect("step 100");
    // Loading is the stage in which agree() leaves her; the later stages are reached through
    // start().
    stage == Stage::Loading ? agree() : start(stage);
    loseConnection();
    EXPECT_FALSE(screen.match);
    EXPECT_EQ(worn(), before);
    // Names of objects that a match puts into the scene. One that is still found would go on
    // sounding or showing behind the next screen.
    for (const char* left : {"Game Music", "Audio", "Camera_Dance", "InTro", "LightChar", "DanceScr"})
      EXPECT_FALSE(scene().findByName(left)) << left << " in " << int(stage);
    // Minh ends his part and asks for the rooms again, so that he can open a new one in the next
    // round.
    minhs.doLoaded(2);
    minhs.getListRoom();
  }
}

TEST_F(DisturbedMatch, whatNobodyUnderstandsDisturbsNobody) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  start();
  // Gives a message straight to the handler, past the network, and then runs a frame, so that
  // anything bad it has left behind shows at once and not in a later test.
  const auto deliver = [](int8_t command, Bytes bytes) {
    Message message(command, std::move(bytes));
    guarded("a message", [&] { ParkMessageHandler::gI().onMessage(message); });
    loop().runFrame(false);
  };
  // The messages are broken in different ways: some name dancers who aren't in the match, others
  // end too early. FINISH_INFO, for one, promises 3 results but stops within the first id, and
  // LOADED_DANCE has 1 byte where an id needs 4.
  deliver(Cmd::STATE_DANCE, {0, 0, 0, 9});
  deliver(Cmd::STATE_DANCE, {0, 0, 0, 9, 3, 0, 99, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0});
  deliver(Cmd::STATE_DANCE, {0, 0, 3, 233, 3, 9, 99, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 9, 9, 0, 5, 1});
  deliver(Cmd::FINISH_INFO, {3, 0, 0});
  deliver(Cmd::COUBLE_DANCE, {2, 2, 0, 0, 0, 9, 0, 0, 0, 0, 0, 0, 0, 8, 0, 0, 0, 0});
  deliver(Cmd::COUBLE_DANCE, {1, 0});
  deliver(Cmd::START_DANCE, {0, 3, 0, 0});
  deliver(Cmd::LOADED_DANCE, {0});
  Message unasked(Cmd::THANH_TUU, {0, 0});  // they have a screen of their own
  // This one goes through the other handler, and it must not open anything over the dance.
  GlobalMessageHandler::gI().onMessage(unasked);
  EXPECT_TRUE(isIn(Stage::Playing));
  EXPECT_EQ(driver().state("screen"), "DanceScr");
  letOthersFinish();
  danceUntilTheEnd([] { return false; });
  EXPECT_EQ(driver().state("screen"), "WaitingRoomScr");
}

TEST_F(DisturbedMatch, withoutStageCameraRideAndMovesOneDancesAllTheSame) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  // Without answers to these two commands the files stay out, and the match waits in Loading. The
  // test itself then says which of them don't exist.
  server->command("ignore -15 -13");
  agree();
  minhs.doLoaded(1);
  expect("step 100");
  // Makes sure that the match really waits for the files; otherwise the calls below would come too
  // late to prove anything.
  ASSERT_TRUE(isIn(Stage::Loading));
  AssetManager& assets = AssetManager::gI();
  assets.notAvailable(int8_t(AssetKind::Scene), "100");
  assets.notAvailable(int8_t(AssetKind::Song), "8888");
  // The moves come from three places: the fixed ones, those of this match's map, and those for
  // winning and losing. One that is left out would keep the match waiting for a file that nobody
  // sends.
  std::vector<int16_t> clips{Dance::kIdle, Dance::kStumble, Dance::kWin, Dance::kLose};
  for (const AnimateClip& each : screen.match->map.listAni) clips.push_back(each.id);
  for (const auto* list : {&WinLose::gI().wins(false), &WinLose::gI().loses(false)})
    for (const auto& each : *list) clips.push_back(each.IDAnim);
  // Each move has a file for either prefix: an id of 12 stands for "b@12" and "g@12".
  for (const int16_t id : clips)
    for (const char* whose : {"b@", "g@"})
      assets.notAvailable(int8_t(AssetKind::Clip), whose + std::to_string(id));
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Playing); }));
  letOthersFinish();
  danceUntilTheEnd([] { return false; });
  EXPECT_EQ(driver().state("screen"), "WaitingRoomScr");
}

TEST_F(DisturbedMatch, whoeverLoadsInVainLeavesTheOthersToDance) {
  constexpr int32_t kEverybody = -1;
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  server->command("ignore -15");
  agree();
  minhs.doLoaded(1);
  // While the dancers load, LOADED_DANCE names the one who is through. The same command with -1
  // comes at the end, when nobody is waited for any more.
  EXPECT_EQ(minh.wait(Cmd::LOADED_DANCE).r.ReadInt(), minh.id);
  waitFor("his ring", [this] { return bool(screen.match->getMirelDance(minh.id)->tag.circleDance); });
  EXPECT_FALSE(Mirel::own()->tag.circleDance) << "all wait for him";
  Relay relay;
  Bytes rooms;
  // The list is held back but copied, so that the test can deliver it later. The copy is needed
  // because the relay hands over just a view of the bytes.
  relay.says[Cmd::GET_LIST_ROOM_DANCE] = [&](BytesView data) {
    rooms.assign(data.begin(), data.end());
    return Relay::Said{};
  };
  // Counts its own calls, hence mutable: on every 600th frame both downloaders ask for their
  // versions again, so that traffic goes on although the files don't come. It is true once the
  // match has been given up.
  const auto hasLeft = [this, frames = 0]() mutable {
    constexpr int kTenSeconds = 600;
    if (++frames % kTenSeconds == 0)  // only the files don't come, all else does
      for (DataDownloader* const each : {&DataDownloader::data(), &DataDownloader::music()})
        each->getVersionData();
    return !screen.match;
  };
  ASSERT_TRUE(runUntil(hasLeft));
  ASSERT_TRUE(runUntil([] { return InfoPopup::gI().isCurrent(); }))
      << "the list of rooms doesn't come, either";
  EXPECT_EQ(expect("text /Canvas/PanelPopup/InfoPopup/Bg/Info"), MyTT::yeucauthatbai);
  // The list comes after the popup has already complained. It must still open the rooms and take
  // the popup away.
  relay.tell(Cmd::GET_LIST_ROOM_DANCE, rooms);
  seeRooms();
  EXPECT_FALSE(InfoPopup::gI().objPopup->active()) << "it has come all the same";
  // Her leaving is what sets Minh free: the server now tells him that all are there.
  EXPECT_EQ(minh.wait(Cmd::LOADED_DANCE).r.ReadInt(), kEverybody);
}

TEST_F(DisturbedMatch, aNewerSongGoesOnWhereTheOldOneWas) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  start();
  // The song has to be well under way: a new one that began at 0 would fail the check for more
  // than 2 below.
  ASSERT_TRUE(runUntil([this] { return screen.match->songTime() > 2; }));
  // A Ref, not a plain pointer, since it turns empty when the old source is destroyed. That is how
  // the test knows that the song has been exchanged.
  const Ref<SoundSource> old = *screen.match->song();
  DataDownloader::music().Download(Cmd::DATA_TYPE_MUSIC, std::to_string(kShortSong));
  waitFor("the new song", [&] { return !old; });
  ASSERT_TRUE(screen.match->song());
  EXPECT_GT(screen.match->songTime(), 2);
  EXPECT_TRUE(screen.match->song()->playing());
}

TEST_F(DisturbedMatch, aNewerFileWithoutASongChangesNothing) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  start();
  ASSERT_TRUE(runUntil([this] { return screen.match->songTime() > 1; }));
  const std::string key = std::to_string(kShortSong), object = "<Object name=\"" + key + "\"/>";
  PackWriter pack;
  // A well-formed pack whose one object holds no song, stored under the key of the song that is
  // playing.
  pack.add(key + ".xml", Bytes(object.begin(), object.end()));
  Res::WriteData(key, int8_t(AssetKind::Song), pack.write());
  const SoundSource* const old = screen.match->song();
  screen.match->reloadMusic();
  // The useless file has to be removed from the store, or it would be found again at the next
  // loading.
  waitFor("its end", [&] { return !Res::CheckData(key, int8_t(AssetKind::Song)); });
  // The very same source must still be in use, not a new one with the same song.
  ASSERT_EQ(screen.match->song(), old);
  EXPECT_TRUE(old->playing());
  screen.clearAllData();
  EXPECT_FALSE(scene().findByName("Game Music"));
}

// While it grows dark for the match, another server says more.
TEST_F(DisturbedMatch, whoIsTakenElsewhereAsItBeginsDancesNowhere) {
  Relay relay;
  Bytes square;
  relay.says[Cmd::ME_JOIN_PARK] = [&](BytesView data) {
    // Keeps just the first square she joins; later messages of this kind pass through without
    // replacing it.
    if (square.empty()) square.assign(data.begin(), data.end());
    return Relay::Said{{Cmd::ME_JOIN_PARK, data}};
  };
  relay.says[Cmd::START_DANCE] = [&](BytesView data) {
    // Sends her back to the square right behind the start, so that both arrive while the screen
    // still fades. The later one must win, and no match may be left.
    return Relay::Said{{Cmd::START_DANCE, data}, {Cmd::ME_JOIN_PARK, square}};
  };
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  getReady();
  minhs.doStart();
  expect("wait 10 screen=GameScr");
  expect("step 100");
  EXPECT_EQ(driver().state("screen"), "GameScr");
  EXPECT_FALSE(screen.match);
}

TEST_F(DisturbedMatch, whoIsNeverToldThatAllAreThereCanGoOn) {
  Relay relay;
  // The relay holds this back from her alone. Minh still gets his, which is why he can wait for it
  // below.
  relay.says[Cmd::LOADED_DANCE] = [](BytesView) { return Relay::Said{}; };
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  // In the first round the end of the match is told although its beginning wasn't, and she must
  // still see the results. In the second nothing comes at all, and she needs a way out by herself.
  for (const bool isItsEndTold : {true, false}) {
    agree();
    waitFor("the others", [this] { return isIn(Stage::Waiting); });
    expect("key escape");
    expect("step 50");
    EXPECT_TRUE(isIn(Stage::Waiting)) << "they may still come";
    // The second round leaves the loop here, still waiting. After 2500 more steps the same key
    // that did nothing before takes her to the rooms.
    if (!isItsEndTold) break;
    minhs.doLoaded(1);
    minh.wait(Cmd::LOADED_DANCE);
    server->command("pass 3");
    letOthersFinish();
    server->command("pass 150");
    ASSERT_TRUE(runUntil([] { return driver().state("dialog") == "ScoreScreenPopUp"; }));
    expect("tap /Canvas/PanelDialog/ResultDialog/Bg/OKBtn");
    isInRoom();
    minhs.doLoaded(2);
    minh.confirm();
    expect("step 100");
  }
  expect("step 2500");
  expect("key escape");
  seeRooms();
}

TEST_F(DisturbedMatch, whoReadsTheResultsForLongWatchesTheNextDance) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  expect("tap " + kBox + "BtnGuest");
  Guest& an = join("An", Base::GIRL);
  // One whole start without her: Minh and An report that they are loaded, and the loop reads their
  // ids away until -1 tells that all are there. Used for both matches.
  const auto begin = [&] {
    constexpr int32_t kEverybody = -1;
    minhs.doStart();
    minh.wait(Cmd::START_DANCE);
    minhs.doLoaded(1), an.dances.doLoaded(1);
    while (minh.wait(Cmd::LOADED_DANCE).r.ReadInt() != kEverybody) continue;
  };
  begin();
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Playing); }));
  server->command("pass 60");
  letOthersFinish();
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Result); }));
  minhs.doLoaded(2), an.dances.doLoaded(2);
  an.confirm();
  server->command("pass 61");
  an.dances.doReady(true);
  an.confirm();
  begin();
  // She is still reading, so screen.match is the old match although the next one has begun. The
  // score must not move when Minh dances in the new one.
  const int32_t score = screen.match->scores.find(minh.id)->newScores;
  server->command("pass 30");
  minhs.doState(Dance::PERFECT, nextWithKeys(), {});
  minh.wait(Cmd::STATE_DANCE);
  expect("step 20");
  EXPECT_EQ(screen.match->scores.find(minh.id)->newScores, score) << "he dances again";
  // Closing the results is what lets her into the new match, which is already under way.
  expect("tap /Canvas/PanelDialog/ResultDialog/Bg/OKBtn");
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Playing); }));
}

}  // namespace
