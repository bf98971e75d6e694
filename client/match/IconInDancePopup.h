#pragma once
#include "client/ui/Popup.h"

// The faces that a dancer can make.
class IconInDancePopup : public Popup {
 public:
  static IconInDancePopup& gI() { return engine::single<IconInDancePopup>(); }

  void SetNewUI() override;
  void InitUI() override;

  engine::Ref<engine::Object> tabContent;
};
