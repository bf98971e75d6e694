#pragma once
#include <array>
#include <cstdint>

#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class Task;
}

// The choice of a language: at the first start by flags, and later from the settings, with a restart.
class SelectLangePopup : public Popup {
 public:
  static SelectLangePopup& gI() { return engine::single<SelectLangePopup>(); }
  SelectLangePopup() { SetNewUI(); }

  void show() override;
  void SetNewUI() override;
  void doSelectLange();         // applies `currentSelect`, from the flags
  void ChangeLange(int lange);  // from the settings

  // Until there is a language nothing goes on: whatever message covers the flags, they come back.
  engine::Task keepAsking();

  int32_t currentSelect = -1;  // as in MyTT::curLange

 private:
  void askForRestart(int lange);

 public:  // bound from the template, in the order of the languages
  std::array<MyButton, 3> btnFlags;
};
