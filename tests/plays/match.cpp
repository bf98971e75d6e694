// People dance to a song, from their room and back.
#include <set>

#include "client/base/myWriter.h"
#include "client/dance/FindRoomScreen.h"
#include "client/earlier/CommandPad.h"
#include "client/match/kinds.h"
#include "client/media/ARManager.h"
#include "client/net/Cmd_Message.h"
#include "client/net/ParkMessageHandler.h"
#include "client/pets/kinds.h"
#include "client/shell/TouchPad.h"
#include "client/ui/display/UIMessageServer.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "client/world/Load.h"
#include "client/world/Show.h"
#include "engine/animation/Animation.h"
#include "engine/render/Camera.h"
#include "engine/ui/Input.h"
#include "engine/ui/Rect.h"
#include "tests/plays/MatchPlay.h"
#include "tests/plays/Relay.h"

using namespace engine;
using Cmd = Cmd_Message;

namespace {

// Adds nothing of its own: meet, start, danceUntilTheEnd and the other helpers come from
// MatchPlay, and the name only groups the tests below.
struct Match : MatchPlay {};

TEST_F(Match, whoIsOnTheBeatWinsAndComesBack) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL, kLongSong);
  start();
  // The Ref is asserted before the wait, since the lambda there reads the figure's clips in every
  // round and would otherwise go through an empty one.
  const Ref<Mirel> other = screen.match->getMirelDance(minh.id);
  ASSERT_TRUE(other);
  minhs.doState(Dance::MISS, 1, {});
  waitFor("the stumble", [&] { return other->clips.GetAnimation()->isPlaying("1001"); });
  minhs.doState(Dance::MISS, lastWithKeys(), {});  // he has done all that he ever will

  // The purse is read before the dance, so that the check after it sees only what this one match
  // has paid.
  const int32_t coins = Canvas::gI().purse.money1;
  int32_t best = 0;
  int run = 0, petMoves = 0;
  // Counts the pet's moves asked of the server while the dance runs. The command is compared
  // first, so the first byte is read for PET messages only. The lambda refers to locals of this
  // test, which is why it is taken off again below.
  Session::Game().whenAsked = [&](const Message& request) {
    petMoves += request.command == Cmd::PET && request.getData()[0] == petKinds::Move && DanceScr::running();
  };
  // Score and longest run are sampled in every round, because neither can be read once the match
  // is gone. The sampling stands before the return, so it goes on whether or not the show has
  // begun.
  EXPECT_TRUE(danceUntilTheEnd([&] {
    best = screen.match->scores.scoreList.front().newScores;
    run = std::max(run, screen.match->countPerfect);
    return Show::now().isShowTime && screen.match->scores.scoreList.front().id == Mirel::own()->ID;
  })) << "no show time";
  EXPECT_GT(run, 10);
  Session::Game().whenAsked = nullptr;
  EXPECT_EQ(petMoves, 0) << "hidden, it stays where it is";
  // The division drops the remainder: a score of 1999 pays 99 coins, not 100.
  EXPECT_EQ(Canvas::gI().purse.money1, coins + best / 20);

  // The same score counts for the level in steps of 500, so 1999 gives 3. It is waited for and not
  // checked at once, since it need not come together with the coins.
  waitFor("the percent of a level", [&] { return Mirel::own()->myDancePercentLevel == best / 500; });

  EXPECT_EQ(driver().state("screen"), "WaitingRoomScr");
  EXPECT_FALSE(Show::now().isShowTime || Show::now().placesPeople);
  EXPECT_TRUE(CameraPlayer::gI()->enabledSelf());
  // These objects belong to the dance alone. One that is still found by its name would stay in the
  // scene behind the waiting room.
  for (const char* left : {"Game Music", "Audio", "Camera_Dance", "InTro", "LightChar", "DanceScr"})
    EXPECT_FALSE(scene().findByName(left)) << left;

  minhs.doLoaded(2);
  expect("step 100");
  start();
  // A second match is cut off in the middle. It has to clear itself and its music away just as one
  // that was danced to the end.
  dropConnection();
  EXPECT_FALSE(screen.match);
  EXPECT_FALSE(scene().findByName("Game Music"));
}

