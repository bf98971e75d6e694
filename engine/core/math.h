#pragma once
#include <cstdint>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

// The world is left-handed: x right, y up, z forward. Angles are degrees; a yaw of 0 looks along +z and 90
// along +x, growing clockwise seen from above. Positive pitch looks down.
namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;
using Color = glm::vec4;  // red, green, blue, opacity: 0..1
constexpr Color rgb(uint32_t hex, float opacity = 1) {
  return {float(hex >> 16 & 255) / 255, float(hex >> 8 & 255) / 255, float(hex & 255) / 255, opacity};
}

inline constexpr Vec3 kUp{0, 1, 0};
inline constexpr Vec3 kForward{0, 0, 1};
inline constexpr Vec3 kRight{1, 0, 0};

// (pitch, yaw, roll) about x, y and z, composed as yaw, then pitch, then roll.
Quat fromEuler(Vec3 degrees);
// Each angle in 0..360.
Vec3 toEuler(Quat rotation);
Quat lookRotation(Vec3 direction, Vec3 up = kUp);
Quat fromTo(Vec3 from, Vec3 to);
Quat aroundAxis(Vec3 axis, float degrees);

Vec3 normalized(Vec3 v);                    // zero stays zero
float lerp(float from, float to, float t);  // t is kept in 0..1
Vec3 lerp(Vec3 from, Vec3 to, float t);
Vec3 lerpUnclamped(Vec3 from, Vec3 to, float t);
float lerpAngle(float from, float to, float t);  // the shorter way round
// Between rotations, the shorter way round: evenly, or nearly so and cheaper.
Quat slerp(Quat from, Quat to, float t);  // t is kept in 0..1
Quat lerpUnclamped(Quat from, Quat to, float t);
float moveTowards(float from, float to, float most);
Vec3 moveTowards(Vec3 from, Vec3 to, float most);
// Eases towards a goal that may move; keep `velocity` between calls.
float smoothDamp(float from, float to, float& velocity, float smoothTime, float maxSpeed, float seconds);
Vec3 smoothDamp(Vec3 from, Vec3 to, Vec3& velocity, float smoothTime, float maxSpeed, float seconds);

struct Bounds {
  Vec3 min{0}, max{0};
  Vec3 center() const { return (min + max) * 0.5f; }
  Vec3 size() const { return max - min; }
  void add(Vec3 point);
  void add(const Bounds& other);
};

struct Ray {
  Vec3 origin{0}, direction{0, 0, 1};
  Vec3 at(float distance) const { return origin + direction * distance; }
};

}  // namespace engine
