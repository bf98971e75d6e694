// Cars: the own one, and whose it rides in.
#include "client/characters/Mirel.h"

#include "client/base/layers.h"
#include "client/cars/CarObj.h"
#include "client/characters/Place.h"
#include "client/data/ItemPart.h"
#include "client/net/GlobalService.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "engine/physics/Collider.h"

using namespace engine;

// --- The own car

Object& Mirel::carHold() {
  struct Cars {
    Ref<Object> hold;
  };
  auto& hold = single<Cars>().hold;
  if (!hold) hold = Object::make("Cars");
  return *hold;
}

void Mirel::AddCar(Object& part, int16_t idPart) {
  car = part.get<CarObj>();
  if (!car) return;
  part.setParent(&carHold(), Keep::Local);
  part.name = "Car_" + std::to_string(idPart) + "_" + name;
  Object::make("car_" + std::to_string(ID), &part, layers::Car)
      .add<BoxCollider>(Vec3(0, 7, 0), Vec3(28, 14, 50));
  car->ID = ID;
  car->IDPart = idPart;
  car->isMe = isOwn();
  car->hideCar();
  if (carInfo_.idCar == idPart) car->SetCarInfo(carInfo_);
  if (const auto parked = std::exchange(parkedCar_, std::nullopt))
    SetParkedCar(parked->first, parked->second);
}

// Where its driver steps onto the road. All have to agree on that, also who comes later.
static bool staysThere(const CarObj& car) {
  constexpr int16_t kRoad = 1;
  return Place::gI().cellType(car.GetJoin(0).position() + car.object().forward()) == kRoad;
}

void Mirel::SetParkedCar(Vec3 pos, int angle) {
  if (!car) {
    parkedCar_.emplace(pos, angle);
    return;
  }
  car->SetPosition(pos, angle);
  if (staysThere(*car)) car->Active();
}

void Mirel::SetInfoCar(const CarInfo& info) {
  carInfo_.change(info);
  if (car && car->IDPart == carInfo_.idCar) car->SetCarInfo(carInfo_);
}

void Mirel::SetCarMove(Vec3 pos, int angle) {
  if (car) return car->SetMove(pos, angle);
  if (!needSetActionCar_) return;
  needSetActionCar_->pos = pos;
  needSetActionCar_->angle = angle;
}

Vec3 Mirel::GetPosition() const {
  return needSetActionCar_ && needSetActionCar_->owner == ID ? needSetActionCar_->pos : Base::GetPosition();
}

// --- In and out

void Mirel::SetActionCar(bool isOut, int32_t carID, int seat, Vec3 pos, int angle) {
  tellsPlace = false;  // it would count as a walk out of the car
  GlobalService::gI().SetActionInCar(isOut, carID, seat, pos, angle);
}

void Mirel::SetInfoIncar(CarAction it, bool wait) {
  const bool isIn = IDCar != -1 || std::exchange(needSetActionCar_, std::nullopt);
  if (it.isOut && !isIn) return leaveCarAt(it);  // it has got out by itself
  if (it.angle == -1) {
    it.pos = GetPosition();
    it.angle = GetLookAngle();
  }
  CarObj* const ridden = CarObj::of(it.owner);
  if (ridden && !wait) return OnActionCar(*ridden, it);
  if (it.isOut) {
    if (!isShowModel) body.showModel();
    OutCar();
    if (it.owner == ID) SetParkedCar(it.pos, it.angle);
    return setPosition(it.pos);
  }
  body.hideModel();
  needSetActionCar_ = it;
}

// The car stands where others see it, unless it has left the place together with it.
void Mirel::leaveCarAt(const CarAction& it) {
  const bool hasLeft = isOwn() && !(car && car->isActive());
  if (it.owner == ID && !hasLeft) SetParkedCar(it.pos, it.angle);
}

// Whose car will never come is seen on foot.
static bool mayCome(int32_t owner) {
  const Mirel* const driver = Place::gI().getMirel(owner);
  if (!driver) return Place::gI().isComing(owner);
  const SeriPartPtr part = driver->clothes.getSeriByZorder(ItemPart::XE_HOI);
  return part && !part->error;
}

void Mirel::retryCar() {
  if (!needSetActionCar_) return;
  CarObj* const ridden = CarObj::of(needSetActionCar_->owner);
  if (!ridden && mayCome(needSetActionCar_->owner)) return;
  const CarAction it = *std::exchange(needSetActionCar_, std::nullopt);
  if (ridden) return OnActionCar(*ridden, it);
  body.showModel();
  setPosition(it.pos);
}

void Mirel::OnActionCar(CarObj& ridden, const CarAction& it) {
  if (it.owner == ID) ridden.SetPosition(it.pos, it.angle);
  const Vec3 beside = ridden.GetJoin(it.seat).position();
  if (!isShowModel) body.showModel();  // it has waited for the car
  if (it.isOut) {
    OutCar();
    resetPath();  // it may still be on its way there
    Stand();
    tellsPlace = isOwn();
    setPosition(RaycastToGround(beside, 50, 100));
    setAngle(it.angle);
    if (it.owner == ID) staysThere(ridden) ? ridden.Active() : ridden.hideCar();
    return;
  }
  ridden.Active();
  SetMoveTo(beside, -1, false);
  for (const auto kind : {PetManager::Kind::Pets, PetManager::Kind::Babies})
    if (Pet* const pet = PetManager::gI().mainPet(*this, kind); pet && pet->gameObj)
      pet->SetMoveTo(beside, -1, false);
  queueAction(it.action, int16_t(it.angle));
  carSeatAct_ = it.action;
  IDSeat = int16_t(it.seat);
  IDCar = it.owner;
}

void Mirel::InCar() {
  CarObj* const ridden = CarObj::of(IDCar);
  if (!ridden) return;
  ridden->Active();
  ridden->SetIn(*this, IDSeat, false);
  isIncar = true;
  carBackStandAct_ = std::exchange(standAction, carSeatAct_);
}

void Mirel::OutCar() {
  if (std::exchange(needSetActionCar_, std::nullopt)) body.showModel();
  if (IDCar == -1) return;
  const Seated left = leaveSeat();
  CarObj* const ridden = CarObj::of(left.IDCar);
  queueAction(0, -1);
  nextAction = 0;
  if (!left.isIncar) return;  // it never got there
  const Vec3 beside = ridden ? ridden->GetJoin(left.IDSeat).position() : GetPosition();
  SetParentObj(nullptr);
  setPosition(RaycastToGround(beside, 50, 100));
  setAngle(GetAngle());
  for (Pet* const pet : PetManager::gI().petsOf(ID, PetManager::Kind::Every)) {
    if (pet->isIncar) pet->clearActionInteract();  // it eats no longer than the ride lasts
    if (!pet->gameObj || pet->isOnAction) continue;
    pet->leaveCar(beside);  // or it has come to the door only
    if (isOwn()) pet->doMove(pet->besideOwner());
  }
  showHideColliderRootObj(true);
  standAction = carBackStandAct_;
  Stand();
  tellsPlace = isOwn();
  if (!ridden) return;
  ridden->resetSeatAvailable(left.IDSeat);
  if (ridden->ID == ID) ridden->SetPosition(Vec3(0), -1);  // it does not drive on by itself
}
