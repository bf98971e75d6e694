// What goes wrong between a server and its clients, on request.
#include <algorithm>
#include <stdexcept>

#include "client/net/Cmd_Message.h"
#include "server/Feature.h"
#include "server/World.h"

namespace server {

// "game", "data", or one player's name; all without a word.
static std::vector<Peer*> chosen(World& world, engine::Arguments& in) {
  // Takes all that is left of the line, so a number that stands before it has to be read first.
  const std::string who = in.rest();
  std::vector<Peer*> peers;
  // A connection without a player can only be chosen by its kind, or by giving no word at all.
  for (auto& peer : world.network.peers())
    if (who.empty() || who == (peer->game ? "game" : "data") || (peer->player && peer->player->name == who))
      peers.push_back(peer.get());
  return peers;
}

static const Feature faults([](World& world) {
  // `make` is a plain function pointer, so the lambdas passed for it below can't capture anything.
  // The console line keeps its own copy of it, since the parameters of `fault` are gone once the
  // setup is over.
  const auto fault = [&](const char* name, const char* usage, void (*make)(Peer&)) {
    world.console(name, usage, [&world, make](engine::Arguments& in) {
      const auto peers = chosen(world, in);
      for (Peer* each : peers) make(*each);
      return std::to_string(peers.size()) + " connections";
    });
  };
  fault("drop", "[game|data|NAME] (cuts their connections)", [](Peer& peer) { peer.drop(); });
  fault("half", "[game|data|NAME] (half a frame, then the end)", [](Peer& peer) {
    // The four bytes after the command are the length, here 100, but only four more bytes follow.
    // The client still waits for 96 when the end comes.
    peer.sendBytes({uint8_t(Cmd::SERVER_POPUP), 0, 0, 0, 100, 0, 98, 'H', 'a'});
    peer.end();
  });
  fault("garbage", "[game|data|NAME] (a frame of length -1)", [](Peer& peer) {
    // Four bytes of 255 are -1 when read as a signed length of 32 bits.
    peer.sendBytes({uint8_t(Cmd::SERVER_POPUP), 255, 255, 255, 255, 1, 2, 3});
  });
  fault("dead", "[game|data|NAME] (their lines: open, and nobody hears what they say)",
        [](Peer& peer) { peer.isBusy = true; });
  world.console("silence", "SECONDS [game|data|NAME] (as if nothing had come from them for so long)",
                [&world](engine::Arguments& in) {
                  // Has to be read before `chosen` takes the rest of the line. 1.5 seconds become
                  // 1500.
                  const int milliseconds = int(in.number() * 1000);
                  const auto peers = chosen(world, in);
                  for (Peer* const each : peers) each->beSilentFor(milliseconds);
                  return std::to_string(peers.size()) + " connections";
                });
  world.console("ignore", "COMMAND ... (are not answered any more; 0: all are)",
                [&world](engine::Arguments& in) {
                  std::vector<int> commands;
                  while (!in.empty()) commands.push_back(int(in.number()));
                  // There is one such hook: `ignore`, `withhold` and `cut` replace what the others
                  // have set, and the last one given holds. The list is captured by value, as it
                  // is needed long after this call.
                  world.goesUnheard = [commands](Peer&, const Request& request) {
                    // Command 0 never matches. So `ignore 0`, like `ignore` without a number, lets
                    // everything be answered, and it ends an earlier `withhold` or `cut` too.
                    return request.command != 0 && std::ranges::count(commands, int(request.command)) > 0;
                  };
                  return "from now on";
                });
  world.console("withhold", "COMMAND BYTE ... (requests that begin so are not answered any more)",
                [&world](engine::Arguments& in) {
                  const int command = int(in.number());
                  // Kept as signed bytes: 200 on the console becomes -56 here, which has the same
                  // bits.
                  std::vector<int8_t> begin;
                  while (!in.empty()) begin.push_back(int8_t(in.number()));
                  world.goesUnheard = [command, begin](Peer&, const Request& request) {
                    return request.command == command && request.beginsWith(begin);
                  };
                  return "from now on";
                });
  world.console("cut", "REQUESTS (the next so many are answered, then the data connections are cut)",
                [&world](engine::Arguments& in) {
                  world.goesUnheard = [&world, left = int(in.number())](Peer& peer, const Request&) mutable {
                    // Requests on game connections pass and aren't counted. With 2, the first two
                    // requests bring `left` to 1 and 0; the third finds 0, leaves -1 behind, cuts
                    // the data connections and goes unheard itself. From then on `left` is below 0
                    // and everything passes, so the cut comes once.
                    if (peer.game || left < 0 || left-- > 0) return false;
                    for (auto& each : world.network.peers())
                      if (!each->game) each->drop();
                    return true;
                  };
                  return "then";
                });
  world.console("sleep", "[0] (hears nobody any more, as if the line were dead; 0: hears all again)",
                [&world](engine::Arguments& in) {
                  // Without a number it falls asleep, as with any number but 0.
                  world.network.isAsleep = in.empty() || in.number() != 0;
                  return "from now on";
                });
  world.console("delay", "MS (as if all clients were so far away, each way)",
                [&world](engine::Arguments& in) {
                  // The console takes the delay of one way, the network that of both: 50 becomes
                  // 100.
                  world.network.roundTrip = 2 * int(in.number());
                  return "from now on";
                });
  world.console("wrong", "(greets the next connection with a wrong frame)", [&world](engine::Arguments&) {
    world.network.nextGreetingIsWrong = true;
    return "the next one";
  });
  world.console("haste", "TIMES (so much faster than usual do clients live)",
                [&world](engine::Arguments& in) {
                  // Never below 1: 0, a negative number and 0.5, which is cut to 0, all mean the
                  // usual speed.
                  world.network.haste = std::max(1, int(in.number()));
                  return "from now on";
                });
  world.console("hours", "N (pass: what lasts for days ends, and daily things come again)",
                [&world](engine::Arguments& in) {
                  constexpr int64_t kHour = 3600;
                  const auto seconds = int64_t(in.number() * kHour);
                  // Both clocks go forward by the same number of seconds, so that they don't drift
                  // apart. Half an hour is 1800.
                  world.network.clock.forward(seconds);
                  world.time.forward(seconds);
                  return "it is later now";
                });
  world.console("pass", "SECONDS (are over at once, with all that was to come in them)",
                [&world](engine::Arguments& in) {
                  // The network counts in milliseconds here, unlike the clocks that `hours` moves.
                  world.network.pass(int64_t(in.number() * 1000));
                  return "it is later now";
                });
  world.console("patience", "MILLISECONDS (for a client that stops in the middle of a frame)",
                [&world](engine::Arguments& in) {
                  world.network.patience = int(in.number());
                  return "from now on";
                });
});

}  // namespace server
