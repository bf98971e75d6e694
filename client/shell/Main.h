#pragma once
#include <cstdint>
#include <string>

#include "engine/core/Object.h"

namespace engine {
class Camera;
class Label;
}  // namespace engine
class JoyStick;

// The one behaviour of the start scene through which the engine drives the client: start, frame, step, quit.
// It keeps the order and leaves the work to others; what features do at its moments stands in Moment.h.
class Main : public engine::Behaviour {
 public:
  static Main& gI() { return *main(); }
  static engine::Ref<Main>& main();
  static constexpr engine::Turn turn = engine::Turn::First;

  void created() override;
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
  std::string GetPing() const;
  std::string GetFPS() const { return fps + " FPS"; }

  void UnloadUnusedAssets();  // at most once in 3 s; screens call it whenever they change

  // --- The layers of the interface, back to front
  engine::Ref<engine::Object> panelWorld, panelOut, panelGeneral, panelMoney, panelDialog, panelPopup,
      panelPopupHolder;
  engine::Ref<engine::Object> chatpopupParent;

  static bool isShortScreen();  // at most 1.7 times as wide as high
  bool isShowVersion = false;
  bool isChangeAcc = false;
  bool CAMERA_MODE = false, HIDE_GUI = false, HIDE_MAINCHAR = false, HIDE_NAMECHAR = false,
       HIDE_ITEMMAP = false;
  void setCameraMode(bool active);  // leaves nothing but the world in the picture
  std::string fps;                  // frames of the last full second

  // Set in the start scene
  engine::Ref<engine::Label> text, version, txtFPS;
  engine::Ref<JoyStick> joyStick, joyStick2;
  engine::Ref<engine::Camera> camera;  // of the world

 private:
  void findPanels();
  void countFrames();
  void showStatus();
  void goBack();
  int frames_ = 0;
  float frameTime_ = 0;
  int64_t lastTimeUnload_ = 0;
};
