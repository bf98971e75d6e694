/*
 * Measures width at text size 15 and takes the line height, once, from a sample laid out at size
 * 16.
 */
#include "client/base/HDFont.h"

#include "engine/text/TextBlock.h"

using namespace engine;

int HDFont::getWidth(std::string_view text) const { return textWidth(text, 15); }

int HDFont::getHeight() const {
  if (height_ < 1) {
    TextBlock sample;
    TextStyle style;
    style.size = 16;
    sample.setStyle(style);
    sample.setText("Adg");
    height_ = int(sample.preferredHeight()) + 2;
  }
  return height_;
}
