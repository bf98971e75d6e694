#include "client/base/timeTexts.h"

#include "client/texts/times.h"

static constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

static std::string twoDigits(int64_t count) { return (count < 10 ? "0" : "") + std::to_string(count); }

std::string getTimeFromSecond(int64_t seconds) {
  if (seconds < 0) return "";
  if (seconds <= kMinute) return std::to_string(seconds) + " " + MyTT::giay;
  if (seconds < kHour) return twoDigits(seconds / kMinute) + ":" + twoDigits(seconds % kMinute);
  const int64_t days = seconds > kDay ? seconds / kDay : 0;
  const int64_t hours = (seconds - days * kDay) / kHour, minutes = seconds % kHour / kMinute;
  std::string text = days > 0 ? std::to_string(days) + "d" : "";
  if (days > 0 && (hours > 0 || minutes > 0)) text += " ";
  if (hours > 0) text += twoDigits(hours) + (minutes > 0 ? ":" : "h");
  return minutes > 0 ? text + twoDigits(minutes) + "m" : text;
}

std::string getTimeFromSecondWithInfo(float seconds) {
  int left = int(seconds);
  std::string text;
  bool isLong = false;
  const auto take = [&](int unit, const std::string& name, const char* behind) {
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
  if (!isLong && left > 0) text += std::to_string(left);
  return text;
}
