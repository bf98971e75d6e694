/*
 * Keeps work in one shared list, each piece with a number and the ID of the character it was left
 * for. A restart only sets a flag; when the view ends, finish runs the list once if that flag is
 * set. tellUntilHeard enters itself there before it sends, so an unheard message goes out again by
 * the same way.
 */
#include "client/characters/whenBack.h"

#include <cstdint>
#include <utility>
#include <vector>

#include "client/characters/Mirel.h"
#include "client/net/Session.h"
#include "client/shell/Moment.h"
#include "engine/core/Singles.h"
#include "engine/core/log.h"

namespace {

struct Undone {
  int number;
  int32_t who;
  std::function<void()> work;
};

struct Leftovers {
  std::vector<Undone> all;
  int last = 0;
  bool isAway = false;  // since a restart
};
Leftovers& leftovers() { return engine::single<Leftovers>(); }

int leave(std::function<void()> work) {
  auto& [all, last, isAway] = leftovers();
  const Mirel* const own = Mirel::own();
  if (own) all.push_back({++last, own->ID, std::move(work)});
  return last;
}

void finish() {
  const Mirel* const own = Mirel::own();
  if (!own || !std::exchange(leftovers().isAway, false)) return;
  // The list is emptied before anything runs, because tellUntilHeard puts itself on it again.
  // Entries of another character go with it unused.
  for (const Undone& each : std::exchange(leftovers().all, {}))
    if (each.who == own->ID) engine::guarded("what was left undone", each.work);
}

const At restart(Moment::RestartScreens, [] { leftovers().isAway = true; });
const At back(Moment::ViewEnds, finish);

}  // namespace

void whenBack(std::function<void()> work) { leave(std::move(work)); }

void tellUntilHeard(std::function<void()> tell) {
  const int number = leave([tell] { tellUntilHeard(tell); });
  if (!Session::Game().isConnected()) return;
  tell();
  // The number finds this one entry again, as functions can't be compared.
  Session::Game().mark([number] {
    std::erase_if(leftovers().all, [=](const Undone& each) { return each.number == number; });
  });
}
