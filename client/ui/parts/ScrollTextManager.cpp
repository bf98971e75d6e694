#include "client/ui/parts/ScrollTextManager.h"

#include "engine/core/Loop.h"
#include "engine/templates/Binding.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Label.h"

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

void ScrollTextManager::frame() {
  constexpr int kRest = 80;  // frames
  if (!txtMesh) return;
  const float overflow = txtMesh->preferredWidth() + 10 - object().rect()->width();
  if (overflow <= 0) return;
  const bool atBegin = scrollPos_<1, atEnd = scrollPos_> overflow - 5;
  if (atBegin || atEnd) {
    if (++count_ < kRest) return;
    count_ = 0;
    if (!atBegin) return place(0);
  }
  place(scrollPos_ + speed * 20 * loop().frameSeconds());
}
