#include "client/shell/Moment.h"

#include <array>
#include <vector>

#include "engine/core/log.h"

static auto& workAt(Moment moment) {
  static std::array<std::vector<void (*)()>, size_t(Moment::Count)> all;
  return all[size_t(moment)];
}

At::At(Moment moment, void (*work)()) { workAt(moment).push_back(work); }

void reach(Moment moment) {
  for (auto work : workAt(moment)) engine::guarded("a feature's step", work);
}
