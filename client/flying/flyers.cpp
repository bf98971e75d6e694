// What the player flies: each is steered with the joysticks of the world, and tells the server where it is.
#include <cmath>

#include "client/base/layers.h"
#include "client/net/ParkService.h"
#include "client/shell/Main.h"
#include "client/ui/display/JoyStick.h"
#include "client/world/slideAlongWalls.h"
#include "engine/core/Loop.h"
#include "engine/core/Object.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Input.h"

using namespace engine;

namespace {

constexpr float kAtRest = 0.01f;

// A joystick that isn't there counts as one at rest.
Vec2 pull(const Ref<JoyStick>& stick) { return stick ? stick->delta : Vec2(0); }

// What the flyers share. In each step a subclass sets acc and steer from the joysticks, then
// turns, speeds up and moves with these helpers. velocity and vLocal are the same motion in two
// frames, so after a turn one has to be worked out again from the other.
class Flyer : public Behaviour {
 public:
  float vmax = 4, va = 0.1f, turns = 2;  // units a step, its growth, and degrees a step

 protected:
  float acc = 0, steer = 0;     // -1..1
  Vec3 velocity{0}, vLocal{0};  // in the world, and as the pilot sees it

  // Tells whether it turned, so that the caller knows if vLocal is out of date.
  bool steers() {
    if (std::abs(steer) <= kAtRest) return false;
    object().turnInWorld(kUp, steer * turns);
    return true;
  }
  // The gain shrinks as the speed nears vmax. With vmax 4, va 0.1 and a full pull it is 0.1 from
  // rest, 0.05 at a speed of 2 and nothing at 4.
  void speedUp(float& along) const {
    if (std::abs(acc) > kAtRest) along += acc * va * (1 - std::abs(along) / vmax);
  }
  void tell() {
    constexpr int kEvery = 10;
    // Only one step in ten may send, and only if there is motion at that moment. The count goes on
    // while it rests.
    if (count_ == 0 && velocity != Vec3(0)) ParkService::gI().FlyMove(object().position(), object().euler());
    count_ = (count_ + 1) % kEvery;
  }
  bool touchesGround() {  // and is not below it
    const Vec3 at = object().position();
    if (at.y >= 0) return false;
    object().setPosition({at.x, 0, at.z});
    // Only the fall is stopped; a speed upwards stays, so that it can take off.
    velocity.y = std::max(velocity.y, 0.f);
    return true;
  }
  // Keeps the heading and takes away any lean.
  void level() { object().setEuler({0, object().euler().y, 0}); }

 private:
  int count_ = 0;  // steps
};

// --- It hovers over whatever ground is below it

class FlyObj : public Flyer {
 public:
  bool isMe = false;  // the player steers it
  Ref<Object> body, wLF, wRF, wLR, wRR, shadow;

  void created() override;
  void step() override;

 private:
  void input();
  void move();
  void hover();

