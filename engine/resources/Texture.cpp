/*
 * Reads and changes single pixels, with rows counted from the bottom while the image stores them
 * from the top. Pixel access goes through plainImage(), which first brings the image to exactly
 * the texture's size. A written pixel makes the image final and raises the version.
 */
#include "engine/resources/Texture.h"

#include <algorithm>
#include <cmath>

#include "engine/resources/scaling.h"

namespace engine {

// Pixels outside count as their nearest neighbours, or the texture goes on.
static int inside(int place, int size, bool repeat) {
  return repeat ? (place % size + size) % size : std::clamp(place, 0, size - 1);
}

static size_t offsetOf(const Image& image, int x, int y) {
  return (size_t(image.height - 1 - y) * size_t(image.width) + size_t(x)) * 4;
}

const Image& Texture::plainImage() const {
  if (image().width != width_ || image().height != height_) image_ = scaled(image_, width_, height_);
  return image_;
}

Color Texture::pixel(int x, int y) const {
  const Image& all = plainImage();
  if (all.empty()) return Color(0);
  const uint8_t* from = &all.rgba[offsetOf(all, inside(x, width(), repeat), inside(y, height(), repeat))];
  return Color(from[0], from[1], from[2], from[3]) / 255.f;
}

void Texture::setPixel(int x, int y, Color color) {
  if (x < 0 || y < 0 || x >= width() || y >= height()) return;
  plainImage();
  Vec4 bytes = glm::round(glm::clamp(color, 0.f, 1.f) * 255.f);
  for (int i = 0; i < 4; ++i) image_.rgba[offsetOf(image_, x, y) + size_t(i)] = uint8_t(bytes[i]);
  // Otherwise forget() could drop the image, and drawing it anew would lose the pixel.
  draw_ = {};
  ++version;
}

Color Texture::sample(float u, float v) const {
  // The centre of a pixel is half a pixel from its edge.
  float x = u * float(width()) - 0.5f, y = v * float(height()) - 0.5f;
  // Rounds down, also below zero: at u = 0, x is -0.5, so left is -1 and right is 0.5.
  int left = int(std::floor(x)), bottom = int(std::floor(y));
  float right = x - float(left), top = y - float(bottom);
  return glm::mix(glm::mix(pixel(left, bottom), pixel(left + 1, bottom), right),
                  glm::mix(pixel(left, bottom + 1), pixel(left + 1, bottom + 1), right), top);
}

}  // namespace engine
