/*
 * Writes durations for people, either as a compact countdown or with named units. Both work down
 * from days and drop the small units once there are large ones.
 */
#include "client/base/timeTexts.h"

#include "client/base/mSystem.h"
#include "client/texts/times.h"

static constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

std::string getTimeFromSecond(int64_t seconds) {
  const auto show = [&](const char* format) { return mSystem::convertTimeToString(seconds * 1000, format); };
  if (seconds < 0) return "";
  if (seconds <= kMinute) return std::to_string(seconds) + " " + MyTT::giay;
  if (seconds < kHour) return show("mm:ss");
  // One full day is a case of its own; two full days give "2d".
  if (seconds == kDay) return "24h";
  const bool hasHours = seconds % kDay >= kHour, hasMinutes = seconds % kHour >= kMinute;
  // The format names only units that are not 0. For 86,700 seconds that is "mm'm'", and the result
  // is "1d 05m".
  const char* const format = hasHours ? (hasMinutes ? "hh:mm'm'" : "hh'h'") : hasMinutes ? "mm'm'" : "";
  const std::string rest = show(format);
  if (seconds < kDay) return rest;
  return std::to_string(seconds / kDay) + (rest.empty() ? "d" : "d ") + rest;
}

std::string getTimeFromSecondWithInfo(float seconds) {
  int left = int(seconds);
  std::string text;
  bool isLong = false;
  const auto take = [&](int unit, const std::string& name, const char* behind) {
    // A unit is used only when more than one whole unit is left, so 60 seconds stay "60" and 3600
    // become 60 minutes.
    if (left <= unit) return false;
    text += std::to_string(left / unit) + " " + name + behind;
    left %= unit;
    return true;
  };
  const auto space = [&] {
    if (left > 0) text += " ";
  };
  if (take(kDay, MyTT::ngay, "")) space(), isLong = true;
  if (take(kHour, MyTT::gio, " ")) space(), isLong = true;
  if (take(kMinute, MyTT::phut, " ") && !isLong) space();
  // After days or hours the seconds are dropped: 3700 gives one hour and one minute, without the
  // 40.
  if (!isLong && left > 0) text += std::to_string(left);
  return text;
}
