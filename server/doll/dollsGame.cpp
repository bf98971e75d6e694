// The game on the doll's island. The first who comes calls the next round; whoever comes while one is played
// waits for the one after it. The clients see themselves who moves when a song has ended.
#include <map>
#include <set>

#include "client/base/maps.h"
#include "client/doll/kinds.h"
#include "client/net/Cmd_Message.h"
#include "content/tables/modelIds.h"
#include "server/Feature.h"
#include "server/Things.h"
#include "server/World.h"
#include "server/owed.h"

namespace server {

namespace {

constexpr int kUntilStart = 20, kRound = 60;            // seconds
constexpr int kSongs[]{3'200, 4'800, 6'400};            // ms; the doll has them
constexpr int kLeastPause = 2'000, kMostPause = 4'000;  // between two songs
constexpr float kNearEnd = 250;  // of the lawn, where one starts; the other one is as far behind its middle
constexpr int32_t kDollsId = 20'600;
constexpr Price kPrize{Money::Coins, 300};

Reply news(int what) { return std::move(Reply(Cmd::SQUID_GAME).b(dollKinds::News).b(what)); }

// One board of the island.
struct Game {
  std::set<int32_t> waiting;         // who plays the next round
  std::map<int32_t, float> running;  // who plays this one and is neither out nor there, and how far he is
  std::set<int32_t> playing;         // and all who began it
  std::set<int32_t> out;             // who lies there, until he leaves
  int64_t singsSince = 0;            // ms
  int song = 0, sung = 0;            // how long she sings, and has sung before
  int round = 0;                     // another number ends what was planned for the last one
  int64_t startsAt = 0;              // ms; 0: nobody waits
};

class Island {
 public:
  explicit Island(World& world) : world_(world) {}

  void comes(Player& player) {
    Game& game = games_[player.place.board];
    game.waiting.insert(player.id);
    if (game.startsAt == 0) plan(player.place.board, kUntilStart);
    Reply doll = news(dollKinds::Model);
    for (int i = 0; i < 12; ++i) doll.s(0);
    player.send(doll.s(content::kDoll));
    for (const int32_t id : game.out) player.send(news(dollKinds::IsOut).i(id));
    const int64_t left = game.startsAt - world_.network.clock.milliseconds();
    player.send(news(dollKinds::Seconds).s(int((left + 999) / 1000)));
  }

  void leaves(const Player& player) {
    Game& game = games_[player.place.board];
    for (auto* each : {&game.waiting, &game.playing, &game.out}) each->erase(player.id);
    game.running.erase(player.id);
    if (!game.waiting.empty() || !game.playing.empty()) return;
    ++game.round;
    game.startsAt = 0;
  }

  // Towards smaller z; his client tells each step.
  void runs(const Player& player) {
    constexpr float kLongestStep = 60;
    auto& running = games_[player.place.board].running;
    const auto runner = running.find(player.id);
    if (runner != running.end()) runner->second = std::max(player.position.z, runner->second - kLongestStep);
  }

  void reports(Player& player, int what) {
    Game& game = games_[player.place.board];
    const auto runner = game.running.find(player.id);
    if (runner == game.running.end() || (what == dollKinds::HasArrived && !canBeThere(game, runner->second)))
      return;
    game.running.erase(runner);
    player.takesPart = Event::None;
    if (what == dollKinds::IsOut) {
      game.out.insert(player.id);
      world_.tellOthers(player, news(dollKinds::IsOut).i(player.id));
    }
    if (what == dollKinds::HasArrived) win(world_, player, kPrize);
  }

  void goOn() {
    for (auto& [board, game] : games_)
      if (!game.playing.empty())
        end(board);
      else if (!game.waiting.empty())
        start(board);
  }

 private:
  void later(int board, int milliseconds, void (Island::*what)(int board)) {
    world_.network.after(milliseconds, [this, board, what, round = games_[board].round] {
      if (games_[board].round == round) (this->*what)(board);
    });
  }

  void plan(int board, int seconds) {
    games_[board].startsAt = world_.network.clock.milliseconds() + seconds * 1000;
    later(board, seconds * 1000, &Island::start);
  }

  void tell(const std::set<int32_t>& players, const Reply& reply) {
    for (const int32_t id : players)
      if (Player* const each = world_.find(id)) each->send(reply);
  }

  // Nobody runs faster than the lawn is long, and only while she sings.
  bool canBeThere(const Game& game, float z) const {
    constexpr float kAlmostThere = 50 - kNearEnd;
    constexpr int64_t kShortestRun = 8'000;  // ms
    const int64_t sings = world_.network.clock.milliseconds() - game.singsSince + 1;
    return z < kAlmostThere &&
           (game.sung + std::min<int64_t>(sings, game.song)) * world_.network.haste >= kShortestRun;
  }

  void start(int board) {
    Game& game = games_[board];
    game.playing = std::exchange(game.waiting, {});
    game.song = game.sung = 0;
    ++game.round;
    game.startsAt = world_.network.clock.milliseconds() + (kRound + kUntilStart) * 1000;
    for (const int32_t id : game.playing) {
      game.running[id] = kNearEnd;
      world_.find(id)->takesPart = Event::DollsGame;
    }
    tell(game.playing, news(dollKinds::Seconds).s(kRound));
    later(board, kRound * 1000, &Island::end);
    sing(board);
  }

  void sing(int board) {
    engine::Clock& clock = world_.network.clock;
    Game& game = games_[board];
    const int song = clock.random(0, int(std::size(kSongs)));
    game.sung += std::exchange(game.song, kSongs[song]);
    game.singsSince = clock.milliseconds();
    tell(game.playing, news(dollKinds::Song).b(song));
    later(board, kSongs[song] + clock.random(kLeastPause, kMostPause), &Island::sing);
  }

  // Who has not arrived is out: only then the clients let him go.
  void end(int board) {
    Game& game = games_[board];
    for (const auto& [id, at] : std::exchange(game.running, {})) {
      game.out.insert(id);
      world_.find(id)->takesPart = Event::None;
      for (Player* const each : world_.at({maps::kDollsGame, board}))
        each->send(news(dollKinds::IsOut).i(id));
    }
    game.playing.clear();
    ++game.round;
    game.startsAt = 0;
    if (!game.waiting.empty()) plan(board, kUntilStart);
  }

  World& world_;
  std::map<int, Game> games_;
};

const Feature dollsGame([](World& world) {
  world.add({.room = maps::kDollsGame, .arrival = {0, 0, 290}, .hasMenus = false});
  constexpr int8_t kTall = 24;  // to be seen from the start
  world.things->add(
      maps::kDollsGame,
      {{.ID = kDollsId, .IDmodel = content::kDoll, .sizeModel = kTall, .position = {0, 0, -480}}});

  const auto island = std::make_shared<Island>(world);
  const auto isThere = [](const Player& player) { return player.place.room == maps::kDollsGame; };
  world.whenJoining.push_back([=](Player& player) {
    if (isThere(player)) island->comes(player);
  });
  world.whenLeaving.push_back([=](Player& player) {
    if (isThere(player)) island->leaves(player);
  });
  world.console("doll", "(the next game on her island begins now, or the one that is played ends)",
                [=](engine::Arguments&) {
                  island->goOn();
                  return "";
                });
  world.whenAnswered.push_back([=](const Player& player, int8_t command) {
    if (command == Cmd::MOVE_PARK && isThere(player)) island->runs(player);
  });
  world.on(Cmd::SQUID_GAME, [=](Player& player, Request& in) {
    const int what = in.b("what");
    in.i("player");
    if (isThere(player)) island->reports(player, what);
  });
});

}  // namespace

}  // namespace server