  Ref<Object> top_;  // leans with the ground
  float vy_ = 0;
};

// Puts a node between the object and its visible parts. Leaning that node with the ground tilts
// the parts but not the object, whose own axes steer the movement. The parts are moved there only
// if all five are set.
void FlyObj::created() {
  top_ = Object::make("top", &object());
  if (shadow) top_->setRotation(shadow->rotation());
  if (!body || !wLF || !wRF || !wLR || !wRR) return;
  for (const auto& part : {body, wLF, wRF, wLR, wRR}) part->setParent(top_.get());
}

void FlyObj::step() {
  if (isMe) {
    input();
    move();
    tell();
  }
  // Comes after the move, so that the height fits the new place, and also runs for those that the
  // player doesn't steer.
  hover();
}

// Up is away from the camera.
void FlyObj::input() {
  const Vec2 pulled = pull(Main::gI().joyStick);
  // The heading relative to the camera. At 0, up on the stick speeds up and right steers right; at
  // 90 degrees, right on the stick speeds up instead.
  const float yaw = glm::radians(object().euler().y - Main::gI().camera->object().euler().y);
  steer = pulled.x * std::cos(yaw) - pulled.y * std::sin(yaw);
  acc = pulled.x * std::sin(yaw) + pulled.y * std::cos(yaw);
  object().turn(kRight, engine::input().axisY());
  object().turn(kForward, engine::input().axisX());
}

void FlyObj::move() {
  // The motion in the world survives the turn, so part of it now points sideways and the object
  // drifts. The stronger damping of x below lets that drift fade sooner than the forward speed.
  if (steers()) vLocal = object().directionToLocal(velocity);
  vLocal.z *= 0.98f;
  vLocal.x *= 0.95f;
  speedUp(vLocal.z);
  // Only the forward speed decides; when that is used up, any drift left over ends with it.
  if (std::abs(vLocal.z) <= kAtRest) {
    velocity = vLocal = Vec3(0);
    return;
  }
  velocity = object().directionToWorld(vLocal);
  slideAlongWalls(object(), velocity, vLocal);
  object().setPosition(object().position() + velocity);
}

void FlyObj::hover() {
  constexpr float kAbove = 30, kDeep = 1000, kFastest = 5;
  Vec3 at = object().position();
  // The ray starts above the object, so ground that has risen over it by less than kAbove is still
  // found. Without a hit the height stays as it is.
  const auto ground = rayCast({at + kUp * kAbove, -kUp}, kDeep, layerMask(layers::Ground));
  if (!ground) return;
  const float floor = ground->point.y;
  if (shadow) {
    shadow->setPosition(ground->point + kUp);
    // Turns to the heading first and then tilts to the slope, as the right factor applies first.
    shadow->setRotation(fromTo(kUp, ground->normal) * aroundAxis(kUp, object().euler().y));
    top_->setRotation(shadow->rotation());
  }
  if (at.y > floor) {
    vy_ -= 0.1f;
    at.y = std::max(at.y + vy_, floor);
  } else {
    // Ground that rises lifts it and leaves it with that speed. A rise of 3 in one step gives 3,
    // so where the ground then drops away it still goes up by 2.9 in the next step. On level
    // ground this is 0.
    vy_ = std::min(floor - at.y, kFastest);
    at.y = floor;
  }
  object().setPosition(at);
}

// --- A plane, with a propeller in front

class PlaneObj : public Flyer {
 public:
  PlaneObj() { turns = 10; }
  Ref<Object> propeller;

  void frame() override;
  void step() override;

 private:
  void lean(Vec2 pulled);
  float propellerSpeed_ = 0;  // degrees a second
  bool chamdat_ = true;       // on the ground
};

constexpr float kFullSpeed = 1000, kSpeedsUp = 100, kGravity = 0.02f, kFallsAtMost = 5;

void PlaneObj::frame() {
  if (propeller) propeller->turn(kForward, propellerSpeed_ * loop().frameSeconds());
  // From a standstill it takes ten seconds to reach full speed.
  if (propellerSpeed_ < kFullSpeed) propellerSpeed_ += kSpeedsUp * loop().frameSeconds();
}

void PlaneObj::lean(Vec2 pulled) {
  constexpr float kMost = -45, kPart = 0.05f;
  const Vec3 now = object().euler();
  // On the ground the nose can be lifted only at a forward speed above 2. Each step covers a
  // twentieth of what is missing: from 0 towards -45, the first step gives -2.25.
  const float pitch = !chamdat_ || vLocal.z > 2 ? pulled.y * kMost : 0;
  object().setEuler({lerpAngle(now.x, pitch, kPart), now.y, lerpAngle(now.z, pulled.x * kMost, kPart)});
}

void PlaneObj::step() {
  const Vec2 pulled = pull(Main::gI().joyStick);
  // In the air the engine always pulls fully and the stick only leans the plane; on the ground the
  // stick is the throttle.
  acc = chamdat_ ? pulled.y : 1;
  steer = pulled.x;
  lean(pulled);

  velocity *= 0.99f;
  velocity.y = velocity.y > -kFallsAtMost ? velocity.y - kGravity : -kFallsAtMost;
  // Taken before the turn and turned back into the world after it, so the speed follows the nose.
  // FlyObj does it the other way round and drifts.
  vLocal = object().directionToLocal(velocity);
  steers();
  speedUp(vLocal.z);
  velocity = object().directionToWorld(vLocal);
  object().setPosition(object().position() + velocity);
  // On the ground it keeps its nose up, or it would never take off.
  if (touchesGround() && !std::exchange(chamdat_, true)) level();
  // Between 0 and 0.1 the state stays what it was, so small hops don't switch it back and forth.
  if (object().position().y > 0.1f) chamdat_ = false;
  tell();
}

// --- Two propellers lift it: the second joystick leans it

class RCFly : public Flyer {
 public:
  RCFly() { turns = 10; }
  Ref<Object> propeller, propellerBlur, propeller2, propellerBlur2;

