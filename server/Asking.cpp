#include "server/Asking.h"

#include <algorithm>
#include <utility>

#include "server/Feature.h"
#include "server/World.h"
#include "server/popups.h"
#include "server/texts/social.h"

namespace server {

void Asking::ask(const Player& asker, const Player& asked, What what) {
  constexpr int kPatience = 60'000;
  std::erase_if(open_, [&](const Question& each) {
    return each.what == what && each.asker == asker.id && each.asked == asked.id;
  });
  open_.push_back({++last_, what, asker.id, asked.id});
  world_.network.after(kPatience, [this, number = last_] {
    const auto found = std::ranges::find(open_, number, &Question::number);
    if (found == open_.end()) return;
    const Question late = *found;
    open_.erase(found);
    end(late);
  });
}

void Asking::end(const Question& question) {
  const Player *const asker = world_.find(question.asker), *const asked = world_.find(question.asked);
  if (asker && asked) refuse(*asker, words::hasNotAnswered(asked->name));
}

void Asking::endAll() {
  for (const Question& each : std::exchange(open_, {})) end(each);
}

bool Asking::take(const Player& asker, const Player& asked, What what) {
  return std::erase_if(open_, [&](const Question& each) {
           return each.what == what && each.asker == asker.id && each.asked == asked.id;
         }) > 0;
}

void Asking::forget(const Player& player) {
  std::erase_if(open_,
                [&](const Question& each) { return each.asker == player.id || each.asked == player.id; });
}

static const Feature feature([](World& world) {
  world.console("unanswered", "(what players have asked each other is too long ago now)",
                [&world](engine::Arguments&) {
                  world.asking->endAll();
                  return std::string();
                });
});

}  // namespace server
