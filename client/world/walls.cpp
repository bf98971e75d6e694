// Walls and things that would hide the own character.
#include <algorithm>
#include <cmath>
#include <vector>

#include "client/world/CameraPlayer.h"
#include "client/world/giveWay.h"
#include "engine/core/Loop.h"
#include "engine/core/Singles.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/templates/Reader.h"

using namespace engine;

static constexpr float kFace = 22;  // what is lower hides nobody's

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

// All that stands between the camera and the character's head or body. Every thing asks, and it is looked up
// once a frame.
class Sight {
 public:
  // How much of a thing is seen: the more of them hide somebody, the less of each. Far before him it would
  // lie over much of the picture.
  float opacity(const Object& thing) {
    constexpr float kThrough = 0.72f;  // a crown is several balls, one behind the other
    if (std::exchange(frame_, loop().frames()) != loop().frames()) look();
    if (isAmong(farBefore_, thing)) return 0;
    if (!isAmong(things_, thing)) return 1;
    return 1 - std::pow(kThrough, 1 / float(things_.size()));
  }

 private:
  void look() {
    constexpr float kBody = 14, kFeet = 24, kHalfWide = 5;  // below the head, and beside its middle
    things_.clear();
    farBefore_.clear();
    const CameraPlayer* const rig = CameraPlayer::gI();
    if (!rig || !rig->target) return;
    const Vec3 head = rig->target->position(), beside = rig->object().right() * kHalfWide;
    for (const Vec3& to : {head, head - beside, head + beside, head - kUp * kBody, head - kUp * kFeet})
      lookAt(rig->object().position(), to);
  }

  using Things = std::vector<Ref<Object>>;
  static bool isAmong(const Things& things, const Object& thing) {
    return std::ranges::count(things, &thing, &Ref<Object>::get) > 0;
  }
  void lookAt(Vec3 eye, Vec3 to);

  int64_t frame_ = -1;
  Things things_, farBefore_;
};

// Right before the camera it would take up much of the picture.
float opacityAt(const Bounds& bounds) {
  constexpr float kGone = 40, kWhole = 80;
  const CameraPlayer* const rig = CameraPlayer::gI();
  if (!rig || rig->isSeftfie) return 1;
  const Vec3 eye = rig->object().position();
  const float away = glm::distance(eye, glm::clamp(eye, bounds.min, bounds.max));
  return std::clamp((away - kGone) / (kWhole - kGone), 0.f, 1.f);
}

// A thing that lets the character shine through.
class AutoTransparent : public Behaviour {
 public:
  void started() override {
    solid_ = object().need<MeshRenderer>().sharedMaterials().front();
    clear_ = std::make_shared<Material>("Transparent/OneSided");
    clear_->set("_MainTex", solid_->texture());
    if (!object().get<Collider>()) object().add<MeshCollider>();
  }

  void becameDisabled() override {
    auto* const mesh = object().get<MeshRenderer>();
    if (mesh && std::exchange(opacity_, 1.f) < 1) show(*mesh);
  }

  void frame() override {
    const Vec3 kNight{0.45f, 0.5f, 0.76f};
    auto& mesh = object().need<MeshRenderer>();
    const float opacity = std::min(single<Sight>().opacity(object()), opacityAt(mesh.bounds()));
    if (opacity < 1) clear_->set("_Color", Color(glm::mix(Vec3(1), kNight, surroundings().night), opacity));
    if (opacity != std::exchange(opacity_, opacity)) show(mesh);
  }

 private:
  void show(MeshRenderer& mesh) const {
    mesh.setMaterial(opacity_ < 1 ? clear_ : solid_);
    mesh.setEnabled(opacity_ > 0);  // taps then mean what is seen behind it
  }

  MaterialPtr solid_, clear_;
  float opacity_ = 1;
};

void Sight::lookAt(Vec3 eye, Vec3 to) {
  constexpr int kMost = 8;
  constexpr float kOn = 0.1f;    // into the thing, which the next ray doesn't meet again
  constexpr float kFar = 0.75f;  // of the way to him
  const float distance = glm::distance(eye, to);
  const Vec3 way = normalized(to - eye);
  Vec3 from = eye;
  for (int i = 0; i < kMost; ++i) {
    const auto hit = rayCast({from, way}, glm::distance(from, to));
    if (!hit) return;
    Things& things = glm::distance(eye, hit->point) < kFar * distance ? farBefore_ : things_;
    if (hit->object->get<AutoTransparent>() && !isAmong(things, *hit->object)) things.push_back(hit->object);
    from = hit->point + way * kOn;
  }
}

const Registered<AutoHideWall> registeredWall("AutoHideWall", {});
const Registered<AutoTransparent> registeredThing("AutoTransparent", {});

}  // namespace

void giveWay(Object& thing, bool does) {
  for (MeshRenderer* each : thing.getBelow<MeshRenderer>()) {
    auto* const before = each->object().get<AutoTransparent>();
    const bool isTall = each->mesh() && each->bounds().max.y - thing.position().y > kFace;
    if (before && !does) before->remove();
    if (!before && does && isTall) each->object().add<AutoTransparent>();
  }
}
