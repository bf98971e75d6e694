// What the server keeps, however it ends.
#include <algorithm>
#include <array>
#include <thread>

#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "engine/core/log.h"
#include "engine/net/TcpSocket.h"
#include "server/Feature.h"
#include "server/PlayersFile.h"
#include "server/Server.h"
#include "server/World.h"
#include "server/family/family.h"
#include "server/farm/farm.h"
#include "server/goods.h"
#include "server/owed.h"
#include "tests/client/Device.h"
#include "tests/client/bytes.h"
#include "tests/server/Program.h"
#include "tests/server/achievements.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;

namespace {

// endRent writes kBoots out as 462 in its console line, so the two have to change together.
constexpr int kPart = 505, kBoots = 462, kFirework = 4;

// Adds a console command that sums up a player in one line, such as "50000 coins, 250 gems, part
// 1, fireworks 3, spouse none". The tests compare this text, so its wording and order are part of
// what they expect. Gems are the free and the locked ones together, and an unknown name gives
// "nobody".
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

// The path is handed to each server of a test, so a later one finds what an earlier one has left.
// The database itself lies at this path with ".db" behind it.
struct Keeping : Device {
  const std::string file = folder / "players";
  Bot lan{"Lan"}, minh{"Minh"};
};

void buy(Program&, Bot& lan, Bot&) {
  lan.global.sendVoucher(1, kPart, 3, -1);
  // Each step waits for its answer before it returns: from then on the player has been told, and
  // the kill that follows may take nothing back.
  lan.wait(Cmd::BUY_PART);
}

// Plays the shop that reports a payment: it posts a form to the billing port and counts the
// payment as told once the answer's body is "1".
void pay(Program& server, Bot&, Bot&) {
  engine::TcpSocket shop;
  shop.connect("127.0.0.1", uint16_t(server.billingPort));
  std::string form;
  // The first pair names its type so that the braces after it can be pairs as well. Each field
  // becomes a part of its own between the "--x" lines.
  for (auto [name, value] : {std::pair("username", "Lan"), {"product", "gems.small"}, {"orderid", "7"}})
    form +=
        std::string("--x\r\nContent-Disposition: form-data; name=\"") + name + "\"\r\n\r\n" + value + "\r\n";
  form += "--x--\r\n";
  // The length is that of the finished form, so the closing boundary has to be in it before this
  // line.
  const std::string request =
      "POST / HTTP/1.1\r\nContent-Type: multipart/form-data; boundary=x\r\nContent-Length: " +
      std::to_string(form.size()) + "\r\n\r\n" + form;
  shop.write(engine::bytesOf(request));
  std::string answer;
  // The answer may come in several pieces. They are put together until a read brings nothing.
  uint8_t part[500];
  while (const size_t count = shop.read(part)) answer.append(part, part + count);
  EXPECT_TRUE(answer.ends_with("\r\n\r\n1")) << answer;
}

// Needs Minh's number, so she must have entered before this is called.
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
  // The message is asked for behind the loan, so its arrival shows that the console has come as
  // far as the loan.
  server.say("to Lan lend 462 600\nto Lan say lent\n");
  lan.wait(Cmd::MESSAGE_SERVER);
  // She has to wear the boots before the time is up. Otherwise the missing ", in boots" in the
  // expected line would prove nothing.
  lan.park.requestUpdateCurPartItemMirel(std::array<int16_t, 1>{kBoots});
  lan.wait(Cmd::CHANGE_CLOTH_MIREL);
  server.say("hours 1\n");
  lan.wait(Cmd::SERVER_POPUP);
}

// The cases share one file and build on each other, so their order matters: 300 gems less 50 for
// the part are 250, and the payment's 100 more make 350. Likewise Lan's 3 fireworks become 1 and
// Minh's become 5. Each later line also checks again what the cases before it have left.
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
      // The block ends the bots and the program before the next server opens the same file, as a
      // file in use is refused.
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

