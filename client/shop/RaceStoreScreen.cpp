#include "client/shop/RaceStoreScreen.h"

#include "client/shell/Main.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Window<RaceStoreScreen> window(
    "/Scrs/RaceStoreScr",
    {part("BtnBack", &RaceStoreScreen::btnBack), part("BtnCommand", &RaceStoreScreen::btnCommand),
     part("HideMirel", &RaceStoreScreen::objHideMirel),
     part("MenuChucNang/BgStore/ScrollViewTab", &RaceStoreScreen::tabContent),
     part("MenuChucNang/BgStore/Bot", &RaceStoreScreen::objMoney)});

// The way to the races shows as soon as there are some.
Object* RaceStoreScreen::make() {
  Object* const made = window.make(*this, Main::gI().panelDialog.get());
  if (made) objHideMirel->setActive(false);
  return made;
}
