#pragma once
#include <memory>
#include <vector>

#include "engine/core/Component.h"
#include "engine/core/math.h"

class btCollisionObject;
class btCollisionShape;

namespace engine {

class Mesh;
class MeshTree;
class RigidBody;

// A shape that rays hit and bodies run into. A change counts from the next query on.
class Collider : public Component {
 public:
  Collider();
  ~Collider() override;

  Vec3 center() const { return center_; }  // in the object's own space
  void setCenter(Vec3 center);
  bool isTrigger() const { return trigger_; }  // bodies pass through it
  void setTrigger(bool trigger);
  float friction() const { return friction_; }
  void setFriction(float friction);  // 0..1
  float bounce() const { return bounce_; }
  void setBounce(float bounce);  // 0..1

  void created() override;
  void becameEnabled() override;
  void becameDisabled() override;

 protected:
  void changed();  // the shape is to be made anew
  void poseChanged() override;
  // Around its own origin; none when there is nothing to hit.
  virtual std::unique_ptr<btCollisionShape> makeShape(Vec3 scale) = 0;
  virtual bool canMove() const { return true; }  // as a body

  Vec3 center_{0};

 private:
  friend class Physics;
  friend class RigidBody;
  void announce();
  void update();  // brings Bullet's copy up to date
  void make(Vec3 scale);
  void place(const Mat4& world);
  void followBody();
  void leave();

  bool trigger_ = false, announced_ = false, outdated_ = true;
  float friction_ = 0.6f, bounce_ = 0;
  Vec3 scale_{1};
  Mat4 placed_{0};  // where Bullet's copy stands
  std::unique_ptr<btCollisionShape> shape_;
  std::unique_ptr<btCollisionObject> copy_;
  Ref<RigidBody> body_;                 // that it gives its shape to
  std::vector<Ref<Collider>> touched_;  // when the object waits for triggers
};

class BoxCollider : public Collider {
 public:
  BoxCollider() = default;  // around the object's own mesh, or of size 1 without one
  BoxCollider(Vec3 center, Vec3 size) : size_(size), fitting_(false) { center_ = center; }
  Vec3 size() const { return size_; }
  void setSize(Vec3 size);
  void created() override;

 private:
  std::unique_ptr<btCollisionShape> makeShape(Vec3 scale) override;
  Vec3 size_{1};
  bool fitting_ = true;
};

class SphereCollider : public Collider {
 public:
  explicit SphereCollider(float radius = 0.5f, Vec3 center = Vec3(0)) : radius_(radius) { center_ = center; }
  float radius() const { return radius_; }
  void setRadius(float radius);

 private:
  std::unique_ptr<btCollisionShape> makeShape(Vec3 scale) override;
  float radius_;
};

// Upright; its height includes both round ends.
class CapsuleCollider : public Collider {
 public:
  explicit CapsuleCollider(float radius = 0.5f, float height = 2, Vec3 center = Vec3(0))
      : radius_(radius), height_(height) {
    center_ = center;
  }
  float radius() const { return radius_; }
  void setRadius(float radius);
  float height() const { return height_; }
  void setHeight(float height);

 private:
  std::unique_ptr<btCollisionShape> makeShape(Vec3 scale) override;
  float radius_, height_;
};

// Never a body: ground, walls, houses.
class MeshCollider : public Collider {
 public:
  explicit MeshCollider(std::shared_ptr<Mesh> mesh = nullptr)
      : mesh_(std::move(mesh)) {}  // none: the object's own
  std::shared_ptr<Mesh> mesh() const { return mesh_; }
  void setMesh(std::shared_ptr<Mesh> mesh);
  MeshTree* tree() const { return tree_.get(); }

 private:
  std::unique_ptr<btCollisionShape> makeShape(Vec3 scale) override;
  bool canMove() const override { return false; }
  std::shared_ptr<Mesh> mesh_;
  std::shared_ptr<MeshTree> tree_;
};

}  // namespace engine
