#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "client/match/BeatMap.h"
#include "engine/core/Object.h"

class Mirel;
class MyAsset;

// What some moves have beside them: a model for each dancer, as long as the measure lasts.
class MoveModels {
 public:
  explicit MoveModels(const BeatMap& map);  // asks for all that the song needs

  void show(int16_t IDmodel, const std::vector<engine::Ref<Mirel>>& dancers);  // 0: none
  static int16_t of(const AnimateClip& measure);

 private:
  std::vector<std::shared_ptr<MyAsset>> needed_;
  int16_t shown_ = 0;
};
