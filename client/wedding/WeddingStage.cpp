/*
 * Asks for the camera rig, the music and the models as soon as the script is known, and puts them
 * into the hall once they have come. loadCamWedding has to be asked until it returns true, and not
 * again after that. Until then showCameras falls back to views without the rig, and playMusic just
 * remembers its song. The world's camera is lent to the rig as a child, so it has to come off
 * before the rig is destroyed.
 */
#include "client/wedding/WeddingStage.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/data/AssetManager.h"
#include "client/things/DynamicObject.h"
#include "client/things/DynamicObjects.h"
#include "client/world/CameraPlayer.h"
#include "engine/animation/Animation.h"
#include "engine/audio/SoundSource.h"

using namespace engine;

static std::shared_ptr<MyAsset> ask(int16_t id) {
  return id == 0 ? nullptr : AssetManager::gI().GetAsset(AssetKind::Scene, id, true);
}

WeddingStage::WeddingStage(const WeddingScript& script)
    : camera_(ask(script.idCamera)), music_(ask(script.idMusic)) {
  for (const WeddingInfo& step : script.listWeddingInfo)
    for (const WeddingItemMap& item : step.listWeddingItemMap)
      if (item.idModel != 0) models_.push_back(ask(item.idModel));
}

static void letGoOfCamera() {
  CameraPlayer* const camera = CameraPlayer::gI();
  if (camera) camera->object().setParent(nullptr);
}

// Things at the camera are its children, and the camera may be a child of the rig: the things go
// first, then the camera is let go, and last the rig is destroyed.
WeddingStage::~WeddingStage() {
  clearItems();
  letGoOfCamera();
  for (const auto& each : {cameraWeddingObj_, musicWeddingObj_})
    if (each) each->destroy();
}

// --- Cameras

static bool isSettled(const std::shared_ptr<MyAsset>& asset) {
  // A failed load counts as settled, so nobody waits for it; makeOf then gives null.
  return !asset || asset->error || asset->GetAsset();
}

static Object* makeOf(const std::shared_ptr<MyAsset>& asset, const std::string& name) {
  const TemplatePtr model = asset && !asset->error ? asset->GetAsset() : nullptr;
  if (!model) return nullptr;
  Object& made = instantiate(*model);
  made.name = name;
  return &made;
}

bool WeddingStage::loadCamWedding() {
  if (!isSettled(camera_) || !isSettled(music_)) return false;
  cameraWeddingObj_ = makeOf(camera_, "CameraWedding");
  musicWeddingObj_ = makeOf(music_, "MusicWedding");
  // Song 7, asked for too early, has left 7 in curMusicWedding_ but no source. Unless that is set
  // back to 0 first, playMusic(7) takes it for the current song and returns before looking for it.
  playMusic(std::exchange(curMusicWedding_, 0));  // of the step that has begun without it
  return true;
}

static Animation* clipsOf(const Ref<Object>& object) {
  return object ? object->getFirstBelow<Animation>() : nullptr;
}

float WeddingStage::timeCameraEnd() const {
  const Animation* const clips = clipsOf(cameraWeddingObj_);
  const ClipState* const clip = clips ? clips->defaultClip() : nullptr;
  return clip ? clip->length() : 0;
}

void WeddingStage::update(const Mirel* groom) {
  if (!isOnGroom_ || !cameraWeddingObj_ || !groom || !groom->gameObj) return;
  // Of the groom's turn just the yaw counts: at 90 degrees, with angle_ 30, the rig is turned to
  // 120.
  cameraWeddingObj_->setPosition(groom->gameObj->position());
  cameraWeddingObj_->setEuler({0, groom->gameObj->euler().y + float(angle_), 0});
}

// A posCam of 0 puts the rig on the groom. With cameras listed but no rig, posCam 0 and angleCam
// -1 give the map's camera, while posCam 0 and angleCam 30 give a fixed view at 0.
void WeddingStage::showCameras(const WeddingInfo& step) {
  CameraPlayer* const camera = CameraPlayer::gI();
  if (!camera) return;
  letGoOfCamera();
  if (cameraWeddingObj_ && !step.listCameraID.empty()) {
    camera->currentType = CameraPlayer::Type_Wedding;
    isOnGroom_ = step.posCam == Vec3(0);
    angle_ = step.angleCam;
    if (!isOnGroom_) {
      cameraWeddingObj_->setPosition(step.posCam);
      cameraWeddingObj_->setEuler({0, float(angle_), 0});
    }
    takeCamera(step.listCameraID.front());
    if (Animation* const clips = clipsOf(cameraWeddingObj_)) {
      clips->rewind(clips->defaultName);
      clips->play();
    }
  } else if (step.posCam != Vec3(0) || step.angleCam != -1) {
    camera->setCamera(CameraPlayer::Type_Wedding);
    camera->setPosCamera(step.posCam, step.angleCam);
  } else {
    camera->setCamera(CameraPlayer::Type_Map);
  }
}