// All return at the same moment, and each is seen on the mark that his own client takes.
TEST_F(Match, backInTheRoomAllStandOnTheFirstMarks) {
  // The marks are 40 apart and isOn allows less than 1, so nobody can be taken for standing on a
  // neighbouring mark.
  constexpr Vec3 kFirst{0, 0, 10}, kSecond{-40, 0, 10}, kThird{40, 0, 10};
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  const auto isOn = [](int32_t id, Vec3 mark) {
    return glm::distance(Load::gI().getMirel(id)->GetPosition(), mark) < 1;
  };
  // Minh goes to the third mark before the dance. Finding him on the second one later then proves
  // that he was placed anew and did not merely stay where he was.
  minh.park.doMove(kThird, 0);
  waitFor("him on the third mark", [&] { return isOn(minh.id, kThird); });
  start();
  screen.backToRoom();
  // Checked without any wait: backToRoom itself has to put both of them on their marks before it
  // returns.
  EXPECT_TRUE(isOn(Mirel::own()->ID, kFirst));
  EXPECT_TRUE(isOn(minh.id, kSecond));
}

// One wrong key in each measure, and then the right ones at the speed of two thumbs.
TEST_F(Match, aSlipCostsNoMoreOnASlowLine) {
  constexpr int kBetween = 7, kMeasures = 5;  // frames, and measures for each line
  meet(Dance::STYLE_4K, 1, Dance::MODE_NORMAL, kLongSong);
  start();
  const DanceMatch& match = *screen.match;
  // The same dance goes on for the second delay, so the counters are begun anew for each line
  // while the match keeps running.
  for (const int delay : {0, 150}) {
    delayLine(delay);
    // danced begins at -1 because the first slip opens a measure and finishes none. It is 0 in the
    // first measure and 5 on entering the sixth, when five measures with a slip lie behind.
    int slipped = -1, frame = 0, danced = -1;
    ASSERT_TRUE(runUntil([&] {
      if (match.keys.isEntered()) press();  // on the beat
      const bool isTime = match.schedule.isKeyTime() && !match.keys.keyDance.empty();
      // Only every seventh frame types a key, about 0.12 seconds apart at 60 frames a second. The
      // first condition also stops the counting as soon as enough measures are danced.
      if (danced == kMeasures || ++frame % kBetween != 0 || !isTime) return danced == kMeasures;
      const int measure = match.schedule.curAniPlayer;
      // exchange stores the current measure and returns the one before. If they are equal, the
      // slip of this measure is already made and the right key follows; if not, a new measure has
      // begun and the wrong key comes first.
      if (std::exchange(slipped, measure) == measure)
        press();
      else if (++danced < kMeasures)
        screen.CommandAction(wanted(match) % 4 + 1, 0, 0, 99);
      return false;
    }));
    EXPECT_GE(match.countPerfect, kMeasures) << "so far away: " << delay;
  }
}

TEST_F(Match, bubblesArePoppedWithTwoThumbs) {
  meet(Dance::STYLE_BUBBLE, 2, Dance::MODE_NORMAL, kLongSong);
  start();
  // Bubbles count their height from the bottom, the press command from the top of a screen 1080
  // high. A bubble at y 300 is therefore pressed at 780.
  const auto finger = [this](const char* what, int number, Vec2 pixel) {
    expect(what + (" " + std::to_string(number) + " " + std::to_string(int(pixel.x)) + " " +
                   std::to_string(1080 - int(pixel.y))));
  };
  // With fewer than four bubbles the two fingers would hardly alternate, so the test waits for a
  // measure that has enough of them.
  const auto isOn = [this] { return screen.match->schedule.current()->listBubble.size() >= 4; };
  ASSERT_TRUE(runUntil([&] { return screen.match->schedule.current() && isOn(); }));
  // Number and clip are kept here because the schedule moves on while the bubbles are popped;
  // asking it again later could give the next measure.
  const int measure = screen.match->schedule.curAniPlayer;
  const AnimateClip& now = *screen.match->schedule.current();
  UIMessageServer::ticker()->setMessServer("Rain tonight");  // pushes the screen down
  for (size_t i = 0; i < now.listBubble.size(); ++i) {
    const BubbleInfo& bubble = now.listBubble[i];
    // Each bubble is pressed from 0.05 seconds before its time on. One due 0.8 seconds into a
    // measure that begins at 12 is touched in the first round at or after 12.75.
    ASSERT_TRUE(
        runUntil([&] { return screen.match->songTime() >= now.timebegin + bubble.timeStart - 0.05f; }));
    // Compares the drawn place with the one in the song's data. A notice that moves the picture
    // must not part the two, or the finger would miss what the player sees.
    const Vec3 shown = screen.goBubble->find("Bubble: " + std::to_string(bubble.ID))->position();
    EXPECT_LT(glm::distance(Vec2(shown), Vec2(bubble.x, bubble.y)), 1) << i;
    // The remainder gives the fingers 0, 1, 0, 1 and so on. Each is lifted before the next bubble,
    // so a number is free again when its turn comes.
    finger("press", int(i % 2), {bubble.x, bubble.y});
    finger("release", int(i % 2), {bubble.x, bubble.y});
    EXPECT_EQ(screen.match->bubbles.of(measure)[i].touchResult, Dance::PERFECT) << i;
  }
  ASSERT_TRUE(runUntil([&] { return screen.match->songTime() >= now.timeEnd() - 0.05f; }));
  // Popping alone does not close the measure: one more press at the finishing place, at its end,
  // is needed before the run counts all its bubbles.
  finger("press", 0, BubbleView::finishPlace());
  waitFor("the run of all bubbles", [&] { return screen.match->numCombo >= float(now.listBubble.size()); });
  EXPECT_EQ(screen.match->schedule.curAniPlayer, measure + 1);
}

