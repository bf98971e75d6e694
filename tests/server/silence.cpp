// Phones that sleep, or have lost the network: their lines are open, and nothing comes from them.
#include <algorithm>
#include <list>

#include "client/base/maps.h"
#include "client/dance/DanceService.h"
#include "client/home/FarmService.h"
#include "client/match/Dance.h"
#include "client/match/kinds.h"
#include "client/net/Cmd_Message.h"
#include "client/racing/RaceService.h"
#include "server/Server.h"
#include "tests/client/Device.h"
#include "tests/server/achievements.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;

namespace {

// Lets bots fall silent, lose their line and come back, and checks what the others are told
// meanwhile and what a later login brings. The console plays time and the network: "silence" makes
// a bot unheard for some seconds, "drop" cuts its line, "pass" and "hours" move the clock. told()
// keeps the steps in order, since it returns only when the server has answered everything up to
// then. The later fixtures add rooms to dance or race in and use the same steps. Both spans here
// lie one second beyond what their names say.
constexpr int kHalfAMinute = 31, kFiveMinutes = 301;

struct Silence : Device {
  Silence() {
    for (Bot* each : {&lan, &minh}) {
      each->enter(server.gamePort());
      each->join(13);
    }
  }
  // All that has come until now, and what it says when it is a notice or a letter.
  static std::vector<std::string> told(Bot& bot) {
    // The question serves as a mark: when its answer arrives, whatever the server had sent before
    // has arrived too. All of that is taken out of the queue, so nobody can wait for it
    // afterwards.
    bot.global.getQuest(0, 0, 0);
    std::vector<std::string> all;
    while (true) {
      while (bot.received.empty()) bot.session.deliver(1000);
      Message message = std::move(bot.received.front());
      bot.received.pop_front();
      if (message.command == Cmd::GET_QUEST) return all;
      if (message.command == Cmd::SERVER_POPUP) all.push_back(message.r.ReadUTF());
      if (message.command != Cmd::CHAT_TO_PLAYER) continue;
      // A number stands before the writer's name and has to be read away first.
      message.r.ReadInt();
      const std::string writer = message.r.ReadUTF();
      all.push_back(writer + ": " + message.r.ReadUTF());
    }
  }
  static bool has(const std::vector<std::string>& all, const std::string& text) {
    // Exactly once, so a letter that comes twice fails as well. A false result therefore doesn't
    // prove by itself that the text is missing.
    return std::ranges::count(all, text) == 1;
  }
  void fallAsleep(Bot& bot, int seconds = kHalfAMinute) {
    // His own pings have to end before the silence is set, as a later one would be a sign of life.
    bot.session.pingsAfter = 0;
    bot.heard();  // the last ping was before that
    server.command("silence " + std::to_string(seconds) + " " + bot.name);
  }

