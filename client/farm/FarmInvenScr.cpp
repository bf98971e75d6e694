/*
 * Lets the player choose how much of each stored product to sell and sends the choice off as a
 * sale. The amounts live in sells_, keyed by product, while selected_ is the one product that the
 * number field and the two step buttons act on. start() goes through cancel(), which empties the
 * choice and opens the first tab, and opening a tab fills the list. Changes of the choice end in
 * showNumbers(), which derives the totals and the state of the buttons from sells_ and the
 * warehouse. refresh() fits the choice to a warehouse that has changed meanwhile.
 */
#include "client/farm/FarmInvenScr.h"

#include <algorithm>
#include <charconv>

#include "client/base/amounts.h"
#include "client/base/mSystem.h"
#include "client/data/GameData.h"
#include "client/data/LatePicture.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/ProductTable.h"
#include "client/home/FarmService.h"
#include "client/home/HouseScr.h"
#include "client/media/GGAnalyticsManager.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/texts/home.h"
#include "client/texts/times.h"
#include "client/texts/warehouse.h"
#include "client/ui/Showcase.h"
#include "client/ui/Window.h"
#include "client/ui/display/Hud.h"
#include "client/ui/parts/showList.h"
#include "client/world/CameraPlayer.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const Window<FarmInvenScr> window(
    "/Scrs/FarmInvenScr",
    {part("BtnBack", &FarmInvenScr::btnBack), part("MenuChucNang/Tab_{}", &FarmInvenScr::tabs),
     part("BgStore/TextTitle", &FarmInvenScr::txtTitle), part("BgStore/ScrollViewTab", &FarmInvenScr::list),
     part("BgStore/BgBot/BtnHuy", &FarmInvenScr::btnHuy),
     part("BgStore/BgBot/BtnGiaoDich", &FarmInvenScr::btnGiaoDich),
     part("BgStore/Control/LuongBan/Title", &FarmInvenScr::txtLuongBan),
     part("BgStore/Control/LuongBan/Bg/Text", &FarmInvenScr::txtCount),
     part("BgStore/Control/LuongBan/Bg/BtnSub", &FarmInvenScr::btnSub),
     part("BgStore/Control/LuongBan/Bg/BtnAdd", &FarmInvenScr::btnAdd),
     part("BgStore/Control/SucChua/Title", &FarmInvenScr::txtSucChua),
     part("BgStore/Control/SucChua/Bg/Text", &FarmInvenScr::capacity),
     part("BgStore/Control/SucChua/Bg/BtnUpKho", &FarmInvenScr::btnUpKho),
     part("BgStore/Control/TongSo/Title", &FarmInvenScr::txtTongSo),
     part("BgStore/Control/TongSo/Bg/Text", &FarmInvenScr::total),
     part("BgStore/Control/GiaTriBan/Title", &FarmInvenScr::txtGiaTri),
     part("BgStore/Control/GiaTriBan/Bg/Text", &FarmInvenScr::value)});

// The owner's, in the yard.
static const Hud::Buttons button{{MyScreen::BT_FARM, [] { FarmInvenScr::gI().start(); },
                                  [] {
                                    // The house screen is asked for without making it, so the
                                    // button just stays away while there is none.
                                    const auto* const home = singleIfMade<HouseScr>();
                                    return home && home->IsCurrent() && home->isOwner() && !home->isInside();
                                  }}};

FarmInvenScr::FarmInvenScr() {
  IDscreen = 26;
  isPaintMoneyExtend = true;
  objScreen = window.make(*this, Main::gI().panelGeneral.get());
  // Without a template there are no buttons to attach to; start() tests objScreen too and then
  // doesn't open.
  if (objScreen) build();
}

FarmInvenScr::~FarmInvenScr() { borrowed.giveBack(); }

void FarmInvenScr::build() {
  btnBack.SetActionOnClick([this] { goBack(); });
  btnHuy.SetActionOnClick([this] { cancel(); });
  btnGiaoDich.SetActionOnClick([this] { sell(); });
  btnUpKho.SetActionOnClick([] { FarmService::gI().requestPriceFarmCapacity(0); });
  for (int tab = 0; tab < int(tabs.size()); ++tab)
    tabs[size_t(tab)].SetActionOnClick([this, tab] {
      // A press on the open tab is ignored, as SetTabSelect would drop the chosen product and
      // scroll to the top.
      if (tab != indexTab_) SetTabSelect(tab);
    });
  // The sum is made in 64 bits, so that a step can't overflow before SetLuongBan clamps it.
  held_.bind(btnSub, btnAdd, [this](int32_t by) { SetLuongBan(int64_t(sells_.countOf(selected_)) + by); });
  txtCount->setOnEnd([this](bool) { type(); });
}