TEST_F(Match, bubblesAreHeldAndSlid) {
  meet(Dance::STYLE_BUBBLE, 1, Dance::MODE_NORMAL, kLongSong);
  start();
  const auto finger = [this](const char* what, size_t number, Vec2 pixel) {
    expect(what + (" " + std::to_string(number) + " " + std::to_string(int(pixel.x)) + " " +
                   std::to_string(1080 - int(pixel.y))));
  };
  bool isHeld = false, isSlid = false;
  size_t down = 0;
  // Plays whatever is due in the current measure and tells whether both a hold and a slide have
  // been seen. It is called again and again, so it has to skip what is already done.
  const auto play = [&] {
    constexpr float kWay = 90, kEighth = 45;
    // Copied, because the wait for a held bubble lets the song run on inside this function, and
    // the schedule may reach the next measure meanwhile.
    const int measure = screen.match->schedule.curAniPlayer;
    if (!screen.match->map.has(measure)) return false;
    const AnimateClip& now = screen.match->map.listAni[size_t(measure)];
    for (size_t i = 0; i < now.listBubble.size(); ++i) {
      const BubbleInfo& bubble = now.listBubble[i];
      const Bubbles::State& state = screen.match->bubbles.of(measure)[i];
      const Vec2 middle(bubble.x, bubble.y);
      // Left out are bubbles that are judged, not yet drawn, already under a finger or due in more
      // than 0.05 seconds. The last ones get their turn in a later call.
      if (state.isJudged() || !state.isPaint || state.isHeld() ||
          screen.match->songTime() < now.timebegin + bubble.timeStart - 0.05f)
        continue;
      // The index serves as the finger's number, so bubbles of one measure that overlap in time
      // never share a finger.
      finger("press", i, middle);
      ++down;
      if (bubble.isHold()) {
        EXPECT_TRUE(state.isHeld());
        // The finger stays down until the game has judged the hold. Lifting it comes only
        // afterwards, in the branch below, so the result cannot stem from the release.
        EXPECT_TRUE(runUntil([&] { return state.isJudged(); }));
        EXPECT_EQ(state.touchResult, Dance::PERFECT);
        isHeld = true;
      }
      if (bubble.isSlide()) {
        // The direction counts eighths of a turn to the left, beginning at the top. 0 gives (0,
        // 1), straight up; 2 gives 90 degrees and (-1, 0), to the left; 6 points to the right.
        const float angle = glm::radians(kEighth * float(bubble.dir));
        const Vec2 end = middle + kWay * Vec2(-std::sin(angle), std::cos(angle));
        // The way has to be drawn before the finger is lifted, and the release happens at its end,
        // not back at the middle.
        finger("move", i, end);
        finger("release", i, end);
        EXPECT_EQ(state.touchResult, Dance::PERFECT);
        isSlid = true;
      } else {
        finger("release", i, middle);
      }
    }
    return isHeld && isSlid;
  };
  // Stops as soon as both kinds are done, or when the song is over. In the second case the next
  // line fails and prints how many bubbles were pressed at all.
  EXPECT_TRUE(runUntil([&] { return !isIn(Stage::Playing) || play(); }));
  EXPECT_TRUE(isHeld && isSlid) << down;
}

