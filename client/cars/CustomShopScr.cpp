/*
 * Opens a paint shop around a copy of the player at the wheel of a car, while the people of the
 * world are hidden. GetModCar is the way in: it notes in `borrowed` what has to be undone, takes
 * camera and stage, and fills one list with decals and one with colours. Each step updates the
 * figure and seats it as soon as its car is there. Trying on paints the copy alone; confirming
 * sends a request with the kind and the id of the style.
 */
#include "client/cars/CustomShopScr.h"

#include "client/cars/CarObj.h"
#include "client/cars/sitInCar.h"
#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/tables/CarStyleTable.h"
#include "client/data/tables/IconTables.h"
#include "client/net/GlobalService.h"
#include "client/shell/Canvas.h"
#include "client/shop/StoreKinds.h"
#include "client/shop/StoreScreen.h"
#include "client/shop/partPrices.h"
#include "client/texts/shop.h"
#include "client/ui/Borrowed.h"
#include "client/ui/display/Hud.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/world/Figure.h"
#include "client/world/Portals.h"
#include "client/world/borrow.h"

using namespace engine;

static constexpr int kAngle = 330;

CustomShopScr::CustomShopScr() { IDscreen = 4; }
CustomShopScr::~CustomShopScr() = default;

static const Hud::Buttons button{{MyScreen::BT_Shop_Mod_Car, [] { CustomShopScr::gI().GetModCar(); }}};
// The gate does not call GetModCar itself: it presses the button's id on whichever screen is
// current.
static const Portals gate{{"shopModCar", [] {},
                           [] {
                             Canvas::gI().currentScreen()->doPerformButton(MyScreen::BT_Shop_Mod_Car);
                             return true;
                           }}};

// --- The goods

static std::shared_ptr<ItemPart> styleOf(const CastType& entry) {
  // May be null, so each of the four callers tests the result before using it.
  return GameData::gI().carStyles->getPart_Car(entry.idItem, entry.type);
}

static InfoItemPopup::Icon pictureOf(const ItemPart& style) {
  // Only the icon's id is kept, so the picture does not depend on the style living on.
  return [id = style.idIcon] { return IconTables::getTexturePar(id); };
}

static StoreLook lookOf(const CastType& entry) {
  const auto style = styleOf(entry);
  if (!style) return {};
  StoreLook look;
  look.picture = pictureOf(*style);
  look.buy = MyTT::buy;
  return look.cost(lowestPrice(*style));
}

static void showDetails(const CastType& entry) {
  if (const auto style = styleOf(entry))
    InfoItemPopup::gI().startClothInfo(style->name, "", "", pictureOf(*style));
}

// Both kinds share their functions, because styleOf hands the entry's type on to the table.
static const StoreKinds kinds{{CastType::XE_HOI_DECAL, lookOf, showDetails},
                              {CastType::XE_HOI_COLOR, lookOf, showDetails}};

void CustomShopScr::ShowInventoryCarMod(int tab) {
  const CarStyleTable& styles = *GameData::gI().carStyles;
  Lists lists;
  // Styles without a rent price are skipped, so what is listed has something to offer. The inner
  // `tab` is the list to fill; the outer one, which it hides here, is the tab to open with.
  const auto add = [&](const auto& from, Tab tab, int8_t kind) {
    for (const auto& style : from)
      if (!rentPricesOf(*style).empty())
        lists[size_t(tab)].push_back(CastType::of(kind, style->ID, style->idIcon));
  };
  add(styles.listItemDecalCar, XE_HOI_DECAL, CastType::XE_HOI_DECAL);
  add(styles.listItemColorCar, XE_HOI_COLOR, CastType::XE_HOI_COLOR);
  start(std::move(lists), {}, tab);
}

// --- Coming and going

void CustomShopScr::takeAgain() {
  GetModCar();
  // Nothing is borrowed if GetModCar gave up, for instance because the car is no longer out. Then
  // there is nothing to show.
  if (!borrowed.isAny()) backToLast();
}

