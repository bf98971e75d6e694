/*
 * Runs the bodies and the trigger reports, each in its own phase of the loop. A step first brings
 * Bullet up to date with the changed colliders, passes on settings that differ from the last step,
 * advances the simulation and lets the awake bodies follow. The trigger phase compares what each
 * listening object's colliders touch now with what they touched before, and calls its behaviours
 * for the newcomers. On the way, Bullet calls back into `meet` for pairs whose boxes overlap and
 * into `straighten` for new contact points.
 */
#include "engine/physics/Physics.h"

#include <BulletCollision/CollisionShapes/btTriangleShape.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/core/log.h"
#include "engine/physics/MeshTree.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/World.h"

namespace engine {

// Both hooks hold `this`, so the loop must not call them after this object has ended.
Physics::Physics() : world_(std::make_unique<World>()) {
  loop().on(Phase::Physics, [this] { world_->step(); });
  loop().on(Phase::Triggers, [this] { world_->callTriggers(); });
}

// Stands here because `unique_ptr` needs the complete `World` to delete it, and the header only
// declares that.
Physics::~Physics() = default;

static void prepareContacts(Collider& one, Collider& other) {
  for (Collider* each : {&one, &other})
    if (auto* mesh = dynamic_cast<MeshCollider*>(each)) mesh->tree()->prepareContacts();
}

// Bullet calls this for each pair of overlapping boxes, in place of its own callback. A pair that
// returns early gets no contacts.
static void meet(btBroadphasePair& pair, btCollisionDispatcher& dispatcher, const btDispatcherInfo& info) {
  auto collider = [](btBroadphaseProxy* proxy) -> Collider& {
    return colliderOf(*static_cast<btCollisionObject*>(proxy->m_clientObject));
  };
  Collider &one = collider(pair.m_pProxy0), &other = collider(pair.m_pProxy1);
  // A body takes along what is below it, a driver for example, and must not push itself off that.
  if (one.object().isBelow(other.object()) || other.object().isBelow(one.object())) return;
  // Must come before the default callback, which reads the triangles.
  prepareContacts(one, other);
  btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
}

// A triangle pushes along its own normal, towards the side where the body's middle is. Bullet's normal may
// point along the ground instead where two triangles meet, and a body that slides over flat ground would
// stumble.
static bool straighten(btManifoldPoint& point, const btCollisionObjectWrapper* body, int, int,
                       const btCollisionObjectWrapper* ground, int, int) {
  if (ground->getCollisionShape()->getShapeType() != TRIANGLE_SHAPE_PROXYTYPE) return true;
  auto& triangle = *static_cast<const btTriangleShape*>(ground->getCollisionShape());
  const btTransform& pose = ground->getWorldTransform();
  // Any corner will do to measure from, since the three lie in one plane.
  btVector3 normal, corner = pose * triangle.m_vertices1[0];
  triangle.calcNormal(normal);
  normal = pose.getBasis() * normal;
  // A triangle has no fixed outer side: a body whose middle is behind it is pushed out backwards.
  if (normal.dot(body->getWorldTransform().getOrigin() - corner) < 0) normal = -normal;

  // The order counts: the distance needs the new normal, and the point on the ground needs the new
  // distance. With A's point 0.03 above the plane and a margin of 0.01 the distance is 0.02, and
  // B's point lies 0.01 above the plane. The local point must follow too, because Bullet works out
  // the world point from it again when it refreshes a lasting contact.
  point.m_normalWorldOnB = normal;
  point.m_distance1 = normal.dot(point.m_positionWorldOnA - corner) - triangle.getMargin();
  point.m_positionWorldOnB = point.m_positionWorldOnA - normal * point.m_distance1;
  point.m_localPointB = pose.invXform(point.m_positionWorldOnB);
  return true;
}

// What doesn't fit into them comes from the heap.
static btDefaultCollisionConstructionInfo smallPools() {
  constexpr int kThings = 256;
  btDefaultCollisionConstructionInfo info;
  info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = kThings;
  return info;
}

// `bullet` keeps pointers to the other four, so they have to be declared before it and end after
// it.
Physics::World::World()
    : configuration_(smallPools()),
      dispatcher_(&configuration_),
      bullet(&dispatcher_, &broadphase, &solver_, &configuration_) {
  bullet.setForceUpdateAllAabbs(false);  // `update` does it for what stands still
  dispatcher_.setNearCallback(meet);
  // What slides over triangles touches each in one point at a time, and would sink in if it came out slowly.
  bullet.getSolverInfo().m_erp2 = 0.8f;
  gContactAddedCallback = straighten;
  // What has no friction slides on everything.
  gCalculateCombinedFrictionCallback = [](const btCollisionObject* a, const btCollisionObject* b) {
    // The geometric mean: 0.2 and 0.8 give 0.4, and a zero on either side gives zero.
    return std::sqrt(a->getFriction() * b->getFriction());
  };
  gCalculateCombinedRestitutionCallback = [](const btCollisionObject* a, const btCollisionObject* b) {
    // The plain mean: 0 and 0.6 give 0.3, so one bouncy partner is enough for some bounce.
    return (a->getRestitution() + b->getRestitution()) / 2;
  };
}

void Physics::World::update() {
  if (changed.empty()) return;
  // The list is taken out first, so a collider that is added during these updates lands in the new
  // list and does not disturb the loop.
  for (auto& each : std::exchange(changed, {}))
    if (each) each->update();
}

void Physics::World::step() {
  update();
  // What remains has a body, and the lines below use its `copy_` without asking.
  std::erase_if(bodies, [](auto& each) { return !each || !each->body_; });
  if (bodies.empty()) return;

  Physics& settings = physics();
  if (fromBullet(bullet.getGravity()) != settings.gravity) {
    // Waking comes first, because Bullet's `setGravity` passes the new value to active bodies
    // only; a sleeping one would keep the old.
    for (auto& each : bodies) each->copy_->activate();
    bullet.setGravity(toBullet(settings.gravity));
  }
  if (contactOffset_ != settings.contactOffset) {
    contactOffset_ = settings.contactOffset;
    for (int i = 0; i < bullet.getNumCollisionObjects(); ++i) {
      btCollisionShape* shape = bullet.getCollisionObjectArray()[i]->getCollisionShape();
      if (shape->isConcave()) shape->setMargin(contactOffset_);
    }
  }
  // Energy for a unit of mass is half the squared speed, so 0.005 gives the root of 0.01, a speed
  // of 0.1. The same number limits the turning.
  float sleepingSpeed = std::sqrt(2 * settings.sleepThreshold);
  for (auto& each : bodies)
    btRigidBody::upcast(each->copy_.get())->setSleepingThresholds(sleepingSpeed, sleepingSpeed);

  bullet.stepSimulation(kStepSeconds, /*maxSubSteps=*/0);  // exactly one of this length
  for (auto& each : bodies)
    if (each->copy_->isActive()) each->followBody();
}

// --- Triggers

std::vector<Ref<Collider>> Physics::World::touching(Collider& collider) {
  struct Near : btBroadphaseAabbCallback {
    std::vector<btCollisionObject*> found;
    bool process(const btBroadphaseProxy* proxy) override {
      found.push_back(static_cast<btCollisionObject*>(proxy->m_clientObject));
      return true;
    }
  } near;
  struct Contact : btCollisionWorld::ContactResultCallback {
    bool found = false;
    btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper*, int, int,
                             const btCollisionObjectWrapper*, int, int) override {
      // Bullet also reports points that are still apart, with a distance above zero; those do not
      // count as touching.
      found |= point.getDistance() <= 0;
      return 0;
    }
  };

