// How fingers and the wheel move the camera.
#include "client/world/CameraPlayer.h"

#include <algorithm>
#include <cmath>

#include "client/base/layers.h"
#include "client/base/maps.h"
#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/media/ARManager.h"
#include "client/media/WebcamScr.h"
#include "client/shell/Canvas.h"
#include "client/shell/TouchPad.h"
#include "client/world/Load.h"
#include "engine/core/Loop.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Window.h"

using namespace engine;

static constexpr float kWheel = 10;

static float screenHeight() { return float(window().height()); }

// isTouch_ is cleared first and set again only while one finger is down, which keeps swing() from
// turning the view under it.
void CameraPlayer::frame() {
  isTouch_ = false;
  const bool drags = Canvas::gI().isPointerDrag;
  if (ARManager::gI().isLoadAR) return resize();
  switch (currentType) {
    case Type_Map:
    case Type_WaitRom:
      readFingers();
      // This comes after the fingers because ChangeDistance only stores the wanted distance; the
      // camera is moved to it here.
      return keepOutOfWalls();
    case Type_Shop:
    case Type_Inventory:
    case Type_FindRom:
    case Type_ShopModCar:
      return fitWindow();
    case Type_MiniMap_VX1:
      fitWindow();
      if (drags) overview();
      return;
    case Type_Profile:
      return profile();
    default:
      return;
  }
}

void CameraPlayer::readFingers() {
  const auto& touches = TouchPad::touches();
  if (touches.size() == 1) {
    isTouch_ = true;
    if (touches[0].state == MyTouch::STATE_DRAG) Move(touches[0].delta);
  } else if (touches.size() == 2) {
    pinch();
  }
  if (const Vec2 by = TouchPad::rightDrag(); by != Vec2(0)) {
    ChangeHigh(-by.y);
    orbit(by.x);
  }
  if (const float wheel = TouchPad::notches(); std::abs(wheel) > 0.01f) ChangeDistance(-kWheel * wheel);
}

// Two fingers seldom move in the same frame. What they do is read once both have moved, or one of them so far
// that the other one rests.
bool CameraPlayer::gatherFingers() {
  constexpr float kRests = 1.f / 90;  // of the screen's height
  // Both callers have checked that there are exactly two touches. A finger that has just come down
  // clears both sums, so that nothing from an earlier pair is counted.
  for (size_t i = 0; i < fingers_.size(); ++i) {
    const MyTouch& touch = TouchPad::touches()[i];
    if (touch.state == MyTouch::STATE_DOWN) fingers_ = {};
    if (touch.state == MyTouch::STATE_DRAG) fingers_[i] += touch.delta;
  }
  const float first = glm::length(fingers_[0]), second = glm::length(fingers_[1]);
  // On a screen 900 high, one finger alone is read once it has moved more than 10 pixels.
  return (first > 0 && second > 0) || std::max(first, second) > kRests * screenHeight();
}

static float sideOfSecond() {
  return TouchPad::touches()[0].position.x > TouchPad::touches()[1].position.x ? -1 : 1;
}

// Below 0 they move apart.
static float closer(const std::array<Vec2, 2>& moved) {
  // Moving the same way sideways is no pinch and gives 0. With the second finger at the right, -10
  // for the first and 10 for the second give -20, which pinch() turns into 5 units nearer.
  return moved[0].x * moved[1].x <= 0 ? sideOfSecond() * (moved[0].x - moved[1].x) : 0;
}

void CameraPlayer::pinch() {
  if (!gatherFingers()) return;
  // Taking the sums empties them, so each movement is used once. Both up or both down tilts the
  // view by their mean; otherwise the difference turns it. A change of distance may come on top of
  // either.
  const auto moved = std::exchange(fingers_, {});
  const auto& [first, second] = moved;
  if (first.y * second.y > 0)
    ChangeHigh(-(first.y + second.y) / 2);
  else
    orbit(sideOfSecond() * (second.y - first.y) / 2);
  if (const float by = closer(moved)) ChangeDistance(by / 4);
}

// Through the phone's camera, whoever stands before it grows and shrinks.
void CameraPlayer::resize() {
  float by = -TouchPad::notches();
  if (TouchPad::touches().size() == 2 && gatherFingers()) by += closer(std::exchange(fingers_, {}));
  // Only the direction counts: however far the fingers or the wheel went, it is one step of -1 or
  // 1.
  if (std::abs(by) > 0.01f) changeFOV(by < 0 ? -1 : 1);
}

void CameraPlayer::changeFOV(float value) {
  auto* const webcam = singleIfMade<WebcamScr>();
  webcam && webcam->IsCurrent() ? webcam->scale(value) : ARManager::gI().scaleTrackingObj(value);
}

bool CameraPlayer::checkRotateCamVX1() const {
  const int map = Place::gI().mapCurrent();
  return maps::isHome(map) || maps::of(map).canTurn || maps::isWaitingRoom(Place::gI().roomID()) ||
         Load::gI().isWaitDance;  // also the hall of a wedding
}

void CameraPlayer::Move(Vec2 by) {
  constexpr float kSpeed = 200, kHold = 3, kShort = 0.1f, kNear = 10;
  if (lockCamera || !target) return;
  // A drag over the whole height of the screen is 200 units, so 40 pixels of 800 move it by 10.
  // The pivot's rotation makes the drag follow the way the view is turned.
  const Vec3 step = camCenter_->rotation() * Vec3(by.x, 0, by.y) * (kSpeed / screenHeight());
  // A step that would reach 100 units from the target is dropped whole, not shortened. The last
  // one taken is kept for follow(), which lets the pivot return only that near.
  if (glm::distance(camCenter_->position() + step, target->position()) < kReach) {
    camCenter_->setPosition(camCenter_->position() + step);
    lastLimit_ = step;
  }
  const bool away = glm::distance(camCenter_->position(), target->position()) >= kNear;
  // While this time runs, follow() holds back its usual glide. A pan of 10 units or more is held
  // for 3 seconds, a smaller one or one in a car for a tenth.
  timeToPlayer_ = away && !riddenCar() ? kHold : kShort;
}

