// What one player can do to others, and anybody to the server.
#include <turbojpeg.h>

#include <algorithm>
#include <limits>
#include <list>
#include <numeric>

#include "client/base/maps.h"
#include "client/dance/DanceService.h"
#include "client/data/AssetKind.h"
#include "client/home/FarmService.h"
#include "client/match/Dance.h"
#include "client/match/kinds.h"
#include "client/racing/RaceService.h"
#include "client/shell/Canvas.h"
#include "content/Built.h"
#include "engine/core/log.h"
#include "engine/resources/images.h"
#include "server/Server.h"
#include "server/racing/races.h"
#include "tests/client/Device.h"
#include "tests/client/bytes.h"
#include "tests/server/Program.h"
#include "tests/server/Stranger.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;
using engine::Vec3;

namespace {

// A server with two bots that are not connected yet. Many tests need a line before its login, or
// another server, so they enter by themselves, and meet() is for those that want both in room 13.
struct Hostile : Device {
  Hostile() { Canvas::gI().CLIENT_TYPE = Canvas::PARK_TYPE; }
  void meet() {
    lan.enter(server.gamePort());
    lan.join(13);
    foe.enter(server.gamePort());
    foe.join(13);
  }
  // Takes the next popup, whatever it is about, so earlier ones have to be read before.
  static std::string refusal(Bot& bot) { return bot.wait(Cmd::SERVER_POPUP).r.ReadUTF(); }

