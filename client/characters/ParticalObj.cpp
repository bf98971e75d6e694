/*
 * Hangs the effect of a worn part on the player's skeleton and colours it. loadParticle() is meant
 * to be called again until isLoad_ is set: make() needs the model, paint() the picture, and either
 * may not be there yet. both_ holds up to two copies with the objects they belong to, the second
 * for slots with a left and a right bone. Effects that follow a bone without turning need
 * updatePosition() after each movement.
 */
#include "client/characters/ParticalObj.h"

#include <algorithm>
#include <cstdlib>

#include "client/data/AssetManager.h"
#include "client/data/ItemPart.h"
#include "client/data/tables/IconTables.h"
#include "client/shell/StoredSettings.h"
#include "engine/render/Particles.h"

using namespace engine;

// --- Where it hangs

namespace {

// A slot with a single bone leaves the second pointer null, which make() passes over. The offset
// is local to whatever the effect hangs on.
struct Place {
  int8_t slot;
  std::array<const char*, 2> bones;
  Vec3 offset{0};
};

constexpr Place kPlaces[] = {
    {ItemPart::DAU, {"head"}},
    {ItemPart::TOC, {"head"}, {0, 3, -2}},
    {ItemPart::AO, {"spine2"}},
    {ItemPart::QUAN, {"hip"}, {0, -3, 0}},
    {ItemPart::GIAY, {"Left_foot", "Right_foot"}},
    {ItemPart::TAY, {"Left_Hand", "Right_Hand"}},
    {ItemPart::CANH, {"spine3"}, {0, 0, -6}},
    {ItemPart::DAYCHUYEN, {"neck"}, {0, -0.5f, 1}},
    {ItemPart::NHAN, {"Right_Hand"}, {0, -2, 0}},
    {ItemPart::GAY, {"joint1"}},
    {ItemPart::DOBO, {"root"}},
};

// How effects are placed (ParticalInfo::typePar).
enum { Painted, AtBone, FollowsBone, FollowsBody, FollowsRoot };

}  // namespace

Object& ParticalObj::findBone(const std::string& name, Object& parent) {
  constexpr const char* kAnyHolder = "joint1";
  // "joint1" would accept "blade_joint1", while "head" doesn't accept "head2".
  const auto fits = [&](const Object& each) {
    return &each != &parent &&
           (name == kAnyHolder ? each.name.find(name) != std::string::npos : each.name == name);
  };
  Object* const found = parent.findDeep(fits);
  return found ? *found : parent;
}

// --- Loading

void ParticalObj::loadParticle() {
  if (isLoad_ || !playerObj_) return;
  constexpr int kPlain = 2;
  const bool isSeen = StoredSettings::gI().realLevelGraphics > kPlain;
  // Where nothing is to be shown it counts as loaded, or the caller would go on trying for ever.
  if (!isSeen || info_.ID < 1 || (info_.typePar == Painted && info_.IDImg <= 0)) {
    isLoad_ = true;
    return;
  }
  // Once the model is made, further calls repeat only paint(), so no second copy appears while the
  // picture is awaited.
  if (!both_[0].parObj) make();
  isLoad_ = both_[0].parObj && (info_.typePar != Painted || paint());
}

void ParticalObj::make() {
  const TemplatePtr model = AssetManager::gI().GetAsset(AssetKind::Scene, info_.ID, true)->GetAsset();
  if (!model) return;
  isFollow_ = info_.typePar == Painted && info_.style < 0;

  const bool isOnBody = info_.typePar == FollowsBody || info_.typePar == FollowsRoot;
  const auto place = std::ranges::find(kPlaces, slot_, &Place::slot);
  // Effects of the whole body, and slots without an entry in kPlaces, get one copy without an
  // offset. A missing "root" falls back to the player's object.
  if (isOnBody || place == std::end(kPlaces)) {
    Object* const root = info_.typePar == FollowsRoot ? playerObj_->find("root") : nullptr;
    both_[0].parentObj = root ? root : playerObj_.get();
    both_[0].parObj = instantiate(*model, both_[0].parentObj.get());
    return;
  }
  for (size_t k = 0; k < both_.size(); ++k) {
    if (!place->bones[k]) continue;
    One& one = both_[k];
    one.parentObj = findBone(place->bones[k], *playerObj_);
    // A follower hangs on the player's object instead of the bone, so it doesn't inherit the
    // bone's rotation. For it, updatePosition() below replaces the offset with the bone's own
    // position.
    one.parObj = instantiate(*model, isFollow_ ? playerObj_.get() : one.parentObj.get());
    one.parObj->setLocalPosition(place->offset);
    constexpr float kTilt = 30;
    if (slot_ == ItemPart::DAYCHUYEN && info_.typePar == Painted) one.parObj->setLocalEuler({kTilt, 0, 0});
  }
  updatePosition();
}

// The picture and the colour of one that is the same for many upgrades.
bool ParticalObj::paint() {
  constexpr int8_t kTinted = 2;
  constexpr int kTrailsInWorld = 50;
  static constexpr std::array<Color, 7> kTints{
      Color(0, 0, 0, 1), Color(1, 0, 1, 1), Color(1, 0, 0, 1), Color(1, 0.92f, 0.016f, 1),
      Color(0, 1, 0, 1), Color(0, 0, 1, 1), Color(0)};
  const ImagePtr image = IconTables::getTexturePar(info_.IDImg);
  // False leaves isLoad_ unset, so the next loadParticle() asks for the picture again.
  if (!image) return false;
  for (const One& one : both_) {
    auto* const particles = one.parObj ? one.parObj->get<Particles>() : nullptr;
    if (!particles) continue;
    // The sign of style decides about following in make(), its size about the trail: -60 does
    // both, 60 only the latter.
    if (std::abs(info_.style) > kTrailsInWorld) particles->trailInWorld = true;
    Material* const material = particles->material();
    if (!material) continue;
    material->set("_MainTex", image->texture);
    if (info_.color < kTinted) continue;
    if (info_.color == kTinted) {
      material->setShader("Transparent/Diffuse");
      material->set("_Color", kTints[0]);
    }
    // Colours count from 2: 3 takes kTints[1], 8 the last one, and anything higher is held at that
    // last one. Below 2 the material keeps its own tint.
    material->set("_TintColor", kTints[std::min(size_t(info_.color - kTinted), kTints.size() - 1)]);
  }
  return true;
}

// --- Later

void ParticalObj::updatePosition() {
  if (!isFollow_) return;
  for (One& one : both_)
    if (one.parObj && one.parentObj) one.parObj->setPosition(one.parentObj->position());
}

void ParticalObj::destroyParticle() {
  for (One& one : both_)
    if (one.parObj) one.parObj->destroy();
  // Otherwise loadParticle() would return at once and never make it anew.
  isLoad_ = false;
}

void ParticalObj::showParticle(bool isShown) {
  for (One& one : both_)
    if (one.parObj) one.parObj->setActive(isShown);
}
