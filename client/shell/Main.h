#pragma once
#include <atomic>
#include <cstdint>
#include <string>

#include "engine/core/Object.h"

// The one behaviour of the start scene through which the engine drives the client: start, frame, step, quit.
// It keeps the order and leaves the work to others; what features do at its moments stands in Moment.h.
class Main : public engine::Behaviour {
 public:
  static Main& gI() { return *main(); }
  static engine::Ref<Main>& main();
  static constexpr engine::Turn turn = engine::Turn::First;

  void started() override;
  void frame() override;
  void step() override;
  void quit() override;

  // --- Starting over
  void doRestartApp();  // everything is cleared, the connections are opened again
  void restartGame();   // the same for a change of account
  void doLogIn();       // back to the login, with the connections kept

  // --- Ping: one is outstanding at the most
  void SendPing();
  void OnPing();  // on the game connection's read thread
  std::string GetPing() const { return std::to_string(ping) + " ms"; }
  std::string GetFPS() const { return fps + " FPS"; }

  std::string GetDeviceID();
  void UnloadUnusedAssets();  // at most once in 3 s; screens call it whenever they change

  // --- The layers of the interface, back to front
  engine::Ref<engine::Object> panelWorld, panelOut, panelGeneral, panelDialog, panelPopup, panelPopupHolder;
  engine::Ref<engine::Object> chatpopupParent;

  bool isShortScreen = false;  // at most 1.7 times as wide as high
  bool isShowVersion = false;
  bool isChangeAcc = false;
  bool CAMERA_MODE = false, HIDE_GUI = false, HIDE_MAINCHAR = false, HIDE_NAMECHAR = false,
       HIDE_ITEMMAP = false;
  float timePlay = 0;  // seconds since the last ping went out
  std::atomic<int64_t> pingTime = 0;
  std::atomic<int> ping = 0;
  std::string fps;

 private:
  void countFrames();
  void backKey();
  int frames_ = 0;
  float frameTime_ = 0;
  int lastTimeUnload_ = 0;
};
