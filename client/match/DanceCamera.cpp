/*
 * Leads the main camera through a match, either hung on an animated mount or standing free.
 * LoadCamera() is to be called until it gives true, then SwitchCamera() picks the kind. In motion,
 * UpdateMotionCamera() follows the cues of the song and fills the time between them with random
 * mounts. StopMotionCamera() gives the camera back to the player, while watch() makes separate
 * cameras that draw into textures.
 */
#include "client/match/DanceCamera.h"

#include <algorithm>
#include <cmath>

#include "client/base/layers.h"
#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/data/assetIds.h"
#include "client/shell/Main.h"
#include "client/world/CameraPlayer.h"
#include "engine/animation/Animation.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/render/Camera.h"
#include "engine/render/Window.h"

using namespace engine;

static constexpr Vec3 kToDancers{0, 180, 0}, kFront{0, 20, 70};

DanceCamera::DanceCamera(const std::vector<CameraInfo>& cues) : cameraList_(cues) {}

DanceCamera::~DanceCamera() { StopMotionCamera(); }

static Object* eye() { return Main::main() && Main::gI().camera ? &Main::gI().camera->object() : nullptr; }

bool DanceCamera::LoadCamera() {
  if (goCameraDance_) return true;
  if (!rig_) {
    goCameraIntro_ = instantiate("Camera/InTro");
    rig_ = AssetManager::gI().GetAssetAsync(AssetKind::Song, std::to_string(assetIds::kDanceCameras), true);
  }
  const TemplatePtr rig = rig_->GetAsset();
  // False only while it loads. A failed load also counts as done, and without mounts
  // SwitchCamera() lets the camera stand in front.
  if (!rig) return rig_->error;
  goCameraDance_ = instantiate(*rig);
  goCameraDance_->name = "Camera_Dance";
  numCam_ = int(goCameraDance_->children().size());
  // Each clip must come to an end, since UpdateMotionCamera() waits for that to change the mount.
  if (auto* const moves = goCameraDance_->get<Animation>()) moves->setWrap(Wrap::Once);
  return true;
}

// --- The kinds

// A narrow window shows more above and below, and so whoever dances at the sides.
static float fieldOfView() {
  constexpr float kUsual = 50, kShape = 1.25f;
  // Above 1 once the height exceeds 0.8 of the width. At 16:9 the angle stays 50 degrees; a square
  // window gets about 60.
  const float narrow = kShape * float(window().height()) / float(window().width());
  return glm::degrees(2 * std::atan(std::tan(glm::radians(kUsual / 2)) * std::max(narrow, 1.f)));
}

static void takeFromPlayer(Object& eye) {
  // Stays off until StopMotionCamera().
  if (CameraPlayer* const player = CameraPlayer::gI()) player->setEnabled(false);
  eye.need<Camera>().fieldOfView = fieldOfView();
}

void DanceCamera::rideOn(Object& mount) {
  if (!eye()) return;
  takeFromPlayer(*eye());
  eye()->setParent(&mount);
  // Set after the parent, so that the pose is relative to the mount.
  eye()->setLocalPosition(Vec3(0));
  eye()->setLocalEuler(kToDancers);
}

void DanceCamera::standAt(Vec3 position, float yaw) {
  if (!eye()) return;
  takeFromPlayer(*eye());
  eye()->setParent(nullptr);
  eye()->setPosition(position);
  eye()->setEuler({0, yaw, 0});
}

void DanceCamera::SwitchCamera(Type type) {
  constexpr float kAside = 20, kTurned = 15;
  const Mirel* const own = Mirel::own();
  // Replaced before it is stored, so UpdateMotionCamera() then leaves the standing camera alone.
  if (type == MOTIONCAMERA && numCam_ == 0) type = NOMOTIONCAMERA;
  typeCamera = type;
  if (type == MOTIONCAMERA) {
    rideOn(goCameraDance_->child(0));
  } else if (type == NOMOTIONCAMERA) {
    standAt(kFront, 180);
  } else if (type == INVITECAMERA && own) {
    // A girl who plays sees it from -20 at 165 degrees, a boy from 20 at 195, a watcher from the
    // middle.
    const float side = !own->isPlay ? 0.f : own->gender == Base::GIRL ? -1.f : 1.f;
    standAt(kFront + kRight * (side * kAside), 180 + side * kTurned);
  } else if (type == INTROCAMERA && goCameraIntro_ && !goCameraIntro_->children().empty()) {
    rideOn(goCameraIntro_->child(0));
    if (auto* const flight = goCameraIntro_->get<Animation>()) flight->play();
  }
}

