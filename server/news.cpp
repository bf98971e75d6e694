#include "server/news.h"

#include <utility>
#include <vector>

#include "server/Feature.h"
#include "server/Kept.h"
#include "server/World.h"
#include "server/popups.h"

namespace server {

static const Kept<std::vector<content::Texts>> unread("news");

void tellUnlessHeard(World& world, Player& player, const Text& news) {
  world.whenCertain(player, [news](Player& reader, bool hasCome) {
    if (hasCome) return;
    content::Texts& texts = unread(reader).emplace_back();
    for (size_t language = 0; language < texts.size(); ++language)
      texts[language] = news.in(Language(language));
  });
}

void tellSurely(World& world, Player& player, const Text& news) {
  if (player.online()) tellAside(player, news);
  tellUnlessHeard(world, player, news);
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
  whenArrived(world, [&world](Player& player) {
    if (unread(std::as_const(player)).empty()) return;
    for (const content::Texts& each : std::exchange(unread(player), {}))
      tellSurely(world, player, Text(each));
  });
});

}  // namespace server
