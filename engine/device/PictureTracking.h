#pragma once
#include <functional>
#include <string>

#include "engine/device/Service.h"

namespace engine {

// Recognises printed pictures in what the camera sees.
class PictureTracking : public Service {
 public:
  // The picture's name, and whether it came into sight or was lost.
  void watch(std::function<void(const std::string& picture, bool found)> watcher);

  void prepare(const std::string& answer) override;  // "found PICTURE" or "lost PICTURE" happens at once

 private:
  std::function<void(const std::string&, bool)> watcher_;
};

inline PictureTracking& pictureTracking() { return single<PictureTracking>(); }

}  // namespace engine
