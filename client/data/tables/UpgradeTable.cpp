/*
 * Replaces the lists of the upgrade table and finds the effect that a rock gives in a slot.
 */
#include "client/data/tables/UpgradeTable.h"

#include <algorithm>

#include "client/data/GameData.h"

void UpgradeTable::File::publish() {
  UpgradeTable& table = *GameData::gI().upgrades;
  table.listTypePartUpdate.assign(slots.begin(), slots.end());
  table.listDataUpdate = Records<&materialUpdateInfo::ID>(std::move(materials));
  table.listFormulaUpdataRock = Records<&FormulaUpdateRockInfo::idRock>(std::move(rockFormulas));
  table.listFormulaUpdateItem = Records<&FormulaUpdateItemInfo::idItemEf>(std::move(itemFormulas));
  table.listParticleUpdate = Records<&ParticalInfo::ID>(std::move(effects));
}

std::shared_ptr<ParticalInfo> UpgradeTable::getUpdateParticleIBuyRock(int32_t idRock,
                                                                      int32_t typePart) const {
  // Searched from the back, so the last of equal slots counts. With slots 1, 4, 6 and part 4,
  // rend() - slot is 2, which gives index 1 below.
  const auto slot = std::find(listTypePartUpdate.rbegin(), listTypePartUpdate.rend(), int8_t(typePart));
  const auto rock = getMaterialUpdateInfo(idRock);
  // A list that is not empty was read with one entry per slot, which keeps the index in range.
  if (slot == listTypePartUpdate.rend() || !rock || rock->idParticle.empty()) return nullptr;
  const int16_t effect = rock->idParticle[size_t(listTypePartUpdate.rend() - slot) - 1];
  return effect == -1 ? nullptr : getUpdateParticleInfo(effect);
}
