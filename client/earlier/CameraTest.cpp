// A free camera for whoever looks at a place: it follows a target, or the own character, until a drag over
// the ground pans it.
#include <algorithm>

#include "client/base/layers.h"
#include "client/characters/Mirel.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "engine/core/Object.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/templates/Reader.h"

using namespace engine;

namespace {

struct CameraTest : Behaviour {
  Ref<Object> target;
  bool followPlayer = false, followTarget = true, behindTarget = false, avoidObstacle = false,
       smoothMotion = true, lookAtTarget = false;
  Vec3 offset{0};
  float smoothSpeed = 0.125f, maxDis = 2000;

  void step() override;

 private:
  void dragPanning();
  void pan();
  std::optional<Vec3> groundAtPointer() const;
  void moveTo(Vec3 place);

  Vec3 pointClick_{0};  // the place on the ground that the finger holds
  bool pans_ = false;
};

const Registered<CameraTest> registered(
    "CameraTest",
    {field("target", &CameraTest::target), field("followPlayer", &CameraTest::followPlayer),
     field("followTarget", &CameraTest::followTarget), field("behindTarget", &CameraTest::behindTarget),
     field("avoidObstacle", &CameraTest::avoidObstacle), field("smoothMotion", &CameraTest::smoothMotion),
     field("lookAtTarget", &CameraTest::lookAtTarget), field("offset", &CameraTest::offset),
     field("smoothSpeed", &CameraTest::smoothSpeed), field("maxDis", &CameraTest::maxDis)});

// The order counts: the target takes the player's place, a drag may then shift it, and only after
// that is the camera's place worked out, so a drag shows in the same step. With followTarget off,
// the place starts as the camera's own.
void CameraTest::step() {
  constexpr float kAbove = 100;
  if (!target) target = Object::make("CameraTarget");
  if (followPlayer && Mirel::own()) target->setPosition(Mirel::own()->GetPosition());
  dragPanning();
  Vec3 place = object().position();
  if (followTarget) place = behindTarget ? target->toWorld(offset) : target->position() + offset;
  // The ray falls from 100 above the place and is 100 long, so it finds what the place would be
  // buried under and lifts it to that surface.
  if (avoidObstacle)
    if (const auto hit = rayCast({place + kUp * kAbove, -kUp}, kAbove)) place = hit->point;
  moveTo(place);
  if (lookAtTarget) object().lookAt(target->position());
}

// Something just ahead lets it keep its height, or rise over it.
void CameraTest::moveTo(Vec3 place) {
  constexpr float kAhead = 100, kHigher = 10;
  const Vec3 here = object().position(), ahead = object().forward();
  // The share of the remaining way covered in a step: at 0.125 a distance of 80 shrinks to 70,
  // then to 61.25. The clamp keeps a bound value above 1 from overshooting the place.
  const float share = std::clamp(smoothSpeed, 0.f, 1.f);
  if (!rayCast({here, ahead}, kAhead))
    return object().setPosition(smoothMotion ? lerp(here, place, share) : place);
  // With the way ahead blocked, a second ray from 10 higher decides: if that is blocked too, the
  // camera climbs by 1 each step, otherwise it holds its height. This branch glides whatever
  // smoothMotion says.
  const float rise = rayCast({here + kUp * kHigher, ahead}, kAhead) ? 1 : 0;
  place.y = here.y;
  object().setPosition(lerp(here, place, share) + kUp * rise);
}

// Empty when no ground lies within maxDis. The height is dropped, so that a drag over a slope
// doesn't move the target up or down.
std::optional<Vec3> CameraTest::groundAtPointer() const {
  const Ray ray = Main::gI().camera->ray(Canvas::gI().mousePosition);
  const auto hit = rayCast(ray, maxDis, layerMask(layers::Ground));
  if (!hit) return {};
  return Vec3(hit->point.x, 0, hit->point.z);
}

void CameraTest::dragPanning() {
  Canvas& canvas = Canvas::gI();
  if (canvas.isPointerDown) {
    // The press is used up, so that it starts one drag only. followPlayer has to go as well, or
    // the next step would put the target back on the player; nothing in this class turns it on
    // again.
    canvas.isPointerDown = followPlayer = false;
    pans_ = true;
    if (const auto place = groundAtPointer()) pointClick_ = *place;
  }
  if (!pans_) return;
  if (canvas.isPointerDrag) pan();
  if (!canvas.isPointerRelease) return;
  canvas.isPointerRelease = pans_ = false;
  pan();
}

void CameraTest::pan() {
  // The target takes the camera's heading alone, without its tilt; with behindTarget, the offset
  // turns along with it.
  target->setEuler({0, object().euler().y, 0});
  // Half the way between the ground held and the ground now under the finger: held at x = 10 and
  // now over x = 4, the target moves by 3. pointClick_ stays, since a camera that follows brings
  // the held ground back towards the finger.
  if (const auto place = groundAtPointer())
    target->setPosition(target->position() + (pointClick_ - *place) / 2.f);
}

}  // namespace
