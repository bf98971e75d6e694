/*
 * Shows one dialog at a time in place of the one before. The canvas holds which one is current,
 * while preObjDialog() remembers the object shown last, so that show() can hide it even after
 * done() has cleared the current one.
 */
#include "client/ui/Dialog.h"

#include "client/net/Answer.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/MenuMain.h"
#include "client/ui/display/Hud.h"
#include "client/ui/parts/CardHead.h"
#include "client/ui/parts/OutsidePanelClick.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"

using engine::Button;
using engine::Object;

namespace {
struct Remembered {
  engine::Ref<engine::Object> object;
};
}  // namespace

engine::Ref<engine::Object>& Dialog::preObjDialog() { return engine::single<Remembered>().object; }

Object* Dialog::dialogs() { return Main::gI().panelDialog.get(); }

bool Dialog::built(Object* made) {
  objDialog = made;
  if (made) made->need<Button>().setOnClick([this] { OutsidePanelClick(objDialog, Beside::Dialog); });
  return made;
}

void Dialog::show() {
  if (!Answer::mayOpen()) return;
  // Built at the first showing and kept; if there is still no object, show() ends before it has
  // changed anything else.
  if (!objDialog) SetNewUI();
  if (!objDialog) return;
  // The old object is hidden first: when the same dialog shows again, the setActive(true) below
  // must have the last word.
  if (preObjDialog()) preObjDialog()->setActive(false);
  Canvas::gI().currentDialog = this;
  MenuMain::end();
  if (Hud* const hud = engine::singleIfMade<Hud>()) hud->closePanels();
  InitUI();
  objDialog->setActive(true);
  engine::input().moved(*objDialog);  // whoever tapped twice has chosen nothing in it yet
  preObjDialog() = objDialog;
}

void Dialog::setTitle(std::string_view title) { setCardTitle(objDialog.get(), title); }

bool Dialog::isCurrent() const { return Canvas::gI().currentDialog == this; }

void Dialog::done() { Canvas::gI().currentDialog = nullptr; }
