#pragma once
#include "engine/core/math.h"

namespace engine {
class Object;
}

// Whether it lets the own character shine through while it stands before him: what is low of it only before
// whom a window shows.
void giveWay(engine::Object& thing, bool does);
// What of the thing is nearest to that point isn't seen at all: taps mean what is behind it.
bool hasGivenWay(const engine::Object& thing, engine::Vec3 point);
