#pragma once
#include <cstdint>

#include "engine/core/math.h"

// Headings are whole degrees, clockwise from +z seen from above; "horizontal" is the x-z plane.
namespace MyMath {

int32_t abs(int32_t value);

float AngleF(engine::Vec3 direction);   // 0 to less than 360
int16_t Angle(engine::Vec3 direction);  // the same in whole degrees
// From one to the other, -180 to 180, counter-clockwise where x points right and z up.
float Angle(engine::Vec3 from, engine::Vec3 to);

engine::Vec3 VuongGoc(engine::Vec3 a);  // the horizontal perpendicular
// Of a on b: horizontal in the product, but with the whole length of b.
engine::Vec3 HinhChieu(engine::Vec3 a, engine::Vec3 b);

// Angles, each component the shorter way round.
engine::Vec3 LerpAngle(engine::Vec3 a, engine::Vec3 b, float t);
engine::Vec3 SubAngle(engine::Vec3 a, engine::Vec3 b);

float GoTo(float from, float to, float speed);
float Limit(float value, float max);

}  // namespace MyMath
