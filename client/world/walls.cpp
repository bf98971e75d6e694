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
#include "engine/render/SpriteRenderer.h"
#include "engine/render/WorldText.h"
#include "engine/templates/Reader.h"

using namespace engine;

static constexpr float kFace = 22;  // what is lower hides nobody's

namespace {

// Where a window shows somebody, one looks straight ahead.
bool showsFigure(const CameraPlayer& rig) {
  return rig.currentType == CameraPlayer::Type_Profile || rig.currentType == CameraPlayer::Type_ShopModCar;
}

// All that stands between the camera and the character's head or body. Every thing asks, and it is looked up
// once a frame.
class Sight {
 public:
  static const Sight& now() {
    Sight& sight = single<Sight>();
    if (std::exchange(sight.frame_, loop().frames()) != loop().frames()) sight.look();
    return sight;
  }

  // How much of a thing is seen: the more of them hide somebody, the less of each. Far before him, or as
  // large as a house, it would lie over much of the picture.
  float opacity(const Object& thing) const {
    constexpr float kThrough = 0.72f;  // a crown is several balls, one behind the other
    if (isAmong(farBefore_, thing)) return 0;
    if (!isAmong(things_, thing)) return 1;
    return 1 - std::pow(kThrough, 1 / float(things_.size()));
  }

  bool isElsewhere() const { return isElsewhere_; }  // the camera, than a frame ago

 private:
  void look() {
    constexpr float kHair = 5, kBody = 14, kFeet = 24, kHalfWide = 5;  // from the middle of the head
    constexpr float kJump = 40;
    things_.clear();
    farBefore_.clear();
    const CameraPlayer* const rig = CameraPlayer::gI();
    const Vec3 eye = rig ? rig->object().position() : Vec3(0);
    isElsewhere_ = glm::distance(std::exchange(eye_, eye), eye) > kJump;
    if (!rig || !rig->target) return;
    if (!showsFigure(*rig) && rig->target != rig->whatToFollow()) return;  // furniture that is moved
    const Vec3 head = rig->target->position(), beside = rig->object().right() * kHalfWide;
    constexpr int kPosts = 3;  // to each side: no post of a lamp passes between two rays
    for (int i = -kPosts; i <= kPosts; ++i) lookAt(eye, head + beside * (float(i) / kPosts));
    for (const float up : {kHair, -kBody, -kFeet}) lookAt(eye, head + kUp * up);
  }

  using Things = std::vector<Ref<Object>>;
  static bool isAmong(const Things& things, const Object& thing) {
    return std::ranges::count(things, &thing, &Ref<Object>::get) > 0;
  }
  void lookAt(Vec3 eye, Vec3 to);

  int64_t frame_ = -1;
  Vec3 eye_{0};
  bool isElsewhere_ = false;
  Things things_, farBefore_;
};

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
    if (++frames_ < kEvery && !Sight::now().isElsewhere()) return;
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

// A thing that lets the character shine through, and is gone right before the camera. One without a mesh of
// its own is a house: all that lies below it goes and comes together.
class AutoTransparent : public Behaviour {
 public:
  bool isLow = false;
  Ref<Object> whole;  // of which it is a part
  // What is low hides only those whom a window shows.
  bool canHide() const {
    const CameraPlayer* const rig = isLow ? CameraPlayer::gI() : nullptr;
    return !isLow || (rig && showsFigure(*rig));
  }

  bool isHouse() const { return !object().get<MeshRenderer>(); }
  std::vector<MeshRenderer*> parts() const {
    if (auto* const mesh = object().get<MeshRenderer>()) return {mesh};
    return object().getBelow<MeshRenderer>();
  }

  void started() override {
    for (MeshRenderer* each : parts())
      if (!each->object().get<Collider>()) each->object().add<MeshCollider>();
  }

  void becameDisabled() override {
    isKnown_ = false;
    if (!isHouse()) show(1);  // the parts of a house may be about to go with it
  }

  void frame() override {
    constexpr float kFade = 0.2f;
    const bool isNew = !std::exchange(isKnown_, true) || Sight::now().isElsewhere();
    const auto* const mesh = object().get<MeshRenderer>();
    isNear_ = mesh && canHide() && isNear(mesh->bounds());  // beside a house one stands as in a street
    lookThrough(isNew);
    const float step = isNew ? 1 : loop().frameSeconds() / kFade;
    show(std::min(std::clamp(isNear_ ? 0.f : 1.f, opacity_ - step, opacity_ + step), through_));
  }

 private:
  // Or before whom a window shows. There the camera glides, and what stays doesn't go meanwhile.
  bool isNear(const Bounds& bounds) const {
    constexpr float kGone = 75, kBack = 10, kBeforeFigure = 0.9f;
    const CameraPlayer* const rig = CameraPlayer::gI();
    if (!rig || rig->isSeftfie) return false;
    const bool isFigure = rig->target && rig->currentType == CameraPlayer::Type_Profile;
    const Vec3 eye = isFigure ? rig->backFrom() : rig->object().position();
    const float gone = isFigure ? kBeforeFigure * glm::distance(eye, rig->target->position()) : kGone;
    return glm::distance(eye, glm::clamp(eye, bounds.min, bounds.max)) < gone + (isNear_ ? kBack : 0);
  }

