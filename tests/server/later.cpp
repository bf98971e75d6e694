// What the server does some time after it was asked, and to whom.
#include <algorithm>

#include "client/base/maps.h"
#include "server/Server.h"
#include "server/people/residents.h"
#include "tests/client/Device.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;

namespace {

// Drives a server with bots and moves its time on by the console command "pass", so that what is
// due later happens inside the test. Both bots of the fixture stand in the park before a test
// begins. A test lets a bot act, passes some seconds and then looks through the messages that have
// come to it since.
struct Later : Device {
  Later() {
    for (Bot* each : {&lan, &minh}) {
      each->enter(server.gamePort());
      each->join(maps::kPark);
    }
  }
  server::Server server;
  Bot lan{"Lan"}, minh{"Minh"};
};

TEST_F(Later, theGardenerGoesHomeWhenNobodyNeedsHimAnyMore) {
  const auto highFive = [](Bot& bot) {
    bot.global.sendInfoNPCInteract(server::kGardener, {200, 0, 0}, 0, 0);
    bot.heard();
  };
  const auto hasGone = [this] {
    auto all = lan.heard();
    return std::ranges::any_of(all, [](Message& each) {
      return each.command == Cmd::MOVE_PARK && each.r.ReadInt() == server::kGardener;
    });
  };
  highFive(lan);
  // By the first check 10 seconds have passed since Lan's request but only 5 since Minh's, and he
  // stays. The next 4 make 9 since the last request, and he is gone.
  server.command("pass 5");
  highFive(minh);
  server.command("pass 5");
  EXPECT_FALSE(hasGone()) << "in the middle of the second one";
  server.command("pass 4");
  EXPECT_TRUE(hasGone());
}

TEST_F(Later, aNewcomerReadsOnceWhereTheQuestsAre) {
  // Each of these bots goes out of scope before the next one enters under the same name, so the
  // fourth login below is that of somebody who has been here three times.
  for (int i = 0; i < 3; ++i) {
    Bot an("An");
    an.enter(server.gamePort());
  }
  Bot an("An");
  an.enter(server.gamePort());
  const auto lines = [&] {
    server.command("pass 5");
    return std::ranges::count(an.heard(), Cmd::SERVER_POPUP, &Message::command);
  };
  an.join(maps::kDollsGame);
  EXPECT_EQ(lines(), 0) << "their button isn't there";
  an.join(maps::kPark);
  EXPECT_EQ(lines(), 1) << "a welcome";
  an.global.doGetHandler(0);
  an.wait(Cmd::GET_HANDLER);
  EXPECT_EQ(lines(), 0) << "nor is it in a shop";
  an.join(maps::kPark);
  EXPECT_EQ(lines(), 1);
}

}  // namespace
