// The rounds on the doll's island, as the server tells of them.
#include <algorithm>
#include <iterator>

#include "client/base/maps.h"
#include "client/net/Cmd_Message.h"
#include "client/shell/Canvas.h"
#include "server/Server.h"
#include "tests/client/Device.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;

namespace {

// Three players on one server. The tests move the rounds on with the console's "doll" and "pass"
// and read what each player is told. News are numbered by the second byte of a SQUID_GAME message.
struct DollsRounds : Device {
  enum News { kSong, kSeconds, kIsOut, kDoll = 5 };
  server::Server server;
  Bot lan{"Lan"}, minh{"Minh"}, hoa{"Hoa"};

  DollsRounds() {
    Canvas::gI().CLIENT_TYPE = Canvas::PARK_TYPE;
    for (Bot* each : {&lan, &minh, &hoa}) each->enter(server.gamePort());
  }
  // The value of the next news of that kind.
  static int32_t hear(Bot& player, News what) {
    // News of other kinds are dropped on the way, so a test must ask in the order in which they
    // come: a song skipped while waiting for the seconds can't be heard later.
    while (true) {
      Message message = player.wait(Cmd::SQUID_GAME);
      EXPECT_EQ(message.r.ReadByte(), 1);
      if (message.r.ReadByte() != what) continue;
      // The width depends on the kind: a byte for the song, a short for the seconds, an int for
      // the others, which carry a player's id.
      return what == kSong      ? message.r.ReadByte()
             : what == kSeconds ? message.r.ReadShort()
                                : message.r.ReadInt();
    }
  }
  // Whether news of that kind has come up to now.
  bool hasHeard(Bot& player, News what) {
    player.park.doJoin(maps::kDollsGame, 99, engine::Vec3(0));  // it is refused, behind all that came before
    // Everything up to the refusal is taken out, whatever its kind. Asking for a second kind
    // afterwards finds only what has come since.
    bool found = false;
    while (true) {
      while (player.received.empty()) player.session.deliver(1000);
      Message next = std::move(player.received.front());
      player.received.pop_front();
      if (next.command == Cmd::ME_JOIN_PARK) return found;
      if (next.command != Cmd::SQUID_GAME) continue;
      next.r.ReadByte();
      found |= next.r.ReadByte() == what;
    }
  }
};

TEST_F(DollsRounds, areOnlyForThoseWhoCameBefore) {
  lan.join(maps::kDollsGame);
  EXPECT_EQ(hear(lan, kSeconds), 20);
  minh.join(maps::kDollsGame);
  // The first "doll" begins the round with a song, the second ends it and puts out whoever hasn't
  // arrived, the third begins the next one.
  server.command("doll");
  for (Bot* each : {&lan, &minh}) {
    EXPECT_LT(hear(*each, kSong), 3);
  }
  hoa.join(maps::kDollsGame);
  EXPECT_GT(hear(hoa, kSeconds), 70) << "until the next one";
  // Lan himself reports that he is out. The others get his id, both Minh who plays and Hoa who
  // only watches.
  lan.global.statePlayerSquid(kIsOut, lan.id);
  EXPECT_EQ(hear(minh, kIsOut), lan.id);
  EXPECT_EQ(hear(hoa, kIsOut), lan.id);
  EXPECT_FALSE(hasHeard(lan, kIsOut)) << "he has fallen already";
  EXPECT_FALSE(hasHeard(hoa, kSong));
  hoa.join(maps::kPark);
  hoa.join(maps::kDollsGame);
  EXPECT_EQ(hear(hoa, kIsOut), lan.id) << "he still lies there";

  server.command("doll");
  // Hoa came too late to play, so Minh is the only one still running when the round ends, and all
  // three hear of him.
  for (Bot* each : {&lan, &minh, &hoa}) EXPECT_EQ(hear(*each, kIsOut), minh.id) << "too slow";
  server.command("doll");
  EXPECT_LT(hear(hoa, kSong), 3);
  EXPECT_FALSE(hasHeard(minh, kSong)) << "he has played";
  // With these two gone and Lan in the park nobody is left, so the waiting starts anew at 20
  // seconds for the next who comes.
  minh.session.close();
  hoa.session.close();
  lan.join(maps::kPark);
  lan.join(maps::kDollsGame);
  EXPECT_EQ(hear(lan, kSeconds), 20) << "the island was empty";
}

TEST_F(DollsRounds, paysOnlyWhoHasRun) {
  constexpr int kHasArrived = 3;
  constexpr float kEnd = -260, kStep = 25;
  const auto isPaid = [](Bot& player) {
    // Empties what came before, so that money from an earlier try isn't taken for this one.
    player.heard();
    player.global.statePlayerSquid(kHasArrived, player.id);
    auto all = player.heard();
    std::ranges::move(player.heard(), std::back_inserter(all));  // money follows the answer
    return std::ranges::count(all, Cmd::ON_MONEY, &Message::command) > 0;
  };
  for (Bot* each : {&lan, &minh}) each->join(maps::kDollsGame);
  // Minh goes to the end while the round has not begun, which must not count as having run.
  minh.park.doMove({0, 0, kEnd}, 0);
  minh.heard();
  server.command("doll");
  // Goes from 260 in steps of 25 down to -240, 21 moves sent at once. The same way earns nothing
  // now but is paid after the 25 seconds below.
  for (float z = -kEnd; z >= kEnd; z -= kStep) lan.park.doMove({0, 0, z}, 0);
  EXPECT_FALSE(isPaid(lan)) << "nobody is so fast";
  server.command("pass 25");
  EXPECT_FALSE(isPaid(minh)) << "he stood there before it began";
  minh.park.doMove({0, 0, kEnd}, 0);
  EXPECT_FALSE(isPaid(minh)) << "he has jumped";
  EXPECT_TRUE(isPaid(lan));
  EXPECT_FALSE(isPaid(lan)) << "a second time";
}

TEST_F(DollsRounds, keepThePrizeOfWhoHasNoRoomForIt) {
  constexpr int kHasArrived = 3, kFull = 2'147'483'647;
  const auto coins = [](Bot& player) {  // as the next message tells them
    Message told = player.wait(Cmd::ON_MONEY);
    // A byte, an int and a short come before the coins.
    told.r.ReadSByte(), told.r.ReadInt(), told.r.ReadShort();
    return told.r.ReadInt();
  };
  lan.join(maps::kDollsGame);
  server.command("doll");
  server.command("pass 25");
  for (float z = 250; z >= -260; z -= 25) lan.park.doMove({0, 0, z}, 0);
  // The amount is added to what Lan has and stops at the greatest 32-bit number, so the purse is
  // exactly full.
  server.command("to Lan money 1 " + std::to_string(kFull));
  EXPECT_EQ(coins(lan), kFull);
  lan.global.statePlayerSquid(kHasArrived, lan.id);
  std::string told;
  while (told.find("300") == told.npos) told = lan.wait(Cmd::SERVER_POPUP).r.ReadUTF();
  // Makes room for 1000 coins, more than the prize of 300 needs.
  server.command("to Lan money 1 -1000");
  EXPECT_EQ(coins(lan), kFull - 1000);
  lan.session.close();
  Bot again("Lan");
  again.enter(server.gamePort());
  server.command("pass 5");
  // 2147483647 - 1000 + 300: the prize was kept while he was away and paid after he came back.
  EXPECT_EQ(coins(again), kFull - 700);
}

}  // namespace
