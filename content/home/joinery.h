#pragma once
#include "engine/modelling/Sculptor.h"

// Doors and windows in a wall whose room lies towards +z.
namespace content::joinery {

// Brighter than paint: walls face the viewer more than the light.
inline const engine::Color kTrim{1.2f, 1.18f, 1.12f, 1}, kGlass{0.86f, 1.08f, 1.15f, 1};
inline engine::Color bright(engine::Color color) { return {engine::Vec3(color) * 1.16f, 1}; }

inline constexpr float kDoorHigh = 38;

void door(engine::Sculptor& it, engine::Color color, bool hasGlass);
// Seen from inside, with curtains; `half` is half its size and `middle` its height.
void window(engine::Sculptor& it, engine::Vec2 half, float middle, engine::Color curtain);
// Seen from the garden, with shutters and flowers.
void gardenWindow(engine::Sculptor& it, engine::Vec2 half, float middle, engine::Color shutter);

}  // namespace content::joinery
