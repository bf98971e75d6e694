#pragma once
#include "engine/core/Object.h"

// Sizes and places that follow from texts, rows and columns are worked out when somebody reads one.
namespace engine {

class Widget;

void arrangeWhenRead(Widget& widget);

inline void settleArrangements() {
  if (detail::settlePoses) [[unlikely]]
    detail::settlePoses();
}

}  // namespace engine
