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
// else be used meanwhile: it is never the current popup, covers nothing and stays when others open and close.
class AutoHidePopup : public Popup {
 public:
  static AutoHidePopup& gI() { return engine::single<AutoHidePopup>(); }
  AutoHidePopup() { SetNewUI(); }

  // The action tells the server about popup `ID`; without one (-1) there is no such button. The same once
  // more shows it for longer.
  void start(int32_t ID, int step, const std::string& info, const std::string& cmdText, float timeShow);
  bool isShown() const { return objPopup && objPopup->activeSelf(); }

  void SetNewUI() override;
  void show() override;
  void close() override;
  void goBack() override;  // as its X: a no, if something is asked that has had no yes
  void clearData();        // the client starts over

 private:
  void answer(bool isAccept);
  void findSpot();
  engine::Task closeAfter(float time);
  struct Question {
    int32_t ID = -1;
    int step = 0;
    std::string info;
    bool operator==(const Question&) const = default;
  };
  int showing_ = 0;  // a newer banner has its own time
  Question question_, answered_;
  bool isAccepted_ = false;
  FreeSpot spot_;

 public:  // bound from the template
  engine::Ref<engine::Label> text;
  MyButton btnAction, btnClose;
};
