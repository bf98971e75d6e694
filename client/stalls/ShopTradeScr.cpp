/*
 * Runs the stall screen in three modes: setting up the own stall, standing at it while it is open,
 * and viewing somebody else's. Replies of the server come in through the public methods, which
 * change the lists, switch the mode through open() and repaint. The grid draws from one of two
 * lists, chosen by the mode: the goods on the own stall, or a list that holds the sellable things
 * during set-up and the seller's goods while viewing. Leaving the screen moves the mode to left_,
 * from which takeAgain() restores it.
 */
#include "client/stalls/ShopTradeScr.h"

#include <algorithm>

#include "client/base/amounts.h"
#include "client/characters/Mirel.h"
#include "client/characters/whenThere.h"
#include "client/data/GameData.h"
#include "client/data/LatePicture.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/home/HouseScr.h"
#include "client/net/Answer.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/shop/ShopGoods.h"
#include "client/shop/StoreKinds.h"
#include "client/shop/StoreScreen.h"
#include "client/stalls/ShopTradePopup.h"
#include "client/stalls/StallPricePopup.h"
#include "client/stalls/kinds.h"
#include "client/texts/answers.h"
#include "client/texts/buttons.h"
#include "client/texts/buying.h"
#include "client/texts/shop.h"
#include "client/texts/stalls.h"
#include "client/ui/Showcase.h"
#include "client/ui/display/Hud.h"
#include "client/ui/parts/showList.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/world/Load.h"
#include "client/world/borrow.h"
#include "engine/core/Loop.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Window<ShopTradeScr> window("/Scrs/ShopTradeScr",
                                         {part("Bg/BgStoreTrade", &ShopTradeScr::objStoreTrade),
                                          part("Bg/BgStoreTrade/ScrollViewTab", &ShopTradeScr::listTrade),
                                          part("Bg/BgStoreTrade/ChatSell", &ShopTradeScr::inputCallSell),
                                          part("Bg/BgStoreTrade/BtnRao", &ShopTradeScr::btnRao),
                                          part("Bg/BgStoreTrade/BtnSetShop", &ShopTradeScr::btnSetShop),
                                          part("Bg/Open", &ShopTradeScr::objOpen),
                                          part("Bg/Open/BtnBack", &ShopTradeScr::btnBack),
                                          part("Bg/Open/BtnShopTrade", &ShopTradeScr::btnShopTrade),
                                          part("Bg/Open/BtnChat", &ShopTradeScr::btnChat),
                                          part("Bg/Open/BtnMess", &ShopTradeScr::btnMess)});

// The goods that can be sold, and what lies on the stall already.
static const Hud::Buttons button{{MyScreen::BT_SHOPTRADE,
                                  [] {
                                    // The order matters: the reply to the first request clears the
                                    // own stall's list when no mode is set, and the reply to the
                                    // second fills it again.
                                    GlobalService::gI().sendShopTrade();
                                    if (Mirel::own()) GlobalService::gI().sendShopTrade(Mirel::own()->ID);
                                  },
                                  [] { return !HouseScr::gI().IsCurrent(); }}};

ShopTradeScr::ShopTradeScr() {
  showsBubbles = true;
  SetNewUI();
}

void ShopTradeScr::SetNewUI() {
  objScreen = window.make(*this, Main::gI().panelGeneral.get());
  if (!objScreen) return;
  btnRao.SetActionOnClick([this] { setCallSell(); });
  btnSetShop.SetActionOnClick([this] { sendActive(); });
  btnBack.SetActionOnClick([this] { goBack(); });
  btnShopTrade.SetActionOnClick([this] { showGoods(); });
  btnChat.SetActionOnClick([this] { doPerformButton(BT_CHAT); });
  btnMess.SetActionOnClick([this] { doPerformButton(BT_MSG); });
  inputCallSell->setOnEnd([this](bool submitted) {
    if (submitted) setCallSell();
  });
}

// --- Coming and going