// Leaves the race announced but not finished, so the stake is paid and nothing has come for it.
// The test itself waits for the new balance.
void bet(Program& server, Bot& lan, Bot&) {
  constexpr int kArena = 3, kPet = 1, kCoins = 1000;
  lan.join(kArena);
  lan.global.sendInfoBetPet(kPet, kCoins);
  lan.wait(Cmd::PET_ARENA);
  server.say("race 1\n");
}

// Orders something that is paid for at once, 300 - 2 = 298 gems, and returns without waiting for
// it to be served.
void order(Program&, Bot& lan, Bot&) {
  constexpr int kCafe = 8, kBuys = 2, kDrinks = 1, kSundae = 6;
  lan.join(kCafe);
  lan.park.setAction(3, 0, 0, {100, 100});
  lan.global.getInfoShopSupItem(kBuys, kDrinks, kSundae);
}

// The first case has to give everything back, as the second starts from the same file and again
// counts from 50000 coins and 300 gems.
TEST_F(Keeping, givesBackWhatWasPaidForAndNeverCame) {
  const struct {
    void (*pays)(Program&, Bot&, Bot&);
    const char *paid, *news;
  } cases[] = {{bet, "49000 coins, 300 gems", "The 1.000 coins that you had bet are yours again"},
               {order, "50000 coins, 298 gems", "You have your 2 gems back"}};
  for (auto& each : cases) {
    {
      Program server(file);
      Bot one("Lan");
      one.enter(server.gamePort);
      // There is only one player here; the second bot is passed to fit the signature, and neither
      // function uses it.
      each.pays(server, one, one);
      one.wait(Cmd::ON_MONEY);
      server.kill();
    }
    server::Server next(0, 0, file);
    // Before anybody logs in the payment must still be missing. Otherwise the check after the
    // login could not tell a refund from a payment that was never saved.
    ASSERT_TRUE(next.command("owns Lan").starts_with(each.paid)) << next.command("owns Lan");
    // The second login must bring the news again but not the money: 49000 + 1000 is 50000 after
    // both.
    for (int login = 0; login < 2; ++login) {
      Bot again("Lan");
      again.enter(next.gamePort());
      next.command("pass 5");
      EXPECT_TRUE(next.command("owns Lan").starts_with("50000 coins, 300 gems")) << "after login " << login;
      std::string told;  // nobody knows yet whether he has read it
      while (told.find(each.news) == told.npos) told = again.wait(Cmd::SERVER_POPUP).r.ReadUTF();
    }
  }
}

TEST_F(Keeping, letsOnlyTheOwnerReadAndNamesWhatIsDamaged) {
  // Passes only if a server on that path throws and its message contains the given text, which
  // tells the owner what to look at.
  const auto expectRefusal = [&](const std::string& path, const std::string& named) {
    try {
      server::Server damaged(0, 0, path);
      ADD_FAILURE() << "it would be written over";
    } catch (const std::exception& error) {
      EXPECT_NE(std::string(error.what()).find(named), std::string::npos) << error.what();
    }
  };
  const std::string database = file + ".db", old = folder / "old", below = old + "/players";
  // This server ends with the statement. It is only there to create the database.
  server::Server(0, 0, file);
  using std::filesystem::perms;
  // Compared as a whole, so a single right for the group or for others fails it.
  EXPECT_EQ(std::filesystem::status(database).permissions(), perms::owner_read | perms::owner_write)
      << "each device's id in it is a whole login";
  {
    const server::Server first(0, 0, file);
    expectRefusal(file, database);  // two would write over each other's players
  }
  // Writes one part for the numbers from "from" up to, but without, "to". The file is closed again
  // on return, so the bytes read afterwards are complete.
  const auto write = [&](int32_t from, int32_t to, const std::string& part, const std::string& value) {
    server::PlayersFile players(database);
    for (int32_t id = from; id < to; ++id) players.write(id, part, value);
  };
  // As after a power cut: one page is still the one of before.
  constexpr size_t kPage = 4096;
  // Each value is 502 bytes long, so 150 of them are about 75000 bytes and fill many pages. Both
  // states therefore have the second page, which is swapped below.
  const std::string large = '"' + std::string(500, ' ') + '"';
  write(2000, 2150, "link", large);
  const auto before = engine::readFile(database);
  write(2150, 2300, "link", large);
  const auto whole = engine::readFile(database);
  auto torn = *whole;
  // Only bytes 4096 to 8191 come from the older state. That page was good in its time and just
  // doesn't fit the others.
  std::copy_n(before->begin() + kPage, kPage, torn.begin() + kPage);
  engine::replaceFile(database, torn);
  expectRefusal(file, database + " is damaged. Move it away");
  EXPECT_EQ(engine::readFile(database), torn) << "it is written on";
  // Puts the sound file back, so that the next refusal comes from the one bad value alone.
  engine::replaceFile(database, *whole);
  // The database is in order here and only the text in it breaks off. That is why the message can
  // name the part and the player.
  write(2299, 2300, "pets", "{\"all\": [");
  expectRefusal(file, database + " is damaged (\"pets\" of player 2299). Move it away");
  engine::replaceFile(database, engine::bytesOf(std::string(5000, 'x')));
  expectRefusal(file, database + " is damaged. Move it away");
  // Here the path itself is a file, in the form of one list in which all players were once kept.
  // The message has to name it rather than a database.
  engine::replaceFile(old, engine::bytesOf("[{\"id\": 1"));
  expectRefusal(old, old);
  // Its parent is a plain file, so nothing can be opened or created there.
  expectRefusal(below, below);
}

