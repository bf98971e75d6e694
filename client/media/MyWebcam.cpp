/*
 * Puts the picture of a device camera on a plane far in front of the world's camera, or a still
 * background instead. init() opens the lenses and hangs both objects, play() and pause() steer the
 * feeds, show() picks which object is seen, and update() fits the plane to the window.
 * stopWebcam() destroys only the objects and keeps the feeds, so that a later start can use them
 * again.
 */
#include "client/media/MyWebcam.h"

#include "client/shell/Main.h"
#include "engine/device/DeviceCamera.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Window.h"
#include "engine/templates/Template.h"

using namespace engine;

static constexpr float kFar = 200, kFieldOfView = 75;  // where the picture stands, and fills the view

// A device without a lens at the back takes the front one in its place at the second start.
void MyWebcam::init() {
  if (!back_) {
    for (const DeviceCamera::Lens& lens : deviceCamera().lenses()) {
      Feed& feed = lens.front && !front_ ? front_ : back_;
      if (!feed) feed = deviceCamera().open(lens, window().width(), window().height());
    }
    isARmode = isARmode && back_ && front_;
  }
  Object& eye = Main::gI().camera->object();
  const auto hang = [&eye](const char* name) {
    Object* const made = instantiate(name, &eye);
    if (made) made->setLocalPosition({0, 0, kFar});
    return Ref<Object>(made);
  };
  if (!background_) background_ = hang("AR/ARbackground");
  if (plane_) return;
  if (const Ref<Object> plane = hang("AR/myWebcam")) plane_ = plane->need<MeshRenderer>();
}

void MyWebcam::show(bool isLive) {
  if (plane_) plane_->object().setActive(isLive);
  if (background_) background_->setActive(!isLive);
}

void MyWebcam::play(Lens lens) {
  const Feed& feed = lens == FRONT ? front_ : back_;
  const Feed& other = lens == FRONT ? back_ : front_;
  // The other lens stops before this one begins, and it stops even if this one has no feed.
  if (other) other->stop();
  if (!feed) return;
  feed->play();
  webCamActive = lens;
  if (plane_) plane_->material()->set("_MainTex", feed->texture());
}

void MyWebcam::pause() {
  for (const Feed& each : {back_, front_})
    if (each) each->pause();
  webCamActive = NONE;
}

void MyWebcam::startWebcam(Lens lens) {
  init();
  show(isARmode);
  if (!back_) return;
  Main::gI().camera->fieldOfView = kFieldOfView;
  if (!isARmode) return pause();
  // Asking for FRONT while FRONT plays already turns to BACK, so repeated calls switch to and fro.
  play(lens == FRONT && front_ && webCamActive != FRONT ? FRONT : BACK);
  update();
}

void MyWebcam::stopWebcam() {
  pause();
  if (plane_) plane_->object().destroy();
  if (background_) background_->destroy();
}

void MyWebcam::onOffAR(bool isOn) {
  isARmode = isOn;
  // Before the first start there is no plane, and the wish is only noted for startWebcam().
  if (!plane_) return;
  isOn ? play(BACK) : pause();
  show(isOn);
}

// It fills the view, whatever shape the window has, and keeps its own.
void MyWebcam::update() {
  const Feed& feed = webCamActive == FRONT ? front_ : back_;
  // At distance 200 a view of 75 degrees is about 307 high. In a 16:9 window a 4:3 feed becomes
  // about 409 high and 546 wide, so it is cut above and below. A feed wider than the window stays
  // 307 high and is cut at the sides.
  const float seen = 2 * kFar * std::tan(glm::radians(kFieldOfView / 2)),
              view = float(window().width()) / float(window().height()),
              shape = feed ? float(feed->texture()->width()) / float(feed->texture()->height()) : view;
  const float high = seen * std::max(1.f, view / shape), wide = high * shape;
  // Negative on both axes is a half turn, not a mirror image.
  const float way = feed && feed->rotation() == 180 ? -1.f : 1.f;
  if (plane_) plane_->object().setLocalScale({way * wide, way * high, 1});
}
