#include "client/ui/Popup.h"

#include <utility>

#include "client/shell/Canvas.h"
#include "client/ui/MenuMain.h"

namespace {
struct Remembered {
  Popup* popup = nullptr;
};
}  // namespace

Popup*& Popup::lastPopup() { return engine::single<Remembered>().popup; }

bool Popup::isCurrent() const { return Canvas::gI().currentPopup == this; }

void Popup::show() {
  Canvas::gI().currentPopup = this;
  indexLeft = indexRight = indexCenter = 0;
  MenuMain::end();
  InitUI();
}

void Popup::close() {
  Canvas& canvas = Canvas::gI();
  canvas.currentPopup = nullptr;
  // The tap that closed it goes no further.
  canvas.isPointerClick = canvas.isPointerRelease = false;
  indexLeft = indexRight = indexCenter = 0;
  if (objPopup) objPopup->setActive(false);
  if (Popup* last = std::exchange(lastPopup(), nullptr)) last->show();
}