TEST_F(Match, keysAlsoComeFromTheEarlierPadAndTheSplitView) {
  CommandPad pad(screen);
  // The arrows lie around (200, 441), and y grows downwards. A point 198 away from there still
  // hits, as 243 and 398 do, while 242 and 399 are 199 away and give -1. The four diagonal points
  // fix which arrow wins where two of them meet.
  const struct {
    int x, y, command;
  } cases[] = {{200, 441, Dance::RIGHT},
               {200, 243, Dance::UP},
               {200, 242, -1},
               {398, 441, Dance::RIGHT},
               {399, 441, -1},
               {100, 441, Dance::LEFT},
               {200, 600, Dance::DOWN},
               {250, 391, Dance::RIGHT},
               {150, 391, Dance::UP},
               {150, 491, Dance::LEFT},
               {250, 491, Dance::RIGHT},
               {938, 441, Dance::ENTER},
               {1078, 341, Dance::RESET},
               {600, 100, -1}};
  for (const auto& [x, y, command] : cases)
    EXPECT_EQ(pad.SetMulTiTouchCmdButton(pad.cmdButton, x, y, 7), command) << x << ' ' << y;
  // The areas are laid out again after the scale has changed. The point at 243, just inside the
  // edge before, now lies outside.
  pad.curScaleButton = 0;
  pad.InitCmdButton();
  EXPECT_EQ(pad.SetMulTiTouchCmdButton(pad.cmdButton, 200, 243, 7), -1) << "it is smaller";

  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  start();
  const KeyRow& keys = screen.match->keys;
  // Two keys have to be open and none of them pressed, since the first is given through the split
  // view and the second through the pad.
  const auto isAsked = [&](size_t count) {
    return screen.match->schedule.isKeyTime() && keys.keyDance.size() >= count && keys.curPosKey == 0;
  };
  ASSERT_TRUE(runUntil([&] { return isAsked(2); }));
  screen.VRaction(wanted(*screen.match));
  EXPECT_EQ(keys.curPosKey, 1);

  // Asked again after the first key, because the wanted command has moved on. The same number then
  // picks both the pad's area and its pressed flag.
  const int next = wanted(*screen.match);
  const Command& area = pad.cmdButton[size_t(next)];
  // The pad is laid out on a height of 640 from the top, touches come in 1080 from the bottom. An
  // area at y 441 is touched at (640 - 441) * 1.6875, about 336.
  const float scale = 1080.f / 640;
  TouchPad::touches() = {{.pointerId = 3,
                          .position = Vec2(float(area.x), float(640 - area.y)) * scale,
                          .state = MyTouch::STATE_DOWN}};
  pad.GetMultiInput();
  EXPECT_EQ(keys.curPosKey, 2);
  EXPECT_TRUE(pad.indexCommand[size_t(next)]);
  // Lifting the finger clears the flag of its command. Without that the arrow would count as held
  // after the touch has ended.
  TouchPad::touches()[0].state = MyTouch::STATE_UP;
  pad.GetMultiInput();
  EXPECT_FALSE(pad.indexCommand[size_t(next)]);
  // The list of touches is shared by everything that asks TouchPad, so the finger set here must
  // not outlive the test.
  TouchPad::touches().clear();
}

