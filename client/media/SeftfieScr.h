#pragma once
#include "client/ui/MyScreen.h"
#include "client/ui/parts/MyButton.h"

class EffectStrip;
class Mirel;

// The own character takes a picture of itself: it holds a phone, and one sees what the phone does. It ends as
// soon as the character does something else.
class SeftfieScr : public MyScreen {
 public:
  static SeftfieScr& gI() { return engine::single<SeftfieScr>(); }
  SeftfieScr();
  static bool isSeftfie();  // it is the current screen

  static void startSeftfie();       // asks the server for the pose
  void openSelfie(int16_t action);  // which has come
  void show() override;
  void updateFunction() override;
  void updateKey() override {}  // the world behind takes no taps
  void InitUI() override {}     // the display of the world is hidden
  bool goBack() override;

 private:
  void follow(engine::Object& camera, const Mirel& own, float part);

  engine::Ref<engine::Object> phone_;
  float startTime_ = 0;  // seconds since it was shown

 public:  // bound from the template
  MyButton btnBack, btnTakePic, btnChat, btnEmoji;
  engine::Ref<EffectStrip> effects;
};