  std::vector<Ref<Collider>> found;
  if (!collider.copy_) return found;
  btVector3 from, to;
  collider.shape_->getAabb(collider.copy_->getWorldTransform(), from, to);
  // Overlapping boxes only give candidates, the collider itself among them; the loop below sorts
  // them out.
  broadphase.aabbTest(from, to, near);
  for (btCollisionObject* copy : near.found) {
    Collider& other = colliderOf(*copy);
    // One trigger in the pair is enough. Two solid colliders are left to the simulation.
    if (&other.object() == &collider.object() || !(collider.trigger_ || other.trigger_)) continue;
    Contact contact;
    prepareContacts(collider, other);
    bullet.contactPairTest(collider.copy_.get(), copy, contact);
    if (contact.found) found.emplace_back(other);
  }
  return found;
}

// The objects are gathered before any behaviour runs, each once, even if several of its behaviours
// listen.
void Physics::World::callTriggers() {
  std::vector<Ref<Object>> waiting;
  for (auto& behaviour : loop().hooks.with(Behaviour::TriggerEnter))
    if (Ref<Object> object = behaviour->object(); std::ranges::find(waiting, object) == waiting.end())
      waiting.push_back(object);

  for (auto& object : waiting) {
    // A behaviour called for an earlier object may have destroyed this one.
    if (!object) continue;
    std::vector<Ref<Object>> entered;
    // Repeated for each object, since the calls before may have moved or changed colliders.
    update();
    for (auto& component : object->components()) {
      auto* collider = dynamic_cast<Collider*>(component.get());
      if (!collider) continue;
      auto now = touching(*collider);
      for (auto& other : now)
        if (std::ranges::find(collider->touched_, other) == collider->touched_.end())
          entered.emplace_back(other->object());
      // Remembering the present state makes a lasting touch count once: with A touched before and
      // A and B now, only B enters. What leaves and comes back enters again.
      collider->touched_ = std::move(now);
    }
    // Called only after the walk over the components, as a behaviour may add or remove some. For
    // the same reason the loop goes by index, reads the size anew and checks both objects before
    // each call.
    for (auto& other : entered)
      for (size_t i = 0; object && i < object->components().size(); ++i)
        if (auto* behaviour = dynamic_cast<Behaviour*>(object->components()[i].get()))
          if (other && behaviour->enabled())
            guarded("trigger enter", [&] { behaviour->triggerEnter(*other); });
  }
}

}  // namespace engine
