/*
 * Builds a popup from its window description, which binds tabContent, and then fills that with the
 * actions of kind ACTION_FACE; InitUI needs the binding from SetNewUI.
 */
#include "client/match/IconInDancePopup.h"

#include "client/people/MenuIcon.h"
#include "client/ui/Showcase.h"

using namespace engine;

static const Window<IconInDancePopup> window("/Popups/IconInDancePopup",
                                             {part("Bg/ScrollView/Content", &IconInDancePopup::tabContent)});

void IconInDancePopup::SetNewUI() { build(window); }

void IconInDancePopup::InitUI() { MenuIcon::fill(*tabContent, {MyActionInfo::ACTION_FACE}); }

static const Showcase showcase("IconInDancePopup", [] { IconInDancePopup::gI().show(); });
