#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/luck/kinds.h"

class MyImage;
class myReader;

// What the wheels have to give.
struct Prize {
  using enum prizeKinds::Kind;
  int8_t kind = Coins;
  int16_t id = 0;  // of its picture; of the part or the item itself
  int32_t amount = 0;

  std::shared_ptr<MyImage> image() const;  // none until it has been loaded: ask again
  std::string text() const;
};
using Prizes = std::vector<Prize>;

constexpr int kSlots = 12;  // of each wheel
Prizes samplePrizes();      // to see a wheel without a server
int readSlot(int slot);     // throws when there is no such one