// A server that doesn't know all of it would write it anew without the rest.
TEST_F(Keeping, nothingOfWhatAnotherVersionHasWritten) {
  const std::string database = file + ".db";
  const struct {
    // The path leads to the first thing that would be lost, with list positions as numbers:
    // "goods/all/0/sort" is the field "sort" of the first entry. A number of the wrong type names
    // the whole part, while 5000000000, which doesn't fit in 32 bits, names its field.
    const char *part, *value, *lost;  // lost: none
  } rows[] = {
      {"goods", R"({"all": [{"sort": 1, "id": 4, "count": 3}]})", "goods/all/0/sort"},
      {"goods", R"({"all": [{"kind": 1, "id": "4", "count": 3}]})", "goods"},
      {"goods", R"({"all": [{"kind": 1, "id": 5000000000, "count": 3}]})", "goods/all/0/id"},
      {"player", R"({"id": 2001, "name": "An", "silver": 5})", "player/silver"},
      {"treasures", R"({"gold": 5})", "treasures"},
      {"goods", R"({"all": [{"kind": 1, "id": 4, "count": 3}]})", nullptr},
      {"stall", R"({"slots": [], "isOpen": true})", nullptr},
      {"presents", R"([{"from": 2002}])", nullptr},
  };
  for (const auto& [part, value, lost] : rows) {
    // Each row gets a fresh database with nothing else in it, so the outcome can only come from
    // that row.
    std::filesystem::remove(database);
    server::PlayersFile(database).write(2001, part, value);
    const auto before = engine::readFile(database);
    std::string told;
    try {
      server::Server(0, 0, file);
    } catch (const std::exception& error) {
      told = error.what();
    }
    // These rows are known, even where fields are absent, as in the present that has only "from".
    // The server must start, and may then write to the file, so the bytes are not compared.
    if (!lost) {
      EXPECT_EQ(told, "") << value;
      continue;
    }
    const std::string wanted = database +
                               " was written by another version of the server: this one would lose \"" +
                               lost + "\" of player 2001.";
    EXPECT_TRUE(told.starts_with(wanted)) << told;
    // A refusal must leave the file exactly as it was, for the server that can read all of it.
    EXPECT_EQ(engine::readFile(database), before) << value;
  }
}

