#include "client/media/ARScreen.h"

#include "client/characters/Mirel.h"
#include "client/media/ARManager.h"
#include "client/media/MyWebcam.h"
#include "client/shell/Main.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/world/GameScr.h"
#include "client/world/borrow.h"

using namespace engine;

static const Window<ARScreen> window("/Scrs/ARScreen", {part("BtnBack", &ARScreen::btnBack)});
static const Showcase showcase("ARScreen", [] {
  ARScreen& screen = ARScreen::gI();
  Mirel::own() ? screen.loadAR() : screen.SetCurrent();
});

ARScreen::ARScreen() {
  IDscreen = 33;
  objScreen = window.make(*this, Main::gI().panelGeneral.get());
  btnBack.SetActionOnClick([this] { goBack(); });
}

static void putOn(Object& picture) {
  Mirel& own = *Mirel::own();
  picture.setPosition(own.GetPosition());
  picture.setLocalEuler(own.gameObj->localEuler() + Vec3(0, 180, 0));
  own.gameObj->setParent(&picture);
  own.gameObj->setLocalPosition(Vec3(0));
  own.gameObj->setLocalScale(1);
}

void ARScreen::loadAR() {
  if (IsCurrent() || !Mirel::own() || !Mirel::own()->gameObj) return;
  rememberLast();
  show();
  ARManager& pictures = ARManager::gI();
  pictures.loadAR(Mirel::own()->GetPosition());
  borrowed.onReturn([] {
    MyWebcam::gI().stopWebcam();
    ARManager::gI().unloadAR();
  });
  borrowView(borrowed, *pictures.ARCamera);
  hidePlace(borrowed);
  putOn(*pictures.ImageTarget);
  MyWebcam::gI().startWebcam(MyWebcam::BACK);
}

void ARScreen::reTrackingAR() {
  Object* const picture = ARManager::gI().getCurTrackingObj();
  const Mirel* const own = Mirel::own();
  if (IsCurrent() && picture && own && own->gameObj) putOn(*picture);
}

bool ARScreen::goBack() {
  lastScr ? backToLast() : GameScr::gI().show();
  return true;
}
