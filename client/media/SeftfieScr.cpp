/*
 * Shows the own character holding a phone and films him from it. `startSeftfie` only asks the
 * server; `openSelfie` then enters the screen through `show`, which notes in `borrowed` how to
 * undo each change, and tells the others. From then on `updateFunction` waits until the arm is
 * stretched, takes the camera and lets `follow` steer it. As soon as his action is no longer a
 * pose, the screen goes back, and `endPose` restores him when the borrowed things are returned.
 */
#include "client/media/SeftfieScr.h"

#include <algorithm>
#include <cmath>

#include "client/characters/ActionManager.h"
#include "client/characters/Mirel.h"
#include "client/characters/rest.h"
#include "client/chat/ChatTextField.h"
#include "client/data/ActionInfo.h"
#include "client/match/IconInDancePopup.h"
#include "client/media/EffectStrip.h"
#include "client/media/ScreenshotManager.h"
#include "client/media/WebcamScr.h"
#include "client/net/ParkService.h"
#include "client/shell/Main.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/ui/display/BackgroundMusic.h"
#include "client/world/GameScr.h"
#include "client/world/Load.h"
#include "client/world/borrow.h"
#include "engine/core/Loop.h"
#include "engine/render/Camera.h"
#include "engine/ui/spaces.h"

using namespace engine;

static const Window<SeftfieScr> window("/Scrs/SelfieScr", {part("BtnBack", &SeftfieScr::btnBack),
                                                           part("BtnTakePic", &SeftfieScr::btnTakePic),
                                                           part("BtnChat", &SeftfieScr::btnChat),
                                                           part("BtnEmoji", &SeftfieScr::btnEmoji),
                                                           part("EffectStrip", &SeftfieScr::effects)});

// Without an own character `show` would refuse, so the screen is just made current.
static const Showcase showcase("SeftfieScr", [] {
  SeftfieScr& screen = SeftfieScr::gI();
  Mirel::own() ? screen.openSelfie(ActionInfo::ACTION_SEFTFIE) : screen.SetCurrent();
});

static bool isPose(const Mirel& who) { return ActionManager::gI().checkActionSelfie(who.action); }

SeftfieScr::SeftfieScr() {
  IDscreen = 18;
  showsBubbles = true;
  objScreen = window.make(*this, Main::gI().panelGeneral.get());
  btnBack.SetActionOnClick([this] { goBack(); });
  btnTakePic.SetActionOnClick([] { ScreenshotManager::gI().captureScreenshot(); });
  btnChat.SetActionOnClick([] { ChatTextField::gI().showTF(); });
  btnEmoji.SetActionOnClick([] { IconInDancePopup::gI().show(); });
}

bool SeftfieScr::isSeftfie() {
  // Asking must not build the screen, hence no `gI()` here.
  const auto* const screen = singleIfMade<SeftfieScr>();
  return screen && screen->IsCurrent();
}

// --- Coming and going

// On a seat its back stays behind him.
static bool turnsToCamera(const Mirel& own) {
  const CameraPlayer* const camera = CameraPlayer::gI();
  return camera && !camera->canRotateCamera && own.IDChair == -1;
}

void SeftfieScr::startSeftfie() {
  Mirel* const own = Mirel::own();
  // Only from walking, and only if what he is doing can be ended first. Nothing changes here until
  // the answer comes.
  if (own && own->defaultActionType == Base::TYPE_WALK && own->clearActionBeforeDoSomething())
    ParkService::gI().doAction(ActionInfo::ACTION_SEFTFIE, -1);
}

// A move of his would be heard as getting up, or out of the car.
static bool isSeated(const Mirel& own) { return own.IDChair != -1 || own.IDCar != -1; }

void SeftfieScr::openSelfie(int16_t action) {
  if (IsCurrent()) return;
  show();
  // There must be an own character by now: `show` bears its absence, this line doesn't.
  Mirel& own = *Mirel::own();
  // All others see a pose already.
  if (!IsCurrent()) return ParkService::gI().doAction(own.action, float(own.GetLookAngle()));
  // `show` has set the usual pose; the one that came replaces it before it is sent.
  own.action = action;
  if (!isSeated(own)) ParkService::gI().doMove(own.GetPosition(), -1);
  ParkService::gI().doAction(action, float(own.GetLookAngle()));
}

// The others learn of it, unless the place itself is left.
static void endPose(int angle) {
  Mirel* const own = Mirel::own();
  if (!own || !isPose(*own)) return;
  // The resting action is set first, since the choice below between an action and a move depends
  // on it.
  own->action = restAction(*own);
  own->nextAction = 0;
  if (!own->parentObj) own->setAngle(angle);
  if (SeftfieScr::isSeftfie()) return;
  ParkService& park = ParkService::gI();
  // Seated, or resting otherwise than standing, he sends that action; a plain stander sends moves
  // instead.
  if (isSeated(*own) || own->action != own->standAction) return park.doAction(own->action, float(angle));
  park.doMove(own->GetPosition(), -1);
  park.doMove(own->GetPosition(), float(angle));
}

