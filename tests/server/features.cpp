// What features add to the server, as one in a file of its own would.
#include <fstream>

#include "client/home/FarmService.h"
#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/Kept.h"
#include "server/Server.h"
#include "server/World.h"
#include "tests/client/Device.h"
#include "tests/client/bytes.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;

namespace {

struct Shells {
  int found = 0;
};
// A field that is missing in the stored text takes its value from an empty Shells, here 0. The 2
// in the next line is for players who have nothing kept yet.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Shells, found)
const server::Kept<Shells> shells("shells", [](const server::Player&) { return Shells{2}; });

constexpr int kIsland = 600;

// An empty text opens the gate; any other is the refusal that the player reads.
server::Text gate(const server::Player&, int, const std::string& password) {
  return server::Text::plain(password == "friend" ? "" : "Say the word.");
}

// Adds a room with a gate, a resident, a greeting and a request, all tied together by the shells
// kept for each player: the request adds to them and the greeting tells their number.
const server::Feature island([](server::World& world) {
  world.add({.room = kIsland, .gate = gate, .arrival = {1, 2, 3}, .map = {.isBeach = true, .night = 7}});
  server::Player& keeper = world.residents.emplace_back();
  keeper.id = 1'000'000'001;
  keeper.name = "Keeper";
  keeper.place.room = kIsland;
  // Called for joins to other rooms too, hence the look at the room.
  world.whenJoining.push_back([](server::Player& player) {
    if (player.place.room == kIsland)
      player.send(server::Reply(Cmd::MESSAGE_SERVER).u(std::to_string(shells(player).found) + " shells"));
  });
  // The row is chosen by the first byte, 101, so the handler reads on from the byte after it. The
  // name given to b() is the one that stands in the log, as in found=5.
  world.on(Cmd::LOCATION, {101},
           [](server::Player& player, server::Request& in) { shells(player).found += in.b("found"); });
});

// Throws from a receipt and from the hooks for leaving, being away and being removed, but only for
// the player named Clumsy. The others on the same server must not notice.
const server::Feature clumsy([](server::World& world) {
  world.whenJoining.push_back([&world](server::Player& player) {
    if (player.name == "Clumsy")
      world.whenCertain(player, [](server::Player&, bool) { throw std::runtime_error("a receipt fails"); });
  });
  for (auto* when : {&world.whenLeaving, &world.whenAway, &world.whenRemoving})
    when->push_back([](server::Player& player) {
      if (player.name == "Clumsy") throw std::runtime_error("a feature fails");
    });
});

struct Features : Device {
  std::string file = folder / "players";
  std::unique_ptr<server::Server> server = std::make_unique<server::Server>(0, 0, file);
  void restart() {
    // The old server must be gone before the new one opens the same file. The assignment alone
    // would make the new one first and end the old one after it.
    server.reset();
    server = std::make_unique<server::Server>(0, 0, file);
  }
};

TEST_F(Features, haveAPlaceWithAGateAndAPersonAndKeepWhatPlayersFound) {
  Bot lan("Lan");
  lan.enter(server->gamePort());
  lan.park.doJoin(kIsland, -1, {});
  Message refused = lan.wait(Cmd::ME_JOIN_PARK);
  // An int comes before the text of the refusal.
  refused.r.ReadInt();
  EXPECT_EQ(refused.r.ReadUTF(), "Say the word.");
  lan.park.doJoindDanceRoom(kIsland, -1, "friend", {});
  const Message join = lan.wait(Cmd::ME_JOIN_PARK);
  const BytesView reply = join.r.getData();
  // 0258 is room 600, 0001 0002 0003 the place of arrival, then one person, whose id 3B9ACA01 is
  // 1'000'000'001.
  const Bytes begin = bytesOf("0258 0000 0001 0002 0003 0001 3B9ACA01 'Keeper'");
  const Bytes end = bytesOf("00 00 01 00 00 0007 0000");  // no objects, the map, no stalls
  // Only the two ends are compared. How the keeper looks lies between them and may change without
  // breaking this test.
  EXPECT_TRUE(std::ranges::equal(reply.first(begin.size()), begin));
  EXPECT_TRUE(std::ranges::equal(reply.last(end.size()), end));
  EXPECT_EQ(lan.wait(Cmd::MESSAGE_SERVER).r.ReadUTF(), "2 shells");

  // 5 shells on top of the first 2 give the 7 below.
  Request(lan.session, Cmd::LOCATION).writeByte(101).writeByte(5).send();
  // No row was added for 109. The server must get over it and still answer the join that follows.
  Request(lan.session, Cmd::LOCATION).writeByte(109).send();
  lan.park.doJoindDanceRoom(kIsland, -1, "friend", {});
  EXPECT_EQ(lan.wait(Cmd::MESSAGE_SERVER).r.ReadUTF(), "7 shells");
  EXPECT_NE(server->command("log 3").find("LOCATION -47 kind=101 found=5"), std::string::npos);

  restart();
  Bot again("Lan");
  again.enter(server->gamePort());
  again.park.doJoindDanceRoom(kIsland, -1, "friend", {});
  EXPECT_EQ(again.wait(Cmd::MESSAGE_SERVER).r.ReadUTF(), "7 shells");
}

TEST_F(Features, failWithoutKeepingAnybodyThere) {
  constexpr int kPark = 13;
  Bot lan("Lan");
  lan.enter(server->gamePort());
  lan.join(kPark);
  // Twice, since the second visit shows that the failed leaving didn't keep the name or the place
  // occupied. Lan must be told of each leaving although the hook threw.
  for (int i = 0; i < 2; ++i) {
    Bot clumsy("Clumsy");
    clumsy.enter(server->gamePort());
    clumsy.join(kPark);
    EXPECT_EQ(lan.wait(Cmd::PLAYER_JOIN_PARK).r.ReadInt(), clumsy.id);
    clumsy.session.close();
    EXPECT_EQ(lan.wait(Cmd::PLAYER_LEAVE_PARK).r.ReadInt(), clumsy.id);
  }

  Bot deleted("Clumsy");
  // The id is kept to show below that the same name gets a new player, so the old one was removed
  // in spite of the failing hook.
  const int32_t before = deleted.enter(server->gamePort());
  deleted.global.deleteCurrentCharactor();
  deleted.wait(Cmd::LINK_ACCOUNT);
  Bot anew("Clumsy");  // the name is free again
  EXPECT_NE(anew.enter(server->gamePort()), before);
}

// Written when homes did not keep their things for themselves yet.
TEST_F(Features, findWhatAnOldFileKnows) {
  server.reset();
  // Without the database beside it the server reads the players from the text file written next.
  std::filesystem::remove(file + ".db");
  std::ofstream(file) << R"([{"id": 1001, "device": "device of Lan", "name": "Lan", "coins": 7,
                              "things": [{"id": 3, "item": 5, "area": 1, "x": 6, "y": 7, "direction": 1}]}])";
  restart();
  Bot lan("Lan");
  // The id from the file shows that the bot was recognised as the stored Lan and not made anew.
  EXPECT_EQ(lan.enter(server->gamePort()), 1001);
  FarmService(lan.session).getInfoHouse(1, lan.id);
  const Message join = lan.wait(Cmd::GET_INFO_HOUSE);
  // One thing: id 3, item 5, at 6 and 7, direction 1. The area isn't among these bytes.
  const Bytes things = bytesOf("0001 0003 0005 0006 0007 0001");
  EXPECT_FALSE(std::ranges::search(join.r.getData(), things).empty());
}

