#pragma once
#include <atomic>
#include <cstdint>

#include "client/ui/Popup.h"

namespace engine {
class Camera;
class Label;
class Slider;
class Task;
}  // namespace engine

class WaitHint;

// The loading view: it covers every change of place and the downloads. Its own camera shows a backdrop far
// below the world, with the own character in front. Neither a change of screen nor the back key closes it.
class MsgPopup : public Popup {
 public:
  static MsgPopup& gI() { return engine::single<MsgPopup>(); }
  MsgPopup();

  void startLoading();
  // The same for an answer of the server: also drops the menu. When nothing comes for long, the player can
  // start again.
  void startWaiting();
  static void offerRestart();  // the server didn't answer
  void end();                  // it closes a second later
  void endNoWait();            // at once; the character returns to where it stood

  void setDownloadSize(int32_t size);    // the total, in bytes
  void checkDownloadSize(int32_t size);  // so many more came in; on any thread
  void openLoading();
  void closeLoading();  // hides the panel and the logo

  void show() override;
  bool comesLate() const override { return true; }
  void update() override;
  bool staysOpen() const override { return true; }

  int typeLoading = 0;  // 1 while it is up: other screens then keep their own things hidden
  bool isOpen = false, isWaitingPopup = false, isEndWaitingPopup = false, loadComplete = false;
  engine::Ref<engine::Object> objArm;  // where the character stands

 private:
  void buildView();
  void open();
  void leave();
  void watchForAnswer();
  static void takeOfferBack();
  void showPanel(bool shown);
  void showHint();
  void openCamera(bool on);
  engine::Task keepProgress();

  engine::Ref<engine::Object> bgScreen_, bgLogo_, bgDownload_;
  engine::Ref<engine::Camera> secondCam_;
  engine::Ref<WaitHint> hint_;         // where the panel of the downloads doesn't show
  float delayTime_ = 0, silence_ = 0;  // seconds
  bool waitsForAnswer_ = false;
  bool isShowSize_ = false;
  int progressTask_ = 0;
  int32_t totalSizeDownload_ = 0;
  int64_t loaded_ = 0;  // bytes, at the last look
  std::atomic<int32_t> sizeDownload_ = 0;

 public:  // bound from the panel's template
  engine::Ref<engine::Label> txtLoading, txtVersion;
  engine::Ref<engine::Slider> loadingBar;
};
