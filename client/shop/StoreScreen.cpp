/*
 * Shows an owner's goods as a grid of cells beside the current screen, and passes taps back to
 * that owner. open() notes the owner and the screen, builds the tabs and selects the first one,
 * and SetTabSelect() then asks the owner for the count, ids and looks of the rows. The open grid
 * is also noted in Open, through which stay() hides it under other screens and brings it back. At
 * most one row is chosen, and indexItem_ and isExpanded_ must change together with its cell.
 * close() cuts the tie to the owner.
 */
#include "client/shop/StoreScreen.h"

#include "client/data/LatePicture.h"
#include "client/media/GGAnalyticsManager.h"
#include "client/shell/Canvas.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/shop/ShopItem.h"
#include "client/texts/shop.h"
#include "client/ui/MyScreen.h"
#include "client/ui/parts/showList.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/world/CameraPlayer.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/ScrollView.h"

using namespace engine;

static const Window<StoreScreen> window(
    "/Scrs/StoreScr",
    {part("BtnBack", &StoreScreen::btnBack), part("BtnCommand", &StoreScreen::btnCommand),
     part("InHand", &StoreScreen::objInHand), part("Gender", &StoreScreen::objGender),
     part("Gender/BtnMale", &StoreScreen::btnMale), part("Gender/BtnFemale", &StoreScreen::btnFemale),
     part("MenuChucNang", &StoreScreen::objGoods),
     part("MenuChucNang/BgStore/TextTitle", &StoreScreen::txtTitle),
     part("MenuChucNang/BgStore/TextSpace", &StoreScreen::objSpace),
     part("MenuChucNang/BgStore/BtnReset", &StoreScreen::btnReset),
     part("MenuChucNang/BgStore/BtnSearch", &StoreScreen::btnSearch),
     part("MenuChucNang/BgStore/ScrollViewTab", &StoreScreen::tabContent),
     part("MenuChucNang/BgStore/Bot", &StoreScreen::objMoney),
     part("MenuChucNang/BgListBtnTab", &StoreScreen::goListTab),
     part("MenuChucNang/BgListBtnTab/ListBtnTab/Content", &StoreScreen::menuTabContent)});

Object* StoreScreen::make() { return window.make(*this, Main::gI().panelDialog.get()); }

// Beside it one turns a character, so a tap there closes nothing.
void StoreScreen::SetNewUI() {
  objDialog = make();
  if (!objDialog) return;
  btnBack.SetActionOnClick([this] { goBack(); });
}

// --- Coming and going

namespace {
struct Open {
  StoreScreen* store = nullptr;  // until it is closed
};
}  // namespace

// Some stores lack parts that others have.
static void show(const Ref<Object>& part, bool isShown) {
  if (part) part->setActive(isShown);
}

void StoreScreen::open(StoreOwner& owner, const std::string& title, const std::vector<TabRow::Tab>& tabs,
                       size_t first, const std::string& cell) {
  GGAnalyticsManager::LogScreen("STORE SCREEN");
  // Set before anything below, since SetTabSelect() asks the owner at once and stay() compares the
  // screen.
  owner_ = &owner;
  screen_ = Canvas::gI().currentScreen();
  isBeside_ = true;
  single<Open>().store = this;
  show();
  if (!objDialog) return;
  setCell(cell);
  if (txtTitle) txtTitle->setText(toUpper(title));
  for (MyButton* each : {&btnReset, &btnSearch}) each->SetActive(false);
  showCommand({});
  ::show(objGender, false);
  showGoods(true);
  ::show(objSpace, false);
  ::show(goListTab, tabs.size() > 1);
  if (menuTabContent) tabs_.show(*menuTabContent, tabs, [this](size_t tab) { SetTabSelect(tab); });
  constexpr float kTab = 102, kAtEnds = 10, kHighest = 1032;
  // Three tabs make 3 * 102 + 10 = 316. Eleven would make 1132, so from there on the strip stays
  // at 1032.
  if (goListTab) goListTab->rect()->setHeight(std::min(kTab * float(tabs.size()) + kAtEnds, kHighest));
  SetTabSelect(first);
  waitForRoom();
}

void StoreScreen::waitForRoom() {
  if (MsgPopup::gI().isOpen) objDialog->setActive(false);
}

