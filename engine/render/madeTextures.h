#pragma once
#include "engine/resources/Texture.h"

namespace engine {

// Grey hills that repeat at their edges.
TexturePtr cloudTexture();

// White, fading out towards its edge. The same for all.
TexturePtr softDot();

// The same for the light around a lamp, which is brightest in its middle.
TexturePtr lampGlow();

}  // namespace engine
