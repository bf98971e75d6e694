#pragma once
#include "engine/ui/Area.h"

// The spaces that places on the screen are counted in. All of them are as wide as the window's shape makes
// them.
//
//   screen     pixels, y up from the lower left: world positions of UI objects, fingers, cameras
//   pointer    whole pixels, y down from the upper left, as in a picture: what the older drawn parts read
//   canvas     1080 units high, y up from the centre: all values of templates
//   GUI        640 units high: sizes of the older drawn interface
namespace engine {

Vec2 screenSize();         // in pixels
float pixelsPerUnit();     // of the canvas
float pixelsPerGuiUnit();  // of the older interface

Vec2 pointerFromScreen(Vec2 pixel);
Vec2 canvasFromScreen(Vec2 pixel);
Vec2 screenFromCanvas(Vec2 point);

}  // namespace engine
