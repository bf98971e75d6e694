#include "client/ui/Popup.h"

#include "client/shell/Canvas.h"
#include "client/ui/MenuMain.h"

bool Popup::isCurrent() const { return Canvas::gI().currentPopup == this; }

void Popup::show() {
  Canvas::gI().currentPopup = this;
  indexLeft = indexRight = indexCenter = 0;
  MenuMain::end();
  if (objPopup) objPopup->setLast();
  InitUI();
}

void Popup::close() {
  Canvas& canvas = Canvas::gI();
  if (isCurrent()) canvas.currentPopup = nullptr;
  // The tap that closed it goes no further.
  canvas.isPointerClick = canvas.isPointerRelease = false;
  indexLeft = indexRight = indexCenter = 0;
  if (objPopup) objPopup->setActive(false);
}
