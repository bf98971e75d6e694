#pragma once
#include <vector>

#include "client/sky/OwnSky.h"
#include "engine/core/Curve.h"

// The day of a map: a clock that follows the device's, and what of the sky, the light and the city goes with
// it. A position in the day is 0 at its beginning and 1 at its end.
class SkyBox : public OwnSky {
 public:
  static SkyBox* current();  // that of the scene, if it has one

  // --- Set in the template, over the day
  engine::Curve sang, vang;  // daylight and the gold of dusk in the sky
  engine::Curve lightMap;    // how far the lamps of the city are on
  std::vector<engine::Color> colors;
  std::vector<float> tColors;                       // where in the day each of them is reached
  engine::Vec2 moon = engine::Surroundings::kMoon;  // see Surroundings

  void created() override;
  void step() override;

  void setTimeZone(int32_t value);              // 1: a day lasts 24 hours, 60: 24 minutes
  void allDayNightLong(int32_t value);          // it stays at this position
  void resetSkyBox() { matSkyBox_ = nullptr; }  // the map has another one

  float time() const { return time_; }

 private:
  void show(float position);
  void findSky();
  void light(float time) const;
  float minutePhase(int minute) const;

  float speed_ = 0.001f, time_ = 0;  // position, and what a second adds to it
  int32_t timeServer_ = 0;
  int curSec_ = 0;
  engine::MaterialPtr matSkyBox_;
};