void CustomShopScr::GetModCar() {
  const Mirel* const own = Mirel::own();
  // The first test keeps a second call from borrowing everything again while the shop is open.
  if (borrowed.isAny() || !own || !own->car || !own->car->isActive()) return;
  const Vec3 place = own->car->object().position() + kWholeCar;
  // Asked before the screen is shown: reopened from itself the shop keeps its tab, otherwise it
  // begins with ALL.
  const int tab = IsCurrent() ? typeTab() : ALL;
  if (!rememberLast()) return;
  showNoResetMirel();
  borrowed.onReturn([this] {
    preview.reset();
    // The store is closed only while it still belongs to this screen, and none is made just to be
    // closed.
    if (auto* const store = singleIfMade<StoreScreen>(); store && store->isOf(*this)) store->close();
  });
  borrowCamera(borrowed, CameraPlayer::Type_ShopModCar);
  hidePeople(borrowed);
  preview = std::make_unique<Figure>(Figure::copyOf(*own), place, kAngle);
  preview->isActing = true;  // it sits, and the car says where
  ShowInventoryCarMod(tab);
}

bool CustomShopScr::goBack() {
  backToLast();
  return true;
}

// The people of the world are hidden, and their cars with them.
void sitInCar(Mirel& driver, Vec3 place, int angle) {
  CarObj* const car = driver.car.get();
  // This is called every step but acts once: an active car means that the driver already sits.
  // Until car and body exist it does nothing, and the next step tries again.
  if (!car || car->isActive() || !driver.gameObj) return;
  // Without a parent the car no longer moves along with another object.
  car->object().setParent(nullptr);
  car->SetPosition(place, angle);
  car->Active();
  car->SetIn(driver, 0, false);
  driver.standAction = Base::NGOI_CAR;
  driver.playAction(Base::NGOI_CAR);
}

void CustomShopScr::update() {
  MyScreen::update();
  if (!preview) return;
  preview->update();
  sitInCar(preview->mirel(), preview->place(), kAngle);
}

void CustomShopScr::updateKey() {
  constexpr float kDegreesAPixel = -0.5f;
  CarObj* const car = preview ? preview->mirel().car.get() : nullptr;
  // The turn adds up over the steps of a drag: a delta of 100 pixels gives 100 * -0.5 = -50
  // degrees about the vertical axis.
  if (car && car->isActive() && Canvas::gI().isPointerDrag)
    car->object().setEuler(car->object().euler() + kUp * (Canvas::gI().mouseDelta.x * kDegreesAPixel));
}

// --- Trying on, and buying

bool CustomShopScr::tryOn(const CastType& entry) {
  // Noted before the tests, so it is sent even when the car has not come and the trial fails.
  GlobalService::gI().noteShop(1, 0, entry.idItem);
  const auto style = styleOf(entry);
  CarObj* const car = preview ? preview->mirel().car.get() : nullptr;
  if (!style || !car || !car->isActive()) return false;
  const bool isDecal = entry.type == CastType::XE_HOI_DECAL;
  car->SetCarInfo(isDecal ? CarInfo{.idDecal = style->idImgDecalCar} : CarInfo{.color = style->idColorCar});
  return true;
}

SelectedTypeMoneyBuy::Offer CustomShopScr::offerOf(const ItemPart& style) {
  return {style.name, pictureOf(style), lowestPrice(style).money, rentPricesOf(style)};
}

void CustomShopScr::confirm(const CastType& entry) {
  const auto style = styleOf(entry);
  if (!style) return;
  const bool isDecal = entry.type == CastType::XE_HOI_DECAL;
  // The chosen rent and the number are not passed on. The id is copied, since `style` may be gone
  // when the player decides.
  SelectedTypeMoneyBuy::gI().start(offerOf(*style), [isDecal, id = style->ID](Rent, int16_t) {
    GlobalService::gI().DoBuyModCar(
        isDecal ? GlobalService::TYPE_CAR_BUY_DECAL : GlobalService::TYPE_CAR_BUY_COLOR, id);
  });
}
