/*
 * Rotation, easing and bounds helpers over glm for a left-handed world. Directions pass through
 * normalized(), so that a zero one gives the identity rotation and not a division by zero.
 * smoothDamp() holds no state of its own: it lives in the caller's velocity.
 */
#include "engine/core/math.h"

#include <algorithm>
#include <cmath>

namespace engine {

Quat fromEuler(Vec3 degrees) {
  Vec3 a = glm::radians(degrees);
  return glm::angleAxis(a.y, kUp) * glm::angleAxis(a.x, kRight) * glm::angleAxis(a.z, kForward);
}

static float wrapDegrees(float radians) {
  float degrees = std::fmod(glm::degrees(radians), 360.f);
  if (degrees < 0) degrees += 360;
  // A tiny negative angle plus 360 rounds to 360 as a float, which has to read as 0.
  return degrees >= 360 ? 0 : degrees;
}

Vec3 toEuler(Quat q) {
  glm::mat3 m = glm::mat3_cast(glm::normalize(q));
  // m[column][row]; with yaw * pitch * roll the third column is where forward points.
  float sinPitch = std::clamp(-m[2][1], -1.f, 1.f);
  float pitch = std::asin(sinPitch), yaw, roll;
  // There yaw and roll turn about the same line: pitch 90, yaw 30, roll 10 comes back as 90, 20,
  // 0, which is the same rotation.
  if (std::abs(sinPitch) > 0.99999f) {  // looking straight up or down: all turning is yaw
    yaw = std::atan2(-m[0][2], m[0][0]);
    roll = 0;
  } else {
    yaw = std::atan2(m[2][0], m[2][2]);
    roll = std::atan2(m[0][1], m[1][1]);
  }
  return {wrapDegrees(pitch), wrapDegrees(yaw), wrapDegrees(roll)};
}

Vec3 normalized(Vec3 v) {
  float length = glm::length(v);
  return length > 1e-6f ? v / length : Vec3(0);
}

Quat lookRotation(Vec3 direction, Vec3 up) {
  Vec3 forward = normalized(direction);
  if (forward == Vec3(0)) return {1, 0, 0, 0};
  Vec3 right = normalized(glm::cross(up, forward));
  // The direction lies along up, which leaves no sideways: the z axis stands in when it is steep,
  // else the y axis.
  if (right == Vec3(0)) right = normalized(glm::cross(std::abs(forward.y) > 0.9f ? kForward : kUp, forward));
  return glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward));
}

Quat fromTo(Vec3 from, Vec3 to) {
  from = normalized(from);
  to = normalized(to);
  if (from == Vec3(0) || to == Vec3(0)) return {1, 0, 0, 0};
  float cosine = glm::dot(from, to);
  if (cosine < -0.99999f) {  // any axis across will do
    Vec3 axis = normalized(glm::cross(kRight, from));
    return glm::angleAxis(glm::pi<float>(), axis == Vec3(0) ? kUp : axis);
  }
  // Adding 1 to the cosine halves the angle, as a quaternion needs: from x to y gives w 1 and the
  // vector (0, 0, 1), which normalized is 90 degrees about z.
  return glm::normalize(Quat(1 + cosine, glm::cross(from, to)));
}

Quat aroundAxis(Vec3 axis, float degrees) {
  axis = normalized(axis);
  return axis == Vec3(0) ? Quat(1, 0, 0, 0) : glm::angleAxis(glm::radians(degrees), axis);
}

float lerp(float from, float to, float t) { return from + (to - from) * std::clamp(t, 0.f, 1.f); }
Vec3 lerp(Vec3 from, Vec3 to, float t) { return lerpUnclamped(from, to, std::clamp(t, 0.f, 1.f)); }
Vec3 lerpUnclamped(Vec3 from, Vec3 to, float t) { return from + (to - from) * t; }

float lerpAngle(float from, float to, float t) {
  // From 350 to 10 the way is -340, then 20 after the correction; half of it gives 360, as the
  // result is not wrapped.
  float way = std::fmod(to - from, 360.f);
  if (way > 180) way -= 360;
  if (way < -180) way += 360;
  return from + way * std::clamp(t, 0.f, 1.f);
}

Quat slerp(Quat from, Quat to, float t) { return glm::slerp(from, to, std::clamp(t, 0.f, 1.f)); }

Quat lerpUnclamped(Quat from, Quat to, float t) {
  if (glm::dot(from, to) < 0) to = -to;
  return glm::normalize(from * (1 - t) + to * t);
}

float moveTowards(float from, float to, float most) {
  return std::abs(to - from) <= most ? to : from + std::copysign(most, to - from);
}

Vec3 moveTowards(Vec3 from, Vec3 to, float most) {
  float distance = glm::length(to - from);
  return distance <= most || distance == 0 ? to : from + (to - from) * (most / distance);
}

Vec3 smoothDamp(Vec3 from, Vec3 to, Vec3& velocity, float smoothTime, float maxSpeed, float seconds) {
  // A critically damped spring, with the usual series for the exponential.
  smoothTime = std::max(smoothTime, 0.0001f);
  float omega = 2 / smoothTime, x = omega * seconds;
  float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  Vec3 way = from - to;
  // The speed limit shortens the way: with maxSpeed 10 and smoothTime 0.5 the spring is pulled
  // towards a goal at most 5 off.
  float most = maxSpeed * smoothTime, length = glm::length(way);
  if (length > most) way *= most / length;
  Vec3 goal = from - way;
  Vec3 push = (velocity + omega * way) * seconds;
  velocity = (velocity - omega * push) * decay;
  Vec3 next = goal + (way + push) * decay;
  if (glm::dot(to - from, next - to) > 0) {  // never past the goal
    next = to;
    velocity = Vec3(0);
  }
  return next;
}

float smoothDamp(float from, float to, float& velocity, float smoothTime, float maxSpeed, float seconds) {
  Vec3 speed{velocity, 0, 0};
  float next = smoothDamp(Vec3(from, 0, 0), Vec3(to, 0, 0), speed, smoothTime, maxSpeed, seconds).x;
  velocity = speed.x;
  return next;
}

// Grows from what is there: a default Bounds is the point 0, so set min and max to the first point
// to leave the origin out.
void Bounds::add(Vec3 point) {
  min = glm::min(min, point);
  max = glm::max(max, point);
}

void Bounds::add(const Bounds& other) {
  add(other.min);
  add(other.max);
}

}  // namespace engine
