#pragma once
#include <cstdint>

#include "engine/core/Object.h"

// The base of every context menu in the world. The canvas holds one current menu.
class MenuMain {
 public:
  MenuMain() = default;
  MenuMain(const MenuMain&) = delete;
  MenuMain& operator=(const MenuMain&) = delete;
  virtual ~MenuMain() = default;

  virtual void show();
  virtual void update() {}     // each physics step while current
  virtual void updateKey() {}  // each frame while current and no popup takes the input
  virtual void SetNewUI() {}
  virtual void InitUI() {}

  static void end();  // whichever is open
  static engine::Ref<engine::Object>& preObjMenu();

  enum Use { Closed, Shown, Listed };
  void note(Use use) const;  // for the server

  engine::Ref<engine::Object> objMenu;
  int8_t IDmenu = 0;  // 1 character, 2 quick actions, 5 people and things of the place, 6 pet
};
