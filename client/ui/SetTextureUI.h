#pragma once
#include "client/data/MyImage.h"

namespace engine {
class Picture;
}

// Shows an image at its own size times the scale. One that is still on its way reads as none: the loading
// picture stands in for it, and the answer is false. Ask again.
bool SetTextureUI(engine::Picture& ui, const ImagePtr& img, float scale);
