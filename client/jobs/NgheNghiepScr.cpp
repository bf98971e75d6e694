/*
 * Shows the recipes of a craft stage by stage, with the materials and extras that the chosen one
 * needs. `setLevelJob` takes the player's job and opens its stage; `showStage` picks the recipes
 * out of `listMore` and chooses one, and `setCreateWorkingJob` clears the extras and paints it
 * all. Extras are chosen in the store grid, which comes back through `confirm`. What is owned is
 * counted anew at each painting, and `update` paints again when the inventory has changed. While
 * `isBuildJob_` is set, the stage, the recipe and the extras stay as they are.
 */
#include "client/jobs/NgheNghiepScr.h"

#include <algorithm>

#include "client/base/amounts.h"
#include "client/data/GameData.h"
#include "client/data/LatePicture.h"
#include "client/data/ResGame.h"
#include "client/data/pictures.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/ItemTable.h"
#include "client/data/tables/ProductTable.h"
#include "client/farm/Warehouse.h"
#include "client/home/FarmService.h"
#include "client/home/HouseScr.h"
#include "client/inventory/Inventory.h"
#include "client/net/GlobalService.h"
#include "client/shell/Main.h"
#include "client/shell/Moment.h"
#include "client/shop/StoreScreen.h"
#include "client/shop/kinds.h"
#include "client/texts/captions.h"
#include "client/texts/inventory.h"
#include "client/texts/jobs.h"
#include "client/texts/refusals.h"
#include "client/texts/shop.h"
#include "client/ui/Showcase.h"
#include "client/ui/display/Hud.h"
#include "client/ui/parts/showCount.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/InfoPopup.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RecycledList.h"

using namespace engine;

static const std::string kCraft = "BackGround_Item/";
static const Window<NgheNghiepScr> window(
    "/Scrs/NgheNghiepScr",
    {part("BtnBack", &NgheNghiepScr::btnBack), part("BtnShop", &NgheNghiepScr::btnShop),
     part("BgStore/LevelJob", &NgheNghiepScr::txtStage),
     part("BgStore/Slider/TxtPercent", &NgheNghiepScr::txtLevel),
     part("BgStore/next", &NgheNghiepScr::btnNext), part("BgStore/back", &NgheNghiepScr::btnPrevious),
     part("BgStore/ScrollViewTab", &NgheNghiepScr::tabContent),
     part(kCraft + "ImgItem/ImgJob", &NgheNghiepScr::imgJob),
     part(kCraft + "ImgItem/Delay", &NgheNghiepScr::delay), part(kCraft + "Name", &NgheNghiepScr::txtName),
     part(kCraft + "Info", &NgheNghiepScr::txtInfo), part(kCraft + "Extras", &NgheNghiepScr::txtExtras),
     part(kCraft + "ImgItem/ImgBgCell/Cell_{}", &NgheNghiepScr::btnSubs),
     part(kCraft + "Background_Da/Image/Rock/Rock_{}", &NgheNghiepScr::btnRocks),
     part(kCraft + "Background_Da/BtnCheTao", &NgheNghiepScr::btnCheTao),
     part("Money/Xu", &NgheNghiepScr::objXu), part("Money/Luong", &NgheNghiepScr::objLuong)});

// Asks with 0 and no craft, where `ChooseJobPopup` sends 1 and the craft chosen.
static const Hud::Buttons button{{MyScreen::BT_JOB, [] { GlobalService::gI().sendJob(0, -1); },
                                  [] { return !HouseScr::gI().IsCurrent(); }}};

static const At anotherPlayer(Moment::AccountChanged, [] {
  // `singleIfMade` is used so that a change of account doesn't build the screen just to empty its
  // list.
  if (auto* const screen = singleIfMade<NgheNghiepScr>()) screen->listMore.clear();
});

NgheNghiepScr::NgheNghiepScr() { SetNewUI(); }

static void openShop() {
  constexpr int kForCrafts = 5;
  GlobalService::gI().getInfoShopSupItem(usefulKinds::Open, kForCrafts, 0);
}

