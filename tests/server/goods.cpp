// What somebody owns, and what each way to come by it and to part with it makes of that.
#include "server/goods.h"

#include <algorithm>
#include <array>
#include <map>
#include <random>
#include <sstream>

#include "client/jobs/kinds.h"
#include "server/Feature.h"
#include "server/Server.h"
#include "server/World.h"
#include "tests/client/Device.h"
#include "tools/Bot.h"

using server::Good, server::Goods;
using Cmd = Cmd_Message;

namespace {

// Some commands below repeat these numbers as text, "Hoa 411 ever" for example, so whoever changes
// one here has to change it there as well.
constexpr int16_t kCherryWaves = 411, kGoldenSilk = 412, kPonytail = 260, kFirstCar = 3898,
                  kFamilyMint = 3899;
// The first two are codes which a request carries, not lengths of time. In the table of
// followsOneTable 2 comes out as 7 days for 300 coins, and 4 as a piece without an end for 2700.
constexpr int kWeek = 2, kForEver = 4, kStardust = 103, kLittleStar = 1;

// Puts a piece into words in a fixed order, count, time left, rock, worn, because the tests
// compare the whole text: "1 for 7 days, worn". A piece that is not owned is "none" even if its
// number is still among the worn ones, since that list is looked at last.
std::string describe(server::World& world, server::Player& player, int part) {
  const Goods::Owned* const owned = goodsOf(world, player).find(Good::Part, part);
  if (!owned) return "none";
  std::string text = std::to_string(owned->count);
  // The time left is empty for what is owned for ever, so such a piece reads "1" and not "1 for ".
  if (const std::string left = timeLeft(world, *owned).in(server::Language::English); !left.empty())
    text += " for " + left;
  if (!owned->rocks.empty()) text += " with a rock";
  // What is worn stands in the player's own list of parts, apart from the goods, so the two can
  // disagree.
  return text + (std::ranges::count(player.parts, part) > 0 ? ", worn" : "");
}

// Built before the tests run, this object hands over a function that adds commands to a world's
// console. The tests reach them with server.command and get the returned text back. A name has to
// be that of a player whom the world can find, because the result is used without a question.
const server::Feature goods([](server::World& world) {
  world.console("owned", "NAME PART", [&world](engine::Arguments& in) {
    server::Player& player = *world.findByName(in.word());
    return describe(world, player, int(in.number()));
  });
  // A space follows the last number too, so whoever compares the whole text needs it: "10 260 213
  // 218 219 ".
  world.console("worn", "NAME", [&world](engine::Arguments& in) {
    std::string all;
    for (const int part : world.findByName(in.word())->parts) all += std::to_string(part) + " ";
    return all;
  });
  world.console("purse", "NAME", [&world](engine::Arguments& in) {
    return std::to_string(world.findByName(in.word())->coins);
  });
  // Of all players together: coins, stones, flowers, and the smallest purse.
  world.console("wealth", "", [&world](engine::Arguments&) {
    constexpr int kStone = 1, kFlowers = 5;
    // The smallest purse starts from 0 and not from the first player's. It stays 0 while nobody
    // owes anything and falls below with the first debt: purses of 50 and 70 give 0, those of 50
    // and -5 give -5.
    int64_t coins = 0, stones = 0, flowers = 0, least = 0;
    // Counts those who are online. Two results can be compared only if the same players are there
    // both times.
    for (server::Player* const each : world.online()) {
      coins += each->coins;
      least = std::min<int64_t>(least, each->coins);
      stones += goodsOf(world, *each).count(Good::Rock, kStone);
      flowers += goodsOf(world, *each).count(Good::Item, kFlowers);
    }
    return std::to_string(coins) + " " + std::to_string(stones) + " " + std::to_string(flowers) + " " +
           std::to_string(least);
  });
  world.console("stonesOf", "NAME ID", [&world](engine::Arguments& in) {
    server::Player& player = *world.findByName(in.word());
    return std::to_string(goodsOf(world, player).count(Good::Rock, int(in.number())));
  });
  // For ever, or for so many seconds from now on; 0: not any more.
  world.console("set", "NAME PART ever|SECONDS [worn] [rock]", [&world](engine::Arguments& in) {
    server::Player& player = *world.findByName(in.word());
    const int part = int(in.number());
    const std::string time = in.word();
    Goods& all = goodsOf(world, player);
    // What there was of this part goes first, so the command replaces and doesn't add: 600 after
    // "ever" leaves a rented piece, and 0 leaves none. The list of worn parts is not touched here,
    // so a piece can be gone from the goods and still be on.
    std::erase_if(all.all, [=](const auto& each) { return each.kind == Good::Part && each.id == part; });
    if (time == "ever") all.give(Good::Part, part);
    // The seconds count from the server's own time: 604800 is 7 * 24 * 3600, a week.
    if (time != "ever" && time != "0") all.lend(part, world.time.open(), std::stoll(time));
    // The words may come in any order. "worn" adds the number without taking off what it would
    // replace, which no request of a player is asked for here. "rock" needs a time other than 0,
    // as it goes into the entry made just above.
    while (!in.empty())
      if (in.word() == "worn")
        player.parts.push_back(int16_t(part));
      else
        all.find(Good::Part, part)->rocks = {1};
    world.changed(player);
    return std::string("ok");
  });
});

// Two players dressed alike stand in room 13 of one server. Gender and clothes are set before they
// enter. The tests send requests through the bots, wait for them to be dealt with, and then ask
// the server's console what has become of goods and purses.
struct Owning : Device {
  Owning() {
    hoa.gender = lan.gender = 2;
    hoa.clothes = lan.clothes = {10, kPonytail, 213, 218, 219};
    for (Bot* each : {&hoa, &lan}) {
      each->enter(server.gamePort());
      each->join(13);
    }
    // With this the upgrades in the table succeed. Tests that want it otherwise send another
    // number themselves, and it then holds until the end of that test.
    server.command("luck 100");
  }
  std::string owned(const std::string& whose, int part) {
    return server.command("owned " + whose + " " + std::to_string(part));
  }
  void set(const std::string& what) { server.command("set " + what); }

