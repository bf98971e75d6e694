// The registrar and the way into the right hall. The ceremony itself is played with clients.
#include <algorithm>
#include <array>
#include <functional>
#include <list>

#include "client/base/maps.h"
#include "client/base/myReader.h"
#include "client/dance/DanceService.h"
#include "client/match/Dance.h"
#include "client/match/kinds.h"
#include "client/shell/Canvas.h"
#include "server/Server.h"
#include "server/people/residents.h"
#include "tests/client/Device.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;

namespace {

// Lets bots marry on a real server and follows them from the proposal through the right hall and
// the ceremony to the party and its dances. Questions arrive as popups and are answered by their
// number; told() collects what a bot has received and takes it out of the queue, so each message
// can be checked once. TwoWeddings marries two couples by command and lets enters() tell which
// hall a bot is led to, and SleepyGuest adds the couple's dance. Time moves by commands such as
// "pass", while "haste" decides whether earlier events still count.
struct AtTheRegistrar : Device {
  AtTheRegistrar() {
    Canvas::gI().CLIENT_TYPE = Canvas::PARK_TYPE;
    server.command("haste 1000000");  // all is long enough ago
    for (Bot* each : {&nam, &hoa, &lan}) each->enter(server.gamePort());
    // Hoa stands between the other two, 30 from Nam and 20 from Lan, so that a proposal from
    // either goes to her.
    nam.join(maps::kWeddingGarden, {0, 0, 20});
    hoa.join(maps::kWeddingGarden, {30, 0, 20});
    lan.join(maps::kWeddingGarden, {50, 0, 20});
  }
  static void chooses(Bot& bot, int entry) {
    bot.global.actionWithNPC(server::kRegistrar, 0, entry, 0, -1, -1);
  }
  static void marries(Bot& bot) { chooses(bot, 0); }

  struct Told {
    std::vector<std::string> texts;
    std::vector<int8_t> commands;
    int32_t question = -1;  // the last one
    bool has(const std::string& text) const { return std::ranges::count(texts, text) > 0; }
    bool has(int8_t command) const { return std::ranges::count(commands, command) > 0; }
  };
  // All that has come until now.
  static Told told(Bot& bot) {
    // Asked for just to get its answer: what the server sent this bot earlier comes before
    // GET_QUEST, so the loop has it all when that arrives. By then the server has also dealt with
    // the bot's former requests, which is why tests call told() even where they drop the result.
    bot.global.getQuest(0, 0, 0);
    for (Told all;;) {
      while (bot.received.empty()) bot.session.deliver(1000);
      Message message = std::move(bot.received.front());
      bot.received.pop_front();
      all.commands.push_back(message.command);
      if (message.command == Cmd::GET_QUEST) return all;
      if (message.command != Cmd::SERVER_POPUP) continue;
      all.texts.push_back(message.r.ReadUTF());
      // A question has at least 9 bytes behind its text: a byte, an int and the int by which it is
      // answered. A popup with fewer leaves question as it was.
      if (message.r.available() < 9) continue;
      message.r.ReadSByte(), message.r.ReadInt();
      all.question = message.r.ReadInt();
    }
  }
  // Takes all waiting messages to find the question. Call told() yourself and keep its result if
  // you need the rest of them, too.
  static void answers(Bot& bot, bool agrees) { bot.global.sendSVPopup(told(bot).question, 1, agrees); }
  void bothAgree() {
    marries(nam);
    const int32_t question = told(nam).question;
    answers(hoa, true);
    // Waits until Hoa's yes has been dealt with, so that Nam's is surely the second.
    told(hoa);
    nam.global.sendSVPopup(question, 1, true);
    told(nam);
  }

