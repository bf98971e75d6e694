#pragma once
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>

#include "engine/core/Ref.h"
#include "engine/core/Singles.h"
#include "engine/core/math.h"

namespace engine {

class Collider;
class Object;
class MeshRenderer;

inline constexpr uint32_t kAllLayers = ~0u;
inline constexpr float kUnlimited = std::numeric_limits<float>::infinity();

template <class... Layers>
constexpr uint32_t layerMask(Layers... layers) {
  return ((1u << layers) | ...);
}

struct RayHit {
  Vec3 point{0}, normal{0};  // the normal points back towards the ray's origin
  float distance = 0;
  Ref<Collider> collider;
  Ref<Object> object;  // the collider's own
};

// The nearest collider that the ray enters, triggers included. Whatever was moved, made, switched or
// destroyed before the call counts. A ray that starts inside a box, sphere or capsule does not hit it; a mesh
// is hit from both sides.
std::optional<RayHit> rayCast(const Ray& ray, float length = kUnlimited, uint32_t layers = kAllLayers);

// How far the ray goes until it meets that. kUnlimited: it passes.
float distanceTo(const MeshRenderer& drawn, const Ray& ray);

// How bodies move. Races and the rest of the world use different numbers.
class Physics {
 public:
  Physics();
  ~Physics();

  Vec3 gravity{0, -9.81f, 0};
  float sleepThreshold = 0.005f;  // a body comes to rest below this kinetic energy a unit of mass
  float contactOffset = 0.01f;    // surfaces count as touching from this distance on

  class World;
  World& world() { return *world_; }  // for colliders and bodies

 private:
  std::unique_ptr<World> world_;
};

inline Physics& physics() { return single<Physics>(); }

}  // namespace engine