  // It gives way at once. If it came back as soon, it would flicker while somebody walks past.
  void lookThrough(bool isNew) {
    constexpr double kRest = 0.4;
    const float now = Sight::now().opacity(object());
    if (now > through_ && !isNew && loop().seconds() - hid_ < kRest) return;
    through_ = now;
    hid_ = loop().seconds();
  }

  // What comes to a house later, as an awning, is seen as much as the house.
  void show(float opacity) {
    if (opacity == opacity_ && (opacity == 1 || !isHouse())) return;
    opacity_ = opacity;
    for (MeshRenderer* each : parts()) {
      auto known = std::ranges::find(faded_, each, [](const Faded& part) { return part.mesh.get(); });
      if (known == faded_.end()) known = faded_.insert(known, {*each, each->sharedMaterial()});
      if (std::exchange(known->opacity, opacity) != opacity) show(*each, known->solid, opacity);
    }
    for (WorldText* each : object().getBelow<WorldText>()) each->setEnabled(opacity == 1);
    if (opacity == 1) faded_.clear();
  }

  void show(MeshRenderer& mesh, const MaterialPtr& solid, float opacity) const {
    const bool isSeen = opacity > 0;
    if (mesh.enabled() != isSeen) {
      mesh.setEnabled(isSeen);
      showSpots();
    }
    if (opacity == 1) return mesh.setMaterial(solid);
    const auto clear = std::make_shared<Material>(*solid);
    clear->set("_Faded", 1 - opacity);
    mesh.setMaterial(clear);
  }

  // The dark ones on the ground below it: without the thing, they would be stains.
  void showSpots() const {
    if (!whole) return;
    const auto parts = whole->getBelow<MeshRenderer>(false);
    const bool isSeen = std::ranges::any_of(parts, &MeshRenderer::enabled);
    for (const auto& each : whole->children())
      if (auto* const spot = each->get<SpriteRenderer>(); spot && spot->lies) spot->setEnabled(isSeen);
  }

  struct Faded {
    Ref<MeshRenderer> mesh;
    MaterialPtr solid;
    float opacity = 1;
  };
  std::vector<Faded> faded_;
  float opacity_ = 1, through_ = 1;
  double hid_ = 0;  // when it was in the way as much as it shows
  bool isNear_ = false, isKnown_ = false;
};

// What it goes and comes with: itself, or the house that it belongs to.
const AutoTransparent* wholeOf(const Object& part) {
  if (const auto* const itself = part.get<AutoTransparent>()) return itself;
  for (const Object* each = part.parent(); each; each = each->parent())
    if (const auto* const house = each->get<AutoTransparent>(); house && house->isHouse()) return house;
  return nullptr;
}

void Sight::lookAt(Vec3 eye, Vec3 to) {
  constexpr int kMost = 24;
  constexpr float kOn = 0.1f;    // into the thing, which the next ray doesn't meet again
  constexpr float kFar = 0.75f;  // of the way to him
  constexpr float kBeside = 5;   // what is as near to him isn't before him
  const float distance = glm::distance(eye, to);
  const Vec3 way = normalized(to - eye);
  const Vec3 end = to - way * kBeside;
  Vec3 from = eye;
  for (int i = 0; i < kMost; ++i) {
    const auto hit = rayCast({from, way}, glm::distance(from, end));
    if (!hit) return;
    const auto* const mesh = hit->object->get<MeshRenderer>();
    const AutoTransparent* const thing = mesh ? wholeOf(*hit->object) : nullptr;
    const bool liesOverMuch = glm::distance(eye, hit->point) < kFar * distance || (thing && thing->isHouse());
    Things& things = liesOverMuch ? farBefore_ : things_;
    // The boxes of trees are larger than what one sees of them.
    if (thing && thing->canHide() && !isAmong(things, thing->object()) && touches({eye, way}, *mesh))
      things.push_back(thing->object());
    from = hit->point + way * kOn;
  }
}

const Registered<AutoHideWall> registeredWall("AutoHideWall", {});
const Registered<AutoTransparent> registeredThing("AutoTransparent", {});

}  // namespace

void giveWay(Object& thing, bool does) {
  for (MeshRenderer* each : thing.getBelow<MeshRenderer>()) {
    auto* const before = each->object().get<AutoTransparent>();
    if (before && !does) before->remove();
    if (!does || wholeOf(each->object()) || !each->mesh()) continue;
    auto& part = each->object().add<AutoTransparent>();
    part.isLow = each->bounds().max.y - thing.position().y <= kFace;
    part.whole = thing;
  }
}

bool hasGivenWay(const Object& thing, Vec3 point) {
  const AutoTransparent* const whole = wholeOf(thing);
  const Object& all = whole && whole->isHouse() ? whole->object() : thing;
  float seen = kUnlimited, gone = kUnlimited;
  for (const AutoTransparent* each : all.getBelow<AutoTransparent>(false))
    for (const MeshRenderer* mesh : each->parts()) {
      const Bounds box = mesh->bounds();
      float& nearest = mesh->enabled() ? seen : gone;
      nearest = std::min(nearest, glm::distance(point, glm::clamp(point, box.min, box.max)));
    }
  return gone < seen;
}
