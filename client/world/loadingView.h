#pragma once
#include "engine/core/math.h"

constexpr int kToViewer = 340;  // so the own character looks there, and when it has come somewhere

// Puts the own character somewhere. As long as it waits in front of the loading view, it goes there when that
// ends.
void placeOwn(engine::Vec3 at);
engine::Vec3 placeOfOwn();  // the same; zero without a body

void updateLoadingView();  // each physics step while it shows: the character gets dressed there
