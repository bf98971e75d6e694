/*
 * Binds the race store's window to fields of this screen and of StoreScreen, and adds one button
 * that asks GameScr to join "racing".
 */
#include "client/shop/RaceStoreScreen.h"

#include "client/shell/Main.h"
#include "client/texts/racing.h"
#include "client/world/GameScr.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Window<RaceStoreScreen> window(
    "/Scrs/RaceStoreScr",
    {part("BtnBack", &RaceStoreScreen::btnBack), part("BtnCommand", &RaceStoreScreen::btnCommand),
     part("HideMirel/BtnHideMirel", &RaceStoreScreen::btnFindRoom),
     part("MenuChucNang/BgStore/TextTitle", &RaceStoreScreen::txtTitle),
     part("MenuChucNang/BgStore/ScrollViewTab", &RaceStoreScreen::tabContent),
     part("MenuChucNang/BgStore/Bot", &RaceStoreScreen::objMoney)});

Object* RaceStoreScreen::make() {
  Object* const made = window.make(*this, Main::gI().panelDialog.get());
  // The button's words and action are set here, once the window is made, and need nothing of what
  // the store sells.
  btnFindRoom.SetText("🏁 " + MyTT::toTheRaces);
  btnFindRoom.SetActionOnClick([] { GameScr::gI().doJoin("racing"); });
  return made;
}
