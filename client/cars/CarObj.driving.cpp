// How a car moves, each physics step.
#include "client/cars/CarObj.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/base/MyMath.h"
#include "client/base/layers.h"
#include "client/net/ParkService.h"
#include "client/shell/Main.h"
#include "client/ui/display/JoyStick.h"
#include "client/world/slideAlongWalls.h"
#include "engine/physics/Physics.h"

using namespace engine;

static constexpr float kTurn = 2;    // degrees a step, at the most
static constexpr float kDamper = 5;  // degrees that the body tilts
static constexpr int kReport = 10;   // steps between two places that are told

// The movement comes first, because tilt and turnWheels read the turn and speed that it sets.
// standOnGround comes last, since it corrects the height at the new position.
void CarObj::step() {
  if (!isMe)
    glide();
  else if (carWP)
    followWay();
  else
    driveByHand();
  if (isChangeCarInfo_) isChangeCarInfo_ = !carInfo_.paint(paintbody.get());
  tilt();
  turnWheels();
  standOnGround();
}

// Drops all waiting places and stops the car, so that no old glide pulls it away again. A position
// of zero or an angle of -1 leaves that part as it is.
void CarObj::SetPosition(Vec3 pos, int angle) {
  posTo_.clear();
  count_ = 0;
  velocity_ = vLocal_ = Vec3(0);
  carTurn_ = pitch_ = roll_ = vy_ = 0;
  if (pos != Vec3(0)) object().setPosition(pos);
  if (angle != -1) object().setEuler({0, float(angle), 0});
}

// --- The player's own

void CarObj::driveByHand() {
  const auto& stick = Main::gI().joyStick;
  constexpr float kAtRest = 1e-10f;
  const Vec2 pulled = stick && stick->object().active() ? stick->delta : Vec2(0);
  const bool isPulled = glm::dot(pulled, pulled) >= kAtRest;
  acc_ = isPulled ? pulled.y : 0;
  steer_ = isPulled ? pulled.x : 0;
  move();
  // Movement is remembered between two reports: a car that stops at the fourth step of ten is
  // still told at the next report.
  hasMoved_ = hasMoved_ || isMoving() || carTurn_ != 0;
  if (count_ == 0 && std::exchange(hasMoved_, false))  // the place where it stops, too
    ParkService::gI().CarMove(object().position(), object().euler().y);
  count_ = (count_ + 1) % kReport;
}

void CarObj::followWay() {
  constexpr float kThere = 1000;  // its square
  const Vec3 way = carWP->position() - object().position();
  // The remainder takes the short way round, so 350 degrees become -10. The two minus signs cancel
  // out.
  const float off = -std::remainder(MyMath::AngleF(way) - object().euler().y, 360.f);
  // Full steering turns 2 degrees a step. When 1 degree is missing, the steering is 0.5 and the
  // turn exactly 1, so the car does not swing past its heading.
  steer_ = std::clamp(-off / kTurn, -1.f, 1.f);
  if (glm::dot(way, way) > kThere) {
    acc_ = 1;
  } else {
    const auto* const here = carWP->get<CarWP>();
    Ref<Object> next;
    for (const auto& each : here ? here->next : std::vector<Ref<Object>>())
      if (each && !next) next = each;
    // The first point that exists comes next. With none left carWP is empty, and the next step
    // gives the car back to the player.
    carWP = next;
  }
  move();
}

void CarObj::move() {
  constexpr float kFastest = 4, kGain = 0.1f, kLeast = 0.01f, kHard = 0.08f;
  pitch_ = roll_ = carTurn_ = 0;
  if (std::abs(steer_) > kLeast) {
    carTurn_ = steer_ * kTurn;
    object().turnInWorld(kUp, carTurn_);
    // The car turns but its speed in the world does not, so part of it now points sideways. That
    // part fades faster below, 5% a step against 2%, which lets the car drift a little in bends.
    vLocal_ = object().directionToLocal(velocity_);
    roll_ = kDamper * steer_;
  }
  vLocal_.z *= 0.98f;
  vLocal_.x *= 0.95f;
  if (std::abs(acc_) > kLeast) {
    // The push shrinks as the speed nears 4: with acc_ at 1 and a speed of 2 it is 0.05. As the
    // drag works against it, a free straight drive settles at about 2.25 a step.
    const float gain = acc_ * kGain * (1 - std::abs(vLocal_.z) / kFastest);
    vLocal_.z += gain;
    // From a full pull this holds only below a speed of about 0.8, so the body leans when the car
    // sets off.
    if (std::abs(gain) > kHard) pitch_ = gain > 0 ? -kDamper : kDamper;
  }
  if (std::abs(vLocal_.z) > kLeast) {
    velocity_ = object().directionToWorld(vLocal_);
    slideAlongWalls(object(), velocity_, vLocal_);
    object().setPosition(object().position() + velocity_);
  } else {
    // Without this cut the drag would leave an ever smaller creep, and isMoving might not settle.
    velocity_ = vLocal_ = Vec3(0);
  }
}

// --- Those of others

