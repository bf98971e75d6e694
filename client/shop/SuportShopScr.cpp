/*
 * Runs a shop where things are gathered in a basket and bought with one request. OpenShop sets the
 * shop, the server's blocked items and an empty basket; showStore then opens the shared
 * StoreScreen with this object as its owner. Rows are positions in items_, which openTab refills,
 * so tab_ and items_ change together. The shop's command leads through openBasket to the popup,
 * and from there to buyAll. ordered_ keeps the purse and price of the last order, by which
 * lookWhetherPaid recognises a payment.
 */
#include "client/shop/SuportShopScr.h"

#include <algorithm>
#include <utility>

#include "client/data/GameData.h"
#include "client/data/tables/SuportShopTable.h"
#include "client/net/GlobalService.h"
#include "client/net/Session.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shop/StoreScreen.h"
#include "client/shop/SuportShopPopup.h"
#include "client/shop/usefulThings.h"
#include "client/texts/connection.h"
#include "client/texts/shop.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/KeyBoardPopup.h"
#include "engine/resources/Pictures.h"

using namespace engine;

SuportShopScr::SuportShopScr() { IDscreen = 31; }

// A negative moneyType keeps an item out of the rows and out of the choice made in advance.
static bool isSold(const std::shared_ptr<SuportItem>& item) { return item->moneyType >= 0; }

// --- Coming and going

void SuportShopScr::OpenShop(int8_t idShop, std::vector<BlockItem> blocked) {
  auto shop = GameData::gI().suportShops->getSuportShopInfo(idShop);
  if (!shop || shop->listTab.empty()) return;
  shop_ = std::move(shop);
  blocked_ = std::move(blocked);
  basket_ = {};
  ordered_ = {};
  // A shop that is already current only changes its contents and doesn't take the spot a second
  // time.
  if (!IsCurrent() && !showOnSpot(this)) return;
  const SuportTabItem& tab = shop_->listTab[0];
  const auto first = std::ranges::find_if(tab.listItem, isSold);
  // A blocked item isn't chosen in advance: openBasket would find it in the basket, skip it, and
  // so lose the count that the server gave.
  if (tab.isForceSelect && first != tab.listItem.end() && !isBlocked((*first)->ID))
    basket_.all.push_back({*first});
  showStore();
}

// Unlike OpenShop this resets nothing: basket and blocked items stay, and the tab last open is
// shown again.
void SuportShopScr::takeAgain() {
  if (showOnSpot(this)) showStore(tab_);
}

void SuportShopScr::showStore(size_t tab) {
  constexpr size_t kFirstPicture = 23, kFourth = 3, kPictureOfFourth = 9;
  std::vector<TabRow::Tab> tabs;
  for (size_t i = 0; i < shop_->listTab.size(); ++i) {
    // Each tab loads two pictures, its number followed by 0 and by 1: the first tab 230 and 231,
    // the second 240 and 241, but the fourth 90 and 91 instead of 260 and 261.
    const std::string path = "NewUI/VX2/image/MenuLog/icn_Tab_" +
                             std::to_string(i == kFourth ? kPictureOfFourth : kFirstPicture + i);
    tabs.push_back({"", loadSprite(path + "0"), loadSprite(path + "1")});
  }
  StoreScreen& store = StoreScreen::gI();
  store.open(*this, MyTT::cuahang, tabs, tab, "/StoreItem");
  store.showCommand(shop_->nameButton, [this] { openBasket(); });
}

// --- Choosing

const SuportTabItem& SuportShopScr::tab() const { return shop_->listTab.at(tab_); }

bool SuportShopScr::isBlocked(int16_t id) const {
  return std::ranges::count(blocked_, id, &BlockItem::id) > 0;
}

int SuportShopScr::openTab(size_t tab) {
  tab_ = tab;
  items_.clear();
  // Unsold items are left out, so a row isn't a position in listItem. The basket is not touched,
  // and choices made on other tabs stay.
  std::ranges::copy_if(this->tab().listItem, std::back_inserter(items_), isSold);
  return int(items_.size());
}

size_t SuportShopScr::id(int row) const { return size_t(items_.at(size_t(row))->ID); }

StoreLook SuportShopScr::look(int row) const {
  const SuportItem& item = *items_.at(size_t(row));
  StoreLook look = lookOf(item);
  look.isLocked = isBlocked(item.ID);
  if (look.isLocked) look.cost({});  // it comes along
  look.isSelected = !look.isLocked && basket_.count(item.ID) > 0;
  return look;
}