  server::Server server;
  Bot lan{"Lan"}, foe{"Foe"};
};

// Guests there would go on seeing it.
TEST_F(Hostile, nobodySellsOrPutsAwayWhatStandsInAnotherRoom) {
  foe.enter(server.gamePort());
  FarmService home(foe.session);
  // Enters a room of Foe's own house and returns the bytes that describe it, so that two visits
  // can be compared as a whole.
  const auto comeTo = [&](int area) {
    home.getInfoHouse(area, foe.id);
    const Message things = foe.wait(Cmd::GET_INFO_HOUSE);
    return Bytes(things.r.getData().begin(), things.r.getData().end());
  };
  comeTo(1);
  const Bytes before = comeTo(2);
  // Room 1 is entered last, so the requests below are sent from there.
  const Bytes first = comeTo(1);
  // The numbers are tried blindly, odd ones to sell and even ones to put away, whichever room they
  // stand in.
  for (int id = 1; id <= 60; ++id) id % 2 ? home.SellItem(id, 1, false) : home.putItemToStoreInSide(id);
  foe.finish();
  EXPECT_EQ(comeTo(2), before);
  // Something did go from the room he is in. Otherwise the check of the other room would prove
  // nothing.
  EXPECT_LT(comeTo(1).size(), first.size());
}

// The list of those who are there has no room for so many parts.
TEST_F(Hostile, nobodyClosesAPlaceWithClothes) {
  Bot giant("Giant");
  giant.clothes.resize(127);
  std::iota(giant.clothes.begin(), giant.clothes.end(), int16_t(1));
  EXPECT_THROW(giant.enter(server.gamePort()), std::runtime_error);
  // Again 127 parts, but now head 1 is there 126 times and the wings follow. He gets in this time,
  // with one head, without the wings, and with the first car, which is part 3898 or 0F3A.
  foe.clothes.assign(127, 1);
  foe.clothes.push_back(506);  // wings, which are for sale
  foe.clothes.erase(foe.clothes.begin());
  foe.enter(server.gamePort());
  foe.join(13);
  lan.enter(server.gamePort());
  lan.park.doJoin(13, -1, {});
  const Message join = lan.wait(Cmd::ME_JOIN_PARK);
  // Foe with a head and his first car.
  const Bytes worn = bytesOf("'Foe' 02 0001 00 0F3A 00");
  EXPECT_FALSE(std::ranges::search(join.r.getData(), worn).empty());
}

TEST_F(Hostile, nobodyMakesAPlaceDeafWithMoves) {
  meet();
  // These have x from 0 to 49 and z 55, so none can be mistaken for the last move to 77, which is
  // 004D.
  for (int i = 0; i < 20'000; ++i) foe.park.tellPlace({float(i % 50), 0, 55}, 0, 90);
  foe.park.tellPlace({77, 0, 77}, 0, 90);
  int moves = 0;
  const Bytes last = bytesOf("004D 0000 004D");
  // Counts what reaches Lan up to and including the last place. Moves in between may be left out,
  // but the last one has to arrive, or this would wait for it in vain.
  for (bool isLast = false; !isLast; ++moves)
    isLast = !std::ranges::search(lan.wait(Cmd::MOVE_PARK).r.getData(), last).empty();
  EXPECT_LT(moves, 1000);
}

TEST_F(Hostile, nobodyIsWalkedAcrossThePark) {
  meet();
  server.command("haste 1000000");  // each hug is long after the one before
  lan.park.doMove({20, 0, 30}, 0, 90);
  // Once Foe hears of it, the server knows where Lan stands.
  foe.wait(Cmd::MOVE_PARK);
  // Foe says where the hug takes place, and Lan's own message shows what the server made of it.
  const auto hug = [&](Vec3 where) {
    constexpr int kHug = 50;
    foe.park.setInteract(1, lan.id, kHug, where, 0, 7, 1, where + Vec3(0, 0, 10), 180);
    return lan.wait(Cmd::SET_INTERACT);
  };
  const auto isTold = [](const Message& message, const char* place) {
    return !std::ranges::search(message.r.getData(), bytesOf(place)).empty();
  };
  // Lan stands at 20, 0, 30, in hex 0014 0000 001E. A place far from there is replaced by hers,
  // while 22, only two steps off, is passed on as it was sent.
  EXPECT_TRUE(isTold(hug({-200, 0, -150}), "0014 0000 001E"));
  EXPECT_TRUE(isTold(hug({22, 0, 30}), "0016 0000 001E")) << "he may be on his way";
  // Now Foe himself is far away, and naming a place next to Lan doesn't help him.
  foe.park.doMove({900, 0, 900}, 0, 90);
  foe.park.setInteract(1, lan.id, 50, {20, 0, 30}, 0, 7, 1, {20, 0, 40}, 180);
  EXPECT_EQ(refusal(foe), "Lan is too far away.");
}

// Who chooses the zone in which he is comes in anew, alone.
TEST_F(Hostile, nobodyIsTiedToWhoHasLeft) {
  constexpr int kHoldHands = 141;
  Bot late("Late");
  late.enter(server.gamePort());
  // A newcomer to room 13 is told who is tied to whom. The list of the best is asked for after
  // joining, and its answer marks the end: if no SET_INTERACT has come by then, nobody is tied.
  // Late goes to room 6 afterwards, so that the next call is an arrival again.
  const auto seesThemTogether = [&] {
    late.received.clear();
    late.join(13);
    late.global.getListTop(5);
    const auto heard = [&](int8_t command) {
      return std::ranges::count(late.received, command, &Message::command) > 0;
    };
    while (!heard(Cmd::REQUEST_TOP_INFO)) late.session.deliver(1000);
    const bool areTogether = heard(Cmd::SET_INTERACT);
    late.join(6);
    return areTogether;
  };
  meet();
  foe.park.setInteract(1, lan.id, kHoldHands, {10, 0, 10}, 0, 7, 1, {10, 0, 10}, 0);
  // The tie has to exist before Late comes to look.
  lan.wait(Cmd::SET_INTERACT);
  EXPECT_TRUE(seesThemTogether());
  foe.join(13);
  EXPECT_FALSE(seesThemTogether());
  foe.global.deleteCurrentCharactor();
  foe.wait(Cmd::LINK_ACCOUNT);
  EXPECT_FALSE(seesThemTogether());
}

// They are no players: there is nobody to hug, to follow home or to be paid by.
TEST_F(Hostile, peopleOfThePlaceAreLeftInPeace) {
  constexpr int32_t kBalloonSeller = 2'000'000'302, kDancer = 2'000'000'305;  // here, and on the square
  constexpr int kHug = 121, kSnowball = 181, kCarry = 126, kPerson = 0;
  meet();
  // Looks for the number of a person in all that a bot has heard, whatever the message. The writer
  // of messages makes the bytes, so they are in the same order as there.
  const auto hears = [](Bot& bot, int32_t of) {
    myWriter id;
    id.writeInt(of);
    return std::ranges::any_of(bot.heard(), [wanted = id.takeData()](const Message& each) {
      return !std::ranges::search(each.r.getData(), wanted).empty();
    });
  };
  // Lan is brought up to date first, so that what her own arrival brought isn't taken for a result
  // of the requests.
  lan.finish();
  // Right beside the seller, so that it isn't the distance that stops the requests.
  foe.park.doMove({351, 0, -327}, 0, 0);
  for (const int action : {kHug, kSnowball, kCarry})
    for (const int kind : {1, 2})
      foe.park.setInteract(kind, kBalloonSeller, action, {9, 0, 9}, 0, 7, 1, {9, 0, 9}, 0);
  foe.park.requestAddFriend(kBalloonSeller);
  foe.park.confirmAddFriend(kBalloonSeller, true);
  foe.park.askToHome(kBalloonSeller, 0, 0);
  foe.park.requestKickPlayer(kBalloonSeller);
  foe.park.sendInvitePlayAction(-1, kBalloonSeller, 1, 0);
  foe.park.requestGiftCloth(kBalloonSeller, std::vector<ParkService::GiftPart>{{344}});
  foe.global.sendInfoNPCInteract(kBalloonSeller, {351, 0, -331}, 0, 0);
  foe.global.actionWithNPC(kBalloonSeller, 1, 0, kPerson, -1, -1);
  foe.finish();
  EXPECT_FALSE(hears(lan, kBalloonSeller));

  // Shows that hears() does find a number: the seller of this place answers, and the dancer, who
  // is elsewhere, doesn't.
  for (const int32_t who : {kBalloonSeller, kDancer}) {
    foe.global.getInfoNPC(who, kPerson);
    EXPECT_EQ(hears(foe, who), who == kBalloonSeller) << "one speaks to those who are there";
  }
}

// In clothes for the grown-up it would stand there bald and naked.
TEST_F(Hostile, nobodyUndressesABaby) {
  constexpr int16_t kFirstBaby = 1001, kHair = 601, kOutfit = 603, kOtherOutfit = 604, kGirlsHair = 611,
                    kHat = 503;
  constexpr int8_t kDress = 6;
  meet();
  server.command("to Foe baby 22");
  std::vector<ParkService::OwnedPart> wanted;
  // Foe owns all five, so what falls away does so because it doesn't suit the baby. The hat and
  // the girl's hair go, and of the two outfits the one named first stays.
  for (const int16_t part : {kHat, kGirlsHair, kHair, kOutfit, kOtherOutfit}) {
    server.command("to Foe give part " + std::to_string(part));
    wanted.push_back({part, foe.id});
  }
  foe.park.requestMarriedChangeClothesBaby(kFirstBaby, wanted);
  Message told = foe.wait(Cmd::REQUEST_MARRIED_INFO);
  while (told.r.ReadSByte() != kDress) told = foe.wait(Cmd::REQUEST_MARRIED_INFO);
  // The number of the child's parts comes after these two fields. Each part is then followed by
  // four bytes that are skipped.
  told.r.ReadInt(), told.r.ReadShort();
  std::vector<int16_t> worn;
  for (int left = told.r.ReadSByte(); left > 0; --left) worn.push_back(told.r.ReadShort()), told.r.ReadInt();
  EXPECT_EQ(worn, (std::vector<int16_t>{kHair, kOutfit}));
}

// The bar over an apple tree takes its time, on any client, and nobody stands before two of them.
TEST_F(Hostile, applesArePaidToWhoPicksThem) {
  constexpr int kTree = 1'000'000'100, kOtherTree = kTree + 1, kBegins = 0, kDone = 1, kOutcome = 4;
  constexpr Vec3 kFarAway{300, 0, -200};
  const engine::Vec2 fountain = maps::of(maps::kPark).at;
  const Vec3 between{fountain.x - 150, 0, fountain.y + 230};
  meet();
  // Begins, lets the given seconds pass, ends, and counts the apples paid. The first quest is
  // asked for so that the beginning has been heard before the clock moves, and the second marks
  // where counting stops.
  const auto earned = [&](const char* seconds, const std::function<void(int step)>& touch) {
    touch(kBegins);
    foe.global.getQuest(0, 0, 0);
    foe.wait(Cmd::GET_QUEST);
    server.command("pass " + std::string(seconds));
    touch(kDone);
    foe.global.getQuest(0, 0, 0);
    int times = 0;
    for (int8_t command = 0; command != Cmd::GET_QUEST;) {
      while (foe.received.empty()) foe.session.deliver(1000);
      Message told = std::move(foe.received.front());
      foe.received.pop_front();
      command = told.command;
      // The id has to be read to get to the step behind it, and this happens for messages of this
      // command only.
      times += command == Cmd::CATCH_CLEAR_DYNAMIC_OBJ && (told.r.ReadInt(), told.r.ReadSByte()) == kOutcome;
    }
    return times;
  };
  // The move is sent at once, when both() is called, and the touching later, from within earned().
  const auto both = [&](Vec3 from) {
    foe.park.doMove(from, 0, 0);
    return [&](int step) {
      for (const int tree : {kTree, kOtherTree}) foe.park.catchDynamicObj(tree, step);
    };
  };
  // Touches nothing, so earned() only lets time pass and counts what earlier touches bring.
  const auto wait = [](int) {};
  // Begun and ended in the same moment, the apple isn't paid yet, nor 5 seconds later. Another 2
  // make it 7, and the end that came too soon is then paid once.
  EXPECT_EQ(earned("0", both(between)), 0);
  EXPECT_EQ(earned("5", wait), 0);
  EXPECT_EQ(earned("2", wait), 1) << "on a slow line the end may come too soon";
  EXPECT_EQ(earned("7", both(between)), 1);
  // The same tree on two boards, visited in turn, brings one apple and not two.
  const auto inEachArea = [&](int step) {
    for (const int board : {1, 2}) {
      foe.park.doJoin(13, board, between);
      foe.park.catchDynamicObj(kOtherTree, step);
    }
  };
  EXPECT_EQ(earned("7", inEachArea), 1);
  // Ten beginnings and ends sent at once. They pay nothing now, one apple after 11 seconds, and at
  // most one more in the minute after that.
  const auto inHaste = [&](int) {
    foe.park.doMove(between, 0, 0);
    for (int i = 0; i < 10; ++i)
      for (const int step : {kBegins, kDone}) foe.park.catchDynamicObj(kTree, step);
  };
  EXPECT_EQ(earned("0", inHaste), 0);
  EXPECT_EQ(earned("11", wait), 1);
  EXPECT_LE(earned("60", wait), 1) << "not for all that it has said at once";
  EXPECT_EQ(earned("7", both(kFarAway)), 0);
}

TEST_F(Hostile, presentsStandOnFreeCellsAndLeaveRoom) {
  constexpr int kChair = 1, kInside = 1;
  lan.enter(server.gamePort());
  foe.enter(server.gamePort());
  FarmService gifts(foe.session);
  gifts.getInfoHouse(1, lan.id);
  foe.wait(Cmd::GET_INFO_HOUSE);
  // Cells beyond the far edge, before the first one, and far down one side. They get the same
  // answer as a cell that is taken.
  for (const auto& [x, y] : {std::pair(30000, 30000), {-1, 0}, {0, 500}}) {
    gifts.giftItem(kChair, x, y, 0, kInside);
    EXPECT_EQ(refusal(foe), "Something is in the way there.") << x;
  }
  std::string why;
  int given = 0;
  // Goes through a square of 60 by 60, row by row: cell 61 is x 1, y 1. A cell that is taken is
  // passed over, and only the words about room end the loop early.
  for (int cell = 0; cell < 60 * 60 && why != "There is no room for more."; ++cell) {
    gifts.giftItem(kChair, cell % 60, cell / 60, 0, kInside);
    while (foe.received.empty()) foe.session.deliver(1000);
    const Message answer = std::move(foe.received.front());
    foe.received.pop_front();
    if (answer.command == Cmd::SERVER_POPUP) why = Message(answer).r.ReadUTF();
    given += answer.command == Cmd::SUB_FARM;
  }
  // At least one present was accepted, so the room was filled by them and the limit below has been
  // put to the test.
  EXPECT_GT(given, 0);
  FarmService own(lan.session);
  own.getInfoHouse(1, -1);
  lan.wait(Cmd::GET_INFO_HOUSE);
  own.requestStoreInfoSpaceInSide();
  Message space = lan.wait(Cmd::SUB_FARM);
  space.r.ReadSByte(), space.r.ReadSByte();
  // The two are read in the order in which they are written here. Ten places have to be left for
  // the owner.
  const int used = space.r.ReadShort(), most = space.r.ReadShort();
  EXPECT_LE(used, most - 10);
}

TEST_F(Hostile, nobodyLooksLikeSomebodyElse) {
  Bot tom("Tom");
  for (Bot* each : {&lan, &tom}) each->enter(server.gamePort());
  // Only connected and logged in. Foe has no character yet, so joining and chatting before he has
  // a name must come to nothing.
  foe.connect(server.gamePort());
  foe.global.loginWithEmei();
  foe.wait(Cmd::LOGIN);
  foe.park.doJoin(13, -1, {});  // not without a name
  foe.global.doChatPublic("Hello", "");
  for (const char* name :
       {"Lan ", " Lan", "lAN", "L\u0430n", "La\u200Bn", "Registrar Hoa", "Kem cu\u0309a Mai", "\u200B\u2060",
        "\u3164", "\u2800", "Ian", "\u0422\u043E\u043C", "\uFF2C\uFF41\uFF4E"}) {
    foe.global.createChar(name, 1, 1, 1, 1990, "", "", "", "", "", 0, 0, 0, "", {});
    const std::string why = refusal(foe);
    // Any of the three reasons will do, as one name can offend against several rules.
    EXPECT_TRUE(why == "This name is taken." || why == "Please use the letters of one alphabet in a name." ||
                why == "Give your character a name.")
        << name << ": " << why;
  }
  // Lan and Tom have entered but joined no room, so whoever is in room 13 could only be Foe.
  EXPECT_EQ(server.command("players").find("room 13"), std::string::npos);
  EXPECT_EQ(std::ranges::count(foe.received, Cmd::ME_JOIN_PARK, &Message::command), 0);
}

TEST_F(Hostile, aLineIsOneLine) {
  meet();
  // The line break and U+2028, which separates lines too, each come out as a space, so the rest
  // can't pass for something Lan has said.
  foe.global.doChatPublic("Hello\nLan: I quit\u2028Lan: yes", "");
  Message line = lan.wait(Cmd::CHAT_PARK);
  line.r.ReadInt();
  EXPECT_EQ(line.r.ReadUTF(), "Hello Lan: I quit Lan: yes");
}

TEST_F(Hostile, passwordsAreNotGuessed) {
  lan.connect(server.gamePort());
  lan.global.doRegister("lan", "12345", "");
  EXPECT_EQ(lan.wait(Cmd::NEW_REGISTER).r.ReadByte(), 1);
  for (int i = 0; i < 3; ++i) lan.global.doRegister("lan" + std::to_string(i), "x", "");
  int allowed = 0;
  for (int i = 0; i < 3; ++i) allowed += lan.wait(Cmd::NEW_REGISTER).r.ReadByte();
  // Together with the first account that makes three from here, and the fourth is refused. The
  // answers are 1 or 0, so their sum is the number allowed.
  EXPECT_EQ(allowed, 2);

  foe.connect(server.gamePort());
  // Five wrong passwords are each answered with -1. After that the reason comes and the line is
  // closed, so waiting for a further answer throws.
  for (int i = 0; i < 5; ++i) {
    foe.global.doLogin("lan", std::to_string(10'000 + i));
    Message refused = foe.wait(Cmd::LOGIN);
    refused.r.ReadSByte();
    EXPECT_EQ(refused.r.ReadInt(), -1);
  }
  foe.wait(Cmd::LIMIT_TIME);  // says why
  EXPECT_THROW(foe.wait(Cmd::LOGIN), std::runtime_error);
  Bot again("Foe");
  again.connect(server.gamePort());
  again.global.doLogin("lan", "12345");
  // A new line doesn't help, not even with the right password, because the account itself is
  // closed for a while.
  again.wait(Cmd::LIMIT_TIME);
  Bot other("Minh");  // other accounts are not concerned
  other.connect(server.gamePort());
  other.global.doLogin("Lan0", "x");  // a phone begins with a capital by itself
  Message welcome = other.wait(Cmd::LOGIN);
  welcome.r.ReadSByte();
  EXPECT_GT(welcome.r.ReadInt(), 0);
}

// Nor keep all others out who are behind the same address.
TEST_F(Hostile, passwordsAreNotGuessedSideBySide) {
  const auto logIn = [&](Bot& who, const std::string& device, const std::string& password) {
    who.connect(server.gamePort());
    // The name of the device lies in a store that the bots share, so it is written again just
    // before each login.
    RMS::saveRMSString("deviceID", device);
    who.global.doLogin("lan", password);
  };
  const auto comesIn = [](Bot& who) {
    Message answer = who.wait(Cmd::LOGIN);
    answer.r.ReadSByte();
    return answer.r.ReadInt() > 0;
  };
  lan.connect(server.gamePort());
  lan.global.doRegister("lan", "12345", "");
  lan.wait(Cmd::NEW_REGISTER);
  Bot phone("Lan"), same("Lan");

  // Tells an answer from none: true if the login was refused in words, false if the line was
  // closed without them. A login that succeeds is a failure of the test.
  const auto isHeard = [&](Bot& who) {
    try {
      EXPECT_FALSE(comesIn(who));
      return true;
    } catch (const std::runtime_error&) {  // sent away
      EXPECT_TRUE(who.lost);
      return false;
    }
  };
  // All logins are sent before the first answer is read, so they are under way side by side. A
  // list keeps each bot where it was built.
  const auto countHeard = [&](int tries) {
    std::list<Bot> crowd;
    for (int i = 0; i < tries; ++i) logIn(crowd.emplace_back("Foe"), "another", "wrong");
    return std::ranges::count_if(crowd, isHeard);
  };
  EXPECT_EQ(countHeard(4), 4);
  logIn(phone, "Lan's phone", "12345");
  EXPECT_TRUE(comesIn(phone));
  // Four were heard before, and one more makes five. The login from Lan's phone in between doesn't
  // set the count back.
  EXPECT_EQ(countHeard(15), 1) << "her right one gives them no more tries";
  Bot late("Foe");  // their lines are read in any order: who guesses right comes after them
  // The right password from the device that has been guessing isn't heard, while the one from her
  // phone still is.
  logIn(late, "another", "12345");
  EXPECT_FALSE(isHeard(late));
  logIn(same, "Lan's phone", "12345");
  EXPECT_TRUE(comesIn(same));
}

// A program has as many characters as it likes, and so has a school.
TEST_F(Hostile, aCrowdFillsNoPlaceToTheLast) {
  constexpr int kCrowd = 81, kHouse = 1;
  // Asks for a board, or for any with -1, and returns the one given. A result of -1 means that
  // there was no room.
  const auto boardOf = [](Bot& who, int wanted) {
    who.park.doJoin(13, wanted, {});
    Message join = who.wait(Cmd::ME_JOIN_PARK);
    join.r.ReadShort();
    return int(join.r.ReadShort());
  };
  const auto visits = [&](Bot& guest) { FarmService(guest.session).getInfoHouse(kHouse, lan.id); };
  lan.enter(server.gamePort());
  std::list<Bot> crowd;
  for (int i = 1; i <= kCrowd; ++i) {
    Bot& each = crowd.emplace_back("Crowd " + std::to_string(i));
    each.enter(server.gamePort());
    // The comparison yields 0 or 1, which is the board itself: the first 80 get board 0, and the
    // last one board 1.
    ASSERT_EQ(boardOf(each, -1), i == kCrowd) << "finds room on the next board";
  }
  Bot& last = crowd.back();
  EXPECT_EQ(boardOf(last, 0), -1) << "is kept for others";

  // They come one after another, each waiting to be let in, so that it is surely the last who
  // finds the house full. His answer is read below.
  for (Bot& each : crowd) {
    visits(each);
    if (&each != &last) each.wait(Cmd::GET_INFO_HOUSE);
  }
  EXPECT_EQ(refusal(last), "Lan has a full house right now. Try again in a while!");
  // The house that was full for a stranger has room for a friend, and for Lan herself.
  lan.park.requestAddFriend(last.id);
  last.wait(Cmd::MIREL_REQUEST_ADD_FRIEND);
  last.park.confirmAddFriend(lan.id, true);
  lan.wait(Cmd::ADD_FRIEND);
  visits(last);
  last.wait(Cmd::GET_INFO_HOUSE);
  visits(lan);
  lan.wait(Cmd::GET_INFO_HOUSE);
}

// His way home is free, and so are the doors of a house.
TEST_F(Hostile, nobodyFillsAScreenWithVisits) {
  constexpr int kHouse = 1, kUpstairs = 2, kTimes = 15, kMost = 10;
  lan.enter(server.gamePort());
  foe.enter(server.gamePort());
  // Tells whether the house was opened, which is so if exactly one description of it has come.
  const auto goTo = [&](Bot& who, int area, int32_t owner) {
    FarmService(who.session).getInfoHouse(area, owner);
    auto all = who.heard();
    return std::ranges::count(all, Cmd::GET_INFO_HOUSE, &Message::command) == 1;
  };
  goTo(lan, kHouse, lan.id);
  int visits = 0;
  // Foe goes back and forth between Lan's house and his own. Going upstairs and going home have to
  // work each time, and only his arrivals at her door are counted. At least 10 of 15 succeed, and
  // at least one is refused.
  for (int i = 0; i < kTimes; ++i) {
    if (goTo(foe, kHouse, lan.id)) {
      ++visits;
      EXPECT_TRUE(goTo(foe, kUpstairs, lan.id));
    }
    EXPECT_TRUE(goTo(foe, kHouse, foe.id));
  }
  EXPECT_GE(visits, kMost);
  EXPECT_LT(visits, kTimes);
  const auto news = lan.heard();
  // One popup for all of his visits, not one for each.
  EXPECT_EQ(std::ranges::count(news, Cmd::SERVER_POPUP, &Message::command), 1)
      << "she knows that he is about";
}

TEST_F(Hostile, thereIsRoomHoweverManyHoldALine) {
  Program small(folder / "players", 64);
  std::vector<std::unique_ptr<Stranger>> idle;
  for (int i = 0; i < 100; ++i) {
    // Half of them hold a line to each port and say nothing after the greeting. They are kept in
    // the vector so that the lines stay open, a hundred against the 64 given to the program.
    idle.push_back(std::make_unique<Stranger>(i % 2 ? small.dataPort : small.gamePort));
    idle.back()->greet();
  }
  EXPECT_GT(lan.enter(small.gamePort), 0);
}

// Fifty songs are asked for, and none is fetched.
TEST_F(Hostile, whoFetchesNothingGetsNoMore) {
  Program own(folder / "players");
  lan.enter(own.gamePort);
  // Measured after Lan has come in, so that what a first login needs isn't counted.
  const auto before = own.megabytes();
  std::vector<std::unique_ptr<Stranger>> lines;
  for (int i = 0; i < 10; ++i) {
    auto& line = *lines.emplace_back(std::make_unique<Stranger>(own.dataPort));
    line.greet();
    Bytes requests;
    // The requests of one line are gathered and written at once, and no answer is read. Ten lines
    // ask for 500 songs in all.
    for (int song = 0; song < 50; ++song) appendFrame(requests, Cmd::GET_MUSIC_DATA, bytesOf("02 0001"));
    line.write(requests);
  }
  lan.enter(own.gamePort);  // it has heard them all
  EXPECT_LT(own.megabytes() - before, 200);
}

TEST_F(Hostile, aLengthTakesNoMemory) {
  FrameReader reader(4 << 20);
  // The header announces 00400000, which is 4,194,304 bytes and exactly the limit given to the
  // reader. The length is accepted, but the buffer must stay small until the bytes really come.
  const Bytes header = bytesOf("37 00 40 00 00");
  std::ranges::copy(header, reader.wanted().begin());
  EXPECT_FALSE(reader.received(header.size()));
  EXPECT_LT(reader.wanted().size(), 10'000u);
  EXPECT_EQ(reader.payloadLength(), size_t(4 << 20));
}

// Of one player the oldest ones go; of all together those of whoever has most.
TEST_F(Hostile, voicesAreNotKeptWithoutEnd) {
  constexpr int kToAll = 1, kRate = 44'100, kSeconds = 10, kOthers = 19;
  enum : int { kSound = 3, kGone = 4 };
  // A long clip has 44,100 * 10 * 4 = 1,764,000 bytes.
  const Bytes shortOne(4), longOne(size_t(kRate * kSeconds) * sizeof(float));
  const auto speak = [&](Bot& bot, const Bytes& sound) {
    bot.global.sendDataChatVoice(kToAll, 0, kRate, kSeconds, sound);
  };
  const auto nextGone = [&] {
    while (true) {
      Message news = lan.wait(Cmd::CHAT_VOICE);
      if (news.r.ReadSByte() == kGone) return news.r.ReadInt();
    }
  };
  meet();
  // This is voice number 1, the one that has to outlast all others, so it is waited for before
  // anybody else speaks.
  speak(lan, shortOne);
  lan.wait(Cmd::CHAT_VOICE);
  for (int i = 0; i < 3; ++i) speak(foe, longOne);
  // Foe's clips are 2, 3 and 4. The third is too much for one player, and his oldest has to go,
  // not Lan's, which is older still.
  EXPECT_EQ(nextGone(), 2) << "his own first";
  lan.global.getDataChatVoice(1, lan.id);
  while (lan.wait(Cmd::CHAT_VOICE).r.ReadSByte() != kSound) continue;
  std::vector<std::unique_ptr<Bot>> others;
  // 19 players with two long clips each, which is fewer than the three that were too many for one.
  // Together these are 67,032,000 bytes, so now the limit for all is reached, and Lan's short one
  // must still be there.
  for (int i = 0; i < kOthers; ++i) {
    Bot& other = *others.emplace_back(std::make_unique<Bot>("Foe " + std::to_string(i)));
    other.enter(server.gamePort());
    for (int clip = 0; clip < 2; ++clip) speak(other, longOne);
  }
  EXPECT_GT(nextGone(), 1);
  lan.global.getDataChatVoice(1, lan.id);
  while (lan.wait(Cmd::CHAT_VOICE).r.ReadSByte() != kSound) continue;
}

TEST_F(Hostile, nobodyHearsWhatIsMeantForAnother) {
  constexpr int kToOne = 0, kRate = 11'025, kSound = 3, kGone = 4;
  meet();
  Bot minh("Minh");
  minh.enter(server.gamePort());
  lan.global.sendDataChatVoice(kToOne, minh.id, kRate, 1, Bytes(4));
  Message news = minh.wait(Cmd::CHAT_VOICE);
  news.r.ReadSByte();
  const int32_t voice = news.r.ReadInt();
  for (auto [who, answer] : {std::pair(&foe, kGone), {&minh, kSound}, {&lan, kSound}}) {
    // Minh and Lan may have heard of the voice before, and that must not be taken for the answer.
    who->received.clear();
    who->global.getDataChatVoice(voice, lan.id);
    EXPECT_EQ(who->wait(Cmd::CHAT_VOICE).r.ReadSByte(), answer) << who->name;
  }
}

// Whoever sends more than a client can is not from one.
TEST_F(Hostile, endlessTextsAreNotTaken) {
  const std::string endless(30'000, 'x');
  const std::pair<const char*, std::function<void()>> kWays[]{
      {"an account", [&] { foe.global.doRegister(endless, "x", ""); }},
      {"a room", [&] { DanceService(foe.session).doCreateRoom(endless, 0, "", 0); }},
      {"a card", [&] { foe.park.addMoneyCard(1, endless, "12345678"); }},
      {"a line", [&] { foe.global.doChatPublic(endless, ""); }}};
  lan.enter(server.gamePort());
  for (const auto& [what, send] : kWays) {
    // The line was closed in the round before, so the mark is taken off for the new one.
    foe.lost = false;
    foe.enter(server.gamePort());
    send();
    EXPECT_THROW(foe.wait(Cmd::SERVER_POPUP), std::runtime_error) << what;
    EXPECT_TRUE(foe.lost) << what;
  }
  // The log is shorter than the text, so the text can't have been written into it.
  EXPECT_LT(server.command("log 100").size(), endless.size());
}

// The server's memory is for players. So is its log.
TEST_F(Hostile, whatAStrangerAsksAboutIsNotKept) {
  // Asks for the sizes of count clips under a name that nobody has. The number goes first, then a
  // kind and a name for each, and the answer is one sum.
  const auto ask = [](Bot& who, int count) {
    Message question(Cmd::GET_SIZE_DATA);
    question.w.writeShort(count);
    for (int i = 0; i < count; ++i)
      question.w.writeByte(int(AssetKind::Clip)), question.w.writeUTF(std::string(120, 'x'));
    who.session.sendMessage(std::move(question));
    return who.wait(Cmd::GET_SIZE_DATA).r.ReadInt();
  };
  foe.connect(server.dataPort());
  EXPECT_EQ(ask(foe, 1000), 0);
  // A thousand names of 120 letters would make this far longer.
  EXPECT_LT(server.command("downloads 1").size(), 1000);
  EXPECT_THROW(ask(foe, 32'767), std::runtime_error) << "more than there are";
}

// The largest file, named so often that the sum leaves 32 bits.
TEST_F(Hostile, manySizesAddUp) {
  constexpr int kTimes = 1200;
  const content::Built content;
  const auto& scenes = content.assets().of(AssetKind::Scene);
  const auto& [id, largest] =
      *std::ranges::max_element(scenes, {}, [](const auto& each) { return each.second.size; });
  Message question(Cmd::GET_SIZE_DATA);
  question.w.writeShort(kTimes);
  // Scenes are asked for by number and not by name, so the id is turned into one.
  for (int i = 0; i < kTimes; ++i)
    question.w.writeByte(int(AssetKind::Scene)), question.w.writeShort(std::stoi(id));
  foe.connect(server.dataPort());
  foe.session.sendMessage(std::move(question));
  // The product is made in 64 bits and then cut to what the answer can hold. A scene of 1,789,570
  // bytes or more reaches that limit when it is named 1200 times.
  EXPECT_EQ(foe.wait(Cmd::GET_SIZE_DATA).r.ReadInt(),
            std::min<int64_t>(int64_t(kTimes) * largest.size, std::numeric_limits<int32_t>::max()));
}

// Nobody else's, when it doesn't say whose it is: as lines for music don't.
TEST_F(Hostile, aStrangerChangesNobodysLanguage) {
  Bot music("Lan's line for music");
  music.connect(server.dataPort());
  const auto askForVersions = [&] {
    Message question(Cmd::GET_VERSION_DATA);
    question.w.writeByte(0);
    music.session.sendMessage(std::move(question));
    music.wait(Cmd::GET_VERSION_DATA);
  };
  // Asked once before and once after Foe's login. If his language had been taken for that of this
  // line, tables would follow the second time.
  askForVersions();
  foe.connect(server.gamePort());
  // The fields are written by hand in the order of the message, so none may be left out or moved.
  Message device(Cmd::GET_DIVICE_TYPE);
  device.w.writeByte(1);
  for (int text = 0; text < 4; ++text) device.w.writeUTF("");
  device.w.writeInt(1), device.w.writeInt(1);
  for (int text = 0; text < 2; ++text) device.w.writeUTF("");
  for (int flag = 0; flag < 3; ++flag) device.w.writeByte(0);
  device.w.writeByte(0);  // Vietnamese
  for (int text = 0; text < 2; ++text) device.w.writeUTF("");
  for (int flag = 0; flag < 2; ++flag) device.w.writeByte(0);
  for (int text = 0; text < 2; ++text) device.w.writeUTF("");
  device.w.writeByte(0);
  foe.session.sendMessage(std::move(device));
  foe.global.loginWithEmei();
  foe.wait(Cmd::LOGIN);
  askForVersions();
  EXPECT_TRUE(music.received.empty()) << "tables came";
}

// Whoever comes in would stand in the void.
TEST_F(Hostile, aRoomToDanceLiesOnAMapThatExists) {
  foe.enter(server.gamePort());
  DanceService(foe.session).doCreateRoom("Nowhere", 99, "", Dance::MODE_NORMAL);
  Message opened = foe.wait(Cmd::CREATE_ROOM);
  opened.r.ReadInt(), opened.r.ReadInt(), opened.r.ReadUTF(), opened.r.ReadUTF();
  // The map asked for was 99, and the room has 4.
  EXPECT_EQ(opened.r.ReadSByte(), 4);
}

TEST_F(Hostile, aRaceIsNotWonByReportingItsLastLap) {
  constexpr int kReady = 1, kCountDown = 1, kLap = 99, kEnough = 10;
  foe.enter(server.gamePort());
  RaceService races(foe.session);
  // Says ten times that lap 99 is reached, then asks for the best list, whose answer shows that
  // the server has got through them.
  const auto report = [&] {
    for (int i = 0; i < kEnough; ++i) races.SendCarData({0, kLap, 900}, Vec3(1), Vec3(2), Vec3(3));
    foe.global.getListTop(5);
    foe.wait(Cmd::REQUEST_TOP_INFO);  // all is heard
  };
  races.doCreateRoomRace("Lights", 1, "", 1);
  foe.park.doJoinRaceRoom(server::kRaceRoom, 1, "", Vec3(0));
  foe.wait(Cmd::ME_JOIN_PARK);
  races.doSelectRouteRace(1);
  races.doStartRace();
  DanceService(foe.session).doLoaded(loadedKinds::Loaded);
  foe.global.DoRaceScr(kReady, 0);
  while (foe.wait(Cmd::RACE_SCR).r.ReadSByte() != kCountDown) continue;
  // The first five characters are the coins, which works as long as the sum has five digits.
  const auto coins = [&] { return server.command("owns Foe").substr(0, 5); };
  report();
  EXPECT_EQ(coins(), "50000");
  // The same reports count once enough time has passed since the start: 600 coins are won. So it
  // was the time that stopped them before, and not their form.
  server.command("haste 1000000");  // long enough ago
  report();
  EXPECT_EQ(coins(), "50600") << "so he would have won";
}

TEST_F(Hostile, aDanceIsNotReportedBeforeItsSongIsThere) {
  constexpr int kSong = 5, kRoom = 1;
  foe.enter(server.gamePort());
  DanceService dances(foe.session);
  dances.getListRoom();
  dances.doCreateRoom("Lights", kRoom, "", Dance::MODE_NORMAL);
  Message opened = foe.wait(Cmd::CREATE_ROOM);
  const int16_t number = opened.r.ReadShort(), board = opened.r.ReadShort();
  foe.park.doJoindDanceRoom(number, board, "", {});
  dances.doSelectedMusic(kSong, 0, Dance::STYLE_4K, 0, Dance::MODE_NORMAL);
  foe.wait(Cmd::SELECTED_MUSIC_DANCE);
  dances.doStart();
  foe.wait(Cmd::START_DANCE);
  dances.doLoaded(loadedKinds::Loaded);
  foe.wait(Cmd::LOADED_DANCE);
  // Sent right after loading, before the song can have come so far. The list asked for next makes
  // sure that it was heard before time is sped up.
  dances.doState(Dance::PERFECT, 1, {});
  foe.global.getListTop(5);
  foe.wait(Cmd::REQUEST_TOP_INFO);  // all is heard
  server.command("haste 1000000");
  dances.doState(Dance::PERFECT, 2, {});
  Message counted = foe.wait(Cmd::STATE_DANCE);
  counted.r.ReadInt();
  counted.r.ReadSByte();
  // The first answer to arrive is about report 2, so the early one was passed over. Had it
  // counted, its own answer would have come first.
  EXPECT_EQ(counted.r.ReadShort(), 2);
  EXPECT_EQ(counted.r.ReadInt(), 300);
}

// Hundreds of passes fit into a few kilobytes, and keep whoever reads them busy.
TEST_F(Hostile, picturesComeInOnePass) {
  const engine::Image image(64, 64);
  const std::unique_ptr<void, decltype(&tjDestroy)> encoder(tjInitCompress(), tjDestroy);
  foe.enter(server.gamePort());
  // Without a flag the picture is written in one pass and accepted with 0. With TJFLAG_PROGRESSIVE
  // it has several and is refused with 1.
  for (const int flags : {0, TJFLAG_PROGRESSIVE}) {
    uint8_t* made = nullptr;
    unsigned long size = 0;
    ASSERT_EQ(tjCompress2(encoder.get(), image.rgba.data(), image.width, 0, image.height, TJPF_RGBA, &made,
                          &size, TJSAMP_420, 90, flags),
              0);
    foe.global.uploadMirelProfile({made, size});
    // The library made this memory, because the pointer was null, and it has to be given back this
    // way. The upload must be done with the bytes by then.
    tjFree(made);
    Message answer = foe.wait(Cmd::MIREL_PROFILE);
    answer.r.ReadSByte();
    EXPECT_EQ(answer.r.ReadSByte(), flags == 0 ? 0 : 1);
  }
}

// Cut off, so that reading it would tell of something else.
TEST_F(Hostile, largePicturesAreOnlyMeasured) {
  // 1025 * 1024 is 1,049,600, just 1024 pixels more than 1024 * 1024.
  Bytes picture = engine::encodeJpeg(engine::Image(1025, 1024));
  picture.resize(picture.size() / 2);
  foe.enter(server.gamePort());
  foe.global.uploadMirelProfile(picture);
  Message answer = foe.wait(Cmd::MIREL_PROFILE);
  answer.r.ReadSByte();
  EXPECT_EQ(answer.r.ReadSByte(), 1);
  // The 1 above says only that the picture was refused. The log tells that its size was the
  // reason, and not the half that is missing.
  EXPECT_TRUE(std::ranges::any_of(engine::recentLog(), [](const std::string& line) {
    return line.find("a picture of too many pixels") != std::string::npos;
  }));
}

}  // namespace
