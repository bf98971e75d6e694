#include "client/ui/parts/OutsidePanelClick.h"

#include "client/shell/Canvas.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/InfoPopup.h"

void OutsidePanelClick(engine::Ref<engine::Object> panel, Beside kind) {
  Canvas& canvas = Canvas::gI();
  if (panel) panel->setActive(false);
  Hud::gI().SetFocusPanel();
  if (kind == Beside::Menu) canvas.currentMenu = nullptr;
  if (kind == Beside::Dialog) canvas.currentDialog = nullptr;
  if (kind != Beside::Popup || !canvas.currentPopup) return;
  if (InfoPopup::gI().isCurrent())
    InfoPopup::gI().end();
  else
    canvas.currentPopup->close();
}
