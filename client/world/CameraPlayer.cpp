#include "client/world/CameraPlayer.h"

#include <algorithm>
#include <cmath>

#include "client/base/MyMath.h"
#include "client/base/layers.h"
#include "client/base/maps.h"
#include "client/cars/CarObj.h"
#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "client/world/Weather.h"
#include "engine/core/Loop.h"
#include "engine/render/Camera.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<CameraPlayer> registered("CameraPlayer", {});

CameraPlayer* CameraPlayer::gI() {
  return Main::main() && Main::gI().camera ? Main::gI().camera->object().get<CameraPlayer>() : nullptr;
}

Camera& CameraPlayer::camera() const { return object().need<Camera>(); }

void CameraPlayer::created() {
  camera().layers &= ~(1u << layers::MapIcon);
  camCenter_ = Object::make("Camera");
  camCenter_->setPosition(object().position() + object().forward() * distance_);
}

// Whoever directs the camera now finds it as it was made.
void CameraPlayer::becameDisabled() {
  Camera* const eye = object().get<Camera>();
  if (!eye) return;
  eye->lift = 0;
  eye->keepsWidth = false;
}

// --- Where it stands for a screen

// Small rooms are seen whole, from one point.
Ref<Object> CameraPlayer::whatToFollow() const {
  if (Object* const point = map ? map->find("posCamera") : nullptr) return point;
  auto& own = Canvas::gI().mirel;
  return own && own->gameObj ? &own->body.GetCameraTarget() : nullptr;
}

void CameraPlayer::lookFrom(Vec3 position, Vec3 angles, float far, float fieldOfView) {
  leavePivot();
  object().setPosition(position);
  object().setEuler(angles);
  camera().lift = 0;
  camera().far = far;
  camera().fieldOfView = fieldOfView;
}

void CameraPlayer::showOnMap(const char* part, bool shown) {
  if (Object* found = map ? map->find(part) : nullptr) found->setActive(shown);
}

// The view stays as it is; following then carries it to the target.
void CameraPlayer::placePivot(Vec3 offset) {
  leavePivot();
  const Vec3 center = object().position() - offset;
  object().lookAt(center);
  camCenter_->setPosition(center);
  camCenter_->setEuler({0, object().euler().y + 180, 0});
  object().setParent(camCenter_.get());
  distance_ = smoothDistance_ = glm::length(offset);
}

static Vec3 offsetInPlace() {
  if (maps::isWaitingRoom(Place::gI().roomID())) return {0, 60, 182};
  const int map = Place::gI().mapCurrent();
  if (!maps::isHome(map)) return maps::of(map).view;
  // The front of a house is seen from farther away than its rooms.
  return Weather::isOpenAir(map, true) ? Vec3(46, 50, 238) : Vec3(100, 110, 170);
}

static constexpr Vec3 kFromCar{-48, 20, 103}, kToCar{0, 168, 0};

// Whoever tries things on stands beside them. In a narrow window they leave little room.
static Vec3 fromFigure(float height = 20) {
  return Main::isShortScreen() ? Vec3(-63, height, 75) : Vec3(-56, height, 67);
}

// Babies are smaller than those who try clothes on, and cars are larger. A pet stands at the left of its
// owner.
void CameraPlayer::lookIntoShop(float yaw) {
  constexpr int kPets = 7, kBabies = 9, kCars = 10, kRaceCars = 15;
  constexpr float kToPet = 2.5f;
  const int shop = MapLoader::gI().shopType;
  if (shop == kCars || shop == kRaceCars)
    lookFrom(kFromCar, kToCar, 500, 30);
  else
    lookFrom(fromFigure(shop == kBabies ? 15 : 20), {0, shop == kPets ? yaw - kToPet : yaw, 0}, 500, 30);
}

// It gets another shape while one shops or looks at the map of all places.
void CameraPlayer::fitWindow() {
  if (isWindowShort_ != Main::isShortScreen()) setCamera(currentType);
}

