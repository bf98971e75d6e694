#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "client/base/Purse.h"
#include "engine/core/Ref.h"
#include "engine/core/Singles.h"
#include "engine/core/math.h"

namespace engine {
class Camera;
}
class Dialog;
class MenuMain;
class Mirel;
class MyScreen;
class Popup;

// The client's global state: what is open, who this client is, where its servers are, and the older screens'
// pointer flags. It holds and orders; the work is done by the folders that it calls.
//
// Like every class of the client with one instance it is reached through gI(), and what is "class-wide" is a
// field of that instance, so that a test or a restart begins with clean state.
class Canvas {
 public:
  static Canvas& gI() { return engine::single<Canvas>(); }

  // --- What is open. Each has its own slot; the screen is held by the ScreenManager.
  MyScreen* currentScreen() const;
  Popup* currentPopup = nullptr;  // before all else; behind a banner, which isn't one, all can be used
  Dialog* currentDialog = nullptr;
  Dialog* currentSystemDialog = nullptr;
  MenuMain* currentMenu = nullptr;
  engine::Ref<Mirel> mirel;  // the player's own character; none before the login
  Purse purse;               // of the own character
  int32_t gameTick = 0;      // one more each physics step, 0 again after the highest

  void start();
  void update();          // each physics step
  void updateKey();       // each frame: input for the popup or menu, then the screen
  void updateFunction();  // each frame: the screen's and the dialog's own work

  // --- The GUI space of the older interface: 640 units high
  int w = 0, h = 0;
  engine::Ref<engine::Camera> camGUI;
  static constexpr const char* pathVX = "VX2";

  // --- Pointer of the older screens: window pixels, y down from the top. Whoever acts on a flag clears it.
  bool isPointerDown = false, isPointerDrag = false, isPointerMove = false;
  bool isPointerRelease = false;  // however the press has ended
  bool isPointerClick = false;    // as a tap: neither dragged, nor with two fingers, nor lost on the way
  bool isDrag = false;            // it has been dragged since it began
  bool isZoom = false;
  int px = 0, py = 0, pxL = 0, pyL = 0;
  engine::Vec2 mousePosition{0}, mouseDelta{0};
  bool isPoint(int x, int y, int width, int height) const {
    return px >= x && px <= x + width && py >= y && py <= y + height;
  }
  // The older interface counts in GUI units.
  int toGui(int pixels) const;
  int guiX() const { return toGui(px); }
  int guiY() const { return toGui(py); }
  bool isPointGui(int x, int y, int width, int height) const;
  int dx() const { return pxL - px; }
  int dy() const { return pyL - py; }
  // From the TouchPad: positions in pixels, y up.
  void pointerPressed(engine::Vec2 at);
  void pointerDragged(engine::Vec2 at);
  void pointerReleased(engine::Vec2 at);
  void pointerReset();

  // --- Login and protocol
  static constexpr int8_t GLOBAL_TYPE = 0, PARK_TYPE = 1, HOUSE_TYPE = 2, DANCE_TYPE = 3;
  static constexpr int8_t ANDROID = 1, IOS = 2, WP8 = 3, PC = 4;
  float timeLogin = 0;       // milliseconds since the login; many requests carry it
  int8_t valueTouchScr = 0;  // the touch check that they carry beside it
  int8_t valueTouchSV = 0;   // what the server set for it
  int8_t CLIENT_TYPE = GLOBAL_TYPE;
  int8_t TYPE_DIVICE = ANDROID;
  std::string version = "3.0.0";  // above 212 without its dots: some messages then carry more fields
  std::string subVersion = "1.2.25";
  std::string Provider = "0", Agent = "0";
  std::string deviceModel = "unknown";
  std::string subIMEI;
  std::string getSubIMEI();  // names this installation; made at the first start
  bool isAppStore = false;

  // --- Servers: first the data and music connections, then the game
  std::array<std::string, 2> IP{"127.0.0.1", "127.0.0.1"}, IPTEST{"127.0.0.1", "127.0.0.1"};
  std::array<int32_t, 2> PORT{19180, 19165}, PORTTEST{19172, 19171};
  bool isSVTest = false, isDisSVTest = false;
  void updateIP();  // starts the data side: at the start and after every restart
  void SetIPSV(const std::string& IP1, const std::string& port);
  void connectGetData();
  void connect();                            // the game connection, for the login
  bool isSVIndo = false, isSVWorld = false;  // the edition, set with the language
  bool isShowError = false, isAdminBuild = false;

 private:
  void keyboardMoved(int height);
  void movePointer(engine::Vec2 at);
};
