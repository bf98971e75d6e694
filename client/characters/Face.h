#pragma once
#include <cstdint>
#include <optional>

#include "engine/core/Object.h"

namespace engine {
class SkinnedRenderer;
}

// Expressions, blinking and talking. Each of them is a shape of the head's mesh, with a weight of 0 to 100.
class Face {
 public:
  static constexpr int Type_faceDefault = 0, Type_faceTalk = 1, Type_faceCloseEye = 2;

  void wear(engine::Object& head);  // the one that has just been put on
  int blendshapeCount() const;

  // The face at rest. A texture above 0 is painted on it as soon as it is there.
  void changeFace(int16_t type, int16_t IDtexture);
  void playFaceAni(int type);  // for some seconds
  void stopFaceAni();
  void changeBlendShapeFace(int type, float weight);
  void updateFace();  // each physics step

  float chat = 0;  // seconds that it still talks

 private:
  float weight(int type) const;
  void show(int type);
  void paint();
  void talk();
  void rest();
  void fadeOut();
  void fadeIn();

  engine::Ref<engine::SkinnedRenderer> face_;
  int16_t texture_ = 0;  // still to be painted
  struct Wanted {
    int16_t type, texture;
  };
  std::optional<Wanted> early_;  // it was told before there was a head
  int mainFace_ = Type_faceDefault, currentTypeFace_ = Type_faceDefault;
  int stopBlendShapeType_ = -1;  // fades out
  float curWeight_ = 0;          // of the current one
  bool isPlayFaceAni_ = false;
  float timePlayAniFace_ = 0, timeRandCloseEyes_ = 0;  // seconds; 0: not drawn yet
  float curWeightChat_ = 0;
  bool isMouthClosing_ = false;
};