void CameraPlayer::setCamera(Type type) {
  constexpr float kToTheFeet = 0.42f;  // it looks straight ahead, from the height of the face
  currentType = type;
  isWindowShort_ = Main::isShortScreen();
  isSeftfie = false;
  lift_ = 0;
  camera().near = 1;
  const float shopYaw = Main::isShortScreen() ? 151.5f : 155;

  switch (type) {
    case Type_Map:
    case Type_WaitRom:
    case Type_Wedding:
      camera().far = 4000;
      camera().fieldOfView = 30;
      if (const auto own = whatToFollow()) SetTarget(own.get());
      placePivot(offsetInPlace());
      showOnMap("minimap", false);
      break;
    case Type_Shop:
      lookIntoShop(shopYaw);
      break;
    case Type_Inventory:
    case Type_FindRom:
      lookFrom(fromFigure(), {0, shopYaw, 0}, 500, 30);
      break;
    case Type_ShopModCar:
      Main::isShortScreen() ? lookFrom(kFromCar, kToCar, 500, 30)
                            : lookFrom(fromFigure(), {0, shopYaw, 0}, 500, 30);
      if (const Mirel* const own = Mirel::own(); own && own->car)
        object().setPosition(object().position() + own->car->object().position());
      break;
    case Type_Seftfie:
      lookFrom((Canvas::gI().mirel ? Canvas::gI().mirel->GetPosition() : Vec3(0)) + Vec3(0, 110, 170),
               {30, 180, 0}, 1500, 75);
      camera().near = 6;
      if (canRotateCamera && target) setPosCamera(target->position(), 30);
      isSeftfie = true;
      break;
    case Type_Profile:
      leavePivot();
      if (target) standBack(target->position(), kFromFigure);
      lift_ = kToTheFeet;
      break;
    case Type_MiniMap_VX1:
      // All places are seen, in a narrow window too.
      Main::isShortScreen() ? lookFrom({-370, 90, 400}, {54, 180, 0}, 500, 72)
                            : lookFrom({-370, 90, 400}, {50, 180, 0}, 500, 60);
      canChangeCamera = canRotateCamera = false;
      break;
    case Type_RewardRace:
      lookFrom({-1552, 487, 870}, {9.5f, 123, 0.01f}, 4000, 30);
      break;
    default:
      break;
  }
}

// A wall that brings it nearer does so only while it is there.
CameraPlayer::View CameraPlayer::view() const {
  return {currentType,
          lockCamera,
          canRotateCamera,
          canChangeCamera,
          isSeftfie,
          normalized(object().position() - camCenter_->position()) * distance_,
          camera().near,
          camera().far,
          camera().fieldOfView,
          lift_};
}

// To the own character at once, wherever it stands by now.
void CameraPlayer::returnTo(const View& view) {
  // The map of all places lies elsewhere, and nobody walks there.
  if (view.type == Type_MiniMap_VX1) return setCamera(view.type);
  currentType = view.type;
  lockCamera = view.lock;
  canRotateCamera = view.canRotate;
  canChangeCamera = view.canChange;
  isSeftfie = view.isSelfie;
  camera().near = view.near;
  camera().far = view.far;
  camera().fieldOfView = view.fieldOfView;
  camera().lift = lift_ = view.lift;
  if (const auto own = whatToFollow()) SetTarget(own.get());
  leavePivot();
  if (target) object().setPosition(target->position() + view.offset);
  placePivot(view.offset);
  if (follows()) keepOutOfWalls();
}

void CameraPlayer::SetTarget(Object* to) {
  target = to;
  timeToPlayer_ = 0;
}

void CameraPlayer::initCamera(Object& to) {
  SetTarget(&to);
  leavePivot();
  object().lookAt(to.position());
  camCenter_->setEuler({0, object().euler().y + 180, 0});
  camCenter_->setPosition(to.position());
  object().setParent(camCenter_.get());
  distance_ = smoothDistance_ = glm::distance(object().position(), to.position());
}

void CameraPlayer::ResetPos() {
  if (!target || !follows()) return;
  camCenter_->setPosition(target->position());
  object().lookAt(target->position());
}

void CameraPlayer::standBack(Vec3 from, float distance, float down) {
  constexpr float kAside = 0.25f;
  camRotation_ = fromEuler({down, object().euler().y, 0});
  camPosition_ = from + camRotation_ * Vec3(kAside * distance, 0, -distance);
  lift_ = 0;
}