  server::Server server;
  Bot nam{"Nam"}, hoa{"Hoa"}, lan{"Lan"};
};

TEST_F(AtTheRegistrar, whoSaysNoStaysWhereSheIsAndIsLeftAlone) {
  // With the constructor's haste a refusal would be long ago at once. With 1 it still counts when
  // Nam and Lan ask again below.
  server.command("haste 1");
  marries(nam);
  told(nam);
  const Told first = told(hoa);
  EXPECT_TRUE(first.has("💍 Will you marry Nam?"));
  EXPECT_FALSE(first.has(Cmd::NPC_INTERACT)) << "she has been moved";
  marries(lan);
  EXPECT_TRUE(told(lan).has("Hoa has just been asked. Try again in a while.")) << "a third one cuts in";
  hoa.global.sendSVPopup(first.question, 1, false);
  told(hoa);
  EXPECT_TRUE(told(nam).has("Hoa would rather not now."));
  for (Bot* each : {&nam, &lan}) marries(*each), told(*each);
  EXPECT_EQ(told(hoa).question, -1) << "she is asked again";
}

TEST_F(AtTheRegistrar, whoGoesAwayHasSaidNo) {
  const struct {
    const char* name;
    std::function<void()> goes, comesBack;
  } ways[] = {{"on foot",
               [&] {
                 hoa.park.doMove({30, 0, 120}, 0);
               },
               [&] {
                 hoa.park.doMove({30, 0, 20}, 0);
               }},
              {"through a gate", [&] { hoa.join(maps::kPark); },
               [&] {
                 hoa.join(maps::kWeddingGarden, {30, 0, 20});
               }}};
  // Nam has said yes each time, so Hoa's answer is the open one. The haste of the constructor
  // stays, and so her refusal in the first round doesn't keep her from being asked in the second.
  for (const auto& [name, goes, comesBack] : ways) {
    marries(nam);
    answers(nam, true);
    told(nam);
    EXPECT_TRUE(told(hoa).has("💍 Will you marry Nam?")) << name;
    goes();
    told(hoa);
    EXPECT_TRUE(told(nam).has("Hoa would rather not now.")) << name;
    comesBack();
    told(hoa);
  }
}

TEST_F(AtTheRegistrar, whoLosesTheConnectionHasRefusedNothing) {
  server.command("haste 1");
  marries(nam);
  answers(nam, true);
  told(nam);
  hoa.session.pingsAfter = 0;
  hoa.heard();  // the last ping was before that
  server.command("silence 20 Hoa");
  server.command("pass 32");
  EXPECT_TRUE(told(nam).has("Hoa isn't online."));
  EXPECT_TRUE(told(hoa).has("Not today. Come back when both of you are sure.")) << "she can still say yes";
  // Haste is 1, so a refusal would still count here. That he can ask again at once shows that her
  // silence was not taken for one.
  marries(nam);
  answers(nam, true);
  told(nam);
  server.command("drop Hoa");
  EXPECT_TRUE(told(nam).has("Hoa isn't online."));
  Bot back("Hoa");
  back.enter(server.gamePort());
  back.join(maps::kWeddingGarden, {30, 0, 20});
  marries(nam);
  told(nam);
  EXPECT_TRUE(told(back).has("💍 Will you marry Nam?")) << "at once";
  // The other way round it does not work: a proposer who drops and returns has to wait, though Hoa
  // could be asked at once after her own return.
  server.command("drop Nam");
  Bot again("Nam");
  again.enter(server.gamePort());
  again.join(maps::kWeddingGarden, {0, 0, 20});
  marries(again);
  EXPECT_TRUE(told(again).has("Hoa has just been asked. Try again in a while.")) << "he would never stop";
}

TEST_F(AtTheRegistrar, onlyTheQuestionOfAnotherStrangerKeepsHerFromBeingAsked) {
  constexpr int kHug = 121;
  server.command("haste 1");
  for (Bot* each : {&lan, &nam}) {
    each->park.setInteract(1, hoa.id, kHug, {30, 0, 20}, 0, 7, 1, {35, 0, 20}, 180);
    told(*each);
  }
  told(hoa);
  marries(nam);
  const int32_t question = told(nam).question;
  EXPECT_TRUE(told(hoa).has("💍 Will you marry Nam?"));
  nam.global.sendSVPopup(question, 1, false);
  told(nam);
  // Nam has said no to his own proposal, and still Lan is turned away, with another text than the
  // one about a recent proposal. Nam himself, who hugged last, was let through.
  marries(lan);
  EXPECT_TRUE(told(lan).has("Hoa wants to be left alone for a moment."));
}

TEST_F(AtTheRegistrar, twoYesesMarryAndWhoComesLaterSeesThemHandInHand) {
  hoa.park.setAction(3, 0, 90, {30, 20});  // on a bench
  told(hoa);
  lan.join(maps::kPark);
  marries(nam);
  const int32_t question = told(nam).question;
  marries(nam);  // a second tap
  answers(hoa, true);
  EXPECT_FALSE(told(hoa).has(Cmd::NPC_INTERACT)) << "after one yes";
  nam.global.sendSVPopup(question, 1, true);
  told(nam);
  EXPECT_TRUE(told(hoa).has(Cmd::NPC_INTERACT));
  EXPECT_EQ(server.command("ties Hoa"), "0 friends, married");
  lan.join(maps::kWeddingGarden);
  // Lan was in the park meanwhile, so what she knows comes from the messages on entering: hands
  // held, and no action, although Hoa sat down before the wedding.
  const Told seen = told(lan);
  EXPECT_TRUE(seen.has(Cmd::SET_INTERACT));
  EXPECT_FALSE(seen.has(Cmd::SET_ACTION)) << "she still sits there";

  // A baby needs both, too.
  chooses(nam, 1);
  answers(nam, true);
  told(nam);
  const int32_t baby = told(hoa).question;
  EXPECT_FALSE(told(nam).has(Cmd::PET)) << "after one yes";
  hoa.global.sendSVPopup(baby, 1, true);
  told(hoa);
  EXPECT_TRUE(told(nam).has(Cmd::PET));
}

TEST_F(AtTheRegistrar, nobodyStandsWhereTheCoupleSteps) {
  constexpr float kBody = 12;
  const auto places = [this] {  // of both, when they step before the arch
    Message stepping = nam.wait(Cmd::NPC_INTERACT);
    stepping.r.ReadSByte(), stepping.r.ReadInt(), stepping.r.ReadInt(), stepping.r.ReadShort();
    const engine::Vec3 first = stepping.r.ReadShort3();
    // The elements of a braced list are evaluated in order, so the first place, read above, is
    // followed by the second as in the message.
    return std::array{first, stepping.r.ReadShort3()};
  };
  // bothAgree() won't do here: it ends with told(nam), which would take away the NPC_INTERACT that
  // places() waits for.
  const auto marry = [this] {
    marries(nam);
    const int32_t question = told(nam).question;
    answers(hoa, true);
    nam.global.sendSVPopup(question, 1, true);
  };
  marry();
  const auto usual = places();
  server.command("to Nam divorce");
  told(nam), told(hoa);
  // Lan takes the middle between their usual places, and each of the two must then step to a place
  // more than 12 away from it.
  lan.park.doMove((usual[0] + usual[1]) / 2.f, 0);
  told(lan);
  nam.park.doMove({0, 0, 90}, 0), hoa.park.doMove({10, 0, 90}, 0);
  told(nam), told(hoa);
  marry();
  for (const engine::Vec3 place : places())
    EXPECT_GT(glm::distance(place, (usual[0] + usual[1]) / 2.f), kBody) << "in Lan";
}

TEST_F(AtTheRegistrar, whoeverWalksAwayAfterTheYesIsLeftInPeace) {
  bothAgree();
  server.command("pass 4");
  hoa.park.doMove({60, 0, 20}, 0);
  EXPECT_TRUE(told(hoa).has(Cmd::NPC_INTERACT)) << "they hold hands";
  server.command("pass 10");
  const Told last = told(hoa);
  EXPECT_FALSE(last.has(Cmd::NPC_INTERACT)) << "for the kiss";
  EXPECT_TRUE(last.has(Cmd::MESSAGE_SERVER)) << "all the same, they are married";
}

TEST_F(AtTheRegistrar, whoLosesTheConnectionAfterTheYesLearnsOfTheParty) {
  bothAgree();
  server.command("drop Hoa");
  server.command("pass 30");
  const std::string news = "You are married! 💞 The party is behind the gate to the hall.";
  EXPECT_TRUE(told(nam).has(news));
  Bot back("Hoa");
  back.enter(server.gamePort());
  // The news was given while she was away, so it must have been kept for her return.
  back.join(maps::kWeddingGarden);
  server.command("pass 5");
  EXPECT_TRUE(told(back).has(news));
}

// --- The way into the hall

struct TwoWeddings : AtTheRegistrar {
  TwoWeddings() {
    for (Bot* each : {&mai, &long_, &guest}) each->enter(server.gamePort());
    server.command("to Nam marry Hoa");
    server.command("to Mai marry Long");
  }
  struct Hall {
    int board;
    // The whole message of joining, so that two visits can be compared byte for byte.
    Bytes all;
    friend bool operator==(const Hall&, const Hall&) = default;
  };
  static Hall enters(Bot& bot) {
    bot.park.getInfoWedding(0);
    Message joined = bot.wait(Cmd::ME_JOIN_PARK);
    const auto data = joined.r.getData();
    joined.r.ReadShort();
    return {joined.r.ReadShort(), Bytes(data.begin(), data.end())};
  }
  Bot mai{"Mai"}, long_{"Long"}, guest{"Guest"};
};

TEST_F(TwoWeddings, leadEachGuestToTheRightOne) {
  const int first = enters(nam).board;
  EXPECT_EQ(enters(hoa).board, first);
  EXPECT_EQ(enters(guest).board, first) << "the later couple is at home";
  // Mai is led to another hall than the first couple. From then on both weddings have somebody in,
  // and Lan, who has no tie to either yet, gets the later one.
  const int second = enters(mai).board;
  EXPECT_NE(second, first);
  enters(long_);
  EXPECT_EQ(enters(lan).board, second) << "both celebrate: the latest";
  server.command("drop Guest");
  Bot again("Guest");
  again.enter(server.gamePort());
  EXPECT_EQ(enters(again).board, first) << "where the guest was";

  lan.join(maps::kPark);
  lan.park.requestAddFriend(nam.id);
  told(lan);
  nam.park.confirmAddFriend(lan.id, true);
  told(nam);
  for (Bot* each : {&mai, &long_}) each->join(maps::kPark);
  EXPECT_EQ(enters(lan).board, first) << "where a friend marries";

  told(again);
  server.command("drop Nam");
  EXPECT_TRUE(told(again).has("There can be no ceremony without Nam."));
}

TEST_F(TwoWeddings, oneIsThereForWhoeverWasPutOutOfTheOther) {
  constexpr int kClosed = -1;
  const int first = enters(nam).board;
  EXPECT_EQ(enters(guest).board, first);
  server.command("haste 1");  // he stays out for some minutes
  server.command("danceKick Guest");
  const int second = enters(guest).board;
  EXPECT_NE(second, kClosed);
  EXPECT_NE(second, first);
  // His first hall stays shut to him at haste 1, and without Mai there is no second wedding to go
  // to, so -1 comes in place of a board.
  server.command("drop Mai");
  EXPECT_EQ(enters(guest).board, kClosed);
}

TEST_F(TwoWeddings, eachBeginsInItsOwnTime) {
  const int first = enters(nam).board;
  enters(hoa);
  server.command("pass 7");
  for (Bot* each : {&nam, &hoa}) each->join(maps::kPark);
  // Nam and Hoa left 7 into their wait, and the same hall now serves Mai. After the next 7 their
  // count would be at 14 but hers is at 7, and hers ends within the 4 after that.
  EXPECT_EQ(enters(mai).board, first);
  enters(long_);
  server.command("pass 7");
  EXPECT_FALSE(told(mai).has(Cmd::WEDDING)) << "when the other one would have begun";
  server.command("pass 4");
  EXPECT_TRUE(told(mai).has(Cmd::WEDDING));
}

TEST_F(TwoWeddings, beginForNobodyWhoIsDivorcedMeanwhile) {
  for (Bot* each : {&nam, &hoa, &guest}) enters(*each);
  server.command("to Nam divorce");
  told(nam);
  server.command("pass 40");
  EXPECT_FALSE(told(nam).has(Cmd::WEDDING));
  EXPECT_TRUE(told(guest).has("The wedding of Nam and Hoa won't take place."));
}

TEST_F(TwoWeddings, callTheGuestsAwayFromAnOldParty) {
  const int first = enters(nam).board;
  for (Bot* each : {&hoa, &guest, &lan}) enters(*each);
  server.command("wedding Nam");
  for (Bot* each : {&nam, &hoa, &guest, &lan}) each->park.sendInfoWedding(99), told(*each);
  for (Bot* each : {&nam, &guest}) each->join(maps::kPark);
  EXPECT_EQ(enters(guest).board, first) << "the bride is there";
  for (Bot* each : {&hoa, &guest}) each->join(maps::kPark);
  // Lan is still at the old party, so Mai gets a hall of her own. Now that Hoa has left the old
  // one, too, the guest and even Nam are led to the new one.
  const int second = enters(mai).board;
  enters(long_);
  ASSERT_NE(second, first);
  for (Bot* each : {&guest, &nam}) EXPECT_EQ(enters(*each).board, second) << each->name;
}

TEST_F(TwoWeddings, leadToThePartyWhoeverComesAtTheEnd) {
  for (Bot* each : {&nam, &hoa}) enters(*each);
  server.command("wedding Nam");
  for (Bot* each : {&nam, &hoa}) told(*each);
  enters(guest);
  server.command("drop Hoa");
  Bot back("Hoa");
  back.enter(server.gamePort());
  enters(back);
  nam.park.sendInfoWedding(99);
  told(nam);
  server.command("pass 10");
  for (Bot* each : {&guest, &back}) {
    Message script = each->wait(Cmd::WEDDING);
    const auto data = script.r.getData();
    // The script ends in 0 steps: those who come this late have no ceremony to play, and reporting
    // its end leads them to the party.
    EXPECT_EQ(data[data.size() - 1], 0) << "steps for " << each->name;
    each->park.sendInfoWedding(99);
    EXPECT_TRUE(told(*each).has(Cmd::SELECTED_MUSIC_DANCE)) << each->name;
  }
}

// By then the couple has perhaps danced, or still does.
enum class FirstDance { IsToCome, GoesOn, IsOver };
struct SleepyGuest : TwoWeddings, testing::WithParamInterface<FirstDance> {
  void dance(bool isToEnd) {
    DanceService nams(nam.session), hoas(hoa.session);
    hoas.doReady(true);
    told(hoa);
    nams.doStart();
    nam.wait(Cmd::START_DANCE);
    constexpr int kLast = 200;
    // The dance is left running for the caller; otherwise both finish it and come back from the
    // results.
    if (!isToEnd) return;
    for (DanceService* each : {&nams, &hoas}) each->doLoaded(loadedKinds::Loaded);
    told(hoa), told(nam);
    for (DanceService* each : {&nams, &hoas}) each->doState(Dance::MISS, kLast, {});
    while (!told(nam).has(Cmd::FINISH_INFO)) server.command("pass 5");
    for (DanceService* each : {&nams, &hoas}) each->doLoaded(loadedKinds::Back);
    told(hoa), told(nam);
  }
};
TEST_P(SleepyGuest, isLedToThePartyAndKeepsNobodyFromDancing) {
  for (Bot* each : {&nam, &hoa, &guest}) enters(*each);
  server.command("wedding Nam");
  told(guest);
  guest.session.pingsAfter = 0;
  guest.heard();  // the last ping was before that
  // The guest is silent for 31, so the couple gets to its party without his having reported the
  // end of the ceremony.
  server.command("silence 31 Guest");
  for (Bot* each : {&nam, &hoa}) each->park.sendInfoWedding(99), told(*each);
  if (GetParam() != FirstDance::IsToCome) dance(GetParam() == FirstDance::IsOver);
  guest.global.sendPing();
  Message script = guest.wait(Cmd::WEDDING);
  const auto data = script.r.getData();
  EXPECT_EQ(data[data.size() - 1], 0) << "steps";
  if (GetParam() == FirstDance::GoesOn) return;
  guest.park.sendInfoWedding(99);
  // He just watches and has not said that he is ready, which must not hold up the others. dance()
  // returns once Nam is told of the start, and that is the proof.
  DanceService(guest.session).changeStatusDance(false, -1);
  told(guest);
  dance(false);
}
INSTANTIATE_TEST_SUITE_P(Wedding, SleepyGuest,
                         testing::Values(FirstDance::IsToCome, FirstDance::GoesOn, FirstDance::IsOver));

TEST_F(TwoWeddings, callTheBrideWhoStillReadsTheResultsToTheNextDance) {
  constexpr int kLast = 200;
  DanceService nams(nam.session), hoas(hoa.session);
  for (Bot* each : {&nam, &hoa}) enters(*each);
  server.command("wedding Nam");
  for (Bot* each : {&nam, &hoa}) each->park.sendInfoWedding(99), told(*each);
  nams.doStart();
  nam.wait(Cmd::START_DANCE);
  for (DanceService* each : {&nams, &hoas}) each->doLoaded(loadedKinds::Loaded);
  told(hoa), told(nam);
  for (DanceService* each : {&nams, &hoas}) each->doState(Dance::MISS, kLast, {});
  while (!told(nam).has(Cmd::FINISH_INFO)) server.command("pass 5");
  // Hoa doesn't send hers: she still reads the results when Nam starts anew 61 later. Her return
  // after that must bring START_DANCE, and a second one must not.
  nams.doLoaded(loadedKinds::Back);
  told(nam);
  server.command("pass 61");
  nams.doStart();
  told(nam), told(hoa);
  hoas.doLoaded(loadedKinds::Back);
  EXPECT_TRUE(told(hoa).has(Cmd::START_DANCE));
  hoas.doLoaded(loadedKinds::Back);
  EXPECT_FALSE(told(hoa).has(Cmd::START_DANCE)) << "back from this one";
}

TEST_F(TwoWeddings, tellWhomThePartyWaitsFor) {
  const std::string waits = "The party is waiting for Nam and Hoa.";
  server.command("drop Mai");  // there is no other wedding
  for (Bot* each : {&nam, &hoa, &guest}) enters(*each);
  server.command("wedding Nam");
  told(guest);
  server.command("drop Nam");
  EXPECT_FALSE(told(guest).has(waits)) << "the bride is there";
  server.command("drop Hoa");
  EXPECT_FALSE(told(guest).has(waits)) << "the ceremony goes on";
  // For the guest the ceremony lasts until he reports its end. Not before the party does he learn
  // whom it waits for, though both have gone already.
  guest.park.sendInfoWedding(99);
  const Told party = told(guest);
  EXPECT_TRUE(party.has(waits));
  EXPECT_TRUE(party.has(Cmd::ADD_DYNAMIC_OBJ)) << "in a bare hall";
  enters(lan);
  EXPECT_TRUE(told(lan).has(waits)) << "who comes later";

  Bot back("Nam");
  back.enter(server.gamePort());
  enters(back);
  told(guest);
  server.command("drop Nam");
  EXPECT_TRUE(told(guest).has(waits)) << "again";
}

TEST_F(TwoWeddings, letAllDanceInTwoTeams) {
  constexpr int kGroup = 2, kNone = -1;
  constexpr int kTeams[] = {1, 1, 1, 2, 2, 2, kNone, kNone};  // clients ask for no fourth place in one
  // A list, because its elements stay where they are when it grows, and the vector below keeps
  // pointers to them.
  std::list<Bot> more;
  for (const char* name : {"An", "Binh", "Chi", "Dung"}) more.emplace_back(name).enter(server.gamePort());
  std::vector<Bot*> all{&nam, &hoa, &guest, &lan};
  for (Bot& each : more) all.push_back(&each);
  for (Bot* each : all) enters(*each);
  server.command("wedding Nam");
  for (Bot* each : all) each->park.sendInfoWedding(99), told(*each);
  DanceService(nam.session).doSelectedMusic(1, 0, 0, 0, kGroup);
  // In this order Nam, Hoa and Guest form team 1, Lan, An and Binh team 2, while Chi and Dung have
  // none. Dung is more.back(), so the last check is on one without a team.
  for (size_t i = 0; i < all.size(); ++i) {
    DanceService dances(all[i]->session);
    dances.changeStatusDance(true, kTeams[i]);
    dances.doReady(true);
    told(*all[i]);
  }
  DanceService(nam.session).doStart();
  told(nam);
  EXPECT_TRUE(told(more.back()).has(Cmd::START_DANCE));
}

TEST_F(TwoWeddings, leaveNoCakeForTheNextOne) {
  // The hall before the party. At the end the same guest must be sent the same bytes, so nothing
  // that was added for the party may be left.
  const Hall empty = enters(guest);
  guest.join(maps::kPark);
  for (Bot* each : {&nam, &hoa}) enters(*each);
  server.command("wedding Nam");
  nam.park.sendInfoWedding(99);
  EXPECT_TRUE(told(nam).has(Cmd::ADD_DYNAMIC_OBJ));
  for (Bot* each : {&nam, &hoa}) each->join(maps::kPark);
  EXPECT_EQ(enters(guest), empty);
}

}  // namespace
