#include "engine/text/Painting.h"

#include <algorithm>
#include <cmath>

#include "engine/text/Fonts.h"
#include "engine/text/glyphs.h"
#include "engine/text/scaling.h"
#include "engine/text/shaping.h"

namespace engine {

static Vec4 weighted(Color color) { return {Vec3(color) * color.a, color.a}; }

void Painting::fill(const Distance& shape, Fade colors, float top, float bottom, float softness) {
  for (int y = 0; y < height_; ++y) {
    const float down = std::clamp((float(y) + 0.5f - top) / std::max(bottom - top, 1.f), 0.f, 1.f);
    const Vec4 color = weighted(glm::mix(colors.top, colors.bottom, down));
    for (int x = 0; x < width_; ++x) {
      const float part = 0.5f - shape({float(x) + 0.5f, float(y) + 0.5f}) / softness;
      if (part > 0)
        over(at(x, y), color * (softness > 1 ? glm::smoothstep(0.f, 1.f, part) : std::min(part, 1.f)));
    }
  }
}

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
    for (int i = -reach; i < length; ++i) {
      if (i + reach < length) sum += pixel(from, i + reach, row);
      if (i - reach - 1 >= 0) sum -= pixel(from, i - reach - 1, row);
      if (i >= 0) pixel(to, i, row) = glm::max(sum, Vec4(0)) / float(2 * reach + 1);
    }
  }
  return to;
}

Painting Painting::silhouette(Color color, float grown, int blurred) const {
  const int reach = int(std::ceil(grown)), margin = reach + 2 * blurred;
  Painting result(width_ + 2 * margin, height_ + 2 * margin);
  for (int y = 0; y < result.height_; ++y)
    for (int x = 0; x < result.width_; ++x) {
      float most = 0;
      for (int v = std::max(0, y - margin - reach); v <= std::min(height_ - 1, y - margin + reach); ++v)
        for (int u = std::max(0, x - margin - reach); u <= std::min(width_ - 1, x - margin + reach); ++u) {
          const float opacity = at(u, v).w;
          if (opacity <= most) continue;
          const float away = std::hypot(float(u + margin - x), float(v + margin - y));
          most = std::max(most, opacity * std::clamp(grown + 1 - away, 0.f, 1.f));
        }
      result.at(x, y) = weighted(color) * most;
    }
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
  if (right <= left) return {0, 0};
  Painting result(right - left, bottom - top);
  result.put(*this, -left, -top);
  return result;
}

Image Painting::image() const {
  Image image(width_, height_);
  for (size_t i = 0; i < pixels_.size(); ++i) {
    const Vec4 pixel = pixels_[i];
    if (pixel.w <= 0) continue;
    const Vec4 bytes = glm::clamp(Vec4(Vec3(pixel) / pixel.w, pixel.w) * 255.f + 0.5f, 0.f, 255.f);
    for (int c = 0; c < 4; ++c) image.rgba[i * 4 + size_t(c)] = uint8_t(bytes[c]);
  }
  return withBorder(image, 0);
}

// --- Letters

Painting paintLetters(std::string_view text, float size, Fade colors) {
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
    for (; character < glyph.character; ++character) x += shaped.advances[character];
    const int pen = int(std::lround(x + glyph.x)), line = baseline - int(std::lround(glyph.y));
    const bool picture = fonts().face(glyph.face).pictures;
    const DrawnGlyph drawn = drawGlyph({glyph.face, 0, 0, glyph.glyph, uint32_t(size * 64)});
    Painting letter(drawn.image.width, drawn.image.height);
    for (int v = 0; v < letter.height(); ++v) {
      const float down =
          std::clamp((float(line - drawn.top + v - baseline) / size + 0.75f) / 0.75f, 0.f, 1.f);
      const Color tint = picture ? Color(1) : glm::mix(colors.top, colors.bottom, down);
      for (int u = 0; u < letter.width(); ++u) {
        const uint8_t* from = &drawn.image.rgba[size_t(v * letter.width() + u) * 4];
        letter.at(u, v) = weighted(Color(from[0], from[1], from[2], from[3]) / 255.f * tint);
      }
    }
    painting.put(letter, pen + drawn.left, line - drawn.top);
  }
  return painting.cropped();
}

}  // namespace engine
