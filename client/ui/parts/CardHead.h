#pragma once
#include <string_view>

#include "engine/core/Object.h"

// The upper end of a window's card: its title, in capitals, and a cross that does what a tap beside it does.
//
//   <Include template="NewUI/Prefabs/VX2/CardHead" name="Head"/>
class CardHead : public engine::Behaviour {
 public:
  void setTitle(std::string_view title);
  void BtnClose_Click();
};

// False where the window has no such head.
bool setCardTitle(engine::Object* window, std::string_view title);
