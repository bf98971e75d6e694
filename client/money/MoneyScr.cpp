/*
 * Shows the packs of gems and coins and starts their payment. setListMoney() keeps the three
 * lists, hands the store's products to InAppManager and calls show(), which picks a view from the
 * lists that aren't empty. open() then lays out that view: the choice of a kind, the packs of one
 * kind, the card form or the store's box. A tap on a pack leads to typeCard(), doActionBuy() or
 * the store. Paying by card or text message closes the screen through commandAction(), which goes
 * back to the last screen and dialog; a store purchase leaves it open.
 */
#include "client/money/MoneyScr.h"

#include <algorithm>

#include "client/base/MyTT.h"
#include "client/data/MyImage.h"
#include "client/data/ResGame.h"
#include "client/media/GGAnalyticsManager.h"
#include "client/money/InAppManager.h"
#include "client/net/ParkService.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/shell/endTap.h"
#include "client/shell/sendSMS.h"
#include "client/texts/answers.h"
#include "client/texts/buttons.h"
#include "client/texts/money.h"
#include "client/texts/refusals.h"
#include "client/texts/typing.h"
#include "client/ui/Dialog.h"
#include "client/ui/Showcase.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/GameScr.h"
#include "client/world/Taps.h"
#include "engine/resources/Pictures.h"
#include "engine/templates/Template.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Picture.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/spaces.h"

using namespace engine;

static const Window<MoneyScr> window(
    "/Popups/MoneyPopup",
    {part("BackGround", &MoneyScr::objBack), part("BackGround/Title", &MoneyScr::txtTitle),
     part("BackGround/BtnBack", &MoneyScr::btnBack), part("BoxGem", &MoneyScr::boxGem),
     part("Choice", &MoneyScr::objStrip), part("Choice/Strip", &MoneyScr::strip),
     part("Card", &MoneyScr::objCard), part("Card/Serial", &MoneyScr::CardSeri),
     part("Card/PIN", &MoneyScr::CardPass), part("Card/BtnOK", &MoneyScr::btnOK),
     part("Card/BtnCancel", &MoneyScr::btnCancel)});

static const Taps::ByTag machines{{"ATM", [](const Taps::Tapped&) { ParkService::gI().getListMoney(); }}};
static const At restart(Moment::RestartScreens, [] {
  // A screen that was never made isn't made just to be cleared.
  if (auto* const screen = singleIfMade<MoneyScr>()) screen->clearData();
});

MoneyScr::MoneyScr() {
  constexpr int kLongest = 30;
  IDscreen = 34;
  isOver = isPaintMoney = true;
  objScreen = window.make(*this, Main::gI().panelMoney.get());
  // Without the template there are no buttons or fields to set up; open() checks for the same
  // case.
  if (!objScreen) return;
  objScreen->setFirst();
  // Only the strip is left by a tap beside it.
  objScreen->need<Button>().setOnClick([this] {
    if (objStrip->activeSelf()) commandAction(Cancel);
  });
  btnBack.SetActionOnClick([this] { commandAction(Cancel); });
  btnCancel.SetActionOnClick([this] { commandAction(Cancel); });
  btnOK.SetActionOnClick([this] { commandAction(OK); });
  for (InputField* const field : {CardSeri.get(), CardPass.get()}) field->setLimit(kLongest);
}

// --- Coming and going

void MoneyScr::setListMoney(Packs listMCard, Packs listMSMS, Packs listMStore) {
  listMoneyCard = std::move(listMCard);
  listMoneySMS = std::move(listMSMS);
  listMoneyStore = std::move(listMStore);
  // Without packs for the store, it isn't started at all.
  if (!listMoneyStore.empty()) {
    std::vector<std::string> products;
    for (const MoneyItem& each : listMoneyStore) products.push_back(each.productID);
    InAppManager::gI().setListProductID(std::move(products));
  }
  show();
}

const MoneyScr::Packs& MoneyScr::packsOf(View view) const {
  // PAINT_SELECT would yield the store's packs here, so callers pass one of the three real kinds.
  return view == PAINT_CARD ? listMoneyCard : view == PAINT_SMS ? listMoneySMS : listMoneyStore;
}

