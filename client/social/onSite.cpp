#include "client/social/onSite.h"

#include "client/cars/CarObj.h"
#include "client/characters/Mirel.h"
#include "client/characters/PetOnShow.h"
#include "client/characters/WornPart.h"
#include "client/pets/PetManager.h"
#include "client/ui/Borrowed.h"
#include "client/world/Figure.h"
#include "client/world/Load.h"
#include "client/world/borrow.h"

std::unique_ptr<Mirel> makePerson(int32_t id, const std::string& name, int8_t gender,
                                  const std::vector<WornPart>& parts) {
  auto who = std::make_unique<Mirel>(id, name);
  who->gender = gender;
  for (const WornPart& each : parts)
    if (auto part = each.make()) who->clothes.addSeri(std::move(part));
  return who;
}

void borrowSite(Borrowed& by) {
  by.onReturn([] {
    if (auto* const pets = engine::singleIfMade<PetManager>()) pets->clearPetShowInfo();
  });
  hidePeople(by);
  borrowCamera(by, CameraPlayer::Type_None);  // until it knows whom to look at
  CameraPlayer* const camera = CameraPlayer::gI();
  if (!camera) return;
  camera->lockCamera = true;
  camera->canRotateCamera = false;
}

int towardsCamera() {
  CameraPlayer* const camera = CameraPlayer::gI();
  return int(camera ? camera->object().euler().y : 0) + 180;
}

void showPetBeside(engine::Vec3 place, const std::optional<PetOnShow>& pet) {
  // As the camera sees it: further back, where the picture reaches down to the ground.
  constexpr engine::Vec3 kBeside{-8, 0, -20};
  if (!pet) return PetManager::gI().clearPetShowInfo();
  const int angle = towardsCamera();
  PetManager::gI().loadPetShowInfo(*pet, place + engine::fromEuler({0, angle, 0}) * kBeside, angle);
}

void showCarBeside(const Mirel& who) {
  constexpr engine::Vec3 kBehind{8, 0, -35};
  constexpr int kTurned = 50;
  if (!who.car || !who.isShowModel || who.car->isActive()) return;
  who.car->isMe = false;  // it only stands there
  who.car->object().setParent(nullptr);
  who.car->SetPosition(who.GetPosition() + who.gameObj->directionToWorld(kBehind), who.GetAngle() + kTurned);
  who.car->Active();
}

std::unique_ptr<Figure> standBeforeCamera(std::unique_ptr<Mirel> who, engine::Vec3 place,
                                          const std::optional<PetOnShow>& pet) {
  auto figure = std::make_unique<Figure>(std::move(who), Load::RayCastToY(place), towardsCamera());
  showPetBeside(place, pet);
  CameraPlayer* const camera = CameraPlayer::gI();
  if (!camera) return figure;
  camera->SetTarget(&figure->mirel().body.GetCameraTarget());
  if (camera->currentType != CameraPlayer::Type_Profile) camera->setCamera(CameraPlayer::Type_Profile);
  return figure;
}
