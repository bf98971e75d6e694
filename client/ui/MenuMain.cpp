/*
 * Opens a menu in place of the one before: the canvas holds the current menu, preObjMenu() the
 * object to hide, and end() clears the display for both closing and the next opening.
 */
#include "client/ui/MenuMain.h"

#include "client/net/Answer.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/ui/display/Hud.h"
#include "client/ui/kinds.h"

namespace {
struct Remembered {
  engine::Ref<engine::Object> object;
};
}  // namespace

engine::Ref<engine::Object>& MenuMain::preObjMenu() { return engine::single<Remembered>().object; }

void MenuMain::end() {
  if (preObjMenu()) preObjMenu()->setActive(false);
  Canvas::gI().currentMenu = nullptr;
  if (Hud* const hud = engine::singleIfMade<Hud>()) hud->SetFocusPanel();
}

void MenuMain::show() {
  // When nothing may open, the menu that is open stays.
  if (!Answer::mayOpen()) return;
  end();
  Canvas::gI().currentMenu = this;
  InitUI();
  // Taken after InitUI(), so that an object set there is the one end() hides.
  preObjMenu() = objMenu;
  note(Shown);
}

void MenuMain::note(Use use) const { GlobalService::gI().noteShop(noteKinds::Menu, IDmenu, use); }
