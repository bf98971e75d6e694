#pragma once
#include <cstdint>

// What the player owns. Locked gems pay for the player alone, not for presents.
struct Purse {
  int32_t money1 = 0, money2 = 0, money3 = 0;  // coins, gems, locked gems
};
