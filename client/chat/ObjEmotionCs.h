#pragma once
#include <functional>
#include <memory>

#include "engine/core/Object.h"

struct EmotionInfo;

// A cell of the picker, which shows an emoticon moving.
class ObjEmotionCs : public engine::Behaviour {
 public:
  void SetInfo(int index, std::shared_ptr<EmotionInfo> emotion, std::function<void(int)> chosen);
  void Click();
  void frame() override;

  // --- The sheet from which texts draw their emoticons
  static void setGlyph();  // the table was read: what is new in it follows, once its pictures are there
  static void update();    // each physics step

 private:
  int index_ = 0;
  std::shared_ptr<EmotionInfo> emotion_;
  std::function<void(int)> chosen_;
};
