#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/text/TextBlock.h"
#include "engine/ui/Widget.h"

namespace engine {

// A text. Its size, weight and colour come from a text style of the theme ("title", "text", "small") and from
// the surface below it, unless they are set.
class Label : public Graphic {
 public:
  Label();
  void setText(std::string_view text);
  const std::string& text() const { return block_.text(); }
  void setRich(bool rich);  // reads the tags of rich text
  bool rich() const { return block_.style().rich; }

  void setStyle(const std::string& name);
  const std::string& style() const { return styleName_; }
  void setTextSize(float size);  // of the letters
  float textSize() const { return textSize_; }
  void setBold(bool bold);
  bool bold() const { return block_.style().bold; }
  void setOutline(float width, Color color);
  void setLit(float lit);  // from above: 1 makes the letters' upper edge white, -1 their lower edge black
  float lit() const { return lit_; }
  Color color() const override;
  void setColor(Color color) override { setOwnColor(color); }
  std::optional<Color> ownColor() const { return ownColor_; }  // none: that of the surface below it
  void setOwnColor(std::optional<Color> color);

  using Across = TextBox::Across;
  using Down = TextBox::Down;
  void setAlign(Across across, Down down);
  void alignTo(const std::string& words);  // "left top", "center", "right"
  std::string align() const;
  void setWrap(bool wrap);
  bool wrap() const { return place_.wrap; }
  void setCut(bool cut);  // leaves out what does not fit; otherwise it sticks out
  bool cut() const { return place_.cut; }

  // Smaller letters where the text would not fit, as long as one can read them; what is left is cut.
  void setShrink(bool shrink);
  bool shrink() const { return shrink_; }
  // What doesn't fit into one of these makes all of them smaller, but no smaller than a name may be.
  void shrinkWith(std::shared_ptr<float> others);  // the size of their letters

  // The rectangle follows the text: in height, or in both.
  enum class Follow { No, Height, Both };
  void setFollow(Follow follow);
  Follow follow() const { return follow_; }

  float preferredWidth() const { return block_.preferredWidth(); }  // without wrapping
  float preferredHeight() const;                                    // at the rectangle's width
  Vec2 preferredSize(float width) const;                            // wrapped at this width

  // The target of the link at a place on the screen, or empty.
  std::string_view linkAt(Vec2 pixel) const;

  void created() override;
  void draw(Painter& painter) override;
  const TextBlock& placed() const;  // as it lies in the rectangle, whose upper left corner is its (0, 0)

 protected:
  void arrange() override;
  void resized() override;

 private:
  template <class Change>
  void restyle(Change change);
  void textChanged();
  void shrinkTo(Vec2 size) const;
  void fitInto(Vec2 size) const;

  mutable TextBlock block_;
  TextBox place_;
  Follow follow_ = Follow::No;
  std::optional<Color> ownColor_;
  std::string styleName_;
  float textSize_ = 0, strength_ = 1, lit_ = 0;
  bool shrink_ = false;
  mutable Vec2 shrunkFor_{-1};  // the size that its letters were chosen for
  std::shared_ptr<float> others_;
};

}  // namespace engine
