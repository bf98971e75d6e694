#pragma once
#include "client/data/ParticalInfo.h"
#include "client/data/tables/Records.h"
#include "client/data/tables/columns.h"

// Assets that are named by a number, and the version of each.
struct VersionFile {
  struct Asset {
    int16_t ID = 0, version = 0;
    static void columns(auto& file, auto& asset) { file(asset.ID, asset.version); }
  };
  std::vector<Asset> assets;
  static void columns(auto& file, auto& table) { file(table.assets); }
};

// Effects, and whatever else stands in a scene: maps, dance floors, pets.
class ParticleTable {
 public:
  std::shared_ptr<ParticalInfo> getParticalInfo(int16_t id) const { return listParticalInfo.find(id); }
  // How many there are without a gap.
  static int getNumberFloorDance();
  static int getNumberFloorDanceBeach();

  Records<&ParticalInfo::ID> listParticalInfo;

  struct File : VersionFile {
    void publish();
  };
};