void MoneyScr::show() {
  GGAnalyticsManager::LogScreen("MONEY SCREEN");
  std::vector<View> kinds;
  for (const View kind : {PAINT_CARD, PAINT_SMS, PAINT_STORE})
    if (!packsOf(kind).empty()) kinds.push_back(kind);
  if (kinds.empty()) {
    // Closed before the message is shown, so that the player doesn't stay on an empty screen.
    if (IsCurrent()) commandAction(Cancel);
    return InfoPopup::gI().startOK(MyTT::chucnangdangduocxaydung);
  }
  // A single kind needs no choice: with packs for text messages alone it opens at PAINT_SMS, with
  // two kinds at PAINT_SELECT.
  const View first = kinds.size() == 1 ? kinds[0] : PAINT_SELECT;
  // A new list while one looks at the last one: where there is still something, one stays.
  if (IsCurrent()) return open(std::ranges::count(kinds, curPaint) ? curPaint : first);

  if (txtTitle) txtTitle->setText(toUpper(MyTT::gemShop));
  if (!rememberLast()) return;
  // The open dialog is put aside, and commandAction() shows it again on the way back.
  lastDialog_ = std::exchange(Canvas::gI().currentDialog, nullptr);
  IDmap = 0;
  curStep = 0;
  showNoResetMirel();
  MsgPopup::gI().end();
  open(first);
}

void MoneyScr::commandAction(int index) {
  if (index == OK) return doAddMoney1();
  // clearData() may have dropped the last screen; the game world then takes its place.
  if (!lastScr) lastScr = &GameScr::gI();
  backToLast();
  // Emptied before it is shown, so that the dialog comes back only once.
  if (Dialog* const dialog = std::exchange(lastDialog_, nullptr)) dialog->show();
}

bool MoneyScr::goBack() {
  commandAction(Cancel);
  return true;
}

void MoneyScr::updateKey() { endTap(); }

void MoneyScr::clearData() {
  // Both point outside this screen, and after a restart Cancel must not lead back to them.
  lastScr = nullptr;
  lastDialog_ = nullptr;
}

// --- The views

void MoneyScr::open(View view) {
  if (!objScreen) return;
  // Another view starts again at choosing a pack. The same view keeps its step, so a new list
  // doesn't interrupt typing.
  if (view != curPaint) curStep = 0;
  curPaint = view;
  const bool isTyping = view == PAINT_CARD && curStep == 1;
  objCard->setActive(isTyping);
  boxGem->setActive(view == PAINT_STORE);
  objStrip->setActive(view != PAINT_STORE && !isTyping);
  if (view == PAINT_STORE) fillBox();
  if (objStrip->activeSelf()) layStrip(cellsOf(view));
  constexpr float kWide = 1400, kNarrow = 800, kLow = 760, kAround = 180;
  // Read only now, since layStrip() has just given the strip its size.
  const Vec2 strip = objStrip->rect()->size();
  // The background follows what it holds: a strip of 900 by 300 gives 1060 by 480, while one 500
  // wide gets the least width, 800.
  objBack->rect()->setSize(view == PAINT_STORE ? Vec2(kWide, boxGem->rect()->height() + kAround)
                           : isTyping          ? Vec2(kNarrow, kLow)
                                               : Vec2(std::max(kNarrow, strip.x + 160), strip.y + kAround));
}

std::vector<MoneyScr::Cell> MoneyScr::cellsOf(View kind) {
  const std::string folder = MyTT::gI().getPath() + "InApp/";
  std::vector<Cell> cells;
  if (kind != PAINT_SELECT) {
    for (const MoneyItem& pack : packsOf(kind)) {
      // The odd types are gems and the even ones coins: TYPE_STORE_L is 5, TYPE_STORE_X is 6.
      const bool isGems = pack.type % 2 == 1;
      // The pointer serves only while the strip is laid. The tap gets its own copy of the pack,
      // since a new list may have replaced the old one by then.
      cells.push_back({folder + "tab_Purchase_" + (isGems ? "0" : "1"), &pack,
                       [this, kind, pack] { kind == PAINT_CARD ? typeCard(pack) : doActionBuy(pack); }});
    }
    return cells;
  }
  for (const View each : {PAINT_CARD, PAINT_SMS, PAINT_STORE}) {
    if (packsOf(each).empty()) continue;
    const auto choose = [this, each] {
      // With just one card pack there is nothing to choose, so typing starts at once.
      if (each == PAINT_CARD && listMoneyCard.size() == 1) return typeCard(listMoneyCard[0]);
      open(each);
    };
    const std::string& way = each == PAINT_CARD  ? MyTT::payByCard
                             : each == PAINT_SMS ? MyTT::payByMessage
                                                 : MyTT::payInStore;
    // Counted from PAINT_CARD, the pictures are 0 for cards, 1 for text messages and 2 for the
    // store.
    cells.push_back({folder + "type_Purchase_" + std::to_string(each - PAINT_CARD), nullptr, choose, way});
  }
  return cells;
}

