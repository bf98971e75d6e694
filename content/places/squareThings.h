#pragma once
#include "engine/modelling/Sculptor.h"

// The houses of the square, and what stands between them. All fronts look along +z.
namespace content::square {

inline const engine::Color kGlow{1, 0.93f, 0.66f, 1}, kInside{0.97f, 0.91f, 0.9f, 1};

engine::MeshPtr danceHall();
constexpr engine::Vec3 kBall{0, 68.6f, 2};  // of mirrors, on its roof, clear of the lamps below it
engine::MeshPtr arenaHall();
engine::MeshPtr raceHall();
// Lamps on its roof, beside what hangs on the front: those that light it, and those on the car that is shown.
constexpr float kWashers[]{-63, -51, -18, 18}, kSpots[]{51, 63};

engine::MeshPtr showCar();  // the fastest one, on a stand that shines
engine::MeshPtr winners();  // for the first three, with a cup
engine::MeshPtr planter();
engine::MeshPtr fountain();
engine::MeshPtr lantern(engine::Color color);
engine::MeshPtr flowerCart();
void panel(engine::Sculptor& it, engine::Vec3 middle, engine::Vec2 half);  // flat

}  // namespace content::square
