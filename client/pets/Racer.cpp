/*
 * Moves a racer along its way in physics steps and plays its script. ready sends it to the line;
 * after that runScript begins the steps in turn and update covers the ground. Place, speed and
 * time are kept apart from the model, so the run goes the same without one.
 */
#include "client/pets/Racer.h"

#include <limits>

#include "client/base/MyMath.h"
#include "client/base/amounts.h"
#include "client/data/AssetManager.h"
#include "client/pets/Pet.h"
#include "engine/core/Loop.h"

using namespace engine;

RaceWay::RaceWay(Vec3 from, Vec3 to, float sideways)
    : from_(from), to_(to), length_(glm::distance(from, to)) {
  // The curve passes through the middle point.
  const Vec3 way = normalized(to - from), right{way.z, 0, -way.x};
  // From (0,0,0) to (10,0,0) with 2 sideways, the middle is (5,0,-2) and the control point
  // (5,0,-4); halfway the curve is at (5,0,-2) again.
  const Vec3 middle = (from + to) / 2.f + right * sideways;
  control_ = middle * 2.f - (from + to) / 2.f;
}

Vec3 RaceWay::place() const {
  // A way without length counts as covered, which avoids dividing by zero.
  const float share = length_ > 0 ? covered_ / length_ : 1;
  return glm::mix(glm::mix(from_, control_, share), glm::mix(control_, to_, share), share);
}

Racer::Racer() = default;
Racer::Racer(Racer&&) noexcept = default;
Racer& Racer::operator=(Racer&&) noexcept = default;
Racer::~Racer() = default;

void Racer::hide() {
  // The effect hangs on the pet's model, so it goes first.
  if (effect_) effect_->destroy();
  pet_.reset();
}

void Racer::clear() {
  hide();
  v_ = timeAction_ = 0;
}

void Racer::ready() {
  clear();
  pet_ = std::make_unique<Pet>(0, IDpet);
  pet_->IDinfo = IDinfo;
  pet_->name = name;
  pet_->IDtexture = IDtexture;
  pet_->IDParticle = IDParticle;
  pet_->size = size;
  pet_->position = posRepair;
  // begin starts from place(), so this puts the racer where it appears.
  way_ = RaceWay(posRepair, posRepair, 0);
  begin({vStart, Pet::MOVE, 0, 0, posStart, 0});
}

void Racer::begin(const Step& step) {
  way_ = RaceWay(place(), step.v != 0 ? step.posStart : place(), step.v != 0 ? step.vCurse : 0);
  v_ = std::max(step.v, 0.f);
  // A moving step without a time lasts until it arrives; one on the spot without a time is over at
  // once.
  timeAction_ = step.timeAction > 0 || v_ == 0 ? step.timeAction : std::numeric_limits<float>::infinity();
  if (!pet_) return;
  pet_->v = step.v;
  pet_->playAction(step.action);
  setEffect(step.IDparticle);
}

void Racer::setEffect(int16_t id) {
  if (effect_) effect_->destroy();
  if (id == 0 || !pet_ || !pet_->gameObj) return;
  if (const TemplatePtr model = AssetManager::gI().GetAsset(AssetKind::Scene, id, true)->GetAsset())
    effect_ = instantiate(*model, pet_->gameObj.get());
}

void Racer::rest() {
  v_ = 0;
  if (pet_) pet_->playAction(pet_->standAction);
}

void Racer::update() {
  const Vec3 before = place();
  way_.advance(v_);
  timeAction_ = std::max(timeAction_ - kStepSeconds, 0.f);
  // Arriving ends the step even if time is left.
  if (v_ != 0 && way_.left() <= 0) {
    v_ = timeAction_ = 0;
    if (listScriptInfo.empty()) rest();
  }
  if (pet_) showPet(before);
}

void Racer::showPet(Vec3 before) {
  if (!pet_->gameObj) {
    pet_->position = place();
    pet_->loadModel();
    if (pet_->gameObj && moneyBet > 0) pet_->loadName(amountInFull(moneyBet));
    return;
  }
  pet_->setPosition(place());
  if (const Vec3 way = place() - before; way != Vec3(0)) pet_->setAngle(MyMath::Angle(way));
  pet_->updateAction();
}

// The next step begins when the one before has lasted long enough, or is nearly there.
void Racer::runScript() {
  // At a speed of 1.5 the next step begins with less than 3 units to go, so the racer does not
  // halt in between.
  const bool isOver = timeAction_ <= 0 || (v_ != 0 && way_.left() < 2 * v_);
  if (isOver && !listScriptInfo.empty()) {
    begin(listScriptInfo.front());
    listScriptInfo.pop_front();
  } else if (isOver && v_ != 0 && timeAction_ <= 0) {
    // Its time ran out on the way with no step left, so it stops where it is.
    rest();
  } else if (isOver && stands()) {
    setEffect(0);
  }
}