  // Declared before the bots, so it is there before they are built and goes after them.
  server::Server server;
  Bot hoa{"Hoa"}, lan{"Lan"};
};

// Each row gives Hoa the piece in some state, lets one thing happen, and compares what both own
// and what both have paid. All rows share one server, so the loop has to undo what the row before
// has left.
TEST_F(Owning, followsOneTable) {
  // The last argument is the voucher to pay with, and -1 is none. Another test passes
  // kTenPercentOff there.
  const auto rent = [&] { hoa.global.sendVoucher(1, kCherryWaves, kWeek, -1); };
  const auto buy = [&] { hoa.global.sendVoucher(1, kCherryWaves, kForEver, -1); };
  // Lan gives, Hoa gets. Unlike a piece that Hoa buys for herself, a present is not put on:
  // compare "1 for 7 days" with "1 for 7 days, worn".
  const auto get = [&](int time) {
    const ParkService::GiftPart part{kCherryWaves, time};
    lan.park.requestGiftCloth(hoa.id, {&part, 1});
  };
  const auto getAWeek = [&] { get(kWeek); };
  const auto getForEver = [&] { get(kForEver); };
  const auto give = [&] { hoa.global.sendGiftCustomShop(lan.id, 0, kCherryWaves, -1); };
  const auto upgrade = [&] { hoa.global.doUpdateRock(11, kGoldenSilk, 1, {}); };  // by the smith
  const auto inlay = [&] { hoa.global.doGhepDa(kCherryWaves, kLittleStar, 1); };
  // Message 3 offers, activeShopTrade opens the stall, message 6 buys, and the second
  // activeShopTrade closes it again for the rows to come. Hoa has to be finished before Lan buys,
  // as the two send on different lines.
  const auto sell = [&] {
    StallItem item;
    item.typeItem = 0, item.idItem = kCherryWaves, item.numberItem = 1, item.normalPrice = 100;
    hoa.global.sendShopTrade(3, item, 0);
    hoa.global.activeShopTrade();
    hoa.finish();
    // The place is 1 in all rows, because just one of the three that sell gets its offer taken.
    // Places are not numbered anew: where an offer is taken back, the next one lies in place 2.
    item.indexItemStore = 1;
    lan.global.sendShopTrade(6, item, hoa.id);
    lan.finish();
    hoa.global.activeShopTrade();
  };
  struct Case {
    const char* before;
    std::function<void()> act;
    const char *after, *ofLan;  // the same piece, of Hoa and of Lan
    int paid;                   // by both together
  };
  // A week added to a rented week makes 14 days for 300 coins. A week added to "ever" changes
  // nothing and costs nothing. Where a row refuses, the piece stays as it was and 0 is paid.
  const Case cases[]{
      {"0", rent, "1 for 7 days, worn", "none", 300},
      {"0", buy, "1, worn", "none", 2700},
      {"0", getAWeek, "1 for 7 days", "none", 300},
      {"0", getForEver, "1", "none", 2700},
      {"0", give, "none", "none", 0},
      // For a time
      {"604800", rent, "1 for 14 days, worn", "none", 300},
      {"604800", buy, "1, worn", "none", 2700},
      {"604800", getAWeek, "1 for 14 days", "none", 300},
      {"604800", getForEver, "1", "none", 2700},
      {"604800", give, "1 for 7 days", "none", 0},
      {"604800", sell, "1 for 7 days", "none", 0},
      {"604800", inlay, "1 for 7 days", "none", 0},
      {"604800 worn", upgrade, "1 for 7 days, worn", "none", 0},
      // For ever
      {"ever", rent, "1", "none", 0},
      {"ever", buy, "1", "none", 0},
      {"ever", getAWeek, "1", "none", 0},
      {"ever", getForEver, "1", "none", 0},
      {"ever", give, "none", "1", 0},
      {"ever", sell, "none", "1", 5},  // what the stall costs
      {"ever", inlay, "1 with a rock", "none", 100},
      {"ever rock", upgrade, "none", "none", 300},
      {"ever worn", give, "1, worn", "none", 0},
      {"ever worn", sell, "1, worn", "none", 0},
      {"ever rock", give, "1 with a rock", "none", 0},
  };
  // Both purses together, so that the price which Lan pays to Hoa cancels out. Of a sale for 100
  // only the 5 for the stall are missing.
  const auto coins = [&] {
    return std::stoi(server.command("purse Hoa")) + std::stoi(server.command("purse Lan"));
  };
  for (const Case& each : cases) {
    set("Lan " + std::to_string(kCherryWaves) + " 0");
    set("Hoa " + std::to_string(kGoldenSilk) + " 0");
    // Rows that rent, buy or upgrade leave the piece on, and "set" doesn't take it off. So Hoa
    // asks for her first clothes, and this has to be finished before the next "set", which may put
    // the piece on again.
    hoa.park.requestUpdateCurPartItemMirel(hoa.clothes);
    hoa.finish();
    set("Hoa " + std::to_string(kCherryWaves) + " " + each.before);
    const int before = coins();
    each.act();
    lan.finish();
    hoa.finish();
    // The distance from the start of the array, which is right only while each is a reference into
    // it. Row 5 is the first one "for a time".
    const auto row = &each - cases;
    EXPECT_EQ(owned("Hoa", kCherryWaves), each.after) << "row " << row;
    EXPECT_EQ(owned("Lan", kCherryWaves), each.ofLan) << "row " << row;
    EXPECT_EQ(before - coins(), each.paid) << "row " << row;
  }
}

// Offers that change while the other one agrees, wrong numbers, messages in any order.
TEST_F(Owning, tradeMakesNothingOutOfNothing) {
  // A fixed seed, so a failure comes again with the same messages.
  std::minstd_rand random(5);
  // A number named several times is drawn more often: of {2, 2, 2, 1, 3, -1} about half are 2.
  const auto any = [&](std::initializer_list<int> all) { return all.begin()[random() % all.size()]; };
  std::map<const Bot*, int> slots;  // the last of each stall
  const auto act = [&](Bot& who, Bot& other) {
    constexpr int kOffer = 3, kTakeBack = 4, kBuy = 6;
    StallItem item;
    // Kind 2 with number 1 is the stone, and kind 1 with number 5 the flower, that "wealth"
    // counts. Other pairs name things which these two may not have, or no kind at all.
    item.typeItem = any({2, 2, 2, 1, 3, -1}), item.idItem = any({1, 1, 1, 5});
    // The largest amount at a price of 10 comes to 21,474,836,470, which doesn't fit into 32 bits.
    item.numberItem = any({1, 2, 5, 30, 0, -1, INT32_MAX}),
    item.normalPrice = any({10, 99, 500, 100'000, -5});
    const int what = any({0, 1, 2, kOffer, kOffer, kOffer, kBuy, kBuy, kBuy, kBuy});
    // A buyer names a place on the other one's stall, all else concerns one's own. Half of the
    // time it is the latest place, otherwise an older one or one that isn't there yet.
    item.indexItemStore = slots[what == kBuy ? &other : &who] + any({-2, -1, 0, 0, 0, 1});
    if (what == 0) return who.global.activeShopTrade();
    if (what == 1) return who.global.sendShopTrade(kTakeBack, item, 0);
    if (what == 2)
      return who.global.sendGiftCustomShop(other.id, item.typeItem, item.idItem, item.numberItem);
    who.global.sendShopTrade(what, item, other.id);
  };
  int sales = 0;
  // Reads all that one player is told, up to the answer to openContain. That is asked for last and
  // so marks the end, which relies on answers coming in the order of the requests. On the way it
  // counts sales and notes the latest place on the stall.
  const auto hear = [&](Bot& who) {
    constexpr int kOffered = 3, kSold = 6;
    who.letAnswer();
    who.park.openContain(0);
    while (true) {
      while (who.received.empty()) who.session.deliver(1000);
      Message told = std::move(who.received.front());
      who.received.pop_front();
      if (told.command == Cmd::OPEN_CONTAINER) return;
      const int kind = told.command == Cmd::SHOP_TRADE ? told.r.ReadSByte() : 0;
      sales += kind == kSold;
      if (kind != kOffered) continue;
      // Four fields lie before the place and have to be read to get past them. The commas keep
      // them in this order.
      told.r.ReadByte(), told.r.ReadShort(), told.r.ReadInt(), told.r.ReadInt();
      slots[&who] = told.r.ReadShort();
    }
  };
  server.command("haste 1000000");
  const auto wealth = [&] {
    std::array<int64_t, 4> all{};
    std::istringstream text(server.command("wealth"));
    for (int64_t& each : all) text >> each;
    return all;
  };
  const auto before = wealth();
  for (int round = 0; round < 200; ++round) {
    for (int i = 0; i < 10; ++i) {
      const bool isHoa = random() % 2 == 0;
      act(isHoa ? hoa : lan, isHoa ? lan : hoa);
      // Done after each act, so that the next one aims at places that are up to date.
      hear(isHoa ? hoa : lan);
    }
    const auto now = wealth();
    // Compared with the very first count, not with the last one, so small gains cannot add up
    // unseen. Stones and flowers have to stay exactly the same, which also means that what lies on
    // a stall still counts as its owner's.
    EXPECT_LE(now[0], before[0]) << "only the fees of stalls are paid to nobody";
    EXPECT_EQ(now[1], before[1]);
    EXPECT_EQ(now[2], before[2]);
    EXPECT_EQ(now[3], 0);
  }
  // Without sales all the checks above would hold for nothing.
  EXPECT_GT(sales, 10);
}

// Until it is taken off. What is left of the same kind can be used.
TEST_F(Owning, whatLiesOnTheStallOrIsRentedOnlyStaysWhereItIs) {
  constexpr int kOffer = 3, kBuy = 6, kPart = 0, kItem = 1, kRock = 2;
  constexpr int16_t kBagOfCoins = 7, kCotton = 101, kHandkerchief = 311, kStarStone = 2, kOwnItems = 1000;
  constexpr int kTailor = 1, kStones = 30, kBags = 3;
  // The price is 10 for one, and -1 stands for a place that is not known yet.
  const auto offer = [&](int kind, int16_t id, int count) {
    hoa.global.sendShopTrade(kOffer, {kind, id, count, 10, -1}, 0);
  };
  const auto upgrade = [&] { hoa.global.doUpdateRock(11, kGoldenSilk, 1, {}); };
  const auto inlay = [&] { hoa.global.doGhepDa(kCherryWaves, kLittleStar, 1); };
  const auto give = [&] { hoa.global.sendGiftCustomShop(lan.id, kPart, kCherryWaves, -1); };
  const auto sell = [&] { offer(kPart, kCherryWaves, 1); };
  // Each of these has to be refused with the same words. The row without luck leaves the luck at 0
  // for those after it, which doesn't matter as none of them is to succeed.
  const std::pair<const char*, std::function<void()>> onStall[] = {
      {"worn",
       [&] {
         hoa.park.requestUpdateCurPartItemMirel(std::vector<int16_t>{10, kCherryWaves});
       }},
      {"upgraded", upgrade},
      {"upgraded without luck", [&] { server.command("luck 0"), upgrade(); }},
      {"inlaid", inlay},
      {"given", give},
      {"offered again", sell},
      {"stones made better", [&] { hoa.global.doUpdateRock(10, kStarStone, 1, {}); }},
      {"a stone set into another one", [&] { hoa.global.doGhepDa(432, kLittleStar, 1); }},
      {"used up", [&] { hoa.park.useItemInventory(kOwnItems + kBagOfCoins, 1); }},
      {"worked with", [&] { hoa.global.createItemJob(kHandkerchief, {}); }},
      {"paid with", [&] { hoa.global.sendVoucher(1, kGoldenSilk, kForEver, server::kTenPercentOff); }},
  };
  const std::pair<const char*, std::function<void()>> rented[] = {
      {"upgraded", upgrade}, {"inlaid", inlay}, {"given", give}, {"offered", sell}};
  // Searches the raw bytes of whatever has arrived, so it doesn't matter which message carries the
  // words. It goes on as long as orders are under way.
  const auto told = [&] {
    std::string all;
    do
      for (const Message& each : hoa.heard()) {
        const BytesView data = each.r.getData();
        all.append(data.begin(), data.end());
      }
    while (hoa.session.orders.areUnderWay());
    return all;
  };
  // Learned first, so that the handkerchief fails for the cotton on the stall and not for want of
  // a trade.
  hoa.global.sendJob(jobKinds::Learn, kTailor);
  hoa.finish();
  set("Hoa 411 ever");
  // The order counts: the piece gets place 1 and the stones place 2, which Lan names below. All 30
  // stones are offered, so none is left over that an upgrade could take.
  offer(kPart, kCherryWaves, 1);
  offer(kRock, kLittleStar, kStones);
  offer(kItem, kBagOfCoins, kBags);
  offer(kItem, kCotton, 1);
  offer(kItem, server::kTenPercentOff, 1);
  hoa.finish();
  for (auto& [what, act] : onStall) {
    act();
    EXPECT_NE(told().find("lies on your stall: "), std::string::npos) << what;
  }
  // Neither worn nor with a rock: the refused acts have left no trace.
  EXPECT_EQ(owned("Hoa", kCherryWaves), "1");
  hoa.global.activeShopTrade();
  hoa.finish();
  lan.global.sendShopTrade(kBuy, {kPart, kCherryWaves, 1, 10, 1}, hoa.id);
  lan.global.sendShopTrade(kBuy, {kRock, kLittleStar, kStones, 10, 2}, hoa.id);
  lan.finish();
  EXPECT_EQ(owned("Lan", kCherryWaves), "1");
  EXPECT_EQ(server.command("stonesOf Hoa 1"), "0");

  set("Lan 411 0");
  set("Hoa 411 600");
  // Two stones, of which one is offered and one set into another piece. The second must go without
  // a word about the stall, and the 1 that is left is the one on offer.
  server.command("to Hoa give rock 1 2");
  for (auto& [what, act] : rented) {
    act();
    EXPECT_NE(told().find("only rented this: Cherry Waves"), std::string::npos) << what;
  }
  offer(kRock, kLittleStar, 1);
  hoa.global.doGhepDa(432, kLittleStar, 1);
  EXPECT_EQ(told().find("stall: "), std::string::npos);
  EXPECT_EQ(server.command("stonesOf Hoa 1"), "1") << "the other one";
}

// Ten stones at 200 are worth 2000, and the stall takes 100 of that with the offer: 50000 becomes
// 49900. Taking them back before the stall has opened returns the 100. Offered again and sold,
// they leave 49900 + 2000 = 51900.
TEST_F(Owning, aStallCostsNothingBeforeItHasOpened) {
  constexpr int kOffer = 3, kTakeBack = 4, kStreet = 11;
  StallItem stones;
  stones.typeItem = 2, stones.idItem = kLittleStar, stones.numberItem = 10, stones.normalPrice = 200;
  const auto offer = [&] {
    hoa.global.sendShopTrade(kOffer, stones, 0);
    // Waits until the offer has been taken, since Hoa leaves the room right after it.
    hoa.wait(Cmd::SHOP_TRADE);
    hoa.join(kStreet);  // without opening it
    EXPECT_EQ(server.command("purse Hoa"), "49900");
  };
  offer();
  stones.indexItemStore = 1;
  hoa.global.sendShopTrade(kTakeBack, stones, 0);
  hoa.finish();
  EXPECT_EQ(server.command("purse Hoa"), "50000");
  offer();
  hoa.join(13);
  hoa.global.activeShopTrade();
  hoa.finish();
  stones.indexItemStore = 2;
  lan.global.sendShopTrade(6, stones, hoa.id);
  lan.finish();
  EXPECT_EQ(server.command("purse Hoa"), "51900");
}

// Whoever closes it within a moment may not have seen it open.
TEST_F(Owning, aFeeIsLostOnceTheStallWasSeenOpen) {
  constexpr int kOffer = 3, kTakeBack = 4, kStone = 2;
  hoa.global.sendShopTrade(kOffer, {kStone, kLittleStar, 10, 200, -1}, 0);
  hoa.finish();
  // The first round closes at once, the second after 10 seconds. Both leave 49900: opening again
  // after the first round takes no second fee.
  for (const bool isSeen : {false, true}) {
    hoa.global.activeShopTrade();
    hoa.finish();
    if (isSeen) server.command("pass 10");
    hoa.global.activeShopTrade();
    hoa.finish();
    EXPECT_EQ(server.command("purse Hoa"), "49900");
  }
  hoa.global.sendShopTrade(kTakeBack, {kStone, kLittleStar, 10, 200, 1}, 0);
  hoa.global.doUpdateRock(10, 2, 1, {});
  hoa.finish();
  // She began with 30, and the upgrade takes three.
  EXPECT_EQ(server.command("stonesOf Hoa 1"), "27") << "they lie there no more";
}

// The second "set" makes a state that requests refuse, a piece both worn and on offer. She may go
// on wearing it, and nobody can buy it off her.
TEST_F(Owning, whatSomebodyWearsThoughItLiesOnTheStallStaysOn) {
  constexpr int kOffer = 3, kBuy = 6;
  set("Hoa 411 ever");
  hoa.global.sendShopTrade(kOffer, {0, kCherryWaves, 1, 100, -1}, 0);
  hoa.global.activeShopTrade();
  hoa.finish();
  set("Hoa 411 ever worn");  // as it was possible once
  hoa.park.requestUpdateCurPartItemMirel(std::vector<int16_t>{10, kCherryWaves, 213, 218, 219});
  lan.global.sendShopTrade(kBuy, {0, kCherryWaves, 1, 100, 1}, hoa.id);
  lan.finish();
  hoa.finish();
  EXPECT_EQ(owned("Hoa", kCherryWaves), "1, worn");
  EXPECT_EQ(owned("Lan", kCherryWaves), "none");
}

// With the coin 80 + 20 is certain already, so the polish, good for 10, is not used up although it
// was handed over each time. Three upgrades give three stones and take three coins.
TEST_F(Owning, helpersAtTheSmithsDoWhatTheySay) {
  constexpr int kStarStone = 2, kPolish = 101, kLuckyCoin = 102;  // in 80 % of cases, with 10 more, and 20
  server.command("luck -1");
  for (int times = 0; times < 3; ++times) {
    hoa.global.doUpdateRock(10, kStarStone, 1, std::vector<int16_t>{kPolish, kLuckyCoin});
    hoa.finish();
  }
  EXPECT_EQ(server.command("stonesOf Hoa 2"), "3") << "the coin alone makes it certain";
  EXPECT_EQ(server.command("stonesOf Hoa 102"), "0");
  EXPECT_EQ(server.command("stonesOf Hoa 101"), "5") << "nobody needed it";
}

// The first try has to fail without using up the old piece, or the second would have nothing to
// work on. The new piece then takes over both the rock and being worn.
TEST_F(Owning, anUpgradeKeepsTheRocksAndIsWornInThePlaceOfWhatItWas) {
  set("Hoa 411 ever worn rock");
  hoa.global.doUpdateRock(11, kGoldenSilk, 1, std::vector<int16_t>{kStardust, kStardust, kStardust});
  hoa.finish();
  EXPECT_EQ(owned("Hoa", kGoldenSilk), "none") << "one of a kind helps, not three";
  hoa.global.doUpdateRock(11, kGoldenSilk, 1, std::vector<int16_t>{kStardust});
  hoa.finish();
  EXPECT_EQ(owned("Hoa", kGoldenSilk), "1 with a rock, worn");
}

TEST_F(Owning, nobodyStandsThereBareWhenTimeIsOver) {
  set("Hoa 411 1 worn");
  set("Hoa " + std::to_string(kFamilyMint) + " 1 worn");
  std::string told;
  while (told.find("Cherry Waves") == std::string::npos) told = hoa.wait(Cmd::SERVER_POPUP).r.ReadUTF();
  EXPECT_EQ(owned("Hoa", kCherryWaves), "none");
  const std::string worn = server.command("worn Hoa");
  EXPECT_NE(worn.find(std::to_string(kPonytail)), std::string::npos) << worn;
  EXPECT_NE(worn.find(std::to_string(kFirstCar)), std::string::npos) << worn;
  EXPECT_EQ(worn.find("411"), std::string::npos) << worn;
}

// The piece is rented for 600 seconds, and an hour passes. Its rock is number 1, the one "wealth"
// counts, so the count rises by one when it comes back.
TEST_F(Owning, aStoneComesBackFromWhatWasRented) {
  const auto stones = [&] {
    hoa.finish();
    std::istringstream all(server.command("wealth"));
    int coins = 0, stones = 0;
    all >> coins >> stones;
    return stones;
  };
  const int before = stones();
  set("Hoa 411 600 rock");
  server.command("hours 1");
  EXPECT_EQ(stones(), before + 1);
}

// Nobody pays for what lies in each first wardrobe, or what he has won before.
TEST_F(Owning, theWheelGivesSomethingEachTime) {
  // Sets where the wheel will stop, turns it, and tells whether the prize was new, judged by the
  // words of the answer.
  const auto turn = [&](Bot& who, int slot) {
    server.command("slot " + std::to_string(slot));
    who.global.requestRotateRandomGiftNew({});
    Message told = who.wait(Cmd::GET_INFO_ROTATE_GIFT);
    EXPECT_EQ(told.r.ReadSByte(), 2);
    EXPECT_EQ(told.r.ReadSByte(), slot);
    return told.r.ReadUTF().find("you already have") == std::string::npos;
  };
  Bot nam("Nam");
  nam.enter(server.gamePort());
  for (Bot* const each : {&hoa, &nam})
    for (int slot = 0; slot < 12; ++slot) EXPECT_TRUE(turn(*each, slot)) << each->name << " " << slot;
  constexpr int kPompomHat = 5;
  const int before = std::stoi(server.command("purse Nam"));
  EXPECT_FALSE(turn(nam, kPompomHat));
  // Landing on the hat a second time brings 500 coins in its place.
  EXPECT_EQ(std::stoi(server.command("purse Nam")), before + 500);
}

TEST_F(Owning, whatDoesNotGoTogetherIsNotWornTogether) {
  // What comes later in the wish pushes out what it can't go with, and gaps are filled from the
  // first clothes at the end. In the fourth row shirt 213 removes outfit 142, the legs are bare,
  // and 218 is added last.
  const std::pair<std::vector<int16_t>, const char*> cases[] = {
      {{}, "10 260 213 218 219 "},
      {{10, 260, 213, 214, 218, 219}, "10 260 214 218 219 "},         // two shirts
      {{10, 260, 213, 218, 219, 142}, "10 260 219 142 "},             // an outfit covers both
      {{10, 260, 142, 213, 219}, "10 260 213 219 218 "},              // and goes with half of it
      {{10, 260, 213, 218, 219, 491, 30'000}, "10 260 213 218 219 "}  // not hers, and nobody's
  };
  set("Hoa 142 ever");
  for (auto& [wanted, worn] : cases) {
    hoa.park.requestUpdateCurPartItemMirel(wanted);
    hoa.finish();
    EXPECT_EQ(server.command("worn Hoa"), worn);
  }
}

// A rented piece doesn't count as having one. The present then takes its place, and no time is
// left on it: "1".
TEST_F(Owning, aPresentOfClothesIsForWhoHasNone) {
  const auto give = [&] {
    hoa.global.sendGiftCustomShop(lan.id, 0, kCherryWaves, -1);
    return hoa.wait(Cmd::SERVER_POPUP).r.ReadUTF();
  };
  set("Hoa 411 ever");
  set("Lan 411 ever");
  EXPECT_EQ(give(), "Lan has this already.");
  EXPECT_EQ(owned("Hoa", kCherryWaves), "1");
  set("Lan 411 604800");
  EXPECT_EQ(give(), "Lan has your present now.") << "she has only rented it";
  EXPECT_EQ(owned("Lan", kCherryWaves), "1");
}

// A character begins with a few of them, and no shop has the others.
TEST_F(Owning, firstClothesAreForSaleButNoHeads) {
  constexpr int kOffer = 3, kBuy = 6, kSnowBoots = 220, kHead = 31;
  for (const int part : {kSnowBoots, kHead}) {
    set("Hoa " + std::to_string(part) + " ever");
    hoa.global.sendShopTrade(kOffer, {0, part, 1, 100, -1}, 0);
  }
  hoa.global.activeShopTrade();
  hoa.finish();
  // The boots were offered first and lie in place 1. Had the head been taken as well, it would lie
  // in place 2, and Lan would have paid 200 and not 100.
  for (const int slot : {1, 2})
    lan.global.sendShopTrade(kBuy, {0, slot == 1 ? kSnowBoots : kHead, 1, 100, slot}, hoa.id);
  lan.finish();
  EXPECT_EQ(owned("Lan", kSnowBoots), "1");
  EXPECT_EQ(server.command("purse Lan"), "49900");
}

// Cherry Waves can't be put on while it lies on the stall, but this shirt can, and Hoa still wears
// it after Lan has bought it.
TEST_F(Owning, firstClothesAreWornAndSoldAtTheSameTime) {
  constexpr int kOffer = 3, kBuy = 6, kShirt = 342;
  set("Hoa 342 ever");
  hoa.global.sendShopTrade(kOffer, {0, kShirt, 1, 100, -1}, 0);
  hoa.park.requestUpdateCurPartItemMirel(std::vector<int16_t>{10, kPonytail, kShirt, 218, 219});
  hoa.global.activeShopTrade();
  hoa.finish();
  lan.global.sendShopTrade(kBuy, {0, kShirt, 1, 100, 1}, hoa.id);
  lan.finish();
  EXPECT_EQ(owned("Lan", kShirt), "1");
  EXPECT_NE(server.command("worn Hoa").find("342"), std::string::npos);
}

TEST_F(Owning, aStallHasAHundredPlaces) {
  constexpr int kOffer = 3, kStone = 2, kPlaces = 100;
  server.command("to Hoa give rock 1 200");
  const auto offer = [&] { hoa.global.sendShopTrade(kOffer, {kStone, kLittleStar, 1, 200, -1}, 0); };
  // One answer is read for each offer, so the popup below belongs to the offer after the
  // hundredth. The 200 stones given before make sure that places run out and not stones.
  for (int i = 0; i < kPlaces; ++i) offer(), hoa.wait(Cmd::SHOP_TRADE);
  const std::string before = server.command("purse Hoa");
  offer();
  EXPECT_EQ(hoa.wait(Cmd::SERVER_POPUP).r.ReadUTF(), "Your stall is full.");
  EXPECT_EQ(server.command("purse Hoa"), before) << "the fee is gone";
}

// A rock and a voucher have the numbers of a head.
TEST_F(Owning, onlyClothesAreWorn) {
  server.command("to Hoa give rock 10 2");
  // Hoa wears head 10 and gives away both her rocks of number 10. If only the numbers were
  // compared, this would be refused as something she wears.
  hoa.global.sendGiftCustomShop(lan.id, 2, 10, 2);
  EXPECT_NE(hoa.wait(Cmd::SERVER_POPUP).r.ReadUTF().find("has your present"), std::string::npos);
}

}  // namespace