void NgheNghiepScr::SetNewUI() {
  objScreen = window.make(*this, Main::gI().panelOut.get());
  // Without the template there are no buttons to bind; `showStage` checks `objScreen` for the same
  // reason.
  if (!objScreen) return;
  btnBack.SetActionOnClick([this] { goBack(); });
  btnShop.SetActionOnClick([] { InfoPopup::gI().startOK(MyTT::chucnangdangduocxaydung); });
  // No check of the range here, as `showStage` brings any stage back into it.
  btnNext.SetActionOnClick([this] { showStage(indexStateJob_ + 1); });
  btnPrevious.SetActionOnClick([this] { showStage(indexStateJob_ - 1); });
  btnCheTao.SetActionOnClick([this] { build(); });
  for (size_t i = 0; i < btnSubs.size(); ++i) btnSubs[i].SetActionOnClick([this, i] { chooseExtra(i); });
}

// Starts from the player's own stage, so that one can be reached even if no recipe asks for it.
int NgheNghiepScr::StageMaxJob() const {
  int most = job_.StageJob;
  for (const auto& each : listMore)
    if (isOfJob(each)) most = std::max<int>(most, each.stateRequire);
  return most;
}

// --- Coming and going

void NgheNghiepScr::setLevelJob(const Job& job) {
  if (isBuildJob_ || !rememberLast()) return;  // what is built tells what is new by itself
  job_ = job;
  // The materials are asked for on the way in, not when a new level arrives while the screen is
  // already open.
  if (!IsCurrent()) {
    showNoResetMirel();
    askForMaterials();
  }
  // `showStage` returns early for the stage that is already shown. With -1 it always goes on, so a
  // new level also unlocks cells on the same stage.
  indexStateJob_ = -1;
  showStage(job_.StageJob);
}

// Also when the player comes back from the shop of materials.
void NgheNghiepScr::OnShow() {
  // Without this a second call, after a visit to the shop, would set up the return again.
  if (borrowed.isAny()) return;
  borrowed.onReturn([this] {
    ++craft_;
    // If the flag stayed set, `setLevelJob`, `showStage` and `update` would do nothing the next
    // time.
    isBuildJob_ = false;
    StoreScreen::closeOf(*this);
  });
}

bool NgheNghiepScr::goBack() {
  // The first step back closes the grid of extras, the next one leaves the screen.
  if (StoreScreen::gI().isOf(*this))
    StoreScreen::gI().close();
  else
    backToLast();
  return true;
}

void NgheNghiepScr::update() {
  MyScreen::update();
  // During a craft the new number isn't taken over here, so the change is still noticed once the
  // flag falls.
  if (seenInventory_ == Inventory::gI().changes || isBuildJob_) return;
  seenInventory_ = Inventory::gI().changes;
  paintMaterials();
  paintExtras();
}

// --- The recipes

void NgheNghiepScr::showStage(int stage) {
  if (isBuildJob_ || !objScreen) return;
  const int last = StageMaxJob();
  // Has to come before the clamp, which hides that the stage was too high. With 3 as the last
  // stage, 4 gives the message and becomes 3; -1 becomes 0 without a word.
  if (stage > last) InfoPopup::gI().startOK(MyTT::maxBacBuildJob);
  stage = std::clamp(stage, 0, last);
  if (stage == indexStateJob_) return;
  indexStateJob_ = stage;
  listItemContain_.clear();
  for (const auto& each : listMore)
    if (isOfJob(each) && each.stateRequire == stage) listItemContain_.push_back(each);
  // Sorted by the level needed, so that the search below finds the easiest recipe first. Those of
  // equal level keep their order from `listMore`.
  std::ranges::stable_sort(listItemContain_, {}, &ItemCreateJob::lvlJobRequire);
  // With levels 2, 5 and 8 and a player at 5 this takes the one for 2. If all are too high, none
  // is chosen and the list still shows them locked.
  const auto first = std::ranges::find_if(
      listItemContain_, [this](const ItemCreateJob& each) { return each.lvlJobRequire <= job_.LevelJob; });
  setCreateWorkingJob(first == listItemContain_.end() ? Recipe() : *first);
  tabContent->scrollToRow(0);
}

// Takes a copy, since painting gives the cells new click functions, perhaps also the one that made
// this call.
void NgheNghiepScr::setCreateWorkingJob(Recipe recipe) {
  itemSelect_ = std::move(recipe);
  // An extra belongs to the recipe it was chosen for, and the new one may not accept it.
  IdSub_.fill(-1);
  paint();
}

static PictureOf pictureOf(const ItemCreateJob& recipe) {
  constexpr uint8_t kClothes = 4;
  return recipe.typeItem == kClothes ? pictureOfPart(recipe.ID) : pictureOfItem(recipe.ID);
}

