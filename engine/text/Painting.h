#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/resources/Texture.h"
#include "engine/text/shapes.h"

namespace engine {

// From top to bottom.
struct Fade {
  Color top{1, 1, 1, 1}, bottom{1, 1, 1, 1};
};

// A picture in the making: layers are put over what is there.
class Painting {
 public:
  Painting(int width, int height)
      : width_(width), height_(height), pixels_(size_t(width) * size_t(height), Vec4(0)) {}

  explicit Painting(const Image& image);

  // `softness` is the width of the edge. The colours fade over the rows from `top` to `bottom`.
  void fill(const Distance& shape, Fade colors, float top, float bottom, float softness = 1);
  void put(const Painting& other, int left, int top, float opacity = 1);

  int width() const { return width_; }
  int height() const { return height_; }
  Vec4& at(int x, int y) { return pixels_[size_t(y) * size_t(width_) + size_t(x)]; }
  const Vec4& at(int x, int y) const { return pixels_[size_t(y) * size_t(width_) + size_t(x)]; }

  // Its silhouette in one colour, wider by `grown` pixels on each side, and blurred.
  Painting silhouette(Color color, float grown, int blurred = 0) const;
  Painting cropped() const;                  // to what can be seen
  Painting part(int top, int height) const;  // these rows
  Image image() const;

 private:
  void over(Vec4& below, Vec4 above) { below = above + below * (1 - above.w); }

  int width_, height_;
  std::vector<Vec4> pixels_;  // multiplied by their opacity
};

// Letters, symbols and emojis in a picture that just holds them. In line, its middle is that of a capital
// letter whatever the text, so that captions of one size stand alike.
Painting paintLetters(std::string_view text, float size, Fade colors, bool inLine = false);

}  // namespace engine
