#pragma once
#include <memory>

#include "client/racing/UIBucNhanGiai.h"
#include "client/racing/WayPoint.h"

class MyAsset;

// The track of a race. It stands under the map of the place, some of which is hidden meanwhile.
class RaceTrack {
 public:
  explicit RaceTrack(int32_t idModelRoute);
  ~RaceTrack();
  RaceTrack(const RaceTrack&) = delete;

  bool isLost() const;    // it cannot be had
  bool isLoaded() const;  // ask again each step
  bool place();           // false: it is no track

  WayPoint& line() const { return *lapWayPoint_; }  // where each lap begins
  engine::Object& start(size_t slot) const;
  engine::Ref<UIBucNhanGiai> objNhanGiai;  // none: the map has no podium

 private:
  static engine::Ref<engine::Object> partOfMap(const char* name);
  std::shared_ptr<MyAsset> asset_;
  engine::Ref<engine::Object> objRaceCollider_;
  engine::Ref<WayPoint> lapWayPoint_;
};