void NgheNghiepScr::paint() {
  btnCheTao.SetText(MyTT::tao);
  // Stages count from 0 inside and from 1 on the screen.
  txtStage->setText(toUpper(MyTT::stage) + " " + std::to_string(indexStateJob_ + 1));
  txtLevel->setText(std::to_string(job_.LevelJob));
  tabContent->show(listItemContain_, &ItemCreateJob::ID,
                   [this](Object& cell, const ItemCreateJob& recipe) { fillCell(cell, recipe); });
  paintSlots();
}

void NgheNghiepScr::fillCell(Object& cell, const ItemCreateJob& recipe) {
  // The click function below keeps this value, so a new level takes effect when the cells are
  // filled again.
  const bool isLocked = job_.LevelJob < recipe.lvlJobRequire;
  cell.find("icon")->need<LatePicture>().SetImage(pictureOf(recipe));
  cell.find("Name")->need<Label>().setText(recipe.nameItem);
  cell.find("Focus")->setActive(itemSelect_ == recipe);
  cell.find("Lock")->setActive(isLocked);
  cell.find("Info")->need<Button>().setOnClick([recipe] {
    InfoItemPopup::gI().startBoxItemInfo(recipe.nameItem, "", pictureOf(recipe), -1, recipe.infoItem);
  });
  // A locked recipe tells the level it needs. A tap on the chosen one does nothing, so its extras
  // are kept.
  cell.need<Button>().setOnClick([this, recipe, isLocked] {
    if (isLocked)
      InfoPopup::gI().startOK(MyTT::craftMustBe + std::to_string(recipe.lvlJobRequire) + MyTT::toMakeThis);
    else if (!isBuildJob_ && itemSelect_ != recipe)
      setCreateWorkingJob(recipe);
  });
}

// --- What the chosen one needs

// What the own farm gives lies in its warehouse, under the same name.
int NgheNghiepScr::owned(int16_t material) {
  // Adds up two stores: with 3 in the inventory and 5 of the product of that name in the
  // warehouse, the result is 8. A material missing from the item table counts from the inventory
  // alone.
  int count = Inventory::gI().numItemInventoryByIdInfo(material, ItemInventory::ITEM);
  const auto info = GameData::gI().items->getItemInventoryInfo(material);
  for (const auto& each : Warehouse::gI().listStoreProduct) {
    const auto product = GameData::gI().products->getProductInfo(each.IDProduct);
    if (info && product && product->name == info->name) addWithin(count, each.countProduct);
  }
  return count;
}

// The list of things comes last, and shows.
void NgheNghiepScr::askForMaterials() {
  // `update` watches the changes of the inventory and not of the warehouse, so the products must
  // be asked for first to be counted when the screen paints again.
  FarmService::gI().getStoreProduct();
  Inventory::gI().ask();
}

static void showPicture(Object& slot, PictureOf picture) {
  Object& icon = *slot.find("Icon");
  // Must be tested before the next line, which moves the picture away.
  icon.setActive(picture != nullptr);
  icon.need<LatePicture>().SetImage(std::move(picture));
}

void NgheNghiepScr::paintSlots() {
  // All is painted from the present inventory, so `update` needn't do it again for this change.
  seenInventory_ = Inventory::gI().changes;
  // With nothing chosen a default recipe takes its place, so the same lines also clear what was
  // there before.
  const ItemCreateJob recipe = itemSelect_.value_or(ItemCreateJob());
  imgJob->SetImage(itemSelect_ ? pictureOf(recipe) : nullptr);
  txtName->setText(recipe.nameItem);
  txtInfo->setText(recipe.infoItem);
  delay->setFill(0);
  for (const auto& [line, price] : {std::pair(objXu, recipe.priceXu), {objLuong, recipe.priceGem}}) {
    // A currency that the recipe doesn't ask for is hidden.
    line->setActive(price >= 1);
    line->find("Bg/numMoney")->need<Label>().setText(ResGame::convertMoneyToString(price));
  }
  paintMaterials();
  paintExtras();
}

// Whoever taps it all the same reads what is missing.
void NgheNghiepScr::paintButton() { btnCheTao.SetReady(!fault()); }