// player.json has something in each field of all that is kept. What earlier versions kept elsewhere is empty.
TEST_F(Keeping, everythingOfAPlayerOfToday) {
  using nlohmann::json;
  constexpr const char* kAdvice =
      "players have that already: it stays, and a new field takes over what is in it. What is new belongs "
      "into "
      "player.json, too. See \"What is kept\" in CONTRIBUTING.md";
  const auto text = engine::readFile(TEST_FOLDER "/player.json");
  const json today = json::parse(*text).at(0);
  // A new kind of part fails here until player.json has an example of it. Without one, the
  // comparison below would not notice that it gets lost.
  for (const auto& kind : server::partKinds())
    EXPECT_TRUE(today.contains(kind.name) || kind.name == "shells") << kind.name << ": " << kAdvice;

  engine::replaceFile(file, *text);  // as all were kept once: the first start writes it anew
  // The first start reads the old list and writes the database; the second has to read what the
  // first has written.
  for (int start = 0; start < 2; ++start) server::Server(0, 0, file);
  json again;
  server::PlayersFile(file + ".db").read([&](int32_t id, std::string_view part, std::string_view value) {
    if (id != today.at("id")) return;
    // The fields of "player" lie at the top level in player.json, and each other part lies under
    // its own name. Putting them together this way gives the same shape as the original.
    if (part == "player")
      again.update(json::parse(value));
    else
      again[std::string(part)] = json::parse(value);
  });
  // An empty diff means that both are equal. If they are not, the failure shows which fields
  // differ.
  EXPECT_EQ(json::diff(today, again), json::array()) << kAdvice;

  using server::Animal, server::Good, server::Later, server::Plot;
  // Collects one field from each entry of a list in player.json and compares it with today's
  // enumerators, in order. If somebody inserts an enumerator in front of the others, their numbers
  // no longer match those in the file.
  const auto expectNumbers = [&](const char* list, const char* field, std::initializer_list<int> numbers) {
    std::vector<int> kept;
    for (const json& each : today.at(json::json_pointer(list))) kept.push_back(each.at(field));
    EXPECT_EQ(kept, std::vector(numbers)) << field << ": enumerators are kept as numbers, which stay";
  };
  expectNumbers("/goods/all", "kind", {int(Good::Part), int(Good::Item), int(Good::Rock)});
  expectNumbers("/farm/plots", "care", {Plot::Thirsty, Plot::Watered, Plot::Fed});
  expectNumbers("/farm/animals", "state", {Animal::Hungry, Animal::Eating, Animal::Ready});
  expectNumbers("/farm/animals", "health", {Animal::Ill, Animal::Healthy, Animal::Strengthened});
  expectNumbers("/owed", "what", {int(Later::Dish), int(Later::Bet), int(Later::Prize)});
}

TEST_F(Keeping, copiesThePlayersWhileTheyPlay) {
  // The blank in the name checks that the command takes the whole rest of the line as the path.
  const std::string copy = folder / "a copy";
  const auto expectError = [](server::Server& server, const std::string& line) {
    EXPECT_THROW(server.command(line), std::exception) << line;
  };
  // The second server has no file, so it has nothing to copy and must refuse.
  server::Server running(0, 0, file), forgetful;
  lan.enter(running.gamePort());
  lan.global.sendVoucher(1, kPart, 3, -1);
  lan.wait(Cmd::BUY_PART);
  running.command("backup " + copy);
  // The copy is opened by a server of its own while the first still runs, and must already hold
  // the purchase.
  EXPECT_EQ(server::Server(0, 0, copy).command("owns Lan"), running.command("owns Lan"));
  expectError(running, "backup " + copy);  // is there already
  expectError(running, "backup");
  expectError(forgetful, "backup " + file + "2");
  minh.enter(running.gamePort());  // it goes on
}

// Whoever plays has one, and each start would read them all.
TEST_F(Keeping, picturesAlsoThoseThatLayAmongThePlayers) {
  {
    server::PlayersFile players(file + ".db");
    players.write(2001, "player", R"({"id": 2001, "name": "An"})");
    players.write(2001, "portrait", R"({"version": 3, "jpeg": "AQID"})");
  }
  const auto picture = [](const server::Server& running) {
    Bot who("Lan");
    who.enter(running.gamePort());
    who.global.getMirelProfile(2001, 0, -1);
    Message shown = who.wait(Cmd::MIREL_PROFILE);
    // The view points into the message, which ends with this function, so the bytes are copied
    // out.
    const BytesView all = shown.r.getData();
    return Bytes(all.begin(), all.end());
  };
  // The player's number 2001 is 000007D1 here.
  const Bytes wanted = bytesOf("00 00 000007D1 0003 00000003 010203");
  // The first start finds the picture among the players, the second wherever the first has put it.
  // Each server lives until its comparison is done.
  for (int start = 0; start < 2; ++start) EXPECT_EQ(picture(server::Server(0, 0, file)), wanted) << start;
}