// The server may open pages over it, and wheels over its screen. When they are gone it is there again:
// without it there would be no way back.
void StoreScreen::stay() {
  // Three cases matter. The grid shows but another screen is on top: it ends as the dialog and
  // hides. It shows over its own screen: whether that screen is visible is noted. Its screen is on
  // top again and no dialog is open: the screen gets back the visibility noted last, and then the
  // grid returns.
  const bool isOnTop = Canvas::gI().currentScreen() == screen_;
  const auto& screen = screen_->objScreen;
  if (isCurrent() && !isOnTop) {
    done();
    objDialog->setActive(false);  // at once
  } else if (isCurrent()) {
    isBeside_ = screen && screen->activeSelf();
  } else if (isOnTop && !Canvas::gI().currentDialog) {
    if (screen) isBeside_ ? screen_->FadeIn() : screen->setActive(false);
    show();
    waitForRoom();
  }
}
static void stay() {
  // Open is asked instead of gI(), so that no grid is made just for this, and one with a make() of
  // its own is found too.
  if (StoreScreen* const store = single<Open>().store) store->stay();
}
static const At step(Moment::ScreenStep, stay);
static const At shown(Moment::ScreenCharacterKept, stay);

template <bool isShown>
static void appear() {
  // Only the visibility changes here. The owner, the tab and the chosen row stay, so the grid
  // returns as it was.
  const auto* const store = dynamic_cast<StoreScreen*>(Canvas::gI().currentDialog);
  if (store && store->objDialog) store->objDialog->setActive(isShown);
}
static const At viewOpens(Moment::ViewOpens, appear<false>);
static const At viewEnds(Moment::ViewEnds, appear<true>);
static const At viewEndsNow(Moment::ViewEndsNow, appear<true>);

void StoreScreen::showTabPicture(size_t tab, const PictureOf& picture) {
  Object* const button = tabs_.objectOf(tab);
  // A picture may arrive when there is no such tab any more, and is then dropped.
  if (!button) return;
  const std::string circle = "NewUI/VX2/image/MenuLog/Tab_";
  button->find("Unfocus")->need<Picture>().setSprite(loadSprite(circle + "0"));
  button->find("Focus")->need<Picture>().setSprite(loadSprite(circle + "1"));
  Object& icon = *button->find("Icon");
  icon.add<LatePicture>().SetImage(picture);
  icon.setActive(true);
}

void StoreScreen::showGoods(bool isShown) {
  ::show(objGoods, isShown);
  ::show(objInHand, false);
  // With the goods hidden, the room they covered counts as free, so the camera is turned at once.
  if (!isShown) lookBeside();
}

void StoreScreen::showCommand(const std::string& caption, MyButton::Action onClick) {
  constexpr float kFoot = 104, kRoom = 120;
  btnCommand.SetActive(!caption.empty());
  btnCommand.SetText(caption);
  btnCommand.SetActionOnClick(std::move(onClick));
  Rect& goods = *tabContent->object().rect();
  Vec4 margins = goods.offsets();
  // The list ends 104 above the foot, or 224 with a button, so that the last row doesn't lie under
  // it.
  margins.y = caption.empty() ? kFoot : kFoot + kRoom;
  goods.setOffsets(margins);
}

void StoreScreen::showInHand(const StoreLook& look) {
  if (!objInHand) return;
  objInHand->find("Icon")->need<LatePicture>().SetImage(look.picture);
  objInHand->setActive(true);
  showPrice(*objInHand->find("Price"), look.text, look.money);
}

void StoreScreen::close() {
  // From here on isOf() says no and update() leaves the owner alone.
  owner_ = nullptr;
  // Only its own entry is cleared, for another grid may have been opened since.
  if (auto* const open = singleIfMade<Open>(); open && open->store == this) open->store = nullptr;
  // One half is what lookBeside() gives when nothing is covered: the player stands in the middle
  // again.
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->lookBeside(0.5f);
  // An empty list drops the functions that would still ask the owner for rows.
  if (tabContent) tabContent->show(0, {}, {});
  if (isCurrent()) done();
  if (objDialog) objDialog->setActive(false);
}

void StoreScreen::closeOf(const StoreOwner& owner) {
  // If no grid was ever made, there is nothing to close, and none is made for it.
  auto* const store = singleIfMade<StoreScreen>();
  if (store && store->isOf(owner)) store->close();
}

