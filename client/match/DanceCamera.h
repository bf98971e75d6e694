#pragma once
#include <vector>

#include "client/match/BeatMap.h"
#include "engine/core/Object.h"
#include "engine/resources/Texture.h"

class MyAsset;

// Looks at a match: through the intro, then from mount to mount of a rig that moves, or from one place. The
// world's camera is free again when the match ends.
class DanceCamera {
 public:
  enum Type { MOTIONCAMERA, NOMOTIONCAMERA, INVITECAMERA, INTROCAMERA = 4 };

  explicit DanceCamera(const std::vector<CameraInfo>& cues);
  ~DanceCamera();

  bool LoadCamera();  // each step, until the rigs are there or cannot be had
  void SwitchCamera(Type type);
  bool isIntroOver() const;
  void UpdateMotionCamera(float musicTime);  // each step while the song plays
  void approachFront();                      // each step while pairs set out
  void StopMotionCamera();
  // What an eye of its own sees of whoever dances there, until the match ends; none without the rig.
  engine::TexturePtr watch(engine::Vec3 dancer) const;
  static engine::TexturePtr watch(engine::Vec3 dancer, engine::Object& owner);  // as long as that is there

  Type typeCamera = NOMOTIONCAMERA;
  int curCamera = 0;  // the mount, from 1 on

 private:
  void rideOn(engine::Object& mount);
  void standAt(engine::Vec3 position, float yaw);
  void changeCameraMotion(int CamID, bool camEdit);
  void changeToAny(int butNot);

  const std::vector<CameraInfo> cameraList_;  // in the order of their times
  std::shared_ptr<MyAsset> rig_;
  engine::Ref<engine::Object> goCameraIntro_, goCameraDance_;
  int numCam_ = 0;  // mounts
  int curCamPlay_ = -1;
  float curTimeCamAnim_ = 0;
  bool isEditCam_ = false;
};
