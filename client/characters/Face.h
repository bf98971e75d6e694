#pragma once
#include <cstdint>

#include "engine/core/Object.h"

namespace engine {
class SkinnedRenderer;
}

// Expressions, blinking and talking. Each shape of the head's mesh is an expression of its own.
class Face {
 public:
  static constexpr int16_t Type_faceDefault = 0, Type_faceTalk = 1, Type_faceCloseEye = 2;

  // The head that has just been put on; without shapes it keeps one expression.
  void wear(engine::Object& head);

  // The resting face. A texture above 0 is painted on it, once it is there.
  void changeFace(int16_t type, int16_t IDtexture);
  void playFaceAni(int type);  // for some seconds
  void stopFaceAni();
  void changeBlendShapeFace(int type, int weight);
  void updateFace();  // each physics step

  float chat = 0;  // seconds that it still talks

 private:
  float weight(int type) const;
  void show(int type, int other);
  void talk();
  void rest();
  void fadeOut();
  void fadeIn();

  engine::Ref<engine::Object> faceObj_;
  engine::Ref<engine::SkinnedRenderer> faceSkinRenderer_;
  int blendshapeCount_ = 0;
  int mainFace_ = 0, currentTypeFace_ = 0, stopBlendShapeType_ = -1;
  int curWeight_ = 0, curWeightChat_ = 0;
  bool isPlayFaceAni_ = false, closingMouth_ = false;
  float timePlayAniFace_ = 0, timeRandCloseEyes_ = 0;
};
