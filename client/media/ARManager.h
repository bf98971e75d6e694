#pragma once
#include <string>

#include "engine/core/Object.h"
#include "engine/core/Singles.h"

// Two printed pictures that the phone's camera recognises: what belongs to the game stands on the one that is
// in sight.
class ARManager {
 public:
  static ARManager& gI() { return engine::single<ARManager>(); }

  bool isLoadAR = false;  // one looks through the phone's camera, whatever for

  void loadAR(engine::Vec3 at);
  void unloadAR();
  engine::Object* getCurTrackingObj() const { return curTracking_.get(); }  // none: none is in sight
  void scaleTrackingObj(float dir);                                         // below 0 it grows

  engine::Ref<engine::Object> ARCamera, ImageTarget, ImageTarget2;

 private:
  void onTracking(const std::string& picture, bool isFound);
  engine::Ref<engine::Object> curTracking_;
};
