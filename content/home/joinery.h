#pragma once
#include "engine/modelling/Sculptor.h"

// Doors and windows in a wall whose room lies towards +z.
namespace content::joinery {

// Brighter than paint: walls face the viewer more than the light.
inline const engine::Color kTrim{1.2f, 1.18f, 1.12f, 1}, kGlass{0.86f, 1.08f, 1.15f, 1},
    kDarkGlass{0.26f, 0.3f, 0.6f, 1}, kGlow{2.1f, 1.6f, 0.8f, 1},
    kLitGlass{3, 2.2f, 1, 1};  // the night darkens it with its wall, and it shines still
inline engine::Color bright(engine::Color color) { return {engine::Vec3(color) * 1.16f, 1}; }

inline constexpr float kDoorHigh = 38;

void door(engine::Sculptor& it, engine::Color color);
void glassDoor(engine::Sculptor& it, engine::Color color, engine::Color glass);
// Seen from inside, with curtains; `half` is half its size and `middle` its height.
void window(engine::Sculptor& it, engine::Vec2 half, float middle, engine::Color curtain, bool isNight);
// Seen from the garden, with shutters and flowers.
// With curtains behind it, and the sky in it.
void glass(engine::Sculptor& it, engine::Vec3 middle, engine::Vec2 half, bool isNight);
void gardenWindow(engine::Sculptor& it, engine::Vec2 half, float middle, engine::Color shutter, bool isNight);

}  // namespace content::joinery
