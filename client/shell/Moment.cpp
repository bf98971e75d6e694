/*
 * Keeps a list of functions for each moment, filled by At objects and run by reach().
 */
#include "client/shell/Moment.h"

#include <array>
#include <vector>

#include "engine/core/log.h"

// Each signature has its own table: work registered with an id runs only through the reach() that
// passes one.
template <class... What>
static auto& workAt(Moment moment) {
  // Made on first use, so At objects in other source files can register during static
  // initialisation, whichever comes first.
  static std::array<std::vector<void (*)(What...)>, size_t(Moment::Count)> all;
  return all[size_t(moment)];
}

At::At(Moment moment, void (*work)()) { workAt(moment).push_back(work); }
At::At(Moment moment, void (*work)(int32_t)) { workAt<int32_t>(moment).push_back(work); }

void reach(Moment moment) {
  for (auto work : workAt(moment)) engine::guarded("a feature's step", work);
}

void reach(Moment moment, int32_t id) {
  for (auto work : workAt<int32_t>(moment)) engine::guarded("a feature's step", [&] { work(id); });
}
