#pragma once
#include <string>

#include "engine/core/Object.h"
#include "engine/core/Singles.h"
#include "engine/core/Task.h"

namespace engine {
class VideoPlayer;
}

// A panel of the interface that plays a clip from the web.
class UIVideoClip : public engine::Behaviour {
 public:
  static void addURLVideo(const std::string& uri);  // it plays from the next frame on

  void started() override;
  void frame() override;

 private:
  struct Wanted {
    std::string url;
    bool isAddVideo = false;
  };
  static engine::Task play(engine::Ref<engine::VideoPlayer> player, std::string url);
  engine::Ref<engine::VideoPlayer> videoPlayer_;
};
