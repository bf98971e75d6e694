// What the server keeps, however it ends.
#include <algorithm>
#include <array>
#include <thread>

#include "client/net/GlobalService.h"
#include "engine/core/log.h"
#include "engine/net/TcpSocket.h"
#include "server/Feature.h"
#include "server/Server.h"
#include "server/World.h"
#include "server/family/family.h"
#include "server/goods.h"
#include "tests/client/Device.h"
#include "tests/server/Program.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;

namespace {

constexpr int kPart = 505, kBoots = 462, kFirework = 4;

const server::Feature ledger([](server::World& world) {
  world.console("owns", "NAME", [&](engine::Arguments& in) {
    server::Player* const player = world.findByName(in.word());
    if (!player) return std::string("nobody");
    const auto& goods = goodsOf(world, *player);
    const server::Player* const spouse = world.find(server::marriages(*player).spouse);
    return std::to_string(player->coins) + " coins, " + std::to_string(player->gems + player->lockedGems) +
           " gems, part " + std::to_string(goods.count(server::Good::Part, kPart)) + ", fireworks " +
           std::to_string(goods.count(server::Good::Item, kFirework)) + ", spouse " +
           (spouse ? spouse->name : "none") + (std::ranges::count(player->parts, kBoots) ? ", in boots" : "");
  });
});

struct Keeping : Device {
  const std::string file = folder / "players";
  Bot lan{"Lan"}, minh{"Minh"};
};

void buy(Program&, Bot& lan, Bot&) {
  lan.global.sendVoucher(1, kPart, 3, -1);
  lan.wait(Cmd::BUY_PART);
}

void pay(Program& server, Bot&, Bot&) {
  engine::TcpSocket shop;
  shop.connect("127.0.0.1", uint16_t(server.billingPort));
  std::string form;
  for (auto [name, value] : {std::pair("username", "Lan"), {"product", "gems.small"}, {"orderid", "7"}})
    form +=
        std::string("--x\r\nContent-Disposition: form-data; name=\"") + name + "\"\r\n\r\n" + value + "\r\n";
  form += "--x--\r\n";
  const std::string request =
      "POST / HTTP/1.1\r\nContent-Type: multipart/form-data; boundary=x\r\nContent-Length: " +
      std::to_string(form.size()) + "\r\n\r\n" + form;
  shop.write(engine::bytesOf(request));
  std::string answer;
  uint8_t part[500];
  while (const size_t count = shop.read(part)) answer.append(part, part + count);
  EXPECT_TRUE(answer.ends_with("\r\n\r\n1")) << answer;
}

void give(Program&, Bot& lan, Bot& minh) {
  lan.global.sendGiftCustomShop(minh.id, 1, kFirework, 2);
  lan.wait(Cmd::SERVER_POPUP);
}

void marry(Program& server, Bot& lan, Bot&) {
  server.say("to Lan marry Minh\n");
  lan.wait(Cmd::SERVER_POPUP);
}

// Without anything that she does herself.
void endRent(Program& server, Bot& lan, Bot&) {
  lan.join(13);
  server.say("to Lan lend 462 600\nto Lan say lent\n");
  lan.wait(Cmd::MESSAGE_SERVER);
  lan.park.requestUpdateCurPartItemMirel(std::array<int16_t, 1>{kBoots});
  lan.wait(Cmd::CHANGE_CLOTH_MIREL);
  server.say("hours 1\n");
  lan.wait(Cmd::SERVER_POPUP);
}

TEST_F(Keeping, losesNothingOfWhatWasTold) {
  const struct {
    void (*happens)(Program&, Bot&, Bot&);
    const char *lan, *minh;
  } cases[] = {
      {buy, "50000 coins, 250 gems, part 1, fireworks 3, spouse none",
       "50000 coins, 300 gems, part 0, fireworks 3, spouse none"},
      {pay, "50000 coins, 350 gems, part 1, fireworks 3, spouse none",
       "50000 coins, 300 gems, part 0, fireworks 3, spouse none"},
      {give, "50000 coins, 350 gems, part 1, fireworks 1, spouse none",
       "50000 coins, 300 gems, part 0, fireworks 5, spouse none"},
      {marry, "50000 coins, 350 gems, part 1, fireworks 1, spouse Minh",
       "50000 coins, 300 gems, part 0, fireworks 5, spouse Lan"},
      {endRent, "50000 coins, 350 gems, part 1, fireworks 1, spouse Minh",
       "50000 coins, 300 gems, part 0, fireworks 5, spouse Lan"},
  };
  for (auto& each : cases) {
    {
      Program server(file);
      Bot one("Lan"), other("Minh");
      one.enter(server.gamePort);
      other.enter(server.gamePort);
      each.happens(server, one, other);
      server.kill();
    }
    server::Server next(0, 0, file);
    EXPECT_EQ(next.command("owns Lan"), each.lan);
    EXPECT_EQ(next.command("owns Minh"), each.minh);
  }
}

TEST_F(Keeping, letsOnlyTheOwnerReadAndNamesWhatIsDamaged) {
  const auto expectRefusal = [&](const std::string& path, const std::string& named) {
    try {
      server::Server damaged(0, 0, path);
      ADD_FAILURE() << "it would be written over";
    } catch (const std::exception& error) {
      EXPECT_NE(std::string(error.what()).find(named), std::string::npos) << error.what();
    }
  };
  const std::string database = file + ".db", old = folder / "old", below = old + "/players";
  server::Server(0, 0, file);
  using std::filesystem::perms;
  EXPECT_EQ(std::filesystem::status(database).permissions(), perms::owner_read | perms::owner_write)
      << "each device's id in it is a whole login";
  {
    const server::Server first(0, 0, file);
    expectRefusal(file, database);  // two would write over each other's players
  }
  engine::replaceFile(database, engine::bytesOf(std::string(5000, 'x')));
  expectRefusal(file, database);
  engine::replaceFile(old, engine::bytesOf("[{\"id\": 1"));
  expectRefusal(old, old);
  expectRefusal(below, below);
}

// As on a full disk.
TEST_F(Keeping, tellsNobodyWhatCannotBeWritten) {
  signal(SIGXFSZ, SIG_IGN);
  server::Server server(0, 0, file);
  lan.enter(server.gamePort());
  rlimit before;
  getrlimit(RLIMIT_FSIZE, &before);
  const rlimit full{4096, before.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  lan.global.sendVoucher(1, kPart, 3, -1);
  const auto failures = [] {
    return std::ranges::count_if(engine::recentLog(),
                                 [](auto& line) { return line.starts_with("saving the players"); });
  };
  while (failures() < 2) std::this_thread::yield();
  lan.session.deliver(1000);
  EXPECT_EQ(std::ranges::count(lan.received, Cmd::BUY_PART, &Message::command), 0);
  setrlimit(RLIMIT_FSIZE, &before);
  lan.wait(Cmd::BUY_PART);
}

}  // namespace