// --- Coming and going

void FarmInvenScr::start() {
  GGAnalyticsManager::LogScreen("FARMINVENT SCREEN");
  if (!objScreen) return;
  if (!rememberLast()) return;
  showNoResetMirel();
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->lockCamera = true;
  // Undoes the camera lock on leaving. The camera is looked up again then, as it may be gone by
  // that time; 0.5 is the middle of the screen.
  borrowed.onReturn([] {
    CameraPlayer* const camera = CameraPlayer::gI();
    if (!camera) return;
    camera->lockCamera = false;
    camera->lookBeside(0.5f);
  });
  txtTitle->setText(toUpper(MyTT::KhoNongTrai));
  btnHuy.SetText(MyTT::huygiaodich);
  btnGiaoDich.SetText(MyTT::giaodich);
  txtLuongBan->setText(MyTT::soluong);
  txtSucChua->setText(MyTT::sucChuaKho);
  txtTongSo->setText(MyTT::tongSo);
  txtGiaTri->setText(MyTT::giatri);
  // This screen is a single and keeps its fields between visits, so the last choice is dropped
  // here, and the list gets filled.
  cancel();
}

bool FarmInvenScr::goBack() {
  backToLast();
  return true;
}

void FarmInvenScr::update() {
  MyScreen::update();
  // The home stays visible behind the goods and is kept going from here.
  HouseScr::gI().updateHome();
  lookBeside();
  held_.update();
}

// The player stands left of the goods, where there is room.
void FarmInvenScr::lookBeside() const {
  // The left edge of the first tab, as a share of the screen's width, is the free part, and the
  // camera aims at its middle. An edge at 600 of 1000 gives 0.6 and so 0.3; one at 100 gives 0.1,
  // too narrow, and the middle of the screen is used.
  constexpr float kLeast = 0.15f;
  const float free = tabs.front().button->rect().onScreen().min.x / objScreen->rect()->onScreen().width();
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->lookBeside(free > kLeast ? free / 2 : 0.5f);
}

// --- What is there

void FarmInvenScr::SetTabSelect(int tab) {
  indexTab_ = tab;
  // Only the selection goes. The amounts in sells_ stay, so one sale can hold products of both
  // tabs.
  selected_ = -1;
  for (int i = 0; i < int(tabs.size()); ++i) tabs[size_t(i)].SetFocus(i == tab);
  showProducts();
  list->scrollToRow(0);
}

void FarmInvenScr::showProducts() {
  std::vector<Warehouse::ProductItem> ofTab;
  for (const auto& each : Warehouse::gI().listStoreProduct) {
    const auto info = GameData::gI().products->getProductInfo(each.IDProduct);
    // Tab 1 takes the products that the table puts there. The other tab takes the rest, also those
    // the table doesn't know, so that nothing in the warehouse stays unseen.
    if ((info && info->Tab == 1) == (indexTab_ == 1)) ofTab.push_back(each);
  }
  showList(
      *list, std::move(ofTab), &Warehouse::ProductItem::IDProduct,
      [this](Object& cell, const Warehouse::ProductItem& product) { fill(cell, product); },
      MyTT::emptyWarehouse);
  showNumbers();
}

void FarmInvenScr::fill(Object& cell, const Warehouse::ProductItem& product) {
  const auto info = GameData::gI().products->getProductInfo(product.IDProduct);
  const bool isSelected = product.IDProduct == selected_;
  // Both frames are set each time, as the cell may have shown another product or another selection
  // before.
  cell.find("Unfocus")->setActive(!isSelected);
  cell.find("Focus")->setActive(isSelected);
  // The icon number is copied into the function, which may run after this product is gone; -1
  // stands for a product without table entry.
  cell.find("Icon")->need<LatePicture>().SetImage(
      [icon = info ? info->IDIcon : int16_t(-1)] { return IconTables::getTextureIconHouse(icon); });
  const auto setText = [&](const char* path, const std::string& text) {
    cell.find(path)->need<Label>().setText(text);
  };
  // What is chosen counts as gone already: with 24 stored and 5 chosen the cell shows 19 and
  // "/24".
  const int32_t sold = sells_.countOf(product.IDProduct);
  setText("Quantity/TxtRemain", mSystem::convertKBMCount(product.countProduct - sold));
  setText("Quantity/TxtTotal", "/" + mSystem::convertKBMCount(product.countProduct));
  cell.need<Button>().setOnClick([this, id = product.IDProduct] { Click(id); });
}

