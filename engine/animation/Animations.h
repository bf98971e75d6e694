#pragma once
#include <vector>

#include "engine/core/Ref.h"
#include "engine/core/Singles.h"

namespace engine {

class ClipPlayer;
class Object;

// The players that move something now. Each frame they do so after all behaviours had their turn.
class Animations {
 public:
  Animations();
  void add(ClipPlayer& player, Object& object);
  void remove(ClipPlayer& player);

 private:
  struct Entry {
    ClipPlayer* player;
    Ref<Object> object;
  };
  std::vector<Entry> entries_;
};

}  // namespace engine
