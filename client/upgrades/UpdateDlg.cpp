/*
 * Builds the upgrade window, opens and leaves it, and draws it from the current choices. Nearly
 * everything leads to `paint`, which works out the recipe, recounts the extras and then fills
 * name, materials, extras and prices from them. `update` is the clock: it ends an attempt once
 * flight and answer are both there, and repaints when the inventory has changed. The choices, the
 * recipe and the attempt's flags are shared with the code that chooses and the code that tries.
 */
#include "client/upgrades/UpdateDlg.h"

#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/LatePicture.h"
#include "client/data/ResGame.h"
#include "client/data/pictures.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/net/Session.h"
#include "client/shell/Main.h"
#include "client/shop/StoreScreen.h"
#include "client/texts/inventory.h"
#include "client/ui/Showcase.h"
#include "client/ui/parts/showCount.h"
#include "client/upgrades/preview.h"
#include "client/world/Figure.h"
#include "engine/resources/Pictures.h"
#include "engine/text/letters.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

using namespace engine;

// These stand before `window`, which uses them while it is initialised: within one source file,
// statics are set up from top to bottom. A `{}` in a path is bound to a whole array of buttons.
static const std::string kItem = "BackGround_Item/ImgItem", kRock = "BackGround_Item/Background_Da/";
static const Window<UpdateDlg> window(
    "/Scrs/UpdateDlgScr",
    {part("BtnBack", &UpdateDlg::btnBack), part("BtnAuto", &UpdateDlg::btnAuto),
     part("BackGround_Item/TextTitle", &UpdateDlg::txtTitle), part(kItem, &UpdateDlg::btnItem),
     part(kItem + "/Upgrade_Complete", &UpdateDlg::objComplete),
     part("BackGround_Item/BetterChance", &UpdateDlg::txtBetterChance),
     part(kItem + "/ImgBgCell/Cell_{}", &UpdateDlg::btnSubs),
     part(kRock + "Image/Rock/Rock_{}", &UpdateDlg::btnRocks), part(kRock + "BtnGhep", &UpdateDlg::btnGhep),
     part(kRock + "Hint", &UpdateDlg::txtHint), part("Money/Xu", &UpdateDlg::objXu),
     part("Money/Luong", &UpdateDlg::objLuong), part("Money/Xu/BtnTick", &UpdateDlg::btnXu),
     part("Money/Luong/BtnTick", &UpdateDlg::btnLuong)});

UpdateDlg::UpdateDlg() {
  IDscreen = 32;
  SetNewUI();
}

void UpdateDlg::SetNewUI() {
  objScreen = window.make(*this, Main::gI().panelOut.get());
  // Without its template the window has nothing to bind; `paint` checks for the same.
  if (!objScreen) return;
  btnBack.SetActionOnClick([this] { goBack(); });
  btnAuto.SetActionOnClick([this] { tapAuto(); });
  btnGhep.SetActionOnClick([this] { setGop(); });
  btnItem.SetActionOnClick([this] { choose(Place::Item); });
  // The index is copied into each action, as the loop is over when a button is tapped.
  for (size_t i = 0; i < btnSubs.size(); ++i)
    btnSubs[i].SetActionOnClick([this, i] { choose(Place::Extra, i); });
  for (size_t i = 0; i < btnRocks.size(); ++i) btnRocks[i].SetActionOnClick([this, i] { tapMaterial(i); });
  for (const bool isXu : {true, false})
    (isXu ? btnXu : btnLuong).SetActionOnClick([this, isXu] {
      // The money can't change during an attempt or a series. Otherwise only the ticks and the
      // readiness of the button depend on it, so a full repaint isn't needed.
      if (isBusy()) return;
      isXu_ = isXu;
      paintPrices();
    });
}

// --- Coming and going

