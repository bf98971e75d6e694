/*
 * Reads a rectangle of the current draw target into memory, smooths its rows in parallel, uploads
 * them to a texture and blits that back to the same place. For each pixel, smoothFour measures the
 * contrast with its diagonal neighbours, works out which way the edge runs, and takes means along
 * it from meanOf. Rows read only sharp and write only their own row of smooth, so they need no
 * locks and no result feeds another.
 */
#include "engine/render/smoothEdges.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <vector>

#include "engine/core/Singles.h"
#include "engine/core/runTogether.h"
#include "engine/render/gl.h"

namespace engine {

namespace {

using Pixel = std::array<uint8_t, 4>;  // green is the second in any order, and stands for the brightness
using Bytes = uint8_t __attribute__((vector_size(16)));
using Words = uint16_t __attribute__((vector_size(16)));
using Ints = int32_t __attribute__((vector_size(16)));
using Longs = int64_t __attribute__((vector_size(16)));
using Floats = float __attribute__((vector_size(16)));

struct Picture {
  int width = 0, height = 0;
  bool isWindow = false;
  std::vector<Pixel> sharp, smooth;
  GlName texture, frame;

  void resize(int newWidth, int newHeight, bool forWindow);
  // What lies as the target's own pixels do, the driver just copies. A window's begin with blue, at the top.
  GLenum order() const { return isWindow ? GL_BGRA : GL_RGBA; }
  void smoothRow(int y);
  void smoothFour(int x, int y, Pixel* to) const;
  Words meanOf(const Pixel* from, int right, int up) const;
};

template <class Values>
Values least(Values a, Values b) {
  return a < b ? a : b;
}

template <class Values>
Values most(Values a, Values b) {
  return a > b ? a : b;
}

// Green is bits 8 to 15 of each little-endian pixel; the mask also drops the sign bits that the
// shift drags in.
Ints brightness(Bytes four) { return Ints(four) >> 8 & 255; }
Floats floats(Ints from) { return __builtin_convertvector(from, Floats); }
Ints ints(Floats from) { return __builtin_convertvector(from, Ints); }

}  // namespace

void Picture::resize(int newWidth, int newHeight, bool forWindow) {
  if (frame && width == newWidth && height == newHeight && isWindow == forWindow) return;
  width = newWidth, height = newHeight, isWindow = forWindow;
  sharp.resize(size_t(width) * size_t(height));
  smooth.resize(sharp.size());
  texture = GlName(GlName::Kind::Texture);
  frame = GlName(GlName::Kind::Framebuffer);
  glBindTexture(GL_TEXTURE_2D, texture);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, order(), GL_UNSIGNED_BYTE, nullptr);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
  glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
}

// The mean of the colours that far away on both sides, times 256. Ways count in sixteenths of a pixel.
inline Words Picture::meanOf(const Pixel* from, int right, int up) const {
  const auto read = [](const Pixel* two) {
    int64_t bytes;
    std::memcpy(&bytes, two, sizeof bytes);
    return Words(__builtin_shufflevector(Bytes(Longs{bytes}), Bytes{}, 0, 16, 1, 17, 2, 18, 3, 19, 4, 20, 5,
                                         21, 6, 22, 7, 23));
  };
  const auto turned = [](Words two) { return Words(__builtin_shufflevector(Longs(two), Longs(two), 1, 0)); };
  // The shift rounds down, also below zero: right = -5 gives pixel -1 and part 11, which is -1 +
  // 11/16. The opposite point then lies between pixels 0 and 1, hence the -1 below and the swap by
  // turned, which lets both pairs share the same weights.
  const ptrdiff_t way = (up >> 4) * width + (right >> 4);
  const Pixel *const there = from + way, *const opposite = from - way - 1;
  const Words low = read(there) + turned(read(opposite)),
              high = read(there + width) + turned(read(opposite - width));
  const auto part = uint16_t(right & 15), rest = uint16_t(16 - part);
  // Halving keeps this within 16 bits: two whites make 510 * 16 / 2 = 4080, and times 16 that is
  // 65280, or 255 * 256. Where high is less than low, the difference wraps round and the sum wraps
  // back.
  const Words both = (low * 16 + (high - low) * uint16_t(up & 15)) / 2 *
                     Words{rest, rest, rest, rest, part, part, part, part};
  return both + turned(both);
}