static void write(Object& cell, const char* name, const std::string& text) {
  cell.findDeep(name)->need<Label>().setText(text);
}

static void showAmount(Object& cell, const char* icon, const char* number, const std::string& amount,
                       const ImagePtr& image) {
  auto& picture = cell.findDeep(icon)->need<Picture>();
  // Switched both ways, because the cells of the store's box are filled again with other packs.
  picture.object().setActive(!amount.empty());
  picture.setSprite(MyImage::createSprite(image));
  write(cell, number, amount);
}

// The first of its kind brings least.
static void showPack(Object& cell, const MoneyItem& pack, bool isFirst) {
  const ResGame& images = ResGame::gI();
  const bool isGems = pack.type % 2 == 1;
  const char* const what = isGems ? (isFirst ? "gems" : "gemChest") : isFirst ? "coinBag" : "coinChest";
  cell.findDeep("Drawing")->need<Picture>().setSprite(loadSprite("Data/Drawings/" + std::string(what)));
  showAmount(cell, "ItemAdd", "numItemAdd", pack.numItemAdd, isGems ? images.imgDiamondS : images.imgCoinS);
  showAmount(cell, "BonusItem", "numBonusItem", pack.bonusItemAdd,
             isGems ? images.imgBlockDiamondS : images.imgCoinS);
  cell.findDeep("Ribbon")->setActive(!pack.bonusItemAdd.empty());
  write(cell, "Name", pack.name);
  write(cell, "Price", pack.price);
}

static bool isFirst(const MoneyScr::Packs& packs, const MoneyItem& pack) {
  // Compares addresses, not contents, so the pack must be an element of this very list; a copy
  // would never count as first. With the types 5, 5, 6, 6 the first and the third pack are first
  // of their kind.
  return &*std::ranges::find(packs, pack.type, &MoneyItem::type) == &pack;
}

// It counts in units of the older interface.
void MoneyScr::layStrip(const std::vector<Cell>& cells) {
  constexpr int kMost = 5, kMostNarrow = 4, kBetween = 10, kBeside = 30;
  // Sizes below stay in the older units and are multiplied by this only when they are set.
  const float unit = pixelsPerGuiUnit() / pixelsPerUnit();
  Object& content = strip->content().object();
  content.destroyChildren();
  Vec2 size(0);
  for (const Cell& each : cells) {
    Object* const cell = instantiate(newUI(each.pack ? "/MoneyPack" : "/MoneyCell"), &content);
    if (!cell) return;
    // The new cell is already among the children, hence the minus one: the first is Cell0.
    cell->name = "Cell" + std::to_string(content.children().size() - 1);
    const ImagePtr image = MyImage::createImagePNG(each.picture);
    // The first picture that loads sets the size for its own cell and those after it.
    if (image && size == Vec2(0)) size = Vec2(image->w, image->h);
    cell->rect()->setSize(size * unit);
    cell->need<Button>().setOnClick(each.choose);
    if (each.pack) {
      showPack(*cell, *each.pack, isFirst(packsOf(curPaint), *each.pack));
      continue;
    }
    cell->need<Picture>().setSprite(MyImage::createSprite(image));
    write(*cell, "Name", each.way);
  }
  const Vec2 step = size + float(kBetween);
  int shown = std::min(int(cells.size()), kMost);
  // Pictures 150 wide make steps of 160. Of six cells five would show and need 830; on a canvas of
  // 800 it is four, and the strip becomes 650 wide. The rest is reached by scrolling.
  if (float(Canvas::gI().w) < step.x * float(shown) + kBeside) shown = std::min(shown, kMostNarrow);
  objStrip->rect()->setSize(Vec2(step.x * float(shown) + kBetween, step.y + kBetween) * unit);
  strip->scrollTo(Vec2(0));
}

