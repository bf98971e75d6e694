/*
 * Sets up a car from its scene object, hands out its places and takes its looks. created() turns
 * the seat points into plain records, which the look-ups for a free place, SetIn and free() then
 * share. Finding a place does not reserve it: only SetIn marks it as taken.
 */
#include "client/cars/CarObj.h"

#include "client/characters/Mirel.h"
#include "client/characters/NameScript.h"
#include "client/characters/Place.h"
#include "engine/render/MeshRenderer.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<CarWP> way("CarWP", {field("next", &CarWP::next)});
static const Registered<CarObj> registered(
    "CarObj", {field("body", &CarObj::body), field("paintbody", &CarObj::paintbody),
               field("shadow", &CarObj::shadow), field("wLF", &CarObj::wLF), field("wRF", &CarObj::wRF),
               field("wLR", &CarObj::wLR), field("wRR", &CarObj::wRR),
               field("listPosJoin", &CarObj::listPosJoin), field("listPosSeat", &CarObj::listPosSeat),
               field("listPosPet", &CarObj::listPosPet), field("carWP", &CarObj::carWP)});

CarObj* CarObj::of(int32_t owner) {
  // An owner of -1 stands for nobody; the result is also null when the owner is not in the place
  // or has no car.
  const Mirel* const who = owner == -1 ? nullptr : Place::gI().getMirel(owner);
  return who ? who->car.get() : nullptr;
}

void CarObj::created() {
  posSeat_ = takeSeats(listPosSeat);
  posPet_ = takeSeats(listPosPet);
  // Once top_ exists, the body, the shadow and all four wheels were there. turnWheels relies on
  // this and checks top_ alone.
  if (!body || !shadow || !wLF || !wRF || !wLR || !wRR) return;
  top_ = Object::make("top", &object());
  top_->setRotation(shadow->rotation());
  for (const auto& part : {body, wLF, wRF, wLR, wRR}) part->setParent(top_.get());
}

// --- Places

std::vector<CarObj::Seat> CarObj::takeSeats(std::vector<Ref<Object>>& points) {
  std::vector<Seat> seats;
  for (const auto& point : points) {
    // Empty points leave no gap, so the seats behind them move up by one number.
    if (!point) continue;
    seats.push_back({point->localPosition(), point->localEuler().y});
    point->destroy();
  }
  points.clear();
  return seats;
}

Object& CarObj::GetJoin(int seat) const {
  if (listPosJoin.empty()) return object();
  // The seat is raised to 0 before the cast, since -1 would become a huge index. With 4 points,
  // seat 9 uses the last one.
  const auto& join = listPosJoin[std::min(size_t(std::max(seat, 0)), listPosJoin.size() - 1)];
  return join ? *join : object();
}

int CarObj::firstFree(const std::vector<Seat>& seats, size_t from) {
  for (size_t i = from; i < seats.size(); ++i)
    if (!seats[i].isTaken) return int(i);
  return -1;
}

// Seat 0 is kept for the owner, who gets it without a check whether it is taken; others search
// from 1 and get -1 when the car is full.
int CarObj::GetSeatAvailable(bool isOwner) const { return isOwner ? 0 : firstFree(posSeat_, 1); }

int CarObj::GetSeatPetAvailable() const { return firstFree(posPet_, 0); }

void CarObj::free(std::vector<Seat>& seats, int seat) {
  if (seat >= 0 && size_t(seat) < seats.size()) seats[size_t(seat)].isTaken = false;
}

void CarObj::SetIn(Base& who, int seat, bool isPet) {
  // People and pets are numbered separately, so each list has a seat 0 of its own.
  auto& seats = isPet ? posPet_ : posSeat_;
  const bool isKnown = seat >= 0 && size_t(seat) < seats.size();
  const Seat at = isKnown ? seats[size_t(seat)] : Seat();
  if (isKnown) seats[size_t(seat)].isTaken = true;
  who.SetParentObj(body ? body.get() : &object());
  who.gameObj->setLocalPosition(at.position);
  who.gameObj->setLocalEuler({0, at.yaw, 0});
  who.showHideColliderRootObj(false);
  Object* const name = who.gameObj->find("name");
  if (auto* const tag = name ? name->get<NameScript>() : nullptr) tag->setRoof(top());
}

float CarObj::top() const {
  float top = 0;
  if (!body) return top;
  for (const auto& part : body->children())
    if (const auto* const shape = part->get<MeshRenderer>(); shape && shape->mesh())
      top = std::max(top, shape->mesh()->bounds.max.y);
  return top;
}

// --- Its looks

void CarObj::SetCarInfo(const CarInfo& info) {
  carInfo_.change(info);
  // While this stays true, step() tries the paint again, as it does for a car that is not active
  // yet.
  isChangeCarInfo_ = !isActive() || !carInfo_.paint(paintbody.get());
}
