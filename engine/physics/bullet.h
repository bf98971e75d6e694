/*
 * Converts vectors and rotations between the engine and Bullet, component by component.
 */
#pragma once
#include <btBulletDynamicsCommon.h>

#include "engine/core/math.h"

namespace engine {

inline btVector3 toBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline btQuaternion toBullet(Quat q) { return {q.x, q.y, q.z, q.w}; }
inline Vec3 fromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
// `Quat` takes w first, Bullet takes it last.
inline Quat fromBullet(const btQuaternion& q) { return {q.w(), q.x(), q.y(), q.z()}; }

}  // namespace engine
