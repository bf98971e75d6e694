/*
 * Writes a text on a widget. block_ holds the text with its style, and place_ the wishes for its
 * box. Setters only note a change; placed() settles the size of letters and the box when somebody
 * needs them, and draw() and linkAt() both go through it, so links are found where the letters are
 * painted. With a Follow it goes the other way as well: arrange() gives the rect its size from the
 * text.
 */
#include "engine/ui/Label.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "engine/templates/Reader.h"
#include "engine/text/align.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Theme.h"

namespace engine {

Label::Label() {
  takesTaps_ = false;  // what it is written on takes them
  place_.across = Across::Left;
  place_.down = Down::Middle;
  setStyle("text");
}

// Works on a copy, so that a change to the same style costs neither a new fit nor a repaint.
template <class Change>
void Label::restyle(Change change) {
  TextStyle style = block_.style();
  change(style);
  if (style == block_.style()) return;
  block_.setStyle(style);
  textChanged();
}

void Label::textChanged() {
  // No rect has this size, so the next shrinkTo() fits anew.
  shrunkFor_ = Vec2(-1);
  changed();
  // One that isn't awake yet is arranged by created().
  if (follow_ != Follow::No && awake()) arrangeLater();
}

void Label::setText(std::string_view text) {
  if (text == block_.text()) return;
  block_.setText(text);
  textChanged();
}

void Label::setRich(bool rich) {
  restyle([&](TextStyle& style) { style.rich = rich; });
}

// Overwrites size, bold and outline, so a label's own values for these have to be set after it.
void Label::setStyle(const std::string& name) {
  const TextLook& look = findTextLook(name);
  styleName_ = name;
  strength_ = look.strength;
  // The wished size. The one in block_ may be smaller after fitInto(), which counts from this one
  // each time.
  textSize_ = look.size;
  restyle([&](TextStyle& style) {
    style.size = look.size;
    style.bold = look.bold;
    style.outline = look.outline;
    style.outlineColor = theme::kInk;
  });
}

void Label::setTextSize(float size) {
  textSize_ = size;
  restyle([&](TextStyle& style) { style.size = size; });
}

void Label::setBold(bool bold) {
  restyle([&](TextStyle& style) { style.bold = bold; });
}

void Label::setOutline(float width, Color color) {
  restyle([&](TextStyle& style) {
    style.outline = width;
    style.outlineColor = color;
  });
}

void Label::setLit(float lit) {
  lit_ = lit;
  changed();
}

// Its own color counts as it is. Otherwise the nearest text color counts, from this object
// upwards, made fainter by the strength of the style.
Color Label::color() const {
  if (ownColor_) return *ownColor_;
  for (const Object* each = &object(); each; each = each->parent())
    if (each->rect())
      if (const Color* color = each->rect()->textColor()) return *color * Color(1, 1, 1, strength_);
  return theme::kPaper;
}

void Label::setOwnColor(std::optional<Color> color) {
  if (ownColor_ == color) return;
  ownColor_ = color;
  changed();
}

// --- Place

void Label::setAlign(Across across, Down down) {
  place_.across = across;
  place_.down = down;
  changed();
}

void Label::setWrap(bool wrap) {
  place_.wrap = wrap;
  // Wrapping changes the height and the fit, unlike alignment and cutting, which need just a
  // repaint.
  textChanged();
}

void Label::setCut(bool cut) {
  place_.cut = cut;
  changed();
}

void Label::setShrink(bool shrink) {
  shrink_ = shrink;
  textChanged();
}

// Labels that share this number get the same size of letters, the smallest that one of them needs.
// It only goes down here, so it has to start large.
void Label::shrinkWith(std::shared_ptr<float> others) {
  others_ = std::move(others);
  shrunkFor_ = Vec2(-1);
}

static int widestWord(const std::string& text, const TextStyle& style) {
  std::istringstream rest(text);
  int widest = 0;
  for (std::string word; rest >> word;) widest = std::max(widest, textWidth(word, style.size, style.bold));
  return widest;
}

void Label::shrinkTo(Vec2 size) const {
  if (size != shrunkFor_) fitInto(size);
  shrunkFor_ = size;
  // Done even when the size is the same, since another label may have lowered the number
  // meanwhile: at 29 here and 24 there, this one takes 24 the next time it is placed.
  if (!others_) return;
  TextStyle style = block_.style();
  style.size = *others_ = std::min(*others_, style.size);
  block_.setStyle(style);
}

void Label::fitInto(Vec2 size) const {
  // A name would rather lose its end than be much smaller than those around it.
  constexpr float kReadable = 22, kReadableName = 29;
  const bool isName = others_ || !place_.wrap || text().find(' ') == std::string::npos;
  // A number without its end would be another one.
  const bool isNumber = !text().empty() && text().front() >= '0' && text().front() <= '9';
  // A size that is small to begin with may still lose a little: a name of 24 goes down to 20.16,
  // not up to 29.
  const float least = isNumber ? 1 : std::min(isName ? kReadableName : kReadable, textSize_ * 0.84f);
  auto fits = [&](float part, bool wraps) {
    TextStyle style = block_.style();
    style.size = std::max(std::floor(textSize_ * part), least);
    // Each try stays in block_. When none fits, the last and smallest remains, and placed() has
    // the rest cut.
    block_.setStyle(style);
    if (!wraps) return block_.preferredWidth() <= size.x;
    // The height alone isn't enough: a single word may be wider than the box.
    return block_.preferredHeight(size.x) <= size.y && float(widestWord(text(), style)) <= size.x;
  };
  // A little smaller on one line looks better than two lines, and these better than tiny letters.
  for (float part : {1.f, 0.92f, 0.84f})
    if (fits(part, false)) return;
  // A wrapping sentence of size 40 tries 40, 36 and 33 on one line, then 36, 33, 30, 27, 24 and at
  // last 22, the least, instead of 20.
  for (float part : {0.92f, 0.84f, 0.76f, 0.68f, 0.6f, 0.5f})
    if (fits(part, place_.wrap)) return;
}

void Label::setFollow(Follow follow) {
  follow_ = follow;
  textChanged();
}

void Label::created() {
  if (follow_ != Follow::No) arrangeLater();
}

void Label::resized() {
  // Only this height depends on the width of the rect; with Both the size comes from the text
  // alone.
  if (follow_ == Follow::Height && awake()) arrangeLater();
}

void Label::arrange() {
  if (follow_ == Follow::Both) rect().setSize({preferredWidth(), preferredHeight()});
  if (follow_ == Follow::Height) rect().setHeight(preferredHeight());
}

float Label::preferredHeight() const {
  // With Both the width must not count: arrange() is about to set it from the same text.
  return block_.preferredHeight(place_.wrap && follow_ != Follow::Both ? rect().width() : kNoLimit);
}

Vec2 Label::preferredSize(float width) const {
  return {std::min(block_.preferredWidth(), width), block_.preferredHeight(width)};
}

const TextBlock& Label::placed() const {
  // A copy, so that what shrinking and following force upon the box doesn't overwrite what was
  // set.
  TextBox box = place_;
  Vec2 size = rect().size();
  if (shrink_) {
    shrinkTo(size);
    box.cut = true;
    if (text().find(' ') == std::string::npos) box.wrap = false;  // a name isn't torn apart
  }
  // What follows the text must not wrap it anew for a rounding error.
  if (follow_ == Follow::Both) box.wrap = false;
  box.width = size.x;
  box.height = size.y;
  block_.setBox(box);
  return block_;
}

static Vec2 topLeft(const Area& area) { return {area.min.x, area.max.y}; }

std::string_view Label::linkAt(Vec2 pixel) const {
  return placed().linkAt(rect().fromScreen(pixel) - topLeft(rect().area()));
}

void Label::draw(Painter& painter) {
  if (block_.text().empty()) return;
  placed();  // may choose another size of letters
  TextStyle style = block_.style();
  style.color = color();
  // Not through restyle(): that would drop the fit and ask for another repaint while painting.
  block_.setStyle(style);
  painter.text(block_, topLeft(rect().area()), lit_);
}

// --- In templates

template <>
inline constexpr Choice<Label::Follow> choices<Label::Follow>[] = {
    {"no", Label::Follow::No}, {"height", Label::Follow::Height}, {"both", Label::Follow::Both}};

void Label::alignTo(const std::string& words) {
  TextBox box;
  // Read into a box of its own, so that wrap and cut stay as they are.
  engine::align(box, words);
  setAlign(box.across, box.down);
}

std::string Label::align() const { return alignOf(place_); }

// "textSize" and "bold" stand behind "style", which overwrites both.
static const Registered<Label> registered("Label",
                                          {
                                              field("style", &Label::style, &Label::setStyle),
                                              field("textSize", &Label::textSize, &Label::setTextSize),
                                              field("bold", &Label::bold, &Label::setBold),
                                              field("color", &Label::ownColor, &Label::setOwnColor),
                                              field("lit", &Label::lit, &Label::setLit),
                                              field("rich", &Label::rich, &Label::setRich),
                                              field("align", &Label::align, &Label::alignTo),
                                              field("wrap", &Label::wrap, &Label::setWrap),
                                              field("cut", &Label::cut, &Label::setCut),
                                              field("shrink", &Label::shrink, &Label::setShrink),
                                              field("follow", &Label::follow, &Label::setFollow),
                                              field("text", &Label::text, &Label::setText),
                                          },
                                          {"Rect"});

}  // namespace engine
