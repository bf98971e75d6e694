#pragma once
#include "engine/core/math.h"

class Mirel;

inline constexpr engine::Vec3 kWholeCar{11.5f, 0,
                                        -25.5f};  // from the stage: in the picture, beside the goods

// Whoever shows a car sits at its wheel, once it has come.
void sitInCar(Mirel& driver, engine::Vec3 place, int angle);
