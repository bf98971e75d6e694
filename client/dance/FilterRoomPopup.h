#pragma once
#include "client/ui/Popup.h"
#include "client/ui/parts/MyButton.h"

class RoomListScreen;

// Which rooms a list shows, by their mode, and by the style of their dances.
class FilterRoomPopup : public Popup {
 public:
  static FilterRoomPopup& gI() { return engine::single<FilterRoomPopup>(); }

  void OpenFilterPopup(RoomListScreen& list);
  void SetNewUI() override;
  void InitUI() override;

  // 0: all, else one more than what is filtered for.
  int indexchedo = 0, indexkieunhay = 0;

 private:
  int modeChoices() const;  // with "all"
  void showStyles(bool isShown);
  void accept();
  RoomListScreen* list_ = nullptr;

 public:  // bound from the template
  MyButton btnCheDo, btnKieu, btnAccept, btnHuy;
  engine::Ref<engine::Object> objBg;
  engine::Ref<engine::Label> txtCheDo, txtKieu;
};
