// What would hide somebody gives way. Each kind of thing is a class with one rule, and all that is below one
// goes and comes back with it.
#include <algorithm>
#include <cmath>
#include <vector>

#include "client/world/CameraPlayer.h"
#include "client/world/giveWay.h"
#include "engine/core/Loop.h"
#include "engine/core/Singles.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/WorldText.h"
#include "engine/templates/Reader.h"

using namespace engine;

namespace {

// From where the camera looks at whom, found out once a frame.
struct Look {
  static const Look& now() {
    Look& look = single<Look>();
    if (std::exchange(look.frame_, loop().frames()) != loop().frames()) look.find();
    return look;
  }

  bool isAtAll = false, isAtSomebody = false;  // furniture that is moved is nobody
  bool isElsewhere = false;                    // than a frame ago
  Vec3 eye{0}, rest{0};                        // before a window it glides to where it rests
  Vec3 head{0};
  float far = 0;             // from the eye to the head
  std::vector<Vec3> body;    // points of him
  std::vector<Ray> picture;  // all over it
  bool isOn(const Object& ride) const { return target_ && target_->isBelow(ride); }

 private:
  void find() {
    constexpr float kJump = 40, kHalfWide = 5;
    constexpr Vec2 kCells{8, 6};
    body.clear();
    picture.clear();
    const CameraPlayer* const rig = CameraPlayer::gI();
    isAtAll = rig && rig->target;
    if (!isAtAll) return;
    const bool isWindow = rig->currentType == CameraPlayer::Type_Profile;
    isAtSomebody = isWindow || rig->target == rig->whatToFollow();
    const Vec3 before = std::exchange(eye, rig->object().position());
    isElsewhere = glm::distance(before, eye) > kJump;
    rest = isWindow ? rig->backFrom() : eye;
    target_ = rig->target;
    head = target_->position();
    far = glm::distance(eye, head);
    // So close to each other that no post of a lamp and no board of a bench passes between them.
    for (const auto& [up, count] : {std::pair(5, 1), {0, 7}, {-5, 3}, {-10, 3}, {-15, 3}, {-20, 1}, {-24, 1}})
      for (int i = 0; i < count; ++i) {
        const float aside = count > 1 ? 2 * float(i) / float(count - 1) - 1 : 0;
        body.push_back(head + kUp * float(up) + rig->object().right() * (aside * kHalfWide));
      }
    const Camera& camera = rig->object().need<Camera>();
    const Vec4 area = camera.pixels();
    for (float y = 0.5f; y < kCells.y; ++y)
      for (float x = 0.5f; x < kCells.x; ++x)
        picture.push_back(camera.ray(Vec2(area) + Vec2(area.z, area.w) * Vec2(x, y) / kCells));
  }

  Ref<Object> target_;
  int64_t frame_ = -1;
};

using Meshes = std::vector<MeshRenderer*>;

float distanceTo(const Meshes& meshes, const Ray& ray) {
  float nearest = kUnlimited;
  for (const MeshRenderer* each : meshes) nearest = std::min(nearest, engine::distanceTo(*each, ray));
  return nearest;
}

// Where on the way from the eye to him they hide some of him. 1: they don't.
float placeBefore(const Meshes& meshes, const Look& look) {
  constexpr float kBeside = 5, kPart = 1 / 12.f;  // what is as near to him isn't before him
  float nearest = 1;
  for (const Vec3& point : look.body) {
    const Vec3 way = point - look.eye;
    const float far = glm::length(way), place = distanceTo(meshes, {look.eye, way / far}) / far;
    if (place < 1 - std::min(kBeside / far, kPart)) nearest = std::min(nearest, place);
  }
  return nearest;
}

class GivesWay : public Behaviour {
 public:
  void becameDisabled() override { isKnown_ = false; }

  // Whoever has got off is seen again. Its own parts go with it.
  void destroyed() override {
    for (Part& each : parts_)
      if (each.seen && !each.seen->object().isBelow(object())) each.opacity = 1, each.show();
  }

  void late() override {
    const Look& look = Look::now();
    if (look.isAtAll) show(opacity(look, !std::exchange(isKnown_, true) || look.isElsewhere));
  }

  // What comes later, as an awning, is seen as much as the rest.
  void show(float opacity) {
    if (opacity < 1)
      for (Renderer* each : object().getBelow<Renderer>())
        if (each->enabled() && std::ranges::find(parts_, each, &Part::get) == parts_.end())
          parts_.push_back({*each});
    for (Part& each : parts_) {
      const float own = each.seen && each.seen->object().isBelow(object()) ? opacity : 1;  // he may get up
      if (std::exchange(each.opacity, own) != own && each.seen) each.show();
    }
    std::erase_if(parts_, [](const Part& each) { return each.opacity == 1; });
  }

 protected:
  // How much of it is seen. What is new, or seen from elsewhere, takes no time for it.
  virtual float opacity(const Look& look, bool isNew) = 0;

  // It gives way at once. If it came back as soon, it would flicker while somebody walks past.
  float rested(float wanted, bool isNew) {
    constexpr double kRest = 0.4;
    if (wanted > rested_ && !isNew && loop().seconds() - hid_ < kRest) return rested_;
    hid_ = loop().seconds();
    return rested_ = wanted;
  }

 private:
  struct Part {
    Ref<Renderer> seen;
    float opacity = 1;
    std::vector<MaterialPtr> solid{};  // its own looks, once it was faint

