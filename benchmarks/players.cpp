// What a server with ten thousand players waits for: its start, and each change that is kept.
#include <benchmark/benchmark.h>
#include <sqlite3.h>

#include <filesystem>

#include "engine/core/Singles.h"
#include "engine/files/files.h"
#include "server/Server.h"
#include "tools/Bot.h"

using Cmd = Cmd_Message;

namespace {

// One who has looked at everything, and ten thousand like him.
class ManyPlayers {
 public:
  // A real server and a bot first make one complete player, whose rows are then copied in SQL,
  // much faster than ten thousand visits. The inner block ends the bot and the server before the
  // database is opened here directly.
  ManyPlayers() {
    std::filesystem::remove_all(folder_);
    engine::keepAllIn(folder_);
    {
      server::Server server(0, 0, file());
      Bot lan("Lan");
      lan.clothes = {1, 2, 4, 6, 8};
      lan.enter(server.gamePort());
      lan.global.getQuest(0, 0, 0);
      found(lan);
      server.command("baby 22");
      lan.join(13);
    }
    sqlite3* players = nullptr;
    sqlite3_open((file() + ".db").c_str(), &players);
    // The ids run from 2001 to 12000, and each of them gets a copy of every row of player 1001.
    // Number 2001 becomes "Player 2001" with "device 2001", and a clan row becomes "Clan 2001", to
    // which the copied membership then points. Other parts are copied unchanged. Lan must have
    // been stored as 1001: with no matching row the statement succeeds and adds nothing.
    constexpr const char* kCopy =
        "WITH RECURSIVE other(id) AS (SELECT 2001 UNION ALL SELECT id + 1 FROM other WHERE id < 12000)"
        " INSERT INTO kept SELECT other.id, part, CASE part WHEN 'player' THEN json_set(value, '$.id', "
        "other.id,"
        " '$.name', 'Player ' || other.id, '$.device', 'device ' || other.id)"
        " WHEN 'clan' THEN json_set(value, '$.id', other.id, '$.name', 'Clan ' || other.id)"
        " WHEN 'membership' THEN json_set(value, '$.clan', other.id) ELSE value END"
        " FROM other, kept WHERE player = 1001";
    if (sqlite3_exec(players, kCopy, nullptr, nullptr, nullptr) != SQLITE_OK)
      throw std::runtime_error(sqlite3_errmsg(players));
    sqlite3_close(players);
  }
  // The singletons end first, while the folder that they were told to keep things in is still
  // there.
  ~ManyPlayers() {
    engine::endSingles();
    std::filesystem::remove_all(folder_);
  }
  // The name without its ending, as the server takes it; the direct opening above adds ".db".
  std::string file() const { return folder_ / "players"; }
  static void found(Bot& bot) {
    bot.global.requestClan(0, 1, 0, 0);
    bot.wait(Cmd::REQUEST_CLAN);
  }

 private:
  const std::filesystem::path folder_ = std::filesystem::temp_directory_path() / "benchmark-players";
};

}  // namespace

static void startWithTenThousandPlayers(benchmark::State& state) {
  const ManyPlayers players;
  // The server is a temporary, so each pass covers its end as well as its start.
  for (auto _ : state) server::Server(0, 0, players.file());
}
BENCHMARK(startWithTenThousandPlayers)->Unit(benchmark::kMillisecond);

// The server's own time, and the longest that anybody else has waited for one of them.
static void changeAmongTenThousandPlayers(benchmark::State& state) {
  // Declared before the server, so that the folder is removed only after the server has gone.
  const ManyPlayers players;
  server::Server server(0, 0, players.file());
  Bot minh("Minh");
  minh.enter(server.gamePort());
  // The order matters: the clan has to exist before it is spoken to, and it is dissolved last so
  // that the next pass can found it again. Each change waits for its answer, so the server has
  // handled the request before its time is read.
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"buys", [&] { minh.global.sendVoucher(1, 505, 3, -1), minh.wait(Cmd::BUY_PART); }},
      {"founds a clan", [&] { ManyPlayers::found(minh); }},
      {"speaks to it", [&] { minh.global.ChatClanGroup(7, "Hello", 0), minh.wait(Cmd::REQUEST_CLAN); }},
      {"looks for the best", [&] { minh.global.getListTop(5), minh.wait(Cmd::REQUEST_TOP_INFO); }},
      {"dissolves it", [&] { minh.global.requestClan(9, 1, 0, 0), minh.wait(Cmd::REQUEST_CLAN); }}};
  for (auto _ : state) {
    // Given anew in each pass, before the purchase and the founding.
    server.command("to Minh money 1 30000");
    double longest = 0;
    for (auto& [name, change] : changes) {
      const double before = server.processorSeconds();
      change();
      const double took = server.processorSeconds() - before;
      longest = std::max(longest, took);
      // Each named counter keeps the worst value of all passes in milliseconds, while the pass
      // itself reports the slowest of its five changes in seconds.
      double& known = state.counters[name].value;
      known = std::max(known, took * 1000);
    }
    state.SetIterationTime(longest);
  }
}
BENCHMARK(changeAmongTenThousandPlayers)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(5);
