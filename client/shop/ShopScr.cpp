/*
 * Runs a shop as a screen: it opens a store with the goods, puts a figure, pet or baby on a stage
 * to try them on, and sends purchases to the server. setTypeShop() must name the shop before
 * show(), which borrows the room, sets the stage and fills the store. isBoy_ decides both whose
 * goods are listed and who stands there. Buying goes from confirm() through the popup to the
 * server; onBuyPart() applies the answer. doBack() clears the stage and asks for the way back,
 * while exit() takes it.
 */
#include "client/shop/ShopScr.h"

#include <algorithm>

#include "client/cars/sitInCar.h"
#include "client/characters/Mirel.h"
#include "client/characters/PetOnShow.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/inventory/Inventory.h"
#include "client/net/GlobalLogicHandler.h"
#include "client/net/GlobalService.h"
#include "client/net/TouchCheck.h"
#include "client/pets/Pet.h"
#include "client/pets/PetManager.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/shop/RaceStoreScreen.h"
#include "client/shop/SelectedTypeMoneyBuy.h"
#include "client/shop/StoreScreen.h"
#include "client/shop/kinds.h"
#include "client/shop/petGoods.h"
#include "client/shop/shopRoom.h"
#include "client/texts/buying.h"
#include "client/texts/pets.h"
#include "client/texts/shop.h"
#include "client/ui/Showcase.h"
#include "client/ui/kinds.h"
#include "client/ui/popups/InfoPopup.h"
#include "client/ui/popups/MsgPopup.h"
#include "client/ui/popups/UIQuickMsgPopup.h"
#include "client/world/Figure.h"
#include "engine/resources/Pictures.h"
#include "engine/ui/Picture.h"

using namespace engine;

// singleIfMade keeps a restart from making a shop only to clear it.
static const At restart(Moment::RestartShop, [] {
  if (auto* const shop = singleIfMade<ShopScr>()) shop->clearData();
});
static void leave() { ShopScr::gI().exit(); }
static bool isLeaving() { return ShopScr::gI().isLeaving(); }
static const GlobalLogicHandler::GoesOn ways{{Canvas::PARK_TYPE, leave, isLeaving},
                                             {Canvas::HOUSE_TYPE, leave, isLeaving}};

static constexpr const char* kNameless = "0";

ShopScr::ShopScr() {
  IDscreen = 3;
  isOnOwnMap = true;
}
ShopScr::~ShopScr() = default;

// Numbers above 20 name the same shops again: 27 becomes 7, Pets.
void ShopScr::setTypeShop(int n) {
  constexpr int kLast = 20;
  TypeShop = n <= kLast ? n : n - kLast;
}

// --- Coming and going

static int8_t ownGender() { return Mirel::own() ? Mirel::own()->gender : int8_t(Base::BOY); }

// Opened anew, it stays at its tab.
void ShopScr::show() {
  // Must be read before IDmap is set below, or another shop would look like the one already open
  // and keep its tab.
  const int tab = IsCurrent() && IDmap == TypeShop ? typeTab() : ALL;
  GlobalService::gI().noteShop(noteKinds::Shop, TypeShop, 0);
  // The way back is noted before this screen is shown.
  wayBack_.remember();
  IDmap = int16_t(TypeShop);
  MyScreen::show();
  borrowShopRoom(borrowed, TypeShop);
  borrowed.onReturn([this] { clearData(); });
  isBoy_ = ownGender() == Base::BOY;
  const Pet* const baby =
      Mirel::own() ? PetManager::gI().mainPet(*Mirel::own(), PetManager::Kind::Babies) : nullptr;
  if (TypeShop == ShopGoods::Babies) {
    // In the babies' shop the goods follow the gender of the player's baby, not of the player.
    // Without a baby the player's gender stays and a message is shown.
    if (baby) isBoy_ = baby->type == Pet::kFirstDressed;
    if (!baby) addQuickMsgNow(MyTT::forBabies);
  }
  // Needs isBoy_ in its final state, as it picks the figure or baby by it.
  createDefaultChar();
  if (TypeShop == ShopGoods::Pets) showOwnPet();
  MsgPopup::gI().end();
  Inventory::gI().ask();
  // A shop without goods is left again at once.
  if (!openStore(goods_.of(TypeShop, isBoy_), tab)) doBack();
}

