/*
 * Wraps textures as pictures with a size, and makes changed copies of textures. The makers of
 * pictures all end in createImage(TexturePtr), which sets the quality and copies the size, and
 * gives null for a null texture. The copying methods write into a new texture and never into their
 * source, since others may be using it.
 */
#include "client/data/MyImage.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/resources/Library.h"
#include "engine/resources/images.h"

using namespace engine;

static TexturePtr clearTexture(int width, int height) {
  return std::make_shared<Texture>(Image(width, height));
}

MyImage::MyImage() : texture(clearTexture(1, 1)) {}

// --- Making them

ImagePtr MyImage::createImagePNG(std::string_view path) {
  return createImage(resources().load<Texture>(path));
}

ImagePtr MyImage::createImage(BytesView data) {
  // No data gives an empty picture of size 0, while data that yields no texture gives null.
  // Callers can tell the two apart.
  if (data.empty()) return std::make_shared<MyImage>();
  TexturePtr decoded;
  guarded("a picture", [&] { decoded = decodeTexture(Bytes(data.begin(), data.end())); });
  return createImage(std::move(decoded));
}

ImagePtr MyImage::createImage(TexturePtr texture) {
  if (!texture) return nullptr;
  // This changes the texture itself, so it shows wherever else the same texture is used.
  setTextureQuality(*texture);
  auto image = std::make_shared<MyImage>();
  image->w = texture->width();
  image->h = texture->height();
  image->texture = std::move(texture);
  return image;
}

ImagePtr MyImage::createImage(int w, int h) { return createImage(clearTexture(w, h)); }

// The size comes from w and h and not from the texture, so a change to them changes the size of
// the sprite. A null image gives a sprite without a texture.
Sprite MyImage::createSprite(const ImagePtr& image) {
  Sprite sprite(image ? image->texture : nullptr);
  if (image) sprite.size = {image->w, image->h};
  return sprite;
}

void MyImage::setTextureQuality(Texture& texture) {
  texture.smooth = true;
  texture.repeat = false;
}

void MyImage::destroy(const ImagePtr& img) {
  if (img) img->destroy();
}

// --- Changed copies

static TexturePtr copyWith(const Texture& source, Image image) {
  // The copy keeps the name of its source, though its pixels differ: the name alone doesn't tell
  // them apart.
  auto copy = std::make_shared<Texture>(std::move(image), source.name);
  copy->mipmaps = true;
  return copy;
}

TexturePtr MyImage::ScaleTexture(const TexturePtr& source, int targetWidth, int targetHeight) {
  if (targetWidth == source->width() && targetHeight == source->height()) return source;
  const TexturePtr scaled = copyWith(*source, Image(targetWidth, targetHeight));
  // Positions run from 0 to just below 1: at a target width of 4, x is sampled at 0, 0.25, 0.5 and
  // 0.75.
  for (int y = 0; y < targetHeight; ++y)
    for (int x = 0; x < targetWidth; ++x)
      scaled->setPixel(x, y, source->sample(float(x) / float(targetWidth), float(y) / float(targetHeight)));
  return scaled;
}

TexturePtr MyImage::CropTextureSquare(const TexturePtr& source) {
  const int width = source->width(), height = source->height(), side = std::min(width, height);
  if (width == height) return source;
  const TexturePtr middle = copyWith(*source, Image(side, side));
  // For 101 x 60 the side is 60 and left is 41 / 2 = 20, so columns 20 to 79 are kept. The odd
  // column is lost on the right.
  const int left = (width - side) / 2, bottom = (height - side) / 2;
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x) middle->setPixel(x, y, source->pixel(x + left, y + bottom));
  return middle;
}

TexturePtr MyImage::RemoveColor(Color c, const TexturePtr& texture) {
  // Half a step of an 8-bit channel: rounding errors still count as equal, but a neighbouring
  // shade, 1/255 away, does not. Alpha is compared too.
  constexpr float kEqual = 0.5f / 255;
  const TexturePtr rest = copyWith(*texture, Image(texture->width(), texture->height()));
  for (int y = 0; y < texture->height(); ++y)
    for (int x = 0; x < texture->width(); ++x) {
      const Color color = texture->pixel(x, y), away = glm::abs(color - c);
      if (std::max({away.r, away.g, away.b, away.a}) > kEqual) rest->setPixel(x, y, color);
    }
  setTextureQuality(*rest);
  return rest;
}
