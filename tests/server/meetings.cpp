// Rooms that players open to meet in.
#include "server/dance/Meetings.h"

#include <list>

#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/Server.h"
#include "server/World.h"
#include "tests/client/Device.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;

namespace {

// Gives the console commands that open, start and list meetings, and lets bots walk in and out of
// them by real messages. The commands share one Meetings object and answer with text, which the
// tests compare; bots join by message because the reply says what keeps them out. Rooms go by
// their board number, which "open" returns: 1 for the first, 2 for the second. Players are looked
// up by name, so a bot has to enter before a command can name it.
constexpr int kRoom = 150;

// The commands of such rooms belong to their features; here the console plays their part.
const server::Feature rooms([](server::World& world) {
  // The handlers below outlive this initializer. Each copies the pointer, which keeps the one
  // object alive for them.
  const auto meetings = std::make_shared<server::Meetings>(world, std::vector<int>{kRoom});
  // Reads the first word as the name of the acting player, who must be in the world, and leaves
  // the other words to the answer. The answer is copied into the stored handler, since the
  // parameters here are gone when a command comes.
  const auto on = [&](const char* name,
                      std::function<std::string(server::Player&, engine::Arguments&)> answer) {
    world.console(name, "", [&world, answer](engine::Arguments& in) {
      server::Player* const player = world.findByName(in.word());
      return answer(*player, in);
    });
  };
  on("open", [=](server::Player& player, engine::Arguments& in) {
    // Read in a statement of its own: C++ leaves the order of call arguments open, and the number
    // must be read after the password.
    const std::string password = in.word();
    return std::to_string(
        meetings->open(player, kRoom, server::Text::plain("Our room"), password, int(in.number()))
            .place.board);
  });
  on("kick", [=, &world](server::Player& player, engine::Arguments& in) {
    return meetings->kick(player, world.findByName(in.word())->id) ? "gone" : "stays";
  });
  on("ready", [=](server::Player& player, engine::Arguments&) {
    meetings->setReady(player, true);
    return "";
  });
  on("start", [=](server::Player& player, engine::Arguments&) {
    return meetings->start(player) ? "started" : "waits";
  });
  world.console("meetings", "", [=](engine::Arguments&) {
    std::string text;
    // Gives "1: Lan Hoa+" while Hoa is ready and "1 plays: Lan Hoa" once they play. Without
    // meetings the text is empty.
    for (const server::Meeting& each : meetings->all()) {
      text += std::to_string(each.place.board) + (each.isPlaying ? " plays:" : ":");
      for (auto& guest : each.guests) text += ' ' + guest.player->name + (guest.isReady ? "+" : "");
    }
    return text;
  });
});

struct Meetings : Device {
  server::Server server;
  Bot lan{"Lan"}, minh{"Minh"}, hoa{"Hoa"};

  Meetings() {
    for (Bot* each : {&lan, &minh, &hoa}) each->enter(server.gamePort());
  }
  // What keeps him out; empty when he is in.
  static std::string join(Bot& bot, int board, const char* password) {
    bot.park.doJoindDanceRoom(kRoom, board, password, {});
    Message reply = bot.wait(Cmd::ME_JOIN_PARK);
    // The first number is skipped. If the second is -1 the reply is a refusal and its reason
    // follows; otherwise no text may be read.
    reply.r.ReadShort();
    return reply.r.ReadShort() == -1 ? reply.r.ReadUTF() : "";
  }
};

TEST_F(Meetings, openFillAndEmpty) {
  EXPECT_EQ(server.command("open Lan secret 2"), "1");
  EXPECT_EQ(join(minh, 1, "guess"), "The password is wrong.");
  EXPECT_EQ(join(minh, 2, "secret"), "There is no such room.");
  EXPECT_EQ(join(lan, 1, ""), "");  // who opened it knows the password
  EXPECT_EQ(join(lan, 1, ""), "") << "it has closed around him";
  EXPECT_EQ(join(minh, 1, "secret"), "");
  EXPECT_EQ(join(hoa, 1, "secret"), "This room is full.");
  EXPECT_EQ(join(lan, 1, ""), "");
  EXPECT_EQ(server.command("meetings"), "1: Lan Minh") << "the host stays it";

  // Only the host's word counts: Minh can't send Lan out, but Lan can send Minh, and that frees
  // the second place for Hoa.
  EXPECT_EQ(server.command("kick Minh Lan"), "stays");
  EXPECT_EQ(server.command("kick Lan Minh"), "gone");
  EXPECT_EQ(server.command("meetings"), "1: Lan");
  EXPECT_EQ(join(hoa, 1, "secret"), "");
  server.command("ready Hoa");
  // Hoa is ready but isn't the host, so her start does nothing. Afterwards the list shows her
  // without a plus: starting has cleared the mark.
  EXPECT_EQ(server.command("start Hoa"), "waits");
  EXPECT_EQ(server.command("start Lan"), "started");
  EXPECT_EQ(server.command("meetings"), "1 plays: Lan Hoa");

  lan.session.close();
  // The console must not ask before the server has noticed the closed line, and this message shows
  // that it has.
  hoa.wait(Cmd::PLAYER_LEAVE_PARK);
  EXPECT_EQ(server.command("meetings"), "1 plays: Hoa");
  hoa.join(13);
  EXPECT_EQ(server.command("meetings"), "");
}

TEST_F(Meetings, closeWithWhoeverNeverCameIn) {
  // Both stand in the same place, so that Hoa sees Lan leave. Lan never enters his room, which is
  // why it is listed without guests.
  for (Bot* each : {&lan, &hoa}) each->join(13);
  server.command("open Lan 0123 6");
  EXPECT_EQ(server.command("meetings"), "1:");
  lan.session.close();
  hoa.wait(Cmd::PLAYER_LEAVE_PARK);
  EXPECT_EQ(server.command("meetings"), "");
}

TEST_F(Meetings, keepTheirPasswordFromWhoTriesAll) {
  for (const char* host : {"Lan", "Minh"}) server.command(std::string("open ") + host + " 0123 6");
  const auto tries = [](Bot& bot, int board, int from) {
    std::string last;
    // The guesses run from 1000 upwards and so never hit 0123. Five are made, and the answer to
    // the last is returned.
    for (int i = from; i < from + 5; ++i) last = join(bot, board, std::to_string(1000 + i).c_str());
    return last;
  };
  const std::string tooMany = "Too many wrong passwords. Please try again in a minute.";
  EXPECT_EQ(tries(hoa, 1, 0), "The password is wrong.");
  EXPECT_EQ(join(hoa, 1, "0123"), tooMany);
  EXPECT_EQ(join(lan, 1, ""), "") << "it is his room";
  EXPECT_EQ(join(hoa, 2, "0123"), "") << "another room knows nothing of it";

  // Nor from whoever makes a new character for every few tries.
  EXPECT_EQ(join(minh, 1, "0123"), "") << "a neighbour";
  minh.join(13);
  // They all stay connected, and a list doesn't move the earlier bots when another one is added.
  std::list<Bot> crowd;
  std::string last;
  for (int i = 0; i < 10; ++i) {
    Bot& foe = crowd.emplace_back("Foe" + std::to_string(i));
    foe.enter(server.gamePort());
    // The first tries 1000 to 1004, the tenth 1045 to 1049. Five guesses are what Hoa had too
    // before she was stopped, so here the room must count across players.
    last = tries(foe, 1, 5 * i);
  }
  EXPECT_EQ(last, tooMany);
  EXPECT_EQ(join(minh, 1, "0123"), "") << "he has been there";
}

}  // namespace
