#pragma once
#include <cstdint>
#include <vector>

#include "client/base/Bytes.h"

// Reads beat maps.
class ReadData {
 public:
  // The dances that one names, each once. Throws when it is cut short.
  static std::vector<int16_t> getListAnimDance(BytesView beatMap);
};
