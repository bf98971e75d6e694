/*
 * Opens the folder that a build has written and answers from it. The constructor reads the index
 * once, into table versions and a list of assets, together with the dictionary and the songs'
 * answers. Tables, poses and asset files are read from disk anew at each call, by names that are
 * worked out from the kind, the id and the language.
 */
#include "content/Built.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "client/data/tables/files.h"
#include "content/folders.h"
#include "engine/files/files.h"
#include "engine/resources/Folder.h"

namespace content {

static engine::Bytes read(const std::filesystem::path& path) {
  auto bytes = engine::readFile(path);
  if (!bytes) throw std::runtime_error("there is no " + path.string());
  return std::move(*bytes);
}

std::filesystem::path Built::folderOfPrograms() { return engine::builtInFolder().parent_path(); }

Built::Built(const std::filesystem::path& folder) : folder_(folder), dictionary_(folder / kTexts) {
  const auto index = nlohmann::json::parse(engine::textOf(read(folder_ / kIndex)));
  versions_ = index.at("tables");
  for (auto& asset : index.at("assets"))
    assets_.add(asset.at(0).get<AssetKind>(), asset.at(1), {asset.at(2), asset.at(3), asset.at(4)});
  songs_ = readTable<std::vector<SongTable::Answer>>(read(folder_ / (kTables + kSongAnswers)));
}

// A table has a file for a language only if the index lists one; otherwise the name without a
// language serves. Both version and table ask here, so the number and the bytes belong to the same
// file.
std::string Built::fileOf(TableId table, Language language) const {
  const std::string own = tableFile(table, language);
  return versions_.contains(own) ? own : tableFile(table);
}

int16_t Built::version(TableId table, Language language) const {
  return versions_.at(fileOf(table, language));
}
engine::Bytes Built::table(TableId table, Language language) const {
  return read(folder_ / fileOf(table, language));
}
engine::Bytes Built::defaultPoses() const { return read(folder_ / (kTables + kDefaultPoses)); }
engine::Bytes Built::houseTypes() const { return read(folder_ / (kTables + kHouseTypes)); }

std::optional<engine::Bytes> Built::file(AssetKind kind, const std::string& id) const {
  // Names come from clients: only what is listed is read.
  if (!assets_.find(kind, id)) return {};
  return engine::readFile(folder_ / content::fileOf(kind, id));
}

}  // namespace content