// `isUsed`: a craft has just ended, and the list of what is left still comes.
void NgheNghiepScr::paintMaterials(bool isUsed) {
  const ItemCreateJob recipe = itemSelect_.value_or(ItemCreateJob());
  for (size_t i = 0; i < btnRocks.size(); ++i) {
    Object& slot = btnRocks[i].button->object();
    slot.setActive(i < recipe.listMat.size());
    // A slot beyond the recipe's materials is hidden by now and must be skipped, as `listMat` has
    // no entry for it.
    if (!slot.activeSelf()) continue;
    const MatItemCreateJob& material = recipe.listMat[i];
    // Right after a craft the old inventory still holds what was spent. With 10 owned and 4 needed
    // it shows 6, and it stops at 0.
    const int count = std::max(owned(material.IDMat) - (isUsed ? material.numAdd : 0), 0);
    const bool isEnough = count >= material.numAdd;
    showPicture(slot, pictureOfItem(material.IDMat));
    slot.find("Plus")->setActive(false);
    slot.find("Block")->setActive(!isEnough);
    // A slot with enough gets an empty action, which also removes the way to the shop left from an
    // earlier painting.
    btnRocks[i].SetActionOnClick(isEnough ? std::function<void()>() : openShop);
    showCount(slot, "<color=" + std::string(isEnough ? "#004B89" : "red") + ">" + std::to_string(count) +
                        "</color>/" + std::to_string(material.numAdd));
  }
  paintButton();
}

void NgheNghiepScr::paintExtras() {
  txtExtras->setText(itemSelect_ && !itemSelect_->listSub.empty() ? MyTT::extras : "");
  for (size_t i = 0; i < btnSubs.size(); ++i) {
    Object& slot = btnSubs[i].button->object();
    // The slots are shown just for a recipe that takes extras. An empty one has a plus, a chosen
    // one its picture.
    slot.setActive(itemSelect_ && !itemSelect_->listSub.empty());
    showPicture(slot, IdSub_[i] == -1 ? nullptr : pictureOfItem(IdSub_[i]));
    slot.find("Plus")->setActive(IdSub_[i] == -1);
    slot.find("Block")->setActive(IdSub_[i] != -1 && owned(IdSub_[i]) == 0);  // used up
  }
  paintButton();
}

// --- Extras

const std::string& NgheNghiepScr::title() const { return MyTT::RuongDo; }

void NgheNghiepScr::chooseExtra(size_t slot) {
  if (!itemSelect_ || isBuildJob_ || itemSelect_->listSub.empty()) return;
  // Remembered for `addSubItemJob`, which writes the answer into this slot when the player has
  // chosen.
  indexSubJob_ = slot;
  // The first entry has the id -1 and stands for no extra, so a slot can be emptied again.
  List list{CastType::of(CastType::SUB_JOB, -1, -1)};
  for (const auto& each : itemSelect_->listSub) {
    const auto item = GameData::gI().items->getItemInventoryInfo(each.IDMat);
    // What already lies in one of the slots isn't offered a second time.
    if (item && item->type == ItemInventory::SUB_JOB && std::ranges::count(IdSub_, each.IDMat) == 0)
      list.push_back(CastType::of(CastType::SUB_JOB, each.IDMat, each.IDMat));
  }
  start({}, std::move(list));
  objScreen->setActive(false);  // until the grid closes
}

void NgheNghiepScr::adjust(const CastType& entry, StoreLook& look) const {
  const bool isNone = entry.idItem == -1;
  if (isNone) look.picture = [] { return MyImage::createImagePNG("NewUI/VX2/image/Jobs/NoExtra"); };
  // An extra that the player has run out of stays in the list as "x0", and `confirm` refuses it.
  look.text = isNone ? MyTT::Empty : "x" + std::to_string(owned(entry.idInfo));
  look.hasDetails = !isNone;
  look.buy = MyTT::sudung;
}

void NgheNghiepScr::confirm(const CastType& entry) {
  // The entry for no extra passes without a count, as there is nothing to own.
  if (entry.idItem != -1 && owned(entry.idInfo) == 0) return InfoPopup::gI().startOK(MyTT::KoDuNguyenLieu);
  addSubItemJob(entry.idItem);
}

void NgheNghiepScr::addSubItemJob(int16_t id) {
  IdSub_[indexSubJob_] = id;
  StoreScreen::gI().close();
  paintExtras();
}

void NgheNghiepScr::closeStore() { StoreScreen::gI().close(); }

static const Showcase showcase("NgheNghiepScr", [] {
  const auto& all = GameData::gI().jobs->listItemCreateJob;
  // The recipes must be there first, because `setLevelJob` picks from them at once.
  NgheNghiepScr::gI().listMore.assign(all.begin(), all.end());
  NgheNghiepScr::gI().setLevelJob({0, 3, 0});
});
