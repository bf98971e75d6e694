/*
 * Composes pictures in floating point, with colours multiplied by their opacity, so that layers
 * can be added, scaled and blurred without false colours at the edges. A Painting starts from an
 * image, from a shape given by its distance or from shaped letters, and is then laid over others.
 * Steps that derive a picture return a new Painting and leave the old one as it is. Only image()
 * divides the opacity out again and rounds to bytes.
 */
#include "engine/text/Painting.h"

#include <algorithm>
#include <cmath>

#include "engine/resources/scaling.h"
#include "engine/text/Fonts.h"
#include "engine/text/glyphs.h"
#include "engine/text/shaping.h"

namespace engine {

static Vec4 weighted(Color color) { return {Vec3(color) * color.a, color.a}; }

void Painting::fill(const Distance& shape, Fade colors, float top, float bottom, float softness) {
  for (int y = 0; y < height_; ++y) {
    // 0 at `top` and 1 at `bottom`, measured at the middle of the pixel. The max keeps a gradient
    // without height from dividing by zero.
    const float down = std::clamp((float(y) + 0.5f - top) / std::max(bottom - top, 1.f), 0.f, 1.f);
    const Vec4 color = weighted(glm::mix(colors.top, colors.bottom, down));
    for (int x = 0; x < width_;) {
      const float away = shape({float(x) + 0.5f, float(y) + 0.5f});
      // Distances are negative inside the shape. With softness 1, a pixel centre 0.25 outside the
      // edge is covered by 0.5 - 0.25 = 0.25.
      float part = std::clamp(0.5f - away / softness, 0.f, 1.f);
      if (softness > 1) part = glm::smoothstep(0.f, 1.f, part);
      // No edge is nearer than that, so the next pixels are like this one.
      const int same = std::max(1, int(std::abs(away) - softness / 2));
      // With `away` 10.2 and softness 1, this pixel and the next 8 share `part`. That holds as
      // long as the distance changes by no more than 1 from one pixel to the next.
      for (const int end = std::min(width_, x + same); x < end; ++x)
        if (part > 0) over(at(x, y), color * part);
    }
  }
}

Painting::Painting(const Image& image) : Painting(image.width, image.height) {
  for (size_t i = 0; i < pixels_.size(); ++i) {
    const uint8_t* const pixel = &image.rgba[i * 4];
    const float opacity = float(pixel[3]) / 255;
    pixels_[i] = Vec4(Vec3(pixel[0], pixel[1], pixel[2]) / 255.f * opacity, opacity);
  }
}

// Both loops are clipped to the two paintings, so `left` and `top` may be negative; cropped() and
// part() shift by negative amounts to cut a piece out.
void Painting::put(const Painting& other, int left, int top, float opacity) {
  for (int y = std::max(0, -top); y < std::min(other.height_, height_ - top); ++y)
    for (int x = std::max(0, -left); x < std::min(other.width_, width_ - left); ++x)
      over(at(left + x, top + y), other.at(x, y) * opacity);
}

// --- Silhouettes

static Painting blurredOnce(const Painting& from, int reach, bool down) {
  Painting to(from.width(), from.height());
  const int length = down ? from.height() : from.width(), rows = down ? from.width() : from.height();
  auto pixel = [&](auto& painting, int along, int row) -> auto& {
    return down ? painting.at(row, along) : painting.at(along, row);
  };
  for (int row = 0; row < rows; ++row) {
    Vec4 sum(0);
    // A running sum: each step adds the pixel that enters the window and takes off the one that
    // leaves, so the work does not grow with `reach`. Starting at -reach fills the window before
    // the first pixel is written. With reach 2, pixel 0 gets the sum of pixels 0 to 2 divided by
    // 5, as what lies outside counts as clear.
    for (int i = -reach; i < length; ++i) {
      if (i + reach < length) sum += pixel(from, i + reach, row);
      if (i - reach - 1 >= 0) sum -= pixel(from, i - reach - 1, row);
      // Rounding in the running sum can leave it slightly below zero.
      if (i >= 0) pixel(to, i, row) = glm::max(sum, Vec4(0)) / float(2 * reach + 1);
    }
  }
  return to;
}

// For each place of a line the least of value + squared way to it, over all places. Each place's parabola
// counts from where it dips below those before it.
static void spread(std::vector<float>& values) {
  // from[k] is where places[k] begins to give the least value. The first counts from -INFINITY,
  // and the loop below never removes the last one left.
  std::vector<float> from{-INFINITY};
  std::vector<int> places{0};
  auto crossing = [&](int a, int b) {
    // Where the parabolas of `a` and the later `b` meet: value 4 at place 0 and value 0 at place 4
    // give (0 - 4 + 16) / 8 = 1.5, and both are 6.25 there.
    return (values[size_t(b)] - values[size_t(a)] + float(b * b - a * a)) / float(2 * (b - a));
  };
  for (int i = 1; i < int(values.size()); ++i) {
    while (places.size() > 1 && crossing(places.back(), i) <= from.back()) places.pop_back(), from.pop_back();
    from.push_back(crossing(places.back(), i));
    places.push_back(i);
  }
  std::vector<float> least(values.size());
  for (size_t i = 0, k = 0; i < values.size(); ++i) {
    while (k + 1 < places.size() && from[k + 1] < float(i)) ++k;
    const float away = float(int(i) - places[k]);
    least[i] = values[size_t(places[k])] + away * away;
  }
  values = std::move(least);
}

// How far each pixel lies from what can be seen.
static std::vector<float> distances(const Painting& painting) {
  // Finite on purpose: with infinities, the difference of two far pixels in `crossing` would not
  // be a number.
  constexpr float kFar = 1e6f;
  const size_t width = size_t(painting.width()), height = size_t(painting.height());
  std::vector<float> all(width * height), column(height);
  // Squared distances along the two axes add up, so a pass over the columns and one over their
  // results by rows give the straight distance. The root is taken only at the end.
  for (size_t x = 0; x < width; ++x) {
    for (size_t y = 0; y < height; ++y) {
      // A partly covered pixel lies near the edge: opacity 0.3 counts as 0.2 away, and from 0.5 on
      // it is 0.
      const float opacity = painting.at(int(x), int(y)).w, edge = std::max(0.f, 0.5f - opacity);
      column[y] = opacity > 0.02f ? edge * edge : kFar;
    }
    spread(column);
    for (size_t y = 0; y < height; ++y) all[y * width + x] = column[y];
  }
  std::vector<float> row;
  for (size_t y = 0; y < height; ++y) {
    row.assign(&all[y * width], &all[y * width] + width);
    spread(row);
    for (size_t x = 0; x < width; ++x) all[y * width + x] = std::sqrt(row[x]);
  }
  return all;
}

Painting Painting::silhouette(Color color, float grown, int blurred) const {
  // Each of the two blurs carries paint `blurred` pixels further: grown 2.5 and blurred 3 need 3 +
  // 6 = 9 pixels on each side.
  const int margin = int(std::ceil(grown)) + 2 * blurred;
  Painting result(width_ + 2 * margin, height_ + 2 * margin);
  result.put(*this, margin, margin);
  const std::vector<float> away = grown > 0 ? distances(result) : std::vector<float>();
  for (size_t i = 0; i < result.pixels_.size(); ++i) {
    Vec4& pixel = result.pixels_[i];
    // Full up to grown - 0.5 pixels away, then fading out until grown + 0.5. Without growth the
    // picture's own opacity is the shape.
    const float part = grown > 0 ? std::clamp(grown + 0.5f - away[i], 0.f, 1.f) : pixel.w;
    pixel = weighted(color) * part;
  }
  // One pass averages evenly over a box; the second makes nearer pixels weigh more, so the edge
  // fades more softly.
  for (int i = 0; i < 2 && blurred; ++i)
    result = blurredOnce(blurredOnce(result, blurred, false), blurred, true);
  return result;
}

Painting Painting::cropped() const {
  int left = width_, top = height_, right = 0, bottom = 0;
  for (int y = 0; y < height_; ++y)
    for (int x = 0; x < width_; ++x) {
      if (at(x, y).w < 0.02f) continue;
      left = std::min(left, x), right = std::max(right, x + 1);
      top = std::min(top, y), bottom = std::max(bottom, y + 1);
    }
  // Nothing visible was found, and the bounds still stand crossed as they began.
  if (right <= left) return {0, 0};
  Painting result(right - left, bottom - top);
  result.put(*this, -left, -top);
  return result;
}

Painting Painting::part(int top, int height) const {
  Painting result(width_, height);
  result.put(*this, 0, -top);
  return result;
}

Image Painting::image() const {
  Image image(width_, height_);
  for (size_t i = 0; i < pixels_.size(); ++i) {
    const Vec4 pixel = pixels_[i];
    // Without opacity there is no colour to win back, and the division below would be by zero.
    if (pixel.w <= 0) continue;
    // Adding 0.5 rounds to the nearest byte; the clamp brings 255.5 back to 255.
    const Vec4 bytes = glm::clamp(Vec4(Vec3(pixel) / pixel.w, pixel.w) * 255.f + 0.5f, 0.f, 255.f);
    for (int c = 0; c < 4; ++c) image.rgba[i * 4 + size_t(c)] = uint8_t(bytes[c]);
  }
  return withBorder(image, 0);
}

// --- Letters

Painting paintLetters(std::string_view text, float size, Fade colors, bool inLine) {
  TextStyle style;
  style.size = size;
  style.bold = true;
  const ShapedText shaped = shape(text, style);
  float width = 0;
  for (float advance : shaped.advances) width += advance;
  const int room = int(size * 0.5f) + 2;
  Painting painting(int(width) + 2 * room, int(size * 1.5f) + 2 * room);
  const int baseline = room + int(size * 1.1f);
  float x = float(room);
  size_t character = 0;
  for (auto& glyph : shaped.glyphs) {
    // Glyphs must come in the order of their characters. Several glyphs of one character share its
    // start, and the advances of characters without a glyph of their own still count.
    for (; character < glyph.character; ++character) x += shaped.advances[character];
    const int pen = int(std::lround(x + glyph.x)), line = baseline - int(std::lround(glyph.y));
    const bool picture = fonts().face(glyph.face).pictures;
    const DrawnGlyph drawn = drawGlyph({glyph.face, 0, 0, glyph.glyph, uint32_t(size * 64)});
    Painting letter(drawn.image.width, drawn.image.height);
    for (int v = 0; v < letter.height(); ++v) {
      // The gradient runs from 0.75 of the size above the baseline down to the baseline itself, so
      // all letters share it whatever their height. At size 40, a row 15 pixels above the baseline
      // gets (-0.375 + 0.75) / 0.75 = 0.5.
      const float down =
          std::clamp((float(line - drawn.top + v - baseline) / size + 0.75f) / 0.75f, 0.f, 1.f);
      // Picture glyphs such as emojis keep their own colours.
      const Color tint = picture ? Color(1) : glm::mix(colors.top, colors.bottom, down);
      for (int u = 0; u < letter.width(); ++u) {
        const uint8_t* from = &drawn.image.rgba[size_t(v * letter.width() + u) * 4];
        letter.at(u, v) = weighted(Color(from[0], from[1], from[2], from[3]) / 255.f * tint);
      }
    }
    painting.put(letter, pen + drawn.left, line - drawn.top);
  }
  if (!inLine) return painting.cropped();
  const int reach = int(size * 0.75f);
  // A strip whose middle is half the height of the capitals, whatever letters the text has, so
  // that it can be centred in a line. At size 40 the baseline is at 22 + 44 = 66, and the strip
  // begins at 66 - 14 - 30 = 22 and is 60 high.
  return painting.part(baseline - int(size * Fonts::kCapital / 2) - reach, 2 * reach);
}

}  // namespace engine
