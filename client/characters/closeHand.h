#pragma once
#include "engine/core/Object.h"

// Around the handle of what somebody holds just now, if it has one; and opens it again.
void closeHand(engine::Object& person);
