#pragma once
#include <cstdint>

namespace engine {
class Clock;
}

namespace server {

// The calendar may be years wrong until somebody puts it right, so nothing that lasts is compared with it.
// These seconds began with it once. They are kept with the players, and only ever go on.
class TownTime {
 public:
  explicit TownTime(const engine::Clock& clock);
  // By this, things grow, open and come again: also while the computer sleeps, and while the server was off.
  // How long that was, only the calendar knows. It is believed for a day, after which all that grows is ripe.
  int64_t now() const;
  // By this ends what was paid for, and animals grow old: only time in which one could play counts.
  int64_t open() const;
  void forward(int64_t seconds);

  struct Moment {
    int64_t calendar = 0, now = 0, open = 0;
  };
  Moment moment() const;
  void goOnFrom(const Moment& last);  // as the server ended

 private:
  const engine::Clock& clock_;
  const int64_t awakeSince_, since_;  // milliseconds, the second one with sleep
  Moment last_;
  mutable int64_t away_ = 0;  // seconds since then, as far as the calendar has told yet
};

}  // namespace server
