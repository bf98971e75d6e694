#pragma once
#include "client/base/FontX.h"
#include "client/base/MyGraphics.h"
#include "engine/resources/Texture.h"

// The older interface had a font for every size and colour, and measured all of them at one size; so one
// does.
class HDFont final : public FontX {
 public:
  int getWidth(std::string_view text) const override;
  int getWidthVeryExact(std::string_view text) const { return getWidth(text); }
  int getHeight() const override;

  static engine::Color getColor(int32_t rgb) { return MyGraphics::getColor(rgb); }

 private:
  mutable int height_ = 0;
};

// A strip of pictures of one size, one below the other.
struct FrameImage {
  engine::TexturePtr imgFrame;
  int frameWidth = 0, frameHeight = 0, nFrame = 0;

  FrameImage(engine::TexturePtr strip, int frameWidth, int frameHeight)
      : imgFrame(std::move(strip)),
        frameWidth(frameWidth),
        frameHeight(frameHeight),
        nFrame(imgFrame && frameHeight ? imgFrame->height() / frameHeight : 0) {}
};
