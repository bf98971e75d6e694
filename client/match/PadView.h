#pragma once
#include <functional>

#include "client/ui/parts/MyButton.h"

namespace engine {
class Picture;
}

// The keys for the thumbs. The player may put them where he likes.
class PadView {
 public:
  // `press` gets each key: Dance::UP, Dance::ENTER ...
  PadView(engine::Object& screen, std::function<void(int)> press);
  void show(bool isShown);
  bool isShown() const { return go4K->activeSelf(); }
  void step();        // what looked pressed is free again
  void followKeys();  // of a keyboard, each frame

  void BtnChangeBtn_Click();  // begins to move them about, and keeps where they are

  engine::Ref<engine::Object> go4K, rtMove, goPanelChangeBtn;
  engine::Ref<engine::Picture> objDoc, btnUp, btnDown, btnLeft, btnRight;
  MyButton btnEnter, btnReset, btnChangeBtn, btnScaleUp, btnScaleDown;

 private:
  void Init4K();
  void SetTouch4K(engine::Vec2 pixel);
  void pressArrow(int arrow);
  void SetTexturePadMove(int arrow, bool isPressed);
  void ChangeScale(float dScale);

  std::function<void(int)> press_;
  int keyTouch_ = 0;             // the arrow that looks pressed; 0: none
  bool isChangeButton_ = false;  // the player moves the keys about
};
