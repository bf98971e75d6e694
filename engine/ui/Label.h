#pragma once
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

  void setStyle(const std::string& name);
  void setSize(float size);  // of the letters
  void setBold(bool bold);
  void setOutline(float width, Color color);
  Color color() const override;
  void setColor(Color color) override;

  using Across = TextBox::Across;
  using Down = TextBox::Down;
  void setAlign(Across across, Down down);
  void setWrap(bool wrap);
  void setCut(bool cut);  // leaves out what does not fit; otherwise it sticks out

  // The rectangle follows the text: in height, or in both.
  enum class Follow { No, Height, Both };
  void setFollow(Follow follow);

  float preferredWidth() const { return block_.preferredWidth(); }  // without wrapping
  float preferredHeight() const;                                    // at the rectangle's width
  Vec2 preferredSize(float width) const;                            // wrapped at this width

  // The target of the link at a place on the screen, or empty.
  std::string_view linkAt(Vec2 pixel) const;

  void draw(Painter& painter) override;
  const TextBlock& block() const { return block_; }

 protected:
  void attached() override;
  void arrange() override;
  void resized() override;

 private:
  template <class Change>
  void restyle(Change change);
  TextBox box() const;

  mutable TextBlock block_;
  TextBox place_;
  Follow follow_ = Follow::No;
  std::optional<Color> ownColor_;
};

}  // namespace engine