// --- The store

void MoneyScr::fillBox() {
  input().moved(*boxGem);  // another pack may stand where a finger is
  // The cells come from the template and are reused: those without a pack are hidden, and shown
  // again when a longer list arrives.
  for (size_t i = 0; i < boxGem->children().size(); ++i) {
    Object& cell = boxGem->child(i);
    cell.setActive(i < listMoneyStore.size());
    if (!cell.activeSelf()) continue;
    const MoneyItem& pack = listMoneyStore[i];
    showPack(cell, pack, isFirst(listMoneyStore, pack));
    // Keeps a copy of the product's id, so the tap doesn't depend on the list.
    cell.need<Button>().setOnClick(
        [product = pack.productID] { InAppManager::gI().purchaseProduct(product); });
  }
}

// --- Paying

void MoneyScr::typeCard(const MoneyItem& pack) {
  // Kept for doAddMoney1(), which needs the type of the pack once the player has typed.
  curMoneyItem = pack;
  // Set before open(), which would otherwise see a change of view and put the step back to 0.
  curPaint = PAINT_CARD;
  curStep = 1;
  for (InputField* const field : {CardSeri.get(), CardPass.get()}) field->setText("");
  CardSeri->setPlaceholder(MyTT::seri);
  CardPass->setPlaceholder(MyTT::mathe);
  btnOK.SetText(MyTT::OK);
  btnCancel.SetText(MyTT::cancel);
  open(PAINT_CARD);
}

static bool isBlank(const std::string& text) { return text.find_first_not_of(" \t") == text.npos; }

void MoneyScr::doAddMoney1() {
  constexpr int kGems = 1, kCoins = 2;
  const std::string serial = CardSeri->text(), pin = CardPass->text();
  // Spaces and tabs alone count as nothing typed. The form stays open, so that the player can
  // complete it.
  if (isBlank(serial) || isBlank(pin)) return InfoPopup::gI().startOK(MyTT::chuaNhapDuThongTin);
  ParkService::gI().addMoneyCard(curMoneyItem.type == MoneyItem::TYPE_CARD_X ? kCoins : kGems, serial, pin);
  // Closes without waiting for what the server says of the card.
  commandAction(Cancel);
}

// Of a text message: the number, "@", and what to write.
void MoneyScr::doActionBuy(const MoneyItem& pack) {
  std::string text = pack.productID;
  // From "8098@GEM" the number is "8098" and the mark "8098@", which leaves "GEM" to write.
  // Without an "@" the whole text serves as both number and message.
  const std::string to = text.substr(0, text.find('@')), mark = to + "@";
  // Searches on from where it has just erased, so marks that follow each other directly are found
  // too.
  for (size_t at = text.find(mark); at != text.npos; at = text.find(mark, at)) text.erase(at, mark.size());
  commandAction(Cancel);  // first, since it closes what a device without messages shows
  sendSMS(text, to);
}

static const Showcase showcases[]{
    {"MoneyScr",
     [] {
       // Only the store has packs, so the screen opens straight at its box.
       MoneyScr::gI().setListMoney(
           {}, {},
           {{MoneyItem::TYPE_STORE_L, "A handful of gems", "gems.1", "100", "", "22.000 ₫"},
            {MoneyItem::TYPE_STORE_L, "A chest of gems", "gems.2", "550", "50", "99.000 ₫"},
            {MoneyItem::TYPE_STORE_X, "A bag of coins", "coins.1", "20.000", "", "22.000 ₫"},
            {MoneyItem::TYPE_STORE_X, "A chest of coins", "coins.2", "100.000", "5.000", "99.000 ₫"}});
     }},
    {"MoneyScr.kinds", [] {
       // Two kinds have a pack each, so the choice comes first; a tap on cards then goes straight
       // to typing.
       MoneyScr::gI().setListMoney({{MoneyItem::TYPE_CARD_L, "Card", "", "100", "", "20.000 ₫"}},
                                   {{MoneyItem::TYPE_SMS_L, "SMS", "8098@GEM", "50", "", "15.000 ₫"}}, {});
     }}};
