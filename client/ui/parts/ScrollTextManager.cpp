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
  if (!txtMesh || txtMesh->text() == text) return;
  txtMesh->setText(text);
  count_ = 0;
  place(0);
}

void ScrollTextManager::place(float scrolled) {
  scrollPos_ = scrolled;
  txtMesh->rect().setAnchoredX(-scrolled);
}

float ScrollTextManager::overflow() const { return txtMesh->preferredWidth() + 10 - rect().width(); }

void ScrollTextManager::frame() {
  constexpr int kRest = 80;  // frames
  if (!txtMesh) return;
  const float overflow = this->overflow();
  if (overflow <= 0) return;
  const bool atBegin = scrollPos_<1, atEnd = scrollPos_> overflow - 5;
  if (atBegin || atEnd) {
    if (++count_ < kRest) return;
    count_ = 0;
    if (!atBegin) return place(0);
  }
  place(scrollPos_ + speed * 20 * loop().frameSeconds());
}

// Towards a side behind which there is more, letters take the colour of what they stand on.
void ScrollTextManager::drawOverlay(Painter& painter) {
  constexpr float kLong = 28, kBeyond = 1;
  const float behind = txtMesh ? overflow() - 10 - scrollPos_ : 0;
  const auto paint = paintBelow(object(), rect().onScreen().center());
  if (!paint || !txtMesh || overflow() <= 0) return;
  const Color clear(Vec3(*paint), 0);
  const auto fade = [&](float hidden, bool isLeft) {
    if (hidden <= 0) return;
    Area strip = rect().area();
    (isLeft ? strip.max : strip.min).x =
        isLeft ? strip.min.x + std::min(hidden, kLong) : strip.max.x - std::min(hidden, kLong);
    (isLeft ? strip.min : strip.max).x += isLeft ? -kBeyond : kBeyond;
    Box box;
    box.sideways = true;
    box.top = isLeft ? *paint : clear;
    box.bottom = isLeft ? clear : *paint;
    painter.box(strip, box);
  };
  fade(scrollPos_, true);
  fade(behind, false);
}
