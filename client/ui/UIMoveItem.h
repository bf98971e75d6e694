#pragma once
#include <vector>

#include "engine/core/Task.h"

// Pictures of materials that fly into what is made of them, one after the other. Each is hidden when it has
// arrived; `resetItems` shows them in their places again.
namespace UIMoveItem {
enum Zoom { ZOOM_IN, ZOOM_OUT };  // large, and what it reaches pulses; or smaller and smaller
using Pictures = std::vector<engine::Ref<engine::Object>>;

engine::Task beginMove(Pictures pictures, engine::Ref<engine::Object> destination, Zoom zoom);
void resetItems(const Pictures& pictures);
}  // namespace UIMoveItem
