#pragma once
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "engine/resources/Texture.h"

namespace content {

// How bright lamps make each place around the middle of a map, as a picture seen from above. The shader
// "DayNight" lays it on all that is near the ground.
class Lamplight {
 public:
  Lamplight(int pixels, float pixel) : pixels_(pixels), pixel_(pixel) {}  // so many each way, and their size

  void add(engine::Vec2 at, float radius, engine::Color color) { lamps_.push_back({at, radius, color}); }
  engine::Image picture() const;
  // The material for all that stands there, with `attributes` of its own; the opacity of its colour says how
  // much of the night has come. The picture is called "lights". It may lie larger, and elsewhere.
  std::string look(const std::string& attributes, float scale = 1, engine::Vec2 middle = {0, 0}) const;

 private:
  struct Lamp {
    engine::Vec2 at;
    float radius;
    engine::Color color;
  };
  int pixels_;
  float pixel_;
  std::vector<Lamp> lamps_;
};

}  // namespace content
