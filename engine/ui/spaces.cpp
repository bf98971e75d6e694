#include "engine/ui/spaces.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Window.h"

namespace engine {

Vec2 screenSize() { return {window().width(), window().height()}; }

// Screens are laid out for 4:3 and wider: a narrower one is higher instead.
float pixelsPerUnit() { return std::min(screenSize().y / 1080, screenSize().x / 1440); }
float pixelsPerGuiUnit() { return std::min(screenSize().y, screenSize().x * 0.75f) / 640; }

Vec2 pointerFromScreen(Vec2 pixel) {
  return {std::trunc(pixel.x), std::trunc(float(window().height()) - pixel.y)};
}

Vec2 canvasFromScreen(Vec2 pixel) { return (pixel - screenSize() * 0.5f) / pixelsPerUnit(); }
Vec2 screenFromCanvas(Vec2 point) { return point * pixelsPerUnit() + screenSize() * 0.5f; }

}  // namespace engine
