#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/math.h"
#include "engine/resources/Loader.h"

namespace engine {

// Pixels as they are drawn: 4 bytes each (red, green, blue, opacity, not premultiplied), rows from the top.
struct Image {
  int width = 0, height = 0;
  std::vector<uint8_t> rgba;

  Image() = default;
  Image(int width, int height) : width(width), height(height), rgba(size_t(width) * size_t(height) * 4) {}
  bool empty() const { return rgba.empty(); }
};

// An image that can be drawn. It lives without a display; the renderer keeps its own copy in `gpu` and renews
// that when `version` has changed.
class Texture {
 public:
  explicit Texture(Image image, std::string name = {})
      : name(std::move(name)), image_(std::move(image)), width_(image_.width), height_(image_.height) {}
  // Drawn when it is looked at, and again after `forget`. The image may have more pixels than this size says,
  // so that it stays sharp where it is shown larger.
  Texture(int width, int height, std::function<Image()> draw, std::string name = {})
      : name(std::move(name)), width_(width), height_(height), draw_(std::move(draw)) {}
  // Drawn once already, beside the main thread.
  Texture(Image image, std::function<Image()> draw, std::string name = {})
      : Texture(std::move(image), std::move(name)) {
    draw_ = std::move(draw);
  }

  std::string name;
  bool repeat = false, smooth = true, mipmaps = false;
  bool white = false;  // all over: then the renderer keeps nothing but its opacity

  int width() const { return width_; }
  int height() const { return height_; }
  const Image& image() const {
    if (draw_ && image_.empty()) image_ = draw_();
    return image_;
  }
  // What can be drawn again takes no memory meanwhile.
  bool canForget() const { return bool(draw_); }
  void forget() const {
    if (draw_) image_ = {};
  }
  void drawAgain() {
    forget();
    ++version;
  }
  void setImage(Image image) {
    image_ = std::move(image);
    width_ = image_.width, height_ = image_.height;
    draw_ = {};
    ++version;
  }
  // Puts a smaller one over what is there; it fits. Rows count from the top.
  void paint(int left, int top, const Image& part) {
    plainImage();
    for (int y = 0; y < part.height; ++y)
      std::copy_n(&part.rgba[size_t(y) * size_t(part.width) * 4], part.width * 4,
                  &image_.rgba[(size_t(top + y) * size_t(image_.width) + size_t(left)) * 4]);
    draw_ = {};
    ++version;
  }

  // Here rows count from the bottom, and there are as many pixels as the size says.
  Color pixel(int x, int y) const;
  void setPixel(int x, int y, Color color);
  Color sample(float u, float v) const;  // between the four nearest; u and v repeat or clamp as set

  mutable std::shared_ptr<void> gpu;
  uint32_t version = 1;

 private:
  const Image& plainImage() const;

  mutable Image image_;
  int width_ = 0, height_ = 0;
  mutable std::function<Image()> draw_;
};

using TexturePtr = std::shared_ptr<Texture>;

template <>
struct Loader<Texture> {  // "name.png", "name.jpg", else what the manifest of pictures says
  static TexturePtr load(Library& library, const std::string& path);
};

// A texture or one cell of a sheet, with the borders that keep their size when it is stretched.
struct Sprite {
  TexturePtr texture;
  Vec4 area{0, 0, 1, 1};    // left, top, right, bottom in 0..1, counted from the top left
  Vec4 border{0, 0, 0, 0};  // left, bottom, right, top in pixels
  Vec2 size{0, 0};          // in pixels

  Sprite() = default;
  Sprite(TexturePtr whole) : texture(std::move(whole)) {
    if (texture) size = {texture->width(), texture->height()};
  }
  explicit operator bool() const { return texture != nullptr; }
};

}  // namespace engine