bool SuportShopScr::hasChosen() const { return basket_.isChosen(); }

bool SuportShopScr::use(int row) {
  const auto item = items_.at(size_t(row));
  if (isBlocked(item->ID)) return false;
  // Noted before anything is removed, so that using a chosen row again just takes it out. Without
  // multi-select the other rows of this tab leave the basket too.
  const bool wasChosen = basket_.count(item->ID) > 0;
  if (!tab().isMultiSelect)
    for (const auto& each : items_) basket_.remove(each->ID);
  basket_.remove(item->ID);
  if (!wasChosen) {
    basket_.all.push_back({item});
    if (item->isMultiBuy)
      KeyBoardPopup::gI().start(item->name, lookOf(*item).picture, 1, [this, id = item->ID](int count) {
        constexpr int kMost = 9999;
        // The entry is looked up again by id, as it may have left the basket before the number is
        // entered. 0 becomes 1, and 12000 becomes 9999.
        if (Basket::Entry* const entry = basket_.find(id)) entry->count = std::clamp(count, 1, kMost);
        StoreScreen::gI().refresh();
      });
  }
  StoreScreen::gI().refresh();
  return false;
}

void SuportShopScr::showDetails(int row) {
  const SuportItem& item = *items_.at(size_t(row));
  InfoItemPopup::gI().startSuportItemInfo(item.name, item.timeUse, lookOf(item).picture, item.money,
                                          item.SaleOffMoney);
}

// --- Buying

void SuportShopScr::openBasket() {
  lookWhetherPaid();
  // What has been ordered just now may be paid already.
  if (!basket_.isChosen() || Session::Game().orders.areUnderWay()) return;
  // What is in the basket already isn't added twice, so the popup can be opened again without
  // doubling these.
  for (const BlockItem& each : blocked_)
    if (auto item = GameData::gI().suportShops->findSuportItem(each.id); item && basket_.count(each.id) == 0)
      basket_.all.push_back({std::move(item), each.count, true});
  SuportShopPopup::gI().start(
      basket_, [] { StoreScreen::gI().refresh(); }, [this] { buyAll(); });
}

void SuportShopScr::buyAll() {
  // The request writes the number of entries as one byte, and 127 is the most that a signed one
  // holds.
  constexpr size_t kMostAtOnce = 127;
  lookWhetherPaid();
  if (!basket_.isChosen()) return;  // the last order was paid while the basket was open
  if (basket_.all.size() > kMostAtOnce) return InfoPopup::gI().startOK(MyTT::yeucauthatbai);
  std::vector<GlobalService::Count> list;
  for (const Basket::Entry& each : basket_.all) list.push_back({each.item->ID, each.count});
  // Handed both to the request and to ordered_, for either may notice the payment. It has its own
  // copy of the list, so things with other ids chosen since then stay in the basket.
  const auto paid = [this, list] {
    ordered_.paid = {};
    for (const auto& each : list) basket_.remove(int16_t(each.id));
    if (IsCurrent()) StoreScreen::gI().refresh();
  };
  // The purse has to be noted before the request goes out, or the difference would miss what this
  // order costs.
  ordered_ = {Canvas::gI().purse, basket_.total(), paid};
  const TouchCheck touch;
  GlobalService::gI().buySuportItem(list, shop_->ID, paid);  // the server may refuse
}

// Some servers take the money long after they have answered. Then it is known by the sum.
void SuportShopScr::lookWhetherPaid() {
  const auto& [before, price, paid] = ordered_;
  const Purse& now = Canvas::gI().purse;
  // money2 and money3 count together as gems. Had one 500 coins and now has 300, an order of 200
  // coins and no gems is paid. An order that costs nothing never counts as paid here.
  const int64_t coins = int64_t(before.money1) - now.money1,
                gems = int64_t(before.money2) - now.money2 + before.money3 - now.money3;
  const bool isPaid = coins == price.coins && gems == price.gems && coins + gems > 0;
  // The function is moved out before it runs, because it clears ordered_.paid itself and would
  // otherwise destroy itself while running.
  if (paid && isPaid) std::exchange(ordered_.paid, {})();
}

void SuportShopScr::update() {
  SpotScreen::update();
  lookWhetherPaid();
}

static const Showcase showcase("SuportShopScr", [] {
  SuportShopScr& shop = SuportShopScr::gI();
  shop.OpenShop(1, {{13, 2}});
  if (shop.IsCurrent()) StoreScreen::gI().SetTabSelect(1);
});
