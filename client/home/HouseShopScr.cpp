/*
 * Sells what can be put into the home that is open, with one set of tabs for the rooms and another
 * for the yard. startHouse sorts the goods into storeList_, one list for each tab, and the list,
 * the details and the purchase all find an entry by tab_ and row. Choosing an entry either asks
 * for food or starts a preview in the home; agree then asks the player and sends the request. The
 * price of a plot and the space left come from outside, and both can change while the shop is
 * open.
 */
#include "client/home/HouseShopScr.h"

#include "client/data/GameData.h"
#include "client/data/tables/HouseItemTable.h"
#include "client/farm/animalFood.h"
#include "client/home/FarmService.h"
#include "client/home/HouseScr.h"
#include "client/home/homeGoods.h"
#include "client/media/GGAnalyticsManager.h"
#include "client/net/TouchCheck.h"
#include "client/shop/StoreScreen.h"
#include "client/texts/home.h"
#include "client/texts/shop.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/ui/Label.h"

using Info = HouseItemInfo;

// --- The goods

void HouseShopScr::startHouse() {
  GGAnalyticsManager::LogScreen("HOUSESHOP SCREEN");
  // Must be emptied first: resize keeps what is there, and the goods would be listed twice at the
  // second opening.
  storeList_.clear();
  std::vector<TabRow::Tab> tabs;
  const bool isInside = HouseScr::gI().isInside();
  isInside ? addInside() : addOutside();
  // A tab appears for each list, even an empty one. The yard's pictures run from icn_TabOut_0 to
  // icn_TabOut_2.
  for (size_t i = 0; i < storeList_.size(); ++i)
    tabs.push_back(pictureOf((isInside ? "icn_Tab_" : "icn_TabOut_") + std::to_string(i)));
  askSpace();
  open(MyTT::cuahang, tabs);
}

static bool isSold(const Info& item) { return item.cost().money != Money::None; }

// Coverings are the last two tabs: visitors can't paint.
void HouseShopScr::addInside() {
  const int last = HouseScr::gI().isOwner() ? Info::GACH : Info::NHA_BEP;
  // Tabs are counted from 1 and lists from 0, so tab 3 goes into storeList_[2], and the number of
  // the last tab is also the number of lists.
  storeList_.resize(size_t(last));
  for (const auto& item : GameData::gI().houseItems->houseItemList)
    if (isSold(*item) && item->tab >= Info::GHE && item->tab <= last)
      storeList_[size_t(item->tab - 1)].push_back(item);
}

static std::shared_ptr<const Info> plotFor(Price price) {
  // The catalogue has no entry for a plot, so one is made here, with PLOT in place of the id.
  Info plot;
  plot.IDInfo = HouseItem::PLOT;
  plot.KindInOut = Info::KIND_OUTSIDE;
  plot.name = MyTT::odat;
  // A passing HouseItem is made only to learn the icon.
  plot.IDIcon = HouseItem(-1, HouseItem::PLOT, Info::KIND_OUTSIDE).IDIcon;
  (price.money == Money::Gems ? plot.price2 : plot.price) = price.amount;
  return std::make_shared<const Info>(std::move(plot));
}

// Plots, stables and food are the owner's affair.
void HouseShopScr::addOutside() {
  enum { Things, Stables, Food, Count };
  const HouseItemTable& table = *GameData::gI().houseItems;
  const bool isOwner = HouseScr::gI().isOwner();
  storeList_.resize(Count);
  // The plot goes in first, because onPlotPrice looks for it at the first place of the first list.
  if (isOwner) storeList_[Things].push_back(plotFor(priceCellFarm));
  for (const auto& item : table.houseItemListOutSide) {
    if (!isSold(*item)) continue;
    if (item->tab == Info::GHE) storeList_[Things].push_back(item);
    if (item->tab == Info::STABLE && isOwner) storeList_[Stables].push_back(item);
  }
  if (isOwner)
    for (const auto& food : table.listStableFoodInfo)
      if (food->moneyType >= 0) storeList_[Food].push_back(food);
}

int HouseShopScr::openTab(size_t tab) {
  // Set before showSpace, which chooses its numbers by the tab.
  tab_ = tab;
  showSpace();
  return int(storeList_.at(tab).size());
}

StoreLook HouseShopScr::look(int row) const { return lookOf(*storeList_.at(tab_).at(size_t(row))); }
void HouseShopScr::showDetails(int row) { ::showDetails(*storeList_.at(tab_).at(size_t(row))); }

