/*
 * Sets a wild pet or the player's own character before the picture of the phone's camera. Both
 * ways in ask for the camera permission, set isShowPet_ and remember the last screen, and then
 * call begin, which makes the camera object and borrows the view. Each then places its own figure,
 * ground and lens. What was changed in the world is handed to borrowed, and end is registered
 * there too, so the cleaning up happens when that is returned.
 */
#include "client/media/WebcamScr.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/characters/PetOnShow.h"
#include "client/media/ARManager.h"
#include "client/media/AndroidPermissionsManager.h"
#include "client/media/EffectStrip.h"
#include "client/media/MyWebcam.h"
#include "client/media/ScreenshotManager.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/shell/Main.h"
#include "client/sky/GyroCamera.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/ui/display/MusicPanel.h"
#include "client/ui/parts/onSwitch.h"
#include "client/world/GameScr.h"
#include "client/world/borrow.h"
#include "engine/device/Gyroscope.h"
#include "engine/files/Preferences.h"
#include "engine/resources/Pictures.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

static const Window<WebcamScr> window(
    "/Scrs/WebcamScr",
    {part("BtnBack", &WebcamScr::btnBack), part("BtnTakePic", &WebcamScr::btnTakePic),
     part("EffectStrip", &WebcamScr::effects), part("EffectStrip/Buttons/BtnLens", &WebcamScr::btnLens),
     part("EffectStrip/Buttons/BtnAR", &WebcamScr::btnAR), part("Catching", &WebcamScr::catching),
     part("Catching/BtnNext", &WebcamScr::btnNext), part("Catching/BtnPrevious", &WebcamScr::btnPrevious),
     part("Catching/Item", &WebcamScr::item), part("Catching/Item/Count", &WebcamScr::count)});

// Without a character only the bare screen is shown, since loadWebcam would refuse to begin.
static const Showcase showcase("WebcamScr", [] {
  WebcamScr& screen = WebcamScr::gI();
  Mirel::own() ? screen.loadWebcam() : screen.SetCurrent();
});

static constexpr const char* kEnableAR = "enableAR";
static constexpr float kDown = 20;  // degrees: so one looks at a pet that doesn't follow the phone

WebcamScr::WebcamScr() {
  IDscreen = 36;
  // The parts are bound here, so it must come before the buttons are given their actions.
  objScreen = window.make(*this, Main::gI().panelGeneral.get());
  btnBack.SetActionOnClick([this] { goBack(); });
  btnTakePic.SetActionOnClick([] { ScreenshotManager::gI().captureScreenshot(); });
  onSwitch(btnLens, [this] { changeLens(); });
  onSwitch(btnAR, [this] { onOffAR(); });
  btnNext.SetActionOnClick([this] { getNextItemCatchPet(true); });
  btnPrevious.SetActionOnClick([this] { getNextItemCatchPet(false); });
}

// --- Coming and going

// Whoever rides on something leaves it first.
static bool mayBegin() {
  // If the character can't drop what he is doing, he is put into his standing action and this
  // attempt ends; the player has to ask again.
  Mirel* const own = Mirel::own();
  if (!own || !own->gameObj) return false;
  if (own->clearActionBeforeDoSomething()) return true;
  own->action = own->standAction;
  return false;
}

static void withCamera(std::function<void()> begin) {
  if (mayBegin())
    AndroidPermissionsManager::withPermission(AndroidPermissionsManager::CAMERA_PERMISSION, std::move(begin));
}

void WebcamScr::loadWebcamPet(const Offer& offer) {
  withCamera([this, offer] { loadWebcamPetNOW(offer); });
}

void WebcamScr::loadWebcam() {
  withCamera([this] { loadWebcamNow(); });
}

