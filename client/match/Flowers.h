#pragma once
#include <vector>

#include "engine/core/Ref.h"

class Mirel;

// What boys hold while they choose a partner. Whatever they held before comes back.
class Flowers {
 public:
  Flowers() = default;
  ~Flowers() { clear(); }
  Flowers(const Flowers&) = delete;

  void add(const std::vector<engine::Ref<Mirel>>& dancers);
  void clear();

 private:
  std::vector<engine::Ref<Mirel>> holders_;
};
