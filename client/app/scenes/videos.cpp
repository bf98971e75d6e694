#include "client/app/scenes/DeveloperScene.h"
#include "client/app/scenes/builtAssets.h"
#include "client/app/scenes/people.h"
#include "client/media/UIVideoClip.h"
#include "client/media/VideoManager.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/Popup.h"
#include "engine/render/Camera.h"
#include "engine/templates/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/UiRoot.h"

using namespace engine;

// Clips of the server: on the whole screen, two beside the own character, and one from an address.
namespace {

constexpr const char *kBall = "7901", *kLemonade = "7902";

void playBeside() {
  constexpr float kApart = 26, kWide = 48, kHigh = 27;
  int16_t number = 0;
  for (const auto& [name, side] : {std::pair(kBall, -kApart), {kLemonade, kApart}}) {
    // PlayVideo3D is given no position, so the own character is moved to each side before the call
    // and back to the middle afterwards. The two places are 52 apart and a clip is 48 wide, which
    // leaves 4 between them.
    Mirel::own()->setPosition({side, 0, 0});
    VideoManager::gI().PlayVideo3D(VideoManager::Add, ++number, name, 0.5f, kWide, kHigh);
  }
  Mirel::own()->setPosition(Vec3(0));
}

// What the game's own start does for these few.
struct Stage : Behaviour {
  void started() override {
    Object& eye = allCameras().front()->object();
    eye.setPosition({0, 60, 170});
    eye.lookAt({0, 22, 0});
  }
  void step() override {
    Mirel::own()->update();
    if (Popup* const popup = Canvas::gI().currentPopup) popup->update();
  }
};

void open() {
  useBuiltContent({1, 3, 11});
  instantiate("scenes/Place");
  makeBody(Mirel::makeOwn(1, "Lan"), Mirel::GIRL);
  Object& canvas = Object::make("Canvas");
  canvas.add<UiRoot>();
  Object* const page = instantiate("scenes/Videos", &canvas);
  Object& game = Object::make("Main");
  // Switched off before Main is added, so that Main comes into an inactive object and merely holds
  // the canvas as its panelPopup.
  game.setActive(false);
  game.add<Main>().panelPopup = &canvas;
  Object::make("stage").add<Stage>();

  const auto button = [&](const char* path, Button::Action action) {
    page->find(path)->need<Button>().setOnClick(std::move(action));
  };
  button("Buttons/Full", [] { VideoManager::gI().PlayVideoFullScreen(kBall); });
  button("Buttons/World", playBeside);
  button("Buttons/Clear", [] { VideoManager::gI().ClearData(); });
  // page is captured by value because the action outlives open(); the address is read at the
  // click, not now.
  button("Panel/Play",
         [page] { UIVideoClip::addURLVideo(page->find("Panel/Address")->need<InputField>().text()); });
}

const DeveloperScene scene("videos", open);

}  // namespace
