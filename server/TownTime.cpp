#include "server/TownTime.h"

#include <algorithm>

#include "engine/core/Clock.h"

namespace server {

TownTime::TownTime(const engine::Clock& clock) : clock_(clock), since_(clock.milliseconds()) {
  begun_.calendar = begun_.now = begun_.open = clock.wallSeconds();
}

int64_t TownTime::passed() const { return (clock_.milliseconds() - since_) / 1000; }

TownTime::Moment TownTime::moment() const { return {clock_.wallSeconds(), now(), open()}; }

void TownTime::goOnFrom(const Moment& last) {
  constexpr int64_t kMostAway = 24 * 60 * 60;
  const int64_t away = std::clamp<int64_t>(begun_.calendar - last.calendar, 0, kMostAway);
  begun_.now = last.now + away;
  begun_.open = last.open;
}

}  // namespace server
