#include "client/shop/ShopScr.h"

#include <algorithm>

#include "client/base/MyTT.h"
#include "client/base/maps.h"
#include "client/characters/ActionManager.h"
#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/PartTable.h"
#include "client/net/GlobalService.h"
#include "client/net/ParkService.h"
#include "client/net/TouchCheck.h"
#include "client/shell/Canvas.h"
#include "client/shell/Moment.h"
#include "client/shop/SelectedTypeMoneyBuy.h"
#include "client/shop/StoreScreen.h"
#include "client/things/DynamicObjects.h"
#include "client/ui/InfoPopup.h"
#include "client/ui/MsgPopup.h"
#include "client/ui/Showcase.h"
#include "client/world/Figure.h"
#include "client/world/Load.h"
#include "client/world/MapLoader.h"
#include "client/world/borrow.h"

using namespace engine;

static const At restart(Moment::RestartShop, [] {
  if (auto* const shop = singleIfMade<ShopScr>()) shop->clearData();
});

ShopScr::ShopScr() : lastMap_(maps::kStreet) { IDscreen = 3; }
ShopScr::~ShopScr() { borrowed.giveBack(); }

void ShopScr::setTypeShop(int n) {
  constexpr int kLast = 20;
  TypeShop = n <= kLast ? n : n - kLast;
}

// --- Coming

void ShopScr::show() {
  DynamicObjects::gI().clearListDynamicObj();
  GlobalService::gI().noteShop(0, TypeShop, 0);
  if (Load::gI().mapCurrent != maps::kShops) lastMap_ = Load::gI().mapCurrent;
  IDmap = int16_t(TypeShop);
  MyScreen::show();
  MapLoader::gI().shopType = TypeShop;
  borrowStage(borrowed, CameraPlayer::Type_Shop);
  hidePeople(borrowed);
  borrowed.onReturn([this] {
    clearData();
    MapLoader::gI().shopType = 0;
  });
  isBoy_ = Mirel::own() && Mirel::own()->gender == Base::BOY;
  createDefaultChar();
  showStore();
  MsgPopup::gI().end();
}

void ShopScr::clearData() {
  defaultMirel.reset();
  isJoinShop = false;
  if (auto* const store = singleIfMade<StoreScreen>(); store && store->isOf(*this)) store->close();
}

// --- Goods

bool ShopScr::isOffered(const ItemPart& part) const {
  const bool fits = part.gender == 0 || part.gender == (isBoy_ ? Base::BOY : Base::GIRL);
  return fits && part.shop == TypeShop && part.zOrder != ItemPart::DAU &&
         std::ranges::any_of(part.price, [](int32_t price) { return price > 0; }) &&
         !std::ranges::count(ActionManager::gI().listClothesHide, part.ID);
}

static CastStore::Tab tabOf(int8_t slot) {
  switch (slot) {
    case ItemPart::TOC:
      return CastStore::TOC;
    case ItemPart::AO:
      return CastStore::AO;
    case ItemPart::QUAN:
      return CastStore::QUAN;
    case ItemPart::GIAY:
      return CastStore::GIAY;
    case ItemPart::TAY:
    case ItemPart::CANH:
    case ItemPart::DAYCHUYEN:
    case ItemPart::NHAN:
    case ItemPart::GAY:
    case ItemPart::XE_HOI:
      return CastStore::PHUKIEN;
    case ItemPart::MAT:
      return CastStore::MAT;
    case ItemPart::DOBO:
      return CastStore::DOBO;
    case ItemPart::BABY_TOC:
      return CastStore::BABY_TOC;
    case ItemPart::BABY_DOBO:
      return CastStore::BABY_DOBO;
    default:
      return slot > ItemPart::BABY_DOBO ? CastStore::BABY_CHUNG : CastStore::ITEM_PHU;
  }
}

void ShopScr::showStore() {
  Lists lists;
  for (const auto& part : GameData::gI().parts->listPart)
    if (isOffered(*part)) lists[tabOf(part->zOrder)].push_back(CastType(part->ID, CastType::CLOTH));
  if (!start(std::move(lists))) doBack();
}

void ShopScr::adjust(const CastType&, StoreLook& look) const { look.hasDetails = false; }

// --- Trying on

void ShopScr::createDefaultChar() {
  constexpr int kTowardsCamera = 330;
  defaultMirel.reset();
  if (Mirel::own())
    defaultMirel = std::make_unique<Figure>(Figure::copyOf(*Mirel::own()), Vec3(0, 1, 0), kTowardsCamera);
}

bool ShopScr::tryOn(const CastType& entry) {
  GlobalService::gI().noteShop(1, 0, entry.idItem);
  const auto part = GameData::gI().parts->getPart(entry.idItem);
  if (!part || !defaultMirel || !defaultMirel->isShown()) return false;
  Mirel& figure = defaultMirel->mirel();
  figure.clothes.addNewSeriPart(*part);
  figure.playAction(Base::STAND);
  if (part->actionPart != 0 && figure.clothes.getSeriByID(part->ID))
    figure.playAction(part->actionPart);
  else
    figure.playActionLookClothes(part->zOrder);
  return true;
}

void ShopScr::update() {
  MyScreen::update();
  if (defaultMirel) defaultMirel->update();
}

void ShopScr::updateKey() {
  if (defaultMirel) defaultMirel->updateKey();
}

// --- Buying

void ShopScr::confirm(const CastType& entry) {
  const auto part = GameData::gI().parts->getPart(entry.idItem);
  if (!part) return;
  SelectedTypeMoneyBuy::gI().start(SelectedTypeMoneyBuy::offerOf(*part), [id = part->ID](auto& chosen) {
    constexpr int kBuy = 1, kNoVoucher = -1;
    GlobalService::gI().sendVoucher(kBuy, id, int(chosen.rent), kNoVoucher);
  });
}

void ShopScr::onBuyPart(const Bought& bought) {
  Purse& purse = Canvas::gI().purse;
  purse.money1 -= bought.coins;
  const int32_t locked = std::min(bought.gems, purse.money3);
  purse.money3 -= locked;
  purse.money2 -= bought.gems - locked;

  std::vector<int16_t> worn = bought.worn;
  for (const int16_t id : bought.parts)
    if (std::ranges::find(worn, id) == worn.end()) worn.push_back(id);
  constexpr int8_t kFirstOfBabies = 50;
  std::erase_if(worn, [](int16_t id) {
    const auto part = GameData::gI().parts->getPart(id);
    return !part || part->zOrder >= kFirstOfBabies;
  });
  if (Mirel::own()) Mirel::own()->clothes.SetListPart(worn);
  InfoPopup::gI().startOK(MyTT::banDaMuaVatPhamThanhCong);
  if (IsCurrent()) createDefaultChar();
}

// --- Leaving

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
  MsgPopup::gI().startWaiting();
  GlobalService::gI().doGetHandler(Canvas::PARK_TYPE);
}

void ShopScr::exit() {
  Load::gI().isChangeZone = false;
  TypeShop = 1;
  ParkService::gI().doJoin(lastMap_, -1, Vec3(0));
}

static const Showcase showcase("ShopScr", [] { ShopScr::gI().show(); });
