// Water that shows what stands around it. It lies flat on its object.
#include "client/shell/Main.h"
#include "engine/core/Object.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Window.h"
#include "engine/templates/Reader.h"

using namespace engine;

namespace {

class ReflectionCam : public Behaviour {
 public:
  float part = 0.25f;  // of the screen's width and height: waves hide the rest

  void started() override {
    mirror_ = Object::make("ReflectionCamera", &object()).add<Camera>();
    mirror_->setEnabled(false);
    mirror_->shadows = false;
    mirror_->shownBy = Main::gI().camera;
  }

  // The poses of this frame are final, and it is drawn before the main camera.
  void late() override {
    const Camera& main = *Main::gI().camera;
    auto* const water = object().get<Renderer>();
    const bool isSeen = water && main.sees(water->bounds());
    isDrawn_ = isSeen && !isDrawn_;  // every second time: waves hide that too
    if (!isDrawn_) return;
    fitScreen();
    follow(main);
    mirror_->shownPart = partWith(water->bounds());
    mirror_->drawOnce();
    for (const MaterialPtr& each : water->sharedMaterials()) {
      if (!each || !each->has("_ReflectionTex")) continue;
      each->set("_ReflectionTex", mirror_->target);
      each->set("_ProjMatrix", toPicture(main));
    }
  }

 private:
  void fitScreen() {
    const int width = std::max(int(float(window().width()) * part), 1),
              height = std::max(int(float(window().height()) * part), 1);
    const TexturePtr& now = mirror_->target;
    if (!now || now->width() != width || now->height() != height) mirror_->target = newTarget(width, height);
  }

  Vec3 mirrored(Vec3 way) const { return way - 2 * glm::dot(way, object().up()) * object().up(); }

  void follow(const Camera& main) {
    mirror_->fieldOfView = main.fieldOfView;
    mirror_->keepsWidth = main.keepsWidth;
    mirror_->lift = main.lift;
    mirror_->near = main.near;
    mirror_->far = main.far;
    mirror_->layers = main.layers & ~(1u << object().layer);  // not the water itself
    Object &eye = mirror_->object(), &from = main.object();
    const Vec3 middle = object().position();
    eye.setPosition(middle + mirrored(from.position() - middle));
    eye.setRotation(lookRotation(mirrored(from.forward()), mirrored(from.up())));
  }

  // Where on the mirrored picture the water is, with room for waves.
  Vec4 partWith(const Bounds& water) const {
    constexpr float kWaves = 0.02f;
    const Vec2 size(mirror_->target->width(), mirror_->target->height());
    Vec2 from(1), to(0);
    for (const float x : {water.min.x, water.max.x}) {
      for (const float z : {water.min.z, water.max.z}) {
        const Vec3 corner = mirror_->toScreen({x, water.max.y, z});
        if (corner.z < mirror_->near) return {0, 0, 1, 1};
        from = glm::min(from, Vec2(corner) / size - kWaves);
        to = glm::max(to, Vec2(corner) / size + kWaves);
      }
    }
    return {from, to - from};
  }

  // Where on the main picture a point of the water is, in 0..1.
  Mat4 toPicture(const Camera& main) const {
    const Mat4 half = glm::translate(Mat4(1), Vec3(0.5f)) * glm::scale(Mat4(1), Vec3(0.5f));
    const Mat4& world = object().world();
    const Vec3 scale(glm::length(Vec3(world[0])), glm::length(Vec3(world[1])), glm::length(Vec3(world[2])));
    return half * main.projection() * main.worldToCamera() * world * glm::scale(Mat4(1), 1.f / scale);
  }

  Ref<Camera> mirror_;
  bool isDrawn_ = false;  // with this frame
};

const Registered<ReflectionCam> registered("ReflectionCam", {field("part", &ReflectionCam::part)});

}  // namespace
