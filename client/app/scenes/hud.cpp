#include "client/ui/Hud.h"

#include "client/app/Options.h"
#include "client/app/game.h"
#include "client/app/scenes/DeveloperScene.h"
#include "client/data/GameData.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/BackgroundMusic.h"
#include "client/ui/MsgPopup.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Showcase.h"
#include "engine/core/Task.h"
#include "engine/render/Camera.h"

using namespace engine;

// The head-up display over a lively place, for whoever works on it. It needs a server; what that one's
// console pushes shows here.
namespace {

class HudScreen : public MyScreen {
 public:
  HudScreen() {
    objScreen = Hud::gI().objMainScr;
    isEnableMenuLeft = isEnableMenuRight = isPaintMoney = isEnableMenuCar = isEnableChatTab = true;
  }
  void show() override {
    BackgroundMusic::gI().isEnableMusic = true;
    MyScreen::show();
  }
};

const Showcase display("Hud", [] { single<HudScreen>().show(); });
const Showcase menu("Hud's menu", [] {
  single<HudScreen>().show();
  Hud::gI().ResetFocusPanel();
  Hud::gI().BtnLeft.button->press();
});

Task enter() {
  co_await nextFrame();  // the client has started
  Main::gI().camera = scene().find("/camera")->need<Camera>();
  GameData::gI().isStart = false;  // no tables, and so no login that asks for a character
  Canvas::gI().connect();
  GlobalService::gI().loginWithEmei();
  single<HudScreen>().show();
  MsgPopup::gI().endNoWait();
}

const DeveloperScene hud("hud", [] {
  startGame({});
  scene().find("/MainCamera")->setActive(false);
  DeveloperScene::start("stage");
  run(enter());
});

}  // namespace
