#include "engine/render/smoothEdges.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <vector>

#include "engine/core/Singles.h"
#include "engine/core/runTogether.h"
#include "engine/render/gl.h"

namespace engine {

namespace {

using Pixel = std::array<uint8_t, 4>;  // blue, green, red, alpha. Green stands for the brightness
using FourPixels = uint8_t __attribute__((vector_size(16)));
using TwoPixels = uint16_t __attribute__((vector_size(16)));

struct Picture {
  int width = 0, height = 0;
  std::vector<Pixel> sharp, smooth;
  GlName texture, frame;

  void resize(int newWidth, int newHeight);
  size_t place(int x, int y) const { return size_t(y) * size_t(width) + size_t(x); }
  TwoPixels between(int x, int y) const;
  void smoothPixel(int x, int y);
  void smoothFour(int x, int y);
  void smoothRow(int y);
};

constexpr int kLeastStep = 15;  // of the brightness

}  // namespace

void Picture::resize(int newWidth, int newHeight) {
  if (frame && width == newWidth && height == newHeight) return;
  width = newWidth, height = newHeight;
  sharp.resize(place(0, height));
  smooth.resize(sharp.size());
  texture = GlName(GlName::Kind::Texture);
  frame = GlName(GlName::Kind::Framebuffer);
  glBindTexture(GL_TEXTURE_2D, texture);
  // As the window's own pixels: then the driver only copies.
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_BGRA, GL_UNSIGNED_INT_8_8_8_8_REV, nullptr);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
  glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
}

// The colour there, times 256. Places count in sixteenths of a pixel.
TwoPixels Picture::between(int x, int y) const {
  x = std::clamp(x, 0, (width - 1) * 16 - 1), y = std::clamp(y, 0, (height - 1) * 16 - 1);
  const Pixel* const low = &sharp[place(x / 16, y / 16)];
  const auto read = [](const Pixel* from) {
    uint8_t __attribute__((vector_size(8))) two;
    std::memcpy(&two, from, sizeof two);
    return __builtin_convertvector(two, TwoPixels);
  };
  const auto right = uint16_t(x % 16), left = uint16_t(16 - right), up = uint16_t(y % 16);
  const TwoPixels both = (read(low) * uint16_t(16 - up) + read(low + width) * up) *
                         TwoPixels{left, left, left, left, right, right, right, right};
  return both + __builtin_shuffle(both, TwoPixels{4, 5, 6, 7, 0, 1, 2, 3});
}

// Mixes it with others along its edge, if that is steep enough to be seen.
void Picture::smoothPixel(int x, int y) {
  const auto brightness = [&](int right, int up) { return int(sharp[place(x + right, y + up)][1]); };
  const int here = brightness(0, 0), a = brightness(-1, -1), b = brightness(1, -1), c = brightness(-1, 1),
            d = brightness(1, 1);
  const int low = std::min({here, a, b, c, d}), high = std::max({here, a, b, c, d});
  if (high - low <= std::max(kLeastStep, high / 8)) return;
  Vec2 way(a + b - c - d, b + d - a - c);
  const float least = std::min(std::abs(way.x), std::abs(way.y)) + float(a + b + c + d) * 0.03f + 2;
  way = glm::clamp(way / least, -6.f, 6.f) * 16.f;
  const auto along = [&](float part) {
    const int right = int(way.x * part), up = int(way.y * part);
    return between(x * 16 - right, y * 16 - up) / 2 + between(x * 16 + right, y * 16 + up) / 2;
  };
  const TwoPixels near = along(1 / 6.f), wide = near / 2 + along(0.5f) / 2;
  const TwoPixels mixed = ((wide[1] < low * 256 || wide[1] > high * 256 ? near : wide) + 128) / 256;
  smooth[place(x, y)] = {uint8_t(mixed[0]), uint8_t(mixed[1]), uint8_t(mixed[2]), 255};
}

// Most pixels lie at no edge, and are passed over four at a time.
void Picture::smoothFour(int x, int y) {
  const auto read = [&](int right, int up) {
    FourPixels four;
    std::memcpy(&four, &sharp[place(x + right, y + up)], sizeof four);
    return four;
  };
  FourPixels low = read(0, 0), high = low;
  for (const FourPixels& other : {read(-1, -1), read(1, -1), read(-1, 1), read(1, 1)}) {
    low = other < low ? other : low;
    high = other > high ? other : high;
  }
  const FourPixels steps = high - low;
  for (int i = 0; i < 4; ++i)
    if (steps[i * 4 + 1] > kLeastStep) smoothPixel(x + i, y);
}

void Picture::smoothRow(int y) {
  std::copy_n(&sharp[place(0, y)], width, &smooth[place(0, y)]);
  if (y == 0 || y == height - 1) return;
  int x = 1;
  for (; x + 5 <= width; x += 4) smoothFour(x, y);
  for (; x < width - 1; ++x) smoothPixel(x, y);
}

void smoothEdges(int left, int bottom, int width, int height) {
  auto& picture = single<Picture>();
  GLint target = 0;
  glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
  picture.resize(width, height);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(target));
  glPixelStorei(GL_PACK_ALIGNMENT, 4);
  glReadPixels(left, bottom, width, height, GL_BGRA, GL_UNSIGNED_BYTE, picture.sharp.data());
  forEachTogether(size_t(height), [&](size_t row) { picture.smoothRow(int(row)); });
  glBindTexture(GL_TEXTURE_2D, picture.texture);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, GL_BGRA, GL_UNSIGNED_INT_8_8_8_8_REV,
                  picture.smooth.data());
  glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.frame);
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(0, 0, width, height, left, bottom, left + width, bottom + height, GL_COLOR_BUFFER_BIT,
                    GL_NEAREST);
  glBindFramebuffer(GL_FRAMEBUFFER, GLuint(target));
}

}  // namespace engine
