/*
 * Sets up a camera and two picture targets and keeps track of which picture is in sight. loadAR
 * makes the objects and starts the watch, whose reports reach onTracking and from there ARScreen.
 * unloadAR ends the watch before it clears the objects away.
 */
#include "client/media/ARManager.h"

#include "client/characters/Mirel.h"
#include "client/media/ARScreen.h"
#include "engine/device/PictureTracking.h"
#include "engine/templates/Template.h"

using namespace engine;

void ARManager::loadAR(Vec3 at) {
  constexpr float kAbove = 50;
  ARCamera = instantiate("AR/myARCamera");
  ImageTarget = instantiate("AR/myImageTarget");
  ImageTarget2 = instantiate("AR/myImageTargetPoster");
  ARCamera->setPosition(at + kUp * kAbove);
  ARCamera->setEuler({90, 0, 0});
  for (const auto& each : {ImageTarget, ImageTarget2}) each->setPosition(at);
  pictureTracking().watch([this](const std::string& picture, bool isFound) { onTracking(picture, isFound); });
}

void ARManager::unloadAR() {
  pictureTracking().watch({});
  // Each move takes the first child away from the target, so child(0) is the next one until none
  // is left. Destroying comes only afterwards.
  for (const auto& each : {ImageTarget, ImageTarget2})  // who stood there stays
    while (each && !each->children().empty()) each->child(0).setParent(&Mirel::playerHold());
  for (const auto& each : {ARCamera, ImageTarget, ImageTarget2})
    if (each) each->destroy();
}

// The first one counts until it is lost.
void ARManager::onTracking(const std::string& picture, bool isFound) {
  for (const auto& each : {ImageTarget, ImageTarget2}) {
    if (!each || each->name != picture) continue;
    // Losing the current picture doesn't promote the other; that one has to be reported as found
    // again.
    if (!isFound && curTracking_ == each) curTracking_ = nullptr;
    if (!isFound || curTracking_) continue;
    curTracking_ = each;
    ARScreen::gI().reTrackingAR();
  }
}

void ARManager::scaleTrackingObj(float dir) {
  constexpr float kStep = 0.001f;
  if (curTracking_) curTracking_->setLocalScale(curTracking_->localScale() + (dir < 0 ? kStep : -kStep));
}
