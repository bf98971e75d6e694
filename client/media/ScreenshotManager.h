#pragma once
#include <cstdint>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Singles.h"

// Pictures into the phone's gallery, and out of it.
class ScreenshotManager {
 public:
  static ScreenshotManager& gI() { return engine::single<ScreenshotManager>(); }

  // A photo of the world without the interface, which goes away for a second. There is one at a time.
  void captureScreenshot();
  void update();  // each frame

  // The player picks one: as the own profile picture, or for the window that the server has opened.
  static constexpr int8_t T_PROFILE = 0, T_IMAGE_CUSTOM = 1;
  void GetImageFromGallery(int8_t typ);
  int8_t type() const { return type_; }  // what it is picked for

 private:
  void TakeScreenshotAndSave();

  int8_t type_ = T_PROFILE;
  bool isStartCaptureScreenShot_ = false;
  float timeSaveScreenShot_ = 0;                     // seconds since the interface went away
  std::vector<engine::Ref<engine::Object>> hidden_;  // what comes back
};
