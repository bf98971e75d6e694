/*
 * Reads the game clock and turns durations and large counts into short texts. The seconds are
 * derived from the same milliseconds, so both run in step.
 */
#include "client/base/mSystem.h"

#include <array>
#include <cstdlib>

#include "engine/core/Clock.h"

namespace mSystem {

int64_t currentTimeMillis() { return engine::gameClock().milliseconds(); }
int64_t currentTimeSecond() { return currentTimeMillis() / 1000; }
int currentHour() { return engine::gameClock().localTime().tm_hour; }

// At each place two characters are compared with the units, and -1 stands for no unit. A negative
// time is shown without its sign, and hours start again after 24: 90,000,000 ms with "hh" gives
// "01".
std::string convertTimeToString(int64_t milliseconds, std::string_view format) {
  const int64_t seconds = std::abs(milliseconds / 1000);
  std::string text;
  bool quoted = false;
  for (size_t i = 0; i < format.size(); ++i) {
    const std::string_view unit = format.substr(i, 2);
    int64_t value = -1;
    if (unit == "hh") value = seconds / 3600 % 24;
    if (unit == "mm") value = seconds / 60 % 60;
    if (unit == "ss") value = seconds % 60;
    if (format[i] == '\'') {
      quoted = !quoted;
    } else if (quoted || value < 0) {
      text += format[i];
    } else {
      text += {char('0' + value / 10), char('0' + value % 10)};
      ++i;
    }
  }
  return text;
}

std::string convertKBMCount(int32_t count) {
  struct Unit {
    int32_t size;
    char letter;
  };
  // The largest unit comes first, so the first match is the right one. Negative counts match none
  // and are written in full.
  for (const Unit& unit : std::array<Unit, 3>{{{1'000'000'000, 'B'}, {1'000'000, 'M'}, {1000, 'K'}}})
    if (count >= unit.size) return std::to_string(count / unit.size) + unit.letter;
  return std::to_string(count);
}

}  // namespace mSystem
