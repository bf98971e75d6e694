#include "client/match/IconInDancePopup.h"

#include <algorithm>

#include "client/people/MenuIcon.h"
#include "client/ui/Showcase.h"
#include "engine/ui/Rect.h"

using namespace engine;

static const Window<IconInDancePopup> window("/Popups/IconInDancePopup",
                                             {part("Bg", &IconInDancePopup::bg),
                                              part("Bg/ScrollView/Content", &IconInDancePopup::tabContent)});

void IconInDancePopup::SetNewUI() { build(window); }

void IconInDancePopup::InitUI() {
  constexpr float kHighest = 494, kAround = 38;
  MenuIcon::fill(*tabContent, {MyActionInfo::ACTION_FACE}, 3);
  bg->setHeight(std::min(tabContent->rect()->height() + kAround, kHighest));
}

static const Showcase showcase("IconInDancePopup", [] { IconInDancePopup::gI().show(); });
