#pragma once
#include "engine/core/Bytes.h"
#include "engine/resources/Texture.h"

namespace engine {

// A PNG or JPEG picture. Throws when it is neither, damaged, or has more than 16 million pixels. Any thread.
Image decodeImage(BytesView bytes);
Bytes encodePng(const Image& image);
Bytes encodeJpeg(const Image& image, int quality = 90);  // without its opacity

}  // namespace engine
