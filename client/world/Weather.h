#pragma once
#include <list>
#include <optional>

#include "client/world/WeatherEffect.h"
#include "engine/core/Singles.h"

// The weather that the server starts: one that covers the map, and any number of local ones.
class Weather {
 public:
  static Weather& gI() { return engine::single<Weather>(); }

  void onWeather(int8_t type, int16_t ID, int16_t number, int16_t time, engine::Vec3 position);
  void updateWeather();     // each frame
  void reloadWeather();     // the map is loaded again
  void clearWeather();      // all of it
  void clearWeatherTime();  // the local ones that would end by themselves

  // Some places lie under a roof.
  static bool isOpenAir(int map, bool isHome);

  std::optional<WeatherEffect> mainWeather;
  std::list<WeatherEffect> listWeather;
};
