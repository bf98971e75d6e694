#pragma once
#include <cstdint>
#include <vector>

#include "engine/resources/Texture.h"
#include "engine/ui/Input.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Widget.h"

// A control of a race, for fingers and keys. While the layout is being edited, a finger moves it and two
// change its size; the device keeps both.
class CustomButton : public engine::Widget, public engine::PressTarget {
 public:
  enum RaceButtonType : uint8_t {
    MOVE_LEFT,
    MOVE_RIGHT,
    BRAKE,
    BOOST,
    DRIFT,
    ITEM_1,
    ITEM_2,
    PERFECT_BOOST,
    SETTING,
    RESET,
    NITRO
  };
  static constexpr float scaleFactor = 2;  // with which a template builds what fingers may scale

  void OnButtonPressed();
  void OnButtonReleased();
  void ButtonOnOff(bool isOn);

  void showMovable(bool isMovable);
  void LoadButtonData();
  void SaveButtonData() const;
  void ResetToDefault();
  bool isSelected = false;  // it follows the fingers

  void created() override;
  void frame() override;
  void becameDisabled() override;
  void pointerDown(const engine::Pointer&) override { press(); }
  void pointerUp(const engine::Pointer&) override { release(); }

 private:
  void press();
  void release();
  void followKeys();
  void followFingers();

  int held_ = 0;  // by how many fingers and keys
  bool isKeyDown_ = false;
  float sway_ = 0;  // degrees, while the layout is being edited
  engine::Vec3 originalPosition_{0}, originalScale_{1};
  engine::Vec2 touch0_{0};    // where the finger was that moves it
  int finger_ = -1;           // which; -1: none yet
  float distance_Begin_ = 0;  // between two fingers; 0: they don't scale it

 public:  // set by the template
  RaceButtonType buttonType = MOVE_LEFT;
  engine::Sprite On, Off;  // its looks, if it has two
  std::vector<engine::Key> keys;
};