bool ShopTradeScr::open(Mode mode) {
  // On false nothing has been changed yet: setListItemSell() then skips its painting, and
  // ActiveShop() closes the stall again.
  if (!rememberLast()) return false;
  mode_ = mode;
  // Going from set-up to the open stall keeps the screen, so what is to be undone on leaving is
  // registered only once.
  if (!IsCurrent() || !borrowed.isAny()) {
    showNoResetMirel();
    borrowed.onReturn([this] {
      StoreScreen::closeOf(*this);
      ShopTradePopup::gI().turnOnShopTradeOther(true);
      ShopTradePopup::gI().isClick = true;
      left_ = std::exchange(mode_, Mode::None);
      others_.giveBack();
    });
  }
  if (mode != Mode::SetUp) {
    others_.giveBack();
  } else if (!others_.isAny()) {  // between the windows one would see halves of them
    hideOthers(others_);
    hideThings(others_);
  }
  ShopTradePopup::gI().turnOnShopTradeOther(mode == Mode::Open);
  ShopTradePopup::gI().isClick = mode != Mode::Open;
  objStoreTrade->setActive(mode == Mode::SetUp);
  objOpen->setActive(mode == Mode::Open);
  if (mode == Mode::Open)
    StoreScreen::gI().close();
  else
    showGoods();
  return true;
}

// The goods are those of before. Meanwhile the stall may have closed.
void ShopTradeScr::takeAgain() {
  // A stall counts as open while its seller has a sign, so the sign decides whether there is
  // something to return to. One being set up has no sign yet and is exempt.
  const int32_t seller = left_ == Mode::Viewing ? userIdShop_ : Mirel::own() ? Mirel::own()->ID : 0;
  if (left_ != Mode::SetUp && !ShopTradePopup::gI().isOpen(seller)) return backToLast();
  open(left_);
}

// One can only leave the open stall by closing it.
bool ShopTradeScr::goBack() {
  // With the own stall open, the first step back closes only the grid; the next asks the server to
  // close the stall, and the screen is left when ActiveShop() gets the answer.
  if (MyScreen::goBack()) return true;
  if (mode_ != Mode::Open)
    backToLast();
  else if (StoreScreen::gI().isOf(*this))
    StoreScreen::gI().close();
  else
    sendActive();
  return true;
}

// --- The own stall

void ShopTradeScr::setListItemSell(Items items) {
  // During set-up the list stays, because removeItemShopTrade() asks for the sellable things anew
  // without asking for the stall.
  if (mode_ == Mode::None) listItemShopTrade_.clear();  // they come next
  listItemSell_ = std::move(items);
  title_ = MyTT::containSell;
  if (open(Mode::SetUp)) paintOwnStall();
}

void ShopTradeScr::paintOwnStall() {
  objStoreTrade->find("TextTitle")->need<Label>().setText(toUpper(MyTT::addSell));
  btnSetShop.SetText(MyTT::openStall);
  btnRao.SetText(MyTT::callOut);
  inputCallSell->setPlaceholder(MyTT::callSell);
  const auto fill = [this](Object& cell, const ItemShopSell& item) {
    cell.find("Icon")->need<LatePicture>().SetImage(StoreKinds::lookOf(item.entry()).picture);
    cell.find("NumItem")->need<Label>().setText("x" + std::to_string(item.numberItem));
    showPrice(*cell.find("Price"), convertMoneyShop(item.total()), item.price().money);
    MyButton cancel(cell.find("BtnMua"));
    cancel.SetText(MyTT::huybo);
    cancel.SetActionOnClick([this, item] { takeBack(item); });
  };
  showList(*listTrade, listItemShopTrade_, &ItemShopSell::indexItemStore, fill, MyTT::nothingOnStall);
}

void ShopTradeScr::setCallSell() { GlobalService::gI().sendShopTrade(inputCallSell->text()); }

