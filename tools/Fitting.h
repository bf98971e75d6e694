/*
 * Dresses and poses one person in a loaded scene and hands out the camera that looks on. dress has
 * to come first, since take and person use the person that it makes; stepBack only moves the
 * camera. dress and take run some frames before they return, so that what they change can play
 * out.
 */
#pragma once
#include <cmath>
#include <memory>

#include "client/app/scenes/builtAssets.h"
#include "client/app/scenes/people.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "engine/core/Loop.h"
#include "engine/core/Pool.h"
#include "engine/render/Camera.h"
#include "engine/render/Window.h"
#include "engine/templates/Template.h"

// One person at a time, to look at from any distance.
class Fitting {
 public:
  static constexpr float kStep = 9, kToOwn = 190;  // the world's camera is so far from whom one plays
  static constexpr int kPicture = 768;

  Fitting() {
    useBuiltContent({1, 3, 11});
    engine::instantiate("scenes/Wardrobe");
    eye_ = engine::allCameras().front();
    eye_->fieldOfView = 30;
    engine::window().resize(kPicture / 2, kPicture);
    engine::pool().waitEachFrame(true);
  }

  // Over the clothes that everybody begins with.
  void dress(const ItemPart& in) {
    person_ = std::make_unique<Mirel>(1, in.name);
    makeBody(*person_, in.gender == Mirel::BOY ? Mirel::BOY : Mirel::GIRL);
    // Clothes that everybody begins with are on already and aren't added a second time.
    if (!person_->clothes.getSeriByID(in.ID)) person_->clothes.addNewSeriPart(in);
    run(60);
    person_->tag.showName(false);
  }

  void take(int16_t action, int angle) {
    person_->setAngle(angle);
    person_->SetNextAction(action, -1);
    run(40);
  }

  void stepBack(float distance) {
    const engine::Vec3 middle{0, 15, 0};
    // The direction has length 1, so distance is the true one to middle: 190 puts the camera near
    // {0, 104, -168}.
    eye_->object().setPosition(middle + engine::normalized(engine::Vec3(0, 90, -170)) * distance);
    eye_->object().lookAt(middle);
  }

  const engine::Camera& eye() const { return *eye_; }
  Mirel& person() { return *person_; }

 private:
  void run(int frames) {
    for (int i = 0; i < frames; ++i) {
      person_->update();
      engine::loop().runFrame(false);
    }
  }

  engine::Ref<engine::Camera> eye_;
  std::unique_ptr<Mirel> person_;
};
