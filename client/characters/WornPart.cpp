/*
 * Reads worn parts from a message and turns their upgrades into what the clothes keep. The reading
 * methods build on each other: a list is read part by part, and a part is its id followed by its
 * upgrades. refresh then has make look everything up in the game's tables and moves the result
 * into the part that is worn.
 */
#include "client/characters/WornPart.h"

#include "client/base/myReader.h"
#include "client/characters/Mirel.h"
#include "client/data/GameData.h"
#include "client/data/tables/PartTable.h"
#include "client/data/tables/UpgradeTable.h"

WornPart WornPart::read(myReader& in) {
  const int16_t id = in.ReadShort();
  return {id, readUpgrades(in)};
}

std::vector<WornPart::Upgrade> WornPart::readUpgrades(myReader& in) {
  std::vector<Upgrade> upgrades;
  // The count is signed; zero or less gives an empty list.
  for (int more = in.ReadSByte(); more > 0; --more) {
    const int8_t kind = in.ReadSByte();
    upgrades.push_back({kind, in.ReadShort()});
  }
  return upgrades;
}

std::vector<WornPart> WornPart::readList(myReader& in) {
  std::vector<WornPart> parts;
  for (int left = in.ReadSByte(); left > 0; --left) parts.push_back(read(in));
  return parts;
}

void WornPart::refresh(Mirel& who) const {
  const SeriPartPtr worn = who.clothes.getSeriByID(id), made = worn ? make() : nullptr;
  if (!made) return;
  // Both lists are replaced as a whole, so an upgrade that is no longer told disappears from the
  // worn part too.
  worn->particalUpgrade = made->particalUpgrade;
  worn->listRock = made->listRock;
  worn->isAddParticle = false;
  who.body.isloadParticle = true;
}

SeriPartPtr WornPart::make() const {
  constexpr int8_t kRock = 0, kEffect = 1, kWorn = 1;
  const auto part = GameData::gI().parts->getPart(id);
  if (!part) return nullptr;
  const UpgradeTable& table = *GameData::gI().upgrades;
  auto made = std::make_shared<SeriPart>(id, part->zOrder, kWorn);
  for (auto& each : upgrades) {
    // Each upgrade gets an entry here, even a rock that the table lacks, whose entry stays as it
    // was created. Such a rock is left out of listRock, so the two lists can differ in length.
    auto& effect = made->particalUpgrade.emplace_back();
    if (each.kind == kEffect) effect = table.getUpdateParticleInfo(each.id);
    if (each.kind != kRock || !table.getMaterialUpdateInfo(each.id)) continue;
    made->listRock.push_back(each.id);
    effect = table.getUpdateParticleIBuyRock(each.id, part->zOrder);
  }
  return made;
}
