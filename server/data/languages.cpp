// Which language a client reads, and its tables in another one.
#include "server/data/languages.h"

#include <algorithm>

#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/data/downloads.h"

namespace server {

struct Spoken {
  std::string installation;
  Language language = Language::English;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Spoken, installation, language)
static const Kept<Spoken> spoken("language");

// Only to a line that has fetched the last ones.
static void renewTables(World& world, int64_t line) {
  constexpr int kPause = 500;
  Peer* const peer = world.network.find(line);
  if (!peer || peer->tablesIn == peer->language) return;
  if (peer->isFetching()) return world.network.after(kPause, [&world, line] { renewTables(world, line); });
  sendTablesAnew(world, *peer, std::exchange(peer->tablesIn, peer->language));
}

void hearLanguage(World& world, Peer& game, Language language, std::string installation) {
  game.language = language;
  game.installation = std::move(installation);
  if (game.installation.empty()) return;  // as that of many lines is
  for (const auto& each : world.network.peers()) {
    if (each->game || each->installation != game.installation) continue;
    const bool waits = each->tablesIn != each->language;
    each->language = language;
    if (!waits) renewTables(world, each->number);
  }
}

// Of one that is not in the game yet, the language of the last time counts.
void hearInstallation(World& world, Peer& data, std::string installation) {
  data.installation = std::move(installation);
  if (data.installation.empty()) return;
  for (const auto& [id, player] : world.players())
    if (spoken(player).installation == data.installation) data.language = spoken(player).language;
  for (const auto& each : world.network.peers())
    if (each->game && each->installation == data.installation) data.language = each->language;
  data.tablesIn = data.language;
}

static const Feature languages([](World& world) {
  world.whenBeginning.push_back([&world](Player& player) {
    Spoken& last = spoken(player);
    if (last.installation == player.peer->installation && last.language == player.peer->language) return;
    last = {player.peer->installation, player.peer->language};
  });
});

}  // namespace server