    Renderer* get() const { return seen.get(); }
    void show() {
      const bool isText = dynamic_cast<const WorldText*>(get());
      seen->setEnabled(opacity == 1 || (opacity > 0 && !isText));
      if (opacity == 0 || isText || (opacity == 1 && solid.empty())) return;
      if (solid.empty()) solid = seen->sharedMaterials();
      std::vector<MaterialPtr> looks = solid;
      for (MaterialPtr& each : looks)
        if (opacity < 1 && each) (each = std::make_shared<Material>(*each))->set("_Faded", 1 - opacity);
      seen->setMaterials(looks);
    }
  };
  std::vector<Part> parts_;
  float rested_ = 1;
  double hid_ = 0;  // when it was in the way as much as it shows
  bool isKnown_ = false;
};

// A wall, and each thing in or at one: gone while that is between the camera and whom it looks at. Rooms are
// rectangles, so no wall needs its ends.
class AutoHideWall : public GivesWay {
 public:
  float behind = 0;  // the thing, so far away, is the wall

 private:
  float opacity(const Look& look, bool /*isNew*/) override {
    const Vec3 front = this->front(), wall = object().position() - front * behind;
    return glm::dot(look.eye - wall, front) * glm::dot(look.head - wall, front) < 0 ? 0 : 1;
  }

  // A wall may also run along its own z. What stands at one is as deep as it is wide.
  Vec3 front() const {
    const auto* const seen = behind == 0 ? object().get<MeshRenderer>() : nullptr;
    const Vec3 size = seen && seen->mesh() ? seen->mesh()->bounds.size() * object().worldScale() : Vec3(0);
    return size.z > 2 * size.x ? object().right() : object().forward();
  }
};

// Gone while it hides some of him, or covers a tenth of the picture from much nearer than he is. Beside him,
// as at its door, it stays.
class AutoHideHouse : public GivesWay {
  float opacity(const Look& look, bool isNew) override {
    constexpr float kMuchNearer = 0.6f;
    const Meshes walls = object().getBelow<MeshRenderer>(false);
    const auto covers = [&](const Ray& ray) { return distanceTo(walls, ray) < kMuchNearer * look.far; };
    const int part = isGone_ && !isNew ? 20 : 10;  // it comes back once it is well out of the way
    isGone_ = placeBefore(walls, look) < 1 ||
              part * std::ranges::count_if(look.picture, covers) >= int(look.picture.size());
    return rested(isGone_ ? 0 : 1, isNew);
  }

  bool isGone_ = false;
};

// How many things hide him. Each one says so in every frame, and learns how many there were a frame ago.
class Hiders {
 public:
  int add() {
    const int64_t frame = loop().frames();
    if (frame != frame_) before_ = frame == frame_ + 1 ? now_ : 0, now_ = 0, frame_ = frame;
    ++now_;
    return std::max(before_, 1);
  }

 private:
  int64_t frame_ = -1;
  int now_ = 0, before_ = 0;
};

// All else: faint while it hides some of him, and the fainter the more there is. Far before him, or close to
// the camera, it would lie over much of the picture, and is gone.
class AutoTransparent : public GivesWay {
  float opacity(const Look& look, bool isNew) override {
    constexpr float kFace = 22, kSteep = 0.15f, kFade = 0.2f;
    if (look.isOn(object())) return 1;
    const Meshes meshes = object().getBelow<MeshRenderer>(false);
    if (meshes.empty()) return 1;
    Bounds box = meshes.front()->bounds();
    for (const MeshRenderer* each : meshes) box.add(each->bounds());
    // Seen from above, what is lower than a face hides nobody's.
    const bool isLow =
        box.max.y < object().position().y + kFace && look.eye.y - look.head.y > kSteep * look.far;
    isNear_ = !isLow && isNear(look, box);
    const float step = isNew ? 1 : loop().frameSeconds() / kFade;
    near_ = std::clamp(isNear_ ? 0.f : 1.f, near_ - step, near_ + step);
    // As what he sits on.
    const bool isBelowHim =
        glm::clamp(look.head, box.min, box.max) == Vec3(look.head.x, box.max.y, look.head.z);
    const float place = isLow || isBelowHim || !look.isAtSomebody ? 1 : placeBefore(meshes, look);
    return std::min(near_, rested(through(place), isNew));
  }

  bool isNear(const Look& look, const Bounds& box) const {
    constexpr float kGone = 75, kBack = 10, kBeforeHim = 10;
    const float gone = std::min(kGone, glm::distance(look.rest, look.head) - kBeforeHim);
    return glm::distance(look.rest, glm::clamp(look.rest, box.min, box.max)) < gone + (isNear_ ? kBack : 0);
  }

  static float through(float place) {
    constexpr float kFar = 0.75f;
    constexpr float kThrough = 0.72f;  // a crown is several balls, one behind the other
    if (place == 1) return 1;
    const int hiders = single<Hiders>().add();
    return place < kFar ? 0 : 1 - std::pow(kThrough, 1 / float(hiders));
  }

  float near_ = 1;
  bool isNear_ = false;
};

const Registered<AutoHideWall> registeredWall("AutoHideWall", {});
const Registered<AutoHideHouse> registeredHouse("AutoHideHouse", {});
const Registered<AutoTransparent> registeredThing("AutoTransparent", {});

}  // namespace

void giveWay(Object& thing) { thing.add<AutoTransparent>(); }

void giveWayWithWall(Object& thing, float behind) { thing.add<AutoHideWall>().behind = behind; }

void stayInTheWay(Object& thing) {
  if (auto* const rule = thing.get<GivesWay>()) {
    rule->show(1);
    rule->remove();
  }
}
