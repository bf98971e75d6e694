#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Object.h"

namespace engine {
class InputField;
class Label;
}  // namespace engine

// What the buttons of a clan's page can call when a template carries it. Its captions are the children
// "Caption_0" to "Caption_24", as far as there are any.
class Clancontroller : public engine::Behaviour {
 public:
  void created() override;

  int32_t Coinval = 0, Gemval = 0;  // to give
  void addCoin_click() { change(Coinval, 10); }
  void subCoin_click() { change(Coinval, -10); }
  void addGem_click() { change(Gemval, 10); }
  void subGem_click() { change(Gemval, -10); }
  void DonatePopup_click() { showDonation(true); }
  void HuyDonatePopup_click() { showDonation(false); }
  void DongYDonatePopup_click();

  void SearchBtnRank_click();
  void CreateClan_click();
  void JoinFam_Click();
  void DaleteFam_Click();
  void LeaveFam_Click();
  void ManageFam_Click();
  void Task_Click();
  void Back_click();

 private:
  void change(int32_t& amount, int32_t by);
  void showDonation(bool isShown);

 public:  // bound from the template
  engine::Ref<engine::Object> popupDonate;
  engine::Ref<engine::Label> txtCoin, txtGem;
  engine::Ref<engine::InputField> inputSearch;
};
