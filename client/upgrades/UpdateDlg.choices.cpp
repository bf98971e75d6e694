// What the player chooses, in the store's grid.
#include "client/upgrades/UpdateDlg.h"

#include <algorithm>

#include "client/data/GameData.h"
#include "client/data/pictures.h"
#include "client/data/tables/IconTables.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/inventory/InventoryTabs.h"
#include "client/shop/StoreScreen.h"
#include "client/texts/captions.h"
#include "client/texts/inventory.h"
#include "client/texts/shop.h"
#include "client/ui/popups/InfoItemPopup.h"
#include "client/ui/popups/InfoPopup.h"

void UpdateDlg::choose(Place place, size_t slot) {
  // The choices stay fixed while an attempt or a series runs, since its end still reads them.
  if (isBusy()) return;
  // Kept for `take`, which learns from them where the chosen id belongs.
  place_ = place;
  slot_ = slot;
  // Clothes for an inlay come from the list given on opening; with none, no grid opens.
  if (place == Place::Item && type_ == UpgradeType::KHAM_DA) {
    if (listItemCanUpdate_.empty()) return;
    InventoryTabs tabs = tabsOf(listItemCanUpdate_, {});
    start(std::move(tabs.lists), std::move(tabs.all));
  } else {
    start({}, choicesFor(place));
  }
  objScreen->setActive(false);  // until the grid closes
}

// A price of -1 means not for that money; one price is enough.
static bool hasPrice(const auto& formula) { return formula->priceXu != -1 || formula->priceGem != -1; }

CastStore::List UpdateDlg::choicesFor(Place place) const {
  const UpgradeTable& table = *GameData::gI().upgrades;
  List list;
  const auto add = [&](int8_t kind, int16_t id) { list.push_back(CastType::of(kind, id, id)); };
  if (place == Place::Extra) {
    // The first entry, -1, stands for nothing and empties the slot again.
    add(CastType::UPDATE_MAT, -1);
    for (const int16_t id : extrasFor(type_, idMaterialSub_)) add(CastType::UPDATE_MAT, id);
  } else if (place == Place::Rock) {
    // A rock can be inlaid if it has an inlay price in either money and the player owns at least
    // one.
    for (const auto& each : table.listDataUpdate)
      if (each->isRock() && (each->priceXuGhep != -1 || each->priceGemGhep != -1) &&
          Inventory::gI().numItemInventoryByIdInfo(each->ID, ItemInventory::ROCK) > 0)
        add(CastType::KHAM_DA, each->ID);
  } else if (type_ == UpgradeType::UPDATE_DA) {
    for (const auto& each : table.listFormulaUpdataRock)
      if (hasPrice(each)) add(CastType::UPDATE_ROCK, each->idRock);
  } else {
    for (const auto& each : table.listFormulaUpdateItem)
      if (hasPrice(each)) add(CastType::CLOTH, each->idItemEf);
  }
  return list;
}

void UpdateDlg::adjust(const CastType& entry, StoreLook& look) const {
  look.label = 0;
  look.money = Money::None;
  look.buy = entry.type == CastType::UPDATE_ROCK ? MyTT::NangCap : MyTT::sudung;
  // The empty entry has no details to show.
  look.hasDetails = entry.idItem != -1;
  const int owned = entry.type == CastType::CLOTH
                        ? 0
                        : Inventory::gI().numItemInventoryByIdInfo(entry.idInfo, ItemInventory::ROCK);
  // Three owned show as "x3" and none as no text. Clothes count as 0 here, so they never show a
  // number.
  look.text = entry.idItem == -1 ? MyTT::Empty : owned > 0 ? "x" + std::to_string(owned) : "";
}

void UpdateDlg::confirm(const CastType& entry) {
  // Copied first, so that nothing depends on the entry once the grid has closed.
  const int16_t chosen = entry.idItem;
  StoreScreen::gI().close();
  take(chosen);
}

// Shared by the grid and the showcases. An id of -1 is valid and empties the place.
void UpdateDlg::take(int16_t id) {
  if (place_ == Place::Extra)
    idMaterialSub_[slot_].id = id;
  else
    (place_ == Place::Rock ? idDaKham_ : idItemUpdate_) = id;
  // This renews `recipe_`, which the choice of money below reads. That choice comes after the
  // prices were painted, so they are painted once more. With 5000 coins or 10 gems, gems are
  // ticked; with a gem price of 0 or -1, coins are.
  paint();
  // Where both kinds of money are taken, gems pay until the player says otherwise.
  if (place_ != Place::Extra) isXu_ = recipe_.price2 < 1;
  paintPrices();
  preview();
}

const std::string& UpdateDlg::title() const {
  return type_ == UpgradeType::KHAM_DA ? MyTT::Ghep : MyTT::NangCap;
}

void UpdateDlg::closeStore() { StoreScreen::gI().close(); }

// A rock to inlay is chosen; of a material that is needed the details show.
void UpdateDlg::tapMaterial(size_t slot) {
  if (isBusy()) return;
  if (idItemUpdate_ == -1) return InfoPopup::gI().startOK(MyTT::ChuaChonItemKhamDa);
  if (type_ == UpgradeType::KHAM_DA) return choose(Place::Rock);
  // `paintMaterials` hides the slots past the end of the recipe, so a tapped one has a material;
  // `at` would throw for any other.
  const int16_t id = recipe_.idMaterial.at(slot).id;
  const auto info = GameData::gI().upgrades->getMaterialUpdateInfo(id);
  // For a material that stands for clothing, `idImg` is the id of the part. If there is no such
  // part, the details of the material itself show.
  const auto part = info && info->type == materialUpdateInfo::CLOTHING
                        ? GameData::gI().parts->getPart(info->idImg)
                        : nullptr;
  if (part)
    InfoItemPopup::gI().startClothInfo(part->name, "", "", pictureOfPart(part->ID));
  else
    InfoItemPopup::gI().startUpdateItemInfo(id, "", "");
}
