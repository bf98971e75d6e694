#pragma once
#include <optional>
#include <string>

#include "engine/resources/Texture.h"
#include "engine/ui/Widget.h"

namespace engine {

struct Style;

// A sprite or texture, or a surface of the theme ("panel", "button.primary"). With neither it is a plain
// rectangle in its colour.
class Picture : public Graphic {
 public:
  // None goes back to the theme's surface, if it names one.
  void setSprite(Sprite sprite);
  const Sprite& sprite() const { return sprite_; }
  void setTexture(TexturePtr texture) { setSprite(Sprite(std::move(texture))); }
  const TexturePtr& texture() const { return sprite_.texture; }
  void useNativeSize();  // the rectangle takes the sprite's size

  void setStyle(const std::string& name);
  const std::string& style() const { return styleName_; }

  enum class Fit {
    Stretch,
    Inside,
    Cover
  };  // Inside keeps the sprite's shape, Cover also fills the rectangle
  void setFit(Fit fit);
  Fit fit() const { return fit_; }
  void setRadius(float radius);  // rounds the corners
  float radius() const { return radius_; }

  // Shows a part, for bars: 0..1 from this side.
  enum class Side { Left, Right, Bottom, Top };
  void setFill(float part);
  float fill() const { return fill_; }
  void setFillFrom(Side side);
  Side fillFrom() const { return fillFrom_; }

  // Where the sprite is more transparent than this, fingers reach what lies behind.
  void setTapThreshold(float opacity) { tapThreshold_ = opacity; }
  float tapThreshold() const { return tapThreshold_; }

  void draw(Painter& painter) override;
  Touch touch(Vec2 point) const override;
  bool solid() const override;
  const Color* textColor() const override;
  // What it is painted with, at a height from 0 to 1; none where one sees through it or it is a sprite.
  std::optional<Color> paintAt(float height) const;

  // For buttons: which of the style's looks shows, or another sprite meanwhile.
  enum class State { Normal, Pressed, Disabled };
  void setState(State state, Sprite instead = {});

 private:
  const Sprite& shown() const { return instead_ ? instead_ : sprite_; }
  Area shownArea() const;  // of the whole sprite, by its fit

  Sprite sprite_, instead_;
  std::string styleName_;
  const Style* style_ = nullptr;
  State state_ = State::Normal;
  Fit fit_ = Fit::Stretch;
  Side fillFrom_ = Side::Left;
  float fill_ = 1, radius_ = 0, tapThreshold_ = 0;
};

}  // namespace engine
