/*
 * Sells the goods that ItemKitDiag holds, either on the spot where the player stands or in a
 * borrowed shop room with a figure to look at. Both screens share that one ItemKitDiag, so show()
 * keeps a copy of its tab list and takeAgain() puts the copy back before showing anew. Taps on the
 * way back reach goBack() through the callback given to start(). On the spot that leads straight
 * to the last screen. In the room it only asks to leave, and exit() goes once the server agrees.
 */
#include "client/shop/ShopToolKit.h"

#include "client/characters/Mirel.h"
#include "client/net/GlobalLogicHandler.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shop/ItemKitDiag.h"
#include "client/shop/StoreScreen.h"
#include "client/shop/enterShop.h"
#include "client/shop/shopRoom.h"
#include "client/town/kinds.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/Figure.h"
#include "client/world/Portals.h"

using namespace engine;

// --- Where the player stands

ShopToolKit::ShopToolKit() { IDscreen = 22; }

void ShopToolKit::show() {
  ItemKitDiag& goods = ItemKitDiag::gI();
  const bool isAgain = IsCurrent(), isOpen = isAgain && borrowed.isAny();
  // The goods are checked first, so that an empty shop never takes the spot. If the shop is open
  // already, showOnSpot() is skipped: the figure and what was borrowed stay, and only the goods
  // start anew.
  if (!goods.hasAny() || (!isOpen && !showOnSpot(&goods))) return;
  tabs_ = goods.listIDTabSell;
  goods.start(
      isAgain, [this] { goBack(); }, [this] { accepted(); });
}

// Another shop may have had its own goods there.
void ShopToolKit::takeAgain() {
  ItemKitDiag::gI().listIDTabSell = tabs_;
  show();
}

void ShopToolKit::accepted() const {
  if (idShop == kTownHouses) ParkService::gI().muaNhaPho(townHouseKinds::Visit, slot);
}

// --- On the stage

static void leave() { ShopHouseItemKit::gI().exit(); }
static bool isLeaving() { return ShopHouseItemKit::gI().isLeaving(); }
static const GlobalLogicHandler::GoesOn ways{{Canvas::PARK_TYPE, leave, isLeaving},
                                             {Canvas::HOUSE_TYPE, leave, isLeaving}};

static const Portals portals{{"shopCustom", [] { enterShop([] { ShopHouseItemKit::gI().show(); }); }}};

ShopHouseItemKit::ShopHouseItemKit() { IDscreen = 23; }
ShopHouseItemKit::~ShopHouseItemKit() = default;

void ShopHouseItemKit::show() {
  // Read before MyScreen::show(), which may change the answer.
  const bool isAgain = IsCurrent();
  wayBack_.remember();
  MyScreen::show();
  borrowShopRoom(borrowed, 0);
  // This also covers ways out that don't pass through doBack(). After doBack() the figure is gone
  // already, and a second reset does nothing.
  borrowed.onReturn([this] {
    defaultMirel_.reset();
    ItemKitDiag::gI().close();
  });
  if (Mirel::own()) defaultMirel_ = standOnStage(Figure::copyOf(*Mirel::own()));
  MsgPopup::gI().end();
  sell(isAgain);
}

void ShopHouseItemKit::sell(bool isAgain) {
  ItemKitDiag& goods = ItemKitDiag::gI();
  // Without goods there is nothing to stay for, so the way out is asked for at once.
  if (!goods.hasAny()) return doBack();
  tabs_ = goods.listIDTabSell;
  goods.start(isAgain, [this] { goBack(); });
}

bool ShopHouseItemKit::goesOn() {
  const bool isOpen = IsCurrent() && StoreScreen::gI().isOf(ItemKitDiag::gI());
  // The room and the figure stay as they are. If the new goods are empty, sell() asks to leave,
  // and the answer here is still yes.
  if (isOpen) sell(true);
  return isOpen;
}

void ShopHouseItemKit::takeAgain() {
  ItemKitDiag::gI().listIDTabSell = tabs_;
  show();
}

bool ShopHouseItemKit::goBack() {
  const TouchCheck touch;
  doBack();
  return true;
}

// The figure and the goods go at once, but the screen itself waits for exit().
void ShopHouseItemKit::doBack() {
  defaultMirel_.reset();
  ItemKitDiag::gI().close();
  wayBack_.ask();
}

void ShopHouseItemKit::exit() { wayBack_.go(); }

void ShopHouseItemKit::update() {
  MyScreen::update();
  if (defaultMirel_) defaultMirel_->update();
  wayBack_.update();
}

void ShopHouseItemKit::updateKey() {
  if (defaultMirel_) defaultMirel_->updateKey();
}

static const Showcase showcase("ShopToolKit", [] {
  ItemKitDiag::gI().listIDTabSell = {5, 3};
  // The tabs must be set before this, since show() copies and opens them, and row 1 can be tapped
  // only after it.
  ShopToolKit::gI().show();
  StoreScreen::gI().Click(1);
});
