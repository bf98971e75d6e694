/*
 * Works out what an upgrade costs and how much of it the player has. Formulas from the upgrade
 * table are matched with the inventory into pairs of owned and needed. A material named twice is
 * shared out in order, so nothing owned is counted twice. The result is a snapshot: after a change
 * of inventory it has to be made again.
 */
#include "client/upgrades/recipes.h"

#include <algorithm>

#include "client/data/GameData.h"
#include "client/data/tables/UpgradeTable.h"
#include "client/inventory/Inventory.h"

static const UpgradeTable& table() { return *GameData::gI().upgrades; }

static int ownedRocks(int16_t id) {
  return Inventory::gI().numItemInventoryByIdInfo(id, ItemInventory::ROCK);
}

// A material may stand for a piece of clothing. Whether that is only rented, the server knows.
static MaterialItem clothing(int16_t id, int16_t part) {
  const Inventory& own = Inventory::gI();
  // Worn or in the bag, a piece counts as 1 of 1, otherwise as 0 of 1; owning several makes no
  // difference.
  return {id, own.getPiece(part) || own.numItemInventoryByIdInfo(part, ItemInventory::ITEM) > 0, 1};
}

static std::vector<MaterialItem> count(const std::vector<FormulaMaterial>& needs) {
  std::vector<MaterialItem> materials;
  for (const FormulaMaterial& each : needs) {
    const auto info = table().getMaterialUpdateInfo(each.idMaterial);
    if (info && info->type == materialUpdateInfo::CLOTHING) {
      materials.push_back(clothing(each.idMaterial, info->idImg));
      continue;
    }
    // Earlier lines of the same material take their share first. With 5 owned and needs of 3 and
    // 4, the first line gets 5 of 3 and the second 2 of 4; a negative rest becomes 0.
    int left = ownedRocks(each.idMaterial);
    for (const MaterialItem& before : materials)
      if (before.id == each.idMaterial) left -= before.numberRequest;
    materials.push_back({each.idMaterial, std::max(left, 0), each.number});
  }
  return materials;
}

UpgradeRecipe recipeOf(UpgradeType type, int16_t id) {
  const auto of = [](const auto& formula) {
    // An unknown id, also -1, gives the default recipe, with no materials.
    return formula ? UpgradeRecipe{formula->priceXu, formula->priceGem, count(formula->materials)}
                   : UpgradeRecipe();
  };
  if (type == UpgradeType::UPDATE_DA) return of(table().getUpdateRockInfo(id));
  if (type == UpgradeType::UPDATE_ITEM) return of(table().getUpdateItemInfo(id));
  const auto rock = table().getMaterialUpdateInfo(id);
  if (!rock) return {};
  // An inlay has no formula: the rock itself is the one material, and its own record holds the
  // price.
  return {rock->priceXuGhep, rock->priceGemGhep, {{id, ownedRocks(id), 1}}};
}

// --- Extras

void countExtras(ExtraMaterials& extras) {
  for (size_t i = 0; i < extras.size(); ++i) {
    MaterialItem& each = extras[i];
    const auto earlier = std::count_if(extras.begin(), extras.begin() + std::ptrdiff_t(i),
                                       [&](const MaterialItem& other) { return other.id == each.id; });
    each.numberRequest = each.id != -1;
    // Each earlier slot with the same id uses up one. With 1 owned and the same extra in two
    // slots, the first has 1 of 1 and the second 0 of 1. An empty slot needs 0.
    each.number = each.id == -1 ? 0 : std::max(ownedRocks(each.id) - int(earlier), 0);
  }
}

std::vector<int16_t> extrasFor(UpgradeType type, const ExtraMaterials& chosen) {
  const auto isFor = [type](int8_t kind) {
    // Rocks take the kinds 10 to 30. Clothes take 10 to 20 and 30 to 40, both ends included.
    const bool isForRocks = kind >= 10 && kind <= 30, isForClothes = kind >= 10 && kind <= 40;
    return type == UpgradeType::UPDATE_DA ? isForRocks : isForClothes && !(kind > 20 && kind < 30);
  };
  const auto kindOf = [](const MaterialItem& each) {
    const auto info = table().getMaterialUpdateInfo(each.id);
    // An empty slot counts as kind -1, which `isFor` never lets through, so it rules out nothing.
    return info ? int(info->type) : -1;
  };
  std::vector<int16_t> ids;
  // Each kind can be used once: an extra of kind 12 in one slot removes all of kind 12 from the
  // offer, also for that slot itself.
  for (const auto& each : table().listDataUpdate)
    if ((each->priceXu != -1 || each->priceGem != -1) && isFor(each->type) &&
        std::ranges::count(chosen, int(each->type), kindOf) == 0)
      ids.push_back(each->ID);
  return ids;
}
