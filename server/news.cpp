#include "server/news.h"

#include <utility>
#include <vector>

#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/popups.h"

namespace server {

static const Kept<std::vector<content::Texts>> unread("news");

// All of them show at the next login: each once, and the newest ones. Money and things come without them.
static void keep(Player& reader, const Text& news) {
  constexpr size_t kMost = 50;
  content::Texts texts;
  for (size_t language = 0; language < texts.size(); ++language)
    texts[language] = news.in(Language(language));
  auto& all = unread(reader);
  std::erase(all, texts);
  all.push_back(std::move(texts));
  if (all.size() > kMost) all.erase(all.begin());
}

// A phone that sleeps hears what was said as soon as it wakes, if its line holds.
void tellUnlessHeard(Player& player, const Text& news) {
  if (!player.peer) return keep(player, news);
  player.peer->receipts.expect(player, [news](Player& reader, bool hasCome) {
    if (!hasCome) keep(reader, news);
  });
}

void tellSurely(Player& player, const Text& news) {
  if (!player.online()) return keep(player, news);
  tellAside(player, news);
  tellUnlessHeard(player, news);
}

void whenArrived(World& world, const std::function<void(Player&)>& work) {
  constexpr int kLoading = 4000;  // milliseconds
  world.whenBeginning.push_back([&world, work](const Player& player) {
    world.network.after(kLoading, [&world, work, id = player.id] {
      Player* const arrived = world.find(id);
      if (arrived && arrived->online()) work(*arrived);
    });
  });
  world.whenBack.push_back(work);
}

static const Feature news([](World& world) {
  whenArrived(world, [](Player& player) {
    if (unread(std::as_const(player)).empty()) return;
    for (const content::Texts& each : std::exchange(unread(player), {})) tellSurely(player, Text(each));
  });
});

}  // namespace server
