#pragma once
#include <string>
#include <string_view>

#include "engine/render/Renderer.h"
#include "engine/text/align.h"

namespace engine {

// A text that stands in the world, readable along +z of its object.
class WorldText : public Renderer {
 public:
  WorldText();
  const std::string& text() const { return block_.text(); }
  void setText(std::string_view text) { block_.setText(text); }
  float size() const { return block_.style().size; }  // of the letters, in the object's units
  void setSize(float size);
  // Longer lines are wrapped; with 0 they end only at line breaks.
  float width() const { return block_.box().width == kNoLimit ? 0 : block_.box().width; }
  void setWidth(float width);
  // The longest line, as a board is wide: with more, all letters are smaller. 0: as long as it likes.
  float longest() const { return longest_; }
  void setLongest(float longest) { longest_ = longest; }
  Color color() const { return block_.style().color; }
  void setColor(Color color) override;
  bool bold() const { return block_.style().bold; }
  void setBold(bool bold);
  bool rich() const { return block_.style().rich; }
  void setRich(bool rich);
  void setOutline(float width, Color color);
  float outline() const { return block_.style().outline; }
  void setOutlineWidth(float width) { setOutline(width, outlineColor()); }
  Color outlineColor() const { return block_.style().outlineColor; }
  void setOutlineColor(Color color) { setOutline(outline(), color); }
  // Which part of it stands at the object: "left top" is its upper left corner; else the middle.
  std::string align() const { return alignOf(place_); }
  void alignTo(const std::string& words);

  float preferredWidth() const { return block_.preferredWidth(); }
  float preferredHeight() const { return block_.preferredHeight(block_.box().width); }

  Bounds bounds() const override;
  void draw(DrawList& list) override;

 protected:
  void created() override;

 private:
  template <class Change>
  void restyle(Change change);
  float shrunk() const;  // 1: as large as its size says
  Vec2 extent() const;
  Vec2 corner() const;  // the upper left one

  TextBlock block_;
  TextBox place_;  // only what aligns the text
  float longest_ = 0;
};

}  // namespace engine