void SeftfieScr::show() {
  Mirel* const own = Mirel::own();
  // `rememberLast` stands at the end, so it is not called when the screen is already open or he
  // isn't there.
  if (IsCurrent() || !own || !own->gameObj || !rememberLast()) return;
  showNoResetMirel();
  own->resetMove();
  BackgroundMusic::gI().isEnableMusic = true;
  // The angle is read now, before he is turned to the camera below, so `endPose` gives back the
  // one he came with.
  borrowed.onReturn([angle = own->GetLookAngle()] { endPose(angle); });
  constexpr int kForOthers = 330;
  // `openSelfie` sends this angle right after `show`; on this device `updateFunction` then turns
  // him to 300.
  if (turnsToCamera(*own)) own->SetLookAngle(kForOthers);
  effects->begin(borrowed);
  own->action = ActionInfo::ACTION_SEFTFIE;
  own->nextAction = 0;
  startTime_ = 0;
}

bool SeftfieScr::goBack() {
  if (MyScreen::goBack()) return true;
  // Coming from the webcam screen, that one is left too and the webcam loaded anew. Otherwise it
  // goes to the last screen, or to the world if there is none.
  const bool isOfCamera = lastScr && lastScr == singleIfMade<WebcamScr>();
  if (isOfCamera) WebcamScr::gI().goBack();
  if (isOfCamera) return WebcamScr::gI().loadWebcam(), true;
  lastScr ? backToLast() : GameScr::gI().show();
  return true;
}

// --- Each frame

void SeftfieScr::updateFunction() {
  constexpr float kToArm = 2;  // seconds until it is stretched
  constexpr int kToCamera = 300;
  MyScreen::updateFunction();
  Mirel* const own = Mirel::own();
  CameraPlayer* const camera = CameraPlayer::gI();
  if (!own || !own->gameObj || !camera) return;
  if (!isPose(*own)) {
    goBack();
    return;
  }
  if (turnsToCamera(*own)) own->SetLookAngle(kToCamera);
  // Read before the time is added, so it is false in just one frame past the two seconds. That
  // frame borrows the camera and jumps all the way (1); later ones go softly, at 0.02 seconds a
  // frame by 0.06 of the way.
  const bool wasThere = startTime_ >= kToArm;
  startTime_ += loop().frameSeconds();
  if (startTime_ < kToArm) return;
  if (!wasThere) borrowCamera(borrowed, CameraPlayer::Type_Seftfie);
  follow(camera->object(), *own, wasThere ? 3 * loop().frameSeconds() : 1);
}

// Whoever stands right beside is in the picture as well: so many degrees the camera turns away from the own
// face, which stays near the middle.
static float turnToFriends(const Object& camera, const Mirel& own) {
  constexpr float kBeside = 40, kHead = 8, kMost = 15;  // half as wide; degrees
  const float tall = glm::radians(camera.need<Camera>().fieldOfView / 2);
  // Half the width of the view as an angle. With a field of view of 60 degrees and a screen twice
  // as wide as high: tan 30° is 0.577, times 2 is 1.155, so the edge lies at about 49 degrees.
  const float edge = std::atan(std::tan(tall) * screenSize().x / screenSize().y);
  float left = 0, right = 0;
  for (const Mirel* const each : Load::gI().everybody()) {
    if (!each->headObj || glm::distance(each->GetPosition(), own.GetPosition()) > kBeside) continue;
    const Vec3 way = camera.directionToLocal(each->headObj->position() - camera.position());
    // Behind the camera, where no turn of a few degrees would bring anyone into view.
    if (way.z <= 0) continue;
    const float at = std::atan2(way.x, way.z), half = std::atan(kHead / glm::length(way));
    // How far a head sticks out on the left, never above 0; `right` is the mirror, never below 0.
    // With the edge at 49, a head at -45 that is 10 wide to each side gives -45 - 10 + 49 = -6. If
    // another sticks out by 4 on the right, the sum turns the camera by -2.
    left = std::min(left, at - half + edge);
    right = std::max(right, at + half - edge);
  }
  return std::clamp(glm::degrees(left + right), -kMost, kMost);
}

// The camera is in the hand, and turns softly to the face. `part`: of the way.
void SeftfieScr::follow(Object& camera, const Mirel& own, float part) {
  static const Vec3 kInHand{6.31f, -6.45f, 10.91f}, kTilt{-5, 0, 0};
  // The phone hangs on the forearm and so moves with the pose. It is made once for a selfie and
  // destroyed with the other borrowed things.
  if (!phone_) {
    phone_ = Object::make("phone", own.gameObj->findDeep("Right_ForeArm"));
    phone_->setLocalPosition(kInHand);
    borrowed.onReturn([phone = phone_] {
      if (phone) phone->destroy();
    });
  }
  // Kept because the lines below overwrite the rotation; the last one blends from it to the new
  // one. The position isn't blended.
  const Quat before = camera.rotation();
  // The position comes first: `lookAt` starts from it, and `turnToFriends` measures from a camera
  // that already faces him.
  camera.setPosition(phone_->position() + kUp * 6.f);
  if (own.headObj) camera.lookAt(own.headObj->position());
  camera.setEuler(camera.euler() + kTilt + Vec3(0, turnToFriends(camera, own), 0));
  // A long frame would overshoot: 0.5 seconds gives a part of 1.5, which is cut to 1.
  camera.setRotation(glm::slerp(before, camera.rotation(), std::min(part, 1.f)));
}