void ShopTradeScr::addListShopTrade(ItemShopSell item, int32_t fee) {
  const auto same = [&](const ItemShopSell& each) {
    return each.idItem == item.idItem && each.typeItem == item.typeItem;
  };
  if (const auto sellable = std::ranges::find_if(listItemSell_, same); sellable != listItemSell_.end()) {
    // The reply may come without the currencies, so those of the sellable thing are used; the fee
    // below is charged by them.
    item.typeMoneySell = sellable->typeMoneySell;
    item.typeMoneyFee = sellable->typeMoneyFee;
    // Offering 10 of 30 leaves 20 to sell; at 0 the entry goes.
    addWithin(sellable->numberItem, -int64_t(item.numberItem));
    if (sellable->numberItem <= 0) listItemSell_.erase(sellable);
  }
  Purse& purse = Canvas::gI().purse;
  if (item.typeMoneyFee == ItemShopSell::XU) {
    addWithin(purse.money1, -int64_t(fee));
  } else {
    // Locked money pays first and money2 the rest: with a fee of 50 and 30 in money3, locked is 30
    // and money2 changes by 30 - 50 = -20. For other currencies locked is 0 and money2 bears it
    // all.
    const int32_t locked = item.typeMoneyFee == ItemShopSell::LUONG_KHOA ? std::min(fee, purse.money3) : 0;
    addWithin(purse.money3, -int64_t(locked));
    addWithin(purse.money2, int64_t(locked) - fee);
  }
  listItemShopTrade_.push_back(std::move(item));
  if (mode_ == Mode::SetUp) showGoods();
  paintOwnStall();
}

void ShopTradeScr::takeBack(const ItemShopSell& item) const {
  GlobalService::gI().sendShopTrade(stallKinds::TakeBack, item, 0);
}

// The index is the item's slot on the stall, not its place in the list.
void ShopTradeScr::removeItemShopTrade(int index) {
  std::erase_if(listItemShopTrade_, [=](const ItemShopSell& each) { return each.indexItemStore == index; });
  paintOwnStall();
  if (mode_ == Mode::SetUp) GlobalService::gI().sendShopTrade();  // where it can be sold again
  if (mode_ == Mode::Open) showGoods();
}

// One request both opens and closes, so a second tap before the answer would undo the first. Hence
// the pause: after a tap at 20 s, one at 24 s is still dropped, as 4 <= 4. ActiveShop() resets the
// time when the answer for the own stall comes.
void ShopTradeScr::sendActive() {
  constexpr double kBetween = 4;
  const double now = loop().seconds();
  if (now - timeSetShopTrade_ <= kBetween) return;
  timeSetShopTrade_ = now;
  // The request to open carries no text, so what stands in the field is sent ahead of it.
  if (mode_ == Mode::SetUp && !inputCallSell->text().empty()) setCallSell();
  GlobalService::gI().activeShopTrade();
}

// The sign is dealt with first, whoever the seller is. Then a closed stall that is being viewed is
// left, and only news of the own character goes on to switch modes.
void ShopTradeScr::ActiveShop(int32_t userId, bool isActive, const std::string& callSell,
                              const std::string& info) {
  ShopTradePopup& signs = ShopTradePopup::gI();
  if (isActive)
    signs.setShopTradeOther(callSell, userId);
  else  // behind the sign, which may still wait for its seller
    whenThere(userId, [&signs](Mirel& seller) { signs.deleteShopTradeOther(seller.ID); });
  if (!isActive && mode_ == Mode::Viewing && userId == userIdShop_) {
    backToLast();
    return InfoPopup::gI().startOK(info.empty() ? MyTT::stallIsClosed : info);
  }
  if (!Mirel::own() || Mirel::own()->ID != userId) return;
  timeSetShopTrade_ = -100;
  if (isActive) {
    title_ = MyTT::cuahang;
    // He has gone back: it closes again, unless leaving the place sees to that.
    if (Answer::isRecalled() || !open(Mode::Open))
      return Answer::place() ? GlobalService::gI().activeShopTrade() : void();
  } else if (mode_ == Mode::Open) {
    backToLast();
  }
  InfoPopup::gI().startOK(info);
}

void ShopTradeScr::sellerGone(int32_t userId) {
  if (mode_ == Mode::Viewing && userId == userIdShop_) backToLast();
}

// --- Whose it ever is

