/*
 * Answers where a character is and how it faces, and places or turns its model. The position
 * functions cope without a model, while GetAngle, setAngle and Rotate need one. lookAngle is the
 * wanted direction and the model's yaw the present one; isRotated compares the two.
 */
#include "client/characters/Base.h"

#include <cmath>

#include "client/base/MyMath.h"
#include "client/base/layers.h"
#include "client/characters/Mirel.h"
#include "client/characters/Place.h"
#include "client/characters/rest.h"
#include "client/data/ActionInfo.h"
#include "client/shell/Canvas.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

using namespace engine;

Base::Base() = default;

Base::~Base() {
  if (child) child->resetFollow();  // its model hangs at this one
  effect.deleteParticleAction();
  if (gameObj) gameObj->destroy();
}

bool Base::isOwn() const { return this == Canvas::gI().mirel.get(); }

void Base::showHideColliderRootObj(bool isShow) {
  if (!rootObj) return;
  for (Collider* collider : rootObj->getBelow<Collider>()) collider->setEnabled(isShow);
}

// --- Place

Vec3 Base::GetPosition() const { return gameObj ? gameObj->position() : Vec3(0); }

Vec3 Base::GetGoal() const {
  return isWaitMove && !walk.wayPoints().empty() ? walk.wayPoints().back() : GetPosition();
}

void Base::setPosition(Vec3 pos) {
  if (gameObj) gameObj->setPosition(pos);
  resetPath();
}

void Base::setPositionSmooth(Vec3 /*pos*/) { resetPath(); }

static std::optional<RayHit> lookDown(Vec3 pos, float up, float length) {
  // The ray starts above the point, so higher ground is found too: up 500 and length 1000 reach
  // 500 to either side.
  return rayCast({pos + kUp * up, -kUp}, length, layerMask(layers::Ground));
}

Vec3 Base::RaycastToGround(Vec3 pos, int lenghtUp, int lenght) {
  const auto ground = lookDown(pos, float(lenghtUp), float(lenght));
  return ground ? ground->point : pos;
}

std::optional<RayHit> Base::RaycastToGround(Vec3 pos) { return lookDown(pos, 500, 1000); }

void Base::SetParentObj(Object* parent) {
  if (gameObj) gameObj->setParent(parent ? parent : &hold());
  parentObj = parent;
}

// --- Facing

// A hair more, since 90 degrees may read as 89.99999.
int16_t Base::GetAngle() const { return int16_t(int(gameObj->euler().y + 0.001f) % 360); }

void Base::SetLookAngle(int value) {
  if (value != -1) lookAngle = value;
}

void Base::SetNextAngle(int value) {
  if (value != -1) nextAngle = value;
}

void Base::setAngle(int value) {
  lookAngle = value;
  gameObj->setEuler({0, float(value), 0});
}

void Base::Rotate(float value) {
  gameObj->turnInWorld(kUp, value);
  // Taken back from the model, or the next steps would turn it to the old angle again.
  lookAngle = GetAngle();
}

bool Base::isRotated() const {
  // Under a parent no turning is done, so waiting for it would never end. The remainder closes the
  // gap at 360: 359 against 0 differs by 1 and passes.
  return parentObj || std::abs(std::remainder(float(lookAngle - GetAngle()), 360.f)) < 2;
}

void Base::setPosTemp(const Position& pos) {
  posTemp = pos;
  // The flat position's y is the world's z. Distances are cut to whole units below, so 0.8 counts
  // as 0.
  const Vec3 way = Vec3(pos.pos.x, 0, pos.pos.y) - gameObj->position();
  lookAngle = MyMath::Angle({std::trunc(way.x), 0, std::trunc(way.z)});
}

// On the way to a seat, and until it has turned there, it still stands. With food in the hand it eats.
int16_t restAction(const Base& who) {
  const bool stands = who.isWaitMove || who.action == who.standAction;
  const SeatObject* const seat = stands ? nullptr : Place::gI().getChairObj(who.IDChair);
  if (!seat) return who.standAction;
  const auto* const guest = dynamic_cast<const Mirel*>(&who);
  if (guest && guest->clothes.getSeriByID(guest->food.idModelFood)) return guest->food.actionAnimLoop;
  // With -1 all places share the seat's action; otherwise the place decides.
  return seat->IDItemDynamic == -1 ? seat->action : seat->getActionSeat(who.IDSeat);
}

bool Base::isSitOnSomeThing() const {
  // The listed actions count as sitting even where no seat object is found.
  return restAction(*this) != standAction || action == GHE_CAO || action == SIT || action == NAM_GIUONG ||
         action == ActionInfo::ACTION_SOFA_CAFE;
}
