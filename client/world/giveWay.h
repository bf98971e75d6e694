#pragma once
#include "engine/core/math.h"

namespace engine {
class Object;
}

// Whether what is tall of it lets the own character shine through while it stands before him.
void giveWay(engine::Object& thing, bool does);
// What of the thing is nearest to that point isn't seen at all: taps mean what is behind it.
bool hasGivenWay(const engine::Object& thing, engine::Vec3 point);
