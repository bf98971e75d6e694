#pragma once
#include "client/base/Price.h"

// What something has cost flies up from the own character's head.
void tellPaid(Price price);
void tellEarned(int32_t coins);  // for what has been sold
