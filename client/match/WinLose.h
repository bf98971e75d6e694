#pragma once
#include <cstdint>
#include <vector>

#include "engine/core/Singles.h"

// How dancers cheer and mope at the end, by their hearts, and which moves have a model beside them. The
// server may tell other ones, which then hold for all matches.
struct WinLose {
  static WinLose& gI() { return engine::single<WinLose>(); }

  struct InfoAnimWinLose {
    int16_t IDAnim;
    int16_t perCentPlay;  // only for those above it; of a model: its id
  };
  using List = std::vector<InfoAnimWinLose>;
  List listAnimWinNormal, listAnimLoseNormal, listAnimWinCouple, listAnimLoseCouple;
  List listModelAnim;

  const List& wins(bool isCouple) const { return isCouple ? listAnimWinCouple : listAnimWinNormal; }
  const List& loses(bool isCouple) const { return isCouple ? listAnimLoseCouple : listAnimLoseNormal; }
  int16_t getWinAnim(bool isCouple, int32_t scoreHeart, int countAnimHaveKey) const;
  int16_t getLoseAnim(bool isCouple, int32_t scoreHeart, int countAnimHaveKey) const;
  int16_t modelOf(int16_t IDAnim) const;  // 0: none
};