TEST_F(Keeping, eachStepOfWhoHasLeft) {
  constexpr int kLongWalk = 3, kSteps = 13;
  Canvas::gI().CLIENT_TYPE = Canvas::PARK_TYPE;
  // Each round walks 13 steps on a new server with the same file, so the progress found at login
  // is 0, then 13, then 26.
  for (const int before : {0, kSteps, 2 * kSteps}) {
    server::Server server(0, 0, file);
    Bot who("Lan");
    who.enter(server.gamePort());
    EXPECT_EQ(progressOf(who, kLongWalk), before);
    who.join(13);
    for (int step = 0; step < kSteps; ++step) {
      who.park.tellPlace({float(300 + step), 0, 60}, 0, 90);
      who.heard();
    }
    // The server has to notice that he is gone before it ends itself. Otherwise this would test
    // the saving at the end and not that of somebody who has left.
    who.session.close();
    while (!server.command("players").empty()) std::this_thread::yield();
  }
}

// What friends have sent to somebody who is no more would reach whoever comes next.
TEST_F(Keeping, nobodysNumberComesAgain) {
  {
    server::Server first(0, 0, file);
    lan.enter(first.gamePort());
    // Minh enters after Lan and is then deleted. A server that went on from the highest number
    // still kept could give hers to the next one.
    minh.enter(first.gamePort());
    minh.global.deleteCurrentCharactor();
    minh.wait(Cmd::LINK_ACCOUNT);
  }
  server::Server next(0, 0, file);
  EXPECT_GT(Bot("Hoa").enter(next.gamePort()), minh.id);
}

// Its client has saved the account when it says yes, and logs in with that, also if the yes never came.
TEST_F(Keeping, aCharacterThatWasAskedWhetherToLinkIt) {
  {
    server::Server first(0, 0, file);
    lan.enter(first.gamePort());
    // Registered with a blank behind the name, but the login below comes without it and must still
    // find the account.
    lan.global.doRegister("lan ", "secret", "");
    lan.wait(Cmd::LINK_ACCOUNT);
  }
  server::Server next(0, 0, file);
  Bot again("Lan");
  // Only connects, as the login with name and password is sent by hand below.
  again.connect(next.gamePort());
  RMS::saveRMSString("deviceID", "device of Lan");
  again.global.doLogin("lan", "secret");
  Message login = again.wait(Cmd::LOGIN);
  login.r.ReadSByte();
  EXPECT_EQ(login.r.ReadInt(), lan.id);
}

// As a phone once added it.
TEST_F(Keeping, anAccountWithABlankBehindItsName) {
  {
    server::Server first(0, 0, file);
    lan.connect(first.gamePort());
    lan.global.doRegister("lan", "secret", "");
    EXPECT_EQ(lan.wait(Cmd::NEW_REGISTER).r.ReadByte(), 1);
  }
  {
    server::PlayersFile players(file + ".db");
    // All are read before the first is written, so the file doesn't change while it is being read.
    std::map<int32_t, std::string> all;
    players.read([&](int32_t id, std::string_view part, std::string_view text) {
      if (part == "player") all[id] = text;
    });
    for (auto& [id, text] : all) {
      const size_t account = text.find("\"lan\"");
      if (account == text.npos) continue;
      // The match starts at the opening quote, so 4 further on is the closing one, and "lan"
      // becomes "lan " inside its quotes.
      text.insert(account + 4, " ");
      players.write(id, "player", text);
    }
  }
  server::Server next(0, 0, file);
  minh.connect(next.gamePort());
  minh.global.doRegister("lan", "his", "");
  EXPECT_EQ(minh.wait(Cmd::NEW_REGISTER).r.ReadByte(), 0) << "somebody else gets her name";
  Bot again("Lan");
  again.connect(next.gamePort());
  again.global.doLogin("lan", "secret");
  Message login = again.wait(Cmd::LOGIN);
  login.r.ReadSByte();
  EXPECT_GT(login.r.ReadInt(), 0);
}

