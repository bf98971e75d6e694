/*
 * Lists the basket's entries with their total, and lets the player take things out, accept or go
 * back. start() keeps a pointer to the caller's basket and two callbacks, and setInfo() fills
 * everything from that basket, again after each removal. The basket isn't copied, so it must
 * outlive the open popup.
 */
#include "client/shop/SuportShopPopup.h"

#include "client/base/amounts.h"
#include "client/data/LatePicture.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/SuportShopTable.h"
#include "client/shop/Basket.h"
#include "client/shop/usefulThings.h"
#include "client/texts/buttons.h"
#include "client/texts/captions.h"
#include "client/texts/times.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Window<SuportShopPopup> window("/Popups/SupportPopup",
                                            {part("Bg/ScrollView", &SuportShopPopup::content),
                                             part("Bg/Control/Title", &SuportShopPopup::txtTitle),
                                             part("Bg/Control/Gem/Bg/Text", &SuportShopPopup::txtGem),
                                             part("Bg/Control/Coin/Bg/Text", &SuportShopPopup::txtCoin),
                                             part("Bg/Bot/BtnLeft", &SuportShopPopup::btnLeft),
                                             part("Bg/Bot/BtnRight", &SuportShopPopup::btnRight)});

void SuportShopPopup::SetNewUI() {
  if (!build(window)) return;
  // Going back calls neither callback, and things already taken out stay out.
  btnLeft.SetActionOnClick([this] { close(); });
  btnRight.SetActionOnClick([this] {
    // Closed first, so that a popup opened by accepted_() isn't affected by this closing.
    close();
    accepted_();
  });
}

void SuportShopPopup::start(Basket& basket, std::function<void()> changed, std::function<void()> accepted) {
  basket_ = &basket;
  changed_ = std::move(changed);
  accepted_ = std::move(accepted);
  show();
  // Without its template the popup has no labels to fill, but the callbacks are set all the same.
  if (!objPopup) return;
  txtTitle->setText(toUpper(MyTT::tongSo));
  btnLeft.SetText(MyTT::trove);
  btnRight.SetText(MyTT::chapnhan);
  setInfo();
}

void SuportShopPopup::setInfo() {
  const auto [coins, gems] = basket_->total();
  txtCoin->setText(amountInFull(coins));
  txtGem->setText(amountInFull(gems));
  content->show(
      basket_->all, [](const Basket::Entry& each) { return each.item->ID; },
      [this](Object& cell, const Basket::Entry& each) { fill(cell, each); });
}

void SuportShopPopup::fill(Object& cell, const Basket::Entry& entry) {
  const SuportItem& item = *entry.item;
  cell.find("Icon")->need<LatePicture>().SetImage(
      [id = item.IDimage] { return IconTables::getTexturePar(id); });
  // Three of a thing that can be bought several times show "x3" without a sign. A single one shows
  // its price, and a blocked one "0" with the sign of its money.
  if (item.isMultiBuy && entry.count > 1)
    showPrice(*cell.find("Price"), "x" + std::to_string(entry.count), Money::None);
  else  // what comes along costs nothing
    showPrice(*cell.find("Price"), entry.isBlocked ? "0" : lookOf(item).text, item.cost().money);
  cell.find("Lock")->setActive(entry.isBlocked);
  Object& remove = *cell.find("BtnRemove");
  // What is blocked can't be taken out by itself.
  remove.setActive(!entry.isBlocked);
  // The id is captured, not the entry, which may be gone or moved after a removal.
  remove.need<Button>().setOnClick([this, id = item.ID] { RemoveItem(id); });
}

void SuportShopPopup::RemoveItem(int16_t id) {
  basket_->remove(id);
  // The caller hears of it after the basket has changed, and before the popup is filled anew or,
  // with nothing chosen any more, closed.
  changed_();
  basket_->isChosen() ? setInfo() : close();
}
