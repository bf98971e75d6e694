// Walls and things that would hide the own character.
#include "client/world/CameraPlayer.h"
#include "engine/core/Loop.h"
#include "engine/core/Singles.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/templates/Reader.h"

using namespace engine;

namespace {

// A thin wall that hides while camera and character are on different sides of it.
class AutoHideWall : public Behaviour {
 public:
  void started() override {
    const Bounds bounds = object().need<MeshRenderer>().bounds();
    along_ = bounds.size().x > bounds.size().z ? 0 : 2;
    min_ = bounds.min[along_];
    max_ = bounds.max[along_];
  }

  void frame() override {
    if (++frames_ < kEvery) return;
    frames_ = 0;
    const CameraPlayer* rig = CameraPlayer::gI();
    if (!rig || !rig->target) return;
    const Vec3 eye = rig->object().position(), to = rig->target->position(), wall = object().position();
    const int across = 2 - along_;
    const bool beside =
        (eye[along_] < min_ && to[along_] < min_) || (eye[along_] > max_ && to[along_] > max_);
    const bool between = (eye[across] - wall[across]) * (to[across] - wall[across]) < 0;
    object().need<MeshRenderer>().setEnabled(beside || !between);
  }

 private:
  static constexpr int kEvery = 10;
  int along_ = 0, frames_ = kEvery;  // at once, before anybody sees it
  float min_ = 0, max_ = 0;
};

// What the line from the camera to the character hits first. All things ask, and it is looked up once a
// frame.
class Sight {
 public:
  const Object* blockedBy() {
    if (std::exchange(frame_, loop().frames()) != loop().frames()) look();
    return thing_.get();
  }

 private:
  void look() {
    thing_ = nullptr;
    const CameraPlayer* const rig = CameraPlayer::gI();
    if (!rig || !rig->target) return;
    const Vec3 eye = rig->object().position(), way = rig->target->position() - eye;
    if (const auto hit = rayCast({eye, normalized(way)}, glm::length(way))) thing_ = hit->object;
  }
  int64_t frame_ = -1;
  Ref<Object> thing_;
};

// A thing that lets the character shine through.
class AutoTransparent : public Behaviour {
 public:
  void started() override {
    auto& mesh = object().need<MeshRenderer>();
    solid_ = mesh.sharedMaterials().front();
    clear_ = std::make_shared<Material>("Transparent/Diffuse");
    clear_->set("_MainTex", solid_->texture());
    clear_->set("_Color", Color{1, 1, 1, 0.4f});
    if (!object().get<Collider>()) object().add<MeshCollider>();
  }

  void frame() override {
    const bool clear = single<Sight>().blockedBy() == &object();
    if (clear == isClear_) return;
    isClear_ = clear;
    object().need<MeshRenderer>().setMaterial(clear ? clear_ : solid_);
  }

 private:
  MaterialPtr solid_, clear_;
  bool isClear_ = false;
};

const Registered<AutoHideWall> registeredWall("AutoHideWall", {});
const Registered<AutoTransparent> registeredThing("AutoTransparent", {});

}  // namespace