  void started() override { blur(true); }
  void frame() override;
  void step() override;

 private:
  void blur(bool isBlur);
  float propellerSpeed_ = 10'000;  // degrees a second
  bool isBlur_ = false;
};

// The solid and the blurred propellers are never shown together; missing ones are skipped.
void RCFly::blur(bool isBlur) {
  isBlur_ = isBlur;
  for (const auto& each : {propeller, propeller2})
    if (each) each->setActive(!isBlur);
  for (const auto& each : {propellerBlur, propellerBlur2})
    if (each) each->setActive(isBlur);
}

void RCFly::frame() {
  constexpr float kBlurred = 800;
  if (isBlur_ != (propellerSpeed_ >= kBlurred)) blur(!isBlur_);
  // Only the pair that is shown gets turned.
  for (const auto& each : {isBlur_ ? propellerBlur : propeller, isBlur_ ? propellerBlur2 : propeller2})
    if (each) each->turn(kForward, propellerSpeed_ * loop().frameSeconds());
  if (propellerSpeed_ < kFullSpeed) propellerSpeed_ += kSpeedsUp * loop().frameSeconds();
}

void RCFly::step() {
  constexpr float kLeans = 5;
  const Vec2 pulled = pull(Main::gI().joyStick), leans = pull(Main::gI().joyStick2);
  acc = pulled.y;
  steer = pulled.x;
  // The lean adds up and has no limit: at full pull, 72 steps make a whole turn.
  object().turn(kRight, leans.y * kLeans);
  object().turn(kForward, -leans.x * kLeans);

  velocity *= 0.98f;
  velocity.y = velocity.y > -kFallsAtMost ? velocity.y - kGravity : -kFallsAtMost;
  vLocal = object().directionToLocal(velocity);
  steers();
  // The lift acts along its own upward axis, so a lean turns part of it into sideways speed. From
  // rest and upright, a pull of about 0.2 balances gravity.
  speedUp(vLocal.y);
  velocity = object().directionToWorld(vLocal);
  object().setPosition(object().position() + velocity);
  // Levels it in each step on the ground, whereas the plane is levelled only when it lands.
  if (touchesGround()) level();
  tell();
}

// vmax, va and turns aren't among the fields of these three, so their values come from the
// classes.
const Registered<FlyObj> hovering("FlyObj", {field("isMe", &FlyObj::isMe), field("body", &FlyObj::body),
                                             field("wLF", &FlyObj::wLF), field("wRF", &FlyObj::wRF),
                                             field("wLR", &FlyObj::wLR), field("wRR", &FlyObj::wRR),
                                             field("shadow", &FlyObj::shadow)});
const Registered<PlaneObj> plane("PlaneObj", {field("propeller", &PlaneObj::propeller)});
const Registered<RCFly> remote("RCFly", {field("propeller", &RCFly::propeller),
                                         field("propellerBlur", &RCFly::propellerBlur),
                                         field("propeller2", &RCFly::propeller2),
                                         field("propellerBlur2", &RCFly::propellerBlur2)});

}  // namespace
