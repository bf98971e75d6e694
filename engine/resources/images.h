#pragma once
#include "engine/core/Bytes.h"
#include "engine/resources/Texture.h"

namespace engine {

// A PNG or JPEG picture. Throws when it is neither, damaged, or has too many pixels; those are counted first.
// Any thread.
Image decodeImage(BytesView bytes, int64_t mostPixels = 16'000'000);
// For a picture whose longer side is to be so long: of a large JPEG no more is decoded than that needs. It
// takes what cameras write, also with small faults.
Image decodePhoto(BytesView bytes, int longest);
// One that is decoded again after it was out of use for a while.
TexturePtr decodeTexture(std::shared_ptr<const Bytes> file, std::string name = {});
inline TexturePtr decodeTexture(Bytes file, std::string name = {}) {
  return decodeTexture(std::make_shared<const Bytes>(std::move(file)), std::move(name));
}
Bytes encodePng(const Image& image);
Bytes encodeJpeg(const Image& image, int quality = 90);  // without its opacity

}  // namespace engine
