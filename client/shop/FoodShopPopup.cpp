/*
 * Lists the dishes of several shop tabs on one card and buys the one that is tapped. start()
 * gathers the dishes before the dialog is shown, and InitUI fills the list from them. Cells and
 * their buttons hold references into food_, so it may change only when the list is filled again.
 * The kind of sale decides whether a tap asks first or sends a request and closes the card.
 */
#include "client/shop/FoodShopPopup.h"

#include "client/characters/Mirel.h"
#include "client/data/LatePicture.h"
#include "client/data/ResGame.h"
#include "client/data/tables/ShopTable.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/ScreenManager.h"
#include "client/shop/kinds.h"
#include "client/shop/usefulThings.h"
#include "client/texts/shop.h"
#include "client/ui/Showcase.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Window<FoodShopPopup> window("/Popups/FoodShop",
                                          {part("BgStore/Title", &FoodShopPopup::txtTitle),
                                           part("BgStore/BtnBack", &FoodShopPopup::btnBack),
                                           part("BgStore/ScrollView", &FoodShopPopup::content),
                                           part("BgStore/Bot", &FoodShopPopup::objMoney)});

void FoodShopPopup::SetNewUI() {
  if (!build(window)) return;
  btnBack.SetActionOnClick([this] { BtnBack_Click(); });
  objDialog->need<Button>().setOnClick([this] { BtnBack_Click(); });
}

void FoodShopPopup::start(int typeSell, std::vector<int8_t> tabs) {
  // No tabs means no card; the check also guards tabs[0] below.
  if (tabs.empty()) return;
  typeSell_ = typeSell;
  idTab_ = tabs[0];
  food_.clear();
  // Each dish remembers its own tab, since dishes from different tabs stand in one list and a
  // purchase through the store has to name the tab.
  for (const int8_t tab : tabs)
    for (auto& each : thingsOf(tab)) food_.push_back({std::move(each), tab});
  show();
}

void FoodShopPopup::InitUI() {
  // The screen behind is faded out while the card is up.
  ScreenManager::gI().FadeOut();
  txtTitle->setText(toUpper(MyTT::cuahang));
  content->show(
      food_, [](const Dish& dish) { return dish.item->ID; },
      [this](Object& cell, const Dish& dish) { fill(cell, dish); });
  // The list is used again for each card, so it may still be scrolled from the one before.
  content->scrollToRow(0);
}

// Repainted at each update, so a purchase made while the card is open shows in the balances.
void FoodShopPopup::update() { showBalances(*objMoney); }

// A key in the colour of the money that it costs.
static void showKey(const Object& key, const StoreLook& look) {
  const bool isCoins = look.money == Money::Coins, isFree = look.money == Money::None;
  key.need<Picture>().setStyle(isFree ? "button.secondary" : isCoins ? "button.gold" : "button.positive");
  key.find("Text")->need<Label>().setText(look.text);
  const ResGame& shared = ResGame::gI();
  // Cells are used again for other dishes, so the disc is switched both ways: a free dish hides
  // it, and the next one with a price must bring it back.
  key.find("Disc")->setActive(!isFree);
  key.find("Disc/Sign")->need<Picture>().setTexture(isCoins ? shared.texCoin : shared.texGem);
}

void FoodShopPopup::fill(Object& cell, const Dish& dish) {
  const ShopItemInfo& item = *dish.item;
  const StoreLook look = lookOf(item);
  cell.find("Name")->need<Label>().setText(oneLine(item.name));
  cell.find("Icon")->need<LatePicture>().SetImage(look.picture);
  showKey(*cell.find("Price"), look);
  // Refers to the item itself, which the shared pointer in food_ keeps alive. The tap on the cell
  // refers to the dish in the vector.
  cell.find("BtnInfo")->need<Button>().setOnClick([&item] { showDetails(item, item.info); });
  cell.need<Button>().setOnClick([this, &dish] { BuyFoodShop(dish); });
}

void FoodShopPopup::BuyFoodShop(const Dish& dish) {
  // A tap is ignored while a popup is open, so a second purchase can't start over the first one's
  // question.
  if (Canvas::gI().currentPopup) return;
  const ShopItemInfo& item = *dish.item;
  // Here the card stays open behind the question, and more can be bought. The other kind closes it
  // as soon as the request is sent.
  if (typeSell_ == STORE) return startBuySupItem(item.utfBuyItem, item.ID, dish.tab);
  if (typeSell_ != SHOP) return;
  GlobalService::gI().getInfoShopSupItem(usefulKinds::Buy, idTab_, item.ID);
  done();
}

// Whoever sits goes on sitting, and whoever was still on the way stays where he is.
void FoodShopPopup::BtnBack_Click() {
  done();
  // There may be no own character, and then closing the card is all that happens.
  if (Mirel* const own = Mirel::own()) own->turnBack();
}

static const Showcase showcase("FoodShopPopup", [] {
  FoodShopPopup::gI().start(FoodShopPopup::STORE, {1, 2});
});
