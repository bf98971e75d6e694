#pragma once
#include <cstdint>
#include <memory>
#include <string_view>

#include "client/base/Bytes.h"
#include "engine/resources/Texture.h"

class MyImage;
using ImagePtr = std::shared_ptr<MyImage>;

// A picture, with its size in pixels. Main thread only.
class MyImage {
 public:
  MyImage();  // one clear pixel; its size counts as 0

  // None where there is no picture. The first and the third share their texture with whoever else uses it.
  static ImagePtr createImagePNG(std::string_view path);  // a built-in one
  static ImagePtr createImage(BytesView data);            // PNG or JPEG; without any data an empty one
  static ImagePtr createImage(engine::TexturePtr texture);
  static ImagePtr createImage(int w, int h);  // clear

  static engine::Sprite createSprite(const ImagePtr& image);
  static engine::Sprite createSprite(engine::TexturePtr texture) {
    return engine::Sprite(std::move(texture));
  }

  // These leave the texture as it is, and give it back where nothing is to be done.
  static engine::TexturePtr ScaleTexture(const engine::TexturePtr& source, int targetWidth, int targetHeight);
  static engine::TexturePtr CropTextureSquare(const engine::TexturePtr& source);              // its middle
  static engine::TexturePtr RemoveColor(engine::Color c, const engine::TexturePtr& texture);  // becomes clear

  static void setTextureQuality(engine::Texture& texture);  // smooth, and it does not go on at its edges
  static void destroy(const ImagePtr& img);
  void destroy() { texture.reset(); }

  engine::TexturePtr texture;
  int32_t w = 0, h = 0;
};
