/*
 * Scrolls a line of text that is too long for its box and fades it where more is hidden. frame
 * rests at the beginning, moves the text on, rests at the end and jumps back. drawOverlay reads
 * the same scroll position to decide how wide each fade is.
 */
#include "client/ui/parts/ScrollTextManager.h"

#include <algorithm>

#include "engine/core/Loop.h"
#include "engine/templates/Binding.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Label.h"
#include "engine/ui/Painter.h"
#include "engine/ui/paintBelow.h"

using namespace engine;

static const Registered<ScrollTextManager> registered("ScrollTextManager",
                                                      {field("speed", &ScrollTextManager::speed)}, {"Rect"});
static const Binding<ScrollTextManager> parts({part("Text", &ScrollTextManager::txtMesh)});

void ScrollTextManager::created() { parts.bind(*this, object()); }

std::string ScrollTextManager::GetText() const { return txtMesh ? txtMesh->text() : std::string(); }

void ScrollTextManager::SetText(const std::string& text) {
  // The same text set again goes on scrolling where it is instead of starting over.
  if (!txtMesh || txtMesh->text() == text) return;
  txtMesh->setText(text);
  count_ = 0;
  place(0);
}

void ScrollTextManager::place(float scrolled) {
  scrollPos_ = scrolled;
  txtMesh->rect().setAnchoredX(-scrolled);
}

static constexpr float kBehindEnd = 10;  // so far it moves on

float ScrollTextManager::overflow() const {
  // How far the text has to scroll, with a little room behind its end: a text of 300 in a box of
  // 200 gives 110. Zero or less means that it stands still.
  return txtMesh ? txtMesh->preferredWidth() + kBehindEnd - rect().width() : 0;
}

void ScrollTextManager::frame() {
  constexpr int kRest = 80;  // frames
  const float overflow = this->overflow();
  if (overflow <= 0) return;
  const bool atBegin = scrollPos_<1, atEnd = scrollPos_> overflow - 5;
  if (atBegin || atEnd) {
    // The count runs only during a rest and is set back when the rest is over, so that the next
    // one has its full 80 frames.
    if (++count_ < kRest) return;
    count_ = 0;
    if (!atBegin) return place(0);
  }
  // At the default speed of 5 this is 100 units a second, whatever the frame rate.
  place(scrollPos_ + speed * 20 * loop().frameSeconds());
}

// Towards a side behind which there is more, letters take the colour of what they stand on.
void ScrollTextManager::drawOverlay(Painter& painter) {
  constexpr float kLong = 28, kBeyond = 1;
  const float overflow = this->overflow();
  if (overflow <= 0) return;
  const auto paint = paintBelow(object(), rect().onScreen().center());
  if (!paint) return;
  const Area box = rect().area();
  const auto fade = [&](float side, float inwards, float hidden) {
    if (hidden <= 0) return;
    // The fade is no wider than what is hidden, so it grows in gently with the first units
    // scrolled and stops at kLong.
    const float from = side - inwards * kBeyond, to = side + inwards * std::min(hidden, kLong);
    const Color clear(Vec3(*paint), 0);
    Box strip;
    strip.sideways = true;
    strip.top = inwards > 0 ? *paint : clear;
    strip.bottom = inwards > 0 ? clear : *paint;
    painter.box({{std::min(from, to), box.min.y}, {std::max(from, to), box.max.y}}, strip);
  };
  fade(box.min.x, 1, scrollPos_);
  // The room behind the end hides no letters and is taken off: with 300 in 200, 100 are hidden at
  // first and none from a scroll of 100 on.
  fade(box.max.x, -1, overflow - kBehindEnd - scrollPos_);
}