void CameraPlayer::RotateAround(float pixels) {
  const float angle = pixels * 180 / screenHeight();
  // A profile has no pivot to turn, so the camera itself goes round the target. Its new place and
  // rotation then become the goal of step(), which would otherwise pull it back.
  if (currentType != Type_Profile) return camCenter_->turn(kUp, angle);
  if (!target) return;
  setPosCamera(target->position(), angle);
  camPosition_ = object().position();
  camRotation_ = object().rotation();
}

void CameraPlayer::orbit(float pixels) {
  if (checkRotateCamVX1()) RotateAround(pixels);
}

// Whoever bathes sinks, but not the view: it stays above the water.
float CameraPlayer::lowest() {
  constexpr float kLowest = -20, kDeepest = 11;
  const Mirel* const own = Mirel::own();
  // With the character at y -5 the limit is -15 from the target; from -11 downwards it stays at
  // -9.
  return kLowest + (own ? std::clamp(-own->GetPosition().y, 0.f, kDeepest) : 0);
}

void CameraPlayer::ChangeHigh(float pixels) {
  constexpr float kLowestPitch = -25, kHighestPitch = 35;  // degrees
  const float angle = pixels * 180 / screenHeight();
  // Angles are brought to between -180 and 180 before they are compared: 350 plus 5 counts as -5,
  // not as 355.
  const float pitch = std::remainder(object().euler().x + angle, 360.f);
  if (pitch <= kLowestPitch || pitch >= kHighestPitch) return;
  const Vec3 position = object().position();
  const Quat rotation = object().rotation();
  object().turnAround(camCenter_->position(), object().right(), angle);
  // The height is known only after turning, so a turn that ends too low is undone as a whole.
  if (!target || object().position().y >= target->position().y + lowest()) return;
  object().setPosition(position);
  object().setRotation(rotation);
}

void CameraPlayer::ChangeDistance(float by) {
  constexpr float kNearest = 100, kFarthest = 300;
  // Who moves away from somebody before a wall wants to be farther away, and no nearer, once it is gone.
  const float seen = glm::distance(object().position(), camCenter_->position());
  // Held by a wall at 120 while 200 is wanted, a change of -10 gives 110, and one of 10 gives 210.
  distance_ = smoothDistance_ = std::clamp((by < 0 ? seen : distance_) + by, kNearest, kFarthest);
}

void CameraPlayer::SetDistance(float to) {
  Vec3 offset = normalized(object().position() - camCenter_->position()) * to;
  offset.y = std::max(offset.y, lowest());
  object().setPosition(camCenter_->position() + offset);
}

void CameraPlayer::keepOutOfWalls() {
  constexpr uint32_t kWalls = layerMask(layers::ViewWall);
  constexpr float kEase = 5;  // a second
  const Vec3 center = camCenter_->position(), way = normalized(object().position() - center);
  const auto wall = rayCast({center, way}, distance_, kWalls);
  // Towards the pivot it jumps at once, so that no wall is ever between. Outwards it eases: at 60
  // frames a second it covers about a twelfth of what is left in each frame.
  if (wall && wall->distance < smoothDistance_) {
    object().setPosition(wall->point);
    smoothDistance_ = wall->distance;
    return;
  }
  smoothDistance_ = lerp(smoothDistance_, wall ? wall->distance : distance_, kEase * loop().frameSeconds());
  SetDistance(smoothDistance_);
}

// --- Over the map, and around a profile

void CameraPlayer::overview() {
  const Vec2 by = Canvas::gI().mouseDelta * (100 / screenHeight());
  const Vec3 at = object().position();
  object().setPosition(
      {std::clamp(at.x + by.x, -420.f, -280.f), at.y, std::clamp(at.z + by.y, 280.f, 580.f)});
}

void CameraPlayer::profile() {
  constexpr float kSlow = 20, kMostHeight = 15;
  if (!target) return;
  if (Canvas::gI().isPointerDrag) {
    const Vec2 by = Canvas::gI().mouseDelta;
    const float height = camPosition_.y - by.y / kSlow;
    // Only the stronger direction of a drag counts. A height more than 15 from the target's is
    // refused.
    if (std::abs(by.x) > std::abs(by.y)) {
      RotateAround(by.x / kSlow);
    } else if (std::abs(height - target->position().y) <= kMostHeight) {
      camPosition_.y = height;
      object().setPosition(camPosition_);
    }
  }
  if (const float wheel = TouchPad::notches(); std::abs(wheel) > 0.01f)
    ChangeDistanceProfile(-kWheel * wheel);
}

void CameraPlayer::ChangeDistanceProfile(float by) {
  constexpr float kNearest = 30, kFarthest = 80;
  Vec3 way = object().position() - target->position();
  const float height = way.y;
  way.y = 0;
  // Only the level distance is changed and limited; the height stays. From 75, a change of 10
  // stops at 80.
  const float distance = std::clamp(glm::length(way) + by, kNearest, kFarthest);
  camPosition_ = target->position() + normalized(way) * distance + Vec3(0, height, 0);
  object().setPosition(camPosition_);
}
