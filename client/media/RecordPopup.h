#pragma once
#include <cstdint>
#include <string>

#include "client/ui/Borrowed.h"
#include "client/ui/Dialog.h"
#include "client/ui/parts/MyButton.h"

class ScrollTextManager;

// Records a voice message, plays it back and sends it. Its microphone is off and the music plays again
// however it ends.
class RecordPopup : public Dialog {
 public:
  static RecordPopup& gI() { return engine::single<RecordPopup>(); }

  static constexpr int8_t TYPE_PERSION = 0, TYPE_AREA = 1, TYPE_CLAN = 2, TYPE_GLOBAL = 3, TYPE_ADMIN = 4;
  void startRecord(int8_t type, int32_t IDuser, const std::string& nameUser);
  void endForClan();  // the own one is another now

  void SetNewUI() override;
  void InitUI() override;
  void update() override;

 private:
  void open();
  void BtnRecord_Click();
  void BtnSend_Click();
  void showState();
  void hushMusic();
  void stopRecord();

  int8_t typeRecord_ = TYPE_AREA;
  int32_t sendIDuser_ = 0;
  std::string sendNameUser_;
  Borrowed music_;  // while it records

 public:  // bound from the template
  engine::Ref<engine::Object> panel;
  engine::Ref<engine::Label> textName, textTime;
  engine::Ref<ScrollTextManager> info;
  MyButton btnClose, btnRepeat, btnRecord, btnPaused, btnSend;
};
