#pragma once
#include "client/ui/MyButton.h"
#include "client/ui/Popup.h"

// Which rooms the list shows, by the mode and the style of their dances.
class FilterRoomPopup : public Popup {
 public:
  static FilterRoomPopup& gI() { return engine::single<FilterRoomPopup>(); }

  void OpenFilterPopup();
  void SetNewUI() override;
  void InitUI() override;

  // 0: all, else one more than what is filtered for.
  int indexchedo = 0, indexkieunhay = 0;

 private:
  void accept();

 public:  // bound from the template
  MyButton btnCheDo, btnKieu, btnAccept, btnHuy;
  engine::Ref<engine::Label> txtCheDo, txtKieu;
};