TEST_F(Match, isDancedWithTheKeyboardAlone) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL, kLongSong);
  start();
  // The order follows the numbers of the commands from Dance::UP on, because the wanted command
  // minus UP is used as the index.
  constexpr Key kArrows[]{Key::Up, Key::Down, Key::Left, Key::Right};
  // Types at most one key at a time: while the input still has one pending, the match has not seen
  // it and would ask for the same arrow again. Space follows only when all arrows are in and the
  // measure's end is reached.
  const auto type = [&] {
    const DanceMatch& match = *screen.match;
    if (!isIn(Stage::Playing) || !match.schedule.isKeyTime() || input().pending()) return;
    if (match.keys.curPosKey < int(match.keys.keyDance.size()))
      input().key(kArrows[wanted(match) - Dance::UP]);
    else if (match.keys.isEntered() && match.songTime() >= match.schedule.current()->timeEnd())
      input().key(Key::Space);
  };
  int run = 0;
  EXPECT_TRUE(runUntil(
      [&] {
        // The match vanishes when the room comes back. This has to be looked at first, since
        // everything after it reads the match.
        if (!screen.match) return true;
        run = std::max(run, screen.match->countPerfect);
        letOthersFinish();
        type();
        return false;
      },
      20'000));
  EXPECT_GT(run, 10);
}

TEST_F(Match, canBeDancedOnAPrintedPicture) {
  meet(Dance::STYLE_4K, 1, Dance::MODE_NORMAL);
  start();
  const Object& eye = CameraPlayer::gI()->object();
  const auto before = screen.match->camera.typeCamera;
  // Camera type and parent are noted before the picture is found, as they are what has to be
  // restored when the view is closed.
  const Object* const hold = Mirel::own()->gameObj->parent();
  expect("open ARScreen");
  prepare("tracking", "found myImageTarget");
  expect("frame 30");
  EXPECT_EQ(eye.parent(), scene().find("/myARCamera"));
  for (const auto& dancer : screen.match->listDancer)
    EXPECT_EQ(dancer->gameObj->parent(), scene().find("/myImageTarget"));
  // The same command closes the view when it is open. Dancers go back under their former parent
  // and the camera to its former type.
  expect("open ARScreen");
  expect("frame 30");
  for (const auto& dancer : screen.match->listDancer) EXPECT_EQ(dancer->gameObj->parent(), hold);
  EXPECT_EQ(screen.match->camera.typeCamera, before);
  EXPECT_TRUE(Load::gI().mapObject->active());

  // It ends with the match, too.
  expect("open ARScreen");
  prepare("tracking", "found myImageTarget");
  expect("frame 30");
  dropConnection();
  EXPECT_FALSE(ARManager::gI().isLoadAR);
  // The dancers hang on the picture when the line breaks. The own figure has to survive that,
  // although the match and the view both end.
  EXPECT_TRUE(Mirel::own()->gameObj);
}

TEST_F(Match, theBetterTeamCheers) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_GROUP);
  expect("tap " + kBox + "BtnChangeTeam");
  waitFor("a team", [] { return Mirel::own()->team == 0; });
  // The last argument picks the side. An comes with 1 and cheers with the own team, whose index is
  // 0; Minh and Hoa come with 2 and share the losers' clip at the end.
  minhs.changeStatusDance(true, 2);
  const int32_t friendly = join("An", Base::BOY, 1).id, rival = join("Hoa", Base::GIRL, 2).id;
  start();
  EXPECT_EQ(screen.match->listDancer.front()->ID, minh.id) << "all see the host first, and not themselves";
  // A square window shows the least to the left and right. With a camera that stands still, every
  // dancer must keep 60 pixels from both edges, between 60 and 1020.
  window().resize(1080, 1080);
  screen.match->camera.SwitchCamera(DanceCamera::NOMOTIONCAMERA);
  for (const auto& each : screen.match->listDancer) {
    const float x = CameraPlayer::gI()->object().need<Camera>().toScreen(each->GetPosition()).x;
    EXPECT_TRUE(x > 60 && x < 1020) << each->name << " is cut off at " << x;
  }
  window().resize(1920, 1080);
  letOthersFinish();
  int32_t red = 0;
  bool goesOn = false;  // while the results are read
  EXPECT_TRUE(danceUntilTheEnd([&] {
    // The highest total is kept, so the check after the dance does not depend on the scores still
    // being there.
    red = std::max(red, screen.match->scores.total(0));
    const ClipState* const ending = Mirel::own()->clips.GetAnimation()->clip("117");
    // A normalized time above 1 means that the clip has run through once and is still going. Once
    // seen, the flag stays set.
    goesOn = goesOn || (isIn(Stage::Result) && ending && ending->normalizedTime() > 1);
    return isIn(Stage::Over) && plays(Mirel::own()->ID, "117") && plays(friendly, "1011") &&
           plays(rival, "1010") && plays(minh.id, "1010");
  }));
  EXPECT_GT(red, 500);
  EXPECT_TRUE(goesOn);
}

// Hands the client a message about pairs as if it had come from the server. The ids stand flat,
// partner beside partner, and the count is of people: two couples give 4.
static void hear(const std::vector<int32_t>& pairs) {
  myWriter told;
  told.writeByte(2);
  told.writeByte(int(pairs.size()));
  for (const int32_t id : pairs) {
    told.writeInt(id);
    told.writeInt(0);
  }
  Message change(Cmd::COUBLE_DANCE, Bytes(told.getData()));
  ParkMessageHandler::gI().onMessage(change);
}

TEST_F(Match, whoComesAfterTheChoiceDancesWithWhomHeWasGiven) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_COUPLE);
  const int32_t boy = join("An", Base::BOY).id, girl = join("Hoa", Base::GIRL).id;
  // Stopping in the intro lets the pairs arrive before the time for choosing has come.
  start(Stage::Intro);
  hear({Mirel::own()->ID, girl, boy, minh.id});
  // The first stage after the intro is the one that counts. Waiting for Playing itself would also
  // pass if the choice were opened and closed on the way.
  ASSERT_TRUE(runUntil([this] { return screen.match->phase > Stage::Intro; }));
  EXPECT_TRUE(isIn(Stage::Playing)) << "there is nobody left to choose";
  EXPECT_EQ(Mirel::own()->IDCouple, girl);
  const auto& kept = screen.match->myRecord.listCoupleInfo;
  // Asserted, because the next line reads the first entry. The message must be recorded exactly
  // once and with its order kept.
  ASSERT_EQ(kept.size(), 1u) << "a replay would show other pairs";
  EXPECT_EQ(kept[0].idCoupleChange, (std::vector{Mirel::own()->ID, girl, boy, minh.id}));
}