// It looks along their backs.
void WeddingStage::takeCamera(int16_t id) {
  CameraPlayer* const camera = CameraPlayer::gI();
  Object* const mount = cameraWeddingObj_ ? cameraWeddingObj_->find(std::to_string(id)) : nullptr;
  if (!camera || !mount) return;
  camera->object().setParent(mount);
  camera->object().setLocalPosition(Vec3(0));
  camera->object().setLocalEuler({0, 180, 0});
}

// --- Music

void WeddingStage::playMusic(int16_t id) {
  // 0 leaves the music alone, -1 stops it, and the current song is started again if it has ended.
  constexpr int16_t kNone = -1;
  if (id == 0) return;
  if (id == curMusicWedding_) {
    if (curAudioSource_ && !curAudioSource_->playing()) curAudioSource_->play();
    return;
  }
  if (curAudioSource_) curAudioSource_->stop();
  curAudioSource_ = nullptr;
  // Kept even if no song is found, for loadCamWedding to try again.
  curMusicWedding_ = id == kNone ? int16_t(0) : id;
  Object* const song = musicWeddingObj_ && id != kNone ? musicWeddingObj_->find(std::to_string(id)) : nullptr;
  curAudioSource_ = song ? song->getFirstBelow<SoundSource>() : nullptr;
  if (!curAudioSource_) return;
  curAudioSource_->isEffect = false;
  curAudioSource_->play();
}

// --- Things

Object* WeddingStage::make(const WeddingItemMap& item) const {
  const auto asset = ask(item.idModel);
  // A model that hasn't come by now is left out, not waited for.
  const TemplatePtr model = asset && asset->HasData() ? asset->GetAssetNow() : nullptr;
  if (!model) return nullptr;
  const Vec3 angles{0, float(item.angleItem), 0};
  CameraPlayer* const camera = CameraPlayer::gI();
  if (item.idItemMap != WeddingItemMap::kAtCamera || !camera) {
    Object& made = instantiate(*model);
    made.setPosition(item.posItem);
    made.setEuler(angles);
    return &made;
  }
  Object& made = instantiate(*model, &camera->object());
  made.setLocalPosition(item.posItem);
  made.setLocalEuler(angles);
  return &made;
}

void WeddingStage::showItems(const WeddingInfo& step) {
  // One slot for each thing, so that an index fits both lists. clearItems has to come before:
  // assign drops the old references but destroys nothing.
  items_.assign(step.listWeddingItemMap.size(), nullptr);
  for (size_t i = 0; i < items_.size(); ++i)
    if (step.listWeddingItemMap[i].timePlay == 0) playItem(step, i);
}

void WeddingStage::playItem(const WeddingInfo& step, size_t index) {
  const WeddingItemMap& item = step.listWeddingItemMap[index];
  // A thing of the map is set going where it is; its slot stays null, so hasItemNear doesn't count
  // it.
  if (DynamicObject* const thing = DynamicObjects::gI().getDynamicObj(item.idItemMap)) {
    thing->playAnim();
    return moving_.push_back(item.idItemMap);
  }
  Object* const made = make(item);
  if (!made) return;
  items_[index] = made;
  if (auto* const clips = made->getFirstBelow<Animation>()) clips->play();
  if (auto* const sound = made->getFirstBelow<SoundSource>()) sound->play();
}

bool WeddingStage::hasItemNear(Vec3 place, float near) const {
  return std::ranges::any_of(
      items_, [=](const Ref<Object>& each) { return each && glm::distance(each->position(), place) < near; });
}

void WeddingStage::clearItems() {
  // Emptied while it is read, so a second call does nothing.
  for (const int32_t id : std::exchange(moving_, {}))
    if (DynamicObject* const thing = DynamicObjects::gI().getDynamicObj(id)) thing->stopAnim();
  for (const auto& each : std::exchange(items_, {}))
    if (each) each->destroy();
}
