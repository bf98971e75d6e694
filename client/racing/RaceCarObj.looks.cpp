// What one sees and hears of a car of a race while it drives.
#include "client/racing/RaceCarObj.h"

#include <algorithm>
#include <cmath>

#include "client/base/layers.h"
#include "client/characters/Mirel.h"
#include "client/shell/StoredSettings.h"
#include "engine/animation/Animator.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Loop.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Particles.h"
#include "engine/render/Trail.h"
#include "engine/templates/Template.h"

using namespace engine;

// isMe and rank must be set before this runs, since they are read only here for the map. The
// camera is switched on for the own car alone; for the others miniMap_ stays null.
void RaceCarObj::started() {
  constexpr int kSize = 256;
  constexpr float kHigher = 12;  // than the one before: each dot has its whole edge where several meet
  Object* const map = instantiate("model/RaceCar/MiniCam", &object());
  if (!map) return;
  Object& icon = *map->find("CarIcon");
  icon.setLocalPosition(-kUp * (kHigher * float(rank)));
  if (!isMe) return;
  icon.find("Other")->setActive(false);
  icon.find("Own")->setActive(true);
  auto& camera = map->find("MinimapCamera")->need<Camera>();
  camera.target = miniMap_ = newTarget(kSize, kSize);
  camera.object().setActive(true);
}

// A car without a driver, or a driver without an Animator, is passed over, so callers needn't ask.
void RaceCarObj::tellDriver(const char* name, bool isOn) const {
  auto* const animator = OwnerRace && OwnerRace->gameObj ? OwnerRace->gameObj->get<Animator>() : nullptr;
  if (animator) animator->setSwitch(name, isOn);
}

void RaceCarObj::turnDriver(float way) const {
  constexpr float kNoticed = 0.1f;
  tellDriver("TurnRight", way > kNoticed);
  tellDriver("TurnLeft", way < -kNoticed);
}

// Something else than its engine has made it faster or slower.
void RaceCarObj::feelBump(float change) {
  constexpr float kHard = 4, kLong = 0.6f;
  // For 0.6 seconds after a hit, further ones are ignored, so that one collision over several
  // steps counts once. In the step where that time ends, the switches go off and a new hit may
  // start.
  if (bumpTime_ > 0) {
    bumpTime_ -= kStepSeconds;
    if (bumpTime_ > 0) return;
    tellDriver("Hit", false);
    tellDriver("HitBack", false);
  }
  if (std::abs(change) < kHard) return;
  bumpTime_ = kLong;
  tellDriver(change < 0 ? "Hit" : "HitBack", true);
  if (isMe) play(carHit);
  // The amount is told without its sign: a push from behind counts like a crash.
  if (bumped) bumped(std::abs(change));
}

// What flies out of one of its parts. Not every car has all of them.
void RaceCarObj::blow(const char* part, bool isOn) const {
  const Object* const from = object().find(part);
  for (Particles* const each : from ? from->getBelow<Particles>() : std::vector<Particles*>())
    isOn ? each->play() : each->stop();
}

void RaceCarObj::showNitro(bool isOn) {
  // useNitro() calls this each step. The particles are looked up and switched only when the state
  // changes.
  if (std::exchange(isFlaming_, isOn) != isOn) blow("nitro", isOn);
}

void RaceCarObj::showSpeed(bool isFast) {
  if (std::exchange(isFast_, isFast) == isFast) return;
  for (const char* const wheel : {"dust1", "dust2"}) blow(wheel, isFast);
}

void RaceCarObj::play(const SoundPtr& sound) const {
  constexpr float kMost = 100;
  // The car has one source for all its sounds, which make() has seen to. The volume is read at
  // each start, so a changed setting is heard from the next sound on.
  auto& source = object().need<SoundSource>();
  source.setSound(sound);
  source.setVolume(float(StoredSettings::gI().sfx) / kMost);
  source.play();
}

void RaceCarObj::skid(bool isOn) const {
  for (const auto& each : {skid1, skid2})
    if (each) each->need<Trail>().emitting = isOn;
}

void RaceCarObj::tilt() const {
  constexpr float kPart = 0.05f, kBack = -0.1f;
  if (!body) return;
  const Quat leaning = fromEuler({pitch_, 0, acc_ < kBack ? -roll_ : roll_});
  // Each step goes 5 percent of the way that is left, so the body leans in softly: of 5 degrees,
  // about 0.25 come in the first step.
  body->setLocalRotation(lerpUnclamped(body->localRotation(), leaning, kPart));
}

void RaceCarObj::turnWheels() {
  constexpr float kRoll = 14, kSteer = 45, kPart = 0.1f;
  // The angle is kept below a full turn, because a sum that grew through a long race would lose
  // precision.
  wheelRota_ = std::fmod(wheelRota_ + vLocal_.z * kRoll, 360.f);
  wheelAngle_ = lerpAngle(wheelAngle_, steer_ * kSteer, kPart);
  for (size_t i = 0; i < wheels.size(); ++i)
    if (wheels[i]) wheels[i]->setLocalEuler({wheelRota_, i < 2 ? wheelAngle_ : 0, 0});
}

void RaceCarObj::clearView(const Object& eye, const RaceCarObj& own) {
  constexpr float kNear = 0.58f, kBefore = 0.8f, kAngle = 0.985f, kBack = 1.1f, kSeconds = 0.2f;
  const Vec3 toThis = object().position() - eye.position(), toOwn = own.object().position() - eye.position();
  const bool coversOwn = glm::dot(normalized(toThis), normalized(toOwn)) > kAngle;
  // This compares depths along the view: 0.5 is half as far as the own car. Behind the eye it is
  // negative, which counts as in the way too.
  const float part = glm::dot(toThis, eye.forward()) / glm::dot(toOwn, eye.forward());
  // Once it fades, the limit is a tenth higher, 0.88 instead of 0.8, so that a car near the limit
  // doesn't flicker.
  const bool isInWay = part < (coversOwn ? kBefore : kNear) * (faded_ > 0 ? kBack : 1);
  // It takes 0.2 seconds from seen to unseen, provided this is called once each physics step.
  fade(std::clamp(faded_ + (isInWay ? 1.f : -1.f) * kStepSeconds / kSeconds, 0.f, 1.f));
}

void RaceCarObj::fade(float part) {
  if (std::exchange(faded_, part) == part) return;
  for (Renderer* const each : object().getBelow<Renderer>()) {
    // The dot on the map stays visible while its car fades.
    if (each->object().layer == layers::MapIcon) continue;
    for (size_t i = 0; i < each->sharedMaterials().size(); ++i) each->material(i)->set("_Faded", part);
  }
  // The name is back only when the car is wholly opaque again.
  if (OwnerRace) OwnerRace->tag.showName(part == 0);
}

void RaceCarObj::castShadow() const {
  constexpr float kAbove = 10, kDeep = 300, kOver = 2;
  constexpr uint32_t kGround = layerMask(layers::Ground);
  if (!shadow) return;
  // The ray goes straight down in the world, not along the car's own axis, so the shadow stays
  // below a car that tilts.
  const auto ground = rayCast({object().position() + kUp * kAbove, -kUp}, kDeep, kGround);
  shadow->setActive(ground.has_value());
  if (!ground) return;
  shadow->setPosition(ground->point + kUp * kOver);
  shadow->setEuler({0, object().euler().y, 0});
  // This comes after the angles, which would otherwise wipe out the slope.
  shadow->setUp(ground->normal);
}
