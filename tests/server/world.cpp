/*
 * Starts a real server inside the test and plays against it over its ports, with Bots for players
 * and Strangers for raw bytes. A Bot's service sends a request, the server answers or tells the
 * others, and Bot::wait drops what came before the command it looks for, so the order of the waits
 * is part of each test. expect then compares the payload with a pattern of hex numbers and quoted
 * texts. Tests about what outlives a server replace the fixture's one with a server that has a
 * file, before anybody connects.
 */
#include <algorithm>
#include <cstring>
#include <fstream>
#include <functional>
#include <set>
#include <thread>

#include "client/net/Cmd_Message.h"
#include "client/net/frames.h"
#include "client/shell/Canvas.h"
#include "engine/core/log.h"
#include "engine/files/files.h"
#include "engine/net/TcpSocket.h"
#include "server/Server.h"
#include "tests/client/Device.h"
#include "tests/client/bytes.h"
#include "tests/server/Stranger.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;

namespace {

// What a message holds, as a pattern says it; "..." stands for whatever follows. LAN and MINH are their ids.
void expect(const Message& message, std::string pattern) {
  // The ids are 1001 and 1002 in hex, so patterns with them hold only if Lan is the first to get
  // an id from a new server and Minh the second. The search heeds case: 'Lan' in a quoted text
  // stays as it is.
  for (auto [name, id] : {std::pair("LAN", "000003E9"), std::pair("MINH", "000003EA")})
    for (size_t at; (at = pattern.find(name)) != pattern.npos;) pattern.replace(at, strlen(name), id);
  BytesView data = message.r.getData();
  // Only the front is compared then. The min keeps first() within a message that is shorter than
  // its pattern, so that the comparison fails instead of reading past the end.
  if (pattern.ends_with("...")) {
    pattern.resize(pattern.size() - 3);
    data = data.first(std::min(data.size(), bytesOf(pattern).size()));
  }
  EXPECT_EQ(Bytes(data.begin(), data.end()), bytesOf(pattern))
      << Cmd::describe(message.command) << " " << pattern;
}

// Each test gets a fixture of its own, with both Bots still unconnected. The server is declared
// before them and so destroyed after them.
struct World : Device {
  World() { Canvas::gI().CLIENT_TYPE = Canvas::PARK_TYPE; }

  // Two players who see each other.
  void meet(int room = 13) {
    // Lan has to enter first to become 1001, and to be in the room first to be told of Minh. The
    // wait at the end also drops what Lan had received until then.
    lan.enter(server->gamePort());
    lan.join(room);
    minh.enter(server->gamePort());
    minh.join(room);
    lan.wait(Cmd::PLAYER_JOIN_PARK);
  }
  void expectThatTheyTalk() {
    // The line goes through both connections and the server, so it fails if one of the three is
    // gone.
    lan.global.doChatPublic("still here", "");
    expect(minh.wait(Cmd::CHAT_PARK), "LAN 'still here' ''");
  }