void FarmInvenScr::Click(int16_t product) {
  if (Canvas::gI().currentPopup) return;
  selected_ = product;
  list->refresh();
  showNumbers();
}

// --- How much of it

static int32_t stock(int16_t id) {
  // What isn't in the warehouse counts as 0, which makes refresh() remove it from the choice.
  const auto* const product = Warehouse::gI().find(id);
  return product ? product->countProduct : 0;
}

void FarmInvenScr::refresh() {
  // When another screen shows there is nothing to keep, since start() begins with an empty choice.
  if (!IsCurrent()) return;
  // Goes over a copy, because set() erases an entry whose count becomes 0. With 5 chosen and 3
  // left the entry becomes 3; with none left it goes.
  for (const SellList::Entry& each : std::vector(sells_.all()))
    sells_.set(each.ID, std::min(each.count, stock(each.ID)), each.price);
  if (stock(selected_) == 0) selected_ = -1;
  showProducts();
}

void FarmInvenScr::SetLuongBan(int64_t count) {
  if (selected_ == -1) return;
  const auto info = GameData::gI().products->getProductInfo(selected_);
  // Held between 0 and the stock: 15 of a stock of 12 becomes 12, and a step below 0 stays 0,
  // which takes the product out of the choice. A product without table entry is priced 0.
  sells_.set(selected_, int32_t(std::clamp<int64_t>(count, 0, stock(selected_))), info ? info->price : 0);
  list->refresh();
  showNumbers();
}

// What is no number means all of it.
void FarmInvenScr::type() {
  const std::string& text = txtCount->text();
  int32_t count = 0;
  const auto read = std::from_chars(text.data(), text.data() + text.size(), count);
  // The whole text has to be read. "12a", an empty field and a number beyond 32 bits thus give the
  // full stock, while "-3" is a number and ends as 0.
  const bool isNumber = !text.empty() && read.ec == std::errc() && read.ptr == text.data() + text.size();
  SetLuongBan(isNumber ? count : stock(selected_));
}

void FarmInvenScr::showNumbers() {
  const Warehouse& own = Warehouse::gI();
  const auto inShort = [](int64_t count) {
    // The sums have 64 bits but the short form takes 32, so larger ones are capped instead of
    // wrapping round.
    return mSystem::convertKBMCount(int32_t(std::min<int64_t>(count, INT32_MAX)));
  };
  txtCount->setText(std::to_string(sells_.countOf(selected_)));
  // The used room is what isn't empty: 100 places with 11 empty show as 89/100.
  capacity->setText(inShort(own.subCapacity - own.emptyCapacity) + "/" + inShort(own.subCapacity));
  total->setText(inShort(sells_.count()));
  value->setText(amountInFull(sells_.value()));
  btnSub.Interactable(selected_ != -1);
  btnAdd.Interactable(selected_ != -1);
  // Looks at the whole choice, not at the selection, so one can sell with nothing selected.
  btnGiaoDich.Interactable(sells_.count() > 0);
}

// --- Selling

void FarmInvenScr::cancel() {
  // Has to come before the tab is filled, as the cells and totals are read from sells_.
  sells_.clear();
  SetTabSelect(0);
}

// A second press sells nothing again.
void FarmInvenScr::sell() {
  constexpr size_t kMostAtOnce = 127;
  std::vector<FarmService::Product> all;
  for (const auto& each : sells_.all()) all.push_back({each.ID, each.count});
  // Sent in portions of at most 127 kinds: 300 kinds go as 127, 127 and 46. An empty choice sends
  // nothing.
  for (size_t i = 0; i < all.size(); i += kMostAtOnce)
    FarmService::gI().sellProduct(std::span(all).subspan(i, std::min(kMostAtOnce, all.size() - i)));
  sells_.clear();
  list->refresh();
  showNumbers();
}

static const Showcase showcase("FarmInvenScr", [] {
  Warehouse& own = Warehouse::gI();
  own.listStoreProduct = {{1, 12}, {2, 6},  {3, 24}, {4, 4},  {5, 3},  {6, 1},
                          {7, 5},  {8, 16}, {9, 7},  {10, 9}, {500, 2}};
  // The counts above add up to 89, which fits 100 places with 11 empty.
  own.subCapacity = 100;
  own.emptyCapacity = 11;
  FarmInvenScr::gI().start();
});
