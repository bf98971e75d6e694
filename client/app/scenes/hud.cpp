#include "client/ui/Hud.h"

#include "client/app/Options.h"
#include "client/app/game.h"
#include "client/app/scenes/DeveloperScene.h"
#include "client/data/GameData.h"
#include "client/data/SongTable.h"
#include "client/login/CreateCharScr.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/BackgroundMusic.h"
#include "client/ui/MsgPopup.h"
#include "client/ui/MusicPanel.h"
#include "client/ui/MyScreen.h"
#include "client/ui/Showcase.h"
#include "engine/audio/SoundSource.h"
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
const Showcase songs("Hud.songs", [] {
  single<HudScreen>().show();
  Hud::gI().ResetFocusPanel();
  Hud::gI().ObjMenuMusic->find("BtnMusic")->need<Button>().press();
  MusicPanel::SetRectPanelMusic(false);
});
const Showcase menu("Hud.menu", [] {
  single<HudScreen>().show();
  Hud::gI().ResetFocusPanel();
  Hud::gI().BtnLeft.button->press();
});

void playSong() {
  scene().find("/song")->need<SoundSource>().setVolume(0);  // the dancers' own
  const auto& songs = GameData::gI().songs->listMusicInfo;
  if (songs.empty()) return;
  BackgroundMusic::gI().idMusic = songs[0]->ID;
  BackgroundMusic::gI().doActionMusic(BackgroundMusic::LOAD);
}

Task enter() {
  // The login leads a new player to a screen of its own; this one comes after it.
  co_await until([] { return Canvas::gI().currentScreen() != nullptr; });
  CreateCharScr::gI().removePlayer();
  Main::gI().camera = scene().find("/camera")->need<Camera>();
  single<HudScreen>().show();
  MsgPopup::gI().endNoWait();
  playSong();
}

const DeveloperScene hud("hud", [] {
  startGame({});
  scene().find("/MainCamera")->setActive(false);
  DeveloperScene::start("stage");
  run(enter());
});

}  // namespace
