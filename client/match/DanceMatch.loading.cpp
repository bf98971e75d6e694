// What a match has to bring before it begins. What cannot be had is gone without.
#include "client/match/DanceMatch.h"

#include <algorithm>

#include "client/data/AssetManager.h"
#include "client/match/WinLose.h"
#include "client/shell/StoredSettings.h"
#include "client/wedding/Wedding.h"
#include "client/world/MapLoader.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Loop.h"

using namespace engine;

void DanceMatch::listClips() {
  const auto add = [this](int16_t id, float length, bool isLoop = false) {
    const std::string name = std::to_string(id);
    const auto isThere = [&](const DanceClip& each) { return each.clip.ID == name; };
    if (std::ranges::any_of(listAnim_, isThere)) return;
    for (const int8_t gender : {Base::BOY, Base::GIRL}) {
      const auto dances = [&](const Ref<Mirel>& each) {
        return (each->gender == Base::GIRL) == (gender == Base::GIRL);
      };
      if (std::ranges::none_of(listDancer, dances)) continue;
      AnimPlayer clip(false, (gender == Base::BOY ? "b@" : "g@") + name, name, int8_t(AssetKind::Clip),
                      isLoop);
      clip.speed = length;
      listAnim_.push_back({gender, std::move(clip)});
    }
  };
  add(Dance::kIdle, 4 * map.tempo, true);
  for (const AnimateClip& each : map.listAni) add(each.id, each.resultLength);
  add(Dance::kStumble, 4 * map.tempo);
  add(Dance::kWin, 1, true);
  add(Dance::kLose, 1, true);
  if (isCouple()) add(Dance::kInvite, 1);
  for (const auto* list : {&WinLose::gI().wins(isCouple()), &WinLose::gI().loses(isCouple())})
    for (const auto& each : *list) add(each.IDAnim, 1);
}

bool DanceMatch::load() {
  const bool isRigThere = camera.LoadCamera();
  const bool isFloorThere = loadFloor();
  const bool isSongThere = loadSong();
  if (!loadDancers() || !loadClips()) return false;
  return isRigThere && isFloorThere && isSongThere;
}

void DanceMatch::dressForReplay() const {
  if (!isREPLAY) return;
  for (auto& each : listDancer)
    if (each && !each->isOwn()) each->body.updateLoadObject();
}

// The own character gets dressed before the loading view.
bool DanceMatch::loadDancers() {
  if (isCompleteLoadAll) return true;
  if (isREPLAY)
    return isCompleteLoadAll = std::ranges::all_of(
               listDancer, [](auto& each) { return !each || each->body.mainPartsAreOn(); });
  for (auto& each : listDancer) {
    if (!each || each->isOwn() || each->isDone) continue;
    if (!each->gameObj) each->body.createBody(false);
    each->body.updateLoadObject();
    return false;
  }
  return isCompleteLoadAll = true;
}

bool DanceMatch::loadClips() {
  if (isLoadAnim_) return true;
  isLoadAnim_ = true;
  for (auto& [gender, clip] : listAnim_) {
    const ClipPtr moves = clip.GetClip();
    if (!moves) {
      isLoadAnim_ = isLoadAnim_ && clip.isGet;
      continue;
    }
    const bool isStumble = clip.ID == std::to_string(Dance::kStumble);
    const auto own = std::make_shared<Clip>(*moves);
    own->wrap = isStumble ? Wrap::Once : clip.loop ? Wrap::Loop : Wrap::Hold;
    for (auto& each : listDancer)
      if (each && (each->gender == Base::GIRL) == (gender == Base::GIRL))
        each->body.AddClip(own, clip.ID, clip.speed);
  }
  return isLoadAnim_;
}

bool DanceMatch::loadFloor() {
  constexpr int kTown = 100, kBeach = 200, kWithStage = 2;
  if (isLoadMap_) return true;
  if (Wedding::gI().isOnWedding || StoredSettings::gI().realLevelGraphics < kWithStage)
    return isLoadMap_ = true;
  const int id = start.danceMapIndex + (start.isBeachMap ? kBeach : kTown);
  if (!floor_) floor_ = AssetManager::gI().GetAsset(AssetKind::Scene, id, true);
  if (floor_->GetAsset())
    isLoadMap_ = MapLoader::gI().updateLoadMapDance(start.danceMapIndex, start.isBeachMap);
  return isLoadMap_ = isLoadMap_ || floor_->error;
}

bool DanceMatch::loadSong() {
  if (song_) return true;
  if (!musicTemp_) musicTemp_ = AssetManager::gI().GetAsset(AssetKind::Song, start.idM, true);
  const TemplatePtr asset = musicTemp_->GetAsset();
  if (!asset) return false;
  takeSong(*asset);
  return song_ != nullptr;
}

void DanceMatch::takeSong(const Template& asset) {
  tavo_ = instantiate(asset);
  tavo_->name = "Game Music";
  song_ = tavo_->getFirstBelow<SoundSource>();
  if (!song_) {  // the file is no song: it is fetched again
    tavo_->destroy();
    musicTemp_ = nullptr;
    return AssetManager::gI().RemoveAssetBundle(AssetKind::Song, std::to_string(start.idM));
  }
  song_->stop();
  song_->isEffect = false;
  song_->setVolume(float(StoredSettings::gI().nhacsan) / 100);
}
