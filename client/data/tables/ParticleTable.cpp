/*
 * Turns a list of asset ids and versions into effect records, notes each version for the scene
 * assets, and counts dance floors by checking consecutive ids.
 */
#include "client/data/tables/ParticleTable.h"

#include "client/data/AssetVersions.h"
#include "client/data/GameData.h"

static constexpr int8_t kScene = 3;

void ParticleTable::File::publish() {
  GameData& data = GameData::gI();
  Records<&ParticalInfo::ID> fresh;
  for (const Asset& asset : assets) {
    ParticalInfo info;
    info.ID = asset.ID;
    info.versionNew = asset.version;
    fresh.add(std::move(info));
    data.versions->SetNewVersion(kScene, asset.ID, asset.version);
  }
  data.particles->listParticalInfo = std::move(fresh);
}

// Stops at the first id that fails the check: with 100 and 101 there but not 102 it gives 2,
// whatever follows.
static int countFloors(int first) {
  static constexpr int kMost = 50;
  int count = 0;
  while (count < kMost && GameData::gI().versions->CheckVersion(kScene, std::to_string(first + count), true))
    ++count;
  return count;
}

int ParticleTable::getNumberFloorDance() { return countFloors(100); }
int ParticleTable::getNumberFloorDanceBeach() { return countFloors(200); }
