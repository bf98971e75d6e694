#include "client/ui/Popup.h"

#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/ui/MenuMain.h"
#include "client/ui/OutsidePanelClick.h"
#include "engine/ui/Button.h"

using engine::Button;
using engine::Object;

bool Popup::isCurrent() const { return Canvas::gI().currentPopup == this; }

Object* Popup::popups() { return Main::gI().panelPopup.get(); }

bool Popup::built(Object* made) {
  objPopup = made;
  if (Button* const around = made ? made->get<Button>() : nullptr)
    around->setOnClick([this] { OutsidePanelClick(objPopup, Beside::Popup); });
  return made;
}

void Popup::show() {
  if (!objPopup) SetNewUI();
  if (!objPopup) return;
  becomeCurrent();
  objPopup->setLast();
  InitUI();
  objPopup->setActive(true);
}

void Popup::becomeCurrent() {
  Canvas::gI().isPointerClick = false;  // the tap that opened it goes no further
  Canvas::gI().currentPopup = this;
  indexLeft = indexRight = indexCenter = 0;
  MenuMain::end();
}

void Popup::close() {
  Canvas& canvas = Canvas::gI();
  if (isCurrent()) canvas.currentPopup = nullptr;
  // The tap that closed it goes no further.
  canvas.isPointerClick = canvas.isPointerRelease = false;
  indexLeft = indexRight = indexCenter = 0;
  if (objPopup) objPopup->setActive(false);
}
