#pragma once
#include <functional>
#include <vector>

#include "engine/render/Glance.h"

// What one sees below a finger on the world, and beside it: a finger is wide.
class Finger {
 public:
  using Seen = engine::Glance::Seen;
  // At a pixel from the lower left. What doesn't count is no hindrance either.
  Finger(engine::Vec2 pixel, const std::function<bool(const engine::Renderer&)>& counts);

  struct Way {
    engine::Ray ray;
    std::vector<Seen> seen;  // one behind the other
  };
  Way below() const { return to(pixel_); }
  // The first that `meaning` answers for a way beside it, from the nearest on.
  template <class Meaning>
  auto beside(const Meaning& meaning) const {
    for (const engine::Vec2 place : places_)
      if (auto found = meaning(to(place))) return found;
    return decltype(meaning(below()))();
  }

 private:
  Way to(engine::Vec2 pixel) const;
  engine::Vec2 pixel_;
  std::vector<engine::Vec2> places_;
  engine::Glance glance_;
};
