// What players ask each other for, and who may say what to whom.
#include <algorithm>
#include <functional>

#include "client/dance/DanceService.h"
#include "client/home/FarmService.h"
#include "client/social/Clan.h"
#include "server/Feature.h"
#include "server/Server.h"
#include "server/World.h"
#include "server/family/family.h"
#include "tests/client/Device.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;

namespace {

// "friends", and to whom one is married.
const server::Feature ties([](server::World& world) {
  // Tells what the server itself keeps, not what the clients were told: "1 friends", or "1
  // friends, married". It also works for somebody who is offline.
  world.console("ties", "NAME", [&](engine::Arguments& in) {
    const server::Player& player = *world.findByName(in.word());
    return std::to_string(player.friends.size()) + " friends" +
           (server::marriages(player).spouse ? ", married" : "");
  });
});

// One server with Lan and Minh, both in place 13, made anew for each test. The server is declared
// before the bots, so they are destroyed before it.
struct Among : Device {
  Among() {
    server.command("haste 1000000");  // all is long enough ago
    for (Bot* each : {&lan, &minh}) {
      each->enter(server.gamePort());
      each->join(13);
    }
  }
  // The answer to a request that was sent after it is there: so is all that it has caused.
  static void settle(Bot& bot) {
    // The quest request is a mark. Two connections have no order between them, so a test settles
    // the one who acted before it looks at what the other one got; else the other's own mark could
    // overtake the action.
    bot.global.getQuest(0, 0, 0);
    bot.wait(Cmd::GET_QUEST);
  }
  // Beside the word that somebody has been asked.
  static std::string text(Bot& bot) {
    // Reads on past the two popups that only confirm. After "Minh has your invitation." and "Minh
    // would rather not be friends now." it returns the second. A test that wants the first has to
    // read the popup itself.
    std::string text;
    do text = bot.wait(Cmd::SERVER_POPUP).r.ReadUTF();
    while (text.ends_with("has your invitation.") || text.ends_with("are friends now."));
    return text;
  }
  // Minh agrees only when the question is there, since an answer without a question counts for
  // nothing. When Lan has read ADD_FRIEND, both are friends and the test can build on it.
  void befriend() {
    lan.park.requestAddFriend(minh.id);
    minh.wait(Cmd::MIREL_REQUEST_ADD_FRIEND);
    minh.park.confirmAddFriend(lan.id, true);
    lan.wait(Cmd::ADD_FRIEND);
  }
  // Whether that has come until now.
  static bool hears(Bot& bot, int8_t wanted) {
    // Takes everything out of the queue up to the answer to its own mark, also messages of other
    // kinds. What was already queued counts as well, and a second call sees only what came after
    // the first.
    bot.global.getQuest(0, 0, 0);
    for (bool has = false;;) {
      while (bot.received.empty()) bot.session.deliver(1000);
      // Copied first, because pop_front() destroys the message.
      const int8_t command = bot.received.front().command;
      bot.received.pop_front();
      if (command == Cmd::GET_QUEST) return has;
      has |= command == wanted;
    }
  }

