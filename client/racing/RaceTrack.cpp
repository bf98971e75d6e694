/*
 * Loads the model of a track, puts it under the current map and finds the lap line and the start
 * places in it. place uses the map and the asset unchecked, so isLoaded must have been true before
 * it, and line and start need a place that returned true. The destructor removes the track and
 * shows the hidden part of the map again.
 */
#include "client/racing/RaceTrack.h"

#include "client/data/AssetManager.h"
#include "client/world/Load.h"

using namespace engine;

RaceTrack::RaceTrack(int32_t idModelRoute)
    : asset_(AssetManager::gI().GetAssetAsync(AssetKind::Scene, idModelRoute, true)) {}

RaceTrack::~RaceTrack() {
  if (objRaceCollider_) objRaceCollider_->destroy();
  if (objNhanGiai) objNhanGiai->showBucNhanGiai(false);
  if (const auto hidden = partOfMap("WaitRoomCollider")) hidden->setActive(true);
}

Ref<Object> RaceTrack::partOfMap(const char* name) {
  const auto& map = Load::gI().mapObject;
  return map ? map->find(name) : nullptr;
}

bool RaceTrack::isLost() const { return asset_->error; }
bool RaceTrack::isLoaded() const { return Load::gI().mapObject && asset_->GetAsset(); }

bool RaceTrack::place() {
  objRaceCollider_ = instantiate(*asset_->GetAsset(), Load::gI().mapObject.get());
  objRaceCollider_->name = "RaceMapCollider";
  objRaceCollider_->setLocalPosition(Vec3(0));
  if (const auto hidden = partOfMap("WaitRoomCollider")) hidden->setActive(false);
  if (const auto podium = partOfMap("buc_item")) {
    // A podium that already has the component keeps it, so a second race on the same map adds no
    // other.
    auto* const known = podium->get<UIBucNhanGiai>();
    objNhanGiai = known ? *known : podium->add<UIBucNhanGiai>();
  }
  Object* const line = objRaceCollider_->find("Waypoints");
  if (!line || line->children().empty()) return false;
  line->setActive(true);
  lapWayPoint_ = WayPoint::open(*line);
  return true;
}

Object& RaceTrack::start(size_t slot) const {
  const Object* const places = objRaceCollider_->find("StartPostions");
  // Without start places everybody gets the root of the track. Otherwise slots wrap around: with
  // four places, slot 5 gets child 1.
  if (!places || places->children().empty()) return *objRaceCollider_;
  return places->child(slot % places->children().size());
}
