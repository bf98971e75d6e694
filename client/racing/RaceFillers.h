#pragma once
#include <memory>
#include <vector>

#include "client/characters/Mirel.h"

// People of the computer, who fill up a small race. Every client has its own ones.
class RaceFillers {
 public:
  RaceFillers(size_t count, std::vector<int32_t> taken);  // ids
  ~RaceFillers();
  RaceFillers(const RaceFillers&) = delete;
  void update();  // each physics step

  std::vector<std::unique_ptr<Mirel>> listNPCRace;
};
