#pragma once
#include "client/match/Dance.h"

// The arrow of a pad that lies in this direction: degrees from the right, against the clock.
inline int arrowAt(float angle) {
  if (angle > 45 && angle <= 135) return Dance::UP;
  if (angle > 135 && angle <= 225) return Dance::LEFT;
  return angle > 225 && angle < 315 ? Dance::DOWN : Dance::RIGHT;
}