  server::Server server;
  Bot lan{"Lan"}, minh{"Minh"};
};

// Each kind of question goes through the same steps: an answer without a question, one after it,
// the same one again, and one that comes very late. Lan should be told 0, 1 and 0 times, and the
// last time only if that kind of question waits.
TEST_F(Among, anAnswerCountsOnceAndOnlyToAQuestion) {
  struct Row {
    const char* name;
    std::function<void()> ask, answer;  // Lan asks, Minh agrees
    int8_t told;                        // to Lan then
    bool waits;                         // however long the answer takes
  };
  const Row rows[] = {{"friendship", [&] { lan.park.requestAddFriend(minh.id); },
                       [&] { minh.park.confirmAddFriend(lan.id, true); }, Cmd::ADD_FRIEND, true},
                      {"a visit", [&] { lan.park.askToHome(minh.id, 0, 0); },
                       [&] { minh.park.askToHome(lan.id, 0, 1); }, Cmd::INVITE_TO_HOME, false}};
  for (const Row& row : rows) {
    // Minh answers and is settled first, so that whatever his answer causes is sent to Lan before
    // the reply to her own mark. All that stands before that reply is counted.
    const auto answersTold = [&] {
      row.answer();
      settle(minh);
      lan.global.getQuest(0, 0, 0);
      int told = 0;
      while (true) {
        while (lan.received.empty()) lan.session.deliver(1000);
        const int8_t command = lan.received.front().command;
        lan.received.pop_front();
        if (command == Cmd::GET_QUEST) return told;
        told += command == row.told;
      }
    };
    EXPECT_EQ(answersTold(), 0) << row.name << " without a question";
    row.ask();
    settle(lan);
    EXPECT_EQ(answersTold(), 1) << row.name;
    EXPECT_EQ(answersTold(), 0) << row.name << " twice";
    // They are friends since the answer above, so the next question has to be asked between
    // strangers again.
    if (row.told == Cmd::ADD_FRIEND) lan.park.removeFriend(minh.id);
    row.ask();
    settle(lan);
    server.command("unanswered");
    // The flag is compared as a number: true asks for exactly one message, false for none.
    EXPECT_EQ(answersTold(), row.waits) << row.name << " after a long time";
  }
  // The late answer in the first row made them friends again, and the row of visits changes
  // nothing about it.
  EXPECT_EQ(server.command("ties Lan"), "1 friends");
}

// Over all places and logins, but he isn't asked twice in one evening.
TEST_F(Among, aQuestionOfFriendshipWaitsForItsAnswer) {
  // Minh is offline when both ask, so the questions have to be kept. They come at each login until
  // he answers them, but not again when he only changes his place.
  server.command("drop Minh");
  Bot hoa("Hoa");
  hoa.enter(server.gamePort());
  for (Bot* const each : {&lan, &hoa}) {
    each->park.requestAddFriend(minh.id);
    EXPECT_EQ(text(*each), "Minh isn't online and will be asked later.");
  }
  // Nothing is answered in either round, so the second login must bring both questions again, in
  // the order in which they were asked.
  for (const int logins : {1, 2}) {
    Bot back("Minh");
    back.enter(server.gamePort());
    back.join(13);
    for (const int32_t asker : {lan.id, hoa.id})
      EXPECT_EQ(back.wait(Cmd::MIREL_REQUEST_ADD_FRIEND).r.ReadInt(), asker) << "login " << logins;
    back.join(11);
    EXPECT_FALSE(hears(back, Cmd::MIREL_REQUEST_ADD_FRIEND)) << "once";
  }
  // Lan is offline when Minh agrees, and Hoa is online when he refuses: a friendship has to come
  // about without the one who asked, and a refusal is read at once.
  server.command("drop Lan");
  Bot back("Minh");
  back.enter(server.gamePort());
  back.join(13);
  back.park.confirmAddFriend(lan.id, true);
  back.park.confirmAddFriend(hoa.id, false);
  EXPECT_EQ(text(hoa), "Minh would rather not be friends now.");
  EXPECT_EQ(server.command("ties Lan"), "1 friends") << "she needn't be there";
  server.command("drop Minh");
  Bot again("Minh");
  again.enter(server.gamePort());
  again.join(13);
  EXPECT_FALSE(hears(again, Cmd::MIREL_REQUEST_ADD_FRIEND)) << "all is answered";
}

// Ten open questions are taken for somebody who is offline, and the eleventh is turned away with a
// reason.
TEST_F(Among, strangersDontFillAnEveningWithQuestions) {
  constexpr int kMost = 10;
  server.command("drop Minh");
  // The bot is gone when this returns, but its question stays and goes on counting.
  const auto asks = [&](const std::string& name) {
    Bot stranger(name);
    stranger.enter(server.gamePort());
    stranger.park.requestAddFriend(minh.id);
    return text(stranger);
  };
  for (int i = 1; i <= kMost; ++i)
    EXPECT_EQ(asks("Stranger " + std::to_string(i)), "Minh isn't online and will be asked later.");
  EXPECT_EQ(asks("One too many"), "Minh has many invitations to answer already. Try again later.");
}

// Follows one question after another to its end: refused, answered by coming, refused again, and
// never answered. Lan must read one fitting word for each.
TEST_F(Among, whoRefusesIsLeftAloneAndWhoAskedIsTold) {
  lan.park.requestAddFriend(minh.id);
  // Read directly, since text() would skip this very popup.
  EXPECT_EQ(lan.wait(Cmd::SERVER_POPUP).r.ReadUTF(), "Minh has your invitation.");
  minh.wait(Cmd::MIREL_REQUEST_ADD_FRIEND);
  minh.park.confirmAddFriend(lan.id, false);
  EXPECT_EQ(text(lan), "Minh would rather not be friends now.");
  lan.park.askToHome(minh.id, 0, 0);
  minh.wait(Cmd::INVITE_TO_HOME);
  FarmService(minh.session).getInfoHouse(1, lan.id);  // comes by another way: that is an answer
  minh.wait(Cmd::GET_INFO_HOUSE);
  // Lets all open questions lapse. Had the visit to the house not counted as an answer, Lan would
  // now read "Minh hasn't answered." before the refusal that is expected below.
  server.command("unanswered");
  lan.park.askToHome(minh.id, 0, 0);
  minh.wait(Cmd::INVITE_TO_HOME);
  // The last number is 0 for asking, 1 for agreeing and 2 for refusing.
  minh.park.askToHome(lan.id, 0, 2);
  EXPECT_EQ(text(lan), "Minh can't come now.");
  lan.park.requestAddFriend(minh.id);
  minh.wait(Cmd::MIREL_REQUEST_ADD_FRIEND);
  server.command("unanswered");
  EXPECT_EQ(text(lan), "Minh hasn't answered.");

  minh.global.searchFriend("Minh");
  EXPECT_EQ(text(minh), "Nobody has this name.");
}

// A second invitation soon after the first is held back, and Minh's refusal doesn't shorten the
// wait. Only when enough time has passed does the same question reach him again.
TEST_F(Among, nobodyIsPressed) {
  // With the haste of the fixture every wait would be over at once, so tests about waiting set it
  // back to 1.
  server.command("haste 1");
  const auto asks = [&] { lan.park.askToHome(minh.id, 0, 0); };
  asks();
  minh.wait(Cmd::INVITE_TO_HOME);
  asks();
  EXPECT_EQ(text(lan), "Minh has just been asked. Try again in a while.");
  minh.park.askToHome(lan.id, 0, 2);
  EXPECT_EQ(text(lan), "Minh can't come now.");
  asks();
  EXPECT_EQ(text(lan), "Minh has just been asked. Try again in a while.");
  EXPECT_FALSE(hears(minh, Cmd::INVITE_TO_HOME));
  server.command("haste 1000000");
  asks();
  minh.wait(Cmd::INVITE_TO_HOME);
}

// Else a stranger could hold him for ever. Friends may.
TEST_F(Among, whoWasHuggedCanGoOn) {
  // Says whether one hug reached Minh. Lan is settled first, so a hug that the server held back
  // isn't taken for one still under way.
  const auto hugs = [&] {
    constexpr int kHug = 121;
    lan.park.setInteract(1, minh.id, kHug, {10, 0, 10}, 0, 7, 1, {10, 0, 20}, 180);
    settle(lan);
    return hears(minh, Cmd::SET_INTERACT);
  };
  server.command("haste 1");
  EXPECT_TRUE(hugs());
  EXPECT_FALSE(hugs());
  server.command("haste 1000000");
  befriend();
  // The next two hugs follow each other as closely as the first two did. Only the friendship is
  // new, so it must be what lets the second one through.
  server.command("haste 1");
  EXPECT_TRUE(hugs());
  EXPECT_TRUE(hugs());
}

// The question had already reached Minh when he left. It isn't lost with his connection but
// becomes one that is asked later, and Lan reads so.
TEST_F(Among, whoAsksSomebodyWhoLeavesIsTold) {
  lan.park.requestAddFriend(minh.id);
  minh.wait(Cmd::MIREL_REQUEST_ADD_FRIEND);
  server.command("drop Minh");
  EXPECT_EQ(text(lan), "Minh isn't online and will be asked later.");
}

// Nobody confirms anything here: Minh's own request counts as his agreement to Lan's. The count of
// 1 shows that Lan has him on her list once, not twice.
TEST_F(Among, whoBothAskAreBothTold) {
  lan.park.requestAddFriend(minh.id);
  minh.wait(Cmd::MIREL_REQUEST_ADD_FRIEND);
  minh.park.requestAddFriend(lan.id);
  for (Bot* each : {&lan, &minh}) each->wait(Cmd::ADD_FRIEND);
  EXPECT_EQ(server.command("ties Lan"), "1 friends");
}

// Of 40 lines sent at once, 10 to 19 may reach Minh, and Lan is told that she was too fast.
TEST_F(Among, aFloodLeavesRoomForOthers) {
  server.command("haste 1");
  for (int i = 0; i < 40; ++i) lan.park.requestChatToPlayer(minh.id, std::to_string(i), "", 0);
  EXPECT_EQ(text(lan), "Not so fast, please!");
  settle(lan);
  minh.global.getQuest(0, 0, 0);
  int lines = 0;
  // The step of the loop removes each message after it was looked at, the mark included, so
  // nothing of this count is left in the queue.
  for (bool isDone = false; !isDone; minh.received.pop_front()) {
    while (minh.received.empty()) minh.session.deliver(1000);
    lines += minh.received.front().command == Cmd::CHAT_TO_PLAYER;
    isDone = minh.received.front().command == Cmd::GET_QUEST;
  }
  EXPECT_GE(lines, 10);
  EXPECT_LT(lines, 20);
}

TEST_F(Among, theWholeTownReadsALineAsItWasTyped) {
  constexpr int kMegaphone = 1001;
  // The megaphone is used up front, and the line is then said with two texts, of which the second
  // reaches the town. The codes [e0] and [e12] go, and the two spaces around [e0] become one, but
  // "[e2 e]" stays, for it only looks like a code.
  server.command("to Lan give item 1");
  lan.park.useItemInventory(kMegaphone, 1);
  lan.global.doChatPublic("hi all :) [e2 e]", "Hi all [e0] [e2 e] [e12]");
  EXPECT_EQ(minh.wait(Cmd::MESSAGE_SERVER).r.ReadUTF(), "Lan: Hi all [e2 e] ");
}

TEST_F(Among, whatIsWrittenToWhoIsAwayIsReadLater) {
  befriend();
  server.command("drop Minh");
  const auto writes = [&](const std::string& line) { lan.park.requestChatToPlayer(minh.id, line, "", 0); };
  writes("Are you there?");
  EXPECT_EQ(text(lan), "Minh isn't online and will read it later.");
  // With the first line these make 20, which is the most that Lan can leave, so the next one is
  // refused. None of them brings a popup: text() below would read it instead of the refusal.
  for (int i = 2; i <= 20; ++i) writes("line " + std::to_string(i));
  writes("one too many");
  EXPECT_EQ(text(lan), "Minh isn't online and has too many messages already.");
  // A refused line returns to its sender as a chat message: a number, a string that is skipped
  // here, and then the text.
  Message refused = lan.wait(Cmd::CHAT_TO_PLAYER);
  EXPECT_EQ(refused.r.ReadInt(), lan.id) << "it comes back";
  refused.r.ReadUTF();
  EXPECT_EQ(refused.r.ReadUTF(), "one too many");
  // Neither an invitation nor a voice message is kept for later, so the answer promises nothing.
  lan.park.askToHome(minh.id, 0, 0);
  EXPECT_EQ(text(lan), "Minh isn't online.");
  lan.global.sendDataChatVoice(0, minh.id, 11'025, 1, {});
  EXPECT_EQ(text(lan), "Minh isn't online.");
  // Lan's 20 lines don't keep out what An writes. Her request comes after them, as the 21st
  // message.
  Bot an("An");
  an.enter(server.gamePort());
  constexpr int16_t kCherryWaves = 411;
  const ParkService::GiftPart present{kCherryWaves};
  an.park.requestGiftCloth(minh.id, {&present, 1});
  EXPECT_EQ(text(an), "Minh isn't online and will read it later.");

  Bot back("Minh");
  back.enter(server.gamePort());
  back.join(13);
  Message first = back.wait(Cmd::CHAT_TO_PLAYER);
  EXPECT_EQ(first.r.ReadInt(), lan.id);
  first.r.ReadUTF();
  EXPECT_EQ(first.r.ReadUTF(), "Are you there?");
  for (int i = 2; i <= 20; ++i) back.wait(Cmd::CHAT_TO_PLAYER);
  EXPECT_EQ(back.wait(Cmd::CHAT_TO_PLAYER).r.ReadInt(), an.id) << "of the present";
  back.join(11);
  EXPECT_FALSE(hears(back, Cmd::CHAT_TO_PLAYER)) << "once";
}

TEST_F(Among, presentsTakeThePlaceOfNoLetter) {
  // Letters about presents have a limit of their own, 100, and push out only each other, never
  // what somebody wrote.
  constexpr int kStone = 2, kLittleStar = 1, kMost = 100;
  server.command("to Lan give rock 1 200");
  server.command("drop Minh");
  lan.park.requestChatToPlayer(minh.id, "Are you there?", "", 0);
  EXPECT_EQ(text(lan), "Minh isn't online and will read it later.");
  // These are 101 presents, one more than is kept. The first has two pieces and the others one, so
  // its letter would differ from the rest; 102 of the 200 stones are used.
  for (int i = 0; i <= kMost; ++i) {
    lan.global.sendGiftCustomShop(minh.id, kStone, kLittleStar, i == 0 ? 2 : 1);
    lan.wait(Cmd::CUSTOM_SHOP_GIFT);
  }
  settle(lan);
  Bot back("Minh");
  back.enter(server.gamePort());
  back.join(13);
  std::vector<std::string> letters;
  for (Message& each : back.heard()) {
    if (each.command != Cmd::CHAT_TO_PLAYER) continue;
    each.r.ReadInt(), each.r.ReadUTF();
    letters.push_back(each.r.ReadUTF());
  }
  // One written line and 100 letters about presents. If the oldest of those had stayed, letters[1]
  // would speak of two pieces and differ from the last one.
  ASSERT_EQ(letters.size(), size_t(1 + kMost));
  EXPECT_EQ(letters[0], "Are you there?");
  EXPECT_EQ(letters[1], letters.back()) << "the oldest one went";
}

// Here the size counts and not the number: 13 messages are fewer than the 20 lines that may
// otherwise wait, but the next one of this length is refused.
TEST_F(Among, whoWritesVeryMuchWaitsUntilItIsRead) {
  constexpr int kMost = 13;  // of the longest ones
  server.command("drop Minh");
  std::string longest;
  // Each of these takes four bytes in UTF-8, so the text has 2,000 bytes, and a message that
  // carries it twice has 4,000.
  for (int i = 0; i < 500; ++i) longest += "\U0001F600";
  const auto write = [&] { lan.park.requestChatToPlayer(minh.id, longest, longest, 0); };
  for (int i = 0; i < kMost; ++i) write();
  EXPECT_EQ(text(lan), "Minh isn't online and will read it later.");
  write();
  EXPECT_EQ(text(lan), "Too many of your messages are still unread. Wait until somebody has come back.");
}

// It comes again at each start, until she writes back.
TEST_F(Among, aBuzzIsAnnouncedOnce) {
  constexpr int kSticker = 1, kBuzz = 2;
  server.command("drop Minh");
  lan.park.requestChatToPlayer(minh.id, "", "[e110]", kBuzz);
  lan.confirm();
  // The same line is delivered at three logins, but only the first time as a buzz. Later it comes
  // as a plain sticker, so that Minh isn't shaken again.
  for (const int kind : {kBuzz, kSticker, kSticker}) {
    Bot back("Minh");
    back.enter(server.gamePort());
    back.join(13);
    Message line = back.wait(Cmd::CHAT_TO_PLAYER);
    // The reader only goes forward, so the number and two strings have to be read before the
    // sticker.
    line.r.ReadInt(), line.r.ReadUTF(), line.r.ReadUTF();
    EXPECT_EQ(line.r.ReadUTF(), "[e110]");
    EXPECT_EQ(line.r.ReadByte(), kind);
    back.confirm();
    server.command("drop Minh");
  }
}

// Case and accents don't matter in a search, but whoever matches without leaving accents aside
// goes first. The second bot enters only after the first search, which therefore has a single
// candidate.
TEST_F(Among, peopleAreFoundAsOneTypesOnAPhone) {
  Bot duc("Trần Văn Đức"), plain("Tran Van Duc");
  duc.enter(server.gamePort());
  const auto found = [&](const char* typed) {
    lan.global.searchFriend(typed);
    return lan.wait(Cmd::SEARCH_FRIEND).r.ReadInt();
  };
  EXPECT_EQ(found("tran van duc"), duc.id);
  plain.enter(server.gamePort());
  EXPECT_EQ(found("tran van duc"), plain.id) << "who is called so comes first";
  EXPECT_EQ(found("trần văn đức"), duc.id);
}

TEST_F(Among, whoIsAwayIsAskedLaterToBeAFriend) {
  server.command("drop Minh");
  // A leading space, a small letter and an invisible zero-width space, as a phone may add them,
  // must not hinder the search. Minh is found although he is offline.
  lan.global.searchFriend(" minh\u200b");
  EXPECT_EQ(lan.wait(Cmd::SEARCH_FRIEND).r.ReadInt(), minh.id);
  lan.park.requestAddFriend(minh.id);
  EXPECT_EQ(text(lan), "Minh isn't online and will be asked later.");
  Bot back("Minh");
  back.enter(server.gamePort());
  back.join(13);
  EXPECT_EQ(back.wait(Cmd::MIREL_REQUEST_ADD_FRIEND).r.ReadInt(), lan.id);
  back.park.confirmAddFriend(lan.id, true);
  lan.wait(Cmd::ADD_FRIEND);
}

// A character that is deleted leaves nobody tied to it, nor to whoever comes next.
TEST_F(Among, whoIsDeletedFreesTheOthers) {
  // Lan is tied to Minh twice, by marriage and by a clan that she founds and he joins. Her
  // deletion has to undo both and tell him of each.
  server.command("to Lan marry Minh");
  lan.global.requestClan(0, 1, 0, 0);
  Message badge = lan.wait(Cmd::REQUEST_CLAN);
  badge.r.ReadSByte();
  const int16_t clan = badge.r.ReadShort();
  minh.global.requestClan(5, 0, clan, 0);
  minh.wait(Cmd::REQUEST_CLAN);
  settle(minh);
  // What came with the wedding and the clan would else be read in place of the news below.
  minh.received.clear();
  lan.global.deleteCurrentCharactor();
  EXPECT_EQ(text(minh), "Lan has left the town for good. You are no longer married.");
  EXPECT_EQ(text(minh), "Lan has disbanded Lan's FAM.");
  minh.park.requestChatToPlayer(lan.id, "Where are you?", "", 0);
  EXPECT_EQ(text(minh), "This player doesn't live in the town any more.");
  EXPECT_EQ(server.command("ties Minh"), "0 friends");
  // A new character must not get the number of the deleted one, or it would inherit whatever still
  // points there.
  Bot an("An");
  an.enter(server.gamePort());
  EXPECT_NE(an.id, lan.id);
  an.join(13);
  an.global.requestClan(0, 1, 0, 0);
  an.wait(Cmd::REQUEST_CLAN);
  // Asks for the clan by the number that Lan's had. A single member shows that Minh wasn't carried
  // over into a new clan.
  an.global.requestClan(1, 0, clan, 0);
  Message details = an.wait(Cmd::REQUEST_CLAN);
  details.r.ReadSByte(), details.r.ReadShort();
  EXPECT_EQ(Clan::readDetails(details.r).listMember.size(), 1u);
}

// Whoever was put out can't come back into the same clan, not even after founding and leaving one
// of his own. The ban ends with the clan and isn't passed on to a later one with the same number.
TEST_F(Among, theOwnerOfAClanPutsMembersOut) {
  constexpr int kFound = 0, kJoin = 5, kAgree = 1, kForm = 0x43000000;
  lan.global.requestClan(kFound, kAgree, 0, 0);
  Message badge = lan.wait(Cmd::REQUEST_CLAN);
  badge.r.ReadSByte();
  const int16_t clan = badge.r.ReadShort();
  minh.global.requestClan(kJoin, 0, clan, 0);
  EXPECT_EQ(text(minh), "Welcome to Lan's FAM!");
  // The owner's form has three fields, and the last one names who has to go. The empty name
  // changes nothing: the clan is still Lan's FAM afterwards.
  const auto putsOut = [&](const std::string& name) {
    lan.global.requestTextFieldPopup(kForm, 1, std::vector<std::string>{"", "", name});
  };
  // Nobody is called so, and the form comes back instead of the word that the clan was updated.
  putsOut("Nobody");
  lan.wait(Cmd::TEXTFIELD_POPUP);
  putsOut("Minh");
  EXPECT_EQ(text(lan), "Your FAM has been updated.");
  EXPECT_EQ(text(minh), "Lan has put you out of Lan's FAM.");
  minh.global.requestClan(kJoin, 0, clan, 0);
  EXPECT_EQ(text(minh), "Lan has put you out of Lan's FAM.");

  constexpr int kDissolve = 9;
  minh.global.requestClan(kFound, kAgree, 0, 0);
  minh.global.requestClan(kDissolve, kAgree, 0, 0);
  minh.global.requestClan(kJoin, 0, clan, 0);
  EXPECT_EQ(text(minh), "Lan has put you out of Lan's FAM.") << "also after he was in another one";
  lan.global.requestClan(kDissolve, kAgree, 0, 0);
  lan.global.requestClan(kFound, kAgree, 0, 0);
  // Without this, Minh's request could arrive before the old clan is gone and the new one is
  // there.
  settle(lan);
  minh.global.requestClan(kJoin, 0, clan, 0);
  EXPECT_EQ(text(minh), "Welcome to Lan's FAM!") << "another clan, with the number of the last one";
}

// Strangers take all ordinary places. Minh is turned away like anybody else, and the same request
// succeeds once he is a friend of the owner.
TEST_F(Among, strangersWhoFillAClanKeepNoFriendOut) {
  constexpr int kFound = 0, kJoin = 5, kAgree = 1, kPlaces = 30;
  lan.global.requestClan(kFound, kAgree, 0, 0);
  Message badge = lan.wait(Cmd::REQUEST_CLAN);
  badge.r.ReadSByte();
  const int16_t clan = badge.r.ReadShort();
  const auto enter = [clan](Bot& bot) {
    bot.global.requestClan(kJoin, 0, clan, 0);
    return text(bot);
  };
  // With Lan herself, 29 strangers make 30 members. They stay in the clan when their bots are
  // gone.
  for (int i = 1; i < kPlaces; ++i) {
    Bot stranger("Stranger " + std::to_string(i));
    stranger.enter(server.gamePort());
    ASSERT_EQ(enter(stranger), "Welcome to Lan's FAM!");
  }
  EXPECT_EQ(enter(minh), "This FAM is full. Friends of Lan always find a place.");
  befriend();
  EXPECT_EQ(enter(minh), "Welcome to Lan's FAM!");
}

// Three names are refused, each for its own reason: it differs from Minh's clan only in its
// capitals, it hides a Cyrillic letter among Latin ones, or it is far too long.
TEST_F(Among, aClanIsNotCalledLikeAnother) {
  constexpr int kFound = 0, kAgree = 1, kForm = 0x43000000;
  for (Bot* each : {&lan, &minh}) {
    each->global.requestClan(kFound, kAgree, 0, 0);
    each->wait(Cmd::REQUEST_CLAN);
  }
  std::string asLongAsTheField;
  for (int i = 0; i < 200; ++i) asLongAsTheField += "\u1ED9";
  for (const auto& [name, why] : {std::pair<std::string, std::string>("MINH'S FAM", "This name is taken."),
                                  {"M\u0456nh's FAM", "Please use the letters of one alphabet in a name."},
                                  {asLongAsTheField, "A name has 20 letters at most, and a notice 200."}}) {
    lan.global.requestTextFieldPopup(kForm, 1, std::vector<std::string>{name, "", ""});
    // A refused form comes back with the reason as its first string, behind a number and a byte.
    Message form = lan.wait(Cmd::TEXTFIELD_POPUP);
    form.r.ReadInt(), form.r.ReadSByte();
    EXPECT_EQ(form.r.ReadUTF(), why) << name;
  }
}

TEST_F(Among, whoIsAwayReadsThatTheClanIsGone) {
  constexpr int kFound = 0, kJoin = 5, kDissolve = 9, kAgree = 1;
  lan.global.requestClan(kFound, kAgree, 0, 0);
  Message badge = lan.wait(Cmd::REQUEST_CLAN);
  badge.r.ReadSByte();
  minh.global.requestClan(kJoin, 0, badge.r.ReadShort(), 0);
  // Minh has to be a member before he is dropped, or there would be nobody to write to. Lan is
  // settled below for a like reason: the clan must be gone before he returns.
  settle(minh);
  server.command("drop Minh");
  lan.global.requestClan(kDissolve, kAgree, 0, 0);
  settle(lan);
  Bot back("Minh");
  back.enter(server.gamePort());
  back.join(13);
  Message letter = back.wait(Cmd::CHAT_TO_PLAYER);
  EXPECT_EQ(letter.r.ReadInt(), lan.id);
  letter.r.ReadUTF();
  EXPECT_EQ(letter.r.ReadUTF(), "Lan has disbanded Lan's FAM.");
}

// Minh may still get a list that has Lan on it, from when they became friends. So he reads lists
// until one is empty.
TEST_F(Among, bothLearnThatTheyAreFriendsNoMore) {
  befriend();
  lan.park.removeFriend(minh.id);
  lan.wait(Cmd::REQUEST_FRIENDLIST);
  Message list = minh.wait(Cmd::REQUEST_FRIENDLIST);
  while (list.r.ReadShort() != 0) list = minh.wait(Cmd::REQUEST_FRIENDLIST);
}

// Each switch, and what reaches Minh from Lan while it is on: from a stranger, from somebody of the same
// clan, from a friend.
TEST_F(Among, whatOneBlocksDoesNotArrive) {
  const struct {
    const char* name;
    size_t place;  // among the switches that are sent
    std::function<void()> tries;
    int8_t arrives;
    bool fromStranger, fromMember, fromFriend;  // still
  } rows[] = {
      {"messages of strangers", 0, [&] { lan.park.requestChatToPlayer(minh.id, "hello", "", 0); },
       Cmd::CHAT_TO_PLAYER, false, false, true},
      {"messages of the clan", 1, [&] { lan.global.ChatClanGroup(7, "hello", 0); }, Cmd::REQUEST_CLAN, false,
       false, false},
      {"friend requests", 2, [&] { lan.park.requestAddFriend(minh.id); }, Cmd::MIREL_REQUEST_ADD_FRIEND,
       false, false, false},
      {"invitations home", 3, [&] { lan.park.askToHome(minh.id, 0, 0); }, Cmd::INVITE_TO_HOME, false, false,
       false},
      {"actions with pets", 5, [&] { lan.global.sendActionPet(minh.id, 1, 5, 90, {}); }, Cmd::PET, false,
       false, false},
      {"calls of pets", 5,
       [&] {
         lan.global.callPet(minh.id, 1, 90, {10, 0, 10});
       },
       Cmd::PET, false, false, false},
      {"actions", 6,
       [&] {
         lan.park.setInteract(1, minh.id, 50, {10, 0, 10}, 0, 7, 1, {10, 0, 20}, 180);
       },
       Cmd::SET_INTERACT, false, false, false},
      {"actions of strangers", 7,
       [&] {
         lan.park.setInteract(1, minh.id, 50, {10, 0, 10}, 0, 7, 1, {10, 0, 20}, 180);
       },
       Cmd::SET_INTERACT, false, false, true},
      {"presents", 0,
       [&] {
         constexpr int kRock = 2, kRuby = 3;
         server.command("to Lan give rock 3 1");
         lan.global.sendGiftCustomShop(minh.id, kRock, kRuby, 1);
       },
       Cmd::SERVER_POPUP, false, false, true},
  };
  // Sets one switch and leaves the others off, waits until that holds, and then lets Lan try. Lan
  // is settled before Minh is asked, so false means that it was stopped and not that it is late.
  const auto arrives = [&](const auto& row, bool isBlocked) {
    std::array<bool, 8> switches{};
    switches[row.place] = isBlocked;
    minh.global.sendPrivateSetting(switches);
    settle(minh);
    minh.received.clear();
    row.tries();
    settle(lan);
    return hears(minh, row.arrives);
  };
  // The second try of each row is the counterproof: with the switch off it must arrive, or the
  // first result would say nothing. Only the line to the clan can't, as there is no clan yet.
  for (auto& row : rows) {
    EXPECT_EQ(arrives(row, true), row.fromStranger) << row.name << ", stranger";
    EXPECT_EQ(arrives(row, false), row.place != 1) << row.name << ", not blocked";  // the clan comes later
  }
  lan.global.requestClan(0, 1, 0, 0);
  Message badge = lan.wait(Cmd::REQUEST_CLAN);
  badge.r.ReadSByte();
  minh.global.requestClan(5, 0, badge.r.ReadShort(), 0);
  minh.wait(Cmd::REQUEST_CLAN);
  // The counterproof for the clan, left out above, now that both are members.
  EXPECT_TRUE(arrives(rows[1], false));
  for (auto& row : rows) EXPECT_EQ(arrives(row, true), row.fromMember) << row.name << ", member";
  // The friend requests tried above may still be open. They lapse here, and all switches go off,
  // so that befriend() starts from nothing.
  server.command("unanswered");
  minh.global.sendPrivateSetting({});
  befriend();
  for (auto& row : rows) EXPECT_EQ(arrives(row, true), row.fromFriend) << row.name << ", friend";
}

// Whoever it is for may have gone a moment ago.
TEST_F(Among, whoAsksReadsOnceWhatBecomesOfIt) {
  // The rows hold this by reference, so the same five questions can be put to a player who doesn't
  // exist, one in another place and one who is offline.
  int32_t other = 0;
  const struct {
    const char* name;
    std::function<void()> ask;
  } rows[] = {
      {"friendship", [&] { lan.park.requestAddFriend(other); }},
      {"a visit", [&] { lan.park.askToHome(other, 0, 0); }},
      {"a place beside oneself", [&] { lan.park.sendInvitePlayAction(8, other, 3, 4); }},
      {"a hug",
       [&] {
         lan.park.setInteract(1, other, 50, {10, 0, 10}, 0, 7, 1, {10, 0, 20}, 180);
       }},
      {"a present",
       [&] {
         constexpr int kRock = 2, kRuby = 3;
         server.command("to Lan give rock 3 1");
         lan.global.sendGiftCustomShop(other, kRock, kRuby, 1);
       }},
  };
  // Puts each question and counts the popups up to Lan's mark. It must be exactly one: none would
  // leave her waiting, and two would tell her the same thing twice.
  const auto expectWord = [&](const char* state) {
    for (const auto& [name, ask] : rows) {
      settle(lan);
      lan.received.clear();
      ask();
      lan.global.getQuest(0, 0, 0);
      int words = 0;
      for (int8_t command = 0; command != Cmd::GET_QUEST; lan.received.pop_front()) {
        while (lan.received.empty()) lan.session.deliver(1000);
        command = lan.received.front().command;
        words += command == Cmd::SERVER_POPUP;
      }
      EXPECT_EQ(words, 1) << name << ", " << state;
    }
  };
  other = 4711;
  expectWord("deleted");
  other = minh.id;
  minh.join(11);
  expectWord("elsewhere");
  // Questions still open when Minh leaves would each bring Lan another popup, and the count would
  // be wrong.
  server.command("unanswered");
  server.command("drop Minh");
  expectWord("offline");
}

// They are for whoever looks for a room.
TEST_F(Among, whoBlocksInvitationsToDanceIsNotInvited) {
  DanceService lans(lan.session), minhs(minh.session);
  lans.getListRoom();
  lans.doCreateRoom("Lights", 1, "", 0);
  Message opened = lan.wait(Cmd::CREATE_ROOM);
  // Read in a statement of its own, since the next line takes another number from the same reader.
  const int16_t room = opened.r.ReadShort();
  lan.park.doJoindDanceRoom(room, opened.r.ReadShort(), "", {});
  minhs.getListRoom();
  for (const bool isBlocked : {true, false}) {
    std::array<bool, 8> switches{};
    switches[4] = isBlocked;
    minh.global.sendPrivateSetting(switches);
    settle(minh);
    lans.addPlayerToBoard();
    EXPECT_EQ(lan.wait(Cmd::ADD_PLAYER_TO_BOARD).r.ReadSByte(), isBlocked ? 0 : 1) << "who can be invited";
    // Lan invites him by his number even when the list was empty. The switch has to hold on the
    // server too, not only in what the list shows.
    lans.requestPlayerToBoard(std::vector<int32_t>{minh.id});
    settle(lan);
    EXPECT_NE(hears(minh, Cmd::REQUEST_PLAYER_TO_BOARD), isBlocked);
  }
}

// About oneself, and about a couple: letters and emoticons, not bytes and codes.
TEST_F(Among, whatOneWritesHasItsLength) {
  const auto letters = [](int count) {
    std::string text;
    while (count-- > 0) text += "ữ";
    return text;
  };
  // Each letter takes three bytes, so the longest text has 480 bytes and must still pass whole.
  const std::string longest = letters(160), longer = letters(161);
  server.command("to Lan marry Minh");
  const auto introduce = [&](const std::string& text) {
    lan.park.requestEditIntroProfile(text, -1, 0);
    return lan.wait(Cmd::EDIT_INTRO_PROFILE).r.ReadUTF();
  };
  EXPECT_EQ(introduce(longest), longest);
  EXPECT_EQ(introduce(longer), longest);
  // Each emoticon counts as one letter: 158 and 2 make 160, though the text has 167 characters.
  const std::string withSmiles = letters(158) + "[e0][e12]";
  EXPECT_EQ(introduce(withSmiles), withSmiles);
  settle(minh);
  // A text about the couple that is one letter too long isn't cut, as the one about oneself is,
  // but dropped, and Minh hears nothing of it.
  lan.park.requestMarriedTextProfile(longer, 0, 0);
  settle(lan);
  EXPECT_FALSE(hears(minh, Cmd::REQUEST_MARRIED_INFO));
  lan.park.requestMarriedTextProfile(longest, 0, 0);
  settle(lan);
  EXPECT_TRUE(hears(minh, Cmd::REQUEST_MARRIED_INFO));
}

}  // namespace
