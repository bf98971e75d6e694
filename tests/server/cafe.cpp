// What is ordered in the café and on the benches of the park: it comes, or the money comes back.
#include <algorithm>
#include <memory>
#include <sstream>

#include "client/base/maps.h"
#include "client/people/kinds.h"
#include "server/Feature.h"
#include "server/Server.h"
#include "server/World.h"
#include "server/people/residents.h"
#include "tests/client/Device.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;

namespace {

constexpr int kCoffee = 1, kSundae = 6;  // 40 coins, 2 gems

// Gives the tests a console command that answers with coins, gems and locked gems in that order,
// so "49960 200 100" is a purse of 50000 coins after one coffee. The player found is dereferenced
// at once, so the name must belong to somebody the server knows.
const server::Feature purses([](server::World& world) {
  world.console("purseOf", "NAME", [&world](engine::Arguments& in) {
    const server::Player& player = *world.findByName(in.word());
    return std::to_string(player.coins) + " " + std::to_string(player.gems) + " " +
           std::to_string(player.lockedGems);
  });
});

struct Cafe : Device {
  // The guests are held by pointer, so a reference handed out here stays good while more are
  // invited and the vector grows. It ends when its entry is erased.
  Bot& invite(const std::string& name, int room = maps::kCafe) {
    Bot& guest = *guests.emplace_back(std::make_unique<Bot>(name));
    guest.enter(server.gamePort());
    guest.join(room);
    return guest;
  }
  // Waits until the server has told of the sitting, because an order from somebody who still
  // stands is not taken.
  static void sit(Bot& guest, int chair = 3) {
    guest.park.setAction(chair, 0, 0, {100, 100});
    guest.wait(Cmd::SET_ACTION);
  }
  static void order(Bot& guest, int dish) {
    constexpr int kBuys = 2, kCard = 1;
    guest.global.getInfoShopSupItem(kBuys, kCard, dish);
    settle(guest);
  }
  // Until the server has done what was asked of it before.
  static void settle(Bot& guest) {
    guest.park.openContain(0);
    // Only counts and takes nothing out, so whatever else arrives meanwhile stays in received for
    // isCalled to look through.
    while (std::ranges::count(guest.received, Cmd::OPEN_CONTAINER, &Message::command) == 0)
      guest.session.deliver(1000);
    // An answer left here would end the next settle before the server had done anything.
    std::erase_if(guest.received, [](const Message& each) { return each.command == Cmd::OPEN_CONTAINER; });
  }
  static bool isCalled(Bot& guest) {
    settle(guest);
    // Reading the byte moves the message's reader on, so a message can be asked only once. That is
    // why each is not const and why the whole list is cleared below, with all other news in it.
    const auto asks = [](Message& each) {
      return each.command == Cmd::ORDER_FOOD && each.r.ReadSByte() == foodKinds::Bring;
    };
    const bool is = std::ranges::any_of(guest.received, asks);
    guest.received.clear();
    return is;
  }
  std::string purse(const std::string& name) { return server.command("purseOf " + name); }

