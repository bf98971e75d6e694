/*
 * Puts pictures on one canvas of fixed size and encodes it as PNG. begin() opens a row with its
 * name, then each add() scales a picture to the row's height and sets it right of the last. Both
 * move the same position, so begin() comes before the pictures of its row.
 */
#pragma once
#include <algorithm>
#include <string>

#include "engine/resources/images.h"
#include "engine/resources/scaling.h"
#include "engine/text/Painting.h"

// Small pictures in rows, each row below its name.
class Sheet {
 public:
  Sheet(size_t rows, int wide, int high) : high_(high), all_(wide, int(rows) * (kName + high)) {
    for (size_t i = 3; i < all_.rgba.size(); i += 4) all_.rgba[i] = 255;
  }

  void begin(const std::string& name) {
    // Nothing is added for the first row, nor after a row that got no pictures.
    top_ += left_ ? high_ : 0;
    left_ = 0;
    put(engine::paintLetters(name, kName * 0.7f, {}).image());
    top_ += kName;
    left_ = 0;
  }

  void add(const engine::Image& picture) {
    put(engine::scaled(picture, high_ * picture.width / picture.height, high_));
  }

  engine::Bytes png() const { return engine::encodePng(all_); }

 private:
  static constexpr int kName = 40;

  void put(const engine::Image& picture) {
    const int width = std::min(picture.width, all_.width - left_);
    for (int y = 0; y < std::min(picture.height, all_.height - top_); ++y)
      for (int x = 0; x < width; ++x) {
        const uint8_t* const from = &picture.rgba[size_t(y * picture.width + x) * 4];
        uint8_t* const to = &all_.rgba[size_t((top_ + y) * all_.width + left_ + x) * 4];
        // Blends over black: 200 at alpha 128 becomes 100.
        for (int i = 0; i < 3; ++i) to[i] = uint8_t(from[i] * from[3] / 255);
      }
    left_ += picture.width;
  }

  int high_, left_ = 0, top_ = 0;
  engine::Image all_;
};
