#pragma once
#include <string>

#include "client/data/AssetKind.h"
#include "client/data/tables/tables.h"
#include "content/Language.h"

// Where things lie in the folder of a build.
namespace content {

inline const std::string kAssets = "content/assets/", kTables = "content/tables/",
                         kIndex = "content/index.json", kTexts = "content/texts/", kBuiltIn = "assets/";

inline std::string fileOf(AssetKind kind, const std::string& id) {
  return kAssets + std::to_string(int(kind)) + "/" + id;
}
inline const std::string kSongAnswers = "songs", kDefaultPoses = "poses", kHouseTypes = "houses";

// Where one says the same in another language, there is only the English table.
inline std::string tableFile(TableId table, Language language = Language::English) {
  const std::string folder = language == Language::English ? "" : std::to_string(int(language)) + "-";
  return kTables + folder + std::to_string(int(table));
}

}  // namespace content
