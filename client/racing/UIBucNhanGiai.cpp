/*
 * Shows the winners of a race on a podium in the map. setTop() is called for each car placed: it
 * stands the driver on a step and, for place 1, puts the car on the plinth that frame() turns.
 * winners_ holds the drivers on the steps, so that frame() can have them cheer and hiding can stop
 * it.
 */
#include "client/racing/UIBucNhanGiai.h"

#include "client/characters/Mirel.h"
#include "engine/physics/RigidBody.h"
#include "engine/templates/Binding.h"

using namespace engine;

static const Binding<UIBucNhanGiai> parts({part("PosTop", &UIBucNhanGiai::PosTop),
                                           part("PosCar", &UIBucNhanGiai::PosCar)});

static constexpr int16_t kCheer = 107;

void UIBucNhanGiai::created() { parts.bind(*this, object()); }

void UIBucNhanGiai::showBucNhanGiai(bool isShow) {
  object().setActive(isShow);
  if (isShow) return;
  // Only the cheer is cancelled; another action goes on.
  for (const auto& each : winners_)
    if (each && each->action == kCheer) each->CancelAction();
  winners_.clear();
}

static void stand(Object& who) {
  who.setLocalPosition(Vec3(0));
  who.setLocalEuler(Vec3(90));
}

void UIBucNhanGiai::setTop(RaceCarObj& car, int place) {
  showBucNhanGiai(true);
  car.DestroyCar(false);
  if (Mirel* const driver = car.OwnerRace.get(); driver && driver->gameObj) {
    // Place 2 looks for "Top_2"; a driver whose place has no step is hidden.
    if (Object* const step = PosTop->find("Top_" + std::to_string(place))) {
      driver->SetParentObj(step);
      stand(*driver->gameObj);
      winners_.emplace_back(*driver);
    } else {
      driver->body.hideModel();
    }
  }
  if (place != 1) return;
  if (auto* const body = car.object().get<RigidBody>()) body->remove();
  car.object().setParent(PosCar.get());
  stand(car.object());
  car.Active();
}

// As long as confetti falls.
void UIBucNhanGiai::cheer() {
  // Asked each frame, so a driver whose action has changed cheers again while he is still under
  // PosTop.
  for (const auto& each : winners_)
    if (each && each->gameObj && each->action != kCheer && each->gameObj->isBelow(*PosTop))
      each->SetNextAction(kCheer, -1);
}

void UIBucNhanGiai::frame() {
  cheer();
  PosCar->turn(kForward, 1);
  if (!PosCar->children().empty()) PosCar->child(0).setLocalPosition(Vec3(0));
}