// A restart or lost lines don't take their ceremony from a couple.
TEST_F(Keeping, aHallForACoupleUntilBothHaveDancedThere) {
  constexpr int kGarden = 6, kOver = 99;
  // Declared before the couple, so that the bots are gone before the server is.
  std::unique_ptr<server::Server> server;
  std::vector<std::unique_ptr<Bot>> couple;
  const auto comeBack = [&] {
    // The server must have let go of the old connections before the same names enter again.
    couple.clear();
    while (!server->command("players").empty()) std::this_thread::yield();
    for (const char* name : {"Lan", "Minh"})
      couple.emplace_back(std::make_unique<Bot>(name))->enter(server->gamePort());
  };
  const auto restart = [&] {
    // The old server has to end first: a plain assignment would build the new one while the old
    // still has the file open.
    server.reset();
    server = std::make_unique<server::Server>(0, 0, file);
    server->command("haste 1000000");  // the ceremony is long enough
    comeBack();
  };
  // Asks for the wedding and reads where that leads. The second number is -1 for somebody who is
  // not let in.
  const auto isIn = [](const std::unique_ptr<Bot>& each) {
    each->park.getInfoWedding(0);
    Message joined = each->wait(Cmd::ME_JOIN_PARK);
    joined.r.ReadShort();
    return joined.r.ReadShort() != -1;
  };
  // Stops at the first who is not in, so a false result means at least one of them and not
  // necessarily both.
  const auto areIn = [&] { return std::ranges::all_of(couple, isIn); };
  restart();
  server->command("to Lan marry Minh");
  restart();
  {
    const auto guest = std::make_unique<Bot>("Hoa");
    guest->enter(server->gamePort());
    EXPECT_TRUE(isIn(guest)) << "before the couple";
  }
  ASSERT_TRUE(areIn());
  server->command("wedding Lan");
  // The ceremony has begun and both lose their lines, this time without a restart. The hall must
  // still be theirs.
  comeBack();
  ASSERT_TRUE(areIn());
  server->command("wedding Lan");
  couple[0]->park.sendInfoWedding(kOver);
  couple[0]->wait(Cmd::SELECTED_MUSIC_DANCE);
  for (const auto& each : couple) each->join(kGarden);
  EXPECT_FALSE(areIn());
  restart();
  EXPECT_FALSE(areIn());
  // A marriage saved without this field counts as celebrated.
  EXPECT_TRUE(nlohmann::json::parse("{\"spouse\": 1}").get<server::Marriage>().hasCelebrated)
      << "those of before would be led away from the weddings of friends";
}

// As on a full disk.
TEST_F(Keeping, tellsNobodyWhatCannotBeWritten) {
  // By default this signal ends the process as soon as a file grows past the limit. Ignored, it
  // lets the write fail with an error, as on a full disk.
  signal(SIGXFSZ, SIG_IGN);
  server::Server server(0, 0, file);
  lan.enter(server.gamePort());
  rlimit before;
  getrlimit(RLIMIT_FSIZE, &before);
  // Only the soft limit is lowered. The hard one stays, so the old value can be set again without
  // special rights. The limit holds for the whole process, tests included.
  const rlimit full{4096, before.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  lan.global.sendVoucher(1, kPart, 3, -1);
  // Waiting for two failures shows that the server tries again after the first, and gives a
  // wrongly sent answer time to arrive.
  const auto failures = [] {
    return std::ranges::count_if(engine::recentLog(),
                                 [](auto& line) { return line.starts_with("saving the players"); });
  };
  while (failures() < 2) std::this_thread::yield();
  lan.session.deliver(1000);
  EXPECT_EQ(std::ranges::count(lan.received, Cmd::BUY_PART, &Message::command), 0);
  // With room again the next attempt succeeds, and only then may the answer come. It was held
  // back, not dropped.
  setrlimit(RLIMIT_FSIZE, &before);
  lan.wait(Cmd::BUY_PART);
}

}  // namespace
