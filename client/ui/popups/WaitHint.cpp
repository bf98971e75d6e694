#include "client/ui/popups/WaitHint.h"

#include <algorithm>
#include <cmath>

#include "client/texts/waiting.h"
#include "client/world/MapLoader.h"
#include "engine/core/Loop.h"
#include "engine/templates/Binding.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Label.h"

using namespace engine;

static const Registered<WaitHint> registered("WaitHint", {}, {"Rect"});
static const Binding<WaitHint> parts({part("Text", &WaitHint::text)});

void WaitHint::created() {
  parts.bind(*this, object());
  for (size_t i = 0; i < dots.size(); ++i) dots[i] = object().find("Dot" + std::to_string(i));
}

void WaitHint::show(bool isShown) {
  if (isShown == object().activeSelf()) return;
  time_ = 0;
  text->setText("");
  object().setActive(isShown);
}

// The dots jump one after the other.
void WaitHint::frame() {
  constexpr float kGround = 70, kHigh = 26, kSpeed = 6, kApart = 0.7f, kSilent = 1;
  time_ += loop().frameSeconds();
  for (size_t i = 0; i < dots.size(); ++i)
    dots[i]->rect()->setAnchoredY(kGround +
                                  kHigh * std::max(std::sin(kSpeed * time_ - kApart * float(i)), 0.f));
  if (time_ > kSilent) text->setText(MapLoader::gI().isWaiting() ? MyTT::dangtai : MyTT::chomaychu);
}