void UpdateDlg::openUpgradeItem(UpgradeType type, std::vector<Inventory::Piece> listItemCanUpdate) {
  // The list is renewed even if the window already shows, since the clothes on offer may differ by
  // then.
  listItemCanUpdate_ = std::move(listItemCanUpdate);
  if (!result_) isSendUpdate_ = false;  // an answer that never came blocks it no longer
  // The same kind opened again keeps what was chosen; another kind starts empty.
  if (IsCurrent() && type == type_) return paint();
  if (!showOnSpot(this)) return;
  borrowed.onReturn([this] { letGo(); });
  // Set before `clear`, which paints by the new type.
  type_ = type;
  clear();
  // The counts painted so far may be old; `update` repaints when the inventory's change counter
  // moves.
  Inventory::gI().ask();
}

// Unlike opening, coming back keeps the choices. `letGo` has to be registered again for this stay.
void UpdateDlg::takeAgain() {
  if (!showOnSpot(this)) return;
  borrowed.onReturn([this] { letGo(); });
  paint();
  preview();
}

// One step at a time: the first call closes the grid if it belongs to this dialog, the next leaves
// the dialog.
bool UpdateDlg::goBack() {
  if (StoreScreen::gI().isOf(*this))
    StoreScreen::gI().close();
  else
    backToLast();
  return true;
}

void UpdateDlg::clear() {
  // First, so that a waiting result is told and the flags are free before the choices go.
  letGo();
  idItemUpdate_ = idDaKham_ = -1;
  idMaterialSub_ = {};
  paint();
}

// An attempt ends only when it was sent, the pictures have landed, the answer is there and no
// order is under way, whichever of these comes last.
void UpdateDlg::update() {
  SpotScreen::update();
  // While an order is under way, the same once more would be left out.
  if (isSendUpdate_ && hasLanded_ && result_ && !Session::Game().orders.areUnderWay()) finish();
  // During an attempt the repaint is put off, so the slots keep what is flying out of them;
  // `finish` paints afterwards.
  if (seenInventory_ != Inventory::gI().changes && !isSendUpdate_) paint();
}

// --- What it shows

static void showPicture(Object& slot, PictureOf picture) {
  Object& icon = *slot.find("Icon");
  // Tested before the picture is moved on in the next line. The plus shows exactly when the icon
  // doesn't, which marks a slot as empty.
  icon.setActive(picture != nullptr);
  icon.need<LatePicture>().SetImage(std::move(picture));
  slot.find("Plus")->setActive(!icon.activeSelf());
}

void UpdateDlg::paint() {
  if (!objScreen) return;
  const bool isInlay = type_ == UpgradeType::KHAM_DA;
  // Noted as seen at once, or `update` would paint again on each pass.
  seenInventory_ = Inventory::gI().changes;
  // Recipe and counts come before all painting, because the parts below and `fault` read them.
  recipe_ = recipeOf(type_, idOfRecipe());
  countExtras(idMaterialSub_);
  txtTitle->setText(toUpper(title()));
  btnGhep.SetText(isInlay ? MyTT::Ghep : MyTT::NangCap);
  // No hint once the recipe is known. Until then it asks for the item; for an inlay with clothes
  // chosen, it asks for the stone.
  txtHint->setText(idOfRecipe() != -1 ? "" : idItemUpdate_ == -1 ? MyTT::tapPlus : MyTT::tapPlusForStone);
  // The flag becomes the end of the name: `Bt_Automatic_1` while repeating, `Bt_Automatic_0`
  // otherwise.
  btnAuto.SetSprite(loadSprite(isInlay ? std::string("NewUI/VX2/image/Popup - Store/Bt_Reset")
                                       : "NewUI/VX2/image/Main/Bt_Automatic_" + std::to_string(isAuto_)));
  showPicture(btnItem.button->object(), idItemUpdate_ == -1               ? nullptr
                                        : type_ == UpgradeType::UPDATE_DA ? pictureOfMaterial(idItemUpdate_)
                                                                          : pictureOfPart(idItemUpdate_));
  paintName();
  paintMaterials();
  paintExtras();
  paintPrices();
}

