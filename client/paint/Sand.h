#pragma once
#include <vector>

#include "engine/resources/Texture.h"

// Smooth sand that takes marks. Its rows count from the bottom.
class Sand {
 public:
  struct Groove {
    engine::Color floor, rim;  // the rim is on the side of the light, and so in the shade
    float slope;               // how wide its sides are, as a part of it
  };
  Sand(const engine::Texture& from, int side, const Groove& groove);  // in pixels
  void smoothOut();
  void press(engine::Vec2 corner, int size);  // with a round stick, or a square one if it is thin
  void erase(glm::ivec2 corner, int size);

  const int side;
  const engine::TexturePtr texture;

 private:
  engine::Texture smooth_;
  const Groove groove_;
  std::vector<engine::Vec2> marks_;  // on each pixel: how deep it lies, and how much light comes there
};
