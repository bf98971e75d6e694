/*
 * Gives news to a character at once if the map has it, and queues it while the place reports it as
 * coming. isThere hands the queue over in order of arrival, and PlayerGone drops it.
 */
#include "client/characters/whenThere.h"

#include <vector>

#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/shell/Moment.h"
#include "engine/core/Singles.h"
#include "engine/core/log.h"

namespace {

struct Waiting {
  struct News {
    int32_t id;
    std::function<void(Mirel&)> apply;
  };
  std::vector<News> news;
};

Waiting& waiting() { return engine::single<Waiting>(); }

void forget(int32_t id) {
  std::erase_if(waiting().news, [id](const auto& each) { return each.id == id; });
}

}  // namespace

static const At gone(Moment::PlayerGone, forget);

void whenThere(int32_t id, std::function<void(Mirel&)> news) {
  Place& place = Place::gI();
  if (Mirel* const who = place.getMirel(id))
    news(*who);
  else if (place.isComing(id))
    waiting().news.push_back({id, std::move(news)});
}

void isThere(Mirel& who) {
  // A copy, so that news which itself calls whenThere can't change the list under the loop.
  const auto all = waiting().news;
  forget(who.ID);
  for (const auto& each : all)
    if (each.id == who.ID) engine::guarded("news of " + who.name, [&] { each.apply(who); });
}
