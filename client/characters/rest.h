#pragma once
#include <cstdint>

class Base;

// What somebody does while he does nothing else: he stands, or sits on.
int16_t restAction(const Base& who);
