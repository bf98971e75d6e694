/*
 * Moves a widget to the point on the screen where its target appears, late in the frame. With an
 * empty reach it may leave the screen; otherwise it is held in the area that inside works out.
 */
#include "client/ui/parts/OverObject.h"

#include <algorithm>

#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/MyScreen.h"
#include "engine/render/Camera.h"
#include "engine/ui/Rect.h"

using namespace engine;

Area OverObject::inside(const Rect& layer) {
  constexpr float kDisplay = 130;  // the buttons along the edges
  const Area screen = layer.area();
  const MyScreen* const current = Canvas::gI().currentScreen();
  Area inside = screen.grown(-kDisplay);
  if (current) inside.min.y = std::max(inside.min.y, screen.min.y + current->coveredBelow);
  return inside;
}

void OverObject::place() {
  const auto& main = Main::main();
  if (!target || !main || !main->camera) return;
  const Vec3 pixel = main->camera->toScreen(target->position() + kUp * raise);
  const bool isBehind = pixel.z <= 0;
  if (reach.empty()) {
    // A point behind the camera has no true place on the screen, so the widget is put far outside
    // it.
    constexpr Vec3 kNowhere{-10'000, 0, 0};
    return object().setPosition(isBehind ? kNowhere : Vec3(Vec2(pixel), 0));
  }
  if (isBehind) return;
  const Rect& layer = *object().parent()->rect();
  const Area inside = OverObject::inside(layer);
  // The bounds are shifted by reach, so that its edges and not the widget's own point stay inside:
  // with a left bound of -500 and reach.min.x of -60 the widget stops at -440. The inner max keeps
  // the upper bound from falling below the lower one when reach is larger than the area.
  const Vec2 place = glm::clamp(layer.fromScreen(Vec2(pixel)), inside.min - reach.min,
                                glm::max(inside.min - reach.min, inside.max - reach.max));
  object().setLocalPosition(Vec3(place, 0));
}
