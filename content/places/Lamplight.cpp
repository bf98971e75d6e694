/*
 * Sums the light of the added lamps into a square picture centred on the origin, and writes
 * material text whose tiling matches that picture's size in world units.
 */
#include "content/places/Lamplight.h"

#include <algorithm>
#include <cmath>

#include "content/xml.h"

using namespace engine;

namespace content {

Image Lamplight::picture() const {
  Image image(pixels_, pixels_);
  for (int row = 0; row < pixels_; ++row)
    for (int column = 0; column < pixels_; ++column) {
      // Row 0 holds the highest y: with 4 pixels its centre lies 1.5 pixels above the middle.
      const Vec2 place = (Vec2(column, pixels_ - 1 - row) + 0.5f - float(pixels_) / 2) * pixel_;
      Vec3 sum(0);
      const bool isEdge = std::min(row, column) == 0 || std::max(row, column) == pixels_ - 1;
      for (const Lamp& each : lamps_) {
        if (isEdge) break;  // it goes on from there, as far as one sees
        const float near = std::max(1 - glm::distance(place, each.at) / each.radius, 0.f);
        sum += Vec3(each.color) * near * near;
      }
      // The tiny floor keeps unlit places from dividing by zero.
      const float most = std::max({sum.r, sum.g, sum.b, 1e-6f});
      sum *= (1 - std::exp(-1.6f * most)) / most;  // where many meet, they keep their colour
      uint8_t* const pixel = &image.rgba[size_t(row * pixels_ + column) * 4];
      for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(sum[i] * 255);
      pixel[3] = 255;
    }
  return image;
}

std::string Lamplight::look(const std::string& attributes, float scale, Vec2 middle) const {
  const float side = float(pixels_) * pixel_ * scale;
  // With side 200 and middle 50 the offset is 0.25, so x = 50 lands at 50 / 200 + 0.25 = 0.5.
  return xml(
      R"(<material shader="DayNight" {}><set name="_MainTex2" texture="lights" repeat="false" tiling="{}" offset="{}"/></material>)",
      attributes, 1 / side, 0.5f - middle / side);
}

}  // namespace content