TEST_F(Match, pairsChangeDuringTheSong) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_COUPLE, kLongSong);
  const int32_t boy = join("An", Base::BOY).id, girl = join("Hoa", Base::GIRL).id, own = Mirel::own()->ID;
  // The clothes are noted before the flowers are added, to see that these are taken off again
  // after each choice.
  const auto before = worn();
  start(Stage::Inviting);
  EXPECT_EQ(worn().back(), 396) << "flowers";
  const auto hearPairs = [&] { hear({own, girl, boy, minh.id}); };
  hearPairs();
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Playing); }));
  EXPECT_EQ(Mirel::own()->IDCouple, girl);
  EXPECT_EQ(worn(), before);

  const auto isChoosing = [this] { return screen.match->couples.StateModeCouple == Couples::State_Invite; };
  // The comma lets every round press a key and then look, so the dance goes on until the second
  // choice opens.
  ASSERT_TRUE(runUntil([&] { return press(), isChoosing(); }));
  // The choice during the song is a state of the couples only; the match itself never leaves its
  // playing stage.
  EXPECT_TRUE(isIn(Stage::Playing));
  expect("step 5");
  EXPECT_EQ(expect("active /Canvas/PanelOut/DanceScr/4K"), "false") << "it would cover whom one chooses";
  const std::string rows = "text /Canvas/PanelOut/DanceScr/TopBtn/ScoreScrollView/Content/Row ";
  EXPECT_EQ(expect(rows + "0/Name1") + expect(rows + "0/Name2"), "LanHoa") << "the pairs of before";
  hearPairs();
  expect("step 5");
  EXPECT_FALSE(isChoosing()) << "once more, since others are a little ahead";
  EXPECT_EQ(Mirel::own()->IDCouple, girl);
  EXPECT_EQ(worn(), before);
  letOthersFinish();
  EXPECT_TRUE(danceUntilTheEnd([&] { return screen.match->couples.placeOf(own) == 0; }));
}

TEST_F(Match, ofManyOneSeesTheFirstOnesAndOneself) {
  constexpr int kOthers = 14;
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL, kLongSong);
  start();
  auto& all = screen.match->scores.scoreList;
  // Fills the list up to fifteen with guests who exist only here. Each id is the size of the list
  // after adding, so the ids differ among the guests.
  while (all.size() < kOthers + 1) {
    ScorePlayer& guest = all.emplace_back();
    guest.id = int32_t(all.size());
    guest.name = "Guest";
  }
  // With 0 against 100 for everybody else, the own entry sorts to the very end, where it would not
  // be shown by its rank alone.
  for (ScorePlayer& each : all) each.newScores = each.lastScores = each.id == Mirel::own()->ID ? 0 : 100;
  screen.match->scores.sort();
  expect("step 5");
  const std::string rows = "/Canvas/PanelOut/DanceScr/TopBtn/ScoreScrollView/Content/Row ";
  // Rows 0 to 4 hold the first five, row 5 the player, although fifteenth. There must be no
  // further row.
  expect("wait 2 text " + rows + "5/Name Lan");
  EXPECT_FALSE(screen.Content->find("Row 6"));

  Places places;
  // Fourteen empty entries come before the own figure, so it gets the fifteenth place. Placing has
  // to step over the empty ones.
  Places::Dancers dancers(kOthers);
  dancers.emplace_back(Mirel::own());
  places.setPos(dancers, Dance::MODE_NORMAL, {}, false);
  EXPECT_GT(Mirel::own()->GetPosition().z, places.at(10).z) << "behind others";
}

TEST_F(Match, theHardestLevelAsksInPictures) {
  meet(Dance::STYLE_4K, 2, Dance::MODE_NORMAL, kLongSong);
  start();
  letOthersFinish();
  int pictures = 0, checks = 0, models = 0;
  // Always answers false, so the whole dance is played. The sums count rounds in which something
  // was seen, not keys, and are only compared with zero.
  danceUntilTheEnd([&] {
    const KeyRow& keys = screen.match->keys;
    const int position = keys.curPosKey;
    if (size_t(position) < keys.keyDance.size()) {
      checks += keys.isCheck(position);
      pictures += keys.keyDance[size_t(position)] >= 1000;
    }
    models += scene().findByName("971") != nullptr;
    return false;
  });
  EXPECT_GT(pictures, 0);
  EXPECT_GT(checks, 0);
  EXPECT_GT(models, 0);
  EXPECT_FALSE(scene().findByName("971"));
}

