/*
 * Keeps one popup current in Canvas and remembers those it replaces in a shared list. Showing
 * builds the object if there is none, takes the slot, fills the window and only then makes it
 * visible. Closing the current one empties the slot and closes the covered ones too.
 */
#include "client/ui/Popup.h"

#include "client/net/Answer.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/endTap.h"
#include "client/ui/MenuMain.h"
#include "client/ui/display/Hud.h"
#include "client/ui/parts/CardHead.h"
#include "client/ui/parts/OutsidePanelClick.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"

using engine::Button;
using engine::Object;

namespace {
// What others have covered: it is seen until they close.
struct Covered {
  std::vector<Popup*> popups;
};
}  // namespace

bool Popup::isCurrent() const { return Canvas::gI().currentPopup == this; }

Object* Popup::popups() { return Main::gI().panelPopup.get(); }

bool Popup::built(Object* made) {
  objPopup = made;
  if (Button* const around = made ? made->get<Button>() : nullptr)
    around->setOnClick([this] { OutsidePanelClick(objPopup, Beside::Popup); });
  return made;
}

void Popup::show() {
  if (!Answer::mayOpen() && !comesLate()) return;
  if (!objPopup) SetNewUI();
  // Returns before the slot is taken, so a failed build leaves the current popup as it was.
  if (!objPopup) return;
  becomeCurrent();
  objPopup->setLast();
  InitUI();
  objPopup->setActive(true);
  engine::input().moved(*objPopup);  // whoever tapped twice has not answered it yet
}

void Popup::setTitle(std::string_view title) { setCardTitle(objPopup.get(), title); }

void Popup::becomeCurrent() {
  Canvas::gI().isPointerClick = false;  // the tap that opened it goes no further
  Popup* const before = std::exchange(Canvas::gI().currentPopup, this);
  // One that stays open is not listed, so closing this popup doesn't close it as well.
  if (before && before != this && !before->staysOpen()) {
    engine::single<Covered>().popups.push_back(before);
    if (staysOpen()) before->interrupted();
  }
  MenuMain::end();
  if (Hud* const hud = engine::singleIfMade<Hud>()) hud->closePanels();
}

void Popup::close() {
  Canvas& canvas = Canvas::gI();
  const bool wasCurrent = isCurrent();
  if (wasCurrent) canvas.currentPopup = nullptr;
  // The tap that closed it goes no further.
  endTap();
  if (objPopup) objPopup->setActive(false);
  if (!wasCurrent) return;
  // The slot is already empty, so a covered popup that runs this close() stops above and doesn't
  // loop again. This popup may be in the list itself, if it was covered and then shown once more.
  for (Popup* each : std::exchange(engine::single<Covered>().popups, {}))
    if (each != this) each->close();
}