  std::unique_ptr<server::Server> server = std::make_unique<server::Server>();
  Bot lan{"Lan"}, minh{"Minh"};
};

// He says where he stands in the first place before he knows of the second.
TEST_F(World, showsWhoIsSentOnWhereHeReallyComes) {
  lan.enter(server->gamePort());
  minh.enter(server->gamePort());
  minh.join(13);
  // Neither join is waited for, so the moves follow at once. Minh stands in 13 and has to see x =
  // 20 (0014) as the first move; 900 would come as 0384.
  for (const int room : {17, 13}) lan.park.doJoin(room, -1, engine::Vec3(0));
  for (const int x : {900, 20}) lan.park.doMove({x, 0, 30}, 0);
  expect(minh.wait(Cmd::MOVE_PARK), "LAN 0014 0000 001E ...");
  lan.park.doMove({40, 0, 30}, 0);
  expect(minh.wait(Cmd::MOVE_PARK), "LAN 0028 0000 001E ...");
  // The same two joins, but with one move behind them: 60 (003C) has to arrive although no move
  // was made for room 17.
  for (const int room : {17, 13}) lan.park.doJoin(room, -1, engine::Vec3(0));
  lan.park.doMove({60, 0, 30}, 0);  // the first one never stood there
  expect(minh.wait(Cmd::MOVE_PARK), "LAN 003C 0000 001E ...");
}

TEST_F(World, showsEverybodyWhatAPlayerDoes) {
  meet();
  using engine::Vec2, engine::Vec3;
  const Vec3 at{1, -1, 300}, own{4, 5, 6};
  // The row below expects 341 and 342 among the clothes, as 0155 and 0156, but no 0017 for the 23.
  const int16_t parts[] = {341, 23, 342};           // one that costs
  // Minh is to see 422 as 01A6, and the 2 as 0007, the days.
  const ParkService::GiftPart gift[] = {{422, 2}};  // a hoodie for a week
  auto& park = lan.park;
  const int32_t other = minh.id;

  struct Row {
    std::function<void()> act;
    int8_t command;
    std::string seen;
  };
  // What Lan does, the command that Minh gets by it, and its payload. Numbers are big-endian and
  // negative ones in two's complement: {1, -1, 300} reads 0001 FFFF 012C, and the angle 90 reads
  // 005A. The rows share one pair of connections and run in this order; the one that closes Lan's
  // session has to stay last.
  const Row rows[] = {
      {[&] { park.doMove(at, 0, 90); }, Cmd::MOVE_PARK, "LAN 0001 FFFF 012C 00 005A"},
      {[&] { lan.global.doChatPublic("Chào", ":)"); }, Cmd::CHAT_PARK, "LAN 'Chào' ':)'"},
      {[&] { park.doAction(7, 90); }, Cmd::MIREL_FEEL, "LAN 00 005A 0007"},
      {[&] { lan.global.changeMoveOther(1); }, Cmd::GET_MUSIC_DATA, "01 01 LAN 00 0001"},
      {[&] { park.setAction(4, 2, 90, Vec2(7, -2)); }, Cmd::SET_ACTION,
       "LAN 0004 0002 005A 0007 FFFE FFFFFFFF"},
      {[&] { park.setAction(-1, 0, 0, {}); }, Cmd::SET_ACTION, "LAN FFFF FFFFFFFF"},
      {[&] { park.setInteract(1, other, 3, at, 90, 5, 6, own, 80); }, Cmd::SET_INTERACT,
       "01 LAN MINH 00 000A 0000 000A 005A 00 0003 0000 0000 0000 0000 0050"},
      {[&] { park.clearInteract(other); }, Cmd::SET_INTERACT, "00 LAN MINH"},
      {[&] { park.sendInvitePlayAction(8, other, 3, 4); }, Cmd::INVITE_PLAY_ACTION,
       "00 LAN 00000008 00000003 0004 'Lan invites you to join in.'"},
      {[&] { lan.global.SetActionInCar(false, lan.id, 2, at, 90); }, Cmd::MIREL_CAR,
       "00 LAN 01 LAN 00 0013 0001 FFFF 012C 005A"},
      {[&] {
         park.FlyMove(at, {1, 2, 3});  // nobody else hears of it
         park.CarMove(at, 90);
       },
       Cmd::CAR_MOVE, "LAN 0001 FFFF 012C 02 005A 00"},
      {[&] { park.requestUpdateCurPartItemMirel(parts); }, Cmd::CHANGE_CLOTH_MIREL,
       "LAN 0005 0155 0156 0001 01BB 01CF 00 0000 0155 00 0156 00 0001 00 01BB 00 01CF 00 0000"},
      {[&] { park.requestChatToPlayer(other, "a", "b", 1); }, Cmd::CHAT_TO_PLAYER, "LAN 'Lan' 'a' 'b' 01"},
      // A sticker by its number of before, and a smiley that has this number now.
      {[&] { park.requestChatToPlayer(other, "", "[e41]", 1); }, Cmd::CHAT_TO_PLAYER,
       "LAN 'Lan' '' '[e101]' 01"},
      {[&] { park.requestChatToPlayer(other, "", "[e41]", 0); }, Cmd::CHAT_TO_PLAYER,
       "LAN 'Lan' '' '[e41]' 00"},
      {[&] { park.askToHome(other, 0, 0); }, Cmd::INVITE_TO_HOME, "00 00 LAN 'Lan' 01"},
      {[&] { park.requestGiftCloth(other, gift); }, Cmd::GIFT_CLOTH,
       "LAN 'Lan' MINH 'Minh' 000001C2 00000000 01 01A6 0007"},
      {[&] { park.requestAddFriend(other); }, Cmd::MIREL_REQUEST_ADD_FRIEND, "LAN 'Lan'"},
      {[&] { lan.session.close(); }, Cmd::PLAYER_LEAVE_PARK, "LAN"},
  };
  for (auto& row : rows) {
    row.act();
    // Messages with other commands are dropped unseen. One that was sent twice stays in the inbox,
    // though, and fails the next row if that waits for the same command, as with SET_ACTION.
    expect(minh.wait(row.command), row.seen);
  }
}

TEST_F(World, listsWhoIsThereToAnyoneWhoJoins) {
  constexpr int kOverview = 15;  // nobody else is there, but things may be
  meet(kOverview);
  // Lan moves and gets into a car before Minh joins anew, so what Minh reads on joining must come
  // from what the server remembers.
  lan.park.doMove({1, 2, 3}, 90);
  lan.global.SetActionInCar(false, lan.id, 2, {1, 2, 3}, 90);
  // Skips messages that don't begin with 0, as the one about the seat does. Once that is here, the
  // server has dealt with Lan's move too.
  while (minh.wait(Cmd::MIREL_CAR).r.ReadSByte() != 0) {
  }  // how cars are painted comes before
  const std::string character =
      "'Lan' 01 0F3A 00 0000 0001 0002 0003 0000 005A 01 FFFF FFFF FFFF FFFF FFFF 00000000 00000000";
  // Not by Bot::join, which would take the answer that is checked here. The board asked for is -1
  // and the answer names board 0.
  minh.park.doJoin(kOverview, -1, {10, 0, 10});
  // After room, board and position comes the number of people: 0001 with Lan behind it, and 0000
  // on the empty board below.
  expect(minh.wait(Cmd::ME_JOIN_PARK),
         "000F 0000 000A 0000 000A 0001 LAN " + character + " 01 LAN 00 0013 00 ...");
  minh.wait(Cmd::CUSTOM_FUNCTION);

  minh.park.doJoin(kOverview, 1, {10, 0, 10});
  expect(minh.wait(Cmd::ME_JOIN_PARK), "000F 0001 000A 0000 000A 0000 ...");
  // Minh has only changed the board within the same room, and for Lan that is leaving.
  lan.wait(Cmd::PLAYER_LEAVE_PARK);
  lan.park.doJoin(kOverview, 1, {1, 2, 3});
  // The angle is still 90 (005A), though Lan's join names only a position.
  expect(minh.wait(Cmd::PLAYER_JOIN_PARK),
         "LAN 'Lan' 01 0F3A 00 0000 0001 0002 0003 0000 005A 01 FFFF FFFF FFFF FFFF FFFF 00000000 00000000 "
         "00 00");

  // A refusal repeats the room, has FFFF in place of the board, and then gives the reason. An
  // unknown board of a known room and an unknown room (777 is 0309) are refused alike.
  minh.park.doJoin(13, 77, {});
  expect(minh.wait(Cmd::ME_JOIN_PARK), "000D FFFF 'You can't go there.'");
  minh.park.doJoin(777, 0, {});
  expect(minh.wait(Cmd::ME_JOIN_PARK), "0309 FFFF 'You can't go there.'");
}

TEST_F(World, seatsTwoOnASwingWhoTapItAtOnce) {
  constexpr int32_t kSwing = 20'002;
  meet();
  // Both ask for place 0, and neither waits for the other.
  for (Bot* each : {&lan, &minh}) each->park.setActionInteract(200, 0, 90, {7, 8}, kSwing, -1);
  // Lan is told of both, also of himself, in the order in which the server seated them.
  const Message first = lan.wait(Cmd::SET_ACTION), second = lan.wait(Cmd::SET_ACTION);
  // Byte 3 is the lowest of the four-byte id that the payload begins with: E9 for Lan, EA for
  // Minh. Whoever is second must get place 0001.
  const bool isLanFirst = first.r.getData()[3] == 0xE9;  // who gets through first is chance
  expect(first, std::string(isLanFirst ? "LAN" : "MINH") + " 00C8 0000 005A 0007 0008 00004E22");
  expect(second, std::string(isLanFirst ? "MINH" : "LAN") + " 00C8 0001 005A 0007 0008 00004E22");
}

TEST_F(World, seatsTwoOnABenchAndTellsWhoIsThere) {
  meet();
  const int16_t dance = 111;  // without end
  lan.park.setAction(4, 0, 90, {7, 8});
  // Unlike on the swing, the order matters here: Lan must have place 0 before Minh taps.
  minh.wait(Cmd::SET_ACTION);
  // The second tap has to leave Minh on place 1, not find it taken by Minh.
  for (int taps = 0; taps < 2; ++taps) {
    minh.park.setAction(4, 0, 90, {7, 8});  // taken: there is one beside
    expect(minh.wait(Cmd::SET_ACTION), "MINH 0004 0001 005A 0007 0008 FFFFFFFF");
  }

  Bot hoa("Hoa");
  hoa.enter(server->gamePort());
  hoa.join(13);
  // Nobody sits down at this moment; whoever joins is told who sits where. With both places taken,
  // Hoa's own tap then gets only a popup.
  expect(hoa.wait(Cmd::SET_ACTION), "LAN 0004 0000 005A 0007 0008 FFFFFFFF");
  expect(hoa.wait(Cmd::SET_ACTION), "MINH 0004 0001 005A 0007 0008 FFFFFFFF");
  hoa.park.setAction(4, 0, 90, {7, 8});
  expect(hoa.wait(Cmd::SERVER_POPUP), "'Lan sits there already.'");

  lan.park.doMove({1, 2, 3}, 0, 90);
  lan.park.doAction(dance, 45);
  // The dance was sent after the move that frees place 0. Once Minh sees it, the place is free and
  // the tap below can't come too early.
  minh.wait(Cmd::MIREL_FEEL);
  minh.park.setAction(4, 0, 90, {7, 8});  // is free again
  expect(hoa.wait(Cmd::SET_ACTION), "MINH 0004 0000 005A 0007 0008 FFFFFFFF");
  hoa.park.doJoin(13, 0, {});
  // The dance as it was first shown to Hoa was dropped by the wait above, so this one comes from
  // joining again: angle 45 (002D) and action 111 (006F).
  expect(hoa.wait(Cmd::MIREL_FEEL), "LAN 00 002D 006F");
}

TEST_F(World, knowsWhoComesBack) {
  const std::string file = folder / "players";
  server = std::make_unique<server::Server>(0, 0, file);
  lan.enter(server->gamePort());
  // The request is made before there is a connection, and has to be answered all the same.
  minh.global.doRegister("minh", "secret", "");
  minh.connect(server->gamePort());
  EXPECT_EQ(minh.wait(Cmd::NEW_REGISTER).r.ReadByte(), 1);

  // Without this the new server would be built while the old one still has the file, as an
  // assignment destroys the old object last.
  server.reset();
  server = std::make_unique<server::Server>(0, 0, file);
  Bot again("Lan"), account("Minh");
  // Bot::enter makes the device id from the name, so a new Bot called Lan has to get the old id
  // from the file.
  EXPECT_EQ(again.enter(server->gamePort()), lan.id);
  account.connect(server->gamePort());
  account.global.doLogin("minh", "wrong");
  // Both answers begin with 01, so it is the id that tells a failure: -1 here, Minh's below. The
  // name is empty, as this account has no character yet.
  expect(account.wait(Cmd::LOGIN), "01 FFFFFFFF ''");
  account.global.doLogin("minh", "secret");
  expect(account.wait(Cmd::LOGIN), "01 MINH ''");
  // Each of these has to be refused with a popup: a name that is taken, one of blanks, one with a
  // line break, and a gender of 0.
  for (auto [name, gender] : {std::pair("Lan", 1), {"  ", 1}, {"two\nlines", 1}, {"Hoa", 0}}) {
    account.global.createChar(name, gender, 1, 1, 1990, "", "", "", "", "", 0, 0, 0, "", {});
    account.wait(Cmd::SERVER_POPUP);
  }

  // The same character on a second device: the first one reads why before its connection ends.
  Bot second("Lan");
  second.enter(server->gamePort());
  Message goodbye = again.wait(Cmd::LIMIT_TIME);
  EXPECT_EQ(goodbye.r.ReadByte(), 1);
  // wait throws when the connection is lost and its inbox has nothing that fits.
  EXPECT_THROW(again.wait(Cmd::LOGIN), std::runtime_error);

  // The server has to be gone before the file is read, so that it can't still be writing. The name
  // has to be found there, the password not as it was typed.
  server.reset();
  std::ifstream kept(file + ".db");
  const std::string text(std::istreambuf_iterator<char>(kept), {});
  EXPECT_NE(text.find("minh"), text.npos);
  EXPECT_EQ(text.find("secret"), text.npos);
}

TEST_F(World, takesNobodyWithoutAnIdForAnother) {
  std::set<int32_t> ids;
  for (Bot* each : {&lan, &minh}) {
    each->connect(server->gamePort());
    // Written by hand, since Bot::enter would send a device id made from the name. Both Bots send
    // the same three texts, so a server that looked people up by them would give both one id.
    Message login(Cmd::LOGIN_WITH_EMEI);
    for (int text = 0; text < 3; ++text) login.w.writeUTF("");
    each->session.sendMessage(std::move(login));
    Message welcome = each->wait(Cmd::LOGIN);
    welcome.r.ReadSByte();
    ids.insert(welcome.r.ReadInt());
  }
  EXPECT_EQ(ids.size(), 2u);
}

TEST_F(World, sendsWhatTheConsoleSays) {
  meet();
  const std::tuple<const char*, int8_t, const char*> lines[] = {
      {"popup 0 Hello there", Cmd::SERVER_POPUP, "'Hello there' 00 00000000"},
      {"popup 3 Come?", Cmd::SERVER_POPUP, "'Come?' 03 00000000 00000007 01 'Yes'"},
      {"say Soon", Cmd::MESSAGE_SERVER, "'Soon'"},
      {"weather 0 7", Cmd::WEATHER_EFFECT_MAP, "00 0007 FFFF 003C"},
      {"money 1 500", Cmd::ON_MONEY, "01 000001F4 0000 0000C544 000000C8 00000064"},
      {"tabs 3", Cmd::CUSTOM_MENNU, "03 0007 'Your picture' 'Show us your room.' 0200 0100 01 'Send'"},
      {"quiz 1 + 1?", Cmd::QUESTION, "00 00000007 '1 + 1?' 0F 0000000A 02 04 '4' '6' '8' '10'"},
  };
  for (auto& [line, command, seen] : lines) {
    // "to Minh" narrows a command to one player, and the result counts who got it. Without it the
    // line below reaches both.
    EXPECT_EQ(server->command(std::string("to Minh ") + line), "sent to 1");
    expect(minh.wait(command), seen);
  }
  EXPECT_EQ(server->command("say all"), "sent to 2");
  EXPECT_THROW(server->command("to Nobody say x"), std::invalid_argument);
  EXPECT_THROW(server->command("dance"), std::invalid_argument);

  lan.global.doLogin("lan", "secret");
  // The log is read only after the answer, when the login is sure to have been handled.
  lan.wait(Cmd::LOGIN);
  const std::string log = server->command("log 1");
  EXPECT_NE(log.find("LOGIN -2 name=\"lan\" password=***"), log.npos) << log;
}

// What was paid for it isn't lost, whatever comes between.
TEST_F(World, hearsALineWithWordsForEachMegaphone) {
  constexpr int kMegaphone = 1001;
  const std::string file = folder / "players";
  server = std::make_unique<server::Server>(0, 0, file);
  meet();
  server->command("to Lan give item 1 3");
  const auto use = [](Bot& who) { who.park.useItemInventory(kMegaphone, 1); };
  const auto reads = [](Bot& who, const std::string& text) {  // or it never comes, which throws
    while (who.wait(Cmd::SERVER_POPUP).r.ReadUTF() != text) continue;
  };
  use(lan);
  lan.wait(Cmd::USE_ITEM_INVENTORY);
  use(lan);
  reads(lan, "The whole town is waiting for your line already. Say that one first!");
  // Two lines that mustn't use up the megaphone: one of smileys alone, and one of 101 letters, one
  // more than it carries.
  lan.global.doChatPublic(":) 🙂", "[e12] 🙂");
  lan.global.doChatPublic(std::string(101, 'x'), "");
  reads(lan, "A megaphone carries 100 letters. It still waits for a shorter line.");

  server.reset();
  // Had either line gone to the town, it would lie in Minh's inbox and be returned instead of the
  // throw.
  EXPECT_THROW(minh.wait(Cmd::MESSAGE_SERVER), std::runtime_error) << "neither was for the town";
  server = std::make_unique<server::Server>(0, 0, file);
  Bot later("Lan"), other("Minh");
  for (Bot* each : {&later, &other}) each->enter(server->gamePort());
  later.join(13);
  // No megaphone is used on this server before the line, so the one that was waiting must have
  // come through the restart with the file. Minh hears it without having joined a room.
  later.global.doChatPublic("Who buys my car?", "");
  EXPECT_EQ(other.wait(Cmd::MESSAGE_SERVER).r.ReadUTF(), "Lan: Who buys my car?");
  use(later);
  reads(later, "The whole town has just heard you. Wait a minute!");
  // Puts the minute behind them without the test having to wait for it.
  server->command("hours 1");
  use(later);
  later.wait(Cmd::USE_ITEM_INVENTORY);
}

// What the server itself has to say never waits behind several of them.
TEST_F(World, hearsLoudLinesWhenTheLastOneHasRunThrough) {
  constexpr int kMegaphone = 1001;
  meet();
  for (Bot* const each : {&lan, &minh}) {
    server->command("to " + each->name + " give item 1");
    each->park.useItemInventory(kMegaphone, 1);
    each->wait(Cmd::USE_ITEM_INVENTORY);
    each->global.doChatPublic("I am loud", "");
    // Makes sure that Lan's line is out before Minh speaks. Minh's own can't be waited for here,
    // as it has to stay behind Lan's.
    if (each == &lan) minh.wait(Cmd::MESSAGE_SERVER);
  }
  minh.global.doChatPublic("Did you hear me?", "");  // as usual: one line for each megaphone
  // Asked only for its answer: once it is here, the server has taken both of Minh's lines, and
  // "Rain tonight" surely comes after them.
  minh.global.getQuest(0, 0, 0);
  minh.wait(Cmd::GET_QUEST);
  server->command("say Rain tonight");
  const auto reads = [&] { return lan.wait(Cmd::MESSAGE_SERVER).r.ReadUTF(); };
  EXPECT_EQ(reads(), "Lan: I am loud");
  // It overtakes Minh's line, which came earlier but still waits for Lan's to run through.
  EXPECT_EQ(reads(), "Rain tonight");
  server->command("pass 20");
  EXPECT_EQ(reads(), "Minh: I am loud");
  server->command("pass 20");
  server->command("say Good night");
  // Had Minh's second chat been taken for a loud line, it would come here first.
  EXPECT_EQ(reads(), "Good night");
}

TEST_F(World, losesOnlyWhoTalksNonsense) {
  // The two have to ping well within the patience of 100 that is set below, or they would be
  // thrown out for silence themselves.
  for (Bot* each : {&lan, &minh}) each->session.pingsAfter = 20;
  meet();
  server->command("patience 100");
  // After the greeting, a frame is a command byte, four bytes of length with the highest first,
  // and the payload. So 127, 255, 255, 255 announces 2,147,483,647 bytes, and four times 255 is
  // -1. 0xE5 is the greeting's command, -27 as a signed byte, and its length has to be 0.
  const std::pair<const char*, std::function<void(Stranger&)>> cases[] = {
      {"another protocol",
       [](auto& he) {
         he.write({'G', 'E', 'T', ' ', '/', ' ', 'H', 'T'});
       }},
      {"a wrong greeting",
       [](auto& he) {
         he.write({1, 0, 0, 0, 0});
       }},
      {"nothing", [](auto&) {}},
      {"half a greeting",
       [](auto& he) {
         he.write({0xE5, 0});
       }},
      {"a length of -1",
       [](auto& he) {
         he.greet(), he.write({55, 255, 255, 255, 255});
       }},
      {"a length of 2 GB",
       [](auto& he) {
         he.greet(), he.write({55, 127, 255, 255, 255});
       }},
      {"a greeting with more behind it",
       [](auto& he) {
         he.write({0xE5, 0, 0, 0, 1});
       }},
      {"nothing after the greeting", [](auto& he) { he.greet(); }},
      {"a ping, then nothing",
       [](auto& he) {
         he.greet(), he.write({uint8_t(Cmd::SEND_PING), 0, 0, 0, 0});
         // Reading the whole echo proves that the ping was answered, so it is the silence after it
         // that ends the connection.
         uint8_t echo[5];
         he.socket.readAll(echo);
       }},
      {"half a frame",
       [](auto& he) {
         he.greet(), he.write({55, 0, 0, 0, 9, 1, 2});
       }},
      {"a short payload",
       [](auto& he) {
         he.greet(), he.write({uint8_t(Cmd::LOGIN), 0, 0, 0, 1, 0});
       }},
  };
  for (auto& [name, misbehave] : cases) {
    for (int port : {server->gamePort(), server->dataPort()}) {
      // The names are plain char pointers; without the string_view, == would compare addresses.
      if (port == server->dataPort() && std::string_view(name) == "a short payload") continue;
      Stranger he(port);
      misbehave(he);
      EXPECT_TRUE(he.thrownOut()) << name;
    }
  }
  // 21 Strangers have been thrown out by now, and the two must not have noticed.
  expectThatTheyTalk();
}

// By that a client knows which of its questions an answer is for.
TEST_F(World, answersAPingBeforeWhatIsAskedBehindIt) {
  Stranger he(server->dataPort());
  he.greet();
  // Copied before anything is written, as the answers run through the key from its start, apart
  // from what is sent.
  KeyStream key = he.key;
  // Both questions go out in one piece, so the second may be there before the first is answered.
  // Only the command byte of the first answer is looked at.
  he.write({uint8_t(Cmd::SEND_PING), 0, 0, 0, 0, uint8_t(Cmd::GET_VERSION_DATA), 0, 0, 0, 1, 0});
  Bytes first(1);
  he.socket.readAll(first);
  key.apply(first);
  EXPECT_EQ(int8_t(first[0]), Cmd::SEND_PING);
}

TEST_F(World, ignoresWhatComesBeforeTheLogin) {
  lan.connect(server->gamePort());
  lan.park.doAction(7, 90);  // left over from a lost connection
  lan.park.doJoin(13, -1, {});
  // 1001 is the first id a new server gives, so the requests before the login have made no player.
  EXPECT_EQ(lan.enter(server->gamePort()), 1001);
}

}  // namespace
