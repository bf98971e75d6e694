/*
 * Draws one UI rectangle as a sprite, a surface of the theme or a plain colour, and decides
 * whether a finger on it counts. A sprite goes before the style, and the one lent by setState()
 * goes before the permanent one. For a sprite, draw() fits it into the rectangle, cuts off what
 * the fill leaves out and maps the rest to texture coordinates; touch() goes through the same fit
 * and mapping to find the pixel under a finger.
 */
#include "engine/ui/Picture.h"

#include <algorithm>

#include "engine/templates/Reader.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Theme.h"

namespace engine {

void Picture::setSprite(Sprite sprite) {
  sprite_ = std::move(sprite);
  changed();
}

void Picture::useNativeSize() {
  if (sprite_) rect().setSize(sprite_.size);
}

// The style is pointed to, not owned, so it has to stay where findStyle() found it for as long as
// it is named here. An empty name takes the style away.
void Picture::setStyle(const std::string& name) {
  if (name == styleName_) return;
  style_ = name.empty() ? nullptr : &findStyle(name);
  styleName_ = name;
  changed();
}

void Picture::setFit(Fit fit) {
  fit_ = fit;
  changed();
}

void Picture::setRadius(float radius) {
  radius_ = radius;
  changed();
}

// Clamping comes before the comparison, so a bar told 1.2 and then 1.5 stays at 1 and isn't marked
// as changed again.
void Picture::setFill(float part) {
  part = std::clamp(part, 0.f, 1.f);
  if (part == fill_) return;
  fill_ = part;
  changed();
}

void Picture::setFillFrom(Side side) {
  fillFrom_ = side;
  changed();
}

// Each call replaces the lent sprite too: without one, shown() falls back to the permanent sprite.
void Picture::setState(State state, Sprite instead) {
  state_ = state;
  instead_ = std::move(instead);
  changed();
}

const Color* Picture::textColor() const {
  if (!style_ || shown()) return nullptr;
  return state_ == State::Disabled ? &style_->disabledText : &style_->text;
}

// Takes the normal look whatever the state is. The picture's own colour counts as well: an opaque
// style under a colour with alpha 0.5 gives none.
std::optional<Color> Picture::paintAt(float height) const {
  if (!style_ || shown()) return {};
  const Color paint = glm::mix(style_->normal.bottom, style_->normal.top, height) * color_;
  return paint.a >= 1 ? std::optional(paint) : std::nullopt;
}

// --- Drawing

static Area partOf(Area whole, Picture::Side from, float part) {
  // One edge moves and the one at `from` stays: a part of 0.25 from the right puts the left edge
  // at 0.75 of the width.
  switch (from) {
    case Picture::Side::Left:
      whole.max.x = whole.at({part, 0}).x;
      break;
    case Picture::Side::Right:
      whole.min.x = whole.at({1 - part, 0}).x;
      break;
    case Picture::Side::Bottom:
      whole.max.y = whole.at({0, part}).y;
      break;
    case Picture::Side::Top:
      whole.min.y = whole.at({0, 1 - part}).y;
      break;
  }
  return whole;
}

// Which part of the texture shows there, when `whole` shows all of `area`.
static Vec4 textureFor(const Area& part, const Area& whole, Vec4 area) {
  // Areas grow upwards but texture rows run downwards, so y is turned round: with a texture area
  // of 0 to 1, the lower quarter of `whole` reads rows 0.75 to 1.
  Vec2 from = (part.min - whole.min) / whole.size(), to = (part.max - whole.min) / whole.size();
  Vec2 size(area.z - area.x, area.w - area.y);
  return {area.x + size.x * from.x, area.w - size.y * to.y, area.x + size.x * to.x, area.w - size.y * from.y};
}

// A sprite of 50 x 50 in a rectangle of 200 x 100 has the scales 4 and 2: Inside takes 2 and gives
// 100 x 100, Cover takes 4 and gives 200 x 200, which sticks out above and below. A sprite without
// a size would divide by zero, so it gets the whole rectangle.
Area Picture::shownArea() const {
  Area all = rect().area();
  Vec2 size = shown().size;
  if (fit_ == Fit::Stretch || size.x <= 0 || size.y <= 0) return all;
  Vec2 scales = all.size() / size;
  float scale = fit_ == Fit::Inside ? std::min(scales.x, scales.y) : std::max(scales.x, scales.y);
  Vec2 half = size * scale * 0.5f;
  return {all.center() - half, all.center() + half};
}

// The borders keep their size, what lies between them stretches.
static void drawSliced(Painter& painter, const Sprite& sprite, const Area& place, Color color) {
  Vec4 border = sprite.border;  // left, bottom, right, top
  // Borders that don't fit shrink together, so that they never overlap: 20 + 20 in a width of 30
  // gives 0.75, thus 15 each and nothing between. In the texture they keep their full size.
  float squeeze = std::min({1.f, place.width() / std::max(border.x + border.z, 1.f),
                            place.height() / std::max(border.y + border.w, 1.f)});
  Vec2 size(sprite.area.z - sprite.area.x, sprite.area.w - sprite.area.y);
  Vec2 pixel = size / sprite.size;
  float xs[4] = {place.min.x, place.min.x + border.x * squeeze, place.max.x - border.z * squeeze,
                 place.max.x};
  float ys[4] = {place.min.y, place.min.y + border.y * squeeze, place.max.y - border.w * squeeze,
                 place.max.y};
  float us[4] = {sprite.area.x, sprite.area.x + border.x * pixel.x, sprite.area.z - border.z * pixel.x,
                 sprite.area.z};
  float vs[4] = {sprite.area.w, sprite.area.w - border.y * pixel.y, sprite.area.y + border.w * pixel.y,
                 sprite.area.y};
  for (int y = 0; y < 3; ++y)
    for (int x = 0; x < 3; ++x)
      painter.picture(sprite.texture.get(), {{xs[x], ys[y]}, {xs[x + 1], ys[y + 1]}},
                      {us[x], vs[y + 1], us[x + 1], vs[y]}, color);
}

void Picture::draw(Painter& painter) {
  const Sprite& sprite = shown();
  Color color = color_;
  if (!sprite && style_) {
    const Look& look = state_ == State::Pressed    ? style_->pressed
                       : state_ == State::Disabled ? style_->disabled
                                                   : style_->normal;
    Area place = rect().area();
    if (style_->putsOutOfFocus) painter.putWorldOutOfFocus();
    if (fill_ <= 0) return;
    if (fill_ < 1) {  // round ends stay round
      // A bar of 200 x 20 has `across` 0.1, so a fill of 0.03 is still drawn 20 wide, as wide as
      // it is high.
      float across = fillFrom_ == Side::Left || fillFrom_ == Side::Right ? place.height() / place.width()
                                                                         : place.width() / place.height();
      place = partOf(place, fillFrom_, std::max(fill_, std::min(across, 1.f)));
    }
    return drawLook(painter, place, look, color);
  }
  // A lent sprite shows the state by itself and keeps its colour; anything else is darkened or
  // faded.
  if (state_ == State::Pressed && !instead_) color *= Color(0.8f, 0.8f, 0.8f, 1);
  if (state_ == State::Disabled && !instead_) color.a *= 0.45f;

  // The fill counts along the rectangle, not the sprite: where Inside leaves 50 free on the left
  // of 200, a fill of 0.25 from the left shows nothing yet.
  Area whole = shownArea(), seen = rect().area();
  if (fill_ < 1) seen = partOf(seen, fillFrom_, fill_);
  seen = seen.shared(whole);
  if (seen.empty()) return;
  if (!sprite) return painter.picture(nullptr, seen, {}, color, radius_);
  if (sprite.border != Vec4(0) && fill_ >= 1) return drawSliced(painter, sprite, whole, color);
  painter.picture(sprite.texture.get(), seen, textureFor(seen, whole, sprite.area), color, radius_);
}

bool Picture::solid() const { return style_ && style_->solid; }

Picture::Touch Picture::touch(Vec2 point) const {
  const Sprite& sprite = shown();
  if (tapThreshold_ <= 0 || !sprite) return Graphic::touch(point);
  Vec4 uv = textureFor({point, point}, shownArea(), sprite.area);
  const Image& image = sprite.texture->image();
  // The far edge would give an index one too high: 1.0 of 64 pixels is 64, clamped to 63. A point
  // beside the fitted sprite reads the nearest edge pixel.
  auto pixel = [](float part, int size) { return size_t(std::clamp(int(part * float(size)), 0, size - 1)); };
  size_t at = pixel(uv.y, image.height) * size_t(image.width) + pixel(uv.x, image.width);
  // The fourth byte of a pixel is its alpha. With a threshold of 0.5, 127 is a hole and 128 is
  // not.
  return float(image.rgba[at * 4 + 3]) / 255 >= tapThreshold_ ? Graphic::touch(point) : Touch::Hole;
}

// A specialisation has to be declared before the first use that would instantiate it, so both
// tables stand before the fields.
template <>
inline constexpr Choice<Picture::Fit> choices<Picture::Fit>[] = {
    {"stretch", Picture::Fit::Stretch}, {"inside", Picture::Fit::Inside}, {"cover", Picture::Fit::Cover}};
template <>
inline constexpr Choice<Picture::Side> choices<Picture::Side>[] = {{"left", Picture::Side::Left},
                                                                   {"right", Picture::Side::Right},
                                                                   {"bottom", Picture::Side::Bottom},
                                                                   {"top", Picture::Side::Top}};

// Values from templates go through the setters, so a fill is clamped there too. The state has no
// field; it comes from code.
static const Registered<Picture> registered(
    "Picture",
    {
        field("style", &Picture::style, &Picture::setStyle),
        field("sprite", &Picture::sprite, &Picture::setSprite),
        field("color", &Picture::color, &Picture::setColor),
        field("takesTaps", &Picture::takesTaps, &Picture::setTakesTaps),
        field("tapThreshold", &Picture::tapThreshold, &Picture::setTapThreshold),
        field("fit", &Picture::fit, &Picture::setFit),
        field("radius", &Picture::radius, &Picture::setRadius),
        field("fill", &Picture::fill, &Picture::setFill),
        field("fillFrom", &Picture::fillFrom, &Picture::setFillFrom),
    },
    {"Rect"});

}  // namespace engine
