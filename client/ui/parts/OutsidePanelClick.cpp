/*
 * Closes a window when the player taps beside it, either by the kind of window or by clicking the
 * backdrop of one that lies inside another.
 */
#include "client/ui/parts/OutsidePanelClick.h"

#include "client/shell/Canvas.h"
#include "client/ui/Dialog.h"
#include "client/ui/Popup.h"
#include "client/ui/display/Hud.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"

using namespace engine;

void OutsidePanelClick(Ref<Object> panel, Beside kind) {
  Canvas& canvas = Canvas::gI();
  if (panel) panel->setActive(false);
  Hud::gI().SetFocusPanel();
  if (kind == Beside::Menu) canvas.currentMenu = nullptr;
  if (kind == Beside::Dialog && canvas.currentDialog) canvas.currentDialog->done();
  if (kind == Beside::Popup && canvas.currentPopup) canvas.currentPopup->goBack();
}

bool tapBesideInner(Object* window) {
  Button* inner = nullptr;
  if (window)
    window->visit([&](Object& each) {
      const auto* const look = each.get<Picture>();
      // The outer window's own backdrop does not count. If several inner ones are active, the last
      // one visited wins, so exactly one is clicked.
      if (&each != window && each.active() && look && look->style() == "backdrop") inner = each.get<Button>();
    });
  if (inner) inner->click({});
  return inner;
}
