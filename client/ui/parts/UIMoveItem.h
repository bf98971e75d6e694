#pragma once
#include <span>
#include <vector>

#include "client/ui/parts/MyButton.h"
#include "engine/core/Task.h"

// Pictures of materials that fly into what is made of them, one after the other. Each is hidden when it has
// arrived, and is in its place again. If their screen closes, the flight ends.
namespace UIMoveItem {
enum Zoom { ZOOM_IN, ZOOM_OUT };  // large, and what it reaches pulses; or smaller and smaller
using Pictures = std::vector<engine::Ref<engine::Object>>;

Pictures iconsIn(std::span<const MyButton> slots);  // of those that show
engine::Task beginMove(Pictures pictures, engine::Ref<engine::Object> destination, Zoom zoom);
}  // namespace UIMoveItem
