/*
 * Makes a racing car out of a park car's model, seats its driver, and lets him go again at the
 * end. make() comes first: it adds the body and sets ID, which setPlayer() later compares with the
 * driver's own car before it takes over his paint. setPlayer() swaps the driver's Animation for an
 * Animator, and DestroyCar() swaps them back. Paint that can't be applied at once is left to
 * step().
 */
#include "client/racing/RaceCarObj.h"

#include "client/base/layers.h"
#include "client/cars/CarObj.h"
#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "engine/animation/Animation.h"
#include "engine/animation/Animator.h"
#include "engine/animation/NamedClip.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/EvenMotion.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/templates/Reader.h"
#include "engine/templates/Template.h"

using namespace engine;

static const Registered<RaceCarObj> registered(
    "RaceCarObj", {field("body", &RaceCarObj::body), field("paintbody", &RaceCarObj::paintbody),
                   field("wheels", &RaceCarObj::wheels), field("shadow", &RaceCarObj::shadow),
                   field("skid1", &RaceCarObj::skid1), field("skid2", &RaceCarObj::skid2),
                   field("carSkid", &RaceCarObj::carSkid), field("carNitro", &RaceCarObj::carNitro),
                   field("carHit", &RaceCarObj::carHit), field("guestMode", &RaceCarObj::guestMode)});

// --- From the park to the track

void RaceCarObj::setGravity() {
  // With SCALE at 20 units a metre, 180 units are 9 metres a second squared.
  physics().gravity = {0, -180, 0};
  physics().sleepThreshold = 0.1f;
  physics().contactOffset = 0.2f;
}

// The box comes from one common template, so cars collide alike whatever their model looks like.
// Without that template there is no race car, hence the throw.
static void giveBody(Object& car) {
  const TemplatePtr shape = resources().load<Template>("model/RaceCar/Car");
  if (!shape) throw std::runtime_error("the shape of race cars is missing");
  const auto& box = shape->object().need<BoxCollider>();
  auto& own = car.add<BoxCollider>(box.center(), box.size());
  own.setFriction(box.friction());
  own.setBounce(box.bounce());
}

RaceCarObj& RaceCarObj::make(Object& model, int32_t ID) {
  if (auto* const parked = model.get<CarObj>()) parked->setEnabled(false);  // it still knows the seats
  for (auto* const collider : model.getBelow<CapsuleCollider>()) collider->setEnabled(false);
  model.layer = layers::Moving;
  giveBody(model);
  if (!model.get<SoundSource>()) model.add<SoundSource>();
  model.add<EvenMotion>();

  auto* const found = model.get<RaceCarObj>();
  RaceCarObj& car = found ? *found : model.add<RaceCarObj>();
  car.ID = ID;
  car.rigid_ = model.add<RigidBody>();
  car.rigid_->setTurning(kUp);
  car.remote_.isQueue = car.guestMode;
  // An ID of 0 means that the catalogue has no such car; the default stat_ and the model's name
  // then stay.
  if (const RaceCarStat stat = GameData::gI().raceCars->getRaceCarStat(ID); stat.ID != 0) {
    car.stat_ = stat;
    model.name = stat.name;
  }
  car.setEnabled(true);
  model.setActive(true);
  return car;
}

// --- People

// Girls have clips of their own.
static void giveClips(Animator& animator, bool isGirl) {
  const auto controller =
      resources().load<Template>("NewUI/VX2/image/RaceScr/UIAnimation/RaceCarAnim/animRaceCar");
  if (!controller) return;
  auto clips = controller->object().need<Animator>().clipList();
  // A clip is replaced only if one of her own loads; otherwise the common one stays in the list.
  for (NamedClip& each : clips)
    if (const auto own = isGirl ? resources().load<Clip>("Data/drivers#g@" + each.name) : nullptr)
      each.clip = own;
  animator.addClips(clips);
}

void RaceCarObj::setPlayer(Mirel& driver) {
  constexpr int16_t kDrives = 120;
  OwnerRace = driver;
  driver.resetPath();
  if (auto* const parked = object().get<CarObj>()) {
    parked->SetIn(driver, 0, false);
  } else {
    // The parent is set before the local position and angles, since those count from the seat.
    driver.SetParentObj(object().find("car_02/ghe lai"));
    driver.gameObj->setLocalPosition(Vec3(0));
    driver.showHideColliderRootObj(false);
  }
  driver.gameObj->setLocalEuler(Vec3(0));
  driver.tag.clearShadow();
  driver.action = kDrives;
  driver.isWaitAnim = true;

  driver.gameObj->need<Animation>().setEnabled(false);
  if (!driver.gameObj->get<Animator>())
    giveClips(driver.gameObj->add<Animator>(), driver.gender == Mirel::GIRL);
  if (driver.carInfo().idCar == ID) SetCarInfo(driver.carInfo());
}

void RaceCarObj::DestroyCar(bool isDestroyCar) {
  // This comes before the driver is let go, because fade() also brings back the name on his tag.
  fade(0);
  if (OwnerRace && OwnerRace->gameObj) {
    if (auto* const animator = OwnerRace->gameObj->get<Animator>()) animator->remove();
    OwnerRace->gameObj->need<Animation>().setEnabled(true);
    // He leaves the car before it is destroyed or hidden, so that he doesn't share its fate.
    OwnerRace->SetParentObj(nullptr);
    OwnerRace->showHideColliderRootObj(true);
    OwnerRace->tag.loadShadow();
    OwnerRace->resetAction();
  }
  skid(false);
  showNitro(false);
  showSpeed(false);
  isDestroyCar ? object().destroy() : hideCar();
}

// --- Its looks

void RaceCarObj::SetCarInfo(const CarInfo& info) {
  carInfo_.change(info);
  // A hidden car isn't painted yet. The flag stays set until paint() succeeds, and step() tries
  // again while the car races.
  isChangeCarInfo_ = !object().active() || !carInfo_.paint(paintbody.get());
}
