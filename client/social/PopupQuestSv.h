#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

// A short question that the server puts, with one or two answers. What follows from them is its business.
class PopupQuestSv : public Popup {
 public:
  static PopupQuestSv& gI() { return engine::single<PopupQuestSv>(); }

  void startQuestCafe(int32_t id, int8_t step, const std::string& text,
                      const std::vector<std::string>& answers);
  void SetNewUI() override;
  void InitUI() override;

 private:
  void answer(int choice);
  int32_t idQuest_ = 0;
  int8_t lvlPopup_ = 0;
  std::string text_;
  std::vector<std::string> answers_;

 public:  // bound from the template
  engine::Ref<engine::Label> txtInfo, txtSign;
  MyButton btnLeft, btnRight;
};
