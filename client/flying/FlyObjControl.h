#pragma once
#include <vector>

#include "engine/core/Object.h"

// Something that one person throws at another: it flies in an arc, or like a boomerang there and back. Then
// both do what the throw does to them. Its children "objS", "objM" and "objE" show from the beginning, from
// the middle on, and after the end.
class FlyObjControl : public engine::Behaviour {
 public:
  // Settings of the template. Heights are above the ground on which people stand.
  float yStart = 0, yMiddle = 0, yEnd = 0;
  float vFly = 0;                // units in ten frames
  bool autoSetVY = true;         // the arc follows from the distance
  float vYStart = 0, vYEnd = 0;  // how fast it climbs and falls, in percent a frame
  bool RandomPosEnd = false, RandomRotate = false;
  engine::Vec3 RandomRange{0}, vRotate{0};  // vRotate: degrees a frame
  bool IsBumeran = false;
  int16_t actionEndFrom = 0, actionEndTo = 0;  // 0: none
  float timeDestroy = 0;                       // seconds that it stays after the end

  void setPos(engine::Vec3 startPos1, engine::Vec3 endPos1);
  // Actions of 0 leave those of the template.
  void setAction(int32_t IDFrom1, int32_t IDTo1, int16_t actionEndFrom1, int16_t actionEndTo1);

  void created() override;
  void frame() override;

 private:
  void setArc();
  float nextHeight(float height, float left);
  void doEndAction();

  engine::Vec3 startPos_{0}, endPos_{0}, curPos_{0}, vDir_{0};
  int32_t IDFrom_ = 0, IDTo_ = 0;
  float distance_ = 0, vBumeran_ = 0;  // vBumeran: degrees a frame
  float yEN_ = 0, yOffset_ = 0;
  std::vector<float> listYN_;  // heights of the way down, from its end
  bool isFlying_ = false, isMiddle_ = false;
  float timeEnd_ = 0;
};
