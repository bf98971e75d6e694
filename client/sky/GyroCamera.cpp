/*
 * Turns its object as the phone is held, in each late step while the shared mode is on. Without a
 * gyroscope it does nothing.
 */
#include "client/sky/GyroCamera.h"

#include "engine/device/Gyroscope.h"
#include "engine/templates/Reader.h"

using namespace engine;

static const Registered<GyroCamera> registered("GyroCamera", {});

void GyroCamera::created() {
  if (!gyroscope().present()) return;
  mode().isEnable = true;
  gyroscope().turnOn(true);
}

void GyroCamera::late() {
  if (!gyroscope().present() || !mode().isEnable) return;
  const Quat held = gyroscope().attitude() * aroundAxis(kForward, 180);
  object().setRotation(fromEuler({90, 180, 0}) * held);
  if (!mode().isDestroy) return;
  // Cleared for the next camera, which would otherwise find isDestroy set and end at once.
  mode() = {};
  remove();
}
