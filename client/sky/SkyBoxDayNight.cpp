/*
 * Drives the overview map's light from the clock's minutes: frame() finds the place in the day or
 * night through Now, passes the darkness to the city and lets the sky's light, its gold and the
 * ambient colour drift towards their targets. On other maps it just sets the ambient colour to
 * white. allDayNightLong() stops the drift until setTimeZone() is called.
 */
#include "client/sky/SkyBoxDayNight.h"

#include <cmath>

#include "client/base/maps.h"
#include "client/world/CityNight.h"
#include "client/world/Load.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<SkyBoxDayNight> registered("SkyBoxDayNight",
                                                   {field("timeDay", &SkyBoxDayNight::timeDay),
                                                    field("cLDay", &SkyBoxDayNight::cLDay),
                                                    field("cLMidDay", &SkyBoxDayNight::cLMidDay),
                                                    field("cLNight", &SkyBoxDayNight::cLNight)});

static constexpr const char *DemNgay = "_CExposure", *TrangVang = "_Exposure";  // daylight, and gold

// Where the clock is in the days and nights, each of which has two halves.
struct SkyBoxDayNight::Now {
  // The length must be above zero. With 4, minute 7 and second 30 lie in the second half of a
  // night: inHalf is 1, passed 31 and seconds 90.
  explicit Now(float length) {
    const std::tm now = gameClock().utcTime();
    const auto minute = float(now.tm_min), second = float(now.tm_sec);
    const float half = length / 2, inHalf = std::fmod(minute, half);
    isNight = int(minute / length) % 2 != 0;
    isSecondHalf = std::fmod(minute, length) >= half;
    passed = inHalf + second;
    seconds = inHalf * 60 + second;
  }
  bool isNight, isSecondHalf;
  float passed, seconds;  // in this half. The first counts minutes as seconds
};

void SkyBoxDayNight::created() {
  OwnSky::created();
  surroundings().ambientColor = cLDay;
  matSkyBox_ = surroundings().sky;
}

// A frame of 0.02 seconds covers 2% of the way to the target, so jumps between the halves are
// smoothed. The limits hold even where the target lies outside them.
void SkyBoxDayNight::ease(const char* light, float to, float least, float most) {
  if (!matSkyBox_) return;
  const float next = lerp(matSkyBox_->number(light), to, loop().frameSeconds());
  matSkyBox_->set(light, std::clamp(next, least, most));
}

void SkyBoxDayNight::frame() {
  if (Load::gI().mapCurrent != maps::kOverview) {
    surroundings().ambientColor = Color(1);
    return;
  }
  if (isAllDay_) return;
  const Now now(timeDay);
  const float part = now.passed / (timeDay * 60);
  // In the two-minute day, dark falls from 0.5 to 0 and rises back to 0.5; the night goes on to 1
  // and back. Second 30 of the first half of a day gives 0.25.
  const float dark =
      now.isSecondHalf ? (now.isNight ? 1 - part : part) : (now.isNight ? 0.5f + part : 0.5f - part);
  CityNight::gI().updateChangeCityMap(dark);
  const float golden =
      now.isSecondHalf ? part * (now.isNight ? 1.f : 2.f) : 1 - part * (now.isNight ? 4.f : 2.f);
  ease(TrangVang, golden, 0, 1);
  setDayNight(now);
}

void SkyBoxDayNight::setDayNight(const Now& now) {
  const float night = dayNight[MIN], day = dayNight[MAX], middle = (day - night) / 2;
  // At second 30 of the second half of a two-minute day, way is 0.145 and the target 0.6 - 0.145 =
  // 0.455.
  const float way = (day - night) / (timeDay * 60) * now.seconds;
  const float light =
      now.isSecondHalf ? (now.isNight ? night + way : day - way) : middle + (now.isNight ? -way : way);
  ease(DemNgay, light, night, day);
  const Color to = now.isSecondHalf ? cLMidDay : now.isNight ? cLNight : cLDay;
  Color& color = surroundings().ambientColor;
  constexpr float kSlowly = 24;
  color = glm::mix(color, to, std::min(loop().frameSeconds() / kSlowly, 1.f));
}

void SkyBoxDayNight::setTimeZone(float minutes) {
  timeDay = minutes;
  isAllDay_ = false;
  setDayNight(Now(timeDay));
}

void SkyBoxDayNight::allDayNightLong(Time index) {
  isAllDay_ = true;
  if (matSkyBox_) matSkyBox_->set(DemNgay, dayNight[index]);
}