void ShopTradeScr::getInfoShopSell(int32_t userId, Items items, const std::string& callSell) {
  // The own goods only fill the panel and switch no mode; setListItemSell() opens the set-up.
  if (Mirel::own() && Mirel::own()->ID == userId) {
    listItemShopTrade_ = std::move(items);
    inputCallSell->setText(callSell);
    return paintOwnStall();
  }
  const Mirel* const seller = Load::gI().getMirel(userId);
  // A stall whose seller is not found here is ignored, and so is any while the own one is open, as
  // viewing would replace that mode.
  if (!seller || mode_ == Mode::Open) return;
  userIdShop_ = userId;
  title_ = seller->name;
  listItemSell_ = std::move(items);
  open(Mode::Viewing);
}

// Removes a sold entry, but only when id, type and slot all match and the count covers the whole
// of it. One purchase may be reported both by the server's message and by the callback in buy();
// the second then finds nothing to remove.
void ShopTradeScr::takeOut(int idItem, int typeItem, int32_t count, int index) {
  Items& all = goods();
  const auto slot = std::ranges::find_if(all, [=](const ItemShopSell& each) {
    return each.idItem == idItem && each.typeItem == typeItem && each.indexItemStore == index;
  });
  if (slot == all.end() || count < slot->numberItem) return;
  all.erase(slot);
  if (StoreScreen::gI().isOf(*this)) showGoods();
}

void ShopTradeScr::updateShopSeller(int idItem, int typeItem, int32_t count, int index,
                                    const std::string& text) {
  takeOut(idItem, typeItem, count, index);
  // Each buyer of several is read.
  sellsOwn() ? InfoPopup::gI().tellOfOther(text) : InfoPopup::gI().startOK(text);
}

// --- The goods in the grid

static CastStore::Tab tabOf(const ItemShopSell& item) {
  // Clothes are sorted by the zOrder of their part; one without a record falls through to OTHER.
  const auto part =
      item.typeItem == ItemShopSell::CLOTH ? GameData::gI().parts->getPart(int16_t(item.idItem)) : nullptr;
  return part                                  ? ShopGoods::tabOf(part->zOrder)
         : item.typeItem == ItemShopSell::ROCK ? CastStore::ROCKS
                                               : CastStore::OTHER;
}

// Goods of one kind need no tabs.
void ShopTradeScr::showGoods() {
  // Fills one list with everything and one for each tab. With nothing but stones a single tab list
  // is filled, 1 < 2, so no tab lists are passed on. The chosen tab stays while the grid is
  // already this screen's; otherwise it starts at ALL.
  List all;
  Lists lists;
  for (const ItemShopSell& each : goods()) {
    all.push_back(each.entry());
    lists[size_t(tabOf(each))].push_back(each.entry());
  }
  const bool areAlike = std::ranges::count_if(lists, [](const List& each) { return !each.empty(); }) < 2;
  start(areAlike ? Lists() : std::move(lists), std::move(all), store().isOf(*this) ? typeTab() : ALL);
}

float ShopTradeScr::freeFrom() const {
  return objStoreTrade->active() ? objStoreTrade->rect()->onScreen().max.x : 0;
}

// Leads from a grid entry back to its item, or to null when that is no longer in the list. The
// pointer goes into the list and holds only until that changes.
const ItemShopSell* ShopTradeScr::find(const CastType& entry) const {
  const Items& all = sellsOwn() ? listItemShopTrade_ : listItemSell_;
  const auto found = std::ranges::find_if(all, [&](const ItemShopSell& each) {
    const CastType other = each.entry();
    return other.type == entry.type && other.idItem == entry.idItem && other.index == entry.index;
  });
  return found == all.end() ? nullptr : &*found;
}

// During set-up no price is shown, as the player has yet to choose it in the popup. A count of 1
// is left out, while 30 reads "x30".
void ShopTradeScr::adjust(const CastType& entry, StoreLook& look) const {
  const ItemShopSell* const item = find(entry);
  if (!item) return;
  look.label = 0;
  look.hasDetails = true;
  look.count = item->numberItem > 1 ? "x" + std::to_string(item->numberItem) : "";
  look.money = mode_ == Mode::SetUp ? Money::None : item->price().money;
  look.text = mode_ == Mode::SetUp ? "" : convertMoneyShop(item->total());
  look.buy = mode_ == Mode::SetUp ? MyTT::sell : mode_ == Mode::Open ? MyTT::huybo : MyTT::buy;
}

