#pragma once
#include <memory>

#include "engine/core/math.h"

class Borrowed;
class Figure;
class Mirel;

// The room that shops have of their own; `shop` is the kind, some have another one. Nobody else is there.
void borrowShopRoom(Borrowed& by, int shop);
// Where one stands there, and how one is turned.
inline constexpr engine::Vec3 kStage{0, 1, 0};
inline constexpr int kTowardsCamera = 330;
std::unique_ptr<Figure> standOnStage(std::unique_ptr<Mirel> who);
