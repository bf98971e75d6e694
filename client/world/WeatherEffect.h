#pragma once
#include <cstdint>
#include <memory>

#include "engine/core/Object.h"

namespace engine {
class Particles;
}
class MyAsset;

// Snow, rain or leaves: downloaded particles that stand at a place, or in front of the camera.
class WeatherEffect {
 public:
  // `time`: seconds, 0 or less for ever. A position of zero: the camera's.
  WeatherEffect(int16_t ID, int16_t number, float time, engine::Vec3 position);
  ~WeatherEffect() { desTroy(); }
  WeatherEffect(const WeatherEffect&) = delete;
  WeatherEffect& operator=(const WeatherEffect&) = delete;

  void update();   // each frame
  void reset();    // from the beginning
  void desTroy();  // its object alone, which the next update makes again

  const int16_t ID;
  const float timeLive;
  const engine::Vec3 position;
  bool isNew = true;       // not yet seen
  bool isDestroy = false;  // it has ended

 private:
  void loadEffect();
  void place();

  std::shared_ptr<MyAsset> asset_;
  int16_t number_ = 10;
  float currentTime_ = 0;
  engine::Ref<engine::Object> objEffect_;
  engine::Ref<engine::Particles> particles_;
};