void DanceCamera::approachFront() {
  constexpr float kShare = 0.1f;
  if (!eye() || typeCamera != INVITECAMERA) return;
  // A tenth of the remaining way with each call, so it slows down as it arrives.
  eye()->setPosition(lerp(eye()->position(), kFront, kShare));
  eye()->setRotation(slerp(eye()->rotation(), fromEuler(kToDancers), kShare));
}

bool DanceCamera::isIntroOver() const {
  const auto* const flight = goCameraIntro_ ? goCameraIntro_->get<Animation>() : nullptr;
  // Without an intro it counts as over, so nobody waits for it.
  return !flight || !flight->isPlaying();
}

// --- From mount to mount

void DanceCamera::changeCameraMotion(int CamID, bool camEdit) {
  // A cue restarts even the mount that is in use; a random change does not.
  if (!camEdit && CamID == curCamera) return;
  isEditCam_ = camEdit;
  curCamera = CamID;
  curTimeCamAnim_ = 0;
  if (numCam_ == 0) return;
  // Camera numbers begin at 1, children at 0. With 4 mounts, 9 gives the last and 0 the first.
  rideOn(goCameraDance_->child(size_t(std::clamp(CamID - 1, 0, numCam_ - 1))));
  if (auto* const moves = goCameraDance_->get<Animation>()) {
    moves->stop();
    moves->play();
  }
}

// With too few mounts it stays where it is.
void DanceCamera::changeToAny(int butNot) {
  std::vector<int> mounts;
  for (int mount = 1; mount <= numCam_; ++mount)
    if (mount != curCamera && mount != butNot) mounts.push_back(mount);
  if (!mounts.empty()) changeCameraMotion(mounts[size_t(gameClock().random(0, int(mounts.size())))], false);
}

void DanceCamera::UpdateMotionCamera(float musicTime) {
  constexpr float kSoon = 1;
  if (typeCamera != MOTIONCAMERA) return;
  curTimeCamAnim_ += kStepSeconds;
  // The cues must be sorted by time. With cues at 2, 5 and 9 and the music at 6, `next` is the one
  // at 9 and `last` the one at 5.
  const auto next = std::ranges::find_if(cameraList_, [&](auto& cue) { return cue.timeStart >= musicTime; });
  const int last = int(next - cameraList_.begin()) - 1;
  // Remembers the cue, so that each starts its mount once and not at every step.
  if (last >= 0 && last != std::exchange(curCamPlay_, last))
    changeCameraMotion(cameraList_[size_t(last)].cameraID, true);

  auto* const moves = goCameraDance_ ? goCameraDance_->get<Animation>() : nullptr;
  // No mount has the number 0, so only the current one is ruled out.
  if (moves && !moves->isPlaying()) return changeToAny(0);
  const bool isChangeNear = next != cameraList_.end() && next->timeStart - musicTime < kSoon;
  const ClipState* const clip = moves ? moves->defaultClip() : nullptr;
  // The clip would run out about when the cue comes. It changes early, and not to the mount of
  // that cue, so that the cue still brings a new view. A mount set by a cue plays to its end.
  if (!isEditCam_ && isChangeNear && clip && clip->length() - curTimeCamAnim_ < kSoon)
    changeToAny(next->cameraID);
}

TexturePtr DanceCamera::watch(Vec3 dancer) const {
  // The rig owns these eyes, so there is no picture before it has loaded.
  return goCameraDance_ ? watch(dancer, *goCameraDance_) : nullptr;
}

TexturePtr DanceCamera::watch(Vec3 dancer, Object& owner) {
  const int height = window().height() / 5;  // twice what is seen of it, for smooth edges
  constexpr Vec3 kBefore{0, 17, 58};
  Object& eye = Object::make("Eye", &owner);
  eye.setPosition(dancer + kBefore);
  eye.setEuler(kToDancers);
  auto& camera = eye.add<Camera>();
  camera.fieldOfView = 40;
  camera.shadows = false;
  camera.layers &= ~(1u << layers::Name);
  // A window 1080 high gives a target of 259 by 216.
  return camera.target = newTarget(height * 6 / 5, height);  // wider, it would cut the neighbours
}

void DanceCamera::StopMotionCamera() {
  // Taken off its mount first, so that the main camera is not destroyed with the rig.
  if (eye()) eye()->setParent(nullptr);
  if (CameraPlayer* const player = CameraPlayer::gI()) player->setEnabled(true);
  for (auto* each : {&goCameraIntro_, &goCameraDance_})
    if (*each) (*each)->destroy();
  // Keeps later calls from reaching for mounts that are gone.
  numCam_ = 0;
}