void CarObj::SetMove(Vec3 pos, int angle) {
  // An active car queues the place for glide, without its height, which standOnGround finds.
  // Otherwise the car is put there at once.
  if (isActive())
    posTo_.push_back({pos.x, pos.z, angle});
  else
    SetPosition(pos, angle);
}

void CarObj::glide() {
  if (posTo_.empty()) return;
  // count_ is the number of steps left to the front place, and 0 means that the glide there is yet
  // to be worked out.
  if (count_ == 0) setOut();
  object().setPosition(object().position() + velocity_);
  object().turnInWorld(kUp, carTurn_);
  if (--count_ > 0) return;
  posTo_.pop_front();
  // With more places waiting the speed is kept, so that setOut can compare the next one with it.
  if (!posTo_.empty()) return;
  velocity_ = Vec3(0);
  carTurn_ = pitch_ = roll_ = 0;
}

// The more places wait, as after a gap of the line, the faster it catches up.
void CarObj::setOut() {
  constexpr float kNoticed = 0.1f;
  constexpr int kSooner = 2;  // steps for each that waits
  // One waiting place takes 10 steps, three take 6, and six or more take 1. It never gets to 0,
  // which the divisions below need.
  count_ = std::max(kReport - kSooner * (int(posTo_.size()) - 1), 1);
  const Target& to = posTo_.front();
  const Vec3 at = object().position();
  // This has to be read before vLocal_ is replaced, as the change in speed decides the pitch.
  const float before = vLocal_.z;
  velocity_ = Vec3(to.x - at.x, 0, to.z - at.z) / float(count_);
  vLocal_ = object().directionToLocal(velocity_);
  // From 350 to 10 degrees it turns by 20, not by -340; over 10 steps that is 2 a step and a roll
  // of 5, as in a full turn by hand.
  carTurn_ = std::remainder(float(to.angle) - object().euler().y, 360.f) / float(count_);
  roll_ = carTurn_ * kDamper / kTurn;
  const float faster = vLocal_.z - before;
  pitch_ = std::abs(faster) <= kNoticed ? 0 : faster > 0 ? -kDamper : kDamper;
}

// --- How it looks while it moves

void CarObj::tilt() {
  if (!body) return;
  const Quat leaning = fromEuler({pitch_, 0, acc_ < -0.1f ? -roll_ : roll_});
  // Each step covers 5% of what is left, so the body eases into a lean and out of it.
  body->setLocalRotation(glm::slerp(body->localRotation(), leaning, 0.05f));
}

void CarObj::turnWheels() {
  constexpr float kRoll = 14, kSteer = 15, kBySteering = 28, kSlow = 0.1f;
  if (!top_) return;
  const float rolled = kRoll * vLocal_.z;
  wheelRota_ = std::fmod(wheelRota_ + rolled, 360.f);
  const float to = kSteer * carTurn_ * (acc_ < -0.1f ? -1.f : 1.f);
  // The front wheels near their angle by a tenth of the rest each step; a full turn of 2 degrees
  // aims at 30.
  wheelAngle_ += std::remainder(to - wheelAngle_, 360.f) * 0.1f;
  const bool turnsInPlace = std::abs(vLocal_.z) < kSlow && std::abs(carTurn_) > kSlow;
  for (const auto& wheel : {wLR, wRR})
    wheel->turn(kRight, rolled + (turnsInPlace ? kBySteering * std::abs(carTurn_) : 0));
  // The front wheels are set from summed angles, because rolling and steering share one rotation.
  // The rear ones only roll and are turned on by each step's share.
  for (const auto& wheel : {wLF, wRF}) wheel->setLocalEuler({wheelRota_, wheelAngle_, 0});
}

void CarObj::standOnGround() {
  constexpr float kAbove = 30, kDeep = 1000, kFall = 0.1f, kJump = 5;
  constexpr uint32_t kGround = layerMask(layers::Ground);
  const Vec3 at = object().position();
  const auto ground = rayCast({at + kUp * kAbove, -kUp}, kDeep, kGround);
  if (!ground) return;
  // The player's car may only stand on ground of this name. Over other ground this step's movement
  // is taken back, and shadow and height stay as they were.
  if (isMe && ground->object->name != "colider_xe") return object().setPosition(at - velocity_);
  if (shadow && top_) {
    shadow->setPosition(ground->point + kUp);
    shadow->setRotation(object().rotation());
    // The up direction is set after the rotation, to lean the shadow with the slope; top_ then
    // takes over the result.
    shadow->setUp(ground->normal);
    top_->setRotation(shadow->rotation());
  }
  float high = ground->point.y;
  if (at.y > high) {
    // In the air the speed drops by 0.1 a step, and the ground limits the fall.
    vy_ -= kFall;
    high = std::max(high, at.y + vy_);
  } else {
    // The climb is kept as upward speed, at most 5. A car that rose by 3 in its last step before a
    // crest goes up by 2.9 in the next, while on level ground this is 0.
    vy_ = std::min(high - at.y, kJump);
  }
  object().setPosition({at.x, high, at.z});
}
