// What players pay, earn and own.
#include "server/money.h"

#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/Server.h"
#include "server/World.h"
#include "server/trade.h"
#include "tests/client/Device.h"
#include "tools/Bot.h"

using server::Good, server::Goods;

namespace {

// Puts payments, prizes and swaps through a server by console commands and compares what the
// player owns afterwards. The commands act on the first player online, which is Lan, the only bot
// here. "pay" and "swap" build a cost and hand it to trade() with a callback that delivers the
// goods; the balances are printed as coins, gems and locked gems. The rows of a table run one
// after another on the same purse, so each result rests on the rows above it.
std::string balances(const server::Player& player) {
  return std::to_string(player.coins) + " " + std::to_string(player.gems) + " " +
         std::to_string(player.lockedGems);
}

const server::Feature till([](server::World& world) {
  world.console("pay", "COINS|GEMS AMOUNT TIMES [PRESENT]", [&](engine::Arguments& in) {
    // Whatever isn't "coins" counts as gems.
    const Money money = in.word() == "coins" ? Money::Coins : Money::Gems;
    const Price price{money, int32_t(in.number())};
    const auto times = int64_t(in.number());
    server::Player& player = *world.online().front();
    // Any further word makes it a present, whatever it says.
    const server::Cost cost{.price = price, .times = times, .isPresent = !in.empty()};
    // The callback hands nothing over and reports success, so the result depends on the money
    // alone.
    const bool isPaid = trade(world, player, cost, [] { return server::given; });
    return (isPaid ? "paid " : "refused ") + balances(player);
  });
  // For one flower, and so many bags of coins each time; they are there, as the last word says, or not.
  world.console("swap", "BAGS BAGS yes|no", [&](engine::Arguments& in) {
    constexpr int kFlowers = 5, kBagOfCoins = 7;
    server::Player& player = *world.online().front();
    Goods& goods = goodsOf(world, player);
    server::Cost cost{.price = {Money::Coins, 100}};
    // Both numbers become entries of their own for the same thing. So "2 2" asks for four bags,
    // though either entry alone could be met from three.
    for (int i = 0; i < 2; ++i) cost.things.push_back({Good::Item, kBagOfCoins, int64_t(in.number())});
    const bool isThere = in.word() == "yes";
    trade(world, player, cost, [&]() -> server::Text {
      // Any text but server::given means that nothing was handed over, and then neither coins nor
      // bags may be taken.
      if (!isThere) return server::Text::plain("sold out");
      goods.give(Good::Item, kFlowers);
      return server::given;
    });
    return std::to_string(player.coins) + " " + std::to_string(goods.count(Good::Item, kFlowers)) + " " +
           std::to_string(goods.count(Good::Item, kBagOfCoins));
  });
  world.console("win", "COINS", [&](engine::Arguments& in) {
    return win(world, *world.online().front(), {Money::Coins, int32_t(in.number())}) ? "has" : "kept";
  });
  world.console("earn", "GEMS", [&](engine::Arguments& in) {
    server::Player& player = *world.online().front();
    earn(world, player, {Money::Gems, int32_t(in.number())});
    return balances(player);
  });
});

struct Owner : Device {
  Owner() {
    lan.clothes = {1};
    lan.enter(server.gamePort());
  }
  server::Server server;
  Bot lan{"Lan"};
};

TEST_F(Owner, paysWhatHeHasAndIsToldTheBalances) {
  // He begins with 50000 coins, 200 gems and 100 locked ones. Twice 500 leaves 49000; 120 gems
  // take the 100 locked ones and 20 others. 180 and 2147483467 make exactly 2147483647, the most
  // that 32 bits hold, so one more changes nothing.
  const std::pair<const char*, const char*> cases[] = {
      {"pay coins 500 2", "paid 49000 200 100"},
      {"pay gems 120 1", "paid 49000 180 0"},  // the locked ones first
      {"pay gems 181 1", "refused 49000 180 0"},
      {"pay coins 2000000000 4", "refused 49000 180 0"},  // more than 32 bits
      {"pay coins 5 -3", "refused 49000 180 0"},
      {"earn 2147483467", "49000 2147483647 0"},
      {"earn 1", "49000 2147483647 0"},  // more than a purse holds
  };
  for (auto& [line, result] : cases) EXPECT_EQ(server.command(line), result) << line;
  lan.wait(Cmd_Message::ON_MONEY);
  lan.wait(Cmd_Message::ON_MONEY);
  // The first two are of the two payments that went through, the third of the gems he earned.
  Message last = lan.wait(Cmd_Message::ON_MONEY);
  last.r.ReadSByte(), last.r.ReadInt(), last.r.ReadShort(), last.r.ReadInt();
  EXPECT_EQ(last.r.ReadInt(), 2147483647);
}

TEST_F(Owner, hasAPrizeAsSoonAsThereIsRoomForIt) {
  // This brings him to 2147483597, only 50 below the limit, so the next 300 have to wait. Paying
  // 200 makes room for 250, which is still too little; paying 150 more makes room for 400.
  EXPECT_EQ(server.command("win 2147433597"), "has");
  EXPECT_EQ(server.command("win 300"), "kept");
  EXPECT_EQ(server.command("pay coins 200 1"), "paid 2147483397 200 100") << "not yet enough room";
  EXPECT_EQ(server.command("pay coins 150 1"), "paid 2147483247 200 100");
  int32_t coins = 0;
  // The answer to the payment still shows the purse without the prize. The prize comes by a later
  // message, with 2147483247 and 300 coins, and those before it are passed over.
  while (coins != 2147483547) {
    Message told = lan.wait(Cmd_Message::ON_MONEY);
    told.r.ReadSByte(), told.r.ReadInt(), told.r.ReadShort();
    coins = told.r.ReadInt();
  }
}

TEST_F(Owner, givesPresentsWithoutLockedGems) {
  // With the locked ones he has 300 gems, but a present may take only the 200 others.
  EXPECT_EQ(server.command("pay gems 201 1 present"), "refused 50000 200 100");
  EXPECT_EQ(server.command("pay gems 200 1 present"), "paid 50000 0 100");
}

// He begins with two flowers and three bags.
TEST_F(Owner, givesThingsAndMoneyOnlyForWhatHeGets) {
  // "2 2" asks for four bags. "4 -1" adds up to three, which he has, but an amount below zero is
  // refused. The swap that succeeds takes 100 coins and two bags for a flower; its repetition
  // finds one bag and changes nothing.
  const std::pair<const char*, const char*> cases[] = {
      {"swap 2 2 yes", "50000 2 3"},  // there are not so many
      {"swap 4 -1 yes", "50000 2 3"}, {"swap 1 1 no", "50000 2 3"},
      {"swap 1 1 yes", "49900 3 1"},  {"swap 1 1 yes", "49900 3 1"},
  };
  for (auto& [line, result] : cases) EXPECT_EQ(server.command(line), result) << line;
}

}  // namespace
