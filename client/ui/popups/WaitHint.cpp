/*
 * Switches the waiting hint on and off, and writes a text on it once it has been up for more than
 * a second.
 */
#include "client/ui/popups/WaitHint.h"

#include "client/texts/waiting.h"
#include "client/world/MapLoader.h"
#include "engine/core/Loop.h"
#include "engine/templates/Binding.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Label.h"

using namespace engine;

static const Registered<WaitHint> registered("WaitHint", {}, {"Rect"});
static const Binding<WaitHint> parts({part("Text", &WaitHint::text)});

void WaitHint::created() { parts.bind(*this, object()); }

void WaitHint::show(bool isShown) {
  // Repeated calls with the same value must not start the silent second anew.
  if (isShown == object().activeSelf()) return;
  time_ = 0;
  text->setText("");
  object().setActive(isShown);
}

void WaitHint::frame() {
  constexpr float kSilent = 1;
  time_ += loop().frameSeconds();
  // Chosen again in each frame, so the text changes when the map loader begins or ends its
  // waiting.
  if (time_ > kSilent) text->setText(MapLoader::gI().isWaiting() ? MyTT::dangtai : MyTT::chomaychu);
}