void HouseShopScr::onPlotPrice(Price price) {
  // Kept even when the shop is closed; the next startHouse uses it.
  priceCellFarm = price;
  // Inside, or for a visitor, the first entry is something else, and the first list may be empty,
  // so each level is tested before the id.
  const bool showsPlot = IsCurrent() && !storeList_.empty() && !storeList_[0].empty() &&
                         storeList_[0][0]->IDInfo == HouseItem::PLOT;
  if (!showsPlot) return;
  // The entry is replaced and not changed: it is constant, and chosen_ may still share the old one
  // with its old price.
  storeList_[0][0] = plotFor(price);
  StoreScreen::gI().refresh();
}

// --- The room that is left

void HouseShopScr::askSpace() {
  FarmService& service = FarmService::gI();
  HouseScr::gI().isInside() ? service.requestStoreInfoSpaceInSide() : service.requestStoreInfoSpaceOutSide();
}

void HouseShopScr::showSpace() {
  const auto& text = StoreScreen::gI().objSpace;
  if (!text) return;
  // The numbers 1 and 2 are those of Stables and Food in addOutside and must change together with
  // them. Inside, the same numbers mean ordinary tabs.
  const bool isStables = !HouseScr::gI().isInside() && tab_ == 1,
             isFood = !HouseScr::gI().isInside() && tab_ == 2;
  const int used = isStables ? space.usedSpaceStable : space.usedSpace,
            most = isStables ? space.subSpaceStable : space.subSpace;
  const std::string number = std::to_string(used);
  auto& label = text->need<engine::Label>();
  label.setRich(true);
  // With 12 used of 10, the 12 is red; 10 of 10 stays plain.
  label.setText((used > most ? "<color=red>" + number + "</color>" : number) + "/" + std::to_string(most));
  text->setActive(most > 0 && !isFood);
}

void HouseShopScr::update() {
  HomeShop::update();
  // Repeated in each step, so new numbers show without the tab being opened again.
  showSpace();
}

// --- Buying

void HouseShopScr::use(int row) {
  // Shares the entry, so agree still has it when storeList_ is filled anew.
  chosen_ = storeList_.at(tab_).at(size_t(row));
  if (isLocked(*chosen_)) {
    tellLevel(animalsOf(*chosen_)->lvUnlock);
  } else if (chosen_->tab == Info::STABLE_FOOD) {
    askForFood(*chosen_);
  } else {
    // The ID -1 marks a thing that is not yet one of the home's items.
    place(std::make_unique<HouseItem>(-1, chosen_->IDInfo, chosen_->KindInOut));
  }
}

static void request(const Info& info, Cell cell, int direction, int room) {
  FarmService& service = FarmService::gI();
  // Plots come first, then coverings, which need a room instead of a cell. For the rest the owner
  // buys, while a visitor makes a gift of it.
  if (info.IDInfo == HouseItem::PLOT) return service.buyCellFarm(cell.x, cell.y, direction);
  if (info.tab == Info::TUONG || info.tab == Info::GACH) return service.buyWallFloor(info.IDInfo, room);
  if (HouseScr::gI().isOwner())
    return service.buyItem(info.IDInfo, cell.x, cell.y, direction, info.KindInOut);
  service.giftItem(info.IDInfo, cell.x, cell.y, direction, info.KindInOut);
}

void HouseShopScr::agree(const HouseItem& item) {
  const HouseScr& home = HouseScr::gI();
  // The cell, direction and room are copied when the question is asked, so the answer buys exactly
  // what was shown then.
  InfoPopup::gI().ask(questionToBuy(*chosen_, home.isOwner() ? "" : home.nameOwer),
                      [this, info = chosen_, cell = Cell{item.x, item.y}, direction = item.direction,
                       room = item.curRoomSelect()] {
                        const TouchCheck touch;
                        request(*info, cell, direction, room);
                        const std::string label =
                            info->IDInfo == HouseItem::PLOT ? "O_DAT" : std::to_string(info->IDInfo);
                        GGAnalyticsManager::LogEvent(GGAnalyticsManager::CATA_SHOP_HOUSE_ITEM,
                                                     GGAnalyticsManager::ACTION_BUY, label, info->IDInfo);
                        browse();
                      });
}

static const Showcase showcase("HouseShopScr", [] { HouseShopScr::gI().startHouse(); });
