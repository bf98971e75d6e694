/*
 * Registers three named views of the head-up display: each opens the shared HudScreen, and two go
 * on by pressing real buttons, so they run the same click actions as a tap.
 */
#include "client/ui/MyScreen.h"
#include "client/ui/Showcase.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/display/Hud.h"
#include "client/ui/display/MusicPanel.h"
#include "engine/ui/Button.h"

using namespace engine;

// The head-up display with all that it can show, for the test that opens every window.
namespace {

class HudScreen : public MyScreen {
 public:
  HudScreen() {
    objScreen = Hud::gI().objMainScr;
    isEnableMenuLeft = isEnableMenuRight = isPaintMoney = isEnableMenuCar = isEnableChatTab = true;
  }
  void show() override {
    // Comes before the base class shows the screen, so whatever that starts already finds the
    // music enabled.
    BackgroundMusic::gI().isEnableMusic = true;
    MyScreen::show();
  }
};

const Showcase display("Hud", [] { single<HudScreen>().show(); });
const Showcase songs("Hud.songs", [] {
  single<HudScreen>().show();
  Hud::gI().ResetFocusPanel();
  Hud::gI().ObjMenuMusic->find("BtnMusic")->need<Button>().press();
  Hud::gI().ObjMenuMusic->find("PanelMusic")->need<Button>().press();
});
const Showcase menu("Hud.menu", [] {
  single<HudScreen>().show();
  Hud::gI().ResetFocusPanel();
  Hud::gI().BtnLeft.button->press();
});

}  // namespace