// Arranged before the villa had its pool.
TEST_F(Features, putAwayWhatWouldStandInThePool) {
  server.reset();
  std::filesystem::remove(file + ".db");
  std::ofstream(file) << R"([{"id": 1001, "device": "device of Lan", "name": "Lan",
                              "things": [{"id": 3, "item": 1002, "area": 0, "x": 5, "y": 9, "direction": 0},
                                         {"id": 4, "item": 1002, "area": 0, "x": 5, "y": 13, "direction": 0}]}])";
  restart();
  Bot lan("Lan");
  EXPECT_EQ(lan.enter(server->gamePort()), 1001);
  FarmService home(lan.session);
  home.getInfoHouse(0, lan.id);
  home.getStoreItemOutSide();
  const auto heard = lan.heard();
  // Looks for the bytes anywhere in a message of that command, so the test doesn't depend on what
  // stands around them.
  const auto tells = [&](int8_t command, const char* what) {
    return std::ranges::any_of(heard, [&](const Message& each) {
      return each.command == command && !std::ranges::search(each.r.getData(), bytesOf(what)).empty();
    });
  };
  // 03ea is item 1002 and 000d is y 13. The leading 0001 is the number of things, so thing 3 at y
  // 9 is no longer in the yard; the next line finds it in the store.
  EXPECT_TRUE(tells(Cmd::GET_INFO_HOUSE, "0001 0004 03ea 0005 000d 0000")) << "the other one stands alone";
  EXPECT_TRUE(tells(Cmd::SUB_FARM, "0001 0003 03ea"));
}

