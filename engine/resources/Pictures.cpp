#include "engine/resources/Pictures.h"

namespace engine {

static DrawPicture& drawer() {
  static DrawPicture draw;
  return draw;
}

PictureDrawer::PictureDrawer(DrawPicture draw) { drawer() = std::move(draw); }

}  // namespace engine
