/*
 * Tries the point itself, then sixteen places on each ring, 4 apart: with far = 10 the rings lie
 * at 4 and 8.
 */
#include "client/world/nearestPlace.h"

using namespace engine;

std::optional<Vec3> nearestPlace(Vec3 at, float far, const std::function<bool(Vec3)>& willDo) {
  constexpr float kRing = 4, kSide = 90, kTurn = 22.5f;
  if (willDo(at)) return at;
  for (float away = kRing; away <= far; away += kRing)
    for (float turn = 0; turn < 180; turn += kTurn)
      for (const float side : {kSide, -kSide})
        if (const Vec3 place = at + fromEuler({0, side + turn, 0}) * Vec3(0, 0, away); willDo(place))
          return place;
  return {};
}