// Until another one is looked at.
void ShopScr::showOwnPet() {
  const Pet* const pet =
      Mirel::own() ? PetManager::gI().mainPet(*Mirel::own(), PetManager::Kind::Pets) : nullptr;
  if (pet) showPet(int16_t(pet->IDinfo));
}

void ShopScr::showPet(int16_t kind) {
  constexpr Vec3 kBeside{13, 0, 0};  // away from the goods, which cover more of a narrow window
  PetManager::gI().loadPetShowInfo({.IDpet = kind, .IDinfo = kind}, kStage + kBeside, kTowardsCamera);
}

// Also runs when the room is given back, so it must bear being called twice. Only stores that show
// this shop's goods are closed, and nothing is made just to be cleared.
void ShopScr::clearData() {
  defaultMirel.reset();
  if (auto* const pets = singleIfMade<PetManager>()) pets->clearPetShowInfo();
  StoreScreen* const stores[]{singleIfMade<StoreScreen>(), singleIfMade<RaceStoreScreen>()};
  for (StoreScreen* const each : stores)
    if (each && each->isOf(*this)) each->close();
}

void ShopScr::closeStore() {
  const TouchCheck touch;
  doBack();
}

bool ShopScr::goBack() {
  closeStore();
  return true;
}

void ShopScr::doBack() {
  clearData();
  // The flag is reset as it is read, so the next shop doesn't open in the race store by mistake.
  std::exchange(isNewCarShop, false) ? WayBack::toOverview() : wayBack_.ask();
}

void ShopScr::exit() {
  // Back to the default, so the number of this shop doesn't outlast the visit.
  TypeShop = ShopGoods::Clothes;
  wayBack_.go();
}

// --- Goods

StoreScreen& ShopScr::store() const { return isNewCarShop ? RaceStoreScreen::gI() : StoreScreen::gI(); }

bool ShopScr::isOpen() const { return IsCurrent() && IDmap == TypeShop && store().isOf(*this); }

bool ShopScr::openStore(Lists lists, int tab) {
  // Filling the store comes first, since showButtons() does nothing without a window.
  const bool hasGoods = start(std::move(lists), {}, tab);
  showButtons();
  return hasGoods;
}

static void showChoice(MyButton& button, const char* name, bool isChosen) {
  button.SetSprite(loadSprite("NewUI/VX2/image/Popup - Store/" + std::string(name) + (isChosen ? "1" : "0")));
}

void ShopScr::showButtons() {
  StoreScreen& store = StoreScreen::gI();
  // The race store has its own window and pets aren't split by gender, so neither gets these
  // buttons.
  if (!store.objDialog || TypeShop == ShopGoods::Pets || isNewCarShop) return;
  store.objGender->setActive(true);
  showChoice(store.btnMale, "Bt_Sx_B_", isBoy_);
  showChoice(store.btnFemale, "Bt_Sx_G_", !isBoy_);
  store.btnMale.SetActionOnClick([this] { switchGender(true); });
  store.btnFemale.SetActionOnClick([this] { switchGender(false); });
  store.btnReset.SetActive(true);
  store.btnReset.SetActionOnClick([this] { refeshClothPlayer(); });
}

void ShopScr::switchGender(bool isBoy) {
  // A switch is also refused while the present figure isn't shown yet. A baby has no defaultMirel
  // and so doesn't hold it up.
  if (isBoy == isBoy_ || (defaultMirel && !defaultMirel->isShown())) return;
  isBoy_ = isBoy;
  createDefaultChar();
  openStore(goods_.afterSwitch(TypeShop, isBoy_));
}

// For ever: nobody pays for it again.
static bool isOwned(const CastType& entry) {
  const auto* const own = entry.type == CastType::CLOTH ? Inventory::gI().getPiece(entry.idItem) : nullptr;
  // An empty leftTime means no end. A piece that is only rented doesn't count and can be bought
  // again.
  return own && own->leftTime.empty();
}

