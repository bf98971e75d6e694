#pragma once
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Singles.h"
#include "engine/render/Material.h"

// The city on the map goes dark and light: the opacity of its colours says how much of the day is left. What
// looks alike shares one material, so that a change costs little.
class CityNight {
 public:
  static CityNight& gI() { return engine::single<CityNight>(); }
  void updateChangeCityMap(float index);  // 0 to 1; each physics step

 private:
  void gather(engine::Object& map);
  void share(engine::Object& part, std::vector<engine::MaterialPtr>& shared);

  engine::Ref<engine::Object> map_;  // that the materials are of
  std::vector<engine::MaterialPtr> blend_;
  engine::MaterialPtr nuocBien_;  // the sea, which takes on the colour of the sky's light
  float shown_ = -1;
};
