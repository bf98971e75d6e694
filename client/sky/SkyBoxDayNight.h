#pragma once
#include "client/sky/OwnSky.h"

// The short days of the map of all places: by themselves they last two minutes, and the nights as long.
class SkyBoxDayNight : public OwnSky {
 public:
  enum Time { MIN, MAX };  // night and day

  float timeDay = 2;  // minutes
  engine::Color cLDay{226 / 255.f, 220 / 255.f, 208 / 255.f, 1},
      cLMidDay{236 / 255.f, 226 / 255.f, 212 / 255.f, 1}, cLNight{165 / 255.f, 208 / 255.f, 1, 1};
  float dayNight[2]{0.02f, 0.6f};  // the sky's light

  void created() override;
  void frame() override;

  void setTimeZone(float minutes);   // another length
  void allDayNightLong(Time index);  // it stays so

 private:
  struct Now;
  void setDayNight(const Now& now);
  void ease(const char* light, float to, float least, float most);
  bool isAllDay_ = false;
  engine::MaterialPtr matSkyBox_;
};