// Changes a cell's look to fit the player: the buy button goes if the goods are for the other
// gender or already owned. Only owned goods lose their price, which makes way for a word.
void ShopScr::adjust(const CastType& entry, StoreLook& look) const {
  look.hasDetails = TypeShop == ShopGoods::Pets;
  const bool isOwn = isOwned(entry);
  if (!canBuy() || isOwn) look.buy.clear();
  if (!isOwn) return;
  look.money = Money::None;
  look.text = MyTT::owned;
  look.old.clear();
}

// --- Who tries things on

bool ShopScr::sellsCars() const { return TypeShop == ShopGoods::Cars || TypeShop == ShopGoods::Races; }
bool ShopScr::isMainChar() const { return isBoy_ == (ownGender() == Base::BOY); }
// In the babies' shop isBoy_ speaks of the baby, so comparing it with the player's gender would
// wrongly forbid buying.
bool ShopScr::canBuy() const { return isMainChar() || TypeShop == ShopGoods::Babies; }

// For babies defaultMirel stays null, and tryOn(), updateKey() and refeshClothPlayer() take that
// as the sign that no figure stands there.
void ShopScr::createDefaultChar() {
  defaultMirel.reset();
  if (TypeShop == ShopGoods::Babies) return loadBaby();
  std::unique_ptr<Mirel> who;
  if (isMainChar() && Mirel::own()) {
    // A copy, so that trying things on leaves the player's own figure as it was. For the other
    // gender, or without an own figure, a new one gets a fixed set of clothes.
    who = Figure::copyOf(*Mirel::own());
  } else {
    static constexpr int16_t kBoys[]{1, 2, 4, 6, 8}, kGirls[]{10, 101, 167, 174, 108};
    who = std::make_unique<Mirel>();
    who->gender = isBoy_ ? Base::BOY : Base::GIRL;
    who->clothes.SetListPart(isBoy_ ? kBoys : kGirls);
  }
  defaultMirel = standOnStage(std::move(who));
  defaultMirel->isActing = sellsCars();
}

// The player's own, if it is one of those that the goods are for.
void ShopScr::loadBaby() {
  constexpr int16_t kBoy = 22, kGirl = 23;
  PetManager& pets = PetManager::gI();
  const Pet* const own = Mirel::own() ? pets.mainPet(*Mirel::own(), PetManager::Kind::Babies) : nullptr;
  const int16_t kind = isBoy_ ? kBoy : kGirl;
  pets.loadPetShowInfo({.IDpet = kind, .IDinfo = kind, .name = kNameless}, kStage, kTowardsCamera);
  // The own baby's clothes are put on only if it is old enough to be dressed and of the gender
  // shown; kFirstDressed itself is the boy, later types count as girls.
  if (!own || own->type < Pet::kFirstDressed || isBoy_ != (own->type == Pet::kFirstDressed)) return;
  for (const auto& part : own->clothes.listPart) pets.petInfo->clothes.addPart(part->idPart, 0);
}

void ShopScr::refeshClothPlayer() {
  // Where cars are sold a new figure is made instead of undressing the old one, which may be
  // sitting in a car.
  if (sellsCars())
    createDefaultChar();  // gets out
  else
    defaultMirel ? defaultMirel->undress() : loadBaby();
  chooseNothing();
}

void ShopScr::update() {
  MyScreen::update();
  // exchange() returns the count seen last time, so the cells are drawn again only after the
  // inventory has changed, for instance when a purchase makes something owned.
  if (std::exchange(inventory_, Inventory::gI().changes) != Inventory::gI().changes) store().refresh();
  if (defaultMirel) defaultMirel->update();
  // tryOn() only adds the car to the clothes; seating the figure is left to this call in each
  // update.
  if (defaultMirel && sellsCars()) sitInCar(defaultMirel->mirel(), kStage + kWholeCar, kTowardsCamera);
  wayBack_.update();
}

