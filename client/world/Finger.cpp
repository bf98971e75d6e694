/*
 * Looks at the world through a touched pixel and 24 more around it. Inner rings come first, the
 * order in which beside tries them, and a single Glance over the whole reach answers for all.
 */
#include "client/world/Finger.h"

#include <cmath>

#include "client/shell/Main.h"
#include "engine/render/Camera.h"
#include "engine/ui/spaces.h"

using namespace engine;

// Wider, nobody could walk through a crowd.
static float reach() {
  constexpr float kReach = 20, kUsual = 1080;
  // 20 pixels on a screen 1080 high, 40 on one of 2160.
  return kReach * screenSize().y / kUsual;
}

static std::vector<Vec2> around(Vec2 pixel) {
  constexpr int kRings = 3, kPlaces = 8;
  std::vector<Vec2> places;
  for (int ring = 1; ring <= kRings; ++ring)
    for (int i = 0; i < kPlaces; ++i) {
      // Rings 1 and 3 are turned by 22.5 degrees, so their points fall between those of ring 2.
      const float a = glm::radians(360.f * (float(i) + 0.5f * float(ring % 2)) / kPlaces);
      places.push_back(pixel + reach() * float(ring) / kRings * Vec2(std::cos(a), std::sin(a)));
    }
  return places;
}

Finger::Finger(Vec2 pixel, const std::function<bool(const Renderer&)>& counts)
    : pixel_(pixel), places_(around(pixel)), glance_(*Main::gI().camera, pixel, reach(), counts) {}

Finger::Way Finger::to(Vec2 pixel) const { return {Main::gI().camera->ray(pixel), glance_.at(pixel)}; }
