#pragma once
#include "client/characters/Mirel.h"

// As somebody who is new to the world: a body in plain clothes.
void makeBody(Mirel& person, int8_t gender);
// Puts on something else that fits, by chance.
void tryOn(Mirel& person);
