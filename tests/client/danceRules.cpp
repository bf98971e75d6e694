// What counts in a match: the beat, the keys and the points.
#include <gtest/gtest.h>

#include <functional>

#include "client/base/myWriter.h"
#include "client/match/Bubbles.h"
#include "client/match/Couples.h"
#include "client/match/KeyRow.h"
#include "client/match/Places.h"
#include "client/match/ReadData.h"
#include "client/match/Schedule.h"
#include "client/match/Scores.h"
#include "client/match/judging.h"
#include "tests/client/bytes.h"

using enum Dance::Result;

namespace {

constexpr float kTempo = 0.5f;  // 120 beats a minute

// Six measures of four beats. The count-in is in the second one, keys are in the next three.
BeatMap example(int style = Dance::STYLE_4K) {
  const Bytes file = bytesOf(
      "06000000 00 0000F042 0000803F 01000000 01000000 0300 00"
      "E803 00 04  E803 00 04  6F00 02 04  7000 02 04  7100 02 04  E803 00 04");
  // The keys come in a stream of their own: for each measure a count byte, then that many shorts.
  // Measures 2 to 4 get the count 2 and the keys 1 and 4, the others a bare 0.
  myWriter rest;
  rest.writeShort(0);
  for (int measure = 0; measure < 6; ++measure) {
    const bool hasKeys = measure >= 2 && measure <= 4;
    rest.writeByte(int8_t(hasKeys ? 2 : 0));
    for (const int16_t key : {1, 4})
      if (hasKeys) rest.writeShort(key);
  }
  myReader in{BytesView(rest.getData())};
  return ReadData::Loading(file, in, style, {1920, 1080});
}

// The measure begins at 20 and lasts 2, so the beat to hit is at 22. For keys the distance counts
// on both sides: 0.0625 s late, an eighth of a beat, is still PERFECT and 0.07 is GOOD; 0.12 s
// early is GOOD and 0.13 is BAD. Bubbles only climb with time, from MISS at 21.3 over BAD and GOOD
// to PERFECT at 21.76, and stay there until the result is closed at 22.25.
TEST(DanceRules, finishKeysCountByTheirDistanceToTheBeat) {
  const AnimateClip measure = [] {
    AnimateClip clip;
    clip.timebegin = 20;
    clip.resultLength = 2;
    return clip;
  }();
  const struct {
    float time;
    int key, bubble;
  } cases[] = {{20.4f, NORESULT, NORESULT},  {20.51f, MISS, MISS},         {21.3f, MISS, MISS},
               {21.38f, MISS, BAD},          {21.6f, MISS, BAD},           {21.63f, MISS, GOOD},
               {21.76f, MISS, PERFECT},      {21.82f, BAD, PERFECT},       {21.87f, BAD, PERFECT},
               {21.88f, GOOD, PERFECT},      {21.93f, GOOD, PERFECT},      {21.94f, PERFECT, PERFECT},
               {22.0625f, PERFECT, PERFECT}, {22.07f, GOOD, PERFECT},      {22.13f, BAD, PERFECT},
               {22.2f, MISS, PERFECT},       {22.25f, NORESULT, NORESULT}, {22.3f, NORESULT, NORESULT}};
  for (const auto& [time, key, bubble] : cases) {
    EXPECT_EQ(judgeFinishKey(measure, kTempo, time), key) << time;
    EXPECT_EQ(judgeFinishBubble(measure, kTempo, time), bubble) << time;
  }
}

// However many come to a wedding.
TEST(DanceRules, nobodyDancesInsideAnother) {
  constexpr float kBody = 12;
  for (const int mode : {Dance::MODE_NORMAL, Dance::MODE_COUPLE, Dance::MODE_GROUP})
    for (const bool isInviting : {false, true})
      for (const size_t count : {6u, 10u, 16u, 40u}) {
        Places places;
        places.setPos(Places::Dancers(count), mode, std::vector<int32_t>(count), isInviting);
        // With b below a, each pair of dancers is measured once and nobody against himself.
        for (size_t a = 0; a < count; ++a)
          for (size_t b = 0; b < a; ++b)
            EXPECT_GT(glm::distance(places.at(a), places.at(b)), kBody)
                << a << " and " << b << " of " << count << " in mode " << mode;
      }
}

// A measure is four beats of 0.5 s, so six of them take 12 s. They start at 1.2 and the schedule
// is over at 13.2. One move and one change are expected in each measure, always two seconds apart,
// and the count-in gives four cues half a second apart from 3.2 on.
TEST(DanceRules, measuresFollowTheSong) {
  const BeatMap map = example();
  Schedule schedule(map, Dance::STYLE_4K, false);
  using Count = Schedule::Count;
  std::vector<float> moves, changes, cues;
  for (int step = 0; !schedule.isOver(); ++step) {
    schedule.musicTime = float(step) * 0.02f;
    schedule.advance(0.02f, true);
    // The comma keeps both halves under the if. The test itself moves curAniNPC on and calls
    // change() below, as the schedule only reports what is due.
    if (schedule.isMoveDue()) moves.push_back(schedule.musicTime), ++schedule.curAniNPC;
    if (schedule.isChangeDue()) changes.push_back(schedule.musicTime), schedule.change();
    if (schedule.countIn().what != Count::Nothing) cues.push_back(schedule.musicTime);
  }
  // ASSERT_EQ leaves only this lambda, which must return void for it, and so keeps the loop from
  // indexing past the shorter list. The tolerance of 0.03 is a little more than one step of 0.02.
  const auto expectNear = [](const std::vector<float>& times, const std::vector<float>& wanted) {
    ASSERT_EQ(times.size(), wanted.size());
    for (size_t i = 0; i < times.size(); ++i) EXPECT_NEAR(times[i], wanted[i], 0.03f) << i;
  };
  expectNear(moves, {1.22f, 3.22f, 5.22f, 7.22f, 9.22f, 11.22f});
  expectNear(changes, {1.45f, 3.45f, 5.45f, 7.45f, 9.45f, 11.45f});
  expectNear(cues, {1.2f, 3.2f, 3.7f, 4.2f, 4.7f, 5.2f, 5.7f});
  EXPECT_NEAR(schedule.musicTime, 13.2f, 0.03f);
}

TEST(DanceRules, theClockRunsOnWhenTheSongStandsStill) {
  const BeatMap map = example();
  Schedule schedule(map, Dance::STYLE_4K, false);
  // The first advance takes over the song's time as it is. After that the song jumps back to 4,
  // but the clock goes on from 5 by the time passed.
  schedule.musicTime = 5;
  schedule.advance(0.02f, true);
  EXPECT_EQ(schedule.subTimeAnim, 5);
  schedule.musicTime = 4;
  schedule.advance(0.02f, true);
  EXPECT_GT(schedule.subTimeAnim, 5) << "never back";
  EXPECT_FALSE(schedule.takesResult()) << "less than two beats since the beginning";
  // 60 steps of 0.02 are 1.2 s, more than the two beats of 0.5 s that have to pass. The song is
  // reported as not playing here, and the clock still runs.
  for (int i = 0; i < 60; ++i) schedule.advance(0.02f, false);
  EXPECT_TRUE(schedule.takesResult());
  // A result is taken once: the second call, with no time passed between, gets no.
  EXPECT_FALSE(schedule.takesResult());
}

TEST(DanceRules, keysAreEnteredInTheirOrder) {
  AnimateClip measure;
  measure.keyboard = {9, 1, 6, 12, 15, 1000};
  measure.numberOfKey = 6;
  KeyRow row;
  row.begin(&measure);
  EXPECT_EQ(row.curPosKey, 1) << "the first one is passed over";
  EXPECT_TRUE(row.press(Dance::UP));
  EXPECT_TRUE(row.press(Dance::DOWN));
  // DOWN takes the 6, and the 12 behind it needs no press, like the 9 at the front. So the second
  // press moves the position from 2 to 4.
  EXPECT_EQ(row.curPosKey, 4);
  EXPECT_FALSE(row.press(Dance::UP)) << "a covered LEFT";
  EXPECT_EQ(row.curPosKey, 1) << "from the beginning";
  // From 1 again: UP takes the 1, DOWN the 6 and passes over the 12, LEFT takes the 15 and RIGHT
  // the 1000. The row is then full, and a further press is refused.
  for (const int key : {Dance::UP, Dance::DOWN, Dance::LEFT, Dance::RIGHT}) EXPECT_TRUE(row.press(key));
  EXPECT_TRUE(row.isEntered());
  EXPECT_FALSE(row.press(Dance::UP));
}

// On a slow line, the answers to the first presses come when the last ones are long done.
TEST(DanceRules, verdictsBelongToPressesHoweverLateTheyCome) {
  // These are the server's verdicts. KeyRow::kRight, used further down, is something else: the
  // mark added to a key in keyPressCur.
  constexpr int kRight = 1, kWrong = 2, kPicture = 1001;
  struct Press {
    int key, verdict;
  };
  AnimateClip measure;
  // The second key is a picture, so the client can't judge a press there by itself. In "one slip"
  // the 4 at position 2 is wrong and leads back to 0, and the three right presses after it end at
  // 3.
  measure.keyboard = {1, kPicture, 2, 3};
  const struct {
    const char* what;
    std::vector<Press> presses;
    int end;  // where the player is after them, and after all answers
  } cases[] = {
      {"all right", {{1, kRight}, {1, kRight}, {2, kRight}, {3, kRight}}, 4},
      {"one slip", {{1, kRight}, {1, kRight}, {4, kWrong}, {1, kRight}, {1, kRight}, {2, kRight}}, 3},
      {"slips at once", {{2, kWrong}, {3, kWrong}, {1, kRight}}, 1},
  };
  for (const auto& [what, presses, end] : cases) {
    // Each case is played with every delay, from answers that come at once to answers that all
    // come after the last press. The outcome has to be the same.
    for (size_t late = 0; late <= presses.size(); ++late) {
      SCOPED_TRACE(what + (", answers late by " + std::to_string(late)));
      KeyRow row;
      row.begin(&measure);
      std::vector<std::pair<int, int>> answers;
      size_t told = 0;
      for (const auto& [key, verdict] : presses) {
        // The position must be noted before press() changes it, because an answer names the place
        // where the key was pressed.
        answers.emplace_back(row.curPosKey, verdict);
        row.press(key);
        // With late = 2, the answer to the first press is told after the third one.
        for (; told + late < answers.size(); ++told) row.onVerdict(answers[told].first, answers[told].second);
      }
      for (; told < answers.size(); ++told) row.onVerdict(answers[told].first, answers[told].second);
      EXPECT_EQ(row.curPosKey, end);
      // At the picture the row keeps the key that was pressed, 1, and not the picture's 1001.
      for (size_t i = 0; i < size_t(end); ++i)
        EXPECT_EQ(row.keyPressCur[i], (i == 1 ? 1 : measure.keyboard[i]) + KeyRow::kRight) << "key " << i;
    }
  }

  KeyRow row;
  row.begin(&measure);
  // 1 fits, 4 is taken on trust at the picture and 2 fits, so the row stands at 3 until the
  // verdict on position 1 sends it back to 0.
  for (const int key : {1, 4, 2}) row.press(key);
  row.onVerdict(0, kRight);
  row.onVerdict(1, kWrong);
  EXPECT_EQ(row.curPosKey, 0) << "only the server knows what the picture wants";
  // This answer belongs to a press from before the fall and must not mark the fresh row. Position
  // 40 lies outside the four keys and has to be ignored.
  row.onVerdict(2, kRight);
  row.onVerdict(40, kWrong);
  EXPECT_EQ(row.keyPressCur, std::vector<int16_t>(4));
}

// The server may keep silent about right keys. A wrong verdict for position 3 must then count for
// the latest press there, although an earlier press at the same place was never answered. Each
// case begins a second round in another way.
TEST(DanceRules, aVerdictMayOnlyComeForWrongKeys) {
  constexpr int kWrong = 2, kPicture = 1001;
  AnimateClip measure;
  measure.keyboard = {1, kPicture, 2, kPicture};
  KeyRow row;
  const struct {
    const char* before;
    std::function<void()> happens;
  } cases[] = {{"the measure before was right", [&] { row.begin(&measure); }},
               {"the player began anew", [&] { row.restart(); }},
               {"the server has sent him back", [&] { row.onVerdict(1, kWrong); }}};
  for (const auto& [before, happens] : cases) {
    row.begin(&measure);
    for (const int key : {1, 1, 2, 1}) row.press(key);
    happens();
    for (const int key : {1, 1, 2, 4}) row.press(key);
    // The only verdict of the second round. If the row still waited for the answer to the first
    // round's press at 3, this one would be used up by it and the position would stay at the end.
    row.onVerdict(3, kWrong);
    EXPECT_EQ(row.curPosKey, 0) << before;
  }
}

TEST(DanceRules, aMeasureCanAskWhetherAPersonPlays) {
  AnimateClip measure;
  measure.keyboard = {1, 2};
  measure.numberOfKey = 2;
  measure.cap_ID = 3;
  KeyRow row;
  row.begin(&measure);
  row.press(Dance::UP);
  EXPECT_TRUE(row.isLeftToCheck());
  // With cap_ID set, the last key isn't judged in the client, so the press is accepted here and
  // the verdict is left to come.
  EXPECT_TRUE(row.press(Dance::RIGHT)) << "any answer goes to the server";
}

TEST(DanceRules, theSplitViewForgivesWrongKeys) {
  AnimateClip measure;
  measure.keyboard = {1, 2};
  KeyRow row;
  row.begin(&measure);
  row.press(Dance::UP, true);
  // The press is refused, but the position stays at 1. Without the second argument a wrong key
  // leads back to the beginning.
  EXPECT_FALSE(row.press(Dance::LEFT, true));
  EXPECT_EQ(row.curPosKey, 1);
}

// A finger comes to a bubble that is due 10 seconds after the beginning, and perhaps slides or leaves.
TEST(DanceRules, eachKindOfBubbleWantsAnotherTouch) {
  using enum BubbleInfo::Kind;
  using enum Bubbles::Finger;
  constexpr int kNone = Bubbles::kNoDirection, kLeft = 2, kUp = 0, kAny = 1000;
  // Events without a finger belong to finger 0, so the one case with finger 1 shows that a slide
  // has to be made by the finger that came down.
  struct Event {
    float time;
    Bubbles::Finger what;
    int dir = kNone, finger = 0;
  };
  const struct {
    const char* what;
    BubbleInfo::Kind kind;
    int dir;
    std::vector<Event> events;
    int result;
  } cases[] = {
      {"touched on the beat", Type_Touch, 0, {{10.1f, Down}}, PERFECT},
      {"a bit early", Type_Touch, 0, {{9.7f, Down}}, GOOD},
      {"early", Type_Touch, 0, {{9.5f, Down}}, BAD},
      {"much too early", Type_Touch, 0, {{9.3f, Down}}, MISS},
      {"before it is seen", Type_Touch, 0, {{9.1f, Down}, {10, Down}}, PERFECT},
      {"too late", Type_Touch, 0, {{10.2f, Down}}, MISS},
      {"held to the end", Type_Hold, 0, {{9.7f, Down}, {10.6f, Up}}, GOOD},
      {"let go", Type_Hold, 0, {{10, Down}, {10.3f, Up}}, MISS},
      {"held too early", Type_Hold, 0, {{9.3f, Down}}, MISS},
      {"slid its way", Type_Slide, kLeft, {{10, Down}, {10.2f, Drag, kLeft}}, PERFECT},
      {"slid by a flick", Type_Slide, kLeft, {{10, Down}, {10.1f, Up, kLeft}}, PERFECT},
      {"slid another way", Type_Slide, kLeft, {{10, Down}, {10.2f, Drag, kUp}}, MISS},
      {"slid any way", Type_Slide, kAny, {{10, Down}, {10.2f, Drag, 5}}, PERFECT},
      {"touched, not slid", Type_SlideBack, kLeft, {{10, Down}, {10.1f, Up}}, MISS},
      {"slid too late", Type_Slide, kLeft, {{10, Down}, {10.6f, Drag, kLeft}}, MISS},
      {"slid by another finger", Type_Slide, kLeft, {{10, Down}, {10.1f, Drag, kLeft, 1}}, MISS},
  };
  for (const auto& [what, kind, dir, events, wanted] : cases) {
    BeatMap map;
    map.tempo = kTempo;
    // The bubble sits in the middle one of three measures, which is why update() and
    // checkTouchBubble() are both called with 1.
    map.listAni.resize(3);
    // timeEnd is a length here: the bubble runs from 10 to 10.5. So a hold that ends at 10.6 is
    // complete and keeps the GOOD of its start at 9.7, while one let go at 10.3 is a MISS.
    map.listAni[1].listBubble = {
        {.type = kind, .timeStart = 10, .timeEnd = 0.5f, .dir = int16_t(dir), .x = 500, .y = 300}};
    Bubbles bubbles(map, 80);
    std::vector<int> results;
    bubbles.whenJudged = [&](const Bubbles::Judged& how) { results.push_back(how.result); };
    auto event = events.begin();
    // The steps go on past 10.5, so that a bubble left unfinished is judged as well. An event
    // comes at the first step that has reached its time, up to 0.02 s late, and no more than one
    // comes in a step.
    for (float time = 9; time < 11; time += 0.02f) {
      bubbles.update(1, time);
      if (event == events.end() || time < event->time) continue;
      // The finger is 50 off in x and 50 in y, about 71 away, which is less than the 80 given to
      // Bubbles, and so it hits.
      bubbles.checkTouchBubble(event->what, 1, 550, 250, event->dir, event->finger);
      ++event;
    }
    // Comparing whole lists also fails a bubble that is judged twice or not at all.
    EXPECT_EQ(results, std::vector{wanted}) << what;
  }
}

TEST(DanceRules, wordsFollowTheSong) {
  const lyricItem words = ReadData::GetLyric(bytesOf("02000000 0A00 1E00 024869 1900 2800 03596F75"));
  EXPECT_EQ(words.getDisplayInfo(1), "You");
  EXPECT_EQ(words.getDisplayInfo(2), "");
  // Two lines may overlap in time. Both are then shown, joined by a bar.
  EXPECT_EQ(words.getDisplayInfo(2.7f), "Hi | You");
  EXPECT_THROW(ReadData::GetLyric(bytesOf("09000000 0A00 1E00 00")), BadRecord);
}

TEST(DanceRules, scoresCountUpAndTeamsAddUp) {
  ScorePlayer rising;
  rising.newScores = 1000;
  std::vector<int> shown;
  // Each step adds a tenth of what is left, rounded down: 100, then 900 / 10 = 90, then 810 / 10 =
  // 81. At 897 only 103 are left, and the next step goes straight to 1000 instead of creeping on.
  for (int i = 0; i < 23; ++i) rising.approach(), shown.push_back(rising.lastScores);
  EXPECT_EQ(shown, (std::vector<int>{100, 190, 271, 343, 408, 467, 520, 568, 611, 649, 684, 715,
                                     743, 768, 791, 811, 829, 846, 861, 874, 886, 897, 1000}));
  rising.newScores = 400;
  rising.approach();
  EXPECT_EQ(rising.lastScores, 400) << "down at once";

  Scores scores;
  scores.scoreList.resize(4);
  // Team 0 has 300 + 200 = 500 and team 1 has 700. The dancer with team -1 adds his 50 to neither.
  const int points[] = {300, 700, 200, 50}, teams[] = {0, 1, 0, -1};
  for (size_t i = 0; i < 4; ++i)
    scores.scoreList[i].newScores = points[i], scores.scoreList[i].team = teams[i];
  scores.sort();
  EXPECT_EQ(scores.total(0), 500);
  EXPECT_TRUE(scores.isAhead(1));
  // This reaches the dancer with 700, as the total below shows. Both teams now have 500, but the
  // best of team 1 has 500 alone and the best of team 0 only 300.
  scores.find(0)->newScores = 500;
  EXPECT_EQ(scores.total(1), 500);
  EXPECT_TRUE(scores.isAhead(1)) << "the best single dancer decides a tie";
}

// In these cases one call to rank() exchanges two pairs at most: 100, 500, 300 becomes 500, 100,
// 300. The last case shows that a fourth pair keeps its place even with 900, while the first three
// are still ranked among themselves.
TEST(DanceRules, theBestPairComesToTheFront) {
  const struct {
    std::vector<int> before, after;  // points of the pairs, from the front
  } cases[] = {{{100, 300}, {300, 100}},           {{200, 200}, {200, 200}},
               {{100, 500, 300}, {500, 100, 300}}, {{500, 100, 300}, {500, 300, 100}},
               {{300, 100, 500}, {500, 100, 300}}, {{300, 200, 100}, {300, 200, 100}},
               {{1, 2, 3, 900}, {3, 2, 1, 900}}};
  for (const auto& [before, after] : cases) {
    std::vector<int32_t> dancers;
    Scores scores;
    for (size_t i = 0; i < 2 * before.size(); ++i) {
      dancers.push_back(int32_t(i) + 1);
      ScorePlayer& score = scores.scoreList.emplace_back();
      score.id = int32_t(i) + 1;
      // Neighbours in the list are a pair, with ids such as 1 and 2. All points go to the first of
      // them, so the pair's sum is the number in the table.
      score.newScores = i % 2 == 0 ? before[i / 2] : 0;
    }
    Couples couples(dancers);
    couples.dance(scores);
    couples.rank(scores, true);
    for (size_t pair = 0; pair < after.size(); ++pair) {
      const int32_t boy = couples.idCouple[2 * pair];
      EXPECT_EQ(scores.find(boy)->newScores, after[pair]) << pair;
      EXPECT_EQ(couples.partnerOf(boy), boy + 1);
    }
  }
}

TEST(DanceRules, whoeverIsInNoPairIsLeftOutOfTheRanking) {
  Scores scores;
  scores.scoreList.resize(6);
  for (int32_t i = 0; i < 6; ++i)
    scores.scoreList[size_t(i)].id = i + 1, scores.scoreList[size_t(i)].newScores = 10;
  Couples couples({1, 2, 3, 4, 5, 6});
  couples.dance(scores);
  // Only 1 and 2 are a pair from here on, with 10 + 10 = 20 points. Dancer 6 still has a score,
  // and his TeamCouple becomes the number of pairs, which no pair has as its index.
  couples.change({1, 2}, std::vector<int32_t>{0, 0}, scores);
  couples.rank(scores, true);
  EXPECT_EQ(scores.find(1)->ScoreCouple, 20);
  EXPECT_EQ(scores.find(6)->TeamCouple, couples.count()) << "behind the last pair";
  // With no pairs at all, rank() still has to get through the six scores.
  couples.change({}, {}, scores);
  couples.rank(scores, true);
  EXPECT_EQ(couples.count(), 0);

  Couples crowd({1, 2, 3, 4, 5, 6, 7, 8, 9, 10});  // at a wedding
  scores.scoreList.resize(10);
  // resize() keeps the first six entries with their ids, so only 7 to 10 need one.
  for (int32_t i = 6; i < 10; ++i) scores.scoreList[size_t(i)].id = i + 1;
  crowd.open(scores);
  EXPECT_TRUE(crowd.invite(9, 2, true, scores));
}

TEST(DanceRules, aGirlHasRoomForThreeWhoInviteHer) {
  Scores scores;
  scores.scoreList.resize(8);
  for (int32_t i = 0; i < 8; ++i) scores.scoreList[size_t(i)].id = i + 1;
  Couples couples({1, 2, 3, 4, 5, 6, 7, 8});
  // invite() takes effect only between open() and close().
  EXPECT_FALSE(couples.invite(1, 2, false, scores)) << "it is not the time";
  couples.open(scores);
  EXPECT_TRUE(couples.invite(1, 2, true, scores));
  EXPECT_EQ(couples.posChar[0], engine::Vec3(-20, 0, 0)) << "the player sets out at once";
  EXPECT_TRUE(couples.invite(3, 2, false, scores));
  EXPECT_TRUE(couples.invite(5, 2, false, scores));
  // The places beside her are taken by 1, 3 and 5. The next call fails for another reason: nobody
  // has the id 99.
  EXPECT_FALSE(couples.invite(7, 2, false, scores));
  EXPECT_FALSE(couples.invite(7, 99, false, scores));
  // Of the three who invited her, close() returns 3 and 5 but not 1, who came first.
  EXPECT_EQ(couples.close(), (std::vector<int32_t>{3, 5}));
  EXPECT_EQ(couples.posChar[2], engine::Vec3(-20, 0, 15));
}

TEST(DanceRules, badBeatMapsAreRefused) {
  // The keys come from the second reader, which is empty here. Only the last case gets far enough
  // to miss them; the others fail by the file itself.
  const auto read = [](const char* file) {
    myReader none;
    ReadData::Loading(bytesOf(file), none, Dance::STYLE_4K, {1920, 1080});
  };
  EXPECT_THROW(read(""), BadRecord);
  EXPECT_THROW(read("00000000 00 0000F042 00000000 00000000 00000000 00"), BadRecord) << "no measures";
  EXPECT_THROW(read("01000000 00 00000000 00000000 00000000 00000000 00 6F00 02 04"), BadRecord) << "no beat";
  EXPECT_THROW(read("FFFFFF7F 00 0000F042 00000000 00000000 00000000 00"), BadRecord) << "more than there is";
  EXPECT_THROW(read("01000000 00 0000F042 00000000 00000000 00000000 00 6F00 02 04"), BadRecord) << "no keys";
}

}  // namespace