// The character must exist and isShowPet_ must be set already, since it decides which buttons
// appear: lens and name for the own character, AR and the things to throw for a pet.
void WebcamScr::begin(Vec3 place, Vec3 angles) {
  Mirel::own()->resetMove();
  BackgroundMusic::gI().isEnableMusic = true;
  BackgroundMusic::gI().randomMusic();
  MyScreen::show();
  MusicPanel::closeAll();
  camObj_ = Object::make("webCamObj");
  camObj_->setPosition(place);
  camObj_->setEuler(angles);
  // Registered before anything is borrowed, so everything made from here on has its clean-up in
  // place.
  borrowed.onReturn([this] { end(); });
  borrowView(borrowed, *camObj_);
  turnSun(borrowed, angles.y + 50);  // into the face of whoever is looked at, whose shadow falls beside him
  effects->begin(borrowed);
  btnLens.SetActive(!isShowPet_);
  effects->btnName.SetActive(!isShowPet_);
  btnAR.SetActive(isShowPet_);
  catching->setActive(isShowPet_);
}

// May find some of its objects not made, so each is tested. The gyroscope part goes first, as it
// is looked up on camObj_, which is destroyed last.
void WebcamScr::end() {
  unloadGyro();
  MyWebcam::gI().stopWebcam();
  clearShowItemPet();
  isShowInfoPetCatch_ = false;
  if (focusPet_) PetManager::gI().clearPetShowInfo();
  if (ground_) ground_->destroy();
  if (camObj_) camObj_->destroy();
}

bool WebcamScr::goBack() {
  lastScr ? backToLast() : GameScr::gI().show();
  return true;
}

// --- The own character

void WebcamScr::loadWebcamNow() {
  // Checked again, because the answer about the permission can come later, when the screen is
  // already open or the character has gone.
  if (IsCurrent() || !mayBegin()) return;
  Mirel& own = *Mirel::own();
  isShowPet_ = false;
  if (!rememberLast()) return;
  begin(own.GetPosition(), Vec3(0));
  hidePlace(borrowed);
  // Angle and size are taken by value now, before the lines below turn him and the player resizes
  // him. On return the character is looked up afresh, as he may no longer be there.
  borrowed.onReturn([angle = own.GetLookAngle(), size = own.gameObj->localScale()] {
    Mirel* const own = Mirel::own();
    if (!own || !own->gameObj) return;
    own->gameObj->setLocalScale(size);
    own->setAngle(angle);
  });
  MyWebcam::gI().isARmode = true;
  MyWebcam::gI().startWebcam(MyWebcam::BACK);
  own.setAngle(180);
  ground_ = instantiate("Particle/petGround");
  if (ground_) {
    ground_->setPosition(own.GetPosition());
    ground_->setLocalScale(0.55f);
  }
  // Comes after the ground is made, since it decides whether the ground's lawn shows.
  showAR();
  lookAtOwn(false);
  loadGyro();
}

void WebcamScr::lookAtOwn(bool isFront) {
  const Vec3 point = Mirel::own()->GetPosition() + kUp * (isFront ? 22.f : 20.f);
  // The camera is turned by 15 degrees but stands straight before the point it is set from, so the
  // figure appears beside the middle: at 25 units, by about 6.5.
  camObj_->setEuler({0, 15, 0});
  camObj_->setPosition(point - kForward * (isFront ? 17.f : 25.f));
}

void WebcamScr::changeLens() {
  MyWebcam& feed = MyWebcam::gI();
  if (!camObj_ || !Mirel::own() || !Mirel::own()->gameObj) return;
  feed.startWebcam(feed.webCamActive == MyWebcam::BACK ? MyWebcam::FRONT : MyWebcam::BACK);
  // The size chosen with scale is dropped at each change of lens. The camera is then placed by the
  // lens that the feed reports after starting, not by the one that was asked for.
  Mirel::own()->gameObj->setLocalScale(1);
  lookAtOwn(feed.webCamActive != MyWebcam::BACK);
}

void WebcamScr::scale(float dir) {
  constexpr float kStep = 0.03f, kSmallest = 0.5f, kLargest = 2;
  Mirel* const own = Mirel::own();
  if (isShowPet_ || !own || !own->gameObj) return;
  // One step is 0.03, from 1 to 1.03 if dir is below 0, and to 0.97 otherwise, 0 included. The
  // result stays between 0.5 and 2.
  const float size = own->gameObj->localScale().x + (dir < 0 ? kStep : -kStep);
  own->gameObj->setLocalScale(std::clamp(size, kSmallest, kLargest));
}

