/*
 * Climbs from an object through its parents to the nearest picture that shows, and takes its
 * colour at the pixel's height.
 */
#include "engine/ui/paintBelow.h"

#include <algorithm>

#include "engine/ui/Picture.h"

namespace engine {

std::optional<Color> paintBelow(const Object& object, Vec2 pixel) {
  for (const Object* each = &object; each && each->rect(); each = each->parent()) {
    const auto* const surface = each->get<Picture>();
    // A picture with a style counts however faint its own colour is.
    if (!surface || !surface->enabled() || (surface->style().empty() && surface->color().a <= 0.01f))
      continue;
    const Area place = each->rect()->onScreen();
    return surface->paintAt(std::clamp((pixel.y - place.min.y) / place.height(), 0.f, 1.f));
  }
  return {};
}

}  // namespace engine
