#pragma once
#include <memory>

#include "engine/core/Object.h"
#include "engine/core/Singles.h"

namespace engine {
class CameraFeed;
class MeshRenderer;
}  // namespace engine

// What the phone's camera sees, behind everything that the world's camera sees. Without both lenses, or when
// the player wants none of it, a still picture stands there.
class MyWebcam {
 public:
  static MyWebcam& gI() { return engine::single<MyWebcam>(); }

  enum Lens { NONE = -1, BACK, FRONT };
  void startWebcam(Lens lens);  // BACK while that one plays already: it goes on
  void stopWebcam();
  void onOffAR(bool isOn);
  void update();  // each physics step

  bool isARmode = true;
  int webCamActive = NONE;

 private:
  using Feed = std::shared_ptr<engine::CameraFeed>;
  void init();
  void play(Lens lens);
  void pause();
  void show(bool isLive);

  Feed back_, front_;
  engine::Ref<engine::MeshRenderer> plane_;
  engine::Ref<engine::Object> background_;
};
