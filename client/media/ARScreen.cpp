/*
 * Shows the own figure, or the dancers of a running match, in front of the phone's camera. Both
 * ways go through begin, which starts the tracking and the webcam and notes how to undo it: loadAR
 * in borrowed, loadARDance in stage. When ARManager reports a picture, reTrackingAR puts the
 * figures on it.
 */
#include "client/media/ARScreen.h"

#include "client/characters/Mirel.h"
#include "client/characters/rest.h"
#include "client/match/DanceScr.h"
#include "client/media/ARManager.h"
#include "client/media/MyWebcam.h"
#include "client/shell/Main.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/world/GameScr.h"
#include "client/world/borrow.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/madeTextures.h"
#include "engine/templates/Template.h"

using namespace engine;

static const Window<ARScreen> window("/Scrs/ARScreen", {part("BtnBack", &ARScreen::btnBack)});
static const Showcase showcase("ARScreen", [] {
  ARScreen& screen = ARScreen::gI();
  if (DanceScr::running()) return screen.loadARDance();
  Mirel::own() ? screen.loadAR() : screen.SetCurrent();
});

ARScreen::ARScreen() {
  IDscreen = 33;
  objScreen = window.make(*this, Main::gI().panelGeneral.get());
  btnBack.SetActionOnClick([this] { goBack(); });
}

// Needs an own figure with an object, which both callers check. The picture goes to the figure
// first, so that a local position of zero leaves the figure where it was.
static void putOn(Object& picture) {
  Mirel& own = *Mirel::own();
  picture.setPosition(own.GetPosition());
  picture.setLocalEuler(own.gameObj->localEuler() + Vec3(0, 180, 0));
  own.gameObj->setParent(&picture);
  own.gameObj->setLocalPosition(Vec3(0));
  own.gameObj->setLocalScale(1);
}

static void begin(Borrowed& by, Vec3 place) {
  ARManager& pictures = ARManager::gI();
  // Comes first because it makes the camera that borrowView needs.
  pictures.loadAR(place);
  by.onReturn([] {
    MyWebcam::gI().stopWebcam();
    ARManager::gI().unloadAR();
  });
  borrowView(by, *pictures.ARCamera);
  hidePlace(by);
  hideNames(by);
  MyWebcam::gI().startWebcam(MyWebcam::BACK);
}

// Seen from above, who lies there shows the face, and seems to stand.
static void lieDown(Borrowed& by) {
  Mirel& own = *Mirel::own();
  by.onReturn([angle = own.GetLookAngle()] {
    // Looked up again, since the figure may be gone by the time the view is given back.
    Mirel* const own = Mirel::own();
    if (!own) return;
    own->playAction(restAction(*own));
    own->setAngle(angle);
  });
  own.setAngle(180);
  own.playAction(Base::NAM_GIUONG);
}

void ARScreen::loadAR() {
  if (IsCurrent() || !Mirel::own() || !Mirel::own()->gameObj) return;
  if (!rememberLast()) return;
  show();
  // Has to come before putOn, as the target exists only from here on.
  begin(borrowed, Mirel::own()->GetPosition());
  lieDown(borrowed);
  putOn(*ARManager::gI().ImageTarget);
  turnSun(borrowed, 140);  // from the upper left, as one sees it
  const Ref<Object> shadow = instantiate("AR/figureShadow", Mirel::own()->gameObj.get());
  if (shadow) shadow->find("Spot")->need<MeshRenderer>().material()->set("_MainTex", softDot());
  borrowed.onReturn([shadow] {
    if (shadow) shadow->destroy();
  });
}

// --- The dancers of a match

static void hangDancers(Object& at) {
  if (const DanceMatch* const match = DanceScr::running())
    for (const auto& dancer : match->listDancer)
      if (dancer && dancer->gameObj) dancer->gameObj->setParent(&at);
}

void ARScreen::loadARDance() {
  DanceMatch* const match = DanceScr::running();
  // A second call while the stage is borrowed gives it back, so the same call switches on and off.
  if (!match || stage.isAny()) return stage.giveBack();
  stage.onReturn([before = match->camera.typeCamera] {
    if (DanceMatch* const match = DanceScr::running()) match->camera.SwitchCamera(before);
  });
  match->camera.SwitchCamera(DanceCamera::NOMOTIONCAMERA);  // it stays where it is put
  begin(stage, {0, 0, -50});
  ARManager::gI().ImageTarget->setLocalEuler({0, 180, 0});
}

void ARScreen::reTrackingAR() {
  Object* const picture = ARManager::gI().getCurTrackingObj();
  // A borrowed stage goes first: then the dancers move to the picture and the own figure is not
  // placed by itself.
  if (picture && stage.isAny()) return hangDancers(*picture);
  const Mirel* const own = Mirel::own();
  if (IsCurrent() && picture && own && own->gameObj) putOn(*picture);
}

bool ARScreen::goBack() {
  lastScr ? backToLast() : GameScr::gI().show();
  return true;
}
