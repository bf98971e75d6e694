/*
 * Runs what screens left to be put back, the last taking first, and keeps one list of all
 * borrowers so that a change of map or a restart can end them together.
 */
#include "client/ui/Borrowed.h"

#include <ranges>

#include "client/shell/Moment.h"
#include "engine/core/Singles.h"
#include "engine/core/log.h"

namespace {

struct Lent {
  std::vector<Borrowed*> to;
};

std::vector<Borrowed*>& lent() { return engine::single<Lent>().to; }

}  // namespace

static const At otherMap(Moment::PlaceLeft, [] { Borrowed::endAll(); });
static const At restart(Moment::RestartCamera, [] { Borrowed::endAll(); });

Borrowed::~Borrowed() {
  // Asks only for a list that exists, so that a late destructor does not make a new one.
  if (auto* const made = engine::singleIfMade<Lent>()) std::erase(made->to, this);
}

void Borrowed::onReturn(std::function<void()> putBack) {
  // Listed with the first taking only, so each borrower stands in the list once.
  if (!isAny()) lent().push_back(this);
  putBack_.push_back(std::move(putBack));
}

void Borrowed::giveBack() {
  if (!isAny()) return;
  std::erase(lent(), this);
  while (isAny()) {
    const auto putBack = std::move(putBack_.back());
    // Taken off before it runs, so a nested giveBack() cannot run it twice.
    putBack_.pop_back();
    engine::guarded("giving back what a screen had taken", putBack);
  }
}

void Borrowed::endAll(const Borrowed* but) {
  // A copy, because giveBack() erases from the list.
  const std::vector all = lent();
  for (Borrowed* each : std::views::reverse(all))
    if (each != but) each->giveBack();
}