// Where people or cars stand beside a panel, or side by side, a narrow window would cut them.
static bool showsThemWhole(CameraPlayer::Type type) {
  switch (type) {
    case CameraPlayer::Type_WaitRom:
    case CameraPlayer::Type_Shop:
    case CameraPlayer::Type_Inventory:
    case CameraPlayer::Type_FindRom:
    case CameraPlayer::Type_Profile:
    case CameraPlayer::Type_ShopModCar:
    case CameraPlayer::Type_Wedding:
    case CameraPlayer::Type_RewardRace:
      return true;
    default:
      return false;
  }
}

// So are those of a small room, which is seen from one point.
void CameraPlayer::late() {
  const bool isSmallRoom = currentType == Type_Map && map && map->find("posCamera");
  camera().keepsWidth = isSmallRoom || showsThemWhole(currentType);
}

// --- Each physics step

void CameraPlayer::step() {
  constexpr float kGlide = 0.1f;
  camera().lift = glm::mix(camera().lift, lift_, kGlide);
  switch (currentType) {
    case Type_Map:
    case Type_WaitRom:
      return follow();
    case Type_Profile:
      MoveTo(camPosition_, 0.1f);
      return object().setRotation(glm::slerp(object().rotation(), camRotation_, 0.1f));
    default:
      return;
  }
}

// In a room where people wait, who stands at its side sees those at the other one too. The song's bar lies
// below.
static Vec3 towardsAll(const Object& target) {
  constexpr float kMost = 25, kAboveSong = 12;
  const Object* const room = Load::gI().mapObject.get();
  Vec3 way = room ? (room->position() - target.position()) / 2.f : Vec3(0);
  way.y = 0;
  return normalized(way) * std::min(glm::length(way), kMost) - kUp * kAboveSong;
}

Vec3 CameraPlayer::goal() const {
  const float half = distance_ / camera().projection()[0][0];  // of what is seen there, from left to right
  return target->position() + object().right() * (1 - 2 * middle_) * half +
         (currentType == Type_WaitRom ? towardsAll(*target) : Vec3(0));
}

// It glides when goods come. When they go, fingers aim at what is seen: then nothing may move any more.
void CameraPlayer::lookBeside(float middle) {
  const bool isFreed = middle > middle_;
  middle_ = middle;
  if (isFreed && follows() && target && timeToPlayer_ <= 0) camCenter_->setPosition(goal());
}

void CameraPlayer::follow() {
  constexpr float kGlide = 0.1f;
  if (rest_ > 0) return void(rest_ -= kStepSeconds);
  if (!target) return;
  const Vec3 at = camCenter_->position(), goal = this->goal();
  if (timeToPlayer_ > 0) {
    timeToPlayer_ -= kStepSeconds;
    if (glm::distance(at + lastLimit_, goal) >= kReach)
      camCenter_->setPosition(lerp(at, goal - lastLimit_, kStepSeconds));
    return;
  }
  swing();
  camCenter_->setPosition(lerp(at, goal, kGlide));
}

const CarObj* CameraPlayer::riddenCar() {
  const Mirel* const own = Mirel::own();
  return own && own->isIncar ? CarObj::of(own->IDCar) : nullptr;
}

// Behind the car that he rides in, the sooner the faster it drives. Where nobody can turn the view, it comes
// back from wherever that has left it.
void CameraPlayer::swing() {
  constexpr float kPart = 0.01f, kBack = 0.05f;
  if (isTouch_) return;
  const auto turnTo = [this](float wanted, float part) {
    const float yaw = camCenter_->euler().y;
    camCenter_->setEuler({0, yaw + std::remainder(wanted - yaw, 360.f) * part, 0});
  };
  if (const CarObj* const car = riddenCar())
    turnTo(car->object().euler().y + 180, std::min(std::abs(car->forwardSpeed()) * kPart, 1.f));
  else if (!checkRotateCamVX1())
    turnTo(MyMath::AngleF(offsetInPlace()), kBack);
}

void CameraPlayer::MoveTo(Vec3 point, float part) {
  object().setPosition(lerp(object().position(), point, part));
}
