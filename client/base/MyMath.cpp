/*
 * Small stateless helpers for headings, angle differences and bounded steps.
 */
#include "client/base/MyMath.h"

#include <algorithm>
#include <cmath>
#include <glm/trigonometric.hpp>

using namespace engine;

namespace MyMath {

// The lowest number has no positive twin and stays as it is.
int32_t abs(int32_t value) { return value < 0 ? int32_t(0u - uint32_t(value)) : value; }

float AngleF(Vec3 direction) {
  // x comes first, so +z is 0 and +x is 90; -x gives -90, which becomes 270 below.
  const float degrees = glm::degrees(std::atan2(direction.x, direction.z));
  if (degrees >= 0) return degrees;
  const float around = degrees + 360;
  return around < 360 ? around : 0;  // a hair left of straight ahead rounds up to 360
}

int16_t Angle(Vec3 direction) { return int16_t(AngleF(direction)); }

float Angle(Vec3 from, Vec3 to) {
  return glm::degrees(std::atan2(from.x * to.z - from.z * to.x, from.x * to.x + from.z * to.z));
}

Vec3 VuongGoc(Vec3 a) { return {-a.z, 0, a.x}; }

Vec3 HinhChieu(Vec3 a, Vec3 b) {
  const float length = glm::dot(b, b);
  // A zero b has no direction, so the result is zero instead of a division by zero.
  return length > 0 ? b * ((a.x * b.x + a.z * b.z) / length) : Vec3(0);
}

Vec3 LerpAngle(Vec3 a, Vec3 b, float t) {
  return {lerpAngle(a.x, b.x, t), lerpAngle(a.y, b.y, t), lerpAngle(a.z, b.z, t)};
}

Vec3 SubAngle(Vec3 a, Vec3 b) {
  Vec3 difference = b - a;
  for (int axis = 0; axis < 3; ++axis) {
    // From 350 to 10 the difference is -340, and one turn added makes it 20. One turn is enough
    // for angles from 0 to 360.
    if (difference[axis] > 180) difference[axis] -= 360;
    if (difference[axis] < -180) difference[axis] += 360;
  }
  return difference;
}

float GoTo(float from, float to, float speed) {
  // Ends exactly on the target instead of stepping past it.
  if (std::abs(to - from) < speed) return to;
  return to >= from ? from + speed : from - speed;
}

float Limit(float value, float max) { return std::max(-max, std::min(value, max)); }

}  // namespace MyMath
