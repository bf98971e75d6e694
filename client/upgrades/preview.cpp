/*
 * Puts a piece of clothing on a figure and gives its clothes the particle effects of a rock. The
 * player's own effects are copied first, then the piece is added with the rock's effect, and last
 * a rock of type `MATERIAL_SP` replaces the effects on all fitting pieces. That order lets the new
 * piece sparkle too.
 */
#include "client/upgrades/preview.h"

#include <algorithm>

#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/UpgradeTable.h"

static constexpr int16_t kWholeBody = 100;  // in the place of a slot

static void setEffects(SeriPart& part, CastType::Effects effects) {
  part.particalUpgrade = std::move(effects);
  part.isAddParticle = false;
}

static void sparkleEverywhere(Mirel& who, int16_t rock) {
  const UpgradeTable& table = *GameData::gI().upgrades;
  bool isFirst = true;
  for (const auto& each : who.clothes.listPart) {
    // Pieces in the place of the whole body, or in one the table doesn't list, keep the effects
    // they have.
    if (each->zOrder == kWholeBody || std::ranges::count(table.listTypePartUpdate, each->zOrder) == 0)
      continue;
    CastType::Effects effects{table.getUpdateParticleIBuyRock(rock, each->zOrder)};
    // The effect for the whole body goes to the first fitting piece alone, or it would be repeated
    // with each one.
    if (std::exchange(isFirst, false)) effects.push_back(table.getUpdateParticleIBuyRock(rock, kWholeBody));
    setEffects(*each, std::move(effects));
  }
}

void showUpgrades(Mirel& who, int16_t idPart, int16_t idRock) {
  // May be null; then the figure keeps its effects. The same holds for a piece the player doesn't
  // wear.
  const Mirel* const own = Mirel::own();
  for (const auto& each : who.clothes.listPart)
    if (const auto worn = own ? own->clothes.getSeriByID(each->idPart) : nullptr)
      setEffects(*each, worn->particalUpgrade);

  const UpgradeTable& table = *GameData::gI().upgrades;
  const auto rock = table.getMaterialUpdateInfo(idRock);
  if (const auto part = GameData::gI().parts->getPart(idPart)) {
    CastType::Effects effects;
    // Without a rock the list stays empty and the piece is put on plain.
    if (rock) effects.push_back(table.getUpdateParticleIBuyRock(idRock, part->zOrder));
    who.clothes.addParticalUpgrade(*part, std::move(effects));
  }
  if (rock && rock->type == materialUpdateInfo::MATERIAL_SP) sparkleEverywhere(who, idRock);
}
