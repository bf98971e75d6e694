#include "client/base/timeTexts.h"

#include "client/base/MyTT.h"

std::string getTimeFromSecondWithInfo(float seconds) {
  constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;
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