void ShopScr::updateKey() {
  if (defaultMirel)
    defaultMirel->updateKey();
  else if (const auto& baby = PetManager::gI().petInfo)
    baby->updateRotateAround();
}

// --- Trying on

bool ShopScr::tryOn(const CastType& entry) {
  GlobalService::gI().noteShop(noteKinds::TriedOn, 0, entry.idItem);
  if (entry.type == CastType::PET) {
    showPet(entry.idItem);
    return true;
  }
  if (entry.type == CastType::PET_ITEM) {
    // An item for pets brings the player's own pet back in place of one looked at before. Clearing
    // first leaves the stage empty if there is none.
    PetManager::gI().clearPetShowInfo();
    showOwnPet();
  }
  if (entry.type != CastType::CLOTH) return true;

  const auto part = GameData::gI().parts->getPart(entry.idItem);
  if (!part) return false;
  if (!defaultMirel) {
    tryOnBaby(*part);
    return true;
  }
  if (!defaultMirel->isShown()) return false;
  if (sellsCars()) defaultMirel->mirel().SetParentObj(nullptr);  // out of the one before, which goes
  defaultMirel->mirel().clothes.addNewSeriPart(*part);
  defaultMirel->admire(*part);
  return true;
}

void ShopScr::tryOnBaby(const ItemPart& part) {
  if (const auto& baby = PetManager::gI().petInfo) baby->clothes.addPart(part.ID, 0);
}

// --- Buying

void ShopScr::confirm(const CastType& entry) {
  if (entry.type != CastType::CLOTH) return startRequestBuyItemPet(entry);
  // The same conditions take the buy button away in adjust(); they are tested again here before
  // anything is opened.
  if (!canBuy() || isOwned(entry)) return;
  if (const auto part = GameData::gI().parts->getPart(entry.idItem)) buyPart(*part);
}

void ShopScr::buyPart(const ItemPart& part) {
  // The popup doesn't wait for the vouchers: it opens with plain prices, and a list can be added
  // later.
  if (!isNewCarShop) GlobalService::gI().sendVoucher(voucherKinds::All, part.ID, 0, 0);
  SelectedTypeMoneyBuy::gI().start(
      SelectedTypeMoneyBuy::offerOf(part), [id = part.ID](Rent chosen, int16_t voucher) {
        GlobalService::gI().sendVoucher(voucherKinds::Buy, id, int(chosen), voucher);
      });
}

void ShopScr::onBuyPart(const Bought& bought) {
  for (const Price paid : {Price{Money::Coins, bought.coins}, Price{Money::Gems, bought.gems}})
    paid.takeFrom(Canvas::gI().purse);
  // The new outfit is what the server says is worn plus the bought parts not yet in it: worn 3, 5
  // and bought 5, 8 give 3, 5, 8. Unknown parts and those for babies are then dropped, as this
  // list dresses the player.
  std::vector<int16_t> worn = bought.worn;
  for (const int16_t id : bought.parts)
    if (std::ranges::find(worn, id) == worn.end()) worn.push_back(id);
  std::erase_if(worn, [](int16_t id) {
    const auto part = GameData::gI().parts->getPart(id);
    return !part || ItemPart::isForBabies(part->zOrder);
  });
  if (Mirel::own()) Mirel::own()->clothes.SetListPart(worn);
  // The list is moved away here, so the player's own figure must be dressed before.
  if (defaultMirel) defaultMirel->dress(std::move(worn));
  // The answer to this is what lets the store mark the new goods as owned, by way of update().
  Inventory::gI().ask();
  const bool hasCar = std::ranges::any_of(bought.parts, [](int16_t id) {
    const auto part = GameData::gI().parts->getPart(id);
    return part && part->zOrder == ItemPart::XE_HOI;
  });
  InfoPopup::gI().startOK(MyTT::banDaMuaVatPhamThanhCong + (hasCar ? " " + MyTT::carWaits : ""));
}

static const Showcase showcase("ShopScr", [] { ShopScr::gI().show(); });
