// The server's computer may sleep, stand still, or have a wrong calendar for a while. Nothing that players
// have ends by that.
#include <time.h>

#include <algorithm>
#include <atomic>
#include <vector>

#include "client/inventory/kinds.h"
#include "server/Feature.h"
#include "server/Server.h"
#include "server/World.h"
#include "server/farm/farm.h"
#include "server/goods.h"
#include "tests/client/Device.h"
#include "tools/Bot.h"

// Added to the true time by time() below. It is atomic so that one thread may set it while another
// asks for the time.
static std::atomic<int64_t> ahead = 0;  // seconds
// Takes the place of the C library's function in this program, so a caller of time() sees the
// shifted calendar. The true time comes from clock_gettime, which isn't replaced; calling time()
// in here would never end.
extern "C" time_t time(time_t* at) noexcept {
  timespec now{};
  clock_gettime(CLOCK_REALTIME, &now);
  now.tv_sec += ahead;
  if (at) *at = now.tv_sec;
  return now.tv_sec;
}

namespace {

constexpr int kHat = 503, kCabbage = 4;

const server::Feature lasting([](server::World& world) {
  world.console("rent", "NAME (a hat for a day)", [&world](engine::Arguments& in) {
    server::Goods& goods = goodsOf(world, *world.findByName(in.word()));
    // Hats from an earlier call go first, so that exactly one is left and its 24 hours begin now.
    std::erase_if(goods.all, [](const auto& each) { return each.id == kHat; });
    goods.lend(kHat, world.time.open(), 24 * 60 * 60);
    return std::string("ok");
  });
  world.console("lasting", "NAME", [&world](engine::Arguments& in) {
    server::Player& player = *world.findByName(in.word());
    const auto* const hat = goodsOf(world, player).find(server::Good::Part, kHat);
    std::string all = hat ? "a hat for " + timeLeft(world, *hat).in(server::Language::English) : "no hat";
    constexpr int64_t kDay = 24 * 60 * 60;
    // Rounds up to whole days: 8 days and 1 second give 9. So the seconds that a test itself takes
    // don't change the text.
    for (const auto& each : farmOf(world, player).animals)
      all += ", an animal for " + std::to_string((each.toLive + kDay - 1) / kDay);
    // Both kinds of gems are added up, so the text stays the same whichever of them holds the 300.
    return all + ", gems " + std::to_string(player.gems + player.lockedGems);
  });
  world.console("night", "HOURS", [&world](engine::Arguments& in) {
    world.network.clock.sleep(int64_t(in.number() * 60 * 60 * 1000));
    return std::string("good morning");
  });
  world.console("standstill", "HOURS", [&world](engine::Arguments& in) {
    world.network.clock.skip(int64_t(in.number() * 60 * 60 * 1000));
    return std::string("it goes on");
  });
  world.console("grown", "NAME", [&world](engine::Arguments& in) {
    const auto& plots = farmOf(world, *world.findByName(in.word())).plots;
    // The plot is dereferenced unchecked, so the farm must have a cabbage; the first one found is
    // told.
    return std::to_string(std::ranges::find(plots, kCabbage, &server::Plot::crop)->grown);
  });
});

constexpr int64_t kHour = 60 * 60, kDay = 24 * kHour;
// What a player has just after renting the hat. The tests compare the whole text, so a thing that
// is lost, shortened or lengthened by a day shows at once.
const std::string kToday = "a hat for 24 h, an animal for 9, an animal for 10, an animal for 11, gems 300";

struct Calendar : Device {
  // The shift is global to the program and would otherwise reach the tests that run after this
  // one.
  ~Calendar() override { ahead = 0; }
  static int64_t grown(server::Server& server) { return std::stoll(server.command("grown Lan")); }
};

TEST_F(Calendar, whateverItSaysNothingIsLostAndAllGoesOn) {
  // Both are counted in days and become seconds only when multiplied by kDay.
  constexpr int kYear = 365, kDecades = -50 * kYear;
  const struct {
    const char* what;
    // Each inner list is one life of the server on the same file. {{365}, {0}} starts and ends a
    // year ahead, then starts again with the right date; {{0, 365, 0}} is a single run during
    // which the calendar jumps there and back.
    std::vector<std::vector<int>> runs;  // what it says in each, one after the other: so many days ahead
  } cases[] = {{"ahead for a moment", {{0, kYear, 0}}},         {"ahead at the start", {{kYear, 0}, {0}}},
               {"ahead until the next start", {{kYear}, {0}}},  {"ahead from now on", {{kYear}, {kYear}}},
               {"behind from now on", {{-kYear}, {-kYear}}},    {"behind at the start", {{kDecades, 0}, {0}}},
               {"behind until the next start", {{-kYear}, {0}}}};
  for (const auto& [what, runs] : cases) {
    SCOPED_TRACE(what);
    ahead = 0;
    const std::string file = folder / what;
    Bot lan("Lan");
    {
      // Runs with the right calendar and ends with this block, so that the file is complete before
      // the next server opens it.
      server::Server first(0, 0, file);
      lan.enter(first.gamePort());
      first.command("rent Lan");
      ASSERT_EQ(first.command("lasting Lan"), kToday);
    }
    for (const auto& run : runs) {
      // Set before the server is made, since its start must already see the wrong date.
      ahead = run[0] * kDay;
      server::Server server(0, 0, file);
      for (const int days : run) {
        ahead = days * kDay;
        EXPECT_EQ(server.command("lasting Lan"), kToday) << days;
      }
      const int64_t before = grown(server);
      EXPECT_LT(before, 2 * kDay) << "no years are added";
      // Only the last run goes further: the hours and the present below change what a following
      // run would find in the file.
      if (&run != &runs.back()) continue;
      server.command("hours 2");
      EXPECT_GE(grown(server), before + 2 * kHour) << "it doesn't stand still";
      constexpr int kBirthdayPresent = 2;  // which needs two hours
      // The first Lan was connected to a server that has ended. A new bot of the same name comes
      // back as the same player.
      Bot again("Lan");
      again.enter(server.gamePort());
      again.heard();  // that it is ready
      again.global.openGift(0, kBirthdayPresent);
      Message opened = again.wait(Cmd_Message::OPEN_GIFT);
      // A byte and a short stand before the state of the box in the answer and are read only to
      // get past them.
      opened.r.ReadSByte(), opened.r.ReadShort();
      EXPECT_EQ(opened.r.ReadSByte(), boxStates::Unpacked);
      EXPECT_TRUE(server.command("lasting Lan").ends_with("gems 300")) << "it was ready";
      // 480 hours are 20 days, more than the hat's one day and the 11 days of the longest-living
      // animal.
      server.command("hours 480");
      EXPECT_EQ(server.command("lasting Lan"), "no hat, gems 300") << "in truth they end";
    }
  }
}

// As on computers without a battery.
TEST_F(Calendar, mayBePutRightAfterTheStart) {
  const std::string file = folder / "players";
  Bot lan("Lan");
  int64_t before = 0;
  {
    server::Server first(0, 0, file);
    lan.enter(first.gamePort());
    before = grown(first);
  }
  ahead = -50 * 365 * kDay;
  server::Server server(0, 0, file);
  EXPECT_LT(grown(server), before + kHour);
  // The second number is the whole growth since before, not that of one step. Setting the clock to
  // 8 hours gives 8, going back to 2 takes nothing away, and 9 adds a single hour. The jump to 200
  // brings the total to 24 and no further, and later changes leave it there.
  for (const auto& [hours, most] : {std::pair(8, 8), {2, 8}, {9, 9}, {200, 24}, {-5'000, 24}, {8, 24}}) {
    ahead = hours * kHour;
    const int64_t more = grown(server) - before;
    EXPECT_GE(more, most * kHour) << hours;
    // The hour of room is for the time that the test itself takes.
    EXPECT_LT(more, (most + 1) * kHour) << hours;
  }
}

TEST_F(Calendar, sleepLetsThingsGrowAndEndsNothing) {
  server::Server server(0, 0, folder / "players");
  Bot lan("Lan");
  lan.enter(server.gamePort());
  server.command("rent Lan");
  const int64_t before = grown(server);
  for (const char* each : {"night 8", "night 300", "night 8"}) {
    server.command(each);
    EXPECT_EQ(server.command("lasting Lan"), kToday) << each;
  }
  // 8 + 300 + 8 hours. The cabbage has grown through all of them, though the hat lent for 24 hours
  // still has its 24.
  EXPECT_GE(grown(server), before + 316 * kHour);
  server.command("standstill 8");
  lan.heard();
  // The clock went on by 8 hours in which no message could come, and that must not count as
  // silence of the player.
  EXPECT_FALSE(lan.lost) << "nobody was silent";
}

}  // namespace