// Some servers answer only what is wrong.
TEST_F(Match, whoMisreadsAPictureBeginsAnewInEachMeasure) {
  constexpr int kMeasures = 3;
  constexpr uint8_t kRight = 1, kWrong = 2;
  // Declared and given its answer before meet, so that it is in place when the first key is sent.
  Relay relay;
  // A right key, marked by its last byte, gets no answer at all, while a wrong one is sent back
  // unchanged. The client must therefore go on without waiting for a confirmation.
  relay.says[Cmd::KEY_DANCE] = [](BytesView data) {
    return data.back() == kRight ? Relay::Said{} : Relay::Said{{Cmd::KEY_DANCE, data}};
  };
  meet(Dance::STYLE_4K, 2, Dance::MODE_NORMAL, kLongSong);
  start();
  const KeyRow& keys = screen.match->keys;
  const int& measure = screen.match->schedule.curAniPlayer;
  ASSERT_TRUE(runUntil([&] {
    if (keys.curPosKey != 1) press();
    return keys.curPosKey == 1;
  }));
  // A late answer about the measure before arrives while one key of this one is done. It must not
  // throw that key away.
  relay.tell(Cmd::KEY_DANCE, Bytes{keyKinds::Pressed, 0, uint8_t(measure - 1), 0, kWrong});
  EXPECT_EQ(keys.curPosKey, 1) << "that was in the measure before";

  std::set<int> misread, begun;
  ASSERT_TRUE(runUntil([&] {
    const auto position = size_t(keys.curPosKey);
    const bool isPicture = position < keys.keyDance.size() && KeyRow::isAnyKey(keys.keyDance[position]);
    // After a slip nothing is typed until the row stands at its beginning again, and then the
    // measure is noted as begun anew. From there on the last branch presses the right keys.
    if (misread.contains(measure) && !begun.contains(measure)) {
      if (position == 0) begun.insert(measure);
    } else if (isPicture && screen.match->schedule.isKeyTime() && misread.insert(measure).second) {
      screen.CommandAction(wanted(*screen.match) % 4 + 1, 0, 0, 99);
    } else {
      press();
    }
    // More than three, so four measures have a slip. The last may still be unanswered when the
    // loop stops, which is why only three fresh beginnings are asked for.
    return misread.size() > kMeasures;
  }));
  EXPECT_GE(begun.size(), size_t(kMeasures));
}

TEST_F(Match, whoeverChatsIsCalledToTheResult) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  start();
  expect("tap /Canvas/PanelOut/DanceScr/TopBtn/Right/BtnChat");
  expect("type What a song!");
  expect("submit");
  EXPECT_EQ(minh.wait(Cmd::CHAT_PARK).r.ReadInt(), Mirel::own()->ID);
  expect("tap /Canvas/PanelOut/DanceScr/TopBtn/Right/BtnMsg");
  expect("wait 5 screen=ChatScreen");
  letOthersFinish();
  // Minh's finish lets the match end while the chat is open. The result has to bring the dance
  // screen back by itself, without a tap.
  ASSERT_TRUE(runUntil([] { return driver().state("dialog") == "ScoreScreenPopUp"; }, 20'000));
  EXPECT_EQ(driver().state("screen"), "DanceScr");
  expect("key back");
  expect("wait 10 screen=WaitingRoomScr");
}

// What one dances is read at every moment, in a high window, too.
TEST_F(Match, noNoticeCoversTheArrowsOrTheBeat) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  start();
  const auto area = [](const std::string& path) {
    return scene().find("/Canvas/" + path)->rect()->onScreen();
  };
  // A wide and a high window, each with a short and a long text: the notice grows with its words
  // and the room beside it shrinks with the window.
  for (const Vec2 size : {Vec2(1280, 720), Vec2(600, 960)})
    for (const char* text : {"Hoa is here.", "New achievement: Hello world! Its reward waits in the menu."}) {
      window().resize(int(size.x), int(size.y));
      // Two frames let the layout follow the new size, and again the new text, before any area is
      // measured.
      expect("frame 2");
      addQuickMsgNow(text);
      expect("frame 2");
      const Area notice = area("PanelPopup/QuickMsgPopup/Bg");
      for (const char* part : {"Bg", "PowerBar"})
        EXPECT_TRUE(notice.shared(area("PanelOut/DanceScr/4K/ArrowBar/" + std::string(part))).empty())
            << part << " below " << text << " at " << size.x;
    }
}

