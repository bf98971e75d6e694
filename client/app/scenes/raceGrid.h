#pragma once
#include <vector>

#include "client/racing/RaceCarObj.h"

// Six cars of the computer at the start of a track that the build has made. They have been started.
struct RaceGrid {
  explicit RaceGrid(int track, const std::vector<int>& kinds = {3899, 3900, 3901, 3902, 3903,
                                                                3904});  // throws when there is none
  ~RaceGrid();
  RaceGrid(const RaceGrid&) = delete;

  engine::Ref<engine::Object> track;
  std::vector<engine::Ref<RaceCarObj>> cars;
};
