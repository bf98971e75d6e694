/*
 * Plays a curve of sizes when the button beside it is tapped. The tap only sets a flag; frame then
 * moves t_ along the curve until it reaches 1 and sets it back to percent. The first run therefore
 * begins at 0, later ones at percent, and a tap during a run doesn't restart it.
 */
#include "client/earlier/UIBtnZoom.h"

#include "engine/core/Loop.h"
#include "engine/templates/Reader.h"
#include "engine/ui/Button.h"

using namespace engine;

static const Registered<UIBtnZoom> registered("UIBtnZoom", {field("curve", &UIBtnZoom::curve),
                                                            field("percent", &UIBtnZoom::percent)});

void UIBtnZoom::started() {
  if (auto* button = object().get<Button>()) button->addOnClick([this] { Scaling(); });
}

void UIBtnZoom::frame() {
  constexpr float kSpeed = 3;  // curves a second
  if (!isScaling_) return;
  if (t_ < 1) {
    t_ += kSpeed * loop().frameSeconds();
    const float scale = curve.at(t_);
    object().setLocalScale({scale, scale, 1});
  }
  if (t_ < 1) return;
  isScaling_ = false;
  t_ = percent;
}
