#pragma once
#include "engine/core/Object.h"

class Borrowed;

// Holds the world's camera in a race: it flies around a car until the countdown, and then follows it from
// behind.
class CamRacing : public engine::Behaviour {
 public:
  // None without a world camera. It is put back with all that the screen has borrowed.
  static engine::Ref<CamRacing> borrow(Borrowed& by, engine::Object& target);
  void end();  // the camera hangs nowhere then

  engine::Ref<engine::Object> target;
  bool isFollowing = false;    // the countdown has begun
  void AddForce(float force);  // of a hit: it shakes

  void started() override;
  void step() override;

 private:
  void flyAround();
  void follow();
  engine::Vec3 Shake();

  engine::Ref<engine::Object> cam_, goCameraIntro_;
  float a_ = 0;                        // degrees that it shakes by
  engine::Vec3 phase_{0, 0.3f, 0.6f};  // of each axis, 0 to 1
};
