#pragma once
#include <cstdint>

namespace engine {
class Clock;
}

namespace server {

// The calendar may be a year ahead at one start of the server and right at the next, so nothing that lasts is
// compared with it. These seconds began with it once. They are kept with the players, and only ever go on.
class TownTime {
 public:
  explicit TownTime(const engine::Clock& clock);
  // By this, things grow, open and come again. While the server was off it has gone on for a day at most,
  // after which all that grows is ripe.
  int64_t now() const { return begun_.now + passed(); }
  // By this ends what was paid for, and animals grow old: only time in which one could play counts.
  int64_t open() const { return begun_.open + passed(); }
  void forward(int64_t seconds) { begun_.now += seconds, begun_.open += seconds; }

  struct Moment {
    int64_t calendar = 0, now = 0, open = 0;
  };
  Moment moment() const;
  void goOnFrom(const Moment& last);  // as the server ended

 private:
  int64_t passed() const;

  const engine::Clock& clock_;
  const int64_t since_;  // milliseconds
  Moment begun_;
};

}  // namespace server
