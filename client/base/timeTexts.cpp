#include "client/base/timeTexts.h"

#include "client/texts/times.h"

static constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

// A full unit counts as the smaller one: an hour is "60m0".
std::string getTimeFromSecond(int64_t seconds) {
  if (seconds < 0) return "";
  std::string text;
  const auto take = [&](int unit) {
    const std::string count = std::to_string(seconds / unit);
    text += (count.size() < 2 ? "0" : "") + count;
    seconds %= unit;
  };
  if (seconds > kDay) {
    text = std::to_string(seconds / kDay) + "d ";
    seconds %= kDay;
  }
  if (seconds > kHour) {
    take(kHour);
    text += seconds > 0 ? ":" : "h";
  }
  const bool isLong = !text.empty();
  if (seconds > kMinute) {
    take(kMinute);
    text += seconds > 0 && !isLong ? ":" : "m";
  }
  if (isLong) return text;
  return text.empty() ? std::to_string(seconds) + " " + MyTT::giay : text + std::to_string(seconds);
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
