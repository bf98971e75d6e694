// Between the overview of all places and one of them, and up to a thing that is looked at closely.
#include "client/world/CameraPlayer.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/shell/Canvas.h"
#include "client/ui/popups/FadeScreen.h"
#include "engine/render/Camera.h"
#include "engine/render/Window.h"

using namespace engine;

static const Vec3 kHigh{0, 4500, 2000};  // above a place

static void flash() { FadeScreen::gI().FadeTo({1, 1, 1, 1}); }

// Each call is one step of the flight, and step_ chooses the leg. The jumps at 50 and 100 are
// covered by a white flash, and the 281st call hands the camera back to following.
void CameraPlayer::flyDown() {
  const Vec3 goal = lastPosition_;
  auto& own = Canvas::gI().mirel;
  switch (step_) {
    case 0:
      nextPos_ = goal + kHigh;
      break;
    case 50:
      // The place must be set before nextPos_ changes, as it is reckoned from the old one. Here it
      // jumps to 3150 above the goal and heads for 2250; at step 100 it jumps to 562.5 and heads
      // for 450.
      object().setPosition(lerp(nextPos_, goal, 0.3f));
      nextPos_ = lerp(nextPos_, goal, 0.5f);
      flash();
      break;
    case 100:
      object().setPosition(lerp(nextPos_, goal, 0.75f));
      nextPos_ = lerp(nextPos_, goal, 0.8f);
      showOnMap("minimap", false);
      if (own) own->body.hideModel();
      flash();
      break;
    case 150:
      nextPos_ = goal;
      break;
    default:
      break;
  }
  step_ < 50 ? MoveSteady(nextPos_, 80) : MoveTo(nextPos_, 0.03f);
  if (step_ > 150 && target) object().lookAt(target->position());
  if (++step_ <= 280) return;
  currentType = Type_Map;
  camRotation_ = object().rotation();
  canRotateCamera = true;
  if (own) {
    own->body.showModel();
    // The distance for following is measured from where the flight has brought the camera, so this
    // has to come after the last move.
    initCamera(own->body.GetCameraTarget());
  }
  if (flightEnds) flightEnds();
}

void CameraPlayer::flyUp() {
  const Vec3 from = target ? target->position() : Vec3(0);
  switch (step_) {
    case 0:
      nextPos_ = {from.x, 500, from.z};
      break;
    case 50:
      object().setPosition(from + kHigh * 0.15f);
      nextPos_ = from + kHigh * 0.2f;
      object().setEuler(lastAngle_);
      flash();
      break;
    case 100:
      // nextPos_ is still a fifth of kHigh above the target, so the camera jumps to 0.8 of it,
      // 3600 up, and heads for the full 4500.
      object().setPosition(nextPos_ + kHigh * 0.6f);
      nextPos_ += kHigh * 0.8f;
      showOnMap("nha", false);
      showOnMap("minimap", true);
      flash();
      break;
    case 150:
      nextPos_ = lastPosition_;
      break;
    default:
      break;
  }
  step_ < 150 ? MoveTo(nextPos_, 0.03f) : MoveSteady(nextPos_, 80);
  if (step_ < 50 && target) object().lookAt(target->position());
  if (++step_ <= 200) return;
  currentType = Type_MiniMap;
  if (flightEnds) flightEnds();
}

void CameraPlayer::ZoomCamera(Object* to) {
  constexpr float kEase = 0.2f;
  if (!to) return;
  // The first call fixes the goal, and later ones only glide there, even if the thing moves. Once
  // within 1 unit, further calls do nothing while isRunZoomCamera stays set.
  if (!isRunZoomCamera) {
    isRunZoomCamera = isStopEff_ = true;
    camPosition_ = to->position() + Vec3(-56, 18, 67);
  }
  if (!isStopEff_) return;
  // At 1.7 or wider the view is 35 degrees. A window of 1600 by 1000 gives 0.1, so 41.25 degrees
  // and a yaw of 157.25.
  const float narrow = 1.7f - float(window().width()) / float(window().height());
  auto& eye = object().need<Camera>();
  eye.fieldOfView = lerp(eye.fieldOfView, std::clamp(35 + 62.5f * narrow, 35.f, 65.f), kEase);
  object().setEuler(
      lerp(object().euler(), {0, std::clamp(154.5f + 27.5f * narrow, 154.5f, 170.f), 0}, kEase));
  MoveTo(camPosition_, kEase);
  if (glm::distance(object().position(), camPosition_) < 1) isStopEff_ = false;
}
