#pragma once
#include <cstdint>

class Mirel;

// What somebody wears in that slot when `but` comes off: an own piece, or what everybody has. 0: nothing.
int16_t otherPiece(const Mirel& who, int8_t slot, int16_t but);
