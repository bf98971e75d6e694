#pragma once
#include <cstdint>

#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

namespace engine {
class RecycledList;
}
class MirelPicture;

// Shows the large picture of a player, or the titles that the player may carry, to choose one.
class EditPopup : public Popup {
 public:
  static EditPopup& gI() { return engine::single<EditPopup>(); }
  EditPopup() { SetNewUI(); }

  static constexpr int8_t PROFILE = 0, MARRIAGE = 1;  // whose title it is: the player's, the couple's
  void startSelectTitle(int8_t type);
  void startOpenImg(int32_t id);
  void Title_Click(int8_t id);
  void end() { close(); }

  void SetNewUI() override;
  void InitUI() override;
  void update() override;

 private:
  void showTitles();
  void fitPicture();
  bool isPicture_ = false;
  int8_t typeTitle_ = PROFILE;
  int32_t idMirel_ = 0;

 public:  // bound from the template
  engine::Ref<engine::Object> rtBg, rtHead, goScroll, goType2;
  engine::Ref<engine::RecycledList> tabContent;
  engine::Ref<MirelPicture> rimg;
  MyButton btnScreenShot, btnReport;
};
