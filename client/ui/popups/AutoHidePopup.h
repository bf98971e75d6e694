#pragma once
#include <string>

#include "client/ui/Popup.h"
#include "client/ui/parts/FreeSpot.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class Label;
class Task;
}  // namespace engine

// The server's banner at the bottom edge, with one button at the most. It goes by itself and lets everything
// else be used meanwhile.
class AutoHidePopup : public Popup {
 public:
  static AutoHidePopup& gI() { return engine::single<AutoHidePopup>(); }
  AutoHidePopup() { SetNewUI(); }

  // The action tells the server about popup `ID`; without one (-1) there is no such button.
  void start(int32_t ID, int step, const std::string& info, const std::string& cmdText, float timeShow);

  void SetNewUI() override;
  void update() override { findSpot(); }
  bool comesLate() const override { return true; }
  bool takesKeys() const override { return false; }

 private:
  void findSpot();
  engine::Task closeAfter(float time);
  int showing_ = 0;  // a newer banner has its own time
  FreeSpot spot_;

 public:  // bound from the template
  engine::Ref<engine::Label> text;
  MyButton btnAction, btnClose;
};