static std::string nameOf(UpgradeType type, int16_t id) {
  // An id without a record, such as -1 for nothing chosen, gives an empty name.
  const auto name = [](const auto& record) { return record ? record->name : ""; };
  const GameData& data = GameData::gI();
  return type == UpgradeType::UPDATE_DA ? name(data.upgrades->getMaterialUpdateInfo(id))
                                        : name(data.parts->getPart(id));
}

// An inlay needs no extras: the clothes stand lower then, and are larger.
void UpdateDlg::paintName() {
  constexpr float kTop = 108, kSmaller = 184, kLower = 168, kLarger = 250;
  const bool isInlay = type_ == UpgradeType::KHAM_DA;
  Object& item = btnItem.button->object();
  item.rect()->setAnchoredY(isInlay ? -kLower : -kTop);
  item.rect()->setSize(Vec2(isInlay ? kLarger : kSmaller));
  item.find("Name")->need<Label>().setText(nameOf(type_, idItemUpdate_));
}

void UpdateDlg::paintMaterials() {
  const auto& all = recipe_.idMaterial;
  for (size_t i = 0; i < btnRocks.size(); ++i) {
    Object& slot = btnRocks[i].button->object();
    // Before a rock is chosen the recipe of an inlay is empty. Its first slot shows nevertheless,
    // or there would be nothing to tap to choose one.
    const bool isForRock = type_ == UpgradeType::KHAM_DA && i == 0;
    slot.setActive(i < all.size() || isForRock);
    const MaterialItem material = i < all.size() ? all[i] : MaterialItem();
    showPicture(slot, pictureOfMaterial(material.id));
    slot.find("Block")->setActive(!material.isEnough());
    // A number shows from 2 on: 3 needed gives "x3", a single one nothing.
    showCount(slot, material.numberRequest > 1 ? "x" + std::to_string(material.numberRequest) : "");
  }
}

void UpdateDlg::paintExtras() {
  txtBetterChance->setText(type_ == UpgradeType::KHAM_DA ? "" : MyTT::betterChance);
  for (size_t i = 0; i < btnSubs.size(); ++i) {
    Object& slot = btnSubs[i].button->object();
    slot.setActive(type_ != UpgradeType::KHAM_DA);
    showPicture(slot, pictureOfMaterial(idMaterialSub_[i].id));
    slot.find("Block")->setActive(!idMaterialSub_[i].isEnough());
  }
}

void UpdateDlg::paintPrices() {
  for (const auto& [line, price, isTicked] :
       {std::tuple(objXu, recipe_.price1, isXu_), {objLuong, recipe_.price2, !isXu_}}) {
    // A price below 1 hides its line: with 5000 and -1 only the coins remain.
    line->setActive(price >= 1);
    line->find("Bg/numMoney")->need<Label>().setText(ResGame::convertMoneyToString(price));
    line->find("BtnTick/Image")->setActive(isTicked);
  }
  // The readiness follows the chosen money too, so each change of `isXu_` has to end here.
  btnGhep.SetReady(!fault());
}

// The copy of the player wears what is being made.
void UpdateDlg::preview() {
  // A rock isn't worn, so there is nothing to try on.
  if (!figure_ || type_ == UpgradeType::UPDATE_DA) return;
  // Undressed first, so the piece tried before doesn't stay on.
  figure_->undress();
  showUpgrades(figure_->mirel(), idItemUpdate_, idDaKham_);
}

// `take` fills the item here, since `place_` is `Item` until another place is tapped.
static const Showcase showcases[]{{"UpdateDlg",
                                   [] {
                                     constexpr int16_t kStarStone = 2;
                                     UpdateDlg::gI().openUpgradeItem(UpgradeType::UPDATE_DA);
                                     UpdateDlg::gI().take(kStarStone);
                                   }},
                                  {"UpdateDlg.inlay", [] {
                                     constexpr int16_t kJacket = 421;
                                     UpdateDlg::gI().openUpgradeItem(UpgradeType::KHAM_DA);
                                     UpdateDlg::gI().take(kJacket);
                                   }}};