void ShopTradeScr::confirm(const CastType& entry) {
  const ItemShopSell* const item = find(entry);
  if (!item) return;
  if (mode_ == Mode::SetUp)
    offer(*item);
  else if (mode_ == Mode::Open)
    takeBack(*item);
  else
    buy(*item);
}

// Kinds other than clothes and items are looked up among the upgrade materials. Without a record
// the name is empty.
static std::string nameOf(const ItemShopSell& item) {
  const GameData& data = GameData::gI();
  const auto name = [](const auto& record) { return record ? record->name : ""; };
  return item.typeItem == ItemShopSell::CLOTH  ? name(data.parts->getPart(int16_t(item.idItem)))
         : item.typeItem == ItemShopSell::ITEM ? name(data.items->getItemInventoryInfo(item.idItem))
                                               : name(data.upgrades->getMaterialUpdateInfo(item.idItem));
}

void ShopTradeScr::offer(const ItemShopSell& item) {
  StallPricePopup::gI().start(
      item, nameOf(item), StoreKinds::lookOf(item.entry()).picture,
      [](const ItemShopSell& chosen) { GlobalService::gI().sendShopTrade(stallKinds::Offer, chosen, 0); });
}

void ShopTradeScr::buy(const ItemShopSell& item) {
  const std::string count = item.numberItem > 1 ? " x" + std::to_string(item.numberItem) : "";
  const std::string question =
      MyTT::bancomuonmua + nameOf(item) + count + MyTT::voigia + item.price().text(item.numberItem) + "?";
  // Item and seller are captured by value: until the player says yes, the list may change and
  // another stall may be opened.
  const auto yes = [this, item, seller = userIdShop_] {
    // The entry is taken out only if the same seller's goods are still in the list; otherwise an
    // entry of another stall might match.
    const auto paid = [=, this] {  // the server may tell the seller alone that it is sold
      if (seller == userIdShop_ && !sellsOwn())
        takeOut(item.idItem, item.typeItem, item.numberItem, item.indexItemStore);
    };
    GlobalService::gI().sendShopTrade(stallKinds::Buy, item, seller, paid);
    InfoPopup::gI().end();
  };
  InfoPopup::gI().startYesNo(question, std::make_shared<Command>(MyTT::yes, yes));
}

// singleIfMade() gives null while the screen has not been made, so that a player's going does not
// build it.
static const At gone(Moment::PlayerGone, [](int32_t id) {
  if (auto* const screen = singleIfMade<ShopTradeScr>()) screen->sellerGone(id);
});

static const Showcase showcase("ShopTradeScr", [] {
  std::vector<ItemShopSell> goods;
  const auto add = [&](ItemShopSell::Kind kind, int id, int count, int price) {
    ItemShopSell& each = goods.emplace_back();
    each.typeItem = kind, each.idItem = id, each.numberItem = count, each.normalPrice = price;
  };
  add(ItemShopSell::ROCK, 1, 30, 500);
  for (const int clothes : {421, 505, 428, 515, 502, 412, 493, 341, 506})
    add(ItemShopSell::CLOTH, clothes, 1, 900);
  add(ItemShopSell::ITEM, 3, 4, 250);
  for (const int stone : {12, 22}) add(ItemShopSell::ROCK, stone, 2, 1'800);
  ShopTradeScr& stall = ShopTradeScr::gI();
  stall.setListItemSell(goods);
  // Of the 30 stones 10 are offered, so 20 stay sellable; the clothes at 2 and 8 are single and
  // vanish from that list. The slots become 1, 3 and 9.
  goods[0].numberItem = 10;
  for (const int i : {0, 2, 8}) {
    goods[size_t(i)].indexItemStore = i + 1;
    stall.addListShopTrade(goods[size_t(i)], 0);
  }
});