  server::Server server;
  Bot lan{"Lan"}, minh{"Minh"};
};

TEST_F(Silence, countsAsAbsenceUntilOneIsHeardAgain) {
  fallAsleep(minh);
  lan.park.requestChatToPlayer(minh.id, "See you at eight", "", 0);
  lan.park.askToHome(minh.id, 0, 0);
  lan.park.requestAddFriend(minh.id);
  const auto answers = told(lan);
  // The letter is kept for him, while the invitation is refused outright. Hence two different
  // answers.
  EXPECT_TRUE(has(answers, "Minh isn't online and will read it later."));
  EXPECT_TRUE(has(answers, "Minh isn't online."));
  lan.global.doChatPublic("Has anybody seen Minh?", "");
  // Reads away what Lan has got so far, so that the public line she waits for below can only be
  // Minh's.
  told(lan);

  // Any message from him ends his absence, with no new login. The friend request made meanwhile
  // reaches him now.
  minh.global.doChatPublic("I am back", "");
  minh.wait(Cmd::CHAT_PARK);  // he has missed nothing, and stands where he was
  lan.wait(Cmd::CHAT_PARK);
  minh.wait(Cmd::MIREL_REQUEST_ADD_FRIEND);
  lan.park.requestChatToPlayer(minh.id, "Nice", "", 0);
  // No notice this time: he counts as online again.
  EXPECT_TRUE(told(lan).empty());

  // After five minutes he isn't just absent but taken out of the place, and the others see him
  // leave.
  fallAsleep(minh, kFiveMinutes);
  lan.wait(Cmd::PLAYER_LEAVE_PARK);
}

// A new line brings what the last one may have lost. Its writer reads so only then.
TEST_F(Silence, nothingThatWasToldIsLostWithTheLine) {
  // A login on a new line that reads what is brought and confirms it. The bot is gone when this
  // returns, so the name is free for the next one.
  const auto comeBack = [&] {
    Bot back("Minh");
    back.enter(server.gamePort());
    back.join(13);
    const auto brought = told(back);
    back.confirm();
    return brought;
  };
  struct Row {
    const char* heard;
    std::function<void()> say;
    bool hasCome;
  };
  // In the first row nothing follows the letter, so the server can't know that it arrived, and Lan
  // is told when the line drops. In the second Minh is heard after it, and Lan is told nothing.
  // The letter comes again in both.
  const Row rows[] = {{"a ping, which may have gone out before", [] {}, false},
                      {"another one, behind its answer", [&] { minh.heard(); }, true}};
  minh.session.pingsAfter = 0;
  for (const Row& row : rows) {
    minh.session.close();
    minh.enter(server.gamePort());
    minh.join(13);
    minh.finish();  // no ping of before is still on its way
    lan.park.requestChatToPlayer(minh.id, row.heard, "", 0);
    EXPECT_TRUE(told(lan).empty());
    EXPECT_TRUE(has(told(minh), std::string("Lan: ") + row.heard));
    row.say();
    server.command("drop Minh");
    EXPECT_EQ(has(told(lan), "Minh isn't online and will read it later."), !row.hasCome) << row.heard;
    EXPECT_TRUE(has(comeBack(), std::string("Lan: ") + row.heard)) << row.heard;
    // More than a day, after which unread letters are no longer brought. Otherwise the next row
    // would begin with this one's letter.
    server.command("hours 25");
    // The line was cut from the server's side. The bot has to forget that, and what it had
    // received, before it is used again.
    minh.lost = false;
    minh.received.clear();
  }
}

// His phone may have lain on a table.
TEST_F(Silence, whatHasComeComesAgainUnlessItIsAnswered) {
  lan.park.requestChatToPlayer(minh.id, "Are you there?", "", 0);
  // Makes sure that the question has gone through before Minh's "Yes", which otherwise would
  // answer nothing.
  told(lan);
  minh.park.requestChatToPlayer(lan.id, "Yes", "", 0);
  told(minh);
  // The letter and the present come after his last word, so both stay unanswered. "Are you there?"
  // was answered and must be missing from what the new line brings.
  lan.park.requestChatToPlayer(minh.id, "See you at eight", "", 0);
  constexpr int16_t kCherryWaves = 411;
  const ParkService::GiftPart present{kCherryWaves};
  lan.park.requestGiftCloth(minh.id, {&present, 1});
  EXPECT_EQ(told(lan), std::vector<std::string>{"Minh: Yes"});
  minh.confirm();
  // Going to another place on the same line must not bring them a second time.
  minh.join(11);
  EXPECT_TRUE(told(minh).empty()) << "it is on his phone";
  server.command("drop Minh");
  Bot back("Minh");
  back.enter(server.gamePort());
  back.join(13);
  const std::vector<std::string> again{
      "Lan: See you at eight", "Lan: I have sent you a present: Cherry Waves. Look among your things!"};
  EXPECT_EQ(told(back), again);
  EXPECT_TRUE(told(lan).empty());
}

TEST_F(Silence, whatTheLastLineHasLostAnswersNothingNew) {
  server.command("drop Minh");
  // What is passed in runs after the login but before he joins a place and reads.
  const auto isThere = [&](const auto& before) {
    Bot back("Minh");
    back.enter(server.gamePort());
    before(back);
    back.join(13);
    const auto all = told(back);
    back.confirm();
    return has(all, "Lan: See you at eight");
  };
  // His "Yes" goes out before he has read anything on this line, so it can't be meant for Lan's
  // new letter. The next login has to bring that letter still.
  isThere([&](Bot& back) {
    lan.park.requestChatToPlayer(minh.id, "See you at eight", "", 0);
    told(lan);
    back.park.requestChatToPlayer(lan.id, "Yes", "", 0);
  });
  EXPECT_TRUE(isThere([](Bot&) {}));
}

TEST_F(Silence, whoWritesWithoutEndPushesOutNobodyElsesLetter) {
  // With Lan's letter there are 201, one more than are kept. Lan's is the oldest of all, yet it is
  // the oldest of the one who writes so much that has to go: "1" is missing and "200" is there.
  constexpr int kMost = 200, kAtOnce = 50;
  server.command("haste 1000000");  // nobody writes too fast
  lan.park.requestChatToPlayer(minh.id, "See you at eight", "", 0);
  lan.finish();
  Bot foe("Foe");
  foe.enter(server.gamePort());
  for (int i = 1; i <= kMost; ++i) {
    foe.park.requestChatToPlayer(minh.id, std::to_string(i), "", 0);
    // After 50, 100, 150 and 200 letters the writer is waited for and the reader confirms.
    if (i % kAtOnce != 0) continue;
    foe.finish();
    minh.confirm();
  }
  server.command("drop Minh");
  Bot back("Minh");
  back.enter(server.gamePort());
  back.join(13);
  const auto again = told(back);
  EXPECT_TRUE(has(again, "Lan: See you at eight"));
  EXPECT_FALSE(has(again, "Foe: 1")) << "the oldest one went";
  EXPECT_TRUE(has(again, "Foe: 200"));
}

TEST_F(Silence, unreadLettersComeAgainForADayOrUntilTheAnswer) {
  enum class Answer { None, Written, AmongRooms, Spoken, Late };  // late: the last line has lost it
  // One whole login: it tells whether the letter came, gives the answer asked for, and makes sure
  // that a change of place doesn't bring it twice.
  const auto start = [&](Answer answer = Answer::None) {
    Bot back("Minh");
    back.session.pingsAfter = 0;
    back.enter(server.gamePort());
    // Sent before he joins and reads, as if the last line had failed to carry it. He had the
    // letter at the login before, so this does count as an answer.
    if (answer == Answer::Late) back.park.requestChatToPlayer(lan.id, "Yes", "", 0);
    back.join(13);
    const bool isThere = has(told(back), "Lan: See you at eight");
    back.confirm();
    // He answers while he looks at the list of rooms instead of standing in a place.
    if (answer == Answer::AmongRooms) DanceService(back.session).getListRoom();
    if (answer == Answer::Written || answer == Answer::AmongRooms)
      back.park.requestChatToPlayer(lan.id, "Gladly", "", 0);
    if (answer == Answer::Spoken) back.global.sendDataChatVoice(0, lan.id, 11'025, 1, {});
    back.join(11);
    EXPECT_FALSE(has(told(back), "Lan: See you at eight")) << "twice";
    return isThere;
  };
  server.command("drop Minh");
  using enum Answer;
  for (const Answer answer : {None, Written, AmongRooms, Spoken, Late}) {
    lan.park.requestChatToPlayer(minh.id, "See you at eight", "", 0);
    told(lan);
    EXPECT_TRUE(start());
    // The first login left the letter unanswered, so it comes again, except where the late answer
    // is there before it. By the third login it is gone in every case: answered, or older than a
    // day.
    EXPECT_EQ(start(answer), answer != Late);
    if (answer == None) server.command("hours 25");
    EXPECT_FALSE(start()) << int(answer);
    server.command("pass 60");  // who comes too often has to wait
  }
  lan.park.requestChatToPlayer(minh.id, "See you at eight", "", 0);
  told(lan);
  EXPECT_TRUE(start());
  {
    // In a block of its own, so that this line has ended before the next login.
    Bot back("Minh");
    back.enter(server.gamePort());
    back.global.sendPrivateSetting({true});
    back.confirm();
  }
  EXPECT_FALSE(start()) << "he doesn't want to hear strangers any more";
}

// What somebody gains or loses while he is away he reads once he is home again, and until it has come.
TEST_F(Silence, whoWasAwayReadsWhatHasBecomeOfHisThings) {
  constexpr int kYard = 0, kThirsty = 4, kAgrees = 1;
  constexpr int16_t kPet = 1;
  const auto happen = [&](std::initializer_list<const char*> lines) {
    for (const char* const line : lines) server.command(line);
  };
  const auto bet = [&] {
    // Time has to pass first, because a new bet needs a new race.
    server.command("pass 120");  // the last race is over
    minh.join(maps::kPetArena);
    minh.global.sendInfoBetPet(kPet, 1'000);
  };
  // Each row names the beginning of the news, what Minh does while he is online, and what happens
  // after his line was cut.
  const struct {
    const char* news;
    std::function<void()> before, meanwhile;
  } rows[] = {
      {"Biscuit has won the pet race. You get ", bet,
       [&] {
         // He has bet on pet 1, so he wins here. The next row lets pet 2 win and his bet is lost.
         happen({"race 1", "raceEnds"});
       }},
      {"Mochi has won the pet race. Your bet is lost.", bet,
       [&] {
         happen({"race 2", "raceEnds"});
       }},
      {"You and Lan are friends now.", [&] { minh.park.requestAddFriend(lan.id); },
       [&] { lan.park.confirmAddFriend(minh.id, true); }},
      {"You and Lan are no longer married.", [&] { server.command("to Lan marry Minh"); },
       [&] { server.command("to Lan divorce"); }},
      {"Lan: I have looked after your plants.", [] {},
       [&] {
         FarmService farm(lan.session);
         // The farm has to be open before she can do anything there, hence the wait.
         farm.getInfoHouse(kYard, minh.id);
         lan.wait(Cmd::GET_INFO_HOUSE);
         farm.plusTree(kAgrees, kThirsty);
       }},
  };
  for (const auto& [news, before, meanwhile] : rows) {
    const auto isToldAtLogin = [&] {
      Bot back("Minh");
      back.session.pingsAfter = 0;
      back.enter(server.gamePort());
      back.join(13);
      server.command("pass 5");
      const auto all = told(back);
      back.confirm();
      // Only the beginning is compared, since the news of a won bet goes on with the sum.
      return std::ranges::any_of(all, [&](const std::string& each) { return each.starts_with(news); });
    };
    minh.session.close();
    minh.lost = false;
    minh.enter(server.gamePort());
    before();
    // What he has just done must have reached the server before his line is cut, and likewise
    // Lan's part before he logs in.
    minh.heard();
    server.command("drop Minh");
    meanwhile();
    lan.heard();
    EXPECT_TRUE(isToldAtLogin()) << news;
    const bool isLetter = std::string(news).starts_with("Lan: ");  // that comes again, as others do
    // News is gone once it was read and confirmed. Lan's line is a letter, and without an answer
    // it comes again.
    EXPECT_EQ(isToldAtLogin(), isLetter) << news;
  }
}

// Else a stranger could leave thousands of lines for somebody's next login.
TEST_F(Silence, whoWasAwayReadsOnlyTheNewestNews) {
  // Two more than are kept, so the news of Friend 0 and Friend 1 is dropped and the list begins
  // with Friend 2.
  constexpr int kMost = 50, kFriends = kMost + 2;
  std::list<Bot> friends;
  for (int i = 0; i < kFriends; ++i) {
    Bot& each = friends.emplace_back("Friend " + std::to_string(i));
    each.enter(server.gamePort());
    minh.park.requestAddFriend(each.id);
  }
  // All requests must have gone through before his line is cut, or there would be nothing to
  // confirm.
  told(minh);
  server.command("drop Minh");
  for (Bot& each : friends) {
    each.park.confirmAddFriend(minh.id, true);
    each.park.removeFriend(minh.id);
    each.finish();
  }
  Bot back("Minh");
  back.enter(server.gamePort());
  back.join(13);
  server.command("pass 5");
  auto all = told(back);
  // The friendships that ended may have left lines too. Only one kind is counted.
  std::erase_if(all, [](const std::string& each) { return !each.ends_with(" are friends now."); });
  ASSERT_EQ(all.size(), size_t(kMost));
  EXPECT_EQ(all.front(), "You and Friend 2 are friends now.");
}

// In rooms to dance or in rooms to race in.
struct RoomsOfOneKind : Silence {
  explicit RoomsOfOneKind(bool isRace) : isRace(isRace) {}
  const bool isRace;

  void goIn(Bot& bot, Message&& door) {
    // The answer for a race has one byte more in front. If it stayed unread, the room and board
    // would be read from the wrong places.
    if (isRace) door.r.ReadSByte();
    const int room = door.r.ReadShort(), board = door.r.ReadShort();
    bot.park.doJoindDanceRoom(room, board, "", {});
    bot.wait(Cmd::ME_JOIN_PARK);
  }
  void open(Bot& bot) {
    isRace ? RaceService(bot.session).getListRoomRace() : DanceService(bot.session).getListRoom();
    isRace ? RaceService(bot.session).doCreateRoomRace("Ours", 1, "", 0)
           : DanceService(bot.session).doCreateRoom("Ours", 0, "", 0);
    // Both the list and the new room of a race are answered by the same command. The first one is
    // the list and is thrown away, the second leads in; a dance room has a command of its own.
    if (isRace) bot.wait(Cmd::GET_LIST_ROOM_RACE);
    goIn(bot, bot.wait(isRace ? Cmd::GET_LIST_ROOM_RACE : Cmd::CREATE_ROOM));
  }
  // Where "Quick play" leads to.
  void playQuickly(Bot& bot) {
    isRace ? RaceService(bot.session).getListRoomRace() : DanceService(bot.session).getListRoom();
    // The list must be out of the way first, since for races the answer to quick play bears the
    // same command and would be mistaken for it.
    bot.wait(isRace ? Cmd::GET_LIST_ROOM_RACE : Cmd::GET_LIST_ROOM_DANCE);
    isRace ? RaceService(bot.session).doQuickPlayRace() : DanceService(bot.session).doQuickPlay();
  }
  void start(Bot& bot) {
    // Before a dance the host chooses the music. A race has no such step.
    if (!isRace) DanceService(bot.session).doSelectedMusic(1, 0, 0, 0, 0);
    isRace ? RaceService(bot.session).doStartRace() : DanceService(bot.session).doStart();
  }
};
// The parameter is true for races and false for dances, so each test below runs once for either
// kind.
struct Rooms : RoomsOfOneKind, testing::WithParamInterface<bool> {
  Rooms() : RoomsOfOneKind(GetParam()) {}
};

TEST_P(Rooms, dontWaitForWhoeverIsSilent) {
  const int8_t quickPlay = isRace ? Cmd::GET_LIST_ROOM_RACE : Cmd::QUICK_PLAY;
  Bot hoa{"Hoa"};
  hoa.enter(server.gamePort());
  open(minh);
  playQuickly(lan);
  goIn(lan, lan.wait(quickPlay));
  // Lan isn't ready, and while Lan can be heard the host has to wait.
  start(minh);
  EXPECT_TRUE(has(told(minh), "Not everybody is ready yet."));

  fallAsleep(minh);
  playQuickly(hoa);
  goIn(hoa, hoa.wait(quickPlay));  // Lan is the host now
  // Hoa was never ready, but being silent holds nobody up: Lan can start at once.
  fallAsleep(hoa);
  start(lan);
  lan.wait(Cmd::START_DANCE);

  // Now only the two silent ones are left in the room, and quick play must not lead anybody to
  // them.
  lan.join(13);
  playQuickly(lan);
  EXPECT_TRUE(has(told(lan), "No room is free just now. Create one!"));
}

TEST_P(Rooms, waitAMinuteAtMostForWhoeverLooksAtTheResults) {
  open(lan);
  playQuickly(minh);
  goIn(minh, minh.wait(isRace ? Cmd::GET_LIST_ROOM_RACE : Cmd::QUICK_PLAY));
  const auto begin = [this] {
    isRace ? RaceService(minh.session).doReadyRace(true) : DanceService(minh.session).doReady(true);
    // The start must not overtake Minh's readiness, which goes over another line.
    told(minh);
    start(lan);
  };
  begin();
  lan.wait(Cmd::START_DANCE);
  for (Bot* each : {&lan, &minh}) {
    DanceService(each->session).doLoaded(loadedKinds::Loaded);
    // A race needs one more message from each phone before it gets going.
    if (isRace) each->global.DoRaceScr(1, 0);
  }
  while (std::ranges::count(lan.heard(), Cmd::FINISH_INFO, &Message::command) == 0) server.command("pass 5");
  // Only Lan comes back from the results. The next start is refused for Minh's sake until the
  // minute is over.
  DanceService(lan.session).doLoaded(loadedKinds::Back);
  begin();
  EXPECT_TRUE(has(told(lan), "The others are not back yet."));
  server.command("pass 60");
  begin();
  lan.wait(Cmd::START_DANCE);
}
// Whatever he says meanwhile.
TEST_P(Rooms, beginWithoutWhoeverNeverLoads) {
  open(lan);
  playQuickly(minh);
  goIn(minh, minh.wait(isRace ? Cmd::GET_LIST_ROOM_RACE : Cmd::QUICK_PLAY));
  isRace ? RaceService(minh.session).doReadyRace(true) : DanceService(minh.session).doReady(true);
  told(minh);
  start(lan);
  lan.wait(Cmd::START_DANCE);
  // Minh never says this, and the song has to wait for him or give him up.
  DanceService(lan.session).doLoaded(loadedKinds::Loaded);
  constexpr int kMinute = 60, kEvery = 5, kNothing = 99;
  constexpr int32_t kEverybody = -1;
  bool hasBegun = false;
  // From 0 to 60 in steps of 5 makes 13 rounds, or 65 seconds, just over the minute.
  for (int seconds = 0; seconds <= kMinute; seconds += kEvery) {
    // He keeps talking, so he isn't silent. Only the loading he never reports may decide.
    minh.global.DoRaceScr(kNothing, 0);
    told(minh);
    server.command("pass " + std::to_string(kEvery));
    for (Message& each : lan.heard())
      hasBegun |= each.command == Cmd::LOADED_DANCE && each.r.ReadInt() == kEverybody;
  }
  EXPECT_TRUE(hasBegun);
}
INSTANTIATE_TEST_SUITE_P(Silence, Rooms, testing::Bool());

struct Dances : RoomsOfOneKind {
  static constexpr int kLast = 200;  // a measure behind the end of every song

  // Lan opens the room and is its host; Minh comes in by quick play.
  Dances() : RoomsOfOneKind(false) {
    open(lan);
    playQuickly(minh);
    goIn(minh, minh.wait(Cmd::QUICK_PLAY));
  }
  void begin() {
    server.command("haste 1");  // else the song would be over before somebody can give up
    minhs.doReady(true);
    told(minh);
    start(lan);
    lan.wait(Cmd::START_DANCE);
    for (DanceService* each : {&lans, &minhs}) each->doLoaded(loadedKinds::Loaded);
    // Both lines are read empty, so that the loading has gone through and no old message meets a
    // later wait.
    told(minh), told(lan);
  }
  // Of a song that is over for a phone as fast as that.
  void danceToTheEnd(Bot& bot) {
    // Lets 200 measures at once pass for a whole song. This pace stays until begin() sets it back.
    server.command("haste 1000");
    server.command("pass 1");
    DanceService dances(bot.session);
    for (int measure = 0; measure < kLast; ++measure) dances.doState(Dance::PERFECT, measure, {});
    // The measure behind the end reports that this phone is through.
    dances.doState(Dance::MISS, kLast, {});
    told(bot);
  }
  static bool isCalledToTheStage(Bot& bot) {
    // Throws away earlier calls, so that only the one that answers the next message is counted.
    bot.heard();
    bot.park.sendStatusDownload(false, 0);  // it has the song
    return std::ranges::count(bot.heard(), Cmd::START_DANCE, &Message::command) > 0;
  }
  // The answer begins with the coins, and stoi stops at the first character that is no digit.
  int coins() { return std::stoi(server.command("owns Lan")); }
  int dances() {
    constexpr int kDances = 8;
    return progressOf(lan, kDances);
  }

  DanceService lans{lan.session}, minhs{minh.session};
};

// His phone has slept for a while, or he came late: then he has his whole song all the same.
TEST_F(Dances, waitForWhoeverIsBehindNoLongerThanTheyHaveTo) {
  constexpr int kStep = 5, kPatience = 56, kLate = 20;
  // In small steps, with Minh heard after each of them, so that he counts as slow and not as
  // silent.
  const auto pass = [this](int seconds) {
    for (; seconds > 0; seconds -= kStep) {
      server.command("pass " + std::to_string(kStep));
      told(minh);
    }
  };
  const auto secondsOf = [&](bool isOneThere, int late) {
    minhs.doReady(true);
    told(minh);
    start(lan);
    lan.wait(Cmd::START_DANCE);
    lans.doLoaded(loadedKinds::Loaded);
    // 76 seconds in steps of 5 come to 80: longer than the others wait, so the song has begun
    // without him.
    if (late > 0) pass(kPatience + late);
    minhs.doLoaded(loadedKinds::Loaded);
    // Lan is through at once while Minh never says so. Thus the time measured is how long she
    // waits for him.
    if (isOneThere) lans.doState(Dance::MISS, kLast, {});
    int seconds = late;
    for (; std::ranges::count(lan.heard(), Cmd::FINISH_INFO, &Message::command) == 0; seconds += kStep)
      pass(kStep);
    for (DanceService* each : {&lans, &minhs}) each->doLoaded(loadedKinds::Back);
    told(minh), told(lan);
    return seconds;
  };
  const int ofAll = secondsOf(false, 0), usual = secondsOf(true, 0), ofLate = secondsOf(true, kLate);
  // With somebody already through, the others are waited for at least 20 seconds less than when
  // nobody has finished.
  EXPECT_LT(usual, ofAll - 20);
  // The count starts at the 20 seconds he was late. More than 10 of them must show in the end, or
  // his song would have been cut short.
  EXPECT_GT(ofLate, usual + kLate / 2);
}

TEST_F(Dances, callNobodyToTheStageTwice) {
  begin();
  danceToTheEnd(lan);
  lans.doLoaded(loadedKinds::Back);
  EXPECT_FALSE(isCalledToTheStage(lan)) << "she has danced it";
  EXPECT_FALSE(isCalledToTheStage(minh)) << "he still dances";
  // Leaving the room makes her a newcomer to it, who is called in to watch.
  lan.join(13);
  lan.park.doJoindDanceRoom(maps::kFirstWaitingRoom, 1, "", {});
  lan.wait(Cmd::ME_JOIN_PARK);
  EXPECT_TRUE(isCalledToTheStage(lan)) << "whoever comes again may watch";
}

// Else a program would have danced a hundred times in two minutes.
TEST_F(Dances, countForWhoeverWasThereUntilTheEnd) {
  // Gives the server time to close the song, then brings both back from the results, without which
  // no new one could start.
  const auto end = [this] {
    server.command("pass 2");
    for (DanceService* each : {&lans, &minhs}) each->doLoaded(loadedKinds::Back);
    told(minh), told(lan);
  };
  begin();
  // Both report the end without having danced a measure, at a pace at which the song can't be
  // over.
  for (DanceService* each : {&lans, &minhs}) each->doState(Dance::MISS, kLast, {});
  end();
  EXPECT_EQ(dances(), 0) << "the song had just begun";

  begin();
  lans.doState(Dance::MISS, kLast, {});
  told(lan);
  danceToTheEnd(minh);
  end();
  EXPECT_EQ(dances(), 0) << "she has ended hers at once, and he went on";

  begin();
  // Here both dance all measures at a pace that allows it, and for the first time the song counts.
  danceToTheEnd(lan);
  danceToTheEnd(minh);
  end();
  EXPECT_EQ(dances(), 1);

  begin();
  // She goes back in the middle and then leaves. Minh's full song must not count for her, so the
  // number stays at 1.
  lans.doLoaded(loadedKinds::Back);
  told(lan);
  server.command("pass 1");
  lan.join(13);
  danceToTheEnd(minh);
  end();
  EXPECT_EQ(dances(), 1) << "she has given up, and only looked on";
}

TEST_F(Dances, bringFriendsWhoseLinesHangAtTheEndTheSame) {
  begin();
  // Both are silent from after the start until they report their end, and both must be paid alike.
  for (const char* each : {"Lan", "Minh"}) server.command(std::string("silence 10 ") + each);
  danceToTheEnd(lan);
  danceToTheEnd(minh);
  server.command("pass 2");
  EXPECT_GT(coins(), 50'000);
  // Five digits are compared, as many as the coins have here.
  EXPECT_EQ(server.command("owns Minh").substr(0, 5), std::to_string(coins()));
}

// Where Lan is when the song ends for everybody. The first one is the usual case, against which
// the others are measured.
enum class Then { ReadsTheResults, GoesBack, LeavesTheRoom, LosesTheLine };
struct Prizes : Dances, testing::WithParamInterface<std::tuple<Then, bool>> {};

TEST_P(Prizes, areHersWhereverSheIsWhenTheOthersAreThrough) {
  // The flag says whether she is the last to finish. If so, she goes away just after the song
  // could end; otherwise Minh still dances.
  const auto [then, isLast] = GetParam();
  // Plays one song and returns what it brought her. What she does comes after her own end and,
  // unless she is last, before Minh's.
  const auto won = [&](Then then) {
    const int before = coins();
    begin();
    if (isLast) danceToTheEnd(minh);
    danceToTheEnd(lan);
    if (then == Then::GoesBack) lans.doLoaded(loadedKinds::Back);
    if (then == Then::LeavesTheRoom) lan.join(13);
    if (then == Then::LosesTheLine) server.command("drop Lan");
    if (!isLast) danceToTheEnd(minh);
    server.command("pass 2");
    return coins() - before;
  };
  // Measured in the same room and order of finishing, so that only her whereabouts differ in the
  // second song.
  const int usual = won(Then::ReadsTheResults);
  EXPECT_GT(usual, 0);
  for (DanceService* each : {&lans, &minhs}) each->doLoaded(loadedKinds::Back);
  told(minh), told(lan);
  EXPECT_EQ(won(then), usual);
}
// Three ways to be away, each with her first and last to finish, make six runs. Staying isn't
// among them, as each run measures that itself.
INSTANTIATE_TEST_SUITE_P(Silence, Prizes,
                         testing::Combine(testing::Values(Then::GoesBack, Then::LeavesTheRoom,
                                                          Then::LosesTheLine),
                                          testing::Bool()));

}  // namespace
