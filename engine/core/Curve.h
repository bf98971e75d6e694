#pragma once
#include <vector>

namespace engine {

// A value over time: smooth between its keys, and as the first or last one says outside.
struct Curve {
  struct Key {
    float time = 0, value = 0;
    float slopeIn = 0, slopeOut = 0;  // value per time, on either side of the key
  };
  std::vector<Key> keys;  // by time

  float at(float time) const;  // 0 without keys
};

}  // namespace engine
