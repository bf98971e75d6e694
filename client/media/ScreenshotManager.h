#pragma once
#include <cstdint>

#include "engine/core/Singles.h"

// Pictures from the phone's gallery.
class ScreenshotManager {
 public:
  static ScreenshotManager& gI() { return engine::single<ScreenshotManager>(); }
  static constexpr int8_t T_PROFILE = 0, T_IMAGE_CUSTOM = 1;

  // The player picks one: as the own profile picture, or for the window that the server has opened.
  void GetImageFromGallery(int8_t typ);
};