  server::Server server;
  std::vector<std::unique_ptr<Bot>> guests;
};

TEST_F(Cafe, whoeverLeavesAllOthersAreServed) {
  for (const char* name : {"An", "Bo", "Cam", "Duc", "Em"}) {
    // C++ leaves open whether the size is read before or after invite adds the guest. The chairs
    // differ either way: 3 to 7 or 4 to 8.
    sit(invite(name), 3 + int(guests.size()));
    order(*guests.back(), kCoffee);
  }
  server.command("pass 1");
  ASSERT_TRUE(isCalled(*guests.front())) << "who came first";
  // He leaves while the waiter is calling him, with the coffee not taken. The other four must not
  // be kept waiting by it.
  guests.front()->join(maps::kPark);
  guests.erase(guests.begin());
  while (!guests.empty()) {
    server.command("pass 4");  // with what the last one was handed
    // Stops at the first guest who is called, so the order in which they are served doesn't
    // matter. Each one served is erased, which ends the loop after four rounds.
    const auto next = std::ranges::find_if(guests, [](auto& each) { return isCalled(*each); });
    ASSERT_NE(next, guests.end()) << guests.size() << " wait in vain";
    (*next)->global.deliverFood(server::kWaiter, 1, 1);
    settle(**next);
    EXPECT_EQ(purse((*next)->name), "49960 200 100");
    guests.erase(next);
  }
}

TEST_F(Cafe, aDishComesOrItsPriceComesBack) {
  Bot& lan = invite("Lan");
  order(lan, kSundae);
  EXPECT_EQ(purse("Lan"), "50000 200 100") << "who stands orders nothing";
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"she gets up", [&] { lan.park.setAction(-1, 0, 0, {}); }},
      {"she goes", [&] { lan.join(maps::kPark); }},
      {"she looks at another app, and the waiter finds nobody", [&] { server.command("pass 25"); }},
  };
  // All cases share one Lan, so each must leave her purse as it found it. She joins and sits anew,
  // as the case before may have left her standing or in the park.
  for (const auto& [what, happens] : cases) {
    lan.join(maps::kCafe);
    sit(lan);
    order(lan, kSundae);
    order(lan, kCoffee);  // the first one is on its way
    // The sundae took 2 of the 100 locked gems. The coins are still 50000, so the coffee asked for
    // meanwhile was neither taken on nor paid.
    EXPECT_EQ(purse("Lan"), "50000 200 98") << what;
    happens();
    settle(lan);
    server.command("pass 1");
    std::string told;
    while (told.find("You have your 2 gems back") == told.npos)
      told = lan.wait(Cmd::SERVER_POPUP).r.ReadUTF();
    EXPECT_EQ(purse("Lan"), "50000 200 100") << what;
  }
}

// The first one's time is over while the second one is on its way.
TEST_F(Cafe, aSecondDishHasItsOwnTime) {
  Bot& lan = invite("Lan");
  sit(lan);
  // The first coffee is ordered at 0 s and taken at 4 s. The second is ordered at 15 s, called out
  // at 19 s and taken only after the loop, at 30 s.
  for (int dish = 0; dish < 2; ++dish) {
    order(lan, kCoffee);
    server.command("pass 4");
    ASSERT_TRUE(isCalled(lan));
    if (dish == 0) lan.global.deliverFood(server::kWaiter, 1, 1);
    settle(lan);
    server.command("pass 11");
  }
  lan.global.deliverFood(server::kWaiter, 1, 1);
  settle(lan);
  server.command("pass 11");
  settle(lan);
  // 50000 less two coffees of 40: both are paid for and neither price came back.
  EXPECT_EQ(purse("Lan"), "49920 200 100");
}

TEST_F(Cafe, aHelperWhoNeverComesKeepsNothingBack) {
  constexpr int kOrder = 0, kHelp = 1, kIsOnHisWay = 0;
  Bot &anna = invite("Anna", maps::kPark), &foe = invite("Foe", maps::kPark);
  foe.global.actionWithNPC(server::kIceCreamSeller, 1, kHelp, 0, -1, -1);
  settle(foe);
  sit(anna);
  anna.global.actionWithNPC(server::kIceCreamSeller, 1, kOrder, 0, -1, -1);
  settle(anna);
  // He says twice that he is on his way, at 0 s and at 10 s. Once 20 s are over Anna is called all
  // the same, so repeating it doesn't put the call off for ever.
  for (int passed = 0; passed < 20; passed += 10) {
    EXPECT_FALSE(isCalled(anna)) << "after " << passed << " s a helper may still come";
    foe.global.deliverFood(anna.id, 1, kIsOnHisWay);
    settle(foe);
    server.command("pass 10");
  }
  EXPECT_TRUE(isCalled(anna));
}

// Else his client would let him tap bubbles in vain.
TEST_F(Cafe, aHelperWhoOrdersIsToldThatHeIsFree) {
  constexpr int kOrder = 0, kHelp = 1;
  Bot& nam = invite("Nam", maps::kPark);
  nam.global.actionWithNPC(server::kIceCreamSeller, 1, kHelp, 0, -1, -1);
  sit(nam);
  // What the offer to help has brought him so far must not count below, where exactly one message
  // is expected.
  nam.received.clear();
  nam.global.actionWithNPC(server::kIceCreamSeller, 1, kOrder, 0, -1, -1);
  settle(nam);
  EXPECT_EQ(std::ranges::count(nam.received, Cmd::SUB_MENU_CHAR, &Message::command), 1);
}

}  // namespace
