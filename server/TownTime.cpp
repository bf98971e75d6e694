/*
 * Derives the town's seconds from the last kept moment: open() adds the time awake, now() the time
 * with sleep and what the calendar says was missed.
 */
#include "server/TownTime.h"

#include <algorithm>

#include "engine/core/Clock.h"

namespace server {

TownTime::TownTime(const engine::Clock& clock)
    : clock_(clock), awakeSince_(clock.milliseconds()), since_(clock.withSleep()) {
  last_.calendar = last_.now = last_.open = clock.wallSeconds();
}

int64_t TownTime::open() const { return last_.open + (clock_.milliseconds() - awakeSince_) / 1000; }

// The calendar may be put right only after the start, and go wrong again.
int64_t TownTime::now() const {
  constexpr int64_t kMostAway = 24 * 60 * 60;
  const int64_t passed = (clock_.withSleep() - since_) / 1000;
  // The lower limit is the value so far, so a calendar set back takes nothing away. Two hours off
  // give 7,200, ten days only 86,400.
  away_ = std::clamp(clock_.wallSeconds() - passed - last_.calendar, away_, kMostAway);
  return last_.now + passed + away_;
}

void TownTime::forward(int64_t seconds) {
  for (int64_t* const each : {&last_.calendar, &last_.now, &last_.open}) *each += seconds;
}

TownTime::Moment TownTime::moment() const { return {clock_.wallSeconds(), now(), open()}; }

void TownTime::goOnFrom(const Moment& last) {
  last_ = last;
  away_ = 0;
}

}  // namespace server
