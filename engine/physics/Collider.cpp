/*
 * Keeps a Bullet object in step with each collider's settings and pose. A change is only noted:
 * announce puts the collider on the world's list, and update later makes the shape anew, moves the
 * copy or does nothing. followBody goes the other way and moves the object to where Bullet has
 * taken the body. leave undoes what make and place have set up, and runs before each new shape, on
 * disabling and at the end.
 */
#include "engine/physics/Collider.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Object.h"
#include "engine/physics/MeshTree.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/World.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/resources/Mesh.h"
#include "engine/templates/Reader.h"

namespace engine {

// Adds the settings of the base class to a kind's own. A template, since each kind has a field
// list of its own type.
template <class T>
static std::vector<Field<T>> withCommon(std::vector<Field<T>> fields) {
  fields.push_back(field("center", &Collider::center, &Collider::setCenter));
  fields.push_back(field("trigger", &Collider::isTrigger, &Collider::setTrigger));
  fields.push_back(field("friction", &Collider::friction, &Collider::setFriction));
  fields.push_back(field("bounce", &Collider::bounce, &Collider::setBounce));
  return fields;
}

static const Registered<BoxCollider> box(
    "BoxCollider", withCommon<BoxCollider>({field("size", &BoxCollider::size, &BoxCollider::setSize)}));
static const Registered<SphereCollider> sphere(
    "SphereCollider",
    withCommon<SphereCollider>({field("radius", &SphereCollider::radius, &SphereCollider::setRadius)}));
static const Registered<CapsuleCollider> capsule(
    "CapsuleCollider",
    withCommon<CapsuleCollider>({field("radius", &CapsuleCollider::radius, &CapsuleCollider::setRadius),
                                 field("height", &CapsuleCollider::height, &CapsuleCollider::setHeight)}));
static const Registered<MeshCollider> mesh(
    "MeshCollider", withCommon<MeshCollider>({field("mesh", &MeshCollider::mesh, &MeshCollider::setMesh)}));

Collider::Collider() = default;
// Bullet's world and the RigidBody refer to this collider, so both are released before it goes.
Collider::~Collider() { leave(); }

void Collider::setCenter(Vec3 center) {
  center_ = center;
  changed();
}

void Collider::setTrigger(bool trigger) {
  trigger_ = trigger;
  changed();
}

void Collider::setFriction(float friction) {
  friction_ = friction;
  changed();
}

void Collider::setBounce(float bounce) {
  bounce_ = bounce;
  changed();
}

void Collider::created() { watchPose(); }
void Collider::becameEnabled() { changed(); }
void Collider::becameDisabled() { leave(); }
void Collider::poseChanged() { announce(); }

void Collider::changed() {
  // Noted even while disabled, when announce does nothing.
  outdated_ = true;
  announce();
}

void Collider::announce() {
  // The flag keeps the collider on the list once, however many changes come before update clears
  // it.
  if (announced_ || !enabled()) return;
  announced_ = true;
  physics().world().changed.emplace_back(this);
}

// A mirrored pose has a negative x.
static Vec3 scaleOf(const Mat4& pose) {
  // The columns give lengths but no signs, so a mirroring on whatever axis is put on x. A pose
  // scaled by (1, -1, 1) gives (-1, 1, 1), and place is left with half a turn about z.
  glm::mat3 axes(pose);
  Vec3 scale{glm::length(axes[0]), glm::length(axes[1]), glm::length(axes[2])};
  return glm::determinant(axes) < 0 ? Vec3(-scale.x, scale.y, scale.z) : scale;
}

void Collider::update() {
  announced_ = false;
  if (!enabled()) return;
  const Mat4& world = object().world();  // from here on the next move is told again
  if (!outdated_ && world == placed_) return;
  Vec3 scale = scaleOf(world);
  // Measured against the last scale, so that rounding in a turned pose does not cost a new shape:
  // at scale 2, differences up to 0.0002 pass.
  bool resized = glm::any(glm::greaterThan(glm::abs(scale - scale_), glm::abs(scale_) * 1e-4f));
  if (outdated_ || resized) make(scale);
  if (copy_) place(world);
}

void Collider::make(Vec3 scale) {
  // First, because the former copy points to the former shape. It marks the collider outdated, so
  // the flag is cleared after it.
  leave();
  outdated_ = false;
  scale_ = scale;
  constexpr float kFlat = 1e-6f;
  if (!(std::abs(scale.x) > kFlat && scale.y > kFlat && scale.z > kFlat)) return;  // also not a number
  shape_ = makeShape(scale);
  if (!shape_) return;

  // A RigidBody takes one collider, the first to get here. Further ones, triggers and shapes that
  // cannot move become plain collision objects.
  auto* body = trigger_ || !canMove() ? nullptr : object().get<RigidBody>();
  if (body && body->enabled() && !body->collider_) {
    btVector3 inertia;
    shape_->calculateLocalInertia(body->mass(), inertia);
    auto copy = std::make_unique<btRigidBody>(body->mass(), nullptr, shape_.get(), inertia);
    // The velocities that leave saved go into the new copy, so a change of shape does not stop a
    // moving body.
    copy->setLinearVelocity(toBullet(body->velocity_));
    copy->setAngularVelocity(toBullet(body->angularVelocity_));
    copy->setAngularFactor(toBullet(body->turning_));
    body_ = body;
    body->collider_ = this;
    copy_ = std::move(copy);
  } else {
    copy_ = std::make_unique<btCollisionObject>();
    copy_->setCollisionShape(shape_.get());
  }
  // Leads from Bullet's object back to this collider.
  copy_->setUserPointer(this);
  copy_->setFriction(friction_);
  copy_->setRestitution(bounce_);
  copy_->setCollisionFlags(copy_->getCollisionFlags() | btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK);
}

void Collider::place(const Mat4& world) {
  placed_ = world;
  // Dividing by the scale leaves a pure rotation. The negative x of a mirrored pose matters here,
  // as a quaternion cannot mirror.
  glm::mat3 turned{Vec3(world[0]) / scale_.x, Vec3(world[1]) / scale_.y, Vec3(world[2]) / scale_.z};
  btTransform pose(toBullet(glm::quat_cast(turned)), toBullet(Vec3(world * Vec4(center_, 1))));
  copy_->setWorldTransform(pose);
  copy_->setInterpolationWorldTransform(pose);

  auto& physicsWorld = physics().world();
  // A copy with a handle is in Bullet's world already. It needs its bounds renewed, and waking,
  // since a sleeping body would not react to its new place.
  if (copy_->getBroadphaseHandle()) {
    physicsWorld.bullet.updateSingleAabb(copy_.get());
    copy_->activate();
    return;
  }
  constexpr int kStill = 2, kMoving = 1;  // what stands still meets bodies only, a trigger meets none
  if (auto* body = btRigidBody::upcast(copy_.get())) {
    // Two objects meet when the group of each is in the mask of the other. A body (1, mask 3)
    // meets a wall (2, mask 1), while two walls do not, as 2 & 1 is 0.
    physicsWorld.bullet.addRigidBody(body, kMoving, kMoving | kStill);
    physicsWorld.bodies.emplace_back(this);
  } else {
    physicsWorld.bullet.addCollisionObject(copy_.get(), trigger_ ? 0 : kStill, trigger_ ? 0 : kMoving);
  }
}

void Collider::followBody() {
  const btTransform& pose = copy_->getWorldTransform();
  Quat rotation = fromBullet(pose.getRotation());
  // The reverse of place, which puts the copy at the centre. Unrotated, at scale 2 with centre (0,
  // 1, 0), a copy at height 5 puts the object at 3.
  object().setPosition(fromBullet(pose.getOrigin()) - rotation * (center_ * scale_));
  object().setRotation(rotation);
  placed_ = object().world();  // this move is no news
}

void Collider::leave() {
  // Read while the copy still exists. Clearing collider_ frees the body for another collider.
  if (RigidBody* body = body_.get()) {
    body->velocity_ = body->velocity();
    body->angularVelocity_ = body->angularVelocity();
    body->collider_ = {};
  }
  body_ = {};
  // Without a world everything ends, and it has let go of its objects.
  if (auto* world = singleIfMade<Physics>(); world && copy_ && copy_->getBroadphaseHandle())
    world->world().bullet.removeCollisionObject(copy_.get());
  // The copy goes before the shape it points to.
  copy_.reset();
  shape_.reset();
  outdated_ = true;
}

// --- Shapes

static MeshPtr ownMesh(const Object& object) {
  auto* renderer = object.get<MeshRenderer>();
  return renderer ? renderer->mesh() : nullptr;
}

void BoxCollider::created() {
  const auto* const skinned = object().get<SkinnedRenderer>();
  const MeshPtr mesh = skinned ? skinned->mesh() : ownMesh(object());
  // Written directly, as setSize would end the fitting. Without a mesh the defaults stay.
  if (mesh && fitting_) {
    center_ = mesh->bounds.center();
    size_ = mesh->bounds.size();
  }
  Collider::created();
}

void BoxCollider::setSize(Vec3 size) {
  fitting_ = false;
  size_ = size;
  changed();
}

std::unique_ptr<btCollisionShape> BoxCollider::makeShape(Vec3 scale) {
  // Bullet wants half the lengths, and x may be negative: size 2 at scale -1.5 gives 1.5.
  return std::make_unique<btBoxShape>(toBullet(glm::abs(size_ * scale) * 0.5f));
}

void SphereCollider::setRadius(float radius) {
  radius_ = radius;
  changed();
}

std::unique_ptr<btCollisionShape> SphereCollider::makeShape(Vec3 scale) {
  // A sphere cannot be stretched, so the largest axis counts: radius 0.5 at scale (1, 3, 2) gives
  // 1.5.
  return std::make_unique<btSphereShape>(radius_ * std::max({std::abs(scale.x), scale.y, scale.z}));
}

void CapsuleCollider::setRadius(float radius) {
  radius_ = radius;
  changed();
}

void CapsuleCollider::setHeight(float height) {
  height_ = height;
  changed();
}

std::unique_ptr<btCollisionShape> CapsuleCollider::makeShape(Vec3 scale) {
  float radius = radius_ * std::max(std::abs(scale.x), scale.z);
  // Bullet counts the height between the middles of the round ends: radius 0.5 and height 2 give
  // 1. One too low for its radius gets 0 and is a sphere.
  return std::make_unique<btCapsuleShape>(radius, std::max(height_ * scale.y - 2 * radius, 0.f));
}

void MeshCollider::setMesh(std::shared_ptr<Mesh> mesh) {
  mesh_ = std::move(mesh);
  changed();
}

std::unique_ptr<btCollisionShape> MeshCollider::makeShape(Vec3 scale) {
  MeshPtr mesh = mesh_ ? mesh_ : ownMesh(object());
  // Colliders of one mesh share its tree; just the scaled wrapper around it is made for each.
  tree_ = mesh ? MeshTree::of(*mesh) : nullptr;
  if (!tree_) return nullptr;
  auto shape = std::make_unique<btScaledBvhTriangleMeshShape>(&tree_->shape(), toBullet(scale));
  shape->setMargin(physics().contactOffset);
  return shape;
}

}  // namespace engine
