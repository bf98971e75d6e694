#pragma once
#include <string>

#include "client/data/AssetKind.h"
#include "client/data/tables/tables.h"

// Where things lie in the folder of a build.
namespace content {

inline const std::string kAssets = "content/assets/", kTables = "content/tables/",
                         kIndex = "content/index.json", kBuiltIn = "assets/";

inline std::string fileOf(AssetKind kind, const std::string& id) {
  return kAssets + std::to_string(int(kind)) + "/" + id;
}
inline const std::string kSongAnswers = "songs", kDefaultPoses = "poses", kHouseTypes = "houses";

inline std::string tableFile(TableId table) { return kTables + std::to_string(int(table)); }

}  // namespace content
