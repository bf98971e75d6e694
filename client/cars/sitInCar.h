#pragma once
#include "engine/core/math.h"

class Mirel;

// Whoever shows a car sits at its wheel, once it has come.
void sitInCar(Mirel& driver, engine::Vec3 place, int angle);
