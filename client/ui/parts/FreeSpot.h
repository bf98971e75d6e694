#pragma once
#include <initializer_list>
#include <optional>
#include <vector>

#include "engine/core/Object.h"
#include "engine/ui/Area.h"

namespace engine {
class Rect;
}

// The cards that the open windows of these layers consist of.
std::vector<engine::Area> cardsIn(std::initializer_list<const engine::Ref<engine::Object>*> layers,
                                  const engine::Object* except = nullptr);
// Those that are open in this frame, where people can be seen beside them.
const std::vector<engine::Area>& openCards();
// What stands over a head is read as a whole beside them and in the picture. So its middle is here; none: the
// head is outside the picture, they cover it, or they leave too little room.
std::optional<float> middleBesideCards(const engine::Area& overHead);

// Where a notice covers least of what one reads and taps. It is anchored at the middle of the lower edge, and
// stays as low as it can, but above `lowest`. It keeps its place until another window opens
// or the screen changes, and gives way once to what this one shows later.
class FreeSpot {
 public:
  void keep(engine::Rect& notice, float lowest);  // each frame; a new one finds its place at once

 private:
  bool coversMore(const engine::Rect& notice);

  const void* window_ = nullptr;
  engine::Vec2 screen_{0};
  float lowest_ = -1, covered_ = 0;
  int frames_ = 0;
  bool hasGivenWay_ = false;
};
