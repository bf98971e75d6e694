#pragma once
#include "engine/resources/Texture.h"

namespace engine {

// Grey hills that repeat at their edges.
TexturePtr cloudTexture();

// White, fading out towards its edge. The same for all.
TexturePtr softDot();

}  // namespace engine
