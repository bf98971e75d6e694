/*
 * Carries the part that shops of the home share: showing goods, placing an item and finding the
 * way back. isBrowsing_ tells the two states apart, list shown or list hidden, and goBack, browse
 * and the camera lock follow it. Store events come in through Goods, which passes them to the
 * shop's own virtual methods.
 */
#include "client/home/HomeShop.h"

#include "client/home/HouseScr.h"
#include "client/shop/StoreScreen.h"
#include "client/texts/shop.h"
#include "client/world/CameraPlayer.h"
#include "engine/resources/Pictures.h"

using namespace engine;

struct HomeShop::Goods : StoreOwner {
  explicit Goods(HomeShop& shop) : shop(shop) {}
  // Remembers the tab as well, so that takeAgain can open the same one.
  int openTab(size_t tab) override { return shop.openTab(this->tab = tab); }
  const std::string& ifEmpty() const override { return shop.ifEmpty(); }
  size_t id(int row) const override { return shop.id(row); }
  StoreLook look(int row) const override { return shop.look(row); }
  bool use(int row) override {
    shop.use(row);
    return false;  // nothing stays chosen
  }
  void showDetails(int row) override { shop.showDetails(row); }
  void closeStore() override { shop.goBack(); }
  HomeShop& shop;
  size_t tab = 0;
};

HomeShop::HomeShop() : goods_(std::make_unique<Goods>(*this)) {}
// Defined here, where Goods is complete, because the unique_ptr has to delete it.
HomeShop::~HomeShop() = default;

const std::string& HomeShop::ifEmpty() const { return MyTT::nothingHere; }

static void lockCamera(bool isLocked) {
  if (CameraPlayer* const camera = CameraPlayer::gI()) camera->lockCamera = isLocked;
}

TabRow::Tab HomeShop::pictureOf(const std::string& tab) {
  const std::string path = "NewUI/VX2/image/Furniture/MenuLog_Furniture/" + tab;
  return {"", loadSprite(path + "0"), loadSprite(path + "1")};
}

// --- Coming and going

void HomeShop::open(const std::string& title, const std::vector<TabRow::Tab>& tabs, size_t first) {
  if (!rememberLast()) return;
  // Opening again while this screen is current and still holds something borrowed must not
  // register leave a second time.
  if (!IsCurrent() || !borrowed.isAny()) {
    showNoResetMirel();
    borrowed.onReturn([this] { leave(); });
  }
  preview_.end();
  isBrowsing_ = true;
  title_ = title;
  tabs_ = tabs;
  StoreScreen::gI().open(*goods_, title, tabs, first, "/StoreItem");
}

// Passes copies, so that the parameters of open don't refer to the members it assigns.
void HomeShop::takeAgain() { open(std::string(title_), std::vector(tabs_), goods_->tab); }

void HomeShop::leave() {
  preview_.end();
  lockCamera(false);
  // Doesn't create a store just to close it, and leaves it open if it now shows another owner's
  // goods.
  if (auto* const store = singleIfMade<StoreScreen>(); store && store->isOf(*goods_)) store->close();
}

bool HomeShop::goBack() {
  // From a hidden list the first step back returns to the goods, the second leaves the shop.
  isBrowsing_ ? backToLast() : browse();
  return true;
}

void HomeShop::hideGoods() {
  isBrowsing_ = false;
  StoreScreen::gI().showGoods(false);
}

void HomeShop::browse() {
  preview_.end();
  isBrowsing_ = true;
  StoreScreen::gI().showGoods(true);
}

// --- Putting something into the home

void HomeShop::place(std::unique_ptr<HouseItem> item, std::function<void()> sell) {
  // Comes before the preview, so that going back during placement leads to browse, which ends the
  // preview.
  hideGoods();
  preview_.start(std::move(item),
                 {[this] { agree(*preview_.item()); }, [this] { browse(); }, std::move(sell)});
}

void HomeShop::update() {
  MyScreen::update();
  HouseScr::gI().updateHome();
  preview_.update();
}

void HomeShop::updateKey() {
  preview_.updateKey();
  // Set anew at each call: the camera stays still under the list and while an item is held, and is
  // free between drags.
  lockCamera(isBrowsing_ || preview_.isHeld());
}
