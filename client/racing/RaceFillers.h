#pragma once
#include <memory>
#include <vector>

#include "client/characters/Mirel.h"

// People of the computer, who fill up a small race. Their ids are below 0, and decide how they look.
class RaceFillers {
 public:
  explicit RaceFillers(const std::vector<int32_t>& ids);
  static int32_t newId(const std::vector<int32_t>& taken);
  ~RaceFillers();
  RaceFillers(const RaceFillers&) = delete;
  void update();  // each physics step
  bool areDressed() const;

  std::vector<std::unique_ptr<Mirel>> listNPCRace;
};