// --- The wild pet stands far above the map

void WebcamScr::loadWebcamPetNOW(const Offer& offer) {
  constexpr float kHigh = 2000, kEye = 10, kNearest = 20;
  if (IsCurrent() || !mayBegin()) return;
  isShowPet_ = true;
  enableAR_ = preferences().getInt(kEnableAR, 1) == 1;
  if (!rememberLast()) return;
  // The offered direction is used only if the phone can be turned towards it. Otherwise the pet
  // stands at angle 0 and the camera looks 20 degrees down at it.
  const bool isTurned = enableAR_ && gyroscope().present();
  petAngle_ = isTurned ? offer.angle : 0;
  begin({0, kHigh + kEye, 0}, {isTurned ? 0 : kDown, petAngle_, 0});
  MyWebcam::gI().isARmode = enableAR_;
  MyWebcam::gI().startWebcam(MyWebcam::BACK);

  // Only x and z of this are used, the height being fixed. At distance 30 the length is 50, and a
  // camera tilted by 20 degrees leaves about 47 of it on the ground.
  const Vec3 ahead = camObj_->forward() * (float(offer.distance) + kNearest);
  // The 1 is a number for this display alone; the server's own is kept in IDpet_ for catchPet.
  // Half a turn is added so that the pet faces the camera.
  focusPet_ = PetManager::gI().loadPetShowInfo({.IDpet = 1,
                                                .IDinfo = offer.IDinfo,
                                                .name = offer.name,
                                                .IDtexture = offer.IDtexture,
                                                .IDParticle = offer.IDParticle,
                                                .size = offer.size,
                                                .standAction = offer.standAction},
                                               {ahead.x, kHigh, ahead.z}, int(petAngle_) + 180);
  focusPet_->standAction = offer.standAction;
  ground_ = instantiate("Particle/petGround");
  if (ground_) ground_->setPosition({ahead.x, kHigh, ahead.z});
  showAR();
  IDpet_ = offer.IDpet;
  // With nothing chosen, the search starts at the front of the list and takes the first thing that
  // can be thrown.
  curIDItemPet_ = 0;
  getNextItemCatchPet(true);
  loadGyro();
}

// What the phone sees has a ground of its own.
void WebcamScr::showAR() {
  if (ground_) ground_->find("Lawn")->setActive(!MyWebcam::gI().isARmode);
  btnAR.SetSprite(loadSprite("hd/ResImg/Seftfie/bt_AR_" + std::to_string(enableAR_)));
}

// --- How the phone is held

void WebcamScr::loadGyro() {
  // Does nothing if the camera already has the part, so it can be called again.
  if (enableAR_ && gyroscope().present() && !camObj_->get<GyroCamera>()) camObj_->add<GyroCamera>();
}

void WebcamScr::unloadGyro() {
  if (auto* const gyro = camObj_ ? camObj_->get<GyroCamera>() : nullptr) gyro->remove();
  // This setting is shared, not held by the camera object, so it is switched off even if there is
  // no camera.
  GyroCamera::mode().isEnable = false;
}

void WebcamScr::onOffAR() {
  if (!camObj_ || isShowCatchPet_ || isShowInfoPetCatch_) return;  // how a throw has ended is seen first
  enableAR_ = !enableAR_;
  preferences().setInt(kEnableAR, enableAR_);
  if (enableAR_) {
    loadGyro();
  } else {
    unloadGyro();
    // Without the phone's movement the camera would stay wherever it last pointed, so it is turned
    // back to the pet.
    camObj_->setEuler({kDown, petAngle_, 0});
  }
  MyWebcam::gI().onOffAR(enableAR_);
  showAR();
  // A thing that is held or in flight is taken away, and the item waits at its resting place
  // again.
  clearShowItemPet();
}
