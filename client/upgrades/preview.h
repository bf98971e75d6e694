#pragma once
#include <cstdint>

class Mirel;

// How somebody looks in a piece of clothing with a rock in it; -1: none. Some rocks make all that is worn
// sparkle.
void showUpgrades(Mirel& who, int16_t idPart, int16_t idRock);