TEST_F(Match, aBoyInvitesAGirlAndTheirHeartsCount) {
  meet(Dance::STYLE_4K, 1, Dance::MODE_COUPLE, kLongSong);
  WaitingRoomScr::gI().InfoCurRoom.DanceMode = Dance::MODE_NORMAL;  // only the start has to say it
  start(Stage::Inviting);
  expect("step 20");
  expect("tap /Canvas/PanelOut/DanceScr/InviteButtonHolder/invite_0");
  waitFor("his way to her", [this] { return screen.match->couples.posChar[0] == Vec3(-20, 0, 0); });
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Playing); }));
  EXPECT_EQ(Mirel::own()->IDCouple, minh.id);
  minhs.doState(Dance::PERFECT, lastWithKeys(), {});
  std::map<Stage, bool> isShown;
  danceUntilTheEnd([&] {
    const Object* const heart = scene().findByName("heartCouple");
    // Stores and returns the same value. The entry is overwritten in each round, so a stage keeps
    // what was true in its last one.
    return isShown[screen.match->phase] = heart && heart->active() && screen.match->couples.hearts(0) > 5;
  });
  EXPECT_TRUE(isShown[Stage::Playing]);
  EXPECT_FALSE(isShown[Stage::Over]);
}

TEST_F(Match, whoeverWaitsReadsWhyItDoesNotBegin) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_COUPLE);
  // Three dancers cannot be split into couples, so the start has to be refused with the reason in
  // words.
  join("An", Base::BOY);
  getReady();
  minhs.doStart();
  expect(
      "wait 10 text /Canvas/PanelPopup/QuickMsgPopup/Bg/Content Dancing in pairs needs as many boys as "
      "girls.");
}

// He is the best one, but his partner does nothing.
TEST_F(Match, partnersStandTogetherInTheResult) {
  meet(Dance::STYLE_4K, 0, Dance::MODE_COUPLE);
  Guest &boy = join("An", Base::BOY), &girl = join("Hoa", Base::GIRL);
  start();
  // Begins the search one measure later, so the girl's two results belong to different measures.
  const int first = nextWithKeys(), second = nextWithKeys(first + 1);
  boy.dances.doState(Dance::GOOD, first, {});
  for (const int measure : {first, second}) girl.dances.doState(Dance::PERFECT, measure, {});
  letOthersFinish();
  const std::string rows = "text /Canvas/PanelDialog/ResultDialog/Bg/ScrollViewRecord/Content/Record ";
  std::string seen, hearts;
  danceUntilTheEnd([&] {
    // The second condition keeps the first reading. Otherwise every further round with the dialog
    // open would append the rows again.
    if (driver().state("dialog") != "ScoreScreenPopUp" || !seen.empty()) return false;
    hearts = std::to_string(screen.match->results[0].numPerfect);
    for (const char* row : {"0", "1"})
      for (const char* what : {"/Name1", "/Name2", "/Heart"}) seen += expect(rows + row + what) + " ";
    return true;
  });
  // An and Hoa get 2 for her two perfect measures; his good one adds none. Each text is followed
  // by a space, hence the one at the end.
  EXPECT_EQ(seen, "Lan Minh " + hearts + " An Hoa 2 ");
}

TEST_F(Match, whoeverComesLateWatches) {
  enterMinh();
  // Minh starts and loads alone before the player goes in, so the match is already under way when
  // he arrives.
  open({1, Dance::STYLE_4K, 0, Dance::MODE_NORMAL});
  minhs.doStart();
  minh.wait(Cmd::START_DANCE);
  minhs.doLoaded(1);
  minh.wait(Cmd::LOADED_DANCE);
  goIn();
  expect("wait 20 screen=DanceScr");
  ASSERT_TRUE(runUntil([this] { return isIn(Stage::Playing); }));
  EXPECT_FALSE(screen.match->isPlay);
  EXPECT_TRUE(screen.match->getMirelDance(minh.id)->tag.circleDance) << "he has loaded long ago";
  // A result for measure 12 says that the others have finished it. The watcher should then leap to
  // where measure 13 begins.
  minhs.doState(Dance::PERFECT, 12, {});
  const float place = screen.match->map.listAni[13].timebegin;
  // Makes sure that the place is still far off. Otherwise the song could reach it by simply
  // running on, and the wait below would prove nothing.
  ASSERT_LT(screen.match->songTime(), place / 2);
  ASSERT_TRUE(runUntil([&] { return screen.match->songTime() >= place; }, 200)) << "the place in the song";
  ASSERT_TRUE(runUntil([&] { return screen.match->songTime() >= place + 1; }, 200)) << "it goes on there";
  // Less than two seconds past the place: the song leaps once and then runs at its usual pace.
  EXPECT_LT(screen.match->songTime(), place + 2);
  expect("tap /Canvas/PanelOut/DanceScr/TopBtn/BtnBack");
  expect("wait 10 screen=FindRoomScreen");
  EXPECT_FALSE(screen.match);
}

}  // namespace
