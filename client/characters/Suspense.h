#pragma once

// What flies up from the own head would tell too early what a wheel is about to give, or isn't seen from
// where the camera is. Whoever holds it back for a while says when, from his own source file:
//
//   static const Suspense untilItStands([] { return isTurning; });
struct Suspense {
  explicit Suspense(bool (*isOn)());
  static bool isOn();
};