// Those that lie at an edge are mixed with others along it, if it is steep enough to be seen.
inline void Picture::smoothFour(int x, int y, Pixel* to) const {
  const Pixel* const from = &sharp[size_t(y) * size_t(width) + size_t(x)];
  const auto read = [&](int right, int up) {
    Bytes four;
    std::memcpy(&four, from + up * width + right, sizeof four);
    return four;
  };
  const Bytes here = read(0, 0), a = read(-1, -1), b = read(1, -1), c = read(-1, 1), d = read(1, 1),
              lowest = least(here, least(least(a, b), least(c, d))),
              highest = most(here, most(most(a, b), most(c, d)));
  std::memcpy(to, &here, sizeof here);
  const auto steps = Longs(Ints(highest - lowest) & 0xf000);  // of 16 or more: most have none
  if (!(steps[0] | steps[1])) return;

  // The contrast must exceed both 15 and an eighth of the brightest: at 240 it takes more than 30.
  const Ints low = brightness(lowest), high = brightness(highest),
             isSeen = high - low > most(high / 8, Ints{} + 15);
  const Ints below = brightness(a) + brightness(b), above = brightness(c) + brightness(d),
             left = brightness(a) + brightness(c), right = brightness(b) + brightness(d);
  // This is the brightness gradient turned by a right angle, so it points along the edge: dark
  // below and bright above gives a way to the left.
  const Floats wayRight = floats(below - above), wayUp = floats(right - left);
  // The smaller part is near zero on almost level or upright edges, which stretches the way to its
  // limit; on a diagonal it stays below 8, half a pixel. The 2 prevents a division by zero.
  const Floats unit =
      least(most(wayRight, -wayRight), most(wayUp, -wayUp)) + floats(below + above) * 0.03f + 2;
  // Half a pixel is held back because meanOf also reads the next pixel: at border 3 the reach is
  // 40, or 2.5 pixels, and pixel 3 is the farthest touched.
  const int border = std::min({x, width - 4 - x, y, height - 1 - y});
  const Floats reach = Floats{} + float(std::min(border * 16 - 8, 48));  // not out of the picture
  const auto limited = [&](Floats way) { return most(least(way / unit * 8, reach), -reach); };
  const Floats farRight = limited(wayRight), farUp = limited(wayUp);
  const Ints rights[] = {ints(farRight / 3), ints(farRight)}, ups[] = {ints(farUp / 3), ints(farUp)};
  for (int i = 0; i < 4; ++i) {
    if (!isSeen[i]) continue;
    // If the wide mean leaves the range of brightness found nearby, it has met something else, and
    // the near one is taken.
    const Words near = meanOf(from + i, rights[0][i], ups[0][i]),
                wide = near / 2 + meanOf(from + i, rights[1][i], ups[1][i]) / 2,
                mixed = wide[1] < low[i] * 256 || wide[1] > high[i] * 256 ? near : wide;
    const auto pixel = __builtin_convertvector((mixed + 128) / 256, uint8_t __attribute__((vector_size(8))));
    std::memcpy(to + i, &pixel, sizeof *to);
  }
}

void Picture::smoothRow(int y) {
  const Pixel* const from = &sharp[size_t(y) * size_t(width)];
  // A window's rows are stored top first, though sharp starts at the bottom.
  Pixel* const to = &smooth[size_t(isWindow ? height - 1 - y : y) * size_t(width)];
  if (y == 0 || y == height - 1 || width < 6) {
    std::copy_n(from, width, to);
    return;
  }
  to[0] = from[0], to[width - 1] = from[width - 1];
  for (int x = 1; x < width - 1; x += 4) {
    // The last four are pulled back to end before the border: width 12 gives starts 1, 5 and 7.
    // Below width 6 the start would be 0, whose left neighbour is outside the row.
    const int first = std::min(x, width - 5);
    smoothFour(first, y, to + first);
  }
}

void smoothEdges(int left, int bottom, int width, int height) {
  auto& picture = single<Picture>();
  GLint target = 0;
  glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
  picture.resize(width, height, target == 0);
  // Must follow resize, which may leave its own frame bound for reading.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(target));
  glPixelStorei(GL_PACK_ALIGNMENT, 4);
  glReadPixels(left, bottom, width, height, picture.order(), GL_UNSIGNED_BYTE, picture.sharp.data());
  forEachTogether(size_t(height), [&](size_t row) { picture.smoothRow(int(row)); });
  glBindTexture(GL_TEXTURE_2D, picture.texture);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, picture.order(), GL_UNSIGNED_BYTE,
                  picture.smooth.data());
  glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.frame);
  // The scissor would cut the blit too; it stays off afterwards.
  glDisable(GL_SCISSOR_TEST);
  // For a window the source runs from height down to 0, which undoes the flip in smoothRow.
  const int first = picture.isWindow ? height : 0;
  glBlitFramebuffer(0, first, width, height - first, left, bottom, left + width, bottom + height,
                    GL_COLOR_BUFFER_BIT, GL_NEAREST);
  glBindFramebuffer(GL_FRAMEBUFFER, GLuint(target));
}

}  // namespace engine