void StoreScreen::setCell(const std::string& cell) {
  if (cell == cell_) return;
  cell_ = cell;
  // The name is captured by value, because cells are made long after this call.
  tabContent->setCell([cell](Object& content) -> Object& { return *instantiate(newUI(cell), &content); });
}

void StoreScreen::SetTabSelect(size_t tab) {
  tabs_.mark(tab);
  // Done while the list still holds the old rows, so that the longer cell is found and shortened.
  chooseNothing();
  const auto fill = [this](Object& cell, int row) {
    auto& item = cell.need<ShopItem>();
    item.SetInfo(owner_->look(row), *this, row);
    // Cells are used again for other rows, so each filling sets both states, not just the longer
    // one.
    item.Expand(isExpanded_ && row == indexItem_);
  };
  tabContent->show(
      owner_->openTab(tab), [this](int row) { return owner_->id(row); }, fill);
  // Asked after openTab(), so the answer can depend on the tab.
  sayIfEmpty(*tabContent, owner_->ifEmpty());
  tabContent->scrollToRow(0);
}

void StoreScreen::refresh() {
  tabContent->refresh();
  // The flag is cleared first, or expand() would see no change and return. It then measures the
  // cell anew and keeps the room below in step.
  if (std::exchange(isExpanded_, false)) expand(true);  // with or without a button now
}

// --- The chosen one

void StoreScreen::Click(int row) {
  // Taps under an open popup don't count.
  if (Canvas::gI().currentPopup) return;
  if (row == indexItem_ && isExpanded_ && owner_->letsGo()) return chooseNothing();
  if (row != indexItem_) {
    expand(false);
    // The owner hears only of a row that isn't chosen yet. If row 2 is chosen and row 5 tapped, 2
    // is shortened, and 5 is used and becomes the chosen one, or none is if the owner says no. A
    // second tap on 5 changes nothing unless letsGo() allows it.
    indexItem_ = owner_->use(row) ? row : -1;
  }
  // Using it may have closed the grid, or filled it anew.
  if (owner_ && indexItem_ == row) expand(true);
}

void StoreScreen::chooseNothing() {
  // Must come before the index is cleared, as expand() finds the cell by it.
  expand(false);
  indexItem_ = -1;
}

void StoreScreen::expand(bool isExpanded) {
  if (isExpanded == isExpanded_) return;
  isExpanded_ = isExpanded;
  Object* const cell = tabContent->cellOf(indexItem_);
  // The chosen row may be scrolled out of sight and have no cell. Then the wish alone decides
  // about the room below, and fill() sets the cell when it comes back.
  const bool isLonger = cell ? cell->need<ShopItem>().Expand(isExpanded) : isExpanded;
  tabContent->setRoomBelow(isLonger ? indexItem_ : -1, ShopItem::kLonger);
  if (cell && isExpanded) tabContent->object().need<ScrollView>().scrollIntoSight(*cell->rect());
}

bool StoreOwner::hasChosen() const { return StoreScreen::gI().indexItem() >= 0; }

const std::string& StoreOwner::ifEmpty() const { return MyTT::nothingHere; }

void StoreScreen::update() {
  showBalances(*objMoney);
  // After close() there may be one more update, and lookBeside() needs an owner.
  if (!owner_) return;
  btnCommand.SetReady(owner_->hasChosen());
  lookBeside();
}

// The player stands in the middle of what the goods leave free. Where that is too narrow, no part of him
// looks out between them and what else the screen shows.
void StoreScreen::lookBeside() const {
  CameraPlayer* const camera = CameraPlayer::gI();
  if (!camera) return;
  // The strip of tabs, if shown, is where the covered part begins; otherwise it is the panel
  // around the list.
  const Object& first = goListTab && goListTab->activeSelf() ? *goListTab : *tabContent->object().parent();
  const Area screen = objDialog->rect()->onScreen();
  const float right = first.active() ? first.rect()->onScreen().min.x : screen.max.x;
  constexpr float kLeast = 0.15f;
  // On a screen 2000 wide with goods from 1200 on and nothing at the left, 1200 is more than the
  // least 300, so the player stands at 1200 / 2 / 2000 = 0.3. If the owner covers 1000 at the
  // left, only 200 are free, and he goes to 0.25, the middle of the covered part.
  const float left = owner_->freeFrom(),
              middle = right - left > kLeast * screen.width() ? left + right : left;
  camera->lookBeside(middle / 2 / screen.width());
}