// The row with the longest matching beginning wins, and exactly the bytes it matched are taken
// from the request. "04 03 01" fits the rows for {}, {4} and {4, 3}; the last is chosen and one
// byte is left. "05 03" fits only the empty one and keeps both bytes.
TEST(ServerRows, answerTheRequestsThatBeginWithTheirKinds) {
  std::string who;
  server::Rows rows;
  const auto row = [&](const char* name, server::Rows::Kinds kinds) {
    rows.add(Cmd::SUB_FARM, kinds, [&who, name](server::Peer&, server::Request&) { who = name; });
  };
  row("all", {});
  row("yard", {4});
  row("moved", {4, 3});
  // Kinds are signed bytes, so -4 must match FC.
  row("below 0", {-4});
  const std::tuple<const char*, const char*, size_t> cases[] = {
      {"", "all", 0},          {"05 03", "all", 2},      {"04", "yard", 0},
      {"04 02 01", "yard", 2}, {"04 03 01", "moved", 1}, {"FC", "below 0", 0}};
  server::Network network(0, 0);
  server::Peer peer(network, -1, true);
  for (auto& [payload, expected, left] : cases) {
    server::Request request(Cmd::SUB_FARM, bytesOf(payload));
    (*rows.find(request))(peer, request);
    EXPECT_EQ(who, expected) << payload;
    EXPECT_EQ(request.left(), left) << payload;
  }
  // A row for a room goes before the general ones there, even if it names fewer kinds: in room 7
  // it beats {4, 3}, while room 8 and no given room still get "moved".
  rows.add(
      Cmd::SUB_FARM, {}, [&who](server::Peer&, server::Request&) { who = "room 7"; }, 7);
  for (auto& [room, expected] : {std::pair(7, "room 7"), {8, "moved"}, {-1, "moved"}}) {
    server::Request request(Cmd::SUB_FARM, bytesOf("04 03"));
    (*rows.find(request, room))(peer, request);
    EXPECT_EQ(who, expected) << room;
  }
  // Even a row without kinds answers only its own command, so for another one there is nothing to
  // find.
  server::Request other(Cmd::LOCATION, {});
  EXPECT_EQ(rows.find(other), nullptr);
  // The same command with the same kinds would leave open which row is meant, so adding the second
  // one throws, and the text names both kinds.
  try {
    row("again", {4, 3});
    FAIL() << "two rows";
  } catch (const std::logic_error& e) {
    EXPECT_STREQ(e.what(), "two rows for SUB_FARM 0, kind 4, kind 3");
  }
}

}  // namespace
